/*
 * Signs the player in to the phone's games service and passes on his medals, steps and events.
 * Init and SignIn both go through LogIn, whose success sets IsInitialized; until then Do and
 * RecordStatsEvent turn calls away. GameStatsService records events and marks an upload as
 * pending, and its SparingSender calls Flush back regularly, and with force when the game is
 * paused or quits. AchievementService uses a sender of the same kind for its steps.
 */
namespace Tallgrove.Services;

public enum EGPGSResult
{
    Success = 0,
    Failed = 1,
    Canceled = 2,
    /// <summary>
    /// Comes from Do, without the service having been asked.
    /// </summary>
    NotInitialized = 3,
}

/// <summary>The way to the phone's games service. Whoever has once said no is not asked again until he wants it himself.</summary>
public static class GPGSManager
{
    private const string KEY_DECLINED = "GPGS_SignIn_Declined";

    private static readonly LogClassPrinter s_log = new(nameof(GPGSManager), "1565C0");

    /// <summary>The player has signed in during this run.</summary>
    public static bool IsInitialized { get; private set; }

    /// <summary>
    /// Read from the phone at each call, while IsInitialized changes only through LogIn and a
    /// restart.
    /// </summary>
    public static bool IsAuthenticated => Phone.GameServices.IsAuthenticated;
    public static string UserId => Phone.GameServices.UserId;
    public static string UserDisplayName => Phone.GameServices.UserName;

    static GPGSManager() => Restart.Register(static () => IsInitialized = false);

    /// <param name="callback">Whether the player is known now.</param>
    public static void Init(Action<bool>? callback)
    {
        // An earlier no only rules out the question. LogIn still tries silently, so a player whom
        // the phone can sign in by itself is known all the same.
        if (IsInitialized)
            callback?.Invoke(true);
        else
            LogIn(Preferences.GetInt(KEY_DECLINED) == 0, result => callback?.Invoke(result == EGPGSResult.Success));
    }

    /// <summary>The player wants it.</summary>
    public static void SignIn(Action<EGPGSResult>? callback)
    {
        if (IsAuthenticated)
        {
            callback?.Invoke(EGPGSResult.Success);
            return;
        }
        // The earlier no is forgotten before asking. If he cancels again, LogIn writes it anew.
        Preferences.Delete(KEY_DECLINED);
        LogIn(canAsk: true, callback);
    }

    public static void UnlockAchievement(string achievementId, Action<EGPGSResult>? callback) =>
        Do(nameof(UnlockAchievement), callback, done => Phone.GameServices.UnlockAchievement(achievementId, done));

    public static void SetStepsAtLeast(string achievementId, int steps, Action<EGPGSResult>? callback) =>
        Do(nameof(SetStepsAtLeast), callback, done => Phone.GameServices.SetStepsAtLeast(achievementId, steps, done));

    /// <summary>
    /// The phone only reports that the screen is done, hence the fixed true. The callback drops the
    /// result and also runs when nobody is signed in.
    /// </summary>
    public static void ShowAchievementsUI(Action? callback) =>
        Do(nameof(ShowAchievementsUI), _ => callback?.Invoke(), static done => Phone.GameServices.ShowAchievements(() => done(true)));

    /// <summary>False: nobody is signed in, or a property is of a kind that the service does not know.</summary>
    public static bool RecordStatsEvent(string eventName, IReadOnlyDictionary<string, object>? properties)
    {
        if (!IsInitialized)
            return false;
        // All properties are checked before anything is recorded, so one null or one value of
        // another kind, such as a decimal, turns the whole event away.
        foreach (var (key, value) in properties ?? new Dictionary<string, object>())
            if (value is not (bool or int or long or float or double or string))
            {
                s_log.Warning(nameof(RecordStatsEvent), $"지원하지 않는 속성 타입: {key} ({value?.GetType().Name ?? "null"})");
                return false;
            }
        Phone.GameServices.RecordEvent(eventName, properties ?? new Dictionary<string, object>());
        return true;
    }

    /// <summary>
    /// Tries without a question first. Only if that fails and canAsk is true does the second,
    /// visible attempt follow, and then its result alone reaches End.
    /// </summary>
    private static void LogIn(bool canAsk, Action<EGPGSResult>? callback) =>
        Phone.GameServices.SignIn(
            isSilent: true,
            silent =>
            {
                if (silent == GamesSignInResult.Success || !canAsk)
                    End(silent);
                else
                    Phone.GameServices.SignIn(isSilent: false, End);

                void End(GamesSignInResult result)
                {
                    // Or-ed in, so that a failed attempt does not wipe out an earlier success.
                    IsInitialized |= result == GamesSignInResult.Success;
                    // With canAsk, a Canceled can only come from the visible attempt, so it is the
                    // player's own no. Without it the result is that of the silent attempt, which
                    // nobody has answered, and nothing is kept.
                    if (result == GamesSignInResult.Canceled && canAsk)
                    {
                        Preferences.Set(KEY_DECLINED, 1);
                        Preferences.Save();
                    }
                    callback?.Invoke(
                        result switch
                        {
                            GamesSignInResult.Success => EGPGSResult.Success,
                            GamesSignInResult.Canceled => EGPGSResult.Canceled,
                            _ => EGPGSResult.Failed,
                        }
                    );
                }
            }
        );

    /// <summary>
    /// The common gate for calls that report back: it refuses them before a sign-in has succeeded,
    /// logs a refusal by the service and turns its yes or no into an EGPGSResult.
    /// </summary>
    private static void Do(string what, Action<EGPGSResult>? callback, Action<Action<bool>> ask)
    {
        if (!IsInitialized)
        {
            s_log.Warning(what, "nobody is signed in");
            callback?.Invoke(EGPGSResult.NotInitialized);
            return;
        }
        ask(isDone =>
        {
            if (!isDone)
                s_log.Warning(what, "the service has refused it");
            callback?.Invoke(isDone ? EGPGSResult.Success : EGPGSResult.Failed);
        });
    }
}

/// <summary>Events of the player for the games service, which takes them once a minute.</summary>
public static class GameStatsService
{
    private const string EVENT_PROGRESS = "progressUpdate";
    private const string PROPERTY_PROGRESS = "currentProgress";

    private static readonly SparingSender s_sender = new(Flush);
    /// <summary>
    /// So far back that the first upload never has to wait for the minute to pass.
    /// </summary>
    private static double s_uploadedAt = double.MinValue;
    private static bool s_isPending;

    static GameStatsService() => Restart.Register(static () => (s_uploadedAt, s_isPending) = (double.MinValue, false));

    public static void LogEvent(string eventName, IReadOnlyDictionary<string, object>? properties = null)
    {
        // Only an event that the service has taken makes an upload pending.
        if (eventName.Length == 0 || !GPGSManager.IsAuthenticated || !GPGSManager.RecordStatsEvent(eventName, properties))
            return;
        s_isPending = true;
        // The checks must run before Flush, which may decline within the minute. After an upload
        // at second 100, an event at 130 stays pending until a check at 160 or later sends it.
        s_sender.Start();
        Flush(isForced: false);
    }

    public static void LogProgress(long currentProgress) =>
        LogEvent(EVENT_PROGRESS, new Dictionary<string, object> { [PROPERTY_PROGRESS] = currentProgress });

    /// <summary>
    /// Force skips only the wait. Something must still be pending and the player signed in,
    /// otherwise the pending mark stays for a later call.
    /// </summary>
    private static void Flush(bool isForced)
    {
        if (!s_isPending || !GPGSManager.IsAuthenticated || !isForced && Time.Real - s_uploadedAt < SparingSender.INTERVAL_SEC)
            return;
        (s_isPending, s_uploadedAt) = (false, Time.Real);
        Phone.GameServices.UploadEvents();
    }
}

/// <summary>For what a service wants to hear once a minute at most: sends what waits, then and when the game is left.</summary>
internal sealed class SparingSender
{
    /// <summary>
    /// Not enforced by this class: the send callbacks measure it themselves, and the checks here
    /// only give them the occasion.
    /// </summary>
    public const double INTERVAL_SEC = 60;

    private const double CHECK_INTERVAL_SEC = 5;

    private readonly Action<bool> _send;
    private Routine? _checks;

    /// <param name="send">True: it must go now.</param>
    public SparingSender(Action<bool> send)
    {
        _send = send;
        // A restart forgets the routine, so the next Start makes a new one.
        Restart.Register(() => _checks = null);
    }

    /// <summary>Something waits.</summary>
    public void Start()
    {
        // One routine is enough for whatever comes while it runs, so Start may be called for each
        // event.
        if (_checks is { IsOver: false })
            return;
        _checks = Application.StartRoutine(CoroutineUtil.Every(CHECK_INTERVAL_SEC, () => _send(false), isRealtime: true));
        // Taken off before it is added, since Start comes here again after a restart or when the
        // routine has ended. Otherwise one pause would send several times.
        Application.Paused -= OnPaused;
        Application.Paused += OnPaused;
        Application.Quitting -= OnQuitting;
        Application.Quitting += OnQuitting;
    }

    private void OnPaused(bool isPaused)
    {
        // Only on the way out, not on coming back. A paused game may be ended without further
        // notice, so what waits goes now.
        if (isPaused)
            _send(true);
    }

    private void OnQuitting() => _send(true);
}

/*
 * Runs the start sequence as a coroutine that asks each service in turn and waits a limited time
 * for its answer. Try catches what a request throws and lets the sequence go on, Await wraps a
 * service that answers with a bool, and Limit counts the seconds. The waits built on Limit also
 * draw on s_patience, so many slow services cannot add up their limits. Loading the tables is
 * outside these limits, and if it leaves them damaged the sequence stops there.
 */
using System.Collections;

namespace Tallgrove.Boot;

/// <summary>Brings the phone's services up, one after another. None of them can hold the game up for good.</summary>
public sealed partial class App
{
    /// <summary>
    /// These limits are in seconds. LONGEST_START fills s_patience, the others each make a Limit.
    /// </summary>
    private const float LONGEST_INSTANCE_ID = 3;
    private const float LONGEST_PLATFORM = 17;
    private const float LONGEST_ANSWER = 10;
    private const float LONGEST_START = 15;

    private static readonly LogClassPrinter _log = new("App", "13af32");

    public static bool IsInitedServices { get; private set; }
    public static bool IsWaitingConsent { get; private set; }

    /// <summary>Tables are missing. The start ends here, before anything is loaded that could be saved.</summary>
    public static bool IsDamaged { get; private set; }

    /// <summary>What is left of the time that all services together may take before the game goes on without them.</summary>
    private static float s_patience;

    private IEnumerator Co_Start()
    {
        s_patience = LONGEST_START;
        IsWaitingConsent = true;
        // The last argument runs if the request throws; it clears the flag, so the wait below ends
        // at once.
        Try("consent", () => UMPHelper.RunUMPProc(static () => IsWaitingConsent = false), () => IsWaitingConsent = false);
        yield return new Limit(LONGEST_ANSWER).Wait(() => !IsWaitingConsent);
        // After a timeout the flag is still set. It is cleared so that nobody takes the consent
        // for pending while the game goes on.
        IsWaitingConsent = false;

        yield return FetchAnalyticsInstanceId();
        yield return Await(PaymentManager.Initialize, "purchases");
        // Has to come before InitPlatformServices, because the remote configuration takes its
        // defaults from the tables and writes into them.
        yield return LoadTables();
        // Leaves _isInitialized false, so IsInitialized never turns true for this start.
        if (IsDamaged)
            yield break;
        Try("analytics", AnalyticsManager.Instance.Init, null);
        AudioManager.Init(64, 64, 32);
        yield return null;
        yield return InitPlatformServices();
        Try("developer tools", static () => DeveloperTools.Running?.Configure(), null);
        DeviceTierConfig.Initialize();
        Try("adverts", static () => AdManager.Init(null), null);
        yield return Await(Phone.Notifications.Start, "notifications");
        Try("notifications", MobileNotificationRegister.Initilize, null);
        // A second attempt if the services were not available the first time. If s_patience is
        // used up by now, only an answer given during the call itself still counts.
        if (!IsInitedServices)
            yield return InitPlatformServices();
        yield return Await(SocialManager.Initialize, "game services");
        OfferwallManager.Instance.Initialize(null, null);
        yield return Await(Phone.Account.Start, "account");
        yield return Await(AccountManager.Init, "the player's account");
        yield return null;
        _isInitialized = true;
        PerformanceManager.Instance.StartMeasurement();
    }

    private static IEnumerator FetchAnalyticsInstanceId()
    {
        // Both waits share one budget: if the dependencies take 2 of the 3 seconds, the id has 1
        // left.
        var (budget, start) = (new Limit(LONGEST_INSTANCE_ID), Time.Real);
        bool? isAvailable = null;
        Try("dependencies", () => Phone.Identity.CheckDependencies(answer => isAvailable = answer), () => isAvailable = false);
        yield return budget.Wait(() => isAvailable is not null);
        if (isAvailable != true)
        {
            if (isAvailable is null)
                _log.Log(nameof(FetchAnalyticsInstanceId), "STOP1 | Timeout");
            yield break;
        }
        string? id = null;
        Try("instance id", () => Phone.Identity.GetInstanceId(answer => id = answer), () => id = "");
        yield return budget.Wait(() => id is not null);
        // A timeout hands over an empty id. An answer that comes later only reaches the local
        // variable and is dropped.
        DeviceInstallationInfo.SetAnalyticsInstanceId(id ?? "");
        _log.Log(
            nameof(FetchAnalyticsInstanceId),
            id is null ? "STOP2 | Timeout" : $"END | elapsed: {Time.Real - start:F2}s, has id: {id.Length > 0}"
        );
    }

    private static IEnumerator LoadTables()
    {
        bool? isLoaded = null;
        if (DataBase.Initialized)
            yield break; // rows that are read twice are doubled in the indexes beside their table
        FontManager.Init(); // the texts of that language are read with the tables
        Corvane.Statics.Helper.Init(new Parser());
        if (BuildSetting.STATIC_DATA_SERVER_URL.Length > 0)
            yield return Corvane.Statics.Helper.Co_LoadFromServer(isSuccess => isLoaded = isSuccess);
        else
        {
            Assets.LoadInBackground(ReadTables, isSuccess => isLoaded = isSuccess);
            // Waits frame by frame without a Limit, since nothing after it can do without the
            // tables.
            while (isLoaded is null)
                yield return null;
        }
        // The tables themselves decide, whatever the load reported; isLoaded only ends the wait.
        IsDamaged = !GameStart.HasAllTables();
        if (!IsDamaged)
            DataBase.SetInitialized();
        yield return null;
    }

    /// <summary>
    /// Turns an exception while reading into false, so that the background load gets a plain answer
    /// to pass on.
    /// </summary>
    private static bool ReadTables()
    {
        var isRead = false;
        Try("tables", () => isRead = Corvane.Statics.Helper.LoadFromResources(), null);
        return isRead;
    }

    private static IEnumerator InitPlatformServices()
    {
        var budget = new Limit(LONGEST_PLATFORM);
        bool? isAvailable = null;
        Try("dependencies", () => Phone.Identity.CheckDependencies(answer => isAvailable = answer), () => isAvailable = false);
        yield return budget.Wait(() => isAvailable is not null);
        // No answer in time counts the same as a no.
        IsInitedServices = isAvailable == true;
        if (!IsInitedServices)
        {
            _log.Error(nameof(InitPlatformServices), isAvailable is null ? "time-out" : "not available");
            yield break;
        }

        string? installation = null;
        Try("installation id", () => Phone.Identity.GetInstallationId(answer => installation = answer), () => installation = "");
        yield return budget.Wait(() => installation is not null);
        DeviceInstallationInfo.SetInstallationsId(installation ?? "");

        var isFetched = false;
        Try("remote configuration", () => InitRemoteConfig(() => isFetched = true), () => isFetched = true);
        yield return budget.Wait(() => isFetched);
        // When the request itself threw, isFetched is true although nothing was marked, which
        // makes it a "failure". After a "timeout" the fetch is not cancelled: an answer that comes
        // later still applies its values and replaces the status.
        if (!IsRemoteConfigDone)
            MarkRemoteConfigDone(isFetched ? "failure" : "timeout");

        var isLoggedIn = false;
        Try("log-in", () => LoginAnonymous(_ => isLoggedIn = true), () => isLoggedIn = true);
        // The log-in gets a fresh limit instead of the rest of the budget, but s_patience still
        // applies.
        yield return new Limit(LONGEST_ANSWER).Wait(() => isLoggedIn);
        Try("reports", static () => Phone.Reports.SetProperty("version", Application.Version), null);
        yield return null;
    }

    /// <summary>True at once when the player is known already.</summary>
    public static void RestoreUID(Action<bool> doneCallback)
    {
        if (!string.IsNullOrEmpty(User.AUTH_UID))
            doneCallback(true);
        else if (s_instance.Exists())
            LoginAnonymous(doneCallback);
        else
        {
            _log.Error(nameof(RestoreUID), "there is no game");
            doneCallback(false);
        }
    }

    public static void LoginAnonymous(Action<bool> callback) =>
        Phone.Identity.LogIn(id =>
        {
            // An empty id means that the log-in failed. It is stored all the same, and RestoreUID
            // will then try to log in again.
            if (id.Length == 0)
                _log.Warning(nameof(LoginAnonymous), "nobody answers");
            User.AUTH_UID = id;
            User.Save();
            callback(id.Length > 0);
        });

    /// <summary>
    /// Three outcomes: true is up, false is a refusal or an exception, and null after the wait is a
    /// timeout. The last two are only logged, and the sequence goes on.
    /// </summary>
    private static IEnumerator Await(Action<Action<bool>> start, string what)
    {
        bool? isUp = null;
        Try(what, () => start(answer => isUp = answer), () => isUp = false);
        yield return new Limit(LONGEST_ANSWER).Wait(() => isUp is not null);
        if (isUp != true)
            _log.Warning(nameof(Co_Start), isUp is null ? $"{what}: no answer within {LONGEST_ANSWER} s" : $"{what} did not start");
    }

    /// <summary>Whatever a service does, the game starts.</summary>
    private static void Try(string what, Action ask, Action? goOn)
    {
        // Catches only what is thrown during the call, not what a callback throws later. goOn must
        // set whatever the next wait looks at, or that wait lasts to its limit.
        try
        {
            ask();
        }
        catch (Exception error)
        {
            _log.Error(nameof(Co_Start), $"{what}: {error}");
            goOn?.Invoke();
        }
    }

    /// <summary>Some seconds that several waits share. While the player is asked something they stand still.</summary>
    private sealed class Limit(float seconds)
    {
        private float _left = seconds;

        public IEnumerator Wait(Func<bool> isDone)
        {
            // The condition is checked before the first frame is given away, so an answer that is
            // there already costs no wait. Whichever of the two clocks runs out first ends it.
            while (!isDone() && _left > 0 && s_patience > 0)
            {
                yield return null;
                if (Phone.IsAskingPlayer)
                    continue;
                _left -= Time.UnscaledDelta;
                s_patience -= Time.UnscaledDelta;
            }
        }
    }
}

/*
 * Holds the one lasting game object, which sets up the basic services, hooks the application's
 * events and carries the start sequence. OnCreate claims s_instance and subscribes, OnStart runs
 * Co_Start, and OnDestroy unsubscribes again. Pausing and quitting drive the session clock and the
 * saving, and logged errors go on to the phone's reports. Static state outlives a restart of the
 * game, so the static constructor registers its reset.
 */
using System.Collections;

namespace Tallgrove.Boot;

/// <summary>The game as a whole: it stands from the first scene to the last frame, and hosts what runs over all scenes.</summary>
public sealed partial class App : BehaviourBase
{
    /// <summary>
    /// Both in seconds, compared with the time spent paused.
    /// </summary>
    private const double LONG_AWAY = 5;
    private const double ADVERT_AFTER = 90;

    private static readonly string s_home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
    private static App? s_instance;

    private bool _isInitialized;
    private DateTime _pausedAt;

    /// <summary>
    /// False until Co_Start has run to its end, and also when there is no living instance.
    /// </summary>
    public static bool IsInitialized => s_instance.Alive()?._isInitialized ?? false;

    static App() =>
        Restart.Register(() =>
        {
            (s_instance, IsDamaged) = (null, false);
            ForgetRemoteConfig();
        });

    public static SystemLanguage Language
    {
        get => GameLanguage.Current;
        set => GameLanguage.Current = value;
    }
    public static bool IsChangedLanguage => GameLanguage.IsChosen;

    /// <summary>Runs over all changes of the scene. None when it was over at once.</summary>
    public static Routine? Coroutine(IEnumerator steps) => Application.StartRoutine(steps);

    public static void CancelCoroutine(Routine? routine) => routine?.Stop();

    /// <summary>Stops what runs in the slot and starts the next there, if any.</summary>
    public static void SwapCoroutine(ref Routine? slot, IEnumerator? steps)
    {
        slot?.Stop();
        // Without steps the slot becomes null, so stopping it again does nothing.
        slot = steps is null ? null : Coroutine(steps);
    }

    public static void ReleaseCoroutine(ref Routine? slot) => SwapCoroutine(ref slot, null);

    protected override void OnCreate()
    {
        // Whoever comes second leaves before subscribing, so no event is handled twice.
        if (s_instance.Exists())
        {
            Object.Destroy(); // the first keeps its state, and saves at the end
            return;
        }
        s_instance = this;
        TestLabManager.Initialize();
        Object.KeepWhenScenesChange();
        AudioHelper.Init();
        SavedGame.Finish();
        User.Init(dataClear: true);
        SessionTimeTracker.Initialize();
        DeviceInstallationInfo.RecordAccessDate();
        DeviceInfoManager.Initialize();
        if (!BuildSetting.IS_DEV && !BuildSetting.IS_ON_DEBUGLOG_AT_RELEASEMODE)
            Log.Least = LogLevel.Error;
        Application.TargetFrameRate = 60;
        Log.Written += ReportError;
        Application.Paused += OnPaused;
        Application.Quitting += OnQuitting;
    }

    protected override void OnStart() => StartRoutine(Co_Start());

    protected override void OnUpdate() => SessionTimeTracker.Tick();

    protected override void OnDestroy()
    {
        // A duplicate never subscribed. Without this check its end would remove the static
        // handlers that the first instance still needs.
        if (s_instance != this)
            return;
        Log.Written -= ReportError;
        Application.Paused -= OnPaused;
        Application.Quitting -= OnQuitting;
        PerformanceManager.Instance.Cleanup();
    }

    private void OnPaused(bool isPaused)
    {
        if (isPaused)
        {
            SessionTimeTracker.Pause();
            PerformanceManager.Instance.Pause();
            // Taken in UTC, so a change of time zone while away does not distort the difference.
            _pausedAt = Time.UtcNow;
            return;
        }
        SessionTimeTracker.Resume();
        PerformanceManager.Instance.Resume();
        // After 7 seconds away only the report is written; after 120 an advert may be shown as
        // well, if pause adverts are enabled. Before the start is complete neither happens.
        if (_isInitialized && (Time.UtcNow - _pausedAt).TotalSeconds is > LONG_AWAY and var away)
        {
            Phone.Reports.Write("back after a while");
            if (AdManager.EnablePauseAd && away > ADVERT_AFTER)
                AdManager.ShowInterstitialByCondition((Action?)null, "paused", checkInterstitial: true);
        }
    }

    private static void OnQuitting()
    {
        SaveDataManager.FlushAllDatas();
        User.Save();
        SessionTimeTracker.Quit();
    }

    /// <summary>From any thread. Paths may hold the player's name, which is nobody's business.</summary>
    private static void ReportError(LogLevel level, string text)
    {
        if (level != LogLevel.Error)
            return;
        // Replace throws on an empty search text, and a home of just "/" would turn each slash
        // into "~"; hence the check for more than one character.
        var told = s_home.Length > 1 ? text.Replace(s_home, "~", StringComparison.OrdinalIgnoreCase) : text;
        // The log may be written from any thread, so the report is handed to the main one.
        MainThreadDispatcher.Enqueue(() => Phone.Reports.Write(told));
    }
}

namespace Tallgrove.Services;

/// <summary>
/// Lets a weak machine begin with a plainer picture. "LS_ON" says how it is found out: by its parts at the first start, or by
/// its frames while one plays. Whoever has chosen himself is left alone.
/// </summary>
public sealed class LowSpecQualityPolicy(OptionSaveData document, Action applyAutoLowQuality)
{
    private const int TIER_BOOT_ARM = 1;
    private const int FRAME_HELPER_AVG_SAMPLE_COUNT = 20;
    private const int SLOW_SECONDS = 5;
    private const float AUTO_LOW_QUALITY_CONDITION_FPS = 20;

    private readonly bool _lsTierBootArm = RemoteConfigCacher.GetInt(RemoteConfig.LS_ON, 0) == TIER_BOOT_ARM;

    private Routine? _watch;
    private int _slowSeconds;

    /// <summary>How slow it was when the picture was made plainer.</summary>
    public float? LastAutoLowQualityFps { get; private set; }

    /// <summary>The loading screen tells it so many times.</summary>
    public bool ShouldShowLoadingNotice =>
        _lsTierBootArm
        && document is { IsManualChangedQuality: false, IsHighQualityOn: false }
        && document.LowSpecNoticeShowCount < RemoteConfigCacher.GetInt(RemoteConfig.LS_COUNT, 0);

    /// <summary>Before the quality is applied.</summary>
    /// <param name="rcTimedOut">Nobody knows the limits: the next start decides.</param>
    public void TryApplyAtBoot(bool rcTimedOut)
    {
        if (!_lsTierBootArm)
        {
            FrameHelper.Init(useAvg: true, FRAME_HELPER_AVG_SAMPLE_COUNT);
            return;
        }
        if (rcTimedOut || document.IsLowSpecJudged || document.IsManualChangedQuality)
            return;
        var (limit, tier) = (RemoteConfigCacher.GetInt(RemoteConfig.LS_TIER, 0), DeviceTierConfig.CurrentDeviceTier);
        if (ShouldAssignLowSpec(tier, limit))
        {
            if (document.IsHighQualityOn)
                AnalyticsHelper.Quality.ReserveTierBoot(limit);
            document.IsHighQualityOn = false;
        }
        document.IsLowSpecJudged = true;
        document.ReserveSave();
    }

    internal static bool ShouldAssignLowSpec(DeviceTierConfig.Tier tier, int limit) =>
        tier != DeviceTierConfig.Tier.Unknown && limit >= (int)tier;

    /// <summary>What loads is slow on every machine.</summary>
    public void TryEndAtQuit() => App.ReleaseCoroutine(ref _watch);

    public void TryResumeAtChapterStart()
    {
        if (!_lsTierBootArm)
            App.SwapCoroutine(ref _watch, CoroutineUtil.Every(1, Watch, isRealtime: true));
    }

    /// <summary>A hitch, a minimised window and the first moments of a chapter are slow on every machine, too.</summary>
    private void Watch()
    {
        var isSlow =
            !Application.IsPaused
            && OptionManager.QualityOfThisRun is null
            && FrameHelper.ValidAvgFPS
            && FrameHelper.AvgFPS <= AUTO_LOW_QUALITY_CONDITION_FPS;
        _slowSeconds = isSlow ? _slowSeconds + 1 : 0;
        if (_slowSeconds >= SLOW_SECONDS)
            OnLegacyFpsFrameChanged(FrameHelper.AvgFPS);
    }

    internal void OnLegacyFpsFrameChanged(float fps)
    {
        if (fps > AUTO_LOW_QUALITY_CONDITION_FPS || document is not { IsHighQualityOn: true, IsManualChangedQuality: false })
            return;
        LastAutoLowQualityFps = fps;
        applyAutoLowQuality();
    }
}

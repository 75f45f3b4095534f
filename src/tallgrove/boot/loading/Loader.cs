/*
 * Runs the splash as one coroutine: the logo fades, a gauge fills while the app initializes, the
 * next scene is loaded behind it, and a version check decides whether the screen goes. Static
 * flags tell other code how far it has come; IsDoneLogoAnim is set before the gauge starts and
 * IsDone after the handover. _timer holds the gauge's remaining seconds and is shared by the
 * waiting loops, which lower it through Advance at different speeds.
 */
using System.Collections;
using static Tallgrove.Services.AppUpdateNotifyManager;

namespace Tallgrove.Boot;

/// <summary>The first thing one sees: the maker's mark, then a gauge while the game comes up.</summary>
public sealed partial class Loader : UIBase
{
    private const float GAUGE_SECONDS = 5;
    private const float LOGO_SECONDS = 1;
    private const float FADE_SECONDS = 1;
    private const float LONGEST_AD_WAIT = 7;
    private const float LONGEST_HANDOVER = 1;
    private const float SHORTEST_GAUGE = 24;
    private const string TRACE = "CV_Loader";

    /// <summary>The scene that comes behind this one.</summary>
    public static int NextSceneIdx { get; set; } = 1;
    public static bool IsDoneLogoAnim { get; private set; }
    public static bool IsDone { get; private set; }
    public static bool IsDoneUpdateCheck { get; private set; }

    /// <summary>This version is too old to play on.</summary>
    public static bool IsMvfOn { get; private set; }
    public static event Action? OnLoadComplete;

    private float _timer = GAUGE_SECONDS;
    private float _fullWidth;

    /// <summary>
    /// Static state outlives the scene, so a restart clears it here. OnCreate resets just the flags
    /// and leaves NextSceneIdx and OnLoadComplete, which may be set before this object exists.
    /// </summary>
    static Loader() =>
        Restart.Register(() =>
        {
            (IsDoneLogoAnim, IsDone, IsDoneUpdateCheck, IsMvfOn, NextSceneIdx) = (false, false, false, false, 1);
            OnLoadComplete = null;
        });

    protected override void OnCreate() => (IsDoneLogoAnim, IsDone, IsDoneUpdateCheck, IsMvfOn) = (false, false, false, false);

    protected override void OnStart()
    {
        Object.KeepWhenScenesChange();
        StartRoutine(Co_Run());
    }

    private IEnumerator Co_Run()
    {
        PerformanceTrace.StartTrace(TRACE);
        yield return Co_Load();
        PerformanceTrace.StopTrace(TRACE);
        Guard.TellAll(OnLoadComplete);
        OnLoadComplete = null;
        // Set after the listeners have run and in the same step as CheckVersion, so whoever waits
        // for IsDone finds the update question already asked.
        IsDone = true;
        CheckVersion();
    }

    private IEnumerator Co_Load()
    {
        // Measured before the first Advance, which overwrites this width.
        _fullWidth = RTF_Fill.Width * FirstSelector.FILL_AMOUNT_FOR_LOADER; // the loading screen's bar goes on from there
        GO_Bar.SetActive(false);
        if (BuildSetting.PartnerLogo is { } partner)
            IMG_PartnerLogo.Sprite = partner;
        IMG_PartnerLogo.Object.SetActive(BuildSetting.PartnerLogo is not null);
        yield return null;
        AMT_Logo.Play("Logo");
        Loading.Prepare();
        yield return CoroutineUtil.WaitForSecondsUnscaled(LOGO_SECONDS);
        GO_Title.SetActive(true);
        for (; CVG_Logo.Alpha > 0; CVG_Logo.Alpha -= Time.UnscaledDelta / FADE_SECONDS)
            yield return null;
        IsDoneLogoAnim = true;

        Advance(0);
        GO_Bar.SetActive(true);
        FontManager.Init();
        var texts = OwnTexts.Of("start");
        TMP_Message.Text = texts[0];
        for (; !App.IsInitialized; Advance(1))
        {
            yield return null;
            // Co_EndHere does not return, so after damage the next scene is not loaded and IsDone
            // stays false.
            if (App.IsDamaged)
                yield return Co_EndHere(texts[1]);
        }
        Scenes.Load(NextSceneIdx);
        for (var adTimer = LONGEST_AD_WAIT; !AdManager.IsInterstitialReady && _timer > 0 && adTimer > 0; adTimer -= Time.UnscaledDelta)
        {
            yield return null;
            Advance(1);
        }
        // At five times the speed, 3 seconds left on the gauge take 0.6.
        for (; _timer > 0; Advance(5))
            yield return null;
        yield return CoroutineUtil.WaitForSecondsUnscaledOrUntil(LONGEST_HANDOVER, static () => Graphics.IsFieldCovered);
    }

    private IEnumerator Co_EndHere(string reason)
    {
        TMP_Message.Text = reason;
        while (true)
            yield return null;
    }

    private void Advance(float speed)
    {
        _timer -= speed * Time.UnscaledDelta;
        // With 3 of 5 seconds left the share is 0.4; time below zero is clamped, so the gauge
        // stays full while the app still initializes.
        RTF_Fill.Width = float.Lerp(SHORTEST_GAUGE, _fullWidth, Math.Clamp(1 - _timer / GAUGE_SECONDS, 0, 1));
    }

    /// <summary>While a newer version is asked for, this screen stays.</summary>
    private void CheckVersion()
    {
        var (least, store) = (RemoteConfig.AO_MV.RemoteConfigAsString(), RemoteConfig.USPATH_A.RemoteConfigAsString());
        // An empty or "0" value switches the check off. With a least version of 1.4.0, version
        // 1.3.9 is too old, as 3 is below 4.
        var isNeeded =
            least is not ("" or "0")
            && store is not ("" or "0")
            && FirstSelector.CompareVersions(Application.Version, least) < 0
            && !AppUpdateNotifyManager.IsIBID(Device.Id);
        IsMvfOn = isNeeded && RemoteConfig.MVF_ON.RemoteConfigAsString() == "1";
        IsDoneUpdateCheck = true;
        if (!isNeeded)
        {
            Object.Destroy();
            return;
        }
        AppUpdateNotifyManager.ShowPopup(
            IsMvfOn,
            result =>
            {
                if (result == EResult.Update)
                    Application.OpenLink(store);
                // An optional question closes the screen whatever the answer. A forced one keeps
                // it, even after the store was opened, unless the popup could not be shown.
                if (!IsMvfOn || result == EResult.FailedToShow)
                    Object.Destroy();
            }
        );
    }
}

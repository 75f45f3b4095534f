/*
 * Decides whether an advert may come between two things, and asks the adapter for it.
 * ShowInterstitialByCondition goes through CheckInterstitial, which looks at the switch, the
 * stage, the time since the last advert and the cap, and then calls ShowInterstitial; a direct
 * call to that one passes these rules by. The request waits in s_interstitial until OnUpdate takes
 * its answer. CheckInterstitial is no mere question: it can mark the first advert and use up a
 * place in the window.
 */
namespace Tallgrove.Ads;

/// <summary>Adverts that come between two things: as often as the remote values allow.</summary>
public sealed partial class AdManager
{
    private const string KEY_IS_FIRST = "cv_am_is_ifi";
    private const string DEFAULT_PLACEMENT = "levelend";
    private const float TIME_OUT = 5;
    private const int LEAST_INTERVAL = 5;

    /// <summary>When the running window of <see cref="RemoteConfig.IS_N_SECSHOW"/> began, and how many more have passed in it.</summary>
    public static DateTime PrevTime { get; private set; }
    public static int CurrentAdCounter { get; private set; }

    /// <summary>None has ever come this far.</summary>
    public static bool IsFirstInterstitial => !Preferences.Has(KEY_IS_FIRST);

    public static bool IsIntervalOver
    {
        get
        {
            var (interval, elapsed) = (RemoteConfig.IS_INTERVAL.RemoteConfigAsInt(), (Time.LocalNow - User.LastAdTime).TotalSeconds);
            // A remote interval under 5 counts as 5: with 0 the player still has five seconds of
            // peace, with 30 it is 30.
            var isOver = elapsed >= Math.Max(LEAST_INTERVAL, interval);
            Log.Info(
                isOver
                    ? $"[Corvane.AdManager.IsIntervalOver] interval is over. timesec: {elapsed},  interval: {interval}"
                    : $"[Corvane.AdManager.IsIntervalOver] During cooldown. timeSec: {elapsed},  interval: {interval}"
            );
            return isOver;
        }
    }

    /// <param name="checkInterstitial">False: the player's stage, the last advert and their number do not matter.</param>
    public static bool CheckInterstitial(int stage, bool checkInterstitial)
    {
        if (RemoteConfig.IS_ON.RemoteConfigAsInt() == 0)
        {
            Log.Info("[Corvane.AdManager.CheckInterstitial] Is turned off.");
            return false;
        }
        if (!checkInterstitial)
            return true;
        if (stage < RemoteConfig.IS_START_LV.RemoteConfigAsInt())
        {
            Log.Info($"[Corvane.AdManager.CheckInterstitial] Failed to reach the exposure start stage. stage: {stage}");
            return false;
        }
        // The first one skips the interval but not the cap. The mark is set after the stage check,
        // so a player below the start stage doesn't lose it.
        if (IsFirstInterstitial)
            Preferences.Set(KEY_IS_FIRST, 1);
        else if (!IsIntervalOver)
            return false;
        return IsWithinCap();
    }

    /// <summary>The one that opens a window, and so many more.</summary>
    private static bool IsWithinCap()
    {
        if (RemoteConfig.IS_N_SECSHOW.RemoteConfigAsString().Split(';') is not [var secText, var countText])
        {
            Log.Warning(
                $"[Corvane.AdManager.CheckInterstitial] {RemoteConfig.IS_N_SECSHOW} needs two numbers, seconds;count: no adverts come between."
            );
            return false;
        }
        var (sec, count) = (secText.IntValue(), countText.IntValue());
        // The window is fixed and counts from the call that opened it. After a restart PrevTime is
        // the default date, so the first call opens a new one.
        if ((Time.LocalNow - PrevTime).TotalSeconds > sec)
        {
            (PrevTime, CurrentAdCounter) = (Time.LocalNow, 0);
            return true;
        }
        // With 60;2 the opening call passes, then two more with the counter at 0 and 1; the fourth
        // finds 2 and is refused, until more than 60 seconds have gone by since the opening.
        if (CurrentAdCounter++ < count)
            return true;
        Log.Info($"[Corvane.AdManager.CheckInterstitial] More than {count} impressions were called per {sec} seconds.");
        return false;
    }

    public static void LoadInterstitial() => Adapter?.LoadInterstitial("");

    public static void CancelInterstitial() => Adapter?.CancelInterstitial();

    public static void HideInterstitial()
    {
        Adapter?.HideInterstitial();
        // Frees the place without waiting for an answer; OnUpdate then no longer looks at the old
        // request.
        s_interstitial = null;
    }

    /// <param name="callback">Whether one was shown.</param>
    /// <param name="timeOut">Five seconds, whatever it says.</param>
    public static void ShowInterstitial(Action<bool>? callback, string interstitialPlacement, bool waitUntilLoaded, float timeOut)
    {
        // One request at a time. A refused caller hears false within this call, not in a later
        // frame.
        if (!CanShow || s_interstitial is not null)
        {
            Guard.TellAll(callback, false);
            return;
        }
        var request = s_interstitial = new Request<bool>(callback);
        Adapter!.ShowInterstitial(request.Answer, interstitialPlacement, waitUntilLoaded, TIME_OUT);
    }

    public static void ShowInterstitialByCondition(Action? callback, string placement, bool checkInterstitial) =>
        ShowInterstitialByCondition(_ => callback?.Invoke(), placement, checkInterstitial);

    /// <summary>If the rules allow one. When they don't, one is loaded for the next time.</summary>
    public static void ShowInterstitialByCondition(Action<bool>? callback, string placement, bool checkInterstitial)
    {
        if (Enable && !TestLabManager.IsDisableAds)
        {
            if (placement.Length == 0)
                placement = DEFAULT_PLACEMENT;
            if (CheckInterstitial(User.Stage, checkInterstitial))
            {
                AnalyticsHelper.Ad.CallAd(EAdType.Interstitial, placement);
                ShowInterstitial(callback, placement, waitUntilLoaded: true, TIME_OUT);
                return;
            }
            // The allowed path needs no load here, as it asks with waitUntilLoaded.
            if (!IsInterstitialReady)
                LoadInterstitial();
        }
        Guard.TellAll(callback, false);
    }
}

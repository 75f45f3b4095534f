/*
 * Fills the screen with a test page for adverts: the network's log on top, and below it buttons
 * that show an interstitial or rewarded advert, change the log's filter and clear the log.
 * OnUpdate renews the two advert texts every half second at most, but draws on every update. A
 * click acts during the draw, after the log has been fetched, so a new filter or a cleared log
 * shows in the next one.
 */
using System.Numerics;
using LogType = Tallgrove.Ads.MediationOptimizerAdapter.LogType;

namespace Tallgrove.Developer;

/// <summary>
/// Shows adverts on demand, and what the advert network says about them. The scene "AdTest". There is a log once AD_OPTIMIZER_ENABLED is 1,
/// with ids in AD_OPTIMIZER_AOS_REWARD and AD_OPTIMIZER_AOS_INTER.
/// </summary>
public sealed class SampleAds : BehaviourBase
{
    private const float updateInterval = 0.5f;
    private const float MARGIN = 10;
    private const float LONGEST_WAIT = 5;
    private const float LOG_LETTERS = 22;
    private const int ORDER = 100;

    private static readonly Colour s_background = new(0.2f, 0.2f, 0.2f);

    /// <summary>
    /// Number of rows the screen height is divided into. The log takes rows 0 to 5 and the buttons
    /// rows 6 and 7, so 8 fills the screen exactly.
    /// </summary>
    [Set]
    private int numberOfButtons = 8;

    private Gui _gui = null!;
    private string interstitialText = "";
    private string rewardedText = "";
    private LogType logType = LogType.All;
    /// <summary>
    /// Minus infinity makes the first update fill the texts at once.
    /// </summary>
    private double lastUpdateTime = double.NegativeInfinity;

    protected override void OnUpdate()
    {
        if (Time.Now - lastUpdateTime >= updateInterval)
        {
            lastUpdateTime = Time.Now;
            // May be null; the ready texts then end after their first line.
            var network = MediationOptimizerAdapter.Instance;
            interstitialText = AdManager.IsInterstitialReady
                ? $"Interstitial Ads Ready\n{network?.GetInterstitialString()}"
                : "Interstitial No Ads";
            rewardedText = AdManager.IsRewardedAdReady ? $"Rewarded Ads Ready\n{network?.GetRewardString()}" : "Rewarded No Ads";
        }
        Draw();
    }

    protected override void OnCreate() => _gui = new Gui(ORDER);

    protected override void OnDestroy() => _gui.Root.Destroy();

    private void Draw()
    {
        var (width, height) = (Gui.Size.X, Gui.Size.Y);
        // With 8 rows on a height of 1080, a row is 135, so the log is 810 high and the buttons
        // begin right below it.
        var (row, half) = (MathF.Floor(height / numberOfButtons), width / 2);
        var log = MediationOptimizerAdapter.GetFilteredLogs(logType);
        _gui.Begin();
        _gui.Box(new Rect(0, 0, width, height), s_background);
        // Measured with the same width and letter size as the label below, so that the scroll
        // length fits the text.
        var length = Gui.HeightOf(log, width - 2 * MARGIN, LOG_LETTERS);
        _gui.BeginScroll(new Rect(0, 0, width, row * 6), length);
        _gui.Label(new Rect(MARGIN, 0, width - 2 * MARGIN, length), log, LOG_LETTERS, new Vector2(0, 1));
        _gui.EndScroll();

        if (_gui.Button(new Rect(0, 6 * height / numberOfButtons, half, row), interstitialText))
            AdManager.ShowInterstitial(null, "", waitUntilLoaded: true, LONGEST_WAIT);
        if (_gui.Button(new Rect(half, 6 * height / numberOfButtons, half, row), rewardedText))
            AdManager.ShowRewardedVideo(null, "", waitUntilLoaded: true, LONGEST_WAIT);
        // Steps through the values 0, 1, 2 and back to 0.
        if (_gui.Button(new Rect(0, 7 * height / numberOfButtons, half, row), logType.ToString()))
            logType = (LogType)(((int)logType + 1) % 3);
        if (_gui.Button(new Rect(half, 7 * height / numberOfButtons, half, row), "CLEAR LOG"))
            MediationOptimizerAdapter.LogClear();
        _gui.End();
    }
}

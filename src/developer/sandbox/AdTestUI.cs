/*
 * Draws a panel of advert buttons with a log below, anew in each update. Create makes the single
 * instance and keeps it across scene changes. A pressed button is logged and run within the same
 * update, while the adverts report through callbacks that write to the same log. Close destroys
 * the object, and OnDestroy then removes the Gui's root.
 */
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>Buttons for all kinds of adverts, over whatever is on the screen.</summary>
public sealed class AdTestUI : BehaviourBase
{
    private const float LONGEST_WAIT = 5;
    private const float ROW = 56;
    private const float GAP = 6;
    private const float WIDTH = 330;
    private const int ORDER = 29000;
    private const int MOST_LINES = 12;

    private static readonly Colour s_background = new(0.09f, 0.11f, 0.13f, 0.94f);

    private static AdTestUI? _it;

    private Gui _gui = null!;
    private readonly List<string> _log = [];

    /// <summary>
    /// The static field would outlive a restart, so it is cleared there and Create can build a new
    /// panel.
    /// </summary>
    static AdTestUI() => Restart.Register(static () => _it = null);

    public static void Create()
    {
        if (_it.Exists())
            return;
        _it = new SceneObject(nameof(AdTestUI)).Add<AdTestUI>();
        _it.Object.KeepWhenScenesChange();
        // The Gui's root is kept separately from the panel's own object. Reading _gui here relies
        // on Add having already run OnCreate, which sets it.
        _it._gui.Root.KeepWhenScenesChange();
    }

    protected override void OnCreate() => _gui = new Gui(ORDER);

    protected override void OnDestroy() => _gui.Root.Destroy();

    protected override void OnUpdate()
    {
        (string Name, Action Do)[] buttons =
        [
            ("Show Banner", AdManager.ShowBanner),
            ("Hide Banner", AdManager.HideBanner),
            ("Interstitial", ShowInterstitial),
            ("Rewarded Video", ShowRewardedVideo),
            ("Clear Log", _log.Clear),
            ("Close", Object.Destroy),
        ];
        var top = Gui.Size.Y / 4;
        _gui.Begin();
        // The box is 2 * 336 + 6 = 678 wide and 3 * 62 + 6 + 300 = 492 high: three rows of
        // buttons, then room for the log. A seventh button would need both this and the label
        // moved.
        _gui.Box(new Rect(GAP, top, 2 * (WIDTH + GAP) + GAP, 3 * (ROW + GAP) + GAP + 300), s_background);
        // i % 2 is the column and i / 2 the row: button 3 stands at x = 12 + 336 = 348, y = top +
        // 6 + 62.
        foreach (var (i, (name, act)) in buttons.Index())
            if (_gui.Button(new Rect(2 * GAP + i % 2 * (WIDTH + GAP), top + GAP + i / 2 * (ROW + GAP), WIDTH, ROW), name))
            {
                // Logged before it acts, so a result ends up above its button's name, and "Clear
                // Log" wipes its own line too.
                Tell(name);
                act();
            }
        _gui.Label(new Rect(3 * GAP, top + 3 * (ROW + GAP) + 2 * GAP, 2 * WIDTH, 280), string.Join('\n', _log), align: new Vector2(0, 1));
        _gui.End();
    }

    private void ShowInterstitial()
    {
        if (AdManager.IsInterstitialReady)
            AdManager.ShowInterstitial(isShown => Tell($"Interstitial: {isShown}"), "", waitUntilLoaded: true, LONGEST_WAIT);
        else
            Tell("Interstitial: none is ready");
    }

    private void ShowRewardedVideo()
    {
        if (AdManager.IsRewardedAdReady)
            AdManager.ShowRewardedVideo(code => Tell($"Rewarded Video: {code}"), "", waitUntilLoaded: true, LONGEST_WAIT);
        else
            Tell("Rewarded Video: none is ready");
    }

    private void Tell(string line)
    {
        // The newest line comes first. One line is added at a time, so removing index 12 is enough
        // to keep 12.
        _log.Insert(0, line);
        if (_log.Count > MOST_LINES)
            _log.RemoveAt(MOST_LINES);
    }
}

/*
 * Run prepares the texts and data without starting the game, opens a simple popup as a rehearsal,
 * and then times the heaviest one twice. The first time includes loading its pictures, the second
 * shows what remains. Open measures, hides the popup and lets the screen settle.
 */
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>What the popup with the most and largest pictures costs.</summary>
internal static class Popups
{
    private const int Frames = 60;

    public static IEnumerable<Figure> Run()
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Application.TargetFrameRate = 0;
        Helper.Init(new Parser());
        Helper.Load(static _ => { });
        DataBase.SetInitialized();
        Measure.Thread(Frames, window.Frame);
        // code is compiled
        Open(window, static () => CommonGuideManager.ShowSimpleChoicePopup(null, null, "CURRENCY_GEM", "CURRENCY_GEM_DESC"));
        yield return new Figure("the heaviest popup opens for the first time: longest frame", Open(window, ShowHeaviest), "ms", 50);
        yield return new Figure("it opens again", Open(window, ShowHeaviest), "ms", 16);
    }

    private static void ShowHeaviest() => CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.EggPass);

    private static double Open(Window window, Action show)
    {
        var longest = Measure.Opening(window, show);
        PopupManager.HideAllPopup();
        // Its result is not needed: the frames only keep the closing out of the next measurement.
        Measure.Thread(Frames, window.Frame);
        return longest;
    }
}

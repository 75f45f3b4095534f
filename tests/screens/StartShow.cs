/*
 * Plays the game's start, from the logo over the loading screen to the chapter, then a gain of
 * meat and a change of language, and last a restart. The steps follow the real program by waiting
 * for its states, not only for set times. The amount of meat is noted before the restart and
 * compared after it, and a difference is logged as an error while the show goes on.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The game from its logo to the chapter, a bite of meat there, another language, and all of it again after a restart.</summary>
internal static class StartShow
{
    public static IEnumerator Play(Studio studio)
    {
        GameStart.Begin();
        yield return CoroutineUtil.WaitForSecondsUnscaled(2);
        yield return studio.Shoot("start-logo", 1);
        // The loading screen must be up and the loader gone; both hold only for a while, between
        // logo and chapter.
        yield return CoroutineUtil.WaitUntil(() => Loading.IsShowing && !SceneObject.Find<Loader>().Exists());
        yield return CoroutineUtil.WaitForSecondsUnscaled(1.5f);
        yield return studio.Shoot("start-loading", 1);
        yield return WaitForChapter();
        yield return studio.Shoot("start-chapter");

        ShowAmounts();
        yield return studio.Shoot("start-amounts", 1);
        // Set before the gain, so that the spread of meat starts from this point.
        CurrencyHUD.SetSpreadPoint(new Vector3(360, 700, 0));
        CurrencyManager.Get(ECurrencyType.Meat, 1240, default, isSaveImmediately: false);
        yield return studio.Shoot("start-gain", 45);
        FontManager.ChangeLanguage(SystemLanguage.Korean);
        CommonGuideManager.ShowSimpleChoicePopup(() => true, () => true, "FUTURE_SAVE_DATA_POPUP_TITLE", "FUTURE_SAVE_DATA_POPUP_DESC");
        yield return studio.Shoot("start-korean", 60);
        FontManager.ChangeLanguage(SystemLanguage.English);
        yield return studio.Shoot("start-english", 1);

        var meat = CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat);
        SceneSelector.ChangeScene(SceneSelector.EScene.Restart);
        // Waits until the old run is unloaded. Otherwise WaitForChapter could be content with the
        // chapter that is still open.
        yield return CoroutineUtil.WaitUntil(() => !ProgramLoader.IsLoaded);
        yield return WaitForChapter();
        ShowAmounts();
        if (CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat) != meat)
            Log.Error($"The restart cost meat: {meat} before, {CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat)} now");
        yield return studio.Shoot("start-again");
    }

    private static IEnumerator WaitForChapter() => CoroutineUtil.WaitUntil(() => Scenes.Active.Name == "stage" && !Loading.IsShowing);

    private static void ShowAmounts()
    {
        var canvas = new SceneObject("Amounts");
        canvas.Add<Canvas>();
        // From the left edge: the three counters stand at 40, 250 and 460.
        var place = 40f;
        foreach (var currency in (ECurrencyType[])[ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.Gem])
        {
            var counter = Templates.Copy(Assets.Load<CurrencyHUD>("Player/CurrencyHUD")!, canvas);
            var rect = counter.Object.Rect!;
            // Anchors and pivot in the upper left corner, so the -40 below means down from the
            // top.
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
            rect.AnchoredPosition = new Vector2(place, -40);
            counter.SetCurrencyType(currency);
            place += 210;
        }
    }
}

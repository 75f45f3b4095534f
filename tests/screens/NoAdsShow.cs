/*
 * Runs a purchase and then a claim in the gem shop as one coroutine, taking a shot after each
 * step. Play is a straight sequence: each press opens or changes a view, and the wait after it
 * gives that view time to appear before Press searches for it. Press returns at once, so the
 * waiting is left to Play.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>The pass that stands for every video: its button, its page, bought; and the train of gems that then runs by itself.</summary>
internal static class NoAdsShow
{
    public static IEnumerator Play(Studio studio)
    {
        // Put in place before the chapter is entered, so this store is already there when the
        // purchase is made.
        Phone.Purchases = new LocalStore(Mood.Working);
        yield return ChapterShow.Enter(level: 14);
        yield return studio.Shoot("no-ads-button", 1);
        SceneObject.Find<RVNoAdsIconView>()!.Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("no-ads-page", 1);
        Press<RVNoAdsPopupView>("BTN_Buy");
        yield return CoroutineUtil.WaitForSeconds(0.7);
        Press<ConsentView>("BTN_Yes");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("no-ads-bought", 1);
        ShopManager.ShowShop(null, EShopCategory.DAILY_GEM_RV, "show");
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("gem-train", 1);
        Press<ShopProductView_DailyCrystalTrain>("BTN_Receive");
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("gem-train-present", 1);
        Press<RewardResultView>("BTN_Close");
        yield return CoroutineUtil.WaitForSeconds(0.9);
        yield return studio.Shoot("gem-train-moves", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("gem-train-next", 1);
    }

    /// <summary>
    /// Takes the last view of the type found and the first button below it with exactly this name.
    /// Last throws when no such view exists.
    /// </summary>
    private static void Press<TView>(string button)
        where TView : SceneComponent =>
        SceneObject.FindAll<TView>().Last().Object.GetAllInChildren<Button>().Find(found => found.Name == button)!.Press();
}

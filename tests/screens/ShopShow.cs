using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>All pages of the shop from top to bottom.</summary>
internal static class ShopShow
{
    /// <summary>
    /// How far the content moves between two pictures.
    /// </summary>
    private const int PAGE = 900;

    public static IEnumerator Play(Studio studio)
    {
        Phone.Purchases = new LocalStore(Mood.Working);
        yield return ChapterShow.Enter(level: 30);
        // Gives twelve allies of Epic rarity or above, without the popup that would otherwise
        // cover the shop.
        foreach (var ally in StaticsAlly.GetAll().Where(static ally => ally.Rarity >= EAllyRarityType.Epic).Take(12))
            RewardManager.Receive([new RewardInfo(ERewardType.Ally, ally.ID, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        CurrencyManager.Get(ECurrencyType.Gem, 300, default, isSaveImmediately: false);
        ShopManager.ShowShop(null, EShopCategory.Egg_1, "show");
        yield return CoroutineUtil.WaitForSeconds(0.2);
        yield return studio.Shoot("shop-coming", 1);
        foreach (var (tab, categories) in ShopHelper.Tabs)
        {
            ShopManager.ShowShop(null, categories[0], "show");
            yield return CoroutineUtil.WaitForSeconds(1.2);
            var view = SceneObject.Find<ShopMainPopupView>()!;
            var content = view.LIST_RTF_Content[ShopHelper.Tabs.ToList().FindIndex(one => one.Type == tab)];
            // Content 2500 high gives y = 0, 900 and 1800, as the loop ends at 2000. The last
            // offset is held at 2500 - 1130 = 1370, so the view does not scroll past the end.
            // Content of 500 or less gives no picture.
            for (var (page, y) = (1, 0f); y < content.Height - 500; page++, y += PAGE)
            {
                content.AnchoredPosition = content.AnchoredPosition with { Y = Math.Min(y, Math.Max(0, content.Height - 1130)) };
                yield return CoroutineUtil.WaitForSeconds(0.7);
                yield return studio.Shoot($"shop-{tab}-{page}", 1);
            }
        }
    }

    /// <summary>With money, with gems, and with too few of them.</summary>
    public static IEnumerator PlayBuying(Studio studio)
    {
        Phone.Purchases = new LocalStore(Mood.Working);
        yield return ChapterShow.Enter(level: 30);
        ShopManager.ShowShop(null, 1204, "show");
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("buy-pack", 1);
        Press<ShopProductView_ChapterPack>("BTN_Buy", 1204);
        yield return CoroutineUtil.WaitForSeconds(0.7);
        yield return studio.Shoot("buy-question", 1);
        Press<ConsentView>("BTN_Yes");
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("buy-paid", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("buy-result", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("buy-after", 1);
        // Asks for a hundred million meat, to bring up the popup for a lack of it.
        ShopManager.TryShowCurrencyPopup(0, EShopPurchaseLocation.Upgrade, [new(ECurrencyType.Meat, 100_000_000)]);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("missing-meat", 1);
        // Spends all gems, so that the next press cannot be paid for.
        CurrencyManager.Use(ECurrencyType.Gem, CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem), default, isSaveImmediately: false);
        Press<ShopProductView_MeatAndAmber_External>("BTN_Self");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("missing-gems", 1);
    }

    /// <summary>
    /// Takes the last matching view and presses its button of that name. A productId of 0 accepts
    /// any view; with another one TView must be a ShopProductView. A missing view or button throws,
    /// which ends the show at the step that failed.
    /// </summary>
    private static void Press<TView>(string button, int productId = 0)
        where TView : SceneComponent =>
        SceneObject
            .FindAll<TView>()
            .Last(view => productId == 0 || (view as ShopProductView)!.ContainsProductId(productId))
            .Object.GetAllInChildren<Button>()
            .Find(found => found.Name == button)!
            .Press();
}

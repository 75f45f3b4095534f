using System.Collections;

namespace Tallgrove.Screens;

/// <summary>All pages of the shop from top to bottom.</summary>
internal static class ShopShow
{
    private const int PAGE = 900;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 30);
        Phone.Purchases = new TicketShow.Store();
        foreach (var ally in StaticsAlly.GetAll().Where(static ally => ally.Rarity >= EAllyRarityType.Epic).Take(12))
            AllyManagementManager.DEV_CollectAlly(ally.ID);
        CurrencyManager.Get(ECurrencyType.Gem, 300, default, isSaveImmediately: false);
        PopupManager.TryCreatePopup(new ShopMainPopup.PopupContext { OnTryBuy = ShopManager.TryBuyByProduct }, out ShopMainPopup? shop);
        shop!.Show(EShopCategory.Egg_1, 0);
        yield return CoroutineUtil.WaitForSeconds(0.2);
        yield return studio.Shoot("shop-coming", 1);
        foreach (var (tab, categories) in ShopHelper.Tabs)
        {
            shop.ScrollToCategory(categories[0], immediately: true);
            yield return CoroutineUtil.WaitForSeconds(1.2);
            var view = SceneObject.Find<ShopMainPopupView>()!;
            var content = view.LIST_RTF_Content[ShopHelper.Tabs.ToList().FindIndex(one => one.Type == tab)];
            for (var (page, y) = (1, 0f); y < content.Height - 500; page++, y += PAGE)
            {
                content.AnchoredPosition = content.AnchoredPosition with { Y = Math.Min(y, Math.Max(0, content.Height - 1130)) };
                yield return CoroutineUtil.WaitForSeconds(0.7);
                yield return studio.Shoot($"shop-{tab}-{page}", 1);
            }
        }
    }
}

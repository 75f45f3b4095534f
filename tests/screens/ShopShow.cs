using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The shop over the field: its four tabs, and what a player does there.</summary>
internal static class ShopShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 12);
        CurrencyManager.Get(ECurrencyType.Gem, 25, default, isSaveImmediately: false);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("shop-button", 60);
        ShopManager.ShowShop(null, EShopCategory.Unknown, nameof(ShopShow));
        foreach (var (category, name) in ((EShopCategory, string)[])
            [(EShopCategory.IAP_ChapterPack, "packs"), (EShopCategory.Egg_1, "eggs"), (EShopCategory.IAP_Gems, "goods"), (EShopCategory.Game_Currency, "currencies"), (EShopCategory.IAP_Weekly_Offer, "picks")])
        {
            yield return CoroutineUtil.WaitForSeconds(1);
            ShopManager.ShowShop(null, category, nameof(ShopShow));
            yield return studio.Shoot($"shop-{name}", 60);
        }

        ShopManager.ShowShop(null, EShopCategory.Egg_1, nameof(ShopShow));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return Buy(studio, 202, ECurrencyType.Gem, "missing");
        ShopManager.ShowShop(null, EShopCategory.IAP_Weekly_Offer, nameof(ShopShow));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return Buy(studio, ShopManager.GetFilteredProducts(EShopCategory.IAP_Weekly_Offer)[0].ProductId, ECurrencyType.Free, "free");
    }

    private static IEnumerator Buy(Studio studio, int product, ECurrencyType currency, string name)
    {
        var sold = ShopManager.GetProduct(product)!;
        ShopManager.TryBuyFromShopMain(sold, sold.Costs.First(cost => cost.CurrencyTypeEnum == currency), EShopPurchaseLocation.Shop, static _ => { });
        yield return studio.Shoot($"shop-{name}", 60);
    }
}

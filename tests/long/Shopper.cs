namespace Tallgrove.Tests.Long;

/// <summary>Takes whatever the shop gives for nothing or for currencies of the game.</summary>
internal static class Shopper
{
    /// <param name="isHatching">Also eggs, whose films take their time.</param>
    public static void BuyAnything(Random random, bool isHatching)
    {
        var offers = (from category in StaticsShopProductCategory.GetAll()
                      from product in ShopManager.GetFilteredProducts(category.Category)
                      where !product.IsSoldOut && (isHatching || product.Items.All(static item => ProductItemKind.All[item.ItemTypeEnum].Shown is not null))
                      from cost in product.Costs
                      where cost is { IsPurchasable: true, IsInCooldown: false, CurrencyTypeEnum: not (ECurrencyType.USD or ECurrencyType.Ads) }
                          && (cost.CurrencyTypeEnum == ECurrencyType.Free || ShopManager.CheckPurchasable(cost))
                      select (product, cost)).ToList();
        if (offers.Count > 0 && offers[random.Next(offers.Count)] is var (wanted, price))
            ShopManager.TryBuyByProduct(wanted, price, EShopPurchaseLocation.Shop, static _ => { });
    }

    public static int CountBought() => StaticsShopProduct.GetAll().Sum(static def => ShopManager.GetRegisteredProduct(def.ID)?.NumberOfPurchased ?? 0);
}

namespace Tallgrove.Commerce;

/// <summary>What a buy button of the store says: the price, and what it was before.</summary>
public sealed partial class ShopPriceTag : UIBase
{
    /// <param name="cost">What is asked. None, or no answer from the store: it waits.</param>
    /// <param name="usesPromotionValue">It tells how much more there is for the money than usual.</param>
    public void Show(IShopCostData? cost, bool usesPromotionValue = false)
    {
        var price = "";
        var isKnown = cost?.IapProduct is { } store && PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out price);
        GO_Loading.SetActive(!isKnown);
        TMP_Price.Object.SetActive(isKnown);
        TMP_Price.Text = price;
        var (off, value) = isKnown ? (cost!.FakeOffPercent, usesPromotionValue ? cost.PromotionValue : 0) : default;
        TMP_Amount.Object.SetActive(isKnown && off < 1);
        GO_FakeOff.SetActive(off > 0 || value > 0);
        TMP_FaceOffCost.Object.SetActive(off > 0);
        if (off > 0 && PurchaseHelper.TryGetLocalFakePrice(cost!.IapProduct!.ProductCategoryEnum, cost.IapProduct.ProductNameEnum, off, out var before))
            TMP_FaceOffCost.Text = before;
        TMP_FakeOffPercent.Text = $"{(value > 0 ? value : off)}%";
        LocaleHelper.Localize(TMP_FakeOffCaption, value > 0 ? LocaleKey.COMMON_VALUE : LocaleKey.SHOP_OFFER);
    }
}

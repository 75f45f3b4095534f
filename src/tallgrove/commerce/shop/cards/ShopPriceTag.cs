namespace Tallgrove.Commerce;

/// <summary>What a buy button of the store says: the price, and what it was before.</summary>
public sealed partial class ShopPriceTag : UIBase
{
    /// <param name="cost">What is asked. None, or no answer from the store: it waits.</param>
    /// <param name="usesPromotionValue">Beside the price of before it tells how much more there is for the money than usual.</param>
    public void Show(IShopCostData? cost, bool usesPromotionValue = false)
    {
        var price = "";
        var isKnown =
            cost?.IapProduct is { } store && PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out price);
        GO_Loading.SetActive(!isKnown);
        TMP_Price.Object.SetActive(isKnown);
        TMP_Price.Text = price;
        var (off, before) = (isKnown ? cost!.FakeOffPercent : 0, price);
        if (off > 0)
            PurchaseHelper.TryGetLocalFakePrice(cost!.IapProduct!.ProductCategoryEnum, cost.IapProduct.ProductNameEnum, off, out before);
        var isLower = before != price; // while the store is broken, only one price is known
        TMP_Amount.Object.SetActive(isKnown && !isLower);
        GO_FakeOff.SetActive(isLower);
        if (!isLower)
            return;
        TMP_FaceOffCost.Text = before;
        TMP_FakeOffPercent.Text = $"{(usesPromotionValue ? cost!.PromotionValue : off)}%";
        LocaleHelper.Localize(TMP_FakeOffCaption, usesPromotionValue ? LocaleKey.COMMON_VALUE : LocaleKey.SHOP_OFFER);
    }
}

namespace Tallgrove.Commerce;

/// <summary>
/// A pack that is bought with money. Each purchase may have a price of its own. Once nothing is left of it, it says so
/// until the shop is opened again.
/// </summary>
public abstract class ShopPackView : ShopProductView
{
    [Set]
    private protected Button BTN_Buy = null!;

    [Set]
    private protected SceneObject GO_Purchased = null!;

    [Set]
    private protected ShopPriceTag _price = null!;

    [Set]
    private protected Label TMP_Name = null!;

    [Set]
    private protected Label? TMP_PurchaseCount = null;

    [Set]
    private protected Label? TMP_Timer = null;

    [Set]
    private protected SceneObject? GO_PurchaseCount = null;

    [Set]
    private protected SceneObject? GO_Timer = null;

    [Set]
    private protected bool _usePromotionValue;

    private bool _isBoughtHere;
    private DateTime _endOfExposeTime = DateTime.MaxValue;

    /// <summary>What the next one costs.</summary>
    protected IShopCostData? Cost =>
        Product is { } product
        && product.Costs.Where(static cost => cost.CurrencyTypeEnum == ECurrencyType.USD).ToList() is { Count: > 0 } costs
            ? costs[Math.Min(product.NumberOfPurchased, costs.Count - 1)]
            : null;

    /// <summary>Only where it has just been bought out.</summary>
    protected virtual bool IsShownSoldOut => _isBoughtHere || IsBuying;

    protected override bool TryDraw()
    {
        if (
            Product is not { } product
            || Cost is not { } cost
            || product.IsSoldOut && !IsShownSoldOut
            || ShopExposure.GetEnd(product, cost) is not { } end
        )
            return false;
        TMP_Name.Text = product.LocalizedProductName;
        TMP_PurchaseCount.Alive()?.Text = $"{product.NumberOfPurchases - product.NumberOfPurchased}/{product.NumberOfPurchases}";
        GO_PurchaseCount.Alive()?.SetActive(Context!.IsShop && !product.CanPurchaseUnlimited);
        GO_Purchased.SetActive(product.IsSoldOut);
        BTN_Buy.Object.SetActive(!product.IsSoldOut);
        _price.Show(cost, _usePromotionValue);
        IsFirstShowByAddNewProduct = product.IsFirstShowByAddNewProduct && !product.IsSoldOut;
        end = end < _endOfExposeTime ? end : _endOfExposeTime;
        var isTimed = end < DateTime.MaxValue && !product.IsSoldOut;
        GO_Timer.Alive()?.SetActive(isTimed);
        if (isTimed)
            CountDown(end, left => TMP_Timer.Alive()?.Text = Format(left));
        return end > DateTimeHelper.UtcNow;
    }

    protected virtual string Format(TimeSpan left) => left.GetFormattedTime();

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Buy)
            Buy(Product, Cost, button.Object);
    }

    protected override void OnAnswered(bool isBought)
    {
        _isBoughtHere |= isBought;
        if (isBought)
            ShopHelper.TryRemoveQuillonHold(Product);
        base.OnAnswered(isBought);
    }

    /// <summary>What has been bought out goes.</summary>
    public override void OnShow()
    {
        if (!_isBoughtHere)
            return;
        _isBoughtHere = false;
        Refresh();
    }

    public override void SetSeen()
    {
        IsFirstShowByAddNewProduct = false;
        Product?.SetIsFirstShowByAddNewProduct(false);
    }

    public override void ChangeExposeTimeForced(DateTime endOfExposeTime)
    {
        _endOfExposeTime = endOfExposeTime;
        Refresh();
    }
}

/// <summary>Prices that stand only for a while.</summary>
internal static class ShopExposure
{
    /// <summary>Until when it can be had at this price. None: not now. It begins when the player first could see it.</summary>
    public static DateTime? GetEnd(IShopProduct product, IShopCostData cost)
    {
        if (
            cost.CostExposeStyleEnum is not (EShopCostExposeStyle.ExposureWithInterval or EShopCostExposeStyle.ExposureInPeriodOnly)
            || cost is not ShopProductCostInst inst
            || cost.ExposeValue < 1
        )
            return DateTime.MaxValue;
        var now = DateTimeHelper.UtcNow;
        if (
            cost.LastStartExpose == default
            || cost.CostExposeStyleEnum == EShopCostExposeStyle.ExposureWithInterval
                && now >= inst.EndOfExpose.AddSeconds(cost.CooldownSeconds)
        )
        {
            inst.UpdateLastExpose();
            ShopHelper.TryRemoveQuillonHold(product);
        }
        else
            TryEnd(product, cost);
        return cost.IsInExposeTime ? inst.EndOfExpose : null;
    }

    /// <summary>From then on it counts as offered, and another product may stand in its place.</summary>
    /// <returns>Whether its time has just run out.</returns>
    public static bool TryEnd(IShopProduct product, IShopCostData cost)
    {
        if (cost.LastStartExpose == default || cost.IsInExposeTime || cost.ExposeCount > 0 || cost is not ShopProductCostInst inst)
            return false;
        inst.UpdateExposeCount();
        ShopHelper.TryRemoveQuillonHold(product);
        return true;
    }
}

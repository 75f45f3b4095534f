/*
 * Draws one weekly or monthly pack and sells it by whichever of its costs is usable now. The base
 * card calls TryDraw on each refresh; that picks the cost, keeps it in _costData and sets button,
 * badge and items to match. OnShow and OnButtonEvent then work from that same cost, so a tap pays
 * what the card displays. If no cost is ready, a countdown runs to the end of the cooldown and the
 * base draws the card again.
 */
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>A pack of the week or of the month: for money, for a video, or for nothing. The whole card is its button.</summary>
public sealed partial class ShopProductView_TimelyPackage : ShopProductView
{
    private const float GAP = 5;
    private const float GAP_OF_TWO = 10;

    /// <summary>
    /// The f matters: 16 / 255 in whole numbers would be 0.
    /// </summary>
    private static readonly Colour _colorPurchaseCountWeekly = new(16 / 255f, 46 / 255f, 113 / 255f);
    private static readonly Colour _colorPurchaseCountMonthly = new(67 / 255f, 3 / 255f, 105 / 255f);

    [Set]
    private readonly RVCostView _rvCostView = null!;

    /// <summary>
    /// Chosen by the last TryDraw; null when there was no product or no cost.
    /// </summary>
    private IShopCostData? _costData;

    protected override bool TryDraw()
    {
        // The first ready cost wins, so their order is a ranking: with a free one cooling down and
        // a video ready, the video is taken. If none is ready, the last one stands in, to show its
        // cooldown.
        _costData = Product?.Costs.FirstOrDefault(static cost => cost.IsReady()) ?? Product?.Costs.LastOrDefault();
        if (_costData is not { } cost)
            return false;
        var isMonthly = Product!.ShopCategoryEnum == EShopCategory.IAP_Monthly_Offer;
        var isReady = cost.IsReady();
        var currency = cost.CurrencyTypeEnum;
        var isVideo = currency == ECurrencyType.Ads;
        TMP_Name.Text = Product.LocalizedProductName;
        IMG_BGWeekly.Object.SetActive(!isMonthly);
        IMG_BGMonthly.Object.SetActive(isMonthly);
        IMG_PurchaseCountBG.Colour = isMonthly ? _colorPurchaseCountMonthly : _colorPurchaseCountWeekly;
        // What is left, not what was used: 1 bought of 3 reads "2/3".
        TMP_PurchaseCount.Text = $"{cost.MaxPurchaseCount - cost.PurchaseCount}/{cost.MaxPurchaseCount}";
        TMP_PriceOn.Text = currency == ECurrencyType.USD ? Product.LocalPrice : LocaleKey.SHOP_PRICE_FREE.Locale();
        TMP_RemainAds.Text = $"{cost.MaxPurchaseCount - cost.PurchaseCount}";
        // Just one of three shows: the plain button, the video button or the greyed one.
        IMG_btnBgOn.Object.SetActive(isReady && !isVideo);
        _rvCostView.Object.SetActive(isReady && isVideo);
        _rvCostView.TrackAnalyticsPlacement(isReady && isVideo ? $"{ShopHelper.GetPlacement(cost)}" : null);
        IMG_btnBgOff.Object.SetActive(!isReady);
        IMG_InCooltime.Object.SetActive(!isReady);
        IsFirstShowByAddNewProduct = isReady && currency == ECurrencyType.Free; // videos don't call from afar: there is always one
        IMG_RedDot.Object.SetActive(isReady && currency is ECurrencyType.Free or ECurrencyType.Ads);
        GO_GuideHand.SetActive(isReady && currency == ECurrencyType.Free && cost.LastUsed == default);
        // Later siblings are drawn on top, so the hand is not covered by the next card.
        if (GO_GuideHand.ActiveSelf)
            Object.SetAsLastSibling(); // above its neighbours
        if (!isReady)
            CountDown(
                cost.GetEndOfCooltime(),
                left => TMP_RemainTime.Text = LocaleKey.SHOP_TIMELY_REMAIN_TIME.Locale(left.GetFormattedTime())
            );
        DrawItems(isMonthly);
        return true;
    }

    private void DrawItems(bool isMonthly)
    {
        var count = Math.Min(Product!.CountOfItems, LIST_CLS_Item.Count);
        var step = LIST_CLS_Item[0].RTF_Self.Width + (count == 2 ? GAP_OF_TWO : GAP);
        // Runs over all places, not just the filled ones, so that those left from a fuller pack
        // are hidden.
        for (var i = 0; i < LIST_CLS_Item.Count; i++)
        {
            var row = LIST_CLS_Item[i];
            row.GO_Self.SetActive(i < count);
            // Centres the row on 0. With a width of 100, three items have a step of 105 and stand
            // at -105, 0 and 105; two have a step of 110 and stand at -55 and 55.
            row.RTF_Self.AnchoredPosition = new Vector2((i - (count - 1) / 2f) * step, 0);
            row.IMG_BGWeekly.Object.SetActive(!isMonthly);
            row.IMG_BGMonthly.Object.SetActive(isMonthly);
            Product.GetProductItem(i)?.Show(row.IMG_Icon, row.TMP_Amount);
        }
    }

    public override void OnShow()
    {
        if (_costData is { CurrencyTypeEnum: ECurrencyType.Ads } cost)
            AnalyticsHelper.Ad.ReachedDisplayPlacement(ShopHelper.GetPlacement(cost));
    }

    public override void OnButtonEvent(Button button)
    {
        // FindIndex gives -1 for a button that is no item, and the press then counts as a
        // purchase. Readiness is asked again, as it may have changed since the card was drawn.
        if (LIST_CLS_Item.FindIndex(row => row.BTN_Item == button) is >= 0 and var i)
            Explain(button, Product?.GetProductItem(i));
        else if (_costData?.IsReady() == true)
            Buy(Product, _costData, button.Object);
    }
}

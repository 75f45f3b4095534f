/*
 * Draws one offer of an event shop: what it gives, its price, the purchase limit and the time
 * until it resets. Init must come first, since it sets the data and the callback that the rest
 * relies on. Refresh then redraws everything in one pass, and RefreshTime updates the countdown of
 * an offer that can't be bought now. Four price buttons cover the cases of affordable or not and
 * limited or not, while videos have a button of their own. Every press ends in the same callback,
 * which gets the pressed object.
 */
using System.Globalization;

namespace Tallgrove.LiveOps;

/// <summary>One picture of goods, and how much of them.</summary>
public sealed partial class LiveOpsShopProductView : UIBase
{
    private const float ALPHA_CANNOT_PURCHASE = 0.4f;

    public void Set(string thumbnailPath, int amount)
    {
        // If the picture can't be loaded, the one already there stays and only the amount changes.
        if (Assets.Load<Sprite>(thumbnailPath) is { } thumbnail)
            IMG_RewardIcon.Sprite = thumbnail;
        TMP_RewardCount.Text = amount.ToString(CultureInfo.InvariantCulture);
    }

    public void SetCanPurchase(bool canPurchase) => CVG_Contents.Alpha = canPurchase ? 1 : ALPHA_CANNOT_PURCHASE;
}

/// <summary>One thing that an event sells, whatever it is paid with.</summary>
public sealed partial class LiveOpsShopCellView : UIBase
{
    private static readonly LogClassPrinter s_logger = new(nameof(LiveOpsShopCellView), "F08080");

    [Set]
    private List<LiveOpsShopProductView> _productViews = [];

    [Set]
    private RVCostView _rvCostView = null!;

    /// <summary>
    /// Optional, like the two fields below: a layout may go without it, so its uses pass through
    /// Alive().
    /// </summary>
    [Set]
    private SceneObject? _rvRedDot = null;

    [Set]
    private SceneObject? _resetTextGO = null;

    [Set]
    private RectTransform? _rtfSelf = null;

    private Action<SceneObject>? _onClickBuy;

    /// <summary>
    /// Null until Init has run, so nothing that reads it may be called earlier.
    /// </summary>
    public ILiveOpsShopViewData Data { get; private set; } = null!;
    /// <summary>
    /// 0 if the layout has no such transform.
    /// </summary>
    public float Height => _rtfSelf.Alive()?.Height ?? 0;

    /// <summary>A video does not count: it is offered elsewhere, too.</summary>
    public bool CanPurchaseDaily =>
        Data.Category == EEventShopCategory.Daily && Data.CurPurchaseCount < Data.PurchaseCount && Data.CurrencyType != ECurrencyType.Ads;

    public void Init(ILiveOpsShopViewData data, ERewardedPlacement rvPlacement, Action<SceneObject> onClickBuy)
    {
        (Data, _onClickBuy) = (data, onClickBuy);
        _rvCostView.TrackAnalyticsPlacement($"{rvPlacement}");
        // The video button reports through this listener, the others through OnButtonEvent.
        _rvCostView.SetOnClickListener(() => onClickBuy(_rvCostView.Object));
    }

    public void Refresh()
    {
        Object.SetActive(Data.ShopProduct is not null);
        // Without a product the cell is hidden and its contents stay as they were.
        if (Data.ShopProduct is not { } product)
            return;
        RefreshRewards(product);
        RefreshPrice(product);
        RefreshButtons(product);
        RefreshPurchaseLimit();
        CLS_Reset.GO_Self.SetActive(!Data.CanPurchase);
        foreach (var view in _productViews)
            view.SetCanPurchase(Data.CanPurchase);
    }

    /// <summary>What is swapped shows first what goes, then what comes.</summary>
    private void RefreshRewards(IShopProduct product)
    {
        // In an exchange the first picture is the price and the second the goods: 50 tokens for 3
        // items shows 50, then 3. Otherwise the product's first two items are shown, so it must
        // have at least two.
        var isExchange = Data.Category == EEventShopCategory.Exchange;
        var first = isExchange ? product.GetCostGroupData(0)?.CurrencyValue : product.GetProductItem(0)?.Amount;
        var second = product.GetProductItem(isExchange ? 0 : 1)?.Amount;
        // If one amount or view is missing, neither picture is touched, so old and new values
        // don't mix.
        if (first is null || second is null || _productViews.Count < 2)
        {
            s_logger.Error(nameof(RefreshRewards), $"Failed to get product item. item: {product.ProductId}");
            return;
        }
        _productViews[0].Set(Data.reward_thumbnail_first, first.Value);
        _productViews[1].Set(Data.reward_thumbnail_second, second.Value);
    }

    private void RefreshPrice(IShopProduct product)
    {
        // Only logged: the first cost is used all the same.
        if (product.CountOfCostDatas > 1)
            s_logger.Error(nameof(RefreshPrice), $"shopProductID={product.ProductId}에 해당하는 상품의 ShopCostData가 여러개입니다.");
        var cost = product.GetCostGroupData(0);
        var isMoney = Data.CurrencyType == ECurrencyType.USD;
        // Real money takes the ready-made price text. Other currencies show the amount of the
        // first cost, or 0 if there is none.
        var text =
            isMoney ? Data.Price
            : Data.CurrencyType == ECurrencyType.Free ? LocaleKey.FREE.Locale()
            : (cost?.CurrencyValue ?? 0).ToStringWithUnit();
        var icon = isMoney || Data.CurrencyType == ECurrencyType.Free ? null : CurrencyHelper.LoadThumbnail(Data.CurrencyType);
        (Label, Image)[] prices =
        [
            (CLS_Buy.TMP_Price, CLS_Buy.IMG_Icon),
            (CLS_NonBuy.TMP_Price, CLS_NonBuy.IMG_Icon),
            (CLS_BuyWithoutLimit.TMP_Price, CLS_BuyWithoutLimit.IMG_Icon),
            (CLS_NonBuyWithoutLimit.TMP_Price, CLS_NonBuyWithoutLimit.IMG_Icon),
        ];
        // All four buttons get the price, though at most one is visible. RefreshButtons can then
        // choose among them without writing any text.
        foreach (var (label, picture) in prices)
        {
            label.Text = text;
            picture.Object.SetActive(icon is not null);
            // Without an icon the old sprite remains, unseen because its object was just switched
            // off.
            picture.Sprite = icon ?? picture.Sprite;
        }
        // If there is no cost, the comparison with null is false and the badge stays hidden.
        CLS_ValueBadge.GO_Self.SetActive(isMoney && cost?.PromotionValue > 0);
        CLS_ValueBadge.TMP_ValuePercent.Write($"{cost?.PromotionValue ?? 0}%");
        CLS_ValueBadge.TMP_ValueCaption.Text = LocaleKey.COMMON_VALUE.Locale();
    }

    private void RefreshButtons(IShopProduct product)
    {
        var isVideo = Data.CurrencyType == ECurrencyType.Ads;
        var isFree = Data.CurrencyType == ECurrencyType.Free;
        // Real money always counts as enough here, as no balance is looked up for it; only game
        // currencies are checked against what the player owns.
        var isEnough =
            isFree
            || Data.CurrencyType == ECurrencyType.USD
            || CurrencyManager.CanAffordCost(Data.CurrencyType, product.GetCostGroupData(0)?.CurrencyValue ?? 0);
        // When this is true, the two flags isEnough and HasLimit pick exactly one of the four
        // buttons below. An affordable offer with a limit shows CLS_Buy. When it is false, all
        // four are hidden.
        var isOffered = Data.CanPurchase && !isVideo;
        _rvCostView.Object.SetActive(Data.CanPurchase && isVideo);
        _rvRedDot.Alive()?.SetActive(Data.CanPurchase && isVideo);
        CLS_Buy.GO_Self.SetActive(isOffered && isEnough && Data.HasLimit);
        CLS_NonBuy.GO_Self.SetActive(isOffered && !isEnough && Data.HasLimit);
        CLS_BuyWithoutLimit.GO_Self.SetActive(isOffered && isEnough && !Data.HasLimit);
        CLS_NonBuyWithoutLimit.GO_Self.SetActive(isOffered && !isEnough && !Data.HasLimit);
        // The red dot marks free offers; it sits inside the button and so shows only along with
        // it.
        CLS_Buy.GO_RedDot.SetActive(isFree);
        CLS_BuyWithoutLimit.GO_RedDot.SetActive(isFree);
    }

    private void RefreshPurchaseLimit()
    {
        var caption = Data.ResetType switch
        {
            EEventShopPurchaseResetType.Daily => LocaleKey.DAILY_LIMIT.Locale(),
            EEventShopPurchaseResetType.Weekly => LocaleKey.WEEKLY_LIMIT.Locale(),
            _ => "",
        };
        // Counts what is left: with a limit of 5 and 2 bought it reads "3 / 5". An offer that
        // resets neither daily nor weekly gets an empty text.
        var left =
            caption == ""
                ? ""
                : string.Create(CultureInfo.InvariantCulture, $"{Data.PurchaseCount - Data.CurPurchaseCount} / {Data.PurchaseCount}");
        var text = caption == "" ? "" : $"{caption} : {left}";
        (CLS_Buy.TMP_PurchaseLimit.Text, CLS_NonBuy.TMP_PurchaseLimit.Text) = (text, text);
        _rvCostView.SetRemainCountText(left); // its button is too small for more
    }

    public void RefreshTime(TimeSpan dailyRemain, TimeSpan weeklyRemain)
    {
        // Refresh turns this panel on when the offer can't be bought, so Refresh has to come
        // before the countdown.
        if (!CLS_Reset.GO_Self.ActiveSelf)
            return;
        // The daily countdown is a bare time with this separate caption beside it, while the
        // weekly one has its wording in the localized text. Showing the caption for both would say
        // it twice.
        _resetTextGO.Alive()?.SetActive(Data.ResetType == EEventShopPurchaseResetType.Daily);
        if (Data.ResetType == EEventShopPurchaseResetType.Daily)
            CLS_Reset.TMP_ResetRemainTime.Text = dailyRemain.GetFormattedTime();
        else if (Data.ResetType == EEventShopPurchaseResetType.Weekly)
            LocaleHelper.Localize(CLS_Reset.TMP_ResetRemainTime, LocaleKey.RESET_REMAIN_TIME, weeklyRemain.GetFormattedTime());
    }

    /// <summary>
    /// Doesn't tell the buttons apart: any press that arrives here goes on as a wish to buy.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onClickBuy?.Invoke(button.Object);
}

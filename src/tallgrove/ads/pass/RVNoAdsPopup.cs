/*
 * Shows the pass with its price and lets the player buy it, and also holds the button for the main
 * screen. The popup asks RVNoAdsManager for the product both when it refreshes and when a button
 * is pressed, so it keeps no copy that could grow old. The popup view runs its own countdown,
 * while the clock on the main screen button is fed by the manager.
 */
namespace Tallgrove.Ads;

/// <summary>What the pass against all videos brings, and its price.</summary>
public sealed class RVNoAdsPopup
    : PopupBase<RVNoAdsPopup.PopupContext, RVNoAdsPopupView, PopupViewEmptyContext, RVNoAdsPopupView.EEventType>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    protected override string ViewPrefabPath => "Shop/RVNoAdsPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // False when the pass cannot be bought now, for example because it is already running; the
        // view is then left untouched.
        if (RVNoAdsManager.Product is not { } product)
            return false;
        View.Show(product);
        return true;
    }

    protected override void OnEvent(RVNoAdsPopupView.EEventType eventType, object? param)
    {
        if (eventType == RVNoAdsPopupView.EEventType.Click_Close)
            Hide();
        else if (RVNoAdsManager.Product is { } product)
            ShopManager.TryBuyByProduct(
                product,
                product.GetCostGroupData(0),
                EShopPurchaseLocation.Shop,
                isBought =>
                {
                    // The answer may come after the player has closed the page, so it is hidden
                    // only while it still shows. After a failure it stays open for another try.
                    if (!isBought)
                        IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
                    else if (IsShowing)
                        Hide();
                }
            );
    }
}

public sealed partial class RVNoAdsPopupView : ScalingPopupView<PopupViewEmptyContext, RVNoAdsPopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_Buy = 1,
    }

    [Set]
    private ShopPriceTag _price = null!;

    private TimerToken? _countdown;

    public void Show(IShopProduct product)
    {
        // Show also runs on a refresh and at the end of a countdown; without this, an older
        // countdown would go on writing to the same text.
        GlobalTimer.Unsubscribe(_countdown);
        TMP_Title.Text = product.LocalizedProductName;
        var cost = product.GetCostGroupData(0);
        _price.Show(cost);
        var end = cost is null ? null : ShopExposure.GetEnd(product, cost);
        // A comparison with null is false, so a missing end hides the clock just as
        // DateTime.MaxValue does, and end.Value below is reached with a value.
        GO_Timer.SetActive(end < DateTime.MaxValue);
        if (end < DateTime.MaxValue)
            _countdown = GlobalTimer.Subscribe(
                end.Value,
                left => TMP_Timer.Text = left.GetFormattedTime_Clock(),
                () =>
                {
                    if (RVNoAdsManager.Product is { } next) // once this price is over, the pass has its usual one
                        Show(next);
                }
            );
    }

    /// <summary>
    /// Any button other than BTN_Buy closes the page.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Buy ? EEventType.Click_Buy : EEventType.Click_Close);

    /// <summary>
    /// Stops the countdown with the view, so it neither writes to a hidden text nor calls Show
    /// there.
    /// </summary>
    protected override void OnDisable() => GlobalTimer.Unsubscribe(_countdown);
}

/// <summary>On the main screen, with the time that the lower price still stands.</summary>
public sealed partial class RVNoAdsIconView : IngameButtonBase<RVNoAdsIconView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftBottom;
    public override int RowIndex => 3;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    public void SetTimed(bool isTimed) => GO_Timer.SetActive(isTimed);

    /// <summary>
    /// From one day on, minutes are left out: 1 day, 4 hours and 30 minutes give "1D 04H". Below a
    /// day the shared format takes over.
    /// </summary>
    public void SetRemainTime(TimeSpan left) => TMP_Timer.Text = left.Days > 0 ? $"{left.Days}D {left.Hours:D2}H" : left.GetFormattedTime();
}

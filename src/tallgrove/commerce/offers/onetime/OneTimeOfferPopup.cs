/*
 * Sells one product in a popup, with a countdown while its current price is limited in time.
 * TryRefresh looks up the product, draws it and subscribes a timer that calls TryRefresh again
 * when the price ends. The view reports only a close or a buy; OnEvent hides the popup or starts a
 * purchase, one at a time. The timer is dropped on refresh, hide and release.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Quiet between the adverts, gems and a key: once in a life. It may cost less for those who decide soon.</summary>
public sealed class OneTimeOfferPopup : PromotionalOfferPopup<OneTimeOfferPopupView, OneTimeOfferPopupView.EEventType>
{
    /// <summary>
    /// Set by TryRefresh alone. OnShow, OnHide and the buy event use whatever the last refresh
    /// found, which may be null.
    /// </summary>
    private IShopProduct? _product;
    private TimerToken? _timerToken;
    /// <summary>
    /// True from the start of a purchase until its callback, so a second tap on the buy button does
    /// nothing. Closing remains possible.
    /// </summary>
    private bool _isBuying;

    protected override string ViewPrefabPath => "Shop/OneTimeOfferPopupView";

    /// <summary>When its time is over, the price changes before the player's eyes.</summary>
    public override bool TryRefresh()
    {
        // Dropped before anything else, so that no old countdown runs on, even when the method
        // returns false below.
        GlobalTimer.Unsubscribe(_timerToken);
        _product = ShopManager.GetProductByExposeCount(Data.ProductID);
        // Null if there is no product or it has no first cost group.
        var end = _product?.GetCostGroupData(0) is { } cost ? ShopExposure.GetEnd(_product, cost) : null;
        if (_product is not { IsSoldOut: false } product)
            return false;
        View.SetProduct(product, ShopManager.GetIsEnableIS());
        // Hides the timer first. It appears again only if the countdown below is started.
        View.UpdateTimerUI(TimeSpan.Zero);
        // A comparison with null is false, so a missing end and DateTime.MaxValue both mean no
        // countdown. At the end TryRefresh looks the product up anew and draws the price that
        // holds then.
        if (end < DateTime.MaxValue)
            _timerToken = GlobalTimer.Subscribe(end.Value, View.UpdateTimerUI, () => TryRefresh());
        return true;
    }

    protected override void OnShow(bool skipAnim)
    {
        OfferAnalyticsHelper.BeginOfferSession(_product, EOffersShowMethod.offer, emitVerbose: true);
        EventCollector.AddEventCount(EGlobalEventType.Open_RnSale);
    }

    protected override void OnHide(bool skipAnim)
    {
        base.OnHide(skipAnim);
        GlobalTimer.Unsubscribe(_timerToken);
        OfferAnalyticsHelper.SendOfferAnalytics(_product);
    }

    protected override void OnRelease() => GlobalTimer.Unsubscribe(_timerToken);

    protected override void OnEvent(OneTimeOfferPopupView.EEventType eventType, object? param)
    {
        // Whatever is not a close counts as a wish to buy.
        if (eventType == OneTimeOfferPopupView.EEventType.Touch_Close)
            Hide();
        else if (!_isBuying && _product is { } product)
            BuyGoods(product);
    }

    private void BuyGoods(IShopProduct product)
    {
        _isBuying = true;
        ShopManager.TryBuyByProduct(
            product,
            product.GetCostGroupData(0),
            EShopPurchaseLocation.Shop,
            isBought =>
            {
                // Cleared before the result is looked at, so that the player can try again after a
                // failure.
                _isBuying = false;
                AudioHelper.PlaySFX(isBought ? SoundData.upgrade_0 : SoundData.Button_Click);
                if (!isBought)
                    return;
                // Uses the product the purchase began with, not _product, which a refresh may have
                // replaced in the meantime.
                OfferAnalyticsHelper.NotifyOfferPurchase(product);
                ShopHelper.TryRemoveQuillonHold(product);
                // The player may have closed the popup while the purchase was running.
                if (IsShowing)
                    Hide();
            }
        );
    }
}

public sealed partial class OneTimeOfferPopupView : PopupViewBase<PopupViewEmptyContext, OneTimeOfferPopupView.EEventType>
{
    public enum EEventType
    {
        Touch_Close = 0,
        Touch_Buy = 1,
    }

    private static readonly int ANIM_SHOW = Animator.Hash("Show");
    private static readonly int ANIM_HIDE = Animator.Hash("Hide");

    [Set]
    private RectTransform _rtfSelf = null!;

    [Set]
    private Curve _showAnimCurve = new(new(0, 0), new(1, 1));

    [Set]
    private float _popupTime = 0.25f;

    [Set]
    private Animator _AMT_Self = null!;

    [Set]
    private Animator _AMT_BuyButton = null!;

    [Set]
    private ShopPriceTag _price = null!;

    [Set]
    private List<OneTimeOfferData> _datas = [];

    /// <param name="isEnableIS">Adverts come in between: the player sees how to be rid of them.</param>
    public void SetProduct(IShopProduct product, bool isEnableIS)
    {
        foreach (var data in _datas)
        {
            data.ShowIf(isEnableIS);
            data.ShowItems(product, prefix: "");
        }
        // The same cost group that BuyGoods pays with, so the price shown and the price charged
        // belong together.
        _price.Show(product.GetCostGroupData(0));
    }

    /// <summary>Nothing is left: there is no hurry.</summary>
    public void UpdateTimerUI(TimeSpan left)
    {
        GO_Timer.SetActive(left > TimeSpan.Zero);
        TMP_Timer.Text = left.GetFormattedTime_Clock();
    }

    /// <summary>
    /// Not an iterator itself: the triggers are set as soon as it is called, and only the scaling
    /// runs as a routine. In Co_Disappear the trigger waits for the first step.
    /// </summary>
    public override IEnumerator Co_Appear()
    {
        _AMT_Self.SetTrigger(ANIM_SHOW);
        _AMT_BuyButton.SetTrigger(ANIM_SHOW);
        return ViewUtil.Run(_popupTime, share => SetAppeared(_showAnimCurve.At(share)));
    }

    public override void AppearWithSkip()
    {
        _AMT_Self.SetTrigger(ANIM_SHOW);
        SetAppeared(1);
    }

    public override IEnumerator Co_Disappear()
    {
        _AMT_Self.SetTrigger(ANIM_HIDE);
        // The hide clip gets _popupTime to play, in unscaled seconds. Nothing here checks that it
        // has ended.
        yield return CoroutineUtil.WaitForSecondsUnscaled(_popupTime);
    }

    public override void OnButtonEvent(Button button)
    {
        // Set before the event goes out, so that the position of the button is known when the
        // purchase begins.
        if (button == BTN_Buy)
            CurrencyHUD.SetSpreadPoint(button.Object.Position);
        // A button other than BTN_Buy closes the popup, so a new one added to the view needs its
        // own case here.
        DoEvent(button == BTN_Buy ? EEventType.Touch_Buy : EEventType.Touch_Close);
    }

    private void SetAppeared(float share)
    {
        // The curve may go past 1 for a bounce. At 1.1 the contents are drawn a tenth larger,
        // while alpha is held at 1.
        _rtfSelf.Object.LocalScale = new Vector3(share, share, 1);
        CVG_Contents.Alpha = Math.Clamp(share, 0, 1);
    }
}

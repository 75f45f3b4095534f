/*
 * Shows the cosmic key offer in a popup, and on a button that belongs to the egg's card. The view
 * only fills in what OfferPopupView leaves open, with the purchases left taken from
 * CosmicOfferKeyController. The button's Refresh asks that controller for the current terms, which
 * may itself begin or end the offer, and runs again when the countdown is over.
 */
namespace Tallgrove.Commerce;

/// <summary>A ring of keys for cosmic eggs.</summary>
public sealed class CosmicKeyOfferPopup : OfferPopup
{
    protected override string ViewPrefabPath => "Shop/CosmicKeyOfferPopupView";
    protected override EShopPurchaseLocation Location => EShopPurchaseLocation.CosmicKeyOffer;
}

public sealed partial class CosmicKeyOfferPopupView : OfferPopupView
{
    /// <summary>Keys and eggs.</summary>
    [Set]
    private List<Label> _itemAmounts = [];

    protected override void OnCreate() => BTN_Buy.Sound = BTN_Close.Sound = AudioHelper.SILENT_BUTTON;

    protected override void ShowGoods(IShopProduct product)
    {
        // All the labels get the amount of the product's first item. If there is no such item,
        // only the "x" remains.
        _itemAmounts.ForEach(amount => amount.Text = $"x{product.GetProductItem(0)?.Amount}");
        ShowValue(product, GO_ValueBadge, TMP_ValuePercent);
    }

    protected override int GetLeft(IShopProduct product) => CosmicOfferKeyController.RemainPurchaseCount;

    protected override string FormatRemainTime(string left) => LocaleKey.COSMICKEY_POPUP_TIME.Locale(left);
}

/// <summary>On the card of the cosmic egg, while there are keys on offer.</summary>
public sealed partial class CosmicKeyOfferButton : UIBase
{
    private TimerToken? _countdown;

    public void Refresh()
    {
        // The old countdown goes first, or two of them would write to the same label and each call
        // Refresh at its end.
        GlobalTimer.Unsubscribe(_countdown);
        var terms = CosmicOfferKeyController.SetupOfferIfNeeded();
        Object.SetActive(terms is not null);
        if (terms is not { } offer)
            return;
        TMP_Amount.Text = $"x{offer.Product.GetProductItem(0)?.Amount}";
        // The terms end by GameClock, but the timer is given a UTC time, so the time left is
        // carried over: 10 minutes left on the game clock become UtcNow plus 10 minutes.
        _countdown = GlobalTimer.Subscribe(
            DateTimeHelper.UtcNow + (offer.EndsAt - GameClock.Now),
            left => TMP_RemainTime.Text = left.GetFormattedTime(),
            Refresh
        );
    }

    public override void OnButtonEvent(Button button) => CosmicOfferKeyController.ShowOfferPopup();

    protected override void OnDestroy() => GlobalTimer.Unsubscribe(_countdown);
}

/*
 * Draws three cards that have to do with adverts: a notice, a link to the gem subscription, and a
 * ticket pass. Whether each appears depends on RVSkipTicketManager; the notice also needs
 * ShopManager.GetIsEnableIS, which the link uses only to choose its icon. The ticket card switches
 * between an offer layout and an active one, and its height and countdown follow that choice.
 */
namespace Tallgrove.Commerce;

/// <summary>Whoever buys a pack with this sign has no more adverts in between.</summary>
public sealed partial class ShopProductView_NoAdsDesc : ShopProductView
{
    protected override bool TryDraw() => RVSkipTicketManager.IsInterstitialEnabled && ShopManager.GetIsEnableIS();
}

/// <summary>The way to the monthly cards.</summary>
public sealed partial class ShopProductView_Subscription_Gem : ShopProductView
{
    protected override bool TryDraw()
    {
        var hasAds = ShopManager.GetIsEnableIS();
        IMG_Icon_WithNoads.Object.SetActive(hasAds);
        IMG_Icon_WithoutNoads.Object.SetActive(!hasAds);
        return RVSkipTicketManager.IsInterstitialEnabled; // else there is no page behind it
    }

    public override void OnButtonEvent(Button button) => GemSubscriptionManager.ShowPurchaseView();
}

/// <summary>Tickets instead of videos: to buy, and while the pass runs.</summary>
public sealed partial class ShopProductView_RVSkipTicket : ShopProductView
{
    /// <summary>
    /// Measures the layout that TryDraw last switched on, so it fits the pass only after a draw.
    /// </summary>
    protected override float ViewHeight => (CLS_Active.GO_Self.ActiveSelf ? CLS_Active.RTF_Self : CLS_Offer.RTF_Self).Height;

    protected override bool TryDraw()
    {
        if (Product is not { } product || !RVSkipTicketManager.IsCardShown)
            return false;
        var (isActive, days) = (RVSkipTicketManager.IsActive, RVSkipTicketManager.DurationDays);
        CLS_Offer.GO_Self.SetActive(!isActive);
        CLS_Active.GO_Self.SetActive(isActive);
        CLS_Offer.TMP_ProductTitle.Text = CLS_Active.TMP_Title.Text = LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_TITLE.Locale(days);
        CLS_Offer.TMP_ProductDesc.Text = LocaleKey.SHOP_RV_SKIP_PRODUCT_DESC.Locale(days);
        CLS_Offer.TMP_TicketAmount.Text = $"x{RVCostViewProvider.Def?.RefillAmount ?? 0}";
        // The first Currency item counts; a pack without one shows x0.
        CLS_Offer.TMP_CrystalAmount.Text =
            $"x{product.Items.FirstOrDefault(static item => item.ItemTypeEnum == EShopProductItemType.Currency)?.Amount ?? 0}";
        CLS_Offer.TMP_Price.Text = product.LocalPrice;
        CLS_Active.TMP_Recharge.Text = LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_TICKET_RECHARGE.Locale(DateTimeHelper.GetLocalTimeText(0, 0));
        if (isActive)
            CountDown(RVSkipTicketManager.GetEndDateTimeUtc(), ShowRemaining);
        return true;
    }

    /// <summary>
    /// Writes the ticket amount along with the time, so the countdown that calls it keeps both up
    /// to date, not only the clock.
    /// </summary>
    private void ShowRemaining(TimeSpan left)
    {
        CLS_Active.TMP_RemainTime.Text = $"{LocaleKey.TIME_LEFT.Locale()}: <color=#FFF713>{left.GetFormattedTime_3Infos()}</color>";
        CLS_Active.TMP_Amount.Text = $"{RVCostViewProvider.GetCurrentAmount()}/{RVCostViewProvider.GetMaxAmount()}";
    }

    public override void OnButtonEvent(Button button) => Buy(Product, Product?.GetCostGroupData(0), button.Object, isAnswerHeard: false);
}

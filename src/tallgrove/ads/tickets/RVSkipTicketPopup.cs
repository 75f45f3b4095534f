/*
 * Shows the pass in a popup and in a button on the main screen. The popup view sends presses as
 * events, and RVSkipTicketPopup either hides or buys through RVSkipTicketManager.TryBuyProduct,
 * whose callback settles what follows. Length and ticket amount are written once in OnInit,
 * whereas product, price and ownership are read again at each Refresh. The button view decides
 * nothing itself: the manager's Review picks its look, and the manager's timer writes the time
 * left.
 */
namespace Tallgrove.Ads;

/// <summary>What the pass brings. Once it is bought, how it stands.</summary>
public sealed class RVSkipTicketPopup
    : PopupBase<RVSkipTicketPopup.PopupContext, RVSkipTicketPopupView, PopupViewEmptyContext, RVSkipTicketPopupView.EEventType>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    protected override string ViewPrefabPath => DefineHelper.GetDefineString(StaticDefine.RV_SKIP_TICKET_POPUP_PATH);

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.Refresh();
        return true;
    }

    protected override void OnHide(bool skipAnim)
    {
        base.OnHide(skipAnim);
        // Sits in OnHide and not in the close event, so hiding after a purchase is counted too.
        EventCollector.AddEventCount(EGlobalEventType.CloseRVSkipTicketOfferPopup, 1, 0);
    }

    protected override void OnEvent(RVSkipTicketPopupView.EEventType eventType, object? param)
    {
        if (eventType == RVSkipTicketPopupView.EEventType.Click_Close)
        {
            Hide();
            return;
        }
        // Every event but Click_Close means buying. The answer may come after the player has
        // closed the popup, so Hide is called only while it is showing. On failure it stays open
        // under the toast, so the player can try again.
        RVSkipTicketManager.TryBuyProduct(isBought =>
        {
            if (!isBought)
                IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
            else if (IsShowing)
                Hide();
        });
    }
}

public sealed partial class RVSkipTicketPopupView : ScalingPopupView<PopupViewEmptyContext, RVSkipTicketPopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_Buy = 1,
    }

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        var (days, tickets) = (RVSkipTicketManager.DurationDays, RVCostViewProvider.GetMaxAmount());
        LocaleHelper.Localize(TMP_Title, LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_TITLE, days);
        LocaleHelper.Localize(TMP_SubTitle, LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_SUB_TITLE);
        LocaleHelper.Localize(TMP_TicketDesc, LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_TICKET_DESC, tickets);
        LocaleHelper.Localize(
            TMP_TicketRecharge,
            LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_TICKET_RECHARGE,
            DateTimeHelper.GetLocalTimeText(0, 0)
        );
        TMP_TicketAmount.Text = $"x{tickets}";
    }

    public void Refresh()
    {
        var product = RVSkipTicketManager.Product;
        // Read once and used for both texts, so the description and the amount beside the icon
        // agree.
        var gems = GetCrystalAmount(product);
        LocaleHelper.Localize(TMP_CrystalDesc, LocaleKey.POPUP_RV_SKIP_SUBSCRIPTION_EXTRA_DESC, gems);
        TMP_CrystalAmount.Text = $"x{gems}";
        TMP_Price.Text = product?.LocalPrice ?? "";
        // Buying and the bought mark exclude each other, as both follow IsActive.
        BTN_Buy.Object.SetActive(!RVSkipTicketManager.IsActive);
        GO_Bought.SetActive(RVSkipTicketManager.IsActive);
    }

    /// <summary>
    /// Whatever button is not BTN_Buy closes the popup.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Buy ? EEventType.Click_Buy : EEventType.Click_Close);

    private static int GetCrystalAmount(IShopProduct? product)
    {
        // For a null product the comparison with null is false, so the loop does not run and the
        // result is 0. Otherwise the first currency item decides and later ones are not added: 300
        // followed by 50 gives 300.
        for (var i = 0; i < product?.CountOfItems; i++)
            if (product.GetProductItem(i) is { ItemTypeEnum: EShopProductItemType.Currency } item)
                return item.Amount;
        return 0;
    }
}

/// <summary>On the main screen: the offer, and then how long the pass still lasts.</summary>
public sealed partial class RVSkipTicketButtonView : IngameButtonBase<RVSkipTicketButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftBottom;
    public override int RowIndex => 2;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 1;

    /// <summary>
    /// Switches between two looks, the label for the offer and the check, clock and time for a
    /// bought pass. It leaves the time text itself alone, which is filled by SetRemainTime.
    /// </summary>
    public void Refresh(bool isBought)
    {
        IMG_Check.Object.SetActive(isBought);
        GO_Clock.SetActive(isBought);
        TMP_RemainTime.Object.SetActive(isBought);
        TMP_Label.Object.SetActive(!isBought);
    }

    public void SetRemainTime(TimeSpan left) => TMP_RemainTime.Text = left.GetFormattedTime();
}

/*
 * Announces the interval adverts in a popup that also leads to the shop. TryShow counts the notice
 * and schedules it, Show makes the popup when its turn comes, and the view turns a button into an
 * event that the popup answers by hiding, which tells OnHideView. The owner calls Release at the
 * end, to drop both the ticket and the popup.
 */
namespace Tallgrove.Ads;

/// <summary>Tells the player, once, that adverts will come now and then.</summary>
public sealed class IntervalAdNotice
{
    private const int SHOW_COUNT_GOAL = 1;

    private IntervalAdNoticePopup? _popup;
    private ScheduleTicket? _ticket;

    public Action? OnHideView { get; set; }

    /// <returns>Whether it will show.</returns>
    public bool TryShow()
    {
        if (UserManager.GetNoticeCount(ENoticeType.IntervalAd) >= SHOW_COUNT_GOAL)
            return false;
        // Counted when scheduled, not when seen, so a second call before the popup appears gives
        // false.
        UserManager.AddNoticeCount(ENoticeType.IntervalAd);
        _ticket = GlobalScheduler.ScheduleUnasked(
            static () => !AdsHelper.Interstitial.HasNoAds,
            Show,
            () => _popup is not { IsShowing: true }
        );
        return true;
    }

    private void Show()
    {
        // Made once and kept for later shows. If it can't be made, OnHideView is not told.
        if (_popup is null && !PopupManager.TryCreatePopup(new IntervalAdNoticePopup.PopupContext(), out _popup))
            return;
        // OnHideView is read at hiding, so a handler set while the popup is open is still told.
        _popup.Show(onHide: () => Guard.TellAll(OnHideView));
    }

    public void Release()
    {
        _ticket?.Cancel();
        PopupManager.DestroyPopup(ref _popup);
    }
}

public sealed class IntervalAdNoticePopup
    : PopupBase<IntervalAdNoticePopup.PopupContext, IntervalAdNoticeView, PopupViewEmptyContext, IntervalAdNoticeView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    protected override string ViewPrefabPath => "UI/IntervalAdNoticeView";
    protected override string[] AutoPlayButtons => ["BTN_WithAD"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh() => true;

    protected override void OnEvent(IntervalAdNoticeView.EEvent eventType, object? param)
    {
        Hide();
        if (eventType == IntervalAdNoticeView.EEvent.Click_Shop)
            ShopManager.ShowShop(null, EShopCategory.Unknown, "IntervalAd");
    }
}

public sealed partial class IntervalAdNoticeView : ScalingPopupView<PopupViewEmptyContext, IntervalAdNoticeView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
        Click_Shop = 1,
    }

    protected override void OnInit(PopupViewEmptyContext viewContext) => LocaleHelper.Localize(TMP_Title, LocaleKey.AD_NOTICE_TITLE);

    /// <summary>
    /// Any button but BTN_Shop closes, so a new button needs its own case here.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Shop ? EEvent.Click_Shop : EEvent.Click_Close);
}

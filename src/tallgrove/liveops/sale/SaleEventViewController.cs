namespace Tallgrove.LiveOps;

/// <summary>Owns the page that tells of a sale. Each sale has a layout of its own, so the page goes with its sale.</summary>
public sealed class SaleEventViewController
{
    private const long NONE = -1;

    private SaleEventStartPopup? _popup;
    private long _popupUID = NONE;

    public long CurrentShowingPopupUID => _popup is { IsShowing: true } ? _popupUID : NONE;
    public bool IsAnyPopupShowing => _popup is { IsShowing: true };

    /// <param name="onShown">Only when it could be shown.</param>
    /// <param name="showShopPopup">The player wants to see what is sold.</param>
    public void ShowStartPopup(SaleEventInfo info, Action onShown, Action showShopPopup)
    {
        if (_popupUID != info.UniqueID)
            Release();
        if (
            _popup is null
            && info.Def.StartPopupPath != ""
            && PopupManager.TryCreatePopup(new SaleEventStartPopup.PopupContext { ViewPath = info.Def.StartPopupPath }, out _popup)
        )
            _popupUID = info.UniqueID;
        if (_popup is not { } popup)
            return;
        popup.Data.RemainTime = info.GetRemainTime();
        popup.Data.PromotionValue = info.GetPromotionValue();
        popup.Data.ShowShopPopup = showShopPopup;
        popup.Show(onShow: () =>
        {
            if (popup.IsShowing)
                onShown();
        });
    }

    public void HideStartPopup(long uniqueID)
    {
        if (CurrentShowingPopupUID == uniqueID)
            _popup!.Hide();
    }

    public void RefreshCurrentPopupTime(TimeSpan remainTime) => _popup?.RefreshTime(remainTime);

    public void Release()
    {
        PopupManager.DestroyPopup(ref _popup);
        _popupUID = NONE;
    }
}

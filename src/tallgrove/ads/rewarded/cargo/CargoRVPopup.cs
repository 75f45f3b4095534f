/*
 * Shows the offer of the cargo buff for a video, with its length and the videos left today as
 * CargoRVManager gives them at each Refresh. Presses leave the view as events; the popup hides on
 * either of them and after that, for Click_Get, calls CargoRVManager.PlayAds.
 */
namespace Tallgrove.Ads;

public sealed class CargoRVPopup
    : PopupBase<CargoRVPopup.PopupContext, CargoRVPopupView, PopupViewEmptyContext, CargoRVPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    protected override string ViewPrefabPath => "CargoRV/CargoRVPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.Refresh();
        return true;
    }

    protected override void OnEvent(CargoRVPopupView.EEvent eventType, object? param)
    {
        Hide();
        if (eventType == CargoRVPopupView.EEvent.Click_Get)
            CargoRVManager.PlayAds();
    }
}

public sealed partial class CargoRVPopupView : PopupViewBase<PopupViewEmptyContext, CargoRVPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
        Click_Get = 1,
    }

    [Set]
    private TransitionAnim_Animator? _transitionAnim = null;

    private readonly AdOfferExposure _adOfferExposure = new();

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    public void Refresh()
    {
        // The offer opens from a fullness of 0.8, so both texts occur: 0.85 gets the first, 1 or
        // more the one for full cheeks.
        LocaleHelper.Localize(TMP_Fullness, UserManager.CheekFullness < 1 ? LocaleKey.RV_CAPACITY_DESC_2 : LocaleKey.CARGO_FULL);
        LocaleHelper.Localize(TMP_Desc, LocaleKey.RV_CAPACITY_DESC_1, CargoRVManager.Minutes);
        LocaleHelper.Localize(TMP_DailyCount, LocaleKey.POPUP_RV_EGG_DAILY_FORMAT, CargoRVManager.VideosLeft, CargoRVManager.DailyLimit);
    }

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    /// <summary>
    /// A press on whatever button is not BTN_Get counts as closing.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Get ? EEvent.Click_Get : EEvent.Click_Close);

    /// <summary>
    /// Tied to the view being enabled, not to the popup's events, so the exposure also ends when
    /// the view is disabled without a press.
    /// </summary>
    protected override void OnEnable() => _adOfferExposure.Show(nameof(ERewardedPlacement.CargoRV), BTN_Get.Interactable);

    protected override void OnDisable() => _adOfferExposure.Hide();
}

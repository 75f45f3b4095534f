/*
 * Shows a field for a coupon code and hands the typed text to whoever made the popup. The view
 * turns its buttons into events, and only the confirm event carries the text. CouponPopup answers
 * by hiding or by calling Context.OnConfirm, whose result decides whether the field is emptied.
 */
namespace Tallgrove.Services;

public sealed partial class CouponPopupView : ScalingPopupView<PopupViewEmptyContext, CouponPopupView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
        Click_Confirm,
    }

    [Set]
    private InputField _inputField = null!;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        LocaleHelper.Localize(TMP_Title, LocaleKey.COUPON_TITLE);
        LocaleHelper.Localize(TMP_PlaceHolder, LocaleKey.COUPON_PLACE_HOLDER);
        LocaleHelper.Localize(TMP_Confirm, LocaleKey.COUPON_CONFIRM);
    }

    public void ClearInputs() => _inputField.Text = "";

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickConfirm() => DoEvent(EEvent.Click_Confirm, _inputField.Text);
}

/// <summary>It stays open, for the next code. One that was not right can be mended.</summary>
public sealed class CouponPopup
    : PopupBase<CouponPopup.PopupContext, CouponPopupView, PopupViewEmptyContext, CouponPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>Whether the code has given something.</summary>
        public Func<string, bool>? OnConfirm { get; set; }
    }

    protected override string ViewPrefabPath => "UI/CouponPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh() => true;

    /// <summary>
    /// Every event but close reaches the second branch, where the test for a string stops those
    /// without text. With no OnConfirm the call gives null, which is not true, so the text stays.
    /// </summary>
    protected override void OnEvent(CouponPopupView.EEvent eventType, object? param)
    {
        if (eventType == CouponPopupView.EEvent.Click_Close)
            Hide();
        else if (param is string code && Context.OnConfirm?.Invoke(code) == true)
            View.ClearInputs();
    }
}

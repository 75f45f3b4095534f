/*
 * Shows a title, an optional description and a button to confirm. TryRefresh carries the texts
 * from the popup's data into the view; a press travels back as Click_Confirm to OnEvent, which
 * hides the popup.
 */
namespace Tallgrove.Progress;

public sealed partial class FocusConfirmPopupView : PopupViewBase<PopupViewEmptyContext, FocusConfirmPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Confirm = 1,
    }

    protected override void OnInit(PopupViewEmptyContext viewContext) =>
        LocaleHelper.Localize(TMP_Button, LocaleKey.QUEST_CONFIRM_POPUP_CONFIRM);

    public void SetText(string? notifyText, string? descriptionText)
    {
        // Null and empty both fall back to the localized standard title, so the popup isn't left
        // without one.
        TMP_Title.Text = string.IsNullOrEmpty(notifyText) ? LocaleKey.QUEST_CONFIRM_POPUP_TITLE.Locale() : notifyText;
        TMP_Description.Text = descriptionText ?? "";
        // Switched both ways, so a description that comes after an empty one is seen again.
        TMP_Description.Object.SetActive(!string.IsNullOrEmpty(descriptionText));
    }

    /// <summary>
    /// Which button was pressed isn't looked at: a second one in the layout would confirm as well.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(EEvent.Click_Confirm);
}

/// <summary>Says what the camera is looking at. It goes back when the player has seen it.</summary>
public sealed class FocusConfirmPopup
    : PopupBase<
        FocusConfirmPopup.PopupContext,
        FocusConfirmPopupView,
        PopupViewEmptyContext,
        FocusConfirmPopupView.EEvent,
        FocusConfirmPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public string? NotifyText { get; set; }
        public string? DescriptionText { get; set; }

        public void Clear() => (NotifyText, DescriptionText) = (null, null);
    }

    protected override string ViewPrefabPath => "Prefab/UI/FocusConfirmPopupView";
    protected override string[] AutoPlayButtons => ["BTN_Confirm"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // The data is read only here; texts that change later need another refresh to be seen.
        View.SetText(Data.NotifyText, Data.DescriptionText);
        return true;
    }

    protected override void OnEvent(FocusConfirmPopupView.EEvent eventType, object? param) => Hide();
}

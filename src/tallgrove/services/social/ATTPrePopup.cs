namespace Tallgrove.Services;

/// <summary>Explains why the phone is about to ask for consent. Nothing asks on a desktop.</summary>
public static class ATTPrePopupManager
{
    private const string VIEW_PATH = "ATTPrePopup/ATTPrePopupView";

    private static ATTPrePopupView? _view;

    public static bool IsVisiblePopup { get; internal set; }

    static ATTPrePopupManager() => Restart.Register(static () => (_view, IsVisiblePopup) = (null, false));

    /// <param name="onHideCallback">Once: when the player goes on, or at once when there is nothing to read.</param>
    public static void ShowPopup(Action onHideCallback)
    {
        if (!IsVisiblePopup)
            _view = _view.Alive() ?? Overlay.Make<ATTPrePopupView>(VIEW_PATH);
        if (IsVisiblePopup || !_view.Exists(out var view))
        {
            onHideCallback();
            return;
        }
        IsVisiblePopup = true;
        view.Show(() =>
        {
            IsVisiblePopup = false;
            onHideCallback();
        });
    }

    public static void Hide() => _view.Alive()?.Hide();
}

/// <summary>In the language of the device, as the question that follows.</summary>
public sealed partial class ATTPrePopupView : UIBase
{
    private Action? _onHideCallback;

    public void Show(Action onHideCallback)
    {
        _onHideCallback = onHideCallback;
        var texts = OwnTexts.OfDevice("tracking");
        (TXT_Title.Text, TXT_Message1.Text, TXT_Message2.Text, TXT_OK.Text) = (texts[0], texts[1], texts[2], texts[3]);
        Object.SetActive(true);
    }

    public void Hide()
    {
        Object.SetActive(false);
        Guard.TellOnce(ref _onHideCallback);
    }

    public override void OnButtonEvent(Button button) => Hide();
}

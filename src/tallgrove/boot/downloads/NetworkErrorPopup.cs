/*
 * Shows a message about the failed connection and runs the caller's callback on confirmation; Init
 * hides the root, Show opens it and OnButtonEvent closes it.
 */
namespace Tallgrove.Boot;

/// <summary>A download has failed before the game could start.</summary>
public sealed partial class NetworkErrorPopup : UIBase
{
    [Set]
    private ShowHideDirector _showHideDirector = null!;

    private Action? _onConfirm;

    public bool IsShowing => _showHideDirector.IsShown;

    public void Init() => CVG_Root.Object.SetActive(false);

    public void Show(Action? onConfirm)
    {
        _onConfirm = onConfirm;
        LocaleHelper.Localize(TMP_Title, LocaleKey.TOAST_CHECK_INTERNET);
        LocaleHelper.Localize(TMP_Message, LocaleKey.DL_POPUP_WIFI);
        LocaleHelper.Localize(TMP_Confirm, LocaleKey.DL_POPUP_OK);
        CVG_Root.Object.SetActive(true);
        _showHideDirector.Show();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button != BTN_Confirm || !IsShowing)
            return;
        _showHideDirector.Hide(() => CVG_Root.Object.SetActive(IsShowing)); // it may have been asked for again
        // Runs after Hide has begun, so a callback that calls Show again gets the last word and
        // the root stays active.
        _onConfirm?.Invoke();
    }
}

namespace Tallgrove.Services;

/// <summary>Nothing brings a deleted account back: the player is asked once more.</summary>
public sealed partial class DeleteAccountView : AccountView
{
    private Action<bool>? _callback;

    /// <param name="callback">True: away with it.</param>
    public void Show(Action<bool> callback)
    {
        _callback = callback;
        LocaleHelper.Localize(TXT_Message, LocaleKey.ACCOUNT_DELETE_MESSAGE);
        LocaleHelper.Localize(TXT_DeleteCaption, LocaleKey.ACCOUNT_DELETE_DELETE);
        LocaleHelper.Localize(TXT_CancelCaption, LocaleKey.ACCOUNT_DELETE_CANCEL);
        Appear(isImmediately: true);
    }

    public override void OnButtonEvent(Button button) => PressOnce(() => _callback?.Invoke(button == BTN_Delete));
}

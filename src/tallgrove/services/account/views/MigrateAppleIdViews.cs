namespace Tallgrove.Services;

/// <summary>Says something about an account that the phone has forgotten, and goes by itself.</summary>
public abstract class MigrateAppleIdNotice : AccountView
{
    private Action? _onClickAgree;

    protected void Show(Label message, string messageKey, Label agree, string agreeKey, Action onClickAgree)
    {
        _onClickAgree = onClickAgree;
        LocaleHelper.Localize(message, messageKey);
        LocaleHelper.Localize(agree, agreeKey);
        Appear();
    }

    public override void OnButtonEvent(Button button) => PressOnce(() => Hide(_onClickAgree));
}

/// <summary>The player has to sign in once more.</summary>
public sealed partial class MigrateAppleIdView : MigrateAppleIdNotice
{
    public void Show(Action onClickAgree) =>
        Show(TXT_Message, LocaleKey.ACCOUNT_RENEW_MESSAGE, TXT_AgreeCaption, LocaleKey.ACCOUNT_RENEW_AGREE, onClickAgree);
}

/// <summary>It has worked.</summary>
public sealed partial class MigrateAppleIdSuccessView : MigrateAppleIdNotice
{
    public void Show(Action onClickAgree) =>
        Show(TXT_Message, LocaleKey.ACCOUNT_RENEWED_MESSAGE, TXT_AgreeCaption, LocaleKey.ACCOUNT_RENEWED_AGREE, onClickAgree);
}

/// <summary>It has not, and why.</summary>
public sealed partial class MigrateAppleIdFailView : AccountView
{
    private Action<bool>? _callback;

    /// <param name="callback">True: once more.</param>
    public void Show(EMigrateAppleIdFailReason reason, Action<bool> callback)
    {
        _callback = callback;
        LocaleHelper.Localize(
            TXT_Message,
            reason switch
            {
                EMigrateAppleIdFailReason.LoginFailed => LocaleKey.ACCOUNT_RENEW_FAIL_0,
                EMigrateAppleIdFailReason.UserCancelled => LocaleKey.ACCOUNT_RENEW_FAIL_1,
                EMigrateAppleIdFailReason.CredentialAlreadyInUse => LocaleKey.ACCOUNT_RENEW_FAIL_2,
                _ => LocaleKey.ACCOUNT_RENEW_FAIL_3,
            }
        );
        LocaleHelper.Localize(TXT_AgreeCaption, LocaleKey.ACCOUNT_RENEW_RETRY);
        LocaleHelper.Localize(TXT_CloseCaption, LocaleKey.ACCOUNT_RENEW_LATER);
        Appear();
    }

    public override void OnButtonEvent(Button button) => PressOnce(() => Hide(() => _callback?.Invoke(button == BTN_Agree)));
}

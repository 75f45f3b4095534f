namespace Tallgrove.Services;

/// <summary>A page of the account. It tells once which button was pressed, and knows nothing else.</summary>
public abstract class AccountView : UIBase
{
    [Set]
    private ShowHideDirector _showHideDirector = null!;

    private bool _isLocked;

    protected void Appear(bool isImmediately = false)
    {
        _isLocked = false;
        Object.SetActive(true);
        _showHideDirector.Show(isImmediately: isImmediately);
    }

    public void Hide(Action? doneCallback = null, bool isImmediately = false) =>
        _showHideDirector.Hide(
            () =>
            {
                Object.SetActive(false);
                doneCallback?.Invoke();
            },
            isImmediately
        );

    public void UnlockButtons() => _isLocked = false;

    /// <summary>The first press counts until the page comes again.</summary>
    protected void PressOnce(Action? action)
    {
        if (_isLocked)
            return;
        _isLocked = true;
        action?.Invoke();
    }

    /// <summary>As often as one likes, until the press that counts.</summary>
    protected void Press(Action? action)
    {
        if (!_isLocked)
            action?.Invoke();
    }
}

/// <summary>Where the player chooses his kind of account.</summary>
public sealed partial class LoginView : AccountView
{
    private Action? _onClickTermsOfService;
    private Action? _onClickPrivacyPolicy;
    private Action? _onClickClose;
    private Action<EAccountType>? _onClickLogin;

    public void Show(
        Action onClickTermsOfService,
        Action onClickPrivacyPolicy,
        Action<EAccountType> onClickLogin,
        Action onClickClose,
        EAccountType supportedLoginTypes
    )
    {
        _onClickTermsOfService = onClickTermsOfService;
        _onClickPrivacyPolicy = onClickPrivacyPolicy;
        _onClickLogin = onClickLogin;
        _onClickClose = onClickClose;
        LocaleHelper.Localize(TXT_Title, LocaleKey.ACCOUNT_LOGIN_TITLE);
        LocaleHelper.Localize(TXT_Message, LocaleKey.ACCOUNT_LOGIN_MESSAGE);
        LocaleHelper.Localize(TXT_GoogleLoginCaption, LocaleKey.ACCOUNT_LOGIN_1);
        LocaleHelper.Localize(TXT_AppleLoginCaption, LocaleKey.ACCOUNT_LOGIN_2);
        LocaleHelper.Localize(TXT_ServiceCaption, LocaleKey.ACCOUNT_LOGIN_SERVICE);
        LocaleHelper.Localize(TXT_PolicyCaption, LocaleKey.ACCOUNT_LOGIN_POLICY);
        LocaleHelper.Localize(TXT_CloseCaption, LocaleKey.ACCOUNT_LOGIN_CLOSE);
        BTN_GoogleLogin.Object.SetActive(supportedLoginTypes.HasFlag(EAccountType.Google));
        BTN_AppleLogin.Object.SetActive(supportedLoginTypes.HasFlag(EAccountType.Apple));
        Appear();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Service)
            Press(_onClickTermsOfService);
        else if (button == BTN_Policy)
            Press(_onClickPrivacyPolicy);
        else if (button == BTN_Close)
            PressOnce(_onClickClose);
        else
            PressOnce(() => _onClickLogin?.Invoke(button == BTN_AppleLogin ? EAccountType.Apple : EAccountType.Google));
    }
}

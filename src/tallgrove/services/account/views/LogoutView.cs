using System.Collections;

namespace Tallgrove.Services;

/// <summary>What a developer can try out on the account's page.</summary>
public sealed record AccountTrials(
    Action SyncUsers,
    Action FetchUsers,
    Action SyncUserData,
    Action FetchUserData,
    Action SyncTestUserData,
    Action FetchTestUserData
);

/// <summary>The account that keeps the game.</summary>
public sealed partial class LogoutView : AccountView
{
    private const float LONGEST_WAIT = 3;

    private Action? _onClickDeleteAccount;
    private Action? _onClickLogout;
    private Action? _onClickClose;
    private AccountTrials? _trials;

    /// <param name="trials">None in the game that players have.</param>
    public void Show(
        EAccountType loginAccountType,
        Action onClickDeleteAccount,
        Action onClickLogout,
        Action onClickClose,
        AccountTrials? trials
    )
    {
        (_onClickDeleteAccount, _onClickLogout, _onClickClose, _trials) = (onClickDeleteAccount, onClickLogout, onClickClose, trials);
        App.Coroutine(Co_Show(loginAccountType));
    }

    /// <summary>Whoever has just signed in is logged in a moment later.</summary>
    private IEnumerator Co_Show(EAccountType loginAccountType)
    {
        for (var left = LONGEST_WAIT; !AccountManager.IsLoggedIn && left > 0; left -= Time.UnscaledDelta)
            yield return null;
        LocaleHelper.Localize(TXT_Title, LocaleKey.ACCOUNT_LOGOUT_TITLE);
        LocaleHelper.Localize(TXT_Message, LocaleKey.ACCOUNT_LOGOUT_MESSAGE);
        LocaleHelper.Localize(TXT_AccountLinkState, LocaleKey.ACCOUNT_LOGOUT_LINKED);
        LocaleHelper.Localize(TXT_DeleteAccountCaption, LocaleKey.ACCOUNT_LOGOUT_DELETE);
        LocaleHelper.Localize(TXT_LogOutCaption, LocaleKey.ACCOUNT_LOGOUT_OUT);
        LocaleHelper.Localize(TXT_CloseCaption, LocaleKey.ACCOUNT_LOGOUT_CLOSE);
        GO_GoogleIcon.SetActive(loginAccountType == EAccountType.Google);
        GO_AppleIcon.SetActive(loginAccountType == EAccountType.Apple);
        GO_CheatContents.SetActive(_trials is not null);
        Appear();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_DeleteAccount)
            PressOnce(_onClickDeleteAccount);
        else if (button == BTN_LogOut)
            PressOnce(_onClickLogout);
        else if (button == BTN_Close)
            PressOnce(_onClickClose);
        else if (_trials is { } trials)
            Press(TrialOf(button, trials));
    }

    private Action? TrialOf(Button button, AccountTrials trials) =>
        button == BTN_SyncUsers ? trials.SyncUsers
        : button == BTN_FetchUsers ? trials.FetchUsers
        : button == BTN_SyncUserData ? trials.SyncUserData
        : button == BTN_FetchUserData ? trials.FetchUserData
        : button == BTN_SyncTestUserData ? trials.SyncTestUserData
        : button == BTN_FetchTestUserData ? trials.FetchTestUserData
        : null;
}

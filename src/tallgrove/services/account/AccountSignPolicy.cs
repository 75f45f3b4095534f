namespace Tallgrove.Services;

/// <summary>What the game does before and after its account changes.</summary>
/// <param name="hideOptions">The page from which the player has come.</param>
/// <param name="reboot">Leaves the chapter and begins the game again.</param>
public sealed class AccountSignPolicy(Action hideOptions, Action reboot)
{
    private const string DETAIL = "account_link";
    private const int REWARD_PRIORITY = 9;

    private static readonly Action s_clear = ClearAllData;

    private bool _isReboot;

    public void SignIn()
    {
        Listen();
        SaveAllData();
        if (AccountManager.IsLoggedIn)
            AccountManager.TryLogoutAccount(AfterLogout);
        else
            AccountManager.TryLoginAccount(AfterLogin, AfterLogout);
    }

    /// <summary>
    /// If another device has gone on with his game: as soon as the player is in his chapter, or has a quiet moment there.
    /// </summary>
    public static void AskWhichGame(Action reboot)
    {
        AccountManager.WhenOvertaken = () => Ask(reboot);
        if (AccountManager.IsOvertaken)
            Ask(reboot);
    }

    private static void Ask(Action reboot)
    {
        var (policy, isOver) = (new AccountSignPolicy(static () => { }, reboot), false);
        GlobalScheduler.ScheduleLook(
            () =>
            {
                Listen();
                isOver = !AccountManager.TryAskWhichGame(
                    (isLoggedIn, isOtherGame) =>
                    {
                        isOver = true;
                        policy.AfterLogin(isLoggedIn, isOtherGame);
                    },
                    policy.AfterLogout
                );
            },
            () => isOver,
            ESchedulePriority.High
        );
    }

    private static void Listen()
    {
        AccountManager.UnregisterSwitchListener(s_clear);
        AccountManager.RegisterSwitchListener(s_clear);
    }

    private static void SaveAllData()
    {
        SaveDataManager.FlushAllDatas();
        LiveOpsEventManager.UpdateAccountData();
    }

    private void AfterLogin(bool result, bool isLoadExistingAccount)
    {
        if (isLoadExistingAccount || AccountManager.HasLeftGame)
            RebootGame();
        else if (result && AccountManager.IsNewAccount)
            HandleNewAccountLink();
    }

    private void HandleNewAccountLink()
    {
        SaveAllData();
        AccountManager.TryUpdateDataToServerImmediate();
        hideOptions();
        var reward = AccountManager.LinkReward;
        if (!reward.IsValid || reward.Value <= 0)
            return;
        RewardManager.Receive(reward, EEarnLocationType.settings, DETAIL, showAllyPopup: false);
        RewardHelper.ReserveShowResultView(reward, REWARD_PRIORITY, null);
    }

    private void AfterLogout(bool isOut)
    {
        if (isOut || AccountManager.HasLeftGame)
            RebootGame();
    }

    private void RebootGame()
    {
        if (_isReboot)
            return;
        _isReboot = true;
        ChapterDownloadManager.ClearSessionData();
        hideOptions();
        reboot();
    }

    /// <summary>What the old game has left in memory and outlives its managers. Its files go as a whole.</summary>
    private static void ClearAllData()
    {
        PurchaseHelper.ForcedClearCachedInfos();
        SceneSelector.ClearLastSceneData();
        AllyTagManager.ClearData();
    }
}

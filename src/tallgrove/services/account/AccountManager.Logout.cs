using System.Collections;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>The account's page, and the ways out of the account.</summary>
public static partial class AccountManager
{
    /// <param name="callback">True: the player is logged out, and the game has to begin again.</param>
    public static void TryLogoutAccount(Action<bool> callback)
    {
        SendFunnel(EFunnelAction.TryLogout, "proc_01");
        if (!IsLoggedIn)
        {
            callback(true);
            return;
        }
        SendFunnel(EFunnelAction.TryLogout, "proc_02", "proc_03");
        ShowLogoutView(isOut =>
        {
            SendFunnel(EFunnelAction.TryLogout, "proc_04_" + (isOut ? "success" : "fail"));
            callback(isOut);
        });
    }

    private static void ShowLogoutView(Action<bool> callback)
    {
        if (_adapter is not { } adapter || GetView<LogoutView>() is not { } view)
        {
            callback(false);
            return;
        }
        Tell(EFlowAction.Shown_Logout);
        view.Show(
            adapter.AccountType,
            () =>
            {
                Tell(EFlowAction.Clicked_Delete);
                ShowDeleteAccountView(adapter, isDeleted => Leave(isDeleted));
            },
            () =>
            {
                Tell(EFlowAction.Clicked_Logout);
                Logout(adapter, isOut => Leave(isOut));
            },
            () => view.Hide(() => callback(false)),
            Trials
        );

        void Leave(bool isOut)
        {
            if (isOut || !IsLoggedIn)
                view.Hide(() => callback(isOut));
            else
                view.UnlockButtons();
        }
    }

    /// <summary>The game leaves this device, so the cloud must have all of it. If not, the player stays logged in.</summary>
    /// <param name="repeats">How often what has changed meanwhile goes up, too: a slow cloud must not keep the player for ever.</param>
    private static void Logout(BaseAdapter adapter, Action<bool> done, int repeats = 3)
    {
        SimpleLoading.ShowPartsOfScreen();
        WhenIdle(() =>
        {
            SaveDataManager.FlushAllDatas();
            UploadDataToServer(isKept =>
            {
                SimpleLoading.HidePartsOfScreen();
                if (!isKept)
                    Refuse(done);
                else if (_uploadFlag && repeats > 0)
                    Logout(adapter, done, repeats - 1);
                else
                    Ask<bool>(adapter.Logout, false, isOut => Finish(isOut, done));
            });
        });
    }

    /// <summary>An upload on its way would arrive after all is over.</summary>
    private static void WhenIdle(Action next)
    {
        StopUpdates();
        App.Coroutine(Co_Wait());

        IEnumerator Co_Wait()
        {
            while (_isUploading)
                yield return null;
            next();
        }
    }

    private static void ShowDeleteAccountView(BaseAdapter adapter, Action<bool> done)
    {
        if (GetView<DeleteAccountView>() is not { } view)
        {
            done(false);
            return;
        }
        Tell(EFlowAction.Shown_Delete);
        view.Show(isWanted =>
        {
            Tell(isWanted ? EFlowAction.Clicked_DeleteConfirm : EFlowAction.Clicked_DeleteCancel);
            view.Hide(isImmediately: true);
            if (!isWanted)
                done(false);
            else
                WhenIdle(() => Ask<bool>(adapter.Delete, false, isDeleted => Finish(isDeleted, done)));
        });
    }

    private static void Finish(bool isOut, Action<bool> done)
    {
        if (!isOut || !SwitchGame(new Cloud.User(), new Cloud.UserData(), EAccountType.None, ""))
        {
            Refuse(done);
            return;
        }
        Forget();
        done(true);
    }

    /// <summary>The game on this device is gone. What the account keeps stays as it is.</summary>
    internal static void Forget()
    {
        StopUpdates();
        (_adapter, _user, _userData, _lastSeen, _uploadFlag) = (null, new(), new(), null, false);
        (IsLoggedIn, IsOvertaken, LoggedInAccountType, LoggedInUserId, CloudValues.IsOpen) = (false, false, EAccountType.None, "", false);
    }

    private static void Refuse(Action<bool> done)
    {
        if (IsLoggedIn)
        {
            _uploadFlag = true; // the account may have lost its game before it refused
            StartUpdates();
        }
        if (IsLoggedIn || IsOvertaken)
            TellPlayer(IsLoggedIn ? LocaleKey.ACCOUNT_LOGOUT_FAILED : LocaleKey.ACCOUNT_LOGOUT_OVERTAKEN);
        done(false);
    }
}

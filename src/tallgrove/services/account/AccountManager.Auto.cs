using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>Whoever was logged in when the game ended is so again.</summary>
public static partial class AccountManager
{
    private static void TryAutoLogin(Action<bool> callback)
    {
        var adapter = _adapter = LoggedInAccountType switch { EAccountType.Apple => new AppleAdapter(), EAccountType.Google => new GoogleAdapter(), _ => null };
        if (adapter is null)
        {
            _logPrinter.Error(nameof(TryAutoLogin), $"Invalid account type {LoggedInAccountType}");
            callback(false);
            return;
        }
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_06");
        Ask<bool>(done => adapter.InitWithAutoLogin(LoggedInUserId, done), false, isSignedIn =>
        {
            if (isSignedIn)
                GetAdvertisingId(() => Welcome(adapter, callback));
            else if (IsOffline || GetView<MigrateAppleIdView>() is not { } view)
                callback(false);
            else
            {
                Phone.IsAskingPlayer = true;
                view.Show(() => SignInAgain(adapter, isBack =>
                {
                    Phone.IsAskingPlayer = false;
                    if (isBack)
                        GetAdvertisingId(() => Welcome(adapter, callback));
                    else
                        callback(false);
                }));
            }
        }, isCovered: false);
    }

    /// <summary>The phone has forgotten the player, or knows somebody else. Until he is back, nothing goes up.</summary>
    private static void SignInAgain(BaseAdapter adapter, Action<bool> done) => adapter.GetAccessToken(isSignedIn =>
    {
        if (adapter.AccountId == LoggedInUserId && GetView<MigrateAppleIdSuccessView>() is { } success)
            success.Show(() => done(true));
        else if (GetView<MigrateAppleIdFailView>() is { } fail)
            fail.Show(isSignedIn ? EMigrateAppleIdFailReason.CredentialAlreadyInUse : EMigrateAppleIdFailReason.UserCancelled, isOnceMore =>
            {
                if (isOnceMore)
                    SignInAgain(adapter, done);
                else
                    done(false);
            });
        else
            done(false);
    });

    /// <summary>Without the cloud the game goes on all the same: each upload looks first whether somebody else has been there.</summary>
    private static void Welcome(BaseAdapter adapter, Action<bool> callback)
    {
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_08");
        _lastSeen = LoadLastSeen(LoggedInAccountType);
        _user = _lastSeen ?? Cloud.User.NewUser($"{LoggedInAccountType}", AdvertisingId);
        Ask<bool>(done => CheckTurn(adapter, done), false, _ =>
        {
            if (!IsOvertaken)
            {
                IsLoggedIn = true;
                _uploadFlag |= _userData.HasChanges;
                StartUpdates();
                SendFunnel(EFunnelAction.TryAutoLogin, "proc_10");
            }
            callback(IsLoggedIn);
        }, isCovered: false);
    }
}

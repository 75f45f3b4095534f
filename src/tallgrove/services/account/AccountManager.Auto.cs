/*
 * Signs the stored account in again and decides whether this session may use the cloud.
 * TryAutoLogin picks the adapter and asks it; if that fails while online, the player is led
 * through SignInAgain. Both ways to success pass through Welcome, which gets the advertising id,
 * to Continue, which looks for another device's play and starts the uploads. The callback hears at
 * the end whether the player is logged in.
 */
using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>Whoever was logged in when the game ended is so again.</summary>
public static partial class AccountManager
{
    private static void TryAutoLogin(Action<bool> callback)
    {
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_01", "proc_02", "proc_03"); // called, ready, and there is an account
        // Held in the field and in a local: the callbacks go on with the local, and Continue
        // compares the two to notice that another adapter has come in meanwhile.
        var adapter = _adapter = LoggedInAccountType switch
        {
            EAccountType.Apple => new AppleAdapter(),
            EAccountType.Google => new GoogleAdapter(),
            _ => null,
        };
        if (adapter is null)
        {
            _logPrinter.Error(nameof(TryAutoLogin), $"Invalid account type {LoggedInAccountType}");
            callback(false);
            return;
        }
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_04", "proc_05", "proc_06"); // its kind is known, and asked
        Ask<bool>(
            done => adapter.InitWithAutoLogin(LoggedInUserId, done),
            orElse: false,
            isSignedIn =>
            {
                if (isSignedIn)
                    Welcome(adapter, callback);
                else if (IsOffline || GetView<MigrateAppleIdView>() is not { } view)
                    callback(false);
                else
                {
                    // Stays up while a dialogue waits for the player. EndAsking takes it down on
                    // either outcome, before the login goes on or is given up.
                    Phone.IsAskingPlayer = true;
                    view.Show(() => SignInAgain(adapter, EndAsking));
                }
            },
            isCovered: false
        );

        void EndAsking(bool isBack)
        {
            Phone.IsAskingPlayer = false;
            if (isBack)
                Welcome(adapter, callback);
            else
                callback(false);
        }
    }

    /// <summary>The phone has forgotten the player, or knows somebody else. Until he is back, nothing goes up.</summary>
    private static void SignInAgain(BaseAdapter adapter, Action<bool> done)
    {
        Phone.IsAskingPlayer = false; // now the phone asks, and says so itself: it may also fall silent
        Ask<bool>(
            adapter.GetAccessToken,
            orElse: false,
            isSignedIn =>
            {
                Phone.IsAskingPlayer = true;
                // The account id has to match the stored one, so signing in as somebody else does
                // not count. That case is shown as CredentialAlreadyInUse, and no sign-in at all
                // as UserCancelled.
                if (adapter.AccountId == LoggedInUserId && GetView<MigrateAppleIdSuccessView>() is { } success)
                    success.Show(() => done(true));
                else if (GetView<MigrateAppleIdFailView>() is { } fail)
                    fail.Show(
                        isSignedIn ? EMigrateAppleIdFailReason.CredentialAlreadyInUse : EMigrateAppleIdFailReason.UserCancelled,
                        isOnceMore =>
                        {
                            // Another try runs the whole method again with the same done, which
                            // therefore hears just the final outcome.
                            if (isOnceMore)
                                SignInAgain(adapter, done);
                            else
                                done(false);
                        }
                    );
                else
                    done(false);
            },
            isCovered: false
        );
    }

    private static void Welcome(BaseAdapter adapter, Action<bool> callback)
    {
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_07");
        // Continue puts the advertising id into a new user record, so it has to wait for it.
        GetAdvertisingId(() => Continue(adapter, callback));
    }

    /// <summary>Without the cloud the game goes on all the same: each upload looks first whether somebody else has been there.</summary>
    private static void Continue(BaseAdapter adapter, Action<bool> callback)
    {
        SendFunnel(EFunnelAction.TryAutoLogin, "proc_08");
        _lastSeen = LoadLastSeen(LoggedInAccountType);
        // Without a record from this device _lastSeen stays null, and CheckTurn then accepts
        // nothing but an empty cloud as ours. A record found there leads to GiveWay.
        _user = _lastSeen ?? Cloud.User.NewUser($"{LoggedInAccountType}", AdvertisingId);
        Ask<bool>(
            done => CheckTurn(adapter, done),
            orElse: false,
            _ =>
            {
                // The answer of the check is not used, so a fetch that merely failed still logs
                // the player in. What keeps him out is IsOvertaken, set by GiveWay, or an adapter
                // that has been replaced.
                if (!IsOvertaken && adapter == _adapter)
                {
                    SendFunnel(EFunnelAction.TryAutoLogin, "proc_09");
                    IsLoggedIn = true;
                    // Store raises the flag only while the player is logged in, so changes made
                    // before are caught up on here and go out with the first upload.
                    _uploadFlag |= _userData.HasChanges;
                    StartUpdates();
                    SendFunnel(EFunnelAction.TryAutoLogin, "proc_10");
                }
                callback(IsLoggedIn);
            },
            isCovered: false
        );
    }
}

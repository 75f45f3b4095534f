/*
 * Joins the phone's sign-in for one kind of account to the cloud store that Init picks from the
 * settings. Until Init has run there is no store, and uploads, fetches and deletion answer with
 * failure. Each sign-in replaces id and token together and hands the id to the store. The first
 * upload of a collection is whole; once it has succeeded, later ones may carry changes only.
 */
namespace Tallgrove.Services.Cloud;

/// <summary>A kind of account: the phone's sign-in, and the cloud behind it.</summary>
public abstract class BaseAdapter(EAccountType type)
{
    private static readonly LogClassPrinter _logPrinter = new("Account.BaseAdapter", "#88ff88");

    /// <summary>
    /// Collections the cloud is taken to hold already; only these may go up as changes. Known in
    /// memory only, so a new adapter starts with whole uploads unless SetSynced says otherwise.
    /// </summary>
    private readonly HashSet<string> _syncedCollections = [];
    private IDBAdapter? _dbAdapter;
    private string _token = "";
    private int _uploads;

    public EAccountType AccountType => type;

    /// <summary>Empty until the player has signed in.</summary>
    public string AccountId { get; private set; } = "";

    public void Init(Action<bool> doneCallback)
    {
        // The game server gets a way to read the token, not the token itself: with
        // InitWithAutoLogin the store exists before the sign-in has brought one.
        _dbAdapter =
            AccountSettings.Instance.DataServerType == EDataServerType.CVGameServer
                ? new CVGameServerDBAdapter(() => _token)
                : new FirestoreDBAdapter();
        _dbAdapter.Init(AccountId);
        doneCallback(true);
    }

    /// <summary>Only if the phone still knows the same player.</summary>
    public void InitWithAutoLogin(string accountId, Action<bool> doneCallback) =>
        Init(_ =>
            SignIn(
                isQuiet: true,
                isSignedIn =>
                {
                    // A successful sign-in is not enough: the id must equal the one remembered, or
                    // another player's account would be taken for this one.
                    var isSame = isSignedIn && AccountId == accountId;
                    if (!isSame)
                        _logPrinter.Warning(nameof(InitWithAutoLogin), isSignedIn ? "somebody else is signed in" : "nobody is signed in");
                    doneCallback(isSame);
                }
            )
        );

    /// <summary>Here the phone asks the player.</summary>
    public void GetAccessToken(Action<bool> doneCallback) => SignIn(isQuiet: false, doneCallback);

    /// <summary>
    /// Asks nobody: it hands on the id an earlier sign-in has left, and answers false if there is
    /// none.
    /// </summary>
    public void Login(Action<bool> doneCallback)
    {
        if (AccountId.Length > 0)
            _dbAdapter?.Init(AccountId);
        doneCallback(AccountId.Length > 0);
    }

    public void Logout(Action<bool> doneCallback) => Phone.Account.SignOut(type, isForGood: false, doneCallback);

    public void Delete(Action<bool> doneCallback)
    {
        // Strict order: the record is deleted, a DeletedUser is written in its place, and only
        // then does the phone sign out for good. If either cloud step fails, the player stays
        // signed in and the answer is false. The result of the sign-out itself is not awaited.
        if (_dbAdapter is null)
            doneCallback(false);
        else
            _dbAdapter.Delete(isDeleted =>
            {
                if (isDeleted)
                    _dbAdapter.UpdateData(new DeletedUser(), Leave);
                else
                    Leave(false);
            });

        void Leave(bool isDeleted)
        {
            if (isDeleted)
                Phone.Account.SignOut(type, isForGood: true, static _ => { });
            doneCallback(isDeleted);
        }
    }

    public void UpdateData(ISyncData syncData, Action<bool> doneCallback)
    {
        if (_dbAdapter is null)
        {
            doneCallback(false);
            return;
        }
        // Counts the uploads of all collections together, so Answer can tell whether it belongs to
        // the latest one.
        var upload = ++_uploads;
        if (AccountSettings.Instance.UseChangesOnly && _syncedCollections.Contains(syncData.CollectionName))
            _dbAdapter.UpdateDataWithChangesOnly(
                syncData,
                isDone =>
                {
                    // A refused change may mean that the cloud has no record to change, so a fetch
                    // finds out. Only EmptyData leads to a whole upload; HasData and Failed both
                    // end in false, and the changed keys stay marked. Just the result matters, so
                    // UserData serves as the type for any collection.
                    if (isDone)
                        Answer(true);
                    else // there may be nothing to change
                        _dbAdapter.FetchData<UserData>(
                            syncData.CollectionName,
                            (_, result, _) =>
                            {
                                if (result == EFetchResult.EmptyData)
                                    _dbAdapter.UpdateData(syncData, Answer); // nothing to change: all of it
                                else
                                    doneCallback(false);
                            }
                        );
                }
            );
        else
            _dbAdapter.UpdateData(syncData, Answer);

        void Answer(bool isDone)
        {
            if (isDone)
            {
                _syncedCollections.Add(syncData.CollectionName);
                // If upload 3 is answered while 4 is under way, 3 is not 4 and the changed keys
                // stay marked. Clearing them could lose a change made after 3 was sent.
                if (upload == _uploads) // a late answer says nothing of what has gone up since
                    syncData.ClearChangedKeySet();
            }
            doneCallback(isDone);
        }
    }

    /// <param name="hasGame">What this device cannot read, or has lost, stays in the cloud as it is. Without a game the next upload is
    /// whole.</param>
    public void SetSynced(bool hasGame)
    {
        // These names are compared with CollectionName in UpdateData, so they must match it letter
        // for letter.
        if (hasGame)
            _syncedCollections.UnionWith(["users", "user_data"]);
        else
            _syncedCollections.Clear();
    }

    public void FetchData<T>(string collectionName, FetchCallback<T> doneCallback)
        where T : class, ISyncData, new()
    {
        if (_dbAdapter is null)
            doneCallback(null, EFetchResult.Failed, "Adapter is null");
        else
            _dbAdapter.FetchData(collectionName, doneCallback);
    }

    /// <summary>
    /// No player, or one with an empty id, clears both id and token, so a failed sign-in leaves
    /// nobody behind. If Init has not run yet, the store takes the id there.
    /// </summary>
    private void SignIn(bool isQuiet, Action<bool> doneCallback) =>
        Phone.Account.SignIn(
            type,
            isQuiet,
            player =>
            {
                (AccountId, _token) = player is { Id.Length: > 0 } ? (player.Id, player.Token) : ("", "");
                _dbAdapter?.Init(AccountId);
                doneCallback(AccountId.Length > 0);
            }
        );
}

public sealed class GoogleAdapter() : BaseAdapter(EAccountType.Google);

public sealed class AppleAdapter() : BaseAdapter(EAccountType.Apple);

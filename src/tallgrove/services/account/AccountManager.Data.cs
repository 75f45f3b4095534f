using System.Collections;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>What goes up and when, and who hears what comes down.</summary>
public static partial class AccountManager
{
    private const float RETRY_AFTER = 60;
    private const float LONGEST_FAREWELL = 2;
    private const float LEAST_AWAY = 60;
    private const float LOOKS_FOR_ROOM_EVERY = 0.3f;

    private static readonly List<Action> s_switchListeners = Restart.Emptied(new List<Action>());

    private static Routine? _coUpdate;
    private static Routine? _coSaveLastSeen;
    private static bool _uploadFlag;
    private static bool _forcedUpdateAtNow;
    private static bool _isUploading;
    private static double s_leftAt;

    /// <summary>
    /// Nothing that happens now is saved: the game has to begin again, with the other game or, if the disk has refused, with its own.
    /// </summary>
    internal static bool HasLeftGame { get; private set; }

    internal static bool HasToUpload => _uploadFlag || _isUploading;

    private static void ForgetRoutines()
    {
        _coUpdate = null;
        _coSaveLastSeen = null;
        _uploadFlag = false;
        _forcedUpdateAtNow = false;
        _isUploading = false;
        HasLeftGame = false;
        s_leftAt = 0;
        ForgetListeners();
        _isLoggingIn = false;
        _isDeclined = false;
        IsNewAccount = false;
        _supportedLoginTypes = SUPPORTED;
        _found = null;
        _oldAdapter = null;
        _logoutCallback = null;
        s_views.Clear();
    }

    /// <summary>
    /// What is in the record goes up with the next upload, which it causes while the player is logged in. A list belongs to it from then
    /// on.
    /// </summary>
    public static void UpdateData<T>(string category, T value)
        where T : notnull => Store(category, value);

    private static void Store(string category, object value) => _uploadFlag |= _userData.Set(category, value) && IsLoggedIn;

    /// <summary>Asks for an upload as soon as possible.</summary>
    public static void TryUpdateDataToServerImmediate() => _forcedUpdateAtNow = true;

    public static void RegisterFetchListener<T>(string category, Action<T> listener) => CloudValues.AddListener(category, listener);

    public static void UnregisterFetchListener<T>(string category, Action<T> listener) => CloudValues.RemoveListener(category, listener);

    /// <summary>Another game is about to take the place of the one on this device.</summary>
    public static void RegisterSwitchListener(Action listener) => s_switchListeners.Add(listener);

    public static void UnregisterSwitchListener(Action listener) => s_switchListeners.Remove(listener);

    private static void StartUpdates()
    {
        App.SwapCoroutine(ref _coUpdate, Co_Update());
        Application.Paused -= OnPaused;
        Application.Paused += OnPaused;
        Application.FocusChanged -= OnFocusChanged;
        Application.FocusChanged += OnFocusChanged;
        Application.Quitting -= UploadBeforeQuitting;
        Application.Quitting += UploadBeforeQuitting;
    }

    private static void StopUpdates() => App.ReleaseCoroutine(ref _coUpdate);

    private static void OnPaused(bool isPaused) => _forcedUpdateAtNow |= isPaused;

    /// <summary>Whoever comes back after a while may have played elsewhere. An upload finds out.</summary>
    private static void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
            s_leftAt = Time.Real;
        else if (Time.Real - s_leftAt >= LEAST_AWAY)
            _uploadFlag = _forcedUpdateAtNow = true;
    }

    /// <summary>The player may go on at another device, right now.</summary>
    private static void UploadBeforeQuitting()
    {
        if (!IsLoggedIn || !ProgramLoader.IsLoaded || HasLeftGame)
            return;
        SaveDataManager.FlushAllDatas();
        if (!MainThread.RunUntil(static () => !_isUploading, TimeSpan.FromSeconds(LONGEST_FAREWELL)) || !_uploadFlag)
            return;
        UploadDataToServer(static _ => { });
        if (!MainThread.RunUntil(static () => !_isUploading, TimeSpan.FromSeconds(LONGEST_FAREWELL)))
            _logPrinter.Warning(nameof(UploadBeforeQuitting), "the cloud is too slow; the next start sends the rest");
    }

    /// <summary>Now and then, what has changed. What could not be sent stays due.</summary>
    private static IEnumerator Co_Update()
    {
        var next = Time.Real;
        while (true)
        {
            yield return null;
            // half of the documents would be half a game
            if (Time.Real < next && !_forcedUpdateAtNow || _isUploading || !ProgramLoader.IsLoaded || HasLeftGame)
                continue;
            _forcedUpdateAtNow = false;
            next = Time.Real + AccountSettings.Instance.AutoSaveIntervalSec;
            if (!_uploadFlag)
                continue;
            Guard.TellAll(s_onPreUpdate);
            UploadDataToServer(isDone =>
            {
                if (!isDone)
                    next = Math.Min(next, Time.Real + RETRY_AFTER);
                Guard.TellAll(s_onPostUpdate);
            });
        }
    }

    /// <param name="callback">Whether the cloud has all that was written until now.</param>
    private static void UploadDataToServer(Action<bool> callback)
    {
        if (_isUploading || _adapter is not { } adapter)
        {
            callback(false);
            return;
        }
        (_isUploading, _uploadFlag) = (true, false);
        var (user, data) = (_user, _userData);
        Ask<bool>(
            done =>
                DoInTurn(
                    done,
                    next => CheckTurn(adapter, next),
                    next => Sync(adapter, user, next),
                    next => CheckTurn(adapter, next), // the answer may have taken long
                    next => KeepNew(adapter, next),
                    next => Sync(adapter, data, next)
                ),
            orElse: false,
            isDone =>
            {
                _isUploading = false;
                _uploadFlag |= !isDone && IsLoggedIn;
                _logPrinter.Log(nameof(UploadDataToServer), $"result: {isDone}");
                callback(isDone);
            },
            isCovered: false
        );
    }

    /// <summary>Each when the one before has worked.</summary>
    private static void DoInTurn(Action<bool> done, params Action<Action<bool>>[] steps) =>
        steps[0]
            (isDone =>
            {
                if (isDone && steps.Length > 1)
                    DoInTurn(done, steps[1..]);
                else
                    done(isDone);
            });

    /// <summary>
    /// Nobody else has played in this account since this game was last there. What he has earned must not be written over.
    /// </summary>
    private static void CheckTurn(BaseAdapter adapter, Action<bool> done) =>
        adapter.FetchData<Cloud.User>(
            _user.CollectionName,
            (found, result, _) =>
            {
                if (found is { IsDeleted: true } && _lastSeen is not { IsDeleted: true })
                {
                    if (adapter == _adapter)
                        LeaveDeleted(adapter);
                    done(false);
                    return;
                }
                var isOurs = result == EFetchResult.EmptyData || found is not null && IsLastSeen(found);
                if (isOurs && (found is null || !_isClaimed))
                    adapter.SetSynced(hasGame: found is not null);
                if (found is not null && !isOurs && adapter == _adapter)
                    GiveWay();
                done(isOurs);
            }
        );

    /// <summary>These files are this device's, and no copy of another's.</summary>
    private static Cloud.User? LoadLastSeen(EAccountType type) =>
        Cloud.User.LoadFromLocalCache($"{type}") is { } seen && seen.device_id == Device.Id ? seen : null;

    private static bool IsLastSeen(Cloud.User found) =>
        _lastSeen is { } seen && found.device_id == seen.device_id && string.CompareOrdinal(found.last_login, seen.last_login) <= 0;

    /// <summary>The game goes on without the cloud until the player has chosen.</summary>
    private static void GiveWay()
    {
        _logPrinter.Warning(nameof(GiveWay), "another device has played in this account");
        (IsLoggedIn, IsOvertaken, _isDeclined) = (false, true, false);
        StopUpdates();
        Guard.TellAll(WhenOvertaken);
    }

    /// <summary>The player has deleted his account on another device. The game on this one stays, and is kept nowhere else.</summary>
    private static void LeaveDeleted(BaseAdapter adapter)
    {
        _logPrinter.Warning(nameof(LeaveDeleted), "the account has been deleted on another device");
        Forget();
        SaveBasicInfoToLocalCache(toFile: true, toPreferences: true);
        adapter.Logout(static _ => { });
        App.LoginAnonymous(static _ => { });
        TellPlayer(LocaleKey.ACCOUNT_DELETED_ELSEWHERE);
    }

    private static void Sync(BaseAdapter? adapter, ISyncData data, Action<bool> callback)
    {
        if (adapter is null)
        {
            callback(false);
            return;
        }
        data.Update();
        if (data is Cloud.User user)
        {
            user.UpdateLastLogin();
            _lastSeen = user;
            App.SwapCoroutine(ref _coSaveLastSeen, Co_SaveLastSeen()); // before the cloud has it: never seem to be somebody else
        }
        adapter.UpdateData(data, callback);
    }

    /// <summary>
    /// At once, or when there is room again: until then the account has more than the disk, and the next start must not take them for the
    /// same.
    /// </summary>
    private static IEnumerator Co_SaveLastSeen()
    {
        while (SaveDataManager.IsRefused || _lastSeen?.SaveToLocalCache() == false)
            yield return CoroutineUtil.WaitForSecondsRealtime(LOOKS_FOR_ROOM_EVERY);
    }

    /// <summary>
    /// A start without the cloud cannot tell a document that is new from one that is lost. What was paid for it must not go up alone.
    /// </summary>
    private static void KeepNew(BaseAdapter adapter, Action<bool> done)
    {
        if (!SaveDataManager.HasLost)
        {
            done(true);
            return;
        }
        adapter.FetchData<Cloud.UserData>(
            _userData.CollectionName,
            (data, result, _) =>
            {
                var isKnown = result != EFetchResult.Failed && adapter == _adapter;
                if (isKnown)
                    SaveDataManager.KeepNew((data ?? new()).Values);
                done(isKnown);
            }
        );
    }

    /// <summary>
    /// Documents whose files were damaged come back, unless another device has played since: then the player is asked which game goes on.
    /// </summary>
    internal static IEnumerator Co_BringBackLost()
    {
        if (!IsLoggedIn || _adapter is not { } adapter || !SaveDataManager.HasLost)
            yield break;
        var isOver = false;
        Ask<Cloud.UserData?>(
            done =>
                CheckTurn(
                    adapter,
                    isOurs =>
                    {
                        if (isOurs)
                            adapter.FetchData<Cloud.UserData>(
                                _userData.CollectionName,
                                (data, result, _) => done(result == EFetchResult.Failed ? null : data ?? new())
                            );
                        else
                            done(null);
                    }
                ),
            orElse: null,
            data =>
            {
                if (data is not null)
                    SaveDataManager.BringBackLost(data.Values);
                isOver = true;
            },
            isCovered: false
        );
        while (!isOver)
            yield return null;
    }

    private static void NotifyFetch(Cloud.UserData userData)
    {
        if (!userData.HasGame)
            return;
        Guard.TellAll(s_onPreFetch);
        foreach (var (category, value) in userData.Values.ToArray())
            if (value is not null)
                CloudValues.Fetch(category, value);
        Guard.TellAll(s_onPostFetch);
    }

    private static void NotifySwitch()
    {
        foreach (var listener in s_switchListeners.ToArray())
            Guard.Try(listener);
    }

    /// <summary>What came is the game in its place, and all of it can be read.</summary>
    private static bool IsWhole(Cloud.UserData data) =>
        data.Values.All(static value =>
            !SaveDataManager.IsShared(value.Key) || value.Value is string text && SaveDataJsonReader.Parse(text, out _) is not null
        );

    /// <summary>Another game, or none, takes the place of the one on this device, and with it the account that it belongs to.</summary>
    private static bool SwitchGame(Cloud.User user, Cloud.UserData data, EAccountType type, string userId)
    {
        SaveDataManager.FlushAllDatas();
        SaveDataManager.DisableSaveAll();
        HasLeftGame = true;
        var (previousType, previousId) = (LoggedInAccountType, LoggedInUserId);
        (LoggedInAccountType, LoggedInUserId) = (type, userId);
        var isSwitched = SavedGame.Replace(() =>
        {
            NotifySwitch();
            NotifyFetch(data);
            SaveBasicInfoToLocalCache(toFile: true, toPreferences: false);
            if (type != EAccountType.None)
                user.SaveToLocalCache();
        });
        if (!isSwitched)
        {
            (LoggedInAccountType, LoggedInUserId) = (previousType, previousId);
            _lastSeen = LoadLastSeen(previousType); // the game begins again as the disk has it, and the account may have more
            return false;
        }
        SaveBasicInfoToLocalCache(toFile: false, toPreferences: true);
        Core.User.Init(dataClear: true);
        (_user, _userData, _lastSeen, _uploadFlag) = (user, data, type == EAccountType.None ? null : user, false);
        return true;
    }
}

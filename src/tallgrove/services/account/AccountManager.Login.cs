/*
 * Runs the login to a cloud account as a small state machine. Begin refuses or starts an attempt,
 * and Co_Login then passes each state to Handle, which opens a page or asks the adapter, and waits
 * until that step reports the next state. An account without a game takes this device's game; one
 * that holds another game lets the player choose between loading it and stepping back. The steps
 * share _adapter, _user, _userData, _lastSeen and _isClaimed, so their order matters:
 * CompleteLogin reads what the earlier steps have left there. A failed attempt puts the former
 * adapter back.
 */
using System.Collections;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>The way into an account: page by page, and back wherever the player changes his mind.</summary>
public static partial class AccountManager
{
    /// <summary>
    /// The numbers carry meaning: Co_Login goes on while the state is below LoginSuccess, so 0 to 7
    /// are steps and 8 to 10 are ends. A new step needs a number below 8 and a case in Handle,
    /// otherwise nothing reports and the coroutine waits without end.
    /// </summary>
    private enum ELoginStates
    {
        LoginView = 0,
        AgreeView = 1,
        GetAdvertisementID = 2,
        GetAccessToken = 3,
        TryLogin = 4,
        Fetch = 5,
        LogoutView = 6,
        LoadAccountView = 7,
        LoginSuccess = 8,
        LoginFail = 9,
        SwitchConfirm = 10,
    }

    /// <param name="result">The player is logged in.</param>
    /// <param name="isLoadExistingAccount">With another game than before: the game has to begin again.</param>
    public delegate void OnTryLoginAccountCallbackDelegate(bool result, bool isLoadExistingAccount);

    /// <summary>
    /// Joined with the type's name, so LoginView is loaded from "CVAccount/LoginView". Renaming a
    /// view class therefore means renaming its asset, too.
    /// </summary>
    private const string VIEW_FOLDER = "CVAccount/";
    private const EAccountType SUPPORTED = EAccountType.Google;

    private static readonly Dictionary<Type, UIBase> s_views = [];

    private static EAccountType _supportedLoginTypes = SUPPORTED;
    /// <summary>
    /// Handed from FetchGame to ShowLoadAccount, which empties it as it reads it. The page uses the
    /// user record alone, as TakeOver fetches the game anew.
    /// </summary>
    private static (Cloud.User User, Cloud.UserData Data)? _found;
    /// <summary>
    /// The adapter from before the attempt. ShowLogin overwrites _adapter as soon as a type is
    /// chosen, so this copy is what a failed attempt goes back to.
    /// </summary>
    private static BaseAdapter? _oldAdapter;
    private static Action<bool>? _logoutCallback;
    private static bool _isLoggingIn;
    /// <summary>
    /// Set when an attempt fails while the game is overtaken. It keeps TryAskWhichGame from putting
    /// the same question again.
    /// </summary>
    private static bool _isDeclined;

    /// <summary>The account had no game before, so that its player gets his present.</summary>
    internal static bool IsNewAccount { get; private set; }

    public static void SetSupportedLoginTypes(EAccountType types) => _supportedLoginTypes = types;

    /// <param name="logoutCallback">The page that a new account shows leads out of it again.</param>
    public static void TryLoginAccount(OnTryLoginAccountCallbackDelegate loginCallback, Action<bool> logoutCallback) =>
        Begin(ELoginStates.LoginView, loginCallback, logoutCallback);

    /// <summary>
    /// After <see cref="IsOvertaken"/>: which game goes on? Without an answer the player is asked again at the next start; until then
    /// nothing goes up.
    /// </summary>
    /// <returns>False: there is nothing to ask.</returns>
    public static bool TryAskWhichGame(OnTryLoginAccountCallbackDelegate loginCallback, Action<bool> logoutCallback)
    {
        if (!IsOvertaken || _isDeclined || _isLoggingIn || _adapter is null)
            return false;
        // Starting at Fetch skips the pages and the sign-in, and goes on with the adapter that is
        // already there. That is why a null adapter is ruled out above.
        Begin(ELoginStates.Fetch, loginCallback, logoutCallback);
        return true;
    }

    private static void Begin(ELoginStates state, OnTryLoginAccountCallbackDelegate loginCallback, Action<bool> logoutCallback)
    {
        // A refused call still gets its answer, at once and as (false, false), and leaves the
        // running attempt and its fields untouched.
        if (!IsInited || IsLoggedIn || _isLoggingIn)
        {
            _logPrinter.Warning(
                nameof(TryLoginAccount),
                !IsInited ? "Not initialized"
                    : IsLoggedIn ? "Already logged in"
                    : "Already logging in"
            );
            loginCallback(false, false);
            return;
        }
        (_isLoggingIn, _isClaimed, IsNewAccount, _logoutCallback) = (true, false, false, logoutCallback);
        Guard.TellAll(s_onPreLogin);
        // Uploads must rest while the steps replace _user and _userData. CompleteLogin starts them
        // again.
        StopUpdates();
        App.Coroutine(Co_Login(state, loginCallback));
    }

    /// <summary>
    /// Drives one attempt from the given state to its end. When a step reports at once, the next
    /// one follows in the same frame; otherwise the coroutine looks again each frame.
    /// </summary>
    private static IEnumerator Co_Login(ELoginStates state, OnTryLoginAccountCallbackDelegate loginCallback)
    {
        _oldAdapter = _adapter;
        while (state < ELoginStates.LoginSuccess)
        {
            // Declared inside the loop so that each step has a variable of its own: a late report
            // from an earlier step cannot move a later one.
            ELoginStates? next = null;
            _logPrinter.Log(nameof(Co_Login), $"LoginState: {state}");
            // The first report wins. If a page reports AgreeView and then LoginFail, the second
            // has no effect.
            Handle(state, reported => next ??= reported);
            while (next is null)
                yield return null;
            state = next.Value;
        }
        // Cleared before the listeners and the callback are told, so that either of them can begin
        // another attempt.
        _isLoggingIn = false;
        var isLoggedIn = state is ELoginStates.LoginSuccess or ELoginStates.SwitchConfirm;
        // SwitchConfirm is above LoginFail but counts as logged in: it means success with the
        // account's game in place of this device's.
        if (isLoggedIn)
            CompleteLogin(_adapter!, isNewGame: state == ELoginStates.SwitchConfirm);
        else
            (_adapter, _isDeclined) = (_oldAdapter, IsOvertaken);
        Guard.TellAll(s_onPostLogin, isLoggedIn);
        loginCallback(isLoggedIn, state == ELoginStates.SwitchConfirm);
    }

    /// <summary>
    /// Turns the outcome of the steps into the logged-in state. The flags and the id are set first,
    /// then the local documents are saved, and updates start last, so that the first upload finds
    /// everything in place.
    /// </summary>
    private static void CompleteLogin(BaseAdapter adapter, bool isNewGame)
    {
        (IsLoggedIn, IsOvertaken, LoggedInUserId, LoggedInAccountType) = (true, false, adapter.AccountId, adapter.AccountType);
        Core.User.AUTH_UID = LoggedInUserId;
        Listen();
        if (!isNewGame) // its documents have been replaced, and say nothing more
        {
            SaveBasicInfoToLocalCache(toFile: true, toPreferences: true);
            // Claimed means that this device's game replaces what the account has, by
            // TakeNewAccount or KeepGame. This has to come before the flush, so that what is
            // brought back is part of it.
            if (_isClaimed)
                SaveDataManager.BringBackLost(_userData.Values); // there is no better copy any more
            SaveDataManager.FlushAllDatas();
            (_uploadFlag, _forcedUpdateAtNow) = (true, true);
        }
        StartUpdates();
    }

    /// <summary>
    /// Starts the step and returns; the answer comes through report, at once or later. The adapter
    /// is not null in the states that use it: ShowLogin sets it before AgreeView can follow, and
    /// TryAskWhichGame checks it before starting at Fetch.
    /// </summary>
    private static void Handle(ELoginStates state, Action<ELoginStates> report)
    {
        switch (state)
        {
            case ELoginStates.LoginView:
                ShowLogin(report);
                break;
            case ELoginStates.AgreeView:
                ShowAgreement(report);
                break;
            case ELoginStates.GetAdvertisementID:
                GetAdvertisingId(() => report(ELoginStates.GetAccessToken));
                break;
            case ELoginStates.GetAccessToken:
                Ask<bool>(_adapter!.GetAccessToken, false, OrBack(report, ELoginStates.TryLogin));
                break;
            case ELoginStates.TryLogin:
                Ask<bool>(_adapter!.Login, false, OrBack(report, ELoginStates.Fetch));
                break;
            case ELoginStates.Fetch:
                FetchUser(_adapter!, report);
                break;
            case ELoginStates.LogoutView:
                // The page is opened and success reported in the same call, so CompleteLogin runs
                // without a frame in between. The page stays open after the attempt has ended, and
                // its result goes to _logoutCallback instead of the login callback.
                ShowLogoutView(isOut => _logoutCallback?.Invoke(isOut));
                report(ELoginStates.LoginSuccess);
                break;
            case ELoginStates.LoadAccountView:
                ShowLoadAccount(_adapter!, report);
                break;
        }
    }

    /// <summary>What has not worked can be tried again.</summary>
    private static Action<bool> OrBack(Action<ELoginStates> report, ELoginStates next) =>
        isDone =>
        {
            if (!isDone)
                SimpleToastMessage.Show(LocaleKey.ACCOUNT_LOGIN_FAILED.Locale());
            report(isDone ? next : ELoginStates.LoginView);
        };

    private static void ShowLogin(Action<ELoginStates> report)
    {
        if (GetView<LoginView>() is not { } view)
        {
            Fail(report);
            return;
        }
        Tell(EFlowAction.Shown_Login);
        view.Show(
            ShowTermsOfService,
            ShowPrivacyPolicy,
            type =>
            {
                // A new adapter for each choice, also after a step has led back here. FetchUser
                // relies on this: an adapter equal to _oldAdapter cannot have come from this page.
                _adapter = type == EAccountType.Apple ? new AppleAdapter() : new GoogleAdapter();
                Tell(type == EAccountType.Apple ? EFlowAction.Clicked_LoginApple : EFlowAction.Clicked_LoginGoogle);
                _adapter.Init(_ => view.Hide(() => report(ELoginStates.AgreeView)));
            },
            () =>
            {
                Tell(EFlowAction.Clicked_LoginClose);
                view.Hide(() => Fail(report));
            },
            _supportedLoginTypes | UsedTypes
        );
    }

    private static void ShowAgreement(Action<ELoginStates> report)
    {
        if (GetView<AgreementView>() is not { } view)
        {
            Fail(report);
            return;
        }
        Tell(EFlowAction.Shown_Policy);
        view.Show(
            ShowTermsOfService,
            ShowPrivacyPolicy,
            () => Answer(EFlowAction.Clicked_PolicyAgree, ELoginStates.GetAdvertisementID),
            () => Answer(EFlowAction.Clicked_PolicyDisagree, ELoginStates.LoginView)
        );

        // Reports after the page has hidden, so that the next page does not open over this one.
        // Disagreeing leads back to the choice of account instead of ending the attempt.
        void Answer(EFlowAction action, ELoginStates next)
        {
            Tell(action);
            view.Hide(() => report(next));
        }
    }

    /// <summary>Nobody is kept out because his phone has none.</summary>
    private static void GetAdvertisingId(Action done)
    {
        if (AdvertisingId.Length > 0)
            done();
        else
            Ask<string>(
                Phone.Identity.GetAdvertisingId,
                orElse: "",
                id =>
                {
                    // The dummy is stored as well, so AdvertisingId is no longer empty and later
                    // attempts go straight on without asking the phone.
                    AdvertisingId = id.Length > 0 ? id : AD_ID_DUMMY;
                    done();
                },
                isCovered: false
            );
    }

    /// <summary>Whose game is it that the account keeps, if it keeps any?</summary>
    private static void FetchUser(BaseAdapter adapter, Action<ELoginStates> report) =>
        Fetch<Cloud.User>(
            adapter,
            _user.CollectionName,
            (user, result) =>
            {
                // The order of the cases matters. A failed fetch must not pass for an account
                // without a record, since that would claim the account for this device's game.
                if (result == EFetchResult.Failed)
                    Fail(report);
                else if (user is { IsDeleted: true } && adapter == _oldAdapter) // nobody has signed in by hand
                {
                    // With this null, the failure branch of Co_Login leaves no adapter behind,
                    // instead of bringing back the one of the deleted account.
                    _oldAdapter = null;
                    LeaveDeleted(adapter);
                    report(ELoginStates.LoginFail);
                }
                else if (user is null or { IsDeleted: true })
                    TakeNewAccount(adapter, user, report);
                else if (FirstSelector.CompareVersions(user.app_version, Application.Version) > 0)
                {
                    // An account last used by a newer version is refused: with 1.5 in the record
                    // and 1.4 running, the comparison is above 0. The player gets a message of his
                    // own here, so Fail is not used.
                    TellPlayer(LocaleKey.ACCOUNT_LOGIN_NEWER);
                    report(ELoginStates.LoginFail);
                }
                else
                {
                    // The local record counts only if the account is the one this device was in.
                    // If it matches the cloud's, nobody else has played on, and login succeeds
                    // without fetching the game.
                    _lastSeen = adapter.AccountId == LoggedInUserId ? LoadLastSeen(adapter.AccountType) : null;
                    if (IsLastSeen(user))
                    {
                        _user = _lastSeen!;
                        report(ELoginStates.LogoutView);
                    }
                    else
                        FetchGame(adapter, user, report);
                }
            }
        );

    private static void FetchGame(BaseAdapter adapter, Cloud.User user, Action<ELoginStates> report) =>
        Fetch<Cloud.UserData>(
            adapter,
            _userData.CollectionName,
            (data, result) =>
            {
                // A damaged game ends the attempt, while a missing or empty one lets this device's
                // game move in. Mixing the two up would overwrite a game that is merely unreadable
                // now.
                if (result == EFetchResult.Failed || data is not null && !IsWhole(data))
                    Fail(report);
                else if (data is not { HasGame: true })
                    TakeNewAccount(adapter, user, report);
                else
                {
                    _found = (user, data);
                    report(ELoginStates.LoadAccountView);
                }
            }
        );

    /// <summary>The game on this device stays, and goes up.</summary>
    private static void TakeNewAccount(BaseAdapter adapter, Cloud.User? found, Action<ELoginStates> report)
    {
        (_user, _userData, _lastSeen) = (Cloud.User.NewUser($"{adapter.AccountType}", AdvertisingId), new Cloud.UserData(), found);
        _isClaimed = IsNewAccount = true;
        report(ELoginStates.LogoutView);
    }

    /// <summary>
    /// Asks whether the account's game replaces the one here. Confirming leads to TakeOver;
    /// stepping back ends the attempt, unless the game here belongs to the same account, in which
    /// case it is kept and goes up.
    /// </summary>
    private static void ShowLoadAccount(BaseAdapter adapter, Action<ELoginStates> report)
    {
        if (GetView<LoadAccountView>() is not { } view || _found is not var (user, _))
        {
            Fail(report);
            return;
        }
        _found = null;
        var isOwn =
            // if not, this device has lost its game
            IsOvertaken && adapter.AccountId == LoggedInUserId && Cloud.User.LoadFromLocalCache($"{adapter.AccountType}") is not null;
        // If the time cannot be read, the page shows one day before now.
        var lastLogin = SyncTime.Read(user.last_login) ?? Time.UtcNow.AddDays(-1);
        Tell(EFlowAction.Shown_Load);
        view.Show(
            lastLogin,
            () =>
            {
                Tell(EFlowAction.Clicked_LoadConfirm);
                view.Hide(() => TakeOver(adapter, user, report));
            },
            () =>
            {
                Tell(EFlowAction.Clicked_LoadCancel);
                view.Hide(() =>
                {
                    if (!isOwn)
                    {
                        Fail(report);
                        return;
                    }
                    KeepGame(user);
                    report(ELoginStates.LoginSuccess);
                });
            },
            !isOwn && SupportCenterManager.IsAvailable ? () => ContactSupport(adapter) : null,
            isOwn
        );
    }

    /// <summary>This device has played in the account before. What another one has added since goes, as the player wants it.</summary>
    private static void KeepGame(Cloud.User found) =>
        (_user, _userData, _lastSeen, _isClaimed) = (found, new Cloud.UserData(), found, true);

    /// <summary>Whoever wants to keep this device's game in that account needs a human.</summary>
    private static void ContactSupport(BaseAdapter adapter) =>
        CustomerServiceManager.SendEmail(
            ECustomerServiceMessageType.Account,
            [
                Describe(_oldAdapter),
                Describe(adapter),
                AdvertisingId.Length > 0 ? Convert.ToBase64String(System.Text.Encoding.UTF8.GetBytes(AdvertisingId)) : "NO",
            ]
        );

    /// <summary>
    /// Gives "GO:" or "AP:" and the account's id, for example "GO:42", and "NO:NO" without an
    /// adapter, as when the device had no account before this attempt.
    /// </summary>
    private static string Describe(BaseAdapter? adapter) =>
        adapter switch
        {
            { AccountType: EAccountType.Google } => $"GO:{adapter.AccountId}",
            { AccountType: EAccountType.Apple } => $"AP:{adapter.AccountId}",
            _ => "NO:NO",
        };

    /// <summary>
    /// First the cloud knows who plays now, then this device gets the game as it is by then: a kill in between costs nothing.
    /// </summary>
    private static void TakeOver(BaseAdapter adapter, Cloud.User user, Action<ELoginStates> report)
    {
        user.account_type = $"{adapter.AccountType}";
        user.Update();
        user.UpdateLastLogin();
        Ask<bool>(
            done => adapter.UpdateData(user, done),
            orElse: false,
            isDone =>
            {
                if (!isDone)
                    Fail(report);
                else
                    Fetch<Cloud.UserData>(
                        adapter,
                        _userData.CollectionName,
                        (data, _) =>
                        {
                            // SwitchGame stands last because it replaces the documents on this
                            // device: it runs only once the fetched game is known to be there and
                            // whole.
                            if (
                                data is { HasGame: true }
                                && IsWhole(data)
                                && SwitchGame(user, data, adapter.AccountType, adapter.AccountId)
                            )
                                report(ELoginStates.SwitchConfirm);
                            else
                                Fail(report);
                        }
                    );
            }
        );
    }

    /// <summary>
    /// Packs the record and the result into one value, as Ask hands on a single answer. Without an
    /// answer the callers get (null, Failed), which they can tell from a null record that was
    /// fetched properly.
    /// </summary>
    private static void Fetch<T>(BaseAdapter adapter, string collection, Action<T?, EFetchResult> done)
        where T : class, ISyncData, new() =>
        Ask<(T? Record, EFetchResult Result)>(
            answer => adapter.FetchData<T>(collection, (record, result, _) => answer((record, result))),
            orElse: (null, EFetchResult.Failed),
            found => done(found.Record, found.Result)
        );

    /// <summary>
    /// Ends the attempt with a message. OrBack shows the same text but returns to the login page.
    /// </summary>
    private static void Fail(Action<ELoginStates> report)
    {
        SimpleToastMessage.Show(LocaleKey.ACCOUNT_LOGIN_FAILED.Locale());
        report(ELoginStates.LoginFail);
    }

    private static void Tell(EFlowAction action) => Guard.TellAll(s_onFlow, action);

    /// <summary>Made when it is first needed, and kept over all scenes.</summary>
    private static T? GetView<T>()
        where T : UIBase
    {
        // A view can be in the dictionary though its object has been destroyed. Then it is made
        // anew and takes the old entry's place.
        if (s_views.TryGetValue(typeof(T), out var known) && known.Exists())
            return (T)known;
        // Null if the asset is missing, so each caller has to answer its own callback in that
        // case, or the login would wait for ever.
        if (!Assets.Load<T>(VIEW_FOLDER + typeof(T).Name).Exists(out var template))
            return null;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        view.Object.SetActive(false);
        s_views[typeof(T)] = view;
        return view;
    }
}

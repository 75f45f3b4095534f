using System.Text.Json.Nodes;
using Corvane.Core;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Services;

/// <summary>Keeps the player's game safe in an account, and brings it to another device. It outlives every restart of the game.</summary>
public static partial class AccountManager
{
    private const string CACHE_KEY_LOGGEDIN_TYPE = "qe_am_lt";
    private const string CACHE_KEY_LOGGEDIN_USER_ID = "qe_am_ui";
    private const string CACHE_KEY_USED_TYPES = "qe_am_ut";
    private const string LOCAL_CACHE_FILE_PATH = "q_e_am_lc";
    private const string JNN_ACCOUNT_TYPE = "at";
    private const string JNN_ACCOUNT_ID = "ai";
    private const string AD_ID_DUMMY = "00000000-0000-0000-0000-000000000000";

    private static readonly LogClassPrinter _logPrinter = new("Account.AccountManager", "#00ff55");

    private static BaseAdapter? _adapter;
    private static Cloud.User _user = new();
    private static Cloud.UserData _userData = new();

    /// <summary>The account's player as this game has last seen or written him in the cloud. None: never.</summary>
    private static Cloud.User? _lastSeen;

    /// <summary>This device's game takes the place of whatever the account keeps, also of what it has no document for.</summary>
    private static bool _isClaimed;

    public static bool IsInited { get; private set; }

    /// <summary>Whether accounts are offered at all. If not, nothing speaks of them.</summary>
    public static bool IsEnabled { get; private set; }
    public static bool IsLoggedIn { get; private set; }

    /// <summary>They stay while the cloud does not answer.</summary>
    public static EAccountType LoggedInAccountType { get; private set; }
    public static string LoggedInUserId { get; private set; } = "";
    public static bool IsOffline => !Web.IsReachable;

    /// <summary>
    /// Another device has played on in this account, or this one has lost its game: the player has to say which game goes on.
    /// </summary>
    public static bool IsOvertaken { get; private set; }

    internal static string AdvertisingId { get; private set; } = "";

    /// <summary>Kinds of accounts that have a game of this device: whoever logs out of one must find the way back.</summary>
    private static EAccountType UsedTypes =>
        (EAccountType)(Preferences.GetInt(CACHE_KEY_USED_TYPES) | Preferences.GetInt(CACHE_KEY_LOGGEDIN_TYPE));

    static AccountManager() =>
        Restart.Register(() =>
        {
            (_adapter, _user, _userData, _lastSeen, _isClaimed) = (null, new(), new(), null, false);
            IsInited = false;
            IsEnabled = false;
            IsLoggedIn = false;
            IsOvertaken = false;
            LoggedInAccountType = EAccountType.None;
            LoggedInUserId = "";
            AdvertisingId = "";
            ForgetRoutines();
        });

    /// <summary>The present for whoever links a new account, to be shown on the options' button until <see cref="IsLoggedIn"/>.</summary>
    public static RewardInfo LinkReward =>
        new(
            ERewardType.Currency,
            DefineHelper.GetDefineInt(StaticDefine.ACC_REW_CUR_TYPE),
            DefineHelper.GetDefineInt(StaticDefine.ACC_REW_CUR_AMT)
        );

    /// <summary>What the button "save account" in the options does: it leads to the sign-in, or to the account.</summary>
    /// <param name="hideOptions">Before the game begins again, and before the player gets his present.</param>
    /// <param name="rebootGame">Another game has taken the place of this one.</param>
    public static void OpenAccountPage(Action hideOptions, Action rebootGame) => new AccountSignPolicy(hideOptions, rebootGame).SignIn();

    /// <summary>Whoever was logged in is so again, without being asked.</summary>
    /// <param name="callback">False: there are no accounts, or not now.</param>
    public static void Init(Action<bool>? callback)
    {
        HasLeftGame = false;
        if (IsInited)
        {
            callback?.Invoke(true);
            return;
        }
        SendFunnel(EFunnelAction.Init, "proc_01");
        LoadBasicInfoForInit();
        if (!IsEnabled)
        {
            callback?.Invoke(false);
            return;
        }
        IsInited = true;
        if (LoggedInUserId.Length == 0 || LoggedInAccountType == EAccountType.None)
        {
            callback?.Invoke(true);
            return;
        }
        Listen();
        SendFunnel(EFunnelAction.Init, "proc_02_02");
        TryAutoLogin(isLoggedIn =>
        {
            SendFunnel(EFunnelAction.Init, isLoggedIn ? "proc_02_02_success" : "proc_02_02_fail");
            if (isLoggedIn)
                Core.User.AUTH_UID = LoggedInUserId;
            callback?.Invoke(isLoggedIn);
        });
    }

    /// <summary>In two sentences, which come once.</summary>
    private static void TellPlayer(string localeKey) =>
        SimpleToastMessage.Show(localeKey.Locale(), showingDuration: SimpleToastMessage.LONG_DURATION);

    /// <summary>From now on the record hears what documents write.</summary>
    private static void Listen() => (CloudValues.Keeper, CloudValues.IsOpen) = (Store, true);

    private static void LoadBasicInfoForInit()
    {
        IsEnabled = CheckEnable(
            RemoteConfig.ACM_OFF_A.RemoteConfigAsInt(),
            RemoteConfig.REVIEW_VER_A.RemoteConfigAsString(),
            Application.Version
        );
        var cache = SaveDataJsonReader.ReadOldFile(LOCAL_CACHE_FILE_PATH, "Account.LoadBasicInfoForInit");
        var isFile =
            Enum.TryParse<EAccountType>(cache.Text(JNN_ACCOUNT_TYPE), out var type) && Enum.IsDefined(type) && cache.Has(JNN_ACCOUNT_ID);
        if (!isFile)
            type = (EAccountType)Preferences.GetInt(CACHE_KEY_LOGGEDIN_TYPE);
        LoggedInAccountType = Enum.IsDefined(type) ? type : EAccountType.None;
        LoggedInUserId = isFile ? cache.Text(JNN_ACCOUNT_ID) : Preferences.GetText(CACHE_KEY_LOGGEDIN_USER_ID);
        SaveBasicInfoToLocalCache(toFile: !isFile, toPreferences: isFile);
    }

    /// <summary>The file lies among the saved documents, and goes with them. The preferences know it, too, in case they get lost.</summary>
    private static void SaveBasicInfoToLocalCache(bool toFile, bool toPreferences)
    {
        if (toFile)
            FileSaveUtil.Save(
                LOCAL_CACHE_FILE_PATH,
                new JsonObject { [JNN_ACCOUNT_TYPE] = $"{LoggedInAccountType}", [JNN_ACCOUNT_ID] = LoggedInUserId }.ToJsonString()
            );
        if (!toPreferences)
            return;
        Preferences.Set(CACHE_KEY_USED_TYPES, (int)UsedTypes);
        Preferences.Set(CACHE_KEY_LOGGEDIN_TYPE, (int)LoggedInAccountType);
        Preferences.Set(CACHE_KEY_LOGGEDIN_USER_ID, LoggedInUserId);
        Preferences.Save();
    }

    /// <param name="reviewVersion">Of the newest game that may offer accounts; none or 0: all may.</param>
    internal static bool CheckEnable(int isOff, string reviewVersion, string version)
    {
        if (isOff == 1)
            return false;
        if (reviewVersion is "" or "0")
            return true;
        return version.Split('.').Length == reviewVersion.Split('.').Length && FirstSelector.CompareVersions(version, reviewVersion) <= 0;
    }

    private static void ShowTermsOfService() => LegalDocumentHelper.OpenTermsOfService(App.Language);

    private static void ShowPrivacyPolicy() => LegalDocumentHelper.OpenPrivacyPolicy(App.Language);

    private static void SendFunnel(EFunnelAction action, params ReadOnlySpan<string> steps)
    {
        foreach (var step in steps)
            AnalyticsManager.Instance.FunnelEvent.Send("AccountCore", $"{action}", step);
    }

    // ---- what all flows need

    private const float LONGEST_ANSWER = 30;

    /// <summary>
    /// The first answer counts. Without one the other value does, after a while in which the player was not asked anything.
    /// </summary>
    private static void Ask<T>(Action<Action<T>> ask, T orElse, Action<T> done, bool isCovered = true)
    {
        var isOver = false;
        if (isCovered)
            SimpleLoading.ShowPartsOfScreen();
        App.Coroutine(Co_GiveUp());
        try
        {
            ask(Finish);
        }
        catch (Exception error)
        {
            _logPrinter.Error(nameof(Ask), error.ToString());
            Finish(orElse);
        }

        void Finish(T answer)
        {
            if (isOver)
                return;
            isOver = true;
            if (isCovered)
                SimpleLoading.HidePartsOfScreen();
            done(answer);
        }

        System.Collections.IEnumerator Co_GiveUp()
        {
            for (var left = LONGEST_ANSWER; left > 0 && !isOver; left -= Phone.IsAskingPlayer ? 0 : Time.UnscaledDelta)
                yield return null;
            Finish(orElse);
        }
    }
}

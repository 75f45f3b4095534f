/*
 * Reads and changes the player's settings and ties the options page to the managers that do the
 * work. OnPreInit fetches the save data and builds the low-spec policy on it; OnPostInit lets that
 * policy decide and only then applies the quality. A changed option goes through OnSetOption:
 * sound and haptics are handed to their own classes, while quality is saved, told to listeners and
 * reported by SetQuality. The page gets its callbacks in OnShowOptionPopup, and a language chosen
 * there comes back through ChangeLanguage.
 */
namespace Tallgrove.Services;

/// <summary>What the player has chosen, and the page to choose on.</summary>
public sealed class OptionManager : ManagerBase<OptionManager>
{
    public enum EOptionType
    {
        Unknown = 0,
        Music = 1,
        Sound = 2,
        Haptic = 3,
        HighQuality = 4,
    }

    /// <summary>
    /// The page draws each of these, and OptionPopupView.RefreshOption throws for one it does not
    /// know. A new member of the enum needs a switch there, and a case in GetOption and in
    /// OnSetOption.
    /// </summary>
    public static readonly EOptionType[] AllOptions = [.. Enum.GetValues<EOptionType>().Where(static type => type != EOptionType.Unknown)];

    private const string PROPERTY_DEVICE_MEMORY = "device_memory";
    private const string DETAIL_SNS = "sns";
    private const int REWARD_PRIORITY = 9;

    /// <summary>
    /// Must stay in rising order, as ToNominalMemory takes the first size that is large enough.
    /// </summary>
    private static readonly int[] NOMINAL_MEMORY_GB = [2, 3, 4, 6, 8, 12, 16, 24, 32, 48, 64];

    private static Action<bool>? _onQualityChanged;
    private OptionSaveData _optionSaveData = null!;
    private LowSpecQualityPolicy _lowSpecQualityPolicy = null!;
    private OptionPopup? _optionPopup;
    /// <summary>
    /// Replaced each time the page is opened, and called after a change of language.
    /// </summary>
    private Action? _onRebootGame;

    public static event Action<EQualityLevel>? OnQualityLevelChanged;

    /// <summary>Asked for on the command line: it holds until the player changes it, and is not saved.</summary>
    [Lasting]
    public static Quality? QualityOfThisRun { get; set; }

    static OptionManager() => Restart.Register(() => (_onQualityChanged, OnQualityLevelChanged) = (null, null));

    public static void RegisterOnQualityChanged(Action<bool> listener) => _onQualityChanged += listener;

    public static void UnregisterOnQualityChanged(Action<bool> listener) => _onQualityChanged -= listener;

    /// <summary>
    /// Asks the classes that apply the settings, not the save data. With a quality asked for on the
    /// command line, HighQuality therefore tells what is in force, and each level but Low counts as
    /// on.
    /// </summary>
    public static bool GetOption(EOptionType type)
    {
        switch (type)
        {
            case EOptionType.Music:
                return !AudioManager.IsMuteBGM;
            case EOptionType.Sound:
                return !AudioManager.IsMuteSFX;
            case EOptionType.Haptic:
                return HapticHelper.Enabled;
            case EOptionType.HighQuality:
                return QualityHelper.CurrentQualityLevel != EQualityLevel.Low;
            default:
                Log.Warning($"[OptionManager - GetOption] 옵션타입이 올바르지 않습니다. {type}");
                return false;
        }
    }

    /// <summary>The game changes it by itself.</summary>
    public static void SetOptionAuto(EOptionType type, bool isOn) => Instance?.OnSetOption(type, isOn, isManual: false);

    /// <summary>
    /// For the quality this also leaves a lasting mark in the save data, after which the low-spec
    /// policy no longer lowers it by itself.
    /// </summary>
    public static void SetOptionManual(EOptionType type, bool isOn) => Instance?.OnSetOption(type, isOn, isManual: true);

    /// <summary>The new value.</summary>
    public static bool InvertOption(EOptionType type)
    {
        var isOn = !GetOption(type);
        SetOptionManual(type, isOn);
        return isOn;
    }

    /// <summary>As it stands on the box, in gigabytes.</summary>
    public static string GetNominalMemoryString() => ToNominalMemory(Device.Figures.SystemMemory);

    /// <param name="onRebootGame">After another language or another account.</param>
    public static void ShowOptionPopup(Action? onRebootGame) => Instance?.OnShowOptionPopup(onRebootGame);

    /// <summary>Another language is taken, but the game goes on.</summary>
    public static void HideOptionPopup()
    {
        if (Existing is not { _optionPopup: { IsShowing: true } popup } manager)
            return;
        // Cleared before Hide, because the hiding page may call ChangeLanguage, which ends by
        // calling this.
        manager._onRebootGame = null;
        popup.Hide();
    }

    public static void TryEndLowSpecAtQuit() => Existing?._lowSpecQualityPolicy.TryEndAtQuit();

    public static void TryResumeLowSpecAtChapterStart() => Instance?._lowSpecQualityPolicy.TryResumeAtChapterStart();

    internal static string ToNominalMemory(int megabytes)
    {
        // Rounds up to whole gigabytes, as a machine reports less than it is sold with: 7800 MB
        // gives 8 and stays 8, while 9000 MB gives 9 and becomes 12. Above 64 the answer stays 64,
        // and 0 becomes 2.
        var gigabytes = (megabytes + 1023) / 1024;
        return $"{NOMINAL_MEMORY_GB.FirstOrDefault(size => size >= gigabytes, NOMINAL_MEMORY_GB[^1])}";
    }

    protected override bool OnPreInit()
    {
        // Without the save data nothing below is set up, as the policy works on that very object.
        if (!SaveDataManager.TryGetData(ref _optionSaveData))
            return false;
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(PROPERTY_DEVICE_MEMORY, GetNominalMemoryString);
        // Goes through SetOptionAuto, so a quality lowered by the policy is saved and told to
        // listeners, but does not count as the player's choice.
        _lowSpecQualityPolicy = new LowSpecQualityPolicy(_optionSaveData, static () => SetOptionAuto(EOptionType.HighQuality, false));
        return true;
    }

    protected override bool OnPostInit()
    {
        // Comes first because it may turn IsHighQualityOn off, which is read just below.
        _lowSpecQualityPolicy.TryApplyAtBoot(App.RemoteConfigFetchStatus == "timeout");
        if (QualityOfThisRun is null)
            ApplyQuality(_optionSaveData.IsHighQualityOn);
        // Loading is asked only if the notice is due, and the count goes up only if it answers
        // true. The count is what ends the notice, once it reaches the configured limit.
        if (_lowSpecQualityPolicy.ShouldShowLoadingNotice && Loading.ShowLowSpecPanel())
        {
            _optionSaveData.LowSpecNoticeShowCount++;
            _optionSaveData.ReserveSave();
        }
        return true;
    }

    protected override void OnRelease()
    {
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(PROPERTY_DEVICE_MEMORY, null);
        _lowSpecQualityPolicy.TryEndAtQuit();
        PopupManager.DestroyPopup(ref _optionPopup);
    }

    /// <summary>
    /// The level is set before anyone is told, since the last line reads it back for its listeners.
    /// </summary>
    private static void ApplyQuality(bool isHigh)
    {
        QualityHelper.SetHighQuality(isHigh);
        StencilMaskingManager.Enable = isHigh;
        Guard.TellAll(_onQualityChanged, isHigh);
        Guard.TellAll(OnQualityLevelChanged, QualityHelper.CurrentQualityLevel);
    }

    private void OnSetOption(EOptionType type, bool isOn, bool isManual)
    {
        switch (type)
        {
            case EOptionType.Music:
                AudioManager.IsMuteBGM = !isOn;
                break;
            case EOptionType.Sound:
                AudioManager.IsMuteSFX = !isOn;
                break;
            case EOptionType.Haptic:
                HapticHelper.Enabled = isOn;
                break;
            case EOptionType.HighQuality:
                SetQuality(isOn, isManual);
                break;
            default:
                Log.Warning($"[OptionManager - SetOption] 옵션타입이 올바르지 않습니다. {type}");
                break;
        }
    }

    private void SetQuality(bool isHigh, bool isManual)
    {
        var before = _optionSaveData.IsHighQualityOn;
        // Any change, by the player or by the game, ends the quality asked for on the command
        // line.
        QualityOfThisRun = null;
        _optionSaveData.IsHighQualityOn = isHigh;
        // Once set, the mark stays: a later automatic change does not take it away.
        _optionSaveData.IsManualChangedQuality |= isManual;
        ApplyQuality(isHigh);
        _optionSaveData.ReserveSave();
        // Only the report is left out for an unchanged value. The save above is still needed, as
        // choosing the same value by hand may have set the manual mark.
        if (before == isHigh)
            return;
        if (isManual)
            AnalyticsHelper.Quality.SendEvent_QualityChange("manual", before, isHigh);
        else
            AnalyticsHelper.Quality.SendEvent_QualityChange("legacy_fps", before, isHigh, _lowSpecQualityPolicy.LastAutoLowQualityFps);
    }

    private void OnShowOptionPopup(Action? onRebootGame)
    {
        // Used only when the page is first created. OnSignIn therefore reads the field
        // _onRebootGame at the press, and not the parameter, which would stay that of the first
        // opening.
        var context = new OptionPopup.PopupContext
        {
            LanguageChangedDuringPopup = ChangeLanguage,
            OnSignIn = () => AccountManager.OpenAccountPage(HideOptionPopup, _onRebootGame ?? (static () => { })),
            OnCoupon = CouponManager.ShowPopup,
            OnSupportCenter = SupportCenterManager.ShowPopup,
            OnFollow = OnFollow,
            OnRestore = HandleRestore,
        };
        // The page is created once and kept. If it cannot be created, or is already showing, this
        // stops before _onRebootGame is replaced, so an open page keeps the callback it was opened
        // with.
        if (_optionPopup is null && !PopupManager.TryCreatePopup(context, out _optionPopup) || _optionPopup!.IsShowing)
            return;
        _onRebootGame = onRebootGame;
        _optionPopup.Show();
    }

    /// <summary>Names and amounts are written in many places: the game begins again, in the new language.</summary>
    private void ChangeLanguage(SystemLanguage language)
    {
        FontManager.ChangeLanguage(language);
        UserManager.ConvertResource(saveIfChanged: false);
        // ConvertResource has been told not to save, so the flush comes after it, and before the
        // callback that begins the game again.
        if (ProgramLoader.IsLoaded)
            SaveDataManager.FlushAllDatas();
        Guard.TellAll(_onRebootGame);
    }

    /// <summary>Paid once for each page, and only when it has opened.</summary>
    private static void OnFollow(ESNSType page)
    {
        // The page is opened first, so one that has already been paid still opens. If it does not
        // open, nothing is paid.
        if (!SNSLinker.TryOpenSNS(page) || IsRewarded(page))
            return;
        // Read once, so that the payment, the report and the result view name the same amount.
        var reward = SocialReward;
        // The mark and the currency belong in one step: a mark alone would lose the gift, and a
        // gift alone could be paid again.
        SaveDataManager.SaveTogether(() =>
        {
            switch (page)
            {
                case ESNSType.Youtube:
                    UserManager.IsRewarded_Youtube = true;
                    break;
                case ESNSType.TikTok:
                    UserManager.IsRewarded_Tiktok = true;
                    break;
                // Only Instagram gets here, since IsRewarded above throws for any page but the
                // three.
                default:
                    UserManager.IsRewarded_Instagram = true;
                    break;
            }
            CurrencyManager.Get(
                (ECurrencyType)reward.Param,
                reward.Value,
                new GetSource(EEarnLocationType.settings, DETAIL_SNS),
                isSaveImmediately: true
            );
        });
        SendEarnAnalytics(EEarnLocationType.settings, DETAIL_SNS, [reward]);
        RewardHelper.ReserveShowResultView(reward, REWARD_PRIORITY, null);
    }

    internal static bool IsRewarded(ESNSType page) =>
        page switch
        {
            ESNSType.Youtube => UserManager.IsRewarded_Youtube,
            ESNSType.TikTok => UserManager.IsRewarded_Tiktok,
            ESNSType.Instagram => UserManager.IsRewarded_Instagram,
            _ => throw new ArgumentException($"Nobody remembers whether {page} has been paid"),
        };

    internal static RewardInfo SocialReward =>
        new(
            ERewardType.Currency,
            DefineHelper.GetDefineInt(StaticDefine.SNS_REW_CUR_TYPE),
            DefineHelper.GetDefineInt(StaticDefine.SNS_REW_CUR_AMT)
        );

    /// <summary>It answers within seconds, whatever the store does.</summary>
    private static void HandleRestore()
    {
        SimpleLoading.ShowPartsOfScreen();
        ShopManager.TryRestoreIAPProducts(
            force: true,
            static () =>
            {
                // Only this callback takes the cover off the screen, so TryRestoreIAPProducts has
                // to call it after a failure, too.
                SimpleLoading.HidePartsOfScreen();
                GemSubscriptionManager.Sync();
            }
        );
    }
}

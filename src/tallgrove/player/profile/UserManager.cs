/*
 * Starts and ends the player manager and gives static access to the profile document. OnPreInit
 * loads the document, then restores level, experience and cargo from it and starts the play clock;
 * OnPostInit begins counting cheekfuls and hooks into buffs, stats and analytics, and OnRelease
 * undoes those hooks. Reads fall back to a plain value when there is no manager. Simple writes go
 * through Change, which reserves a save, or through Reward, which saves at once.
 */
namespace Tallgrove.Player;

/// <summary>The player: level, days of play, and what is carried. The document is saved a moment after each change.</summary>
public sealed partial class UserManager : ManagerBase<UserManager>
{
    /// <summary>For what changes with every bite.</summary>
    private const float LOOSY_SAVE_WAITING_TIME = 5;

    private const string PROPERTY_LAST_LOGIN_UTC_DAY = "last_login_utc_day";
    private const string PROPERTY_CAMPAIGN_NAME_1 = "campaign_name1";
    private const string PROPERTY_CAMPAIGN_NAME_2 = "campaign_name2";

    private static bool _isRemovingAllDatas;

    /// <summary>
    /// Filled by OnPreInit; the manager's instance methods rely on it being there.
    /// </summary>
    private UserSaveData _saveData = null!;

    public override string LoggerColorHex => "456120";

    /// <summary>Only a developer removes everything.</summary>
    public static bool IsRemovingAllDatas
    {
        // Outside a developer build this reads false even after it was set to true.
        get => _isRemovingAllDatas && BuildSetting.IS_DEV;
        set => _isRemovingAllDatas = value;
    }

    /// <summary>
    /// Static events outlive the manager, so a restart has to drop their listeners, or old ones
    /// would be called in the new run. A static event added to this class belongs in this list too.
    /// </summary>
    static UserManager() =>
        Restart.Register(() =>
        {
            _isRemovingAllDatas = false;
            (OnChangedExp, OnChangedLevelData, OnChangedLevelEvent, OnLevelUpSequenceEvent, OnChangeDay) = (null, null, null, null, null);
            (OnChangedCargos, OnChangedCargo) = (null, null);
        });

    public static int GetFailCount() => Instance?._saveData.Fails.FailCnt ?? 0;

    public static int GetReviveCount() => Instance?._saveData.Fails.ReviveCount ?? 0;

    public static int GetTotalFailCount() => Instance?._saveData.Fails.TotalFailCount ?? 0;

    public static int GetReviveViewShowingCount() => Instance?._saveData.Fails.ReviveViewShowingCnt ?? 0;

    public static DateTime GetFailDate() => Instance?._saveData.Fails.Date ?? default;

    public static void AddFailCount() => Change(static data => data.Fails.AddFailCount());

    public static void AddReviveCount() => Change(static data => data.Fails.AddReviveCount());

    public static void AddTotalFailCount() => Change(static data => data.Fails.AddTotalFailCount());

    public static void AddReviveViewShowingCount() => Change(static data => data.Fails.AddReviveViewShowingCnt());

    public static void UpdateFailReviveDate(DateTime date) => Change(data => data.Fails.UpdateReviveDate(date));

    public static void ClearFailData() => Change(static data => data.Fails.Clear());

    public static int GetNoticeCount(ENoticeType type) => Instance?._saveData.Notices.GetNoticeCount(type) ?? 0;

    public static void AddNoticeCount(ENoticeType type) => Change(data => data.Notices.AddNoticeCount(type));

    public static int DownloadPopupShowingCount => Instance?._saveData.PlayData.DownloadPopupShowingCount ?? 0;
    public static int ExtraDownloadPopupShowingCount => Instance?._saveData.PlayData.ExtraDownloadPopupShowingCount ?? 0;

    public static void AddDownloadPopupShowingCount(int count) => Change(data => data.PlayData.AddDownloadPopupShowingCount(count));

    public static void AddExtraDownloadPopupShowingCount(int count) =>
        Change(data => data.PlayData.AddExtraDownloadPopupShowingCount(count));

    public static bool IsRewarded_Youtube
    {
        get => Instance?._saveData.IsRewarded_Youtube ?? false;
        // Setting the value it already has writes nothing, so a repeated call costs no save.
        set => Reward(IsRewarded_Youtube != value, data => data.IsRewarded_Youtube = value);
    }

    public static bool IsRewarded_Tiktok
    {
        get => Instance?._saveData.IsRewarded_Tiktok ?? false;
        set => Reward(IsRewarded_Tiktok != value, data => data.IsRewarded_Tiktok = value);
    }

    public static bool IsRewarded_Instagram
    {
        get => Instance?._saveData.IsRewarded_Instagram ?? false;
        set => Reward(IsRewarded_Instagram != value, data => data.IsRewarded_Instagram = value);
    }

    public static void SaveImmdiately() => Instance?._saveData.Save();

    /// <summary>
    /// A date never set has 0 ticks and gives "0". Otherwise month and day: the fifth of March is
    /// 03/05, with a slash in every culture because the format is invariant.
    /// </summary>
    public static string GetPreviousLoginUtcDateForProperty() =>
        Instance?._saveData.PreviousLoginUtcDate is { Ticks: > 0 } date
            ? date.ToString("MM/dd", System.Globalization.CultureInfo.InvariantCulture)
            : "0";

    public static string GetCampaignName1ForProperty() => DeviceInstallationInfo.UserAcquisitionCampaign1;

    public static string GetCampaignName2ForProperty() => DeviceInstallationInfo.UserAcquisitionCampaign2;

    /// <summary>Not ready without the document: one early question must not cost the level for the whole run.</summary>
    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "세이브 데이터 가져오기를 실패했습니다.");
            return false;
        }
        // Built before the level is restored, because SetLevel and SetExp raise events whose
        // listeners may ask for cargo.
        _cargo = new Cargo(OnChangeCargoAmount, OnGetCargoCapacity);
        // CurrLevel is still 0 here, so the saved level is not taken for a rise. It has to come
        // before SetExp, which looks up the requirement by the current level.
        SetLevel(_saveData.Levels.Level);
        SetExp(_saveData.Levels.Exp, sendNow: true);
        // the game was closed before anybody could show it
        _hasPendingLevelUpSequence = _saveData.Levels.CelebratedLevel < _levelData.CurrLevel;
        // Fills only the live cargo; the amounts come from the document and need no writing back.
        foreach (var (currency, amount) in _saveData.Cargo.SaveCargoAmountSet)
            _cargo.SetAmount(currency, amount);
        // Comes last, as it may raise OnChangeDay, whose listeners then find level and cargo in
        // place.
        StartPlaytime();
        return true;
    }

    protected override bool OnPostInit()
    {
        // Takes the restored cargo as the baseline. Armed before the restore, it would count last
        // run's load as gathered again.
        ArmCargoFullState();
        RewardBuffManager.RegisterOnChangeBuffCallBack(OnChangeActivateBuff);
        // Brings the counted level-ups up to the level: level 7 with 4 counted adds 3. A count
        // already higher is left alone.
        var missing = _levelData.CurrLevel - EventCollector.GetEventCount(EGlobalEventType.LevelUp);
        if (missing > 0)
            EventCollector.AddEventCount(EGlobalEventType.LevelUp, missing);
        // Cheek capacity comes from a player stat, so a stat change is news for cargo listeners
        // even when no amount moved.
        PlayerStatManager.RegistOnChanged(RefreshCargoAll);
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(PROPERTY_LAST_LOGIN_UTC_DAY, GetPreviousLoginUtcDateForProperty);
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(PROPERTY_CAMPAIGN_NAME_1, GetCampaignName1ForProperty);
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(PROPERTY_CAMPAIGN_NAME_2, GetCampaignName2ForProperty);
        return true;
    }

    protected override void OnRelease()
    {
        // Each hook of OnPostInit is taken back with the same method; one left behind would keep
        // calling after the release.
        RewardBuffManager.UnregisterOnChangeBuffCallBack(OnChangeActivateBuff);
        PlayerStatManager.UnregistOnChanged(RefreshCargoAll);
        foreach (var property in (string[])[PROPERTY_LAST_LOGIN_UTC_DAY, PROPERTY_CAMPAIGN_NAME_1, PROPERTY_CAMPAIGN_NAME_2])
            AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(property, null);
        // Ends UpdatePlaytime, which would otherwise go on adding time to this manager's document.
        _updater.Alive()?.Release();
    }

    /// <summary>
    /// Without a manager the change is dropped silently. The save is reserved after the change, so
    /// a new setter needs no save of its own.
    /// </summary>
    private static void Change(Action<UserSaveData> change)
    {
        if (Instance is not { } manager)
            return;
        change(manager._saveData);
        manager._saveData.ReserveSave();
    }

    /// <summary>A reward that is given once is written at once.</summary>
    private static void Reward(bool isNew, Action<UserSaveData> change)
    {
        // The caller compares old and new value before this, so an unchanged reward never reaches
        // the disk.
        if (!isNew || Instance is not { } manager)
            return;
        change(manager._saveData);
        manager._saveData.Save();
    }
}

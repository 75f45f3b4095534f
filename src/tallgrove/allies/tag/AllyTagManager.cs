namespace Tallgrove.Allies;

/// <summary>
/// Lets the player be one of the friends for a while: with its body, its skills and more strength, while its own figure
/// leaves the team. Then the friend rests, also while the game is closed.
/// </summary>
public sealed partial class AllyTagManager : ManagerBase<AllyTagManager>
{
    private const int NOBODY = -1;
    private const float NONE = -1;

    private AllyTagSaveData _saveData = null!;

    /// <summary>Whom the player is now.</summary>
    private int _taggingAllyID = NOBODY;
    private EAllyBoneType _taggingAllyBoneType = EAllyBoneType.Unknown;
    private Action<int>? _onTagPlayer;
    private Action? _onResetPlayerSetup;
    private Action<int, bool>? _onChangeAllyUnit;
    private int _dailyRVLimit;

    public override string LoggerColorHex => "#7568F6";

    /// <summary>The player chose another friend to become, or has turned into one or back.</summary>
    public static event Action? EvtTagAllyStateChanged;

    /// <summary>The player is itself again.</summary>
    public static event Action? EvtTagEnd;

    static AllyTagManager() => Restart.Register(() => (EvtTagAllyStateChanged, EvtTagEnd) = (null, null));

    internal static AllyTagManager? Loaded => IsInited ? Instance : null;

    public static int TagCount => Loaded?._saveData.TagCount ?? 0;

    /// <summary>Also while the time stands still.</summary>
    public static bool IsPlayTagTime => Loaded is { _currTaggingTime: >= 0 };
    public static bool IsPlayCoolTime => Loaded is { _currCoolTime: > 0 };

    public static bool IsTaggingAlly(int allyID) =>
        allyID >= 0 && Loaded is { _currTaggingTime: >= 0 } manager && manager._taggingAllyID == allyID;

    public static bool IsTagReadyAlly(int allyID) => allyID >= 0 && Loaded?._saveData.TagReadyAllyID == allyID;

    public static bool IsTaggingByBoneType(EAllyBoneType boneType) => IsPlayTagTime && Loaded!._taggingAllyBoneType == boneType;

    public static float GetRemainTaggingTime() =>
        Loaded is { _currTaggingTime: >= 0 } manager ? MathF.Max(manager.TagLength - manager._currTaggingTime, 0) : 0;

    public static float GetStat(EStatType statType) => Loaded is { _taggingAllyID: >= 0 } manager ? manager.CalcStat(statType) : 0;

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.ALLY_TAG_SOUL_LINK, EValueUnit.Buff, GetStat(statType));

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData);

    protected override void OnRelease() => ReleaseChapter();

    // ---- the chapter comes and goes

    /// <summary>Whoever was a friend when the chapter was left, or the game closed, is it again.</summary>
    /// <param name="onChangeAllyUnit">Shows or hides the friend's own figure.</param>
    public static void SetupAllyTag(Action<int> onTagPlayer, Action onResetPlayer, Action<int, bool> onChangeAllyUnit)
    {
        if (Instance is not { } manager || StaticsBuilding.Get(BuildingIds.ALLY_TAG) is { Enabled: false })
            return;
        (manager._onTagPlayer, manager._onResetPlayerSetup, manager._onChangeAllyUnit) = (onTagPlayer, onResetPlayer, onChangeAllyUnit);
        manager._dailyRVLimit = RemoteConfig.TAG_RV_DAILY_LIMIT.RemoteConfigToInt();
        manager.CreateViews();
        manager.ResumeTag();
        manager.ResumeCoolTime();
        manager._button.Alive()?.Refresh(manager._saveData.TagReadyAllyID);
    }

    public static void ResetChapterResources() => Loaded?.ReleaseChapter();

    private void ReleaseChapter()
    {
        App.ReleaseCoroutine(ref _coPlayTimer);
        KeepProgress();
        _saveData.ReserveSave();
        ReleaseViews();
        (_onTagPlayer, _onResetPlayerSetup, _onChangeAllyUnit) = (null, null, null);
        _taggingAllyID = NOBODY;
        _taggingAllyBoneType = EAllyBoneType.Unknown;
        _currTaggingTime = NONE;
        _currCoolTime = NONE;
        _coolTimeEndTicks = 0;
    }

    /// <summary>The account's data are wiped.</summary>
    public static void ClearData()
    {
        if (Loaded is { } manager)
        {
            manager._taggingAllyID = NOBODY;
            manager._currTaggingTime = NONE;
            manager._currCoolTime = NONE;
            manager._taggingAllyBoneType = EAllyBoneType.Unknown;
        }
    }

    // ---- what it is worth

    private float CalcStat(EStatType statType)
    {
        if (StaticsAllyTag.GetByAllyID(_taggingAllyID) is not { } def)
            return 0;
        var levels = Math.Max((AllyManagementManager.GetAlly(_taggingAllyID)?.Level ?? 1) - 1, 0);
        return statType switch
        {
            EStatType.Damage => def.AtkDmgBuffValue + def.AtkBuffPerLevel * levels,
            EStatType.Attack_Speed => def.AtkSpdBuffValue + def.AtkSpdBuffPerLevel * levels,
            EStatType.Move_Speed => def.MoveSpdBuffValue,
            EStatType.Range => def.AttackDistance,
            _ => 0,
        };
    }

    /// <summary>The shares that it adds have come or gone.</summary>
    private void TellStats(EPlayerScreenState state)
    {
        PlayerStatManager.NotifyChanged();
        CombatStatToastViewManager.TryShow(state);
        Guard.TellAll(EvtTagAllyStateChanged);
    }
}

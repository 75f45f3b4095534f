/*
 * Keeps the grade of the ally statue, which follows the sum of the allies' levels, and hands out
 * the stat bonus of that grade. OnPreInit restores the saved grade, RefreshData then reads the sum
 * and brings views, events and quest counts in line, and CalStatueGrade takes later sums. A sum
 * that stays within the tier raises the grade at once through RaiseTo. One that reaches a higher
 * tier is only announced, and UpgradeStatueTier does the rise later. SetGrade changes grade,
 * definition and tier together, so the three agree.
 */
namespace Tallgrove.Allies;

/// <summary>The statue of friends grows with their levels. A new tier waits for the player's tap.</summary>
public sealed partial class AllyStatueGradeManager : ManagerBase<AllyStatueGradeManager>
{
    private const int ALLY_STATUE_BUILDING_ID = 11;
    private const int PREVIOUS_CHAPTER_QUEST_ID = 1003;
    private const float SAVE_DELAY = 0.3f;

    private int _allyLevelSum;
    private int _statueTier = 1;
    private int _statueGrade = -1;
    private AllyStatueGradeDef? _currentDef;
    private AllyStatueSaveData _saveData = null!;

    /// <summary>Hears the tier after each look at it.</summary>
    public static event Action<int>? EvtSetNewTier;

    /// <summary>Whether a new tier waits for the player.</summary>
    public static event Action<bool>? EvtReadyForNewTier;

    /// <summary>
    /// A restart drops the subscribers of both events, since static events would otherwise keep
    /// them.
    /// </summary>
    static AllyStatueGradeManager() => Restart.Register(() => (EvtSetNewTier, EvtReadyForNewTier) = (null, null));

    public static int StatueGrade => Instance?._statueGrade ?? -1;
    public static int StatueTier => Instance?._statueTier ?? 1;
    public static int AllyLevelSum => Instance?._allyLevelSum ?? 0;
    public static int NextGradeCeiling => Instance?._currentDef?.NextGradeCeiling ?? 0;

    public static bool CanUpgradeStatueTier() => IsInited && Instance!.IsTierWaiting;

    /// <summary>
    /// Compares the tier held with the tier the sum has earned: tier 1 with a sum that falls in
    /// tier 2 gives true. A sum without a row gives false.
    /// </summary>
    private bool IsTierWaiting => StaticsAllyStatueGrade.GetByAllyLvSum(_allyLevelSum) is { } reached && _statueTier < reached.Tier;

    /// <summary>The chapter stands: the statue shows what the friends have made of it.</summary>
    public static void RefreshData()
    {
        if (Instance is { } manager && IsInited)
            manager.OnRefreshData();
    }

    /// <summary>Some friend has joined or grown. The grade never falls.</summary>
    public static void CalStatueGrade(int allyLevelSum) => Existing?.OnCalStatueGrade(allyLevelSum);

    // ---- what it gives

    public static float GetStat(EStatType statType) =>
        IsInited
        && Instance!._currentDef is { } def
        && StaticsAllyStatueBuff.GetGroup(def.BuffGroupID)?.GetByBuffType(AllyStatueBuffs.BuffOf(statType)) is { } buff
            ? buff.Value
            : 0;

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.BUILDING_NAME11, AllyStatueBuffs.UnitOf(statType), GetStat(statType));

    // ---- life

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        SetGrade(_saveData.Grade);
        return true;
    }

    protected override void OnRelease() => ReleaseViews();

    /// <summary>Whoever comes here before the statue was a quest has it.</summary>
    public static void SkipPrevChapterQuestIfCompleted()
    {
        // The order matters: ForcedActiveBuilding is called only in chapter 2 and while the quest
        // is open, and the quest is completed only if it returns true.
        if (
            Chapter.CurrentChapter == 2
            && !QuestManager.IsCompleted(PREVIOUS_CHAPTER_QUEST_ID)
            && BuildingManager.ForcedActiveBuilding(ALLY_STATUE_BUILDING_ID)
        )
            QuestManager.ForcedComplete(PREVIOUS_CHAPTER_QUEST_ID);
    }

    private void OnRefreshData()
    {
        _allyLevelSum = AllyManagementManager.AllyLevelSum;
        if (StaticsAllyStatueGrade.GetByAllyLvSum(_allyLevelSum) is not { } reached)
            return;
        // With no grade saved, the first one is capped at the star count of tier 1. With 5 stars
        // there, a sum worth grade 8 starts at 5, so a higher tier still has to be claimed by a
        // tap.
        if (_saveData.Grade < 1)
            Keep(Math.Min(reached.Grade, StaticsAllyStatueGrade.GetTotalStarCountInTier(1)));
        else
            SetGrade(_saveData.Grade);
        Guard.TellAll(EvtSetNewTier, _statueTier);
        Guard.TellAll(EvtReadyForNewTier, IsTierWaiting);
        PlayerStatManager.NotifyChanged();
        CreateViews();
        SyncGradeUpEvent();
    }

    private void OnCalStatueGrade(int allyLevelSum)
    {
        // Stored before the checks, so a sum that falls or changes no grade still counts for
        // IsTierWaiting and AllyLevelSum.
        _allyLevelSum = allyLevelSum;
        if (
            _currentDef is not { } current
            || StaticsAllyStatueGrade.GetByAllyLvSum(allyLevelSum) is not { } reached
            || reached.Grade == current.Grade
        )
            return;
        Guard.TellAll(EvtReadyForNewTier, IsTierWaiting);
        if (IsTierWaiting)
            TellTierWaits();
        // While a tier waits, not even the grades left in the current tier are given. From grade 3
        // of 5, a sum worth grade 6 in tier 2 leaves 3 until the tap, which then goes straight to
        // 6.
        if (reached.Grade < current.Grade || IsTierWaiting)
            return;
        RaiseTo(reached);
        // The local current was taken before RaiseTo and still holds the old grade.
        AnalyticsHelper.Ally.SendEvent_AllyStatueUp(current.Grade, _statueGrade, _statueTier, _statueTier, allyLevelSum);
    }

    private void RaiseTo(AllyStatueGradeDef reached)
    {
        // Both readings use the buff group of the new grade, so they cover the same stats. This
        // one has to come before Keep, and the second after NotifyChanged, or no difference would
        // show.
        var before = ReadStats(reached);
        Keep(reached.Grade);
        PlayerStatManager.NotifyChanged();
        ReserveGradeUpView(before, ReadStats(reached));
        SyncGradeUpEvent();
    }

    /// <summary>The player wants the next tier.</summary>
    internal static void UpgradeStatueTier() => Instance?.OnUpgradeStatueTier();

    private void OnUpgradeStatueTier()
    {
        if (!IsTierWaiting || StaticsAllyStatueGrade.GetByAllyLvSum(_allyLevelSum) is not { } reached)
            return;
        var (previousGrade, previousTier) = (_statueGrade, _statueTier);
        RaiseTo(reached);
        AnalyticsHelper.Ally.SendEvent_AllyStatueUp(previousGrade, _statueGrade, previousTier, _statueTier, _allyLevelSum);
        Guard.TellAll(EvtReadyForNewTier, false);
        Guard.TellAll(EvtSetNewTier, _statueTier);
        CelebrateTier();
        AllyManagementManager.NotifyNotificationStateChanged();
    }

    private void Keep(int grade)
    {
        SetGrade(grade);
        _saveData.SetGrade(grade);
        _saveData.ReserveSave(SAVE_DELAY);
    }

    private void SetGrade(int grade)
    {
        _statueGrade = grade;
        _currentDef = grade < 1 ? null : StaticsAllyStatueGrade.GetByGrade(grade);
        _statueTier = _currentDef?.Tier ?? 1;
    }

    /// <summary>Quests count the grades.</summary>
    private void SyncGradeUpEvent()
    {
        // Adds only what the counter lacks: grade 5 with a count of 3 adds two. Once they agree,
        // another call adds nothing, and grade -1 gives a negative number that skips the loop.
        var missing = _statueGrade - EventCollector.GetEventCount(EGlobalEventType.StatueGradeUp);
        for (; missing > 0; missing--)
            EventCollector.AddEventCount(EGlobalEventType.StatueGradeUp);
    }

    private static Dictionary<EStatType, float> ReadStats(AllyStatueGradeDef def)
    {
        var stats = new Dictionary<EStatType, float>();
        foreach (var buff in StaticsAllyStatueBuff.GetGroup(def.BuffGroupID) ?? new AllyStatueBuffGroup(0, []))
            if (AllyStatueBuffs.StatOf(buff.BuffType) is var stat and not EStatType.Unknown)
                stats[stat] = StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)stat);
        return stats;
    }
}

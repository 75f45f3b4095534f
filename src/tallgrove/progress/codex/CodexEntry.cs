/*
 * Works out where one enemy's entry stands, and where the chest track over all entries stands,
 * from table rows, a step and live counters. Neither class stores a count: an entry reads its
 * kills from EventCollector at each access and subtracts what the earlier steps asked for, and
 * CodexProgress does the same with a total handed in as a delegate. What changes in them is the
 * steps and IsNew, which CodexManager sets and copies into the save data.
 */
namespace Tallgrove.Progress;

/// <summary>One kind of enemy in the book. Its steps count how often it was beaten, also before there was a book.</summary>
public sealed class CodexEntry(StaticsCodexGroup group, int step, bool isNew)
{
    private const string THUMBNAIL_PATH = "Thumbnails/EnemyUnits/";
    private const string MISSING_THUMBNAIL = "Galimimus_Rider";

    private readonly EnemyUnitDef? _enemyDef = StaticsEnemyUnit.GetDataByType((EEnemyType)group.UnitID);

    public int UnitID => group.UnitID;
    public ECodexType CodexType => group[0].CodexType;
    /// <summary>
    /// CurStep equals Count once the entry is finished; the group's indexer then gives the last
    /// row, so the properties that read group[CurStep] still work.
    /// </summary>
    public int Group => group[CurStep].Group;
    public int OrderInZone => group[CurStep].OrderInGroup;
    public string Name => (_enemyDef?.NameLocale ?? "Enemy").Locale();
    public string Story => _enemyDef?.StoryLocale.Locale() ?? "";
    public EEnemyRarityType Rarity => _enemyDef?.Rarity ?? EEnemyRarityType.Unknown;
    public int ZoneID => _enemyDef?.ZoneID ?? 0;

    /// <summary>Where it lives. None: it comes and goes.</summary>
    public ZoneDef? Zone => Group < 1 ? null : StageHelper.GetZoneDef(ZoneID);
    public string StageName => (Zone?.NameLocale ?? LocaleKey.CODEX_EVENT_ENEMY_SUB_TITLE).Locale();
    public string Habitat => Zone is { } zone ? $"{LocaleKey.CHAPTER.Locale($"{zone.Chapter}-{zone.Stage}")} {StageName}" : StageName;
    public Sprite? Thumbnail =>
        SimpleResourcePool<Sprite>.GetResource(THUMBNAIL_PATH + (EEnemyType)UnitID)
        ?? SimpleResourcePool<Sprite>.GetResource(THUMBNAIL_PATH + MISSING_THUMBNAIL);
    public float MinDMG => _enemyDef?.MinDamage ?? 0;
    public float MaxDMG => _enemyDef?.MaxDamage ?? 0;
    public float Power => _enemyDef?.CombatPower ?? 0;
    public DropItemInfoGroup? DropItemInfoGroup => _enemyDef?.DropItemGroup;
    public bool ShowDropItemAmount => group[CurStep].ShowDropAmount;

    /// <summary>As many as were taken.</summary>
    public int CurStep { get; private set; } = Math.Clamp(step, 0, group.Count);
    public int MaxStep => group.Count;
    public int CurGoalCount => group[CurStep].GoalCount;
    /// <summary>
    /// With goals of 10 and 20, at step 1 and 25 kills, this is 25 - 10 = 15. The floor of 0 holds
    /// when the saved step is ahead of the counted kills.
    /// </summary>
    public int CurCount => Math.Max(KillCount - group.GetTotalGoalCount_BeforeStep(CurStep), 0);

    /// <summary>As the player reads it: who has all presents has reached the last goal.</summary>
    public int ShownCount => IsComplete ? CurGoalCount : CurCount;
    /// <summary>
    /// The divisor is at least 1, so a goal of 0 cannot divide by zero; 35 of 20 is cut to a full
    /// bar.
    /// </summary>
    public float ShownShare => Math.Clamp((float)ShownCount / Math.Max(CurGoalCount, 1), 0, 1);

    public RewardInfo Reward => group[CurStep].Reward;
    public bool IsComplete => CurStep >= MaxStep;
    /// <summary>
    /// IsComplete has to be asked first: behind the last step the last row is read again, and
    /// enough further kills would otherwise pay its reward once more.
    /// </summary>
    public bool CanClaimReward => !IsComplete && CurCount >= CurGoalCount;

    public bool IsUnlocked => _enemyDef is not null && KillCount > 0;
    public bool IsNew { get; set; } = isNew;

    /// <summary>It wants to be looked at.</summary>
    public bool HasNews => CanClaimReward || IsNew && IsUnlocked;

    private int KillCount => EventCollector.GetEventCountWithParam(EGlobalEventType.Kill_SpecificEnemy, UnitID);

    public void IncreaseStep() => CurStep = Math.Min(CurStep + 1, MaxStep);
}

/// <summary>Every step taken in the book brings the next chest nearer.</summary>
public sealed class CodexProgress(int step, Func<int> getTotalProgressCount)
{
    /// <summary>
    /// Stands in as the goal when no chest is left. CurCount is 0 then, and 0 &gt;= 100 keeps
    /// CanClaimReward false.
    /// </summary>
    private const int NEVER = 100;

    public int CurStep { get; set; } = step;
    public IEnumerable<RewardInfo> RewardInfos => StaticsCodexProgress.GetGroup(CurStep).Select(static def => def.Reward);
    public int CurCount =>
        StaticsCodexProgress.GetGroup(CurStep).Count == 0
            ? 0
            : getTotalProgressCount() - StaticsCodexProgress.GetTotalGoalCount_BeforeStep(CurStep);
    /// <summary>
    /// The rows of one step are the presents of one chest, and the first row's goal speaks for them
    /// all.
    /// </summary>
    public int CurGoalCount => StaticsCodexProgress.GetGroup(CurStep) is [var first, ..] ? first.GoalCount : NEVER;
    public bool CanClaimReward => CurCount >= CurGoalCount;
}

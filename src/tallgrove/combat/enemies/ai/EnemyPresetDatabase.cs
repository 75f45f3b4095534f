/*
 * Turns stored enemy settings into runtime presets and back again. The game enters through
 * EnemyPresetBundles.Get, which loads the database on first use, finds the entry for a type,
 * converts it and caches the resulting bundle. The conversion runs down the tree of records, from
 * entry to preset to state configs, conditions and sub-state params, where a ToRuntime calls those
 * of the records inside it. The FromRuntime methods walk the same tree the other way. The cache
 * and the loaded database are static, so they live until Release drops both together.
 */
namespace Tallgrove.Combat;

/// <summary>What each kind of enemy does: a settings file with an entry for each.</summary>
public sealed class EnemyPresetDatabase
{
    public const string RESOURCE_PATH = "EnemyPresetDatabase";

    [Set]
    private List<EnemyPresetEntry> _entries = [];

    public IReadOnlyList<EnemyPresetEntry> Entries => _entries;

    /// <summary>The file is kept by <see cref="Assets"/>.</summary>
    public static EnemyPresetDatabase? Load()
    {
        var database = Assets.Load<EnemyPresetDatabase>(RESOURCE_PATH);
        // A failed load is only logged, so the caller gets null and has to cope with it.
        if (database is null)
            Log.Error("[EnemyPresetDatabase] Resources/EnemyPresetDatabase에서 SO를 찾을 수 없습니다.");
        return database;
    }

    /// <summary>
    /// The list is searched from the start, so of two entries for one type the first wins. No match
    /// gives null.
    /// </summary>
    public EnemyPresetEntry? FindEntry(EEnemyType type) => _entries.Find(entry => entry.EnemyType == type);

    public bool HasEntry(EEnemyType type) => FindEntry(type) is not null;
}

/// <summary>The same, ready for use. All enemies of a kind share it.</summary>
public static class EnemyPresetBundles
{
    /// <summary>
    /// Null means that nothing has been loaded yet. An empty dictionary means that loading was
    /// tried, whether or not it gave a database.
    /// </summary>
    private static Dictionary<EEnemyType, IEnemyPresetBundle>? _runtimeCache;
    private static EnemyPresetDatabase? s_database;

    /// <summary>
    /// A static constructor runs before any static member is first used, so Release is registered
    /// before the cache can hold anything.
    /// </summary>
    static EnemyPresetBundles() => Restart.Register(Release);

    /// <summary>
    /// The next Get loads the database and converts afresh. Bundles handed out earlier stay with
    /// whoever holds them, so old and new ones can exist side by side.
    /// </summary>
    public static void Release() => (_runtimeCache, s_database) = (null, null);

    public static IEnemyPresetBundle? Get(EEnemyType type)
    {
        // The test is on the cache and not on the database. After a failed load s_database stays
        // null, but the cache is set, so later calls do not load again until Release.
        if (_runtimeCache is null)
            (_runtimeCache, s_database) = ([], EnemyPresetDatabase.Load());
        if (_runtimeCache.TryGetValue(type, out var bundle))
            return bundle;
        // The bundle is stored as it is returned, so an entry is converted, and its bad configs
        // logged, once per type until Release.
        if (s_database?.FindEntry(type) is { } entry)
            return _runtimeCache[type] = entry.ToRuntime();
        // A miss is not cached, so each call for a type without an entry searches again and logs
        // again.
        Log.Error($"[EnemyPresetBundles] {type}에 대한 프리셋이 SO에 존재하지 않습니다.");
        return null;
    }
}

public sealed class EnemyPresetEntry : IPresetRecord
{
    public EEnemyType EnemyType = 0;
    public StatePresetSerializedData PresetData = new();

    /// <summary>What makes no sense is named and left out: then the animal grazes.</summary>
    public IEnemyPresetBundle ToRuntime()
    {
        // This pass only names the bad configs. PresetData.ToRuntime leaves them out by the same
        // IsKnown test, so a change to that test affects both the log and the result.
        var configs = PresetData.StateConfigs;
        foreach (var config in configs)
            if (!config.IsKnown)
                Log.Error(
                    $"[EnemyPresetDatabase] {EnemyType}: SubStateTypeID {config.SubStateTypeID} is no state of {config.MainStateType}"
                );
        return new EnemyPresetBundle([PresetData.ToRuntime()]);
    }
}

public sealed class StatePresetSerializedData : IPresetRecord
{
    public List<StateConfigSerializedData> StateConfigs = [];
    public List<EntryConditionEntry> EntryConditions = [];

    /// <summary>Of several conditions for a main state the first counts.</summary>
    public EnemyStatePreset ToRuntime() =>
        new(
            StateConfigs.Where(config => config.IsKnown).Select(config => config.ToRuntime()),
            EntryConditions
                .DistinctBy(entry => entry.MainStateType)
                .ToDictionary(entry => entry.MainStateType, entry => entry.Condition.ToRuntime())
        );

    /// <summary>For tools that write the file.</summary>
    public static StatePresetSerializedData FromRuntime(EnemyStatePreset preset) =>
        new()
        {
            StateConfigs = [.. preset.StateConfigSet.Values.SelectMany(configs => configs).Select(StateConfigSerializedData.FromRuntime)],
            EntryConditions =
            [
                .. preset.EntryConditionSet.Select(entry => new EntryConditionEntry
                {
                    MainStateType = entry.Key,
                    Condition = EntryConditionSerializedData.FromRuntime(entry.Value),
                }),
            ],
        };
}

public sealed class EntryConditionEntry : IPresetRecord
{
    /// <summary>
    /// Entries whose main state was never set all share the key Unknown, so only the first of them
    /// reaches the runtime dictionary.
    /// </summary>
    public EEnemyMainStateType MainStateType = EEnemyMainStateType.Unknown;
    public EntryConditionSerializedData Condition = new();
}

public sealed class EntryConditionSerializedData : IPresetRecord
{
    public EEnemyEvent EventCondition = EEnemyEvent.None;
    public List<ConditionSerializedData> StateConditions = [];
    public List<ConditionSerializedData> StayConditions = [];

    public MainStateEntryCondition ToRuntime() =>
        new(ConditionSerializedData.ToRuntime(StateConditions), EventCondition, ConditionSerializedData.ToRuntime(StayConditions));

    public static EntryConditionSerializedData FromRuntime(MainStateEntryCondition condition) =>
        new()
        {
            EventCondition = condition.EventCondition,
            StateConditions = ConditionSerializedData.FromRuntime(condition.StateConditions),
            StayConditions = ConditionSerializedData.FromRuntime(condition.StayConditions),
        };
}

public sealed class ConditionSerializedData : IPresetRecord
{
    public EEnemyStateConditionType ConditionType = EEnemyStateConditionType.None;
    public int ConditionValue = 0;

    public EnemyStateConditionData ToRuntime() => new(ConditionType, ConditionValue);

    /// <summary>
    /// Builds a new list in the same order, so the runtime side does not hold the stored list
    /// itself.
    /// </summary>
    internal static List<EnemyStateConditionData> ToRuntime(List<ConditionSerializedData> conditions) =>
        conditions.ConvertAll(condition => condition.ToRuntime());

    public static ConditionSerializedData FromRuntime(EnemyStateConditionData condition) =>
        new() { ConditionType = condition.ConditionType, ConditionValue = condition.ConditionValue };

    /// <summary>
    /// A null list is written as an empty one, so after a round trip the two can no longer be told
    /// apart.
    /// </summary>
    internal static List<ConditionSerializedData> FromRuntime(IReadOnlyList<EnemyStateConditionData>? conditions) =>
        [.. (conditions ?? []).Select(FromRuntime)];
}

public sealed class StateConfigSerializedData : IPresetRecord
{
    /// <summary>
    /// A new config starts as Unknown, which IsKnown rejects, so it is left out at runtime until a
    /// main state is chosen.
    /// </summary>
    public EEnemyMainStateType MainStateType = EEnemyMainStateType.Unknown;
    public int SubStateTypeID = 1;
    public int Priority = 1;
    public int Weight = 100;
    public List<ConditionSerializedData> ConditionDatas = [];
    public SubStateParamsSerializedData SubStateParams = new();

    /// <summary>
    /// The same number means different things under different main states, so it is checked against
    /// the enum that belongs to the main state. Zero and below fail first, even where an enum
    /// defines zero. A new main state needs an arm here, or all its configs are dropped.
    /// </summary>
    internal bool IsKnown =>
        SubStateTypeID > 0
        && MainStateType switch
        {
            EEnemyMainStateType.Peaceful => Enum.IsDefined((EPeacefulSubStateType)SubStateTypeID),
            EEnemyMainStateType.Detect => Enum.IsDefined((EDetectSubStateType)SubStateTypeID),
            EEnemyMainStateType.Combat => Enum.IsDefined((EEnemyCombatSubStateType)SubStateTypeID),
            EEnemyMainStateType.Dead => Enum.IsDefined((EDeadSubStateType)SubStateTypeID),
            _ => false,
        };

    public EnemyStateConfig ToRuntime() =>
        new(
            MainStateType,
            SubStateTypeID,
            Priority,
            Weight,
            ConditionSerializedData.ToRuntime(ConditionDatas),
            SubStateParams.ToRuntime(MainStateType, SubStateTypeID)
        );

    public static StateConfigSerializedData FromRuntime(EnemyStateConfig config) =>
        new()
        {
            MainStateType = config.MainStateType,
            SubStateTypeID = config.SubStateTypeID,
            Priority = config.Priority,
            Weight = config.Weight,
            ConditionDatas = ConditionSerializedData.FromRuntime(config.ConditionDatas),
            SubStateParams = SubStateParamsSerializedData.FromRuntime(config.SubStateParams, config.MainStateType, config.SubStateTypeID),
        };
}

public sealed class SubStateParamsSerializedData : IPresetRecord
{
    /// <summary>
    /// May be null or of the wrong kind for the sub-state until EnsureSpecific has run. Code that
    /// reads it directly must allow for both.
    /// </summary>
    public SubStateSpecificSerializedData? Specific = null;
    public float MoveSpeedScale = 1;
    public float Duration = 0;

    /// <summary>
    /// Gives null both when nothing is set and when the settings are of another kind. A class
    /// derived from T also matches.
    /// </summary>
    public T? GetSpecific<T>()
        where T : SubStateSpecificSerializedData => Specific as T;

    public EnemySubStateParams ToRuntime(EEnemyMainStateType mainState, int subStateTypeID)
    {
        // This may replace Specific in the stored record itself, so converting can change the data
        // it reads. It also guarantees the non-null value used below.
        EnsureSpecific(mainState, subStateTypeID);
        return Specific!.ToRuntime(MoveSpeedScale, Duration);
    }

    public static SubStateParamsSerializedData FromRuntime(EnemySubStateParams? settings, EEnemyMainStateType mainState, int subStateTypeID)
    {
        // Without runtime settings the result keeps the field defaults, a speed scale of 1 and a
        // duration of 0, with a fresh Specific of the right kind.
        var result = new SubStateParamsSerializedData { Specific = CreateSpecific(mainState, subStateTypeID) };
        if (settings is null)
            return result;
        (result.MoveSpeedScale, result.Duration) = (settings.MoveSpeedScale, settings.Duration);
        result.Specific.Read(settings);
        return result;
    }

    /// <summary>Settings of the wrong kind give way to the right one. Blows keep what all of them have.</summary>
    public void EnsureSpecific(EEnemyMainStateType mainState, int subStateTypeID)
    {
        var fitting = CreateSpecific(mainState, subStateTypeID);
        // Compares exact types, so a derived or a base class counts as wrong too. Null never
        // matches and is always replaced.
        if (Specific?.GetType() == fitting.GetType())
            return;
        // Must happen before Specific is overwritten, since the old blow is the source of the
        // copy. If the old settings were no blow, the new one keeps its defaults.
        if (fitting is CombatSubStateSerializedData blow)
            GetSpecific<CombatSubStateSerializedData>()?.CopyCommonTo(blow);
        Specific = fitting;
    }

    /// <summary>
    /// Gives a new object on each call and never null. A blow without an arm of its own gets the
    /// plain combat settings, and pairs that match nothing, such as those of Dead, get the empty
    /// ones. A sub-state with its own settings class needs an arm above the catch-all of its main
    /// state.
    /// </summary>
    public static SubStateSpecificSerializedData CreateSpecific(EEnemyMainStateType mainState, int subStateTypeID) =>
        (mainState, subStateTypeID) switch
        {
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.AreaAttack) => new AreaAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.DashAttack) => new DashAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.RangedAttack) => new RangedAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.BreathAttack) => new BreathAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.TrackedVolumeAttack) => new TrackedVolumeAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.ProgressiveBreathAttack) =>
                new ProgressiveBreathAttackSerializedData(),
            (EEnemyMainStateType.Combat, (int)EEnemyCombatSubStateType.RandomAreaBurstAttack) => new RandomAreaBurstAttackSerializedData(),
            (EEnemyMainStateType.Combat, _) => new CombatSubStateSerializedData(),
            (EEnemyMainStateType.Detect, _) => new DetectSubStateSerializedData(),
            (EEnemyMainStateType.Peaceful, (int)EPeacefulSubStateType.Idle) => new IdleSubStateSerializedData(),
            (EEnemyMainStateType.Peaceful, (int)EPeacefulSubStateType.AreaMove) => new AreaMoveSubStateSerializedData(),
            _ => new EmptySubStateSerializedData(),
        };
}

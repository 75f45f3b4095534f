/*
 * Holds the settings that drive an enemy: which sub-states it may run in a main state, under what
 * conditions, and with what numbers, animations and hits. A preset sorts a flat list of configs by
 * main state, and a bundle carries the presets. A sub-state machine picks a config, and the state
 * it enters then reads that config's parameter object. The parameter classes tidy their input in
 * the constructor, filling in missing names and lists and sorting timed entries, so that readers
 * need not do it again.
 */
namespace Tallgrove.Combat;

/// <param name="ConditionValue">For health: 1 is all of it.</param>
public readonly record struct EnemyStateConditionData(EEnemyStateConditionType ConditionType, int ConditionValue);

/// <summary>What lets an enemy into a main state, and what keeps it there.</summary>
public sealed class MainStateEntryCondition(
    List<EnemyStateConditionData>? stateConditions,
    EEnemyEvent eventCondition,
    List<EnemyStateConditionData>? stayConditions
)
{
    public EEnemyEvent EventCondition { get; } = eventCondition;
    public IReadOnlyList<EnemyStateConditionData>? StateConditions { get; } = stateConditions;
    public IReadOnlyList<EnemyStateConditionData>? StayConditions { get; } = stayConditions;
}

/// <summary>One thing that an enemy may do in a main state. All enemies of a kind share it.</summary>
public sealed class EnemyStateConfig(
    EEnemyMainStateType mainStateType,
    int subStateTypeID,
    int priority,
    int weight,
    List<EnemyStateConditionData>? conditionDatas,
    EnemySubStateParams? subStateParams
)
{
    public EEnemyMainStateType MainStateType { get; } = mainStateType;
    public int SubStateTypeID { get; } = subStateTypeID;

    /// <summary>Names a group. Groups are tried in the order in which the list first names them.</summary>
    public int Priority { get; } = priority;
    /// <summary>
    /// A share, not a percentage: if weights 10 and 30 both pass their conditions, they are drawn
    /// in one and three of four cases. When the candidates' weights add up to less than 1, the draw
    /// is even.
    /// </summary>
    public int Weight { get; } = weight;

    /// <summary>One of them is enough.</summary>
    public IReadOnlyList<EnemyStateConditionData> ConditionDatas { get; } = conditionDatas is { Count: > 0 } ? conditionDatas : [default];
    public EnemySubStateParams? SubStateParams { get; } = subStateParams;

    /// <summary>
    /// Gives 0 both without parameters and for an index past the end, so a missing value looks the
    /// same as a stored 0.
    /// </summary>
    public float GetParam(int index) => SubStateParams?.GetParam(index) ?? 0;
}

/// <summary>All that one kind of enemy does.</summary>
public sealed class EnemyStatePreset
{
    /// <summary>
    /// The order within a list carries meaning: the combat machine plays its list in sequence, and
    /// priority groups are tried as they first appear.
    /// </summary>
    private readonly Dictionary<EEnemyMainStateType, List<EnemyStateConfig>> _stateConfigs = [];
    private readonly Dictionary<EEnemyMainStateType, MainStateEntryCondition> _entryConditions;

    /// <summary>
    /// Keeps the given dictionary itself, so later changes by the caller show through. Entry
    /// conditions are set before the null check, so a preset without configs still has both sets,
    /// the first of them empty.
    /// </summary>
    public EnemyStatePreset(
        IEnumerable<EnemyStateConfig>? stateConfigs,
        Dictionary<EEnemyMainStateType, MainStateEntryCondition>? entryConditions
    )
    {
        _entryConditions = entryConditions ?? [];
        if (stateConfigs is null)
        {
            Log.Error("[EnemyStatePreset] stateConfigs가 null입니다.");
            return;
        }
        foreach (var config in stateConfigs)
            _stateConfigs.AddTo(config.MainStateType, config);
    }

    public IReadOnlyDictionary<EEnemyMainStateType, List<EnemyStateConfig>> StateConfigSet => _stateConfigs;
    public IReadOnlyDictionary<EEnemyMainStateType, MainStateEntryCondition> EntryConditionSet => _entryConditions;
}

public interface IEnemyPresetBundle
{
    IReadOnlyList<EnemyStatePreset>? Presets { get; }
    bool IsValid { get; }
}

public sealed class EnemyPresetBundle : IEnemyPresetBundle
{
    /// <summary>
    /// Null marks the bundle as invalid; an empty list is valid.
    /// </summary>
    private List<EnemyStatePreset>? _presets = [];

    public EnemyPresetBundle() { }

    public EnemyPresetBundle(IEnumerable<EnemyStatePreset>? presets)
    {
        _presets = presets?.ToList();
        if (_presets is null)
            Log.Error("전달 받은 프리셋이 null입니다.");
    }

    public IReadOnlyList<EnemyStatePreset>? Presets => _presets;
    public bool IsValid => _presets is not null;

    /// <summary>
    /// A null preset is logged and left out; once the bundle is invalid, a preset is dropped
    /// without a word.
    /// </summary>
    public void AddPreset(EnemyStatePreset? preset)
    {
        if (preset is null)
            Log.Error("[EnemyPresetBundle] preset가 null입니다.");
        else
            _presets?.Add(preset);
    }

    /// <summary>
    /// Lets go of the list without clearing it, so whoever fetched Presets earlier still holds a
    /// full one. Nothing sets the field again, and the bundle stays invalid.
    /// </summary>
    public void Release() => _presets = null;
}

/// <param name="moveSpeedScale">For chasing and fleeing; a peaceful walk ignores it.</param>
/// <param name="duration">Seconds; of what, the state says.</param>
public class EnemySubStateParams(float moveSpeedScale, float duration)
{
    private readonly List<float> _params = [];

    public float MoveSpeedScale { get; } = moveSpeedScale;
    public float Duration { get; } = duration;
    public int ParamCount => _params.Count;

    public void AddParam(float value) => _params.Add(value);

    public float GetParam(int index) => index >= 0 && index < _params.Count ? _params[index] : 0;
}

public sealed class DetectSubStateParams(float moveSpeedScale, float duration, string? detectAnimName, string? chaseAimAnimName)
    : EnemySubStateParams(moveSpeedScale, duration)
{
    public string DetectAnimName { get; } = detectAnimName ?? "";
    public int DetectAnimHash { get; } = CombatSubStateParams.HashOf(detectAnimName);
    /// <summary>
    /// A missing or empty name hashes to 0, which stands for no animation here.
    /// </summary>
    public bool HasDetectAnim => DetectAnimHash != 0;
    public string ChaseAimAnimName { get; } = chaseAimAnimName ?? "";
    public int ChaseAimAnimHash { get; } = CombatSubStateParams.HashOf(chaseAimAnimName);
}

/// <summary>What all blows have in common.</summary>
public class CombatSubStateParams : EnemySubStateParams
{
    private const float USUAL_HIT_TIME = 0.35f;

    /// <summary>
    /// Has at least one entry, whichever constructor ran; the properties and CalcDamage, which read
    /// entry 0, rely on it.
    /// </summary>
    private readonly HitSpec[] _hits;
    private readonly ParticlePlaySpec[] _particles;
    private readonly SoundPlaySpec[] _sounds;
    private readonly TrackedVolumeSpec[] _trackedVolumes;

    /// <param name="fixedDamage">For a blow without hits, as is <paramref name="percentScale"/>.</param>
    public CombatSubStateParams(
        float moveSpeedScale,
        float duration,
        int fixedDamage,
        float percentScale,
        float cooldownTime,
        IReadOnlyCollection<HitSpec>? hits,
        IEnumerable<ParticlePlaySpec>? particles,
        string? attackAnimName,
        bool disablePatternFacing,
        IEnumerable<SoundPlaySpec>? sounds,
        IEnumerable<TrackedVolumeSpec>? trackedVolumes
    )
        : base(moveSpeedScale, duration)
    {
        CooldownTime = cooldownTime;
        AttackAnimName = string.IsNullOrEmpty(attackAnimName) ? "Attack" : attackAnimName;
        // Hashed from the name after the fallback to "Attack", not from the argument, so that name
        // and hash agree.
        AttackAnimHash = HashOf(AttackAnimName);
        DisablePatternFacing = disablePatternFacing;
        // Sorted by time, so a hit index follows the order of striking and not that of the input:
        // hits given at 0.6 and 0.2 get the indexes 1 and 0. With hits given, fixedDamage and
        // percentScale are ignored; without, they make one hit at 0.35 with no status effect.
        _hits = hits is { Count: > 0 }
            ? [.. hits.OrderBy(hit => hit.NormalizedTime)]
            : [new HitSpec(USUAL_HIT_TIME, fixedDamage, percentScale, EStatusEffectType.None, 0, 0)];
        _particles = [.. (particles ?? []).OrderBy(particle => particle.Track).ThenBy(particle => particle.NormalizedTime)];
        _sounds = [.. (sounds ?? []).OrderBy(sound => sound.Track).ThenBy(sound => sound.Time)];
        _trackedVolumes = [.. (trackedVolumes ?? []).OrderBy(volume => volume.Track).ThenBy(volume => volume.StartNormalizedTime)];
    }

    /// <summary>For the blows that add something of their own.</summary>
    protected CombatSubStateParams(CombatSubStateParams common, bool keepsVolumes = true)
        : base(common.MoveSpeedScale, common.Duration)
    {
        // Name, hash and sorted arrays are taken over without a second default or sort. The arrays
        // are shared with common, so they must not be altered in place.
        CooldownTime = common.CooldownTime;
        AttackAnimName = common.AttackAnimName;
        AttackAnimHash = common.AttackAnimHash;
        DisablePatternFacing = common.DisablePatternFacing;
        _hits = common._hits;
        _particles = common._particles;
        _sounds = common._sounds;
        _trackedVolumes = keepsVolumes ? common._trackedVolumes : [];
    }

    public int FixedDamage => _hits[0].FixedDamage;
    public float PercentScale => _hits[0].PercentScale;
    public float CooldownTime { get; }
    public IReadOnlyList<HitSpec> Hits => _hits;
    public int HitCount => _hits.Length;
    public IReadOnlyList<ParticlePlaySpec> Particles => _particles;
    public IReadOnlyList<SoundPlaySpec> Sounds => _sounds;
    public IReadOnlyList<TrackedVolumeSpec> TrackedVolumes => _trackedVolumes;
    public bool HasTrackedVolumes => _trackedVolumes.Length > 0;
    public string AttackAnimName { get; }
    public int AttackAnimHash { get; }
    public bool DisablePatternFacing { get; }

    public int CalcDamage(int statMin, int statMax, int hitIndex)
    {
        // An index outside the array falls back to the earliest hit: with three hits, -1 and 3
        // both use hit 0.
        var hit = _hits[hitIndex >= 0 && hitIndex < _hits.Length ? hitIndex : 0];
        return CombatDamageSpec.Roll(hit.FixedDamage, hit.PercentScale, statMin, statMax);
    }

    /// <summary>0 for no name.</summary>
    internal static int HashOf(string? name) => string.IsNullOrEmpty(name) ? 0 : Animator.Hash(name);
}

/*
 * Describes the creatures: their figures, their speed by remaining health, and the templates and
 * sounds they use. A stat definition takes its speed group and resistances from other tables in
 * ExcutePostProcessing. The resource table serves two purposes: GetDefByEnemyType finds the
 * template row for a creature, and OnInit gathers the sound rows into one audio instance per
 * sound, which GetAudio then hands out.
 */
namespace Tallgrove.World;

/// <summary>The creatures that bring what stations need.</summary>
public enum EGeneratorEnemyType
{
    Unknown = 0,
    /// <summary>
    /// Numbers within a kind must follow each other without gaps, since the range checks and the
    /// template lookup both count from the first one: Dragonfly_3 is 12 - 10 = 2 steps on. A new
    /// variant also means moving the upper bound in IsDragonfly or IsSpino.
    /// </summary>
    Dragonfly_1 = 10,
    Dragonfly_2 = 11,
    Dragonfly_3 = 12,
    Spino_1 = 20,
    Spino_2 = 21,
    Spino_3 = 22,
}

public static class GeneratorEnemyTypeExtension
{
    /// <summary>It flies, and never fights back.</summary>
    public static bool IsDragonfly(this EGeneratorEnemyType type) =>
        type is >= EGeneratorEnemyType.Dragonfly_1 and <= EGeneratorEnemyType.Dragonfly_3;

    /// <summary>
    /// Unknown is neither a Spino nor a dragonfly, so a false here does not imply the other kind.
    /// </summary>
    public static bool IsSpino(this EGeneratorEnemyType type) => type is >= EGeneratorEnemyType.Spino_1 and <= EGeneratorEnemyType.Spino_3;
}

public sealed class GeneratorQuestEnemyStatDef(GeneratorQuestEnemyStatData rawData) : DefBase<GeneratorQuestEnemyStatData>(rawData)
{
    public EGeneratorEnemyType EnemyTypeEnum { get; } = EnumExtension.Parse<EGeneratorEnemyType>(rawData.enemy_type);
    public EEnemyDifficultyType EnemyDifficultyTypeEnum { get; } = EnumExtension.Parse<EEnemyDifficultyType>(rawData.difficulty_type);
    /// <summary>
    /// DropItemInfos is built from the same column, and a collection quest reads its wanted
    /// currency from here, so drop and demand agree.
    /// </summary>
    public ECurrencyType DropResourceCurrencyTypeEnum => (ECurrencyType)_rawData.drop_resource_type;

    /// <summary>Each piece is worth one.</summary>
    public List<DropItemInfo> DropItemInfos { get; } =
    [
        DropItemInfo.Of(
            ((ECurrencyType)rawData.drop_resource_type).ConvertToAbsorbDropItemType(),
            rawData.drop_resource_amount,
            rawData.drop_resource_amount
        ),
    ];

    public IReadOnlyList<GeneratorQuestEnemyMoveSpeedDef> MoveSpeedGroup { get; private set; } = [];
    public StatusEffectResistDef? ResistDef { get; private set; }

    /// <summary>
    /// The values are passed by position, so their order must match the parameters of GuestFigures.
    /// A new value is built on each read.
    /// </summary>
    public GuestFigures Figures =>
        new(
            _rawData.hp,
            _rawData.radius,
            _rawData.range,
            _rawData.damage_min,
            _rawData.damage_max,
            _rawData.attack_delay,
            _rawData.hp_regen_sec,
            _rawData.hp_regen_ratio,
            _rawData.exp
        );

    /// <summary>
    /// Until this has run the speed group is empty and ResistDef is null. ResistDef may remain null
    /// afterwards, which is not logged.
    /// </summary>
    public override void ExcutePostProcessing()
    {
        MoveSpeedGroup = StaticsGeneratorQuestEnemyMoveSpeed.GetGroup(_rawData.move_speed_group);
        ResistDef = StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);
    }
}

public sealed class StaticsGeneratorQuestEnemyStat
    : StaticsBase<StaticsGeneratorQuestEnemyStat, GeneratorQuestEnemyStatDef, GeneratorQuestEnemyStatData>
{
    protected override GeneratorQuestEnemyStatDef GenerateDef(GeneratorQuestEnemyStatData rawData) => new(rawData);
}

/// <summary>How fast it is while so much of its health is left: more than the lower bound, up to the upper one.</summary>
public sealed class GeneratorQuestEnemyMoveSpeedDef(GeneratorQuestEnemyMoveSpeedData rawData)
    : DefBase<GeneratorQuestEnemyMoveSpeedData>(rawData)
{
    /// <summary>
    /// The table states health bounds in percent, while Holds receives a share from 0 to 1.
    /// </summary>
    private const float PERCENT = 0.01f;

    public int GroupID => _rawData.group_id;
    public float MoveSpeed => _rawData.move_speed;

    /// <summary>Until it has that speed.</summary>
    public float MoveSpeedChangeSec => _rawData.move_speed_change_sec;

    /// <summary>
    /// With sections 0 to 50 and 50 to 100, a ratio of 0.5 falls into the first only and 1 into the
    /// second, so neighbours that share a bound do not overlap. A ratio of 0 is in neither.
    /// </summary>
    public bool Holds(float hpRatio) => hpRatio > _rawData.hp_section_min * PERCENT && hpRatio <= _rawData.hp_section_max * PERCENT;
}

public sealed class StaticsGeneratorQuestEnemyMoveSpeed
    : GroupedStatics<StaticsGeneratorQuestEnemyMoveSpeed, GeneratorQuestEnemyMoveSpeedDef, GeneratorQuestEnemyMoveSpeedData>
{
    protected override GeneratorQuestEnemyMoveSpeedDef GenerateDef(GeneratorQuestEnemyMoveSpeedData rawData) => new(rawData);

    /// <summary>
    /// Rows of a group share place 0, so their position says nothing; choose one through Holds.
    /// </summary>
    protected override (int, int) PlaceOf(GeneratorQuestEnemyMoveSpeedDef def) => (def.GroupID, 0);
}

/// <summary>
/// Spino and dragonfly come in opposite order among the Monster and the Sound keys, so one cannot
/// be computed from the other by adding 100.
/// </summary>
public enum EGeneratorResourceKey
{
    Unknown = 0,
    Monster_Dragonfly = 100,
    Monster_Spino = 101,
    Sound_Damaged_Spino = 200,
    Sound_Damaged_Dragonfly = 201,
    Sound_EnemyDie = 202,
}

/// <summary>The path of a template, or the key of a sound.</summary>
public sealed class GeneratorQuestResourceDef(GeneratorQuestResourceData rawData) : DefBase<GeneratorQuestResourceData>(rawData)
{
    public EGeneratorResourceKey ResourceKeyEnum { get; } = EnumExtension.Parse<EGeneratorResourceKey>(rawData.resource_key);
    public int Index => _rawData.index;
    public string Path => _rawData.prefab_path;
}

public sealed class StaticsGeneratorQuestResource
    : GroupedStatics<StaticsGeneratorQuestResource, GeneratorQuestResourceDef, GeneratorQuestResourceData>
{
    /// <summary>
    /// Doubles as the filter in OnInit: a row whose key is missing here is not treated as a sound.
    /// </summary>
    private static readonly Dictionary<EGeneratorResourceKey, EAudio> s_sounds = new()
    {
        [EGeneratorResourceKey.Sound_Damaged_Spino] = EAudio.Hit_EnemySpino,
        [EGeneratorResourceKey.Sound_Damaged_Dragonfly] = EAudio.Hit_EnemyDragonfly,
        [EGeneratorResourceKey.Sound_EnemyDie] = EAudio.Die_Enemy,
    };

    private readonly Dictionary<EAudio, LiveOpsAudioInst> _audioDict = [];

    /// <summary>
    /// The distance from the kind's first variant is the position in the group: Dragonfly_2 gives
    /// 11 - 10 = 1, the second row, so the rows must be in the order of the variants. Whatever is
    /// not a dragonfly is looked up as a Spino; Unknown gives -20, and a position outside the group
    /// yields null.
    /// </summary>
    public static GeneratorQuestResourceDef? GetDefByEnemyType(EGeneratorEnemyType type) =>
        type.IsDragonfly()
            ? GetGroup((int)EGeneratorResourceKey.Monster_Dragonfly).ElementAtOrDefault(type - EGeneratorEnemyType.Dragonfly_1)
            : GetGroup((int)EGeneratorResourceKey.Monster_Spino).ElementAtOrDefault(type - EGeneratorEnemyType.Spino_1);

    /// <summary>All creatures of a kind share it: a team's bites are not to sound like hail.</summary>
    public static LiveOpsAudioInst? GetAudio(EAudio audio) => Instance._audioDict.GetValueOrDefault(audio);

    /// <summary>
    /// Clearing first keeps a repeated initialisation from adding the same sound keys twice.
    /// Several rows with one resource key end up as several sound keys in a single instance.
    /// </summary>
    protected override bool OnInit()
    {
        _audioDict.Clear();
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (s_sounds.TryGetValue(def.ResourceKeyEnum, out var audio))
                _audioDict.GetOrAdd(audio, static _ => new LiveOpsAudioInst()).AddSoundKey(def.Path);
        return base.OnInit();
    }

    protected override GeneratorQuestResourceDef GenerateDef(GeneratorQuestResourceData rawData) => new(rawData);

    protected override (int, int) PlaceOf(GeneratorQuestResourceDef def) => ((int)def.ResourceKeyEnum, def.Index);
}

/*
 * Turns the raw rows for friends, their skills and their attack damage into defs that point at
 * each other. The skill and damage tables gather their rows in OnInit into group sets, which hold
 * one group per A/B variant. AllyDef then fetches its two sets by group ID in
 * ExcutePostProcessing, so those tables must be filled before that runs; otherwise the def keeps
 * null. Readers go from AllyDef through SkillGroup or AttackDamageGroup to the group of the
 * current variant.
 */
namespace Tallgrove.Allies;

public enum ESkillActiveConditionType { Unknown = -1, Passive = 0, CoolTime = 1, OwnershipEffect = 2 }

public sealed class AllyDef(AllyData rawData) : DefBase<AllyData>(rawData)
{
    /// <summary>
    /// The set is kept rather than the group, so the variant is asked for at each read and not
    /// fixed while loading.
    /// </summary>
    private AllySkillGroupSet? _skillGroupSet;
    private AllyAttackDamageGroupSet? _attackDamageGroupSet;

    public string Name => _rawData.name;
    public string NameLocaleKey => _rawData.name_locale;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string ModelPath => _rawData.model_path;
    public string GachaDirectSetPath => _rawData.gacha_direct_set_path;
    public float MoveSpeed => _rawData.move_speed;
    public float AttackDistance => _rawData.attack_distance;
    /// <summary>
    /// A number without a member in the enum becomes Unknown, so later switches and lookups meet
    /// only named values.
    /// </summary>
    public EAllyRarityType Rarity { get; } = Enum.IsDefined((EAllyRarityType)rawData.rarity) ? (EAllyRarityType)rawData.rarity : EAllyRarityType.Unknown;

    public EAttackParticleType AttackParticleType { get; } =
        Enum.IsDefined((EAttackParticleType)rawData.attack_particle_type) ? (EAttackParticleType)rawData.attack_particle_type : EAttackParticleType.Unknown;

    /// <summary>
    /// Null until post-processing, and it stays null when the row's resist ID is 0 or less.
    /// </summary>
    public StatusEffectResistDef? StatusEffectResistDef { get; private set; }
    public AllySkillGroup? SkillGroup => _skillGroupSet?.Current;
    public AllyAttackDamageGroup? AttackDamageGroup => _attackDamageGroupSet?.Current;

    /// <summary>
    /// Links to other tables are made here and not in the constructor, because the rows they point
    /// to need not exist yet while defs are being generated.
    /// </summary>
    public override void ExcutePostProcessing()
    {
        if (_rawData.status_effect_resist_id > 0)
            StatusEffectResistDef = StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);
        _skillGroupSet = StaticsAllySkill.GetGroupSet(_rawData.skill_group);
        _attackDamageGroupSet = StaticsAllyAttackDamage.GetGroupSet(_rawData.attack_damage_group);
    }
}

public sealed class StaticsAlly : StaticsBase<StaticsAlly, AllyDef, AllyData>
{
    public static AllyDef? GetDef(int id) => Get(id);

    protected override AllyDef GenerateDef(AllyData rawData) => new(rawData);
}

public sealed class AllySkillDef(AllySkillData rawData) : DefBase<AllySkillData>(rawData), IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;

    /// <summary>Rows with the same key are stages of one skill. The one with the highest level reached counts.</summary>
    public int SkillKey => _rawData.skill_key;
    public int SkillID => _rawData.skill_id;
    public int RequireLevel => _rawData.require_level;
    /// <summary>
    /// Cast without a check, so a number outside the enum stays that number and does not turn into
    /// Unknown.
    /// </summary>
    public ESkillActiveConditionType ActiveConditionType => (ESkillActiveConditionType)_rawData.active_condition_type;
    public SkillDef? SkillDef { get; private set; }

    public override void ExcutePostProcessing() => SkillDef = StaticsSkill.GetDef(_rawData.skill_id);
}

public sealed class AllySkillGroup(IEnumerable<AllySkillDef> defs) : IEnumerable<AllySkillDef>
{
    /// <summary>
    /// Sorted by required level, with the ID settling ties so the order does not depend on the
    /// rows. IDs 7 and 3 at level 5 and ID 9 at level 1 come out as 9, 3, 7.
    /// </summary>
    private readonly List<AllySkillDef> _list = [.. defs.OrderBy(static def => def.RequireLevel).ThenBy(static def => def.ID)];

    public int Count => _list.Count;
    /// <summary>
    /// An index outside the list gives null instead of throwing.
    /// </summary>
    public AllySkillDef? this[int index] => index >= 0 && index < _list.Count ? _list[index] : null;
    /// <summary>
    /// Because of the sorting this is the earliest stage of the skill. With stages at levels 1, 5
    /// and 10 it returns the one for level 1, whatever level the friend has.
    /// </summary>
    public AllySkillDef? GetBySkillKey(int skillKey) => _list.Find(def => def.SkillKey == skillKey);

    /// <summary>
    /// Returns the list's own struct enumerator, so a plain foreach over the group allocates
    /// nothing. The two interface versions below box it.
    /// </summary>
    public List<AllySkillDef>.Enumerator GetEnumerator() => _list.GetEnumerator();
    IEnumerator<AllySkillDef> IEnumerable<AllySkillDef>.GetEnumerator() => GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>
/// The lambda tells the base which value of the A/B def selects the variant. Damage uses a
/// different one, so skills and damage can be on different variants.
/// </summary>
public sealed class AllySkillGroupSet(int groupID, Dictionary<int, AllySkillGroup> byVariant)
    : ABGroupSet<AllySkillGroup>(groupID, byVariant, static def => def.AllySkillGroup);

public sealed class StaticsAllySkill : StaticsBase<StaticsAllySkill, AllySkillDef, AllySkillData>
{
    private readonly Dictionary<int, AllySkillGroupSet> _groupSets = [];

    /// <summary>
    /// Null for a group ID no row mentions.
    /// </summary>
    public static AllySkillGroupSet? GetGroupSet(int groupID) => Instance._groupSets.GetValueOrDefault(groupID);
    public static AllySkillGroup? GetGroup(int groupID) => GetGroupSet(groupID)?.Current;

    protected override AllySkillDef GenerateDef(AllySkillData rawData) => new(rawData);
    /// <summary>
    /// Empties the sets before the table is generated again, so groups from an earlier load do not
    /// linger.
    /// </summary>
    protected override void OnGenerateFields() => _groupSets.Clear();

    /// <summary>
    /// Rows are gathered by their Group and AbTestGroup; the first lambda builds a group from its
    /// rows, the second a set from its variants.
    /// </summary>
    protected override bool OnInit() =>
        ABGroupSets.Fill(_groupSets, OnGetAll(DataBase.TYPE_BY.ID), static rows => new AllySkillGroup(rows), static (id, groups) => new AllySkillGroupSet(id, groups));
}

public sealed class AllyAttackDamageDef(AllyAttackDamageData rawData) : DefBase<AllyAttackDamageData>(rawData), IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;
    public int Level => _rawData.level;
    public float AttackDamage => _rawData.attack_damage;
}

/// <summary>A friend's bite at each level. There are as many levels as rows.</summary>
public sealed class AllyAttackDamageGroup(IEnumerable<AllyAttackDamageDef> defs)
{
    /// <summary>
    /// If two rows share a level the first one wins. Without DistinctBy, ToDictionary would throw
    /// on the second.
    /// </summary>
    private readonly Dictionary<int, AllyAttackDamageDef> _byLevel = defs.DistinctBy(static def => def.Level).ToDictionary(static def => def.Level);

    /// <summary>
    /// Counts distinct levels. It equals the highest level only if the rows run from 1 without
    /// gaps, and AllyInst takes it as the maximum level.
    /// </summary>
    public int Count => _byLevel.Count;
    public AllyAttackDamageDef? this[int level] => _byLevel.GetValueOrDefault(level);

    /// <summary>
    /// The result tells a level with a row of 0 damage from a level without a row; damage is 0 in
    /// both cases.
    /// </summary>
    public bool TryGetAttackDamage(int level, out float damage)
    {
        damage = this[level]?.AttackDamage ?? 0;
        return _byLevel.ContainsKey(level);
    }
}

public sealed class AllyAttackDamageGroupSet(int groupID, Dictionary<int, AllyAttackDamageGroup> byVariant)
    : ABGroupSet<AllyAttackDamageGroup>(groupID, byVariant, static def => def.AllyAtkGroup);

public sealed class StaticsAllyAttackDamage : StaticsBase<StaticsAllyAttackDamage, AllyAttackDamageDef, AllyAttackDamageData>
{
    private readonly Dictionary<int, AllyAttackDamageGroupSet> _groupSets = [];

    public static AllyAttackDamageGroupSet? GetGroupSet(int groupID) => Instance._groupSets.GetValueOrDefault(groupID);
    public static AllyAttackDamageGroup? GetGroup(int groupID) => GetGroupSet(groupID)?.Current;

    protected override AllyAttackDamageDef GenerateDef(AllyAttackDamageData rawData) => new(rawData);
    protected override void OnGenerateFields() => _groupSets.Clear();

    protected override bool OnInit() =>
        ABGroupSets.Fill(_groupSets, OnGetAll(DataBase.TYPE_BY.ID), static rows => new AllyAttackDamageGroup(rows), static (id, groups) => new AllyAttackDamageGroupSet(id, groups));
}

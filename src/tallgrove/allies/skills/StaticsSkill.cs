namespace Tallgrove.Allies;

public enum ESkillEffectType
{
    Unknown = -1, Damage = 101, IngameCurrency = 102, Heal = 103, Critical_Damage = 104, Attack_Count = 105, Additional_Damage = 106, Buff_AttackDamage = 201,
    Buff_HP = 202, Buff_AttackSpeed = 203, Buff_MoveSpeed = 204, Buff_Capacity = 205, Buff_AttackSpeed_ByDuration = 301, Buff_Damage_ByDuration = 302,
    Object_Duration = 401, OwnershipEffect_AttackDamage = 501, OwnershipEffect_HP = 502, OwnershipEffect_Capacity = 503,
}

public sealed class SkillEffectInfoDef(SkillEffectInfo rawData) : DefBase<SkillEffectInfo>(rawData), IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;
    public int Order => _rawData.order;
    public int ValueUnitType => _rawData.value_unit_type;
    public float EffectValue => _rawData.effect_value;
    public float Duration => _rawData.duration;
    public ESkillEffectType EffectType { get; } = Enum.IsDefined((ESkillEffectType)rawData.effect_type) ? (ESkillEffectType)rawData.effect_type : ESkillEffectType.Unknown;
}

/// <summary>What one skill does, in its order.</summary>
public sealed class SkillEffectInfoGroup(IEnumerable<SkillEffectInfoDef> defs) : IEnumerable<SkillEffectInfoDef>
{
    private readonly List<SkillEffectInfoDef> _list = [.. defs.OrderBy(static def => def.Order)];

    public int Count => _list.Count;
    public SkillEffectInfoDef? this[int index] => index >= 0 && index < _list.Count ? _list[index] : null;

    public List<SkillEffectInfoDef>.Enumerator GetEnumerator() => _list.GetEnumerator();
    IEnumerator<SkillEffectInfoDef> IEnumerable<SkillEffectInfoDef>.GetEnumerator() => GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class SkillEffectInfoGroupSet(int groupID, Dictionary<int, SkillEffectInfoGroup> byVariant)
    : ABGroupSet<SkillEffectInfoGroup>(groupID, byVariant, static def => def.SkillEffectGroup);

public sealed class StaticsSkillEffectInfo : StaticsBase<StaticsSkillEffectInfo, SkillEffectInfoDef, SkillEffectInfo>
{
    private readonly Dictionary<int, SkillEffectInfoGroupSet> _groupSets = [];

    public static SkillEffectInfoGroupSet? GetGroupSet(int groupID) => Instance._groupSets.GetValueOrDefault(groupID);
    public static SkillEffectInfoGroup? GetGroup(int groupID) => GetGroupSet(groupID)?.Current;

    protected override SkillEffectInfoDef GenerateDef(SkillEffectInfo rawData) => new(rawData);
    protected override void OnGenerateFields() => _groupSets.Clear();

    protected override bool OnInit() =>
        ABGroupSets.Fill(_groupSets, OnGetAll(DataBase.TYPE_BY.ID), static rows => new SkillEffectInfoGroup(rows), static (id, groups) => new SkillEffectInfoGroupSet(id, groups));
}

public sealed class SkillDef(SkillData rawData) : DefBase<SkillData>(rawData)
{
    private SkillEffectInfoGroupSet? _effectInfoGroupSet;

    public SkillEffectInfoGroup? EffectInfoGroup => _effectInfoGroupSet?.Current;

    public override void ExcutePostProcessing() => _effectInfoGroupSet = StaticsSkillEffectInfo.GetGroupSet(_rawData.skill_effect_info_group);
}

public sealed class StaticsSkill : StaticsBase<StaticsSkill, SkillDef, SkillData>
{
    public static SkillDef? GetDef(int id) => Get(id);

    protected override SkillDef GenerateDef(SkillData rawData) => new(rawData);
}

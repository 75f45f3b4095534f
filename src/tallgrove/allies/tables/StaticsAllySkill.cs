/*
 * Turns ally skill rows into sorted groups, each row tying a skill to the level it requires. The
 * constructor checks the two enum columns, and ExcutePostProcessing links the SkillDef from the
 * skill table, which must be filled by then. A group sorts its rows when it is built, and
 * GetBySkillKey relies on that order.
 */
namespace Tallgrove.Allies;

public enum ESkillActiveConditionType
{
    Unknown = -1,
    Passive = 0,
    CoolTime = 1,
    OwnershipEffect = 2,
}

/// <summary>What a colour in a skill's description marks.</summary>
public enum ESkillInfoFontColorType
{
    Unknown = -1,
    Value = 1,
    Skill = 2,
    Level = 3,
    Main = 4,
    OwnershipEffect = 5,
}

public sealed class AllySkillDef : DefBase<AllySkillData>, IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;

    /// <summary>Rows with the same key are stages of one skill. The one with the highest level reached counts.</summary>
    public int SkillKey => _rawData.skill_key;
    public int SkillID => _rawData.skill_id;
    public int RequireLevel => _rawData.require_level;
    public float ConditionValue => _rawData.condition_value;
    public string MainDescLocale => _rawData.main_desc_locale;
    public ESkillActiveConditionType ActiveConditionType { get; } = ESkillActiveConditionType.Unknown;
    public ESkillInfoFontColorType HighlightDescType { get; } = ESkillInfoFontColorType.Unknown;
    public SkillDef? SkillDef { get; private set; }

    public AllySkillDef(AllySkillData rawData)
        : base(rawData)
    {
        // An undefined number such as 3 logs an error and leaves Unknown, while -1 is itself
        // defined and passes silently.
        if (Enum.IsDefined((ESkillActiveConditionType)rawData.active_condition_type))
            ActiveConditionType = (ESkillActiveConditionType)rawData.active_condition_type;
        else
            Log.Error($"[AllySkillDef] active_condition_type({rawData.active_condition_type})이 정의되어 있지 않습니다. ID: {ID}");
        // This enum has a gap: 0 is not defined, so it is logged and stays Unknown.
        if (Enum.IsDefined((ESkillInfoFontColorType)rawData.highlight_desc_type))
            HighlightDescType = (ESkillInfoFontColorType)rawData.highlight_desc_type;
        else
            Log.Error($"[AllySkillDef] highlight_desc_type({rawData.highlight_desc_type})이 정의되어 있지 않습니다. ID: {ID}");
    }

    public override void ExcutePostProcessing() => SkillDef = StaticsSkill.GetDef(SkillID);
}

/// <summary>
/// Sorted by RequireLevel, with the ID as tie-breaker so that rows of equal level have a fixed
/// order.
/// </summary>
public sealed class AllySkillGroup(IEnumerable<AllySkillDef> defs)
    : DefGroup<AllySkillDef>(defs.OrderBy(static def => def.RequireLevel).ThenBy(static def => def.ID))
{
    /// <summary>
    /// Gives the first stage of a skill, the one with the lowest RequireLevel, not the stage an
    /// ally has reached. For stages at 1, 10 and 20 it returns the one at 1; an unknown key gives
    /// null.
    /// </summary>
    public AllySkillDef? GetBySkillKey(int skillKey) => this.FirstOrDefault(def => def.SkillKey == skillKey);
}

public sealed class AllySkillGroupSet(int groupID, Dictionary<int, AllySkillGroup> byVariant)
    : ABGroupSet<AllySkillGroup>(groupID, byVariant, static def => def.AllySkillGroup);

public sealed class StaticsAllySkill
    : StaticsBaseWithVariants<StaticsAllySkill, AllySkillDef, AllySkillData, AllySkillGroup, AllySkillGroupSet>
{
    protected override AllySkillDef GenerateDef(AllySkillData rawData) => new(rawData);

    protected override AllySkillGroup GenerateGroup(IEnumerable<AllySkillDef> defs) => new(defs);

    protected override AllySkillGroupSet GenerateGroupSet(int groupID, Dictionary<int, AllySkillGroup> byVariant) =>
        new(groupID, byVariant);
}

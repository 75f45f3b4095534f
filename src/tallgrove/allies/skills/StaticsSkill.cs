/*
 * Turns raw rows of skills and of their effects into definitions, and finds skills by ESkillType
 * or by number. Effect rows are gathered into groups, and a group set holds the groups of one id
 * by variant. A skill is tied to its set only in ExcutePostProcessing; until that has run it shows
 * no effects. The dictionary by type is emptied in OnGenerateFields and filled in OnInit, and both
 * forms of GetDef read from it.
 */
namespace Tallgrove.Allies;

public sealed class SkillEffectInfoDef(SkillEffectInfo rawData) : DefBase<SkillEffectInfo>(rawData), IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;
    public int Order => _rawData.order;
    public int ValueUnitType => _rawData.value_unit_type;
    public float EffectValue => _rawData.effect_value;
    public float Duration => _rawData.duration;
    /// <summary>
    /// Looked up once at construction, with Unknown as the fallback, while the properties above
    /// read the row on each access.
    /// </summary>
    public ESkillEffectType EffectType { get; } = EnumExtension.Find(rawData.effect_type, ESkillEffectType.Unknown);
}

/// <summary>What one skill does, in its order.</summary>
public sealed class SkillEffectInfoGroup(IEnumerable<SkillEffectInfoDef> defs)
    : DefGroup<SkillEffectInfoDef>(defs.OrderBy(static def => def.Order));

public sealed class SkillEffectInfoGroupSet(int groupID, Dictionary<int, SkillEffectInfoGroup> byVariant)
    : ABGroupSet<SkillEffectInfoGroup>(groupID, byVariant, static def => def.SkillEffectGroup);

public sealed class StaticsSkillEffectInfo
    : StaticsBaseWithVariants<StaticsSkillEffectInfo, SkillEffectInfoDef, SkillEffectInfo, SkillEffectInfoGroup, SkillEffectInfoGroupSet>
{
    protected override SkillEffectInfoDef GenerateDef(SkillEffectInfo rawData) => new(rawData);

    protected override SkillEffectInfoGroup GenerateGroup(IEnumerable<SkillEffectInfoDef> defs) => new(defs);

    protected override SkillEffectInfoGroupSet GenerateGroupSet(int groupID, Dictionary<int, SkillEffectInfoGroup> byVariant) =>
        new(groupID, byVariant);
}

public sealed class SkillDef(SkillData rawData) : DefBase<SkillData>(rawData)
{
    private SkillEffectInfoGroupSet? _effectInfoGroupSet;

    /// <summary>
    /// Comes from the row's id. A skill that ends up as Unknown is left out by OnInit, so GetDef
    /// does not find it.
    /// </summary>
    public ESkillType SkillType { get; } = EnumExtension.Find(rawData.id, ESkillType.Unknown);
    public bool IsBlendAnimPlayer => _rawData.is_blend_anim_player;
    public int SkillAnimType => _rawData.skill_anim_type;
    public int EffectInfoGroupID => _rawData.skill_effect_info_group;
    public string ThumbnailPath => _rawData.thumbnail_path ?? "";
    /// <summary>
    /// Asks the set for its current group on each read instead of keeping the answer; null as long
    /// as no set is tied.
    /// </summary>
    public SkillEffectInfoGroup? EffectInfoGroup => _effectInfoGroupSet?.Current;
    public Sprite? IconThumbnail => ThumbnailPath == "" ? null : SimpleResourcePool<Sprite>.GetResource(ThumbnailPath);
    public string NameLocale => _rawData.name_locale.Locale();
    public string SkillDescLocale => _rawData.main_desc_locale.Locale();

    public override void ExcutePostProcessing() =>
        _effectInfoGroupSet = StaticsSkillEffectInfo.GetGroupSet(_rawData.skill_effect_info_group);
}

public sealed class StaticsSkill : StaticsBase<StaticsSkill, SkillDef, SkillData>
{
    private readonly Dictionary<ESkillType, SkillDef> _dictByType = [];

    /// <summary>
    /// The cast checks nothing: a number without a skill is simply missing from the dictionary and
    /// gives null.
    /// </summary>
    public static SkillDef? GetDef(int id) => GetDef((ESkillType)id);

    public static SkillDef? GetDef(ESkillType type) => Instance._dictByType.GetValueOrDefault(type);

    protected override SkillDef GenerateDef(SkillData rawData) => new(rawData);

    /// <summary>
    /// Has to come before OnInit, which only adds or overwrites: a type missing from the new rows
    /// would otherwise keep its old definition.
    /// </summary>
    protected override void OnGenerateFields() => _dictByType.Clear();

    protected override bool OnInit()
    {
        // If two rows share a type, the later one in this walk wins without an error, because the
        // indexer overwrites.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (def.SkillType != ESkillType.Unknown)
                _dictByType[def.SkillType] = def;
        return true;
    }
}

/// <summary>How descriptions write a value, by the kind of effect.</summary>
public sealed class SkillLocaleTypeDef(SkillLocaleTypeData rawData) : DefBase<SkillLocaleTypeData>(rawData)
{
    /// <summary>As what this stage adds to the one before.</summary>
    public bool IsRelative => _rawData.is_relative;
}

public sealed class StaticsSkillLocaleType : StaticsBase<StaticsSkillLocaleType, SkillLocaleTypeDef, SkillLocaleTypeData>
{
    protected override SkillLocaleTypeDef GenerateDef(SkillLocaleTypeData rawData) => new(rawData);
}

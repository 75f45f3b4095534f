namespace Tallgrove.Progress.Statics;

/// <summary>One grade of the dinosaur: what it opens, how far, and how it is left behind.</summary>
public sealed class GradeDef(GradeData rawData) : DefBase<GradeData>(rawData)
{
    public int Category => _rawData.category;
    public int Level => _rawData.level;

    /// <summary>How many levels each ability may gain while the grade lasts; -1: as many as in the grade before.</summary>
    public int MaxLevelPerAbility => _rawData.max_level_per_ability;

    /// <summary>-1: the last grade.</summary>
    public int CostDataGroupID => _rawData.tier_cost_data_group;
    public int UpStatGroupID => _rawData.tier_up_stat_id;
    public int EquipmentID => _rawData.equipment_id;
    public string DescLocaleKey => _rawData.description_locale;

    /// <summary>The numbers of the abilities that it opens.</summary>
    public string UseAbilityIdsRaw => _rawData.use_ability_ids;

    /// <summary>Those that it no longer asks for once they are at their end.</summary>
    public string ExcludedAbilityRaw => _rawData.excluded_ability;
}

public sealed class GradeCostDef(GradeCostData rawData) : DefBase<GradeCostData>(rawData)
{
    public int GroupID => _rawData.group;
    public int CostType => _rawData.cost_type;
    public int CostValue => _rawData.cost_value;
}

public sealed class GradeUpStatDef(GradeUpStatData rawData) : DefBase<GradeUpStatData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int StatTypeValue => _rawData.stat_type;
    public float Value => _rawData.value;
}

/// <summary>How a grade looks, in the field and in a window.</summary>
public sealed class GradeResourceDef(GradeResourceData rawData) : DefBase<GradeResourceData>(rawData)
{
    public string EquipmentPath => _rawData.equipment_path;
    public string ThumbnailPath => _rawData.thumbnail_path;
}

public sealed class StaticsGrade : StaticsBase<StaticsGrade, GradeDef, GradeData>
{
    protected override GradeDef GenerateDef(GradeData rawData) => new(rawData);
}

public sealed class StaticsGradeCost : StaticsBase<StaticsGradeCost, GradeCostDef, GradeCostData>
{
    protected override GradeCostDef GenerateDef(GradeCostData rawData) => new(rawData);
}

public sealed class StaticsGradeUpStat : StaticsBase<StaticsGradeUpStat, GradeUpStatDef, GradeUpStatData>
{
    protected override GradeUpStatDef GenerateDef(GradeUpStatData rawData) => new(rawData);
}

public sealed class StaticsGradeResource : StaticsBase<StaticsGradeResource, GradeResourceDef, GradeResourceData>
{
    protected override GradeResourceDef GenerateDef(GradeResourceData rawData) => new(rawData);
}

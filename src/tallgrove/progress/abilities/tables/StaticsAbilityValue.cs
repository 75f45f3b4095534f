/*
 * Holds what an ability gives at each level, found by value group and level. It is built like the
 * price table: rows become definitions, an AbilityValueGroup indexes them by level, and an
 * AbilityValueABGroup keeps the test variants of one group number. A missing group or level gives
 * null.
 */
namespace Tallgrove.Progress;

public sealed class AbilityValueDef(AbilityValueData rawData) : DefBase<AbilityValueData>(rawData), IVariantDef
{
    public int GroupId => _rawData.group;
    public int AbTestGroup => _rawData.ab_test_group;
    public int Level => _rawData.level;
    public float Value => _rawData.value;

    int IVariantDef.Group => GroupId;
}

/// <summary>What an ability gives at each level.</summary>
public sealed class AbilityValueGroup
{
    private readonly Dictionary<int, AbilityValueDef> _levels = [];

    public int Count => _levels.Count;

    public AbilityValueGroup(IEnumerable<AbilityValueDef> defs)
    {
        // The first row of a level stays and a later one is only logged, whereas in the price
        // table the later row wins.
        foreach (var def in defs)
            if (!_levels.TryAdd(def.Level, def))
                Log.Error($"group({def.GroupId})에 level({def.Level})값이 동일한 데이터가 존재합니다.");
    }

    public AbilityValueDef? GetData(int level) => _levels.GetValueOrDefault(level);
}

public sealed class AbilityValueABGroup(int groupID, Dictionary<int, AbilityValueGroup> byVariant)
    : ABGroupSet<AbilityValueGroup>(groupID, byVariant, static test => test.AbilityValueGroup);

public sealed class StaticsAbilityValue
    : StaticsBaseWithVariants<StaticsAbilityValue, AbilityValueDef, AbilityValueData, AbilityValueGroup, AbilityValueABGroup>
{
    /// <summary>
    /// Level 0 is looked up like the others, so an ability with a maximum of 10 needs eleven rows,
    /// 0 to 10.
    /// </summary>
    public static AbilityValueDef? GetData(int groupID, int level) => GetGroup(groupID)?.GetData(level);

    protected override AbilityValueDef GenerateDef(AbilityValueData rawData) => new(rawData);

    protected override AbilityValueGroup GenerateGroup(IEnumerable<AbilityValueDef> defs) => new(defs);

    protected override AbilityValueABGroup GenerateGroupSet(int groupID, Dictionary<int, AbilityValueGroup> byVariant) =>
        new(groupID, byVariant);
}

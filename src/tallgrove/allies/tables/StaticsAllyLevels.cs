/*
 * Holds the per-level tables of allies: attack damage, and the experience and price of each
 * upgrade. Rows become defs, a group indexes its defs by level, and a group set keeps the groups
 * of one ID by test variant. Both kinds of group keep the first row of a level and drop later
 * ones. AllyUpgradeGroup also sums the experience when it is built, so asking for a total needs no
 * loop.
 */
namespace Tallgrove.Allies;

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
    /// ToDictionary throws on a repeated key, so DistinctBy first reduces each level to its first
    /// row.
    /// </summary>
    private readonly Dictionary<int, AllyAttackDamageDef> _byLevel = defs.DistinctBy(static def => def.Level)
        .ToDictionary(static def => def.Level);

    public int Count => _byLevel.Count;
    public AllyAttackDamageDef? this[int level] => _byLevel.GetValueOrDefault(level);

    /// <summary>
    /// Returns false and 0 for a level without a row, so a row whose damage really is 0 can be told
    /// apart.
    /// </summary>
    public bool TryGetAttackDamage(int level, out float damage)
    {
        damage = this[level]?.AttackDamage ?? 0;
        return _byLevel.ContainsKey(level);
    }
}

public sealed class AllyAttackDamageGroupSet(int groupID, Dictionary<int, AllyAttackDamageGroup> byVariant)
    : ABGroupSet<AllyAttackDamageGroup>(groupID, byVariant, static def => def.AllyAtkGroup);

public sealed class StaticsAllyAttackDamage
    : StaticsBaseWithVariants<
        StaticsAllyAttackDamage,
        AllyAttackDamageDef,
        AllyAttackDamageData,
        AllyAttackDamageGroup,
        AllyAttackDamageGroupSet
    >
{
    protected override AllyAttackDamageDef GenerateDef(AllyAttackDamageData rawData) => new(rawData);

    protected override AllyAttackDamageGroup GenerateGroup(IEnumerable<AllyAttackDamageDef> defs) => new(defs);

    protected override AllyAttackDamageGroupSet GenerateGroupSet(int groupID, Dictionary<int, AllyAttackDamageGroup> byVariant) =>
        new(groupID, byVariant);
}

public sealed class AllyUpgradeDef : DefBase<AllyUpgradeData>, IVariantDef
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Group => _rawData.group;
    public int Level => _rawData.level;

    /// <summary>From this level to the next.</summary>
    public int Exp => _rawData.exp;
    public int Price => _rawData.price;
    public ECurrencyType PriceType { get; } = ECurrencyType.Unknown;

    public AllyUpgradeDef(AllyUpgradeData rawData)
        : base(rawData)
    {
        // A number outside ECurrencyType leaves Unknown and logs an error, but the def still
        // exists with its level, experience and price.
        if (Enum.IsDefined((ECurrencyType)rawData.price_type))
            PriceType = (ECurrencyType)rawData.price_type;
        else
            Log.Error($"[AllyUpgradeDef] price_type({rawData.price_type})이 ECurrencyType 에 정의되어 있지 않습니다. ID: {ID}");
    }
}

/// <summary>What each level costs.</summary>
public sealed class AllyUpgradeGroup
{
    public const int MAX_LEVEL = 50;

    private readonly Dictionary<int, AllyUpgradeDef> _byLevel = [];
    private readonly Dictionary<int, int> _totalExps = [];

    public int Count => _byLevel.Count;
    public AllyUpgradeDef? this[int level] => _byLevel.GetValueOrDefault(level);

    public AllyUpgradeGroup(IEnumerable<AllyUpgradeDef> defs)
    {
        foreach (var def in defs)
        {
            // A repeated level is skipped before its Exp is added, or the totals would count that
            // step twice.
            if (!_byLevel.TryAdd(def.Level, def))
                continue;
            // Adds this step to the total of each level above it, so rows with different levels
            // may come in any order. With only Exp 10 at level 1 and 20 at level 2, level 2 totals
            // 10 and levels 3 to 50 total 30. A row at level 50 adds to none.
            for (var level = def.Level + 1; level <= MAX_LEVEL; level++)
                _totalExps[level] = _totalExps.GetValueOrDefault(level) + def.Exp;
        }
    }

    /// <summary>From the first level up to this one. The first itself has none.</summary>
    public bool TryGetTotalExp(int level, out int totalExp) => _totalExps.TryGetValue(level, out totalExp);
}

public sealed class AllyUpgradeGroupSet(int groupID, Dictionary<int, AllyUpgradeGroup> byVariant)
    : ABGroupSet<AllyUpgradeGroup>(groupID, byVariant, static def => def.AllyUpgradeGroup);

public sealed class StaticsAllyUpgrade
    : StaticsBaseWithVariants<StaticsAllyUpgrade, AllyUpgradeDef, AllyUpgradeData, AllyUpgradeGroup, AllyUpgradeGroupSet>
{
    protected override AllyUpgradeDef GenerateDef(AllyUpgradeData rawData) => new(rawData);

    protected override AllyUpgradeGroup GenerateGroup(IEnumerable<AllyUpgradeDef> defs) => new(defs);

    protected override AllyUpgradeGroupSet GenerateGroupSet(int groupID, Dictionary<int, AllyUpgradeGroup> byVariant) =>
        new(groupID, byVariant);
}

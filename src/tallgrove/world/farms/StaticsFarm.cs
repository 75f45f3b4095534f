/*
 * Wraps the design rows for farms, their star levels and their upgrade steps in typed definitions,
 * and indexes levels and steps for lookup. In those two tables GenerateDef wraps a row, AddDef
 * files it under a combined key, and OnGenerateFields empties the indexes; it has to come before
 * the rows are added, or it would drop them. The static lookups read the shared Instance.
 * StaticsFarmUpgrade also counts how many steps belong to each star level of a farm.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.World;

/// <summary>
/// These numbers stand in the design rows and in the player's saves, so a member must keep its
/// value. None is a defined member too, so -1 passes Enum.IsDefined.
/// </summary>
public enum EFarmUpgradeType
{
    None = -1,

    /// <summary>Its stars.</summary>
    Level = 0,
    IncreaseValuePerSec = 1,
    MaxValue = 2,
}

/// <summary>A farm has the id of the building in which it is.</summary>
public sealed class FarmDef(FarmData rawData) : DefBase<FarmData>(rawData)
{
    public int BuildingID => _rawData.building_id;
    public ECurrencyType CurrencyType => (ECurrencyType)_rawData.currency_type;
    public string CapacityIconPath => _rawData.capacity_icon_path;
    public string IncomeIconPath => _rawData.income_icon_path;
    public string TierIconPath => _rawData.tier_icon_path;
    public string TrimmingIconPath => _rawData.trimming_icon_path;
}

public sealed class StaticsFarm : StaticsBase<StaticsFarm, FarmDef, FarmData>
{
    protected override FarmDef GenerateDef(FarmData rawData) => new(rawData);
}

/// <summary>What a farm with so many stars has at least, and what the last star costs.</summary>
public sealed class FarmLevelDef(FarmLevelData rawData) : DefBase<FarmLevelData>(rawData)
{
    public int FarmID => _rawData.farm_id;
    public int Level => _rawData.level;
    public float IncreaseValuePerSec => _rawData.increase_value_per_sec;
    public int MaxValue => _rawData.max_value;

    /// <summary>Its harvest beside that of the first star.</summary>
    public int Multiplier => _rawData.multiplier;
    public CostInfo Cost => new((ECurrencyType)_rawData.buy_currency_type, _rawData.cost);

    /// <summary>Below 1: there is none.</summary>
    public CostInfo SubCost => new((ECurrencyType)_rawData.buy_sub_currency_type, _rawData.sub_cost);
}

public sealed class StaticsFarmLevel : StaticsBase<StaticsFarmLevel, FarmLevelDef, FarmLevelData>
{
    /// <summary>
    /// Level numbers repeat from farm to farm, so the key needs both: (3, 2) is the second star of
    /// farm 3.
    /// </summary>
    private readonly Dictionary<(int Farm, int Level), FarmLevelDef> _byFarmAndLevel = [];

    /// <summary>
    /// False for a pair without a row, such as a level above the farm's last one; def is null then.
    /// </summary>
    public static bool TryGet(int farmID, int level, [NotNullWhen(true)] out FarmLevelDef? def) =>
        Instance._byFarmAndLevel.TryGetValue((farmID, level), out def);

    protected override FarmLevelDef GenerateDef(FarmLevelData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byFarmAndLevel.Clear();

    protected override void AddDef(FarmLevelDef def)
    {
        base.AddDef(def);
        // The first row of a pair stays in this index. A later one is logged and left out of it,
        // though base.AddDef has received it by then.
        if (!_byFarmAndLevel.TryAdd((def.FarmID, def.Level), def))
            Log.Error($"Level {def.Level} data is duplicated. (Farm ID : {def.FarmID})");
    }
}

/// <summary>One step of harvest or barn. Its value takes the place of that of the step before.</summary>
public sealed class FarmUpgradeDef : DefBase<FarmUpgradeData>
{
    public int FarmID => _rawData.farm_id;
    /// <summary>
    /// Starts as None and is replaced in the constructor only if the row's number is defined.
    /// </summary>
    public EFarmUpgradeType UpgradeType { get; } = EFarmUpgradeType.None;
    public int Grade => _rawData.grade;

    /// <summary>The stars it asks for.</summary>
    public int AvailbleLevel => _rawData.availble_level;
    public float Value => _rawData.value;
    public CostInfo Cost => new((ECurrencyType)_rawData.buy_currency_type, _rawData.cost);

    public FarmUpgradeDef(FarmUpgradeData rawData)
        : base(rawData)
    {
        // A cast from int to an enum accepts numbers that no member has, so the check has to be
        // explicit. An unknown number is logged and leaves None, which keeps the row out of the
        // lookup by type.
        if (Enum.IsDefined((EFarmUpgradeType)rawData.type))
            UpgradeType = (EFarmUpgradeType)rawData.type;
        else
            Log.Error($"There is no matching Farm Upgrade Type. ID: {rawData.id}, Farm Upgrade Type: {rawData.type}");
    }
}

public sealed class StaticsFarmUpgrade : StaticsBase<StaticsFarmUpgrade, FarmUpgradeDef, FarmUpgradeData>
{
    private readonly Dictionary<(EFarmUpgradeType Type, int Farm, int Grade), FarmUpgradeDef> _byTypeFarmGrade = [];
    /// <summary>
    /// Number of steps by farm and by the stars they ask for. A pair without rows reads as 0
    /// through GetUpgradeCNTByLevel.
    /// </summary>
    private readonly Dictionary<(int Farm, int Level), int> _cntByFarmAndLevel = [];

    public static bool TryGet(int farmID, EFarmUpgradeType type, int grade, [NotNullWhen(true)] out FarmUpgradeDef? def) =>
        Instance._byTypeFarmGrade.TryGetValue((type, farmID, grade), out def);

    /// <summary>How many steps a farm must take with so many stars before it gets the next.</summary>
    public static int GetUpgradeCNTByLevel(int farmID, int level) => Instance._cntByFarmAndLevel.GetValueOrDefault((farmID, level));

    protected override FarmUpgradeDef GenerateDef(FarmUpgradeData rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        _byTypeFarmGrade.Clear();
        _cntByFarmAndLevel.Clear();
    }

    protected override void AddDef(FarmUpgradeDef def)
    {
        base.AddDef(def);
        // Harvest and barn steps share one count. If farm 3 has two harvest steps and one barn
        // step that ask for level 2, the entry (3, 2) goes 1, 2, 3.
        var place = (def.FarmID, def.AvailbleLevel);
        _cntByFarmAndLevel[place] = _cntByFarmAndLevel.GetValueOrDefault(place) + 1;
        // The test for None comes first, so rows without a usable type are neither indexed nor
        // reported as duplicates of each other. Of two rows with the same type, farm and grade,
        // the first stays.
        if (def.UpgradeType != EFarmUpgradeType.None && !_byTypeFarmGrade.TryAdd((def.UpgradeType, def.FarmID, def.Grade), def))
            Log.Error($"Grade {def.Grade} data is duplicated. (Farm ID : {def.FarmID}, Type: {def.UpgradeType})");
    }
}

/*
 * Turns the raw rows of sanctuaries and of their upgrade levels into typed definitions. A buff row
 * only names its upgrade group by ID; ExcutePostProcessing looks that group up in
 * StaticsSanctuaryBuffUpgrade, so the upgrade rows have to be grouped before it runs. From there a
 * level is an index into the group, and GetUpgradeDef takes the same way from a bare group ID.
 */
namespace Tallgrove.World;

public enum ESanctuaryBuffType
{
    Unknown = -1,
    RadiationResist = 1,
    Attack = 2,
    Defense = 3,
    HPRegen = 4,
}

/// <summary>What one sanctuary gives.</summary>
public sealed class SanctuaryBuffDef(SanctuaryBuffData rawData) : DefBase<SanctuaryBuffData>(rawData)
{
    public int BuildingID => _rawData.building_id;
    /// <summary>
    /// Parsed once, when the definition is built; the properties around it read the raw row at each
    /// access.
    /// </summary>
    public ESanctuaryBuffType BuffType { get; } = EnumExtension.Parse<ESanctuaryBuffType>(rawData.buff_type);
    public string NameLocaleKey => _rawData.title_locale;
    public string DescriptionLocaleKey => _rawData.desc_locale;
    public SanctuaryUpgradeBuffGroup? UpgradeGroup { get; private set; }

    /// <summary>
    /// An empty path gives null without asking Assets.
    /// </summary>
    public Sprite? LoadThumbnail() => _rawData.thumbnail_path == "" ? null : Assets.Load<Sprite>(_rawData.thumbnail_path);

    public override void ExcutePostProcessing() => UpgradeGroup = StaticsSanctuaryBuffUpgrade.GetGroup(_rawData.upgrade_group_id);
}

/// <summary>One level: what it gives, and what the next one costs.</summary>
public sealed class SanctuaryBuffUpgradeDef(SanctuaryBuffUpgradeData rawData) : DefBase<SanctuaryBuffUpgradeData>(rawData)
{
    public int GroupID => _rawData.group;

    /// <summary>0.1 is ten per cent.</summary>
    public float BuffValue => _rawData.buff_value;
    public EValueUnit ValueType => (EValueUnit)_rawData.buff_value_type;

    /// <summary>In seconds.</summary>
    public float Duration => _rawData.duration;
    public IReadOnlyList<CostInfo> CostInfos { get; } = ReadCosts(rawData);

    /// <summary>
    /// Columns without an amount or with an unknown currency are left out. Amounts of 100, 0 and 50
    /// give two entries, so a place in the list does not tell the column.
    /// </summary>
    private static List<CostInfo> ReadCosts(SanctuaryBuffUpgradeData row)
    {
        var costs = new List<CostInfo>();
        ReadOnlySpan<(int, int)> prices =
        [
            (row.cost_type_1, row.cost_amount_1),
            (row.cost_type_2, row.cost_amount_2),
            (row.cost_type_3, row.cost_amount_3),
        ];
        foreach (var (type, amount) in prices)
            if (amount > 0 && EnumExtension.TryParse<ECurrencyType>(type, out var currency))
                costs.Add(new CostInfo(currency, amount));
        return costs;
    }
}

/// <summary>The levels of a blessing, from 0 on.</summary>
public sealed class SanctuaryUpgradeBuffGroup(int groupID, IEnumerable<SanctuaryBuffUpgradeDef> defs)
{
    /// <summary>
    /// Nothing is sorted here: the level is the position in which the definitions were handed over.
    /// </summary>
    private readonly List<SanctuaryBuffUpgradeDef> _list = [.. defs];

    public int GroupID => groupID;
    public int Count => _list.Count;
    /// <summary>
    /// A level below 0 or past the last one gives null instead of throwing, so asking for the level
    /// after the last is allowed.
    /// </summary>
    public SanctuaryBuffUpgradeDef? this[int level] => _list.ElementAtOrDefault(level);
}

public sealed class StaticsSanctuaryBuff : StaticsBase<StaticsSanctuaryBuff, SanctuaryBuffDef, SanctuaryBuffData>
{
    protected override SanctuaryBuffDef GenerateDef(SanctuaryBuffData rawData) => new(rawData);
}

public sealed class StaticsSanctuaryBuffUpgrade
    : StaticsBaseWithGroups<StaticsSanctuaryBuffUpgrade, SanctuaryBuffUpgradeDef, SanctuaryBuffUpgradeData, SanctuaryUpgradeBuffGroup>
{
    /// <summary>
    /// Null when the group is missing as well as when the level is.
    /// </summary>
    public static SanctuaryBuffUpgradeDef? GetUpgradeDef(int groupID, int level) => GetGroup(groupID)?[level];

    protected override SanctuaryBuffUpgradeDef GenerateDef(SanctuaryBuffUpgradeData rawData) => new(rawData);

    protected override int GroupOf(SanctuaryBuffUpgradeDef def) => def.GroupID;

    protected override SanctuaryUpgradeBuffGroup GenerateGroup(int groupID, IEnumerable<SanctuaryBuffUpgradeDef> defs) =>
        new(groupID, defs);
}

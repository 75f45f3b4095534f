/*
 * Holds two tables: the upgrade lines by ability type, and the levels of each line with their
 * values and costs. Both clear their lookups in OnGenerateFields and fill them while loading; the
 * static getters read from the shared Instance. The second table keeps one configured group of
 * rows and sorts each line by level, which the search for the next level depends on.
 */
namespace Tallgrove.World;

/// <summary>One line of the helpers' upgrades.</summary>
public sealed class BotAbilityDef(BotAbilityData rawData) : DefBase<BotAbilityData>(rawData)
{
    public EBotAbilityCategory BotAbilityCategory => _rawData.BotAbilityCategory;
    public EBotAbilityType BotAbilityType => _rawData.BotAbilityType;
    public EValueUnit ValueUnit => _rawData.ValueUnit;
    public int MaxLevel => _rawData.max_level;
    public string TitleLocaleKey => _rawData.title_locale;
    public string DescLocaleKey => _rawData.desc_locale;
    public int Order => _rawData.order;
    public string ThumbnailPath => _rawData.thumbnail_path;
}

public sealed class StaticsBotAbility : StaticsBase<StaticsBotAbility, BotAbilityDef, BotAbilityData>
{
    private readonly Dictionary<EBotAbilityType, BotAbilityDef> _byType = [];

    /// <summary>
    /// Null when the table has no line of this type.
    /// </summary>
    public static BotAbilityDef? GetDef(EBotAbilityType type) => Instance._byType.GetValueOrDefault(type);

    protected override BotAbilityDef GenerateDef(BotAbilityData rawData) => new(rawData);

    /// <summary>
    /// Entries left from an earlier load would make AddDef report each type as a duplicate.
    /// </summary>
    protected override void OnGenerateFields() => _byType.Clear();

    /// <summary>
    /// When a type comes twice, the base still receives both rows, but the lookup keeps the first
    /// and logs the second.
    /// </summary>
    protected override void AddDef(BotAbilityDef def)
    {
        base.AddDef(def);
        if (!_byType.TryAdd(def.BotAbilityType, def))
            Log.Error($"중복 능력치: type={def.BotAbilityType}");
    }
}

/// <summary>What an upgrade is worth at one level, and what the step to that level costs.</summary>
public sealed class BotAbilityUpgradeDef(BotAbilityUpgradeData rawData) : DefBase<BotAbilityUpgradeData>(rawData)
{
    public int GroupID => _rawData.group;
    /// <summary>
    /// A plain cast: a number that the enum does not name passes through unchanged.
    /// </summary>
    public EBotAbilityType AbilityType => (EBotAbilityType)_rawData.ability_type;
    public int Level => _rawData.level;
    public float IncreaseValue => _rawData.increase_value;

    /// <summary>Unknown: it does not ask for this one.</summary>
    public ECurrencyType CostType1 { get; } = ToCurrency(rawData.cost_type_1);
    public ECurrencyType CostType2 { get; } = ToCurrency(rawData.cost_type_2);
    public int CostAmount1 => _rawData.cost_amount_1;
    public int CostAmount2 => _rawData.cost_amount_2;

    private static ECurrencyType ToCurrency(int value) => EnumExtension.Find(value, default(ECurrencyType));
}

public sealed class StaticsBotAbilityUpgrade : StaticsBase<StaticsBotAbilityUpgrade, BotAbilityUpgradeDef, BotAbilityUpgradeData>
{
    private const int DEFAULT_SHOP_GROUP_ID = 101;

    /// <summary>The group in force, each line by level.</summary>
    private readonly Dictionary<EBotAbilityType, List<BotAbilityUpgradeDef>> _defs = [];

    /// <summary>
    /// Needs the exact level, and gives null when there is no such row.
    /// </summary>
    public static BotAbilityUpgradeDef? GetCurLevelDef(EBotAbilityType type, int level) => GetDefs(type).Find(def => def.Level == level);

    /// <summary>
    /// Takes the first row above the level, which is the nearest one because the list is sorted.
    /// With levels 1, 2 and 4, asking from 2 gives 4, and asking from 4 gives null.
    /// </summary>
    public static BotAbilityUpgradeDef? GetNextLevelDef(EBotAbilityType type, int level) => GetDefs(type).Find(def => def.Level > level);

    protected override BotAbilityUpgradeDef GenerateDef(BotAbilityUpgradeData rawData) => new(rawData);

    protected override void OnGenerateFields() => _defs.Clear();

    /// <summary>
    /// Rows of other groups are left out without a word, while a group below 1 is logged. An empty
    /// result is logged too, but loading still counts as done.
    /// </summary>
    protected override bool OnInit()
    {
        var group = RemoteConfigCacher.GetInt(RemoteConfig.BS_UPGRADE_GROUP, DEFAULT_SHOP_GROUP_ID);
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (def.GroupID < 1)
                Log.Error($"Invalid group ID: {def.GroupID}");
            else if (def.GroupID == group)
                Add(def);
        // Add lets each level in once per line, so the order after sorting is unambiguous.
        foreach (var defs in _defs.Values)
            defs.Sort(static (a, b) => a.Level.CompareTo(b.Level));
        if (_defs.Count == 0)
            Log.Error($"Missing shop group: {group}");
        return true;
    }

    private void Add(BotAbilityUpgradeDef def)
    {
        if (_defs.TryGetValue(def.AbilityType, out var defs) && defs.Exists(other => other.Level == def.Level))
            Log.Error($"중복 업그레이드: groupId={def.GroupID}, type={def.AbilityType}, level={def.Level}");
        else
            _defs.AddTo(def.AbilityType, def);
    }

    /// <summary>
    /// For a type without rows it logs and returns a new empty list, so both level getters end in
    /// null.
    /// </summary>
    private static List<BotAbilityUpgradeDef> GetDefs(EBotAbilityType type)
    {
        if (Instance._defs.TryGetValue(type, out var defs))
            return defs;
        Log.Error($"type={type}에 해당하는 defs그룹을 찾을 수 없습니다.");
        return [];
    }
}

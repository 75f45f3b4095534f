/*
 * Turns the rows of the ability table into definitions that can be looked up by category and
 * ability. StaticsAbility makes an AbilityDef of a row, files it under its Category and hands the
 * definitions of one category to an AbilityGroup, which sorts them once and does not change
 * afterwards. GetDef then goes through the group's indexer, with the category given or by trying
 * the groups in turn. A lookup that finds nothing gives null.
 */
namespace Tallgrove.Progress;

/// <summary>
/// The numbers are those of the ability_category column and also go out with the upgrade analytics,
/// so changing one moves rows to another category.
/// </summary>
public enum EAbilityCategory
{
    Unknown = -1,
    Normal = 1,
    Special = 2,
    PurpleAmber = 4,
    Mutant = 5,
    Ancient = 6,
}

public sealed class AbilityDef : DefBase<AbilityData>
{
    public EAbilityCategory Category { get; }
    public EAbilityType AbilityType { get; }
    public EValueUnit UnitType { get; }

    /// <summary>Its rows in the tables of prices and values.</summary>
    public int CostGroup => _rawData.ability_cost_group;
    public int ValueGroup => _rawData.ability_value_group;
    public int MaxLevel => _rawData.max_level;

    /// <summary>The player's level from which it can be bought.</summary>
    public int UnlockLevel => _rawData.unlock_level;

    /// <summary>Below this level a video may pay for it.</summary>
    public int UseAdsMaxLevel => _rawData.use_ads_max_level;

    /// <summary>Its stat is listed whether or not it can be bought.</summary>
    public bool AlwaysShow => _rawData.always_show;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string TitleLocale => _rawData.title_locale;
    public string DescriptionLocale => _rawData.description_locale;

    public AbilityDef(AbilityData rawData)
        : base(rawData)
    {
        // The enum columns are checked once, here. A number without a member is logged and becomes
        // Unknown, so the row still loads.
        Category = Read(rawData.ability_category, EAbilityCategory.Unknown, nameof(Category));
        AbilityType = Read(rawData.ability_type, EAbilityType.Unknown, nameof(AbilityType));
        UnitType = Read(rawData.value_unit_type, EValueUnit.Unknown, nameof(UnitType));
    }

    private T Read<T>(int number, T unknown, string column)
        where T : struct, Enum
    {
        // ToObject accepts a number even if no member has it, which is why IsDefined has to
        // follow.
        var member = (T)Enum.ToObject(typeof(T), number);
        if (Enum.IsDefined(member))
            return member;
        Log.Error($"[AbilityDef] {column} is not defined. ID: {ID}");
        return unknown;
    }
}

/// <summary>What one kind of currency buys, in the order of the abilities' numbers.</summary>
public sealed class AbilityGroup(EAbilityCategory category, IEnumerable<AbilityDef> defs) : IEnumerable<AbilityDef>
{
    /// <summary>
    /// An ability may stand only once in a category: the dictionary throws on a second row of the
    /// same type. The sort gives Keys and the enumeration their order.
    /// </summary>
    private readonly OrderedDictionary<EAbilityType, AbilityDef> _defs = new(
        defs.OrderBy(static def => def.AbilityType).Select(static def => KeyValuePair.Create(def.AbilityType, def))
    );

    public EAbilityCategory GroupID => category;
    public IReadOnlyList<EAbilityType> Keys => _defs.Keys;
    public int Count => _defs.Count;
    public AbilityDef? this[EAbilityType type] => _defs.GetValueOrDefault(type);

    public IEnumerator<AbilityDef> GetEnumerator() => _defs.Values.GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsAbility : StaticsBaseWithGroups<StaticsAbility, AbilityDef, AbilityData, EAbilityCategory, AbilityGroup>
{
    public static AbilityDef? GetDef(EAbilityCategory category, EAbilityType type) => GetGroup(category)?[type];

    /// <summary>Of the first category that has it.</summary>
    public static AbilityDef? GetDef(EAbilityType type)
    {
        // If two categories share an ability, the order of GetAllGroups decides which definition
        // is returned.
        var groups = GetAllGroups();
        for (var i = 0; i < groups.Count; i++)
            if (groups[i][type] is { } def)
                return def;
        return null;
    }

    protected override AbilityDef GenerateDef(AbilityData rawData) => new(rawData);

    protected override EAbilityCategory GroupOf(AbilityDef def) => def.Category;

    protected override AbilityGroup GenerateGroup(EAbilityCategory groupID, IEnumerable<AbilityDef> defs) => new(groupID, defs);
}

/*
 * Turns raw ability rows into definitions and indexes them twice, by category with type and by
 * type alone. The base class drives the loading: OnGenerateFields empties both indexes and AddDef
 * fills them one definition at a time.
 */
namespace Tallgrove.Progress;

/// <summary>
/// Both numbers and names are persistent: the current save and the account hold the numbers, the
/// older files the names. Changing either breaks the reading of existing data.
/// </summary>
public enum EAbilityCategory { Unknown = -1, Normal = 1, Special = 2, PurpleAmber = 4, Mutant = 5, Ancient = 6 }

public sealed class AbilityDef(AbilityData rawData) : DefBase<AbilityData>(rawData)
{
    public EAbilityCategory Category => (EAbilityCategory)_rawData.ability_category;
    public EAbilityType AbilityType => (EAbilityType)_rawData.ability_type;
    public EValueUnit UnitType => (EValueUnit)_rawData.value_unit_type;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string TitleLocale => _rawData.title_locale;

    /// <summary>Its stat is listed whether or not it can be bought.</summary>
    public bool AlwaysShow => _rawData.always_show;
}

public sealed class StaticsAbility : StaticsBase<StaticsAbility, AbilityDef, AbilityData>
{
    private readonly Dictionary<(EAbilityCategory, EAbilityType), AbilityDef> _byCategory = [];
    private readonly Dictionary<EAbilityType, AbilityDef> _byType = [];

    public static AbilityDef? GetDef(EAbilityCategory category, EAbilityType type) => Instance._byCategory.GetValueOrDefault((category, type));
    public static AbilityDef? GetDef(EAbilityType type) => Instance._byType.GetValueOrDefault(type);

    protected override AbilityDef GenerateDef(AbilityData rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        _byCategory.Clear();
        _byType.Clear();
    }

    protected override void AddDef(AbilityDef def)
    {
        base.AddDef(def);
        // With duplicate keys the first row wins. In _byType that holds even across categories, so
        // a type should belong to one category.
        _byCategory.TryAdd((def.Category, def.AbilityType), def);
        _byType.TryAdd(def.AbilityType, def);
    }
}

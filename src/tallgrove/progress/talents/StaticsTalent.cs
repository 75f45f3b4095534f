/*
 * Turns the talent sheets into typed definitions. StaticsTalent builds one TalentDef for each
 * board row, and StaticsTalentType builds one TalentTypeDef for each kind, holding its name, icon
 * and description. The two meet through ETalent: a TalentDef's TalentType is looked up with
 * GetByTalentType. Bad numbers and repeated kinds are logged, and loading goes on.
 */
namespace Tallgrove.Progress;

public enum ETalent
{
    Unknown = -1,
    Attack = 10,
    Cargo = 20,
    Hp = 30,
    Exp = 40,
    Currency = 50,
    Defense = 60,
}

public enum ETalentCost
{
    Unknown = -1,
    Meat = 10,
    Amber = 20,
    Gem = 30,
    Claw = 40,
    RV = 10000,
}

public enum ETalentGrade
{
    Unknown = -1,
    Normal = 10,
    Special = 20,
}

public enum ETalentUnit
{
    Unknown = -1,
    Value = 10,
    Percent = 20,
}

/// <summary>One card of the talent board.</summary>
public sealed class TalentDef(TalentData rawData) : DefBase<TalentData>(rawData)
{
    private static readonly LogClassPrinter _logger = new(nameof(TalentDef), "#121463");

    public int Level => _rawData.level;

    /// <summary>Its place within the level.</summary>
    public int Order => _rawData.order;
    public float TalentValue => _rawData.talent_value;
    public int CostValue => _rawData.cost_value;
    public ETalentGrade GradeType { get; } = Read<ETalentGrade>(rawData, rawData.grade, nameof(rawData.grade));
    public ETalent TalentType { get; } = Read<ETalent>(rawData, rawData.talent_type, nameof(rawData.talent_type));
    public ETalentUnit UnitType { get; } = Read<ETalentUnit>(rawData, rawData.talent_unit_type, nameof(rawData.talent_unit_type));
    public ETalentCost CostType { get; } = Read<ETalentCost>(rawData, rawData.cost_type, nameof(rawData.cost_type));

    /// <summary>
    /// Casts the number to the enum and logs one that has no member, but still returns it. A
    /// talent_type of 35 therefore stays 35 in the def, and GetByTalentType later finds nothing for
    /// it.
    /// </summary>
    private static T Read<T>(TalentData row, int number, string column)
        where T : struct, Enum
    {
        var member = (T)Enum.ToObject(typeof(T), number);
        if (!Enum.IsDefined(member))
            _logger.Error(nameof(TalentDef), $"ID({row.id}) | {column}({number})는 유효하지 않은 값입니다.");
        return member;
    }
}

/// <summary>How a kind of talent is called and drawn.</summary>
public sealed class TalentTypeDef(TalentTypeData rawData) : DefBase<TalentTypeData>(rawData)
{
    private readonly ETalent _talentType = EnumExtension.Parse<ETalent>(rawData.talent_type);

    public ETalent TalentType => _talentType;
    public string LocalizedTalentName => _rawData.talent_name_locale.Locale();
    public Sprite? Icon => _rawData.icon_path is "" ? null : Assets.Load<Sprite>(_rawData.icon_path);

    /// <summary>Shares are told in whole hundredths.</summary>
    public string GenerateLocalizedDesc(ETalentUnit unit, float value) =>
        _rawData.description_locale.Locale(unit == ETalentUnit.Percent ? $"{Math.Round(value * 100d)}%" : $"{value}");
}

public sealed class StaticsTalent : StaticsBase<StaticsTalent, TalentDef, TalentData>
{
    public static IReadOnlyList<TalentDef> GetAllInSheetOrder() => GetAll();

    protected override TalentDef GenerateDef(TalentData rawData) => new(rawData);
}

public sealed class StaticsTalentType : StaticsBase<StaticsTalentType, TalentTypeDef, TalentTypeData>
{
    /// <summary>
    /// Index by kind beside the base's own store. AddDef fills it, and GetByTalentType reads it.
    /// </summary>
    private readonly Dictionary<ETalent, TalentTypeDef> _byType = [];

    /// <summary>
    /// Logs and returns null for a kind without a row, so callers must cope with a missing def.
    /// </summary>
    public static TalentTypeDef? GetByTalentType(ETalent talentType)
    {
        if (Instance._byType.TryGetValue(talentType, out var def))
            return def;
        Log.Error($"talentType({talentType})는 유효하지 않은 값입니다.");
        return null;
    }

    protected override TalentTypeDef GenerateDef(TalentTypeData rawData) => new(rawData);

    /// <summary>
    /// AddDef never replaces an entry, so old ones left here would win over newly read rows.
    /// </summary>
    protected override void OnGenerateFields() => _byType.Clear();

    protected override void AddDef(TalentTypeDef def)
    {
        base.AddDef(def);
        // The first row of a kind keeps its place in the index. A later one is logged, though the
        // base has already been given it.
        if (!_byType.TryAdd(def.TalentType, def))
            Log.Error($"ID({def.ID}) | 중복된 talent_type({def.TalentType})값이 있습니다.");
    }
}

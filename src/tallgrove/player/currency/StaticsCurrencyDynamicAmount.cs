/*
 * Picks the amount that fits a player's level and progress from rows of static data. Each row
 * becomes a CurrencyDynamicAmountDef, which checks itself and folds level and percent into one
 * GrowthRate. A CurrencyDynamicAmountGroup keeps the valid rows of one group sorted by that
 * number, and GetNearDef finds the group and lets it search. The result is null when the group is
 * missing or has no valid row.
 */
namespace Tallgrove.Player;

/// <summary>An amount for players up to a certain level and progress.</summary>
public sealed class CurrencyDynamicAmountDef : DefBase<CurrencyDynamicAmountData>
{
    private static readonly LogClassPrinter _log = new(nameof(CurrencyDynamicAmountDef), "627378");

    public int GroupID => _rawData.group;
    public int Level => _rawData.level;
    public int ExpPercent => _rawData.exp_percent;
    public int CurrencyTypeID => _rawData.currency_type;
    public int Amount => _rawData.amount;
    public ECurrencyType CurrencyType { get; } = ECurrencyType.Unknown;

    /// <summary>Its place on the way of a player through all levels; -1 for a row with a mistake.</summary>
    public int GrowthRate { get; } = -1;
    public override bool IsValid => GrowthRate >= 0;

    public CurrencyDynamicAmountDef(CurrencyDynamicAmountData rawData)
        : base(rawData)
    {
        // Returning here leaves GrowthRate at -1, so IsValid is false and the group passes over
        // the row.
        if (!Enum.IsDefined((ECurrencyType)CurrencyTypeID))
        {
            _log.Error(
                nameof(CurrencyDynamicAmountDef),
                $"ID({ID}) : currency_type({CurrencyTypeID})은 {nameof(ECurrencyType)}에 정의되지 않은 값입니다. 시트를 확인해주세요."
            );
            return;
        }
        CurrencyType = (ECurrencyType)CurrencyTypeID;
        // Only a row that passes both checks gets a GrowthRate, so that of a valid row is at least
        // 100, for level 1 at 0 percent.
        if (Level < 1)
            _log.Error(nameof(CurrencyDynamicAmountDef), $"ID({ID}) : level 값이 음수입니다. 시트를 확인해주세요.");
        else if (ExpPercent is < 0 or > 100)
            _log.Error(
                nameof(CurrencyDynamicAmountDef),
                $"ID({ID}) : exp_percent({ExpPercent})값이 유효하지 않습니다 [0, 100] 범위를 지켜주세요."
            );
        else
            GrowthRate = ConvertGrowthRate(Level, ExpPercent);
    }

    /// <summary>
    /// Level 3 at 50 percent gives 350. Level 3 at 100 percent gives 400, the same as level 4 at 0
    /// percent, so one group cannot hold both of these rows.
    /// </summary>
    public static int ConvertGrowthRate(int level, int expPercent) => expPercent + level * 100;
}

/// <summary>One reward that grows with the player.</summary>
public sealed class CurrencyDynamicAmountGroup : IEnumerable<CurrencyDynamicAmountDef>
{
    private static readonly LogClassPrinter _log = new(nameof(CurrencyDynamicAmountGroup), "627378");

    /// <summary>
    /// Keyed by GrowthRate. GetNear relies on the ascending order to stop at the first match.
    /// </summary>
    private readonly SortedList<int, CurrencyDynamicAmountDef> _defs = [];

    public int GroupID { get; }
    public int Count => _defs.Count;

    /// <summary>That of the lowest row.</summary>
    public ECurrencyType CurrencyType => Count == 0 ? ECurrencyType.Unknown : _defs.Values[0].CurrencyType;

    public CurrencyDynamicAmountGroup(int groupID, IEnumerable<CurrencyDynamicAmountDef> defs)
    {
        GroupID = groupID;
        // Of two rows with the same GrowthRate the first is kept and the second only logged.
        // Invalid rows are left out here without another message.
        foreach (var def in defs)
            if (def.IsValid && !_defs.TryAdd(def.GrowthRate, def))
                _log.Error(
                    nameof(CurrencyDynamicAmountGroup),
                    $"ID({def.ID}) : level({def.Level}), exp_percent({def.ExpPercent})값이 중복되는 요소가 같은 그룹 내 존재합니다. 시트를 확인해주세요."
                );
    }

    /// <summary>The first row above the player, or else the last.</summary>
    public CurrencyDynamicAmountDef? GetNear(int level, int expPercent)
    {
        // A row no longer applies once the player reaches its value. With rows at 200 and 300, a
        // player at 199 gets the 200 row, one at 200 gets the 300 row, and one at 350 also gets
        // the 300 row, as the last.
        var target = CurrencyDynamicAmountDef.ConvertGrowthRate(level, expPercent);
        foreach (var (growthRate, def) in _defs)
            if (growthRate > target)
                return def;
        return _defs.Values.LastOrDefault();
    }

    public IEnumerator<CurrencyDynamicAmountDef> GetEnumerator() => _defs.Values.GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsCurrencyDynamicAmount
    : StaticsBaseWithGroups<StaticsCurrencyDynamicAmount, CurrencyDynamicAmountDef, CurrencyDynamicAmountData, CurrencyDynamicAmountGroup>
{
    public static CurrencyDynamicAmountDef? GetNearDef(int groupID, int level, int expPercent) =>
        GetGroup(groupID)?.GetNear(level, expPercent);

    /// <summary>
    /// Needs no level, because the group answers with its lowest row. A missing or empty group
    /// gives Unknown.
    /// </summary>
    public static ECurrencyType GetCurrencyType(int groupID) => GetGroup(groupID)?.CurrencyType ?? ECurrencyType.Unknown;

    protected override CurrencyDynamicAmountDef GenerateDef(CurrencyDynamicAmountData rawData) => new(rawData);

    protected override int GroupOf(CurrencyDynamicAmountDef def) => def.GroupID;

    protected override CurrencyDynamicAmountGroup GenerateGroup(int groupID, IEnumerable<CurrencyDynamicAmountDef> defs) =>
        new(groupID, defs);
}

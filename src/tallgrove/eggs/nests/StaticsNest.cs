/*
 * Turns rows of nest data into NestDef objects and sorts them into NestGroups, where a nest is
 * found by its index. StaticsNest supplies the steps its base needs: how a def is made, which
 * group it belongs to, and how a group is built. A def is complete in two stages: the constructor
 * reads the egg list, and ExcutePostProcessing looks up the zone, so ZoneDef is null until then.
 */
namespace Tallgrove.Eggs;

/// <summary>What one nest lays, one egg after another, over and over.</summary>
public sealed class NestDef : DefBase<NestData>
{
    public int GroupID => _rawData.group_id;
    public int Index => _rawData.index;
    public int ZoneID => _rawData.zone_id;
    /// <summary>
    /// Null when the row had no list. GetEggIDByOrder goes round it: with the ids 5, 7, 9 an order
    /// of 4 gives 4 % 3 = 1, so egg 7, and a negative order counts as 0.
    /// </summary>
    public IReadOnlyList<int>? EggIdOrders { get; }
    public ZoneDef? ZoneDef { get; private set; }

    public NestDef(NestData rawData)
        : base(rawData)
    {
        if (rawData.egg_id_order_list != "")
            EggIdOrders = [.. rawData.egg_id_order_list.Split(',').Select(static id => id.IntValue())];
        else
            Log.Error("알 생성 아이디 목록이 없습니다.");
    }

    public override void ExcutePostProcessing() => ZoneDef = StageHelper.GetZoneDef(ZoneID);

    /// <summary>-1: it lays nothing.</summary>
    public int GetEggIDByOrder(int order) => EggIdOrders is { Count: > 0 } ids ? ids[Math.Max(order, 0) % ids.Count] : -1;
}

/// <summary>The nests that lay at the same time: the usual ones, or those of an event.</summary>
public sealed class NestGroup
{
    private readonly Dictionary<int, NestDef> _byIndex = [];

    public int GroupID { get; }
    public int Count => _byIndex.Count;
    public IEnumerable<KeyValuePair<int, NestDef>> Self => _byIndex;

    public NestGroup(int groupID, IEnumerable<NestDef> defs)
    {
        GroupID = groupID;
        foreach (var def in defs)
            if (!_byIndex.TryAdd(def.Index, def))
                Log.Error($"[NestGroup] group {groupID} has two nests with the index {def.Index}: the first counts");
    }

    /// <summary>
    /// Logs and gives null for an unknown index, so the caller has to check.
    /// </summary>
    public NestDef? this[int nestIndex]
    {
        get
        {
            if (_byIndex.TryGetValue(nestIndex, out var def))
                return def;
            Log.Error($"[NestGroup] group {GroupID} has no nest with the index {nestIndex}");
            return null;
        }
    }
}

public sealed class StaticsNest : StaticsBaseWithGroups<StaticsNest, NestDef, NestData, NestGroup>
{
    protected override NestDef GenerateDef(NestData rawData) => new(rawData);

    protected override int GroupOf(NestDef def) => def.GroupID;

    protected override NestGroup GenerateGroup(int groupID, IEnumerable<NestDef> defs) => new(groupID, defs);
}

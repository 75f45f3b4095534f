namespace Tallgrove.Combat;

/// <summary>All that one enemy leaves behind, in the order in which it flies.</summary>
public sealed class DropItemInfoGroup(int groupID, IEnumerable<DropItemInfo> list)
{
    private List<DropItemInfo>? _list = [.. list];

    public int GroupID => groupID;
    public int Count => _list?.Count ?? 0;
    public DropItemInfo? this[int index] => index >= 0 && index < Count ? _list![index] : null;
    public List<DropItemInfo>? Self => _list;

    public void Release()
    {
        _list?.Clear();
        _list = null;
    }

    internal static void Fill<TDef>(Dictionary<int, DropItemInfoGroup> groups, IEnumerable<TDef> defs, Func<TDef, int> groupOf, Func<TDef, DropItemInfo> infoOf)
    {
        foreach (var group in defs.GroupBy(groupOf))
            groups[group.Key] = new DropItemInfoGroup(group.Key, group.Select(infoOf));
    }

    internal static void ReleaseAll(Dictionary<int, DropItemInfoGroup> groups)
    {
        foreach (var group in groups.Values)
            group.Release();
        groups.Clear();
    }
}

public sealed class EnemyDropItemDef : DefBase<EnemyDropItemData>
{
    public int GroupID => _rawData.group;
    public int AmountS => _rawData.amount_s;
    public int AmountM => _rawData.amount_m;
    public int AmountL => _rawData.amount_l;
    public int AmountXL => _rawData.amount_xl;
    public int AmountXXL => _rawData.amount_xxl;
    public int AmountXXXL => _rawData.amount_xxxl;
    public int TotalItemValue => _rawData.total_item_value;
    public EDropItemType ItemType { get; }
    public DropItemInfo DropItemInfo { get; }

    public EnemyDropItemDef(EnemyDropItemData rawData) : base(rawData)
    {
        ItemType = EnumExtension.TryParse(rawData.item_type, EDropItemType.None, out var type) ? type : EDropItemType.None;
        DropItemInfo = DropItemInfo.Of(ItemType, TotalItemValue, AmountS, AmountM, AmountL, AmountXL, AmountXXL, AmountXXXL);
    }
}

public sealed class StaticsEnemyDropItem : StaticsBase<StaticsEnemyDropItem, EnemyDropItemDef, EnemyDropItemData>
{
    private readonly Dictionary<int, DropItemInfoGroup> _groupDictByGroupID = [];

    public static DropItemInfoGroup? GetGroup(int groupID) => Instance._groupDictByGroupID.GetValueOrDefault(groupID);

    protected override EnemyDropItemDef GenerateDef(EnemyDropItemData rawData) => new(rawData);
    protected override void OnGenerateFields() => _groupDictByGroupID.Clear();

    protected override bool OnInit()
    {
        DropItemInfoGroup.Fill(_groupDictByGroupID, OnGetAll(DataBase.TYPE_BY.ID), static def => def.GroupID, static def => def.DropItemInfo);
        return true;
    }

    protected override void OnRelease() => DropItemInfoGroup.ReleaseAll(_groupDictByGroupID);
}

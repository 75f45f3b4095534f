/*
 * Turns raw drop rows into DropItemInfo objects and files them by group, so that one key fetches
 * everything an enemy leaves behind. StaticsEnemyDropItem makes a def from each row, and GroupOf
 * tells which group it belongs to. GenerateGroup then keeps just the DropItemInfo of each def;
 * EnemyUnitDef picks up the finished group in its post-processing.
 */
namespace Tallgrove.Combat;

/// <summary>All that one enemy leaves behind, in the order in which it flies.</summary>
public sealed class DropItemInfoGroup(int groupID, IEnumerable<DropItemInfo> list)
{
    private readonly List<DropItemInfo> _list = [.. list];

    public int GroupID => groupID;
    public int Count => _list.Count;
    /// <summary>
    /// An index below 0 or past the end gives null instead of throwing, so the first drop of an
    /// empty group can be asked for.
    /// </summary>
    public DropItemInfo? this[int index] => index >= 0 && index < Count ? _list[index] : null;
    /// <summary>
    /// Hands out the inner list itself: a change made through it shows up for everyone who holds
    /// this group.
    /// </summary>
    public List<DropItemInfo> Self => _list;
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

    public EnemyDropItemDef(EnemyDropItemData rawData)
        : base(rawData)
    {
        ItemType = EnumExtension.Parse(rawData.item_type, EDropItemType.None);
        DropItemInfo = DropItemInfo.Of(ItemType, TotalItemValue, AmountS, AmountM, AmountL, AmountXL, AmountXXL, AmountXXXL);
    }
}

public sealed class StaticsEnemyDropItem
    : StaticsBaseWithGroups<StaticsEnemyDropItem, EnemyDropItemDef, EnemyDropItemData, DropItemInfoGroup>
{
    protected override EnemyDropItemDef GenerateDef(EnemyDropItemData rawData) => new(rawData);

    protected override int GroupOf(EnemyDropItemDef def) => def.GroupID;

    protected override DropItemInfoGroup GenerateGroup(int groupID, IEnumerable<EnemyDropItemDef> defs) =>
        new(groupID, defs.Select(static def => def.DropItemInfo));
}

namespace Tallgrove.Commerce;

/// <summary>What a video brings on the way out of the shop; it grows with the player as other amounts do.</summary>
public sealed class ShopCloseRVDef(ShopCloseRVData rawData) : DefBase<ShopCloseRVData>(rawData)
{
    public int GroupID => _rawData.group;

    public CurrencyDynamicAmountDef Reward { get; } =
        new(
            new CurrencyDynamicAmountData
            {
                id = rawData.id,
                group = rawData.group,
                level = rawData.level,
                exp_percent = rawData.exp_percent,
                currency_type = rawData.currency_type,
                amount = rawData.amount,
            }
        );
}

public sealed class StaticsShopCloseRV
    : StaticsBaseWithGroups<StaticsShopCloseRV, ShopCloseRVDef, ShopCloseRVData, CurrencyDynamicAmountGroup>
{
    /// <summary>The first row above the player, or else the last.</summary>
    public static CurrencyDynamicAmountDef? GetNearDef(int group, int level, int expPercent) => GetGroup(group)?.GetNear(level, expPercent);

    protected override ShopCloseRVDef GenerateDef(ShopCloseRVData rawData) => new(rawData);

    protected override int GroupOf(ShopCloseRVDef def) => def.GroupID;

    protected override CurrencyDynamicAmountGroup GenerateGroup(int groupID, IEnumerable<ShopCloseRVDef> defs) =>
        new(groupID, defs.Select(static def => def.Reward));
}

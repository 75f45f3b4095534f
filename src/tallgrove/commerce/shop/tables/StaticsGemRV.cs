namespace Tallgrove.Commerce;

/// <summary>One load of a train of gems.</summary>
public sealed class GemRVDef(GemRVData rawData) : DefBase<GemRVData>(rawData)
{
    /// <summary>The product that is the train.</summary>
    public int ShopProductGroup => _rawData.shop_product_group;

    /// <summary>Which players get it.</summary>
    public int AbGroupId => _rawData.ab_group_id;
    public int Order => _rawData.order;
    public RewardInfo RewardInfo => new((ERewardType)_rawData.reward_type, _rawData.reward_param, (int)_rawData.reward_count);
}

/// <summary>What a train brings to one group of players, load by load.</summary>
public sealed class GemRVSegment(IEnumerable<GemRVDef> defs) : DefGroup<GemRVDef>(defs.OrderBy(static def => def.Order));

public sealed class StaticsGemRV : StaticsBaseWithGroups<StaticsGemRV, GemRVDef, GemRVData, (int Product, int AbGroup), GemRVSegment>
{
    public static GemRVSegment? GetSegment(int groupID, int abGroupId) => GetGroup((groupID, abGroupId));

    protected override GemRVDef GenerateDef(GemRVData rawData) => new(rawData);

    protected override (int Product, int AbGroup) GroupOf(GemRVDef def) => (def.ShopProductGroup, def.AbGroupId);

    protected override GemRVSegment GenerateGroup((int Product, int AbGroup) groupID, IEnumerable<GemRVDef> defs) => new(defs);
}

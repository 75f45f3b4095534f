namespace Tallgrove.Commerce;

/// <summary>The train of gems: each load that is taken on a day brings the next one of its track.</summary>
public static class GemRVHelper
{
    private const int DEFAULT_GROUP_ID = 1;

    public static List<RewardInfo> GetDailyCrystalTrainRewardInfos(int productId)
    {
        var group = RemoteConfigCacher.GetInt(RemoteConfig.GEM_RV_REWARD_GROUP_ID, 0) is var id and not 0 ? id : DEFAULT_GROUP_ID;
        return [.. DataBase.GetValues<GemRVData>().Where(row => row.shop_product_group == productId && row.ab_group_id == group)
            .OrderBy(static row => row.order).Select(static row => new RewardInfo((ERewardType)row.reward_type, row.reward_param, (int)row.reward_count))];
    }

    public static int GetClaims(IShopProduct product) => product.Costs.Sum(static cost => cost.PurchaseCount);

    /// <summary>The shop counts a claim only after it has been handed over.</summary>
    internal static RewardInfo GetNext(int productId) => ShopManager.GetProduct(productId) is { } product && GetClaims(product) is var claims
        && GetDailyCrystalTrainRewardInfos(productId) is var track && claims < track.Count ? track[claims]
        : throw new InvalidOperationException($"[GemRVHelper] No reward found for productGroupID: {productId}");

    internal static void EarnRewardByPurchaseCount(IShopProductItem item, GrantContext grant) =>
        RewardManager.Apply(GetNext(item.ItemId), grant.Location, grant.Location == EEarnLocationType.free ? "store_gem_free" : "StoreGemRV", grant.Receipt, showAllyPopup: true);
}

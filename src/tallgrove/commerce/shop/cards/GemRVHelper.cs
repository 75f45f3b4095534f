namespace Tallgrove.Commerce;

/// <summary>The train of gems: each load that is taken on a day brings the next one of its track.</summary>
public static class GemRVHelper
{
    private const int DEFAULT_GROUP_ID = 1;
    private const string EARN_DETAIL = "gem_train";

    private static int CurrentAbGroupId =>
        RemoteConfigCacher.GetInt(RemoteConfig.GEM_RV_REWARD_GROUP_ID, 0) is var id and not 0 ? id : DEFAULT_GROUP_ID;

    /// <param name="index">From 0. Beyond the end of the train there is nothing.</param>
    public static RewardInfo? GetRewardInfoByIndex(int productGroupID, int index) =>
        StaticsGemRV.GetSegment(productGroupID, CurrentAbGroupId)?[index]?.RewardInfo;

    public static int GetRewardCount(int productGroupID) => StaticsGemRV.GetSegment(productGroupID, CurrentAbGroupId)?.Count ?? 0;

    /// <summary>How many loads have been taken today.</summary>
    public static int GetClaims(IShopProduct product) => product.Costs.Sum(static cost => cost.PurchaseCount);

    /// <summary>The shop counts a claim only after it has been handed over.</summary>
    internal static RewardInfo GetNext(int productGroupID) =>
        ShopManager.GetProduct(productGroupID) is { } product && GetRewardInfoByIndex(productGroupID, GetClaims(product)) is { } reward
            ? reward
            : throw new InvalidOperationException(
                $"[GemRVHelper] No reward found for productGroupID: {productGroupID}, abGroupId: {CurrentAbGroupId}"
            );

    internal static void EarnRewardByPurchaseCount(IShopProductItem item, GrantContext grant) =>
        RewardManager.Apply(GetNext(item.ItemId), grant.Location, EARN_DETAIL, grant.Receipt, showAllyPopup: true);
}

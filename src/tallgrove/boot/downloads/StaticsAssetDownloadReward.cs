/*
 * Gives typed access to the reward rows of downloads: the table wraps a raw row in a def and finds
 * defs by group.
 */
namespace Tallgrove.Boot;

/// <summary>One line of what a download brings besides its content.</summary>
public sealed class AssetDownloadRewardDef(AssetDownloadRewardData rawData) : DefBase<AssetDownloadRewardData>(rawData)
{
    public int Group => _rawData.group;
    public ECurrencyType CurrencyType => _rawData.CurrencyType;
    public int Value => _rawData.value;
}

public sealed class StaticsAssetDownloadReward : StaticsBase<StaticsAssetDownloadReward, AssetDownloadRewardDef, AssetDownloadRewardData>
{
    /// <summary>
    /// Filters lazily over the whole table at each enumeration; an unknown group gives an empty
    /// sequence, not null.
    /// </summary>
    public static IEnumerable<AssetDownloadRewardDef> GetGroup(int groupID) => GetAll().Where(def => def.Group == groupID);

    protected override AssetDownloadRewardDef GenerateDef(AssetDownloadRewardData rawData) => new(rawData);
}

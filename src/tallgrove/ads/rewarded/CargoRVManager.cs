namespace Tallgrove.Ads;

/// <summary>Larger cheeks for a video. No video is shown yet.</summary>
public static class CargoRVManager
{
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

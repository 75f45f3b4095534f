namespace Tallgrove.Ads;

/// <summary>What the player becomes for a video. No video is shown yet.</summary>
public static class RVBuffManager
{
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

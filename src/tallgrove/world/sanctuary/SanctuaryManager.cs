namespace Tallgrove.World;

/// <summary>The blessings of the sanctuary. There are none yet.</summary>
public static class SanctuaryManager
{
    public static bool HasAnyBuffUpgraded() => false;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

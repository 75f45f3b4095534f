namespace Tallgrove.Allies;

/// <summary>Lets the player be one of the friends for a while. Nobody has tried yet.</summary>
public static class AllyTagManager
{
    public static int TagCount => 0;
    public static bool IsPlayTagTime => false;
    public static bool IsTaggingByBoneType(EAllyBoneType boneType) => false;
    public static bool IsTaggingAlly(int allyID) => false;
    public static bool IsTagReadyAlly(int allyID) => false;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

namespace Tallgrove.Progress;

/// <summary>The tree of talents. None is open yet.</summary>
public static class TalentManager
{
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

namespace Tallgrove.Allies;

/// <summary>The statue of friends. It has no grade yet.</summary>
public static class AllyStatueGradeManager
{
    public static void CalStatueGrade(int allyLevelSum) { }
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

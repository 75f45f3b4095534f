namespace Tallgrove.World;

/// <summary>How many of a chapter's generators the player has finished.</summary>
public interface IGeneratorQuestInfo
{
    int BuildingInfosCount { get; }
    int GetBuildingRewardedCount();
}

/// <summary>The quests around generators. There are none yet.</summary>
public static class GeneratorQuestManager
{
    public static IGeneratorQuestInfo? GetQuestInfoFromChapter(int chapter) => null;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}

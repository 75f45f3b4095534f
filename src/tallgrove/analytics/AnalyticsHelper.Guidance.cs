namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static class Quest
    {
        public static void SendEvent_Start(int questId, EGlobalEventType completionType, int completionParam, int zoneId) { }
        public static void SendEvent_Complete(string opId, int questId, EGlobalEventType completionType, int completionParam, ERewardType rewardType, int rewardId, int rewardAmount) { }
    }

    /// <summary>With the player's level, experience and days.</summary>
    public static class QuestMeaningful
    {
        public static void SendQuestStartStat(int questId) { }
        public static void SendQuestClearStat(int questId) { }
    }

    /// <summary>Each step once.</summary>
    public static class Tutorial
    {
        public static void SendEvent_Start(int stepNo, string detail) { }
        public static void SendEvent_Complete(int stepNo, string detail) { }
    }
}

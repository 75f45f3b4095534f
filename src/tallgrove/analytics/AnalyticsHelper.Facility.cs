namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What buildings of the field are used for.</summary>
    public static class Facility
    {
        public static void SendEvent_SanctuaryUpgrade(string opId, int buildingId, int buffId, int previousLevel, int level, int gain, int costTypeCount) { }
        public static void SendEvent_BotGet(string opId, string botType, long previousCount, long count, string source, string sourceDetail, int costTypeCount) { }
        public static void SendEvent_BotUpgrade(string opId, string botType, string ability, int previousLevel, int level, int upgradeCount, int costTypeCount) { }
    }

    /// <summary>Helpers who are only lent.</summary>
    public static class BotTrial
    {
        public static void SendEvent_BotTrialStart(int chapterId, int rvId, string? adOpId, int cargoCount, int hunterCount, int seconds, int remainingCount) { }
        public static void AddDelivered(int chapterId, bool isCargoBot, long amount) { }
        public static void SendEvent_BotTrialEnd(int chapterId, int undeliveredAmount) { }
    }
}

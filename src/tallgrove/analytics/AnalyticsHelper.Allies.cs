namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Who joins, grows and comes along.</summary>
    public static partial class Ally
    {
        public static void SendEvent_AllyGet(string opId, int allyId, EAllyRarityType rarity, int level, string source, string detail, string? hatchId) { }
        public static void SendEvent_AllyLvUp(string opId, int allyId, EAllyRarityType rarity, int previousLevel, int level, int gain, int costTypeCount, float combatPower) { }
        public static void SendEvent_AllySlotUnlock(string opId, int slotOrder, string unlockType, int costTypeCount) { }
        public static void SendEvent_AllyTag(int allyId, string method, int tagCount) { }
        public static void SendEvent_AllyStatueUp(int previousGrade, int grade, int previousTier, int tier, int allyLevelSum) { }
    }

    public static partial class AllyMeaningful
    {
        public static void SendAllyUnlockedSpecificGradeEvent(int eggId, EAllyRarityType rarity, EEarnLocationType earnLocation, string? earnDetail) { }
    }

    /// <summary>Tells who has changed beds.</summary>
    public static class Formation
    {
        public sealed record Snapshot;

        public static Snapshot? Capture() => null;
        public static void SendChanges(Snapshot? previous, string opId) { }
    }
}

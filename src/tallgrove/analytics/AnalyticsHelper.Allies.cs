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
        public static void SendAllyDispatchUnlock(string target) { }
        public static void SendAllyDispatchStart(string target, long regionId, long teamPower, long recommendedPower, long dispatchTime, IReadOnlyList<int> allyIds, long dailyLimit,
            long activeExpeditions) { }
        public static void SendAllyDispatchComplete(string target, long regionId, long teamPower, long recommendedPower, long dispatchTime, IReadOnlyList<int> allyIds, long dailyLimit,
            long activeExpeditions, bool gemTimeskip, long adTimeskip) { }
    }

    /// <summary>The journeys of friends, one by one.</summary>
    public static class Dispatch
    {
        /// <param name="team">Who goes; without a level when nobody knows it.</param>
        public static void SendEvent_DispatchStart(string dispatchId, int regionId, int slotNo, float teamPower, float recommendedPower, int seconds,
            IReadOnlyList<(int AllyId, int? Level)> team) { }

        /// <param name="returnSeconds">How long they were away; none when nobody knows.</param>
        public static void SendEvent_DispatchClaim(string opId, string dispatchId, int regionId, int slotNo, float teamPower, float recommendedPower, int seconds, string returnMethod,
            int rvSkipSeconds, string claimId, int rowIndex, int rowCount, ERewardType rewardType, int rewardId, long rewardAmount, int costTypeCount, long? returnSeconds) { }

        /// <summary>They are back before their time: the claim may come much later.</summary>
        public static void MarkInstantComplete(int regionKey, DateTime startUtc) { }

        public static bool TryConsumeInstantComplete(int regionKey, DateTime startUtc, out DateTime completedUtc)
        {
            completedUtc = default;
            return false;
        }
    }

    /// <summary>Tells who has changed beds.</summary>
    public static class Formation
    {
        public sealed record Snapshot;

        public static Snapshot? Capture() => null;
        public static void SendChanges(Snapshot? previous, string opId) { }
    }
}

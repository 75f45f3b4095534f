/*
 * Reports upgrades of farms, sanctuaries and bots, and follows trials in which bots are lent. The
 * upgrade events are sent at once from what the caller passes and keep nothing. A trial is kept in
 * the save data under keys made of its chapter: the start stores the ad's id and clears old sums,
 * AddDelivered adds to them, and the end takes them out and reports them. The calls for a chapter
 * must come in that order for the end to have its amounts.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What buildings of the field are used for.</summary>
    public static class Facility
    {
        /// <param name="farmUpgType">"Lv" for its stars, "Income" or "Capacity".</param>
        public static void SendEvent_FarmUpgrade(
            string opId,
            int farmId,
            string farmUpgType,
            int previousLevel,
            int level,
            int costTypeCount
        ) =>
            Verbose("FarmUpgrade")
                .Add("OpId", opId)
                .Add("FarmId", farmId)
                .Add("FarmUpgType", farmUpgType)
                .Add("FarmUpgPrevLv", previousLevel)
                .Add("FarmUpgLv", level)
                .Add("UpgCnt", level - previousLevel)
                .Add("CostTypeCnt", costTypeCount)
                .Send();

        /// <summary>
        /// UpgCnt comes from the caller's gain and is not worked out from the two levels, as it is
        /// for a farm, where 3 to 5 gives 2.
        /// </summary>
        public static void SendEvent_SanctuaryUpgrade(
            string opId,
            int buildingId,
            int buffId,
            int previousLevel,
            int level,
            int gain,
            int costTypeCount
        ) =>
            Verbose("SanctuaryUpgrade")
                .Add("OpId", opId)
                .Add("BuildingId", buildingId)
                .Add("BuffId", buffId)
                .Add("BuffPrevLv", previousLevel)
                .Add("BuffLv", level)
                .Add("UpgCnt", gain)
                .Add("CostTypeCnt", costTypeCount)
                .Send();

        /// <summary>
        /// Both counts are the caller's, before and after; the number gained is not sent as a value
        /// of its own.
        /// </summary>
        public static void SendEvent_BotGet(
            string opId,
            string botType,
            long previousCount,
            long count,
            string source,
            string sourceDetail,
            int costTypeCount
        ) =>
            Verbose("BotGet")
                .Add("OpId", opId)
                .Add("BotType", botType)
                .Add("BotPrevCnt", previousCount)
                .Add("BotCnt", count)
                .Add("Src", source)
                .Add("SrcDetail", sourceDetail)
                .Add("CostTypeCnt", costTypeCount)
                .Send();

        /// <summary>
        /// As with the sanctuary, UpgCnt is passed in, so the caller must keep it in step with the
        /// two levels.
        /// </summary>
        public static void SendEvent_BotUpgrade(
            string opId,
            string botType,
            string ability,
            int previousLevel,
            int level,
            int upgradeCount,
            int costTypeCount
        ) =>
            Verbose("BotUpgrade")
                .Add("OpId", opId)
                .Add("BotType", botType)
                .Add("BotAb", ability)
                .Add("BotAbPrevLv", previousLevel)
                .Add("BotAbLv", level)
                .Add("UpgCnt", upgradeCount)
                .Add("CostTypeCnt", costTypeCount)
                .Send();
    }

    /// <summary>Helpers who are only lent. What they carry home is added up, also over a restart.</summary>
    public static class BotTrial
    {
        public const string SHOW_SRC_QUICK = "quick";
        public const string SHOW_SRC_END_OFFER = "end_offer";

        /// <summary>
        /// These three are the ends of saved keys. Changing one loses what a running trial has
        /// stored under the old key.
        /// </summary>
        private const string RV = "rv";
        private const string CARGO = "cargo";
        private const string HUNTER = "hunter";

        /// <summary>
        /// Read anew at each use and null while no save data is loaded. Recording is then skipped,
        /// but the events are still sent.
        /// </summary>
        private static AnalyticsHelperSaveData? History => AnalyticsHelperSaveData.Loaded;

        /// <param name="showSource"><see cref="SHOW_SRC_END_OFFER"/> when it follows another trial.</param>
        public static void SendEvent_BotTrialShow(string showSource, int chapterId, int rvId, int remainingCount, int limit) =>
            Verbose("BotTrialShow")
                .Add("ShowSrc", showSource)
                .Add("ChapId", chapterId)
                .Add("RvId", rvId)
                .Add("TrialRemainCnt", remainingCount)
                .Add("TrialLimitCnt", limit)
                .Send();

        public static void SendEvent_BotTrialStart(
            int chapterId,
            int rvId,
            string? adOpId,
            int cargoCount,
            int hunterCount,
            int seconds,
            int remainingCount
        )
        {
            // Doubles as the sign that a trial has begun: the end reports delivered amounts only
            // if it finds this value.
            History?.SetValue(ToKey(chapterId, RV), rvId);
            // Sums left by an earlier trial in this chapter must go, or the new deliveries would
            // be added on top of them.
            History?.RemoveValue(ToKey(chapterId, CARGO));
            History?.RemoveValue(ToKey(chapterId, HUNTER));
            Verbose("BotTrialStart")
                .Add("ChapId", chapterId)
                .Add("RvId", rvId)
                .Add("OpId", adOpId)
                .Add("CargoBotCnt", cargoCount)
                .Add("HunterBotCnt", hunterCount)
                .Add("TrialSec", seconds)
                .Add("TrialRemainCnt", remainingCount)
                .Send();
        }

        public static void AddDelivered(int chapterId, bool isCargoBot, long amount)
        {
            // Zero and negative amounts are dropped, so a bot that brings nothing leaves no key,
            // which the end reads as 0.
            if (amount >= 1)
                History?.AddValue(ToKey(chapterId, isCargoBot ? CARGO : HUNTER), amount);
        }

        public static void SendEvent_BotTrialEnd(int chapterId, int undeliveredAmount)
        {
            var report = Verbose("BotTrialEnd").Add("ChapId", chapterId);
            // Takes all three before looking at the first, so the sums are removed even when no
            // start is known.
            var (rv, cargo, hunter) = (Take(chapterId, RV), Take(chapterId, CARGO), Take(chapterId, HUNTER));
            // Without a known start the amounts are left out, not sent as 0. With ad 12 stored and
            // cargo of 5 and 7 delivered, the event says RvId 12, cargo 12, hunter 0.
            if (rv is not null)
                report.Add("RvId", rv).Add("CargoDeliverAmt", cargo ?? 0).Add("HunterDeliverAmt", hunter ?? 0);
            // Sent whether or not a start was found; a negative rest counts as 0.
            report.Add("UndeliveredAmt", Math.Max(undeliveredAmount, 0)).Send();
        }

        /// <summary>
        /// Reads a value and removes it, so a second end for the same trial can't report it again.
        /// Null means no save data or no such key, which differs from a stored 0.
        /// </summary>
        private static long? Take(int chapterId, string what)
        {
            if (History is not { } history || !history.TryGetValue(ToKey(chapterId, what), out var value))
                return null;
            history.RemoveValue(ToKey(chapterId, what));
            return value;
        }

        /// <summary>
        /// The chapter keeps trials apart: cargo of chapter 3 is under "botTrial:3:cargo".
        /// </summary>
        private static string ToKey(int chapterId, string what) => $"botTrial:{chapterId}:{what}";
    }
}

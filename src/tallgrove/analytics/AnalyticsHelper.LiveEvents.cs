/*
 * Reports timed events, mainly the hunt, as two separate streams of analytics. A caller first
 * builds a LiveEventRun with Run, which looks up the run id in the save data, and then hands that
 * value to the start, expiry and claim senders so that their events can be joined. These senders
 * get their common fields from Begin, and the claims add the ids of a RewardReceipt. The second
 * stream, in LiveEventMeaningful, does not use LiveEventRun: it takes the ids plainly or reads
 * them from the hunt instance. Nothing here keeps state of its own.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <param name="Type">"Hunt" for one.</param>
    /// <param name="RunId">The same from the first event of a run to the last.</param>
    /// <param name="TryCount">How many such runs the player has had, this one included.</param>
    public readonly record struct LiveEventRun(string Type, int EventId, string RunId, int TryCount);

    /// <summary>Runs of events that last some days.</summary>
    public static class LiveEvent
    {
        /// <summary>
        /// Becomes part of the key under which the run id is looked up: unique id 42 gives
        /// "Hunt:42". With another text, a run that is already going would be looked up under
        /// another key and could lose its link to its earlier events.
        /// </summary>
        public const string HUNT = "Hunt";

        /// <param name="uniqueId">Of the run.</param>
        public static LiveEventRun Run(string type, int eventId, long uniqueId, int endedCount) =>
            new(
                type,
                eventId,
                AnalyticsHelperSaveData.Loaded?.GetRunId(string.Create(CultureInfo.InvariantCulture, $"{type}:{uniqueId}")) ?? UNKNOWN,
                endedCount + 1
            );

        /// <summary>
        /// The planned start and end of the run are told here, not the moment of sending. Both must
        /// be UTC, since Unix does not convert them.
        /// </summary>
        public static void SendEvent_EventStart(LiveEventRun run, DateTime startUtc, DateTime endUtc) =>
            Begin("EventStart", run).Add("EvtStartTs", Unix(startUtc)).Add("EvtEndTs", Unix(endUtc)).Send();

        /// <summary>Its time is over.</summary>
        public static void EndByExpiry(LiveEventRun run, DateTime endUtc, long? eventProgress = null, long? missionClearCnt = null) =>
            Begin("EventEnd", run)
                .Add("EvtEndReason", "Expired")
                .Add("EvtEndTs", Unix(endUtc))
                .Add("isLateCheck", IsLateCheck(endUtc))
                .Add("EventProgress", eventProgress)
                .Add("MissionClearCnt", missionClearCnt)
                .Send();

        /// <param name="eventClaimType">"Progress" or "Rank".</param>
        public static void SendEvent_EventClaim(
            LiveEventRun run,
            RewardReceipt receipt,
            string eventClaimType,
            int eventRewardId,
            int rowIndex,
            int rowCount,
            ERewardType type,
            int id,
            long amount,
            int costTypeCnt = 0,
            long? eventRank = null,
            long? eventProgress = null
        ) =>
            Begin("EventClaim", run)
                .Add("OpId", receipt.OpId)
                .Add("EventClaimType", eventClaimType)
                .Add("EventRewardId", eventRewardId)
                .Add("ClaimId", receipt.ClaimId)
                .AddRow(rowIndex, rowCount, type, id, amount)
                .Add("CostTypeCnt", costTypeCnt)
                .Add("EventRank", eventRank)
                .Add("EventProgress", eventProgress)
                .Send();

        /// <summary>
        /// Whole seconds since the start of 1970, with the fraction cut off: 90.9 seconds after it
        /// gives 90. Subtracting DateTime values ignores their Kind, so a local time would be wrong
        /// by its offset without any error.
        /// </summary>
        internal static long Unix(DateTime utc) => (long)(utc - DateTime.UnixEpoch).TotalSeconds;

        /// <summary>It had ended before the player came back.</summary>
        private static bool IsLateCheck(DateTime endUtc) =>
            SessionTimeTracker.GetSessionId().Length > 0 && endUtc < SessionTimeTracker.GetSessionStartTimeDateTime();

        /// <summary>
        /// Puts the four fields that identify the run on an event, so that start, end and claim can
        /// be matched. The caller adds its own fields and must call Send itself. The run id passes
        /// through Ids.Tell here, so callers hand over the id as Run gave it.
        /// </summary>
        private static Event Begin(string name, LiveEventRun run) =>
            Verbose(name)
                .Add("EvtType", run.Type)
                .Add("EvtId", run.EventId)
                .Add("EvtRunId", Ids.Tell(run.RunId))
                .Add("EvtTryCnt", run.TryCount);
    }

    /// <summary>
    /// Counts attempts differently from LiveEventRun: for a player's third run event_attempt is 2,
    /// while Run turns the same endedCount of 2 into a TryCount of 3.
    /// </summary>
    public static class LiveEventMeaningful
    {
        /// <param name="eventAttempt">How many such runs the player has had before.</param>
        public static void SendHuntingEventStart(int eventID, long uniqueID, int eventAttempt) =>
            Meaningful("hunting_event_start").Add("eventID", eventID).Add("eventUID", uniqueID).Add("event_attempt", eventAttempt).Send();

        /// <summary>
        /// Gives no rank, so Hunted passes null for hunting_event_rank.
        /// </summary>
        public static void SendHuntingEventRewardClaim(HuntingEventInst hunt, int eventAttempt) =>
            Hunted("hunting_event_reward_claim", hunt, eventAttempt).Send();

        /// <summary>
        /// The rank is read from the hunt at the moment of the call, so this must run while
        /// CurrRank still holds the rank that is being claimed.
        /// </summary>
        public static void SendHuntingEventRankClaim(HuntingEventInst hunt, int eventAttempt) =>
            Hunted("hunting_event_rank_claim", hunt, eventAttempt, hunt.CurrRank).Send();

        /// <summary>
        /// Reads the live hunt, so the numbers are those at the time of sending. The date is the
        /// count of full 24-hour spans since the start: 36 hours give 1, and the first day gives 0.
        /// The level is the claim index counted from 1, so index 0 is level 1. Normal and golden
        /// normal kills are added up, while golden boss kills go into a field of their own.
        /// </summary>
        private static Event Hunted(string name, HuntingEventInst hunt, int eventAttempt, long? rank = null) =>
            Meaningful(name)
                .Add("is_paid", PaidText)
                .Add("eventID", hunt.EventID)
                .Add("eventUID", hunt.UniqueID)
                .Add("event_attempt", eventAttempt)
                .Add("hunting_event_date", (int)(DateTimeHelper.UtcNow - hunt.StartDateUTC).TotalDays)
                .Add("hunting_event_level", hunt.ClaimIndex + 1)
                .Add("hunting_event_rank", rank)
                .Add("hunting_event_kill_count", hunt.Saved.KillNormal + hunt.Saved.KillGoldNormal)
                .Add("hunting_event_tyrano_kill_count", hunt.Saved.KillGoldBoss)
                .Add("event_currency", hunt.CurrenyAmount)
                .Add("event_currency_nest", hunt.Saved.CurrencyEarnedNest)
                .Add("event_currency_boost", hunt.Saved.CurrencyEarnedBoost)
                .Add("event_currency_adsupply", hunt.Saved.CurrencyEarnedAdSupply)
                .Add("event_currency_iap", hunt.Saved.CurrencyEarnedIap);
    }
}

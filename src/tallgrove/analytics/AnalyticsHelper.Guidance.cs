/*
 * Reports quests and tutorial steps, with the time each took. MarkStart and MarkComplete decide
 * whether an event goes out: they keep a mark for each one sent in the save data, and without save
 * data nothing is sent. The start also sets a clock under the time key, which the completion
 * reads, so both must build the same key. QuestMeaningful stands apart: it keeps no marks and
 * sends at each call.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Once each, with how long it took.</summary>
    public static class Quest
    {
        public static void SendEvent_Start(int questId, EGlobalEventType completionType, int completionParam, int zoneId)
        {
            // The mark is made as part of the question, so asking already counts as sent; the
            // event must follow.
            if (MarkStart(ToTimeKey(questId)))
                Verbose("QuestStart")
                    .Add("QuestId", questId)
                    .Add("QuestCond", (int)completionType)
                    .Add("QuestTargetId", completionParam)
                    .Add("LocZoneId", zoneId)
                    .Send();
        }

        public static void SendEvent_Complete(
            string opId,
            int questId,
            EGlobalEventType completionType,
            int completionParam,
            ERewardType rewardType,
            int rewardId,
            int rewardAmount
        )
        {
            // This prefix has no space before the colon, the tutorial's has one. Both are part of
            // saved marks, so making them alike would let finished ones be sent again.
            if (MarkComplete("Complete:", ToTimeKey(questId), out var seconds))
                Verbose("QuestComplete")
                    .Add("OpId", opId)
                    .Add("QuestId", questId)
                    .Add("QuestCond", (int)completionType)
                    .Add("QuestTargetId", completionParam)
                    .Add("QuestTime", seconds)
                    .Add("isTimeKnown", seconds is not null)
                    .Add("RwType", (int)rewardType)
                    .Add("RwId", rewardId)
                    .Add("RwAmt", rewardAmount)
                    .Send();
        }

        /// <summary>
        /// Shared by start and completion; quest 12 has its clock under "quest:12".
        /// </summary>
        private static string ToTimeKey(int questId) => $"quest:{questId}";
    }

    /// <summary>With the player's level, experience and days.</summary>
    public static class QuestMeaningful
    {
        public static void SendQuestStartStat(int questId) => Stat("quest_start", questId).Send();

        public static void SendQuestClearStat(int questId)
        {
            var report = Stat("quest_clear", questId);
            // Writes straight into the report's numbers, past Add, with the prefix that sets these
            // keys apart.
            CurrencyManager.FillAllCurrencyData("currency_", report.Numbers);
            // These keys differ from Stat's "playerlevel" and "ispaid" only in case. The
            // interpolated bool gives "True" or "False".
            report.Add("playerLevel", UserManager.Level).Add("isPaid", $"{ShopMeaningful.IsPaidUser}").Send();
        }

        private static Event Stat(string name, int questId) =>
            Meaningful(name)
                .Add("ispaid", PaidText)
                .Add("quest_type", GetQuestType(questId))
                .Add("questID", questId)
                .Add("playerlevel", UserManager.Level)
                .Add("playerExp", UserManager.Exp)
                .Add("totalplaytime", PlayTime.GetSeconds())
                .Add("CalendarDay", UserManager.GetCalendarDayFromInstall())
                .Add("PlayDay", UserManager.GetPlayDay());

        /// <summary>
        /// Tried from the top: 9 and 20001 are "main", 5000 to 5023 "sub", and the rest "common",
        /// among them 10, 5024 and 20000.
        /// </summary>
        internal static string GetQuestType(int questId) =>
            questId switch
            {
                < 10 or > 20000 => "main",
                >= 5000 and <= 5023 => "sub",
                _ => "common",
            };
    }

    /// <summary>Each step once, with how long it took.</summary>
    public static class Tutorial
    {
        private const string ONBOARDING = "Onboarding";

        public static void SendEvent_Start(int stepNo, string detail)
        {
            if (MarkStart(ToTimeKey(ONBOARDING, stepNo)))
                Verbose("TutorialStart").Add("TutKey", ONBOARDING).Add("TutStepNo", stepNo).Add("TutDetail", detail).Send();
        }

        /// <summary>
        /// SendEvent_Start sets its clock under the onboarding key. A completion with another key
        /// gets no time from it, and without a clock is sent with isTimeKnown false.
        /// </summary>
        public static void SendEvent_Complete(int stepNo, string detail, string key = ONBOARDING)
        {
            if (MarkComplete("Complete :", ToTimeKey(key, stepNo), out var seconds))
                Verbose("TutorialComplete")
                    .Add("TutKey", key)
                    .Add("TutStepNo", stepNo)
                    .Add("TutDetail", detail)
                    .Add("TutTime", seconds)
                    .Add("isTimeKnown", seconds is not null)
                    .Send();
        }

        /// <summary>
        /// The tutorial's key is part of it, so step 2 of two tutorials has two clocks and two
        /// marks.
        /// </summary>
        private static string ToTimeKey(string key, int stepNo) => $"tut:{key}:{stepNo}";
    }

    private static bool MarkStart(string timeKey)
    {
        // The order matters: without save data nothing can be marked, and a second start stops
        // here.
        if (AnalyticsHelperSaveData.Loaded is not { } saveData || !saveData.MarkSent($"Start :{timeKey}"))
            return false;
        // Reached by the first start alone, so repeating a start can't set the clock back and
        // shorten the time.
        saveData.MarkStartTime(timeKey);
        return true;
    }

    /// <param name="seconds">None: nobody knows when it began.</param>
    private static bool MarkComplete(string prefix, string timeKey, out long? seconds)
    {
        seconds = null;
        // A repeated completion returns before the clock is read, with seconds still null.
        if (AnalyticsHelperSaveData.Loaded is not { } saveData || !saveData.MarkSent(prefix + timeKey))
            return false;
        // A missing start time doesn't hold the event back: the method still returns true and
        // seconds stays null, so an unknown time is not taken for 0.
        if (saveData.TryConsumeElapsedSeconds(timeKey, out var elapsed))
            seconds = elapsed;
        return true;
    }
}

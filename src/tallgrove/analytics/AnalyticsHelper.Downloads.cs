/*
 * Sends the answers to a download prompt and the report at its end; callers supply the counts,
 * while payment and play time are read at the moment of sending.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What players answer to a download, and who finishes it.</summary>
    public static class DownloadMeaningful
    {
        /// <summary>
        /// The action and the download type go out as the caller spells them, so those spellings
        /// are part of the data.
        /// </summary>
        public static void SendDownloadStat(int popUpCount, string action, string downloadType, int popupDivision) =>
            Meaningful("download_interaction")
                .Add("interaction", action)
                .Add("is_paid", PaidText)
                .Add("download_type", downloadType)
                .Add("popup_count", popUpCount)
                .Add("popup_division", popupDivision)
                .Send();

        /// <summary>
        /// The calendar day is sent under the key "cohort". Level and day come from the caller and
        /// are not read here, unlike the play time.
        /// </summary>
        public static void SendDownloadCompleteStat(int popUpCount, int yesCount, int noCount, int playerLevel, int calendarDay) =>
            Meaningful("download_complete")
                .Add("is_paid", PaidText)
                .Add("popup_count", popUpCount)
                .Add("yes_count", yesCount)
                .Add("no_count", noCount)
                .Add("player_level", playerLevel)
                .Add("total_playtime", PlayTime.GetSeconds())
                .Add("cohort", calendarDay)
                .AddStatus()
                .AddHoldings()
                .Send();
    }
}

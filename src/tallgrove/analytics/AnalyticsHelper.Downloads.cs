namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What players answer to a download, and who finishes it.</summary>
    public static class DownloadMeaningful
    {
        public static void SendDownloadStat(int popUpCount, string action, int calendarDay, string downloadType, int popupDivision) { }
        public static void SendDownloadCompleteStat(int popUpCount, int yesCount, int noCount, int playerLevel, int calendarDay) { }
    }
}

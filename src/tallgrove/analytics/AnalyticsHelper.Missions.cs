namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static class MissionMeaningful
    {
        public static void SendMissionCenterMissionClear(int missionId, int dailyPoint, int weeklyPoint) { }
        public static void SendAttendRewardClaim(int attendanceWeek, int clearedDay) { }
    }
}

/*
 * Reports that missions were completed and that their points or presents were claimed. A
 * completion goes out either directly or through SendEvent_MissionCompleteOnce, which uses the
 * save data to let it pass a single time per set, cycle and mission. Both claim overloads start
 * from the private Claim and differ in where their ids come from: points get fresh ones, presents
 * take those of their RewardReceipt. MissionMeaningful sends shorter events for the mission center
 * and attendance through the other stream.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Missions of the day, of the week and of events.</summary>
    public static class Mission
    {
        /// <summary>
        /// Both claim overloads carry this set, whereas the completion senders take the set from
        /// their caller.
        /// </summary>
        public const string CENTER = "Center";
        public const string DAILY = "Daily";

        /// <summary>
        /// Checks neither the target nor repeats, so the caller must know that the mission has just
        /// been completed. Callers that cannot be sure go through SendEvent_MissionCompleteOnce.
        /// </summary>
        public static void SendEvent_MissionComplete(
            string missionSet,
            string missionCycleId,
            string missionType,
            int missionId,
            long target,
            long progress
        ) =>
            Verbose("MissionComplete")
                .Add("MissionSet", missionSet)
                .Add("MissionCycleId", missionCycleId)
                .Add("MissionType", missionType)
                .Add("MissionId", missionId)
                .Add("MissionTarget", target)
                .Add("MissionProgress", progress)
                .Send();

        /// <summary>For those that may hear of it several times.</summary>
        public static void SendEvent_MissionCompleteOnce(
            string missionSet,
            string missionCycleId,
            string missionType,
            int missionId,
            long target,
            long progress
        )
        {
            // The order matters: MarkSent comes last, so an unfinished mission does not use up its
            // mark. With target 10, progress 9 stops at the second test, and progress 10 reaches
            // the mark and is sent. A target below 1 is never reported, and without loaded save
            // data the comparison with true fails, so nothing is sent. The key holds set, cycle
            // and mission id but not the type, so the same mission can be told again in a new
            // cycle.
            if (
                target >= 1
                && progress >= target
                && AnalyticsHelperSaveData.Loaded?.MarkSent($"MissionComplete:{missionSet}:{missionCycleId}:{missionId}") == true
            )
                SendEvent_MissionComplete(missionSet, missionCycleId, missionType, missionId, target, progress);
        }

        /// <summary>The points of a mission are taken.</summary>
        public static void SendEvent_MissionClaim(
            string missionCycleId,
            string missionType,
            int missionId,
            int points,
            int dailyPoint,
            int weeklyPoint
        ) =>
            Claim(Ids.New(), CENTER, missionCycleId, missionType, "Mission", Ids.New())
                .Add("MissionId", missionId)
                .Add("PointAmt", points)
                .Add("DailyPoint", dailyPoint)
                .Add("WeeklyPoint", weeklyPoint)
                .Send();

        /// <summary>A present for points is taken.</summary>
        public static void SendEvent_MissionClaim(
            RewardReceipt receipt,
            string missionCycleId,
            string missionType,
            int progressRewardId,
            int dailyPoint,
            int weeklyPoint,
            int rowIndex,
            int rowCount,
            ERewardType type,
            int id,
            long amount
        ) =>
            Claim(receipt.OpId, CENTER, missionCycleId, missionType, "Progress", receipt.ClaimId)
                .Add("ProgressRewardId", progressRewardId)
                .Add("DailyPoint", dailyPoint)
                .Add("WeeklyPoint", weeklyPoint)
                .AddRow(rowIndex, rowCount, type, id, amount)
                .Send();

        /// <summary>
        /// ClaimType says which id follows: "Mission" comes with MissionId and PointAmt, "Progress"
        /// with ProgressRewardId and a reward row. Rows of one present share OpId and ClaimId
        /// because both are read from the same receipt; making new ids here would break them apart.
        /// </summary>
        private static Event Claim(
            string opId,
            string missionSet,
            string missionCycleId,
            string missionType,
            string claimType,
            string claimId
        ) =>
            Verbose("MissionClaim")
                .Add("OpId", opId)
                .Add("MissionSet", missionSet)
                .Add("MissionCycleId", missionCycleId)
                .Add("MissionType", missionType)
                .Add("ClaimType", claimType)
                .Add("ClaimId", claimId);
    }

    public static class MissionMeaningful
    {
        /// <summary>
        /// The two point values are sent as given, so the caller decides whether they are taken
        /// before or after the mission's own points are added.
        /// </summary>
        public static void SendMissionCenterMissionClear(int missionId, int dailyPoint, int weeklyPoint) =>
            Meaningful("mission_center").Add("missionID", missionId).Add("daily_point", dailyPoint).Add("weekly_point", weeklyPoint).Send();

        public static void SendAttendRewardClaim(int attendanceWeek, int clearedDay) =>
            Meaningful("attend").Add("attendance_week", attendanceWeek).Add("cleared_day", clearedDay).Send();
    }
}

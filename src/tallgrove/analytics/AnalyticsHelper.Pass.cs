namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static class Pass
    {
        /// <param name="passRunId">Which run of an event, or "Permanent".</param>
        /// <param name="claimId">All presents that were taken with one press have the same.</param>
        public static void SendEvent_PassClaim(string opId, string passType, string passRunId, int passStepNo, int passRewardId, int passRewardLv, string passTrack,
            string claimId, int rwIdx, int rwCnt, ERewardType rwType, int rwId, int rwAmt) { }
    }
}

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Where the player is, and what has opened.</summary>
    public static class Progress
    {
        public static void SendEvent_ZoneUnlock(int openZoneId, int openChapNo, int openStageNo, string unlockType) { }
        public static void SendEvent_ZoneEnter(int fromZoneId, int locZoneId, string locZoneType, string enterType) { }
        public static void SendEvent_ChapEnter(int enterChapNo, int entryZoneId) { }
        public static void SendEvent_ChapMove(string result, int fromChapId, int toChapId) { }
    }

    public static class ProgressMeaningful
    {
        public enum ESpecificCaseEvent { EnterStore = 2, FreeEggFromShop = 3, UnlockAdditionalHatch1 = 6 }

        public static void SendOpendZone(int zoneNumber) { }
        public static void SendSpecificCaseEvent(ESpecificCaseEvent caseEvent) { }
    }

    /// <summary>How much of a chapter's opening is watched.</summary>
    public static class Opening
    {
        public static void OnCutscenePlayStarted(int cutsceneId, int group, string cutscenePath) { }
        public static void OnCutsceneSkipped() { }
    }
}

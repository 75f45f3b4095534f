/*
 * Gives the total play time in whole seconds and uses it to measure how long a chapter's opening
 * was watched. PlayTime keeps the tracker's answer for a second, and Opening reads it through
 * TryGetSeconds to note start and end. The calls come in the order start, perhaps skip, then end,
 * and a new start overwrites what was noted before. Both classes register with Restart to clear
 * their static state.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>How long the player has played in all, in whole seconds.</summary>
    public static class PlayTime
    {
        private const double REFRESH_INTERVAL_SEC = 1;

        /// <summary>
        /// Means something only together with _hasCache: 0 may be a real time or the lack of a
        /// session, and TryGetSeconds tells the two apart.
        /// </summary>
        private static int _cachedSeconds;
        private static double _cachedUntil;
        private static bool _hasCache;

        static PlayTime() => Restart.Register(static () => (_cachedSeconds, _cachedUntil, _hasCache) = (0, 0, false));

        /// <summary>0 as long as nobody counts.</summary>
        public static int GetSeconds()
        {
            // Only a real answer is cached. While there is no session _hasCache stays false, so
            // each call asks again and notices a new session at once.
            if (!_hasCache || Time.Real >= _cachedUntil)
            {
                _hasCache = SessionTimeTracker.GetSessionId().Length > 0;
                _cachedSeconds = _hasCache ? (int)SessionTimeTracker.GetUserTotalPlayTimeSeconds() : 0;
                _cachedUntil = Time.Real + REFRESH_INTERVAL_SEC;
            }
            return _cachedSeconds;
        }

        public static bool TryGetSeconds(out int seconds)
        {
            // Must come before _hasCache is read, because GetSeconds is what brings that flag up
            // to date.
            seconds = GetSeconds();
            return _hasCache;
        }
    }

    /// <summary>How much of a chapter's opening is watched.</summary>
    public static class Opening
    {
        private static (int Id, int Group, string Path) s_playing;
        private static int? s_startedAt;
        private static int? s_endedAt;
        private static bool s_isSkipped;

        static Opening() => Restart.Register(static () => (s_playing, s_startedAt, s_endedAt, s_isSkipped) = (default, null, null, false));

        public static void OnCutscenePlayStarted(int cutsceneId, int group, string cutscenePath) =>
            (s_playing, s_startedAt, s_endedAt, s_isSkipped) = ((cutsceneId, group, cutscenePath), Now, null, false);

        public static void OnCutsceneSkipped()
        {
            // Only the first skip fixes the end time; later ones would make the watched time
            // longer.
            if (!s_isSkipped)
                (s_isSkipped, s_endedAt) = (true, Now);
        }

        /// <summary>Once for each.</summary>
        public static void SendEvent_OpeningEnd(int cutsceneId)
        {
            // The mark is set before the details are looked at, so a cutscene uses up its one
            // report even when they are missing. Without save data nothing is sent.
            if (AnalyticsHelperSaveData.Loaded?.MarkSent($"openingEnd:{cutsceneId}") != true)
                return;
            var report = Verbose("OpeningEnd").Add("CutsceneId", cutsceneId);
            // Details are added only if this is the cutscene that was last started. PlaySec ends
            // at the skip, or else now: start 100 and skip 112 give 12, and without a skip a
            // report at 130 gives 30. It is null if either time is unknown, and never below 0.
            if (cutsceneId == s_playing.Id)
                report
                    .Add("CutsceneGrp", s_playing.Group)
                    .Add("CutscenePath", s_playing.Path)
                    .Add("isSkipped", s_isSkipped)
                    .Add("PlaySec", (s_endedAt ?? Now) - s_startedAt is { } seconds ? Math.Max(seconds, 0) : (long?)null);
            report.Send();
        }

        /// <summary>
        /// Null instead of 0 when there is no session, so that an unknown time is not taken for a
        /// start at zero.
        /// </summary>
        private static int? Now => PlayTime.TryGetSeconds(out var seconds) ? seconds : null;
    }
}

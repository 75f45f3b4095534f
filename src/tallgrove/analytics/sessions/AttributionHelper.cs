/*
 * Sends milestones to the phone's report service, and to no other target. All of them go through
 * TrackEvent, which adds the play time of the running session and keeps a mark in the preferences
 * for events that may be told once. AppFirstOpen also hooks into SessionTimeTracker, so that the
 * length of the previous session is told whenever a new one starts.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>Milestones for those who advertise the game: by them they see which players stay. They learn nothing else of anybody.</summary>
internal static class AttributionHelper
{
    private const string KEY_SENT = "attribution_sent_";

    /// <summary>
    /// Must stand above the sets: static fields are initialized in the order of the text, and the
    /// sets spread this array.
    /// </summary>
    private static readonly int[] s_everyTen = [10, 20, 30, 40, 50, 60, 70, 80, 90, 100];
    private static readonly HashSet<int> s_all = [.. s_everyTen];
    private static readonly HashSet<int> s_interstitials = [5, .. s_everyTen];
    private static readonly HashSet<int> s_videos = [1, 5, .. s_everyTen];

    public static void TrackEvent(string eventName, bool allowDuplicate, IReadOnlyDictionary<string, string>? extraParams = null)
    {
        // The mark hangs on the full name, so Level_Start_7 and Level_Start_8 are each told once,
        // also over restarts.
        if (eventName.Length == 0 || !allowDuplicate && Preferences.Has(KEY_SENT + eventName))
            return;
        var texts = new AnalyticsStringParamList();
        foreach (var (key, value) in extraParams ?? new Dictionary<string, string>())
            texts.Add(key, value);
        texts.Add("session_playtime", SessionTimeTracker.GetElapsedTimeSeconds().ToString("F0", CultureInfo.InvariantCulture));
        EventTargets.Send(EEventTarget.Reports, eventName, new(texts));
        if (!allowDuplicate)
            Preferences.Set(KEY_SENT + eventName, 1);
    }

    /// <summary>
    /// The running session may have begun before anybody listened, so it is told by hand before
    /// subscribing. A second call in the same run would subscribe twice and double the later
    /// events.
    /// </summary>
    public static void AppFirstOpen()
    {
        TrackEvent("app_first_open", allowDuplicate: false);
        OnSessionStarted();
        SessionTimeTracker.OnSessionStarted += OnSessionStarted;
    }

    public static void StageStart(int stage) => TrackEvent($"Level_Start_{stage}", allowDuplicate: false);

    public static void StageEnd(int stage) => TrackEvent($"Level_End_{stage}", allowDuplicate: false);

    public static void UserLevelStart(int level) => TrackEvent($"User_Level_Start_{level}", allowDuplicate: false);

    public static void UserLevelEnd(int level) => TrackEvent($"User_Level_End_{level}", allowDuplicate: false);

    /// <summary>The player's totals know it already.</summary>
    public static void AdImpression(EAdType type)
    {
        // The fifth interstitial gives AdImpression_Interstitial_5 but no AdImpression_All_5,
        // since the common count starts at 10. Banners, app-open and native adverts end here.
        if (type == EAdType.RewardedVideo)
            Reach("AdImpression_RewardedVideo", User.RvImpressionCount, s_videos);
        else if (type == EAdType.Interstitial)
            Reach("AdImpression_Interstitial", User.IsImpressionCount, s_interstitials);
        else
            return;
        Reach("AdImpression_All", User.AdImpressionCount, s_all);
    }

    /// <summary>
    /// The count must match exactly, so this has to be called after each advert, once the total has
    /// been raised.
    /// </summary>
    private static void Reach(string milestone, int count, HashSet<int> told)
    {
        if (told.Contains(count))
            TrackEvent($"{milestone}_{count}", allowDuplicate: false);
    }

    /// <summary>
    /// StartSession has already moved the old play time over when it raises the event, so this
    /// reads the session that ended.
    /// </summary>
    private static void OnSessionStarted() =>
        TrackEvent(
            "last_session_time",
            allowDuplicate: true,
            new Dictionary<string, string>
            {
                ["time_second"] = SessionTimeTracker.GetLastSessionPlayTimeSeconds().ToString("F0", CultureInfo.InvariantCulture),
            }
        );
}

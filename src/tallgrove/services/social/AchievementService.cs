namespace Tallgrove.Services;

/// <summary>
/// Tells the games service what the player has achieved. What happens before he is known there is told when he is; what the
/// service has confirmed is never told again.
/// </summary>
public static class AchievementService
{
    private const string KEY_SENT = "ach_sent_";
    private const string KEY_SENT_OWNER = "ach_sent_owner";
    private const string PLATFORM = "google";
    private const string KEY_START = "ACH_";

    /// <summary>How far the player is on the way to one, and when the service has heard of it.</summary>
    private sealed class Partial(AchievementEntry entry)
    {
        public AchievementEntry Entry => entry;
        public double SentAt { get; set; } = double.MinValue;
        public long Sent { get; set; } = long.MinValue;
        public long Reached { get; set; }
    }

    private static readonly List<AchievementEntry> s_achievements = Restart.Emptied(new List<AchievementEntry>());
    private static readonly HashSet<string> s_sentCache = Restart.Emptied(new HashSet<string>());
    private static readonly Dictionary<string, long> s_lastValues = Restart.Emptied(new Dictionary<string, long>());
    private static readonly Dictionary<string, Partial> s_partials = Restart.Emptied(new Dictionary<string, Partial>());
    private static readonly SparingSender s_sender = new(FlushPartialProgress);

    public static IReadOnlyList<AchievementEntry> All => s_achievements;

    public static AchievementEntry? Find(string googleId) => s_achievements.Find(entry => entry.GoogleId == googleId);

    public static void Initialize()
    {
        if (s_achievements.Count > 0)
            return;
        s_achievements.AddRange(AchievementDatabase.Load());
        foreach (var entry in s_achievements)
            if (Preferences.GetInt(KEY_SENT + entry.Key) == 1)
                s_sentCache.Add(entry.Key);
    }

    public static void Unlock(EAchievementGroup group) => ReportProgress($"{group}", 1);

    /// <param name="group">The part of its key behind ACH_. Several with different numbers of steps may belong to one group.</param>
    public static void ReportProgress(string group, long currentValue)
    {
        if (group.Length == 0)
            return;
        if (!s_lastValues.TryGetValue(group, out var last) || last < currentValue)
            s_lastValues[group] = currentValue;
        if (!GPGSManager.IsAuthenticated)
            return;
        foreach (var entry in s_achievements)
            if (IsOf(entry, group) && !Report(entry, currentValue))
                return; // those behind it need even more
    }

    /// <summary>The player is known from now on.</summary>
    public static void OnAuthenticated()
    {
        SyncSentCacheOwner(GPGSManager.UserId);
        foreach (var (group, value) in s_lastValues.ToArray())
            ReportProgress(group, value);
    }

    public static void ClearSentCache()
    {
        s_sentCache.Clear();
        s_partials.Clear();
        foreach (var entry in s_achievements)
            Preferences.Delete(KEY_SENT + entry.Key);
        Preferences.Save();
    }

    private static bool IsOf(AchievementEntry entry, string group) =>
        entry.Platforms.Contains(PLATFORM)
        && (entry.Key == KEY_START + group || entry.Key.StartsWith($"{KEY_START}{group}_", StringComparison.Ordinal));

    /// <returns>Whether it has been reached.</returns>
    private static bool Report(AchievementEntry entry, long value)
    {
        var isReached = value >= (entry.Steps ?? 0);
        if (s_sentCache.Contains(entry.Key) || entry.GoogleId.Length == 0)
            return isReached;
        if (!isReached)
            ReportPartialProgress(entry, value);
        else if (entry.Steps is { } steps)
            GPGSManager.SetStepsAtLeast(entry.GoogleId, steps, MarkSent);
        else
            GPGSManager.UnlockAchievement(entry.GoogleId, MarkSent);
        return isReached;

        void MarkSent(EGPGSResult result)
        {
            if (result != EGPGSResult.Success || !s_sentCache.Add(entry.Key))
                return;
            Preferences.Set(KEY_SENT + entry.Key, 1);
            Preferences.Save();
        }
    }

    private static void ReportPartialProgress(AchievementEntry entry, long value)
    {
        if (!s_partials.TryGetValue(entry.Key, out var partial))
            s_partials[entry.Key] = partial = new Partial(entry);
        partial.Reached = Math.Max(partial.Reached, value);
        FlushPartialProgress(isForced: false);
        if (partial.Reached > partial.Sent)
            s_sender.Start();
    }

    private static void FlushPartialProgress(bool isForced)
    {
        if (!GPGSManager.IsAuthenticated)
            return;
        foreach (var partial in s_partials.Values)
        {
            if (
                partial.Reached <= partial.Sent
                || s_sentCache.Contains(partial.Entry.Key)
                || !isForced && Time.Real - partial.SentAt < SparingSender.INTERVAL_SEC
            )
                continue;
            (partial.SentAt, partial.Sent) = (Time.Real, partial.Reached);
            GPGSManager.SetStepsAtLeast(partial.Entry.GoogleId, (int)Math.Min(partial.Reached, partial.Entry.Steps ?? 0), null);
        }
    }

    /// <summary>Another player's service knows nothing yet. Who signs in first takes over what this device has sent.</summary>
    private static void SyncSentCacheOwner(string userId)
    {
        var owner = Preferences.GetText(KEY_SENT_OWNER);
        if (userId.Length == 0 || owner == userId)
            return;
        if (owner.Length > 0)
            ClearSentCache();
        Preferences.Set(KEY_SENT_OWNER, userId);
        Preferences.Save();
    }
}

/// <summary>What the phone knows of players beside the game. The start calls it once.</summary>
public static class SocialManager
{
    private static bool s_isInitialized;

    static SocialManager() => Restart.Register(static () => s_isInitialized = false);

    public static bool IsAuthenticated => GPGSManager.IsAuthenticated;

    /// <param name="onComplete">Whether the player is signed in.</param>
    public static void Initialize(Action<bool>? onComplete)
    {
        if (s_isInitialized)
        {
            onComplete?.Invoke(IsAuthenticated);
            return;
        }
        s_isInitialized = true;
        Guard.Try(AchievementService.Initialize);
        GPGSManager.Init(isSignedIn => Finish(isSignedIn, onComplete));
    }

    public static void SignIn(Action<bool>? onComplete) => GPGSManager.SignIn(result => Finish(result == EGPGSResult.Success, onComplete));

    public static void ShowAchievementsUI() => GPGSManager.ShowAchievementsUI(null);

    private static void Finish(bool isSignedIn, Action<bool>? onComplete)
    {
        if (isSignedIn)
            Guard.Try(AchievementService.OnAuthenticated);
        onComplete?.Invoke(isSignedIn);
    }
}

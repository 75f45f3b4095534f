/*
 * Decides whether a trial may start in a chapter, starts it and, once it has ended, offers
 * another. The daily count comes from the save data and is reset by UTC date before it is read;
 * the trial itself is run by _behaviour.
 */
namespace Tallgrove.World;

/// <summary>Helpers come for a while to everybody who watches a video.</summary>
public sealed partial class BotManager
{
    public static int GetDailyTrialLimit() => StaticsIngameRVLimit.GetBotTrialLimit();

    public static int GetRemainingDailyTrialCount(int chapterId)
    {
        if (Instance is not { } manager)
            return 0;
        manager.ResetTrialDailyCounts();
        // A chapter without a segment counts as 0 used. With a limit of 3 and 5 used, Max gives 0
        // and not -2.
        return Math.Max(GetDailyTrialLimit() - (manager._saveData.GetTrialSegment(chapterId)?.DailyRewardedCount ?? 0), 0);
    }

    /// <summary>Only where the player is, and not while one is on.</summary>
    public static bool CanUseTrial(int chapterId) => chapterId == Chapter.CurrentChapter && Instance?._behaviour is { IsDestroyed: false, LoadedResource: true, IsTrialActive: false }
        && GetRemainingDailyTrialCount(chapterId) > 0;

    public static bool TryStartTrial(AdSupplyEtcDef? rvDef, int chapterId, string? adOpId) =>
        rvDef is not null && CanUseTrial(chapterId) && Instance!._behaviour!.TryStartTrial(rvDef, rvDef.BotTrialDurationSeconds, playStartSequence: true);

    /// <summary>They have gone, and may come again.</summary>
    public static void ShowTrialEndOffer(AdSupplyEtcDef? rvDef, int chapterId)
    {
        // Showing the offer is the last condition: it happens only if the others hold, and only an
        // offer that was shown is marked complete and saved.
        if (rvDef is null || chapterId != Chapter.CurrentChapter || Instance is not { } manager || !IngameRVManager.ShowBotTrialOffer(rvDef, chapterId))
            return;
        manager._saveData.GetOrCreateTrialSegment(chapterId).CompleteEndOffer();
        manager._saveData.Save();
    }

    private void ResetTrialDailyCounts()
    {
        if (_saveData.ResetTrialDailyCountsIfDateChanged(DateTimeHelper.UtcNow))
            _saveData.Save();
    }
}

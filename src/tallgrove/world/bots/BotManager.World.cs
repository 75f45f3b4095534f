/*
 * Ties the bots to the loaded chapter. OnLoadBehaviour copies the chapter's prefab, gives it the
 * shared context and sets a trial controller beside it; OnUnloadBehaviour takes both down, and
 * until a load has succeeded the per-frame tick and the HUD switch do nothing. A trial start
 * passes CanUseTrial, then the controller, which calls back into CountTrial once it has accepted.
 */
namespace Tallgrove.World;

/// <summary>The helpers in the field, and those who come on trial.</summary>
public sealed partial class BotManager
{
    private BotSharedContext _context = null!;
    private BotChapterResource? _chapterResource;
    private BotTrialController? _trialController;

    /// <summary>The chapter stands: its helpers come.</summary>
    public static void LoadBehaviour() => Instance?.OnLoadBehaviour();

    /// <summary>The chapter is left. What they carry they still have the next time.</summary>
    public static void UnloadBehaviour() => Existing?.OnUnloadBehaviour();

    public static void UpdateBehaviour() => Existing?._trialController?.Tick();

    public static void SetVisibleBotHUD(bool isVisible) => Existing?._chapterResource.Alive()?.SetVisibleHUD(isVisible);

    private void OnLoadBehaviour()
    {
        // Stops if a resource already stands, so a second load makes no second copy. Definitions
        // are looked up from 0, so chapter 1 reads index 0.
        if (
            _chapterResource.Exists()
            || StaticsBotResource.GetDefByIndex(EResourceKey.ChapterResource, Chapter.CurrentChapter - 1) is not { } def
            || !Assets.Load<BotChapterResource>(def.PrefabPath).Exists(out var template)
        )
            return;
        _chapterResource = Templates.Copy(template);
        _chapterResource.Init(_context);
        // Comes last because the constructor may resume a saved trial at once and show it through
        // the resource.
        _trialController = new BotTrialController(_saveData, _chapterResource);
    }

    private void OnUnloadBehaviour()
    {
        // Ends the trial while the resource still exists, since End unhooks the resource's
        // Refresh.
        _trialController?.End();
        _trialController = null;
        _chapterResource.Alive()?.Release();
        _chapterResource.Alive()?.Object.Destroy();
        _chapterResource = null;
    }

    // ---- trials

    public static int GetDailyTrialLimit() => StaticsIngameRVLimit.GetBotTrialLimit();

    /// <summary>
    /// Rolls the day over before reading. With a limit of 3 and 1 trial used it gives 2; a count
    /// above the limit gives 0, not a negative number.
    /// </summary>
    public static int GetRemainingDailyTrialCount(int chapterId)
    {
        if (Instance is not { } manager)
            return 0;
        manager.ResetTrialDailyCounts();
        return Math.Max(GetDailyTrialLimit() - (manager._saveData.GetTrialSegment(chapterId)?.DailyRewardedCount ?? 0), 0);
    }

    /// <summary>Only where the player is, and not while one is on.</summary>
    public static bool CanUseTrial(int chapterId) =>
        chapterId == Chapter.CurrentChapter
        && Instance?._trialController is { IsActive: false }
        && GetRemainingDailyTrialCount(chapterId) > 0;

    /// <summary>
    /// The callback runs inside the controller's Begin, before its save, so the count and the new
    /// trial are saved together.
    /// </summary>
    public static bool TryStartTrial(AdSupplyEtcDef? rvDef, int chapterId, string? adOpId) =>
        rvDef is not null
        && CanUseTrial(chapterId)
        && Instance!._trialController!.TryStartTrial(rvDef, () => Instance?.CountTrial(rvDef, chapterId, adOpId));

    private void CountTrial(AdSupplyEtcDef rvDef, int chapterId, string? adOpId)
    {
        _saveData.GetOrCreateTrialSegment(chapterId).AddDailyRewardedCount();
        AnalyticsHelper.BotTrial.SendEvent_BotTrialStart(
            chapterId,
            rvDef.UniqueID,
            adOpId,
            StaticsAdSupplyEtc.BotTrialCargoCount,
            StaticsAdSupplyEtc.BotTrialHunterCount,
            (int)rvDef.BotTrialDurationSeconds,
            GetRemainingDailyTrialCount(chapterId)
        );
    }

    private void ResetTrialDailyCounts()
    {
        if (_saveData.ResetTrialDailyCountsIfDateChanged())
            _saveData.Save();
    }
}

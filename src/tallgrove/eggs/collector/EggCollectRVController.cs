/*
 * Runs trials of the egg collector that are paid for with a video. RequestRewardedTrial makes the
 * offer, TryBegin books the trial in the save data once the video has paid out, and
 * StartCurrentChapter puts the collector in the field and listens for opened eggs.
 * OnOpenedFieldEgg then counts towards the target, and Finish ends the trial. Progress and daily
 * counts live in EggCollectSaveData, so a trial outlasts this object. Release has to be called at
 * the end, because the constructor subscribes to the change of day.
 */
namespace Tallgrove.Eggs;

/// <summary>Lends a chapter's egg collector for a video, a few times a day.</summary>
public sealed class EggCollectRVController
{
    private readonly EggCollectSaveData _saveData;
    /// <summary>
    /// Set before the offer and cleared in both of its callbacks, so a second request is refused
    /// while one is open.
    /// </summary>
    private bool _isRequestingRewardedTrial;
    /// <summary>
    /// The offer may answer after Release. Its callbacks look here first, and then neither book a
    /// trial nor call done.
    /// </summary>
    private bool _isReleased;

    /// <summary>The last egg has been opened: in which chapter, and from which offer he came.</summary>
    public event Action<int, ERewardedPlacement>? Completed;

    /// <summary>A trial has begun, counted or ended, or it is another day.</summary>
    public event Action<int>? Changed;

    /// <summary>How often a day, in each chapter.</summary>
    public int DailyRewardedLimit => StaticsIngameRVLimit.GetEggCollectorLimit();

    public EggCollectRVController(EggCollectSaveData saveData)
    {
        _saveData = saveData;
        // Counts from an earlier day go before anybody can ask for them. Nobody can have
        // subscribed to Changed yet, so none is raised.
        ResetDailyCountsIfDateChanged();
        DayChangeNotifier.Subscribe(OnChangedDay);
    }

    public void Release()
    {
        _isReleased = true;
        DayChangeNotifier.Unsubscribe(OnChangedDay);
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
        (Completed, Changed) = (null, null);
    }

    // ---- questions

    public bool IsInProgress(int chapterID) => _saveData.IsRVEggInProgress(chapterID);

    public bool IsAnyInProgress() => _saveData.IsAnyRVEggInProgress();

    public int GetDailyRewardedCount(int chapterID) => _saveData.GetRVEggSaveSegment(chapterID)?.DailyRewardedCount ?? 0;

    /// <summary>
    /// Never below zero: with a limit of 3 that was lowered after 5 uses, 3 - 5 = -2 becomes 0.
    /// Chapters start at 1, so a lower number has nothing left.
    /// </summary>
    public int GetRemainingDailyCount(int chapterID) =>
        chapterID < 1 ? 0 : Math.Max(DailyRewardedLimit - GetDailyRewardedCount(chapterID), 0);

    /// <summary>So many eggs must still hatch before he goes.</summary>
    public int GetRemainingEggCount(int chapterID) =>
        _saveData.GetRVEggSaveSegment(chapterID) is { IsInProgress: true } segment ? segment.TargetEggCount - segment.EggHatchCount : 0;

    public static DateTime GetResetAtUtc() => GameClock.DayEndsAtUtc;

    /// <summary>For how many eggs he stays.</summary>
    public static int GetDisplayCollectAmount()
    {
        var amounts = StaticsAdSupplyEtcParam.GetAll().Where(static def => def.ParamType == EAdSupplyEtcParamType.EggCollectorCollectCount);
        // Only the first matching row counts. If it is missing or negative the amount is 0, which
        // RequestRewardedTrial refuses as a collectAmount.
        if (amounts.FirstOrDefault() is { Value: >= 0 } amount)
            return amount.Value;
        Log.Error($"[EggCollectRVController] AdSupplyEtcParamData has no amount for {EAdSupplyEtcParamType.EggCollectorCollectCount}");
        return 0;
    }

    /// <summary>In the first chapter he comes for nothing first.</summary>
    public bool CanUse(int chapterID) =>
        EggCollectManager.HasBehaviour
        && chapterID > 0
        && (chapterID != EggCollectManager.ONBOARDING_CHAPTER_ID || _saveData.Onboarding.IsFinished)
        && !IsInProgress(chapterID)
        && GetRemainingDailyCount(chapterID) > 0;

    // ---- a trial

    public void RequestRewardedTrial(int chapterID, int collectAmount, ERewardedPlacement placement, Action<bool>? done)
    {
        // A refusal is answered at once through done, before any video is offered.
        if (collectAmount < 1 || _isRequestingRewardedTrial || !CanUse(chapterID))
        {
            done?.Invoke(false);
            return;
        }
        _isRequestingRewardedTrial = true;
        AdsHelper.RewardedVideo.Offer(
            placement,
            result =>
            {
                _isRequestingRewardedTrial = false;
                if (_isReleased)
                    return;
                // TryBegin checks again, because the day, the count or the trial itself may have
                // changed while the video ran.
                var isStarted = TryBegin(chapterID, collectAmount, placement);
                if (isStarted)
                    result.RecordBenefit("Buff", null);
                // The caller hears of the success before the film starts, and after the trial has
                // been saved.
                done?.Invoke(isStarted);
                if (isStarted)
                    StartCurrentChapter(withFilm: true);
            },
            () =>
            {
                _isRequestingRewardedTrial = false;
                if (!_isReleased)
                    done?.Invoke(false);
            },
            waits: true
        );
    }

    private bool TryBegin(int chapterID, int collectAmount, ERewardedPlacement placement)
    {
        // Yesterday's count must be gone before the limit is checked, or it would refuse today's
        // first trial.
        ResetDailyCountsIfDateChanged();
        if (IsInProgress(chapterID) || GetRemainingDailyCount(chapterID) < 1)
            return false;
        var segment = _saveData.GetOrCreateRVEggSaveSegment(chapterID);
        // With a limit of 3 and 2 used, one is left: the check passes, the count becomes 3, and
        // CanUse says no until the next day.
        segment.AddDailyRewardedCount();
        // The placement is stored by its name, which Finish parses back into the enum.
        segment.StartCollectingEgg(collectAmount, placement.ToString());
        _saveData.Save();
        Guard.TellAll(Changed, chapterID);
        return true;
    }

    /// <summary>Also after a restart.</summary>
    public void StartCurrentChapter(bool withFilm)
    {
        // A trial in another chapter stays as it is until that chapter is the current one and this
        // is called again.
        if (!IsInProgress(Chapter.CurrentChapter))
            return;
        // Taken off before it is put on, so that repeated calls do not count one egg twice.
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
        EventCollector.RegistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
        if (withFilm)
            EggCollectManager.ChapterResource.Alive()?.StartTrial(null);
        else
            EggCollectManager.ChapterResource.Alive()?.StartEggCollector(true);
    }

    private void OnOpenedFieldEgg(IEventInfo info)
    {
        var chapterID = Chapter.CurrentChapter;
        // Without a running trial in the current chapter the listener removes itself.
        // StartCurrentChapter registers it again.
        if (_saveData.GetRVEggSaveSegment(chapterID) is not { IsInProgress: true } segment)
        {
            EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
            return;
        }
        segment.CollectEgg();
        // The egg is counted first, so with a target of 3 the third one finishes the trial. Finish
        // comes before Save, so that the last count and the finished state are written together.
        if (segment.EggHatchCount >= segment.TargetEggCount)
            Finish(segment);
        _saveData.Save();
        Guard.TellAll(Changed, chapterID);
    }

    private void Finish(EggCollectRVSegment segment)
    {
        // A name that cannot be parsed, or Unknown, falls back to EggCollectorRV, so Completed
        // still carries a usable placement.
        var placement =
            Enum.TryParse<ERewardedPlacement>(segment.RewardedPlacement, out var known) && known != ERewardedPlacement.Unknown
                ? known
                : ERewardedPlacement.EggCollectorRV;
        segment.FinishCollectingEgg();
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
        // With a chapter resource, Completed waits for the callback of FinishTrial. It is read
        // only then, so after Release nobody is told.
        if (EggCollectManager.ChapterResource.Exists(out var resource))
            resource.FinishTrial(false, () => Completed?.Invoke(segment.ChapterID, placement));
        else
            Completed?.Invoke(segment.ChapterID, placement);
    }

    /// <summary>He stays for good: nobody says goodbye.</summary>
    public void FinishRewardedTrialOnPurchase(int chapterID)
    {
        // Ends the trial without raising Completed. The listener serves the current chapter, so it
        // stays when another chapter is bought.
        _saveData.FinishRVEgg(chapterID);
        if (chapterID == Chapter.CurrentChapter)
            EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, OnOpenedFieldEgg);
    }

    /// <summary>
    /// True only if a count was really reset, and only then is anything saved.
    /// </summary>
    private bool ResetDailyCountsIfDateChanged()
    {
        if (!_saveData.ResetRVEggDailyCountsIfDateChanged())
            return false;
        _saveData.Save();
        return true;
    }

    /// <summary>
    /// The reset covers each chapter whose date is old, but Changed names only the current one.
    /// </summary>
    private void OnChangedDay()
    {
        if (ResetDailyCountsIfDateChanged())
            Guard.TellAll(Changed, Chapter.CurrentChapter);
    }
}

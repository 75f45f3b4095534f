/*
 * Leads the player of the first chapter through the free trial, with the saved state deciding
 * where to go on. ShowSellerIntro plays the seller's arrival, StartOnboarding lends the collector
 * and listens for opened eggs, and CheckFinishOnboardingCond counts them until the trial is over.
 * FinishOnboardingBehaviour then sends him home, and OnTrialFinished makes the first offer.
 * RefreshBehaviour enters at the fitting step whenever a chapter's resource is set up.
 */
namespace Tallgrove.Eggs;

/// <summary>The seller comes once, lends his helper for three eggs, and stays.</summary>
public sealed partial class EggCollectManager
{
    private const int ONBOARDING_OPEN_EGG_COUNT = 3;
    private const int STEP_HIRED = 5000;

    private static readonly int[] s_quests = [4000, 4001];

    /// <summary>
    /// Outside the first chapter this is true whatever the save says; without a manager it is
    /// false.
    /// </summary>
    public static bool CheckFinishedOnboarding() =>
        Instance is { } manager && (Chapter.CurrentChapter != ONBOARDING_CHAPTER_ID || manager._saveData.Onboarding.IsFinished);

    public static void StartOnboardingFromPopup() => Instance?.StartOnboarding();

    internal static bool IsNotStartOnboarding() =>
        Instance is { _saveData.Onboarding.IsNotStart: true } && Chapter.CurrentChapter == ONBOARDING_CHAPTER_ID;

    private static bool IsOnboardingInProgress() =>
        Instance is { _saveData.Onboarding.IsInProgress: true } && Chapter.CurrentChapter == ONBOARDING_CHAPTER_ID;

    private void ShowSellerIntro()
    {
        if (!IsProductExposed() || !ChapterResource.Exists(out var resource))
            return;
        if (_saveData.Seller.IsShowSellerIntro)
        {
            resource.StartEggCollectorSeller(false);
            return;
        }
        resource.ShowSellerIntro(() =>
        {
            // Noted only when the film reports its end, so an intro cut off by leaving the chapter
            // is played again.
            _saveData.Seller.ShowSellerIntro();
            _saveData.Save();
            EventCollector.AddEventCount(EGlobalEventType.EggCollector_Intro);
        });
    }

    private void StartOnboarding()
    {
        if (!_behaviour.Exists())
            return;
        // each egg counts once, however often he comes back
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, CheckFinishOnboardingCond);
        EventCollector.RegistListener(EGlobalEventType.OpenFieldEgg, CheckFinishOnboardingCond);
        // The trial was begun earlier: he goes straight to work, without the film and without
        // counting a second hire.
        if (IsOnboardingInProgress())
        {
            ChapterResource.Alive()?.StartEggCollector(true);
            ShowHired();
            return;
        }
        _saveData.Onboarding.StartOnboarding();
        _saveData.Save();
        EventCollector.AddEventCount(EGlobalEventType.EggCollector_FreeHire);
        ChapterResource.Alive()?.StartTrial(ShowHired);
    }

    private static void ShowHired()
    {
        ChapterResource.Alive()?.ShowFreeTrialLabel();
        RenewOnboardingManager.CompleteForced(STEP_HIRED);
    }

    private void CheckFinishOnboardingCond(IEventInfo info)
    {
        var onboarding = _saveData.Onboarding;
        if (onboarding.IsInProgress)
        {
            onboarding.UpdateEggHatchCount();
            // With 2 eggs counted, the next makes 3 and finishes the trial, so the check below
            // falls through to the farewell. After the first and second egg it returns and goes on
            // listening.
            if (onboarding.EggHatchCount >= ONBOARDING_OPEN_EGG_COUNT)
                onboarding.FinishOnboarding();
            _saveData.Save();
        }
        if (onboarding.IsInProgress)
            return;
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, CheckFinishOnboardingCond);
        // A trial that is no longer running but has fewer than three eggs only loses its listener.
        if (onboarding.EggHatchCount >= ONBOARDING_OPEN_EGG_COUNT)
            FinishOnboardingBehaviour();
    }

    /// <summary>They ask the player to meet and to hire him, which may never come to pass any more.</summary>
    private static void CompleteQuests()
    {
        foreach (var quest in s_quests)
            QuestManager.ForcedComplete(quest);
    }

    /// <summary>He says goodbye once, and his seller makes an offer once.</summary>
    private void FinishOnboardingBehaviour()
    {
        CompleteQuests();
        // Read before the farewell, since OnTrialFinished sets the same flag. On later visits it
        // is true and he goes home without a film.
        var wasShown = _saveData.Onboarding.IsShowFinishOnboarding;
        ChapterResource.Alive()?.FinishTrial(wasShown, () => OnTrialFinished(wasShown));
    }

    private void OnTrialFinished(bool wasShown)
    {
        var onboarding = _saveData.Onboarding;
        if (!wasShown)
        {
            onboarding.ShowFinishOnboarding();
            _saveData.ReserveSave();
        }
        if (Chapter.CurrentChapter == ONBOARDING_CHAPTER_ID && !onboarding.IsFirstPopupShown)
            OfferUnasked(
                ERewardedPlacement.EggCollectorRV,
                () =>
                {
                    // Noted when the popup is shown and not when it is asked for, so an offer that
                    // never gets its turn is made again at a later visit.
                    onboarding.ShowFirstPopup();
                    _saveData.ReserveSave();
                }
            );
    }
}

/*
 * Leads the player through a first journey as one coroutine. It locks the tabs, shows the
 * explaining popup, lets the player press the dispatch button of a free region, then points at the
 * ally area and, once the formation popup is closed, at the slots. Callbacks from popups set local
 * flags, and the coroutine waits on these. CleanUp unlocks the tabs and hides the guides, both
 * when the coroutine reaches its end and when StopOnboarding cuts it off.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>
/// The first visit: what journeys are, where a team leaves, who can go, and where it comes back. Meanwhile the tabs rest.
/// </summary>
public sealed class ExpeditionOnboardingController(ExpeditionViewController viewController)
{
    private const float HAND_EULER_Z = 15;
    private const double PROGRESS_GUIDE_DURATION_SEC = 3;
    private const double BLIND_RESUME_DELAY_SEC = 0.4;
    private const double LONGEST_BLIND_SEC = 1.4;

    /// <summary>Above the popups.</summary>
    private const int GUIDE_MESSAGE_SORTING_ORDER = 300;

    private static readonly Vector2 HAND_OFFSET = new(20, -35);

    private Routine? _coOnboarding;

    public bool IsRunning => _coOnboarding is { IsOver: false };

    public void StartOnboarding()
    {
        if (!IsRunning)
            _coOnboarding = App.Coroutine(Co_RunOnboarding());
    }

    /// <summary>Wherever it is: the screen is the player's again.</summary>
    public void StopOnboarding()
    {
        if (!IsRunning)
            return;
        // A released coroutine does not reach its own last line, so CleanUp has to be called here
        // or the tabs would stay locked.
        App.ReleaseCoroutine(ref _coOnboarding);
        CleanUp();
    }

    private IEnumerator Co_RunOnboarding()
    {
        TabViewManager.SetAllTabsInteractable(false);
        var isExplained = false;
        CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.Expedition, () => isExplained = true);
        yield return CoroutineUtil.WaitUntil(() => isExplained);
        // If the blind or a free region is missing, the tour is skipped with a log entry but still
        // runs on to CleanUp.
        if (!RenewOnboardingManager.Blind.Exists(out var blind))
            Log.Error("[ExpeditionOnboardingController] Blind가 null입니다.");
        else if (!viewController.ShowFreeRegion().Exists(out var region))
            Log.Warning("[ExpeditionOnboardingController] Dispatch Rect를 찾지 못했습니다.");
        else
            yield return Co_ShowTheWay(blind, region);
        CleanUp();
    }

    private IEnumerator Co_ShowTheWay(OnboardingBlind blind, ExpeditionRegionView region)
    {
        var (isAsked, isFormationShown, isFormationHidden) = (false, false, false);
        ShowGuideMessage(LocaleKey.EXPEDITION_ONBOARDING_1, 0.05f);
        yield return RenewOnboardingManager.Co_LetPress(
            region.DispatchButtonRect,
            HAND_OFFSET,
            HAND_EULER_Z,
            () =>
            {
                Click();
                viewController.ShowFormationPopupForOnboarding(
                    region.RegionInfo,
                    () => isFormationShown = true,
                    () => isFormationHidden = true
                );
                isAsked = true;
            }
        );
        HideGuideMessage();
        // Waits only after a press, since without one neither callback would come and the wait
        // would not end. Hidden without shown means that the popup did not open.
        if (isAsked)
            yield return CoroutineUtil.WaitUntil(() => isFormationShown || isFormationHidden);
        if (!isFormationShown)
            yield break; // no team can leave now
        yield return Co_WaitBlindReady(blind);
        yield return Co_Explain(blind, viewController.OnboardingAllysAreaRect, LocaleKey.EXPEDITION_ONBOARDING_2, 0.15f);
        yield return CoroutineUtil.WaitUntil(() => isFormationHidden);
        yield return Co_WaitBlindReady(blind);
        // Taken before the explanation, so reading time counts towards the three seconds: a touch
        // after one second leaves two to wait, a touch after four leaves none. If the slots have
        // no place on screen, the full three seconds pass.
        var start = Time.Now;
        yield return Co_Explain(blind, viewController.OnboardingExpeditionSlotsRect, LocaleKey.EXPEDITION_ONBOARDING_3, 0.12f);
        yield return CoroutineUtil.WaitUntil(() => Time.Now - start >= PROGRESS_GUIDE_DURATION_SEC);
    }

    /// <summary>Until a touch anywhere, or until the place has gone.</summary>
    private static IEnumerator Co_Explain(OnboardingBlind blind, RectTransform? target, string localeKey, float height)
    {
        // Without a place to point at, the step is left out and the tour goes on.
        if (!target.Exists(out var place))
            yield break;
        ShowGuideMessage(localeKey, height);
        yield return blind.Co_Ask(place, Click, allowFullScreenTouch: true);
        HideGuideMessage();
    }

    private static void Click() => AudioHelper.PlaySFX(SoundData.Button_Click);

    /// <summary>The one before has gone.</summary>
    private static IEnumerator Co_WaitBlindReady(OnboardingBlind blind)
    {
        // The limit keeps a blind that stays visible from holding up the tour: at most 1.4 seconds
        // here and 0.4 below, so about 1.8 in all.
        yield return CoroutineUtil.WaitForSecondsOrWhile(LONGEST_BLIND_SEC, () => blind.IsVisible);
        yield return CoroutineUtil.WaitForSeconds(BLIND_RESUME_DELAY_SEC);
    }

    private static void ShowGuideMessage(string localeKey, float height)
    {
        // A missing message box costs the text, not the step.
        if (!RenewOnboardingManager.Message.Exists(out var message))
            return;
        message.SetY(height);
        message.ShowAtSortingOrder(localeKey.Locale(), GUIDE_MESSAGE_SORTING_ORDER, null);
    }

    private static void HideGuideMessage() => RenewOnboardingManager.Message.Alive()?.Hide(isImmediately: true, null);

    /// <summary>
    /// Tolerates guides that are gone or were not shown, so it can run at whatever point the tour
    /// stopped.
    /// </summary>
    private static void CleanUp()
    {
        RenewOnboardingManager.Blind.Alive()?.CancelAppear();
        RenewOnboardingManager.GuideHands.Alive()?.HideHand();
        HideGuideMessage();
        TabViewManager.SetAllTabsInteractable(true);
    }
}

using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The first visit: what journeys are, where a team leaves, who can go, and where it comes back. Meanwhile the tabs rest.</summary>
public sealed class ExpeditionOnboardingController(ExpeditionViewController viewController)
{
    private const float HAND_EULER_Z = 15;
    private const double PROGRESS_GUIDE_DURATION_SEC = 3, BLIND_RESUME_DELAY_SEC = 0.4, LONGEST_BLIND_SEC = 1.4;

    /// <summary>Above the popups.</summary>
    private const int GUIDE_MESSAGE_SORTING_ORDER = 300;

    private static readonly Vector3 HAND_OFFSET = new(20, -35, 0);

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
        App.ReleaseCoroutine(ref _coOnboarding);
        CleanUp();
    }

    private IEnumerator Co_RunOnboarding()
    {
        TabViewManager.SetAllTabsInteractable(false);
        var isExplained = false;
        CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.Expedition, () => isExplained = true);
        yield return CoroutineUtil.WaitUntil(() => isExplained);
        if (!RenewOnboardingManager.Blind.Exists(out var blind) || !RenewOnboardingManager.GuideHands.Exists(out var guideHands))
            Log.Error("[ExpeditionOnboardingController] Blind 또는 GuideHands가 null입니다.");
        else if (!viewController.ShowOnboardingRegion().Exists(out var region))
            Log.Warning("[ExpeditionOnboardingController] Dispatch Rect를 찾지 못했습니다.");
        else
            yield return Co_ShowTheWay(blind, guideHands, region);
        CleanUp();
    }

    private IEnumerator Co_ShowTheWay(OnboardingBlind blind, OnboardingGuideHands guideHands, ExpeditionRegionView region)
    {
        var (isAsked, isFormationShown, isFormationHidden) = (false, false, false);
        ShowGuideMessage(LocaleKey.EXPEDITION_ONBOARDING_1, 0.05f);
        guideHands.ShowHand(EGuideHandType.Normal, region.DispatchButtonRect.Object.Position + HAND_OFFSET, HAND_EULER_Z);
        Highlight(blind, region.DispatchButtonRect, allowFullScreenTouch: false, () =>
        {
            guideHands.HideHand();
            viewController.ShowFormationPopupForOnboarding(region.RegionInfo, () => isFormationShown = true, () => isFormationHidden = true);
            isAsked = true;
        });
        yield return CoroutineUtil.WaitUntil(() => isAsked && (isFormationShown || isFormationHidden));
        if (!isFormationShown)
            yield break; // no team can leave now
        yield return Co_WaitBlindReady(blind);
        yield return Co_Explain(blind, viewController.OnboardingAllysAreaRect, LocaleKey.EXPEDITION_ONBOARDING_2, 0.15f, () => isFormationHidden);
        yield return CoroutineUtil.WaitUntil(() => isFormationHidden);
        yield return Co_WaitBlindReady(blind);
        var start = Time.Now;
        yield return Co_Explain(blind, viewController.OnboardingExpeditionSlotsRect, LocaleKey.EXPEDITION_ONBOARDING_3, 0.12f, static () => false);
        yield return CoroutineUtil.WaitUntil(() => Time.Now - start >= PROGRESS_GUIDE_DURATION_SEC);
    }

    /// <summary>Until a touch anywhere, or until the place has gone.</summary>
    private static IEnumerator Co_Explain(OnboardingBlind blind, RectTransform? target, string localeKey, float height, Func<bool> isGone)
    {
        if (!target.Exists(out var place))
            yield break;
        var isRead = false;
        ShowGuideMessage(localeKey, height);
        Highlight(blind, place, allowFullScreenTouch: true, () => isRead = true);
        yield return CoroutineUtil.WaitUntil(() => isRead || isGone());
    }

    private static void Highlight(OnboardingBlind blind, RectTransform place, bool allowFullScreenTouch, Action onTouch)
    {
        blind.CancelAppear();
        blind.Appear(place, () =>
        {
            AudioHelper.PlaySFX(SoundData.Button_Click);
            HideGuideMessage();
            onTouch();
        }, allowFullScreenTouch);
    }

    /// <summary>The one before has gone.</summary>
    private static IEnumerator Co_WaitBlindReady(OnboardingBlind blind)
    {
        yield return CoroutineUtil.WaitForSecondsOrWhile(LONGEST_BLIND_SEC, () => blind.IsVisible);
        yield return CoroutineUtil.WaitForSeconds(BLIND_RESUME_DELAY_SEC);
    }

    private static void ShowGuideMessage(string localeKey, float height)
    {
        if (!RenewOnboardingManager.Message.Exists(out var message))
            return;
        message.SetY(height);
        message.ShowAtSortingOrder(localeKey.Locale(), GUIDE_MESSAGE_SORTING_ORDER, null);
    }

    private static void HideGuideMessage() => RenewOnboardingManager.Message.Alive()?.Hide(isImmediately: true, null);

    private static void CleanUp()
    {
        RenewOnboardingManager.Blind.Alive()?.CancelAppear();
        RenewOnboardingManager.GuideHands.Alive()?.HideHand();
        HideGuideMessage();
        TabViewManager.SetAllTabsInteractable(true);
    }
}

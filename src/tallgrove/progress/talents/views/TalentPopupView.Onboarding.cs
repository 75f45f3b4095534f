using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The first talent: all but the next press is dim, and the game pays what is missing.</summary>
public sealed partial class TalentPopupView
{
    private const float HAND_ANGLE = 22;
    private const double BEFORE_PRICE = 0.25;

    private Routine? _coOnboarding;

    public void PlayOnboarding()
    {
        var id = DefineHelper.GetDefineInt(StaticDefine.TUT_TALENT_ID);
        if (_coOnboarding is not null || RenewOnboardingManager.HasUiGuide || !_cardsByID.Find(card => card.Inst.ID == id).Exists(out var card) || !card.Inst.IsAccessible)
            return;
        var currency = CurrencyTypeConvertHelper.ConvertFromTalentCost(card.Inst.CostType);
        if (card.Inst.CostValue - CurrencyManager.GetCurrencyAmount(currency) is > 0 and var missing)
            CurrencyManager.Get(currency, missing, new GetSource(EEarnLocationType.free, "onboarding"), isSaveImmediately: true);
        Refresh(scrollToFocus: false);
        ScrollToCard(card, immediately: true);
        _coOnboarding = StartRoutine(Co_PlayOnboarding(card));
    }

    private IEnumerator Co_PlayOnboarding(TalentCardView card)
    {
        yield return null; // the board has moved
        yield return Co_Guide(card.CardRect, () => OnClickCard(card), () => _purchaseView.Inst == card.Inst);
        if (_purchaseView.Inst == card.Inst)
        {
            yield return CoroutineUtil.WaitForSecondsUnscaled(BEFORE_PRICE);
            yield return Co_Guide(_purchaseView.RTF_PurchaseBtn, _purchaseView.Buy, () => card.Inst.IsOpen);
        }
        EndOnboarding();
    }

    /// <summary>Whoever does not want to is free after a while.</summary>
    private static IEnumerator Co_Guide(RectTransform target, Action onClick, Func<bool> isDone)
    {
        RenewOnboardingManager.Blind.Alive()?.Appear(target, onClick, allowFullScreenTouch: false);
        RenewOnboardingManager.GuideHands.Alive()?.ShowHand(EGuideHandType.Normal, new Vector3(target.Centre, 0), HAND_ANGLE);
        for (var end = Time.UnscaledNow + OnboardingRunTimeTask.LONGEST_REFUSAL; !isDone() && Time.UnscaledNow < end;)
            yield return null;
        RenewOnboardingManager.GuideHands.Alive()?.HideHand();
    }

    private void EndOnboarding()
    {
        if (_coOnboarding is null)
            return;
        this.ReleaseCoroutine(ref _coOnboarding);
        RenewOnboardingManager.Blind.Alive()?.Disappear();
        RenewOnboardingManager.GuideHands.Alive()?.HideHand();
    }

    protected override void OnDisable() => EndOnboarding();
}

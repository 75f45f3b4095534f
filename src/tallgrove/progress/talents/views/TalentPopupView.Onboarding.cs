/*
 * Builds a walk of two guided presses, on the card and then on the buy button, and hands it to
 * RenewOnboardingManager. The presses run OnClickCard and Buy, the same methods as the player's
 * own. _walk keeps the walk, so a repeated call plays a registered one again and builds no second.
 */
namespace Tallgrove.Progress;

/// <summary>
/// The first talent. The game pays what is missing, once: whoever spends it elsewhere is led here again when he can pay himself.
/// </summary>
public sealed partial class TalentPopupView
{
    private const int ONBOARDING_ID = 1009;

    private OnboardingRunTimeTask_Walk? _walk;

    public void PlayOnboarding()
    {
        var id = DefineHelper.GetDefineInt(StaticDefine.TUT_TALENT_ID);
        // Whoever can pay is led here each time; whoever cannot, only if this onboarding has not
        // been started before. A missing card or a talent that is not accessible ends it in either
        // case.
        if (
            !_cardsByID.Find(card => card.Inst.ID == id).Exists(out var card)
            || !card.Inst.IsAccessible
            || !card.Inst.IsCostable && EventCollector.HasEventCountWithParam(EGlobalEventType.StartOnboarding, ONBOARDING_ID)
        )
            return;
        if (_walk is not { IsRegistered: true })
        {
            _walk = new OnboardingRunTimeTask_Walk(
                new GuidedPress(
                    () => new OnboardingInfo(card.CardRect, () => OnClickCard(card)),
                    () => card.Inst.IsOpen || _purchaseView.Inst == card.Inst
                )
                {
                    Prepare = () => MakeAffordable(card),
                    Rest = 0.25f,
                },
                new GuidedPress(() => new OnboardingInfo(_purchaseView.RTF_PurchaseBtn, _purchaseView.Buy), () => card.Inst.IsOpen)
            );
            RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(ONBOARDING_ID, 1));
        }
        RenewOnboardingManager.TryPlay(ONBOARDING_ID);
    }

    private void MakeAffordable(TalentCardView card)
    {
        var currency = CurrencyTypeConvertHelper.ConvertFromTalentCost(card.Inst.CostType);
        OnboardingRunTimeTask_AddCurrency.TopUp(currency, card.Inst.CostValue);
        // Does not scroll, since the focus picked there may be another card than this one.
        Refresh(scrollToFocus: false);
        ScrollToCard(card, immediately: true);
    }
}

namespace Tallgrove.Progress;

/// <summary>A hand leads to the first talent, and the game pays what is missing for it.</summary>
public sealed partial class TalentPopupView
{
    private const float HAND_ANGLE = 22;

    private GuideHand? _hand;

    public void PlayOnboarding()
    {
        var id = DefineHelper.GetDefineInt(StaticDefine.TUT_TALENT_ID);
        if (_hand.Exists() || !_cardsByID.Find(card => card.Inst.ID == id).Exists(out var card) || !card.Inst.IsAccessible || !Assets.Load<GuideHand>("UI/GuideHand").Exists(out var template))
            return;
        var currency = CurrencyTypeConvertHelper.ConvertFromTalentCost(card.Inst.CostType);
        if (card.Inst.CostValue - CurrencyManager.GetCurrencyAmount(currency) is > 0 and var missing)
            CurrencyManager.Get(currency, missing, new GetSource(EEarnLocationType.free, "onboarding"), isSaveImmediately: true);
        Refresh(scrollToFocus: false);
        ScrollToCard(card, immediately: true);
        _hand = Templates.Copy(template, RTF_Content.Object);
        _hand.SetEulerZ(HAND_ANGLE);
        ShowHandAt(card.CardRect);
        _hand.Show();
    }

    private void ShowHandAt(RectTransform target)
    {
        _hand!.Object.SetParent(target.Object, keepPlace: false);
        _hand.Object.Rect!.AnchoredPosition = default;
    }

    private void EndOnboarding() => _hand.Alive()?.Object.Destroy();
}

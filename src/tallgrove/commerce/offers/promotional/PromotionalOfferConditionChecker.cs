namespace Tallgrove.Commerce;

/// <summary>Waits for what opens one offer.</summary>
public sealed class PromotionalOfferConditionChecker
{
    private readonly PromotionalOfferPopupDef _popupDef;
    private readonly Action<PromotionalOfferConditionChecker> _onShowPopup;
    private double _readyAt;

    public PromotionalOfferDef Def { get; }
    public PromotionalOfferPopupDef PopupDef => _popupDef;

    /// <summary>It is for a player like this one.</summary>
    public bool IsActive => _popupDef.IsActive;

    public PromotionalOfferConditionChecker(PromotionalOfferDef def, Action<PromotionalOfferConditionChecker> onShowPopup)
    {
        (Def, _popupDef, _onShowPopup) = (def, def.PopupDef!, onShowPopup);
        foreach (var type in def.ConditionGroup!.Types)
            EventCollector.RegistListener(type, CheckShowCondition);
    }

    public void Release()
    {
        foreach (var type in Def.ConditionGroup!.Types)
            EventCollector.UnregistListener(type, CheckShowCondition);
    }

    /// <summary>It came to nothing: the next event may open it.</summary>
    public void FulfillCoolTime() => _readyAt = 0;

    public void ResetCoolTime() => _readyAt = Time.Now + _popupDef.CoolTime;

    private void CheckShowCondition(IEventInfo eventInfo)
    {
        if (Time.Now < _readyAt || !IsActive || !IsOpen(Def.CategoryType) || !Def.ConditionGroup!.IsMatched(eventInfo))
            return;
        ResetCoolTime();
        _onShowPopup(this);
    }

    /// <summary>Both collectors at once are only shown to whoever asks for them.</summary>
    private static bool IsOpen(EPromotionalOfferCategory category) =>
        category switch
        {
            EPromotionalOfferCategory.OneTimeOffer => AdsHelper.Interstitial.IsOnByRemoteConfig
                && !User.NoAds
                && !RVNoAdsManager.IsSkipAllAds
                && RVSkipTicketManager.IsInterstitialEnabled,
            EPromotionalOfferCategory.ChapterPackOffer_Repeat => RemoteConfigCacher.GetInt(RemoteConfig.CP_POP_UPG_AB, 0) >= 1,
            EPromotionalOfferCategory.ChapterPackOffer_OneTime => RemoteConfigCacher.GetInt(RemoteConfig.CP_POP_NEST_AB, 0) >= 1,
            EPromotionalOfferCategory.AllyPackOffer_Repeat or EPromotionalOfferCategory.AllyPackOffer_OneTime => RemoteConfigCacher.GetInt(
                RemoteConfig.AB_AP_POP_ACT,
                0
            ) >= 1,
            EPromotionalOfferCategory.EggCollector => EggCollectManager.IsEnableByStaticDefine()
                && EggCollectManager.IsProductExposed()
                && !EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter),
            _ => false,
        };
}

/*
 * Listens for the events that can open one promotional offer and calls back when one of them fits.
 * An event has to pass the cooldown, the player check, the switch for the offer's category and the
 * offer's own conditions. The owner can start or lift the cooldown from outside and must call
 * Release, which takes the listeners off again.
 */
namespace Tallgrove.Commerce;

/// <summary>Waits for what opens one offer.</summary>
public sealed class PromotionalOfferConditionChecker
{
    private readonly PromotionalOfferPopupDef _popupDef;
    private readonly Action<PromotionalOfferConditionChecker> _onShowPopup;
    /// <summary>
    /// In the seconds of Time.Now. Zero, the value at the start and after FulfillCoolTime, means
    /// ready at once.
    /// </summary>
    private double _readyAt;

    public PromotionalOfferDef Def { get; }
    public PromotionalOfferPopupDef PopupDef => _popupDef;

    /// <summary>It is for a player like this one.</summary>
    public bool IsActive => _popupDef.IsActive;

    /// <summary>
    /// The definition must have both a popup definition and a condition group, since neither is
    /// checked here. Listening begins at once, so events may call back before the creator has
    /// finished its own setup.
    /// </summary>
    public PromotionalOfferConditionChecker(PromotionalOfferDef def, Action<PromotionalOfferConditionChecker> onShowPopup)
    {
        (Def, _popupDef, _onShowPopup) = (def, def.PopupDef!, onShowPopup);
        foreach (var type in def.ConditionGroup!.Types)
            EventCollector.RegistListener(type, CheckShowCondition);
    }

    /// <summary>
    /// Goes through the same types with the same handler as the constructor. A listener left behind
    /// would keep this object alive and still open offers.
    /// </summary>
    public void Release()
    {
        foreach (var type in Def.ConditionGroup!.Types)
            EventCollector.UnregistListener(type, CheckShowCondition);
    }

    /// <summary>It came to nothing: the next event may open it.</summary>
    public void FulfillCoolTime() => _readyAt = 0;

    /// <summary>
    /// With a CoolTime of 30, a call at 100 sets 130: an event at 129 is dropped, one at 130
    /// passes.
    /// </summary>
    public void ResetCoolTime() => _readyAt = Time.Now + _popupDef.CoolTime;

    private void CheckShowCondition(IEventInfo eventInfo)
    {
        // An event that fails here leaves the cooldown as it was, so it costs the offer nothing.
        if (Time.Now < _readyAt || !IsActive || !IsOpen(Def.CategoryType) || !Def.ConditionGroup!.IsMatched(eventInfo))
            return;
        // Has to come before the callback, which may call FulfillCoolTime to undo it. The other
        // way round, an offer that was turned down would still have to wait.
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
            EPromotionalOfferCategory.ChapterPackOffer_Repeat => IsOn(RemoteConfig.CP_POP_UPG_AB),
            EPromotionalOfferCategory.ChapterPackOffer_OneTime => IsOn(RemoteConfig.CP_POP_NEST_AB),
            EPromotionalOfferCategory.AllyPackOffer_Repeat => IsOn(RemoteConfig.AB_AP_POP_ACT),
            EPromotionalOfferCategory.AllyPackOffer_OneTime => IsOn(RemoteConfig.AB_AP_POP_ACT),
            EPromotionalOfferCategory.EggCollector => EggCollectManager.IsEnableByStaticDefine()
                && EggCollectManager.IsProductExposed()
                && !EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter),
            _ => false,
        };

    /// <summary>
    /// A key without a value reads as 0 and so counts as off.
    /// </summary>
    private static bool IsOn(string key) => RemoteConfigCacher.GetInt(key, 0) >= 1;
}

namespace Tallgrove.World;

/// <summary>A chain of products, one after the other, each for a while.</summary>
public sealed partial class BotManager
{
    private OfferViewController _offerViews = null!;

    /// <summary>The next of the chain that the player does not have: a killed run may have sold one without a word.</summary>
    private BotOfferDef? CurrentOffer
    {
        get
        {
            for (var i = _saveData.Offer.OfferIndex; StaticsBotOffer.GetDefByOrder(i) is { } offer; i++)
                if (ShopManager.GetProduct(offer.ProductID) is not { IsSoldOut: true })
                    return offer;
            return null;
        }
    }

    private OfferTerms? Terms => GetOfferProduct() is { } product ? new OfferTerms(product, _saveData.Offer.EndTime) : null;

    /// <summary>The chapter's main screen is there: what was on offer still is.</summary>
    public static void TryLoadViews() => Instance?._offerViews.Refresh();

    /// <summary>None while nobody sells it.</summary>
    public IShopProduct? GetOfferProduct() => CurrentOffer is { ProductID: > 0 } offer ? ShopManager.GetProduct(offer.ProductID) : null;

    /// <summary>The next one of the chain is on offer for the rest of the time.</summary>
    public void OnPurchaseOfferProduct(IShopProduct product)
    {
        if (product.NumberOfPurchased > 0)
            _saveData.Offer.AddOfferIndex();
        _saveData.ReserveSave(RESERVE_SAVE_SEC);
    }

    public static void Cheat_ForceOfferPopup()
    {
        if (Instance is not { } manager)
            Log.Warning("BotManager 미초기화 또는 세이브 없음");
        else if (manager.CurrentOffer is not { } offer)
            Log.Warning("[BotManager] Cheat_ForceOfferPopup: 체인 오퍼가 모두 완료된 상태입니다.");
        else
        {
            manager.StartOffer(offer);
            manager._offerViews.TryShowPopup(immediately: false, EOffersShowMethod.offer);
        }
    }

    /// <summary>The player has bought something here, or can afford nothing.</summary>
    private void TryStartOffer()
    {
        if (
            !_offerViews.IsStanding
            && CurrentOffer is { } offer
            && IsOfferCooltimePassed(offer)
            && (_hasUpgradeOccurredInPopup || !CanUpgradeAnyBotAbility())
            && GetOfferProduct() is not null
        )
        {
            StartOffer(offer);
            _offerViews.OpenUnasked();
        }
    }

    private bool IsOfferCooltimePassed(BotOfferDef offer) =>
        _saveData.Offer.EndTime == default || GameClock.Now >= _saveData.Offer.EndTime.AddMinutes(offer.Cooltime);

    private bool CanUpgradeAnyBotAbility() =>
        _abilityInstsByType.Values.Any(static ability =>
            ability is { Type: not (EBotAbilityType.CargoBot_Count or EBotAbilityType.HunterBot_Count), CanUpgrade: true }
        );

    private void StartOffer(BotOfferDef offer)
    {
        _saveData.Offer.Start(GameClock.Now, GameClock.Now.AddHours(offer.ActiveDuration));
        _saveData.ReserveSave(RESERVE_SAVE_SEC);
        _offerViews.Refresh();
    }
}

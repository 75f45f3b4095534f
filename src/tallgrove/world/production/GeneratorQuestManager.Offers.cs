/*
 * Sells what a station's creature carries, through one timed offer for each unit, Air and Ground.
 * A lost fight or a dead player leads to TryActivateOffer, which writes the product and the end
 * time into the saved segment. The views hold no terms of their own: they ask GetTerms, which
 * reads that segment, and UpdateOffers refreshes them from the manager's status loop. Beginning an
 * offer clears AvailableActivate, so the flag must be set again before the same unit can begin
 * another. Showing and buying come back as callbacks that mark the segment.
 */
namespace Tallgrove.World;

/// <summary>
/// Whoever could not catch a station's creature may buy what it carries: for a while, and once until the station has been
/// paid something.
/// </summary>
public sealed partial class GeneratorQuestManager
{
    /// <summary>
    /// The order counts: OnTryShowFirstOffer asks Air before Ground and stops at the first that
    /// opens.
    /// </summary>
    private static readonly EGeneratorQuestUnit[] s_units = [EGeneratorQuestUnit.Air, EGeneratorQuestUnit.Ground];

    private readonly Dictionary<EGeneratorQuestUnit, OfferViewController> _offerViews = [];

    /// <summary>What has not been seen yet, one at a time.</summary>
    public static bool TryFirstShowOffer() => Instance?.OnTryShowFirstOffer() ?? false;

    /// <summary>
    /// Needs the loaded save, since the callbacks made here read and write the unit's segment.
    /// Other methods index _offerViews without a check, so both units must be entered before any of
    /// them runs.
    /// </summary>
    private void CreateOfferViews()
    {
        _offerViews[EGeneratorQuestUnit.Air] = Make<GeneratorOfferPopup_Air>(EGeneratorQuestUnit.Air);
        _offerViews[EGeneratorQuestUnit.Ground] = Make<GeneratorOfferPopup_Ground>(EGeneratorQuestUnit.Ground);

        OfferViewController Make<T>(EGeneratorQuestUnit unit)
            where T : OfferPopup, new() =>
            OfferViewController.Of<T>(
                $"GeneratorQuest/Prefabs/GeneratorOfferButtonView_{unit}",
                () => GetTerms(unit),
                _ => OnPurchasedOfferProduct(unit),
                () => OnShowOffer(unit)
            );
    }

    private void ReleaseOfferViews()
    {
        foreach (var views in _offerViews.Values)
            views.DestroyViews();
        _offerViews.Clear();
    }

    /// <summary>
    /// Whatever is not a spino counts as Air.
    /// </summary>
    private static EGeneratorQuestUnit UnitOf(GeneratorQuestEnemy enemy) =>
        enemy.EnemyTypeEnum.IsSpino() ? EGeneratorQuestUnit.Ground : EGeneratorQuestUnit.Air;

    private SaveSegment_Offer OfferOf(EGeneratorQuestUnit unit) => _saveData.AddGetSegment_Offer(unit);

    // ---- when it begins

    /// <summary>A long fight by the water, or a dragonfly that was almost caught.</summary>
    private void OnLostTarget(GeneratorQuestEnemy enemy)
    {
        // The two units differ in what follows: a ground offer just begins here, while an air
        // offer is also opened at once if its view stands.
        if (UnitOf(enemy) == EGeneratorQuestUnit.Ground)
        {
            // Without a configured value the limit is 0 seconds, so a fight of any length is
            // enough.
            if (enemy.LastBattleTime >= RemoteConfigCacher.GetFloat(RemoteConfig.GENERATOR_OFFER_GROUND_CONDITION_SEC, 0))
                TryActivateOffer(EGeneratorQuestUnit.Ground);
        }
        else if (
            enemy.RemainHPRatio <= RemoteConfigCacher.GetFloat(RemoteConfig.GENERATOR_OFFER_AIR_CONDITION_HP_RATE, 0)
            && TryActivateOffer(EGeneratorQuestUnit.Air)
        )
            TryShowOffer(EGeneratorQuestUnit.Air);
    }

    private void OnPlayerDiedByEnemy(GeneratorQuestEnemy enemy) => TryActivateOffer(UnitOf(enemy));

    /// <summary>Nothing begins for what nobody sells, or the player has.</summary>
    private bool TryActivateOffer(EGeneratorQuestUnit unit)
    {
        var isGround = unit == EGeneratorQuestUnit.Ground;
        var key = isGround ? RemoteConfig.GENERATOR_OFFER_GROUND_SHOWING_MINS : RemoteConfig.GENERATOR_OFFER_AIR_SHOWING_MINS;
        var minutes = RemoteConfigCacher.GetInt(key, 0);
        // A chapter without a quest gives product -1.
        var (offer, productID) = (OfferOf(unit), CurrentQuest?.GetCurrentOfferProductID(unit) ?? -1);
        // Leaves before anything is written, so a try that fails here keeps AvailableActivate for
        // a later one.
        if (!offer.AvailableActivate || ShopManager.GetProduct(productID) is not { IsSoldOut: false })
            return false;
        (offer.AvailableActivate, offer.ActiavtedProductID, offer.IsFirstShown, offer.IsPurchased) = (false, productID, false, false);
        // With 30 minutes configured, an offer begun at 12:00 ends at 12:30. Without a value it is
        // 0 minutes, and the end equals the beginning.
        offer.DeactivateAtUTC = GameClock.Now.AddMinutes(minutes);
        ReserveSave();
        return true;
    }

    private void MakeAllOffersAvailable()
    {
        // Touches the flag alone: an offer that is running keeps its product and its end time.
        foreach (var unit in s_units)
            OfferOf(unit).AvailableActivate = true;
        ReserveSave();
    }

    // ---- while it stands

    private OfferTerms? GetTerms(EGeneratorQuestUnit unit) =>
        OfferOf(unit) is { IsPurchased: false, ActiavtedProductID: > 0 } offer
        && ShopManager.GetProduct(offer.ActiavtedProductID) is { } product
            ? new OfferTerms(product, offer.DeactivateAtUTC)
            : null;

    private void UpdateOffers()
    {
        foreach (var views in _offerViews.Values)
            views.Refresh();
    }

    private bool OnTryShowFirstOffer()
    {
        // IsFirstShown is also false for a unit that has had no offer yet, so the standing check
        // in TryShowOffer decides. The flag is set by OnShowOffer, not here.
        foreach (var unit in s_units)
            if (!OfferOf(unit).IsFirstShown && TryShowOffer(unit))
                return true;
        return false;
    }

    private bool TryShowOffer(EGeneratorQuestUnit unit)
    {
        if (!_offerViews[unit].IsStanding)
            return false;
        _offerViews[unit].OpenUnasked();
        return true;
    }

    private void OnShowOffer(EGeneratorQuestUnit unit)
    {
        OfferOf(unit).IsFirstShown = true;
        ReserveSave();
    }

    private void OnPurchasedOfferProduct(EGeneratorQuestUnit unit)
    {
        // From now on GetTerms gives null for this unit, until TryActivateOffer clears the mark
        // again.
        OfferOf(unit).IsPurchased = true;
        ReserveSave();
    }
}

/// <summary>Juice of dragonflies.</summary>
public sealed class GeneratorOfferPopup_Air : OfferPopup
{
    protected override string ViewPrefabPath => "GeneratorQuest/Prefabs/GeneratorOfferPopupView_Air";
    public override bool EndsAtOnce => false;
}

/// <summary>Fins of those who live in the water.</summary>
public sealed class GeneratorOfferPopup_Ground : OfferPopup
{
    protected override string ViewPrefabPath => "GeneratorQuest/Prefabs/GeneratorOfferPopupView_Ground";
    public override bool EndsAtOnce => false;
}

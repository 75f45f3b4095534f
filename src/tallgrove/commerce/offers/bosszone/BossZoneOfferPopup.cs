/*
 * Gives the boss offer's popup its prefab, purchase location, countdown text and sounds.
 * BossZoneOfferManager names BossZoneOfferPopup as its page type, and the manager's ZoneKey
 * selects the prefab, so the key and the prefab names must agree.
 */
namespace Tallgrove.Commerce;

/// <summary>Help against a boss who has just won, or almost.</summary>
public sealed class BossZoneOfferPopup : OfferPopup
{
    /// <summary>
    /// For chapter 3, stage 5 the path ends in "_3_5". If the boss or its zone has no data, the key
    /// is empty and the path ends in the underscore.
    /// </summary>
    protected override string ViewPrefabPath => $"Shop/BossZoneOffer/BossZoneOfferPopupView_{BossZoneOfferManager.ZoneKey}";
    protected override EShopPurchaseLocation Location => EShopPurchaseLocation.OfferPopup;
}

public sealed partial class BossZoneOfferPopupView : OfferPopupView
{
    protected override string FormatRemainTime(string left) => $"<color=#768DEF>{LocaleKey.SPECIAL_OFFER_TIME.Locale()}</color> {left}";

    // ---- called by the clip that shows it

    public override void PlayShow() => AudioHelper.PlaySFX(SoundData.darkness_ambience_003, 0.42f);

    public void PlayBossAppear()
    {
        AudioHelper.PlaySFX(SoundData.machine_movement_019, 0.45f);
        AudioHelper.PlaySFX(SoundData.rock_impact_015, 0.38f, delay: 0.12f);
    }

    /// <summary>
    /// One call starts all three sounds; the delays let them set in at 0, 0.2 and 0.3.
    /// </summary>
    public void PlayBossSmoke()
    {
        AudioHelper.PlaySFX(SoundData.machine_movement_018, 0.52f);
        AudioHelper.PlaySFX(SoundData.dirty_water_splash_001, 0.54f, delay: 0.2f);
        AudioHelper.PlaySFX(SoundData.vivedodo_roar_034, 0.64f, delay: 0.3f);
    }

    public override void PlaySingleRewardAppear() => AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear, 0.7f);

    public override void PlayShowBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear, 0.53f);

    public override void PlayAnimateBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate, 0.22f);

    public override void PlayShineBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonShine, 0.18f);
}

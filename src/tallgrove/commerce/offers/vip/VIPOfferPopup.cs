/*
 * Shows one personal pack and plays the sounds of its entrance. The popup class supplies the
 * prefab, the shop location and the hiding rule, while the view fills in the goods through
 * ShowGoods. Slots and tooltip work together: pressing a slot opens the shared tooltip, and new
 * goods or a button event close it again.
 */
namespace Tallgrove.Commerce;

/// <summary>A pack for this very player.</summary>
public sealed class VIPOfferPopup : OfferPopup
{
    protected override string ViewPrefabPath => "Shop/VipOfferPopupView";
    protected override EShopPurchaseLocation Location => EShopPurchaseLocation.VIPOffer;
    protected override bool HidesAtOnce => true;
}

public sealed partial class VIPOfferPopupView : OfferPopupView
{
    private const int MAX_ITEM_COUNT = 4;
    private const float DESC_BUBBLE_OFFSET = 130;

    [Set]
    private RewardSlot _rewardSlot = null!;

    [Set]
    private RewardTooltip _tooltip = null!;

    /// <summary>
    /// Built by the first ShowGoods; later calls show their goods in the same rows.
    /// </summary>
    private Rows<RewardSlot>? _slots;

    protected override void ShowGoods(IShopProduct product)
    {
        // The slots are about to get other rewards, so a tooltip left open would describe the old
        // one.
        _tooltip.Hide();
        (_slots ??= new Rows<RewardSlot>(_rewardSlot, RTF_ItemContainer.Object)).Show(
            product.Items.Take(MAX_ITEM_COUNT),
            (slot, item) =>
            {
                // The slot hands over what was pressed, and the one shared tooltip opens there.
                // Take above limits the slots: of six items the first four are shown.
                slot.Init(pressed => _tooltip.Show(pressed, Object.Rect!, DESC_BUBBLE_OFFSET));
                slot.Set(item.ToReward());
            }
        );
        ShowValue(product, GO_ValueBadge, TMP_ValuePercent);
        LocaleHelper.Localize(TMP_ValueCaption, LocaleKey.COMMON_VALUE);
    }

    protected override string FormatRemainTime(string left) => left;

    public override void OnButtonEvent(Button button)
    {
        // Closed before the base acts on the button, so the tooltip does not outlast what the
        // press sets off.
        _tooltip.Hide();
        base.OnButtonEvent(button);
    }

    // ---- called by the clip that shows it

    public void PlayShowPopupSound()
    {
        AudioHelper.PlaySFX(SoundData.Positive_jingle, 0.7f);
        AudioHelper.PlaySFX(SoundData.CardGather1);
    }

    public void PlayShowZuviSound()
    {
        AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell_Glow, 0.5f, 0.8409f);
        AudioHelper.PlaySFX(SoundData.HE_RankPiggyPopup, 0.7f);
        // Delayed, so that it follows the two sounds above instead of blending into them.
        AudioHelper.PlaySFX(SoundData.coin_clink_007, 0.7f, delay: 0.15f);
    }

    public void PlayShowItemsSound()
    {
        AudioHelper.PlaySFX(SoundData.BestBubbleAppear, 0.6f, 1.12246f);
        AudioHelper.PlaySFX(SoundData.ChainOffer_03, 0.8f, delay: 0.1f);
    }

    public void PlayShowValueBadgeSound()
    {
        AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear, 0.9f);
        AudioHelper.PlaySFX(SoundData.Attack_Normal, 0.3f, delay: 0.25f);
    }

    public void PlayShowBuyButtonSound() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear, 0.7f);

    public void PlayButtonFlickSound() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate, 0.7f);

    public void PlayButtonShineSound() => AudioHelper.PlaySFX(SoundData.BuyButtonShine, 0.3f);
}

/*
 * Shows the welcome packs side by side, with a looping lava sound for as long as the popup is
 * open. The popup takes its products from WelcomeOfferManager, and the view deals them out to its
 * places and gives each the same buy callback. A press on a pack's button travels from
 * WelcomePackView through that callback to AskToBuy.
 */
namespace Tallgrove.Commerce;

/// <summary>Up to three packs side by side, each with a price of its own.</summary>
public sealed class WelcomeOfferPopup : OfferPopup
{
    private const float LAVA_VOLUME = 0.3f;

    /// <summary>
    /// Kept from OnShow to OnHide, because a looping sound does not end by itself and needs this
    /// handle to be stopped.
    /// </summary>
    private AudioPlayInfo _lavaSound;

    protected override string ViewPrefabPath => "AssetBundle/Assets/Chapter2_1/WelcomeOfferPopupView";
    protected override IShopProduct? NextProduct => WelcomeOfferManager.NextProduct;
    protected override IReadOnlyList<IShopProduct?> Offered => WelcomeOfferManager.Products;
    protected override string OfferKey => "WelcomeOffer";
    protected override bool HidesAtOnce => true;
    protected override bool TellsFailure => true;

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        _lavaSound = AudioHelper.PlaySFX(SoundData.Lava_bubble_ambience, LAVA_VOLUME, loop: true);
    }

    protected override void OnHide(bool skipAnim)
    {
        _lavaSound.Stop();
        base.OnHide(skipAnim);
    }
}

public sealed partial class WelcomeOfferPopupView : OfferView
{
    private const int PURCHASES_OF_EACH = 1;

    [Set]
    private List<WelcomePackView> _packs = [];

    public override void SetOfferData(IShopProduct product)
    {
        var products = WelcomeOfferManager.Products;
        // Runs over the places, not the products. With two products and three places the last one
        // gets null and hides itself; products beyond the last place are not shown.
        for (var i = 0; i < _packs.Count; i++)
            _packs[i].Show(products.ElementAtOrDefault(i), AskToBuy);
        LocaleHelper.Localize(TMP_Desc, LocaleKey.WELCOMEPACK_DESC, PURCHASES_OF_EACH);
    }

    public override void RefreshRemainTime(TimeSpan remainTime) =>
        TMP_Period.Text = $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} {remainTime.GetFormattedTime()}";

    /// <summary>
    /// Whichever button reports here, the popup is asked to close. Buying goes through the pack
    /// views.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Click_Close);

    // ---- called by the clip that shows it

    public void PlayPositiveJingleSound() => AudioHelper.PlaySFX(SoundData.Positive_jingle);

    public void PlayLavaBubbleSound() => AudioHelper.PlaySFX(SoundData.LP_Gauge);

    public void PlayHEPteroMixedSProductSound()
    {
        AudioHelper.PlaySFX(SoundData.HE_PteroSingleProduct);
        AudioHelper.PlaySFX(SoundData.BestBubbleAppear);
    }
}

/// <summary>One of the packs.</summary>
public sealed partial class WelcomePackView : UIBase
{
    [Set]
    private List<RewardView> _rewards = [];

    private IShopProduct? _product;
    private Action<Button, IShopProduct>? _onBuy;

    /// <param name="product">None: there are fewer packs than places.</param>
    public void Show(IShopProduct? product, Action<Button, IShopProduct> onBuy)
    {
        (_product, _onBuy) = (product, onBuy);
        // The parent is switched, so whatever else lies under it disappears with the pack. It is
        // switched on again when a later call brings a product.
        Object.Parent!.SetActive(product is not null);
        if (product is null)
            return;
        TMP_Name.Text = product.LocalizedProductName;
        TMP_Price.Text = product.LocalPrice;
        // Sold out decides both, so a pack shows either its buy button or the bought mark.
        BTN_Buy.Object.SetActive(!product.IsSoldOut);
        GO_Bought.SetActive(product.IsSoldOut);
        _rewards.Show(product);
    }

    /// <summary>
    /// The product is null only in a place that Show has switched off, where its button cannot be
    /// pressed.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onBuy?.Invoke(button, _product!);
}

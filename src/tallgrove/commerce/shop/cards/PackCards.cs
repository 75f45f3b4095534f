/*
 * Draws the cards of single packs on top of ShopPackView. Each TryDraw combines its own conditions
 * with base.TryDraw, and goes on to fill in the product only when all of them hold. Taps on a
 * pack's contents lead to Explain or to the ally's page, and the buy button is left to the base.
 * OneTimeOfferData describes one layout of a pack's contents and serves both the legendary and the
 * one-time card. Two cards also send an animation trigger when they come into sight, with
 * _isBecomeVisible to keep it from repeating.
 */
namespace Tallgrove.Commerce;

/// <summary>What helps in one zone, or with the first steps.</summary>
public sealed partial class ShopProductView_ChapterPack : ShopPackView
{
    /// <summary>It keeps its place until the game starts again.</summary>
    protected override bool IsShownSoldOut => true;

    protected override bool TryDraw()
    {
        if (!base.TryDraw())
            return false;
        IMG_Icon.Sprite = Product!.ProductThumbnail;
        // Comes after the sprite is set, because the native size is taken from the sprite.
        if (!ShopHelper.IsChapterPackUsingDirectCardNumber(Product.OrderInCategory))
            IMG_Icon.SetNativeSize();
        for (var i = 0; i < LIST_CLS_Item.Count; i++)
        {
            // Row i shows item i. With 4 rows and 2 items, rows 2 and 3 are switched off; items
            // beyond the last row are not drawn.
            var (row, item) = (LIST_CLS_Item[i], Product.GetProductItem(i));
            row.GO_Self.SetActive(item is not null);
            item?.Show(row.IMG_Icon, row.TMP_Amount);
        }
        return true;
    }

    public override void OnButtonEvent(Button button)
    {
        // FindIndex gives -1 for a button that belongs to no row, and the base then handles it.
        if (LIST_CLS_Item.FindIndex(row => row.BTN_Item == button) is >= 0 and var i)
            Explain(button, Product?.GetProductItem(i));
        else
            base.OnButtonEvent(button);
    }
}

/// <summary>More cards of a friend whom the player has.</summary>
public sealed partial class ShopProductView_GrowthPack : ShopPackView
{
    [Set]
    private readonly List<SceneObject> _purchaseCountGOs = [];

    /// <summary>In the shop the next one takes its place at once.</summary>
    protected override bool IsShownSoldOut => !Context!.IsShop && base.IsShownSoldOut;

    protected override bool TryDraw()
    {
        var card = Product?.Items.FirstOrDefault(static item => item.ItemTypeEnum == EShopProductItemType.Card_Ally);
        // base.TryDraw comes last, so a pack without ally cards, or for an ally that is not
        // collected or has no definition, is refused before the base draws anything.
        if (
            card is null
            || !AllyManagementManager.IsCollected(card.ItemId)
            || StaticsAlly.GetDef(card.ItemId) is not { } ally
            || !base.TryDraw()
        )
            return false;
        TMP_Desc.Text = Product!.LocalizedProductDesc;
        _purchaseCountGOs.ForEach(count => count.SetActive(Context!.IsShop));
        Show(LIST_GO_Epic, ally.Rarity == EAllyRarityType.Epic);
        Show(LIST_GO_Legend, ally.Rarity == EAllyRarityType.Legendary);
        Show(LIST_GO_Mythic, ally.Rarity == EAllyRarityType.Mythic);
        IMG_AllyIcon1.Sprite = IMG_AllyIcon2.Sprite = GachaEggHelper.LoadAllyThumbnail(ally.ID);
        TMP_CardCount.Text = $"x{card.Amount}";
        IMG_GradationMid.Colour = Colour.White.WithAlpha(ally.Rarity == EAllyRarityType.Legendary ? 0.4f : 0.3f);
        Product.GetProductItem(1)?.Show(IMG_CurrencyIcon1, TMP_CurrencyAmount1, "");
        Product.GetProductItem(2)?.Show(IMG_CurrencyIcon2, TMP_CurrencyAmount2, "");
        return true;

        static void Show(List<SceneObject> parts, bool isShown) => parts.ForEach(part => part.SetActive(isShown));
    }

    public override void OnButtonEvent(Button button)
    {
        // Item 0 is taken for the ally card and items 1 and 2 for the other contents, as in
        // TryDraw, so the order of a growth pack's items matters.
        if (button == BTN_ItemAlly)
            AllyManagementManager.ShowAllyCardInfoById(Product!.GetProductItem(0)!.ItemId);
        else if (button == BTN_Item1 || button == BTN_Item2)
            Explain(button, Product?.GetProductItem(button == BTN_Item1 ? 1 : 2));
        else
            base.OnButtonEvent(button);
    }
}

/// <summary>Cards of a legendary friend with gems, and without adverts in between where the pack says so.</summary>
public sealed partial class ShopProductView_LegendaryVivedodoPack : ShopPackView
{
    [Set]
    private readonly Animator? _AMT_Self = null;

    /// <summary>
    /// When off, OnUpdate does not watch the screen and the Show trigger is not sent.
    /// </summary>
    [Set]
    private readonly bool _enableVisibilityCheck;

    /// <summary>
    /// Layouts for the same pack. TryDraw fills each of them and shows those whose Type fits
    /// whether the pack holds a NoAds item.
    /// </summary>
    [Set]
    private readonly List<OneTimeOfferData> _datas = [];

    /// <summary>
    /// Set at first sight and cleared in OnDisable, so Show is sent once for each time the card is
    /// enabled.
    /// </summary>
    private bool _isBecomeVisible;

    protected override bool TryDraw()
    {
        if (!base.TryDraw())
            return false;
        var hasNoAds = Product!.IsContainItem(EShopProductItemType.NoAds);
        foreach (var data in _datas)
        {
            data.ShowIf(hasNoAds);
            data.Desc.Alive()?.Text = Product.LocalizedProductDesc;
            // Items are matched by type here, not by position as in ShowItems: ally cards go to
            // the card count and currency to the first row.
            foreach (var item in Product.Items)
                if (item.ItemTypeEnum == EShopProductItemType.Card_Ally)
                    data.CardCount.Alive()?.Text = $"x{item.Amount}";
                else if (item.ItemTypeEnum == EShopProductItemType.Currency && data.LIST_CLS_Items.Count > 0)
                    data.LIST_CLS_Items[0].CurrencyAmount.Text = $"{item.Amount}";
        }
        return true;
    }

    public override void OnButtonEvent(Button button)
    {
        // The ally is read from item 0, so it has to stand first in the pack. NoAds and Currency
        // are found by type, wherever they stand.
        if (button == BTN_ItemAlly1 || button == BTN_ItemAlly2)
            AllyManagementManager.ShowAllyCardInfoById(Product!.GetProductItem(0)!.ItemId);
        else if (button == BTN_ItemNoAds)
            Explain(button, Find(EShopProductItemType.NoAds));
        else if (button == BTN_ItemCurrency1 || button == BTN_ItemCurrency2)
            Explain(button, Find(EShopProductItemType.Currency));
        else
            base.OnButtonEvent(button);
    }

    private IShopProductItem? Find(EShopProductItemType type) => Product?.Items.FirstOrDefault(item => item.ItemTypeEnum == type);

    /// <summary>The friend jumps when the player comes to see it.</summary>
    protected override void OnUpdate()
    {
        if (_isBecomeVisible || !_enableVisibilityCheck || !UIHelper.IsVisibleOnScreen(_rtfSelf))
            return;
        _isBecomeVisible = true;
        _AMT_Self.Alive()?.SetTrigger("Show");
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _isBecomeVisible = false;
        _AMT_Self.Alive()?.SetTrigger("Hide");
    }
}

public enum EOneTimeOfferInfoType
{
    Unknown = -1,
    Normal = 1,
    NoAds = 10,
}

/// <summary>
/// One way to lay out what a pack holds: with quiet between the adverts, or without. Packs of legendary friends have it, too.
/// </summary>
public sealed class OneTimeOfferData
{
    [Set]
    public EOneTimeOfferInfoType Type = EOneTimeOfferInfoType.Unknown;

    [Set]
    public SceneObject GoSelf = null!;

    [Set]
    public Image? ImgZuvi = null;

    [Set]
    public Label? CardCount = null;

    [Set]
    public Label? Desc = null;

    /// <summary>In the order of the product's things.</summary>
    [Set]
    public List<Item> LIST_CLS_Items = [];

    public sealed class Item
    {
        [Set]
        public Image? CurrencyIcon = null;

        [Set]
        public Label CurrencyAmount = null!;
    }

    public void ShowIf(bool hasNoAds)
    {
        // Reads as (Type == NoAds) == hasNoAds: a NoAds layout is shown for true, a Normal or
        // Unknown one for false.
        var isShown = Type == EOneTimeOfferInfoType.NoAds == hasNoAds;
        GoSelf.SetActive(isShown);
        ImgZuvi.Alive()?.Object.SetActive(isShown);
    }

    /// <summary>
    /// Row i takes item i. A NoAds item is passed over but still uses up its index: with NoAds at 0
    /// and gems at 1, row 0 stays as it was and the gems go to row 1.
    /// </summary>
    public void ShowItems(IShopProduct product, string prefix = "x")
    {
        for (var i = 0; i < LIST_CLS_Items.Count; i++)
            if (product.GetProductItem(i) is { ItemTypeEnum: not EShopProductItemType.NoAds } item)
                item.Show(LIST_CLS_Items[i].CurrencyIcon, LIST_CLS_Items[i].CurrencyAmount, prefix);
    }
}

/// <summary>Quiet between the adverts, gems and a key: once, and cheaper for those who decide soon.</summary>
public sealed partial class ShopProductView_OneTimeOffer : ShopPackView
{
    /// <summary>Its row among the offers that open by themselves.</summary>
    private const int ONE_TIME_OFFER_ID = 101;

    [Set]
    private readonly List<OneTimeOfferData> _datas = [];

    /// <summary>
    /// A missing row, or one without a popup definition, gives false and so hides the offer.
    /// </summary>
    private static bool IsForLevel =>
        StaticsPromotionalOffer.GetByUniqueID(ONE_TIME_OFFER_ID)?.PopupDef is { } offer
        && UserManager.LevelData.HasReached(offer.ActiveLevel, offer.ActiveExp);

    protected override void OnCreate() => BTN_Buy.Sound = AudioHelper.SILENT_BUTTON;

    protected override bool TryDraw()
    {
        if (!IsForLevel || !RVSkipTicketManager.IsInterstitialEnabled || !ShopManager.GetIsEnableIS() || !base.TryDraw())
            return false;
        foreach (var data in _datas)
        {
            // The argument is fixed, so only layouts of type NoAds appear here, whatever items the
            // product holds.
            data.ShowIf(hasNoAds: true);
            data.ShowItems(Product!);
        }
        return true;
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Buy)
        {
            base.OnButtonEvent(button);
            return;
        }
        // A button that is neither of the first two counts as the third, so a new button on this
        // card needs its own branch.
        var place =
            button == BTN_Item1 ? 0
            : button == BTN_Item2 ? 1
            : 2;
        Explain(button, Product?.GetProductItem(place));
    }
}

/// <summary>For a month every video button pays at once.</summary>
public sealed partial class ShopProductView_RV_NoAds : ShopPackView
{
    [Set]
    private readonly Animator _AMT_Self = null!;

    private bool _isBecomeVisible;

    /// <summary>
    /// The product comes from the manager and not from the category's list, so a change to that
    /// list alone does not change what is offered here.
    /// </summary>
    protected override IShopProduct? PickSlot() => RVNoAdsManager.ShownProduct;

    protected override string Format(TimeSpan left) => left.GetFormattedTime_Clock();

    protected override void OnCreate() => BTN_Buy.Sound = AudioHelper.SILENT_BUTTON;

    protected override bool TryDraw()
    {
        if (RVNoAdsManager.IsSkipAllAds || !base.TryDraw())
            return false;
        IsFirstShowByAddNewProduct = false; // no dot calls for it
        TMP_Desc.Text = Product!.LocalizedProductDesc;
        return true;
    }

    protected override void OnUpdate()
    {
        if (_isBecomeVisible || !UIHelper.IsVisibleOnScreen(_rtfSelf))
            return;
        _isBecomeVisible = true;
        _AMT_Self.SetTrigger("Show");
    }

    /// <summary>
    /// Clears the flag so that Show is sent again after the next enabling. Unlike the legendary
    /// card, it sends no Hide trigger.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        _isBecomeVisible = false;
    }
}

/// <summary>Somebody who carries all eggs of a chapter home, for good.</summary>
public sealed partial class ShopProductView_EggCollector : ShopPackView
{
    /// <summary>
    /// Inside this popup the base chooses the product, and a collector already active in the
    /// current chapter does not hide the card.
    /// </summary>
    private bool IsAllOfferPopup => Context!.Location == EShopPurchaseLocation.EggCollector_AllOffer;

    /// <summary>
    /// Outside the popup only a pack for the current chapter will do; if there is none, the result
    /// is null.
    /// </summary>
    protected override IShopProduct? PickSlot() =>
        IsAllOfferPopup
            ? base.PickSlot()
            : Products.FirstOrDefault(static product => product.Holds(EShopProductItemType.EggCollector, Chapter.CurrentChapter));

    protected override bool TryDraw()
    {
        // && binds tighter than ||, so the check for an active collector counts only outside the
        // popup. The other conditions hold in both places.
        if (
            !EggCollectManager.IsEnableByStaticDefine()
            || !EggCollectManager.IsProductExposed()
            || !EggCollectManager.CheckFinishedOnboarding() // first he shows what he can
            || !IsAllOfferPopup && EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter)
            || !base.TryDraw()
        )
            return false;
        IsFirstShowByAddNewProduct = false; // no dot calls for him
        IMG_Icon.Sprite = Product!.ProductThumbnail;
        TMP_Chapter.Text = LocaleKey.CHAPTER.Locale(ShopHelper.GetChapterIdByProductId(Product.ProductId));
        // The define is a percentage, and the text gets what is left of 100: a define of 70 is
        // shown as 30.
        TMP_Desc_BonusMeat.Text = LocaleKey.SHOP_EGG_COLLECTOR_DESC3.Locale(
            100 - DefineHelper.GetDefineInt(StaticDefine.EGGCOLLECTOR_HATCHING_TIME_PERC)
        );
        GO_Sooner.SetActive(!EggCollectManager.IsBought);
        return true;
    }
}

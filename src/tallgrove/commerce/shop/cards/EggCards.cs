/*
 * Draws the egg cards and sends their buttons to Buy. ShopProductView_Egg1 sorts its products by
 * the way they are paid, into _free, _video and _paid, and DrawButtons decides from these which
 * button is seen; the press handlers use the same three. ShopProductView_Egg2 instead gives each
 * product a row of its own, matched by position. Both take the text about the guaranteed reward
 * from EggPity.
 */
namespace Tallgrove.Commerce;

/// <summary>A platinum or a diamond egg: free, for a video, or for a key or gems.</summary>
public sealed partial class ShopProductView_Egg1 : ShopProductView
{
    private const float PITY_COUNT_SIZE = 1.2f;

    [Set]
    private readonly ShopProductCurrencyView _buyBtnCurrencyView = null!;

    [Set]
    private readonly RVCostView _rvCostView = null!;

    /// <summary>
    /// These three are filled by TryDraw and are null when no product has such a cost. A free or
    /// video cost is kept here even while it isn't ready, since DrawButtons needs it for the
    /// countdown.
    /// </summary>
    private (IShopProduct Product, IShopCostData Cost)? _free;
    private (IShopProduct Product, IShopCostData Cost)? _video;
    private (IShopProduct Product, IShopCostData Cost)? _paid;

    protected override bool TryDraw()
    {
        if (Product?.GetProductItem(0) is not { } item || StaticsGachaEgg.Get(item.ItemId) is not { } egg)
            return false;
        (_free, _video, _paid) = (Find(ECurrencyType.Free), Find(ECurrencyType.Ads), null);
        // If several products can be paid with a key or gems, the last one wins.
        foreach (var product in Products)
            if (product.PickCost() is { } cost && cost.CurrencyTypeEnum is not (ECurrencyType.Free or ECurrencyType.Ads))
                _paid = (product, cost);
        var isDiamond = egg.EggType == EEggType.Diamond;
        TMP_Name.Text = Product.LocalizedProductName;
        TMP_Desc.Text = Product.LocalizedProductDesc;
        IMG_Icon.Sprite = Product.ProductThumbnail;
        // The number stands out by a size of 1.2 times the font: 20 gives 24.
        TMP_PityDesc.Text = EggPity.GetText(egg, 0, (int)Math.Round(TMP_PityDesc.FontSize * PITY_COUNT_SIZE));
        GO_PityDesc_1.SetActive(!isDiamond && TMP_PityDesc.Text.Length > 0);
        GO_PityDesc_2.SetActive(isDiamond && TMP_PityDesc.Text.Length > 0);
        // Background 0 is for the other eggs, 1 for the diamond egg; further ones are hidden.
        for (var i = 0; i < LIST_GO_Bg.Count; i++)
            LIST_GO_Bg[i].SetActive(i == (isDiamond ? 1 : 0));
        DrawButtons();
        return true;
    }

    private void DrawButtons()
    {
        // A free egg that is ready goes first and hides the other buttons. Otherwise the paid
        // button shows if there is a paid cost, beside the video if that is ready, or with the
        // bottom text if the video has to wait.
        var (isFree, isVideo) = (_free?.Cost.IsReady() == true, _video?.Cost.IsReady() == true);
        BTN_BuyWithAds_Free.Object.SetActive(isFree);
        BTN_Buy.Object.SetActive(!isFree && _paid is not null);
        _rvCostView.Object.SetActive(!isFree && isVideo);
        GO_BuyWithAds_RedDot.SetActive(isVideo);
        GO_BuyWithAds_Disabled.SetActive(false);
        TMP_BottomText.Object.SetActive(!isFree && !isVideo && _video is not null);
        if (_video is { Cost: var video })
        {
            _rvCostView.TrackAnalyticsPlacement(isVideo ? $"{ShopHelper.GetPlacement(video)}" : null);
            // What is left of the limit: 5 allowed and 2 used shows 3.
            TMP_RemainAds.Text = $"{video.MaxPurchaseCount - video.PurchaseCount}";
            if (!isVideo && !isFree && ShopHelper.GetNextFreeEgg(Products) is { } next)
                CountDown(next, left => TMP_BottomText.Text = $"{LocaleKey.SHOP_EGG_FREE_TIMER.Locale()} : {Format(left)}");
        }
        // BTN_Buy is already hidden in this case, so there is nothing more to draw.
        if (_paid is not { Cost: var paid })
            return;
        _buyBtnCurrencyView.Refresh(paid);
        // Whatever isn't gems counts as a key here. The red dot shows when the player can pay with
        // it; the guiding hand is for a diamond key, and only until the first one has been spent.
        var isPaidWithKey = paid.CurrencyTypeEnum != ECurrencyType.Gem && paid.CanAfford();
        GO_Buy_RedDot.SetActive(isPaidWithKey);
        GO_GuideHand_Right.SetActive(isPaidWithKey && paid.CurrencyTypeEnum == ECurrencyType.Key_Diamond && !HasUsedKey());
    }

    /// <summary>
    /// Days appear only from one day on: 26 hours give "1d 2h 0m 0s", 2 hours give "2h 0m 0s".
    /// </summary>
    private static string Format(TimeSpan left) =>
        $"{(left.Days > 0 ? $"{left.Days}d " : "")}{left.Hours}h {left.Minutes}m {left.Seconds}s";

    private static bool HasUsedKey() =>
        EventCollector.GetEventCount(ECurrencyType.Key_Diamond.ConvertToEventType(isSpendingEvent: true)) > 0;

    /// <summary>
    /// Takes the first product with a cost in this currency, whether it is ready or not.
    /// </summary>
    private (IShopProduct, IShopCostData)? Find(ECurrencyType currency)
    {
        foreach (var product in Products)
            if (product.Costs.FirstOrDefault(cost => cost.CurrencyTypeEnum == currency) is { } cost)
                return (product, cost);
        return null;
    }

    /// <summary>
    /// _video is read at the press, not here, so the listener needs to be set once and still
    /// follows each TryDraw.
    /// </summary>
    protected override void OnCreate() =>
        _rvCostView.SetOnClickListener(() => Buy(_video?.Product, _video?.Cost, _rvCostView.Object, isAnswerHeard: false));

    /// <summary>
    /// Reports the video placement from what TryDraw has found, so it must have run before; without
    /// a video cost nothing is reported.
    /// </summary>
    public override void OnShow()
    {
        if (_video is { Cost: var cost })
            AnalyticsHelper.Ad.ReachedDisplayPlacement(ShopHelper.GetPlacement(cost));
    }

    public override void OnButtonEvent(Button button)
    {
        // The item is taken without a check because TryDraw doesn't succeed without one.
        if (button == BTN_GachaEggProb)
            GachaEggManager.TryShowProbPopup(Product!.GetProductItem(0)!.ItemId, null, null);
        else if (button == BTN_Buy)
            Buy(_paid?.Product, _paid?.Cost, button.Object);
        else if (button == BTN_BuyWithAds_Free)
            Buy(_free?.Product, _free?.Cost, button.Object, isAnswerHeard: false);
    }
}

/// <summary>One egg, or ten.</summary>
public partial class ShopProductView_Egg2 : ShopProductView
{
    public partial class TryBuy
    {
        [Set]
        public ShopProductCurrencyView _currencyView = null!;
    }

    /// <summary>
    /// Size of the pity number in the text; a derived card can set its own.
    /// </summary>
    protected virtual int PityCountSize => 32;
    protected GachaEggDef? Egg => Product?.GetProductItem(0) is { } item ? StaticsGachaEgg.Get(item.ItemId) : null;

    protected override bool TryDraw()
    {
        if (Egg is not { } egg)
            return false;
        TMP_Name.Text = Product!.LocalizedProductName;
        Show(TMP_PityDesc_1, GO_Pity_1, EggPity.GetText(egg, 0, PityCountSize));
        Show(TMP_PityDesc_2, GO_Pity_2, EggPity.GetText(egg, 1, PityCountSize));
        foreach (var image in LIST_IMG_Icon)
            image.Sprite = Product.ProductThumbnail;
        // Row i belongs to product i. A row without a product, or whose product has no cost or
        // item, is hidden, while the card itself is still drawn.
        for (var i = 0; i < LIST_CLS_TryBuy.Count; i++)
            LIST_CLS_TryBuy[i].GO_Self.SetActive(TryDrawRow(LIST_CLS_TryBuy[i], Products.ElementAtOrDefault(i)));
        return true;

        static void Show(Label label, SceneObject frame, string text)
        {
            label.Text = text;
            frame.SetActive(text.Length > 0);
        }
    }

    private static bool TryDrawRow(TryBuy row, IShopProduct? product)
    {
        if (product?.PickCost() is not { } cost || product.GetProductItem(0) is not { } item)
            return false;
        row.TMP_Amount.Text = (item.Amount == 1 ? LocaleKey.SHOP_EGG_PIECE : LocaleKey.SHOP_EGG_PIECES).Locale(item.Amount);
        row._currencyView.Refresh(cost);
        row.GO_Buy_RedDot.SetActive(cost.CostExposeStyleEnum == EShopCostExposeStyle.ExposureWhenMoneyIsMet);
        return true;
    }

    public override void OnButtonEvent(Button button)
    {
        // The index of the pressed row is also that of its product, as in TryDraw. An unknown
        // button gives -1 and is ignored.
        if (button == BTN_GachaEggProb)
            GachaEggManager.TryShowProbPopup(Egg!.ID, null, null);
        else if (LIST_CLS_TryBuy.FindIndex(row => row.BTN_Buy == button) is >= 0 and var i && Products.ElementAtOrDefault(i) is { } product)
            BuyEgg(product, button);
    }

    /// <summary>
    /// The cost is picked anew at the press rather than kept from drawing. Derived cards override
    /// this to ask for something before the purchase.
    /// </summary>
    protected virtual void BuyEgg(IShopProduct product, Button button) => Buy(product, product.PickCost(), button.Object);
}

internal static class EggPity
{
    /// <summary>How many eggs it takes at most until something good comes out of one.</summary>
    public static string GetText(GachaEggDef egg, int step, int size)
    {
        // The step is an index into the pity group. A missing group or step gives an empty text,
        // by which the callers hide the frame around it.
        if (egg.PityGroup?.ElementAtOrDefault(step) is not { } pity)
            return "";
        var rarity = GachaEggManager.GetPityRewardRarityType(egg.ID, pity.ID);
        // The localized sentence has two gaps: the remaining count in yellow, then the rarity in
        // its own colour.
        return pity.DescLocale.Locale(
            $"<color=yellow><size={size}>{GachaEggManager.GetRemainPityCount(egg.ID, pity.ID)}</size></color>",
            $"<color={AllyHelper.GetAllyCardColorHex(rarity)}>{AllyHelper.GetRarityText(rarity)}</color>"
        );
    }
}

/*
 * Sells a hunt's special offer for real money on a page that stays open until the player closes it
 * or nothing is left to buy. The popup takes the hunt, the offer and the products from its context
 * and hands them to its view in TryRefresh; clicks come back through OnEvent, which leads to Buy
 * and the store's callback. The single and the mixed popup differ in which product the large
 * button sells and in the view that lays the products out. Analytics begin in OnShow and are sent
 * in OnHide for the same list of products. The remaining time comes in through Refresh, which also
 * writes the prices again.
 */
using System.Collections;

namespace Tallgrove.LiveOps;

public interface ISpecialOfferPopup : IPopup
{
    void Refresh(TimeSpan remainTime);
    void SetShowMethod(EOffersShowMethod showMethod);
}

public sealed class SpecialOfferPopupContext : PopupContextBase
{
    public required HuntingEventInst Inst { get; init; }
    public required HuntingSpecialOfferDef OfferDef { get; init; }

    /// <summary>In the order in which they are shown. The last one holds all that the others hold.</summary>
    public required IReadOnlyList<IShopProduct> ShopProducts { get; init; }
}

/// <summary>Sells something of a hunt for real money, so many times. Then it closes by itself.</summary>
public abstract class SpecialOfferPopup<TView>
    : PopupBase<SpecialOfferPopupContext, TView, PopupViewEmptyContext, SpecialOfferPopupView.EEventType>,
        ISpecialOfferPopup,
        IAutoPlayable
    where TView : SpecialOfferPopupView
{
    /// <summary>
    /// Read in OnShow for the analytics, so SetShowMethod has to be called before the page is
    /// shown; a later call counts from the next showing on.
    /// </summary>
    private EOffersShowMethod _showMethod;

    /// <summary>As they stood when the page opened: whoever buys one is offered another.</summary>
    private List<IShopProduct?> _offered = [];
    /// <summary>
    /// True from the start of a purchase until the store answers, so that a second click cannot
    /// start another one meanwhile. Closing is not held up by it.
    /// </summary>
    private bool _isLockButtons;

    protected override string ViewPrefabPath => Context.OfferDef.PopupPath;

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>What the large button sells.</summary>
    protected abstract IShopProduct? MainProduct { get; }
    /// <summary>
    /// Worked out anew on each read, so it follows the purchase count without being told. A limit
    /// of 3 with 2 purchases gives 1. It is not clamped here: a count beyond the limit gives a
    /// negative number, which is why callers compare with &lt; 1 and &gt; 0 and the view clamps
    /// what it shows.
    /// </summary>
    private int Left => Context.OfferDef.PurchaseLimit - SpecialOffer.GetPurchaseCount(Context.Inst, Context.OfferDef.OfferTypeEnum);

    public void SetShowMethod(EOffersShowMethod showMethod) => _showMethod = showMethod;

    public override bool TryRefresh()
    {
        if (MainProduct is not { } product || Left < 1)
            return false;
        _isLockButtons = false;
        View.SetOffer(Context.OfferDef, Context.Inst.Def.ResourceGroup, Context.ShopProducts, product);
        View.RefreshPurchases(Left);
        return true;
    }

    /// <summary>The store may take its time to name the prices.</summary>
    public void Refresh(TimeSpan remainTime)
    {
        // The view is touched only when it has been built and a main product can be resolved;
        // otherwise a tick of the time passes without effect.
        if (!HasHierarchy || MainProduct is not { } product)
            return;
        View.RefreshTime(remainTime);
        View.RefreshPrice(product);
    }

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        // Resolved once and kept, so that OnHide sends the very products the session was begun
        // with. An entry is null where nothing could be resolved.
        _offered = [.. Context.ShopProducts.Select(ShopProductViewContext.ResolveProduct)];
        // Exactly one entry, even a null one, is reported as a session of its own; none, two or
        // more go as a group.
        if (_offered is [var only])
            OfferAnalyticsHelper.BeginOfferSession(only, _showMethod, emitVerbose: true);
        else
            OfferAnalyticsHelper.BeginOfferGroup(_offered, _showMethod, "MixedSpecialOffer");
    }

    protected override void OnHide(bool skipAnim)
    {
        _offered.ForEach(OfferAnalyticsHelper.SendOfferAnalytics);
        base.OnHide(skipAnim);
    }

    /// <summary>
    /// A small pack sends its own product as param. The large button sends none, and then
    /// MainProduct is bought. A click is dropped while a purchase runs, when nothing is left, or
    /// when there is no product at all.
    /// </summary>
    protected override void OnEvent(SpecialOfferPopupView.EEventType eventType, object? param)
    {
        if (eventType == SpecialOfferPopupView.EEventType.Click_Close)
            Hide();
        else if (!_isLockButtons && Left > 0 && (param as IShopProduct ?? MainProduct) is { } product)
            Buy(product);
    }

    private void Buy(IShopProduct product)
    {
        // Locked before the store is asked: were it set after the call, a callback that came at
        // once would be overwritten and the buttons would stay locked.
        _isLockButtons = true;
        ShopManager.TryBuyByProduct(
            product,
            product.GetCostGroupData(0),
            EShopPurchaseLocation.None,
            isBought =>
            {
                _isLockButtons = false;
                // Reported even if the page has gone in the meantime; only the steps after it need
                // the view. The product is the one that was clicked, not what MainProduct may
                // resolve to after the purchase.
                if (isBought)
                    OfferAnalyticsHelper.NotifyOfferPurchase(product);
                if (!isBought || !HasHierarchy)
                    return;
                View.RefreshPurchases(Left);
                // With 1 left the page stays open for another purchase; with 0 it closes. A page
                // that no longer shows is not hidden a second time.
                if (Left < 1 && IsShowing)
                    Hide();
            }
        );
    }
}

public sealed class SingleSpecialOfferPopup : SpecialOfferPopup<SingleSpecialOfferPopupView>
{
    protected override IShopProduct? MainProduct => ShopProductViewContext.ResolveProduct(Context.ShopProducts.FirstOrDefault());
}

/// <summary>Small packs side by side, or all of them at once for less.</summary>
public sealed class MixedSpecialOfferPopup : SpecialOfferPopup<MixedSpecialOfferPopupView>
{
    /// <summary>
    /// The last product is the bundle: it goes on the large button, and the view leaves it out of
    /// the small packs.
    /// </summary>
    protected override IShopProduct? MainProduct => ShopProductViewContext.ResolveProduct(Context.ShopProducts.LastOrDefault());
}

/// <summary>
/// The part both offer pages share: clicks become events, the animator brings the page in and out,
/// and derived views lay out products and prices. SetOffer has to come first, since the sounds
/// called by the clip take their keys and resources from what it stores; without resources those
/// sounds are skipped.
/// </summary>
public abstract class SpecialOfferPopupView : PopupViewBase<PopupViewEmptyContext, SpecialOfferPopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_Buy = 1,
    }

    private const float SHINE_VOLUME = 0.7f;
    private const string ANIM_SHOW = "IsShow";
    private const string ANIM_IMMEDIATELY = "Immediately";
    private const string ANIM_STATE_HIDEIDLE = "HideIdle";

    [Set]
    private Animator _anim = null!;

    [Set]
    private RectTransform _canvasRect = null!;

    [Set]
    private RectTransform RTF_Bg = null!;

    [Set]
    private Label TMP_Desc = null!;

    [Set]
    private Label TMP_Time = null!;

    private HuntingSpecialOfferDef? _def;
    private LiveOpsResourceGroup? _resources;

    public void SetOffer(
        HuntingSpecialOfferDef def,
        LiveOpsResourceGroup? resources,
        IReadOnlyList<IShopProduct> products,
        IShopProduct mainProduct
    )
    {
        (_def, _resources) = (def, resources);
        // The larger ratio is taken so that the background covers the whole canvas and keeps its
        // shape. A canvas 1000 wide and 2000 high over a background of 1000 by 1600 gives
        // max(1.25, 1) = 1.25, so 1250 by 2000, with the sides running over the edge. The smaller
        // ratio would leave a gap.
        RTF_Bg.SizeDelta = RTF_Bg.Size * Math.Max(_canvasRect.Height / RTF_Bg.Height, _canvasRect.Width / RTF_Bg.Width);
        ShowProducts(products, mainProduct);
        RefreshPrice(mainProduct);
    }

    protected abstract void ShowProducts(IReadOnlyList<IShopProduct> products, IShopProduct mainProduct);
    /// <summary>
    /// Runs after ShowProducts in SetOffer and then again with later calls of the popup's Refresh,
    /// so an override must bear being repeated.
    /// </summary>
    public abstract void RefreshPrice(IShopProduct mainProduct);

    public void RefreshPurchases(int left) => LocaleHelper.Localize(TMP_Desc, LocaleKey.PURCHASE_COUNT_DESC, Math.Max(left, 0));

    public void RefreshTime(TimeSpan remainTime) =>
        TMP_Time.Text = $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} {remainTime.GetFormattedTime()}";

    // ---- coming and going

    public override IEnumerator Co_Appear()
    {
        // Sets the animator going and ends without waiting for the clip, unlike Co_Disappear.
        Appear(immediately: false);
        yield break;
    }

    public override void AppearWithSkip() => Appear(immediately: true);

    private void Appear(bool immediately)
    {
        // Written on every appearance, because the animator keeps its last value: a page once
        // shown at a stroke would otherwise go on skipping its animation.
        _anim.SetBool(ANIM_IMMEDIATELY, immediately);
        _anim.SetBool(ANIM_SHOW, true);
    }

    public override IEnumerator Co_Disappear()
    {
        DisappearWithSkip();
        // The animator acts on the new value only when it next updates, so its state is first read
        // a frame later. The wait ends in HideIdle and nowhere else; without a state of that name
        // the page would never finish closing.
        yield return null;
        while (!_anim.Current.Is(ANIM_STATE_HIDEIDLE))
            yield return null;
    }

    public override void DisappearWithSkip() => _anim.SetBool(ANIM_SHOW, false);

    // ---- called by the layout

    public void OnClickClose() => DoEvent(EEventType.Click_Close);

    public void OnClickBuy() => DoEvent(EEventType.Click_Buy);

    // ---- called by the clip that shows it

    public void PlayShowPopupSound() => AudioHelper.PlaySFX(_def?.ShowPopupSoundKey ?? "");

    public void PlayShowProductSound() => AudioHelper.PlaySFX(_def?.ShowProductSoundKey ?? "");

    public void PlayBestBubble() => _resources?.Play(EAudio.BestBubble);

    public void PlayShowBuyButton() => _resources?.Play(EAudio.Show_BuyButton);

    public void PlayAnimateBuyButton() => _resources?.Play(EAudio.Animate_BuyButton, useInterval: false);

    public void PlayShineBuyButton() => _resources?.Play(EAudio.Shine_BuyButton, SHINE_VOLUME);
}

public sealed partial class SingleSpecialOfferPopupView : SpecialOfferPopupView
{
    [Set]
    private List<RewardView> _rewardViews = [];

    protected override void ShowProducts(IReadOnlyList<IShopProduct> products, IShopProduct mainProduct) => _rewardViews.Show(mainProduct);

    public override void RefreshPrice(IShopProduct mainProduct) => TMP_Price.Text = mainProduct.LocalPrice;
}

public sealed partial class MixedSpecialOfferPopupView : SpecialOfferPopupView
{
    [Set]
    private List<SpecialOfferProductView> _productViews = [];

    protected override void ShowProducts(IReadOnlyList<IShopProduct> products, IShopProduct mainProduct)
    {
        // Walks the places and not the products, so that surplus places are emptied. With 3 places
        // and 3 products, i < 2 fills two of them, and the third gets null and hides itself.
        for (var i = 0; i < _productViews.Count; i++)
            _productViews[i]
                .Show(
                    i < products.Count - 1 ? ShopProductViewContext.ResolveProduct(products[i]) : null,
                    product => DoEvent(EEventType.Click_Buy, product)
                );
        TMP_PriceTag.Text = $"{mainProduct.GetCostGroupData(0)?.FakeOffPercent}%";
    }

    public override void RefreshPrice(IShopProduct mainProduct)
    {
        TMP_PriceBuy.Text = mainProduct.LocalPrice;
        foreach (var view in _productViews)
            view.RefreshPrice();
    }
}

/// <summary>One small pack. It is as high as what is in it.</summary>
public sealed partial class SpecialOfferProductView : UIBase
{
    private const string FRAME_PATH = "LiveOps/PiggyBank/GoatHunt/Icon/Frame_item_";
    private const int LEAST = 2;
    private const int MOST = 4;

    /// <summary>
    /// One height for each count from LEAST to MOST, read at count - LEAST: 3 items take index 1,
    /// so 450. A higher MOST needs a further height here, a colour and a frame sprite.
    /// </summary>
    private static readonly float[] s_frameHeights = [340, 450, 570];

    [Set]
    private Colour _gradColor_2Reward = Colour.White;

    [Set]
    private Colour _gradColor_3Reward = Colour.White;

    [Set]
    private Colour _gradColor_4Reward = Colour.White;

    [Set]
    private List<SpecialOfferRewardView> _specialOfferRewardViews = [];

    private IShopProduct? _product;
    private Action<IShopProduct>? _onClickBuy;

    /// <param name="product">None: there are fewer packs than places.</param>
    public void Show(IShopProduct? product, Action<IShopProduct> onClickBuy)
    {
        (_product, _onClickBuy) = (product, onClickBuy);
        Object.SetActive(product is not null);
        if (product is null)
            return;
        // Colours, heights and frames are chosen for 2 to 4 items, so a single item gets the frame
        // for 2 and six items the frame for 4. Without the clamp the index into the heights could
        // leave the array.
        var count = Math.Clamp(product.CountOfItems, LEAST, MOST);
        var colour =
            count == LEAST ? _gradColor_2Reward
            : count == MOST ? _gradColor_4Reward
            : _gradColor_3Reward;
        RTF_Frame.Height = s_frameHeights[count - LEAST];
        IMG_Frame.Sprite = Assets.Load<Sprite>(FRAME_PATH + count);
        // Goes through all reward views rather than up to count, so that one left over from a
        // larger pack is hidden when there is no item for it.
        for (var i = 0; i < _specialOfferRewardViews.Count; i++)
            _specialOfferRewardViews[i].Show(product.GetProductItem(i), colour);
        RefreshPrice();
    }

    public void RefreshPrice() => TMP_Price.Text = _product?.LocalPrice ?? "";

    /// <summary>
    /// Whichever button of the pack is pressed buys the product shown last; an empty place ignores
    /// it.
    /// </summary>
    public override void OnButtonEvent(Button button)
    {
        if (_product is { } product)
            _onClickBuy?.Invoke(product);
    }
}

public sealed partial class SpecialOfferRewardView : UIBase
{
    [Set]
    private Image GradImg = null!;

    [Set]
    private RewardView RewardView = null!;

    public void Show(IShopProductItem? item, Colour colour)
    {
        Object.SetActive(item is not null);
        if (item is null)
            return;
        GradImg.Colour = colour;
        RewardView.Set(item.ToReward());
    }
}

/*
 * Runs horizontal strips of pack cards that snap to one page at a time, with arrows and optional
 * automatic turning. Each TryDraw refreshes the cards it knows, makes missing ones, and rebuilds
 * _shown, the active cards in page order, on which paging, arrows and scroll width rest. The first
 * draw that has a card to show also sets up the scroll view and its events, which stop and restart
 * the automatic turning. Subclasses choose the card path and, where they need to, the products,
 * their order and the first page.
 */
using System.Collections;

namespace Tallgrove.Commerce;

/// <summary>Packs beside each other, one of them in the middle. Each comes when it can be had.</summary>
public abstract class ShopPackStripView : ShopProductView
{
    [Set]
    private protected RectTransform RTF_Content = null!;

    [Set]
    private protected Button BTN_ArrowLeft = null!;

    [Set]
    private protected Button BTN_ArrowRight = null!;

    [Set]
    private protected SnapScrollViewV2 _snapScrollView = null!;

    [Set]
    private protected bool _enableAutoScroll;

    [Set]
    private protected float _autoScrollInterval = 3;

    /// <summary>
    /// Cards by product id. They stay here while inactive, so a later refresh can bring the same
    /// card back instead of making a second one.
    /// </summary>
    private readonly Dictionary<int, ShopProductView> _cards = [];
    private List<ShopProductView> _shown = [];
    private Routine? _coAutoScroll;

    protected abstract string GetCardPath(IShopProduct product);

    protected virtual bool IsWanted(IShopProduct product) => true;

    protected virtual IEnumerable<IShopProduct> Sort(IEnumerable<IShopProduct> products) =>
        products.OrderBy(static product => product.OrderInCategory);

    /// <summary>The pack that is in the middle when the tab opens.</summary>
    protected virtual int FirstPage => _shown.Count - 1;

    protected override bool TryDraw()
    {
        // A known card is refreshed even if its product is sold out or no longer wanted: those
        // checks only keep new cards from being made. Whether a known card still appears is read
        // from its IsActive below.
        foreach (var product in Sort(Products))
            if (_cards.TryGetValue(product.ProductId, out var known))
                known.Refresh();
            else if (
                !product.IsSoldOut
                && IsWanted(product)
                && ShopCardKind.Make(GetCardPath(product), [product], Context! with { OnChangeViewActiveState = null }, RTF_Content.Object)
                    is { } card
            )
                _cards[product.ProductId] = card;
        // A product without a card, because it was refused or its layout did not load, gives null
        // here, and OfType drops it.
        _shown =
        [
            .. Sort(Products)
                .Select(product => _cards.GetValueOrDefault(product.ProductId))
                .OfType<ShopProductView>()
                .Where(static card => card.IsActive),
        ];
        IsFirstShowByAddNewProduct = _shown.Exists(static card => card.IsFirstShowByAddNewProduct);
        if (_shown.Count == 0)
            return false;
        // Moving each card to the end in turn leaves them in the order of _shown, whatever order
        // they were made in.
        _shown.ForEach(static card => card.Object.SetAsLastSibling());
        var width = _shown[0].Size.X;
        // Every card but one adds its width and a gap, and the last adds a whole viewport. With 3
        // cards of 600, spacing 20 and a viewport of 1000 this is 40 + 1200 + 1000 = 2240. The
        // first card's width stands for all.
        RTF_Content.Width = _snapScrollView.Spacing * (_shown.Count - 1) + width * (_shown.Count - 1) + _snapScrollView.Viewport.Width;
        // Read before Init changes it. Only the first time are the events subscribed, so handlers
        // do not pile up, and only then does a draw jump to FirstPage; later draws do not move the
        // player.
        var isNew = !_snapScrollView.IsInited;
        _snapScrollView.RTF_Item = _shown[0].Object.Rect;
        if (isNew)
        {
            _snapScrollView.Init();
            _snapScrollView.OnChangeItemIndexEvent += _ => DrawArrows();
            _snapScrollView.OnBeginScrollEvent += () => this.ReleaseCoroutine(ref _coAutoScroll);
            _snapScrollView.OnEndedScrollEvent += () =>
            {
                // Restarts only when no routine is held, so a scroll that did not release it
                // leaves its rhythm alone.
                if (_coAutoScroll is null)
                    StartAutoScroll(isTouched: true);
            };
        }
        _snapScrollView.ResetItemNormals();
        if (isNew)
            _snapScrollView.GoItemPos(FirstPage, immediate: true);
        DrawArrows();
        return true;
    }

    /// <summary>All of them: nobody turns every page because of a red dot.</summary>
    public override void SetSeen()
    {
        IsFirstShowByAddNewProduct = false;
        _shown.ForEach(static card => card.SetSeen());
    }

    public override void OnShow()
    {
        foreach (var card in _shown.ToArray())
            card.OnShow();
        // Runs after the cards' own OnShow, so that _shown follows their latest state before the
        // strip jumps to its first page.
        Refresh();
        _snapScrollView.GoItemPos(FirstPage, immediate: true);
    }

    public override void ChangeExposeTimeForced(DateTime endOfExposeTime)
    {
        // Goes through _cards and not _shown, so that hidden cards get the new time too; the
        // refresh then sorts out which are active.
        foreach (var card in _cards.Values)
            card.ChangeExposeTimeForced(endOfExposeTime);
        Refresh();
    }

    /// <summary>Brings it to the middle.</summary>
    public void ShowProduct(int productId) =>
        _snapScrollView.GoItemPos(_shown.FindIndex(card => card.ContainsProductId(productId)), immediate: true);

    public override void OnButtonEvent(Button button)
    {
        // A button other than the left arrow counts as the right one. DrawArrows hides the arrow
        // that would lead past either end, which keeps the index in range.
        _snapScrollView.GoItemPos(_snapScrollView.ItemIndex + (button == BTN_ArrowLeft ? -1 : 1), immediate: false);
        StartAutoScroll(isTouched: true);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        StartAutoScroll(isTouched: false);
    }

    private void DrawArrows()
    {
        BTN_ArrowLeft.Object.SetActive(_snapScrollView.ItemIndex > 0);
        BTN_ArrowRight.Object.SetActive(_snapScrollView.ItemIndex < _shown.Count - 1);
    }

    /// <summary>It goes on by itself.</summary>
    /// <param name="isTouched">The player has turned to this page: he may look at it for twice as long.</param>
    private void StartAutoScroll(bool isTouched)
    {
        if (_enableAutoScroll && IsActiveAndEnabled)
            this.SwapCoroutine(ref _coAutoScroll, Co_AutoScroll(isTouched));
    }

    private IEnumerator Co_AutoScroll(bool isTouched)
    {
        if (isTouched)
            yield return CoroutineUtil.WaitForSecondsRealtime(_autoScrollInterval);
        // Wraps after the last page: with 4 cards, index 3 gives (3 + 1) % 4 = 0. Math.Max keeps
        // the remainder from dividing by zero when no card is shown.
        yield return CoroutineUtil.Every(
            _autoScrollInterval,
            () => _snapScrollView.GoItemPos((_snapScrollView.ItemIndex + 1) % Math.Max(1, _shown.Count), immediate: false),
            isRealtime: true
        );
    }
}

/// <summary>The packs of the zones that the player has reached. The latest is in the middle.</summary>
public sealed partial class ShopProductView_ChapterPackScrollView : ShopPackStripView
{
    protected override string GetCardPath(IShopProduct product) =>
        $"Shop/ShopProductView_ChapterPack_{ShopHelper.GetChapterPackCardNumber(product.OrderInCategory)}";

    /// <summary>
    /// With the remote setting at anything but 0, packs that are not for the player get through as
    /// well. Sold-out ones are still refused in TryDraw.
    /// </summary>
    protected override bool IsWanted(IShopProduct product) =>
        ShopHelper.IsForPlayer(product) || RemoteConfig.SHOP_PRODUCT_EXPOSE_ALL.RemoteConfigAsInt() != 0;

    protected override IEnumerable<IShopProduct> Sort(IEnumerable<IShopProduct> products) =>
        products.OrderBy(static product => ShopHelper.GetChapterPackPlace(product.OrderInCategory));
}

/// <summary>Packs for friends of one rarity whom the player has.</summary>
public sealed partial class ShopProductView_GrowthPackScrollView : ShopPackStripView
{
    [Set]
    private readonly EAllyRarityType _rarityType = EAllyRarityType.Unknown;

    protected override string GetCardPath(IShopProduct product) => "Shop/ShopProductView_GrowthPack";

    /// <summary>
    /// An ally without a definition gives a null rarity, which equals no enum value, so such a pack
    /// is left out.
    /// </summary>
    protected override bool IsWanted(IShopProduct product) =>
        ShopHelper.IsForPlayer(product)
        && product.Items.Any(item =>
            item.ItemTypeEnum == EShopProductItemType.Card_Ally && StaticsAlly.GetDef(item.ItemId)?.Rarity == _rarityType
        );
}

/// <summary>Friends with all their cards. It turns by itself.</summary>
public sealed partial class ShopProductView_LegendaryVivedodoPackScrollView : ShopPackStripView
{
    /// <summary>
    /// Starts at the left end, so the automatic turning, which goes to the right, runs through the
    /// cards in order before it wraps.
    /// </summary>
    protected override int FirstPage => 0;

    protected override string GetCardPath(IShopProduct product) =>
        $"Shop/ShopProductView_LegendaryVivedodoBundlePack_{product.OrderInCategory}";
}

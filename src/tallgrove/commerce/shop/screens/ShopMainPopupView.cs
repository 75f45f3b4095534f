/*
 * Runs the shop popup, which has one scrolling page for each tab and a block of cards for each
 * category. Build has to come first, since it stores the context without which AddProductView does
 * nothing. Blocks get their place from Arrange, which walks the list of each tab; adding and
 * removing only set a flag, and the next OnUpdate arranges once. TabChanged picks the page that
 * scrolling and the check for seen cards work on. That check runs on every scroll and tab change,
 * and reports through the callback given to Build.
 */
using System.Collections;

namespace Tallgrove.Commerce;

/// <summary>A page for each tab, with a block for each category. All of them are made once, a few in each frame.</summary>
public sealed partial class ShopMainPopupView : PopupViewBase<PopupViewEmptyContext, ShopMainPopupView.EEventType>, IClickable
{
    public enum EEventType
    {
        Close = 0,
    }

    /// <summary>
    /// ScrollTo moves the page until the target's y plus the offset makes -330, so the target stops
    /// 330 units below the top and not right at the edge.
    /// </summary>
    private const float FIXED_SCROLL_OFFSET = -330;
    private const float JUMP_DISTANCE = 5;

    [Set]
    private readonly RewardTooltip _tooltip = null!;

    [Set]
    private readonly ShopProductCategoryContentsView _contentsView = null!;

    /// <summary>
    /// Indexed by tab, like the paddings below, the scroll views and the contents. All of them must
    /// follow the order of ShopHelper.Tabs and have an entry for each tab.
    /// </summary>
    [Set]
    private readonly List<float> _beginPosYByTabType = [];

    [Set]
    private readonly List<float> _contentsPaddingByTabType = [];

    [Set]
    private readonly float _bottomPadding = 50;

    [Set]
    private readonly float _showDirectingDuration = 0.25f;

    [Set]
    private readonly float _scrollTime = 0.25f;

    [Set]
    private readonly List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private readonly List<CanvasGroup> _canvasGroups = [];

    [Set]
    private readonly List<CurrencyHUD> _hudList = [];

    [Set]
    private readonly Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private readonly Curve _scrollCurve = new(new(0, 0), new(1, 1));

    /// <summary>
    /// Each inner list stays sorted by the category's Order, because Arrange stacks the blocks in
    /// list order.
    /// </summary>
    private readonly List<ShopProductCategoryContentsView>[] _contentsViewsByTabType =
    [
        .. ShopHelper.Tabs.Select(static _ => new List<ShopProductCategoryContentsView>()),
    ];
    private ShopProductViewContext? _context;
    private Action? _onFirstShowSeen;
    private ShopDevView? _devView;
    private Routine? _coScrollTo;
    private int _currentTab;
    private bool _isArrangeDue;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        // The tooltip's own blocker is off, so this class has to hide it: on a click, on a button
        // press and on scrolling.
        _tooltip.SetCloseBlockerActive(false);
        foreach (var counter in _hudList)
            counter.EnablePlusBtn(false);
        foreach (var scroll in LIST_SR_View)
            scroll.Changed.Add(_ => OnScrollRectValueChanged());
    }

    // ---- what it holds

    /// <param name="onFirstShowSeen">The player has seen something new.</param>
    public void Build(ShopProductViewContext context, Action onFirstShowSeen)
    {
        // A second call changes nothing, not even the callback. The context is set before the loop
        // because AddProductView returns early without it.
        if (_context is not null)
            return;
        (_context, _onFirstShowSeen) = (context, onFirstShowSeen);
        foreach (var category in StaticsShopProductCategory.GetAllSortedByOrder())
            if (
                !ShopManager.IsReservedForEvents(category.Category)
                && ShopManager.GetFilteredProducts(category.Category) is var products
                && (products.Count > 0 || category.Category == EShopCategory.NoAdsDesc) // which only explains
            )
                AddProductView(category.Category, products, default, null);
        // The developer's block appears only when the remote value is 1 and its template loads. It
        // goes into the first tab, where Arrange puts it below the categories.
        if (RemoteConfig.SHOP_PRODUCT_EXPOSE_ALL.RemoteConfigAsInt() == 1 && Assets.Load<ShopDevView>("Shop/ShopDevView") is { } template)
        {
            _devView = Templates.Copy(template, LIST_RTF_Content[0].Object);
            _devView.Init(context);
        }
        Arrange();
    }

    /// <summary>
    /// Does nothing when the category already has a block, so Find never has to choose between two.
    /// The default end time leaves the cards' own times alone.
    /// </summary>
    public void AddProductView(EShopCategory category, IReadOnlyList<IShopProduct> products, DateTime endOfExposeTime, string? viewPath)
    {
        if (Find(category).Exists() || _context is null || StaticsShopProductCategory.Get(category) is not { } def)
            return;
        var tab = IndexOf(ShopHelper.GetTabType(category));
        var block = Templates.Copy(_contentsView, LIST_RTF_Content[tab].Object);
        if (!block.TryInit(def, products, _context, viewPath, endOfExposeTime))
        {
            // The copy already hangs in the page when TryInit refuses it, so it must be destroyed
            // here or an empty block would stay behind.
            block.Object.Destroy();
            return;
        }
        _contentsViewsByTabType[tab].Add(block);
        _contentsViewsByTabType[tab].Sort(static (a, b) => a.Category.Order.CompareTo(b.Category.Order));
        ArrangeSoon();
    }

    public void RemoveContentView(EShopCategory category)
    {
        if (Find(category) is not { } block)
            return;
        // The block leaves the lists before it is destroyed, so that no later Arrange or scroll
        // check reaches a dead object.
        foreach (var blocks in _contentsViewsByTabType)
            blocks.Remove(block);
        block.Object.Destroy();
        ArrangeSoon();
    }

    public void Refresh()
    {
        foreach (var blocks in _contentsViewsByTabType)
        {
            foreach (var block in blocks)
                block.Refresh();
        }
        // Cards may have come or gone during the refresh, which changes the heights of their
        // blocks; all places are worked out again at once.
        Arrange();
    }

    /// <summary>Many cards may come and go at once.</summary>
    public void ArrangeSoon() => _isArrangeDue = true;

    protected override void OnUpdate()
    {
        if (_isArrangeDue)
            Arrange();
    }

    /// <summary>
    /// Positions run downwards as negative numbers. With a start of -100, a padding of 20 and
    /// blocks 200 and 300 high, the blocks stand at -100 and -320 and y ends at -640. A bottom
    /// padding of 50 then makes the page 50 + 640 = 690 high. A block that returns 0 is hidden and
    /// takes neither height nor padding.
    /// </summary>
    private void Arrange()
    {
        _isArrangeDue = false;
        for (var tab = 0; tab < _contentsViewsByTabType.Length; tab++)
        {
            var y = _beginPosYByTabType[tab];
            foreach (var block in _contentsViewsByTabType[tab])
                if (block.Place(y) is > 0 and var height)
                    y -= height + _contentsPaddingByTabType[tab];
            if (tab == 0 && _devView.Exists(out var devView))
                y -= devView.Place(y) + _contentsPaddingByTabType[tab];
            LIST_RTF_Content[tab].Height = _bottomPadding - y;
        }
    }

    /// <summary>
    /// A tab that is not in the list counts as the first one.
    /// </summary>
    private static int IndexOf(ETabContentType tab)
    {
        for (var i = 0; i < ShopHelper.Tabs.Count; i++)
            if (ShopHelper.Tabs[i].Type == tab)
                return i;
        return 0;
    }

    private ShopProductCategoryContentsView? Find(EShopCategory category)
    {
        foreach (var blocks in _contentsViewsByTabType)
            if (blocks.Find(block => block.Category.Category == category) is { } found)
                return found;
        return null;
    }

    // ---- what is in view

    public void TabChanged(ETabContentType tab)
    {
        // Offset always works on the current tab, so a running scroll must stop before the tab
        // changes; otherwise it would go on moving the new page.
        _coScrollTo?.Stop();
        _currentTab = IndexOf(tab);
        for (var i = 0; i < LIST_SR_View.Count; i++)
            LIST_SR_View[i].Object.SetActive(i == _currentTab);
        foreach (var block in _contentsViewsByTabType[_currentTab])
            block.OnShow();
        // Cards need their final places before the check below, which marks those already in view
        // as seen without waiting for a scroll.
        Arrange();
        OnScrollRectValueChanged();
    }

    /// <summary>How far the page has been moved up.</summary>
    private float Offset
    {
        get => LIST_RTF_Content[_currentTab].AnchoredPosition.Y;
        set => LIST_RTF_Content[_currentTab].AnchoredPosition = LIST_RTF_Content[_currentTab].AnchoredPosition with { Y = value };
    }

    /// <summary>
    /// Asks whether an active card for the product exists in the block, not whether it is inside
    /// the viewport just now.
    /// </summary>
    public bool IsProductVisible(EShopCategory category, int productId) =>
        Find(category).Exists(out var block) && block.Cards.Any(card => card.IsActive && card.ContainsProductId(productId));

    /// <param name="productId">One that has no card: the category.</param>
    public void ScrollTo(EShopCategory category, int productId, bool immediately)
    {
        if (Find(category) is not { } block)
            return;
        // Carries out a pending arrangement first, since the target is worked out from the
        // positions of the blocks. The category's tab must already be the current one, because
        // page and viewport are taken from there.
        Arrange();
        var y = block.PositionY;
        if (block.Cards.FirstOrDefault(card => card.IsActive && card.ContainsProductId(productId)) is { } found)
        {
            // A card's position counts from its block, so both are added. A block at -1000 and a
            // card at -200 give y = -1200 and a target of -330 + 1200 = 870.
            y += found.Object.Rect!.AnchoredPosition.Y;
            (found as ShopPackStripView).Alive()?.ShowProduct(productId);
        }
        // A page shorter than its viewport would give a negative end, and Math.Clamp throws when
        // the upper bound is below the lower.
        var end = Math.Max(0, LIST_RTF_Content[_currentTab].Height - LIST_SR_View[_currentTab].Viewport!.Height);
        var target = Math.Clamp(FIXED_SCROLL_OFFSET - y, 0, end);
        _coScrollTo?.Stop();
        if (immediately || Math.Abs(target - Offset) < JUMP_DISTANCE)
            Offset = target;
        else
            _coScrollTo = StartRoutine(Co_ScrollTo(target));
    }

    private IEnumerator Co_ScrollTo(float target)
    {
        var (scroll, from) = (LIST_SR_View[_currentTab], Offset);
        scroll.Stop();
        // The player can't drag while the routine sets the offset, or the two would pull against
        // each other. The finally block gives control back even when a step throws.
        scroll.Interactable = false;
        try
        {
            // The share is clamped after the curve, so a curve that swings past 1 can't carry the
            // page beyond the target.
            yield return ViewUtil.Run(_scrollTime, share => Offset = float.Lerp(from, target, Math.Clamp(_scrollCurve.At(share), 0, 1)));
        }
        finally
        {
            scroll.Interactable = true;
        }
    }

    /// <summary>Something new waits there, or something free.</summary>
    public bool HasNew(ETabContentType tab) =>
        _contentsViewsByTabType[IndexOf(tab)].Exists(static block => block.IsFirstShowByAddNewProduct);

    /// <summary>What was new has been seen once it was in view.</summary>
    private void OnScrollRectValueChanged()
    {
        HideTooltip();
        var hasSeen = false;
        foreach (var block in _contentsViewsByTabType[_currentTab])
        {
            foreach (var card in block.Cards)
                if (
                    card.IsActive
                    && card.IsFirstShowByAddNewProduct
                    && UIHelper.IsVisibleInViewport(card.Object.Rect, LIST_SR_View[_currentTab].Viewport)
                )
                {
                    card.SetSeen();
                    // The flag is read again after SetSeen, and only a card that has really lost
                    // it counts. The callback then runs once for the whole pass, however many
                    // cards were seen.
                    hasSeen |= !card.IsFirstShowByAddNewProduct;
                }
        }
        if (hasSeen)
            _onFirstShowSeen?.Invoke();
    }

    public void ShowTooltip(RectTransform anchor, IShopProductItem item) => _tooltip.Show(item, anchor, RTF_Top);

    private void HideTooltip() => _tooltip.Hide();

    /// <summary>It goes with the next press, wherever that is.</summary>
    void IClickable.OnClick(Pointer pointer) => HideTooltip();

    private void OnPressed(Button button) => HideTooltip();

    protected override void OnEnable()
    {
        base.OnEnable();
        Button.Pressed += OnPressed;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Must mirror OnEnable: a handler left behind would still be called for a closed popup,
        // and each reopening would add one more.
        Button.Pressed -= OnPressed;
    }

    // ---- coming

    public override IEnumerator Co_Appear() =>
        PageEntrance.Co_Appear(RTF_Top, _canvasGroups, _leafDecoAnis, _curveShowDirecting, _showDirectingDuration);

    public override void AppearWithSkip() => PageEntrance.Set(RTF_Top, _canvasGroups, 1, 1);
}

/*
 * Runs the shop popup: it picks the tab to show, keeps the tab strip in step, and passes scrolling
 * and changes of cards on to the view. OnInit registers the shop's tabs with TabViewManager, whose
 * callbacks lead back to ShowTab and HideView; OnRelease unregisters them. TryRefresh builds the
 * cards, and OnPrepareAppear chooses the tab and scrolls. _cachedTab is the tab the shop last
 * chose, _tabViewHandler reports the one the strip is on, and ShowTab and HideView work by
 * comparing the two.
 */
namespace Tallgrove.Commerce;

/// <summary>The shop: four tabs of products. The field goes on behind it.</summary>
public sealed class ShopMainPopup
    : PopupBase<
        ShopMainPopup.PopupContext,
        ShopMainPopupView,
        PopupViewEmptyContext,
        ShopMainPopupView.EEventType,
        ShopMainPopup.PopupData
    >,
        IAutoPlayable
{
    private const ETabContentType DEFAULT_TAB = ETabContentType.Shop_SpecialPackage;

    private TabViewHandler? _tabViewHandler;
    /// <summary>
    /// Not reset when the shop hides, so the next opening without a category can return here.
    /// </summary>
    private ETabContentType _cachedTab = ETabContentType.Unknown;

    public sealed class PopupContext : PopupContextBase
    {
        public required ShopProductViewContext.TryBuy OnTryBuy { get; init; }
    }

    /// <summary>What is to be in view.</summary>
    public sealed class PopupData : IPopupData
    {
        public EShopCategory ScrollCategory { get; set; }
        public int ProductId { get; set; }

        public void Clear() => (ScrollCategory, ProductId) = (EShopCategory.Unknown, 0);
    }

    protected override string ViewPrefabPath => "Shop/ShopMainPopupView";
    protected override Button? ReadyButton => _tabViewHandler?.CloseButton;

    /// <param name="category">Unknown: where the player was the last time.</param>
    public void Show(EShopCategory category, int productId, Action? onShow = null, Action? onHide = null)
    {
        (Data.ScrollCategory, Data.ProductId) = (category, productId);
        Show(onShow: onShow, onHide: onHide);
    }

    public void RefreshDatas()
    {
        if (!HasHierarchy)
            return;
        View.Refresh();
        _tabViewHandler?.RefreshRedDot(DEFAULT_TAB);
    }

    public void ScrollToCategory(EShopCategory category, bool immediately) => ScrollToProduct(category, 0, immediately);

    /// <param name="productId">0, or one that has no card: the category.</param>
    public void ScrollToProduct(EShopCategory category, int productId, bool immediately)
    {
        // A closed tab makes the request do nothing; it does not fall back to another tab as
        // opening the shop does. Unknown is ruled out before a tab is looked up for it.
        if (!IsShowing || !HasHierarchy || category == EShopCategory.Unknown || !CheckActiveTab(ShopHelper.GetTabType(category)))
            return;
        // The tab changes first, so that the target is on the tab in view when the scroll starts.
        ShowTab(ShopHelper.GetTabType(category));
        View.ScrollTo(category, productId, immediately);
    }

    public bool IsProductVisible(EShopCategory category, int productId) => HasHierarchy && View.IsProductVisible(category, productId);

    /// <summary>An event sells something, too.</summary>
    /// <param name="viewPath">None: the category's own cards.</param>
    public void AddProductView(
        EShopCategory category,
        IReadOnlyList<IShopProduct> products,
        DateTime endOfExposeTime,
        string? viewPath = null
    )
    {
        // Without a hierarchy the products are dropped, not queued.
        if (HasHierarchy)
            View.AddProductView(category, products, endOfExposeTime, viewPath);
    }

    public void RemoveContentView(EShopCategory category)
    {
        if (HasHierarchy)
            View.RemoveContentView(category);
    }

    /// <summary>A product waits there for the player's first look.</summary>
    public bool HasNew(ETabContentType tab) => HasHierarchy && View.HasNew(tab);

    /// <summary>Until the player has been there once.</summary>
    public static bool CheckShowGuideHand(ETabContentType tab) =>
        tab is ETabContentType.Shop_Gacha or ETabContentType.Shop_ValuePicks && CheckActiveTab(tab) && !ShopManager.IsSeenTabGuide(tab);

    public static bool CheckActiveTab(ETabContentType tab) => ShopHelper.IsOpenTab(tab);

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    protected override void OnInit()
    {
        // Each callback captures its own tab from the loop. The checks are passed as functions, so
        // the strip gets the state at the time it asks, not at registration.
        foreach (var (tab, _) in ShopHelper.Tabs)
            TabViewManager.RegisterTabContext(
                tab,
                onDone =>
                {
                    ShowTab(tab);
                    onDone();
                },
                HideView,
                () => CheckActiveTab(tab),
                () => ShopManager.CheckRedDot(tab),
                () => CheckShowGuideHand(tab)
            );
    }

    protected override void OnRelease()
    {
        // The registered callbacks hold on to this popup, so they must go when it is released.
        foreach (var (tab, _) in ShopHelper.Tabs)
            TabViewManager.UnregisterTabContext(tab);
    }

    public override bool TryRefresh()
    {
        View.Build(
            new ShopProductViewContext(EShopPurchaseLocation.Shop, Context.OnTryBuy)
            {
                OnShowTooltip = View.ShowTooltip,
                OnChangeViewActiveState = View.ArrangeSoon,
            },
            () => _tabViewHandler?.RefreshRedDot(DEFAULT_TAB)
        );
        // Event products follow Build, and the view's refresh follows both, so that it covers the
        // cards of either.
        ShopManager.ShowEventProducts();
        View.Refresh();
        return true;
    }

    protected override void OnSetupCanvas(int sortingOrder) =>
        _tabViewHandler?.ResetTabCanvasOrder(ETabContentType.Shop_Gacha, sortingOrder);

    /// <summary>The wanted tab, or the last one; while that is closed, the first that is open.</summary>
    protected override void OnPrepareAppear(bool skipAnim)
    {
        // A requested category wins even if its tab is closed; the loop below then finds the
        // substitute. The last tab is taken only if it is still open.
        var wanted =
            Data.ScrollCategory != EShopCategory.Unknown ? ShopHelper.GetTabType(Data.ScrollCategory)
            : CheckActiveTab(_cachedTab) ? _cachedTab
            : DEFAULT_TAB;
        // The wanted tab stands in this sequence twice, which does no harm: if it is open, the
        // first pass returns.
        foreach (var tab in (IEnumerable<ETabContentType>)[wanted, .. ShopHelper.Tabs.Select(static tab => tab.Type)])
            if (CheckActiveTab(tab))
            {
                ShowTab(tab);
                // A substitute tab is not scrolled, since the requested category belongs to
                // another one. This also runs with the category Unknown, so the view's ScrollTo
                // has to accept that.
                if (tab == wanted)
                    View.ScrollTo(Data.ScrollCategory, Data.ProductId, immediately: true);
                return;
            }
    }

    protected override void OnEvent(ShopMainPopupView.EEventType eventType, object? param) => Hide();

    private void ShowTab(ETabContentType tab)
    {
        if (!HasHierarchy)
            return;
        // The second test matters when the shop reopens on its last tab: _cachedTab already
        // matches, but the strip may have been elsewhere, or there is no handler yet. If both
        // match, only the strip is shown again.
        if (_cachedTab != tab || _tabViewHandler?.GetTabContentType() != tab)
        {
            ShopManager.SaveSeenTabGuide(tab);
            // Set before TabViewManager.Show, because HideView compares against it when the strip
            // leaves the previous tab.
            _cachedTab = tab;
            View.TabChanged(tab);
        }
        _tabViewHandler = TabViewManager.Show(tab, View.SortingOrder, this);
    }

    /// <summary>The strip has left a tab. When it went to another one of the shop, that one shows already.</summary>
    private void HideView()
    {
        // From Shop_Gacha to Shop_ValuePicks, ShowTab has already moved _cachedTab along, both
        // sides agree and the shop stays. On a move to a tab outside the shop, _cachedTab is still
        // Shop_Gacha, the two differ and the shop hides.
        if (IsShowing && _tabViewHandler?.GetTabContentType() != _cachedTab)
            Hide();
    }
}

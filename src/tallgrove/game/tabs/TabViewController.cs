/*
 * Lends out strips from a pool and lists those on the screen. ShowView takes a strip and wraps it
 * in a handler; later calls find it again by any tab type that it contains. A strip leaves in one
 * of two ways: its close button runs HideTabView, which also tells the owner through closeTab,
 * while the public PutAway only gives it back. Pool and canvas are made when first needed and
 * dropped by Release.
 */
namespace Tallgrove.Game;

/// <summary>The strips on the screen: one for each group that is open.</summary>
public sealed class TabViewController(
    Func<ETabContentType, TabContext?> getContext,
    Action<ETabContentType> changeTab,
    Action<ETabContentType> closeTab
)
{
    private const int MAX_CAPACITY = 3;
    private const string PATH_CANVAS = "TabView/TabViewCanvas";
    private const string PATH_VIEW = "TabView/TabView";
    private const string SAFE_AREA = "SafeArea";

    private readonly List<TabView> _activeTabViews = [];
    private Canvas? _rootCanvas;
    private ObjectPool<TabView>? _pool;

    public void Release()
    {
        // List and pool are forgotten before the canvas under which the pool puts its strips is
        // destroyed. A later ShowView makes both anew.
        _activeTabViews.Clear();
        _pool = null;
        _rootCanvas.Alive()?.Object.Destroy();
    }

    public TabViewHandler? ShowView(TabViewGroup group, ETabContentType tabContentType, int canvasSortOrder)
    {
        // A failed MakePool leaves the field null, so the next call tries again.
        _pool ??= MakePool();
        if (_pool?.Get(growCapacity: true) is not { } view)
        {
            Log.Error("TabViewController: TabView를 가져올 수 없습니다!");
            return null;
        }
        _activeTabViews.Add(view);
        view.Show(group, tabContentType, canvasSortOrder);
        return new TabViewHandler(view);
    }

    /// <summary>
    /// The strip is looked up by the tab that was open before. Nothing happens when no listed strip
    /// contains it.
    /// </summary>
    public void RefreshView(ETabContentType prevTabContentType, ETabContentType curTabContentType, int sortingOrder) =>
        Find(prevTabContentType).Alive()?.Refresh(curTabContentType, sortingOrder);

    /// <summary>Its screen has gone already.</summary>
    public void PutAway(ETabContentType tabContentType)
    {
        if (Find(tabContentType).Exists(out var view))
            PutAway(view);
    }

    public void SetAllTabsInteractable(bool interactable)
    {
        foreach (var view in _activeTabViews)
            view.SetInteractable(interactable);
    }

    public void SetAllTabsStore(bool isStore, float delay)
    {
        foreach (var view in _activeTabViews)
            view.SetTabStore(isStore, delay);
    }

    public OnboardingInfo? GetOnboardingTabButton(ETabContentType tabContentType, ETabContentType targetTab) =>
        Find(tabContentType).Alive()?.Onboarding_TabButton(targetTab);

    private TabView? Find(ETabContentType contentType) => _activeTabViews.Find(view => view.IsContainsButtonType(contentType));

    private ObjectPool<TabView>? MakePool()
    {
        // A canvas from an earlier try is kept, so a view that failed to load does not lead to a
        // second canvas.
        if (!_rootCanvas.Exists())
            _rootCanvas = Overlay.Make<Canvas>(PATH_CANVAS);
        if (!_rootCanvas.Exists())
            Log.Error("canvas이 null입니다.");
        else if (!Assets.Load<TabView>(PATH_VIEW).Exists(out var template))
            Log.Error("view이 null입니다.");
        else
            return new ObjectPool<TabView>(
                template,
                _rootCanvas.Object.Child(SAFE_AREA),
                view => view.Init(getContext, changeTab, HideTabView),
                MAX_CAPACITY
            );
        return null;
    }

    private void HideTabView(TabView view)
    {
        // Read first, because PutAway resets the type to Unknown. The owner is told last, so
        // whatever its hide action sets off finds the strip already off the list.
        var closed = view.TabContentType;
        PutAway(view);
        closeTab(closed);
    }

    private void PutAway(TabView view)
    {
        view.ResetTabContentType();
        _activeTabViews.Remove(view);
        _pool!.Return(view);
    }
}

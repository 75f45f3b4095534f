using System.Numerics;

namespace Tallgrove.UI;

/// <summary>How a grid's cards get their looks.</summary>
public sealed class VirtualizedGridBindHandlers
{
    /// <summary>None: the index is the id.</summary>
    public Func<int, int>? ResolveItemIdByIndex { get; set; }
    public Action<IVirtualizedItemView, int>? OnBindItem { get; set; }

    /// <summary>Redraws what changes on a card.</summary>
    public Action<IVirtualizedItemView, int>? OnRefreshItem { get; set; }
    public Action<IVirtualizedItemView, int>? OnReleaseItem { get; set; }
}

/// <summary>An empty place that the grid lays out, with a card while it is seen.</summary>
public sealed class GridShell(RectTransform rect)
{
    public RectTransform Rect => rect;

    /// <summary>-1: out of use.</summary>
    public int ItemIndex { get; internal set; } = -1;
    public IVirtualizedItemView? BoundItemView { get; internal set; }
}

/// <summary>
/// A grid of any size with cards only where it is seen. After <see cref="SetItemSlotCount"/> it waits until everything
/// around it is laid out, and for <see cref="ApplyCullAfterLayout"/>; from then on it follows the scrolling by itself.
/// </summary>
public sealed class VirtualizedGridSection
{
    private readonly RectTransform _content;
    private readonly RectTransform _viewport;
    private readonly SceneObject? _shellPrefab;
    private readonly SectionViewPool? _pool;
    private readonly List<GridShell> _shells = [];

    private VirtualizedGridBindHandlers? _bindHandlers;
    private int _itemSlotCount;
    private bool _bindOnCullEnabled;
    private (int From, int To) _seen;

    public VirtualizedGridSection(GridLayout grid, SceneObject? shellPrefab, SectionViewPool? pool, RectTransform viewport)
    {
        (_content, _shellPrefab, _pool, _viewport) = (grid.Object.Rect!, shellPrefab, pool, viewport);
        grid.Object.Add(new VirtualizedGridCuller { Section = this, Viewport = viewport });
    }

    public void SetItemSlotCount(int count, VirtualizedGridBindHandlers? bindHandlers)
    {
        _bindHandlers = bindHandlers;
        count = Math.Max(0, count);
        if (count == _itemSlotCount)
            return;
        _bindOnCullEnabled = false;
        _itemSlotCount = count;
        while (_shells.Count < count)
            _shells.Add(MakeShell());
        for (var i = 0; i < _shells.Count; i++)
        {
            _shells[i].ItemIndex = i < count ? i : -1;
            _shells[i].Rect.Object.SetActive(i < count);
        }
        Interface.RebuildNow(_content);
    }

    public void ApplyCullAfterLayout()
    {
        ReleaseAllBindings();
        _bindOnCullEnabled = true;
        CullVisibleSlots();
    }

    /// <summary>Also after a jump, when the cards should be there at once.</summary>
    public void CullVisibleSlots()
    {
        if (!_bindOnCullEnabled || !_content.IsActiveAndEnabled)
            return;
        var seen = FindSeen();
        for (var i = _seen.From; i < _seen.To; i++)
            if (i < seen.From || i >= seen.To)
                Release(_shells[i]);
        _seen = seen;
        for (var i = seen.From; i < seen.To; i++)
            if (!_shells[i].BoundItemView.Exists())
                Bind(_shells[i]);
    }

    /// <summary>The things are the same, but look different.</summary>
    public void Refresh()
    {
        for (var i = _seen.From; i < _seen.To; i++)
            if (_shells[i] is { ItemIndex: >= 0 and var index } shell && shell.BoundItemView.Exists(out var view))
                _bindHandlers?.OnRefreshItem?.Invoke(view, index);
    }

    public void ReleaseAllBindings()
    {
        for (var i = _seen.From; i < _seen.To; i++)
            Release(_shells[i]);
        _seen = default;
    }

    /// <summary>Seen or not.</summary>
    public GridShell? FindShellByItemId(int itemId) =>
        _bindHandlers?.ResolveItemIdByIndex is { } resolve
            ? _shells.Find(shell => shell.ItemIndex >= 0 && resolve(shell.ItemIndex) == itemId)
            : null;

    private GridShell MakeShell()
    {
        var shell = _shellPrefab.Exists() ? _shellPrefab.Copy(_content.Object) : new SceneObject("Shell", _content.Object);
        return new GridShell(shell.GetOrAdd<RectTransform>());
    }

    /// <summary>The places follow each other downwards, so all that are seen stand in one row of numbers.</summary>
    private (int From, int To) FindSeen()
    {
        var window = _viewport.Bounds;
        var (from, to) = (0, _itemSlotCount);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (_shells[middle].Rect.Bounds.Y >= window.Top)
                from = middle + 1;
            else
                to = middle;
        }
        while (to < _itemSlotCount && _shells[to].Rect.Bounds.Top > window.Y)
            to++;
        return (from, to);
    }

    private void Bind(GridShell shell)
    {
        if (shell.ItemIndex < 0 || !(_pool?.RentItemView()).Exists(out var view))
            return;
        _bindHandlers?.OnBindItem?.Invoke(view, shell.ItemIndex);
        shell.BoundItemView = view;
        var rect = view.RectTransform;
        rect.Object.SetParent(shell.Rect.Object, keepPlace: false);
        rect.Stretch();
        rect.Object.LocalScale = Vector3.One;
        rect.Object.SetActive(true);
        _bindHandlers?.OnRefreshItem?.Invoke(view, shell.ItemIndex);
    }

    private void Release(GridShell shell)
    {
        if (shell.BoundItemView.Exists(out var view))
        {
            _bindHandlers?.OnReleaseItem?.Invoke(view, shell.ItemIndex);
            _pool?.ReturnItemView(view);
        }
        shell.BoundItemView = null;
    }
}

/// <summary>Looks which places of a grid are seen, whenever something has moved.</summary>
internal sealed class VirtualizedGridCuller : BehaviourBase
{
    private (int, int, Vector2) _last;

    public VirtualizedGridSection? Section { get; set; }
    public RectTransform? Viewport { get; set; }

    protected override void OnEnable() => _last = default;

    protected override void OnLateUpdate()
    {
        if (Section is null || !Viewport.Exists())
            return;
        var now = (Object.Moves, Viewport.Object.Moves, Viewport.Size);
        if (now == _last)
            return;
        _last = now;
        Section.CullVisibleSlots();
    }
}

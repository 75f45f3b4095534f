/*
 * Shows a long list with few cells, which are taken from a pool for each kind when they come into
 * sight and returned when they leave. Init takes the list and templates, and from there changes,
 * resizes and scrolling all lead to RefreshVisibleItems. That lays out the rows if they are old,
 * works out the visible range and spawns or despawns cells to match. A new cell may turn out to
 * have another size, which makes the rows old again and calls for another round. Sizes are kept as
 * across and along, so the layout is the same for both directions.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// A list or grid of any length with cells only where it is seen, of several kinds and sizes. Stands on a scroll view,
/// and asks for the data of an index whenever a cell comes to show it.
/// </summary>
public sealed partial class CustomScrollView : BehaviourBase
{
    /// <summary>
    /// Cells whose sizes do not settle would otherwise keep RefreshVisibleItems going without end.
    /// </summary>
    private const int MOST_ROUNDS = 4;

    [Set]
    private EScrollDirection _direction = EScrollDirection.Vertical;

    [Set]
    internal float _defaultItemWidth = 100;

    [Set]
    private float _defaultItemHeight = 100;

    [Set]
    private float _spacing = 10;

    [Set]
    private ECrossAxisAlignment _crossAxisAlignment = ECrossAxisAlignment.Start;

    [Set]
    private ECrossAxisScrollMode _crossAxisScrollMode = ECrossAxisScrollMode.Auto;

    [Set]
    private bool _isGridMode = false;

    [Set]
    private int _gridColumnCount = 2;

    [Set]
    private float _gridRowSpacing = 10;

    /// <summary>Each row takes as many as fit.</summary>
    [Set]
    private bool _isDynamicColumnMode = false;

    /// <summary>
    /// Templates added after Init. They serve where the map given to Init has none for the kind.
    /// </summary>
    private readonly Dictionary<int, ScrollItemComponent> _runtimeTemplateMap = [];
    /// <summary>
    /// One pool for each kind. It keeps the template it was made with, so another template
    /// registered later has no effect on it until Release.
    /// </summary>
    private readonly Dictionary<int, ObjectPool<ScrollItemComponent>> _poolMap = [];
    /// <summary>
    /// In the order they were spawned, which need not be the order of the list.
    /// </summary>
    private readonly List<ScrollItemComponent> _visibleItems = [];
    private readonly List<ScrollRun> _rows = [];

    private List<int> _itemTypes = [];
    /// <summary>
    /// Holds sizes turned by ToAxes: X across, Y along the scroll.
    /// </summary>
    private ScrollSizes _itemSizes = new([]);
    private Dictionary<int, ScrollItemComponent> _templateMap = [];
    private ScrollLayoutConfig _layoutConfig;
    /// <summary>
    /// The range the cells were last made for; -1 to -1 stands for none.
    /// </summary>
    private VisibleRange _current = new(-1, -1);
    private bool _isInitialized;
    /// <summary>
    /// Set when a size or the layout changes, cleared by Arrange. Until then _rows does not match
    /// the items.
    /// </summary>
    private bool _areRowsOld;

    /// <summary>An item was tapped; or its cell came, or went.</summary>
    public event Action<int>? OnItemClicked;
    public event Action<int>? OnItemBecameVisible;
    public event Action<int>? OnItemBecameInvisible;

    public Func<int, object?>? GetDataItem { get; set; }
    public int TotalItemCount => _itemTypes.Count;
    public int VisibleItemCount => _visibleItems.Count;
    public Vector2 ScrollPosition => Content.AnchoredPosition;

    public ECrossAxisAlignment CrossAxisAlignment
    {
        get => _crossAxisAlignment;
        set
        {
            _crossAxisAlignment = value;
            RefreshAll();
        }
    }

    private ScrollView ScrollRect => Get<ScrollView>()!;
    private RectTransform Content => ScrollRect.Content!;
    private bool IsVertical => _direction == EScrollDirection.Vertical;

    /// <param name="itemTypes">The kind of each item; later changes are written into it.</param>
    /// <param name="templateMap">The cell of each kind.</param>
    public void Init(List<int>? itemTypes, Func<int, object?>? getDataItem, Dictionary<int, ScrollItemComponent>? templateMap)
    {
        // Drops the handlers and cells of an earlier Init, so that scroll events do not arrive
        // twice. If the checks below refuse the arguments, the list stays released.
        Release();
        if (itemTypes is null)
        {
            Log.Warning("[InfiniteScrollView] itemTypes가 null 또는 비어있습니다.");
            return;
        }
        if (!AreComplete(templateMap))
        {
            Log.Warning("[InfiniteScrollView] 템플릿 설정이 올바르지 않습니다. 최소 한 개의 템플릿이 필요합니다.");
            return;
        }
        _layoutConfig = ReadConfig();
        if (!_layoutConfig.IsValid())
        {
            Log.Warning("[InfiniteScrollView] LayoutConfig이 유효하지 않습니다.");
            return;
        }
        (_itemTypes, GetDataItem, _templateMap, _isInitialized) = (itemTypes, getDataItem, templateMap!, true);
        // Pins the content to the edge where the list begins, top or left, so that position zero
        // is the start however long the content grows.
        Content.AnchorMin = Content.AnchorMax = Content.Pivot = IsVertical ? new Vector2(0.5f, 1) : new Vector2(0, 0.5f);
        ScrollRect.Changed.Add(OnScrolled);
        ScrollRect.DragBegan.Add(OnBeginDrag);
        ScrollRect.DragEnded.Add(OnEndDrag);
        // Needs _isInitialized to be true already, since SetDataSource refuses otherwise.
        SetDataSource(itemTypes);
        // The content may still stand where an earlier list was scrolled to.
        ScrollReset();
    }

    /// <summary>Takes the cells along. The caller's list and templates stay as they are.</summary>
    public void Release()
    {
        if (!_isInitialized || IsDestroyed)
            return;
        StopSnapAnimation();
        ScrollRect.Changed.Remove(OnScrolled);
        ScrollRect.DragBegan.Remove(OnBeginDrag);
        ScrollRect.DragEnded.Remove(OnEndDrag);
        // Goes past Despawn, so this method raises no OnItemBecameInvisible.
        foreach (var pool in _poolMap.Values)
            pool.Clear();
        _poolMap.Clear();
        _visibleItems.Clear();
        // Templates registered before a first Init survive, as Release returns early then. Calling
        // Init again on a running list loses them.
        _runtimeTemplateMap.Clear();
        (_itemTypes, _itemSizes, _templateMap, GetDataItem) = ([], new([]), [], null);
        _current = new(-1, -1);
        _isInitialized = false;
        IsScrolling = false;
        _loopContentMultiplier = CustomScrollViewUtility.MIN_LOOP_MULTIPLIER;
    }

    /// <summary>
    /// Cells already in sight keep what they show until a refresh or until they are spawned again.
    /// </summary>
    public void SetGetDataItem<T>(Func<int, T>? getDataItem)
    {
        if (getDataItem is null)
            Log.Warning("[InfiniteScrollView] SetGetDataItem: getDataItem이 null입니다.");
        else
            GetDataItem = index => getDataItem(index);
    }

    /// <summary>A cell for a kind of item that comes later.</summary>
    public void RegisterTemplate(int itemType, ScrollItemComponent? template)
    {
        if (template.Exists())
            _runtimeTemplateMap[itemType] = template;
        else
            Log.Warning($"[InfiniteScrollView] RegisterTemplate: ItemType {itemType}의 프리팹이 null입니다.");
    }

    public void RegisterTemplates(IReadOnlyDictionary<int, ScrollItemComponent?>? templates)
    {
        if (templates is null)
            Log.Warning("[InfiniteScrollView] RegisterTemplates: templates가 null입니다.");
        foreach (var (itemType, template) in templates ?? new Dictionary<int, ScrollItemComponent?>())
            RegisterTemplate(itemType, template);
    }

    /// <summary>
    /// A pool already made for the kind goes on serving its items, but Insert refuses new ones
    /// unless Init's map has the kind.
    /// </summary>
    public void UnregisterTemplate(int itemType) => _runtimeTemplateMap.Remove(itemType);

    public void ClearRuntimeTemplates() => _runtimeTemplateMap.Clear();

    /// <summary>All cells ask for their data again.</summary>
    public void RefreshAll()
    {
        if (!_isInitialized)
            return;
        _loopContentMultiplier = CustomScrollViewUtility.MIN_LOOP_MULTIPLIER;
        (_layoutConfig, _areRowsOld) = (ReadConfig(), true);
        // Putting all cells away makes RefreshVisibleItems spawn them again, and spawning is what
        // asks for the data.
        DespawnAll();
        RefreshVisibleItems();
    }

    /// <summary>What a cell shows has changed, and with it perhaps its size.</summary>
    public void RefreshItem(int index)
    {
        // An item out of sight needs nothing: its size is read when its cell is spawned.
        if (_visibleItems.Find(cell => cell.DataIndex == index) is not { } item)
            return;
        // The size must be current before OnItemResized records it.
        Interface.RebuildNow(item.RTF);
        OnItemResized(item);
    }

    /// <summary>
    /// In a loop a cell's DataIndex runs on past the last item. With 10 items, a cell numbered 23
    /// reports 3.
    /// </summary>
    internal void OnItemPressed(ScrollItemComponent item) => Guard.TellAll(OnItemClicked, item.DataIndex % TotalItemCount);

    /// <summary>Those after it move.</summary>
    internal void OnItemResized(ScrollItemComponent item)
    {
        // A cell may change its size while TakeCell is still filling it, or when it is back in its
        // pool. Its index then says nothing about the rows, and Spawn records the size itself.
        if (!_visibleItems.Contains(item))
            return;
        RecordSize(item);
        RefreshVisibleItems();
    }

    /// <summary>The window has another size.</summary>
    protected override void OnRectChanged()
    {
        // Rectangle changes can arrive before Init, when there is nothing to lay out. Unlike
        // RefreshAll, the cells stay and are merely placed anew.
        if (!_isInitialized)
            return;
        (_layoutConfig, _areRowsOld) = (ReadConfig(), true);
        RefreshVisibleItems();
    }

    private ScrollLayoutConfig ReadConfig()
    {
        // Both sizes are turned here, so the layout code sees X as across and Y as along, also in
        // a horizontal list.
        var (item, window) = (ToAxes(new(_defaultItemWidth, _defaultItemHeight)), ToAxes(ScrollRect.Viewport!.Size));
        return new ScrollLayoutConfig
        {
            ScrollAxisItemSize = item.Y,
            CrossAxisItemSize = item.X,
            PrimarySpacing = _spacing,
            SecondarySpacing = _gridRowSpacing,
            IsGridMode = _isGridMode,
            GridColumnCount = _gridColumnCount,
            IsDynamicColumnMode = _isDynamicColumnMode,
            CrossAxisAlignment = _crossAxisAlignment,
            ViewportCrossAxisSize = window.X,
            ViewportScrollAxisSize = window.Y,
            FocusScale = _focusScale,
            UnfocusScale = _unfocusScale,
        };
    }

    /// <summary>Across and along, and back.</summary>
    private Vector2 ToAxes(Vector2 size) => IsVertical ? size : new Vector2(size.Y, size.X);

    // ---- which cells there are

    /// <summary>Once more when cells turn out to have other sizes than expected.</summary>
    private void RefreshVisibleItems()
    {
        // Suppose items are expected to be 100 long and a new cell turns out to be 140. RecordSize
        // marks the rows old, and the next round moves those after it and drops cells pushed out
        // of the window. A round that finds no new size ends the loop.
        for (var round = 0; round < MOST_ROUNDS; round++)
        {
            if (_areRowsOld)
                Arrange();
            // Spawn and Place divide by the count, so an empty list must not get there.
            if (TotalItemCount > 0)
                ShowRange(CustomScrollViewUtility.CalculateVisibleRange(Offset, Copies, TotalItemCount, _rows, _layoutConfig));
            if (!_areRowsOld)
                break;
        }
        // Waits for the last round, as the scale depends on where the cells finally stand.
        if (_enableFocusScaling)
            ScaleByFocus();
    }

    private void Arrange()
    {
        _areRowsOld = false;
        // The rows come first: both the content size and the cells' places are worked out from
        // them.
        CustomScrollViewUtility.CalculateRows(_rows, _itemSizes, _layoutConfig);
        FitContent();
        foreach (var item in _visibleItems)
            Place(item);
    }

    private void FitContent()
    {
        var size = CustomScrollViewUtility.CalculateTotalContentSize(Copies, _rows, _itemSizes, _layoutConfig);
        Content.SizeDelta = ToAxes(size);
        // Auto lets the list scroll sideways when its content is wider than the window. The main
        // direction is always on.
        var isAcross =
            _crossAxisScrollMode == ECrossAxisScrollMode.Enabled
            || _crossAxisScrollMode == ECrossAxisScrollMode.Auto && size.X > _layoutConfig.ViewportCrossAxisSize;
        (ScrollRect.Vertical, ScrollRect.Horizontal) = (IsVertical || isAcross, !IsVertical || isAcross);
    }

    private void ShowRange(VisibleRange range)
    {
        // The same range needs no new cells, and if sizes changed, Arrange has already moved the
        // present ones.
        if (range == _current)
            return;
        _current = range;
        // Backwards, because Despawn removes the entry at i. It runs before spawning, so that the
        // cells put away can serve the indices that come in.
        for (var i = _visibleItems.Count - 1; i >= 0; i--)
            if (_visibleItems[i].DataIndex < range.Start || _visibleItems[i].DataIndex > range.End)
                Despawn(i);
        for (var index = range.Start; index <= range.End; index++)
            if (!IsShown(index))
                Spawn(index);
    }

    private bool IsShown(int index)
    {
        foreach (var item in _visibleItems)
            if (item.DataIndex == index)
                return true;
        return false;
    }

    /// <param name="index">Beyond the last item the list begins anew.</param>
    private void Spawn(int index)
    {
        var dataIndex = index % TotalItemCount;
        // Without a template the item gets no cell, but its room in the rows remains.
        if (!TakeCell(_itemTypes[dataIndex], index, dataIndex).Exists(out var item))
            return;
        _visibleItems.Add(item);
        // If the size is new, the rows are old from here on and Place works with the former ones;
        // the next round puts the cell right.
        RecordSize(item);
        Place(item);
        Guard.TellAll(OnItemBecameVisible, dataIndex);
    }

    private void Despawn(int place)
    {
        var item = _visibleItems[place];
        // Told before the cell goes back, while its DataIndex still belongs to this item.
        Guard.TellAll(OnItemBecameInvisible, item.DataIndex % TotalItemCount);
        _visibleItems.RemoveAt(place);
        PutAway(item);
    }

    /// <summary>Before the items change: the cells still know them by their old numbers.</summary>
    private void DespawnAll()
    {
        while (_visibleItems.Count > 0)
            Despawn(_visibleItems.Count - 1);
        // Otherwise ShowRange could take the same range for unchanged and leave the window empty.
        _current = new VisibleRange(-1, -1);
    }

    private void Place(ScrollItemComponent item)
    {
        // With 10 items, DataIndex 23 is item 3 in copy 2, so it stands two loop lengths further
        // down.
        var (copy, index) = Math.DivRem(item.DataIndex, TotalItemCount);
        var place = CustomScrollViewUtility.CalculateItemPosition(index, _rows, _itemSizes, _layoutConfig);
        place.Y -= copy > 0 ? copy * CustomScrollViewUtility.CalculateLoopLength(_rows) : 0;
        // Turns across and along into a horizontal place: depth goes to the right, and across runs
        // from top to bottom.
        item.RTF.AnchoredPosition = IsVertical ? place : new Vector2(-place.Y, -place.X);
    }

    private void RecordSize(ScrollItemComponent item)
    {
        var (index, size) = (item.DataIndex % TotalItemCount, ToAxes(Checked(item)));
        // An unchanged size leaves the rows alone, and that is what lets the rounds in
        // RefreshVisibleItems come to an end.
        if (_itemSizes[index] == size)
            return;
        _itemSizes[index] = size;
        _areRowsOld = true;
    }

    private Vector2 Checked(ScrollItemComponent item)
    {
        // Both sides must be above zero. The result is plain width and height; callers turn it
        // with ToAxes.
        if (item.RTF.Size is { X: > 0, Y: > 0 } size)
            return size;
        Log.Warning($"[InfiniteScrollView] 아이템 {item.DataIndex}의 크기가 유효하지 않습니다. 기본값을 사용합니다.");
        return new Vector2(_defaultItemWidth, _defaultItemHeight);
    }

    // ---- cells

    private ScrollItemComponent? TakeCell(int itemType, int index, int dataIndex)
    {
        if (!_poolMap.TryGetValue(itemType, out var pool))
        {
            // The template is looked up when the pool is made, not for each cell.
            if (!FindTemplate(itemType).Exists(out var template))
            {
                Log.Warning($"[InfiniteScrollView] 프리팹을 찾을 수 없습니다: {itemType}");
                return null;
            }
            _poolMap[itemType] = pool = new ObjectPool<ScrollItemComponent>(template, Content.Object, PrepareCell, 0);
        }
        // Index and kind are set before OnSpawn and UpdateData, so that the cell can use them
        // there.
        var item = pool.Get(growCapacity: true)!;
        (item.DataIndex, item.CachedItemType) = (index, itemType);
        item.OnSpawn();
        item.UpdateData(GetDataItem?.Invoke(dataIndex));
        return item;
    }

    private void PutAway(ScrollItemComponent item)
    {
        // Goes by the kind the cell remembers, not by _itemTypes, because a cell used for
        // measuring may stand for an item not yet in the list.
        var pool = _poolMap[item.CachedItemType];
        item.OnDespawn();
        pool.Return(item);
    }

    /// <summary>It keeps its size and hangs at the beginning of the content.</summary>
    private void PrepareCell(ScrollItemComponent item)
    {
        item.List = this;
        // Read before the anchors change, since a stretched cell takes its size from them. With
        // both anchors in one point SizeDelta is the size itself, and the centred pivot makes the
        // position the cell's middle, on which snapping and focus rely.
        var size = item.RTF.Size;
        item.RTF.AnchorMin = item.RTF.AnchorMax = IsVertical ? new Vector2(0.5f, 1) : new Vector2(0, 0.5f);
        (item.RTF.Pivot, item.RTF.SizeDelta) = (new Vector2(0.5f), size);
    }

    private ScrollItemComponent? FindTemplate(int itemType) =>
        _templateMap.GetValueOrDefault(itemType).Alive() ?? _runtimeTemplateMap.GetValueOrDefault(itemType).Alive();

    private static bool AreComplete(Dictionary<int, ScrollItemComponent>? templateMap)
    {
        // One missing template refuses the whole map. A null map passes the loop as an empty one
        // and is refused by the count.
        foreach (var (itemType, template) in templateMap ?? [])
            if (!template.Exists())
            {
                Log.Warning($"[InfiniteScrollView] ItemType {itemType}의 프리팹이 null입니다.");
                return false;
            }
        return templateMap is { Count: > 0 };
    }
}

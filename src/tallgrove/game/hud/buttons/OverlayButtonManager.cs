/*
 * Sorts button handlers into areas by corner and into rows by index, and moves the rows whenever
 * one reports a change. The first handler brings the canvas and a small component whose late
 * update drives everything after it: the view controller, then the layout, then the pulse. Layout
 * normally waits for a timed check, while FlushSort does it on the spot. Popup events of the rows
 * are passed to the view controller, whose open panel in turn holds back the pulse.
 */
namespace Tallgrove.Game;

/// <summary>
/// Lays out every button of the main screen: rows close up when a button goes, and those that share a place take turns.
/// Several changes within a moment are laid out together.
/// </summary>
public sealed class OverlayButtonManager : ManagerBase<OverlayButtonManager>
{
    private const float REFRESH_INTERVAL = 0.05f;
    private const float PLAY_PLUSE_VIEW_INTERVAL = 3;
    private const float PADDING_Y_SPACE = 5;
    private const int CHANGE_CONDITION_PLUSE_COUNT = 3;
    private const string PATH_CANVAS = "IngameButton/IngameButtonAlignCanvas";

    /// <summary>The rows of one corner, from its edge.</summary>
    private sealed class Area(EButtonAlignType type)
    {
        public EButtonAlignType Type => type;
        /// <summary>
        /// Sorted by row index, so Arrange works outwards from the edge in whatever order the
        /// handlers came.
        /// </summary>
        public SortedList<int, IngameButtonAlignContainer> Rows { get; } = [];
        /// <summary>
        /// A change was seen at one check and is laid out at the next, so that others arriving in
        /// between join it.
        /// </summary>
        public bool IsReserved { get; set; }
    }

    private sealed class Mono : SceneComponent
    {
        protected override void OnLateUpdate() => Instance?.OnLateUpdate();
    }

    private readonly List<Area> _areas = [];
    private readonly OverlayButtonViewController _viewCon = new();
    private Mono? _mono;
    private IngameButtonAlignCanvas? _canvas;
    private double _nextPluseAt;
    private int _pluseCount;
    private float _refreshCounter;
    private bool _isVisibleRoot = true;

    public static void AddHandler(IIngameButtonHandler handler) => Instance?.OnAddHandler(handler);

    /// <summary>Lays out at once what has changed.</summary>
    public static void FlushSort()
    {
        if (!IsInited)
            return;
        // Arrange also clears the reservation, so the next timed check does not lay out the same
        // change again.
        foreach (var area in Instance!._areas)
            if (Instance.IsSorted(area) && HasDirtyRow(area))
                Arrange(area);
    }

    /// <summary>In each shared place the first button is seen again.</summary>
    public static void RefreshAllStacksAfterRestore() => Existing?.ForAllRows(static row => row.RefreshAllStackedSets());

    public static void SetVisibleRoot(bool isVisibleRoot)
    {
        if (Instance is not { } manager)
            return;
        // Kept even without a canvas: TryMakeCanvas applies it to one made later.
        manager._isVisibleRoot = isVisibleRoot;
        manager._canvas.Alive()?.Object.SetActive(isVisibleRoot);
    }

    public static void CloseActivePopupAndControlPanel() => Existing?._viewCon.CloseActivePopupAndControlPanel();

    protected override void OnRelease()
    {
        _viewCon.Release();
        // Has to come before the areas are cleared, or no row would be found to release.
        ForAllRows(static row => row.Release());
        _areas.Clear();
        _mono.Alive()?.Object.Destroy();
        _canvas.Alive()?.Object.Destroy();
    }

    private void OnAddHandler(IIngameButtonHandler handler)
    {
        // A handler that the canvas does not take gets no row, and so never enters the layout.
        if (!TryMakeCanvas() || !_canvas!.TrySetAsChild(handler.AlignTypeEnum, handler))
            return;
        var row = RowOf(handler);
        row.Add(handler);
        // Only the handler leaves. The row stays in its area and serves the next handler with the
        // same index.
        handler.OnExpired += () => row.Remove(handler);
        if (_canvas.GetAnchorOption(handler.AlignTypeEnum).Exists(out var option))
            handler.SetAnchor(option.AnchorMin, option.AnchorMax);
    }

    private IngameButtonAlignContainer RowOf(IIngameButtonHandler handler)
    {
        var area = _areas.Find(area => area.Type == handler.AlignTypeEnum);
        if (area is null)
            _areas.Add(area = new Area(handler.AlignTypeEnum));
        if (area.Rows.TryGetValue(handler.RowIndex, out var row))
            return row;
        row = area.Rows[handler.RowIndex] = new IngameButtonAlignContainer(handler.AlignTypeEnum, handler.RowIndex);
        // Wired only when the row is made, not for each handler, or one popup would be reported
        // several times.
        row.OnShowPopupViewOnNormal += set => _viewCon.TryShowControlPanelView(set);
        row.OnHidePopupViewOnNormal += set => _viewCon.TryHideControlPanelView(set);
        return row;
    }

    /// <summary>With the first button. It outlives the scenes, as most buttons do.</summary>
    private bool TryMakeCanvas()
    {
        if (_canvas.Exists())
            return true;
        if (!Overlay.Make<IngameButtonAlignCanvas>(PATH_CANVAS).Exists(out _canvas))
        {
            Log.Error($"IngameButtonAlignCanvas 프리팹을 찾을 수 없습니다. path : {PATH_CANVAS}");
            return false;
        }
        _canvas.Object.SetActive(_isVisibleRoot);
        _mono = new SceneObject("IngameBTNPOSHelperMono").Add<Mono>();
        _mono.Object.KeepWhenScenesChange();
        return true;
    }

    private void OnLateUpdate()
    {
        // Comes first, so that a panel closed in this frame no longer holds back the pulse below.
        _viewCon.UpdateCon();
        SortButtons();
        UpdateTimer();
    }

    private void SortButtons()
    {
        _refreshCounter += Time.Delta;
        if (_refreshCounter < REFRESH_INTERVAL)
            return;
        // The surplus is dropped, not carried over: with frames of 0.03 seconds the check runs at
        // 0.06, every second frame.
        _refreshCounter = 0;
        // Two checks for one change: the first finds the dirty row and reserves the area, the
        // second arranges it.
        foreach (var area in _areas)
            if (!IsSorted(area))
                continue;
            else if (area.IsReserved)
                Arrange(area);
            else
                area.IsReserved = HasDirtyRow(area);
    }

    private void UpdateTimer()
    {
        if (!_isVisibleRoot)
            return;
        // An open panel keeps pushing the next beat away, so the first one comes three seconds
        // after it closes.
        if (_viewCon.IsActivatedControlPanelView)
            _nextPluseAt = Time.Now + PLAY_PLUSE_VIEW_INTERVAL;
        if (Time.Now < _nextPluseAt)
            return;
        _nextPluseAt = Time.Now + PLAY_PLUSE_VIEW_INTERVAL;
        // Runs 1, 2, 0: two beats pulse and the third changes the view, which makes a change every
        // nine seconds.
        _pluseCount = (_pluseCount + 1) % CHANGE_CONDITION_PLUSE_COUNT;
        if (_pluseCount == 0)
            ForAllRows(static row => row.ChangeView());
        else
            ForAllRows(static row => row.PlayPulseView());
    }

    /// <summary>
    /// Tells whether the area may be arranged here, not whether it is in order. No canvas, no
    /// anchor option or IgnoreSort all mean no.
    /// </summary>
    private bool IsSorted(Area area) => _canvas.Alive()?.GetAnchorOption(area.Type).Alive() is { IgnoreSort: false };

    private static bool HasDirtyRow(Area area)
    {
        for (var i = 0; i < area.Rows.Count; i++)
            if (area.Rows.Values[i].IsAxisDirty)
                return true;
        return false;
    }

    /// <summary>Rows in which nobody is seen take no room.</summary>
    private static void Arrange(Area area)
    {
        area.IsReserved = false;
        // Top corners stack downwards, into negative y; the others stack upwards.
        var direction = area.Type is EButtonAlignType.LeftTop or EButtonAlignType.RightTop ? -1 : 1;
        var y = 0f;
        for (var i = 0; i < area.Rows.Count; i++)
        {
            var row = area.Rows.Values[i];
            // Before the height is looked at: a row without height would otherwise stay dirty and
            // have its area arranged again and again.
            row.ResetAxisDirty();
            if (row.Height <= 0)
                continue;
            row.ChangePos(y);
            // Top rows 100 and 80 high without padding of their own stand at 0 and -105, and a
            // third at -190.
            y += (row.Height + PADDING_Y_SPACE + row.PaddingY) * direction;
        }
    }

    private void ForAllRows(Action<IngameButtonAlignContainer> act)
    {
        foreach (var area in _areas)
        {
            for (var i = 0; i < area.Rows.Count; i++)
                act(area.Rows.Values[i]);
        }
    }
}

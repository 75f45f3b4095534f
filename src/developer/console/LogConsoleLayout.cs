/*
 * Sizes the developer console from two kept numbers: its height, and the list's share of the body
 * that it splits with the detail. BindReferences must come first; OnCreate then listens to the two
 * drag handles, and InitializeLayout sets the starting numbers. A drag changes one number, keeps
 * it within its limits and places the rectangles again. OnLayoutApplied follows, so that LogView
 * can fit its rows and its detail text to the new sizes.
 */
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>How tall the console is, and how list and detail share it. Lengths are the console's own.</summary>
public sealed class LogConsoleLayout : BehaviourBase
{
    private const float _defaultConsoleHeightRatio = 0.75f;
    private const float _defaultLogAreaRatio = 0.7f;
    private const float _minConsoleHeight = 320;
    private const float _minLogHeight = 120;
    private const float _minDetailHeight = 80;
    private const float _splitterHeight = 32;
    private const float _panelHorizontalPadding = 12;
    private const float _panelBottomPadding = 12;
    private const float _panelSideMargin = 24;
    private const float _topHandleHeight = 50;
    private const float _roomAbove = 48;

    private RectTransform _consolePanel = null!;
    private RectTransform _topResizeHandle = null!;
    private RectTransform _headerRect = null!;
    private RectTransform _searchRect = null!;
    private RectTransform _bodyArea = null!;
    private RectTransform _listRect = null!;
    private RectTransform _splitterHandle = null!;
    private RectTransform _detailPanel = null!;
    private float _consoleHeight;
    private float _logAreaRatio;
    private bool _isInitialized;

    public Action? OnLayoutApplied;

    public bool IsDetailPanelVisible { get; private set; } = true;

    /// <summary>
    /// The panel must have a parent with a RectTransform. Its height bounds the console, and its
    /// scale turns screen distances into the console's lengths.
    /// </summary>
    private RectTransform Canvas => _consolePanel.Object.Parent!.Rect!;

    public void BindReferences(
        RectTransform panel,
        RectTransform topHandle,
        RectTransform header,
        RectTransform search,
        RectTransform body,
        RectTransform list,
        RectTransform splitter,
        RectTransform detail
    )
    {
        (_consolePanel, _topResizeHandle, _headerRect, _searchRect) = (panel, topHandle, header, search);
        (_bodyArea, _listRect, _splitterHandle, _detailPanel) = (body, list, splitter, detail);
    }

    protected override void OnCreate()
    {
        _topResizeHandle.Get<LogDragHandle>()!.OnDragDelta = OnTopDrag;
        _splitterHandle.Get<LogDragHandle>()!.OnDragDelta = OnSplitterDrag;
    }

    /// <summary>Later calls keep what the user has dragged.</summary>
    public void InitializeLayout()
    {
        if (!_isInitialized)
            (_isInitialized, _consoleHeight, _logAreaRatio) = (true, Canvas.Height * _defaultConsoleHeightRatio, _defaultLogAreaRatio);
        ApplyLayout();
    }

    public void ApplyLayout()
    {
        if (!_isInitialized)
            return;
        // ApplyLogDetailSplit reads the body's height, so panel and body need their new sizes
        // before it runs.
        BottomStrip(_consolePanel, _panelBottomPadding, _consoleHeight, _panelSideMargin);
        // Stretch comes before the anchors and the pivot, which then make a strip 50 high that
        // stands on its parent's upper edge.
        _topResizeHandle.Stretch();
        (_topResizeHandle.AnchorMin, _topResizeHandle.Pivot) = (new Vector2(0, 1), new Vector2(0.5f, 0));
        (_topResizeHandle.SizeDelta, _topResizeHandle.AnchoredPosition) = (new Vector2(0, _topHandleHeight), default);
        _bodyArea.Stretch(
            new Vector4(
                _panelHorizontalPadding,
                _topHandleHeight + _headerRect.Height + _searchRect.Height,
                _panelHorizontalPadding,
                _panelBottomPadding
            )
        );
        ApplyLogDetailSplit();
        OnLayoutApplied?.Invoke();
    }

    public void ShowDetailPanel() => SetDetailPanelVisible(true);

    public void SetDetailPanelVisible(bool isVisible)
    {
        // RefreshDetail asks for the panel at each click; without a change nothing is placed and
        // nobody is told.
        if (IsDetailPanelVisible == isVisible)
            return;
        IsDetailPanelVisible = isVisible;
        ApplyLogDetailSplit();
        OnLayoutApplied?.Invoke();
    }

    private void ApplyLogDetailSplit()
    {
        _detailPanel.Object.SetActive(IsDetailPanelVisible);
        _splitterHandle.Object.SetActive(IsDetailPanelVisible);
        if (!IsDetailPanelVisible)
        {
            // Without the detail the list takes the whole body. The ratio is left alone and counts
            // again when the detail comes back.
            _listRect.Stretch();
            return;
        }
        var room = _bodyArea.Height - _splitterHeight;
        // Below 200 the two minimums do not fit together, and Math.Clamp throws when its minimum
        // exceeds its maximum. The rectangles then stay as they were.
        if (room < _minLogHeight + _minDetailHeight)
            return;
        // A body of 632 leaves a room of 600: at a ratio of 0.7 the detail gets 180 and the list
        // 420.
        var detail = Math.Clamp(room * (1 - _logAreaRatio), _minDetailHeight, room - _minLogHeight);
        // Keeps the ratio that was really used. In a room of 240 the detail's 72 is raised to 80,
        // so 0.7 becomes about 0.67 and stays so when the console grows.
        _logAreaRatio = (room - detail) / room;
        BottomStrip(_splitterHandle, detail, _splitterHeight, 0);
        BottomStrip(_detailPanel, 0, detail, 0);
        _listRect.Stretch(new Vector4(0, 0, 0, detail + _splitterHeight));
    }

    private static void BottomStrip(RectTransform rect, float from, float height, float margin)
    {
        // The strip is anchored to the parent's whole lower edge, so SizeDelta.X is a difference
        // from the parent's width: a margin of 24 makes it 48 narrower.
        rect.Pivot = new Vector2(0.5f, 0);
        (rect.AnchorMin, rect.AnchorMax) = (default, new Vector2(1, 0));
        (rect.SizeDelta, rect.AnchoredPosition) = (new Vector2(-2 * margin, height), new Vector2(0, from));
    }

    private void OnTopDrag(Vector2 delta)
    {
        // The foot of the console is fixed, so a positive delta.Y makes it taller, up to 48 less
        // than the canvas.
        _consoleHeight = Math.Clamp(_consoleHeight + delta.Y / Canvas.Object.Scale.Y, _minConsoleHeight, Canvas.Height - _roomAbove);
        ApplyLayout();
    }

    private void OnSplitterDrag(Vector2 delta)
    {
        var room = _bodyArea.Height - _splitterHeight;
        if (room < _minLogHeight + _minDetailHeight)
            return;
        // In a room of 600 at 0.7, a drag of 60 on the screen at scale 2 adds 30 to the detail's
        // 180. That makes 210, and a ratio of 0.65.
        var detail = Math.Clamp(delta.Y / Canvas.Object.Scale.Y + room * (1 - _logAreaRatio), _minDetailHeight, room - _minLogHeight);
        _logAreaRatio = 1 - detail / room;
        ApplyLogDetailSplit();
        OnLayoutApplied?.Invoke();
    }
}

/*
 * Shows the model's rows with a small pool of LogItemUI widgets, and one chosen line whole in the
 * detail panel. What the user does goes out through callback fields that LogController sets; the
 * answers come back as calls to RefreshList, RefreshDetail and ClearDetail. BindReferences must
 * come before OnCreate, and RefreshList and RefreshDetail do nothing until BindModel. The list's
 * content is as tall as all rows together, but only those near the viewport get a widget. The
 * selection is kept as an entry id, since indexes shift.
 */
using System.Numerics;
using System.Text;

namespace Tallgrove.Developer;

/// <summary>All that the view moves and listens to; the builder makes it.</summary>
public sealed record LogWidgets
{
    /// <summary>None: others open the console.</summary>
    public Button? FloatingButton { get; init; }
    public required SceneObject ConsolePanel { get; init; }
    public required LogConsoleLayout Layout { get; init; }
    public required Button Close { get; init; }
    public required Button Clear { get; init; }
    public required Toggle Verbose { get; init; }
    public required Toggle Warning { get; init; }
    public required Toggle Error { get; init; }
    public required Toggle Collapse { get; init; }
    public required InputField Search { get; init; }
    public required Button SearchClear { get; init; }
    public required ScrollView List { get; init; }
    /// <summary>
    /// GrowPool copies it for each row and searches its parents for the LogConsoleAppearance that
    /// the rows register with.
    /// </summary>
    public required LogItemUI RowTemplate { get; init; }
    public required ScrollView Detail { get; init; }
    public required Label DetailText { get; init; }
    public required Button DetailClose { get; init; }
    public required LogDetailCopyGesture CopyGesture { get; init; }
    public required LogToastNotifier Toast { get; init; }
}

/// <summary>Shows the rows of the model with few widgets, and one line whole.</summary>
public sealed class LogView : BehaviourBase
{
    private const int PoolBufferCount = 4;
    private const int MinPoolSize = 16;
    private const int _poolSize = 18;
    private const float _itemHeight = 48;
    private const float DetailMargin = 12;
    private const string CopiedToastMessage = "복사되었습니다";

    private readonly StringBuilder _detailBuilder = new(512);
    private readonly List<LogItemUI> _itemPool = [];
    private LogWidgets _widgets = null!;
    private LogModel? _model;
    /// <summary>
    /// -1 means that nothing is selected; no entry has that id.
    /// </summary>
    private int _selectedEntryId = -1;
    /// <summary>
    /// -1 equals no index, so the first update does not take the rows for already drawn.
    /// </summary>
    private int _lastFirstVisibleIndex = -1;
    /// <summary>
    /// How many rows of the pool may be in use. The pool itself never shrinks and can hold more.
    /// </summary>
    private int _activePoolSize;
    private bool _isConsoleVisible;

    public Action<bool>? OnVerboseToggleChanged;
    public Action<bool>? OnWarningToggleChanged;
    public Action<bool>? OnErrorToggleChanged;
    public Action<bool>? OnCollapseToggleChanged;
    public Action? OnClearClicked;
    public Action<string>? OnSearchTextChanged;
    public Action<int>? OnLogItemClicked;

    public void BindReferences(LogWidgets widgets) => _widgets = widgets;

    public void BindModel(LogModel model) => _model = model;

    public void OpenConsolePanel() => SetConsoleVisible(true);

    public void ResetScrollPosition() => _widgets.List.NormalisedPosition = Vector2.One;

    protected override void OnCreate()
    {
        var widgets = _widgets;
        widgets.FloatingButton.Alive()?.Clicked.Add(() => SetConsoleVisible(!_isConsoleVisible));
        widgets.Close.Clicked.Add(() => SetConsoleVisible(false));
        // These lambdas read the callback fields when the event comes, so LogController can set
        // them after this has run.
        widgets.Clear.Clicked.Add(() => OnClearClicked?.Invoke());
        widgets.Layout.OnLayoutApplied = OnLayoutApplied;
        widgets.CopyGesture.OnCopyRequested = CopySelected;
        widgets.DetailClose.Clicked.Add(() => widgets.Layout.SetDetailPanelVisible(false));
        widgets.List.Changed.Add(_ => UpdateVisibleItems(isForced: false));
        widgets.Verbose.Changed.Add(isOn => OnVerboseToggleChanged?.Invoke(isOn));
        widgets.Warning.Changed.Add(isOn => OnWarningToggleChanged?.Invoke(isOn));
        widgets.Error.Changed.Add(isOn => OnErrorToggleChanged?.Invoke(isOn));
        widgets.Collapse.Changed.Add(isOn => OnCollapseToggleChanged?.Invoke(isOn));
        widgets.Search.Changed.Add(OnSearchChanged);
        widgets.SearchClear.Clicked.Add(ClearSearch);
        GrowPool(Math.Max(_poolSize, MinPoolSize));
        widgets.FloatingButton.Alive()?.Object.GetOrAdd<FloatingButtonMover>();
        SetConsoleVisible(false);
        widgets.SearchClear.Object.SetActive(widgets.Search.Text.Length > 0);
    }

    private void SetConsoleVisible(bool isVisible)
    {
        // Set before the layout runs, because RefreshList returns early while it is false.
        _isConsoleVisible = isVisible;
        _widgets.ConsolePanel.SetActive(isVisible);
        if (!isVisible)
            return;
        _widgets.Layout.InitializeLayout();
        RefreshList();
    }

    private void OnLayoutApplied()
    {
        // A new viewport height can need more rows, and a new width breaks the detail text
        // differently. The reader's place in the detail is kept.
        RefreshList();
        RefreshDetailContentSize(isReset: false);
    }

    private void OnSearchChanged(string text)
    {
        _widgets.SearchClear.Object.SetActive(text.Length > 0);
        OnSearchTextChanged?.Invoke(text);
    }

    private void ClearSearch()
    {
        _widgets.Search.Text = "";
        _widgets.Search.Enter();
    }

    // ---- the list

    public void RefreshList()
    {
        if (_model is null || !_isConsoleVisible) // whoever opens it refreshes it
            return;
        // The pool comes first: GetFirstVisibleIndex depends on its active size, and the rows are
        // bound last.
        EnsurePoolCoversViewport();
        _widgets.List.Content!.Height = _itemHeight * _model.GetFilteredCount();
        UpdateVisibleItems(isForced: true);
    }

    private void EnsurePoolCoversViewport()
    {
        var height = _widgets.List.Viewport!.Height;
        // Without a height there is nothing to count by, so the pool keeps its present size.
        if (height <= 0)
            return;
        // A viewport of 960 holds 20 rows and gets 24. One of 500 needs 11, which makes 15 with
        // the spare ones and is raised to 16. The spare rows cover those cut off at the edges.
        _activePoolSize = Math.Max((int)MathF.Ceiling(height / _itemHeight) + PoolBufferCount, MinPoolSize);
        GrowPool(_activePoolSize);
    }

    private void GrowPool(int size)
    {
        _activePoolSize = size;
        var appearance = _widgets.RowTemplate.GetInParents<LogConsoleAppearance>(includeInactive: true);
        while (_itemPool.Count < size)
        {
            var row = Templates.Copy(_widgets.RowTemplate, _widgets.List.Content!.Object);
            row.Initialize(id => OnLogItemClicked?.Invoke(id));
            row.RegisterBackgroundRaycast(appearance);
            _itemPool.Add(row);
        }
    }

    /// <summary>
    /// Scrolled down by 500, the first index is 10, as 500 / 48 is cut to a whole number. The upper
    /// bound keeps the pool full at the end: 100 entries and 16 active rows give 84 at most, so 84
    /// to 99 are shown. With fewer entries than rows it is 0.
    /// </summary>
    private int GetFirstVisibleIndex(int count) =>
        Math.Clamp((int)(Math.Max(_widgets.List.Content!.AnchoredPosition.Y, 0) / _itemHeight), 0, Math.Max(count - _activePoolSize, 0));

    private void UpdateVisibleItems(bool isForced)
    {
        if (_model is null)
            return;
        var count = _model.GetFilteredCount();
        var first = GetFirstVisibleIndex(count);
        // The widgets lie in the content and move with it, so they need binding only when the
        // first index changes. Changes of data, size or selection must be forced, as the index can
        // stay the same.
        if (!isForced && first == _lastFirstVisibleIndex)
            return;
        _lastFirstVisibleIndex = first;
        for (var i = 0; i < _itemPool.Count; i++)
        {
            var index = first + i;
            var isUsed = i < _activePoolSize && index < count;
            // Rows beyond the active size or the last entry are switched off and kept for later.
            _itemPool[i].Object.SetActive(isUsed);
            if (!isUsed)
                continue;
            var entry = _model.GetFilteredEntry(index);
            _itemPool[i].Bind(entry, -index * _itemHeight, entry.Id == _selectedEntryId, index);
        }
    }

    // ---- one line

    public void RefreshDetail(int entryId)
    {
        if (_model is null)
            return;
        // The panel is shown before the text is measured, so that the split is laid out by then.
        _widgets.Layout.ShowDetailPanel();
        // New lines can have overwritten this one since its row was drawn; the panel then opens
        // empty.
        if (!_model.TryGetEntryById(entryId, out var entry))
        {
            ClearDetail();
            return;
        }
        _selectedEntryId = entryId;
        _widgets.DetailText.Text = BuildDetailText(entry);
        RefreshDetailContentSize(isReset: true);
        // The new selection leaves the first index as it is, so only a forced update recolours the
        // rows.
        UpdateVisibleItems(isForced: true);
    }

    public void ClearDetail()
    {
        // The rows keep their colours until they are bound again, which is why LogController lets
        // RefreshList follow.
        _selectedEntryId = -1;
        _widgets.DetailText.Text = "";
        RefreshDetailContentSize(isReset: true);
    }

    private string BuildDetailText(in LogEntry entry)
    {
        // Message, an empty line, then the stack trace if there is one. The limit holds for all of
        // it together, so a very long message can push the trace out. CopySelected builds its text
        // here too, so the clipboard gets the same cut.
        _detailBuilder.Clear().Append(entry.Message).Append('\n');
        if (entry.StackTrace.Length > 0)
            _detailBuilder.Append('\n').Append(entry.StackTrace);
        LogTextLimiter.ClampBuilder(_detailBuilder);
        return _detailBuilder.ToString();
    }

    private void RefreshDetailContentSize(bool isReset)
    {
        var text = _widgets.DetailText.Object.Rect!;
        // The height follows from the label's present width, so this has to run again when the
        // layout changes.
        text.Height = Math.Max(_widgets.DetailText.PreferredSizeIn(text.Width).Y, 0);
        // Never less than the viewport: a text of 300 makes 312, while one of 100 in a viewport of
        // 180 makes 180.
        _widgets.Detail.Content!.Height = Math.Max(text.Height + DetailMargin, _widgets.Detail.Viewport!.Height);
        if (isReset)
            _widgets.Detail.NormalisedPosition = Vector2.One;
    }

    private void CopySelected()
    {
        // The line is looked up again by its id. If it has been overwritten meanwhile, the
        // clipboard stays as it is and no toast appears.
        if (_model is null || _selectedEntryId < 0 || !_model.TryGetEntryById(_selectedEntryId, out var entry))
            return;
        Input.Clipboard = BuildDetailText(entry);
        _widgets.Toast.Show(CopiedToastMessage);
    }
}

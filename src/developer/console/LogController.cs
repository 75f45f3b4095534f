/*
 * Joins LogView and LogModel and feeds the model from the log. BindView must come before OnCreate,
 * which makes the model, connects the two and only then listens to the log. Capture queues each
 * line on the thread that logs, and OnUpdate has the model take the queue in on the main thread.
 * Without a view the object destroys itself and _isInitialized stays false, so opening, clearing
 * and updating do nothing.
 */
using System.Diagnostics;

namespace Tallgrove.Developer;

/// <summary>Brings lines from the log to the model, and the user's wishes from the view.</summary>
public sealed class LogController : BehaviourBase
{
    private LogView? _view;
    private LogModel _model = null!;
    private bool _isInitialized;

    public event Action? OnDestroyed;

    public void BindView(LogView view) => _view = view;

    public void OpenConsole()
    {
        if (_isInitialized)
            _view.Alive()?.OpenConsolePanel();
    }

    public void ClearLogs()
    {
        if (!_isInitialized || !_view.Exists())
            return;
        _model.ClearAll();
        _view.ClearDetail();
        // Goes before the last refresh, which picks its rows by the scroll position.
        _view.ResetScrollPosition();
        _view.RefreshList();
    }

    protected override void OnCreate()
    {
        if (!_view.Exists(out var view))
        {
            Log.Error("[LogController] LogView 참조가 없습니다.");
            Object.Destroy();
            return;
        }
        _model = new LogModel();
        view.BindModel(_model);
        _model.OnDataChanged += view.RefreshList;
        // Subscribed before RefreshList, so that the selection is gone when the rows are bound
        // again.
        _model.OnFilterChanged += view.ClearDetail;
        _model.OnFilterChanged += view.RefreshList;
        view.OnVerboseToggleChanged = isOn => _model.SetFilterEnabled(ELogFilter.Verbose, isOn);
        view.OnWarningToggleChanged = isOn => _model.SetFilterEnabled(ELogFilter.Warning, isOn);
        view.OnErrorToggleChanged = isOn => _model.SetFilterEnabled(ELogFilter.Error, isOn);
        view.OnCollapseToggleChanged = _model.SetCollapseEnabled;
        view.OnClearClicked = ClearLogs;
        view.OnSearchTextChanged = _model.SetSearchText;
        view.OnLogItemClicked = view.RefreshDetail;
        // Comes after the model is made, because Capture can run on another thread at once and
        // needs it.
        Log.Written += Capture;
        _isInitialized = true;
    }

    protected override void OnUpdate()
    {
        if (_isInitialized)
            _model.ProcessPendingLogs();
    }

    protected override void OnDestroy()
    {
        if (_isInitialized)
            Log.Written -= Capture;
        Guard.TellOnce(ref OnDestroyed);
    }

    /// <summary>On the thread that logs. It must never log itself.</summary>
    private void Capture(LogLevel level, string text) => _model.EnqueueLog(text, new StackTrace(2, fNeedFileInfo: true).ToString(), level);
}

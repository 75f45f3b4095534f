using System.Collections;

namespace Tallgrove.Developer;

/// <summary>Shows how many frames a second there are, and writes a report about a stretch of play.</summary>
public sealed class PerformanceMonitorManager : SingletonBase<PerformanceMonitorManager>
{
    private const string PREFAB_PATH = "Performance/PerformanceMonitorView";
    private const int VIEW_SORTING_ORDER = 30001;
    private const int TOAST_SORTING_ORDER = 30002;

    private PerformanceMonitorView? _view;
    private PerformanceSession? _currentSession;
    private Routine? _measurementCoroutine;
    private double _measurementStartTime;
    private bool _isUIVisible;

    private PerformanceMonitorManager() { }

    public void Initialize() => _isUIVisible = false;

    public void ToggleUI()
    {
        if (_isUIVisible)
            HideView();
        else
            ShowView();
    }

    public void ShowView()
    {
        if (_isUIVisible)
            return;
        _isUIVisible = true;
        if (!_view.Exists())
        {
            _view = Overlay.Make<PerformanceMonitorView>(PREFAB_PATH);
            if (!_view.Exists())
            {
                Log.Error($"[PerformanceMonitor] {PREFAB_PATH}에 프리팹이 없습니다.");
                _isUIVisible = false;
                return;
            }
            _view.Initialize(StartMeasurement, StopMeasurement, SendReport, VIEW_SORTING_ORDER);
        }
        _view.SetVisible(true);
    }

    public void HideView()
    {
        if (!_isUIVisible)
            return;
        _isUIVisible = false;
        _view.Alive()?.SetVisible(false);
    }

    public void StartMeasurement()
    {
        if (_measurementCoroutine is not null)
        {
            Log.Warning("[PerformanceMonitor] 측정이 이미 진행 중입니다.");
            return;
        }
        FrameHelper.Init(useAvg: false, avgCount: 0); // nobody else starts it
        FrameHelper.Clear();
        _currentSession = new PerformanceSession();
        _measurementStartTime = Time.Real;
        _measurementCoroutine = App.Coroutine(Co_Measure(_currentSession));
        _view.Alive()?.OnMeasurementStarted();
        Tell("Performance measurement started");
    }

    public void StopMeasurement()
    {
        if (_measurementCoroutine is null)
        {
            Log.Warning("[PerformanceMonitor] 진행 중인 측정이 없습니다.");
            return;
        }
        App.ReleaseCoroutine(ref _measurementCoroutine);
        _view.Alive()?.OnMeasurementStopped();
        Tell("Performance measurement stopped");
    }

    public void SendReport()
    {
        if (_currentSession is null)
        {
            Tell("No measurement data");
            return;
        }
        var report = _currentSession.GenerateReport();
        CopyReportToClipboard(report);
        SendReportToSlackWebhook(report);
    }

    public void CopyReportToClipboard(string report)
    {
        Input.Clipboard = report;
        Tell("Report copied to clipboard");
    }

    /// <summary>Nobody has said yet where reports should go.</summary>
    public void SendReportToSlackWebhook(string report) { }

    public static string CreateSlackMessagePayload(string report)
    {
        var escaped = report.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n");
        static string Section(string text) => $$$"""{"type": "section", "text": {"type": "mrkdwn", "text": "{{{text}}}"}}""";
        return $$"""{"text": "Performance Measurement Report", "blocks": [{{Section("*Performance Measurement Report*")}}, {{Section($"```{escaped}```")}}]}""";
    }

    public void Release()
    {
        App.ReleaseCoroutine(ref _measurementCoroutine);
        (_currentSession, _measurementStartTime, _isUIVisible) = (null, 0, false);
        _view.Alive()?.Object.Destroy();
        _view = null;
    }

    private IEnumerator Co_Measure(PerformanceSession session)
    {
        while (true)
        {
            yield return CoroutineUtil.WaitForSeconds(1);
            var elapsed = (float)(Time.Real - _measurementStartTime);
            session.UpdateFps(FrameHelper.FPS, elapsed);
            session.UpdateDuration(elapsed);
            _view.Alive()?.UpdateDisplay(session);
        }
    }

    private static void Tell(string text) => SimpleToastMessage.Show(text, sortingOrder: TOAST_SORTING_ORDER);
}

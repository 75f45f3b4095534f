namespace Tallgrove.Developer;

/// <summary>A badge with the frame rate; a press on it opens all figures.</summary>
public sealed partial class PerformanceMonitorView : UIBase
{
    private const int LEAST_BANNER_INTERVAL = 5;

    private static readonly Colour s_bad = new(1, 0, 0);
    private static readonly Colour s_poor = new(1, 0.92156863f, 0.015686275f);

    [Set]
    private Canvas _canvas = null!;

    [Set]
    private DraggablePanel _deviceInfoDragger = null!;

    [Set]
    private DraggablePanel _deviceTierDragger = null!;

    [Set]
    private DraggablePanel _fpsInfoDragger = null!;

    private Action? _startMeasurement;
    private Action? _stopMeasurement;
    private Action? _sendReport;
    private bool _isMeasuring;

    public void Initialize(Action startMeasurement, Action stopMeasurement, Action sendReport, int sortingOrder)
    {
        (_startMeasurement, _stopMeasurement, _sendReport) = (startMeasurement, stopMeasurement, sendReport);
        _canvas.Order = sortingOrder;
        SetMeasuring(false);
        TMP_FloatingFPS.Text = "FPS";
        TMP_BannerInterval.Text =
            DeviceTierConfig.BannerInterval < LEAST_BANNER_INTERVAL ? "Banner: N/A" : $"Banner: {DeviceTierConfig.BannerInterval}s";
        TMP_EcpmTier.Text = $"eCPM: {DeviceTierConfig.CurrentEcpmTier}";
        TMP_DeviceTier.Text = $"Device: {DeviceTierConfig.CurrentDeviceTier}";
        TMP_CurrentDeviceTier.Text = DeviceTierConfig.DeviceTierReport.Replace(' ', '\n');
        foreach (var dragger in (DraggablePanel[])[_deviceInfoDragger, _deviceTierDragger, _fpsInfoDragger])
            dragger.Initialize(_canvas);
        SetPanelOpen(false);
    }

    public void SetVisible(bool visible) => Object.SetActive(visible);

    public void OnMeasurementStarted() => SetMeasuring(true);

    public void OnMeasurementStopped() => SetMeasuring(false);

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_FloatingButton)
            SetPanelOpen(true);
        else if (button == BTN_Close)
            SetPanelOpen(false);
        else if (button == BTN_Start)
            _startMeasurement?.Invoke();
        else if (button == BTN_Stop)
            _stopMeasurement?.Invoke();
        else if (button == BTN_Report)
            _sendReport?.Invoke();
    }

    public void UpdateDisplay(PerformanceSession? session)
    {
        if (session is null)
            return;
        if (!_isMeasuring)
            TMP_FloatingFPS.Text = "FPS";
        else if (session.AvgFps > 0)
            TMP_FloatingFPS.Write($"{session.AvgFps:F1}");
        var seconds = (int)session.Duration;
        TMP_DeviceModel.Write($"Device: {session.DeviceModel}");
        TMP_MeasurementTime.Write($"Time: {seconds / 60:D2}:{seconds % 60:D2}");
        ShowRate(TMP_CurrentFps, "Cur", session.CurrentFps);
        ShowRate(TMP_MinFps, "Min", session.MinFps);
        ShowRate(TMP_MaxFps, "Max", session.MaxFps);
        ShowRate(TMP_AvgFps, "Avg", session.AvgFps);
        var minutes = session.Duration / 60;
        ShowDrops(TMP_FrameDrop1, "Drops1", minutes > 0 ? session.Level1DropCount / minutes : 0);
        ShowDrops(TMP_FrameDrop2, "Drops2", minutes > 0 ? session.Level2DropCount / minutes : 0);
    }

    private static void ShowRate(Label label, string name, float fps)
    {
        if (fps is > 0 and < float.MaxValue)
            label.Write($"{name}: {fps:F1} fps");
        else
            label.Write($"{name}: -- fps");
    }

    private static void ShowDrops(Label label, string name, float aMinute)
    {
        label.Write($"{name}: {aMinute:F1}/min");
        label.Colour =
            aMinute > 10 ? s_bad
            : aMinute > 5 ? s_poor
            : Colour.White;
    }

    private void SetMeasuring(bool isMeasuring) =>
        (_isMeasuring, BTN_Start.Interactable, BTN_Stop.Interactable) = (isMeasuring, !isMeasuring, isMeasuring);

    private void SetPanelOpen(bool isOpen)
    {
        GO_Floating.SetActive(!isOpen);
        GO_Panel.SetActive(isOpen);
    }
}

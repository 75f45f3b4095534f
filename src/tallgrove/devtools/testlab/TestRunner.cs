/*
 * Runs a measuring session as one coroutine: RunPlayModeTests waits until the first scene is left
 * and TestLabManager is running, then goes round its loop once per frame. Each round asks
 * MayMeasure whether the frame counts, lets Measure add it to a Figures object, and sends a report
 * through MetricsReporter when the save interval has passed. Finish sends the last report, marked
 * Completed, and may then write a file and quit. OnPaused sets the flags that MayMeasure reads, so
 * neither time in the background nor the cooldown after it uses up the test's duration.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tallgrove.Devtools;

/// <summary>Measures frame rate and memory while somebody plays, and reports now and then.</summary>
public sealed class TestRunner : BehaviourBase
{
    private const float BACKGROUND_COOLDOWN_TIME = 3;

    /// <summary>What has been measured since the run began, and in the series since the last report.</summary>
    private sealed class Figures
    {
        /// <summary>
        /// One number per sampling interval. The three memory series stay empty when memory
        /// profiling is off.
        /// </summary>
        public readonly List<int> Fps = [];
        public readonly List<int> Resident = [];
        public readonly List<int> Engine = [];
        public readonly List<int> Native = [];
        /// <summary>
        /// Seconds of measured frames, not wall-clock time: it stands still in the background and
        /// during the cooldown.
        /// </summary>
        public double Elapsed;
        public double LastSample;
        public double LastSave;
        /// <summary>
        /// Gathers with FpsCount for the next sample only, while MeanFps and FrameCount cover the
        /// whole run.
        /// </summary>
        public double FpsSum;
        public float MeanFps;
        public int FrameCount;
        public int FpsCount;
        public int Drops;
        public int Index;

        public void EmptySeries()
        {
            // Counted before the lists are cleared: after reports with 30 and 28 samples the next
            // one carries index 58. Mean and drops are not reset, as they belong to the whole run.
            Index += Fps.Count;
            foreach (var series in (List<int>[])[Fps, Resident, Engine, Native])
                series.Clear();
        }
    }

    private TestConfiguration? _configuration;
    private MetricsReporter _reporter = null!;
    private bool _isInBackground;
    private bool _hasJustReturned;
    private double _returnedAt;
    private float _sinceStartup;

    private bool IsTalking => _configuration?.enableDebugLogs == true;

    protected override void OnCreate()
    {
        _reporter = Object.GetOrAdd<MetricsReporter>();
        // The event is static and would go on calling a destroyed runner, so OnDestroy must take
        // the same handler off.
        Application.Paused += OnPaused;
    }

    protected override void OnDestroy() => Application.Paused -= OnPaused;

    private void OnPaused(bool isPaused)
    {
        // A repeated signal with the same state must not start the cooldown afresh.
        if (_isInBackground == isPaused)
            return;
        _isInBackground = isPaused;
        if (!isPaused)
            (_hasJustReturned, _returnedAt) = (true, Time.Real);
        Tell(
            isPaused
                ? "앱이 백그라운드로 이동 - 데이터 수집 일시정지"
                : $"앱이 포그라운드로 복귀 - {BACKGROUND_COOLDOWN_TIME}초간 데이터 수집 대기"
        );
    }

    public IEnumerator RunPlayModeTests(TestConfiguration? configuration)
    {
        if (configuration?.IsValid() != true)
        {
            // Goes straight to Log, since Tell speaks only when a stored configuration has debug
            // logs on.
            Log.Warning("[TestRunner] 유효하지 않은 테스트 설정입니다.");
            yield break;
        }
        _configuration = configuration;
        Tell($"Test started - {configuration}");
        // With no scene names there is no first scene to wait for, and the count check keeps index
        // 0 from failing.
        while (Scenes.Names.Count > 0 && Scenes.Active.Name == Scenes.Names[0])
            yield return null;
        // Taken before the wait for TestLabManager, so that this wait does not lengthen the
        // reported loading time.
        _sinceStartup = (float)Time.Real;
        while (!TestLabManager.IsRunning)
            yield return null;

        var figures = new Figures();
        for (var duration = configuration.testDurationMinutes * 60; figures.Elapsed < duration; )
        {
            if (MayMeasure())
            {
                Measure(figures, configuration);
                if (configuration.enableIntermediateSaves && figures.Elapsed - figures.LastSave >= configuration.saveIntervalSeconds)
                {
                    // The series are copied into the report's strings before EmptySeries clears
                    // them; the other way round the samples would be lost.
                    yield return _reporter.SendMetricsToServer(CreateTestMetrics(figures, (float)figures.Elapsed));
                    figures.LastSave = figures.Elapsed;
                    figures.EmptySeries();
                }
            }
            yield return null;
        }
        // Carries the planned duration, such as 120 for two minutes, where reports in between
        // carry the seconds measured so far. Its series hold only what came after the last save.
        yield return Finish(CreateTestMetrics(figures, configuration.testDurationMinutes * 60), configuration);
    }

    private IEnumerator Finish(TestMetrics last, TestConfiguration configuration)
    {
        last.Completed = true;
        yield return _reporter.SendMetricsToServer(last);
        if (configuration.outputPath.Length > 0)
            _reporter.SaveTestLabOutput(configuration.outputPath, last);
        Tell("Test completed successfully.");
        // Comes last, because a closed application could no longer send the report or write the
        // file.
        if (configuration.autoExitOnComplete)
            Application.Quit();
    }

    /// <summary>Neither in the background nor in the first seconds after it.</summary>
    private bool MayMeasure()
    {
        // A frame without length would count as 1 / 0.0001 = 10000 fps and spoil the mean.
        if (_isInBackground || Time.UnscaledDelta <= 0)
            return false;
        if (!_hasJustReturned)
            return true;
        var passed = Time.Real - _returnedAt;
        if (passed >= BACKGROUND_COOLDOWN_TIME)
        {
            _hasJustReturned = false;
            Tell("백그라운드 복귀 후 대기 완료 - 데이터 수집 재개");
            return true;
        }
        // True once per whole second: with 1.01 s passed and a frame of 0.02 s, 1 > 0 holds and
        // "2.0" seconds are told as left; on the next frame 1 > 1 does not.
        if ((int)passed > (int)(passed - Time.UnscaledDelta))
            Tell(
                string.Create(CultureInfo.InvariantCulture, $"백그라운드 복귀 후 대기 중... {BACKGROUND_COOLDOWN_TIME - passed:F1}초 남음")
            );
        return false;
    }

    private static void Measure(Figures figures, TestConfiguration configuration)
    {
        var seconds = Time.UnscaledDelta;
        var fps = 1 / Math.Max(seconds, 0.0001f);
        // A running mean that needs no list of frames: 60 fps and then 30 give 60 + (30 - 60) / 2
        // = 45.
        figures.MeanFps += (fps - figures.MeanFps) / ++figures.FrameCount;
        // Judges single frames, not samples: at a threshold of 30 a frame of 0.04 s (25 fps) is
        // one drop.
        figures.Drops += fps < configuration.fpsDropThreshold ? 1 : 0;
        figures.FpsSum += fps;
        figures.FpsCount++;
        // Elapsed does not yet include this frame, but FpsSum and FpsCount do, so the division
        // below never meets a zero count.
        if (figures.Elapsed - figures.LastSample >= configuration.fpsMeasurementInterval)
        {
            if (configuration.enableMemoryProfiling)
            {
                var (resident, native, engine) = MemoryProfiler.GetCurrentMemoryUsage();
                figures.Resident.Add(resident);
                figures.Native.Add(native);
                figures.Engine.Add(engine);
            }
            figures.Fps.Add((int)Math.Round(figures.FpsSum / figures.FpsCount));
            (figures.FpsSum, figures.FpsCount) = (0, 0);
            // Moves on by the interval and not to Elapsed, so lateness does not add up: with an
            // interval of 1, a sample taken at 1.02 is followed by one due at 2, not at 2.02.
            figures.LastSample += configuration.fpsMeasurementInterval;
        }
        figures.Elapsed += seconds;
    }

    private TestMetrics CreateTestMetrics(Figures figures, float duration)
    {
        var device = Device.Figures;
        // Without consent the device id and machine name stay empty; the other fields are filled
        // either way.
        var mayName = Phone.Consent.HasAgreed;
        var metrics = new TestMetrics
        {
            index = figures.Index,
            PackageName = TestMetrics.Sanitise(BuildSetting.CODE),
            GameVersion = TestMetrics.Sanitise(Application.Version),
            DeviceId = mayName ? TestMetrics.Sanitise(Device.Id) : "",
            DeviceModel = TestMetrics.Sanitise(device.Model),
            DeviceName = mayName ? Environment.MachineName : "",
            OperatingSystem = RuntimeInformation.OSDescription,
            SystemMemorySize = $"{device.SystemMemory} MB",
            ProcessorType = RuntimeInformation.ProcessArchitecture.ToString(),
            AvgFps = figures.MeanFps,
            DroppedFrames = figures.Drops,
            DurationSeconds = duration,
            SinceStartup = _sinceStartup,
            AvgAllocated = TestMetrics.MeanOf(figures.Engine, figures.Native),
            GraphFps = TestMetrics.Join(figures.Fps),
            GraphAllocatedDevice = TestMetrics.Join(figures.Resident),
            GraphAllocatedEngine = TestMetrics.Join(figures.Engine),
            GraphAllocatedNative = TestMetrics.Join(figures.Native),
            UserLevel = User.Level.ToString(CultureInfo.InvariantCulture),
            UserStage = User.Stage.ToString(CultureInfo.InvariantCulture),
        };
        if (IsTalking)
            LogTestMetrics(metrics);
        return metrics;
    }

    /// <summary>
    /// Call it only while IsTalking is true, which also proves that _configuration is not null.
    /// </summary>
    private void LogTestMetrics(TestMetrics metrics)
    {
        ReadOnlySpan<(string Label, string Value)> lines =
        [
            ("Package name", metrics.PackageName),
            ("Game version", metrics.GameVersion),
            ("Device model", metrics.DeviceModel),
            ("Device name", metrics.DeviceName),
            ("Operating system", metrics.OperatingSystem),
            ("System memory", metrics.SystemMemorySize),
            ("Processor type", metrics.ProcessorType),
            ("Initial loading time", metrics.SinceStartup.ToString("F2", CultureInfo.InvariantCulture)),
            ("Average FPS", metrics.AvgFps.ToString("F2", CultureInfo.InvariantCulture)),
            (
                string.Create(CultureInfo.InvariantCulture, $"FPS drops (below {_configuration!.fpsDropThreshold}FPS)"),
                metrics.DroppedFrames.ToString(CultureInfo.InvariantCulture)
            ),
            ("Average allocated memory", metrics.AvgAllocated),
            ("FPS", metrics.GraphFps),
            ("Device memory", metrics.GraphAllocatedDevice),
            ("Native memory", metrics.GraphAllocatedNative),
            ("Engine memory", metrics.GraphAllocatedEngine),
            ("User level", metrics.UserLevel),
            ("User stage", metrics.UserStage),
        ];
        foreach (var (label, value) in lines)
            Tell($"{label}: {value}");
    }

    private void Tell(string text)
    {
        if (IsTalking)
            Log.Info("[TestRunner] " + text);
    }
}

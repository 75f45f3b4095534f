/*
 * Holds the settings of a measuring run, with their defaults, and checks them. FromRemote copies
 * the defaults and replaces those for which the reader returns text; it does not validate, which
 * is left to IsValid. outputPath, autoExitOnComplete and enableDebugLogs are not read there and
 * keep their defaults.
 */
using System.Globalization;

namespace Tallgrove.Devtools;

/// <summary>How long a measuring run takes, and how often it looks.</summary>
public sealed record TestConfiguration
{
    public int scenarioNumber = 1;
    public float testDurationMinutes = 61;

    /// <summary>Not empty: the last record is kept as a file, too.</summary>
    public string outputPath = "";
    public float saveIntervalSeconds = 600;
    public float fpsDropThreshold = 15;
    public float fpsMeasurementInterval = 60;
    public bool enableMemoryProfiling = true;
    public bool autoExitOnComplete;
    public bool enableDebugLogs = true;
    public bool enableIntermediateSaves = true;

    public static TestConfiguration CreateDefault() => new();

    /// <summary>What remote configuration says; where it says nothing, the default. A word for a number makes it invalid.</summary>
    internal static TestConfiguration FromRemote(Func<string, string?> read)
    {
        var usual = CreateDefault();
        return usual with
        {
            scenarioNumber = read("TESTLAB_SCENARIO_NUMBER") is { Length: > 0 } scenario ? scenario.IntValue() : usual.scenarioNumber,
            testDurationMinutes = Number("TESTLAB_TEST_DURATION_MINUTES", usual.testDurationMinutes),
            saveIntervalSeconds = Number("TESTLAB_SAVE_INTERVAL_SECONDS", usual.saveIntervalSeconds),
            fpsDropThreshold = Number("TESTLAB_FPS_DROP_THRESHOLD", usual.fpsDropThreshold),
            fpsMeasurementInterval = Number("TESTLAB_FPS_MEASUREMENT_INTERVAL", usual.fpsMeasurementInterval),
            enableMemoryProfiling = Flag("TESTLAB_ENABLE_MEMORY_PROFILING", usual.enableMemoryProfiling),
            enableIntermediateSaves = Flag("TESTLAB_ENABLE_INTERMEDIATE_SAVES", usual.enableIntermediateSaves),
        };

        // With a default of 61, "30" gives 30 and an empty text 61. A text that is no number falls
        // back to -1, which IsValid refuses for each setting read this way.
        float Number(string key, float otherwise) => read(key) is { Length: > 0 } text ? text.FloatValue(-1) : otherwise;
        // Any other text switches a flag off, even one that is on by default: "yes" gives false.
        bool Flag(string key, bool otherwise) => read(key) is { Length: > 0 } text ? IsOn(text) : otherwise;
    }

    /// <summary>
    /// Case is ignored but spaces are not: "TRUE" is on, " true" is off.
    /// </summary>
    internal static bool IsOn(string? text) => text == "1" || string.Equals(text, "true", StringComparison.OrdinalIgnoreCase);

    public bool IsValid()
    {
        // Only the first fault found is logged. !(x > 0) differs from x <= 0 in that it also
        // refuses NaN. A duration of 0 passes.
        var fault =
            scenarioNumber < 1 ? "시나리오 번호는 1 이상이어야 합니다."
            : testDurationMinutes < 0 ? "테스트 시간은 0 이상이어야 합니다."
            : !(saveIntervalSeconds > 0) ? "저장 간격은 0보다 커야 합니다."
            : !(fpsDropThreshold > 0) ? "FPS 드롭 임계값은 0보다 커야 합니다."
            : !(fpsMeasurementInterval > 0) ? "FPS 측정 간격은 0보다 커야 합니다."
            : null;
        if (fault is not null)
            Log.Warning("[TestConfig] " + fault);
        return fault is null;
    }

    /// <summary>
    /// The invariant culture keeps 0.5 from being written as 0,5 under some regional settings.
    /// </summary>
    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"Scenario: {scenarioNumber}, Duration: {testDurationMinutes}, Output: {outputPath}, SaveInterval: "
                + $"{saveIntervalSeconds}, FpsDrop: {fpsDropThreshold}, Memory: {enableMemoryProfiling}"
        );
}

namespace Tallgrove.Developer;

/// <summary>Where in a scripted run the game is.</summary>
public enum EBenchmarkPhase
{
    None = 0,
    Lobby = 1,
    IngameStart = 2,
    Ingame = 3,
    IngameEnd = 4,
    Result = 5,
    LobbyReturn = 6,
}

public enum EActionType
{
    None = 0,
    AutoPlayOn = 1,
}

public record struct BenchmarkMarkerEvent(EBenchmarkPhase Phase, int GameIndex, float RealtimeTimestamp);

/// <summary>What a run does at its time.</summary>
public sealed class BenchmarkAction
{
    public float triggerTime;
    public EActionType type;
    public string parameter = "";
}

/// <summary>In megabytes.</summary>
public sealed record MemoryMetrics(float GameMemory, float EditorMemory)
{
    public float TotalMemory => GameMemory + EditorMemory;
}

public sealed class PerformanceSample(float timestamp, float fps)
{
    public float Timestamp => timestamp;
    public float Fps => fps;
    public float GameMemory { get; private set; }
    public float EditorMemory { get; private set; }
    public float TotalMemory { get; private set; }
    public int DrawCalls { get; private set; }
    public int Batches { get; private set; }
    public int Triangles { get; private set; }

    public void SetMemoryMetrics(float gameMemory, float editorMemory, float totalMemory) =>
        (GameMemory, EditorMemory, TotalMemory) = (gameMemory, editorMemory, totalMemory);

    public void SetRenderingMetrics(int drawCalls, int batches, int triangles) =>
        (DrawCalls, Batches, Triangles) = (drawCalls, batches, triangles);
}

// Nothing drives a run yet; what it will be made of has its names.

public sealed class BenchmarkScenario;

public sealed class BenchmarkRunner : BehaviourBase;

public sealed class BenchmarkKeyboardSnapshot : BehaviourBase;

public sealed class BenchmarkRecorder;

public sealed class BenchmarkEnvironment;

public sealed class BenchmarkResult;

public sealed class PerformanceMetrics;

public sealed class ResourceMetrics;

public sealed class ResourceCountMetrics;

public sealed class ResourceSnapshot;

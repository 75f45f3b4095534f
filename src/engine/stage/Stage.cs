using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// The engine without a window, on a clock of its own: seconds of play run in milliseconds, input is played, chance is
/// seeded. The state of the engine is the process's, so only one stage stands at a time.
/// </summary>
public class Stage : IDisposable
{
    private const float FrameLength = 1f / 60;

    private readonly StageClock _clock;
    private readonly string? _ownFolder;
    private readonly List<(LogLevel Level, string Text)> _lines = [];

    public StageInput Hand { get; } = new();

    /// <summary>Everything that was logged since the stage stands.</summary>
    public IReadOnlyList<(LogLevel Level, string Text)> Lines => _lines;
    public IEnumerable<string> Errors => _lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text);
    public IEnumerable<string> Warnings => _lines.Where(line => line.Level == LogLevel.Warning).Select(line => line.Text);

    /// <param name="dataFolder">None: an empty one that goes with the stage.</param>
    public Stage(string? dataFolder = null, int seed = 1, DateTime? utc = null)
    {
        StartAfresh();
        Application.ForgetRegion();
        _clock = new StageClock(utc ?? new DateTime(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc));
        Time.Clock = _clock;
        Dice.Seed(seed);
        Input.Source = Hand;
        Application.LinkOpener = _ => true;
        Files.DataFolder = dataFolder ?? (_ownFolder = Directory.CreateTempSubdirectory("tallgrove-stage-").FullName);
        Log.Written += Keep;
    }

    public void Frame() => Frame(FrameLength);

    /// <summary>What was loading in the background is there.</summary>
    public void Frame(float seconds)
    {
        Assets.FinishLoads();
        _clock.Go(seconds);
        Loop.Frame(seconds);
    }

    public void Play(double seconds)
    {
        for (var end = _clock.Real + seconds - FrameLength / 2; _clock.Real < end; )
            Frame();
    }

    /// <summary>False when it did not come true in time.</summary>
    public bool PlayUntil(Func<bool> isTrue, double longest = 30)
    {
        for (var end = _clock.Real + longest; !isTrue(); Frame())
        {
            if (_clock.Real >= end)
                return false;
            if (Web.IsAsked && Time.Frame % 30 == 0)
                Thread.Sleep(1); // others answer in real time
        }
        return true;
    }

    /// <summary>The system's clock goes on without a frame, as while the machine sleeps.</summary>
    public void Skip(TimeSpan time) => _clock.UtcNow += time;

    /// <summary>Presses what stands at the middle of an element, as a finger would.</summary>
    public void Tap(SceneObject element) =>
        Tap(element.Rect!.Position + element.Rect.Rect.Centre * new Vector2(element.Scale.X, element.Scale.Y));

    public void Tap(Vector2 point)
    {
        Hand.Move(point);
        Hand.Press();
        Frame();
        Hand.Release();
        Frame();
    }

    public void Drag(Vector2 from, Vector2 to, double seconds = 0.2)
    {
        Hand.Move(from);
        Hand.Press();
        Frame();
        var frames = Math.Max(1, (int)(seconds / FrameLength));
        for (var i = 1; i <= frames; i++)
        {
            Hand.Move(Vector2.Lerp(from, to, (float)i / frames));
            Frame();
        }
        Hand.Release();
        Frame();
    }

    public virtual void Dispose()
    {
        StartAfresh();
        Log.Written -= Keep;
        Input.Source = null;
        Time.Clock = new SystemClock();
        Files.DataFolder = Files.DefaultDataFolder;
        if (_ownFolder is not null)
            Directory.Delete(_ownFolder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>What still loads would go on filling tables while they are emptied.</summary>
    private static void StartAfresh()
    {
        Guard.Try(Assets.FinishLoads);
        Restart.Run();
    }

    private void Keep(LogLevel level, string text)
    {
        lock (_lines)
            _lines.Add((level, text));
    }
}

internal sealed class StageClock(DateTime start) : IClock
{
    public double Real { get; private set; }
    public DateTime UtcNow { get; set; } = start;

    public void Go(double seconds)
    {
        Real += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}

/// <summary>A finger and a keyboard that a test moves.</summary>
public sealed class StageInput : IInputSource
{
    private readonly HashSet<Key> _keys = [];
    private string _typed = "";

    public Vector2 Pointer { get; private set; }
    public bool IsPointerDown { get; private set; }
    public Vector2 Wheel { get; set; }
    public string Clipboard { get; set; } = "";

    public string Typed
    {
        get
        {
            var typed = _typed;
            _typed = "";
            return typed;
        }
    }

    public bool IsDown(Key key) => _keys.Contains(key);

    public void Move(Vector2 to) => Pointer = to;

    public void Press() => IsPointerDown = true;

    public void Release() => IsPointerDown = false;

    public void Type(string text) => _typed += text;

    public void Hold(Key key) => _keys.Add(key);

    public void Let(Key key) => _keys.Remove(key);
}

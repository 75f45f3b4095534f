namespace Corvane.Engine;

/// <summary>The clocks. They are never mixed: what begins on one ends on the same one.</summary>
public static class Time
{
    private const float LongestFrame = 1f / 3; // after a hang nothing leaps

    private static float s_delta;

    /// <summary>Seconds of play, which stand still at scale 0.</summary>
    public static double Now { get; private set; }
    public static double UnscaledNow { get; private set; }
    public static double FixedNow { get; private set; }

    /// <summary>Seconds since the program started, also within a frame.</summary>
    public static double Real => Clock.Real;

    public static DateTime UtcNow => Clock.UtcNow;
    public static DateTime LocalNow => Clock.UtcNow.ToLocalTime();

    /// <summary>Length of this frame in seconds of play; within a physics step that step's length.</summary>
    public static float Delta => IsPhysicsStep ? FixedDelta : s_delta;
    public static float UnscaledDelta { get; private set; }

    /// <summary>
    /// For what lies over the game and moves while all else stands still, such as an advert. 0 while the window is minimised.
    /// </summary>
    public static float CoverDelta { get; private set; }

    public static int Frame { get; private set; }
    public static bool IsPhysicsStep { get; internal set; }

    public static float Scale
    {
        get;
        set => field = value > 0 ? value : 0;
    } = 1;
    public static float FixedDelta
    {
        get;
        set => field = value > 0.001f ? value : 0.001f;
    } = 0.02f;

    /// <summary>The system's clock, or the one of a stage.</summary>
    [Lasting]
    public static IClock Clock { get; set; } = new SystemClock();

    static Time() => Restart.Register(Reset);

    private static void Reset()
    {
        (Now, UnscaledNow, FixedNow, s_delta, UnscaledDelta, CoverDelta, Frame) = (0, 0, 0, 0, 0, 0, 0);
        (Scale, FixedDelta, IsPhysicsStep) = (1, 0.02f, false);
    }

    internal static void BeginFrame(float seconds)
    {
        Frame++;
        CoverDelta = Application.IsPaused ? 0 : Math.Clamp(seconds, 0, LongestFrame);
        UnscaledDelta = Application.IsCovered ? 0 : CoverDelta;
        UnscaledNow += UnscaledDelta;
        s_delta = UnscaledDelta * Scale;
        Now += s_delta;
    }

    /// <summary>Whether a physics step is due.</summary>
    internal static bool BeginPhysicsStep()
    {
        if (FixedNow + FixedDelta > Now)
            return false;
        FixedNow += FixedDelta;
        return true;
    }
}

public interface IClock
{
    double Real { get; }
    DateTime UtcNow { get; }
}

public sealed class SystemClock : IClock
{
    private readonly long _start = System.Diagnostics.Stopwatch.GetTimestamp();

    public double Real => System.Diagnostics.Stopwatch.GetElapsedTime(_start).TotalSeconds;
    public DateTime UtcNow => DateTime.UtcNow;
}

namespace Corvane.Engine;

public sealed class Timeline
{
    public float Length { get; internal init; }

    /// <summary>None when there is no such signal.</summary>
    public float? TimeOf(string signal) => throw new NotImplementedException();
}

/// <summary>Plays a timeline. It always ends, and a jump does not fire what it jumps over.</summary>
public sealed class TimelinePlayer : SceneComponent
{
    [Set] public Timeline? Timeline { get; set; }
    [Set] public bool PlaysAtOnce { get; set; }
    [Set] public bool IgnoresTimeScale { get; set; }
    public float Now { get; set; }
    public bool IsPlaying => throw new NotImplementedException();

    public event Action<string>? Signalled;
    public event Action? Ended;

    /// <summary>What a named track moves.</summary>
    public void Bind(string track, SceneComponent target) => throw new NotImplementedException();
    public void Play() => throw new NotImplementedException();
    public void Pause() => throw new NotImplementedException();
    public void Stop()
    {
        Signalled?.Invoke("");
        Ended?.Invoke();
    }
}

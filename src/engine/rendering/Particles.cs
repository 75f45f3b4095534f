namespace Corvane.Engine;

public sealed class Particles : SceneComponent
{
    [Set] public string Effect { get; set; } = "";
    [Set] public bool PlaysAtOnce { get; set; } = true;
    public bool IsPlaying => throw new NotImplementedException();

    /// <summary>Once, when the last one has gone.</summary>
    public event Action? Stopped;
    public void Play() => throw new NotImplementedException();

    /// <summary>Those that fly end as they would.</summary>
    public void Stop() => throw new NotImplementedException();
    public void StopAndClear() => Stopped?.Invoke();
}

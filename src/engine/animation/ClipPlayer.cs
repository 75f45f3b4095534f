namespace Corvane.Engine;

/// <summary>Plays clips of a controller by name, without states.</summary>
public sealed class ClipPlayer : SceneComponent
{
    private Puppet? _puppet;
    private ClipRun _run;

    [Set]
    public AnimationController? Clips { get; set; }

    [Set]
    public string PlaysAtOnce { get; set; } = "";

    [Set]
    public float Speed { get; set; } = 1;

    public bool IsPlaying => _run.Clip is not null;

    /// <summary>How many seconds of the clip have played.</summary>
    public double Elapsed => _run.Time;

    /// <summary>From its start, and shown at once.</summary>
    public void Play(string clip)
    {
        if (Clips?.Clips.GetValueOrDefault(clip) is not { } found)
        {
            Log.Warning($"{this}: there is no clip \"{clip}\"");
            return;
        }
        _run.Start(found);
        Show();
    }

    /// <summary>As if it had played.</summary>
    public void ShowEnd(string clip)
    {
        Play(clip);
        _run.Start(_run.Clip, 1);
        if (_run.Clip is not null)
            Show();
        Stop();
    }

    /// <summary>Everything stays where it is.</summary>
    public void Stop() => _run.Start(null);

    protected override void OnEnable()
    {
        if (PlaysAtOnce != "")
            Play(PlaysAtOnce);
    }

    protected override void OnAnimate()
    {
        if (_run.Clip is not { } clip)
            return;
        _run.Advance(Time.Delta * Speed);
        while (IsRunning && _run.Clip == clip && _run.TakeEvent(out var method))
            ClipReceiver.Call(Object, method);
        if (_run.Clip != clip)
            return; // whoever heard an event went on with another
        Show();
        if (_run.IsOver)
            Stop();
    }

    private void Show() => (_puppet ??= new Puppet(Object)).Show(_run.Clip!, _run.ClipTime, 1, default);
}

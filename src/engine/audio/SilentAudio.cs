namespace Corvane.Engine;

/// <summary>Nobody hears it, but it remembers: for tests, and for machines without a loudspeaker.</summary>
public sealed class SilentAudio : IAudio
{
    private const int Longest = 300;

    private readonly List<UnheardPlay> _played = [];

    /// <summary>What was played last, the oldest first.</summary>
    public IReadOnlyList<UnheardPlay> Played => _played;

    public bool IsPaused { get; set; }

    public IPlay Play(Sound sound, Tone tone, bool loops, float delay)
    {
        var oldest = _played.Count == Longest ? _played[0] : null;
        if (oldest is not null)
            _played.RemoveAt(0);
        var play = oldest is { IsLetGo: true } ? oldest : new UnheardPlay();
        play.Begin(sound, tone);
        _played.Add(play);
        return play;
    }

    internal void Forget() => _played.Clear();
}

public sealed class UnheardPlay : IPlay
{
    public Sound Sound { get; private set; } = null!;
    public Tone Tone { get; set; }
    internal bool IsLetGo { get; private set; }

    /// <summary>Cut short, not ended by itself.</summary>
    public bool WasStopped { get; private set; }

    internal void Begin(Sound sound, Tone tone) => (Sound, Tone, IsLetGo, WasStopped) = (sound, tone, false, false);

    public void Stop() => WasStopped = true;

    public void LetGo() => IsLetGo = true;

    public override string ToString() => Sound.Path;
}

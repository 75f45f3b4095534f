namespace Corvane.Engine;

/// <summary>Nobody hears it, but it remembers: for tests, and for machines without a loudspeaker.</summary>
public sealed class SilentAudio : IAudio
{
    private const int Longest = 1000;

    private readonly List<UnheardPlay> _played = [];

    /// <summary>What was played last, the oldest first.</summary>
    public IReadOnlyList<UnheardPlay> Played => _played;

    public bool IsPaused { get; set; }

    public IPlay Play(Sound sound, Tone tone, bool loops, float delay)
    {
        if (_played.Count == Longest)
            _played.RemoveRange(0, Longest / 2);
        var play = new UnheardPlay(sound, loops, delay) { Tone = tone };
        _played.Add(play);
        return play;
    }

    internal void Forget() => _played.Clear();
}

public sealed class UnheardPlay(Sound sound, bool loops, float delay) : IPlay
{
    public Sound Sound => sound;
    public bool Loops => loops;
    public float Delay => delay;
    public Tone Tone { get; set; }

    /// <summary>Cut short, not ended by itself.</summary>
    public bool WasStopped { get; private set; }

    public void Stop() => WasStopped = true;

    public override string ToString() => sound.Path;
}

namespace Corvane.Engine;

/// <summary>All that sounds: who plays, who listens, and where it is heard.</summary>
public static class Audio
{
    private static readonly List<AudioSource> s_playing = [];

    /// <summary>A loudspeaker once the program has opened one.</summary>
    [Lasting]
    public static IAudio Output { get; set; } = new SilentAudio();

    /// <summary>Everything holds its breath, and goes on where it was.</summary>
    public static bool IsPaused
    {
        get => Output.IsPaused;
        set => Output.IsPaused = value;
    }

    /// <summary>The one that came on last.</summary>
    public static AudioListener? Listener { get; internal set; }

    static Audio() =>
        Restart.Register(() =>
        {
            for (var i = s_playing.Count - 1; i >= 0; i--)
                s_playing[i].Stop();
            s_playing.Clear();
            Listener = null;
            IsPaused = false;
            (Output as SilentAudio)?.Forget();
        });

    internal static void Add(AudioSource source) => s_playing.Add(source);

    internal static void Remove(AudioSource source) => s_playing.Remove(source);

    internal static void Frame()
    {
        for (var i = s_playing.Count - 1; i >= 0; i--)
            s_playing[i].GoOn();
    }
}

/// <summary>Where sounds end up.</summary>
public interface IAudio
{
    bool IsPaused { get; set; }

    /// <param name="delay">Seconds.</param>
    IPlay Play(Sound sound, Tone tone, bool loops, float delay);
}

/// <summary>One sound on its way. It ends by itself or when it is stopped.</summary>
public interface IPlay
{
    Tone Tone { get; set; }
    void Stop();

    /// <summary>Nobody will ask for it again: once it is over, it may become another sound.</summary>
    void LetGo();
}

/// <param name="Left">Loudness; 1 is as the file has it.</param>
/// <param name="Speed">2 is twice as fast and an octave higher.</param>
public readonly record struct Tone(float Left, float Right, float Speed);

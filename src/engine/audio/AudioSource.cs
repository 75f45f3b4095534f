using System.Numerics;

namespace Corvane.Engine;

/// <summary>How a sound fades with its distance.</summary>
public enum Rolloff
{
    Logarithmic,
    Linear,
    Custom,
}

/// <summary>
/// Plays one sound at a time, everywhere or from where its object is. Sounds go on when the game's clock stands still,
/// and a source plays just as long when nobody can hear it.
/// </summary>
public sealed class AudioSource : SceneComponent
{
    private const float SpeedOfSound = 343;
    private const float Slowest = 0.05f;
    private const float Fastest = 4;

    private IPlay? _play;

    private double _time; // the real clock when last seen
    private double _wait; // seconds until it begins
    private double _left; // seconds of sound still to come
    private float? _distance;
    private bool _isLoop;

    /// <summary>Another one ends what plays.</summary>
    public Sound? Sound
    {
        get;
        set
        {
            if (field == value)
                return;
            Stop();
            field = value;
        }
    }

    public float Volume { get; set; } = 1;

    /// <summary>2 is an octave up and twice as fast. There is no backwards.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Counts from the next play on.</summary>
    public bool Loops { get; set; }

    /// <summary>It plays on, unheard.</summary>
    public bool IsMuted { get; set; }

    /// <summary>0 is heard alike everywhere, 1 only comes from its place.</summary>
    public float SpatialBlend { get; set; }
    public float DopplerLevel { get; set; } = 1;

    /// <summary>Degrees over which the sound is spread around the listener.</summary>
    public float Spread { get; set; }
    public Rolloff Rolloff { get; set; }

    /// <summary>Up to here it keeps its full loudness.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>From here on it gets no softer.</summary>
    public float MaxDistance { get; set; } = 500;

    public bool IsPlaying => _play is not null;

    /// <summary>From the beginning, whatever it plays now.</summary>
    public void Play(float delay = 0)
    {
        Stop();
        if (Sound is null || !IsActiveAndEnabled)
            return;
        _time = Time.Real;
        (_wait, _left) = (Math.Max(0, delay), Sound.Length);
        _isLoop = Loops;
        _distance = null;
        _play = Audio.Output.Play(Sound, FindTone(0), Loops, Math.Max(0, delay));
        Audio.Add(this);
    }

    public void Stop()
    {
        if (_play is null)
            return;
        _play.Stop();
        End();
    }

    protected override void OnDisable() => Stop();

    internal void GoOn()
    {
        var now = Time.Real;
        var passed = (float)(now - _time);
        _time = now;
        if (Audio.IsPaused)
            return;
        var tone = FindTone(passed);
        _wait -= passed;
        if (_wait < 0)
            (_left, _wait) = (_left + _wait * tone.Speed, 0);
        if (_left <= 0 && !_isLoop)
            End();
        else if (_play!.Tone != tone)
            _play.Tone = tone;
    }

    private void End()
    {
        _play!.LetGo();
        _play = null;
        Audio.Remove(this);
    }

    private Tone FindTone(float passed)
    {
        var volume = IsMuted ? 0 : Math.Max(0, Volume);
        var speed = Math.Clamp(MathF.Abs(Pitch), Slowest, Fastest);
        if (SpatialBlend <= 0 || !Audio.Listener.Exists(out var listener))
            return new Tone(volume, volume, speed);

        var way = Object.Position - listener.Object.Position;
        var distance = way.Length();
        var near =
            Rolloff == Rolloff.Linear
                ? 1 - Math.Clamp((distance - MinDistance) / Math.Max(0.001f, MaxDistance - MinDistance), 0, 1)
                : MinDistance / Math.Max(0.001f, Math.Clamp(distance, MinDistance, Math.Max(MinDistance, MaxDistance)));
        volume *= 1 + (near - 1) * SpatialBlend;
        var side =
            distance < 0.001f ? 0 : Vector3.Dot(way / distance, listener.Object.Right) * SpatialBlend * MathF.Cos(Spread * MathF.PI / 360);
        if (passed > 0 && _distance is { } before)
            speed *=
                SpeedOfSound
                / Math.Clamp(SpeedOfSound + (distance - before) / passed * DopplerLevel * SpatialBlend, SpeedOfSound / 2, SpeedOfSound * 2);
        _distance = distance;
        return new Tone(volume * Math.Min(1, 1 - side), volume * Math.Min(1, 1 + side), speed);
    }
}

/// <summary>The ears of the game.</summary>
public sealed class AudioListener : SceneComponent
{
    protected override void OnEnable() => Audio.Listener = this;

    protected override void OnDisable()
    {
        if (Audio.Listener == this)
            Audio.Listener = null;
    }
}

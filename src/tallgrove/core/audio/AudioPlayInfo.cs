/*
 * Gives a started sound a small handle through which it can be asked, made louder or stopped. The
 * handle notes source, clip and expected end at the start, and Volume and Stop first ask
 * IsPlaying, so an outdated handle does not disturb a source that has moved on to another clip.
 * AudioPlayList groups handles by key and throws out finished ones at each new play, while
 * PlayOption3D writes place and fading to a source.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>One play of a sound. An empty one is a play that did not happen; asking it does nothing.</summary>
public readonly struct AudioPlayInfo
{
    private readonly AudioSource? _source;
    private readonly Sound? _clip;
    private readonly double _finishAt;

    public AudioPlayInfo(AudioSource source, float delay)
    {
        (_source, _clip) = (source, source.Sound);
        // Three seconds at pitch 1.5 with a delay of 0.5, started at 10, end at 12.5. Pitches
        // below 0.05, also zero and negative ones, count as 0.05, which keeps the division finite.
        // The time is also what tells this play from a later one of the same clip on the same
        // source.
        _finishAt = source.Loops ? double.MaxValue : Time.Now + (_clip?.Length ?? 0) / Math.Max(source.Pitch, 0.05f) + delay;
    }

    public AudioSource? Source => _source;

    /// <summary>False also when its source plays something newer.</summary>
    public bool IsPlaying => _source.Exists() && _clip is not null && _source.Sound == _clip && _source.IsPlaying && Time.Now <= _finishAt;

    public float Volume
    {
        get => IsPlaying ? _source!.Volume : 0;
        set
        {
            if (IsPlaying)
                _source!.Volume = value;
        }
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;
        _source!.Stop();
        // Other copies of this handle see by the missing clip that the play is over.
        _source.Sound = null;
    }
}

/// <summary>Plays by whoever asked for them, so that they can be stopped together.</summary>
public sealed class AudioPlayList
{
    private readonly Dictionary<object, List<AudioPlayInfo>> _dict = [];

    public void AddPlayDict(object key, AudioPlayInfo play)
    {
        UpdatePlayDict();
        _dict.AddTo(key, play);
    }

    public void UpdatePlayDict()
    {
        foreach (var plays in _dict.Values)
            plays.RemoveAll(static play => !play.IsPlaying);
    }

    public void StopAudio_All()
    {
        foreach (var key in _dict.Keys)
            StopAudio_TargetKey(key);
    }

    public void StopAudio_TargetKey(object key)
    {
        if (!_dict.TryGetValue(key, out var plays))
            return;
        foreach (var play in plays)
            play.Stop();
        // Only the list is emptied; the key stays, so the dictionary does not change under the
        // walk of StopAudio_All.
        plays.Clear();
    }
}

/// <summary>From where a sound comes, and how it fades.</summary>
public record struct PlayOption3D(
    Vector3 WorldPosition,
    float SpatialBlend,
    float DopplerLevel,
    int Spread,
    Rolloff RolloffMode,
    float MinDistance,
    float MaxDistance
)
{
    /// <summary>Heard alike everywhere.</summary>
    public static readonly PlayOption3D Empty = default;

    public static PlayOption3D GenerateDefaultOption() => new(Vector3.Zero, 0, 1, 0, Rolloff.Logarithmic, 1, 500);

    public readonly bool ApplyOption(AudioSource? source)
    {
        if (!source.Exists())
            return false;
        source.Object.Position = WorldPosition;
        source.SpatialBlend = SpatialBlend;
        source.DopplerLevel = Math.Clamp(DopplerLevel, 0, 5);
        source.Spread = Math.Clamp(Spread, 0, 360);
        (source.Rolloff, source.MinDistance, source.MaxDistance) = (RolloffMode, MinDistance, MaxDistance);
        return true;
    }
}

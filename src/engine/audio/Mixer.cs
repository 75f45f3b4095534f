namespace Corvane.Engine;

/// <summary>
/// Adds up all that plays. The loudspeaker asks for the next samples on a thread of its own. When too much happens at
/// once everything is turned down together for a moment; nothing is cut off.
/// </summary>
internal sealed class Mixer : IAudio
{
    public const int Rate = 48_000;

    private const float Ceiling = 0.95f;
    private const float Recovery = 2f / Rate;
    private const int Turning = 32; // frames in which it is turned down: too few to be heard late, enough not to click

    private readonly List<MixerPlay> _plays = [];
    private readonly Stack<MixerPlay> _free = [];
    private float[] _read = [];
    private float _loudness = 1;
    private float _turn = 1;

    public bool IsPaused { get; set; }

    public IPlay Play(Sound sound, Tone tone, bool loops, float delay)
    {
        sound.Prepare();
        lock (_plays)
        {
            if (!_free.TryPop(out var play))
                play = new MixerPlay();
            play.Begin(sound, tone, loops, (int)(delay * Rate));
            _plays.Add(play);
            return play;
        }
    }

    /// <summary>Left and right in turn.</summary>
    public void Fill(Span<float> output)
    {
        output.Clear();
        var end = IsPaused ? 0 : 1; // one last piece fades out
        if (_loudness == 0 && end == 0)
            return;
        lock (_plays)
            for (var i = _plays.Count - 1; i >= 0; i--)
            {
                _plays[i].Mix(output, ref _read);
                if (_plays[i] is not { IsOver: true, IsLetGo: true } play)
                    continue;
                _plays.RemoveAt(i);
                _free.Push(play);
            }

        var peak = Ceiling;
        foreach (var sample in output)
            peak = Math.Max(peak, MathF.Abs(sample));
        if (!float.IsFinite(peak)) // one impossible volume must not silence all others for good
        {
            output.Clear();
            peak = Ceiling;
        }
        var turn = Math.Min(Ceiling / peak, _turn + Recovery * output.Length / 2);
        for (var i = 0; i < output.Length; i++)
        {
            var loudness = (_loudness + (end - _loudness) * i / output.Length) * (_turn + (turn - _turn) * Math.Min(1, i / (2f * Turning)));
            output[i] = Math.Clamp(output[i] * loudness, -1, 1);
        }
        _turn = turn;
        _loudness = end;
    }
}

/// <summary>One sound in the mix, and others after it.</summary>
internal sealed class MixerPlay : IPlay
{
    private Sound _sound = null!;
    private SoundStream? _stream;
    private float _rate;
    private bool _loops;
    private int _delay;
    private Tone _heard; // how it sounded last: changes are spread over a piece
    private Tone _tone;
    private double _at;
    private volatile bool _isStopped;
    private volatile bool _isLetGo;

    // Set by the game, read by the mixer: a tone is more than one number.
    private readonly Lock _lock = new();

    public Tone Tone
    {
        get
        {
            lock (_lock)
                return _tone;
        }
        set
        {
            lock (_lock)
                _tone = value;
        }
    }

    public bool IsOver { get; private set; }
    public bool IsLetGo => _isLetGo;

    public void Begin(Sound sound, Tone tone, bool loops, int delay)
    {
        (_sound, _loops, _delay, _rate, _at) = (sound, loops, delay, (float)sound.Rate / Mixer.Rate, 0);
        _stream = sound.IsLong ? new SoundStream(sound, loops) : null;
        _heard = Tone = tone;
        (_isStopped, _isLetGo, IsOver) = (false, false, false);
    }

    public void Stop() => _isStopped = true;

    public void LetGo() => _isLetGo = true;

    public void Mix(Span<float> output, ref float[] read) => IsOver = IsOver || !TryMix(output, ref read);

    /// <returns>False when it is over.</returns>
    private bool TryMix(Span<float> output, ref float[] read)
    {
        if (_delay * 2 >= output.Length)
        {
            _delay -= output.Length / 2;
            return !_isStopped;
        }
        output = output[(_delay * 2)..];
        _delay = 0;

        var tone = Tone;
        var to = _isStopped ? default : tone;
        var step = tone.Speed * _rate;
        var frames = output.Length / 2;
        var first = (long)_at;
        var part = (float)(_at - first);
        var needed = (int)(part + frames * step) + 2;
        if (read.Length < needed * 2)
            read = new float[needed * 2];
        if (!Read(first, read.AsSpan(0, needed * 2)))
            return !_isStopped; // not decoded yet: it begins a moment later

        for (var i = 0; i < frames; i++)
        {
            var at = part + i * step;
            var (left, blend, share) = ((int)at * 2, at - (int)at, (float)i / frames);
            output[2 * i] += (read[left] + (read[left + 2] - read[left]) * blend) * (_heard.Left + (to.Left - _heard.Left) * share);
            output[2 * i + 1] +=
                (read[left + 1] + (read[left + 3] - read[left + 1]) * blend) * (_heard.Right + (to.Right - _heard.Right) * share);
        }
        _heard = to;
        _at += frames * (double)step;
        return !_isStopped && (_loops || _at < _sound.Frames);
    }

    private bool Read(long from, Span<float> pairs)
    {
        if (_stream is not null)
            return _stream.Read(from, pairs);
        if (_sound.Samples is not { } samples)
            return false;
        var at = (int)(from * 2 % Math.Max(2, samples.Length));
        for (var i = 0; i < pairs.Length; i++, at++)
        {
            if (at >= samples.Length)
            {
                if (!_loops || samples.Length == 0)
                {
                    pairs[i..].Clear();
                    return true;
                }
                at = 0;
            }
            pairs[i] = samples[at] * (1f / short.MaxValue);
        }
        return true;
    }
}

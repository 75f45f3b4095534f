/*
 * Turns recipe text into finished effects. Read builds them line by line: a bracketed header
 * starts an effect, and the lines below add layers to it. Render mixes the layers into one long
 * clip, adds the room, shifts the pitch, then closes a loop with Crossfade or ends a single sound
 * with Trim. Loudness and limiting come last, because they must act on exactly what is kept.
 */
namespace Tallgrove.Sounds;

/// <summary>A sound effect as written in a .sfx file. README.md says how such a file reads.</summary>
internal sealed class Effect
{
    private const int Longest = 12;

    private readonly List<Layer> _layers = [];
    private readonly double _loudness;
    private readonly double _wet;
    private readonly double _hall;
    private readonly double _pitch;
    private readonly double _loop;
    private readonly int _seed;

    private Effect(string name, Settings settings, Effect? like)
    {
        Name = name;
        _loudness = settings.Number("loudness", like?._loudness ?? -20);
        _wet = settings.Number("room", like?._wet ?? .12);
        _hall = settings.Number("hall", like?._hall ?? .5);
        // Unlike the other settings, pitch adds to the inherited one: 2 on top of -3 gives -1.
        _pitch = settings.Number("pitch", 0) + (like?._pitch ?? 0);
        _loop = settings.Number("loop", like?._loop ?? 0);
        _seed = (int)settings.Number("seed", like?._seed ?? 1);
        // Must follow the last setting read, or a valid name would be reported as unknown.
        settings.ExpectAllRead();
        // The list is copied, so layers added below this header do not reach the effect it is
        // based on.
        if (like is not null)
            _layers.AddRange(like._layers);
    }

    public string Name { get; }
    public bool Loops => _loop > 0;

    public static List<Effect> Read(string path)
    {
        var effects = new List<Effect>();
        var number = 0;
        try
        {
            foreach (var raw in File.ReadLines(path))
            {
                number++;
                var words = raw.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
                if (words.Length == 0)
                    continue;
                if (words[0][0] != '[')
                {
                    if (effects.Count == 0)
                        throw new TextException("a layer wants an [effect] above it");
                    effects[^1]._layers.Add(new Layer(words));
                    continue;
                }
                // A bare "[b] like" falls through to Settings, which reports that 'like' has no
                // value.
                var isLike = words.Length > 2 && words[1] == "like";
                var like = isLike
                    ? effects.Find(effect => effect.Name == words[2]) ?? throw new TextException($"no effect above is called '{words[2]}'")
                    : null;
                effects.Add(new Effect(words[0].Trim('[', ']'), new Settings(words.Skip(isLike ? 3 : 1)), like));
            }
            return effects;
        }
        catch (TextException fault)
        {
            throw new TextException($"{path}:{number}: {fault.Message}");
        }
    }

    public Clip Render(Band band)
    {
        // The same seed and layer count repeat the same random sequence, so an unchanged recipe
        // can render alike each time.
        var random = new Random(_seed * 7919 + _layers.Count);
        var clip = new Clip(Clip.Samples(Longest));
        var ends = new List<double>();
        foreach (var layer in _layers)
        {
            try
            {
                ends.Add(layer.Mix(clip, random, band));
            }
            catch (TextException fault)
            {
                throw new TextException($"{Name}: {fault.Message}");
            }
        }

        // A loop blends into itself while all of its layers still sound.
        var end = Loops ? ends.Min() : ends.Max() + (_wet > 0 ? _hall : .01);
        // The room's answer is no longer than its input, so a single sound keeps extra time for
        // it: layers ending at 0.3 and 0.8 seconds with a hall of 0.5 give 1.3 seconds.
        clip = clip.Part(0, Math.Min(clip.Length, Clip.Samples(end)));
        if (_wet > 0)
            clip.Add(Reverb.Answer(clip, _hall), 0, _wet);
        // Done before the loop is cut, so that its length stays as written: at -12 the speed is
        // 0.5 and the clip doubles in length.
        if (_pitch != 0)
            clip = Resample(clip, Math.Pow(2, _pitch / 12));
        clip = Loops ? Crossfade(clip, Clip.Samples(_loop)) : Trim(clip);
        clip.Scale(Math.Pow(10, (_loudness - Loudness.Moment(clip)) / 20));
        Limiter.Hold(clip, -2, Loops);
        return clip;
    }

    /// <summary>Lower is also slower, as from a bigger thing of the same kind.</summary>
    private static Clip Resample(Clip clip, double speed)
    {
        // Between reads two samples past the whole position; the 3 held back keep that inside the
        // clip.
        var result = new Clip((int)((clip.Length - 3) / speed));
        for (var i = 0; i < result.Length; i++)
        {
            var at = i * speed;
            var whole = (int)at;
            result.Left[i] = Between(clip.Left, whole, at - whole);
            result.Right[i] = Between(clip.Right, whole, at - whole);
        }
        return result;

        static float Between(float[] samples, int at, double part)
        {
            double a = samples[Math.Max(0, at - 1)];
            double b = samples[at];
            double c = samples[at + 1];
            double d = samples[at + 2];
            return (float)(b + .5 * part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a))));
        }
    }

    /// <summary>Blends what follows the loop's end into its start, and keeps the loudness even where both swing together.</summary>
    private static Clip Crossfade(Clip clip, int length)
    {
        var loop = clip.Part(0, length);
        // The blend uses what lies beyond the loop's end, up to half the loop, and needs at least
        // 0.1 seconds.
        var blend = Math.Min(clip.Length - length, length / 2);
        if (blend < Clip.Rate / 10)
            throw new TextException("a loop wants layers that last longer than itself");
        var likeness = Likeness(clip, length, blend);
        for (var i = 0; i < blend; i++)
        {
            // At the first sample fall is 1 and rise 0, so the loop starts with the very sample
            // that followed its last one. That is what hides the seam.
            double part = (double)i / blend * Math.PI / 2;
            double rise = Math.Sin(part);
            double fall = Math.Cos(part);
            // Two like stretches add up louder than two unlike ones. Halfway, with a likeness of
            // 1, the power would be doubled, so this gives 0.71; with 0 it stays 1.
            var even = 1 / Math.Sqrt(1 + 2 * rise * fall * likeness);
            loop.Left[i] = (float)((clip.Left[i] * rise + clip.Left[length + i] * fall) * even);
            loop.Right[i] = (float)((clip.Right[i] * rise + clip.Right[length + i] * fall) * even);
        }
        return loop;
    }

    /// <summary>1 when a stretch sounds just like the one a loop later, 0 when they have nothing in common.</summary>
    private static double Likeness(Clip clip, int later, int count)
    {
        double both = 0;
        double power = 1e-12;
        for (var i = 0; i < count; i++)
        {
            double a = clip.Left[i] + clip.Right[i];
            double b = clip.Left[later + i] + clip.Right[later + i];
            both += 2 * a * b;
            power += a * a + b * b;
        }
        // Opposite stretches would give -1 and bring the root in Crossfade to zero halfway, so
        // negatives count as 0.
        return Math.Max(0, both / power);
    }

    /// <summary>Ends the sound where nobody hears it any more, 50 decibels under its peak.</summary>
    private static Clip Trim(Clip clip)
    {
        const int fade = Clip.Rate / 100;
        double Loud(int i) => Math.Max(Math.Abs(clip.Left[i]), Math.Abs(clip.Right[i]));
        var floor = Enumerable.Range(0, clip.Length).Max(Loud) * .003;
        var end = clip.Length - 1;
        // In pure silence the floor is 0 and nothing lies under it, so the clip keeps its length.
        while (end > fade && Loud(end) < floor)
            end--;
        var trimmed = clip.Part(0, Math.Min(clip.Length, end + fade));
        for (var i = 0; i < fade; i++)
        {
            // Counts back from the last sample, which becomes 0. After a cut, the 10 ms fade
            // begins at the last sample that reached the floor.
            trimmed.Left[trimmed.Length - 1 - i] *= (float)i / fade;
            trimmed.Right[trimmed.Length - 1 - i] *= (float)i / fade;
        }
        return trimmed;
    }
}

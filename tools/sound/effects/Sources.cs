/*
 * Builds the generators that Layer turns into samples. Open picks a builder by kind; the builder
 * reads its settings at once and returns a function that captures phases, energies, bubbles or
 * filters. That captured state moves on with each call, while the time passed in only drives
 * curves, envelopes and slow waves. A generator therefore belongs to a single sound: used for a
 * second one, it would carry on from where the first stopped. Randomness comes from the caller's
 * Random, so the order of draws is part of the result.
 */
namespace Tallgrove.Sounds;

/// <summary>What a layer can be made of. Each source answers with the sample at a time, asked once for every sample in order.</summary>
internal static class Sources
{
    /// <summary>
    /// Seconds from one sample to the next. A frequency times Step is the share of a cycle passed
    /// in one sample, which is what the phases add up.
    /// </summary>
    private const double Step = 1.0 / Clip.Rate;

    /// <summary>Overtones of struck things: distance from the lowest, loudness, and how long it rings beside it.</summary>
    private static readonly Dictionary<string, (double Ratio, double Gain, double Ring)[]> s_materials = new()
    {
        ["coin"] = [(1, 1, 1), (1.73, .6, .8), (2.33, .8, .7), (3.91, .5, .45), (4.11, .4, .4), (6.3, .25, .2)],
        ["metal"] = [(1, 1, 1), (1.41, .7, .9), (2.09, .8, .8), (2.56, .5, .7), (3.18, .6, .6), (4.6, .4, .4), (5.9, .3, .3)],
        ["bell"] = [(.5, .5, 1.2), (1, 1, 1), (1.2, .6, .8), (1.5, .4, .7), (2, .8, .6), (2.67, .4, .4), (4.1, .3, .25)],
        ["glass"] = [(1, 1, 1), (2.32, .8, .7), (4.25, .5, .45), (6.63, .35, .3), (9.38, .2, .2)],
        ["wood"] = [(1, 1, 1), (2.57, .5, .45), (4.95, .35, .25), (7.2, .15, .15)],
        ["shell"] = [(1, 1, 1), (1.47, .8, .7), (2.09, .9, .55), (2.86, .6, .4), (4.1, .5, .25)],
        ["stone"] = [(1, 1, 1), (1.62, .8, .7), (2.27, .7, .5), (3.14, .5, .35), (4.43, .4, .2)],
        ["skin"] = [(1, 1, 1), (1.59, .6, .6), (2.14, .4, .45), (2.3, .3, .4), (2.65, .25, .3)],
    };

    /// <summary>
    /// The tune is a factor on frequency that Layer uses for its climb. Noise and crackle take no
    /// tune, so climbing repeats of those keep their colour. Unknown kinds, noises and materials
    /// throw here, but an unknown wave throws only when the first sample is asked for.
    /// </summary>
    public static Func<double, double> Open(string kind, string colour, Settings settings, double length, double tune, Random random) =>
        kind switch
        {
            "tone" => Tone(colour, settings, length, tune, random),
            "noise" => Noise(colour, random),
            "struck" => Struck(colour, settings, length, tune, random),
            "crackle" => Crackle(settings, length, random),
            "bubbles" => Bubbles(settings, length, tune, random),
            "throat" => Throat(settings, length, tune, random),
            _ => throw new TextException($"no layer is called '{kind}'"),
        };

    /// <summary>A plain wave. With "ratio" and "index" a second one bends it, which gives bells, zaps and lasers.</summary>
    private static Func<double, double> Tone(string wave, Settings settings, double length, double tune, Random random)
    {
        var pitch = settings.Curve("pitch", "440");
        var index = settings.Curve("index", "0");
        double ratio = settings.Number("ratio", 1);
        double vibrato = settings.Number("vibrato", 0);
        double speed = settings.Number("speed", 6);
        var detune = settings.Number("detune", 0);
        // Detuning uses three voices with random starting phases, so that they do not begin in
        // step; otherwise a single voice starts at zero.
        double[] phases = detune > 0 ? [random.NextDouble(), random.NextDouble(), random.NextDouble()] : [0];
        double bend = 0;
        return time =>
        {
            var frequency = pitch.Glide(time, length) * tune * Math.Pow(2, vibrato / 12 * Math.Sin(2 * Math.PI * speed * time));
            // Phases are summed sample by sample instead of computed as frequency times time,
            // because a gliding pitch would then make them jump.
            bend += frequency * ratio * Step;
            double sum = 0;
            // The index is in radians, hence the division by 2π: an index of 6.28 pushes the phase
            // by up to one whole cycle either way.
            double pushed = index.At(time, length) * Math.Sin(2 * Math.PI * bend) / (2 * Math.PI);
            for (var i = 0; i < phases.Length; i++)
            {
                // The integer division centres the voices: three get -1, 0 and 1 times detune in
                // half-tones, a single one gets 0 and keeps its pitch.
                var step = frequency * Math.Pow(2, (i - phases.Length / 2) * detune / 12) * Step;
                phases[i] = (phases[i] + step) % 1;
                // In C# the remainder of a negative number is negative, and Wave needs a phase
                // from 0 to 1. Adding 16 whole cycles first keeps it positive for an index up to
                // about 100.
                sum += Wave(wave, (phases[i] + pushed + 16) % 1, step);
            }
            return sum / Math.Sqrt(phases.Length);
        };
    }

    /// <summary>
    /// Takes a phase from 0 up to 1. The square is the difference of two saws half a cycle apart:
    /// at .25 it is -.5 - .5 = -1, at .75 it is .5 + .5 = 1, and both its edges get the saw's
    /// rounding.
    /// </summary>
    private static double Wave(string wave, double phase, double step) =>
        wave switch
        {
            "sine" => Math.Sin(2 * Math.PI * phase),
            "triangle" => 1 - 4 * Math.Abs(phase - .5),
            "saw" => Saw(phase, step),
            "square" => Saw(phase, step) - Saw((phase + .5) % 1, step),
            _ => throw new TextException($"no wave is called '{wave}'"),
        };

    /// <summary>A saw whose jump is rounded, so that high notes do not whistle.</summary>
    private static double Saw(double phase, double step)
    {
        var value = 2 * phase - 1;
        // The rounding covers one sample on each side of the jump. Just after it, at phase 0, the
        // value -1 is corrected by 1 to 0; at phase = step the correction has shrunk to nothing.
        // The branch below mirrors this, so both sides meet at 0. A step of 0 enters neither
        // branch, so nothing is divided by it.
        if (phase < step)
        {
            var t = phase / step;
            return value - (t + t - t * t - 1);
        }
        if (phase > 1 - step)
        {
            var t = (phase - 1) / step;
            return value - (t * t + t + t + 1);
        }
        return value;
    }

    private static Func<double, double> Noise(string colour, Random random)
    {
        double slow = 0;
        double slower = 0;
        // The share of the distance to the new random value that is covered in each sample. The
        // smaller it is, the slower the follower and the darker the noise.
        var softness = colour switch
        {
            "white" => 1,
            "pink" => .25,
            "brown" => .03,
            _ => throw new TextException($"no noise is called '{colour}'"),
        };
        return _ =>
        {
            var white = random.NextDouble() * 2 - 1;
            slow += softness * (white - slow);
            slower += softness * .2 * (white - slower);
            // Smoothing takes loudness away, and the division gives some back: pink is multiplied
            // by .7 / .5 = 1.4, brown by about 4.
            return colour == "white" ? white : (slow + slower) * .7 / Math.Sqrt(softness);
        };
    }

    private static Func<double, double> Struck(string material, Settings settings, double length, double tune, Random random)
    {
        if (!s_materials.TryGetValue(material, out var found))
            throw new TextException($"no material is called '{material}'");
        var pitch = settings.Curve("pitch", "440");
        var hardness = settings.Number("hard", .5);
        // Each strike shifts its overtones by up to .6 percent, so no two are quite alike.
        // Hardness .5 leaves the table's loudness as it is, while 1 doubles the third overtone (i
        // = 2). Fall brings an overtone to e^-5, under a hundredth, after length times its ring.
        // ToArray fixes the draws; a lazy query would draw again at each pass.
        var modes = found
            .Select(
                (mode, i) =>
                    (
                        Ratio: mode.Ratio * (1 + (random.NextDouble() - .5) * .012),
                        Gain: mode.Gain * Math.Pow(hardness * 2, i * .5),
                        Fall: 5 / (length * mode.Ring)
                    )
            )
            .ToArray();
        var phases = new double[modes.Length];
        return time =>
        {
            double frequency = pitch.Glide(time, length) * tune;
            double sum = 0;
            for (var i = 0; i < modes.Length; i++)
            {
                // Overtones this high are left out, as those beyond half the sample rate would
                // fold back as false low tones. Glass at 4000 Hz keeps 4.25 (17,000 Hz) and drops
                // 6.63.
                if (frequency * modes[i].Ratio > 18_000)
                    continue;
                phases[i] += frequency * modes[i].Ratio * Step;
                sum += modes[i].Gain * Math.Exp(-modes[i].Fall * time) * Math.Sin(2 * Math.PI * phases[i]);
            }
            return sum * .5;
        };
    }

    /// <summary>Many tiny snaps: breaking shell, embers, gravel, sparks. "rate" is snaps a second.</summary>
    private static Func<double, double> Crackle(Settings settings, double length, Random random)
    {
        var rate = settings.Curve("rate", "80");
        // The factor per sample that lets a snap fall to 1/e in "grain" seconds.
        double fall = Math.Exp(-Step / settings.Number("grain", .002));
        double energy = 0;
        return time =>
        {
            // The rate times Step is the chance of a snap in this one sample, which averages to
            // the rate over a second. Squaring the draw makes most snaps quiet: .5 gives .4. Max
            // keeps a weak snap from cutting short a loud one that still rings.
            if (random.NextDouble() < rate.At(time, length) * Step)
                energy = Math.Max(energy, .2 + .8 * Math.Pow(random.NextDouble(), 2));
            energy *= fall;
            return energy * (random.NextDouble() * 2 - 1);
        };
    }

    /// <summary>Drops and gas in a liquid: each bubble is a short tone that rises as it closes.</summary>
    private static Func<double, double> Bubbles(Settings settings, double length, double tune, Random random)
    {
        var rate = settings.Curve("rate", "12");
        var pitch = settings.Curve("pitch", "400");
        double spread = settings.Number("spread", 8);
        double ring = settings.Number("ring", .06);
        var alive = new List<(double Born, double Frequency, double Gain, double Ring)>();
        return time =>
        {
            if (random.NextDouble() < rate.At(time, length) * Step)
            {
                // One draw sets pitch, loudness and ring together. With spread 8, size 0 lies 8
                // half-tones below the pitch, at gain 1 and 1.6 times the ring; size 1 lies 8
                // above, at gain .3 and .6 times the ring. All are fixed at birth, so later moves
                // of the pitch curve touch new bubbles only.
                var size = random.NextDouble();
                alive.Add(
                    (
                        time,
                        pitch.Glide(time, length) * tune * Math.Pow(2, (size - .5) * spread / 6),
                        .3 + .7 * (1 - size),
                        ring * (1.6 - size)
                    )
                );
            }
            double sum = 0;
            // Runs backwards so that RemoveAt does not shift a bubble that is still to be visited.
            for (var i = alive.Count - 1; i >= 0; i--)
            {
                var (born, frequency, gain, fall) = alive[i];
                var age = time - born;
                // After six times its ring a bubble is down to e^-6, about .0025, and can go
                // unheard. Until then it fades in over 2 milliseconds to avoid a click, and its
                // frequency climbs by 24 percent for each ring time that passes.
                if (age > fall * 6)
                    alive.RemoveAt(i);
                else
                    sum +=
                        gain
                        * Math.Exp(-age / fall)
                        * Math.Min(1, age / .002)
                        * Math.Sin(2 * Math.PI * frequency * age * (1 + age / fall * .12));
            }
            return sum;
        };
    }

    /// <summary>
    /// A beast's voice: vocal folds, breath, and a mouth that shapes both. "mouth" runs from 0 (closed, "oo") to 1 (wide, "aa"),
    /// "size" is the length of the throat (1 a man, 2 a big beast, 0.5 a chick), "rough" makes it growl, "breath" hiss.
    /// </summary>
    private static Func<double, double> Throat(Settings settings, double length, double tune, Random random)
    {
        var pitch = settings.Curve("pitch", "110");
        var mouth = settings.Curve("mouth", "0>1>0");
        var rough = settings.Curve("rough", ".4");
        double size = settings.Number("size", 1);
        double breath = settings.Number("breath", .3);
        double flutter = settings.Number("flutter", 27);
        // The elements are used without being created, which works for a struct. Tune and Feed
        // must go through formants[i], since a copy would keep the filter's state to itself.
        var formants = new Filter[4];
        double phase = 0;
        double half = 0;
        double wander = 0;
        double tremble = 0;
        var count = 0;
        return time =>
        {
            var growl = rough.At(time, length);
            // Two followers of random values: wander drifts slowly, tremble quivers faster. Both
            // reach the pitch only through growl, so rough 0 gives a steady voice.
            wander += .0008 * (random.NextDouble() * 2 - 1 - wander);
            tremble += .012 * (random.NextDouble() * 2 - 1 - tremble);
            var step = pitch.Glide(time, length) * tune * (1 + growl * (wander * 3 + tremble * .16)) * Step;
            phase = (phase + step) % 1;
            // Runs at half the speed of phase from the same start, so it passes .5 or 1 just as a
            // fold cycle ends. The change of beat then falls on the cycle's edge and not inside
            // it.
            half = (half + step / 2) % 1;

            // Rough folds close fully only every other time, and the whole throat flutters.
            var beat = 1 - growl * .55 * (half < .5 ? 1 : 0);
            var shake = 1 - growl * .45 * (.5 + .5 * Math.Sin(2 * Math.PI * flutter * time + tremble * 9));
            var folds = Saw(phase, step) * beat;
            // Breath is loudest as a cycle begins and sinks to .4 of that towards its end, so the
            // hiss pulses with the voice.
            var air = (random.NextDouble() * 2 - 1) * breath * (.4 + .6 * (1 - phase));
            var source = (folds + air) * shake;

            if (count++ % 32 == 0)
            {
                var open = mouth.At(time, length);
                // Dividing by size moves all four resonances together: size 2 puts the closed
                // mouth's first at 145 Hz instead of 290. Opening the mouth raises the lower two
                // the most in proportion.
                formants[0].Tune((290 + 520 * open) / size, 5);
                formants[1].Tune((680 + 620 * open) / size, 6);
                formants[2].Tune((2250 + 350 * open) / size, 7);
                formants[3].Tune((3300 + 300 * open) / size, 6);
            }
            double sum = 0;
            for (var i = 0; i < formants.Length; i++)
            {
                formants[i].Feed(source);
                sum +=
                    formants[i].Band
                    * (
                        i switch
                        {
                            0 => .30,
                            1 => .30,
                            2 => .26,
                            _ => .20,
                        }
                    );
            }
            return sum + source * .04;
        };
    }
}

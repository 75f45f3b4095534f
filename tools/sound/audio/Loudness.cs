namespace Tallgrove.Sounds;

/// <summary>Loudness as the ear has it, after ITU-R BS.1770, and the true peak between samples.</summary>
internal static class Loudness
{
    private const int Step = Clip.Rate / 10;

    /// <summary>The loudness of a whole piece in LUFS, silence not counted.</summary>
    public static double Whole(Clip clip)
    {
        var blocks = Blocks(clip).Where(power => Level(power) > -70).ToList();
        if (blocks.Count == 0)
            return -70;
        var gate = Level(blocks.Average()) - 10;
        return Level(blocks.Where(power => Level(power) > gate).Average());
    }

    /// <summary>The loudest 0.4 seconds in LUFS: what a short effect is judged by.</summary>
    public static double Moment(Clip clip) => Level(Blocks(clip).Max());

    private static double Level(double power) => -.691 + 10 * Math.Log10(power + 1e-12);

    /// <summary>The weighted power of each stretch of 0.4 seconds, one every 0.1 seconds.</summary>
    private static List<double> Blocks(Clip clip)
    {
        var steps = new double[clip.Length / Step + 1];
        foreach (var channel in new[] { clip.Left, clip.Right })
        {
            // The head's shelf, then the ear's high pass, both for 48,000 samples a second.
            var (a1, a2, b1, b2) = (0d, 0d, 0d, 0d);
            for (var i = 0; i < channel.Length; i++)
            {
                var a = channel[i] + 1.69065929318241 * a1 - .73248077421585 * a2;
                var shelved = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
                (a2, a1) = (a1, a);
                var b = shelved + 1.99004745483398 * b1 - .99007225036621 * b2;
                var weighted = b - 2 * b1 + b2;
                (b2, b1) = (b1, b);
                steps[i / Step] += weighted * weighted;
            }
        }
        return [.. Enumerable.Range(0, Math.Max(1, steps.Length - 3)).Select(i => steps.Skip(i).Take(4).Sum() / (4 * Step))];
    }

    /// <summary>The highest point in decibels of the curve that a loudspeaker draws through the samples.</summary>
    public static double TruePeak(Clip clip)
    {
        const int reach = 8;
        var peak = 1e-6;
        foreach (var channel in new[] { clip.Left, clip.Right })
        {
            for (var phase = 0; phase < 4; phase++)
            {
                var taps = Enumerable.Range(1 - reach, reach * 2).Select(k => Tap(k - phase / 4.0, reach)).ToArray();
                for (var i = 0; i < channel.Length; i++)
                {
                    double value = 0;
                    for (var k = 0; k < taps.Length; k++)
                    {
                        var at = i + k + 1 - reach;
                        if (at >= 0 && at < channel.Length)
                            value += taps[k] * channel[at];
                    }
                    peak = Math.Max(peak, Math.Abs(value));
                }
            }
        }
        return 20 * Math.Log10(peak);
    }

    private static double Tap(double x, int reach)
    {
        if (x == 0)
            return 1;
        var window = .5 + .5 * Math.Cos(Math.PI * x / (reach + 1));
        return Math.Sin(Math.PI * x) / (Math.PI * x) * window;
    }
}

namespace Tallgrove.Sounds;

/// <summary>The numbers by which a sound can be judged without hearing it.</summary>
internal static class Measures
{
    /// <summary>Milliseconds until a tenth, then until all of the loudest moment: when a hit is felt, and how softly it starts.</summary>
    public static (int Starts, int Peaks) Attack(Clip clip)
    {
        const int window = Clip.Rate / 500;
        var powers = Enumerable.Range(0, Math.Max(1, clip.Length / window)).Select(i => Power(clip, i * window, window)).ToList();
        var most = powers.Max();
        return (powers.FindIndex(power => power > most * .01) * 2, powers.FindIndex(power => power > most * .7) * 2);
    }

    /// <summary>Shares of the power under 200 Hz, up to 2,000 Hz and above.</summary>
    public static (double Low, double Middle, double High) Balance(Clip clip)
    {
        Filter lower = new();
        Filter upper = new();
        lower.Tune(200, .7);
        upper.Tune(2000, .7);
        double low = 0;
        double high = 0;
        double middle = 0;
        for (var i = 0; i < clip.Length; i++)
        {
            double value = clip.Left[i] + clip.Right[i];
            lower.Feed(value);
            upper.Feed(value);
            var between = value - lower.Low - upper.High;
            low += lower.Low * lower.Low;
            high += upper.High * upper.High;
            middle += between * between;
        }
        var all = low + middle + high + 1e-12;
        return (low / all, middle / all, high / all);
    }

    /// <summary>
    /// How sharp the corner is where a loop closes, beside the sharpest corners that the sound has anyway. Above 1 it clicks.
    /// </summary>
    public static double Seam(Clip clip)
    {
        const double audible = .001;
        double worst = 0;
        foreach (var channel in new[] { clip.Left, clip.Right })
        {
            var n = channel.Length;
            double Corner(int i) => Math.Abs(channel[(i + 1) % n] - 2 * channel[i % n] + channel[(i + n - 1) % n]);
            var near = Enumerable.Range(n - Clip.Rate / 2, Clip.Rate).Where(i => i < n - 2 || i > n + 1).Select(Corner).Order().ToList();
            worst = Math.Max(worst, Enumerable.Range(n - 2, 4).Max(Corner) / Math.Max(audible, near[(int)(near.Count * .999)]));
        }
        return worst;
    }

    private static double Power(Clip clip, int start, int count)
    {
        double sum = 0;
        for (var i = start; i < Math.Min(start + count, clip.Length); i++)
            sum += clip.Left[i] * clip.Left[i] + clip.Right[i] * clip.Right[i];
        return sum;
    }
}

namespace Tallgrove.Sounds;

/// <summary>Holds peaks under a ceiling. It looks ahead, so it turns down before the peak and never clips.</summary>
internal static class Limiter
{
    private const int Ahead = Clip.Rate / 250;
    private static readonly double s_release = 1 - Math.Exp(-1.0 / (.12 * Clip.Rate));

    public static void Hold(Clip clip, double ceilingDecibels, bool loops)
    {
        var ceiling = Math.Pow(10, ceilingDecibels / 20);
        var length = clip.Length;
        int Wrap(int i) => loops ? (i + length) % length : Math.Clamp(i, 0, length - 1);

        // Turn down in time for each peak, recover slowly, then round the corners over the same look-ahead.
        var held = new double[length];
        Array.Fill(held, 1);
        for (var i = 0; i < length; i++)
        {
            double peak = Math.Max(Math.Abs(clip.Left[i]), Math.Abs(clip.Right[i]));
            if (peak <= ceiling)
                continue;
            for (var k = 0; k <= Ahead; k++)
                held[Wrap(i - k)] = Math.Min(held[Wrap(i - k)], ceiling / peak);
        }
        double gain = 1;
        for (var i = loops ? -length : 0; i < length; i++)
            held[Wrap(i)] = gain = Math.Min(held[Wrap(i)], gain + (1 - gain) * s_release);

        double sum = 0;
        for (var k = -Ahead; k < 0; k++)
            sum += held[Wrap(k)];
        for (var i = 0; i < length; i++)
        {
            sum += held[Wrap(i)];
            var smooth = sum / (Ahead + 1);
            sum -= held[Wrap(i - Ahead)];
            clip.Left[i] *= (float)smooth;
            clip.Right[i] *= (float)smooth;
        }
    }
}

/*
 * Computes a clip's echo with a feedback delay network. Answer sends each side through its own
 * Diffuse stages, then into eight delay lines, left into the even ones and right into the odd.
 * What leaves the lines is dulled, weakened, mixed and fed back, and also summed into the result.
 * That is as long as the input, so a caller must leave room for the tail.
 */
namespace Tallgrove.Sounds;

/// <summary>A room: eight delay lines that feed each other, with walls that swallow the treble.</summary>
internal static class Reverb
{
    private static readonly int[] s_lines = [1153, 1327, 1559, 1801, 2053, 2311, 2557, 2833];
    private static readonly int[] s_diffusers = [113, 241, 379, 547];

    /// <summary>The room's answer alone, as strong as the sound that caused it, whatever the room's size.</summary>
    public static Clip Answer(Clip dry, double seconds, double brightness = 5000)
    {
        var wet = new Clip(dry.Length);
        var lines = s_lines.Select(length => new float[length]).ToArray();
        // One trip through a line costs as much as makes the sound fall 60 dB in the given
        // seconds. For 0.5 seconds the line of 1153 gets 10^(-3 * 1153 / 24000), about 0.72.
        var gains = s_lines.Select(length => Math.Pow(10, -3.0 * length / (seconds * Clip.Rate))).ToArray();
        var level = .5 * Math.Sqrt(1 / (gains.Average() * gains.Average()) - 1);
        var walls = new double[s_lines.Length];
        var heard = new double[s_lines.Length];
        var soak = 1 - Math.Exp(-2 * Math.PI * brightness / Clip.Rate);
        var left = s_diffusers.Select(length => new float[length]).ToArray();
        var right = s_diffusers.Select(length => new float[length + 23]).ToArray();

        for (var i = 0; i < dry.Length; i++)
        {
            double inLeft = Diffuse(left, i, dry.Left[i]);
            double inRight = Diffuse(right, i, dry.Right[i]);
            double sum = 0;
            for (var n = 0; n < lines.Length; n++)
            {
                walls[n] += soak * (lines[n][i % s_lines[n]] - walls[n]);
                heard[n] = walls[n] * gains[n];
                sum += heard[n];
            }
            double outLeft = 0;
            double outRight = 0;
            for (var n = 0; n < lines.Length; n++)
            {
                var even = n % 2 == 0;
                // Taking a quarter of the sum from each line mixes them without changing their
                // total energy, so the decay is left to the gains and walls. The sum needs all
                // eight outputs, hence two loops.
                lines[n][i % s_lines[n]] = (float)((even ? inLeft : inRight) + heard[n] - sum * 2 / lines.Length);
                double sign = n % 4 < 2 ? 1 : -1;
                if (even)
                    outLeft += sign * heard[n];
                else
                    outRight += sign * heard[n];
            }
            wet.Left[i] = (float)(outLeft * level);
            wet.Right[i] = (float)(outRight * level);
        }
        return wet;
    }

    private static double Diffuse(float[][] stages, int i, double value)
    {
        // Each stage smears sound in time but passes all pitches equally: a lone 1 leaves an empty
        // stage as -0.6, then 0.64 one stage length later, then 0.384.
        foreach (var stage in stages)
        {
            double old = stage[i % stage.Length];
            var stored = value + old * .6;
            stage[i % stage.Length] = (float)stored;
            value = old - stored * .6;
        }
        return value;
    }
}

/*
 * Turns keys, or a text of them, into a value for a given time. TryParse checks the text and works
 * out tangents that are left out; At finds the two keys around the time and blends between them.
 * At searches forward, so the keys must rise in time: TryParse refuses others, and whoever calls
 * the constructor has to see to it.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Corvane.Engine;

public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>Cubic through its keys with their tangents, flat outside. May overshoot.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public CurveKey[] Keys => keys;

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            // A time exactly on a key belongs to the piece that begins there, so a step shows its
            // new value at that very moment.
            if (time >= keys[i].Time)
                continue;
            var (a, b) = (keys[i - 1], keys[i]);
            if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
                return a.Value;
            var span = b.Time - a.Time;
            var t = (time - a.Time) / span;
            var (t2, t3) = (t * t, t * t * t);
            // Tangents are value per unit of time; span scales them to t, which runs from 0 to 1.
            return (2 * t3 - 3 * t2 + 1) * a.Value
                + (t3 - 2 * t2 + t) * span * a.Out
                + (3 * t2 - 2 * t3) * b.Value
                + (t3 - t2) * span * b.In;
        }
        return keys[^1].Value;
    }

    /// <summary>
    /// <c>"0,1 0.5,1.2 1,1"</c>: time and value of each key, softly joined and flat at every turning point; or with the
    /// tangents on both sides: <c>"0,0,1,1 1,1,1,1"</c> is a straight line.
    /// </summary>
    public static bool TryParse(ReadOnlySpan<char> text, [NotNullWhen(true)] out Curve? curve)
    {
        curve = null;
        var keys = new List<CurveKey>();
        var isSoft = false;
        Span<float> numbers = stackalloc float[4];
        foreach (var key in text.Split(' '))
        {
            if (text[key].IsEmpty)
                continue;
            var count = 0;
            // The count is tested first, so a fifth number fails before it could be written past
            // the end of the span.
            foreach (var part in text[key].Split(','))
                if (count == 4 || !float.TryParse(text[key][part], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[count++]))
                    return false;
            if (count is not (2 or 4) || keys.Count > 0 && numbers[0] <= keys[^1].Time)
                return false;
            isSoft |= count == 2;
            keys.Add(new CurveKey(numbers[0], numbers[1], count == 4 ? numbers[2] : 0, count == 4 ? numbers[3] : 0));
        }
        // One key without tangents makes the whole curve soft: inner keys lose even tangents of
        // their own, while the first and last keep what they have.
        if (isSoft)
            for (var i = 1; i < keys.Count - 1; i++)
            {
                var slope = Slope(keys[i - 1], keys[i], keys[i + 1]);
                keys[i] = keys[i] with { In = slope, Out = slope };
            }
        curve = keys.Count > 0 ? new Curve([.. keys]) : null;
        return curve is not null;
    }

    /// <summary>
    /// For "0,0 1,1 2,3" the middle key gets (3 - 0) / (2 - 0) = 1.5. For "0,1 0.5,1.2 1,1" the
    /// product is negative, a turning point, so it gets 0.
    /// </summary>
    private static float Slope(CurveKey before, CurveKey key, CurveKey after) =>
        (key.Value - before.Value) * (after.Value - key.Value) <= 0 ? 0 : (after.Value - before.Value) / (after.Time - before.Time);
}

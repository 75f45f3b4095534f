/*
 * Reads a line of keys and gives the value at a moment from a smooth curve through them. Parse
 * checks the text and sets the times, the constructor works out a slope for each key, and At
 * blends the two keys around the moment with a cubic Hermite curve. Times, values and slopes share
 * one index, and times do not fall.
 */
using System.Globalization;
using System.Numerics;

namespace Corvane.Engine;

/// <summary>What a track changes, of a joint or of an element.</summary>
internal enum TrackKind
{
    Move,
    Turn,
    Size,
    Scale,
    Position,
    Alpha,
    Fill,
    Active,
    Colour,
}

/// <summary>
/// Keys of up to four numbers with soft curves between them: <c>"0: 0 0 0, .3: 35"</c>. Keys without times spread
/// evenly, and then a looping clip closes the circle by itself.
/// </summary>
internal sealed class Track
{
    private readonly float[] _times;
    private readonly Vector4[] _values;
    private readonly Vector4[] _slopes;

    /// <summary>How many numbers its longest key has.</summary>
    public int Width { get; }
    public TrackKind Kind { get; }

    private Track(TrackKind kind, float[] times, Vector4[] values, int width)
    {
        (Kind, _times, _values, Width) = (kind, times, values, width);
        // Comes last, because Slope reads the kind, the times and the values.
        _slopes = [.. values.Select((_, i) => Slope(i))];
    }

    /// <exception cref="FormatException">Says what is wrong, but not where.</exception>
    public static Track Parse(string text, TrackKind kind, float length, bool loops)
    {
        var keys = text.Split(',').Select(key => key.Split(':')).ToList();
        // The first key decides for all of them whether times are expected.
        var isTimed = keys[0].Length == 2;
        if (keys.Any(key => key.Length != (isTimed ? 2 : 1)))
            throw new FormatException($"'{text}': either all keys have a time or none");
        // "0, 10, 20" over a length of 3 becomes four keys at 0, 1, 2 and 3, the last with the
        // value of the first.
        if (loops && !isTimed)
            keys.Add(keys[0]);
        // The lower bound of 1 puts a single key at time 0 instead of dividing by zero.
        var times = keys.Select((key, i) => isTimed ? Number(key[0]) : length * i / Math.Max(1, keys.Count - 1)).ToArray();
        for (var i = 1; i < times.Length; i++)
            if (times[i] < times[i - 1])
                throw new FormatException($"'{text}': the keys go back in time");
        return new Track(
            kind,
            times,
            [.. keys.Select(key => Value(key[^1], kind))],
            keys.Max(key => key[^1].Split(' ', StringSplitOptions.RemoveEmptyEntries).Length)
        );
    }

    public Vector4 At(float time)
    {
        if (time <= _times[0])
            return _values[0];
        var next = 1;
        // Passing over equal times makes the later key win, which gives a sudden change, and
        // leaves the next key strictly later, so the span below is above zero.
        while (next < _times.Length && _times[next] <= time)
            next++;
        if (next == _times.Length)
            return _values[^1];
        // On and off cannot be blended; the earlier key holds until the next one.
        if (Kind == TrackKind.Active)
            return _values[next - 1];
        var span = _times[next] - _times[next - 1];
        var t = (time - _times[next - 1]) / span;
        var (t2, t3) = (t * t, t * t * t);
        // Slopes are per unit of time, hence the factor span. From 0 to 10 over 2 with flat
        // slopes, moment 0.5 gives t = 0.25 and a value of about 1.56.
        return _values[next - 1] * (2 * t3 - 3 * t2 + 1)
            + _slopes[next - 1] * (span * (t3 - 2 * t2 + t))
            + _values[next] * (3 * t2 - 2 * t3)
            + _slopes[next] * (span * (t3 - t2));
    }

    /// <summary>Flat at every turning point, so that nothing overshoots its key.</summary>
    private Vector4 Slope(int key)
    {
        var isEnd = key == 0 || key == _times.Length - 1;
        // Ends lie flat unless the curve comes round; with fewer than three keys there is no key
        // between them to take a direction from.
        if (isEnd && (_times.Length < 3 || !IsRound(_values[^1] - _values[0])))
            return Vector4.Zero;
        // At a round end the neighbours are taken across the seam, so first and last key get the
        // same slope. Turns of 0, 180 and 360 at 0, 1 and 2 rise by 180 on both sides over a span
        // of 2: slope 180, a steady spin.
        var (before, after) = isEnd ? (_times.Length - 2, 1) : (key - 1, key + 1);
        var (rise, fall) = isEnd
            ? (_values[^1] - _values[before], _values[after] - _values[0])
            : (_values[key] - _values[before], _values[after] - _values[key]);
        var span = isEnd ? _times[^1] - _times[before] + _times[1] - _times[0] : _times[after] - _times[before];
        var slope = span > 0 ? (rise + fall) / span : Vector4.Zero;
        // Each axis is judged alone. Values 0, 5, 3 rise by 5 and then fall by 2, so the middle
        // key is a peak and gets slope 0.
        for (var axis = 0; axis < 4; axis++)
            if (rise[axis] * fall[axis] <= 0)
                slope[axis] = 0;
        return slope;
    }

    /// <summary>A clip that ends as it began, or whole turns further, goes on without a halt.</summary>
    private bool IsRound(Vector4 way)
    {
        for (var axis = 0; axis < 4; axis++)
            if (way[axis] != 0 && (Kind != TrackKind.Turn || way[axis] % 360 != 0))
                return false;
        return true;
    }

    private static Vector4 Value(string text, TrackKind kind)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (kind == TrackKind.Colour)
            return parts is [var colour] && Colour.TryParse(colour, out var c)
                ? new Vector4(c.R, c.G, c.B, c.A)
                : throw new FormatException($"'{text}' is no colour such as #FFC42E");
        if (kind == TrackKind.Active)
            return parts switch
            {
                ["true"] => Vector4.One,
                ["false"] => Vector4.Zero,
                _ => throw new FormatException($"'{text}' is neither true nor false"),
            };
        if (parts.Length is 0 or > 3)
            throw new FormatException($"'{text}' should be one to three numbers");
        // Numbers left out are 1 for sizes and scales, else 0: "35" as a turn is 35 0 0.
        var value = new Vector4(kind is TrackKind.Size or TrackKind.Scale ? 1 : 0);
        for (var i = 0; i < parts.Length; i++)
            value[i] = Number(parts[i]);
        // One number scales all axes alike, whereas a Size of "2" stays 2 1 1.
        if (kind == TrackKind.Scale && parts.Length == 1)
            value = new Vector4(value.X);
        return value;
    }

    /// <summary>
    /// The invariant culture keeps the point as decimal sign on every machine, and the style allows
    /// spaces around the number.
    /// </summary>
    public static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{text.Trim()}' is no number");
}

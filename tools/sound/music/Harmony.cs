/*
 * Reads note, key and chord names into numbers and answers which pitches fit. A pitch counts
 * half-tones, and its remainder by 12 is its class, from 0 for c to 11 for b; Key and Chord
 * compare classes, so octaves do not matter to them. Pitch answers null for a name it cannot read,
 * and the constructors of Key and Chord turn that into a TextException. Degree and Voice go back
 * from a chord to distances and actual pitches.
 */
namespace Tallgrove.Sounds;

/// <summary>Note names as musicians write them: "f#4" is a pitch (60 is c4), "f#" a pitch class.</summary>
internal static class Pitch
{
    /// <summary>
    /// Splits at the first digit, which must have a name before it: "f#4" gives class 6 and octave
    /// 4, so 5 * 12 + 6 = 66.
    /// </summary>
    public static int? Parse(string text)
    {
        var digits = text.AsSpan().IndexOfAnyInRange('0', '9');
        return digits > 0 && ClassOf(text[..digits]) is { } note && int.TryParse(text[digits..], out var octave)
            ? (octave + 1) * 12 + note
            : null;
    }

    public static int? ClassOf(string text)
    {
        // The place of a letter in this string is its half-tone above c, with spaces for the black
        // keys: f is at 5, b at 11. A flat adds 11 instead of taking 1 away, so "cb" wraps to 11
        // and not to -1.
        var note = text.Length == 0 ? -1 : "c d ef g a b".IndexOf(char.ToLowerInvariant(text[0]));
        return (note, text[Math.Min(1, text.Length)..]) switch
        {
            (< 0, _) => null,
            (_, "") => note,
            (_, "#") => (note + 1) % 12,
            (_, "b") => (note + 11) % 12,
            _ => null,
        };
    }

    public static double Frequency(double pitch) => 440 * Math.Pow(2, (pitch - 69) / 12);
}

/// <summary>"G major", "D dorian" and so on.</summary>
internal sealed class Key
{
    /// <summary>
    /// The order matters: a mode's index is the step of the major scale on which it starts, and so
    /// the index into s_scale.
    /// </summary>
    private static readonly string[] s_modes = ["major", "dorian", "phrygian", "lydian", "mixolydian", "minor"];
    private static readonly int[] s_scale = [0, 2, 4, 5, 7, 9, 11];

    private readonly HashSet<int> _notes;

    public Key(string text)
    {
        var words = text.Split(' ');
        var mode = words.Length == 2 ? Array.IndexOf(s_modes, words[1]) : -1;
        if (mode < 0 || Pitch.ClassOf(words[0]) is not { } tonic)
            throw new TextException($"'{text}' is not a key");
        // Shifts the major scale so that the mode's first step lands on the tonic. "D dorian" has
        // tonic 2 and start 2, which gives the notes of C major. Adding 12 keeps the sum from
        // going negative.
        _notes = [.. s_scale.Select(step => (tonic + step - s_scale[mode] + 12) % 12)];
    }

    public bool Has(int pitch) => _notes.Contains(pitch % 12);
}

/// <summary>A chord by its usual name: "Em7", "D/F#", "Gadd9".</summary>
internal sealed class Chord
{
    private static readonly Dictionary<string, int[]> s_kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["dim"] = [0, 3, 6],
        ["aug"] = [0, 4, 8],
        ["5"] = [0, 7],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["m7"] = [0, 3, 7, 10],
        ["m7b5"] = [0, 3, 6, 10],
        ["add9"] = [0, 4, 7, 14],
        ["madd9"] = [0, 3, 7, 14],
        ["7sus4"] = [0, 5, 7, 10],
    };

    private readonly int[] _intervals;

    public Chord(string name)
    {
        var parts = name.Split('/');
        // A sharp or flat belongs to the root, so "Bbm7" splits into "Bb" and "m7". Without a
        // slash the last part is the first one, and cutting it to the same length makes the bass
        // equal the root.
        var rootLength = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        if (
            Pitch.ClassOf(parts[0][..rootLength]) is not { } root
            || !s_kinds.TryGetValue(parts[0][rootLength..], out var found)
            || Pitch.ClassOf(parts[^1][..Math.Min(parts[^1].Length, parts.Length > 1 ? 2 : rootLength)]) is not { } bass
        )
            throw new TextException($"'{name}' is not a chord");
        (Root, Bass, _intervals) = (root, bass, found);
    }

    public int Root { get; }
    public int Bass { get; }

    /// <summary>
    /// Looks at the chord's own intervals only: the bass after a slash does not count unless it is
    /// one of them.
    /// </summary>
    public bool Has(int pitch) => _intervals.Any(interval => (Root + interval) % 12 == pitch % 12);

    /// <summary>The distance from the root to a degree: 3 is the chord's own third, 8 the octave, 2 whatever the key has.</summary>
    public int Degree(int degree, Key key)
    {
        int[] choices = ((degree - 1) % 7) switch
        {
            0 => [0],
            1 => [2, 1],
            2 => [4, 3, 5, 2],
            3 => [5, 6],
            4 => [7, 6, 8],
            5 => [9, 8],
            _ => [10, 11],
        };
        var ownTone = (degree - 1) % 7 is 2 or 4 or 6;
        // Thirds, fifths and sevenths take the chord's own tone first, then come choices in the
        // key, then the first listed, so First finds something in any case. In C major the second
        // above E is 1, as f is in the key and f# is not. Degree 10 is a third plus 12.
        var step = choices
            .Where(choice => ownTone && _intervals.Contains(choice))
            .Concat(choices.Where(choice => key.Has(Root + choice)))
            .Concat(choices)
            .First();
        return step + (degree - 1) / 7 * 12;
    }

    /// <summary>The chord in close position above the lowest note, in the inversion that moves least from the last chord.</summary>
    public int[] Voice(int lowest, int[]? last)
    {
        // Twelve half-tones hold each chord tone once, so there is one voicing per tone. For C
        // major from 48 they are 48 52 55, 52 55 60 and 55 60 64. The double remainder lifts
        // negative distances above the bottom.
        var voicings = Enumerable
            .Range(lowest, 12)
            .Where(Has)
            .Select(bottom => _intervals.Select(interval => bottom + ((Root + interval - bottom) % 12 + 12) % 12).Order().ToArray());
        // The first chord starts as near as it can to four half-tones above lowest. Later ones add
        // up the moves, with the top note counted twice: from 52 55 60 to F major, 53 57 60 costs
        // 3 and 48 53 57 costs 12. Zip stops at the shorter chord, but the tops are still
        // compared.
        return voicings.MinBy(voicing =>
            last is null
                ? Math.Abs(voicing[0] - lowest - 4)
                : voicing.Zip(last, (a, b) => Math.Abs(a - b)).Sum() + Math.Abs(voicing[^1] - last[^1])
        )!;
    }
}

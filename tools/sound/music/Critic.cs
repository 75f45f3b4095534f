/*
 * Checks a song against rules of melody and returns a sentence for each one broken. Judge gets the
 * lead and bass as notes in beats from Melody, tests single notes, then shares of the whole tune,
 * and takes the rubbing of instruments from Clashes, which works in seconds. It is an iterator:
 * nothing runs, not even the check for a lead, until the caller walks through the result.
 */
namespace Tallgrove.Sounds;

/// <summary>Judges a tune by the rules that a good melody mostly keeps. It counts; whether to care is the composer's choice.</summary>
internal static class Critic
{
    public static IEnumerable<string> Judge(Song song)
    {
        var score = new Score(song);
        var lead = song.Tracks.FirstOrDefault(track => track.Name == "lead") ?? throw new TextException($"{song.Name} has no lead");
        var tune = Melody(score, lead);
        var bass = song.Tracks.FirstOrDefault(track => track.Name == "bass") is { } track ? Melody(score, track) : [];

        foreach (var note in tune)
        {
            var chord = score.ChordAt(note.Beat);
            if (!song.Key.Has(note.Pitch) && !chord.Has(note.Pitch) && note.Beats >= 1)
                yield return $"{Place(note)}: long note outside the key and the chord";
            // Adding 11 reaches the same pitch class as going down a half-tone. Over a C major
            // chord, f4 (65) gives 76, an e, and is reported.
            if (note.Beats >= 1 && !chord.Has(note.Pitch) && chord.Has(note.Pitch + 11))
                yield return $"{Place(note)}: held a half-tone above a note of its chord";
        }

        // In an even bar each second beat is strong, in an odd one only the first: beats 0 and 2
        // of four, beat 0 of three. Beats count from zero here.
        var strong = tune.Where(note => note.Beat % (song.Beats % 2 == 0 ? 2 : song.Beats) < .01).ToList();
        var fitting = Share(strong, note => score.ChordAt(note.Beat).Has(note.Pitch));
        if (fitting < .75)
            yield return $"only {fitting:P0} of the notes on strong beats belong to their chord";

        var steps = tune.Zip(tune.Skip(1), (a, b) => b.Pitch - a.Pitch).ToList();
        var near = Share(steps, step => Math.Abs(step) <= 4);
        if (near < .6)
            yield return $"only {near:P0} of the steps are a third or less: hard to sing";
        var range = tune.Max(note => note.Pitch) - tune.Min(note => note.Pitch);
        if (range > 22)
            yield return $"the tune spans {range} half-tones: too wide to remember";

        foreach (var clash in Clashes(song, score))
            yield return clash;

        var parallel = Share(tune.Zip(tune.Skip(1)).ToList(), pair => Parallel(pair.First, pair.Second, bass));
        if (parallel > .15)
            yield return $"{parallel:P0} of the steps run in octaves or fifths with the bass";

        // Counts from one for the reader: beat 5 in bars of four becomes bar 2, beat 2.
        string Place((double Beat, double Beats, int Pitch) note) =>
            $"bar {(int)(note.Beat / song.Beats) + 1}, beat {note.Beat % song.Beats + 1:0.##}";
    }

    /// <summary>
    /// Instruments that rub against each other: a half-tone or its ninth, held for most of a beat, that no chord asks for.
    /// </summary>
    private static IEnumerable<string> Clashes(Song song, Score score)
    {
        // Seconds in a beat: tempo 120 gives .5.
        var beat = 60 / song.Tempo;
        var notes = song
            .Tracks.Where(track => track.Drum is null)
            .SelectMany(track => score.Play(track).Select(note => (Track: track.Name, Note: note)))
            .OrderBy(played => played.Note.Start)
            .ToList();
        for (var i = 0; i < notes.Count; i++)
        {
            // Sorting by start lets the loop stop at the first note that begins after note i has
            // ended. It also means b never starts before a, so the overlap is counted from
            // b.Start.
            for (var k = i + 1; k < notes.Count && notes[k].Note.Start < notes[i].Note.Start + notes[i].Note.Length; k++)
            {
                var (a, b) = (notes[i].Note, notes[k].Note);
                var together = Math.Min(a.Start + a.Length, b.Start + b.Length) - b.Start;
                // The small step forward keeps a rounding error from finding the chord that is
                // just ending.
                var chord = score.ChordAt(b.Start / beat + .05);
                // Neighbours that both belong to the chord may rub, such as b and c in Cmaj7.
                if (Math.Abs(a.Pitch - b.Pitch) is 1 or 13 && together > beat * .7 && !(chord.Has(a.Pitch) && chord.Has(b.Pitch)))
                    yield return $"bar {(int)(b.Start / beat / song.Beats) + 1}, beat {b.Start / beat % song.Beats + 1:0.0}: {notes[i].Track} "
                        + $"and {notes[k].Track} rub";
            }
        }
    }

    /// <summary>
    /// Pairs signs and played notes by position, for the beats of one and the pitch of the other.
    /// Both lists must keep the same order and count, or pitches land on the wrong beats.
    /// </summary>
    private static List<(double Beat, double Beats, int Pitch)> Melody(Score score, Track track) =>
        [.. score.Signs(track).Zip(score.Play(track), (sign, note) => (sign.Beat, sign.Beats, note.Pitch))];

    private static bool Parallel(
        (double Beat, double Beats, int Pitch) a,
        (double Beat, double Beats, int Pitch) b,
        List<(double Beat, double Beats, int Pitch)> bass
    )
    {
        // The bass note that began last at or before each melody note. With no bass both are the
        // default with pitch 0, so the first test below fails and nothing is reported.
        var under = bass.Where(note => note.Beat <= a.Beat + .01).LastOrDefault();
        var then = bass.Where(note => note.Beat <= b.Beat + .01).LastOrDefault();
        var interval = (a.Pitch - under.Pitch) % 12;
        // Both voices must move, the bass along with b, and keep the same octave or fifth. Bass 48
        // to 50 under lead 67 to 69 is 19 half-tones twice, 7 after the remainder, so it counts.
        return then.Pitch != under.Pitch
            && a.Pitch != b.Pitch
            && interval is 0 or 7
            && interval == (b.Pitch - then.Pitch) % 12
            && Math.Abs(then.Beat - b.Beat) < .01;
    }

    /// <summary>
    /// An empty list gives 1 instead of 0 / 0, so a tune without notes on strong beats passes that
    /// test.
    /// </summary>
    private static double Share<T>(List<T> items, Func<T, bool> test) => items.Count == 0 ? 1 : (double)items.Count(test) / items.Count;
}

/*
 * Works out when, how long, how high and how loud each note of a song sounds. The constructor lays
 * the chords of the ordered sections on one line of beats counted from the start of the song. Play
 * then takes one track: Signs turns its bars into timed signs, Pitches finds what each sign sounds
 * against the chord at that beat, and Force weighs it. Positions stay in straight beats until Time
 * turns them into seconds, and only there does swing enter.
 */
namespace Tallgrove.Sounds;

/// <summary>A note to be played: seconds from the start, seconds long, loud from 0 to 1.</summary>
internal record struct Note(double Start, double Length, int Pitch, double Force);

/// <summary>Turns a song's short signs into the notes of each instrument.</summary>
internal sealed class Score
{
    private readonly Song _song;
    private readonly List<(Chord Chord, double Beat)> _chords = [];
    private readonly double _secondsPerBeat;

    public Score(Song song)
    {
        _song = song;
        _secondsPerBeat = 60 / song.Tempo;
        var bar = 0;
        foreach (var section in song.Order)
        {
            foreach (var names in section.Part("chords")!)
            {
                // Names share their bar evenly: two chords in bar 2, counted from 0, of a 4-beat
                // song start at beats 8 and 10. Beats only grow in this list, and ChordAt relies
                // on that order.
                for (var i = 0; i < names.Length; i++)
                    _chords.Add((new Chord(names[i]), (bar + (double)i / names.Length) * song.Beats));
                bar++;
            }
        }
        Bars = bar;
        Seconds = Bars * song.Beats * _secondsPerBeat;
    }

    public int Bars { get; }
    public double Seconds { get; }

    /// <summary>
    /// Takes the last chord that has begun. The small margin catches a beat that rounding left just
    /// short of the chord's start.
    /// </summary>
    public Chord ChordAt(double beat) => _chords[_chords.FindLastIndex(chord => chord.Beat <= beat + 1e-6)].Chord;

    /// <summary>
    /// After the last chord this wraps round to the first.
    /// </summary>
    private Chord ChordAfter(double beat) => _chords[(_chords.FindLastIndex(chord => chord.Beat <= beat + 1e-6) + 1) % _chords.Count].Chord;

    public List<Note> Play(Track track)
    {
        // Seeding from the names gives a track the same small shifts on each run. An extra draw
        // anywhere below would change the notes after it.
        var random = new Random((_song.Name + track.Name).Sum(letter => letter));
        var notes = new List<Note>();
        int[]? voicing = null;
        foreach (var (sign, beat, beats, energy) in Signs(track))
        {
            var chord = ChordAt(beat);
            var bare = sign.TrimEnd('!', ',');
            voicing = chord.Voice(track.Lowest, voicing);
            int[] pitches = track.Drum is { } drum
                ? [drum]
                : [.. bare.Split('+').SelectMany(part => Pitches(part, track, chord, ChordAfter(beat), voicing))];
            var force =
                Force(track, beat, energy)
                + (
                    sign.EndsWith('!') ? .16
                    : sign.EndsWith(',') ? -.22
                    : 0
                );
            var start = Time(beat) + random.NextDouble() * .008;
            var length = (Time(beat + beats) - Time(beat)) * track.Hold;
            for (var i = 0; i < pitches.Length; i++)
                notes.Add(new Note(start + i * track.Strum, length, pitches[i], Math.Clamp(force + random.NextDouble() * .06, .12, 1)));
        }
        return notes;
    }

    /// <summary>Every sign of a part that sounds, with the beats until the next sign that is not a hold.</summary>
    public IEnumerable<(string Sign, double Beat, double Beats, double Energy)> Signs(Track track)
    {
        var signs = new List<(string Sign, double Beat, double Energy)>();
        var bar = 0;
        foreach (var section in _song.Order)
        {
            var part =
                section.Part(track.Name)
                ??
                [
                    ["."],
                ];
            for (var i = 0; i < section.Bars; i++, bar++)
            {
                var steps = part[i % part.Count];
                // A hold adds no entry, so the sign before it lasts on, even across bars. A rest
                // is added because it ends the sign before it: "x - . x" over 4 beats sounds from
                // 0 to 2 and again from 3.
                for (var step = 0; step < steps.Length; step++)
                    if (steps[step] != "-")
                        signs.Add((steps[step], (bar + (double)step / steps.Length) * _song.Beats, section.Energy));
            }
        }
        for (var i = 0; i < signs.Count; i++)
        {
            var end = i + 1 < signs.Count ? signs[i + 1].Beat : Bars * _song.Beats;
            if (signs[i].Sign != ".")
                yield return (signs[i].Sign, signs[i].Beat, end - signs[i].Beat, signs[i].Energy);
        }
    }

    private int[] Pitches(string sign, Track track, Chord chord, Chord next, int[] voicing)
    {
        // The lowest pitch of a class that is not under the track's lowest. Adding 12 mends a
        // negative remainder: class 4 over 48 gives -8, then 4, so 52.
        int Above(int pitchClass) => track.Lowest + ((pitchClass - track.Lowest) % 12 + 12) % 12;
        if (Pitch.Parse(sign) is { } written)
            return [written];
        if (int.TryParse(sign, out var degree))
            return [degree == 1 ? Above(chord.Bass) : Above(chord.Root) + chord.Degree(degree, _song.Key)];
        // ">" leads into the next chord from one semitone under its bass if the key has that note,
        // else from two. It can therefore fall below the track's lowest pitch.
        return sign switch
        {
            "x" => voicing,
            "l" => [voicing[0]],
            "m" => [voicing[1]],
            "h" => [voicing[Math.Min(2, voicing.Length - 1)]],
            "t" => [voicing.Length > 3 ? voicing[3] : voicing[0] + 12],
            ">" => [Above(next.Bass) + (_song.Key.Has(next.Bass + 11) ? -1 : -2)],
            _ => throw new TextException($"{_song.Name}, {track.Name}: '{sign}' is not a note"),
        };
    }

    /// <summary>Beats of a bar weigh differently, as a player's hands have it.</summary>
    private double Force(Track track, double beat, double energy)
    {
        var inBar = beat % _song.Beats;
        var weight =
            inBar < .01 ? .1
            : inBar % 1 < .01 ? (inBar % 2 < .01 ? .06 : .02)
            : inBar % .5 < .01 ? -.03
            : -.1;
        return (.66 + weight * (track.Drum is null ? 1 : 1.5)) * energy;
    }

    /// <summary>Swing delays the second half of each beat: 0.5 is straight, 0.67 a full shuffle.</summary>
    private double Time(double beat)
    {
        // A beat a hair under a whole number counts as that number, and its tiny negative rest
        // becomes 0.
        double whole = Math.Floor(beat + 1e-9);
        double part = Math.Max(0, beat - whole);
        // With a swing of .6, beat 2.25 lands at 2.3 and beat 2.5 at 2.6; whole beats stay put.
        var swung = part < .5 ? part * 2 * _song.Swing : _song.Swing + (part - .5) * 2 * (1 - _song.Swing);
        return (whole + swung) * _secondsPerBeat;
    }
}

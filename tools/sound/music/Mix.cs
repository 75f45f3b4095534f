namespace Tallgrove.Sounds;

/// <summary>Plays a song and mixes it to a loop without a seam.</summary>
internal static class Mix
{
    private const double Tail = 6;
    private const double EvenLoudness = -26;

    public static Clip Render(Song song, Band band)
    {
        var score = new Score(song);
        var length = Clip.Samples(score.Seconds);
        var parts = song
            .Tracks.AsParallel()
            .AsOrdered()
            .Select(track => (Track: track, Clip: Record(song, track, score, band, length)))
            .ToList();

        var mix = new Clip(length);
        var room = new Clip(length * 2);
        foreach (var (track, clip) in parts)
        {
            mix.Add(clip);
            room.Add(clip, 0, track.Room);
            room.Add(clip, length, track.Room);
        }
        // The second time round the room still holds the end of the first: that pass is the loop.
        mix.Add(Reverb.Answer(room, song.Room).Part(length, length));
        mix.Scale(Math.Pow(10, (song.Loudness - Loudness.Whole(mix)) / 20));
        Limiter.Hold(mix, -2, loops: true);
        return mix;
    }

    private static Clip Record(Song song, Track track, Score score, Band band, int length)
    {
        var played = band.Play(track.Instrument, score.Play(track), score.Seconds + Tail, track.Breath);
        Clear(played, track.Drum is null ? Pitch.Frequency(track.Lowest) * .7 : 30, song.Treble);
        var loudness = Loudness.Whole(played);
        if (loudness < -60)
            throw new TextException($"{song.Name}: {track.Name} cannot be heard");
        var gain = Math.Pow(10, (EvenLoudness + track.Gain - loudness) / 20);

        // Sampled instruments are stereo: panning turns one side down and keeps the width.
        var placed = new Clip(played.Length);
        for (var i = 0; i < played.Length; i++)
        {
            placed.Left[i] = (float)(played.Left[i] * gain * Math.Min(1, 1 - track.Pan));
            placed.Right[i] = (float)(played.Right[i] * gain * Math.Min(1, 1 + track.Pan));
        }
        return placed.Loop(length);
    }

    /// <summary>Takes away the rumble under an instrument's lowest note, where only the bass has business, and lifts the treble.</summary>
    private static void Clear(Clip clip, double cutoff, double treble)
    {
        var lift = Math.Pow(10, treble / 20) - 1;
        foreach (var channel in new[] { clip.Left, clip.Right })
        {
            Filter rumble = new();
            Filter shelf = new();
            rumble.Tune(cutoff, .7);
            shelf.Tune(2500, .7);
            for (var i = 0; i < channel.Length; i++)
            {
                rumble.Feed(channel[i]);
                shelf.Feed(rumble.High);
                channel[i] = (float)(rumble.High + lift * shelf.High);
            }
        }
    }
}

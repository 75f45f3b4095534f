/*
 * Feeds a Mixer with sounds made by Tones and examines the samples it puts out. Play waits until a
 * sound can be mixed and starts it; Hear then pulls the output in pieces, and only this moves the
 * mixer's time on. Since the sounds are simple formulas, a test can tell from a sample's value
 * what is playing, how loud it is and how far it has come.
 */
namespace Corvane.Engine.Tests;

public class MixerTests
{
    private static readonly Tone s_plain = new(1, 1, 1);

    private readonly Mixer _mixer = new();

    /// <summary>What the left side of the loudspeaker gets, asked for piece by piece.</summary>
    private float[] Hear(double seconds, int piece = 480)
    {
        // Rounded down to whole pieces, since the mixer is asked for one full piece at a time.
        var heard = new float[(int)(seconds * Mixer.Rate) / piece * piece];
        // Left and right take turns in the buffer, hence twice the size, with the left side at the
        // even places.
        var samples = new float[piece * 2];
        for (var at = 0; at < heard.Length; at += piece)
        {
            _mixer.Fill(samples);
            for (var i = 0; i < piece; i++)
                heard[at + i] = samples[2 * i];
        }
        return heard;
    }

    private IPlay Play(Sound sound, Tone? tone = null, bool loops = false, float delay = 0)
    {
        sound.Prepare();
        // A short sound may get its samples some time after Prepare, so wait for them. A long one
        // never has them all and is started at once.
        SpinWait.SpinUntil(() => sound.IsLong || sound.Samples is not null);
        return _mixer.Play(sound, tone ?? s_plain, loops, delay);
    }

    /// <summary>
    /// Climbs from 0 to just under 0.5 within 4800 samples and starts again. Both lengths tested
    /// below, 0.1 and 12 seconds, are whole numbers of climbs, so a loop without a gap continues
    /// the pattern across its seam.
    /// </summary>
    private static double Ramp(int i) => i % 4800 / 9600.0;

    [Theory]
    [InlineData(0.1)]
    [InlineData(12)] // too long to be kept: read while it plays
    public void A_loop_closes_without_a_gap(double seconds)
    {
        Play(Tones.Make(seconds, Ramp), loops: true);

        var heard = new List<float>();
        while (heard.Count < (seconds + 0.5) * Mixer.Rate)
        {
            var next = Hear(0.01);
            // Only a piece that is silent throughout is dropped. The ramp touches zero once in
            // 4800 samples, so a piece of 480 that carries sound always has other values too.
            if (Array.Exists(next, sample => sample != 0))
                heard.AddRange(next);
            else
                Thread.Sleep(1); // not read yet: the sound waits
        }

        // The ramp's own first sample is 0, so the sound begins one before the first sample above
        // zero. If nothing was heard, this gives -2 and fails the range check.
        var start = heard.FindIndex(sample => sample > 0) - 1;
        Assert.InRange(start, 0, Mixer.Rate);
        for (var i = 0; i < seconds * Mixer.Rate + 9600; i++)
            Assert.Equal(Ramp(i), heard[start + i], 0.001);
    }

    /// <summary>
    /// The end is the delay plus one second divided by the speed: 1 / 2 = 0.5, and 0.3 + 1 = 1.3.
    /// In the last row the sound has half the mixer's rate and must still last one second.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, 1)]
    [InlineData(2, 1, 0, 0.5)]
    [InlineData(0.5, 1, 0, 2)]
    [InlineData(1, 1, 0.3f, 1.3)]
    [InlineData(1, 0.5, 0, 1)]
    public void A_sound_lasts_as_long_as_its_speed_and_delay_say(float speed, double share, float delay, double end)
    {
        var sound = Tones.Make(1, _ => 0.5, (int)(Mixer.Rate * share));

        Play(sound, new Tone(1, 1, speed), delay: delay);

        var heard = Hear(3);
        Assert.Equal(delay, Array.FindIndex(heard, sample => sample > 0.1) / (double)Mixer.Rate, 0.001);
        Assert.Equal(end, Array.FindLastIndex(heard, sample => sample > 0.1) / (double)Mixer.Rate, 0.001);
    }

    [Fact]
    public void Nothing_clicks_when_it_is_stopped_or_changed()
    {
        var play = Play(Tones.Make(2, _ => 0.5));
        Hear(0.1);

        play.Tone = new Tone(0.2f, 1, 1);
        var heard = Hear(0.1).ToList();
        play.Stop();
        heard.AddRange(Hear(0.1));

        // Sample 4700 lies shortly before the stop, when the change has settled at 0.5 * 0.2 =
        // 0.1.
        Assert.Equal(0.1, heard[4700], 0.001);
        Assert.Equal(0, heard[^1]);
        // With steps of at most 0.002, the way from 0.5 down to 0.1 takes at least 200 samples. A
        // sudden change would show as one great step.
        Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.InRange(Math.Abs(pair.First - pair.Second), 0, 0.002));
    }

    [Fact]
    public void A_great_fight_is_turned_down_and_not_cut_off()
    {
        // Together these could reach 20 * 0.9 = 18, far above full loudness. The pitches differ a
        // little, so that the waves do not stay in step.
        for (var i = 0; i < 20; i++)
            Play(Tones.Hum(1, loudness: 0.9, pitch: 200 + i));

        var heard = Hear(0.9);

        Assert.InRange(heard.Max(), 0.5, 1);
        // Equal neighbours near the top are the mark of a wave that has been cut off.
        var flat = heard.Zip(heard.Skip(1)).Count(pair => Math.Abs(pair.First) > 0.9 && pair.First == pair.Second);
        Assert.InRange(flat, 0, 48); // one thousandth of a second
    }

    [Fact]
    public void An_impossible_volume_silences_the_others_only_for_a_moment()
    {
        Play(Tones.Make(0.1, _ => 0.5), new Tone(float.NaN, 1, 1));
        // The sound of 0.1 seconds is over by now, so whatever NaN left behind in the mixer would
        // show in the next one.
        Hear(0.2);
        Play(Tones.Make(0.1, _ => 0.5));
        Assert.Equal(0.5, Hear(0.1).Max(), 0.01);
    }

    [Fact]
    public void A_sound_becomes_another_one_only_when_nobody_holds_it()
    {
        var held = Play(Tones.Make(0.1, _ => 0.5));
        Hear(0.2);
        var next = Play(Tones.Make(1, _ => 0.5));
        // The first sound has ended, but its play has not been let go. Stopping it must not touch
        // the later one.
        held.Stop();
        Assert.Equal(0.5, Hear(0.1).Max(), 0.01);
        foreach (var play in (IPlay[])[held, next])
        {
            play.Stop();
            play.LetGo();
        }
        Assert.Equal(0, Hear(0.1)[^1]);
        // Both plays have been let go by now. The new sounds must get one each: heard together,
        // 0.3 + 0.4 = 0.7.
        Play(Tones.Make(1, _ => 0.3));
        Play(Tones.Make(1, _ => 0.4));
        Assert.Equal(0.7, Hear(0.1).Max(), 0.01);
    }

    [Fact]
    public void A_pause_holds_every_sound_where_it_is()
    {
        // The sample's value is its own time in seconds, so the output tells how far the sound has
        // come: about 0.2 before the pause and 0.3 at the end. Had the pause of five seconds
        // counted, the sound would be over and the last value 0.
        Play(Tones.Make(1, i => i / 48_000.0));
        var before = Hear(0.2)[^1];

        _mixer.IsPaused = true;
        var pause = Hear(5);
        _mixer.IsPaused = false;
        var after = Hear(0.1);

        Assert.Equal(0, pause[^1]);
        Assert.Equal(before, after[^1], 0.15);
    }
}

/*
 * Checks when an AudioSource plays, when it ends and how loud each side is, without a loudspeaker.
 * The Stage moves time on, and the silent output behind Audio.Output records each play, whose Tone
 * and WasStopped the tests read through Played. A test sets up the source, calls Play, lets the
 * Stage run and then compares.
 */
using System.Numerics;

namespace Corvane.Engine.Tests;

public sealed class AudioSourceTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// Field initializers run in the order they are written, so the Stage exists before this object
    /// is made.
    /// </summary>
    private readonly AudioSource _source = new SceneObject("Source").Add<AudioSource>();

    public void Dispose() => _stage.Dispose();

    private static IReadOnlyList<UnheardPlay> Played => ((SilentAudio)Audio.Output).Played;

    /// <summary>
    /// The expected length is the sound's two seconds divided by the pitch without its sign, plus
    /// the delay: 2 / 2 + 1 = 2 for the third row, 2 / 2 = 1 for the fourth.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 2)]
    [InlineData(1, 1, 3)]
    [InlineData(2, 1, 2)]
    [InlineData(-2, 0, 1)]
    public void It_plays_as_long_as_its_sound_unheard_or_not(float pitch, float delay, double length)
    {
        (_source.Sound, _source.Pitch, _source.IsMuted) = (Tones.Hum(2), pitch, true);
        _source.Play(delay);
        // A sound's length must not depend on the scale of the game's time, so it is set to zero
        // here.
        Time.Scale = 0;

        // Looks 0.1 seconds before the expected end and again 0.1 seconds after it.
        _stage.Play(length - 0.1);
        Assert.True(_source.IsPlaying);
        _stage.Play(0.2);
        Assert.False(_source.IsPlaying);
        Assert.False(Played[0].WasStopped);
    }

    [Fact]
    public void Loops_and_pauses_last_until_somebody_ends_them()
    {
        (_source.Sound, _source.Loops) = (Tones.Hum(1), true);
        _source.Play();
        _stage.Play(10);
        Assert.True(_source.IsPlaying);

        _source.Loops = false;
        _source.Play();
        Application.SetPaused(true);
        _stage.Play(10);
        Assert.True(_source.IsPlaying);
        Application.SetPaused(false);
        // The ten paused seconds do not count: the sound of one second still has all of it to
        // play, and is over after 1.1.
        _stage.Play(1.1);
        Assert.False(_source.IsPlaying);
    }

    [Theory]
    [InlineData("stop")]
    [InlineData("another sound")]
    [InlineData("switched off")]
    [InlineData("destroyed")]
    public void It_falls_silent_when(string reason)
    {
        (_source.Sound, _source.Loops) = (Tones.Hum(1), true);
        _source.Play();

        switch (reason)
        {
            case "stop":
                _source.Stop();
                break;
            case "another sound":
                _source.Sound = Tones.Hum(1);
                break;
            case "switched off":
                _source.Object.SetActive(false);
                break;
            default:
                _source.Object.Destroy();
                // Destroy is followed by a frame before the result is looked at; the other reasons
                // must work at once.
                _stage.Frame();
                break;
        }

        Assert.True(Played[0].WasStopped);
        Assert.False(_source.IsPlaying);
    }

    /// <summary>
    /// Between the distances 2 and 102, Linear gives 1 - (52 - 2) / 100 = 0.5 at 52, and
    /// Logarithmic gives 2 / 10 = 0.2 at 10. With a blend of 0.5 the loudness lies halfway between
    /// 1 and 0.2, at 0.6, and the far ear gets half of that, 0.3. A blend of 0 ignores the place
    /// altogether.
    /// </summary>
    [Theory]
    [InlineData(1, Rolloff.Logarithmic, 0, 0, 1, 1)]
    [InlineData(1, Rolloff.Logarithmic, 0, 10, 0.2, 0.2)]
    [InlineData(1, Rolloff.Linear, 0, 52, 0.5, 0.5)]
    [InlineData(1, Rolloff.Linear, 0, 1000, 0, 0)]
    [InlineData(1, Rolloff.Logarithmic, 10, 0, 0, 0.2)]
    [InlineData(0.5, Rolloff.Logarithmic, -10, 0, 0.6, 0.3)]
    [InlineData(0, Rolloff.Logarithmic, 90, 90, 1, 1)]
    public void Distance_and_side_are_heard(float blend, Rolloff rolloff, float x, float z, double left, double right)
    {
        new SceneObject("Ears").Add<AudioListener>();
        _source.Object.Position = new Vector3(x, 0, z);
        _source.Sound = Tones.Hum(1);
        _source.SpatialBlend = blend;
        _source.Rolloff = rolloff;
        _source.MinDistance = 2;
        _source.MaxDistance = 102;

        _source.Play();
        _stage.Frame();

        Assert.Equal(left, Played[0].Tone.Left, 0.01);
        Assert.Equal(right, Played[0].Tone.Right, 0.01);
    }

    [Theory]
    [InlineData("Bomb.ogg")]
    [InlineData("Lava_bubble_ambience.ogg")]
    public void A_file_tells_its_length_without_being_decoded(string name)
    {
        // The path leads into the game's own folder, while Assets.Folder stays as it is. Opening
        // the sound gives the real numbers to compare with.
        var sound = Sound.Read(new AssetFile(name, name, () => File.OpenRead(Path.Combine(GameContent.Folder, "Sounds", name))));
        using var reader = sound.Open();
        Assert.Equal((reader.Rate, reader.Frames), (sound.Rate, sound.Frames));
    }
}

/*
 * Measures the sound files instead of listening to them. One test compares recipes, songs, files
 * and the rows of SoundData, so that none of them stands alone. Another reads each file and judges
 * its loudness, peak, ending and, for music, length; the last limits how late a quick sound may
 * start. The first two share s_effects, which is read once from the recipes and tells which sounds
 * there must be and which of them loop.
 */
using System.Collections.Concurrent;
using System.Text;
using Tallgrove.Sounds;

namespace Tallgrove.Tests.Sounds;

/// <summary>Nobody listens to every sound after every change, so their numbers are read.</summary>
public class SoundTests
{
    private static readonly string s_texts = Path.Combine(Assets.Folder, "../tools/sound");
    /// <summary>
    /// Static fields are set in the order they are written, so s_texts has to stand above this one.
    /// A recipe file can hold several effects, hence SelectMany.
    /// </summary>
    private static readonly Effect[] s_effects = [.. Directory.GetFiles(Path.Combine(s_texts, "recipes")).SelectMany(Effect.Read)];

    /// <summary>
    /// Gives names such as "Sounds/Level_Up", without the ending, which is the form of the paths in
    /// SoundData. They are sorted because Assert.Equal compares position by position.
    /// </summary>
    private static string[] Files(string folder) =>
        [
            .. Directory
                .GetFiles(Path.Combine(Assets.Folder, folder), "*.ogg")
                .Select(file => $"{folder}/{Path.GetFileNameWithoutExtension(file)}")
                .Order(),
        ];

    [Fact]
    public void Every_key_text_and_file_has_the_others()
    {
        using var stage = new Stage();
        new Parser().ParseStatic(
            "SoundData",
            Encoding.UTF8.GetBytes(File.ReadAllText(Path.Combine(Assets.Folder, "text/statics/SoundData_1.json")))
        );
        // Several keys may play the same file; the set keeps its path once.
        var rows = DataBase.GetKeys<SoundData>().Select(key => DataBase.Get<SoundData>(key)!.path).ToHashSet();
        var songs = Directory
            .GetFiles(Path.Combine(s_texts, "songs"))
            .Select(file => $"Music/{Path.GetFileNameWithoutExtension(file)}")
            .Order();

        // Equal works both ways: a text without a file fails just like a file without a text.
        Assert.Equal(songs, Files("Music"));
        Assert.Equal(s_effects.Select(effect => $"Sounds/{effect.Name}").Order(), Files("Sounds"));
        // Here a sound file needs a row; the next line asks that each row leads to a sound or a
        // piece of music.
        Assert.Empty(Files("Sounds").Except(rows));
        Assert.Empty(rows.Except([.. Files("Sounds"), .. Files("Music")]));
    }

    [Fact]
    public void Every_sound_is_fit_to_be_heard()
    {
        // Files are judged on several threads at once, so the list must bear that. Faults are
        // gathered and not thrown, so that one run names them all.
        var faults = new ConcurrentBag<string>();
        var loops = s_effects.Where(effect => effect.Loops).Select(effect => $"Sounds/{effect.Name}").ToHashSet();
        Parallel.ForEach(
            [.. Files("Music"), .. Files("Sounds")],
            name =>
            {
                var clip = SoundFile.Read(Path.Combine(Assets.Folder, name + ".ogg"));
                var isMusic = name.StartsWith("Music/", StringComparison.Ordinal);
                // Both bounds are allowed. The condition asks for "not within" instead of "below
                // or above", because a comparison with NaN is false: a value that is no number is
                // reported too.
                void Judge(double value, double least, double most, string what)
                {
                    if (!(value >= least && value <= most))
                        faults.Add($"{name}: {what} is {value:0.##}, not {least} to {most}");
                }

                // Music is measured over its whole length and a sound by a moment of it, so each
                // has its own range: -12 is fine for a sound but too loud for music.
                Judge(isMusic ? Loudness.Whole(clip) : Loudness.Moment(clip), isMusic ? -22 : -32, isMusic ? -17 : -11, "loudness");
                // The lowest samples are turned positive, so a swing to either side counts: a
                // channel from -0.97 to 0.5 gives 0.97 and fails. The lower bound catches a file
                // that is all but silent.
                Judge(
                    new[] { clip.Left.Max(), clip.Right.Max(), -clip.Left.Min(), -clip.Right.Min() }.Max(),
                    0.02,
                    0.95,
                    "the highest sample"
                );
                // What loops runs from its end into its start, so that joint is judged. Anything
                // else has to end close to zero, both channels added: 0.004 + 0.005 passes, 0.006
                // + 0.006 does not.
                if (isMusic || loops.Contains(name))
                    Judge(Measures.Seam(clip), 0, 1.5, "the corner where the loop closes");
                else
                    Judge(Math.Abs(clip.Left[^1]) + Math.Abs(clip.Right[^1]), 0, 0.01, "the last sample");
                if (isMusic)
                    Judge(clip.Seconds, 100, 160, "length in seconds");
            }
        );
        Assert.Empty(faults.Order());
    }

    /// <summary>What answers a finger or a bite must not come late.</summary>
    [Theory]
    [InlineData("Button_Click")]
    [InlineData("Attack_Normal")]
    [InlineData("Attack_Critical")]
    [InlineData("Bite_Raptor2")]
    [InlineData("coin_clink_007")]
    [InlineData("Absorb_Item")]
    [InlineData("Level_Up")]
    [InlineData("Gun_Shot")]
    [InlineData("impact_generic_022")]
    public void A_hit_starts_at_once(string name) =>
        Assert.InRange(Measures.Attack(SoundFile.Read(Path.Combine(Assets.Folder, $"Sounds/{name}.ogg"))).Starts, 0, 10);
}

/*
 * Turns the command line into a record that DesktopGame.Run reads. Parse takes the words in pairs
 * of option and value, and each pair makes a copy with one property replaced, so the last of
 * several equal options wins. Mistakes found here are thrown as FormatException with a message
 * that has no full stop, because Run adds one and the usage text after it.
 */
using System.Globalization;
using System.Numerics;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Desktop;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    /// <summary>
    /// Written by hand, so it has to follow the code: the 30 frames repeat the default of Frames,
    /// and a new option in Parse needs its line here.
    /// </summary>
    public const string Usage = """
        Tallgrove [--data DIR] [--cloud DIR] [--content DIR] [--scene NAME] [--view PATH]
                  [--quality Low|Medium|High] [--size WIDTHxHEIGHT] [--shot FILE] [--frames COUNT]
                  [--phone SERVICE=MOOD,...] [--events FILE]

          --cloud    where accounts keep their games; devices that share it share them
          --scene    opens this scene alone, --view this layout alone
          --shot     saves a picture of the window as PNG after --frames frames (30) and ends
          --phone    tries out what happens when the phone's services are slow, late, twice, failing or silent:
                     --phone adverts=silent,account=slow
          --events   adds a line for everything that the player does: quests, levels, purchases, adverts
        """;

    /// <summary>
    /// Null in this and the other nullable properties means that the option wasn't given, and Run
    /// then leaves the usual behaviour alone.
    /// </summary>
    public string? DataFolder { get; private init; }
    public string? CloudFolder { get; private init; }
    public string? ContentFolder { get; private init; }
    public string? Scene { get; private init; }
    public string? View { get; private init; }
    public Quality? Quality { get; private init; }
    public Vector2? Size { get; private init; }
    public string? Shot { get; private init; }
    public int Frames { get; private init; } = 30;
    public Moods Moods { get; private init; } = new();
    public string? Events { get; private init; }

    /// <exception cref="FormatException">Says what is wrong.</exception>
    public static Options Parse(string[] words)
    {
        var options = new Options();
        // Steps by two because every option takes exactly one value: "--shot a.png --frames 5" is
        // four words and two rounds.
        for (var i = 0; i < words.Length; i += 2)
        {
            // The value is taken unseen, even if it looks like an option: "--data --view" gives a
            // data folder named --view. A last word without a value fails here, before its name is
            // checked.
            var value = i + 1 < words.Length ? words[i + 1] : throw new FormatException($"{words[i]} needs a value");
            // Enum.TryParse accepts numbers too, so "99" would pass as a quality without the test
            // by Enum.IsDefined.
            options = words[i] switch
            {
                "--data" => options with { DataFolder = value },
                "--cloud" => options with { CloudFolder = value },
                "--content" => options with
                {
                    ContentFolder = Directory.Exists(value) ? value : throw new FormatException($"There is no folder {value}"),
                },
                "--scene" => options with { Scene = value },
                "--view" => options with { View = value },
                "--quality" => options with
                {
                    Quality =
                        Enum.TryParse<Quality>(value, ignoreCase: true, out var quality) && Enum.IsDefined(quality)
                            ? quality
                            : throw new FormatException($"{value} is no quality: low, medium or high"),
                },
                "--size" => options with { Size = ParseSize(value) },
                "--shot" => options with { Shot = value },
                "--frames" => options with
                {
                    Frames = int.TryParse(value, CultureInfo.InvariantCulture, out var count)
                        ? count
                        : throw new FormatException($"{value} is no number of frames"),
                },
                "--phone" => options with { Moods = Moods.Parse(value) },
                "--events" => options with { Events = value },
                var unknown => throw new FormatException($"There is no option {unknown}"),
            };
        }
        // Options aren't checked against each other; which one goes first is decided in Run.
        return options;
    }

    /// <summary>
    /// Needs exactly two whole numbers around a small x, each at least 100. "720x1280" gives (720,
    /// 1280); "99x500" is too narrow, "1x2x3" has three parts and "720X1280" has one, so all three
    /// throw.
    /// </summary>
    private static Vector2 ParseSize(string text) =>
        text.Split('x') is [var width, var height]
        && int.TryParse(width, CultureInfo.InvariantCulture, out var x)
        && int.TryParse(height, CultureInfo.InvariantCulture, out var y)
        && x >= 100
        && y >= 100
            ? new Vector2(x, y)
            : throw new FormatException($"{text} is no size such as 720x1280");
}

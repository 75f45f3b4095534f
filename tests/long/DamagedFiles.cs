/*
 * Checks that damaged save files are reported briefly and do not stop the game. Try plays one game
 * for twelve minutes, then gives each round a fresh copy of its folder, lets Damage spoil one or
 * more files, and starts the game on it in FindFault. The number of spoiled files is also the
 * highest number of error lines allowed. The round number seeds all draws, so a round can be
 * repeated alone.
 */
using System.Text;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Starts a saved game again and again, each time with another file of the player's data damaged or foreign. The game says so in one line
/// for each file, and is played on.
/// </summary>
internal sealed class DamagedFiles
{
    private const int MINUTES_BEFORE = 12;
    private const int SECONDS_AFTER = 40;
    private const int LONGEST_LINE = 2000;

    /// <summary>
    /// Each entry gets the random source, the bytes of the file and those of another one, and
    /// returns what is written instead.
    /// </summary>
    private static readonly (string Name, Func<Random, byte[], byte[], byte[]> Make)[] s_damages =
    [
        ("cut short", static (random, whole, _) => whole[..random.Next(whole.Length)]),
        ("empty", static (_, _, _) => []),
        ("all zeros", static (_, whole, _) => new byte[whole.Length]),
        (
            "noise",
            static (random, whole, _) =>
            {
                // Keeps the length, so only the content is wrong.
                var noise = new byte[whole.Length];
                random.NextBytes(noise);
                return noise;
            }
        ),
        (
            "a wrong bit",
            static (random, whole, _) =>
            {
                var flipped = (byte[])whole.Clone();
                // Flips exactly one bit: a draw of 3 gives the mask 8, which turns 0x41 into 0x49.
                // The file must not be empty.
                flipped[random.Next(flipped.Length)] ^= (byte)(1 << random.Next(8));
                return flipped;
            }
        ),
        ("another file", static (_, _, other) => other),
        ("no object", static (_, _, _) => Encode("[ \"1\", [ ] ]")),
        ("too deep", static (_, _, _) => Encode(new string('[', 100_000))),
        ("a foreign value", static (random, whole, _) => SwapValue(random, whole)),
    ];

    private readonly string _folder = Mode.NewFolder();

    /// <param name="first">A round is always the same: to see one again, begin with it.</param>
    public IEnumerable<string> Try(int rounds, int first)
    {
        var saved = Path.Combine(_folder, "saved");
        // The stage is disposed before the files are listed, so what closing writes is among them.
        using (var stage = new Stage(saved, utc: Morning.OfNewGame.Begin))
            if (new FirstHour(stage).PlayOn(MINUTES_BEFORE * 60) is { } fault)
                yield return $"before any damage: {fault}";
        // Sorted, because a folder may be listed in any order and the draws pick by index.
        // Relative paths fit each copy.
        var files = Directory
            .GetFiles(saved, "*", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)
            .Select(file => Path.GetRelativePath(saved, file))
            .ToArray();
        // With first 40 and rounds 3 it plays 40, 41 and 42.
        for (var round = first; round < first + rounds; round++)
        {
            var game = Path.Combine(_folder, $"{round}");
            FirstHour.Copy(saved, game);
            var (what, count) = Damage(new Random(round), game, files);
            if (FindFault(game, count) is { } fault)
                yield return $"round {round}, {what}: {fault}";
            Directory.Delete(game, recursive: true);
        }
    }

    /// <summary>Every other time both files of a document.</summary>
    private static (string What, int Files) Damage(Random random, string game, string[] files)
    {
        var file = files[random.Next(files.Length)];
        var (name, make) = s_damages[random.Next(s_damages.Length)];
        // Read before anything is written, so it is whole. It may be the chosen file itself, which
        // then stays unchanged.
        var other = File.ReadAllBytes(Path.Combine(game, files[random.Next(files.Length)]));
        // The array fixes the draws; a lazy query would throw the coin again at each of the
        // readings below.
        var both = files.Where(one => one == file || random.Next(2) == 0 && NameOf(one) == NameOf(file)).ToArray();
        foreach (var one in both)
            File.WriteAllBytes(Path.Combine(game, one), make(random, File.ReadAllBytes(Path.Combine(game, one)), other));
        return ($"{name} in {string.Join(" and ", both.Select(PlainName))}", both.Length);
    }

    private static string? FindFault(string game, int count)
    {
        // A minute after the saved game ended, so the clock does not run backwards.
        using var stage = new Stage(game, utc: Morning.OfNewGame.Begin.AddMinutes(MINUTES_BEFORE + 1));
        string? stop;
        try
        {
            stop = new FirstHour(stage).FindStop(SECONDS_AFTER);
        }
        catch (Exception error)
        {
            // An exception is a result here, not the end of the run.
            stop = $"{error}";
        }
        var said = stage.Errors.ToList();
        // The gravest finding wins: a stop, then more lines than spoiled files, then a line over
        // 2000 characters. Fewer lines than files is fine, as some damage changes nothing.
        return stop is not null ? $"{stop}\n  {string.Join("\n  ", said)}"
            : said.Count > count ? $"{said.Count} lines\n  {string.Join("\n  ", said)}"
            : said.Find(static line => line.Length > LONGEST_LINE) is { } unclear ? $"a long line\n  {unclear}"
            : null;
    }

    private static string PlainName(string file)
    {
        var name = Path.GetFileName(file);
        try
        {
            // Only names directly in "saves" are encoded; one that does not decode is shown as it
            // is.
            return Path.GetDirectoryName(file) == "saves" ? name.DecodeFromBase64() : name;
        }
        catch (FormatException)
        {
            return name;
        }
    }

    /// <summary>
    /// Gives both files of a document one name: "hunt" and "hunt_s" both become "hunt".
    /// </summary>
    private static string NameOf(string file) =>
        PlainName(file) is var name && name.EndsWith("_s", StringComparison.Ordinal) ? name[..^2] : name;

    /// <summary>
    /// Base64 in UTF-8, the form SwapValue reads, so such damage shows only once the text is
    /// decoded.
    /// </summary>
    private static byte[] Encode(string text) => Encoding.UTF8.GetBytes(text.EncodeToBase64());

    /// <summary>A whole document in which one member holds what it never did, as an old version or a clumsy tool would leave it.</summary>
    private static byte[] SwapValue(Random random, byte[] whole)
    {
        string text;
        try
        {
            text = Encoding.UTF8.GetString(whole).DecodeFromBase64();
        }
        catch (FormatException)
        {
            return whole;
        }
        // A file that is no such document is returned unchanged. More than one member is needed,
        // so that one is left to draw from when "ck" is gone.
        if (SaveDataJsonReader.Parse(text, out _) is not { Count: > 1 } root)
            return whole;
        root.Remove("ck");
        var key = root.ElementAt(random.Next(root.Count)).Key;
        // Wrong text, a negative number, one too big for a long, an array, an object, or null with
        // the key still there.
        root[key] = random.Next(6) switch
        {
            0 => "?",
            1 => "-7",
            2 => "99999999999999999999",
            3 => new JsonArray("x", new JsonObject()),
            4 => new JsonObject { ["x"] = "1" },
            _ => null,
        };
        // The seal is put on after the change, so it is made for the altered text.
        return Encode(SaveSeal.Put(SaveDataJsonWriter.ToSaveJson(root)));
    }
}

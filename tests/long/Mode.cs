/*
 * Turns the words of a command line into long test runs, each held as a usage, a line of help and
 * a function that plays it. Words sorts what was said into bare numbers, found by place, and
 * NAME=VALUE pairs, found by name, with a default for what is missing. Each function builds its
 * players or testers from these and returns faults as a sequence. Temporary folders made on the
 * way are kept in a static list until DeleteFolders removes them.
 */
using Tallgrove.Tests.Long.Devices;
using Tallgrove.Tests.Long.Eyes;

namespace Tallgrove.Tests.Long;

/// <summary>What was said on the command line: numbers, and NAME=VALUE in any place.</summary>
internal sealed class Words(string[] said)
{
    /// <summary>
    /// A word without an equals sign that is no number, such as the name of a mode, makes int.Parse
    /// throw here. Pairs take no place: in "seed=2 60 zone=13 5", place 0 is 60 and place 1 is 5.
    /// </summary>
    private readonly int[] _numbers = [.. said.Where(static word => !word.Contains('=')).Select(int.Parse)];

    /// <summary>
    /// The first match counts, and case matters. "folder=a=b" gives "a=b", a missing name gives
    /// null, but "folder=" gives an empty text, not null.
    /// </summary>
    public string? this[string name] =>
        Array.Find(said, word => word.StartsWith(name + '=', StringComparison.Ordinal))?[(name.Length + 1)..];

    public int Number(string name, int otherwise) => this[name] is { } text ? int.Parse(text) : otherwise;

    /// <summary>
    /// ElementAtOrDefault gives 0 past the end, so the length is asked too: a typed 0 stays 0.
    /// </summary>
    public int Number(int place, int otherwise) =>
        _numbers.ElementAtOrDefault(place) is var number && place < _numbers.Length ? number : otherwise;
}

/// <summary>One way to play for long, or to do harm.</summary>
/// <param name="Play">Tells what goes wrong, as it goes wrong.</param>
internal sealed record Mode(string Usage, string Does, Func<Words, IEnumerable<string>> Play)
{
    private const int GAMES_OF_A_CARELESS = 10;
    private const int LONGEST_MAKER = 15;

    public static readonly Mode Usual = new(
        "[ROUNDS]",
        "what .ci/run plays: kills while documents are written, careless players, careless makers",
        PlayUsual
    );

    /// <summary>
    /// Usual must stay above this list: static fields are initialized in textual order, and the
    /// first entry would otherwise be null. once= and pays= are tested only for presence, so pays=0
    /// also turns paying on.
    /// </summary>
    public static readonly Mode[] All =
    [
        Usual,
        new(
            "hour MINUTES [seed=2] [zone=13] [frames=10] [copies=FOLDER [from=40]] [folder=FOLDER] [events=FILE]",
            "a new player's first minutes, beside the plan, and where time and money went. events= writes down all that happens, "
                + "copies= keeps the saved games, from= begins with one of them, zone= begins there, as strong as planned, frames= are "
                + "so many a second",
            PlayHour
        ),
        new(
            "days DAYS [seed=2] [folder=FOLDER [from=6]] [pays=1]",
            "three visits a day. folder= keeps the game, and beside it how each day began; from= goes on with such a day; pays= "
                + "buys a monthly card and a pack first",
            static words =>
                new Days(words["folder"] ?? NewFolder(), words.Number("seed", 1)) { IsPaying = words["pays"] is not null }.Play(
                    words.Number(0, 14),
                    words.Number("from", 1)
                )
        ),
        new(
            "bosses [zone=14 [saved=FOLDER]] [frames=12] [once=1]",
            "fights all bosses, or that of a land, as strong as planned there, or as whoever saved that game, at so many frames a "
                + "second. once= asks only whether each can be won",
            static words => words["once"] is null ? Bosses.Fight(words) : Bosses.FightOnce(words)
        ),
        new(
            "memory HOURS [saved=FOLDER]",
            "whether the last hour has left more in memory than the first",
            static words => new Endurance(new(words["saved"])).Play(words.Number(0, 10))
        ),
        new(
            "kills ROUNDS [saved=FOLDER]",
            "stops a game in which everything is bought, and looks at what a kill leaves. saved= is the folder of days, each of "
                + "which is played, too",
            static words => new PlayedWhenKilled(words["saved"]).Try(words.Number(0, 100))
        ),
        new(
            "damaged ROUNDS [FIRST]",
            "starts a saved game with damaged and foreign files. To see round 37 again: damaged 1 37",
            static words => new DamagedFiles().Try(words.Number(0, 100), words.Number(1, 1))
        ),
        new(
            "devices TALES [FIRST] [count=2] [seconds=600]",
            "one player with several devices, one account, a bad connection and damaged files. To hear tale 37 again: devices 1 37",
            static words => new Tales(words.Number("count", 2)).Tell(words.Number(0, 100), words.Number(1, 0), words.Number("seconds", 600))
        ),
        new(
            "presses MINUTES [saved=FOLDER] [seed=2]",
            "presses whatever can be pressed in a saved game, with all services on",
            static words => new RandomPresses(new(words["saved"]), words.Number("seed", 1)).Play(words.Number(0, 60))
        ),
        new(
            "eyes MINUTES [saved=FOLDER] [seed=2]",
            "somebody who has only eyes and a finger: goes where the screen points, presses what it offers, and lets go now and "
                + "then. Tells whether signs lead there, buttons answer, and loot arrives",
            static words => new PlayedByEye(new(words["saved"]), words.Number("seed", 1)).Play(words.Number(0, 60))
        ),
        new(
            "careless [SEED]",
            "ten games of somebody who takes no care",
            static words => new CarelessPlayer(words.Number(0, 1)).Play(GAMES_OF_A_CARELESS)
        ),
        new(
            "maker [SEED]",
            "the makers' menu, pressed anywhere for a quarter of an hour",
            static words => new CarelessMaker(words.Number(0, 1)).Play(LONGEST_MAKER)
        ),
    ];

    /// <summary>
    /// Cut from the usage, so the Usage of a mode has to begin with its name: "hour MINUTES ..."
    /// gives "hour".
    /// </summary>
    public string Name => Usage.Split(' ')[0];

    private static readonly List<string> s_folders = [];

    public static string NewFolder()
    {
        s_folders.Add(Directory.CreateTempSubdirectory("tallgrove-long-").FullName);
        return s_folders[^1];
    }

    /// <summary>After a run without a fault nobody looks at them.</summary>
    public static void DeleteFolders()
    {
        // A folder named on the command line is not in the list and stays. One already gone is
        // skipped, as Directory.Delete would throw.
        foreach (var folder in s_folders.Where(Directory.Exists))
            Directory.Delete(folder, recursive: true);
    }

    private static IEnumerable<string> PlayUsual(Words words)
    {
        var rounds = words.Number(0, 200);
        // With 200 rounds, seeds 100 to 139 play ten games each and the maker gets min(20, 15) =
        // 15. Below 5 rounds there is no careless player. The seeds are played only as the result
        // is read.
        return new SavedWhenKilled()
            .Try(rounds)
            .Concat(Enumerable.Range(100, rounds / 5).SelectMany(static seed => new CarelessPlayer(seed).Play(GAMES_OF_A_CARELESS)))
            .Concat(new CarelessMaker(1).Play(Math.Min(rounds / 10, LONGEST_MAKER)));
    }

    private static IEnumerable<string> PlayHour(Words words)
    {
        var (copies, from, zone, folder) = (words["copies"], words.Number("from", 0), words.Number("zone", 0), words["folder"]);
        // from= needs copies=, because Path.Combine throws on null. from=40 copies the subfolder
        // "40" into the folder to be played in, a new one if none was named.
        if (from > 0)
            FirstHour.Copy(Path.Combine(copies!, $"{from}"), folder ??= NewFolder());
        // The clock moves on with the copied game: from=40 starts at 12:40, not at noon.
        var stage = new Stage(folder, words.Number("seed", 1), Morning.OfNewGame.Begin.AddMinutes(from));
        // With zone= the count of minutes starts at 600, whatever from= says.
        return new FirstHour(stage, zone > 0 ? Headstart.MINUTE : from, copies)
        {
            Zone = zone,
            Frames = words.Number("frames", 0),
            Events = words["events"],
        }.Play(words.Number(0, 60));
    }
}

/*
 * Lets a game run in a child process, stops it at random moments and checks a copy of its folder
 * as a kill would have left it. Try starts a game, waits, has KeepWhatAKillLeaves copy the folder,
 * and hands the copy and the newest ledger to FindFault, which loads it in this process. The
 * child's output arrives in Keep on other threads, so _past and _complaints are shared under the
 * lock on _past. Start has to come first: Game and MorningOfGame depend on _games, and the checks
 * need a first ledger.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Stops the game's process at random moments and looks at what a kill would have left on the disk: at most the last seconds are lost,
/// nothing that was paid for is lost or there twice, and the game goes on.
/// </summary>
/// <param name="saved">Where the days lie with which some of the games begin: folders whose names end with "-2", "-3" ... None: all begin
/// anew.</param>
internal sealed class PlayedWhenKilled(string? saved)
{
    /// <summary>Seconds. What grows with every bite is written more rarely.</summary>
    private const int MOST_LOST = 3;
    private const int MOST_BITES_LOST = 5;
    /// <summary>
    /// Slack at both ends of the window in FindLoss, because a ledger and the files it describes
    /// are not of exactly the same moment.
    /// </summary>
    private const int A_SECOND = 1;
    /// <summary>
    /// Signal numbers differ between systems: on Linux for x86 and ARM, 19 is SIGSTOP, which a
    /// process can neither catch nor ignore, and 18 is SIGCONT.
    /// </summary>
    private const int STOP = 19;
    private const int GO_ON = 18;
    private const int ROUNDS_BETWEEN_GAMES = 20;
    private const int SECONDS_OF_A_GAME = 60;
    private const int LEAST_ROUNDS_A_GAME = 20;

    private readonly string _folder = Mode.NewFolder();
    private readonly Morning[] _mornings =
    [
        Morning.OfNewGame,
        .. (saved is null ? Array.Empty<string>() : Directory.GetDirectories(saved, "*-*"))
            .Select(static day => new Morning(day))
            .OrderBy(static day => day.Begin),
    ];

    private readonly Random _random = new();
    private readonly List<Ledger> _past = [];
    private readonly List<string> _complaints = [];
    private Process? _game;
    private int _games;

    private string Game => Path.Combine(_folder, $"game {_games}");
    /// <summary>
    /// Games count from 1 and take the mornings in turn, then begin again: with 4 mornings, game 5
    /// gets index (5 - 1) % 4 = 0, the new game.
    /// </summary>
    private Morning MorningOfGame => _mornings[(_games - 1) % _mornings.Length];

    public IEnumerable<string> Try(int rounds)
    {
        // With 100 rounds and 4 mornings each game gets 25 rounds, and a new one starts at rounds
        // 25, 50, 75 and 100. With few rounds the minimum of 20 wins, and the later mornings may
        // not have their turn.
        var roundsOfAGame = Math.Max(rounds / _mornings.Length, LEAST_ROUNDS_A_GAME);
        try
        {
            for (var round = 1; round <= rounds; round++)
            {
                if (_game is { HasExited: true })
                    yield return $"game {_games} ({MorningOfGame.Name}) has ended by itself";
                // True before the first game, after a game that ended by itself, and when the game
                // has had its rounds.
                if (_game is not { HasExited: false } || round % roundsOfAGame == 0)
                    Start();
                Thread.Sleep(TimeSpan.FromMilliseconds(_random.NextDouble() * 300));
                var left = Path.Combine(_folder, $"{round}");
                var last = KeepWhatAKillLeaves(left);
                // A folder with a fault stays for whoever looks into it; the others go at once.
                // Every twentieth round plays on instead of comparing ledgers.
                if (FindFault(left, last, round % ROUNDS_BETWEEN_GAMES == 0) is { } fault)
                    yield return $"round {round}, game {_games} ({MorningOfGame.Name}), in {left}: {fault}";
                else
                    Directory.Delete(left, recursive: true);
                foreach (var complaint in TakeComplaints())
                    yield return $"game {_games}: {complaint}";
            }
        }
        finally
        {
            // Also reached when the caller stops enumerating early or Start throws, so that no
            // child process stays behind.
            End();
        }
    }

    private void Start()
    {
        End();
        // Before Game and MorningOfGame are read, since both follow from this number.
        _games++;
        _past.Clear();
        MorningOfGame.CopyTo(Game);
        // Runs this same program again; Program takes "live", the folder, the seed and the begin
        // in just this order. The game's number is its seed.
        _game = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["live", Game, $"{_games}", Ledger.WriteTime(MorningOfGame.Begin)])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            }
        )!;
        _game.OutputDataReceived += Keep;
        _game.BeginOutputReadLine();
        // Last is null until Keep has read the new game's first ledger, because _past was cleared.
        // From here on the rounds can rely on having one.
        while (Last is null)
        {
            if (_game.HasExited)
                throw new InvalidOperationException($"{Game} does not begin: {string.Join('\n', TakeComplaints())}");
            Thread.Sleep(100);
        }
    }

    private void End()
    {
        if (_game is null)
            return;
        if (Last is { } last)
            Console.WriteLine(
                $"game {_games} was played for {last.Second / 60} minutes, and {last.Paid} things were bought for money: {last}"
            );
        _game.Kill();
        // Without a time limit this also waits until the redirected output has been read to its
        // end, so no line of the old game reaches _past after Start has cleared it.
        _game.WaitForExit();
    }

    /// <summary>
    /// The process is only halted, so that the copy shows the files of a single moment, and then
    /// goes on. One game can thus serve many rounds. The newest ledger is read before it resumes,
    /// or it could describe a later state than the copy.
    /// </summary>
    private Ledger KeepWhatAKillLeaves(string folder)
    {
        Signal(_game!.Id, STOP);
        FirstHour.Copy(Game, folder);
        Thread.Sleep(20); // what it said before
        var last = Last!;
        Signal(_game.Id, GO_ON);
        return last;
    }

    private Ledger? Last
    {
        get
        {
            lock (_past)
                return _past.LastOrDefault();
        }
    }

    private void Keep(object sender, DataReceivedEventArgs said)
    {
        // Ledgers go to _past in the order they were told, "FAULT " lines to the complaints, other
        // lines nowhere. "FAULT a|b" becomes a complaint of two lines, a and b. Data is null at
        // the end of the output, which fits neither case.
        lock (_past)
            if (said.Data is { } line && Ledger.Read(line) is { } ledger)
                _past.Add(ledger);
            else if (said.Data?.StartsWith("FAULT ", StringComparison.Ordinal) == true)
                _complaints.Add(said.Data["FAULT ".Length..].Replace("|", "\n", StringComparison.Ordinal));
    }

    private string[] TakeComplaints()
    {
        // Copied and emptied under one lock, so that a complaint arriving meanwhile is neither
        // dropped nor told twice.
        lock (_past)
        {
            string[] complaints = [.. _complaints];
            _complaints.Clear();
            return complaints;
        }
    }

    private string? FindFault(string folder, Ledger last, bool goesOn)
    {
        // The clock begins where the halted game stood: its morning plus the seconds it had told.
        using var stage = new Stage(folder, utc: MorningOfGame.Begin.AddSeconds(last.Second));
        Log.Least = LogLevel.Error;
        var till = PlayedUntilKilled.TurnOnPhone(folder, _random);
        if (goesOn)
        {
            LocalBundles.Open(Mood.Working);
            return new FirstHour(stage).PlayOn(SECONDS_OF_A_GAME)
                ?? (AccountManager.IsOvertaken ? "the cloud takes the game for another device's" : FindUnpaid(till));
        }
        Tests.UI.Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        if (!stage.PlayUntil(static () => ProgramLoader.IsLoaded, 10))
            return "the documents do not load";
        var found = Ledger.Now(last.Second);
        // The order matters: FindLoss needs the state as loaded, and FindWrongGoods then changes
        // it by handing over what is owed.
        return FindLoss(found, last) ?? FindWrongGoods(found, till) ?? stage.Errors.FirstOrDefault();
    }

    private string? FindLoss(Ledger found, Ledger last)
    {
        List<Ledger> window;
        // With the last ledger at second 100 the window holds seconds 94 to 101. It is never
        // empty, as last itself lies in it. The later second is let in because the files may
        // already be ahead of what was told.
        lock (_past)
            window = _past.FindAll(then =>
                then.Second >= last.Second - MOST_BITES_LOST - A_SECOND && then.Second <= last.Second + A_SECOND
            );
        // For second 100 this is the newest ledger before 96, whose goods must all be there. Bites
        // are compared with window[0], which may be older. Payments need only match one ledger of
        // the window.
        var before = window.FindLast(then => then.Second < last.Second - MOST_LOST - A_SECOND) ?? window[0];
        return !found.HasAllOf(before) ? $"lost\n  then   {before}\n  found  {found}\n  killed {last}"
            : !found.HasBitesOf(window[0]) ? $"bites lost\n  then   {window[0]}\n  found  {found}\n  killed {last}"
            : !window.Exists(found.IsPaidAs) ? $"not paid\n  found  {found}\n  {string.Join("\n  ", window)}"
            : null;
    }

    /// <summary>What was paid for and not handed over comes now, and nothing else does.</summary>
    private static string? FindWrongGoods(Ledger found, Till till)
    {
        // AllOrders puts what was handed over first, so skipping found.Paid leaves what is owed:
        // of 5 orders with 3 handed over, the last two.
        var owed = till.AllOrders.Skip(found.Paid).Select(static order => order.ProductId).ToList();
        var gems = owed.ConvertAll(Shopper.CountGems);
        ShopManager.TryRestoreIAPProducts(force: true, null);
        ShopManager.TryHandOverPaid();
        var after = Ledger.Now(found.Second);
        // The number of orders is checked first. Gems are compared only if CountGems knew them for
        // all that was owed; with nothing owed the purse must not change.
        return FindUnpaid(till)
            ?? (
                gems.Contains(null) || after.Gems == found.Gems + gems.Sum()
                    ? null
                    : $"{after.Gems - found.Gems} gems instead of {gems.Sum()} for {string.Join(", ", owed)}"
            );
    }

    private static string? FindUnpaid(Till till) =>
        Ledger.Now(0).Paid is var handedOver && till.AllOrders.Count is var paid && handedOver != paid
            ? $"{paid} things were paid for, and {handedOver} handed over"
            : null;

    /// <summary>
    /// Despite its name, libc's kill sends whichever signal it is given.
    /// </summary>
    [DllImport("libc", EntryPoint = "kill")]
    private static extern int Signal(int process, int signal);
}

using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Stops the game's process at random moments of the first hours and looks at what a kill would have left on the disk: at most the last
/// seconds are lost, nothing is there twice, and the game goes on.
/// </summary>
internal sealed class PlayedWhenKilled : IDisposable
{
    /// <summary>Seconds. What grows with every bite is written more rarely.</summary>
    private const int MOST_LOST = 3, MOST_BITES_LOST = 5, A_SECOND = 1;
    private const int STOP = 19, GO_ON = 18, ROUNDS_BETWEEN_GAMES = 20, MINUTES = 600, SECONDS_OF_A_GAME = 60;

    public static readonly DateTime Begin = new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc);

    private readonly string _folder = Directory.CreateTempSubdirectory("tallgrove-played-").FullName;
    private readonly Random _random = new();
    private readonly List<Ledger> _past = [];
    private Process _game;
    private int _games;

    public PlayedWhenKilled() => _game = Start();

    public void Dispose()
    {
        _game.Kill();
        _game.WaitForExit();
        Directory.Delete(_folder, recursive: true);
    }

    private Process Start()
    {
        _games++;
        _past.Clear();
        var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["hour", $"{MINUTES}", $"folder={Game}", $"seed={_games}"]) { RedirectStandardOutput = true })!;
        game.OutputDataReceived += Keep;
        game.BeginOutputReadLine();
        while (Last is null && !game.HasExited)
            Thread.Sleep(100);
        return game;
    }

    private string Game => Path.Combine(_folder, $"game {_games}");

    public int Try(int rounds)
    {
        var faults = 0;
        for (var round = 1; round <= rounds; round++)
        {
            if (_game.HasExited)
                _game = Start();
            Thread.Sleep(TimeSpan.FromMilliseconds(_random.NextDouble() * 300));
            var left = Path.Combine(_folder, $"{round}");
            Signal(_game.Id, STOP);
            FirstHour.Copy(Game, left);
            Thread.Sleep(20); // what it said before
            var last = Last!;
            Signal(_game.Id, GO_ON);
            if (FindFault(left, last, round % ROUNDS_BETWEEN_GAMES == 0) is not { } fault)
            {
                Directory.Delete(left, recursive: true);
                continue;
            }
            faults++;
            Console.WriteLine($"round {round}: {fault}");
        }
        Console.WriteLine($"the last kill came in minute {Last!.Second / 60} of game {_games}");
        return faults;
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
        if (said.Data is not null && Ledger.Read(said.Data) is { } ledger)
            lock (_past)
                _past.Add(ledger);
    }

    private string? FindFault(string folder, Ledger last, bool goesOn)
    {
        using var stage = new Stage(folder, utc: Begin.AddSeconds(last.Second));
        if (goesOn)
            return new FirstHour(stage).PlayOn(SECONDS_OF_A_GAME);
        Tests.UI.Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        if (!stage.PlayUntil(static () => ProgramLoader.IsLoaded, 10))
            return "the documents do not load";
        var found = Ledger.Now(last.Second);
        List<Ledger> window;
        lock (_past)
            window = _past.FindAll(then => then.Second >= last.Second - MOST_BITES_LOST - A_SECOND && then.Second <= last.Second + A_SECOND);
        var before = window.FindLast(then => then.Second < last.Second - MOST_LOST - A_SECOND) ?? window[0];
        if (!found.HasAllOf(before))
            return $"lost\n  then   {before}\n  found  {found}\n  killed {last}";
        if (!found.HasBitesOf(window[0]))
            return $"bites lost\n  then   {window[0]}\n  found  {found}\n  killed {last}";
        return window.Exists(found.IsPaidAs) ? null : $"not paid\n  found  {found}\n  {string.Join("\n  ", window)}";
    }

    [DllImport("libc", EntryPoint = "kill")]
    private static extern int Signal(int process, int signal);
}

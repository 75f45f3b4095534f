/*
 * Plays whole games up to each boss and turns the fight records into complaints. Both public
 * methods pick lands through ChooseLands and fight through FightOften, which gives each try its
 * own seed, folder and Stage. A single fight goes through loading, reaching the land, settling and
 * the warp before BossFight takes over. No complaints means that the bosses are fair by the limits
 * below.
 */
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>Fights all bosses, each as strong as somebody is who comes there.</summary>
internal static class Bosses
{
    private const int TRIES = 3;
    /// <summary>
    /// From this land on the length of a fight is judged, and the stricter limit for standing still
    /// applies.
    /// </summary>
    private const int FIRST_EVEN = 11;
    private const double SHORTEST = 30;
    private const double LONGEST = 80;
    /// <summary>
    /// Seconds of game time after arrival in which the player still reads and taps.
    /// </summary>
    private const double SETTLED = 12;
    private const float UNHURT = 0.45f;
    private const float UNHURT_AT_FIRST = 0.7f;

    /// <summary>
    /// One entry for each champion in the tables, lowest land first.
    /// </summary>
    private static IEnumerable<int> Lands =>
        StaticsEnemyUnit
            .GetAll()
            .Where(static enemy => enemy.Rarity == EEnemyRarityType.Champion)
            .Select(static enemy => enemy.ZoneID)
            .Order();

    /// <summary>Whether each can be won: another fight only after a lost one.</summary>
    public static IEnumerable<string> FightOnce(Words words) =>
        ChooseLands(words).Where(zone => !FightOften(zone, words, stepsAside: true).Any(static fight => fight.IsWon)).Select(NobodyWins);

    /// <summary>Each a few times stepping aside, and as often standing still.</summary>
    public static IEnumerable<string> Fight(Words words)
    {
        foreach (var zone in ChooseLands(words))
        {
            // FightOften is lazy and would fight again at each reading, so the list keeps the
            // three results for the tests below.
            var careful = FightOften(zone, words, stepsAside: true).ToList();
            var still = FightOften(zone, words, stepsAside: false).ToList();
            if (!careful.Exists(static fight => fight.IsWon))
                yield return NobodyWins(zone);
            // Averages won fights only. Without a win the default is 30, which is not below
            // SHORTEST, so a land already reported as unwinnable gets no second complaint.
            var seconds = careful
                .Where(static fight => fight.IsWon)
                .Select(static fight => fight.Seconds)
                .DefaultIfEmpty(SHORTEST)
                .Average();
            // The whole pattern belongs to "is", so both bounds count only from land 11 on: an
            // average of 25 s or 95 s is reported there, and neither in land 10.
            if (zone >= FIRST_EVEN && seconds is < SHORTEST or > LONGEST)
                yield return $"land {zone}: {seconds:0} s are {(seconds < SHORTEST ? "no fight" : "too long")}";
            // Averages the lowest health of each fight. A mean of 0.5 is reported in land 12,
            // where 0.45 is the limit, but not in land 5, where it is 0.7.
            var kept = still.Average(static fight => fight.LeastHealth);
            if (kept > (zone >= FIRST_EVEN ? UNHURT : UNHURT_AT_FIRST))
                yield return $"land {zone}: who stands still keeps {kept:0 %} of his health";
        }
    }

    private static List<int> ChooseLands(Words words)
    {
        // Comes before Lands, which reads the enemy table.
        UI.Tables.Load();
        return words["zone"] is { } zone ? [int.Parse(zone)] : Lands.ToList();
    }

    private static string NobodyWins(int zone) => $"land {zone}: nobody wins";

    /// <summary>Chance decides which blows of a boss meet: a single fight says little.</summary>
    private static IEnumerable<FightRecord> FightOften(int zone, Words words, bool stepsAside) =>
        Enumerable.Range(1, TRIES).Select(seed => Fight(zone, words["saved"], words.Number("frames", 60), seed, stepsAside));

    /// <param name="saved">A game of that land. None: as strong as planned.</param>
    /// <param name="frames">A second, while they fight.</param>
    private static FightRecord Fight(int zone, string? saved, int frames, int seed, bool stepsAside)
    {
        var (morning, folder) = (new Morning(saved), Mode.NewFolder());
        morning.CopyTo(folder);
        using var stage = new Stage(folder, seed, morning.Begin);
        LocalBundles.Open(Mood.Working);
        var player = new GuidedPlayer();
        if (Arrival.Begin(stage, player) is { } fault)
            throw new InvalidOperationException(fault);
        if (saved is null || UserManager.Level < StaticsZone.Get(zone)!.UnlockLevel)
            Headstart.Take(zone);
        else if (Chapter.CurrentChapter != StaticsZone.Get(zone)!.Chapter)
            SceneSelector.ChangeScene(SceneSelector.EScene.Chapter1);
        stage.Frame();
        stage.PlayUntil(
            () => Chapter.CurrentChapter == StaticsZone.Get(zone)!.Chapter && GameManager.CurrentStateKey == GameManagerStateType.InGame,
            Arrival.LONGEST
        );
        // Runs for at least 12 s, and longer while the player still carries something.
        for (var end = Time.Now + SETTLED; Time.Now < end || StageHelper.GetPlayer()!.IsCarry; stage.Frame())
            player.Step(); // reads what is new
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        PopupManager.HideAllPopup();
        BossFight.GoThere(zone);
        stage.Play(1);
        // Made only after the warp and its second of play, because the constructor starts the
        // clock of the fight.
        var fight = new BossFight(zone) { StepsAside = stepsAside };
        while (!fight.IsOver)
        {
            Taps.GoOn();
            fight.Step();
            stage.Frame(1f / frames);
        }
        Console.WriteLine($"{(stepsAside ? "steps aside" : "stands still")} | {fight.Record}");
        return fight.Record;
    }
}

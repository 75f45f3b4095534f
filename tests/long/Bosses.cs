using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>Fights all bosses, each as strong as somebody is who comes there: a few times stepping aside, and as often standing still.</summary>
internal static class Bosses
{
    private const int TRIES = 3, FIRST_EVEN = 11;
    private const double SHORTEST = 30, LONGEST = 70, SETTLED = 12;
    private const float UNHURT = 0.45f, UNHURT_AT_FIRST = 0.7f;

    private static IEnumerable<int> Lands => StaticsEnemyUnit.GetAll().Where(static enemy => enemy.Rarity == EEnemyRarityType.Champion).Select(static enemy => enemy.ZoneID).Order();

    /// <param name="saved">A game of that land. None: as strong as planned.</param>
    /// <param name="frames">A second, while they fight.</param>
    public static IEnumerable<string> Fight(int? land, string? saved, int frames)
    {
        UI.Tables.Load();
        foreach (var zone in land is { } one ? [one] : Lands.ToList())
        {
            var (careful, still) = (FightOften(zone, saved, frames, stepsAside: true), FightOften(zone, saved, frames, stepsAside: false));
            if (!careful.Exists(static fight => fight.IsWon))
                yield return $"land {zone}: nobody wins";
            var seconds = careful.Where(static fight => fight.IsWon).Select(static fight => fight.Seconds).DefaultIfEmpty(SHORTEST).Average();
            if (zone >= FIRST_EVEN && seconds is < SHORTEST or > LONGEST)
                yield return $"land {zone}: {seconds:0} s are {(seconds < SHORTEST ? "no fight" : "too long")}";
            var kept = still.Average(static fight => fight.LeastHealth);
            if (kept > (zone >= FIRST_EVEN ? UNHURT : UNHURT_AT_FIRST))
                yield return $"land {zone}: who stands still keeps {kept:0 %} of his health";
        }
    }

    /// <summary>Chance decides which blows of a boss meet: a single fight says little.</summary>
    private static List<FightRecord> FightOften(int zone, string? saved, int frames, bool stepsAside) =>
        Enumerable.Range(1, TRIES).Select(seed => Fight(zone, saved, frames, seed, stepsAside)).ToList();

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
        stage.PlayUntil(() => Chapter.CurrentChapter == StaticsZone.Get(zone)!.Chapter && GameManager.CurrentStateKey == GameManagerStateType.InGame, Arrival.LONGEST);
        for (var end = Time.Now + SETTLED; Time.Now < end || StageHelper.GetPlayer()!.IsCarry; stage.Frame())
            player.Step(); // reads what is new
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        PopupManager.HideAllPopup();
        BossFight.GoThere(zone);
        stage.Play(1);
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

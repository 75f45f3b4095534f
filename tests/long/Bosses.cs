using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>Fights the bosses beyond the sea, each as strong as somebody is who comes there: once stepping aside, once standing still.</summary>
internal static class Bosses
{
    private const int FIRST_LAND = 11, LAST_LAND = 19, TRIES = 3;
    private const double SHORTEST = 15, LONGEST = 120, SETTLED = 12;
    private const float UNHURT = 0.7f;

    /// <param name="saved">A game of that land. None: as strong as planned.</param>
    /// <param name="frames">A second, while they fight.</param>
    public static IEnumerable<string> Fight(int? land, string? saved, int frames)
    {
        for (var zone = land ?? FIRST_LAND; zone <= (land ?? LAST_LAND); zone++)
        {
            var careful = Enumerable.Range(1, TRIES).Select(seed => Fight(zone, saved, frames, seed, stepsAside: true)).ToList();
            var still = Fight(zone, saved, frames, 1, stepsAside: false);
            if (!careful.Exists(static fight => fight.IsWon))
                yield return $"land {zone}: nobody wins";
            var seconds = careful.Where(static fight => fight.IsWon).Select(static fight => fight.Seconds).DefaultIfEmpty(SHORTEST).Average();
            if (seconds is < SHORTEST or > LONGEST)
                yield return $"land {zone}: {seconds:0} s are {(seconds < SHORTEST ? "no fight" : "too long")}";
            if (still.LeastHealth > UNHURT)
                yield return $"land {zone}: who stands still keeps {still.LeastHealth:0 %} of his health";
        }
    }

    private static (bool IsWon, double Seconds, float LeastHealth) Fight(int zone, string? saved, int frames, int seed, bool stepsAside)
    {
        var (morning, folder) = (new Morning(saved), Mode.NewFolder());
        morning.CopyTo(folder);
        using var stage = new Stage(folder, seed, morning.Begin);
        LocalBundles.Open(Mood.Working);
        var player = new GuidedPlayer();
        if (Arrival.Begin(stage, player) is { } fault)
            throw new InvalidOperationException(fault);
        if (UserManager.Level < StaticsZone.Get(zone)!.UnlockLevel)
        {
            Headstart.Take(zone);
            stage.PlayUntil(static () => Chapter.CurrentChapter > 1 && GameManager.CurrentStateKey == GameManagerStateType.InGame, Arrival.LONGEST);
        }
        for (var end = Time.Now + SETTLED; Time.Now < end || StageHelper.GetPlayer()!.IsCarry; stage.Frame())
            player.Step(); // reads what is new
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        PopupManager.HideAllPopup();
        BossFight.GoThere(zone);
        stage.Play(1);
        var (fight, tally) = (new BossFight(zone) { StepsAside = stepsAside }, new Tally());
        while (!fight.IsOver)
        {
            Taps.GoOn();
            fight.Step();
            tally.Step();
            stage.Frame(1f / frames);
        }
        Console.WriteLine($"land {zone}, {(stepsAside ? "steps aside" : "stands still")} | level {UserManager.Level}, damage {StageHelper.GetPlayer()!.GetFinalStat(EStatType.Damage):0}, health {StageHelper.GetPlayer()!.MaxHP} | {fight} | {tally}");
        return (fight.IsWon, fight.Seconds, fight.LeastHealth);
    }
}

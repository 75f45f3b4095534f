using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>An hour of somebody who knows only what the screen shows. What it promised has to be so.</summary>
internal sealed class PlayedByEye(Morning morning, int seed)
{
    private const float FRAME = 1f / 20;

    public IEnumerable<string> Play(int minutes)
    {
        var folder = Mode.NewFolder();
        morning.CopyTo(folder);
        using var stage = new Stage(folder, seed, morning.Begin);
        Phone.Adverts = new LocalVideos();
        LocalBundles.Open(Mood.Working);
        var newcomer = new SeeingPlayer(stage, new Report(), new Random(seed)); // nobody counts how long he waits for a download
        if (Arrival.Begin(stage, () => newcomer.Step(FRAME)) is { } stop)
            return [stop];
        var report = new Report();
        var player = new SeeingPlayer(stage, report, new Random(seed));
        var (loot, witness) = (new BossLoot(report), new Witness(report));
        Time.FixedDelta = FRAME;
        for (var end = Time.Real + minutes * 60; Time.Real < end; stage.Frame(FRAME))
        {
            player.Step(FRAME);
            loot.Step();
            witness.Step();
        }
        Console.WriteLine(report);
        return [.. report.FindFaults(), .. stage.Errors.Distinct()];
    }
}

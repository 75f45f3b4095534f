/*
 * Plays on from a prepared morning for a number of game hours and weighs the memory after each.
 * Take collects garbage and counts components by type; the first hour's count is what all later
 * ones are compared with. Play is an iterator, so nothing happens until its faults are read, and
 * the stage closes when that reading ends.
 */
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>Hours of play without a break. What the last one leaves in memory, the first one must have left as well.</summary>
internal sealed class Endurance(Morning morning)
{
    private const float FRAME = 1f / 20;
    private const int MOST_MEGABYTES = 20;
    private const int KINDS_TOLD = 12;

    private readonly Random _random = new(1);

    private sealed record Count(double Megabytes, Dictionary<string, int> Objects);

    public IEnumerable<string> Play(int hours)
    {
        var folder = Mode.NewFolder();
        // Played on a copy in a new folder, so the morning itself stays as it was for others.
        morning.CopyTo(folder);
        using var stage = new Stage(folder, utc: morning.Begin);
        (Phone.Adverts, Log.Least) = (new LocalVideos(), LogLevel.Warning); // the stage keeps each line
        LocalBundles.Open(Mood.Working);
        var (player, chores) = (new GuidedPlayer(), new Chores(_random));
        if (Arrival.Begin(stage, player) is { } stop)
        {
            yield return stop;
            yield break;
        }
        Time.FixedDelta = FRAME;
        Count? first = null;
        for (var hour = 1; hour <= hours; hour++)
        {
            for (var end = Time.Now + 3600; Time.Now < end; )
            {
                player.Step();
                chores.Step();
                stage.Frame(FRAME);
            }
            var now = Take();
            // The first hour is the measure, not the start, because by then what is loaded once
            // has mostly been loaded. Its own comparison is therefore empty.
            first ??= now;
            Console.WriteLine(
                $"hour {hour}: {now.Megabytes:0.0} MB, {now.Objects.Values.Sum()} objects and components"
                    + $" | level {UserManager.Level}, zone {ZoneManager.GetCurStage()}, {stage.Lines.Count} lines logged"
            );
            // Kinds unknown in the first hour count from zero. This list is for the reader and
            // makes no fault.
            var grown =
                from kind in now.Objects
                let more = kind.Value - first.Objects.GetValueOrDefault(kind.Key)
                where more > 0
                orderby more descending
                select $"{more} {kind.Key}";
            Console.WriteLine($"  more than in the first: {string.Join(", ", grown.Take(KINDS_TOLD))}");
            // Judged after the last hour only, so a passing peak does no harm. With a single hour
            // the difference is 0.
            if (hour == hours && now.Megabytes - first.Megabytes > MOST_MEGABYTES)
                yield return $"{now.Megabytes - first.Megabytes:0} MB more than after the first hour";
        }
    }

    private static Count Take()
    {
        // Twice, because objects with finalizers survive the first collection and can be freed
        // only by one after their finalizers have run.
        for (var i = 0; i < 2; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }
        return new Count(
            GC.GetTotalMemory(forceFullCollection: true) / 1e6,
            SceneObject
                .FindAll<SceneComponent>(includeInactive: true)
                .GroupBy(static component => component.GetType().Name)
                .ToDictionary(static kind => kind.Key, static kind => kind.Count())
        );
    }
}

using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>
/// When something was bought that lasts some days. The date may have been wrong then, or be wrong now, and <see cref="GameClock.Now"/> may
/// have leapt ahead since: each is compared with its own clock, and what either of them still grants stands.
/// </summary>
/// <param name="Date">In UTC. The earliest one: never.</param>
public readonly record struct PaidSince(DateTime Date, DateTime Clock)
{
    public static PaidSince Now => new(DateTimeHelper.UtcNow, GameClock.Now);

    /// <summary>Of a purchase of which nothing else is known.</summary>
    public static PaidSince At(DateTime date) => date == default ? default : new(date, GameClock.Now - Since(date));

    public static PaidSince Load(JsonNode? node, string dateKey, string clockKey)
    {
        var since = At(node.Ticks(dateKey));
        if (since.Date == default || !node.Has(clockKey))
            return since;
        var clock = node.PastTicks(clockKey);
        // a date of the future would count when it comes, long after all is over
        return new(since.Date <= DateTimeHelper.UtcNow ? since.Date : DateTimeHelper.UtcNow - (GameClock.Now - clock), clock);
    }

    public void Save(JsonObject node, string dateKey, string clockKey) => (node[dateKey], node[clockKey]) = (Date.Ticks, Clock.Ticks);

    /// <summary>Zero when it is over, or was never bought.</summary>
    public TimeSpan TimeLeft(TimeSpan length)
    {
        if (Date == default)
            return default;
        var byDate = Date <= DateTimeHelper.UtcNow ? length - Since(Date) : default;
        var byClock = length - (GameClock.Now - Clock);
        var left = byDate > byClock ? byDate : byClock;
        return left > default(TimeSpan) ? left : default;
    }

    private static TimeSpan Since(DateTime date) => DateTimeHelper.UtcNow is var now && date < now ? now - date : default;
}

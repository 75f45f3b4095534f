using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>How often something has offered itself today, and when it did so last.</summary>
public sealed class ShownRecord(string keyCount, string keyDate, string keyLastTime)
{
    private int _count;
    private DateTime _date;
    private DateTime _lastTime;

    /// <param name="mostDaily">0: as often as one likes.</param>
    public bool CanShow(int mostDaily, float cooltimeSeconds) =>
        !(mostDaily > 0 && !GameClock.IsNewDay(_date) && _count >= mostDaily) && GameClock.SecondsSince(_lastTime) >= cooltimeSeconds;

    public void CountShown()
    {
        _count = GameClock.IsNewDay(_date) ? 1 : _count + 1;
        (_date, _lastTime) = (GameClock.Today, GameClock.Now);
    }

    public void Save(JsonObject node) => (node[keyCount], node[keyDate], node[keyLastTime]) = (_count, _date.Ticks, _lastTime.Ticks);

    public void Load(JsonNode? node) => (_count, _date, _lastTime) = (node.Int(keyCount), node.Ticks(keyDate), node.PastTicks(keyLastTime));
}

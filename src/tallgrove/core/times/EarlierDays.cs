using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>
/// Begins a feature's day: what it has counted today is put away, not thrown away. If the day ended only because the clock was wrong, the
/// player finds it as he left it. Lies as a member in the feature's document.
/// </summary>
public sealed class EarlierDays : SaveSegment
{
    private const int KEPT = 3;
    private const string KEY_DAY = "d";
    private const string KEY_STATE = "s";

    private readonly List<(DateTime Day, JsonNode State)> _kept = [];

    /// <param name="last">The day of the state. Set it to <see cref="GameClock.Today"/> afterwards.</param>
    /// <param name="state">Becomes that of today, mostly an empty one: <see cref="SaveSegment.Load"/> of nothing.</param>
    /// <returns>False: the day is still the same.</returns>
    public bool TryTurn(DateTime last, SaveSegment state)
    {
        var today = GameClock.Today;
        if (last.Date == today)
            return false;
        if (last != default)
            _kept.Add((last.Date, state.Save()));
        var at = _kept.FindIndex(day => day.Day == today);
        state.Load(at < 0 ? null : _kept[at].State);
        _kept.RemoveAll(day => day.Day == today);
        if (_kept.Count > KEPT)
            _kept.RemoveAt(0);
        return true;
    }

    public override JsonNode Save() =>
        new JsonArray([.. _kept.Select(static day => new JsonObject { [KEY_DAY] = day.Day.Ticks, [KEY_STATE] = day.State.DeepClone() })]);

    public override void Load(JsonNode? node)
    {
        _kept.Clear();
        foreach (var day in node as JsonArray ?? [])
            if (day.Member(KEY_STATE) is { } state)
                _kept.Add((day.Ticks(KEY_DAY), state.DeepClone()));
    }
}

/*
 * Takes the place of the game's report service, turns each event into a line of text and adds up a
 * few kinds of them. Send does both as events come in, and Add files an amount under a heading and
 * a part of it; Tell prints the sums at the end. Without a path no file is written, but lines are
 * still made, since their length is counted. Dispose closes the file.
 */
using System.Globalization;

namespace Tallgrove.Tests.Long;

/// <summary>Reads all that the game tells of a player, and sums up where time and money went.</summary>
/// <param name="path">Gets a line for each event.</param>
internal sealed class Diary(string? path) : IReportService, IDisposable
{
    private const int SHOWN = 6;

    /// <summary>
    /// Heading, then part, then amount, such as "seconds for quest", the quest's number and its
    /// seconds.
    /// </summary>
    private readonly Dictionary<string, Dictionary<string, long>> _sums = [];
    private readonly Dictionary<string, string> _values = [];
    private readonly StreamWriter? _lines = path is null ? null : new StreamWriter(path);
    private readonly EventLine _line = new();
    private long _letters;
    private int _events;

    public void SetProperty(string name, string value) { }

    public void Write(string line) { }

    public void Send(string eventName, AnalyticsParamSet values)
    {
        var line = _line.Write(Time.UtcNow, eventName, values);
        _lines?.WriteLine(line);
        (_events, _letters) = (_events + 1, _letters + line.Length);
        // One dictionary serves all events, so it is emptied first; otherwise a value missing here
        // would be taken from the event before.
        _values.Clear();
        values.Strings?.CopyTo(_values);
        values.Longs?.CopyTo(_values);
        switch (eventName)
        {
            case "CurGet":
                Add($"{Currency} came from", Text("Src"), "CurAmt");
                break;
            case "CurUse":
                // Where the source says "unknown", the detail names the part instead.
                Add($"{Currency} went to", Text("UseSrc") == "unknown" ? Text("UseDetail") : Text("UseSrc"), "CurAmt");
                break;
            case "PlayerLvUp":
                Add("seconds for level", Text("PlayerPrevLv"), "LvTime");
                break;
            case "QuestComplete":
                Add("seconds for quest", Text("QuestId"), "QuestTime");
                break;
            case "PurchaseComplete":
                Add("bought", Text("ProductId"), "ProductCnt");
                break;
            case "AdEnd":
                Add("adverts", Text("AdPlacement"), "");
                break;
        }
    }

    public void Tell()
    {
        foreach (var (what, parts) in _sums.OrderBy(static sum => sum.Key, StringComparer.Ordinal))
        {
            // At least 1, so that a heading whose amounts are all zero does not divide by zero.
            var all = Math.Max(parts.Values.Sum(), 1);
            var largest = parts.OrderByDescending(static part => part.Value).Take(SHOWN);
            // Whole percent, cut off: 50 of 120 gives 41. The share is of all parts, not just of
            // those shown.
            var told = largest.Select(part => $"{part.Key} {part.Value} ({part.Value * 100 / all} %)");
            Console.WriteLine($"  {what}: {string.Join(", ", told)}");
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"  {_events} events in {_letters / 1e6:0.0} MB"));
        _lines?.Flush();
    }

    public void Dispose() => _lines?.Dispose();

    /// <summary>
    /// The event must carry the currency as a number: a missing one reads "?", on which int.Parse
    /// throws.
    /// </summary>
    private ECurrencyType Currency => (ECurrencyType)int.Parse(Text("CurType"), CultureInfo.InvariantCulture);

    private string Text(string key) => _values.GetValueOrDefault(key, "?");

    /// <param name="amount">Where the event has it. Empty: each counts as one.</param>
    private void Add(string sum, string part, string amount)
    {
        if (!_sums.TryGetValue(sum, out var parts))
            _sums[sum] = parts = [];
        // An amount that is missing or no number adds 0, but the part still appears under its
        // heading.
        parts[part] =
            parts.GetValueOrDefault(part)
            + (
                amount.Length == 0 ? 1
                : long.TryParse(Text(amount), CultureInfo.InvariantCulture, out var count) ? count
                : 0
            );
    }
}

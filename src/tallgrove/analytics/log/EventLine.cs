using System.Globalization;
using System.Text;

namespace Tallgrove.Analytics;

/// <summary>
/// Events as lines that a person reads: time, name and values, and after a bar what has changed of the player since the line before.
/// </summary>
public sealed class EventLine
{
    private readonly Dictionary<string, string> _known = [];
    private readonly StringBuilder _line = new(), _changes = new();

    /// <summary>Something about the player, which the next line tells.</summary>
    public void Learn(string key, string text)
    {
        if (_known.GetValueOrDefault(key, "") != text)
            Add(_changes, key, _known[key] = text);
    }

    public string Write(DateTime utc, string eventName, AnalyticsParamSet values)
    {
        _line.Clear().Append(CultureInfo.InvariantCulture, $"{utc:u} {eventName}");
        Add(values.Strings);
        Add(values.Longs);
        Add(values.Doubles);
        if (_changes.Length > 0)
            _line.Append(" |").Append(_changes);
        _changes.Clear();
        return _line.ToString();
    }

    private void Add<T>(AnalyticsParamList<T>? values)
    {
        for (var i = 0; i < values?.Count; i++)
        {
            if (i < values.CommonCount)
                Learn(values[i].Key, values.GetText(i));
            else
                Add(_line, values[i].Key, values.GetText(i));
        }
    }

    private static void Add(StringBuilder line, string key, string text)
    {
        line.Append(' ').Append(key).Append('=');
        if (text.AsSpan().ContainsAny(" |=\"\r\n"))
            line.Append('"').Append(text.Replace('"', '\'').ReplaceLineEndings(" ")).Append('"');
        else
            line.Append(text);
    }
}

using System.Globalization;
using System.Text;

namespace Tallgrove.Analytics;

/// <summary>
/// Events as lines that a person reads: time, name and values, and after a bar what has changed of the player since the line before.
/// </summary>
public sealed class EventLine
{
    private readonly Dictionary<string, string> _known = [];
    private readonly StringBuilder _line = new();
    private readonly StringBuilder _changes = new();

    /// <summary>Something is new of the player. The next line says it.</summary>
    public void Change(string name, string value) => Add(_changes, name, value);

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
            var (key, text) = (values[i].Key, values.GetText(i));
            if (i >= values.CommonCount)
                Add(_line, key, text);
            else if (_known.GetValueOrDefault(key, "") != text)
                Add(_changes, key, _known[key] = text);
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

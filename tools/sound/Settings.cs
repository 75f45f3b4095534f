using System.Globalization;

namespace Tallgrove.Sounds;

/// <summary>A fault in a text that a person wrote. The message says where it is.</summary>
internal sealed class TextException(string message) : Exception(message);

/// <summary>A line's settings, "name value name value". A name that nobody asks for is a typing error.</summary>
internal sealed class Settings
{
    private readonly Dictionary<string, string> _values = [];
    private readonly HashSet<string> _unread = [];

    public Settings(IEnumerable<string> words)
    {
        foreach (var pair in words.Chunk(2))
        {
            if (pair.Length < 2)
                throw new TextException($"'{pair[0]}' has no value");
            if (!_values.TryAdd(pair[0], pair[1]))
                throw new TextException($"'{pair[0]}' stands twice");
            _unread.Add(pair[0]);
        }
    }

    public string? Text(string name)
    {
        _unread.Remove(name);
        return _values.GetValueOrDefault(name);
    }

    public double Number(string name, double standard) => Text(name) is { } text ? Parse(text) : standard;

    public Curve Curve(string name, string standard) => new(Text(name) ?? standard);

    public Curve? Curve(string name) => Text(name) is { } text ? new Curve(text) : null;

    public void ExpectAllRead()
    {
        if (_unread.Count > 0)
            throw new TextException($"nothing here is called '{string.Join("', '", _unread)}'");
    }

    public static double Parse(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new TextException($"'{text}' is not a number");
}

/// <summary>A value that moves: "220>90@.1>60" starts at 220, is 90 after 0.1 seconds and 60 at the end.</summary>
internal sealed class Curve
{
    private readonly (double Value, double? At)[] _points;

    public Curve(string text) =>
        _points = [
            .. text.Split('>')
                .Select(point =>
                {
                    var parts = point.Split('@');
                    return (Settings.Parse(parts[0]), parts.Length > 1 ? Settings.Parse(parts[1]) : (double?)null);
                }),
        ];

    public double At(double time, double length) => Between(time, length, (a, b, part) => a + (b - a) * part);

    /// <summary>For pitches and cutoffs: equal times cover equal intervals.</summary>
    public double Glide(double time, double length) => Between(time, length, (a, b, part) => a * Math.Pow(b / a, part));

    private double Between(double time, double length, Func<double, double, double, double> blend)
    {
        for (var i = 1; i < _points.Length; i++)
        {
            double from = TimeOf(i - 1, length);
            double to = TimeOf(i, length);
            if (time < to)
                return blend(_points[i - 1].Value, _points[i].Value, Math.Max(0, time - from) / (to - from));
        }
        return _points[^1].Value;
    }

    /// <summary>Points without a time spread evenly over the whole length.</summary>
    private double TimeOf(int index, double length) => _points[index].At ?? length * index / Math.Max(1, _points.Length - 1);
}

/*
 * Extends strings so that a key can be turned straight into its translated text or its remote
 * value. Both read the rows that DataBase holds, so the tables must have been parsed before. The
 * typed remote getters fetch the text first and hand it to a parser; for the numbers that is one
 * of the methods at the end, which return a fallback and do not throw.
 */
using System.Globalization;

namespace Corvane.Statics;

/// <summary>Texts and remote values by their keys.</summary>
public static class ExtensionMethod
{
    private static readonly CultureInfo s_english = CultureInfo.GetCultureInfo("en-US");

    /// <summary>The text in the player's language. A key without a row is its own text.</summary>
    public static string Locale(this string? o) => o.LocaleIn(GameLanguage.Current);

    public static string LocaleIn(this string? o, SystemLanguage language)
    {
        if (string.IsNullOrEmpty(o))
            return "";
        if (DataBase.Get<Locale>(o) is not { } row)
        {
            Log.Info($"<color=#FF0000>Not Found : {o}</color>");
            return o;
        }
        // A row without a text for this language also falls back to the key. The tables write a
        // line break as a backslash and an n, which becomes a real one here.
        return (LocaleColumns.Get(row, language) ?? o).Replace("\\n", "\n", StringComparison.Ordinal);
    }

    /// <summary>A text with a stray brace, or with more places than there are values, shows as it stands.</summary>
    public static string Locale(this string? o, params ReadOnlySpan<object?> parameters)
    {
        var text = o.Locale();
        try
        {
            return string.Format(CultureInfo.CurrentCulture, text, parameters);
        }
        catch (FormatException)
        {
            Log.Warning($"The text {o} does not fit its {parameters.Length} values: {text}");
            return text;
        }
    }

    /// <summary>
    /// A key without a row gives an empty text, which the number getters turn into 0.
    /// </summary>
    public static string RemoteConfigAsString(this string key) => DataBase.Get<RemoteConfig>(key)?.value ?? "";

    public static int RemoteConfigAsInt(this string key) => key.RemoteConfigAsString().IntValue();

    public static long RemoteConfigAsLong(this string key) => key.RemoteConfigAsString().LongValue();

    public static float RemoteConfigAsFloat(this string key) => key.RemoteConfigAsString().FloatValue();

    public static double RemoteConfigAsDouble(this string key) => key.RemoteConfigAsString().DoubleValue();

    public static DateTime RemoteConfigAsDateTime(this string key) => TimeUtil.ParseDateTime(key.RemoteConfigAsString());

    /// <summary>
    /// "12" gives 12, while "1.5" and "3000000000" give the fallback: the one is no integer, the
    /// other too large for an int.
    /// </summary>
    public static int IntValue(this string? o, int fallback = 0) =>
        int.TryParse(o, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : fallback;

    public static long LongValue(this string? o, long fallback = 0) =>
        long.TryParse(o, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : fallback;

    /// <summary>
    /// The decimal sign is a point whatever the device's language. Group separators are refused, so
    /// "1,000" gives the fallback.
    /// </summary>
    public static float FloatValue(this string? o, float fallback = 0) =>
        float.TryParse(o, NumberStyles.Float, s_english, out var number) ? number : fallback;

    public static double DoubleValue(this string? o, double fallback = 0) =>
        double.TryParse(o, NumberStyles.Float, s_english, out var number) ? number : fallback;
}

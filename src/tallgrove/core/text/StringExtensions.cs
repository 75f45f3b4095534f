/*
 * Text helpers for dates, hashes, escaping, names and log output, which keep no changing state of
 * their own. Both date parsers demand an exact format and give DateTime.MinValue on failure, but
 * only the one in TimeUtil logs it. Obj2String and EncodeToJsonClass read public instance fields
 * by reflection, so properties do not appear as entries.
 */
using System.Globalization;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Tallgrove.Core;

public static class TimeUtil
{
    public const string DEFAULT_DATE_FORMAT = "yyyy/MM/dd/HH/mm";

    private static readonly LogClassPrinter _printer = new("TimeUtil", "#FF0000");

    public static DateTime ParseDateTime(string? dateTimeText, string dateFormat = DEFAULT_DATE_FORMAT)
    {
        // The text must match the format exactly, with leading zeros: 2024/1/5/0/0 fails under the
        // default.
        if (DateTime.TryParseExact(dateTimeText, dateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
            return date;
        _printer.Error("ParseDateTime", $"{dateTimeText}를 파싱할 수 없습니다.");
        return DateTime.MinValue;
    }
}

public static class StringExtensions
{
    public const string DefaultFormatForDateTime = "yyyy/MM/dd HH:mm:ss";

    /// <summary>
    /// A fixed culture keeps the slash and colon in the format as they are; other cultures may put
    /// their own separators there.
    /// </summary>
    private static readonly CultureInfo s_english = CultureInfo.GetCultureInfo("en-US");

    /// <summary>The earliest date for what is none.</summary>
    public static DateTime ToDateTime(
        this string? s,
        string format = DefaultFormatForDateTime,
        IFormatProvider? provider = null,
        DateTimeStyles style = DateTimeStyles.None
    ) => DateTime.TryParseExact(s, format, provider ?? s_english, style, out var date) ? date : DateTime.MinValue;

    public static string DateTimeToString(this DateTime t) => t.ToString(DefaultFormatForDateTime, s_english);

    /// <summary>
    /// Gives 32 lower-case hex digits, whereas ToSha256 gives Base64, so the two forms are not
    /// interchangeable.
    /// </summary>
    public static string Md5Sum(this string strToEncrypt) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(strToEncrypt)));

    public static string ToSha256(this string strOrg) => Convert.ToBase64String(SHA256.HashData(Encoding.UTF8.GetBytes(strOrg)));

    /// <summary>Only plain ASCII; all else as \u and four digits.</summary>
    public static string UTF8(this string str)
    {
        var text = new StringBuilder(str.Length);
        foreach (var letter in str)
            if (letter is >= ' ' and <= '~')
                text.Append(letter);
            else
                text.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}");
        return text.ToString();
    }

    /// <summary>Without what the system's own encoding cannot say.</summary>
    public static string Unicode(this string o) => Encoding.Default.GetString(Encoding.Default.GetBytes(o));

    /// <summary>ally_data becomes AllyData.</summary>
    public static string ConvertClassString(this string inValue) =>
        string.Concat(inValue.Split('_').Select(word => word.Length == 0 ? "" : char.ToUpperInvariant(word[0]) + word[1..]));

    /// <summary>
    /// The dots come on top of length: a text of 6 letters cut to 4 ends up 7 long.
    /// </summary>
    public static string Short(this object o, int length) =>
        o.ToString() is { } text && text.Length > length ? text[..length] + "..." : o.ToString() ?? "";

    public static string Join(this IEnumerable<string>? items, string delemiter) => items is null ? "" : string.Join(delemiter, items);

    /// <summary>From the last letter to the first; none removes it.</summary>
    public static string ReplaceChar(this string value, Func<char, char?>? callback)
    {
        if (callback is null || value.Length == 0)
            return value;
        var text = new StringBuilder(value);
        // Going backwards, a removal shifts only places already visited, so i means the same
        // letter in value and text.
        for (var i = value.Length - 1; i >= 0; i--)
            if (callback(value[i]) is { } letter)
                text[i] = letter;
            else
                text.Remove(i, 1);
        return text.ToString();
    }

    /// <summary>For the log: what the object says of itself, then its public fields, a line each.</summary>
    public static string Obj2String(this object o) =>
        string.Concat(
            o.GetType()
                .GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Select(field => $"{field.Name}:{field.GetValue(o)}\n")
                .Prepend($"{o}\n")
        );

    /// <summary>The public fields of a plain record, by name.</summary>
    public static JsonObject EncodeToJsonClass(this object o)
    {
        var node = new JsonObject();
        foreach (var field in o.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            // Fields of other types, such as long or an enum, fall to null and are left out, as
            // are empty strings and the word null. Numbers and flags are written even when 0 or
            // false.
            JsonNode? value = field.GetValue(o) switch
            {
                bool flag => flag,
                int number => number,
                float real => real,
                double real => real,
                string text when !text.IsNullOrEmpty() => text,
                _ => null,
            };
            if (value is not null)
                node[field.Name] = value;
        }
        return node;
    }
}

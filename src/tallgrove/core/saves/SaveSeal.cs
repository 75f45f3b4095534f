using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>
/// A last member that tells whether a document is still as it was written: one bit that flips can make a balance 0 and
/// leave the text readable. Documents of earlier versions have none.
/// </summary>
internal static class SaveSeal
{
    private const string Key = "ck";
    private const string Start = $", \"{Key}\":\"";
    private const string End = "\"}";
    private const int Digits = 8;

    public static string Put(string json) => $"{json.AsSpan(0, json.Length - 1)}{Start}{Check(json.AsSpan(0, json.Length - 1)):x8}{End}";

    /// <summary>It belongs to one file: a document with two of them cannot be read.</summary>
    public static void Remove(JsonObject? root) => root?.Remove(Key);

    public static bool IsWhole(string json)
    {
        var length = json.Length - Start.Length - Digits - End.Length;
        if (length < 0 || !json.AsSpan(length).StartsWith(Start, StringComparison.Ordinal))
            return true;
        var digits = json.AsSpan(length + Start.Length, Digits);
        return uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var check)
            && check == Check(json.AsSpan(0, length));
    }

    private static uint Check(ReadOnlySpan<char> text)
    {
        var check = uint.MaxValue;
        var fours = MemoryMarshal.Cast<char, ulong>(text);
        foreach (var letters in fours)
            check = BitOperations.Crc32C(check, letters);
        foreach (var letter in text[(fours.Length * 4)..])
            check = BitOperations.Crc32C(check, letter);
        return check;
    }
}

/*
 * Turns text into Base64 of its UTF-16 bytes and back; decoding malformed Base64 throws a
 * FormatException.
 */
using System.Text;

namespace Corvane.Core;

public static class ExtensionMethod
{
    public static string EncodeToBase64(this string txt) => Convert.ToBase64String(Encoding.Unicode.GetBytes(txt));

    public static string DecodeFromBase64(this string base64) => Encoding.Unicode.GetString(Convert.FromBase64String(base64));
}

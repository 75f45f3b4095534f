using System.Text;

namespace Tallgrove.Developer;

/// <summary>Nobody reads more of one line, and a label would take too long.</summary>
public static class LogTextLimiter
{
    public const int MaxCharacterCount = 16383;

    public static string Clamp(string? sourceText) =>
        sourceText is null ? ""
        : sourceText.Length > MaxCharacterCount ? sourceText[..MaxCharacterCount]
        : sourceText;

    public static void ClampBuilder(StringBuilder? builder)
    {
        if (builder?.Length > MaxCharacterCount)
            builder.Length = MaxCharacterCount;
    }
}

using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>Why the program cannot go on. On Windows a game has no console, so a box says it.</summary>
public static partial class LastWords
{
    private const uint WithWarningSign = 0x30;

    public static void Say(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows())
            MessageBoxW(0, text, "Tallgrove", WithWarningSign);
    }

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}

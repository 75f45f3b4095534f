using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>Why the program cannot go on. Whoever has started it by its icon sees no console, so a box says it.</summary>
public static partial class LastWords
{
    private const uint WithWarningSign = 0x30;

    /// <summary>Linux has no box of its own, but most desktops bring one of these.</summary>
    private static readonly string[][] s_boxes =
    [
        ["zenity", "--warning", "--no-markup", "--text"],
        ["kdialog", "--sorry"],
        ["xmessage", "-center"],
    ];

    public static void Say(string text)
    {
        Console.Error.WriteLine(text);
        if (!Console.IsErrorRedirected)
            return;
        if (OperatingSystem.IsWindows())
            MessageBoxW(0, text, Application.Name, WithWarningSign);
        else
            Array.Exists(s_boxes, box => IsShown(box, text));
    }

    private static bool IsShown(string[] box, string text)
    {
        try
        {
            using var shown = Process.Start(box[0], [.. box[1..], text]);
            return true;
        }
        catch (Win32Exception) // it is not installed
        {
            return false;
        }
    }

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}

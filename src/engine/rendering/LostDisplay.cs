using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Rendering;

/// <summary>When the desktop goes away, its library ends the program on the spot. Before that, everybody may save.</summary>
internal static unsafe class LostDisplay
{
    [Lasting]
    private static int s_main;

    /// <summary>On the main thread.</summary>
    public static void Watch()
    {
        s_main = Environment.CurrentManagedThreadId;
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libX11.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "XSetIOErrorHandler", out var set)
        )
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int>, nint>)set)(&Leave);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Leave(nint display)
    {
        if (Environment.CurrentManagedThreadId != s_main)
            Thread.Sleep(Timeout.Infinite); // the main thread notices with its next frame, and only it may save
        Console.Error.WriteLine("The display is gone: the game saves and ends.");
        Application.Quit();
        End(1);
        return 0;
    }

    /// <summary>At once: the library's own farewell would wait for the display.</summary>
    [DllImport("libc", EntryPoint = "_exit")]
    public static extern void End(int code);
}

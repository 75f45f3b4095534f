using System.Runtime.InteropServices;

namespace Corvane.Engine.Rendering;

/// <summary>
/// The window's library asks the system once a frame, and misses a tap that begins and ends in between. X11 tells each
/// press to whoever wants to hear it, so a thread of its own listens.
/// </summary>
internal sealed unsafe partial class QuickTaps
{
    private const int AllDevices = 1, RawPress = 15, LeftButton = 1;

    private int _wasPressed;

    public QuickTaps()
    {
        if (OperatingSystem.IsLinux() && Environment.Is64BitProcess)
            new Thread(Listen) { IsBackground = true, Name = nameof(QuickTaps) }.Start();
    }

    /// <summary>Whether the button has gone down since the last time.</summary>
    public bool Take() => Interlocked.Exchange(ref _wasPressed, 0) == 1;

    private void Listen()
    {
        try
        {
            var (display, major, minor) = (XOpenDisplay(0), 2, 2);
            if (display == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
                return;
            var wanted = 1 << RawPress;
            var mask = new EventMask { Device = AllDevices, Length = sizeof(int), Bits = (nint)(&wanted) };
            XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            XFlush(display);
            for (var happening = stackalloc Event[1]; ;)
            {
                XNextEvent(display, happening);
                if (XGetEventData(display, happening) == 0)
                    continue;
                if (((Press*)happening->Data)->Button == LeftButton)
                    Volatile.Write(ref _wasPressed, 1);
                XFreeEventData(display, happening);
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) // a system without X11
        {
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device, Length;
        public nint Bits;
    }

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(48)] public nint Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct Press
    {
        [FieldOffset(56)] public int Button;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, Event* happening);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, Event* happening);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, Event* happening);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nuint window, EventMask* masks, int count);
}

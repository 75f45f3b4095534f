/*
 * Catches presses of the left button between frames and keeps the place of the latest until
 * somebody takes it. The constructor starts a listening thread on 64-bit Linux, or puts Hear in
 * front of the window's own procedure on Windows. Both ways end in Keep, and Take empties what
 * Keep has stored. Elsewhere, or where X11 cannot be used, nothing is stored and Take returns
 * null.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>
/// The window's library asks the system once a frame. It misses a tap that begins and ends in between, and where a drag
/// began that has gone on since. X11 tells each press to whoever wants to hear it, so a thread of its own listens.
/// On Windows, where a finger's tap always begins and ends at once, we hear the window's messages before the library.
/// </summary>
internal sealed unsafe partial class QuickTaps
{
    /// <summary>
    /// In XInput 2 this number selects all master devices.
    /// </summary>
    private const int AllDevices = 1;
    private const int RawPress = 15;
    private const int LeftButton = 1;
    private const int Procedure = -4;
    private const int LeftButtonDown = 0x201;

    /// <summary>
    /// Hear is a static callback from the system and has no instance, so it finds its receiver
    /// here.
    /// </summary>
    [Lasting]
    private static QuickTaps? s_last;

    /// <summary>
    /// The procedure that was replaced. Hear passes each message on to it.
    /// </summary>
    [Lasting]
    private static nint s_library;

    /// <summary>
    /// On Linux the listening thread writes the place while another reads it, and a nullable vector
    /// is not written in one piece.
    /// </summary>
    private readonly Lock _lock = new();
    private Vector2? _place;

    public QuickTaps()
    {
        // The offsets in the structs below hold for 64-bit Xlib. A background thread does not keep
        // the program from ending while it waits for events.
        if (OperatingSystem.IsLinux() && Environment.Is64BitProcess)
            new Thread(Listen) { IsBackground = true, Name = nameof(QuickTaps) }.Start();
        if (!OperatingSystem.IsWindows())
            return;
        // Set before the procedure is installed, since Hear uses it from then on. The window must
        // already exist.
        s_last = this;
        s_library = SetWindowLongPtrW(
            (nint)Raylib.GetWindowHandle(),
            Procedure,
            (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Hear
        );
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint word, nint place)
    {
        if (message == LeftButtonDown)
        {
            // X is in the low 16 bits and Y in the high ones, both signed, because screens left of
            // or above the main one have negative places: 0x0064FFF6 is (-10, 100).
            var screen = GetMessagePos();
            s_last!.Keep(new Vector2((short)screen, (short)(screen >> 16)));
        }
        // Without this the window's library would no longer get its messages.
        return CallWindowProcW(s_library, window, message, word, place);
    }

    /// <summary>Where on the screen the button has gone down since the last time; none: it has not.</summary>
    public Vector2? Take()
    {
        // Reading and clearing under one lock, so a press that comes in between is not lost.
        lock (_lock)
        {
            var place = _place;
            _place = null;
            return place;
        }
    }

    private void Listen()
    {
        try
        {
            // A connection of its own, so that waiting here does not hold up the one used for the
            // window.
            var (display, major, minor) = (XOpenDisplay(0), 2, 2);
            if (display == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
                return;
            // One bit for each kind of event: 1 << 15 fits the four bytes given as Length.
            var wanted = 1 << RawPress;
            var mask = new EventMask
            {
                Device = AllDevices,
                Length = sizeof(int),
                Bits = (nint)(&wanted),
            };
            // Raw events are delivered to root windows, whichever window the press is meant for.
            XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            XFlush(display);
            // One buffer serves all events; allocated within the loop, it would use up the stack.
            for (var happening = stackalloc Event[1]; ; )
            {
                XNextEvent(display, happening);
                // Zero means that there is no data, and so nothing to free.
                if (XGetEventData(display, happening) == 0)
                    continue;
                // A raw press carries no place on the screen, so the pointer is asked for at once.
                if (((Press*)happening->Data)->Button == LeftButton)
                    Keep(FindPointer(display));
                // Data that was fetched has to be given back for each event, whichever button it
                // was.
                XFreeEventData(display, happening);
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) // a system without X11
        { }
    }

    private void Keep(Vector2 place)
    {
        // A newer press replaces one that has not been taken.
        lock (_lock)
            _place = place;
    }

    private static Vector2 FindPointer(nint display)
    {
        // The first pair of coordinates is relative to the root window, which makes them places on
        // the screen.
        XQueryPointer(display, XDefaultRootWindow(display), out _, out _, out var x, out var y, out _, out _, out _);
        return new Vector2(x, y);
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device;
        public int Length;
        public nint Bits;
    }

    /// <summary>
    /// As large as Xlib's XEvent on 64 bits, because XNextEvent fills a whole one.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(48)]
        public nint Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct Press
    {
        [FieldOffset(56)]
        public int Button;
    }

    [LibraryImport("user32")]
    private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

    [LibraryImport("user32")]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint word, nint place);

    [LibraryImport("user32")]
    private static partial int GetMessagePos();

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryPointer(
        nint display,
        nuint window,
        out nuint root,
        out nuint child,
        out int rootX,
        out int rootY,
        out int x,
        out int y,
        out uint buttons
    );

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

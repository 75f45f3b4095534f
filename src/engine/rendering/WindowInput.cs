/*
 * Turns raylib's mouse, keyboard and text queues into the state that the interface asks for during
 * a frame. The window calls Read after it has measured the picture, because ToInterface relies on
 * the current Window.Area and Interface.Sharpness. Pointer, wheel and text then stay until the
 * next Read, while IsDown joins the keys gathered there with the live keyboard.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>Mouse or finger and keyboard, in units of the interface.</summary>
internal sealed class WindowInput : IInputSource
{
    private readonly StringBuilder _typing = new();
    private readonly QuickTaps _taps = new();
    private readonly List<KeyboardKey> _pressed = []; // some are up again before the frame begins
    private Rect _place; // of the window, when the player last saw a frame

    public Vector2 Pointer { get; private set; }
    public bool IsPointerDown { get; private set; }
    public Vector2 Wheel { get; private set; }
    public string Typed { get; private set; } = "";

    public string Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    public void Read()
    {
        var press = _taps.Take();
        // This tests against the place kept by the last Read, so _place may be renewed only
        // afterwards. As a press is dropped while the pointer counts as down, a quick tap lasts
        // one frame and its release shows in the next.
        if (IsPointerDown || !Raylib.IsCursorOnScreen() || press is { } point && !_place.Contains(point))
            press = null; // it meant something else: the title bar's button, say, where the window is by now
        var corner = Raylib.GetWindowPosition();
        // Without a press the difference is null and the live position is taken.
        Pointer = ToInterface(press - corner ?? Raylib.GetMousePosition());
        _place = new Rect(corner.X, corner.Y, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        IsPointerDown = press is not null || Raylib.IsMouseButtonDown(MouseButton.Left);
        Wheel = Raylib.GetMouseWheelMoveV();

        _pressed.Clear();
        for (var key = Raylib.GetKeyPressed(); key > 0; key = Raylib.GetKeyPressed())
            _pressed.Add((KeyboardKey)key);
        for (var letter = Raylib.GetCharPressed(); letter > 0; letter = Raylib.GetCharPressed())
            _typing.Append(char.ConvertFromUtf32(letter));
        // Goes on with nothing new typed if Typed still holds the last text, which must be emptied
        // or it would be typed again.
        if (_typing.Length == 0 && Typed.Length == 0)
            return;
        Typed = _typing.ToString();
        _typing.Clear();
    }

    /// <summary>
    /// Scales to rendered pixels, then turns y to count from below, as Area does. With a screen of
    /// 360 x 640, rendered at 720 x 1280, Area at 0, 0 and a sharpness of 2, the mouse at 90, 160
    /// becomes 180, 320, then 180, 960, and at last 90, 480.
    /// </summary>
    private static Vector2 ToInterface(Vector2 mouse)
    {
        var (width, height, area) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight(), Window.Area);
        mouse *= new Vector2((float)width / Math.Max(1, Raylib.GetScreenWidth()), (float)height / Math.Max(1, Raylib.GetScreenHeight()));
        return (new Vector2(mouse.X, height - mouse.Y) - new Vector2(area.X, area.Y)) / Interface.Sharpness;
    }

    public bool IsDown(Key key) =>
        key switch
        {
            Key.Enter => Is(KeyboardKey.Enter) || Is(KeyboardKey.KpEnter),
            Key.Escape => Is(KeyboardKey.Escape),
            Key.Backspace => Is(KeyboardKey.Backspace),
            Key.Delete => Is(KeyboardKey.Delete),
            Key.Left => Is(KeyboardKey.Left),
            Key.Right => Is(KeyboardKey.Right),
            Key.Up => Is(KeyboardKey.Up),
            Key.Down => Is(KeyboardKey.Down),
            Key.Home => Is(KeyboardKey.Home),
            Key.End => Is(KeyboardKey.End),
            Key.Tab => Is(KeyboardKey.Tab),
            Key.Space => Is(KeyboardKey.Space),
            Key.Control => Is(KeyboardKey.LeftControl)
                || Is(KeyboardKey.RightControl)
                || Is(KeyboardKey.LeftSuper)
                || Is(KeyboardKey.RightSuper),
            Key.Shift => Is(KeyboardKey.LeftShift) || Is(KeyboardKey.RightShift),
            Key.PageUp => Is(KeyboardKey.PageUp),
            Key.PageDown => Is(KeyboardKey.PageDown),
            Key.F1 => Is(KeyboardKey.F1),
            Key.F12 => Is(KeyboardKey.F12),
            Key.Digit0 => Is(KeyboardKey.Zero),
            Key.A => Is(KeyboardKey.A),
            Key.C => Is(KeyboardKey.C),
            Key.D => Is(KeyboardKey.D),
            Key.R => Is(KeyboardKey.R),
            Key.S => Is(KeyboardKey.S),
            Key.U => Is(KeyboardKey.U),
            Key.V => Is(KeyboardKey.V),
            Key.W => Is(KeyboardKey.W),
            Key.X => Is(KeyboardKey.X),
            _ => false,
        };

    /// <summary>
    /// A key pressed and released between two frames still counts as down until the next Read.
    /// </summary>
    private bool Is(KeyboardKey key) => Raylib.IsKeyDown(key) || _pressed.Contains(key);
}

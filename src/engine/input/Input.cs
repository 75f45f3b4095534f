using System.Numerics;

namespace Corvane.Engine;

/// <summary>What the window tells, or what a stage plays.</summary>
public interface IInputSource
{
    /// <summary>In units of the interface, counted from the lower left.</summary>
    Vector2 Pointer { get; }
    bool IsPointerDown { get; }

    /// <summary>Notches since the last frame; y is up.</summary>
    Vector2 Wheel { get; }

    /// <summary>Text typed since the last frame; empty nearly always.</summary>
    string Typed { get; }
    bool IsDown(Key key);

    /// <summary>What the system's clipboard holds.</summary>
    string Clipboard { get; set; }
}

public enum Key
{
    None,
    Enter,
    Escape,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Tab,
    Space,
    Control,
    Shift,
    PageUp,
    PageDown,
    F1,
    F12,
    Digit0,
    A,
    C,
    D,
    R,
    S,
    U,
    V,
    W,
    X,
}

public static class Input
{
    private static readonly bool[] s_isDown = new bool[Enum.GetValues<Key>().Length];
    private static readonly bool[] s_wasPressed = new bool[s_isDown.Length];

    [Lasting]
    public static IInputSource? Source { get; set; }
    public static Pointer Pointer { get; private set; } = new();

    /// <summary>What was typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    static Input() =>
        Restart.Register(() =>
        {
            (Pointer, Typed) = (new Pointer(), "");
            Array.Clear(s_isDown);
            Array.Clear(s_wasPressed);
        });

    /// <summary>What the system's clipboard holds.</summary>
    public static string Clipboard
    {
        get => Source?.Clipboard ?? "";
        set => Source?.Clipboard = value;
    }

    public static bool IsDown(Key key) => s_isDown[(int)key];

    /// <summary>It went down in this frame.</summary>
    public static bool WasPressed(Key key) => s_wasPressed[(int)key];

    internal static void BeginFrame()
    {
        if (Source is not { } source)
            return;
        for (var key = 1; key < s_isDown.Length; key++)
        {
            var isDown = source.IsDown((Key)key);
            s_wasPressed[key] = isDown && !s_isDown[key];
            s_isDown[key] = isDown;
        }
        Typed = source.Typed;
        Pointer.Follow(source);
    }
}

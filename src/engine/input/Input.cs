using System.Numerics;

namespace Corvane.Engine;

/// <summary>A finger or the mouse, in units of the interface counted from the lower left.</summary>
public sealed class Pointer
{
    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressedAt { get; internal set; }
    public bool IsDown { get; internal set; }

    /// <summary>What it was pressed on, and what is under it now.</summary>
    public SceneObject? Pressed { get; internal set; }
    public SceneObject? Over { get; internal set; }
    public bool IsDragging { get; internal set; }
    public Vector2 Wheel { get; internal set; }
}

/// <summary>What the window tells, or what a stage plays.</summary>
public interface IInputSource
{
    Vector2 Pointer { get; }
    bool IsPointerDown { get; }
    Vector2 Wheel { get; }

    /// <summary>Text typed since the last frame; empty nearly always.</summary>
    string Typed { get; }
    bool IsDown(Key key);
}

public enum Key { None, Enter, Escape, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, Space, Control, Shift, F12, A, C, D, S, V, W, X }

public static class Input
{
    [Lasting] public static IInputSource? Source { get; set; }
    public static Pointer Pointer { get; } = new();

    public static bool IsDown(Key key) => Source?.IsDown(key) ?? false;
    public static bool WasPressed(Key key) => throw new NotImplementedException();

    internal static void BeginFrame() { }
}

/// <summary>Elements that want more than clicks. Told to the nearest one above the pointer.</summary>
public interface IPressable
{
    void OnPress(Pointer pointer);
    void OnRelease(Pointer pointer);
}

public interface IClickable
{
    void OnClick(Pointer pointer);
}

public interface IDraggable
{
    /// <summary>False passes the drag on to the next one above, as a list does with drags along its other axis.</summary>
    bool WantsDrag(Pointer pointer) => true;
    void OnBeginDrag(Pointer pointer);
    void OnDrag(Pointer pointer);
    void OnEndDrag(Pointer pointer);
}

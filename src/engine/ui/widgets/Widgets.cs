/*
 * Holds the handlers of widget events and the state that layouts can fill in. ClickEvent and
 * ChangeEvent each keep one multicast delegate, which Add and Remove replace and Invoke passes to
 * Guard.TellAll. The concrete widgets derive from Widget and pair properties marked [Set] with
 * get-only events, so callers can subscribe but cannot swap the event object.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Handlers come and go by method; others may fire it or hand it round.</summary>
public sealed class ClickEvent
{
    /// <summary>
    /// Null while there is no handler. Delegates are immutable, so a handler that adds or removes
    /// during Invoke changes the next round, not the running one.
    /// </summary>
    private Action? _handlers;

    public void Add(Action handler) => _handlers += handler;
    public void Remove(Action handler) => _handlers -= handler;
    public void Clear() => _handlers = null;
    public void Invoke() => Guard.TellAll(_handlers);
}

public sealed class ChangeEvent<T>
{
    private Action<T>? _handlers;

    public void Add(Action<T> handler) => _handlers += handler;
    /// <summary>
    /// Matches by method and target: a lambda written anew is not found, and then nothing changes.
    /// A handler added twice needs two removals.
    /// </summary>
    public void Remove(Action<T> handler) => _handlers -= handler;
    public void Clear() => _handlers = null;
    public void Invoke(T value) => Guard.TellAll(_handlers, value);
}

public abstract class Widget : SceneComponent
{
    /// <summary>Its own switch; groups above may switch it off too.</summary>
    [Set] public bool Interactable { get; set; } = true;
    public bool IsInteractable => throw new NotImplementedException();
}

public sealed class Button : Widget
{
    public ClickEvent Clicked { get; } = new();

    /// <summary>What a press does: tells the nearest view above, then the handlers.</summary>
    public void Press() => throw new NotImplementedException();
}

public sealed class Toggle : Widget
{
    [Set] public bool IsOn { get; set; }
    public ChangeEvent<bool> Changed { get; } = new();
    public void SetWithoutEvent(bool isOn) => throw new NotImplementedException();
}

public sealed class Slider : Widget
{
    [Set] public float Value { get; set; }
    [Set] public float Least { get; set; }
    /// <summary>
    /// With Least at its default of 0, a fresh slider spans 0 to 1.
    /// </summary>
    [Set] public float Most { get; set; } = 1;
    public ChangeEvent<float> Changed { get; } = new();
    public void SetWithoutEvent(float value) => throw new NotImplementedException();
}

public sealed class Dropdown : Widget
{
    [Set] public int Chosen { get; set; }
    public List<string> Options { get; } = [];
    public ChangeEvent<int> Changed { get; } = new();
}

public sealed class InputField : Widget
{
    [Set] public string Text { get; set; } = "";
    [Set] public bool HasManyLines { get; set; }
    [Set] public int Longest { get; set; }
    public ChangeEvent<string> Changed { get; } = new();
    public ChangeEvent<string> Ended { get; } = new();
}

/// <summary>
/// Elastic comes first and so has the value 0, which is what a ScrollView gets when End is not set.
/// </summary>
public enum ScrollEnd { Elastic, Clamped, Unbound }

public sealed class ScrollView : Widget
{
    [Set] public RectTransform? Content { get; set; }
    [Set] public RectTransform? Viewport { get; set; }
    [Set] public bool Horizontal { get; set; }
    [Set] public bool Vertical { get; set; } = true;
    [Set] public ScrollEnd End { get; set; }
    [Set] public bool HasInertia { get; set; } = true;
    public Vector2 Velocity { get; set; }

    /// <summary>0 to 1; the top and the right are 1.</summary>
    public Vector2 NormalisedPosition { get; set; }
    public ChangeEvent<Vector2> Changed { get; } = new();
    public ChangeEvent<Pointer> DragBegan { get; } = new();
    public ChangeEvent<Pointer> DragEnded { get; } = new();
    public void Stop() => Velocity = Vector2.Zero;
}

using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// A finger or the mouse, in units of the interface counted from the lower left. It tells elements what happens to them:
/// presses and clicks the nearest one above, drags the nearest one above that wants them.
/// </summary>
public sealed class Pointer
{
    /// <summary>How far it may slip before a press becomes a drag.</summary>
    private const float Slip = 10;

    /// <summary>Seconds within which a second press cannot be about what the first has changed.</summary>
    private const double Reaction = 0.2;

    private SceneObject? _over;
    private int _overFrame = -1;
    private IPressable? _held;
    private IClickable? _clicked;
    private IDraggable? _dragged;
    private bool _hadFocus;
    private (IClickable? Target, Vector2 Place, double At) _last;

    public Vector2 Position { get; private set; }
    public Vector2 Delta { get; private set; }
    public Vector2 PressedAt { get; private set; }
    public bool IsDown { get; private set; }
    public Vector2 Wheel { get; private set; }

    /// <summary>What it was pressed on.</summary>
    public SceneObject? Pressed { get; private set; }

    /// <summary>What is under it now.</summary>
    public SceneObject? Over
    {
        get
        {
            if (_overFrame != Time.Frame)
                (_overFrame, _over) = (Time.Frame, Interface.ElementAt(Position) ?? Interface.CoverBeside(Position));
            return _over.Alive();
        }
    }

    internal void Follow(IInputSource source)
    {
        var (position, isDown) = (source.Pointer, source.IsPointerDown);
        Delta = position - Position;
        Position = position;
        Wheel = source.Wheel;
        if (_hadFocus && !Application.HasFocus)
            _clicked = null; // the system lets go in the player's place
        _hadFocus = Application.HasFocus;
        if (isDown && !IsDown)
            Press();
        else if (isDown && Delta != Vector2.Zero)
            Move();
        else if (!isDown && IsDown)
            Release();
        if (Wheel != Vector2.Zero)
            TurnWheel();
    }

    private void Press()
    {
        (IsDown, PressedAt, Pressed) = (true, Position, Over);
        InputField.LeaveUnless(Pressed);
        var target = Above<IClickable>(Pressed);
        var isMeant = !ScrollView.Catch(Pressed) && !IsEcho(target);
        _clicked = isMeant && target is not null && Answers(target) ? target : null;
        _held = Above<IPressable>(Pressed);
        if (!isMeant && ReferenceEquals(_held, target))
            _held = null; // a button does not even sink
        Guard.Tell(_held, this, static (target, pointer) => target.OnPress(pointer));
    }

    private void Move()
    {
        if (_dragged is null && Vector2.Distance(Position, PressedAt) >= Slip)
            BeginDrag();
        Guard.Tell(_dragged, this, static (target, pointer) => target.OnDrag(pointer));
    }

    private void BeginDrag()
    {
        for (var at = Above<IDraggable>(Pressed); at is not null; at = Above<IDraggable>(((SceneComponent)at).Object.Parent))
        {
            if (!Wants(at))
                continue;
            BeginDrag(at);
            return;
        }
    }

    private void BeginDrag(IDraggable element)
    {
        _dragged = element;
        if (_held != element as IPressable)
            LetGo();
        _clicked = null;
        Guard.Tell(_dragged, this, static (target, pointer) => target.OnBeginDrag(pointer));
    }

    private void TurnWheel()
    {
        var at = Above<IScrollable>(Over);
        while (at is not null && !at.WantsWheel)
            at = Above<IScrollable>(((SceneComponent)at).Object.Parent);
        Guard.Tell(at, this, static (target, pointer) => target.OnWheel(pointer));
    }

    private bool Wants(IDraggable element)
    {
        try
        {
            return element.WantsDrag(this);
        }
        catch (Exception error)
        {
            Hooks.Report((SceneComponent)element, nameof(IDraggable.WantsDrag), error);
            return false;
        }
    }

    private void Release()
    {
        var isClick = _dragged is null && _clicked is not null && Above<IClickable>(Over) == _clicked && Answers(_clicked);
        if (!isClick && _dragged is null)
            Move(); // a flick can be over before a frame has seen it
        IsDown = false;
        LetGo();
        if (_dragged is not null)
            Guard.Tell(_dragged, this, static (target, pointer) => target.OnEndDrag(pointer));
        else if (isClick)
        {
            _last = (_clicked, Position, Time.Real);
            Guard.Tell(_clicked, this, static (target, pointer) => target.OnClick(pointer));
        }
        (_dragged, _clicked, Pressed) = (null, null, null);
    }

    private void LetGo()
    {
        Guard.Tell(_held, this, static (target, pointer) => target.OnRelease(pointer));
        _held = null;
    }

    private bool IsEcho(IClickable? target) =>
        _last.Target is { } first
        && Time.Real < _last.At + Reaction
        && (first == target ? target is Button { TakesDoublePressAsOne: true } : Vector2.Distance(Position, _last.Place) < Slip);

    private static bool Answers(IClickable element) =>
        element switch
        {
            Widget widget => widget.IsInteractable,
            _ => CanvasGroup.LetsAnswer(((SceneComponent)element).Object),
        };

    private static T? Above<T>(SceneObject? element)
        where T : class
    {
        for (var at = element; at is { IsDestroyed: false }; at = at.Parent)
        {
            for (var i = 0; i < at.Components.Count; i++)
                if (at.Components[i] is T wanted && at.Components[i].Enabled)
                    return wanted;
        }
        return null;
    }
}

/// <summary>Elements that want more than clicks. Told to the nearest one above the pointer.</summary>
public interface IPressable
{
    void OnPress(Pointer pointer);

    /// <summary>It was let go, or went over to a list that is dragged.</summary>
    void OnRelease(Pointer pointer);
}

public interface IClickable
{
    /// <summary>
    /// Only when it could already answer as the finger came down: whoever presses while a window opens means what was there before.
    /// And whoever presses twice at once means the same thing twice, not what has come or gone there in between.
    /// </summary>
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

public interface IScrollable
{
    /// <summary>False passes the wheel on to the next one above.</summary>
    bool WantsWheel { get; }
    void OnWheel(Pointer pointer);
}

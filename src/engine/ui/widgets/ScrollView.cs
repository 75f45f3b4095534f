using System.Numerics;

namespace Corvane.Engine;

public enum ScrollEnd
{
    Elastic,
    Clamped,
    Unbound,
}

/// <summary>Moves its content behind a window. Goes on while the game's time stands still.</summary>
public sealed class ScrollView : Widget, IDraggable, IScrollable
{
    /// <summary>
    /// How much of its speed is left after a second, how fast it comes back from beyond its end, and how hard that is to reach.
    /// </summary>
    private const float Glide = 0.135f;
    private const float Spring = 20;
    private const float Give = 0.55f;
    private const float WheelStep = 120;
    private const float Slowest = 8;
    private const float Fastest = 300; // at which somebody can aim at a row
    private const float FadeLength = 24;

    private bool _isDragged;
    private Vector2 _dragFrom;
    private Vector2 _shown;

    /// <summary>None: its first child.</summary>
    [Set]
    public RectTransform? Content
    {
        get => field.Alive() ?? (Object.Children.Count > 0 ? Object.Children[0].Rect : null);
        set;
    }

    /// <summary>None: its own rectangle.</summary>
    [Set]
    public RectTransform? Viewport
    {
        get => field ?? Object.Rect;
        set;
    }

    [Set]
    public bool Horizontal { get; set; }

    [Set]
    public bool Vertical { get; set; } = true;

    [Set]
    public ScrollEnd End { get; set; }

    [Set]
    public bool HasInertia { get; set; } = true;

    /// <summary>Shades at the upper and the lower edge, seen while there is more beyond.</summary>
    [Set]
    public Graphic? Above { get; set; }

    [Set]
    public Graphic? Below { get; set; }

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }
    public ChangeEvent<Vector2> Changed { get; } = new();
    public ChangeEvent<Pointer> DragBegan { get; } = new();
    public ChangeEvent<Pointer> DragEnded { get; } = new();

    public void Stop() => Velocity = Vector2.Zero;

    /// <summary>0 to 1; the top and the right are 1.</summary>
    public Vector2 NormalisedPosition
    {
        get => new(Share(0), Share(1));
        set
        {
            var move = Vector2.Zero;
            for (var axis = 0; axis < 2; axis++)
                if (Hidden(axis) is > 0 and var hidden)
                    move[axis] = (Share(axis) - value[axis]) * hidden;
            Move(move);
        }
    }

    /// <summary>Moves up or down, just so far that the element is seen.</summary>
    public void Reveal(RectTransform element)
    {
        if (IsDestroyed || !element.Exists())
            return;
        var (own, window) = (element.Bounds, Viewport!.Bounds);
        var (above, below) = (own.Top - window.Top, window.Y - own.Y);
        if (!Vertical || above <= 0 && below <= 0)
            return;
        Stop();
        Move(new Vector2(0, (above > 0 ? -above : below) / Object.Scale.Y));
    }

    /// <summary>How much of the content does not fit.</summary>
    private float Hidden(int axis) => Content is { } content ? ContentOn(axis, content).Length - Viewport!.Size[axis] : 0;

    private float Share(int axis)
    {
        if (Content is not { } content || Hidden(axis) is not (> 0 and var hidden))
            return axis; // all is seen: at the left and at the top
        return (Viewport!.Rect.Min[axis] - ContentOn(axis, content).Start) / hidden;
    }

    /// <summary>Counted from the window's pivot.</summary>
    private (float Start, float Length) ContentOn(int axis, RectTransform content)
    {
        var scale = axis == 0 ? content.Object.LocalScale.X : content.Object.LocalScale.Y;
        var place = axis == 0 ? content.Object.LocalPosition.X : content.Object.LocalPosition.Y;
        if (content.Above != Viewport) // something stands between them
            place = Viewport!.ToLocal(content.Position)[axis];
        return (place + content.Rect.Min[axis] * scale, content.Size[axis] * scale);
    }

    /// <summary>What is missing to stand within the ends.</summary>
    private float Excess(int axis)
    {
        if (End == ScrollEnd.Unbound || !(axis == 0 ? Horizontal : Vertical) || Content is not { } content)
            return 0;
        var (start, length) = ContentOn(axis, content);
        var window = Viewport!.Rect;
        var (low, high) = (window.Min[axis] - start, window.Min[axis] + window.Size[axis] - start - length);
        if (length <= window.Size[axis])
            return axis == 0 ? low : high;
        return low < 0 ? low
            : high > 0 ? high
            : 0;
    }

    private void Move(Vector2 by)
    {
        if (by != Vector2.Zero && float.IsFinite(by.X + by.Y) && Content is { } content) // a window without a size gives no answers
            content.AnchoredPosition += by;
    }

    // ---- by hand

    /// <summary>A press stops what glides below it, also where a row would take it.</summary>
    /// <returns>Whether it meant just that, and no row.</returns>
    internal static bool Catch(SceneObject? pressed)
    {
        var isCaught = false;
        for (var list = pressed?.GetInParents<ScrollView>(); list is not null; list = list.Object.Parent?.GetInParents<ScrollView>())
        {
            isCaught |= list.Velocity.Length() > Fastest && list.Excess(0) == 0 && list.Excess(1) == 0;
            list.Stop();
        }
        return isCaught;
    }

    bool IDraggable.WantsDrag(Pointer pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressedAt);
        return IsInteractable && (Horizontal && Vertical || (way.X > way.Y ? Horizontal : Vertical));
    }

    void IDraggable.OnBeginDrag(Pointer pointer)
    {
        if (Content is not { } content)
            return;
        (_isDragged, _dragFrom) = (true, content.AnchoredPosition - Viewport!.ToLocal(pointer.PressedAt));
        Stop();
        DragBegan.Invoke(pointer);
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (!_isDragged || Content is not { } content)
            return;
        var way = _dragFrom + Viewport!.ToLocal(pointer.Position) - content.AnchoredPosition;
        Move(new Vector2(Horizontal ? way.X : 0, Vertical ? way.Y : 0));
        for (var axis = 0; axis < 2; axis++)
            if (Excess(axis) is var excess and not 0)
            {
                // it follows the finger less and less
                var size = Viewport.Size[axis];
                var held = End == ScrollEnd.Clamped ? 0 : (1 - 1 / (MathF.Abs(excess) * Give / size + 1)) * size;
                var back = excess - MathF.Sign(excess) * held;
                Move(axis == 0 ? new Vector2(back, 0) : new Vector2(0, back));
            }
    }

    void IDraggable.OnEndDrag(Pointer pointer)
    {
        _isDragged = false;
        if (!HasInertia)
            Stop();
        DragEnded.Invoke(pointer);
    }

    /// <summary>A row within a list leaves the wheel to the list.</summary>
    bool IScrollable.WantsWheel =>
        IsInteractable && (Vertical || Object.Parent?.GetInParents<ScrollView>() is not { Vertical: true, IsInteractable: true });

    void IScrollable.OnWheel(Pointer pointer)
    {
        Stop();
        Move(Vertical ? new Vector2(0, -pointer.Wheel.Y * WheelStep) : new Vector2(pointer.Wheel.Y * WheelStep, 0));
        Move(new Vector2(Excess(0), Excess(1)));
    }

    // ---- by itself

    protected override void OnLateUpdate()
    {
        if (Content is not { } content)
            return;
        var seconds = Time.UnscaledDelta;
        if (_isDragged && seconds > 0)
            Velocity = Vector2.Lerp(Velocity, (content.AnchoredPosition - _shown) / seconds, Math.Min(1, seconds * 10));
        else if (!_isDragged)
        {
            var (x, y) = (Run(0, seconds, out var speedX), Run(1, seconds, out var speedY));
            Velocity = new Vector2(speedX, speedY);
            Move(new Vector2(x, y));
        }
        ShowMore(content);
        if (content.AnchoredPosition == _shown)
            return;
        _shown = content.AnchoredPosition;
        Changed.Invoke(NormalisedPosition);
    }

    private void ShowMore(RectTransform content)
    {
        if (!Above.Exists() && !Below.Exists())
            return;
        var (start, length) = ContentOn(1, content);
        var window = Viewport!.Rect;
        Fade(Above, start + length - window.Top);
        Fade(Below, window.Y - start);

        static void Fade(Graphic? shade, float hidden)
        {
            if (shade.Exists())
                shade.Colour = shade.Colour.WithAlpha(Math.Clamp(hidden / FadeLength, 0, 1));
        }
    }

    /// <summary>How far it runs in that time.</summary>
    private float Run(int axis, float seconds, out float speed)
    {
        speed = Velocity[axis];
        var excess = Excess(axis);
        if (excess != 0 && End == ScrollEnd.Elastic)
        {
            // a spring that comes to rest without swinging
            var (from, fade) = (-excess, MathF.Exp(-Spring * seconds));
            var push = speed + Spring * from;
            var to = (from + push * seconds) * fade;
            speed = (speed - push * Spring * seconds) * fade;
            if (MathF.Abs(to) < 0.1f && MathF.Abs(speed) < Slowest)
                (to, speed) = (0, 0);
            return to - from;
        }
        if (excess != 0)
        {
            speed = 0;
            return excess;
        }
        speed *= MathF.Pow(Glide, seconds);
        if (MathF.Abs(speed) < Slowest)
            speed = 0;
        return speed * seconds;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _isDragged = false;
        Stop();
    }
}

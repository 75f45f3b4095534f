using System.Numerics;

namespace Corvane.Engine;

public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);
    public float Right => X + Width;
    public float Top => Y + Height;
    public bool IsEmpty => !(Width > 0 && Height > 0);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public bool Overlaps(in Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <param name="reach">From there to its edges.</param>
    public static Rect Around(Vector2 middle, Vector2 reach) => Between(middle - reach, middle + reach);

    public Rect Common(in Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Min + Size, other.Min + other.Size)));
    }

    /// <param name="padding">Left, top, right, bottom.</param>
    public Rect Within(Vector4 padding) => new(X + padding.X, Y + padding.W, Width - padding.X - padding.Z, Height - padding.Y - padding.W);
}

/// <summary>
/// The rectangle of an element, held by anchors in that of its parent. Position, turn and scale are the object's own:
/// the point that they mean is the pivot. Whatever depends on a value is right as soon as it is set.
/// </summary>
public sealed partial class RectTransform : SceneComponent
{
    private static readonly Vector2 s_middle = new(0.5f);

    private Vector2 _anchorMin = s_middle;
    private Vector2 _anchorMax = s_middle;
    private Vector2 _pivot = s_middle;
    private Vector2 _position;
    private Vector2 _sizeDelta;
    private Vector2 _size;
    private Vector2 _contentShift;

    [Set]
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    [Set]
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    [Set]
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            _pivot = value;
            Renew();
            RefreshChildren();
            Redraw();
        }
    }

    /// <summary>The pivot, counted from where the anchors hold it.</summary>
    [Set]
    public Vector2 AnchoredPosition
    {
        get => _position;
        set => Set(ref _position, value);
    }

    /// <summary>How much larger than the space between the anchors.</summary>
    [Set]
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The lower left corner, counted from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _position - _sizeDelta * _pivot;
        set
        {
            var change = value - OffsetMin;
            _sizeDelta -= change;
            _position += change * (Vector2.One - _pivot);
            Renew();
        }
    }

    /// <summary>The upper right corner, counted from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _position + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            _sizeDelta += change;
            _position += change * _pivot;
            Renew();
        }
    }

    /// <summary>Counted from the pivot.</summary>
    public Rect Rect => new(-_size.X * _pivot.X, -_size.Y * _pivot.Y, _size.X, _size.Y);
    public Vector2 Size => _size;
    public float Width
    {
        get => _size.X;
        set => SizeOn(0, value);
    }
    public float Height
    {
        get => _size.Y;
        set => SizeOn(1, value);
    }

    /// <summary>The pivot in the interface's space.</summary>
    public Vector2 Position
    {
        get => new(Object.Position.X, Object.Position.Y);
        set => Object.Position = new Vector3(value, Object.Position.Z);
    }

    /// <summary>The middle in the interface's space, wherever the pivot is.</summary>
    public Vector2 Centre => ToSpace(Rect.Centre);

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Object.ToWorld(new Vector3(rect.X, rect.Y, 0));
        corners[1] = Object.ToWorld(new Vector3(rect.X, rect.Top, 0));
        corners[2] = Object.ToWorld(new Vector3(rect.Right, rect.Top, 0));
        corners[3] = Object.ToWorld(new Vector3(rect.Right, rect.Y, 0));
    }

    /// <summary>The upright rectangle around it in the interface's space.</summary>
    public Rect Bounds => BoundsOf(Rect);

    /// <summary>From this element, counted from its pivot, to the interface's space.</summary>
    public Vector2 ToSpace(Vector2 point)
    {
        ref readonly var world = ref Object.World;
        return new Vector2(point.X * world.M11 + point.Y * world.M21 + world.M41, point.X * world.M12 + point.Y * world.M22 + world.M42);
    }

    /// <summary>From the interface's space to this element, counted from its pivot.</summary>
    public Vector2 ToLocal(Vector2 point)
    {
        ref readonly var world = ref Object.World;
        var (x, y) = (point.X - world.M41, point.Y - world.M42);
        var area = world.M11 * world.M22 - world.M12 * world.M21;
        return area == 0
            ? new Vector2(float.NaN)
            : new Vector2((x * world.M22 - y * world.M21) / area, (y * world.M11 - x * world.M12) / area);
    }

    public bool Contains(Vector2 point) => Rect.Contains(ToLocal(point));

    /// <summary>It holds the middle of each pixel.</summary>
    internal bool FillsWindow
    {
        get
        {
            var low = new Vector2(.5f / Interface.Sharpness);
            var high = Interface.Size - low;
            return Contains(low) && Contains(high) && Contains(new Vector2(low.X, high.Y)) && Contains(new Vector2(high.X, low.Y));
        }
    }

    /// <summary>Fills its parent but for a margin: left, top, right, bottom.</summary>
    public void Stretch(Vector4 margin = default)
    {
        StretchOn(0, margin.X, margin.Z);
        StretchOn(1, margin.W, margin.Y);
    }

    internal bool IsStretchedOn(int axis) => _anchorMin[axis] != _anchorMax[axis];

    internal void StretchOn(int axis, float from, float to)
    {
        (_anchorMin[axis], _anchorMax[axis], _sizeDelta[axis]) = (0, 1, -from - to);
        _position[axis] = from + _sizeDelta[axis] * _pivot[axis];
        Renew();
    }

    /// <summary>Keeps that share of the element at the same share of its parent.</summary>
    internal void HoldOn(int axis, float share)
    {
        if (IsStretchedOn(axis))
            _sizeDelta[axis] = 0;
        (_anchorMin[axis], _anchorMax[axis], _pivot[axis], _position[axis]) = (share, share, share, 0);
        Renew();
    }

    internal void SizeOn(int axis, float size)
    {
        _sizeDelta[axis] += size - _size[axis];
        Renew();
    }

    internal Rect BoundsOf(in Rect rect)
    {
        ref readonly var world = ref Object.World;
        var middle = ToSpace(rect.Centre);
        var (x, y) = (rect.Width / 2, rect.Height / 2);
        var half = new Vector2(MathF.Abs(world.M11 * x) + MathF.Abs(world.M21 * y), MathF.Abs(world.M12 * x) + MathF.Abs(world.M22 * y));
        return Engine.Rect.Around(middle, half);
    }

    // ---- keeping size and place right

    internal RectTransform? Above => Object.Parent?.Rect;

    /// <summary>Moves all that is in the element, as a pressed button does with its label.</summary>
    internal Vector2 ContentShift
    {
        get => _contentShift;
        set
        {
            if (_contentShift == value)
                return;
            _contentShift = value;
            RefreshChildren();
        }
    }

    /// <summary>The object got its rectangle when it had a place already, or not.</summary>
    internal void Begin()
    {
        if (Object.LocalPosition != Vector3.Zero)
            PlaceWasSet();
        Renew();
    }

    /// <summary>Somebody moved the object itself.</summary>
    internal void PlaceWasSet() =>
        _position = new Vector2(Object.LocalPosition.X, Object.LocalPosition.Y) - Hold(Room(out var shift)) - shift;

    /// <summary>Its size and place in its parent, then what depends on them.</summary>
    internal void Renew()
    {
        if (Object is null)
            return;
        var room = Room(out var shift);
        Object.PlaceByLayout(new Vector3(Hold(room) + _position + shift, Object.LocalPosition.Z));
        var size = room.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        if (size == _size)
            return;
        var old = _size;
        _size = size;
        RefreshChildren();
        SizeChanged(size.X != old.X, size.Y != old.Y);
    }

    private void RefreshChildren()
    {
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Rect?.Renew();
    }

    /// <summary>Where the anchors hold the pivot, counted from the parent's pivot.</summary>
    private Vector2 Hold(in Rect room) => room.Min + room.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    /// <summary>The rectangle that the anchors are in. Canvases at the top are in the window.</summary>
    private Rect Room(out Vector2 shift)
    {
        shift = default;
        if (Above is { } above)
        {
            shift = above._contentShift;
            return above.Rect;
        }
        return Canvas is { Field: null } ? Interface.Area : default;
    }

    private void Set(ref Vector2 member, Vector2 value)
    {
        if (member == value)
            return;
        member = value;
        Renew();
    }
}

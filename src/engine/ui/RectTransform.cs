using System.Numerics;

namespace Corvane.Engine;

public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);
    public float Right => X + Width;
    public float Top => Y + Height;
    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;
}

/// <summary>
/// The rectangle of an element, held by anchors in that of its parent. Position, turn and scale are the object's own:
/// the point that they mean is the pivot.
/// </summary>
public sealed class RectTransform : SceneComponent
{
    [Set] public Vector2 AnchorMin { get; set; } = new(0.5f);
    [Set] public Vector2 AnchorMax { get; set; } = new(0.5f);
    [Set] public Vector2 Pivot { get; set; } = new(0.5f);

    /// <summary>The pivot, counted from where the anchors hold it.</summary>
    [Set] public Vector2 AnchoredPosition { get; set; }

    /// <summary>How much larger than the space between the anchors.</summary>
    [Set] public Vector2 SizeDelta { get; set; }

    public Vector2 OffsetMin { get; set; }
    public Vector2 OffsetMax { get; set; }

    /// <summary>Counted from the pivot.</summary>
    public Rect Rect => throw new NotImplementedException();
    public Vector2 Size => Rect.Size;
    public float Width { get => Size.X; set => throw new NotImplementedException(); }
    public float Height { get => Size.Y; set => throw new NotImplementedException(); }

    /// <summary>In the interface's space.</summary>
    public Vector2 Position { get => new(Object.Position.X, Object.Position.Y); set => Object.Position = new Vector3(value, Object.Position.Z); }

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners) => throw new NotImplementedException();

    /// <summary>Somebody moved the object itself.</summary>
    internal void PlaceWasSet() { }
}

using System.Numerics;
using Corvane.Engine.Rendering;

namespace Corvane.Engine;

/// <summary>What a picture begins with: sky, a colour, or what cameras before this one left.</summary>
public enum ClearMode
{
    Sky,
    Colour,
    Depth,
    Nothing,
}

/// <summary>Looks along its object's forward. Several may film one picture, the lowest order first.</summary>
public sealed class Camera : SceneComponent
{
    internal const float HoleTime = 0.5f; // to open or close

    /// <summary>The one that shows the field; screen points are asked of it.</summary>
    public static Camera? Main { get; set; }

    static Camera() => Restart.Register(() => Main = null);

    [Set]
    public float FieldOfView { get; set; } = 36;

    [Set]
    public float Near { get; set; } = 1;

    [Set]
    public float Far { get; set; } = 260;

    [Set]
    public int Order { get; set; }

    [Set]
    public LayerMask Layers { get; set; } = LayerMask.All;

    [Set]
    public ClearMode Clear { get; set; }

    [Set]
    public Colour Background { get; set; } = Colour.Black;

    /// <summary>The name of the picture that it films. None: the window.</summary>
    [Set]
    public string Picture { get; set; } = "";

    /// <summary>What must stay visible: scenery between it and the camera gets a hole. Without it all holes close.</summary>
    [Set]
    public SceneObject? Subject { get; set; }

    /// <summary>Where the subject is: it fills most of the hole.</summary>
    [Set]
    public float HoleRadius { get; set; } = 2.4f;

    /// <summary>The middle of the subject now or when there was one, and how far holes may be open.</summary>
    internal (Vector3 Place, float Share) Clearing { get; private set; }

    internal void UpdateClearing(float seconds)
    {
        var step = seconds / HoleTime;
        Clearing = Subject is { IsDestroyed: false }
            ? (Subject.Position + new Vector3(0, HoleRadius * .8f, 0), MathF.Min(Clearing.Share + step, 1))
            : (Clearing.Place, MathF.Max(Clearing.Share - step, 0));
    }

    internal bool BeginsAnew => Clear is ClearMode.Sky or ClearMode.Colour;

    /// <summary>In units of the interface from the lower left; z is the distance ahead, negative behind.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var point = Look(Shape).Project(world);
        var size = Interface.Size;
        return new Vector3((point.X + 1) / 2 * size.X, (point.Y + 1) / 2 * size.Y, point.Z);
    }

    /// <summary>The part of the screen on which an element is seen that stands in the field.</summary>
    public Rect ToScreen(RectTransform element)
    {
        if (element.Object is null) // it was never in the field
            return default;
        var (rect, field) = (element.Rect, element.Object);
        return Rect.Between(
            ToScreen(field.ToWorld(new Vector3(rect.Min, 0))).AsVector2(),
            ToScreen(field.ToWorld(new Vector3(rect.Right, rect.Top, 0))).AsVector2()
        );
    }

    /// <summary>Where it is seen on a picture, as shares from the lower left.</summary>
    /// <param name="shape">Width of the picture for each height.</param>
    public Vector2 ToPicture(Vector3 world, float shape) =>
        Look(shape).Project(world) is var point ? new Vector2(point.X + 1, point.Y + 1) / 2 : default;

    private static float Shape => Interface.Size.X / Interface.Size.Y;

    /// <param name="shape">Width of the picture for each height.</param>
    internal View Look(float shape) => new(Object, FieldOfView, Near, Far, shape);

    protected override void OnEnable()
    {
        Field.Cameras.Add(this);
        Field.Cameras.Sort(static (a, b) => a.Order.CompareTo(b.Order));
    }

    protected override void OnDisable() => Field.Cameras.Remove(this);
}

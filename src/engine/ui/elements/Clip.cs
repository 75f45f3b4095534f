using System.Numerics;

namespace Corvane.Engine;

/// <summary>Shows what is below only within its rectangle.</summary>
public sealed class Clip : SceneComponent
{
    /// <summary>Left, top, right, bottom.</summary>
    [Set]
    public Vector4 Padding { get; set; }

    [Set]
    public float Radius { get; set; }

    /// <summary>Over how much of its upper and its lower end it fades away.</summary>
    [Set]
    public Vector2 Fade { get; set; }

    /// <summary>In the interface's space, within what other clips leave.</summary>
    internal ClipArea In(in ClipArea? outer)
    {
        var own = Object.Rect!.BoundsOf(Object.Rect.Rect.Within(Padding));
        var bounds = outer is { } around ? own.Common(around.Bounds) : own;
        var fade = Fade == Vector2.Zero && outer is { } faded ? faded.Fade : new Vector4(own.Top, own.Y, Fade.X, Fade.Y);
        return Radius <= 0 && outer is { Radius: > 0 } rounded
            ? rounded with
            {
                Bounds = bounds,
                Fade = fade,
            }
            : new ClipArea(bounds, own, Radius * Object.Scale.X, fade);
    }

    protected override void OnEnable() => Interface.LookChanged(Object);

    protected override void OnDisable() => Interface.LookChanged(Object);
}

using System.Numerics;

namespace Corvane.Engine;

/// <summary>Keeps its element over a point of the field, after all that moves has moved.</summary>
public sealed class AtPoint : SceneComponent
{
    private static readonly List<AtPoint> s_all = Restart.Emptied(new List<AtPoint>());
    private static readonly Vector2 s_away = new(-100_000);

    /// <summary>None: the offset is the point.</summary>
    [Set]
    public SceneObject? Target { get; set; }

    [Set]
    public Vector3 Offset { get; set; }

    /// <summary>On the screen, in units of the interface.</summary>
    [Set]
    public Vector2 Shift { get; set; }

    protected override void OnEnable() => s_all.Add(this);

    protected override void OnDisable() => s_all.Remove(this);

    internal static void PlaceAll()
    {
        if (s_all.Count == 0 || Camera.Main is not { IsDestroyed: false } camera)
            return;
        for (var i = 0; i < s_all.Count; i++)
            s_all[i].Place(camera);
    }

    private void Place(Camera camera)
    {
        if (Target is { IsDestroyed: true } || Object.Rect is not { } rect)
            return;
        var point = camera.ToScreen((Target?.Position ?? Vector3.Zero) + Offset);
        rect.Position = point.Z > 0 ? new Vector2(point.X, point.Y) + Shift : s_away;
    }
}

using System.Numerics;

namespace Corvane.Engine;

public enum ClearMode { Sky, Colour, Depth, Nothing }

public readonly record struct Ray(Vector3 From, Vector3 Direction);

/// <summary>Looks along its object's forward. Several may film one picture, the lowest order first.</summary>
public sealed class Camera : SceneComponent
{
    /// <summary>The one that shows the field; screen points are asked of it.</summary>
    public static Camera? Main { get; set; }

    static Camera() => Restart.Register(() => Main = null);

    [Set] public float FieldOfView { get; set; } = 36;
    [Set] public float Near { get; set; } = 1;
    [Set] public float Far { get; set; } = 260;
    [Set] public int Order { get; set; }
    [Set] public LayerMask Layers { get; set; } = LayerMask.All;
    [Set] public ClearMode Clear { get; set; }
    [Set] public Colour Background { get; set; } = Colour.Black;

    /// <summary>The name of the picture that it films. None: the window.</summary>
    [Set] public string Picture { get; set; } = "";

    /// <summary>What must stay visible: scenery between it and the camera dissolves.</summary>
    [Set] public SceneObject? Subject { get; set; }

    /// <summary>In units of the interface from the lower left; z is the distance ahead, negative behind.</summary>
    public Vector3 ToScreen(Vector3 world) => throw new NotImplementedException();
    public Ray RayAt(Vector2 screen) => throw new NotImplementedException();
}

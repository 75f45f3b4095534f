using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>What a camera sees at one moment. All is reckoned from the eye, so that it may stand far out.</summary>
internal readonly struct View
{
    private const float ReferenceShape = 720f / 1280;

    // System.Numerics keeps depth between 0 and 1, OpenGL between -1 and 1.
    public static readonly Matrix4x4 ToOpenGl = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    public Vector3 Eye { get; }
    public Vector3 Right { get; }
    public Vector3 Up { get; }
    public Vector3 Forward { get; }

    // tangents of half the angles
    private readonly float _wide;
    private readonly float _high;
    private readonly float _near;
    private readonly float _far;
    private readonly float _slantWide;
    private readonly float _slantHigh;

    public View(SceneObject place, float fieldOfView, float near, float far, float shape)
    {
        var rotation = place.Rotation;
        Eye = place.Position;
        Right = Vector3.Transform(Vector3.UnitX, rotation);
        Up = Vector3.Transform(Vector3.UnitY, rotation);
        Forward = Vector3.Transform(Vector3.UnitZ, rotation);
        (_near, _far) = (near, far);
        // a taller window shows more above and below, not less at the sides
        _high = MathF.Tan(float.DegreesToRadians(fieldOfView / 2)) * MathF.Max(1, ReferenceShape / shape);
        _wide = _high * shape;
        (_slantWide, _slantHigh) = (MathF.Sqrt(1 + _wide * _wide), MathF.Sqrt(1 + _high * _high));
    }

    public bool Sees(Vector3 centre, float radius)
    {
        var way = centre - Eye;
        var ahead = Vector3.Dot(way, Forward);
        return ahead > _near - radius
            && ahead < _far + radius
            && MathF.Abs(Vector3.Dot(way, Right)) < ahead * _wide + radius * _slantWide
            && MathF.Abs(Vector3.Dot(way, Up)) < ahead * _high + radius * _slantHigh;
    }

    /// <summary>x and y from -1 to 1 on the picture; z is the distance ahead.</summary>
    public Vector3 Project(Vector3 point)
    {
        var way = point - Eye;
        var ahead = Vector3.Dot(way, Forward);
        var depth = MathF.Abs(ahead) < 1e-4f ? 1e-4f : MathF.Abs(ahead);
        return new Vector3(Vector3.Dot(way, Right) / (depth * _wide), Vector3.Dot(way, Up) / (depth * _high), ahead);
    }

    /// <summary>From places counted from an origin to the screen.</summary>
    public Matrix4x4 From(Vector3 origin) =>
        Matrix4x4.CreateLookToLeftHanded(Eye - origin, Forward, Up)
        * Matrix4x4.CreatePerspectiveLeftHanded(_wide * 2 * _near, _high * 2 * _near, _near, _far)
        * ToOpenGl;
}

/*
 * Carries a form into the model by a matrix, either as a distance for SoftBody or as a finished
 * mesh. The constructor works out the inverse, scale and bounds once, since Distance is called for
 * very many points.
 */
using System.Numerics;

namespace Corvane.Engine.Shapes;

/// <summary>A form put somewhere in a model, moving with one joint.</summary>
public sealed class Piece
{
    private readonly Matrix4x4 _place;
    private readonly Matrix4x4 _inverse;
    private readonly float _scale;

    public Piece(Form form, Matrix4x4 place, int joint, Dye dye, bool cuts = false)
    {
        Form = form;
        Joint = joint;
        Dye = dye;
        Cuts = cuts;
        _place = place;
        // The place needs an inverse: distances and normals both go through it.
        Matrix4x4.Invert(place, out _inverse);
        // The mean scale of the three axes: (2, 2, 2) and (1, 1, 8) both give 2. Distances are
        // therefore only approximate under uneven scaling.
        _scale = MathF.Cbrt(MathF.Abs(place.GetDeterminant()));
        Bounds = form.Bounds.Transformed(place);
    }

    public Form Form { get; }
    public int Joint { get; }
    public Dye Dye { get; }
    public bool Cuts { get; }

    /// <summary>It is meant to hang in the air.</summary>
    public bool IsLoose { get; init; }
    public Bounds Bounds { get; }

    public float Distance(Vector3 point) => Form.Distance(Vector3.Transform(point, _inverse)) * _scale;

    public Surface Build()
    {
        var local = new Surface();
        Form.Build(local);
        var normalPlace = Matrix4x4.Transpose(_inverse);
        var result = new Surface();
        for (var i = 0; i < local.Count; i++)
            result.Point(
                Vector3.Transform(local.Points[i], _place),
                Vector3.Normalize(Vector3.TransformNormal(local.Normals[i], normalPlace))
            );
        // Points were added in the same order, so the indices still hold. Going through Triangle
        // again winds them rightly when the place mirrors.
        for (var i = 0; i < local.Triangles.Count; i += 3)
            result.Triangle(local.Triangles[i], local.Triangles[i + 1], local.Triangles[i + 2]);
        return result;
    }
}

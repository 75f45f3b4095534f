using System.Numerics;

namespace Corvane.Engine;

public enum Shape
{
    Box,
    Sphere,
    Capsule,
    Mesh,
    Outline,
}

/// <summary>A shape that moves with its object and can be found, hit or entered.</summary>
public class Collider : SceneComponent
{
    private Solid? _solid;

    [Set]
    public Shape Shape
    {
        get;
        set => Reshape(ref field, value);
    }

    [Set]
    public Vector3 Centre
    {
        get;
        set => Reshape(ref field, value);
    }

    [Set]
    public Vector3 Size
    {
        get;
        set => Reshape(ref field, value);
    } = Vector3.One;

    [Set]
    public float Radius
    {
        get;
        set => Reshape(ref field, value);
    } = 0.5f;

    /// <summary>From end to end: of a capsule, or of the block over an outline.</summary>
    [Set]
    public float Height
    {
        get;
        set => Reshape(ref field, value);
    } = 2;

    /// <summary>The corners of an upright block: x and z of each. It may have hollows.</summary>
    [Set]
    public List<Vector2> Outline
    {
        get;
        set => Reshape(ref field, value);
    } = [];

    internal virtual LayerMask Watched => 0;

    /// <summary>The point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        var solid = _solid ??= new Solid(this);
        solid.Follow();
        return solid.ClosestPoint(point);
    }

    protected override void OnEnable()
    {
        _solid ??= new Solid(this);
        Physics.Add(_solid);
    }

    protected override void OnDisable() => Physics.Remove(_solid!);

    /// <summary>Its model has another form than before.</summary>
    internal void Reshape() => _solid?.Reshape();

    private void Reshape<T>(ref T member, T value)
    {
        member = value;
        Reshape();
    }
}

/// <summary>Stops nobody, and tells who of the watched layers enters, stays and leaves.</summary>
public sealed class Trigger : Collider
{
    [Set]
    public LayerMask Watches { get; set; }

    internal override LayerMask Watched => Watches;
}

/// <summary>What a collider of the shape <see cref="Shape.Mesh"/> wraps itself around.</summary>
internal interface IHull
{
    /// <summary>Points in the space of its object; inner ones do no harm.</summary>
    ReadOnlySpan<Vector3> HullPoints { get; }
}

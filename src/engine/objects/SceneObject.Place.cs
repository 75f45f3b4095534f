/*
 * Holds an object's place relative to its parent and works out its place in the world from that.
 * The local setters store their value and call MarkMoved, which marks the cached matrix old here
 * and below; the next read of World rebuilds it on top of the parent's. The world-space setters
 * convert their value and go through the local ones. Rotation and Scale walk up the parents at
 * each read and leave the cache alone.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>Where it is. Angles are degrees; turns apply z, then x, then y.</summary>
public sealed partial class SceneObject
{
    private Vector3 _localPosition;
    private Vector3 _localScale = Vector3.One;
    private Quaternion _localRotation = Quaternion.Identity;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private bool _isWorldOld = true;

    /// <summary>Rises whenever it may have moved since somebody last looked at its place.</summary>
    public int Moves { get; private set; }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (_localPosition == value || IsDestroyed)
                return;
            _localPosition = value;
            Rect?.PlaceWasSet();
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value || IsDestroyed)
                return;
            _localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale == value || IsDestroyed)
                return;
            _localScale = value;
            MarkMoved();
        }
    }

    public Vector3 LocalTurn
    {
        get => Angles.Of(LocalRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 Position
    {
        get => World.Translation;
        // Below an unturned parent at (10, 0, 0) with scale 2, a world x of 14 becomes a local 2.
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? _localRotation : Parent.Rotation * _localRotation;
        // Takes the parent's turn off again: 120 degrees about y below a parent at 90 leaves 30.
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 Turn
    {
        get => Angles.Of(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>With all above multiplied in.</summary>
    public Vector3 Scale => Parent is null ? _localScale : Parent.Scale * _localScale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>From its own space to the world's.</summary>
    public ref readonly Matrix4x4 World
    {
        get
        {
            if (_isWorldOld)
            {
                // Points are row vectors, so the left factor acts first: unturned, with scale 2
                // and position (5, 0, 0), x = 1 goes to 7 before the parent's matrix applies.
                _world = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
                _world.Translation = _localPosition;
                if (Parent is not null)
                    _world *= Parent.World;
                _isWorldOld = false;
            }
            return ref _world;
        }
    }

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);

    /// <summary>
    /// A scale of zero here or above leaves no inverse; then the plain offset from Position comes
    /// back.
    /// </summary>
    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(World, out var inverse) ? Vector3.Transform(point, inverse) : point - Position;

    public void LookAt(Vector3 point)
    {
        if (Angles.Towards(point - Position) is { } rotation)
            Rotation = rotation;
    }

    /// <summary>
    /// Two writes with no read of World between them raise Moves by only 1. Stopping at an old
    /// object works because rebuilding a child also rebuilds those above it.
    /// </summary>
    internal void MarkMoved()
    {
        if (_isWorldOld)
            return; // and so are all below
        _isWorldOld = true;
        Moves++;
        for (var i = 0; i < _children.Count; i++)
            _children[i].MarkMoved();
    }

    /// <summary>For the layout, which moves elements without being told about it.</summary>
    internal void PlaceByLayout(Vector3 position)
    {
        if (_localPosition == position)
            return;
        _localPosition = position;
        MarkMoved();
    }
}

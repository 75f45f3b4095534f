using System.Numerics;
using Corvane.Engine.Models;
using Corvane.Engine.Rendering;

namespace Corvane.Engine;

/// <summary>A skin of gold, stone or the like over a whole model.</summary>
/// <param name="Colourful">0 takes its own colours away.</param>
public sealed record Material(Colour Colour, float Gloss = 0, float Colourful = 1);

/// <summary>A creature or thing from its file, in the colours of its kind.</summary>
public sealed class Model : SceneComponent, IHull, IPrepared
{
    private readonly record struct Form(ModelShape Shape, Pose Pose, Matrix4x4[] Joints);

    private Form? _form;
    private bool _isLooked; // for its file
    private int _placedVersion = -1;
    private Vector3[]? _hull;

    [Set(IsPath = true)]
    public string Path
    {
        get;
        set => Reform(ref field, value);
    } = "";

    /// <summary>The file's optional parts that are drawn, with blanks between.</summary>
    [Set]
    public string Parts
    {
        get;
        set => Reform(ref field, value);
    } = "";

    [Set]
    public Colour Skin { get; set; } = Colour.White;

    [Set]
    public Colour Accent { get; set; } = Colour.White;

    [Set]
    public Colour Mark { get; set; } = Colour.White;

    /// <summary>In units of the field. 0: as the file says.</summary>
    [Set]
    public float Height
    {
        get;
        set
        {
            (field, _hull) = (value, null);
            ReshapeCollider();
        }
    }

    /// <summary>Over all its colours. With less alpha it dissolves.</summary>
    [Set]
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>How much of it has the flash's colour.</summary>
    [Set]
    public float Flash { get; set; }

    [Set]
    public Colour FlashColour { get; set; } = new(1, .96f, .9f);

    [Set]
    public bool HasOutline { get; set; } = true;

    /// <summary>Scenery that hides the camera's subject gets a hole.</summary>
    [Set]
    public bool IsScenery { get; set; } = true;

    [Set]
    public Material? Material { get; set; }

    /// <summary>What hides it from less than so many units before it does not hide it. For who is no scenery.</summary>
    [Set]
    public float Prominence { get; set; }

    /// <summary>On a picture, or nearly. Without any camera all count as seen.</summary>
    public bool IsSeen => SeenIn >= Time.Frame - 1 || Field.Cameras.Count == 0;
    internal int SeenIn { get; set; } = -1;

    internal ModelShape? Shape => Find()?.Shape;

    /// <summary>None until there is a model.</summary>
    public Pose? Pose
    {
        get => field ?? Find()?.Pose;
        internal set;
    }

    /// <summary>The path of the animation that its file names.</summary>
    public string Controller => Find()?.Shape.Controller ?? "";

    /// <summary>How much larger than in its file, beside the size of its object.</summary>
    internal float Growth => Height > 0 && Shape is { } shape ? Height / shape.Height : 1;

    /// <summary>How far the hole is open through which the camera's subject is seen.</summary>
    internal float Opened { get; private set; }

    /// <summary>With what it stands on: alone it would hang in the air.</summary>
    internal void Open(in FreeSight sight)
    {
        if (Object.Get<AtAnchor>()?.Holder is { IsScenery: true } holder)
        {
            Opened = holder.Opened;
            return;
        }
        if (Shape is not { } shape)
            return;
        var (centre, radius) = Sphere;
        var half = shape.Bounds.Size * (radius / MathF.Max(shape.Bounds.Size.Length(), 1e-5f));
        Opened = sight.Open(Opened, centre, half, Vector2.Normalize(new Vector2(Object.World.M11, Object.World.M13)));
    }

    internal (Vector3 Centre, float Radius) Sphere
    {
        get
        {
            if (Find() is not { } form)
                return (Object.Position, 0);
            var (bounds, growth) = (form.Shape.Bounds, Growth);
            ref readonly var world = ref Object.World;
            var size = MathF.Max(
                new Vector3(world.M11, world.M12, world.M13).Length(),
                new Vector3(world.M21, world.M22, world.M23).Length()
            );
            return (Vector3.Transform((bounds.Low + bounds.High) / 2 * growth, world), bounds.Size.Length() / 2 * growth * size);
        }
    }

    /// <summary>How far its snout is from its feet, in units of the field. What is higher than the limit counts for nothing.</summary>
    public float GetLengthAhead(float below)
    {
        var length = 0f;
        foreach (var point in ((IHull)this).HullPoints)
            if (point.Y < below)
                length = MathF.Max(length, point.Z);
        return length;
    }

    ReadOnlySpan<Vector3> IHull.HullPoints => Shape is { } shape ? _hull ??= [.. shape.Hull.Select(point => point * Growth)] : [];

    void IPrepared.Prepare()
    {
        if (Assets.FindFile(Path, ".model.xml") is not null) // or it is told when it is needed
            MakeReady(Path, Parts);
    }

    private static void MakeReady(string path, string parts)
    {
        if (Assets.Load<ModelFile>(path)?.TryWith(parts) is { } shape && Loop.Display is not null)
            _ = shape.Mesh;
    }

    /// <summary>Where the anchor is in the world, with its turn and size. None: where the model is.</summary>
    public Matrix4x4 AnchorPlace(string anchor)
    {
        if (Find() is not { } form)
            return Object.World;
        if (!form.Shape.Anchors.TryGetValue(anchor, out var place))
            return Object.World;
        return place.Place * Joints[place.Joint] * Matrix4x4.CreateScale(Growth) * Object.World;
    }

    /// <summary>From how its points were drawn to how the pose has them.</summary>
    internal Matrix4x4[] Joints
    {
        get
        {
            if (Find() is not { } form)
                return [];
            if (_placedVersion != form.Pose.Version)
            {
                _placedVersion = form.Pose.Version;
                form.Shape.Skeleton.Place(form.Pose.Joints, form.Pose.Growths, form.Joints);
            }
            return form.Joints;
        }
    }

    protected override void OnEnable() => Field.Models.Add(this);

    protected override void OnDisable() => Field.Models.Remove(this);

    private void Reform(ref string member, string value)
    {
        if (member == value)
            return;
        member = value;
        (_form, _isLooked, _hull, _placedVersion) = (null, false, null, -1);
        ReshapeCollider();
    }

    private void ReshapeCollider()
    {
        if (Object is { IsTemplate: false })
            Object.Get<Collider>()?.Reshape();
    }

    private Form? Find()
    {
        if (_isLooked)
            return _form;
        _isLooked = true;
        if (Path != "" && Assets.Load<ModelFile>(Path)?.TryWith(Parts) is { } shape)
            _form = new Form(shape, new Pose(shape.Skeleton.Names), new Matrix4x4[shape.Skeleton.Joints.Count]);
        return _form;
    }
}

/*
 * Builds a ModelShape from the elements of a model file and the parts asked for. Read takes the
 * root's settings, then passes its children in order to ReadElement, which calls itself again
 * through ReadPart for what a worn part contains. Everything gathers in one _model, so order in
 * the file counts: a joint comes before whatever names it, an anchor before the part on it, and a
 * soft body before the shapes that stick to it. A reader serves a single Read, since the model and
 * the name sets stay in its fields.
 */
using System.Numerics;
using Corvane.Engine.Shapes;

namespace Corvane.Engine.Models;

internal sealed class ModelReader(string[] parts)
{
    private readonly ModelShape _model = new();
    private readonly HashSet<string> _wanted = [.. parts];
    /// <summary>
    /// Kept apart from _wanted while a file is read, so that several Part elements of the same name
    /// in it are all taken.
    /// </summary>
    private readonly HashSet<string> _found = [];

    public ModelShape Read(Node root, Func<Node?> shared)
    {
        _model.Name = root.File;
        _model.Height = root.Number("height", 1);
        _model.Controller = root.Text("controller", "");
        _model.HasShadow = root.Flag("hasShadow", true);
        _model.IsGround = root.Flag("isGround", false);
        root.Finish();
        foreach (var child in root.Children)
            ReadElement(child, Setting.Model);

        // a model's own part hides a shared one of the same name
        _wanted.ExceptWith(_found);
        // The shared file is fetched only if names are left. With 'Hat Wings' wanted and a Hat in
        // the model, just Wings is taken from it. Its parts can use the joints and anchors already
        // read.
        if (_wanted.Count > 0 && shared() is { } others)
            foreach (var part in others.Children)
                ReadPart(part);
        // Names still left were in neither file, and one of them is enough to refuse the whole
        // model.
        _wanted.ExceptWith(_found);
        return _wanted.Count == 0 ? _model : throw root.Error($"has no part '{string.Join(", ", _wanted)}'");
    }

    private void ReadElement(Node node, Setting setting)
    {
        switch (node.Kind)
        {
            case "Joint":
                ReadJoint(node);
                break;
            case "Anchor":
                ReadAnchor(node);
                break;
            case "Part":
                ReadPart(node);
                break;
            case "Soft":
                ReadSoft(node, setting);
                break;
            case "Paint":
                ReadPaint(node, setting);
                break;
            default:
                // A misspelt kind also lands here and fails in FormReader.
                _model.Pieces.AddRange(ReadPieces(node, setting));
                break;
        }
    }

    private void ReadJoint(Node node)
    {
        var name = node.Text("name");
        // Without a parent the joint hangs on joint 0.
        var parent = node.Find("parent") is { } parentName ? FindJoint(node, parentName) : 0;
        var (at, turn) = (node.Vector("at"), node.Vector("turn", Vector3.Zero));
        _model.Skeleton.Add(new Joint(name, parent, at, Angles.ToRotation(turn)));
        // A reflection in the plane x = 0: x changes its sign, and so do the turns around y and z.
        // 'HandL' under 'ArmL' gives 'HandR' under 'ArmR', which must exist already; under 'Body'
        // both sides share that parent.
        if (node.Flag("mirror"))
            _model.Skeleton.Add(
                new Joint(
                    OtherSide(name),
                    FindJoint(node, OtherSide(_model.Skeleton.Joints[parent].Name)),
                    at with
                    {
                        X = -at.X,
                    },
                    Angles.ToRotation(new Vector3(turn.X, -turn.Y, -turn.Z))
                )
            );
        node.Finish();
    }

    private void ReadAnchor(Node node)
    {
        // Size and turn come before the move, so they leave the anchor's point where it is. The
        // place is in the model's drawn coordinates, not relative to the joint, because
        // Model.AnchorPlace applies the joint's matrix after it.
        var place =
            Matrix4x4.CreateScale(node.Number("size", 1))
            * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(node.Vector("turn", Vector3.Zero)))
            * Matrix4x4.CreateTranslation(node.Vector("at"));
        _model.Anchors[node.Text("name")] = new Anchor(FindJoint(node, node.Text("joint")), place);
        node.Finish();
    }

    private void ReadPart(Node node)
    {
        var part = node.Text("name");
        // Skipped without a look inside, so a mistake in a part shows only when something wears
        // it.
        if (!_wanted.Contains(part))
            return;
        _found.Add(part);
        // Starts afresh, so a part inside another does not take over the outer one's anchor.
        var setting = Setting.Model;
        if (node.Find("on") is { } name)
        {
            var anchor = _model.Anchors.GetValueOrDefault(name) ?? throw node.Error($"finds no anchor '{name}'");
            setting = setting with { Place = anchor.Place, Joint = anchor.Joint };
        }
        node.Finish();
        foreach (var child in node.Children)
            ReadElement(child, setting);
    }

    private void ReadSoft(Node node, Setting setting)
    {
        setting = setting with { Dye = Dye(node, node.Text("colour")) };
        var blend = node.Number("blend", .1f);
        var triangles = node.Whole("triangles", 400);
        node.Finish();
        // The body joins the skins only after its children are read, so a child that sticks
        // settles on an earlier body, not on this one.
        var body = new SoftBody([.. node.Children.SelectMany(n => ReadPieces(n, setting))], blend);
        // All is true for an empty list too, so a body without children is refused like one that
        // only cuts.
        if (triangles <= 0 || body.Pieces.All(piece => piece.Cuts))
            throw node.Error("needs a shape and some triangles");
        // At low quality 400 triangles become 266.
        _model.Skins.Add(new Skin(body, Graphics.Quality == Quality.Low ? triangles * 2 / 3 : triangles));
    }

    private void ReadPaint(Node node, Setting setting)
    {
        var dye = Dye(node, node.Text("colour"));
        if (dye.Tint is not (Tint.Accent or Tint.Mark))
            throw node.Error("paints in 'accent' or 'mark'");
        node.Finish();
        setting = setting with { Dye = dye };
        // These are never drawn themselves: ModelMesh measures how deep each skin point lies in
        // them. The tint is that of the Paint element, even if a child names its own colour.
        _model.Paints.AddRange(node.Children.SelectMany(n => ReadPieces(n, setting)).Select(p => new Paint(p, dye.Tint)));
    }

    /// <summary>One shape, or several: mirrored to the other side, or repeated in a row or circle.</summary>
    private List<Piece> ReadPieces(Node node, Setting setting)
    {
        var joint = node.Find("joint") is { } name ? FindJoint(node, name) : setting.Joint;
        var dye = node.Find("colour") is { } text ? Dye(node, text) : setting.Dye;
        var cuts = node.Flag("cut");
        var (mirror, isLoose) = (node.Flag("mirror"), node.Flag("loose"));
        // Eyes stick unless told otherwise, and any value but 'true' turns it off.
        var sticks = node.Find("stick") is { } choice ? choice == "true" : node.Kind == "Eye";
        var count = node.Whole("count", 1);
        var (step, spin, grow) = (node.Vector("step", Vector3.Zero), node.Vector("spin", Vector3.Zero), node.Number("grow", 1));
        var (forms, at) = FormReader.Read(node, dye);
        node.Finish();

        var pieces = new List<Piece>();
        for (var i = 0; i < count; i++)
        {
            // Copy 0 stays as written. Growth is around the shape's point, but the spin is around
            // the origin, which is what makes a circle. With grow .5 and a step of .1 upwards,
            // copy 2 has a quarter of the size and stands .2 higher.
            var repeat =
                Matrix4x4.CreateScale(MathF.Pow(grow, i), at)
                * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(spin * i))
                * Matrix4x4.CreateTranslation(step * i);
            foreach (var (form, place, own) in forms)
            {
                // Settling is measured at the written point, not at each copy, so the layers of an
                // eye and all repeats move together as one rigid group.
                var placed = place * repeat * (sticks ? Settling(at) : Matrix4x4.Identity);
                pieces.Add(new Piece(form, placed * setting.Place, joint, own, cuts) { IsLoose = isLoose });
                // Flipped after settling but before the setting's place, so the mirror plane is
                // that of the anchor the part sits on. A joint whose name does not end in L holds
                // both sides.
                if (mirror)
                    pieces.Add(
                        new Piece(
                            form,
                            placed * Matrix4x4.CreateScale(-1, 1, 1) * setting.Place,
                            FindJoint(node, OtherSide(_model.Skeleton.Joints[joint].Name)),
                            own,
                            cuts
                        )
                        {
                            IsLoose = isLoose,
                        }
                    );
            }
        }
        return pieces;
    }

    /// <summary>From a rough place onto the soft surface nearest to it, facing away from that surface.</summary>
    private Matrix4x4 Settling(Vector3 at)
    {
        // The absolute distance lets a point inside a body count as near its surface. With no soft
        // body read yet, the shape stays where it is.
        if (_model.Skins.MinBy(skin => MathF.Abs(skin.Body.Distance(at))) is not { } nearest)
            return Matrix4x4.Identity;
        const float Step = .02f;
        var point = at;
        // Each step goes back along the normal by the signed distance, inwards from outside and
        // outwards from inside. Several are taken because blended shapes need not give an exact
        // distance at once.
        for (var i = 0; i < 5; i++)
            point -= nearest.Body.Normal(point, Step) * nearest.Body.Distance(point);
        var facing = nearest.Body.Normal(point, Step);
        // Carries the point to the origin, tilts and then turns z onto the normal, and moves it to
        // the surface. A normal of (1, 0, 0) gives no tilt and a quarter turn around y.
        return Matrix4x4.CreateTranslation(-at)
            * Matrix4x4.CreateRotationX(-MathF.Asin(facing.Y))
            * Matrix4x4.CreateRotationY(MathF.Atan2(facing.X, facing.Z))
            * Matrix4x4.CreateTranslation(point);
    }

    private int FindJoint(Node node, string name) =>
        _model.Skeleton.Find(name) is >= 0 and var index ? index : throw node.Error($"finds no joint '{name}'");

    private static Dye Dye(Node node, string text)
    {
        try
        {
            return Shapes.Dye.Parse(text);
        }
        catch (FormatException error)
        {
            throw node.Error(error.Message);
        }
    }

    /// <summary>
    /// Works from left to right only: 'ArmL' gives 'ArmR', while 'ArmR' and 'Body' stay as they
    /// are.
    /// </summary>
    private static string OtherSide(string name) => name.EndsWith('L') ? name[..^1] + 'R' : name;

    /// <summary>What shapes take over from the element around them.</summary>
    private readonly record struct Setting(Matrix4x4 Place, int Joint, Dye Dye)
    {
        public static readonly Setting Model = new(Matrix4x4.Identity, 0, new Dye(Vector3.One, Tint.Skin));
    }
}

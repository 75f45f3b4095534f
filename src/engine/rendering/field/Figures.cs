/*
 * Collects the models of one picture and draws those of the same shape together. Begin empties the
 * lists, Add gives each model a row of numbers and puts the row's index into the herd of its
 * shape, and Finish sends rows and indices. Draw can then run several times for the same picture,
 * as shadows, bodies and rims need it. Rows are valid until the next Begin.
 */
using System.Numerics;
using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>
/// All models of one picture. Those with the same mesh are one draw; joints, colours and skins of all travel in one
/// picture of numbers, a row for each.
/// </summary>
internal sealed class Figures : IDisposable
{
    /// <summary>
    /// Three vectors for each joint; the five for colours and states follow behind them.
    /// </summary>
    private const int Looks = Skeleton.MaxJoints * 3; // as in figure.vert
    private const int Width = Looks + 5;
    private const int KeptFrames = 3600; // scenes come and go, and each brings its own

    private readonly Dictionary<ModelShape, Herd> _herds = [];
    /// <summary>
    /// Herds that have at least one row in this picture.
    /// </summary>
    private readonly List<Herd> _drawn = [];
    /// <summary>
    /// Grows but never shrinks, and is overwritten from the first row on for each picture.
    /// </summary>
    private Vector4[] _numbers = [];
    private GpuTexture? _table;
    private int _rows;
    private int _lastSweep;

    /// <summary>Meshes of one kind, and which rows wear them now.</summary>
    private sealed class Herd(ModelShape shape)
    {
        /// <summary>
        /// The one float for each copy is the index of its row in the table.
        /// </summary>
        public readonly BodyMesh Body = new(shape, new Part(1, PartKind.Float));
        public readonly bool HasShadow = shape.HasShadow;
        public readonly List<float> Outlined = [];
        public readonly List<float> Plain = [];
        public int LastSeen;
    }

    /// <summary>Whether something could not be shown because its mesh was still being built.</summary>
    public bool IsWaiting { get; private set; }

    public void Begin()
    {
        // Herds outside this list have empty lists already.
        foreach (var herd in _drawn)
        {
            herd.Outlined.Clear();
            herd.Plain.Clear();
        }
        _drawn.Clear();
        (_rows, IsWaiting) = (0, false);
        if (Time.Frame - _lastSweep >= KeptFrames)
            Sweep();
    }

    /// <summary>
    /// Frees meshes not seen since the sweep before, so one that is out of use lasts between one
    /// and about two intervals. Begin calls it after emptying _drawn, and no herd about to be drawn
    /// can vanish.
    /// </summary>
    private void Sweep()
    {
        foreach (var (shape, herd) in _herds)
            if (herd.LastSeen <= _lastSweep)
            {
                herd.Body.Dispose();
                // A Dictionary allows Remove while it is being walked through.
                _herds.Remove(shape);
            }
        _lastSweep = Time.Frame;
    }

    public void Add(Model model, ModelShape shape, Vector3 origin)
    {
        if (!_herds.TryGetValue(shape, out var herd))
            _herds[shape] = herd = new Herd(shape);
        // Set before the mesh is checked, so a herd still being built is not swept away.
        herd.LastSeen = Time.Frame;
        // The model is left out of this picture and takes no row.
        if (herd.Body.Mesh is null)
        {
            IsWaiting = true;
            return;
        }
        // The first row of a herd puts it on the list, and later ones must not do so again.
        if (herd.Outlined.Count + herd.Plain.Count == 0)
            _drawn.Add(herd);
        (model.HasOutline ? herd.Outlined : herd.Plain).Add(_rows);
        Write(model, origin, _rows++);
    }

    private void Write(Model model, Vector3 origin, int row)
    {
        // Room for 32 rows at first, then twice as many each time: the 33rd model makes it 64.
        // Rows already written are kept.
        if ((row + 1) * Width > _numbers.Length)
            Array.Resize(ref _numbers, Math.Max(32 * Width, _numbers.Length * 2));
        var line = _numbers.AsSpan(row * Width, Width);
        var place = model.Object.World;
        place.Translation -= origin;
        // The scale comes first, so a model grows around its own origin and does not move.
        place = Matrix4x4.CreateScale(model.Growth) * place;
        var joints = model.Joints;
        // More than MaxJoints would run into the colours behind. Places of joints that a model
        // lacks keep old numbers.
        for (var i = 0; i < joints.Length; i++)
        {
            var joint = joints[i] * place;
            // Each vector is a column of the matrix and yields one coordinate. The fourth column
            // is left out, being 0, 0, 0, 1 for such a transform.
            line[i * 3] = new Vector4(joint.M11, joint.M21, joint.M31, joint.M41);
            line[i * 3 + 1] = new Vector4(joint.M12, joint.M22, joint.M32, joint.M42);
            line[i * 3 + 2] = new Vector4(joint.M13, joint.M23, joint.M33, joint.M43);
        }
        var (cover, gloss, colourful) = model.Material is { } material
            ? (material.Colour, material.Gloss, material.Colourful)
            : (Colour.White, 0, 1);
        line[Looks] = new Vector4(model.Skin.Rgb, model.Flash);
        line[Looks + 1] = new Vector4(model.Accent.Rgb, model.Tint.A);
        // One number for two things: scenery gives its opening, anything else its prominence with
        // a minus.
        line[Looks + 2] = new Vector4(model.Mark.Rgb, model.IsScenery ? model.Opened : -model.Prominence);
        line[Looks + 3] = new Vector4(model.FlashColour.Rgb, gloss);
        line[Looks + 4] = new Vector4(model.Tint.Rgb * cover.Rgb, colourful);
    }

    /// <summary>Sends all to the graphics card.</summary>
    public void Finish()
    {
        if (_rows == 0)
            return;
        // The texture is as high as the array has room for, so it is replaced just when the array
        // has grown.
        if (_table is null || _table.Height < _rows)
        {
            _table?.Dispose();
            _table = GpuTexture.Load(Width, _numbers.Length / Width);
        }
        _table.UpdateRows(_numbers, _rows);
        foreach (var herd in _drawn)
        {
            // those with an outline come first, so that they can be drawn alone
            var outlined = herd.Outlined.Count;
            // The plain ones are added for the sending and taken off again, so that the count
            // still tells how many have an outline. With 3 outlined and 2 plain, 5 are sent and
            // the rims draw the first 3.
            herd.Outlined.AddRange(herd.Plain);
            herd.Body.Mesh!.SetCopies(herd.Outlined);
            herd.Outlined.RemoveRange(outlined, herd.Plain.Count);
        }
    }

    /// <param name="most">Of each kind.</param>
    public void Draw(ShaderProgram program, int most, string variant)
    {
        // The table may not exist yet when no model was ever added.
        if (_rows == 0)
            return;
        program.Set("figures", _table!.Id, Slots.Figures);
        foreach (var herd in _drawn)
            if (variant != "DEPTH" || herd.HasShadow)
                herd.Body.Mesh!.Draw(variant == "OUTLINE" ? Math.Min(most, herd.Outlined.Count) : most);
    }

    public void Dispose()
    {
        foreach (var herd in _herds.Values)
            herd.Body.Dispose();
        _table?.Dispose();
    }
}

/// <summary>Places for textures; those below belong to the library.</summary>
internal static class Slots
{
    /// <summary>
    /// Show borrows this place for its picture, as no figures are drawn then.
    /// </summary>
    public const int Figures = 8;
    public const int Shadows = 9;
    public const int GroundMap = 10;
    public const int Fields = 11;
    public const int Marks = 12;
    public const int PathMap = 13;
    public const int CliffMap = 14;
    public const int GlowMap = 15;
}

using System.Numerics;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Draws the interface. It first writes down all steps: so new letters and sprites are made together, and the graphics
/// card gets all corners at once.
/// </summary>
internal sealed class InterfaceBatch : IInterfaceBatch, IDisposable
{
    private const float LargestInField = 576;
    private const float NearestInField = 3;

    /// <summary>So far beside its sheet the shader finds a picture without its colours.</summary>
    private const float Grey = 2;

    /// <summary>Draws the quads up to the end, or goes on in the picture of a group: the one of that depth, 0 is the window.</summary>
    private readonly record struct Step(int End, uint Texture, ClipArea? Clip, int Group = -1, bool IsNew = false);

    private readonly ShaderProgram _plain = new("interface", "interface");
    private readonly ShaderProgram _clipped = new("interface", "interface", "CLIPPED");
    private readonly QuadBuffer _quads = new();
    private readonly Atlas _atlas = new();
    private readonly PictureMaker _pictures;
    private readonly List<GpuTarget> _groups = [];
    private readonly List<Step> _steps = [];
    private readonly Stack<(float Alpha, int Start)> _fades = [];

    private Matrix4x4 _view;
    private bool _isInField;
    private uint _texture;
    private ClipArea? _clip;
    private float _fade = 1;

    /// <summary>How many corners went to the graphics card before those that wait now.</summary>
    private int _sent;

    /// <summary>Some large sprite is not ready yet.</summary>
    public bool IsWaiting => _pictures.IsWaiting;

    public InterfaceBatch()
    {
        _pictures = new PictureMaker(_atlas);
        _atlas.Emptying += Play;
    }

    public void Begin(in Matrix4x4 view, bool isInField)
    {
        (_view, _isInField, _texture, _clip, _sent) = (view, isInField, 0, null, 0);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DisableDepthMask();
        if (isInField)
            Rlgl.EnableDepthTest();
        else
            Rlgl.DisableDepthTest();
    }

    public void End()
    {
        Play();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableShader();
    }

    // ---- sprites and pictures

    public void Draw(Sprite? sprite, Vector2 stretch, ReadOnlySpan<Corner> corners, Colour tint, bool isGrey = false)
    {
        var picture = sprite is null ? _pictures.White : _pictures.Sprite(sprite, SizeOf(sprite, stretch, corners[0].Place));
        if (picture.Page is null)
            return;
        Use(picture.Page);
        var (area, colour) = (picture.Area, QuadCorner.Pack(Faded(tint)));
        var (start, size) = (new Vector2(area.X + (isGrey ? Grey : 0), area.Y), new Vector2(area.Z - area.X, area.W - area.Y));
        for (var i = 0; i < corners.Length; i += 4)
        {
            var quad = AddQuad();
            for (var j = 0; j < 4; j++)
                quad[j] = new QuadCorner(corners[i + j].Place, start + corners[i + j].Uv * size, colour);
        }
    }

    public void DrawPicture(string picture, ReadOnlySpan<Corner> corners, Colour tint)
    {
        var size = new Vector2(Vector3.Distance(corners[0].Place, corners[1].Place), Vector3.Distance(corners[1].Place, corners[2].Place));
        var texture = CameraPictures.Show(picture, size * Sharpness(corners[0].Place));
        if (texture == 0)
            return;
        Use(texture);
        var colour = QuadCorner.Pack(Faded(tint));
        var quad = AddQuad();
        for (var j = 0; j < 4; j++) // films begin with their lowest row
            quad[j] = new QuadCorner(corners[j].Place, corners[j].Uv with { Y = 1 - corners[j].Uv.Y }, colour);
    }

    private Vector2 SizeOf(Sprite sprite, Vector2 stretch, Vector3 place)
    {
        var size = sprite.Size * stretch * new Vector2(Sharpness(place, stretch.X), Sharpness(place, stretch.Y));
        // the camera may run through a sign
        return _isInField ? size * MathF.Min(1, LargestInField * Detail / MathF.Max(size.X, size.Y)) : size;
    }

    /// <summary>Pixels for each unit there. In the field in steps: what grows, or comes nearer, is not drawn anew in each frame.</summary>
    private float Sharpness(Vector3 place, float scale = 1)
    {
        if (!_isInField)
            return Interface.Sharpness;
        if (scale <= 0)
            return 0;
        var depth = Vector4.Transform(new Vector4(place, 1), _view).W;
        var reach = new Vector3(_view.M12, _view.M22, _view.M32).Length() / MathF.Max(depth, NearestInField);
        return Steps.Above(scale * reach * Interface.Size.Y * Interface.Sharpness * Detail / 2) / scale;
    }

    /// <summary>Of the field's picture, which may have fewer pixels than the window.</summary>
    private static float Detail => Graphics.Detail(Interface.Size * Interface.Sharpness);

    public void DrawText(Label label, Colour tint)
    {
        ref readonly var world = ref label.Object.World;
        var scale = new Vector3(world.M21, world.M22, world.M23).Length();
        var density = _isInField ? scale * Sharpness(world.Translation, scale) : Steps.Of(scale) * Interface.Sharpness;
        // letters that stand still and upright are drawn pixel by pixel
        var isSharp =
            !_isInField && world.M12 == 0 && world.M11 == world.M22 && MathF.Abs(world.M11 * Interface.Sharpness - density) < 0.001f;
        var quads = label.Quads ??= new TextQuads();
        quads.Renew(label, Faded(tint), density, isSharp, _pictures);

        var place = world.Translation;
        if (isSharp)
        {
            place.X = MathF.Round(place.X * Interface.Sharpness) / Interface.Sharpness;
            place.Y = MathF.Round(place.Y * Interface.Sharpness) / Interface.Sharpness;
        }
        var from = 0;
        foreach (var run in quads.Runs)
        {
            Use(run.Page);
            while (from < run.End)
            {
                var corners = quads.Corners[from..Math.Min(run.End, from + Room)];
                var target = _quads.Add(corners.Length);
                for (var i = 0; i < corners.Length; i++)
                    target[i] = corners[i] with { Place = corners[i].Place + place };
                from += corners.Length;
            }
        }
    }

    private void Use(AtlasPage page)
    {
        page.LastUsed = Time.Frame;
        Use(page.Sheet.Texture);
    }

    private void Use(uint texture)
    {
        if (texture == _texture)
            return;
        EndStep();
        _texture = texture;
    }

    private Span<QuadCorner> AddQuad()
    {
        _ = Room;
        return _quads.Add(4);
    }

    /// <summary>For how many corners there is room; never for none.</summary>
    private int Room
    {
        get
        {
            if (_quads.Room == 0)
                Play();
            return _quads.Room;
        }
    }

    // ---- clips and groups

    public void Clip(in ClipArea? area)
    {
        if (_isInField || _clip == area)
            return;
        EndStep();
        _clip = area;
    }

    public void BeginGroup(float alpha)
    {
        if (_isInField)
        {
            _fades.Push((_fade, 0));
            _fade *= alpha;
            return;
        }
        EndStep();
        _fades.Push((alpha, _sent + _quads.Count));
        var (width, height) = ((int)Window.Area.Width, (int)Window.Area.Height);
        if (_groups.Count < _fades.Count)
            _groups.Add(new GpuTarget(width, height));
        else if (_groups[_fades.Count - 1] is var old && (old.Width != width || old.Height != height))
        {
            old.Dispose();
            _groups[_fades.Count - 1] = new GpuTarget(width, height);
        }
        _steps.Add(new Step(_quads.Count, 0, null, _fades.Count, IsNew: true));
    }

    public void EndGroup()
    {
        var (alpha, start) = _fades.Pop();
        if (_isInField)
        {
            _fade = alpha;
            return;
        }
        EndStep();
        _steps.Add(new Step(_quads.Count, 0, null, _fades.Count));
        var area = DrawnSince(start);
        if (area.IsEmpty)
            return;

        var clip = _clip;
        _clip = null; // all in it was cut already
        Use(_groups[_fades.Count].Colour);
        var (size, colour) = (Interface.Size, QuadCorner.Pack(new Colour(1, 1, 1, alpha)));
        var quad = AddQuad();
        ReadOnlySpan<Vector2> corners = [area.Min, new(area.Right, area.Y), area.Min + area.Size, new(area.X, area.Top)];
        for (var i = 0; i < corners.Length; i++)
            quad[i] = new QuadCorner(new Vector3(corners[i], 0), corners[i] / size, colour);
        EndStep();
        _clip = clip;
    }

    /// <summary>A group is seldom as large as the window, and each of its pixels is drawn twice.</summary>
    private Rect DrawnSince(int start)
    {
        if (start < _sent)
            return Interface.Area; // nobody knows any more
        var (low, high) = (Interface.Size, Vector2.Zero);
        foreach (var corner in _quads.From(start - _sent))
        {
            // far outside of the window the picture would lose its sharpness
            var place = Vector2.Clamp(new Vector2(corner.Place.X, corner.Place.Y), Vector2.Zero, Interface.Size);
            (low, high) = (Vector2.MinNumber(low, place), Vector2.MaxNumber(high, place));
        }
        return Rect.Between(low, high);
    }

    /// <summary>There are no pictures of groups in the field: each part fades by itself.</summary>
    private Colour Faded(Colour tint) => tint.WithAlpha(tint.A * _fade);

    // ---- to the graphics card

    private void EndStep()
    {
        var last = _steps.Count > 0 ? _steps[^1].End : 0;
        if (_quads.Count > last)
            _steps.Add(new Step(_quads.Count, _texture, _clip));
    }

    private void Play()
    {
        EndStep();
        _pictures.Finish();
        if (_steps.Count == 0)
            return;
        _sent += _quads.Count;
        _quads.Send();
        ShaderProgram? used = null;
        var from = 0;
        foreach (var step in _steps)
        {
            if (step.Group >= 0)
            {
                Enter(step.Group, step.IsNew);
                _quads.Use(); // the library let go of all that it draws with
                used = null;
                continue;
            }
            var shader = step.Clip is null ? _plain : _clipped;
            if (shader != used)
            {
                shader.Use();
                shader.Set("view", _view);
                used = shader;
            }
            if (step.Clip is { } clip)
            {
                shader.Set("bounds", new Vector4(clip.Bounds.X, clip.Bounds.Y, clip.Bounds.Right, clip.Bounds.Top));
                shader.Set("rounded", new Vector4(clip.Rounded.Centre, clip.Rounded.Width / 2, clip.Rounded.Height / 2));
                shader.Set("radius", clip.Radius);
                shader.Set("fade", clip.Fade);
                shader.Set("sharpness", Interface.Sharpness);
            }
            shader.Set("picture", step.Texture, 0);
            QuadBuffer.Draw(from, step.End);
            from = step.End;
        }
        _steps.Clear();
        Rlgl.DisableVertexArray();
    }

    private void Enter(int group, bool isNew)
    {
        if (group == 0)
        {
            Rlgl.DisableFramebuffer();
            Rlgl.Viewport((int)Window.Area.X, (int)Window.Area.Y, (int)Window.Area.Width, (int)Window.Area.Height);
            return;
        }
        _groups[group - 1].Begin();
        if (!isNew)
            return;
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    public void Dispose()
    {
        _quads.Dispose();
        _atlas.Dispose();
        _plain.Dispose();
        _clipped.Dispose();
        foreach (var group in _groups)
            group.Dispose();
    }
}

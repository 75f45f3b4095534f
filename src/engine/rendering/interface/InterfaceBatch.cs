using System.Numerics;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>Draws the interface. Quads wait until the texture or the clip changes, which it seldom does.</summary>
internal sealed class InterfaceBatch : IInterfaceBatch, IDisposable
{
    private const float RimBase = 3, RimGrowth = 0.09f, ShadowBase = 1, ShadowGrowth = 0.05f;

    private readonly ShaderProgram _plain = new("interface", "interface"), _clipped = new("interface", "interface", "CLIPPED");
    private readonly QuadBuffer _quads = new();
    private readonly Atlas _atlas = new();
    private readonly PictureMaker _pictures;
    private readonly List<GpuTarget> _groups = [];
    private readonly Stack<float> _fades = [];

    private Matrix4x4 _view;
    private bool _isInField;
    private uint _texture;
    private ClipArea? _clip;

    public InterfaceBatch()
    {
        _pictures = new PictureMaker(_atlas);
        _atlas.Emptying += Flush;
    }

    public void Begin(in Matrix4x4 view, bool isInField)
    {
        (_view, _isInField, _texture, _clip) = (view, isInField, 0, null);
        _quads.Begin();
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
        Flush();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableShader();
    }

    // ---- sprites and pictures

    public void Draw(Sprite? sprite, Vector2 stretch, ReadOnlySpan<Corner> corners, Colour tint)
    {
        var picture = sprite is null ? _pictures.White : _pictures.Sprite(sprite, sprite.Size * stretch * Sharpness(corners[0].Place));
        if (picture.Page is null)
            return;
        Use(picture.Page);
        var (area, colour) = (picture.Area, Pack(tint));
        var (start, size) = (new Vector2(area.X, area.Y), new Vector2(area.Z - area.X, area.W - area.Y));
        for (var i = 0; i < corners.Length; i += 4)
        {
            var quad = Add();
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
        var colour = Pack(tint);
        var quad = Add();
        for (var j = 0; j < 4; j++) // films begin with their lowest row
            quad[j] = new QuadCorner(corners[j].Place, corners[j].Uv with { Y = 1 - corners[j].Uv.Y }, colour);
    }

    /// <summary>Pixels for each unit there.</summary>
    private float Sharpness(Vector3 place)
    {
        if (!_isInField)
            return Interface.Sharpness;
        var depth = Vector4.Transform(new Vector4(place, 1), _view).W;
        var reach = new Vector3(_view.M12, _view.M22, _view.M32).Length() / MathF.Max(depth, 0.1f);
        return Steps.Above(reach * Interface.Size.Y * Interface.Sharpness / 2);
    }

    // ---- texts

    public void DrawText(Label label, Colour tint)
    {
        var glyphs = label.Glyphs;
        if (glyphs.IsEmpty)
            return;
        ref readonly var world = ref label.Object.World;
        var scale = new Vector2(world.M21, world.M22).Length() + MathF.Abs(world.M23);
        var density = _isInField ? scale * Sharpness(world.Translation) : Steps.Of(scale) * Interface.Sharpness;
        // letters that stand still and upright are drawn pixel by pixel
        var isSharp = !_isInField && world.M12 == 0 && MathF.Abs(world.M11 * Interface.Sharpness - density) < 0.001f && world.M11 == world.M22;
        var pen = new Pen(label, density, isSharp, world);

        var look = label.Look;
        if (look.HasOutline)
        {
            var (rim, colour) = (RimBase + RimGrowth * label.UsedSize, Pack(look.Outline * tint.WithAlpha(tint.A * label.Ink.A)));
            DrawGlyphs(pen, glyphs, rim, ShadowBase + ShadowGrowth * label.UsedSize, colour, ownColours: false, default);
            DrawGlyphs(pen, glyphs, rim, 0, colour, ownColours: false, default);
        }
        DrawGlyphs(pen, glyphs, 0, 0, Pack(label.Ink * tint), ownColours: true, tint.WithAlpha(tint.A * label.Ink.A));
    }

    private readonly record struct Pen(Label Label, float Density, bool IsSharp, Matrix4x4 World);

    private void DrawGlyphs(in Pen pen, Span<PlacedGlyph> glyphs, float rim, float lower, uint colour, bool ownColours, Colour tint)
    {
        var (size, density) = (pen.Label.UsedSize, pen.Density);
        for (var i = 0; i < glyphs.Length; i++)
        {
            ref var glyph = ref glyphs[i];
            if (glyph.Looks.Size == 0)
                continue;
            var picture = rim > 0 ? glyph.Rim : glyph.Letter;
            var pixels = size * glyph.Looks.Size * density;
            if (picture is not { IsThere: true } || glyph.Density != density)
            {
                glyph.Letter = _pictures.Letter(glyph.Looks.Face, glyph.Looks.Id, pixels, 0);
                glyph.Rim = pen.Label.Look.HasOutline ? _pictures.Letter(glyph.Looks.Face, glyph.Looks.Id, pixels, (RimBase + RimGrowth * size) * density) : null;
                glyph.Density = density;
                picture = rim > 0 ? glyph.Rim! : glyph.Letter;
            }
            var ink = ownColours && glyph.Looks.Mark.Colour is { } own ? Pack(own * tint) : colour;
            var start = new Vector2(glyph.X + glyph.Looks.X * size, pen.Label.BaselineOf(glyph) + glyph.Looks.Y * size - lower);
            if (picture.Page is { } page)
            {
                Use(page);
                Place(pen, start, picture.Offset, picture.Size, picture.Area, ink);
            }
            if (glyph.Looks.Mark.IsUnderlined && rim == 0)
            {
                Use(_pictures.White.Page!);
                Place(pen, start, new Vector2(0, 0.12f * size * density), new Vector2(glyph.Looks.Advance, 0.07f) * size * density, _pictures.White.Area, ink);
            }
        }
    }

    /// <param name="start">In units, counted from the label's pivot.</param>
    /// <param name="offset">In pixels, y down; so is the size.</param>
    private void Place(in Pen pen, Vector2 start, Vector2 offset, Vector2 size, Vector4 area, uint colour)
    {
        var quad = Add();
        var density = pen.Density;
        var (left, top) = (start.X * density + offset.X, start.Y * density - offset.Y);
        if (pen.IsSharp)
        {
            left = MathF.Round(start.X * density) + offset.X + MathF.Round(pen.World.M41 * Interface.Sharpness);
            top = MathF.Round(start.Y * density) - offset.Y + MathF.Round(pen.World.M42 * Interface.Sharpness);
            density = Interface.Sharpness;
        }
        var (right, bottom) = ((left + size.X) / density, (top - size.Y) / density);
        (left, top) = (left / density, top / density);
        quad[0] = new QuadCorner(new Vector3(left, top, 0), new Vector2(area.X, area.Y), colour);
        quad[1] = new QuadCorner(new Vector3(right, top, 0), new Vector2(area.Z, area.Y), colour);
        quad[2] = new QuadCorner(new Vector3(right, bottom, 0), new Vector2(area.Z, area.W), colour);
        quad[3] = new QuadCorner(new Vector3(left, bottom, 0), new Vector2(area.X, area.W), colour);
        if (!pen.IsSharp)
            for (var i = 0; i < 4; i++)
                quad[i] = quad[i] with { Place = Vector3.Transform(quad[i].Place, pen.World) };
    }

    // ---- clips and groups

    public void Clip(in ClipArea? area)
    {
        if (_isInField || _clip == area)
            return;
        Flush();
        _clip = area;
    }

    public void BeginGroup(float alpha)
    {
        Flush();
        _fades.Push(alpha);
        if (_isInField)
            return;
        var size = Window.Area.Size;
        if (_groups.Count < _fades.Count)
            _groups.Add(new GpuTarget((int)size.X, (int)size.Y));
        else if (_groups[_fades.Count - 1] is var old && (old.Width != (int)size.X || old.Height != (int)size.Y))
        {
            old.Dispose();
            _groups[_fades.Count - 1] = new GpuTarget((int)size.X, (int)size.Y);
        }
        _groups[_fades.Count - 1].Begin();
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    public void EndGroup()
    {
        Flush();
        var alpha = _fades.Pop();
        if (_isInField)
            return;
        if (_fades.Count > 0)
            _groups[_fades.Count - 1].Begin();
        else
            ShowWindow();
        var clip = _clip;
        _clip = null; // all in it was cut already
        Use(_groups[_fades.Count].Colour);
        var quad = Add();
        var (size, colour) = (Interface.Size, Pack(new Colour(1, 1, 1, alpha)));
        quad[0] = new QuadCorner(Vector3.Zero, Vector2.Zero, colour);
        quad[1] = new QuadCorner(new Vector3(size.X, 0, 0), Vector2.UnitX, colour);
        quad[2] = new QuadCorner(new Vector3(size, 0), Vector2.One, colour);
        quad[3] = new QuadCorner(new Vector3(0, size.Y, 0), Vector2.UnitY, colour);
        Flush();
        _clip = clip;
    }

    private static void ShowWindow()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport((int)Window.Area.X, (int)Window.Area.Y, (int)Window.Area.Width, (int)Window.Area.Height);
    }

    // ---- to the graphics card

    private void Use(AtlasPage page)
    {
        page.LastUsed = Time.Frame;
        Use(page.Texture);
    }

    private void Use(uint texture)
    {
        if (texture == _texture)
            return;
        Flush();
        _texture = texture;
    }

    private Span<QuadCorner> Add()
    {
        if (_quads.IsFull)
            Flush();
        return _quads.Add();
    }

    private void Flush()
    {
        if (_quads.IsEmpty)
            return;
        var shader = _clip is null ? _plain : _clipped;
        shader.Use();
        shader.Set("view", _view);
        shader.Set("picture", _texture, 0);
        if (_clip is { } clip)
        {
            shader.Set("bounds", new Vector4(clip.Bounds.X, clip.Bounds.Y, clip.Bounds.Right, clip.Bounds.Top));
            shader.Set("rounded", new Vector4(clip.Rounded.Centre, clip.Rounded.Width / 2, clip.Rounded.Height / 2));
            shader.Set("radius", clip.Radius);
            shader.Set("sharpness", Interface.Sharpness);
        }
        _quads.Draw();
    }

    /// <summary>With its alpha multiplied in.</summary>
    private static uint Pack(Colour colour)
    {
        var alpha = Math.Clamp(colour.A, 0, 1) * 255;
        return Part(colour.R * alpha) | Part(colour.G * alpha) << 8 | Part(colour.B * alpha) << 16 | Part(alpha) << 24;

        static uint Part(float value) => (uint)Math.Clamp(value + 0.5f, 0, 255);
    }

    public void Dispose()
    {
        _quads.Dispose();
        _pictures.Dispose();
        _atlas.Dispose();
        _plain.Dispose();
        _clipped.Dispose();
        foreach (var group in _groups)
            group.Dispose();
    }
}

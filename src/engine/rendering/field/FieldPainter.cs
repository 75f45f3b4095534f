using System.Numerics;
using Corvane.Engine.Landscape;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>Draws what a camera sees: land, creatures, their shadows and dark rims.</summary>
internal sealed class FieldPainter : IDisposable
{
    private const int ShadowSize = 2048;
    private const float OutlineWidth = 1.6f;    // in units of the interface
    private const float HoleRadius = 3.4f;      // through which the player is seen
    private const int MarkSize = 1024;

    private static readonly (GroundKind, string)[] s_grounds =
        [(GroundKind.Top, "TOP"), (GroundKind.Cliff, "CLIFF"), (GroundKind.Water, "WATER"), (GroundKind.Deep, "DEEP")];

    private readonly Dictionary<(string, string, string, bool), ShaderProgram> _programs = [];
    private readonly Figures _figures = new();
    private readonly List<Vector4> _spots = [];
    private readonly GpuMesh _spot = Square(new Part(4, PartKind.Float)), _screen = Square();
    private readonly GpuTexture _awake = GpuTexture.Load([0xFFFFFFFF], 1);
    private readonly Task<uint[]> _markPixels = Task.Run(() => LandPictures.Marks(MarkSize));
    private GpuTexture? _marks;
    private GpuTarget? _shadows;
    private Country? _country;
    private Task<LandPainter.Ready>? _landReady;
    private LandPainter? _land;

    /// <summary>Whether parts of the last picture were still being built.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>One picture, as all its shaders know it.</summary>
    private readonly record struct Shot(View View, Vector3 Origin, Atmosphere Air, LandPainter? Land, Vector4 Hero, Vector3 Screen, Matrix4x4? Sun);

    public void Draw(Camera camera, GpuTarget target, bool isFilm)
    {
        var view = camera.Look((float)target.Width / target.Height);
        var land = Field.LandAround(camera, view.Eye);
        var origin = land?.Object.Position ?? Round(view.Eye);
        var subject = camera.Subject is { IsDestroyed: false } thing ? thing.Position + new Vector3(0, 1.5f, 0) : (Vector3?)null;
        var focus = subject ?? GroundAhead(view, land?.Object.Position.Y ?? view.Eye.Y - 10);
        var hasShadowMap = land is not null && Graphics.Quality != Quality.Low;

        IsWaiting = false;
        var painter = land is null ? null : PainterOf(land);
        if (painter?.Prepare(view, origin, Graphics.Quality != Quality.Low) ?? land is not null)
            IsWaiting = true;
        _figures.Begin();
        foreach (var model in Field.Models)
            if (model.SeenIn == Time.Frame && model.Shape is { } shape && Field.Sees(view, camera, model))
                _figures.Add(model, shape, origin);
        _figures.Finish();
        IsWaiting |= _figures.IsWaiting;

        var shot = new Shot(view, origin, land is null ? Atmosphere.OfScene(camera) : Atmosphere.Over(land, focus), painter,
            subject is { } hero ? new Vector4(hero - origin, HoleRadius) : default,
            new Vector3(target.Width, target.Height, land is null ? 0 : 1), null);
        if (hasShadowMap)
            shot = shot with { Sun = DrawShadowMap(shot, focus - origin, Vector3.Distance(focus, view.Eye)) };

        target.Begin();
        Clear(camera, shot);
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        Rlgl.EnableBackfaceCulling();
        // the world is left-handed and OpenGL is not: the faces turn round with the picture
        Rlgl.SetCullFace((int)Face.Front);
        DrawBodies(shot, "", default);
        if (isFilm || Graphics.Quality != Quality.Low)
        {
            Rlgl.SetCullFace((int)Face.Back);
            var units = isFilm ? target.Height / Interface.Sharpness : Interface.Size.Y;
            DrawBodies(shot, "OUTLINE", new Vector2((float)target.Height / target.Width, 1) * OutlineWidth * 2 / units);
            Rlgl.SetCullFace((int)Face.Front);
        }
        if (painter is not null)
            foreach (var (kind, variant) in s_grounds)
                painter.DrawGround(kind, Use(shot, "ground", "ground", variant), Marks, view, origin);
        Rlgl.EnableColorBlend();
        if (!hasShadowMap)
            DrawSpots(shot, land);
        Rlgl.SetCullFace((int)Face.Back);
        Rlgl.DisableDepthTest();
        Rlgl.DisableShader();
    }

    private enum Face { Front, Back }

    private GpuTexture Marks => _marks ??= GpuTexture.Load(_markPixels.Result, MarkSize, isTile: true);

    private static Vector3 Round(Vector3 point) => new(MathF.Round(point.X), MathF.Round(point.Y), MathF.Round(point.Z));

    private static Vector3 GroundAhead(in View view, float height)
    {
        var fall = MathF.Min(view.Forward.Y, -.1f);
        return view.Eye + view.Forward * Math.Clamp((height - view.Eye.Y) / fall, 1, 60);
    }

    /// <summary>None until all of it has been measured in the background.</summary>
    private LandPainter? PainterOf(Land land)
    {
        if (_country != land.Country)
        {
            var country = _country = land.Country!;
            _landReady = Task.Run(() => LandPainter.Ready.Make(country));
            _land?.Dispose();
            _land = null;
        }
        if (_land is null && _landReady!.IsCompletedSuccessfully)
            _land = new LandPainter(_landReady.Result, land.Openness!);
        return _land;
    }

    private void Clear(Camera camera, in Shot shot)
    {
        if (camera.Clear == ClearMode.Nothing)
            return;
        Rlgl.ColorMask(camera.BeginsAnew, camera.BeginsAnew, camera.BeginsAnew, camera.BeginsAnew);
        var colour = camera.Clear == ClearMode.Colour ? camera.Background : new Colour(shot.Air.Bottom.X, shot.Air.Bottom.Y, shot.Air.Bottom.Z);
        Rlgl.ClearColor((byte)(colour.R * colour.A * 255), (byte)(colour.G * colour.A * 255), (byte)(colour.B * colour.A * 255), (byte)(colour.A * 255));
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
        if (camera.Clear != ClearMode.Sky || shot.Air.Top == shot.Air.Bottom)
            return;
        var sky = Program("screen", "sky");
        sky.Use();
        sky.Set("top", shot.Air.Top);
        sky.Set("bottom", shot.Air.Bottom);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        _screen.Draw();
    }

    private void DrawBodies(in Shot shot, string variant, Vector2 outline)
    {
        var fragment = variant == "DEPTH" ? "depth" : "body";
        if (shot.Land is { } land)
        {
            Use(shot, "plant", fragment, variant).Set("outline", outline);
            land.DrawPlants(variant == "OUTLINE");
        }
        var program = Use(shot, "figure", fragment, variant);
        program.Set("outline", outline);
        _figures.Draw(program, variant == "OUTLINE");
    }

    private Matrix4x4 DrawShadowMap(in Shot shot, Vector3 focus, float distance)
    {
        _shadows ??= new GpuTarget(ShadowSize, ShadowSize, isDepthOnly: true);
        var size = Math.Clamp(distance * 1.85f, 30, 150);
        var sun = SunView(shot.Air.ToSun, focus + Plan.ToWorld(new Vector2(0, size * .14f)), size);
        _shadows.Begin();
        Rlgl.ClearScreenBuffers();
        Rlgl.EnableDepthTest();
        Rlgl.DisableBackfaceCulling();
        DrawBodies(shot with { Sun = sun }, "DEPTH", default);
        return sun;
    }

    private static Matrix4x4 SunView(Vector3 toSun, Vector3 centre, float size)
    {
        var up = Plan.ToWorld(Vector2.UnitY);
        var (right, top) = (Vector3.Normalize(Vector3.Cross(up, toSun)), Vector3.Normalize(Vector3.Cross(toSun, Vector3.Cross(up, toSun))));
        // in whole texels, or the edges of the shadows crawl while the camera moves
        var texel = size / ShadowSize;
        centre += right * (MathF.Round(Vector3.Dot(centre, right) / texel) * texel - Vector3.Dot(centre, right))
            + top * (MathF.Round(Vector3.Dot(centre, top) / texel) * texel - Vector3.Dot(centre, top));
        return Matrix4x4.CreateLookAtLeftHanded(centre + toSun * size, centre, up)
            * Matrix4x4.CreateOrthographicLeftHanded(size, size, size * .15f, size * 1.8f) * View.ToOpenGl;
    }

    private void DrawSpots(in Shot shot, Land? land)
    {
        _spots.Clear();
        shot.Land?.AddShadows(_spots);
        foreach (var model in Field.Models)
        {
            if (model.SeenIn != Time.Frame)
                continue;
            var (centre, radius) = model.Sphere;
            var place = model.Object.Position - shot.Origin;
            var ground = land is null ? place.Y : land.HeightAt(model.Object.Position) - shot.Origin.Y;
            var high = Math.Clamp((place.Y - ground) / 6, 0, .7f);
            _spots.Add(new Vector4(centre.X - shot.Origin.X, ground, centre.Z - shot.Origin.Z, radius * .62f * (1 - high)));
        }
        _spot.SetCopies(_spots);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        Use(shot, "blob", "blob");
        _spot.Draw();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    private ShaderProgram Program(string vertex, string fragment, string variant = "", bool hasShadows = false)
    {
        var key = (vertex, fragment, variant, hasShadows);
        if (!_programs.TryGetValue(key, out var program))
            _programs[key] = program = new ShaderProgram(vertex, fragment, variant, hasShadows ? "SHADOWS" : "");
        return program;
    }

    private ShaderProgram Use(in Shot shot, string vertex, string fragment, string variant = "")
    {
        var hasShadows = variant is not ("DEPTH" or "OUTLINE") && shot.Sun is not null;
        var program = Program(vertex, fragment, variant, hasShadows);
        program.Use();
        program.Set("view", variant == "DEPTH" ? shot.Sun!.Value : shot.View.From(shot.Origin));
        program.Set("time", (float)(Time.Now % 3600));
        if (variant == "DEPTH")
            return program;
        var mood = shot.Air.Mood;
        program.Set("eye", shot.View.Eye - shot.Origin);
        program.Set("sun", shot.Air.ToSun);
        program.Set("sunColour", mood.Sun);
        program.Set("shadeColour", mood.Shade);
        program.Set("haze", mood.Haze);
        program.Set("hazeReach", mood.Reach);
        program.Set("glow", mood.Glow);
        program.Set("screen", shot.Screen);
        program.Set("hero", shot.Hero);
        if (shot.Land is { } land)
            land.Share(program);
        else
            program.Set("groundMap", _awake.Id, Slots.GroundMap);
        if (hasShadows)
        {
            program.Set("shadowMap", _shadows!.Depth, Slots.Shadows);
            program.Set("shadowView", shot.Sun!.Value);
        }
        return program;
    }

    /// <summary>Stretches a finished picture over the current viewport.</summary>
    public void Show(GpuTarget picture)
    {
        var program = Program("screen", "screen");
        program.Use();
        program.Set("picture", picture.Colour, Slots.Figures);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        _screen.Draw();
        Rlgl.EnableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableShader();
    }

    private static GpuMesh Square(params Part[] copy) =>
        GpuMesh.Load<Vector2>([new(-1, -1), new(1, -1), new(1, 1), new(-1, -1), new(1, 1), new(-1, 1)], [], [new Part(2, PartKind.Float)], copy);

    public void Dispose()
    {
        foreach (var program in _programs.Values)
            program.Dispose();
        _figures.Dispose();
        _land?.Dispose();
        _spot.Dispose();
        _screen.Dispose();
        _awake.Dispose();
        _marks?.Dispose();
        _shadows?.Dispose();
    }
}

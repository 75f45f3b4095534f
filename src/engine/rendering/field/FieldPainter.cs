/*
 * Turns what a camera sees into a finished picture. Draw first gathers everything into a Shot: the
 * surrounding land, the models and plants in sight, the light and the width of the rims. Paint
 * then turns that Shot into calls to Rlgl: a shadow map if there is a sun, then bodies, rims,
 * ground and round spots. The figures, the spots and the land painter are shared by all pictures
 * and refilled for each, so a Shot can be painted until the next one is prepared. A new land is
 * measured in the background and sent piece by piece, and IsWaiting tells that something is still
 * missing.
 */
using System.Numerics;
using Corvane.Engine.Landscape;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>Whom a picture of the field is for.</summary>
internal enum Audience
{
    Player,

    /// <summary>Whoever looks at an element that shows it, or at a file.</summary>
    Film,

    /// <summary>Nobody yet: one of each kind is enough to have all sent and compiled.</summary>
    Rehearsal,

    /// <summary>Nobody now, but perhaps in the next frame: all is sent, and nothing painted.</summary>
    Absent,
}

/// <summary>Draws what a camera sees: land, creatures, their shadows and dark rims.</summary>
internal sealed class FieldPainter : IDisposable
{
    private const int ShadowSize = 2048;
    private const float OutlineWidth = 1.6f; // in units of the interface
    private const float LowOutline = .55f; // of that, at low quality
    private const float PortraitOutline = .012f; // of the picture
    private const int MarkSize = 1024;

    private static readonly (GroundKind, string)[] s_grounds =
    [
        (GroundKind.Top, "TOP"),
        (GroundKind.Cliff, "CLIFF"),
        (GroundKind.Water, "WATER"),
        (GroundKind.Deep, "DEEP"),
    ];

    /// <summary>
    /// Static fields are set in the order in which they are written, so this list has to stand
    /// below s_grounds, which it reads.
    /// </summary>
    private static readonly (string, string, string)[] s_usual =
    [
        ("figure", "body", ""),
        ("plant", "body", ""),
        .. s_grounds.Select(static ground => ("ground", "ground", ground.Item2)),
    ];

    /// <summary>
    /// The last part of the key says whether the program reads the shadow map. Programs stay until
    /// Dispose.
    /// </summary>
    private readonly Dictionary<(string, string, string, bool), ShaderProgram> _programs = [];
    private readonly Figures _figures = new();
    /// <summary>
    /// Each spot is a place relative to the origin of the picture, with its radius in W. These are
    /// the four floats that _spot takes for each copy.
    /// </summary>
    private readonly List<Vector4> _spots = [];
    private readonly GpuMesh _spot = Square(new Part(4, PartKind.Float));
    private readonly GpuMesh _screen = Square();
    /// <summary>
    /// One white pixel, bound as the ground map when there is no land painter to supply a real one.
    /// </summary>
    private readonly GpuTexture _awake = GpuTexture.Load([0xFFFFFFFF], 1);
    private Task<uint[]>? _markPixels = Task.Run(() => LandPictures.Marks(MarkSize));
    private GpuTexture? _marks;
    private GpuTarget? _shadows;
    /// <summary>
    /// The country last asked for. PainterOf compares it with the current land to see when it must
    /// start anew.
    /// </summary>
    private Country? _country;
    /// <summary>
    /// Set while a country is being measured, and dropped as soon as the painter has taken the
    /// result.
    /// </summary>
    private Task<LandPainter.Ready>? _landReady;
    private LandPainter? _land;

    /// <summary>Whether parts of the last picture were still being built.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>One picture, as all its shaders know it.</summary>
    private readonly record struct Shot(
        View View,
        Vector3 Origin,
        Atmosphere Air,
        LandPainter? Land,
        Vector4 Hero,
        Vector3 Screen,
        Matrix4x4? Sun,
        GpuTarget Target,
        ClearMode Clear,
        Colour Background,
        float Outline,
        int MostOfAKind = int.MaxValue
    );

    /// <summary>
    /// Kept so that Repeat can paint without preparing anything.
    /// </summary>
    private Shot _last;

    /// <summary>While nobody films yet: one piece of what every land needs, so that less is left for its first picture.</summary>
    public void Prepare()
    {
        if (_country is not null && Field.Lands.Count == 0) // between two chapters: nobody can free what is held here
        {
            // The last shot goes too, because it holds the land painter that has just been
            // disposed.
            _land?.Dispose();
            (_land, _landReady, _country, _last) = (null, null, null, default);
        }
        // Also ends here in the call that sends the marks, so that no program is compiled in the
        // same call.
        if (FindMarks() is null)
            return;
        var (hasShadows, known) = (Graphics.Quality != Quality.Low, _programs.Count);
        // The count grows as soon as one program is new, and the rest are then skipped. Programs
        // made earlier come from the dictionary and cost nothing, so each call gets one further
        // down the list.
        foreach (var (vertex, fragment, variant) in s_usual)
            if (_programs.Count == known)
                Program(vertex, fragment, variant, hasShadows);
    }

    public void Draw(Camera camera, GpuTarget target, Audience audience)
    {
        // Preparing runs for every audience, since it is what sends meshes and tables. The
        // rehearsal differs just in how many copies of a kind are drawn.
        _last = Prepare(camera, target, audience == Audience.Film) with { MostOfAKind = audience == Audience.Rehearsal ? 1 : int.MaxValue };
        if (audience == Audience.Absent)
            target.Begin(); // for signs and effects, whose letters and pictures have to stay ready
        else
            Paint(_last);
    }

    /// <summary>These models before nothing, in a plain light.</summary>
    /// <returns>False while one of them is still being sent.</returns>
    public bool DrawAlone(List<Model> models, Camera camera, GpuTarget target)
    {
        // Uses the same figures as Draw, so their rows afterwards belong to these models. Each
        // model must have a shape.
        _figures.Begin();
        foreach (var model in models)
            _figures.Add(model, model.Shape!, Vector3.Zero);
        _figures.Finish();
        // Leaves before the target is touched, so the caller can try again in a later frame.
        if (_figures.IsWaiting)
            return false;
        // Without a sun Paint draws the spots, and those of the previous picture would turn up
        // here.
        _spots.Clear();
        _spot.SetCopies(_spots);
        var shot = new Shot(
            camera.Look(1),
            Origin: Vector3.Zero,
            Atmosphere.Plain(camera),
            Land: null,
            Hero: default,
            new Vector3(target.Width, target.Height, 0),
            Sun: null,
            target,
            ClearMode.Colour,
            Background: default,
            PortraitOutline
        );
        Paint(shot);
        Rlgl.DisableFramebuffer();
        return true;
    }

    /// <summary>The last picture again, with nothing but calls to the library: what all above it costs shows beside this.</summary>
    internal void Repeat() => Paint(_last);

    /// <summary>Finds what is on the picture and sends it to the graphics card.</summary>
    private Shot Prepare(Camera camera, GpuTarget target, bool isFilm)
    {
        // The view takes its proportions from the target, so a picture of 1600 by 800 is looked at
        // with 2.
        var view = camera.Look((float)target.Width / target.Height);
        var land = Field.LandAround(camera, view.Eye);
        // All places are sent relative to this point, and the view is taken from it as well.
        // Without a land it is the eye in whole units: (10.4, 2.6, -3.2) gives (10, 3, -3).
        var origin = land?.Object.Position ?? Round(view.Eye);
        // Has to run before Clearing is read, or the hole would lag a frame behind.
        camera.UpdateClearing(Time.UnscaledDelta);
        var (cleared, share) = camera.Clearing;
        // Centre of the shadows and of the air: the subject while it exists, otherwise the ground
        // in front of the camera. Without a land that ground is taken to be 10 below the eye.
        var focus = camera.Subject is { IsDestroyed: false } ? cleared : GroundAhead(view, land?.Object.Position.Y ?? view.Eye.Y - 10);
        var isLow = Graphics.Quality == Quality.Low;

        var hole = camera.HoleRadius * share;
        // A film gets no sight, so taking one neither opens nor closes the holes that the player
        // sees. The step is the share of HoleTime that has passed, and a full opening therefore
        // takes HoleTime.
        FreeSight? sight = isFilm
            ? null
            : new FreeSight(
                view.Eye,
                camera.Subject is { IsDestroyed: false } ? cleared : null,
                hole,
                Time.UnscaledDelta / Camera.HoleTime
            );
        var painter = land is null ? null : PainterOf(land);
        // The ?? binds more loosely than the &&: without a painter, the picture is waiting if
        // there is a land at all, unless measuring it has failed, as that wait would never end.
        IsWaiting =
            painter?.Prepare(view, sight, origin, land!.Openness!, hasAllGrass: !isLow)
            ?? land is not null && _landReady is not { IsFaulted: true };
        _figures.Begin();
        foreach (var model in Field.Models)
            if (model.SeenIn == Time.Frame && model.Shape is { } shape && Field.Sees(view, camera, model))
            {
                // Before Add, which copies the opening of the model into its row.
                if (model.IsScenery && sight is { } free)
                    model.Open(free);
                _figures.Add(model, shape, origin);
            }
        _figures.Finish();
        IsWaiting |= _figures.IsWaiting;

        var air = land is null ? Atmosphere.OfScene(camera) : Atmosphere.Over(land, focus);
        // Null at low quality or without a land. Everything later takes this as the sign to draw
        // round spots instead of a shadow map.
        Matrix4x4? sun = land is null || isLow ? null : SunView(air.ToSun, focus - origin, Vector3.Distance(focus, view.Eye));
        // After the painter's Prepare, since the spots of plants come from the ones it has just
        // found in sight.
        if (sun is null)
            PlaceSpots(camera, view, origin, land, painter);
        var units = isFilm ? target.Height / Interface.Sharpness : Interface.Size.Y;
        // OpenGL's picture runs from -1 to 1 and is thus 2 high. With 1080 units the rim is 1.6 *
        // 2 / 1080, about .003, and about .0016 for a player at low quality.
        var outline = OutlineWidth * 2 / units * (isLow && !isFilm ? LowOutline : 1);
        return new Shot(
            view,
            origin,
            air,
            painter,
            new Vector4(cleared - origin, hole),
            new Vector3(target.Width, target.Height, land is null ? 0 : 1),
            sun,
            target,
            camera.Clear,
            camera.Background,
            outline
        );
    }

    private void Paint(in Shot shot)
    {
        // Comes first because it binds a target of its own; the Begin below then switches to that
        // of the shot.
        if (shot.Sun is not null)
            DrawShadowMap(shot);
        shot.Target.Begin();
        Clear(shot);
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        Rlgl.EnableBackfaceCulling();
        // the world is left-handed and OpenGL is not: the faces turn round with the picture
        Rlgl.SetCullFace((int)Face.Front);
        DrawBodies(shot, "", default);
        if (shot.Outline > 0)
        {
            // With the culling turned round the far sides are drawn, and the depth test leaves of
            // them what sticks out past the bodies already painted: the rim.
            Rlgl.SetCullFace((int)Face.Back);
            // The width is corrected by the proportions, or rims would be thicker at the sides: in
            // a picture of 1600 by 800 the part along X is halved.
            DrawBodies(shot, "OUTLINE", new Vector2(shot.Screen.Y / shot.Screen.X, 1) * shot.Outline);
            Rlgl.SetCullFace((int)Face.Front);
        }
        // Ground behind a body fails the depth test. The marks cannot be null here, as PainterOf
        // makes no land painter before they are there.
        if (shot.Land is { } land)
            foreach (var (kind, variant) in s_grounds)
                if (land.Has(kind))
                    land.DrawGround(kind, Use(shot, "ground", "ground", variant), _marks!, shot.View, shot.Origin);
        // Spots are see-through, so they come after all that is solid.
        Rlgl.EnableColorBlend();
        if (shot.Sun is null)
            DrawSpots(shot);
        // Leaves culling as usual and the depth test off; blending stays on for whatever is drawn
        // next.
        Rlgl.SetCullFace((int)Face.Back);
        Rlgl.DisableDepthTest();
        Rlgl.DisableShader();
    }

    /// <summary>
    /// Cast to the numbers that Rlgl.SetCullFace expects, 0 for front and 1 for back, so the order
    /// matters.
    /// </summary>
    private enum Face
    {
        Front,
        Back,
    }

    private static Vector3 Round(Vector3 point) => new(MathF.Round(point.X), MathF.Round(point.Y), MathF.Round(point.Z));

    /// <summary>
    /// Follows the line of sight down to the given height. From 12 down to 2 with a fall of -.5
    /// this is 20 units ahead.
    /// </summary>
    private static Vector3 GroundAhead(in View view, float height)
    {
        // A camera that looks level or upwards still gets a slight fall, which avoids a division
        // by zero. Ten units above the ground that gives 100, which is cut to 60.
        var fall = MathF.Min(view.Forward.Y, -.1f);
        return view.Eye + view.Forward * Math.Clamp((height - view.Eye.Y) / fall, 1, 60);
    }

    /// <summary>None until all of it has been measured in the background.</summary>
    private LandPainter? PainterOf(Land land)
    {
        // A new country drops the old painter at once, so nothing of the former land is drawn
        // while the new one is measured.
        if (_country != land.Country)
        {
            _country = land.Country!;
            _landReady = _country.TakePicture();
            _landReady.ContinueWith(
                static ready => Log.Error("The land cannot be drawn", ready.Exception!),
                TaskContinuationOptions.OnlyOnFaulted
            );
            _land?.Dispose();
            return _land = null; // all else comes piece by piece in the next frames
        }
        // FindMarks is asked before the land's task, so the marks can be sent while the land is
        // still being measured.
        if (_land is null && FindMarks() is not null && _landReady is { IsCompletedSuccessfully: true })
        {
            _land = new LandPainter(_landReady.Result);
            _landReady = null;
        }
        // SendNext is true in each frame in which it sends a picture, and the land stays hidden
        // until it has nothing left. With no painter yet the result is null as well.
        return _land?.SendNext() == true ? null : _land;
    }

    /// <summary>None in the frame in which it is sent, too.</summary>
    private GpuTexture? FindMarks()
    {
        if (_marks is not null || _markPixels is not { IsCompletedSuccessfully: true })
            return _marks;
        // The pixels are let go once sent, and from then on the texture is returned directly.
        _marks = GpuTexture.LoadTile(_markPixels.Result, MarkSize);
        _markPixels = null;
        return null;
    }

    private void Clear(in Shot shot)
    {
        if (shot.Clear == ClearMode.Nothing)
            return;
        // ClearScreenBuffers wipes colour and depth together. To clear depth alone, writing of
        // colours is masked meanwhile.
        var isNew = shot.Clear != ClearMode.Depth;
        Rlgl.ColorMask(isNew, isNew, isNew, isNew);
        var colour = shot.Clear == ClearMode.Colour ? shot.Background : new Colour(shot.Air.Bottom.X, shot.Air.Bottom.Y, shot.Air.Bottom.Z);
        // Colours are multiplied by their alpha: a red of .5 at an alpha of .5 becomes 63.
        // Channels must lie between 0 and 1 to fit a byte.
        Rlgl.ClearColor(
            (byte)(colour.R * colour.A * 255),
            (byte)(colour.G * colour.A * 255),
            (byte)(colour.B * colour.A * 255),
            (byte)(colour.A * 255)
        );
        Rlgl.ClearScreenBuffers();
        // The mask would otherwise hold for everything drawn later.
        Rlgl.ColorMask(true, true, true, true);
        // A sky of one colour is already complete with the clearing.
        if (shot.Clear != ClearMode.Sky || shot.Air.Top == shot.Air.Bottom)
            return;
        var sky = Program("screen", "sky");
        sky.Use();
        sky.Set("top", shot.Air.Top);
        sky.Set("bottom", shot.Air.Bottom);
        // Without the depth test OpenGL writes no depth either, so the sky stays behind everything
        // that follows. Paint turns test and culling on again.
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        _screen.Draw();
    }

    /// <summary>
    /// Runs once for the shadow map, once for the bodies and once for the rims; the variant picks
    /// the programs. Plants have to be drawn before the figures' program is asked for, because Use
    /// makes its program the current one.
    /// </summary>
    private void DrawBodies(in Shot shot, string variant, Vector2 outline)
    {
        var fragment = variant == "DEPTH" ? "depth" : "body";
        if (shot.Land is { HasPlants: true } land)
        {
            Use(shot, "plant", fragment, variant).Set("outline", outline);
            land.DrawPlants(shot.MostOfAKind, variant == "OUTLINE");
        }
        var program = Use(shot, "figure", fragment, variant);
        program.Set("outline", outline);
        _figures.Draw(program, shot.MostOfAKind, variant);
    }

    private void DrawShadowMap(in Shot shot)
    {
        // Made for the first picture that has a sun, then kept for all later ones.
        _shadows ??= new GpuTarget(ShadowSize, ShadowSize, isDepthOnly: true);
        _shadows.Begin();
        Rlgl.ClearScreenBuffers();
        Rlgl.EnableDepthTest();
        // Both sides of a face cast a shadow.
        Rlgl.DisableBackfaceCulling();
        DrawBodies(shot, "DEPTH", default);
    }

    /// <summary>
    /// Looks from the sun at a square around the focus. The direction to the sun must have length 1
    /// and must not run along the plan's Y axis, or the cross products vanish.
    /// </summary>
    private static Matrix4x4 SunView(Vector3 toSun, Vector3 focus, float distance)
    {
        // A camera further away gets a wider square with coarser shadows: a distance of 40 gives
        // 74 units, and the limits are 30 and 150.
        var size = Math.Clamp(distance * 1.85f, 30, 150);
        var centre = focus + Plan.ToWorld(new Vector2(0, size * .14f));
        var up = Plan.ToWorld(Vector2.UnitY);
        var (right, top) = (Vector3.Normalize(Vector3.Cross(up, toSun)), Vector3.Normalize(Vector3.Cross(toSun, Vector3.Cross(up, toSun))));
        // in whole texels, or the edges of the shadows crawl while the camera moves
        var texel = size / ShadowSize;
        // Moves the centre to the nearest whole texel along both axes of the map. With a size of
        // 102.4 a texel is .05, and a centre at 10.07 goes to 10.05.
        centre +=
            right * (MathF.Round(Vector3.Dot(centre, right) / texel) * texel - Vector3.Dot(centre, right))
            + top * (MathF.Round(Vector3.Dot(centre, top) / texel) * texel - Vector3.Dot(centre, top));
        // The eye is one size away from the centre, so near and far planes cover .85 of it towards
        // the sun and .8 beyond.
        return Matrix4x4.CreateLookAtLeftHanded(centre + toSun * size, centre, up)
            * Matrix4x4.CreateOrthographicLeftHanded(size, size, size * .15f, size * 1.8f)
            * View.ToOpenGl;
    }

    /// <summary>Round shadows, where there is no picture of them.</summary>
    private void PlaceSpots(Camera camera, in View view, Vector3 origin, Land? land, LandPainter? painter)
    {
        _spots.Clear();
        painter?.AddShadows(_spots);
        foreach (var model in Field.Models)
        {
            if (model.SeenIn != Time.Frame || !Field.Sees(view, camera, model))
                continue;
            var ((centre, radius), place) = (model.Sphere, model.Object.Position);
            // The radius in the world against that of the bare shape gives the model's scale, and
            // the foot grows with it: radius 2, half diagonal 1 and foot .4 make .8. The lower
            // limit keeps an empty shape from dividing by zero.
            var foot = radius / MathF.Max(model.Shape!.Bounds.Size.Length() / 2, 1e-5f) * model.Shape.Foot;
            // Without a land the model counts as standing on its ground, and its spot keeps its
            // full size.
            var ground = land?.HeightAt(place) ?? place.Y;
            // The share by which the spot shrinks. Three units up it is .5, and from 4.2 units on
            // it stays at .7, so a flying model keeps a small spot. One sunk to its full height
            // has 1 and none left.
            var high =
                place.Y < ground
                    ? MathF.Min((ground - place.Y) / (model.Shape.Height * model.Growth), 1)
                    : MathF.Min((place.Y - ground) / 6, .7f); // who sinks into the ground leaves no spot
            _spots.Add(new Vector4((centre with { Y = ground }) - origin, foot * (1 - high)));
        }
        _spot.SetCopies(_spots);
    }

    private void DrawSpots(in Shot shot)
    {
        Rlgl.DisableBackfaceCulling();
        // Spots are tested against the depth but leave none, so overlapping ones do not cut into
        // each other.
        Rlgl.DisableDepthMask();
        Use(shot, "blob", "blob");
        _spot.Draw();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    private ShaderProgram Program(string vertex, string fragment, string variant = "", bool hasShadows = false)
    {
        var key = (vertex, fragment, variant, hasShadows);
        // Compiles on the first request, which can take a while; Prepare does it ahead for the
        // usual ones.
        if (!_programs.TryGetValue(key, out var program))
            _programs[key] = program = new ShaderProgram(vertex, fragment, variant, hasShadows ? "SHADOWS" : "");
        return program;
    }

    /// <summary>
    /// Makes a program current and gives it all that the shot knows, so it has to be called again
    /// before each change of program.
    /// </summary>
    private ShaderProgram Use(in Shot shot, string vertex, string fragment, string variant = "")
    {
        // The depth pass writes the shadow map and cannot read it, and rims take no shadows. Both
        // therefore keep one program whether there is a sun or not.
        var hasShadows = variant is not ("DEPTH" or "OUTLINE") && shot.Sun is not null;
        var program = Program(vertex, fragment, variant, hasShadows);
        program.Use();
        program.Set("view", variant == "DEPTH" ? shot.Sun!.Value : shot.View.From(shot.Origin));
        // Starts again each hour, as a float grows coarser with its size: below 3600 its steps are
        // still finer than a thousandth of a second.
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
        program.Set("screen", shot.Screen);
        program.Set("hero", shot.Hero);
        // The painter can be missing even over a land, while that is still being sent.
        if (shot.Land is { } land)
            land.Share(program);
        else
            program.Set("groundMap", _awake.Id, Slots.GroundMap);
        if (hasShadows)
        {
            // Exists whenever the shot has a sun, because Paint draws the shadow map first.
            program.Set("shadowMap", _shadows!.Depth, Slots.Shadows);
            program.Set("shadowView", shot.Sun!.Value);
        }
        return program;
    }

    /// <summary>Stretches a finished picture over the current viewport.</summary>
    public void Show(GpuTarget picture)
    {
        // Blending is off while the picture is copied, so its pixels replace what was there.
        // Afterwards blending and culling are on and the depth test stays off.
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

    /// <summary>
    /// Two triangles from -1 to 1, written out as six corners without indices. The parts given here
    /// describe what each copy brings along.
    /// </summary>
    private static GpuMesh Square(params Part[] copy) =>
        GpuMesh.Load<Vector2>(
            [new(-1, -1), new(1, -1), new(1, 1), new(-1, -1), new(1, 1), new(-1, 1)],
            [],
            [new Part(2, PartKind.Float)],
            copy
        );

    public void Dispose()
    {
        // Land, marks and shadow map may never have been made, hence the checks for null.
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

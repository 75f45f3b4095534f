/*
 * Makes sprites by filming models. Find matches a path with a row of the JSON file and returns a
 * sprite that carries a Portrait. Whoever shows it calls Take, which queues the portrait in a
 * shared list until a picture exists. DrawNext works through that list within a time budget:
 * IsReady builds the subject and waits for its meshes, then Draw films it and leaves a Painting
 * for the next Take. When that Painting is painted, it also keeps an encoded copy, from which
 * later calls are served without filming.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using Corvane.Engine.Rendering;
using SkiaSharp;

namespace Corvane.Engine;

/// <summary>
/// A sprite that nobody drew: a picture of a template or model, taken when it is first shown. <c>portraits.json</c> says
/// which paths are portraits, and of whom.
/// </summary>
internal sealed class Portrait(string text)
{
    private const string File = "portraits.json";
    private const float Size = 256;
    private const float Angle = 22;
    private const float Lift = 12;
    private const int Step = 64;
    private const int Largest = 512;
    /// <summary>
    /// The picture is filmed at this many times the wanted side and scaled down when painted, which
    /// smooths its edges: 128 is filmed at 384.
    /// </summary>
    private const int Finer = 3;
    private const double MostTime = .003; // in one frame

    /// <summary>
    /// Portraits waiting to be filmed, in the order in which they were asked for.
    /// </summary>
    private static readonly List<Portrait> s_asked = Restart.Emptied(new List<Portrait>());
    /// <summary>
    /// Shared by all portraits. Draw places it anew for each picture, so its position means nothing
    /// between calls.
    /// </summary>
    private static readonly Camera s_camera = (Camera)
        SceneObject
            .NewTemplate("Portraits")
            .Add(
                new Camera
                {
                    FieldOfView = Angle,
                    Near = .1f,
                    Far = 1000,
                }
            );

    private SceneObject? _subject;
    private List<Model> _models = [];
    /// <summary>
    /// X and Y are the middle of the cut as shares from the lower left, Z its side as a share of
    /// the whole square. The default keeps everything.
    /// </summary>
    private Vector3 _crop = new(.5f, .5f, 1);
    private float _turn = 28;
    private string _pose = "";
    /// <summary>
    /// The side asked for last. Draw reads it when its turn comes, so a change of size while
    /// waiting needs no second request.
    /// </summary>
    private int _side;
    /// <summary>
    /// Filmed but not yet fetched. Take hands it out once.
    /// </summary>
    private Painting? _done;
    /// <summary>
    /// Filled when the Painting is painted, not when the picture is filmed, so it stays empty until
    /// then.
    /// </summary>
    private (int Side, SKData Data)? _kept;

    /// <summary>None: the path is no portrait, or of nobody.</summary>
    public static Sprite? Find(string path)
    {
        // The longest matching row wins, so a row for one path overrides a row for its whole
        // folder.
        var row = Rows()
            .Where(row => path.StartsWith(row.Path, StringComparison.Ordinal))
            .OrderByDescending(static row => row.Path.Length)
            .FirstOrDefault();
        // Without a match the row is a default tuple, whose Of is null.
        if (row.Of is null)
            return null;
        // a row that ends within the path stands for all that begin like it
        var words = row.Of.Split(' ', 2);
        // What the path has beyond the row is added to the subject, before its settings. With a
        // row "icons/" of "units/ turn=40", the path "icons/knight" gives "units/knight turn=40".
        var text = string.Join(' ', [words[0] + path[row.Path.Length..], .. words[1..]]);
        return IsThere(text.Split(' ')[0])
            ? new Sprite
            {
                Path = path,
                Size = new Vector2(Size),
                Portrait = new Portrait(text),
            }
            : null;
    }

    private static bool IsThere(string subject) =>
        Assets.FindFile(subject, ".object.xml") is not null || Assets.FindFile(subject, ".model.xml") is not null;

    /// <summary>
    /// Reads the file at each call. One value that is not text spoils the file: the error is logged
    /// and no row counts.
    /// </summary>
    private static IEnumerable<(string Path, string Of)> Rows()
    {
        if (Assets.FindFile("portraits", ".json") is not { } file)
            return [];
        try
        {
            using var rows = JsonDocument.Parse(file.ReadBytes());
            // Copied into an array before the document is disposed, since a lazy query would read
            // it afterwards.
            return [.. rows.RootElement.EnumerateObject().Select(static row => (row.Name, row.Value.GetString()!))];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Error($"{File}: {error.Message}");
            return [];
        }
    }

    // ---- for who shows it

    /// <summary>In steps, so that one that swells for a moment is not taken again.</summary>
    public static Vector2 Round(Vector2 size) => new(Math.Clamp(MathF.Ceiling(MathF.Max(size.X, size.Y) / Step) * Step, Step, Largest));

    /// <summary>There is nobody to be seen, and that has been said.</summary>
    public bool IsBroken { get; private set; }

    /// <summary>
    /// None until it has been taken, in one of the next frames. Whoever has lost it to others in the atlas gets it again at once.
    /// </summary>
    public Painting? Take(Vector2 size)
    {
        // The painting is wider than its picture by an edge on either side. One of another size is
        // not handed out, and the call goes on to ask for a new one.
        if (_done is { } done && done.Width - 2 * Painting.Edge == (int)size.X)
        {
            _done = null;
            return done;
        }
        // Serves just the side that was kept; another size has to be filmed again.
        if (_kept is var (side, data) && side == (int)size.X)
            return new Painting(
                side,
                side,
                canvas =>
                {
                    using var pixels = SKImage.FromEncodedData(data);
                    canvas.DrawImage(pixels, 0, 0, SKSamplingOptions.Default);
                }
            );
        // Asked in every frame, it must keep its one place in the list. A broken one is never
        // queued again, so its error is logged once.
        if (!IsBroken && !s_asked.Contains(this))
            s_asked.Add(this);
        _side = (int)size.X;
        return null;
    }

    // ---- for the window

    /// <summary>A few of those whose meshes are built, the longest asked for first.</summary>
    public static void DrawNext(FieldPainter painter, Func<int, GpuTarget> target)
    {
        // The time is checked before each portrait, so the last one may run over. Those not ready
        // are passed over and stay in the list, while finished and broken ones leave it. The index
        // steps back because removal moves the next one into this place.
        var start = Time.Real;
        for (var i = 0; i < s_asked.Count && Time.Real - start < MostTime; i++)
            if (s_asked[i].IsReady() && (s_asked[i].IsBroken || s_asked[i].Draw(painter, target(s_asked[i]._side * Finer))))
                s_asked.RemoveAt(i--);
    }

    private bool IsReady()
    {
        // The subject is built at the first try and kept over the frames in which its meshes are
        // still missing.
        if (_subject is null)
            try
            {
                _subject = Seat();
                // Models without a shape are dropped here, which is what lets the check of the
                // meshes below rely on Shape.
                _models = [.. _subject.GetAllInChildren<Model>().Where(static model => model.Shape is not null)];
                if (_models.Count == 0)
                    throw new FormatException($"\"{text}\" has no model to be seen");
                foreach (var model in _models)
                    Pose(model, _pose);
            }
            catch (FormatException error)
            {
                // Ends the waiting: DrawNext removes it without drawing, and Take returns null
                // from now on.
                IsBroken = true;
                Log.Error($"{File}: {error.Message}");
            }
        return IsBroken || _models.TrueForAll(static model => model.Shape!.Mesh.IsCompleted);
    }

    /// <summary>
    /// Builds the subject from the first word, as an object if there is such a file, else as a bare
    /// model. The other words are settings for the first model found, though turn, crop and pose
    /// are kept in this portrait. An unknown or malformed word throws, and IsReady catches that.
    /// </summary>
    private SceneObject Seat()
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        SceneObject subject;
        if (Assets.FindFile(words[0], ".object.xml") is not null && Assets.Load<SceneObject>(words[0]) is { } template)
            subject = Templates.CopyAsleep(template, isTemplate: true);
        else
            (subject = SceneObject.NewTemplate(words[0])).Add(new Model { Path = words[0] });
        if (subject.GetInChildren<Model>() is not { } model)
            return subject;
        foreach (var word in words[1..])
        {
            var (name, value) = word.Split('=', 2) is [var before, var after]
                ? (before, after)
                : throw new FormatException($"\"{word}\" in \"{text}\" is no name=value");
            switch (name)
            {
                case "parts":
                    // Spaces already separate the settings, so parts are listed with commas:
                    // "parts=hat,cape" becomes "hat cape".
                    model.Parts = value.Replace(',', ' ');
                    break;
                case "skin":
                    model.Skin = Colour.Parse(value);
                    break;
                case "accent":
                    model.Accent = Colour.Parse(value);
                    break;
                case "mark":
                    model.Mark = Colour.Parse(value);
                    break;
                case "pose":
                    _pose = value;
                    break;
                case "turn":
                    _turn = Numbers(value, 1)[0];
                    break;
                case "crop":
                    _crop = new Vector3(Numbers(value, 3));
                    break;
                default:
                    throw new FormatException($"\"{text}\": a portrait has no '{name}'");
            }
        }
        return subject;
    }

    private float[] Numbers(string value, int count)
    {
        // What cannot be read becomes NaN, so one check rejects bad numbers as well as a wrong
        // count.
        var numbers = value
            .Split(',')
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN)
            .ToArray();
        return numbers.Length == count && !numbers.Any(float.IsNaN)
            ? numbers
            : throw new FormatException($"\"{text}\": '{value}' should be {count} numbers with commas");
    }

    private static void Pose(Model model, string state)
    {
        // The object's own animator goes before the controller that the model names. With neither,
        // the model keeps the pose it was built in.
        var controller =
            model.Object.Get<Animator>()?.Controller
            ?? (model.Controller == "" ? null : Assets.Load<AnimationController>(model.Controller));
        if (controller is not { States.Length: > 0 })
            return;
        // A named state is shown halfway through its clip, at 1 second of 2. With no name, or one
        // that is not found, the default state is shown at its start.
        var place = state == "" ? -1 : controller.FindState(Animator.Hash(state));
        if (controller.States[place < 0 ? controller.Default : place].Clip is { } clip)
            new Puppet(model.Object).Show(clip, place < 0 ? 0 : clip.Length / 2, 1, default);
    }

    /// <returns>False while the graphics card lacks a part of it.</returns>
    private bool Draw(FieldPainter painter, GpuTarget target)
    {
        // Begins inside out, so that the first sphere sets both corners.
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var (centre, radius) in _models.Select(static model => model.Sphere))
            (low, high) = (Vector3.Min(low, centre - new Vector3(radius)), Vector3.Max(high, centre + new Vector3(radius)));
        var middle = (low + high) / 2;
        // Radius of a sphere around the middle that encloses the spheres of all models.
        var reach = _models.Max(model => Vector3.Distance(model.Sphere.Centre, middle) + model.Sphere.Radius);
        var (turn, lift) = (float.DegreesToRadians(_turn), float.DegreesToRadians(Lift));
        // A vector of length 1 from the subject to the camera. At turn 0 it points along positive
        // z, raised by Lift.
        var way = new Vector3(MathF.Sin(turn) * MathF.Cos(lift), MathF.Sin(lift), MathF.Cos(turn) * MathF.Cos(lift));
        // At this distance the enclosing sphere just touches the cone of view. With half an angle
        // of 11 degrees, a reach of 1 puts the camera about 5.24 away.
        s_camera.Object.Position = middle + way * reach / MathF.Sin(float.DegreesToRadians(Angle / 2));
        s_camera.Object.LookAt(middle);
        // The portrait stays queued with its subject, and the next frame tries again.
        if (!painter.DrawAlone(_models, s_camera, target))
            return false;
        var picture = target.Read();
        // The side is copied for the callback, because a later Take may change the field before
        // the painting is made.
        var (area, side) = (Cut(picture), _side);
        _done = new Painting(
            side,
            side,
            canvas =>
            {
                using var pixels = SKImage.FromPixelCopy(
                    new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                    picture.Pixels
                );
                canvas.DrawImage(
                    pixels,
                    area,
                    new SKRect(0, 0, side, side),
                    new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
                );
                // Taken from the finished small picture, so a repeat needs neither the large
                // pixels nor the models.
                using var small = canvas.Surface!.Snapshot();
                _kept = (side, small.Encode());
            }
        );
        (_subject, _models) = (null, []); // hardly anybody asks twice
        return true;
    }

    /// <summary>The square around all that can be seen, or what the crop leaves of it.</summary>
    private SKRect Cut(Bitmap picture)
    {
        // Left and top begin at the far end and shrink. Right and bottom lie one past the last
        // visible pixel.
        var (left, top, right, bottom) = (picture.Width, picture.Height, 0, 0);
        for (var y = 0; y < picture.Height; y++)
        {
            for (var x = 0; x < picture.Width; x++)
                if (picture.Pixels[(y * picture.Width + x) * 4 + 3] > 0)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        }
        // At least 1, so an empty picture still gives a valid square, around its middle. The
        // factor leaves a margin of 1.5% on each side.
        var side = Math.Max(1, Math.Max(right - left, bottom - top)) * 1.03f;
        // Centres the square on what is visible. For x from 100 to 300 and y from 50 to 450, the
        // side is 412 and the corner (-6, 44), so it may reach beyond the picture.
        var corner = new Vector2((left + right - side) / 2, (top + bottom - side) / 2);
        // The crop counts from below, the picture from the top, hence 1 - Y. In that square, a
        // crop of .5,.8,.4 has its middle at (200, 126.4) and half a side of 82.4.
        var (middle, half) = (corner + new Vector2(_crop.X, 1 - _crop.Y) * side, _crop.Z * side / 2);
        return new SKRect(middle.X - half, middle.Y - half, middle.X + half, middle.Y + half);
    }
}

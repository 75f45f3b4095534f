/*
 * Draws contact sheets of the game's models, composed objects, open-mouthed faces and drawings,
 * found by their file endings under the asset folder. A Thing holds a path, a ground colour and a
 * way to build itself; PlayPages gives each one a stall in a shared field, builds it, and lets
 * Film set up a camera per view whose picture appears on the sheet. Building must come before
 * filming, since the cameras are placed by the measured corners of the models. Copy and Dress
 * rebuild only the visible side of a template, so that its game logic does not run here. Drawings
 * need no field and go straight onto their sheet.
 */
using System.Collections;
using System.Numerics;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Tallgrove.Screens;

/// <summary>All that is drawn, each thing with its name and beside its like.</summary>
internal static class SheetShow
{
    private const int ModelsOnPage = 30;
    private const int DrawingsOnPage = 54;
    /// <summary>
    /// In degrees. It serves both as the camera's field of view and, halved, to work out how far
    /// away the camera must stand, so the two agree.
    /// </summary>
    private const float Angle = 14;
    /// <summary>
    /// Moves the camera 8 percent further away than an exact fit.
    /// </summary>
    private const float Margin = 1.08f;
    /// <summary>
    /// Of the model's height, taken as the reach of a face's picture: a model 2 high gets .72 to
    /// each side of its mouth.
    /// </summary>
    private const float FaceShare = .36f;
    private const float Apart = 2000; // or one stands in another's picture

    /// <summary>
    /// Each name must also be that of a child in the sheet's place, where Film looks for the
    /// CameraPicture. Of Way only the direction counts, for the distance is worked out afterwards.
    /// </summary>
    private static readonly (string Name, Vector3 Way)[] s_views = [("Above", new(-1, 2.45f, -1)), ("Beside", new(1, .35f, -1))];
    /// <summary>
    /// Film recognises faces by this very array, not by its contents: an equal copy would be filmed
    /// as a whole body.
    /// </summary>
    private static readonly (string Name, Vector3 Way)[] s_faces = [("Above", new(-.6f, .2f, -1)), ("Beside", new(1, 0, -.3f))];
    private static readonly Colour s_grass = Colour.Parse("#9BDD4E");

    /// <param name="Path">Of its file.</param>
    private sealed record Thing(string Path, Colour Ground, Action<SceneObject> Build);

    /// <summary>
    /// Each model, and each object that is made of some: as the player sees it in the field, and below that from the side.
    /// </summary>
    public static IEnumerator PlayModels(Studio studio)
    {
        // Left on at the end; Studio.Close switches it off.
        studio.IsFilming = true;
        // Only objects that wear a model, even one that is switched off at first, are kept. Film
        // could not measure the others.
        var objects = Find(".object.xml")
            .Select(static path => (Path: path, Template: Assets.Load<SceneObject>(path)!))
            .Where(static one => !one.Path.StartsWith("Chapters/", StringComparison.Ordinal) && Worn(one.Template, isHidden: true).Any())
            .ToList();
        // By model path, every use of it in the objects. Since Find sorts the paths, the first
        // use, and with it the colours on the sheet, is the same on each run.
        var worn = objects.SelectMany(static one => Worn(one.Template, isHidden: true)).ToLookup(static model => model.Path);
        var planted = Find(".zone.xml")
            .SelectMany(static path => Planted(Assets.Load<ZoneFile>(path)!))
            .ToLookup(static thing => thing.Path);
        // The look of a model is chosen in this order: as a zone plants it, as an object wears it,
        // or plain with only its path. A path that a lookup does not know gives an empty sequence,
        // so FirstOrDefault falls through to the next choice.
        yield return PlayPages(
            studio,
            "models",
            Find(".model.xml")
                .Where(static path => !path.EndsWith("/Parts", StringComparison.Ordinal))
                .Select(path =>
                    planted[path].FirstOrDefault()
                    ?? new Thing(path, s_grass, stall => Dress(stall, worn[path].FirstOrDefault() ?? new Model { Path = path }))
                )
        );
        yield return PlayPages(
            studio,
            "objects",
            objects.Select(static one => new Thing(one.Path, s_grass, stall => Copy(one.Template, stall)))
        );
    }

    /// <summary>All faces with their mouths wide open, from the front and from the side.</summary>
    public static IEnumerator PlayRoars(Studio studio)
    {
        studio.IsFilming = true;
        yield return PlayPages(
            studio,
            "roars",
            Find(".object.xml")
                .Where(static path =>
                    (path.StartsWith("Ally/Model/", StringComparison.Ordinal) || path.StartsWith("Enemies/", StringComparison.Ordinal))
                    && Worn(Assets.Load<SceneObject>(path)!, isHidden: true).Any()
                )
                .Select(static path => new Thing(
                    path,
                    s_grass,
                    stall =>
                    {
                        // Dress brings an Animator along only where the source has one, so one is
                        // added where it is missing. Either way the roar replaces the controller,
                        // and it does so on the copy, not on the loaded object.
                        Copy(Assets.Load<SceneObject>(path)!, stall);
                        foreach (var model in stall.GetAllInChildren<Model>())
                            (model.Object.Get<Animator>() ?? model.Object.Add<Animator>()).Controller = Assets.Load<AnimationController>(
                                "Samples/Roar"
                            );
                    }
                )),
            s_faces
        );
    }

    /// <summary>Each drawing, large and small.</summary>
    public static IEnumerator PlayDrawings(Studio studio)
    {
        // Index counts from zero, so the first sheet of up to 54 drawings is saved as
        // "drawings-01".
        foreach (var (number, paths) in Find(".svg").Chunk(DrawingsOnPage).Index())
        {
            var sheet = studio.Show("Samples/Drawings");
            foreach (var path in paths)
            {
                // The place holds several images, and each gets the same sprite: that is how one
                // drawing appears in its different sizes.
                foreach (var image in Add(sheet, path).GetAllInChildren<Image>())
                    image.Sprite = Assets.Load<Sprite>(path);
            }
            yield return studio.Shoot($"drawings-{number + 1:00}");
        }
    }

    /// <summary>
    /// Takes up to 30 things to a page, each page with a fresh field. Without views of its own a
    /// caller gets s_views.
    /// </summary>
    private static IEnumerator PlayPages(Studio studio, string name, IEnumerable<Thing> all, (string Name, Vector3 Way)[]? views = null)
    {
        foreach (var (number, things) in all.Chunk(ModelsOnPage).Index())
        {
            var (sheet, field) = (studio.Show("Samples/Sheet"), new SceneObject("Field"));
            foreach (var thing in things)
            {
                // The count grows with each stall, which sets them 2000 apart along X. The stall
                // carries the turn, so what is built inside can keep its own.
                var stall = new SceneObject(thing.Path, field)
                {
                    LocalPosition = new Vector3(Apart * field.Children.Count, 0, 0),
                    LocalTurn = new Vector3(0, Plan.Yaw + 180, 0),
                };
                // Must precede Film, which finds and measures the models that this puts into the
                // stall.
                thing.Build(stall);
                Film(stall, Add(sheet, thing.Path), thing.Ground, views ?? s_views);
            }
            yield return studio.Shoot($"{name}-{number + 1:00}", 20);
            // Takes the stalls with their models and cameras away; the sheet itself is replaced by
            // the next call of studio.Show.
            field.Destroy();
        }
    }

    /// <summary>Paths as one loads them.</summary>
    private static IEnumerable<string> Find(string ending) =>
        Directory
            .EnumerateFiles(Assets.Folder, "*" + ending, SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(Assets.Folder, file)[..^ending.Length].Replace('\\', '/'))
            .Order(StringComparer.Ordinal);

    /// <summary>One more place on the sheet.</summary>
    private static SceneObject Add(SceneObject sheet, string path)
    {
        // "One" is the pattern and stays as it is; copies are gathered under "All" and switched
        // on, whatever the state of the pattern.
        var place = Templates.Copy(sheet.Child("One")!, sheet.Child("All"));
        place.SetActive(true);
        // Keeps the last three parts of the path: "A/B/C/Big_Tree" becomes "B/C/Big_Tree", with a
        // space of no width after each slash and underscore.
        place.Child("Name")!.Get<Label>()!.Text = string.Join("/\u200B", path.Split('/').TakeLast(3))
            .Replace("_", "_\u200B", StringComparison.Ordinal); // where it may break
        return place;
    }

    /// <summary>
    /// Sets a ground under what the stall holds and one camera for each view, then ties each camera
    /// to its picture on the sheet.
    /// </summary>
    private static void Film(SceneObject stall, SceneObject place, Colour ground, (string Name, Vector3 Way)[] views)
    {
        // Measured before the ground is added, or the ground would count as part of the thing. At
        // least one model is needed, as Aggregate throws on an empty list.
        var corners = stall.GetAllInChildren<Model>().SelectMany(Corners).ToList();
        var (low, high) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        var isFace = views == s_faces;
        // A face is centred on the anchor of its mouth, all else on the middle of the box around
        // its corners.
        var middle = isFace ? stall.GetInChildren<Model>()!.AnchorPlace("Mouth").Translation : (low + high) / 2;
        // The ground stays at 0 unless more than a quarter of the height lies below it. From -.1
        // to 2 the limit is -.525, so it stays at 0; from -1 to 1 the limit is -.5, so it sinks to
        // -1.
        var floor = low.Y < (low.Y - high.Y) / 4 ? low.Y : 0; // what flies lies around its middle
        new SceneObject("Ground", stall) { LocalPosition = new Vector3(0, floor, 0) }.Add(
            new Model
            {
                Path = "Samples/Ground",
                Height = Vector3.Distance(low, high) * .6f,
                Skin = ground,
                HasOutline = false,
                IsScenery = false,
            }
        );
        foreach (var (view, way) in views)
        {
            // A first position, good only for finding the direction. Right, Up and Forward are
            // read after LookAt, and the true distance follows below.
            var eye = new SceneObject(view, stall) { Position = middle + way };
            eye.LookAt(middle);
            // The furthest that a corner lies from the middle, sideways or upwards as this camera
            // sees it, so that the whole box fits.
            var reach = isFace
                ? stall.GetInChildren<Model>()!.Height * FaceShare
                : corners.Max(corner =>
                    MathF.Max(MathF.Abs(Vector3.Dot(corner - middle, eye.Right)), MathF.Abs(Vector3.Dot(corner - middle, eye.Up)))
                );
            // Half the angle is 7 degrees, whose tangent is about .123: a reach of 1 puts the
            // camera about 8.8 away.
            eye.Position = middle - eye.Forward * reach * Margin / MathF.Tan(float.DegreesToRadians(Angle / 2));
            // The name joins camera and sheet, and must differ for every view on a page. The path
            // in the stall's name sees to that.
            var picture = $"{stall.Name} {view}";
            // Far is 1000, half the way to the next stall, so the neighbours are not drawn.
            eye.Add(
                new Camera
                {
                    Picture = picture,
                    FieldOfView = Angle,
                    Far = Apart / 2,
                    Clear = ClearMode.Colour,
                    Background = ground * new Colour(.8f, .8f, .8f),
                }
            );
            place.Child(view)!.Get<CameraPicture>()!.Picture = picture;
        }
    }

    /// <summary>
    /// The eight corners of the model's box in the world. A Height above 0 sets the size: a shape 2
    /// high with Height 3 grows by 1.5, while 0 leaves it as it is. The three loops over two ends
    /// give each mix of low and high.
    /// </summary>
    private static IEnumerable<Vector3> Corners(Model model)
    {
        var shape = Assets.Load<ModelFile>(model.Path)!.With(model.Parts);
        var growth = model.Height > 0 ? model.Height / shape.Height : 1;
        var ends = new[] { shape.Bounds.Low * growth, shape.Bounds.High * growth };
        return from x in ends from y in ends from z in ends select Vector3.Transform(new Vector3(x.X, y.Y, z.Z), model.Object.World);
    }

    /// <summary>On its ground and in its colours.</summary>
    private static IEnumerable<Thing> Planted(ZoneFile zone)
    {
        // The stall is already turned by Plan.Yaw + 180, so 180 is taken off here and the plant
        // stands at Plan.Yaw + turn. Accent and Mark derive from the tint: grey (.5, .5, .5) gives
        // an accent of (.65, .65, .536) and a mark of (.36, .39, .4).
        Thing Show(string model, Vector3 tint, float turn) =>
            new(
                "World/" + model,
                ToColour(zone.Palette.Ground),
                stall =>
                    Dress(
                        new SceneObject(model, stall) { LocalTurn = new Vector3(0, turn - 180, 0) },
                        new Model
                        {
                            Path = "World/" + model,
                            Skin = ToColour(tint),
                            Accent = ToColour(Vector3.Lerp(tint, new Vector3(1, 1, .62f), .3f)),
                            Mark = ToColour(tint * new Vector3(.72f, .78f, .8f)),
                        }
                    )
            ); // as plants are drawn
        // Single places come before growths, and PlayModels takes the first that it finds for a
        // path, so a placed plant decides the look. A growth is shown in its first tint at the
        // middle of its range of turns: from 0 to 90 gives 45.
        return zone
            .Places.Where(static place => place.IsScenery && place.Model != "")
            .Select(place => Show(place.Model, place.Tint, place.Turn))
            .Concat(zone.Growths.Select(growth => Show(growth.Model, growth.Tints[0], (growth.Turn.From + growth.Turn.To) / 2)));
    }

    private static Colour ToColour(Vector3 rgb) => new(rgb.X, rgb.Y, rgb.Z);

    /// <param name="isHidden">Also what is switched off at first.</param>
    private static IEnumerable<Model> Worn(SceneObject template, bool isHidden) =>
        template.GetAllInChildren<Model>(isHidden).Where(static model => model.Path != "");

    /// <summary>What can be seen of the template, without what it does.</summary>
    private static void Copy(SceneObject template, SceneObject stall)
    {
        // If nothing is visible at first, switched-off children are copied as well; otherwise they
        // are left out, as the player would not see them yet.
        var isHidden = !Worn(template, isHidden: false).Any(); // it comes later, when something calls for it
        // Of the root only the scale is kept. Its place and turn are dropped, so it stands at the
        // origin of its stall.
        Add(template, new SceneObject(template.Name, stall) { LocalScale = template.LocalScale });

        // Goes down the tree and makes an object even where there is no model, because the places,
        // turns and scales of the children build on those of their parents.
        void Add(SceneObject original, SceneObject copy)
        {
            if (original.Get<AtAnchor>() is { } place)
                copy.Add(new AtAnchor { Anchor = place.Anchor });
            if (original.Get<Model>() is { Path: not "" } model)
                Dress(copy, model);
            foreach (var child in original.Children.Where(child => child.ActiveSelf || isHidden))
                Add(
                    child,
                    new SceneObject(child.Name, copy)
                    {
                        LocalPosition = child.LocalPosition,
                        LocalRotation = child.LocalRotation,
                        LocalScale = child.LocalScale,
                    }
                );
        }
    }

    /// <summary>
    /// Makes a new Model with the looks of the given one, which may belong to a loaded template and
    /// is only read. IsScenery is always false here, whatever the source says.
    /// </summary>
    private static void Dress(SceneObject thing, Model like)
    {
        thing.Add(
            new Model
            {
                Path = like.Path,
                Parts = like.Parts,
                Skin = like.Skin,
                Accent = like.Accent,
                Mark = like.Mark,
                Height = like.Height,
                Tint = like.Tint,
                Flash = like.Flash,
                FlashColour = like.FlashColour,
                HasOutline = like.HasOutline,
                Material = like.Material,
                IsScenery = false,
            }
        );
        // A Model made on the spot, as in PlayModels and Planted, has not been added to an object,
        // hence the check for null.
        if (like.Object?.Get<Animator>() is { } animator)
            thing.Add(new Animator { Controller = animator.Controller });
    }
}

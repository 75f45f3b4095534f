/*
 * Checks the game's own model files for two mistakes: pieces that float apart from the rest, and
 * soft bodies whose mesh has too few triangles to show thin limbs. FindModels lists the models
 * together with the parts they are worn with. FindLoose turns a built shape into bodies, joins
 * those that touch into heaps and yields the middles of stray heaps, while Measure compares the
 * volume of two meshes of one body. Both tests turn what they find into complaints that name the
 * model and its parts.
 */
using System.Numerics;
using Corvane.Engine.Models;
using Corvane.Engine.Shapes;

namespace Corvane.Engine.Tests;

/// <summary>Each part of the game's models holds on to the rest or stands on the ground, also when several are worn.</summary>
public sealed class LoosePartTests : GameContentFixture
{
    private const int FINE = 6000;
    /// <summary>
    /// The share of the fine mesh's volume that the model's own mesh must keep: with 1.0 at FINE
    /// triangles, .74 is a complaint and .75 is not.
    /// </summary>
    private const float LEAST_LEFT = 0.75f;

    [Fact]
    public void Nothing_hangs_in_the_air_by_mistake() =>
        Complaints.None(
            from model in FindModels().AsParallel()
            from place in FindLoose(Assets.Load<ModelFile>(model.Path)!.With(model.Parts))
            select $"""{model.Path}.model.xml with "{model.Parts}": what is around {place:0.0} touches nothing. Move it, or write loose="true" if it is steam or the like"""
        );

    /// <summary>A mesh that is coarser than a trunk breaks it into pieces.</summary>
    [Fact]
    public void No_trunk_is_thinner_than_its_mesh_can_show() =>
        Complaints.None(
            from model in FindModels().AsParallel()
            from skin in Assets.Load<ModelFile>(model.Path)!.With(model.Parts).Skins
            where Measure(skin.Body, skin.Triangles) < LEAST_LEFT * Measure(skin.Body, FINE)
            select $"""{model.Path}.model.xml with "{model.Parts}": a quarter of the Soft with {skin.Triangles} triangles is lost. Give it more, or take its thin limbs out of it"""
        );

    private static IEnumerable<(string Path, string Parts)> FindModels()
    {
        // The 10 characters cut off are ".model.xml", so "Log.model.xml" becomes "World/Log", the
        // form Assets.Load is given here.
        var things = Directory
            .GetFiles(Path.Combine(GameContent.Folder, "World"), "*.model.xml")
            .Select(static file => (Path: "World/" + Path.GetFileName(file)[..^10], Parts: ""));
        var creatures = Directory
            .GetFiles(GameContent.Folder, "*.object.xml", SearchOption.AllDirectories)
            .SelectMany(static file => Models(Node.Read(new MemoryStream(File.ReadAllBytes(file)), file)))
            .Select(static model => (Path: model.Text("path", ""), Parts: model.Text("parts", "")))
            .Where(static model => model.Path.StartsWith("Creatures/", StringComparison.Ordinal));
        // Several objects may wear the same model with the same parts; Distinct has such a pair
        // checked once.
        return things.Concat(creatures).Distinct();
    }

    /// <returns>What the mesh encloses.</returns>
    private static float Measure(SoftBody body, int triangles)
    {
        // Adds up the signed volumes of the tetrahedra between the origin and each triangle. What
        // lies outside the body cancels out, which needs a closed surface with one winding
        // throughout. The triangle (1,0,0), (0,1,0), (0,0,1) adds 1, and 1 / 6 is the volume of
        // its tetrahedron.
        var (surface, sum) = (SurfaceNet.Cover(body, triangles), 0f);
        for (var i = 0; i < surface.Triangles.Count; i += 3)
            sum += Vector3.Dot(
                surface.Points[surface.Triangles[i]],
                Vector3.Cross(surface.Points[surface.Triangles[i + 1]], surface.Points[surface.Triangles[i + 2]])
            );
        return sum / 6;
    }

    private static IEnumerable<Node> Models(Node node) => node.Children.SelectMany(Models).Concat(node.Kind == "Model" ? [node] : []);

    /// <summary>The middles of all heaps but the largest that do not reach the ground.</summary>
    private static IEnumerable<Vector3> FindLoose(ModelShape shape)
    {
        // Grows with the model: a diagonal of 2.5 allows a gap of .01.
        var gap = shape.Bounds.Size.Length() * .004f;
        var heaps = new List<List<Body>>();
        var bodies = shape
            .Skins.Select(static skin => new Body([.. skin.Body.Pieces.Where(static piece => !piece.Cuts)], skin.Body.Distance))
            .Concat(shape.Pieces.Where(static piece => !piece.IsLoose).Select(static piece => new Body([piece], piece.Distance)));
        foreach (var body in bodies)
        {
            // A body may touch several heaps at once and then joins them into one. So the heaps in
            // the end do not depend on the order of the bodies.
            var near = heaps.FindAll(heap => heap.Exists(other => other.Touches(body, gap)));
            heaps.RemoveAll(near.Contains);
            heaps.Add([body, .. near.SelectMany(static heap => heap)]);
        }
        // The largest heap is the one with the most bodies, not the biggest in size, and it is
        // passed over even if it is off the ground. Another heap is loose when its lowest point is
        // above the gap.
        return heaps
            .OrderByDescending(static heap => heap.Count)
            .Skip(1)
            .Select(static heap => heap.Aggregate(Bounds.Nothing, static (all, body) => all.With(body.Bounds)))
            .Where(bounds => bounds.Low.Y > gap)
            .Select(static bounds => (bounds.Low + bounds.High) / 2);
    }

    /// <summary>One shape, or some that have melted into each other.</summary>
    private sealed class Body(Piece[] pieces, Func<Vector3, float> distance)
    {
        private const float CutOff = .2f;

        /// <summary>
        /// Points of a piece that lie .2 or more outside the finished body are dropped, as where a
        /// cut has taken the piece away.
        /// </summary>
        private readonly Vector3[] _points =
        [
            .. pieces.SelectMany(static piece => Points(piece.Build())).Where(point => distance(point) < CutOff),
        ];

        public Bounds Bounds { get; } = pieces.Aggregate(Bounds.Nothing, static (all, piece) => all.With(piece.Bounds));

        /// <summary>
        /// The "is var" patterns are true whatever the value and just name it. The boxes, widened
        /// by the gap, must overlap on each axis before the dearer test of points runs. That one
        /// goes both ways, since a small body's points can lie in a large one that has no point
        /// near the small one.
        /// </summary>
        public bool Touches(Body other, float gap) =>
            Vector3.Max(Bounds.Low, other.Bounds.Low) is var low
            && Vector3.Min(Bounds.High, other.Bounds.High) + new Vector3(gap) is var high
            && low == Vector3.Min(low, high)
            && (Holds(other._points, gap) || other.Holds(_points, gap));

        private bool Holds(Vector3[] points, float gap) => Array.Exists(points, point => distance(point) < gap);

        /// <summary>Corners, and some between them, as long things touch in their middle.</summary>
        private static IEnumerable<Vector3> Points(Surface surface)
        {
            const int Steps = 6;
            // Index i starts an edge: 0 to 1, 1 to 2, and 2 back to 0. Step 6 is left out, because
            // the next edge begins at that corner.
            for (var i = 0; i < surface.Triangles.Count; i++)
            {
                for (var step = 0; step < Steps; step++)
                    yield return Vector3.Lerp(
                        surface.Points[surface.Triangles[i]],
                        surface.Points[surface.Triangles[i % 3 == 2 ? i - 2 : i + 1]],
                        (float)step / Steps
                    );
            }
        }
    }
}

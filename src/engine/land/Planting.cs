/*
 * Fills the zones of a terrain with plants and scenery. Grow builds one Planting, whose
 * constructor enters the marked places in Crowds, the records of taken circles; then the zones run
 * in parallel. GrowZone walks a grid of cells per rule, rolls a spot with Luck and drops it unless
 * the terrain's distances, the Crowds and the pillars allow it. What it accepts is recorded before
 * the next cell, so earlier rules get the room first. Zones write only to their own entries in
 * _crowds and _solids. Clouds needs just a ZoneFile.
 */
using System.Numerics;
using Corvane.Engine.Models;
using Corvane.Engine.Rendering;

namespace Corvane.Engine.Landscape;

/// <summary>
/// At is in the world, not on the plan, and Turn already holds Plan.Yaw. With Sway above 0 it has
/// no pillars.
/// </summary>
public readonly record struct Plant(string Model, Vector3 At, float Turn, float Size, Vector3 Tint, float Sway)
{
    public Quaternion Rotation => Angles.ToRotation(new Vector3(0, Turn, 0));
}

/// <summary>
/// Plants a chapter by the rules of its zones. Every spot depends on its cell alone, so a change of one rule or zone
/// moves nothing else.
/// </summary>
public sealed class Planting
{
    /// <summary>Room before a building, where whoever uses it stands.</summary>
    private const float Doorstep = 2.8f;

    /// <summary>Room for whoever goes round a ledge.</summary>
    private const float Passage = 2.5f;

    /// <summary>
    /// Measured after scaling: a circle of .5 stops walkers at size 1.6 (.8), but not at 1.5 (.75).
    /// </summary>
    private const float LeastPillar = .8f;

    /// <summary>Wide enough to be tried, and too narrow to turn in: the walkable area is closed there.</summary>
    internal static readonly Reach Gap = new(1.4f, 4);

    private readonly Terrain _terrain;
    private readonly Crowd[] _crowds;
    private readonly Crowd[] _solids;
    private readonly Crowd _plots = new();
    private readonly Crowd _doorsteps = new();

    private Planting(Terrain terrain)
    {
        _terrain = terrain;
        _crowds = [.. terrain.Zones.Select(_ => new Crowd())];
        _solids = [.. terrain.Zones.Select(_ => new Crowd())];
        // Places of all zones go into each crowd, since one may stand close to a border. Plants of
        // other zones are not seen there.
        foreach (var crowd in _crowds)
        {
            foreach (var place in terrain.Zones.SelectMany(zone => zone.Places))
                crowd.Take(place.At, place.Radius);
        }
        foreach (var place in terrain.Zones.SelectMany(zone => zone.Places).Where(place => place.IsPlot))
            _plots.Take(place.At, place.Sight);
        // The circle lies round the building's lower edge: with radius 4 at (0, 0) its centre is
        // (0, -4) and it reaches down to -6.8.
        foreach (var place in terrain.Zones.SelectMany(zone => zone.Places).Where(place => place.Kind == "Building"))
            _doorsteps.Take(place.At - new Vector2(0, place.Radius), Doorstep);
    }

    /// <summary>Where it stops walkers, on the plan. Small stones stop nobody, nor does what sways.</summary>
    public static IEnumerable<Pillar> FindPillars(Plant plant) =>
        plant.Sway > 0
            ? []
            : from circle in Assets.Load<ModelFile>(PlantKind.Folder + plant.Model)?.Solid ?? []
            where circle.Z * plant.Size >= LeastPillar
            select new Pillar(
                Plan.FromWorld(plant.At + Vector3.Transform(new Vector3(circle.X, 0, circle.Y) * plant.Size, plant.Rotation)),
                circle.Z * plant.Size
            );

    /// <summary>Plants and mere scenery, zone by zone.</summary>
    public static Plant[][] Grow(Terrain terrain)
    {
        var planting = new Planting(terrain);
        var plants = new Plant[terrain.Zones.Length][];
        Parallel.For(0, plants.Length, zone => plants[zone] = [.. planting.GrowZone(zone), .. Scenery(terrain.Zones[zone])]);
        return plants;
    }

    private static IEnumerable<Plant> Scenery(ZoneFile zone) =>
        zone
            .Places.Where(place => place.IsScenery && place.Model != "")
            .Select(place => new Plant(
                place.Model,
                Plan.ToWorld(place.At, zone.HeightAt(place.At)),
                Plan.Yaw + place.Turn,
                place.Size,
                place.Tint,
                Sway: 0
            ));

    /// <summary>
    /// Enumerate it once per Planting: it records what it plants while it runs, and a second pass
    /// would find its own plants in the way.
    /// </summary>
    private IEnumerable<Plant> GrowZone(int index)
    {
        var zone = _terrain.Zones[index];
        foreach (var pillar in Scenery(zone).SelectMany(FindPillars))
            _solids[index].Take(pillar.Centre, pillar.Radius);
        foreach (var rule in zone.Growths)
        {
            var half = zone.Size / 2 + new Vector2(rule.On == "deep" ? 55 : 14);
            // Counts cells from the plan's origin, not the zone's corner, so a new size shifts no
            // cell. With Every 2 and a span from 5 to 15, y runs from 2 to 7.
            for (var y = MathF.Floor((zone.Centre.Y - half.Y) / rule.Every); y * rule.Every < zone.Centre.Y + half.Y; y++)
            {
                for (var x = MathF.Floor((zone.Centre.X - half.X) / rule.Every); x * rule.Every < zone.Centre.X + half.X; x++)
                {
                    // Draws come in a fixed order: share, offset, size, tint, turn. One more in
                    // between would change those that follow.
                    var luck = new Luck((int)x, (int)y, rule.Model);
                    if (luck.Next() > rule.Share)
                        continue;
                    // The .85 leaves a strip free between cells: with Every 2, cell 3 gives 6 to
                    // 7.7 and cell 4 starts at 8.
                    var point = (new Vector2(x, y) + new Vector2(luck.Next(), luck.Next()) * .85f) * rule.Every;
                    // Grids of neighbouring zones overlap; ZoneAt leaves each point to one of
                    // them. Clump 0 skips the waves, which are shifted by the length of the
                    // model's name, so names of equal length gather in the same places.
                    if (
                        !Fits(rule, point)
                        || _terrain.ZoneAt(point) != index
                        || rule.Clump > 0 && Waves(point / 9, rule.Model.Length) < rule.Clump
                    )
                        continue;
                    var size = luck.In(rule.Size);
                    if (
                        rule.Tall > 0 && Hides(point, rule.Tall * size, rule.Room * size)
                        || !_crowds[index].HasRoom(point, rule.Room * size)
                        || rule.Sway == 0 && (!_doorsteps.HasRoom(point, rule.Room * size) || IsTrap(point, rule.Room * size))
                    )
                        continue;
                    var height = rule.On switch
                    {
                        "ledge" => zone.HeightAt(point),
                        "deep" => Terrain.Deep,
                        _ => 0,
                    };
                    var tint = rule.Tints[(int)(luck.Next() * rule.Tints.Length)];
                    var plant = new Plant(rule.Model, Plan.ToWorld(point, height), Plan.Yaw + luck.In(rule.Turn), size, tint, rule.Sway);
                    // Pillars wholly inside closed ground are dropped, as nobody reaches them: at
                    // a Room of -2 a radius of 1.5 goes, one of 2.5 stays.
                    var pillars = FindPillars(plant).Where(pillar => _terrain.Room(pillar.Centre) > -pillar.Radius).ToArray();
                    if (pillars.Any(pillar => LeavesGap(pillar, _solids[index])))
                        continue;
                    _crowds[index].Take(point, rule.Room * size);
                    foreach (var (centre, radius) in pillars)
                        _solids[index].Take(centre, radius);
                    yield return plant;
                }
            }
        }
    }

    /// <summary>Clouds lie on a zone that still sleeps, thick along its border. They drift off when it opens.</summary>
    public static IEnumerable<Plant> Clouds(ZoneFile zone)
    {
        const float Every = 4.6f;
        for (var y = -zone.Size.Y / 2; y < zone.Size.Y / 2; y += Every)
        {
            for (var x = -zone.Size.X / 2; x < zone.Size.X / 2; x += Every)
            {
                var luck = new Luck((int)x, (int)y, "Cloud");
                var point = zone.Centre + new Vector2(x + luck.Next() * 3, y + luck.Next() * 3);
                var inside = -SoftLine.ToShape(zone.Border, point);
                // From 1 unit outside to 7 inside, each cloud stays; deeper in, about one in six.
                // Only those deep spots use up the extra draw.
                if (inside < -1 || inside > 7 && luck.Next() > .16f)
                    continue;
                yield return new Plant(
                    "Cloud",
                    Plan.ToWorld(point, -.4f),
                    Plan.Yaw + luck.In(new Reach(-20, 20)),
                    luck.In(new Reach(.7f, 1.3f)),
                    Vector3.One,
                    .12f
                );
            }
        }
    }

    private bool Fits(Growth rule, Vector2 point)
    {
        float ledge = _terrain.At(_terrain.Ledge, point);
        float border = _terrain.At(_terrain.Border, point);
        // Deep rules pass through here too. Growth's default range ends at 0, on the border, so
        // they need a range that reaches outwards.
        if (!rule.Border.Holds(border))
            return false;
        // Looks 20 units up the plan: if the border is 15 away here and that point is 5 inside, -5
        // > 7 fails. Beside the land the distance hardly changes, so the spot passes.
        if (rule.On == "deep") // behind the land or beside it, never between it and the camera
            return _terrain.At(_terrain.Land, point) > 9 && _terrain.At(_terrain.Border, point + new Vector2(0, 20)) > border - 8;
        // Compares two truths: ledge rules grow only on top of a ledge, the others only off it.
        // Wall counts from the edge on both sides, hence the absolute value.
        return rule.On == "ledge" == ledge < 0
            && rule.Wall.Holds(MathF.Abs(ledge))
            && rule.Path.Holds(_terrain.At(_terrain.Path, point))
            && rule.Water.Holds(_terrain.At(_terrain.Water, point))
            && _terrain.At(_terrain.Land, point) < -.6f;
    }

    /// <summary>Nothing tall stands between the camera and a path or a plot, nor along the near edge of the chapter.</summary>
    private bool Hides(Vector2 point, float height, float room)
    {
        // Up the plan is away from the camera. A height of 5 tests 2, 3.5, 5, 6.5 and 8 units
        // behind the spot.
        for (var behind = height * .4f; behind < height * 1.7f; behind += 1.5f)
            if (_terrain.At(_terrain.Path, point + new Vector2(0, behind)) < .8f || !_plots.HasRoom(point + new Vector2(0, behind), room))
                return true;
        bool Outside(float up) => _terrain.At(_terrain.Border, point + new Vector2(0, up)) > 0;
        return Outside(0) && !Outside(9) && Outside(-12);
    }

    /// <summary>Behind a ledge or beside it one does not see why one cannot go on.</summary>
    private bool IsTrap(Vector2 point, float room)
    {
        var ledge = _terrain.At(_terrain.Ledge, point);
        // One step down the plan tells the side: in front of a ledge the distance grows by about
        // 1, beside it stays, behind it shrinks. Only the first exceeds the .5.
        return ledge > 0 && ledge < room + Passage && _terrain.At(_terrain.Ledge, point - Vector2.UnitY) < ledge + .5f;
    }

    /// <summary>Whoever is steered into it is stuck between both.</summary>
    private bool LeavesGap(Pillar pillar, Crowd solids) =>
        Gap.Holds(_terrain.Room(pillar.Centre) - pillar.Radius)
        || Gap.Holds(_terrain.Room(pillar.Centre, Terrain.Verge) - pillar.Radius)
        || solids.HasAny(pillar.Centre, pillar.Radius, Gap);

    /// <summary>Broad, cheap waves between 0 and 1: where a kind stands together.</summary>
    private static float Waves(Vector2 point, int shift) =>
        .5f + .25f * (MathF.Sin(point.X * 2.1f + shift) + MathF.Sin(point.Y * 1.7f + point.X * .8f + shift * 2.3f));

    /// <summary>Who already stands where.</summary>
    private sealed class Crowd
    {
        /// <summary>
        /// HasAny looks at the nine cells around a point, so it is sure to find only centres up to
        /// 8 away. Two radii plus the gap asked for must fit in that.
        /// </summary>
        private const float Cell = 8;

        private readonly Dictionary<(int, int), List<Vector3>> _taken = [];

        public void Take(Vector2 point, float radius)
        {
            if (radius <= 0)
                return;
            var cell = ((int)MathF.Floor(point.X / Cell), (int)MathF.Floor(point.Y / Cell));
            if (!_taken.TryGetValue(cell, out var list))
                _taken[cell] = list = [];
            list.Add(new Vector3(point, radius));
        }

        /// <summary>
        /// Touching edges count as taken; a radius of 0 fits anywhere.
        /// </summary>
        public bool HasRoom(Vector2 point, float radius) => radius <= 0 || !HasAny(point, radius, new Reach(float.NegativeInfinity, 0));

        /// <param name="gap">How far it is from edge to edge.</param>
        public bool HasAny(Vector2 point, float radius, Reach gap)
        {
            int column = (int)MathF.Floor(point.X / Cell);
            int row = (int)MathF.Floor(point.Y / Cell);
            for (var y = row - 1; y <= row + 1; y++)
            {
                for (var x = column - 1; x <= column + 1; x++)
                    if (_taken.TryGetValue((x, y), out var list))
                        foreach (var other in list)
                            if (gap.Holds(Vector2.Distance(new Vector2(other.X, other.Y), point) - other.Z - radius))
                                return true;
            }
            return false;
        }
    }
}

/// <summary>The same numbers for the same cell and model, on every machine and in every run.</summary>
internal struct Luck
{
    private uint _state = 2166136261;

    public Luck(int x, int y, string name)
    {
        foreach (var letter in name)
            _state = (_state ^ letter) * 16777619;
        // Multiplying and folding high bits down make neighbouring cells draw unlike numbers.
        // Negative cells become large unsigned ones and stay distinct.
        _state = (_state ^ (uint)x) * 2654435761;
        _state = (_state ^ _state >> 15 ^ (uint)y) * 2246822519;
        _state = (_state ^ _state >> 13) * 3266489917;
    }

    /// <summary>
    /// Each call moves the state on, so a copy of this struct repeats the draws of its source.
    /// </summary>
    public float Next() => (_state = _state * 747796405 + 2891336453) / 4294967296f;

    public float In(Reach range) => range.From + (range.To - range.From) * Next();
}

/*
 * Sends a navigation agent across a chapter's walkable land and fails where it gets stuck or where
 * the signs lead it badly. Each test calls Enter first, which builds the land and gates that all
 * later Navigation calls work on. FindPlaces then picks reachable points for starts and goals,
 * except in the gate test, which starts from the gates themselves. Run, FindEnds and the tests
 * share the one agent, so whoever moves it sets its position first. Random is seeded with 5, so a
 * failure comes back with the same trips.
 */
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Tallgrove.Tests.Game;

/// <summary>Runs against every edge of a chapter, and away from it again.</summary>
public sealed class PocketTests : IDisposable
{
    /// <summary>
    /// Directions lie 22.5 degrees apart.
    /// </summary>
    private const int WAYS = 16;
    private const int LEAST_WAYS_OUT = 2;

    // a second at the pace of the first lands
    private const float STEP = 0.3f;
    /// <summary>
    /// About 25 steps of STEP.
    /// </summary>
    private const float RUN = 7.5f;
    /// <summary>
    /// Both how far a way out of a nook must lead and how far behind a gate a runner must come.
    /// </summary>
    private const float AWAY = 3;
    private const float LONGEST_DETOUR = 15;
    private const int BEFORE_GATE = 4;
    private const int BESIDE_ROAD = 6;

    private readonly Stage _stage = new();
    private readonly NavAgent _runner = (NavAgent)new SceneObject("runner").Add(new NavAgent());
    /// <summary>
    /// Filled by Enter, so it is empty before that.
    /// </summary>
    private List<SceneObject> _gates = [];

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("Chapters/Chapter1")]
    [InlineData("Chapters/Chapter2")]
    public void NoPlaceHoldsWhoeverRunsIntoIt(string chapter)
    {
        Enter(chapter);
        // An end is held when fewer than two of the sixteen ways get more than 3 units from it.
        // Take stops at the second way out, which spares the remaining runs for open places.
        var held = FindEnds()
            .Where(end =>
                Enumerable.Range(0, WAYS).Where(way => Vector3.Distance(end, Run(end, way)) > AWAY).Take(LEAST_WAYS_OUT).Count()
                < LEAST_WAYS_OUT
            )
            .ToList();
        Assert.True(
            held.Count == 0,
            $"Hardly any way leads out of {held.Count} places, such as "
                + $"{string.Join(", ", held.Take(5).Select(place => Plan.FromWorld(place)))} on the chapter's plan. Widen them in the "
                + "zone's file, or close them."
        );
    }

    /// <summary>
    /// Whoever pushes the stick where the signs point gets there, through gates too, and hardly ever leans against anything.
    /// </summary>
    [Theory]
    [InlineData("Chapters/Chapter1")]
    [InlineData("Chapters/Chapter2")]
    public void SignsLeadPastWhatStandsThere(string chapter)
    {
        Enter(chapter);
        var (random, places, steps, brushes) = (new Random(5), FindPlaces(5), 0, 0);
        for (var i = 0; i < 25; i++)
        {
            // Each trip gets its own WayAhead, so no corners are left over from the last goal.
            // Start and goal may be the same place; the loop then ends at once and adds no steps.
            var (start, goal, way) = (places[random.Next(places.Count)], places[random.Next(places.Count)], new WayAhead());
            _runner.Object.Position = start;
            // 4000 steps of 0.3 allow for 1200 units of running before the trip counts as stuck.
            for (var left = 4000; Vector3.Distance(_runner.Object.Position, goal) > 1; steps++, _stage.Frame())
            {
                Assert.True(
                    left-- > 0,
                    $"From {Plan.FromWorld(start)} to {Plan.FromWorld(goal)} on the chapter's plan the signs lead no farther than "
                        + $"{Plan.FromWorld(_runner.Object.Position)}."
                );
                var from = _runner.Object.Position;
                _runner.Move((way.FindNext(from, goal) - from).Normalised() * STEP);
                // A step counts as a brush when it covers less than 0.285 of its 0.3 units, as
                // happens when the agent slides along an edge.
                brushes += Vector3.Distance(from, _runner.Object.Position) < STEP * 0.95f ? 1 : 0;
            }
        }
        // Integer division: 10000 steps allow 49 brushes, and fewer than 200 steps in all would
        // fail even without one.
        Assert.True(brushes < steps / 200, $"{brushes} of {steps} steps were held up");
    }

    /// <summary>On a slow machine he is far on before a way is found, and nobody can stand in the nest to which it leads.</summary>
    [Fact]
    public void SignsTurnNobodyRoundWhoFollowsThem()
    {
        const float Frame = 1 / 6f;
        const float Speed = 12;
        // Both directions have length 1, so their dot product is the cosine of the angle between
        // them: -0.3 is a turn of about 107 degrees.
        const float Back = -0.3f;
        const int FramesToNewSign = 90;
        Enter("Chapters/Chapter1");
        var (random, places) = (new Random(5), FindPlaces(5));
        // Shifted 2 units aside from a reachable place and kept where no walkable ground is found,
        // so the goal itself cannot be reached.
        var nests = places
            .Select(static place => place + new Vector3(2, 0, 0))
            .Where(static place => Navigation.Nearest(place, 0.01f) is null)
            .ToList();
        for (var i = 0; i < 15; i++)
        {
            var start = places[random.Next(places.Count)];
            var goal = nests[random.Next(nests.Count)];
            var trail = new WayAhead();
            var pin = new WayAhead();
            var last = default(Vector3);
            _runner.Object.Position = start;
            // He stands still at first, so that the trail has its way before he runs; the later
            // pins get no such time.
            for (var frame = 0; frame < 40; frame++, _stage.Frame())
                trail.Follow(start, goal);
            // Stops 5 units short, as the goal is off the walkable ground. Each frame is a sixth
            // of a second and 2 units of running.
            for (var frame = 0; Vector3.Distance(_runner.Object.Position, goal) > 5; frame++, _stage.Frame(Frame))
            {
                var from = _runner.Object.Position;
                var way = (trail.FindNext(from, goal) - from).Normalised();
                // Every 15 seconds a fresh pin starts from where he is now, to be compared with
                // the trail that he has followed from the start.
                if (frame % FramesToNewSign == 0)
                    pin = new WayAhead();
                var other = (pin.FindNext(from, goal) - from).Normalised();
                var where =
                    $"at {Plan.FromWorld(from)} on the chapter's plan, on the way from {Plan.FromWorld(start)} to {Plan.FromWorld(goal)}";
                Assert.True(frame < 1000, $"The trail ends {where}.");
                // In the first frame last is zero, so the product is 0 and passes.
                Assert.True(Vector3.Dot(way, last) > Back, $"The trail turns round {where}.");
                // A new pin without corners has found no way yet and is not judged.
                Assert.True(pin.Corners.Count == 0 || Vector3.Dot(way, other) > Back, $"A new pin leads back {where}.");
                _runner.Move(way * Speed * Frame);
                last = way;
            }
        }
    }

    /// <summary>On a slow machine, too, and whatever draws him aside: a fight, a snack, another way.</summary>
    [Theory]
    [InlineData("Chapters/Chapter1")]
    [InlineData("Chapters/Chapter2")]
    public void NoSignLeadsWhoeverStraysALongWayRound(string chapter)
    {
        const float Frame = 1 / 6f;
        const float Speed = 9;
        const int FramesAhead = 14;
        Enter(chapter);
        var (random, places, shortest, worst) = (new Random(5), FindPlaces(5), new List<Vector3>(), (Detour: 0f, Where: ""));
        for (var i = 0; i < 30; i++)
        {
            var (goal, pin, way) = (places[random.Next(places.Count)], new WayAhead(), default(Vector3));
            _runner.Object.Position = places[random.Next(places.Count)];
            for (var frame = 0; frame < 200; frame++, _stage.Frame(Frame))
            {
                // A new random heading on the level every 14 frames, thus after up to 21 units of
                // straying.
                if (frame % FramesAhead == 0)
                    way = Vector3.Transform(Vector3.UnitX, Quaternion.CreateFromYawPitchRoll(random.NextSingle() * MathF.Tau, 0, 0));
                _runner.Move(way * Speed * Frame);
                var from = _runner.Object.Position;
                pin.Follow(from, goal);
                // Judged just in the last frame of a heading, when the pin has had 14 frames to
                // catch up. With two corners or fewer there is no bend that could be a detour.
                if (frame % FramesAhead != FramesAhead - 1 || pin.Corners.Count <= 2)
                    continue;
                // Searched afresh from where he stands, as the measure for the pin. The loop ends
                // when a way is found, so the goal must be reachable, which FindPlaces sees to.
                var paths = new Footpaths();
                for (paths.Follow(from); !paths.TryFindWay(goal, shortest); )
                    paths.LookFarther();
                // Adds up the distances between neighbouring corners. A pin of 52 units where 40
                // would do is a detour of 12 and passes.
                if (pin.Length - shortest.Zip(shortest.Skip(1), Vector3.Distance).Sum() is var detour && detour > worst.Detour)
                    worst = (detour, $"from {Plan.FromWorld(from)} to {Plan.FromWorld(goal)} on the chapter's plan");
            }
        }
        Assert.True(worst.Detour < LONGEST_DETOUR, $"The signs lead {worst.Detour:0} m farther than need be {worst.Where}.");
    }

    /// <summary>He stands beside the road, and pushes the stick along it.</summary>
    [Theory]
    [InlineData("Chapters/Chapter1")]
    [InlineData("Chapters/Chapter2")]
    public void GatesLetInWhoeverRunsBesideTheRoad(string chapter)
    {
        Enter(chapter);
        // Assert.All passes on an empty list, so a chapter whose gates were not found would go
        // unnoticed.
        Assert.NotEmpty(_gates);
        Assert.All(
            _gates,
            gate =>
                Assert.All(
                    Enumerable.Range(-BESIDE_ROAD, 2 * BESIDE_ROAD + 1),
                    aside =>
                    {
                        // Starts 4 units out on the gate's Forward side and runs against Forward,
                        // so he has to come through. PassBy is asked anew at each step, as the
                        // answer depends on where he is.
                        _runner.Object.Position = gate.Position + gate.Right * aside + gate.Forward * BEFORE_GATE;
                        for (var gone = 0f; gone < 3 * RUN; gone += STEP)
                            _runner.Move(Navigation.PassBy(_runner.Object.Position, -gate.Forward) * STEP);
                        // Measured along the running direction alone, so sliding sideways does not
                        // count. He needs about 7 units of the 22.5 that he may run.
                        Assert.True(
                            Vector3.Dot(_runner.Object.Position - gate.Position, -gate.Forward) > AWAY,
                            $"{gate.Name} holds whoever comes {aside} units beside its middle, at "
                                + $"{Plan.FromWorld(_runner.Object.Position)} on the chapter's plan. Close the nook there, or let "
                                + "him pass by."
                        );
                    }
                )
        );
    }

    /// <summary>
    /// Takes just the zones and the gates out of the chapter, inactive ones too, and not the rest
    /// of its content. The short play comes before anything is asked of Navigation.
    /// </summary>
    private void Enter(string chapter)
    {
        var content = Assets.Load<SceneObject>(chapter)!;
        var land = content.GetInChildren<Land>(includeInactive: true)!;
        new SceneObject("land", layer: Layers.Find("Ground")).Add(new Land { Zones = land.Zones });
        _gates =
        [
            .. content
                .GetAllInChildren<AtPlace>(includeInactive: true)
                .Where(static place => place.Object.Name.StartsWith("Gate"))
                .Select(static place => place.Object.Copy()),
        ];
        _stage.Play(0.1);
    }

    /// <summary>
    /// Spreads the footpaths from the walkable point nearest the origin until nothing is left to
    /// look at, then tests a grid from -200 up to 700. It throws if there is no such point within
    /// 30 units.
    /// </summary>
    private static List<Vector3> FindPlaces(int gap)
    {
        var (paths, places) = (new Footpaths(), new List<Vector3>());
        paths.Follow(Navigation.Nearest(default, 30)!.Value);
        while (paths.LookFarther()) { }
        for (var x = -200; x < 700; x += gap)
        {
            for (var z = -200; z < 700; z += gap)
            {
                var place = new Vector3(x, 0, z);
                // Ground alone is not enough: an island that no path reaches has walkable points
                // too, but an infinite distance.
                if (Navigation.Nearest(place, 0.01f) is not null && paths.DistanceTo(place) is < float.PositiveInfinity)
                    places.Add(place);
            }
        }
        return places;
    }

    /// <summary>
    /// Collects where runs of less than 7.2 units, as the crow flies, come to a stop. Ends are
    /// rounded to quarter units, 12.37 to 12.25, so that many runs into one nook count as one
    /// place.
    /// </summary>
    private HashSet<Vector3> FindEnds()
    {
        var ends = new HashSet<Vector3>();
        foreach (var start in FindPlaces(2))
        {
            for (var way = 0; way < WAYS; way++)
                if (Run(start, way) is var end && Vector3.Distance(start, end) < RUN - STEP)
                    ends.Add(new Vector3(MathF.Round(end.X * 4) / 4, 0, MathF.Round(end.Z * 4) / 4));
        }
        return ends;
    }

    /// <summary>
    /// Way 0 runs along Z and way 4, a quarter turn, along X. The result is where the run ends.
    /// </summary>
    private Vector3 Run(Vector3 from, int way)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * way / WAYS);
        var goal = from + new Vector3(sin, 0, cos) * RUN;
        // With nothing in between the goal is the answer, and the agent is not moved at all.
        // Stepping is needed just where it may slide along an edge.
        if (!Navigation.RayCast(from, goal, out _))
            return goal;
        _runner.Object.Position = from;
        for (var gone = 0f; gone < RUN; gone += STEP)
            _runner.Move(new Vector3(sin, 0, cos) * STEP);
        return _runner.Object.Position;
    }
}

/*
 * Checks path finding, steering and walking agents on a ground given by a formula. The area
 * belongs to the static Navigation, so the constructor sets it anew before each test, even after
 * one that took it away. Some tests ask Navigation or Footpaths directly and read the corners
 * written into a shared list; others put a NavAgent on the stage and let frames pass to make it
 * walk. The expected places follow from the ground's measures and from one unit of clearance that
 * is kept from edges.
 */
using System.Numerics;

namespace Corvane.Engine.Tests.Navigation;

using Navigation = Engine.Navigation;

/// <summary>Two fields with a wall between them that has one gap, and an island that nobody reaches.</summary>
public sealed class NavigationTests : IDisposable
{
    /// <summary>
    /// West and East are 30 apart in a straight line, but the wall between them covers x -0.5 to
    /// 0.5 down to z -10, so only a detour around its end joins them.
    /// </summary>
    private static readonly Vector3 West = new(-15, 0, 10);
    private static readonly Vector3 East = new(15, 0, 10);
    /// <summary>
    /// Centre of a disc of radius 6. Its nearest point, at z 39, is 19 beyond the end of the fields
    /// at z 20.
    /// </summary>
    private static readonly Vector3 Island = new(0, 0, 45);

    private readonly Stage _stage = new();
    /// <summary>
    /// Handed to each search, which replaces what the last one wrote; read it before searching
    /// again.
    /// </summary>
    private readonly List<Vector3> _corners = [];

    public NavigationTests() => Navigation.SetArea(new Fields());

    public void Dispose() => _stage.Dispose();

    private sealed class Fields : IWalkArea
    {
        public Vector2 Min => new(-30, -20);
        public Vector2 Max => new(30, 60);

        /// <summary>
        /// Gives the distance to the edge, above zero inside and below zero outside. The smaller of
        /// two values cuts shapes, the larger joins them. West gives min(15, 10, 14.5) = 10, the
        /// middle of the wall at (0, 0) gives -0.5.
        /// </summary>
        public float Room(float x, float z)
        {
            // Beside the wall only x counts; past its end the distance goes to the end face or its
            // corner. For (3, -13) that is the length of (2.5, 3), about 3.9.
            var toWall = z > -10 ? MathF.Abs(x) - 0.5f : new Vector2(MathF.Max(MathF.Abs(x) - 0.5f, 0), -10 - z).Length();
            var fields = MathF.Min(MathF.Min(30 - MathF.Abs(x), 20 - MathF.Abs(z)), toWall);
            // At the island's centre the fields give 20 - 45 = -25 and the disc gives 6, so 6
            // wins.
            return MathF.Max(fields, 6 - Vector2.Distance(new(x, z), new(Island.X, Island.Z)));
        }
    }

    private static NavAgent Agent(Vector3 position, float speed = 5)
    {
        var thing = new SceneObject("agent") { Position = position };
        return (NavAgent)thing.Add(new NavAgent { Speed = speed });
    }

    private static void Near(Vector3 expected, Vector3 actual, float tolerance = 0.01f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"{actual} instead of {expected}");

    [Fact]
    public void A_way_leads_through_the_gap_in_few_corners()
    {
        Assert.True(Navigation.FindPath(West, East, _corners));
        // Both ends count as corners, so at least one must lie between them. The upper bound rules
        // out a way that follows a grid in small stairs.
        Assert.InRange(_corners.Count, 3, 6);
        Assert.Equal((West, East), (_corners[0], _corners[^1]));
        for (var i = 1; i < _corners.Count; i++)
            Assert.False(Navigation.RayCast(_corners[i - 1], _corners[i], out _));
        var length = _corners.Zip(_corners.Skip(1), Vector3.Distance).Sum();
        // Straight to the wall's end and on again is 2 * 24.7 plus the wall's own 1, about 50.4;
        // the clearance adds the rest.
        Assert.InRange(length, 50, 56); // the shortest has 50.9

        Assert.True(Navigation.FindPath(West, new(-5, 0, -3), _corners));
        Assert.Equal(2, _corners.Count);
        // The island has ground but no connection, the next goal has no ground at all; both must
        // fail.
        Assert.False(Navigation.FindPath(West, Island, _corners));
        Assert.False(Navigation.FindPath(West, new(500, 0, 0), _corners));
    }

    [Fact]
    public void Many_ways_are_found_in_one_search_that_goes_on_while_somebody_waits()
    {
        var paths = new Footpaths();
        var goals = new[] { new Vector3(-15, 0, -15), East, Island };
        var known = new float?[3];
        // Following the same point again in each frame must not start the search anew, which is
        // why Round is still 1 afterwards.
        for (var frame = 0; frame < 5; frame++, _stage.Frame())
        {
            paths.Follow(West);
            known = [.. goals.Select(paths.DistanceTo)];
        }
        // 25 is the straight way from z 10 to z -15. Infinity means that the search is sure nobody
        // gets there, whereas null means that nothing is known yet.
        Assert.Equal((1, 25f, float.PositiveInfinity), (paths.Round, known[0], known[2]));
        Assert.InRange(known[1]!.Value, 50, 60);
        Assert.True(paths.TryFindWay(East, _corners));
        Assert.Equal((West, East), (_corners[0], _corners[^1]));
        Assert.InRange(_corners.Count, 3, 6);

        // Another point opens round 2, and distances measured from the old one are no longer given
        // out.
        paths.Follow(East);
        Assert.Equal((2, null), (paths.Round, paths.DistanceTo(goals[0])));
    }

    [Fact]
    public void Shared_ways_leave_room_beside_a_house_and_still_lead_through_a_narrow_gap()
    {
        new SceneObject("house") { Position = new(-15, 0, 0) }.Add(new Obstacle { Size = new(8) });
        // The shed covers z -16.5 to -11.5 and splits the gap into 1.5 above it and 3.5 below it.
        // With one unit kept on both sides only the lower one can be passed, on a strip 1.5 wide.
        new SceneObject("shed") { Position = new(0, 0, -14) }.Add(new Obstacle { Size = new(5) });
        _stage.Frame();
        var (paths, west) = (new Footpaths(), new Vector3(-25, 0, 0));
        paths.Follow(west);
        while (paths.LookFarther()) { }

        Assert.True(paths.TryFindWay(new(-5, 0, 0), _corners));
        Assert.InRange(_corners.Count, 3, 5);
        // There is space around the house, so each leg has to pass the stricter IsEasy. The way to
        // East squeezes past the shed and is only asked for legs without an obstacle.
        Assert.All(_corners.Zip(_corners.Skip(1)), static step => Assert.True(Navigation.IsEasy(step.First, step.Second), $"{step}"));

        Assert.True(paths.TryFindWay(East, _corners));
        Assert.Equal(East, _corners[^1]);
        Assert.All(
            _corners.Zip(_corners.Skip(1)),
            static step => Assert.False(Navigation.RayCast(step.First, step.Second, out _), $"{step}")
        );
    }

    /// <summary>Pushes the stick in one direction for three seconds.</summary>
    [Theory]
    [InlineData(-9, 1, true)]
    [InlineData(0, 1, false)] // far from the wall's end
    [InlineData(-9, -1, false)] // a house
    public void Whoever_is_steered_against_something_small_steps_aside(float z, float way, bool isPast)
    {
        new SceneObject("house") { Position = new(-20, 0, -9) }.Add(new Obstacle { Size = new(3, 3) });
        _stage.Frame();
        var agent = Agent(new(-10, 0, z));
        // 180 steps of 0.13 reach 23.4 units if nothing is in the way.
        for (var i = 0; i < 180; i++)
            agent.Move(Navigation.PassBy(agent.Object.Position, new(way, 0, 0)) * 0.13f);
        // From x -10, more than 10 sideways is beyond the middle of the wall at 0 or of the house
        // at -20. Whoever is held up by the wall ends near -1.5, only 8.5 away.
        Assert.Equal(isPast, MathF.Abs(agent.Object.Position.X + 10) > 10);
    }

    [Fact]
    public void Rays_end_at_the_wall_and_points_find_the_area()
    {
        Assert.True(Navigation.RayCast(West, East, out var end));
        Near(new(-1.5f, 0, 10), end, 0.3f);
        // The point floats 3 above the ground and is still found within 1, so height does not
        // count.
        Near(West, Navigation.Nearest(West with { Y = 3 }, 1)!.Value);
        Near(new(29, 0, 0), Navigation.Nearest(new(33, 0, 0), 6)!.Value, 0.3f);
        // The nearest ground is at x 29, which is 4 away: within 6, but not within 3.
        Assert.Null(Navigation.Nearest(new(33, 0, 0), 3));
        Assert.Null(Navigation.Nearest(new(20_000, 0, 0), 5));
        Near(new(29, 0, 5), Navigation.Nearest(new(500, 0, 5), float.PositiveInfinity)!.Value, 0.3f);
    }

    [Fact]
    public void An_agent_walks_around_the_wall_and_ends_exactly_on_its_goal()
    {
        var agent = Agent(West);
        Assert.True(agent.SetDestination(East));
        Assert.True(agent is { HasPath: true, IsPathPending: false, RemainingDistance: > 50 and < 56 });
        _stage.Play(2);
        // The first leg is about 24 long and takes almost 5 seconds, so after 2 the agent is on a
        // straight line at full speed.
        Assert.Equal(5, agent.Velocity.Length(), 0.01f);
        Assert.True(Vector3.Dot(agent.Object.Forward, Vector3.Normalize(agent.Velocity)) > 0.999f);
        Assert.True(_stage.PlayUntil(() => !agent.HasPath, 12));
        Assert.Equal((East, Vector3.Zero, 0f), (agent.Object.Position, agent.Velocity, agent.RemainingDistance));
    }

    [Fact]
    public void It_stops_at_its_distance_waits_when_told_and_starts_softly()
    {
        var agent = Agent(West);
        (agent.StoppingDistance, agent.Acceleration) = (2, 10);
        agent.SetDestination(new(-5, 0, 10));
        _stage.Play(0.1);
        // 0.1 seconds at an acceleration of 10 give a speed of about 1, far from the full 5.
        Assert.InRange(agent.Velocity.X, 0.5f, 1.5f);
        agent.IsStopped = true;
        _stage.Play(0.5);
        // Stopping halts the agent at once but keeps its path, so it goes on by itself when
        // released.
        Assert.Equal((Vector3.Zero, true), (agent.Velocity, agent.HasPath));
        agent.IsStopped = false;
        _stage.Play(4);
        Near(new(-7, 0, 10), agent.Object.Position, 0.02f);
        Assert.False(agent.HasPath);
    }

    [Fact]
    public void Whoever_cannot_reach_a_goal_comes_as_near_as_it_can()
    {
        var agent = Agent(new(-10, 0, 10));
        agent.SetDestination(new(-10, 0, 24));
        _stage.Play(5);
        // The field ends at z 20, and one unit of clearance leaves 19.
        Near(new(-10, 0, 19), agent.Object.Position, 0.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_has_no_way_any_more_stands_still(bool isAreaGone)
    {
        var agent = Agent(West);
        agent.SetDestination(East);
        _stage.Play(0.5);
        if (isAreaGone)
            Navigation.SetArea(null);
        else
            agent.SetDestination(new(5000, 0, 0));
        _stage.Frame();
        Assert.Equal((Vector3.Zero, false), (agent.Velocity, agent.HasPath));
    }

    [Fact]
    public void A_chase_follows_its_prey_around_the_wall()
    {
        var (hunter, prey) = (Agent(West, 8), Agent(East, 3));
        prey.SetDestination(new(20, 0, -15));
        bool HasCaughtIt()
        {
            // The condition also steers: each time it is asked, it sends the hunter to where the
            // prey is now.
            hunter.SetDestination(prey.Object.Position);
            return Vector3.Distance(hunter.Object.Position, prey.Object.Position) < 0.5f;
        }
        Assert.True(_stage.PlayUntil(HasCaughtIt, 9));
    }

    [Fact]
    public void Steps_by_hand_glide_along_the_edge()
    {
        var agent = Agent(new(-2, 0, 10));
        for (var i = 0; i < 60; i++)
            agent.Move(new(0.1f, 0, 0.1f));
        // The z part of the steps adds up to 6 while the x part is held up by the wall.
        Near(new(-1.5f, 0, 16), agent.Object.Position, 0.3f);
        Assert.Equal(Vector3.Zero, agent.Velocity);
        agent.Move(new(40, 0, 0)); // a leap does not cross the wall
        Assert.InRange(agent.Object.Position.X, -2, -1.2f);
    }

    [Fact]
    public void Off_the_area_or_switched_off_nothing_happens()
    {
        var lost = Agent(new(500, 1, 0));
        Assert.False(lost.IsOnArea || lost.SetDestination(West));
        lost.Move(Vector3.UnitX);
        Assert.Equal(500, lost.Object.Position.X);
        Assert.True(lost.Warp(West) && lost.IsOnArea);
        lost.Enabled = false;
        Assert.False(lost.SetDestination(East));
        // False only says that there is no ground at the target; the object is moved there all the
        // same.
        Assert.False(lost.Warp(new(500, 1, 0)));
        Assert.Equal(500, lost.Object.Position.X);
    }

    [Fact]
    public void Whoever_leans_against_a_house_finds_away_from_it_and_is_found()
    {
        new SceneObject("house") { Position = new(-15, 0, 0), LocalTurn = new(0, 30, 0) }.Add(new Obstacle { Size = new(8) });
        _stage.Frame();
        for (var turn = 0f; turn < MathF.Tau; turn += 0.02f)
        {
            // The rays come from a circle around the house and end on its very edge, where
            // rounding could easily count a point as blocked.
            Navigation.RayCast(new(-15 + 12 * MathF.Cos(turn), 0, 12 * MathF.Sin(turn)), new(-15, 0, 0), out var wall);
            Assert.True(Navigation.FindPath(wall, East, _corners) && Navigation.FindPath(East, wall, _corners), $"{wall}");
        }
    }

    [Fact]
    public void A_house_blocks_the_way_while_it_stands()
    {
        var agent = Agent(new(-25, 0, 0));
        agent.SetDestination(new(-5, 0, 0));
        var house = new SceneObject("house") { Position = new(-15, 0, 0), LocalTurn = new(0, 45, 0) };
        house.Add(new Obstacle { Size = new(8) });
        _stage.Play(0.1);
        Assert.True(Navigation.RayCast(new(-25, 0, 0), new(-5, 0, 0), out var end));
        // Turned by 45 degrees, the house points a corner at the ray, half a diagonal from its
        // centre: -15 - 5.66 - 1 = -21.66.
        Near(new(-15 - 4 * MathF.Sqrt(2) - 1, 0, 0), end, 0.6f);
        var widest = 0f;
        bool HasArrived()
        {
            widest = MathF.Max(widest, MathF.Abs(agent.Object.Position.Z));
            return !agent.HasPath;
        }
        Assert.True(_stage.PlayUntil(HasArrived, 10));
        // The path was straight before the house came. Walking around the corner at z 5.66 shows
        // that it was planned anew.
        Assert.InRange(widest, 5.5f, 9);
        Near(new(-5, 0, 0), agent.Object.Position);

        agent.Object.Position = new(-15, 0, 1); // built over somebody: he can walk out, but not on through
        agent.Move(new(0, 0, -0.5f));
        // A step deeper into the house is refused, whereas the steps outwards below are allowed.
        Assert.Equal(1, agent.Object.Position.Z);
        for (var i = 0; i < 100; i++)
            agent.Move(new(0, 0, 0.1f));
        Assert.True(agent.IsOnArea);

        // The house is gone for the ray at once, without a frame in between.
        house.SetActive(false);
        Assert.False(Navigation.RayCast(new(-25, 0, 0), new(-5, 0, 0), out _));
    }

    [Fact]
    public void Hundreds_of_agents_walk_without_allocating()
    {
        var agents = Enumerable.Range(0, 300).Select(i => Agent(new(-25 + i % 20, 0, -15 + i / 20 * 2))).ToArray();
        Assert.Equal(0, Allocations.Of(Chase));

        void Chase()
        {
            // The goal changes sides after each 100 frames, so new searches are measured along
            // with plain walking.
            for (var i = 0; i < 300; i++)
            {
                foreach (var agent in agents)
                    agent.SetDestination(i % 200 < 100 ? East : West);
                _stage.Frame();
            }
        }
    }
}

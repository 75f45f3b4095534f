using System.Numerics;

namespace Corvane.Engine;

/// <summary>What can be walked on, seen from above. Asked from any thread.</summary>
public interface IWalkArea
{
    /// <summary>x and z in the world.</summary>
    Vector2 Min { get; }
    Vector2 Max { get; }

    /// <summary>How far it is to the nearest edge; negative outside. Good to within half a unit, for up to ten units.</summary>
    float Room(float x, float z);

    /// <summary>What stands on it and lets nobody through.</summary>
    IEnumerable<Pillar> Pillars => [];
}

/// <summary>Seen from above.</summary>
public readonly record struct Pillar(Vector2 Centre, float Radius);

/// <summary>The walkable area of the chapter that is shown. It is flat: heights are left out, and answers lie at 0.</summary>
public static class Navigation
{
    private const float Least = 0.05f; // nobody stands exactly on the edge
    private const float Grasp = 6;

    /// <summary>What whoever steers by hand needs beside him.</summary>
    internal const float Ease = 1.2f;

    private const float Stride = 0.5f;
    private const int MostStridesAside = 14;
    private const int StridesBeyond = 7;

    private const int MostCellsPerFrame = 4000; // about half a millisecond

    private static WalkGrid? s_grid;
    private static Task<WalkGrid>? s_measuring;
    private static readonly List<Obstacle> s_obstacles = Restart.Emptied(new List<Obstacle>());
    private static readonly WayFinder s_finder = new();
    private static int s_frame = -1;
    private static int s_budget;

    static Navigation() =>
        Restart.Register(() =>
        {
            SetArea(null);
            (s_frame, s_budget) = (-1, 0);
        });

    /// <summary>Rises when the area has changed, so that ways must be found anew.</summary>
    [Lasting]
    internal static int Version { get; private set; }

    /// <summary>Also when the same area has grown or shrunk: until it is measured, all go on as before.</summary>
    public static void SetArea(IWalkArea? area)
    {
        if (area is null || Loop.Display is null)
            s_grid = null;
        s_measuring = area is null ? null : Assets.Prepare(() => new WalkGrid(area));
        Version++;
    }

    /// <summary>Whoever asks now holds up no picture.</summary>
    public static bool IsMeasured => Loop.Display is null || s_measuring is not { IsCompleted: false };

    /// <summary>Whoever asks first about a new area waits for the rest of the measuring, which goes on while the frame is drawn.</summary>
    internal static WalkGrid? Grid
    {
        get
        {
            if (s_measuring is not { } measuring || s_grid is not null && !measuring.IsCompleted)
                return s_grid;
            Version++;
            (s_grid, s_measuring) = (measuring.GetAwaiter().GetResult(), null);
            s_finder.MakeRoom(s_grid);
            foreach (var obstacle in s_obstacles)
                s_grid.Block(obstacle.Block);
            return s_grid;
        }
    }

    internal static void Add(Obstacle obstacle)
    {
        s_obstacles.Add(obstacle);
        s_grid?.Block(obstacle.Block);
        Version++;
    }

    internal static void Remove(Obstacle obstacle)
    {
        if (!s_obstacles.Remove(obstacle))
            return;
        s_grid?.Free(obstacle.Block);
        foreach (var other in s_obstacles)
            if (Block.AreNear(other.Block, obstacle.Block))
                s_grid?.Block(other.Block);
        Version++;
    }

    /// <summary>None when nothing walkable lies within reach.</summary>
    public static Vector3? Nearest(Vector3 point, float reach) => Grid?.Nearest(Flat(point), reach) is { } there ? Upright(there) : null;

    /// <summary>Whether the straight way is blocked, and where.</summary>
    public static bool RayCast(Vector3 from, Vector3 to, out Vector3 blockedAt)
    {
        blockedAt = from;
        if (Grid is null)
            return true;
        var isBlocked = !Grid.IsStraight(Flat(from), Flat(to), out var end);
        blockedAt = Upright(end);
        return isBlocked;
    }

    /// <summary>Whether the straight way is free, and brushes against nothing but what stands at its ends.</summary>
    public static bool IsEasy(Vector3 from, Vector3 to) => Grid is not null && Grid.IsStraight(Flat(from), Flat(to), out _, Ease);

    /// <summary>Fills the corners of the way, start and goal included. False when there is none.</summary>
    public static bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        if (Grid is null || !s_finder.Find(Grid, Flat(from), Flat(to), mayFallShort: false))
            return false;
        foreach (var corner in s_finder.Corners)
            corners.Add(Upright(corner));
        return true;
    }

    /// <summary>
    /// Where whoever is steered that way goes: straight on, or aside while something small holds him up. Houses are there to be visited.
    /// </summary>
    /// <param name="way">One unit long.</param>
    public static Vector3 PassBy(Vector3 from, Vector3 way)
    {
        var (place, ahead) = (Flat(from), Flat(way) * Stride);
        if (Grid is not { } grid || grid.Room(place + ahead) >= 0 || !IsHeld(place, ahead) || IsHouse(place + ahead))
            return way;
        var right = new Vector2(ahead.Y, -ahead.X);
        for (var steps = 1; steps <= MostStridesAside; steps++)
        {
            for (var side = -1; side <= 1; side += 2)
                if (
                    place - ahead + right * (side * steps) is var corner
                    && grid.IsStraight(place - ahead, corner, out _)
                    && grid.IsStraight(corner, corner + ahead * StridesBeyond, out _)
                    && !IsHeld(place, right * side)
                )
                    return Upright(right * (side / Stride));
        }
        return way;
    }

    private static bool IsHeld(Vector2 place, Vector2 step) => Vector2.Distance(Slide(place, step), place) < Stride / 2;

    private static bool IsHouse(Vector2 place)
    {
        foreach (var obstacle in s_obstacles)
            if (!obstacle.IsPost && obstacle.Block.DistanceTo(place) < WalkGrid.Body)
                return true;
        return false;
    }

    internal static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    internal static Vector3 Upright(Vector2 point) => new(point.X, 0, point.Y);

    // ---- for agents

    internal static bool IsOnArea(Vector2 point) => Grid is not null && Grid.Room(point) > -Least;

    /// <summary>Agents that stand a little beside the area, as when a house was built over them, count from its edge.</summary>
    internal static Vector2? FindBack(Vector2 point) => Grid?.Nearest(point, Grasp);

    internal static bool IsStraight(Vector2 from, Vector2 to) => Grid is not null && Grid.IsStraight(from, to, out _);

    /// <summary>As far as the area lets it, gliding along its edge. Whoever stands beside the area can only come back.</summary>
    internal static Vector2 Slide(Vector2 from, Vector2 way)
    {
        if (Grid is not { } grid)
            return from;
        var steps = Math.Clamp((int)MathF.Ceiling(way.Length() / 0.5f), 1, 100);
        for (var i = 0; i < steps; i++)
        {
            var to = from + way / steps;
            if (grid.Room(to) < 0 && grid.Room(from) >= -Least)
                to = grid.PushIn(to);
            if (grid.Room(to) < MathF.Min(-Least, grid.Room(from)))
                break;
            from = to;
        }
        return from;
    }

    /// <summary>
    /// The way for an agent, which may end short of a goal that cannot be reached. Ways around corners take time, so
    /// there are only so many in one frame: false means to ask again in the next.
    /// </summary>
    internal static bool TryFindWay(Vector2 from, Vector2 to, List<Vector2> corners)
    {
        if (s_frame != Time.Frame)
            (s_frame, s_budget) = (Time.Frame, MostCellsPerFrame);
        if (s_budget <= 0)
            return false;
        corners.Clear();
        if (Grid is not null && s_finder.Find(Grid, from, to, mayFallShort: true))
            corners.AddRange(s_finder.Corners);
        s_budget -= s_finder.Visited;
        return true;
    }
}

using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The player's way to a goal, for whatever shows it: borders, water and closed gates lie between him and most goals.</summary>
public sealed class WayAhead
{
    /// <summary>Past the next corner, which is never reached exactly.</summary>
    private const float LOOKS_AHEAD = 4;

    private const float CUT = 0.5f, BESIDE = 1.5f;

    /// <summary>A goal that has gone no farther is still at the end of its old way.</summary>
    private const float STROLL = 3;

    /// <summary>Of two ways that are about as long, the one that he has been shown stays: nobody is sent to and fro. On long ways a share of them would be too much.</summary>
    private const float MUCH_SHORTER = 0.15f, MOST_LONGER = 8;

    /// <summary>A goal that is suddenly farther away than this is another one.</summary>
    private const float LEAP = 12;

    /// <summary>The player's: all signs share them.</summary>
    internal static Footpaths Paths { get; private set; } = new();

    static WayAhead() => Restart.Register(static () => Paths = new Footpaths());

    private readonly List<Vector3> _detour = [];
    private List<Vector3> _found = [];
    private Vector3 _goal;
    private int _round;

    /// <summary>From the player's feet to the goal. None where no way leads there, or while it is not known.</summary>
    public List<Vector3> Corners { get; private set; } = [];

    /// <summary>Nothing lies between, as far as is known.</summary>
    public bool IsStraight => Corners.Count <= 2;

    /// <summary>From the player to the goal, as one walks. Nought where no way leads there, or while it is not known.</summary>
    public float Length => Measure(Corners);

    /// <returns>Where the stick has to be pushed: x to the right, y up the screen.</returns>
    public Vector2 Find(SceneObject player, SceneObject goal)
    {
        var way = FindNext(player.Position, goal.Position) - player.Position;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Camera.Main.Alive()?.Object.Turn.Y ?? 0));
        return new Vector2(way.X * cos - way.Z * sin, way.X * sin + way.Z * cos);
    }

    /// <returns>Where to go now. The goal itself if nothing lies between, or no way leads there.</returns>
    public Vector3 FindNext(Vector3 player, Vector3 goal)
    {
        Follow(player, goal);
        return IsStraight ? goal : LookAhead();
    }

    /// <summary>Once a frame.</summary>
    public void Follow(Vector3 player, Vector3 goal)
    {
        (player.Y, goal.Y) = (0, 0);
        if (Navigation.IsEasy(player, goal))
        {
            GoStraight(player, goal);
            (_round, _goal) = (0, goal);
            return;
        }
        Paths.Follow(player);
        if (Vector3.Distance(_goal, goal) > LEAP)
            Corners.Clear();
        if (Corners.Count > 0)
            Corners[0] = player;
        if ((_round != Paths.Round || Vector3.Distance(_goal, goal) > STROLL) && Paths.TryFindWay(goal, _found))
            ChooseWay(player, goal);
        if (Corners.Count > 2 && FindBody(player, goal) is { } end)
            GoStraight(player, end);
        while (Corners.Count > 2 && Sees(Corners[2]))
            Corners.RemoveAt(1);
        if (Corners.Count > 2)
            CutCorner();
    }

    private void GoStraight(Vector3 player, Vector3 end)
    {
        Corners.Clear();
        Corners.Add(player);
        Corners.Add(end);
    }

    /// <returns>Where he touches what the goal stands in: a friend, a house. Ways end beside it, perhaps on its far side. None: something else comes first.</returns>
    private Vector3? FindBody(Vector3 player, Vector3 goal) =>
        Navigation.RayCast(player, goal, out var end) && Vector3.Distance(end, goal) < Vector3.Distance(Corners[^1], goal) + BESIDE && Navigation.IsEasy(player, end) ? end : null;

    private void ChooseWay(Vector3 player, Vector3 goal)
    {
        (_round, _goal) = (Paths.Round, goal);
        if (_found.Count > 1 && Navigation.RayCast(player, _found[1], out _) && Navigation.FindPath(player, _found[1], _detour))
        {
            _found.RemoveRange(0, 2); // he has left the place where it begins, and something lies between
            _found.InsertRange(0, _detour);
        }
        if (_found.Count > 0)
            _found[0] = player;
        if (Corners.Count > 0 && _found.Count > 0)
            Corners[^1] = _found[^1]; // beside the goal, where that lies in a nest or a house
        if (IsStraight || !IsOpen(Corners) || IsMuchShorter(Measure(_found), Length))
            (Corners, _found) = (_found, Corners);
    }

    internal static bool IsMuchShorter(float way, float shown) => shown - way > MathF.Min(shown * MUCH_SHORTER, MOST_LONGER);

    private static bool IsOpen(List<Vector3> way)
    {
        for (var i = 1; i < way.Count; i++)
            if (Navigation.RayCast(way[i - 1], way[i], out _))
                return false;
        return true;
    }

    private static float Measure(List<Vector3> way)
    {
        var length = 0f;
        for (var i = 1; i < way.Count; i++)
            length += Vector3.Distance(way[i - 1], way[i]);
        return length;
    }

    /// <summary>With room on both sides, until he has come to the next corner: there it may be narrow.</summary>
    private bool Sees(Vector3 place)
    {
        var (gone, way) = (Corners[0] - Corners[1], Corners[2] - Corners[1]);
        return Navigation.IsEasy(Corners[0], place) || (gone.Length() < BESIDE || Vector3.Dot(gone, way) > 0) && !Navigation.RayCast(Corners[0], place, out _);
    }

    /// <summary>Bit by bit, as far as the player sees: whoever is past a corner is not sent back to it by what still hides the next.</summary>
    private void CutCorner()
    {
        var (corner, way) = (Corners[1], Corners[2] - Corners[1]);
        var ahead = corner + way.Normalised() * MathF.Min(CUT, way.Length());
        if (Sees(ahead))
            Corners[1] = ahead;
    }

    private Vector3 LookAhead()
    {
        var left = LOOKS_AHEAD;
        for (var i = 1; i < Corners.Count; i++)
        {
            var step = Vector3.Distance(Corners[i - 1], Corners[i]);
            if (step >= left)
                return Vector3.Lerp(Corners[i - 1], Corners[i], left / step);
            left -= step;
        }
        return Corners[^1];
    }
}

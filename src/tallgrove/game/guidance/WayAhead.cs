using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The player's way to a goal, on foot: borders, water and closed gates lie between him and most goals.</summary>
public sealed class WayAhead
{
    private const float CUT = 0.5f;
    private const float BESIDE = 1.5f;

    /// <summary>A goal that has gone no farther is still at the end of its old way.</summary>
    private const float STROLL = 3;

    /// <summary>
    /// Of two ways that are about as long, the one that he has been shown stays: nobody is sent to and fro. On long ways a share of them
    /// would be too much.
    /// </summary>
    private const float MUCH_SHORTER = 0.15f;
    private const float MOST_LONGER = 8;

    /// <summary>A goal that is suddenly farther away than this is another one.</summary>
    private const float LEAP = 12;

    private readonly Footpaths _paths = new();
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
        _paths.Follow(player);
        if (Vector3.Distance(_goal, goal) > LEAP)
            Corners.Clear();
        if (Corners.Count > 0)
            Corners[0] = player;
        if ((_round != _paths.Round || Vector3.Distance(_goal, goal) > STROLL) && _paths.TryFindWay(goal, _found))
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

    /// <returns>Where he touches what the goal stands in: a friend, a house. Ways end beside it, perhaps on its far side. None: something
    /// else comes first.</returns>
    private Vector3? FindBody(Vector3 player, Vector3 goal) =>
        Navigation.RayCast(player, goal, out var end)
        && Vector3.Distance(end, goal) < Vector3.Distance(Corners[^1], goal) + BESIDE
        && Navigation.IsEasy(player, end)
            ? end
            : null;

    private void ChooseWay(Vector3 player, Vector3 goal)
    {
        (_round, _goal) = (_paths.Round, goal);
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

    private static bool IsMuchShorter(float way, float shown) => shown - way > MathF.Min(shown * MUCH_SHORTER, MOST_LONGER);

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
        return Navigation.IsEasy(Corners[0], place)
            || (gone.Length() < BESIDE || Vector3.Dot(gone, way) > 0) && !Navigation.RayCast(Corners[0], place, out _);
    }

    /// <summary>
    /// Bit by bit, as far as the player sees: whoever is past a corner is not sent back to it by what still hides the next.
    /// </summary>
    private void CutCorner()
    {
        var (corner, way) = (Corners[1], Corners[2] - Corners[1]);
        var ahead = corner + way.Normalised() * MathF.Min(CUT, way.Length());
        if (Sees(ahead))
            Corners[1] = ahead;
    }
}

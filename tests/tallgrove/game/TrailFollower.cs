using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>Somebody who runs along the arrows of a trail.</summary>
internal static class TrailFollower
{
    /// <summary>Past the next corner, which is never reached exactly.</summary>
    private const float LOOKS_AHEAD = 4;

    /// <returns>Where to go now. The goal itself if nothing lies between, or no way leads there.</returns>
    public static Vector3 FindNext(this WayAhead way, Vector3 player, Vector3 goal)
    {
        way.Follow(player, goal);
        if (way.IsStraight)
            return goal;
        var left = LOOKS_AHEAD;
        for (var i = 1; i < way.Corners.Count; i++)
        {
            var step = Vector3.Distance(way.Corners[i - 1], way.Corners[i]);
            if (step >= left)
                return Vector3.Lerp(way.Corners[i - 1], way.Corners[i], left / step);
            left -= step;
        }
        return way.Corners[^1];
    }
}

using System.Numerics;

namespace Tallgrove.Game;

public static class NavigatorHelper
{
    /// <summary>How large the dinosaur is drawn in the zone that it has reached.</summary>
    public static float CalculatePlayerScale() => StaticsChapterPlayerView.GetCurrentDef()?.ModelScaleFactor ?? 1;

    public static bool IsPlayerWithin(float distance, SceneObject place) =>
        StageHelper.GetPlayerTF().Exists(out var player)
        && place.Position - player.Position is var way
        && way.X * way.X + way.Z * way.Z <= distance * distance;

    /// <returns>Clockwise from the top of the screen, in degrees.</returns>
    public static float GetHeading(SceneObject start, SceneObject target)
    {
        var way = target.Position - start.Position;
        return float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)) - (Camera.Main.Alive()?.Object.Turn.Y ?? 0);
    }

    /// <summary>None: there is none left.</summary>
    public static SceneObject? FindNearest(SceneObject? start, IReadOnlyList<SceneObject> targets)
    {
        var (nearest, best) = ((SceneObject?)null, float.MaxValue);
        if (!start.Exists())
            return null;
        foreach (var target in targets)
            if (target.Exists() && Vector3.DistanceSquared(start.Position, target.Position) is var distance && distance <= best)
                (nearest, best) = (target, distance);
        return nearest;
    }
}

public static class NavMeshHelper
{
    private const float MOVEABLE_CHECK_HEIGHT = 50;

    /// <summary>The nearest place where somebody can stand; 0 0 0 when there is none around.</summary>
    public static Vector3 Calc_AvailableMovePoint(Vector3 point) => Navigation.Nearest(point, MOVEABLE_CHECK_HEIGHT) ?? default;
}

using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>What lies on the ground where a blow will land. A careful person doesn't stay there.</summary>
internal static class Marks
{
    private const float AWAY = 1, FULL_CIRCLE = 359;

    /// <summary>Null: nothing threatens him here.</summary>
    public static Vector3? FindWayOut(Vector3 place)
    {
        foreach (var mark in SceneObject.FindAll<AreaMarker>())
            if (mark.TryGetPlacedWorld(out var anchor, out var forward) && FindWayOut(mark, (place - anchor) with { Y = 0 }, forward) is { } step)
                return place + step;
        return null;
    }

    private static Vector3? FindWayOut(AreaMarker mark, Vector3 offset, Vector3 forward)
    {
        var (size, distance) = (mark.Object.LocalScale, offset.Length());
        var aside = new Vector3(forward.Z, 0, -forward.X) * (Vector3.Dot(offset, new Vector3(forward.Z, 0, -forward.X)) < 0 ? -1 : 1);
        var (ahead, apart) = (Vector3.Dot(offset, forward), Vector3.Dot(offset, aside));
        if (mark.AreaKind == EAreaMarkerType.Rectangle)
            return ahead < -AWAY || ahead > size.Y / size.X * mark.CurrentWidth + AWAY || apart > mark.CurrentWidth / 2 + AWAY ? null : aside * (mark.CurrentWidth / 2 + AWAY * 2 - apart);
        if (distance > size.X + AWAY)
            return null;
        if (mark.CurrentWidth > FULL_CIRCLE || distance < AWAY)
            return (distance < AWAY ? -forward : offset / distance) * (size.X + AWAY * 2 - distance);
        return float.RadiansToDegrees(MathF.Atan2(apart, ahead)) > mark.CurrentWidth / 2 + 10 ? null : aside * AWAY * 3;
    }
}

/*
 * Tells a simulated player where blows are about to land and where to step to avoid them. Reading
 * Seen looks for the markers in the scene and updates s_seen, which keeps each for a short while
 * after it was last found. The public FindWayOut goes through them and returns the first way out
 * that the private one works out from the shape.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>
/// What lies on the ground where a blow will land. A careful person doesn't stay there, nor step back before it has fallen.
/// </summary>
internal static class Marks
{
    /// <summary>
    /// Width is a breadth for a rectangle, but an angle in degrees for the round kinds.
    /// </summary>
    internal readonly record struct Mark(EAreaMarkerType Kind, Vector3 Anchor, Vector3 Forward, Vector3 Size, float Width);

    private const float AWAY = 1;
    private const float FULL_CIRCLE = 359;
    private const double UNTIL_IT_FALLS = 0.6;

    private static readonly Dictionary<AreaMarker, (Mark Mark, double At)> s_seen = [];

    /// <summary>Those that lie there, and those that have just gone.</summary>
    public static List<Mark> Seen
    {
        get
        {
            foreach (var marker in SceneObject.FindAll<AreaMarker>())
                if (marker.TryGetPlacedWorld(out var anchor, out var forward))
                    s_seen[marker] = (new Mark(marker.AreaKind, anchor, forward, marker.Object.LocalScale, marker.CurrentWidth), Time.Now);
            // Destroyed markers go at once, others 0.6 after they were last found. Abs also drops
            // entries from a clock that has since started again. Removing while enumerating is
            // allowed for a Dictionary in current .NET.
            foreach (var (marker, (_, at)) in s_seen)
                if (!marker.Exists() || Math.Abs(Time.Now - at) > UNTIL_IT_FALLS)
                    s_seen.Remove(marker);
            return [.. s_seen.Values.Select(static seen => seen.Mark)];
        }
    }

    /// <summary>Null: nothing threatens him here.</summary>
    public static Vector3? FindWayOut(Vector3 place)
    {
        foreach (var mark in Seen)
            if (FindWayOut(mark, (place - mark.Anchor) with { Y = 0 }) is { } step)
                return place + step;
        return null;
    }

    private static Vector3? FindWayOut(in Mark mark, Vector3 offset)
    {
        var (forward, size, distance) = (mark.Forward, mark.Size, offset.Length());
        // Points to the side he stands on, so apart is never negative.
        var aside = new Vector3(forward.Z, 0, -forward.X) * (Vector3.Dot(offset, new Vector3(forward.Z, 0, -forward.X)) < 0 ? -1 : 1);
        var (ahead, apart) = (Vector3.Dot(offset, forward), Vector3.Dot(offset, aside));
        // Size gives only the proportions; the length follows from the width. With a width of 2
        // and apart 0.5 he steps 1 + 2 - 0.5 = 2.5 and ends at 3, one beyond the limit of 2.
        if (mark.Kind == EAreaMarkerType.Rectangle)
            return ahead < -AWAY || ahead > size.Y / size.X * mark.Width + AWAY || apart > mark.Width / 2 + AWAY
                ? null
                : aside * (mark.Width / 2 + AWAY * 2 - apart);
        if (distance > size.X + AWAY)
            return null;
        // Close to the anchor the offset gives no usable direction, and dividing by a distance of
        // zero would fail, so he goes backwards.
        if (mark.Width > FULL_CIRCLE || distance < AWAY)
            return (distance < AWAY ? -forward : offset / distance) * (size.X + AWAY * 2 - distance);
        return float.RadiansToDegrees(MathF.Atan2(apart, ahead)) > mark.Width / 2 + 10 ? null : aside * AWAY * 3;
    }
}

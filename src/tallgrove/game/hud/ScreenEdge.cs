using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Where a pin at the edge of the screen has room: past all that stands there, and past the arrows that came before it.</summary>
/// <param name="padding">As a share of the screen.</param>
/// <param name="pointer">None: it came after all arrows.</param>
internal readonly struct ScreenEdge(Vector2 size, Vector2 padding, EdgePointerView? pointer)
{
    private const float REACH = EdgePointerView.ARROW_REACH;

    /// <summary>To the middle of a pin. Around such a button there is a little room, too.</summary>
    private const float OFF_HOVERING = 24;

    /// <summary>Four of them are a little more than a pin needs: the next one does not wait until it has come to rest.</summary>
    private const float ROW = 25;

    public Vector2 Padding => padding;

    /// <summary>Along the edge, and rather touching a button that hovers over the field than away from it. Where all of it is taken, a little farther in.
    /// Past the player only if there is no other room: beyond the middle it would send him the wrong way.</summary>
    public Vector2 FindRoom(Vector2 point)
    {
        var isAtSide = MathF.Abs(point.X / size.X - 0.5f) > 0.499f - padding.X;
        var (across, up) = (new Vector2(point.X < size.X / 2 ? 1 : -1, 0), new Vector2(0, point.Y < size.Y / 2 ? 1 : -1));
        var (way, away) = isAtSide ? (up, across) : (across, up);
        var place = StepAlong(point, way, OFF_HOVERING) ?? StepAlong(point, way, offHovering: 0);
        for (var next = point + away * ROW; place is null && !IsBeyondMiddle(next, away); next += away * ROW)
            place = StepAlong(next, way, OFF_HOVERING);
        return Vector2.Clamp(place ?? StepPast(point, away), new Vector2(REACH), size - new Vector2(REACH));
    }

    private bool IsBeyondMiddle(Vector2 place, Vector2 away) => Vector2.Dot(place - size / 2, away) > 0;

    /// <summary>The shorter way that ends on the screen.</summary>
    private Vector2? StepAlong(Vector2 point, Vector2 way, float offHovering)
    {
        var (inwards, outwards) = (StepPast(point, way, offHovering), StepPast(point, -way, offHovering));
        var (isInwards, isOutwards) = (IsOnEdge(inwards), IsOnEdge(outwards));
        return isOutwards && (!isInwards || Vector2.Distance(outwards, point) < Vector2.Distance(inwards, point)) ? outwards : isInwards ? inwards : null;
    }

    private bool IsOnEdge(Vector2 point)
    {
        var margin = size * padding - Vector2.One;
        return Vector2.Clamp(point, margin, size - margin) == point;
    }

    private Vector2 StepPast(Vector2 point, Vector2 way, float? offHovering = null)
    {
        Vector2 start;
        do
        {
            start = point;
            TakenPlaces.StepPast(REACH, way, ref point);
            if (offHovering is { } reach)
                TakenPlaces.StepPastHovering(reach, way, ref point);
            if (TakenPlaces.OfPlayer is { } player)
                TakenPlaces.StepPast(player, REACH, way, ref point);
            EdgePointerView.StepPastPointers(REACH, way, ref point, before: pointer);
        }
        while (point != start);
        return point;
    }
}

using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Where a pin at the edge of the screen has room: past all that stands there, and past the arrows that came before it.</summary>
/// <param name="padding">As a share of the screen.</param>
/// <param name="pointer">None: it came after all arrows.</param>
internal readonly struct ScreenEdge(Vector2 size, Vector2 padding, EdgePointerView? pointer)
{
    private const float REACH = EdgePointerView.ARROW_REACH;

    public Vector2 Padding => padding;

    /// <summary>Along the edge. Where all of it is taken, away from it, and rather below or above the player than past him: beyond the middle it would send him the wrong way.</summary>
    public Vector2 FindRoom(Vector2 point)
    {
        var isAtSide = MathF.Abs(point.X / size.X - 0.5f) > 0.499f - padding.X;
        var (across, up) = (new Vector2(point.X < size.X / 2 ? 1 : -1, 0), new Vector2(0, point.Y < size.Y / 2 ? 1 : -1));
        var (way, away) = isAtSide ? (up, across) : (across, up);
        var place = StepAlong(point, way) ?? StepPast(point, away);
        for (var next = point + away * REACH; IsBeyondMiddle(place, away) && !IsBeyondMiddle(next, away); next += away * REACH)
            place = StepAlong(next, way) ?? place;
        return Vector2.Clamp(place, new Vector2(REACH), size - new Vector2(REACH));
    }

    private bool IsBeyondMiddle(Vector2 place, Vector2 away) => Vector2.Dot(place - size / 2, away) > 0;

    /// <summary>The shorter way that ends on the screen.</summary>
    private Vector2? StepAlong(Vector2 point, Vector2 way)
    {
        var (inwards, outwards) = (StepPast(point, way), StepPast(point, -way));
        var (isInwards, isOutwards) = (IsOnEdge(inwards), IsOnEdge(outwards));
        return isOutwards && (!isInwards || Vector2.Distance(outwards, point) < Vector2.Distance(inwards, point)) ? outwards : isInwards ? inwards : null;
    }

    private bool IsOnEdge(Vector2 point)
    {
        var margin = size * padding - Vector2.One;
        return Vector2.Clamp(point, margin, size - margin) == point;
    }

    private Vector2 StepPast(Vector2 point, Vector2 way)
    {
        Vector2 start;
        do
        {
            start = point;
            TakenPlaces.StepPast(REACH, way, ref point);
            if (TakenPlaces.OfPlayer is { } player)
                TakenPlaces.StepPast(player, REACH, way, ref point);
            EdgePointerView.StepPastPointers(REACH, way, ref point, before: pointer);
        }
        while (point != start);
        return point;
    }
}

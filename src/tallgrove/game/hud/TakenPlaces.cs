using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What has its place on the main screen. Whatever floats over the field steps aside for it.</summary>
public static class TakenPlaces
{
    private static readonly List<RectTransform> s_all = Restart.Emptied(new List<RectTransform>());

    /// <summary>For as long as it is to be seen.</summary>
    public static void Add(RectTransform place)
    {
        s_all.RemoveAll(static taken => !taken.Exists());
        s_all.Add(place);
    }

    /// <summary>Up or down, to that side of it.</summary>
    /// <param name="reach">Half the size of what stands at the point.</param>
    public static void StepPast(float reach, int inwards, ref Vector2 point)
    {
        foreach (var taken in s_all)
            if (taken.Exists() && taken.Object.ActiveInHierarchy)
                StepPast(taken.Bounds, reach, inwards, ref point);
    }

    public static void StepPast(in Rect area, float reach, int inwards, ref Vector2 point)
    {
        var room = area.Size / 2 + new Vector2(reach);
        if (MathF.Abs(area.Centre.X - point.X) < room.X && MathF.Abs(area.Centre.Y - point.Y) < room.Y - 0.1f)
            point.Y = area.Centre.Y + inwards * room.Y;
    }

    /// <summary>The shortest way towards the middle of the screen on which that area comes to lie on none of them.</summary>
    public static Vector2 GetWayAside(Rect area)
    {
        var (start, middle) = (area.Min, Interface.Size / 2);
        foreach (var taken in s_all)
        {
            if (!taken.Exists() || !taken.Object.ActiveInHierarchy || taken.Bounds is var place && !place.Overlaps(area))
                continue;
            var sideways = place.Centre.X > middle.X ? place.X - area.Right : place.Right - area.X;
            var upright = place.Centre.Y > middle.Y ? place.Y - area.Top : place.Top - area.Y;
            area = MathF.Abs(sideways) < MathF.Abs(upright) ? area with { X = area.X + sideways } : area with { Y = area.Y + upright };
        }
        return area.Min - start;
    }
}

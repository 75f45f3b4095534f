using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What has its place on the main screen. Whatever floats over the field steps aside for it.</summary>
public static class TakenPlaces
{
    /// <summary>
    /// How far the bars at the top reach down, and how far the row of buttons below them, behind which nobody sees the field.
    /// </summary>
    public const float BARS = 150;
    public const float TOP = 258;

    private const float PLAYERS_HEIGHT = 4;
    private const float WITH_HAT = 1.3f;
    private const float LARGEST_BUTTON = 100;
    private const float EDGE = 50;
    private const float ABOVE_FACE = 16;
    private const float TIP = 24;
    private const float PIN = 100;
    private const float FACE = 60;

    private static readonly List<RectTransform> s_all = Restart.Emptied(new List<RectTransform>());
    private static readonly List<RectTransform> s_pins = Restart.Emptied(new List<RectTransform>());

    /// <summary>For whoever steps aside right now.</summary>
    private static readonly List<Rect> s_obstacles = Restart.Emptied(new List<Rect>());

    /// <summary>The player himself, from his feet to his brow.</summary>
    public static Rect? OfPlayer
    {
        get
        {
            if (!StageHelper.GetPlayer().Exists(out var player) || !Camera.Main.Exists(out var camera))
                return null;
            return GetBody(
                camera,
                player.Object.Position,
                player.Object.Position + new Vector3(0, PLAYERS_HEIGHT * player.GetModelScaleFactor(), 0)
            );
        }
    }

    /// <summary>About as wide as high.</summary>
    public static Rect GetBody(Camera camera, Vector3 feet, Vector3 hat)
    {
        var (low, high) = (camera.ToScreen(feet), camera.ToScreen(hat));
        var half = (high.Y - low.Y) / 2;
        return Rect.Between(new Vector2(low.X - half, low.Y), new Vector2(low.X + half, high.Y));
    }

    /// <summary>For as long as it is to be seen.</summary>
    public static void Add(RectTransform place) => s_all.AddToLiving(place);

    private static bool IsShown(RectTransform place) => place.Exists() && place.Object.ActiveInHierarchy;

    /// <summary>The player sees that point of the field: it lies well within the picture, and nothing stands before it.</summary>
    public static bool IsSeen(Vector3 point, out Vector2 place, float edge = EDGE) =>
        CamContainer.IsInPicture(point, out place, edge) && !IsHidden(place);

    /// <summary>
    /// Something stands before that point that is large enough to hide what is there: the counters or the cards, and no button.
    /// </summary>
    public static bool IsHidden(Vector2 point)
    {
        if (point.Y > Interface.Size.Y - TOP)
            return true;
        foreach (var taken in s_all)
        {
            if (!IsShown(taken))
                continue;
            var place = taken.Bounds;
            var fromSide = MathF.Min(point.X - place.X, place.Right - point.X);
            var fromEnd = MathF.Min(point.Y - place.Y, place.Top - point.Y);
            if (MathF.Min(fromSide, fromEnd) > LARGEST_BUTTON / 2)
                return true;
        }
        return false;
    }

    /// <summary>Puts it over somebody in the field, or beside what has its place there.</summary>
    /// <param name="canBeBelow">Where it would come down upon his face it may stand at his feet instead.</param>
    /// <returns>It stands there.</returns>
    public static bool Hover(RectTransform element, SceneObject? target, bool canBeBelow = false)
    {
        if (!target.Exists() || !Camera.Main.Exists(out var camera))
            return false;
        var (point, top) = (camera.ToScreen(target.Position).AsVector2(), Interface.Size.Y);
        element.Position = point.Y > top - TOP ? point with { Y = MathF.Max(point.Y, top) } : point;
        if (!new Rect(0, 0, Interface.Size.X, top).Contains(element.Position)) // it goes out of sight with whom it belongs to
            return false;
        element.Position -= new Vector2(0, MathF.Max(element.Bounds.Top - (top - BARS), 0));
        var over = element.Bounds;
        var (way, isBelow) = (GetWayAside(over), false);
        if (canBeBelow && way.Y < -ABOVE_FACE && OfPlayer is { } player)
        {
            var below = over with { Y = GetGround(camera, target.Position) - TIP - over.Height };
            isBelow = !(player with { Y = player.Centre.Y }).Overlaps(below); // the player's face is to be seen, too
            way = isBelow ? below.Min - over.Min + GetWayAside(below) : way;
        }
        element.Position += way;
        return isBelow;
    }

    /// <summary>Where a pin stands that belongs there: as near as it hides neither card, button, player nor other pin, and none hides it.</summary>
    public static Vector2 FindRoomForPin(RectTransform pin, Vector2 point)
    {
        if (!s_pins.Contains(pin))
            s_pins.AddToLiving(pin);
        FindObstacles();
        FieldSign.AddPlacesTo(s_obstacles);
        if (OfPlayer is { } player)
            s_obstacles.Add(player with { Height = player.Height * WITH_HAT }); // a pin stays for as long as he rests
        for (var i = 0; s_pins[i] != pin; i++) // those that came first keep their place
            if (IsShown(s_pins[i]))
                s_obstacles.Add(Rect.Around(s_pins[i].Position, new Vector2(FACE / 2)));
        var area = Rect.Around(point, new Vector2(PIN / 2));
        return IsFree(area) ? point : (FindNearestFree(area, IsShown(pin) ? pin.Position : null) ?? area).Centre;
    }

    /// <summary>Where on the screen the ground is on which the player stands, below that point of the field.</summary>
    private static float GetGround(Camera camera, Vector3 point) =>
        camera.ToScreen(point with { Y = StageHelper.GetPlayer()!.Object.Position.Y }).Y;

    /// <summary>The shortest way on which that area comes to lie on none of them.</summary>
    public static Vector2 GetWayAside(Rect area)
    {
        FindObstacles();
        return IsFree(area) ? Vector2.Zero : (FindNearestFree(area) ?? area).Min - area.Min;
    }

    private static void FindObstacles()
    {
        s_obstacles.Clear();
        foreach (var taken in s_all)
            if (IsShown(taken))
                s_obstacles.Add(taken.Bounds);
    }

    /// <summary>None: there is no room on the screen.</summary>
    /// <param name="now">Where it stands: it does not leap to and fro between two places that are as good.</param>
    private static Rect? FindNearestFree(in Rect area, Vector2? now = null)
    {
        var (nearest, least) = ((Rect?)null, float.MaxValue);
        for (var column = -1; column < 2 * s_obstacles.Count; column++)
        {
            var x = GetColumn(column, area);
            if (MathF.Abs(x - area.X) >= least)
                continue;
            for (var row = -1; row < 2 * s_obstacles.Count; row++)
            {
                var place = area with { X = x, Y = GetRow(row, area) };
                var way = Vector2.Distance(place.Min, area.Min) + Vector2.Distance(place.Centre, now ?? place.Centre) / 8;
                if (way < least && IsOnScreen(place) && IsFree(place))
                    (nearest, least) = (place, way);
            }
        }
        return nearest;
    }

    /// <summary>Its own, or close to either side of one of them.</summary>
    private static float GetColumn(int index, in Rect area) =>
        index < 0 ? area.X
        : index % 2 == 0 ? s_obstacles[index / 2].X - area.Width
        : s_obstacles[index / 2].Right;

    private static float GetRow(int index, in Rect area) =>
        index < 0 ? area.Y
        : index % 2 == 0 ? s_obstacles[index / 2].Y - area.Height
        : s_obstacles[index / 2].Top;

    private static bool IsOnScreen(in Rect area) =>
        area is { X: >= 0, Y: >= 0 } && area.Right <= Interface.Size.X && area.Top <= Interface.Size.Y - BARS;

    private static bool IsFree(in Rect area)
    {
        var inner = area.Within(Vector4.One); // whoever only touches it does not mind
        foreach (var place in s_obstacles)
            if (place.Overlaps(inner))
                return false;
        return true;
    }

    /// <summary>How far one can go to both sides at the height of that area.</summary>
    public static (float Left, float Right) GetRoom(in Rect area)
    {
        var room = (0f, Interface.Size.X);
        foreach (var taken in s_all)
            if (IsShown(taken))
                Narrow(taken.Bounds, area, ref room);
        return room;
    }

    private static void Narrow(in Rect place, in Rect area, ref (float Left, float Right) room)
    {
        if (place.Y >= area.Top || place.Top <= area.Y)
            return;
        if (place.Centre.X < Interface.Size.X / 2)
            room.Left = MathF.Max(room.Left, place.Right);
        else
            room.Right = MathF.Min(room.Right, place.X);
    }
}

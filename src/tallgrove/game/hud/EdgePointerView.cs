using System.Numerics;

namespace Tallgrove.Game;

/// <summary>An arrow at the edge of the screen, for as long as its target is out of sight.</summary>
public abstract class EdgePointerView : UIBase
{
    private const float ARROW_MOVE_FACTOR = 15, ARROW_ROTATE_FACTOR = 15, DISTANCE_BELOW = 0.75f;

    /// <summary>From the middle of a sign to its tip.</summary>
    internal const float ARROW_REACH = 62;

    private static readonly List<EdgePointerView> s_pointers = Restart.Emptied(new List<EdgePointerView>());

    [Set] private float _viewportPaddingX = 0.05f, _viewportPaddingY = 0.025f;
    [Set] private RectTransform _RTF = null!, _viewportRTF = null!, _arrowPivotRTF = null!, _panelIconRTF = null!;

    private readonly WayAhead _way = new();
    private SceneObject? _startTF, _targetTF;

    public void Init()
    {
        _RTF.SetFullStretch();
        s_pointers.Add(this);
    }

    public void SetTarget(SceneObject? start, SceneObject? target)
    {
        (_startTF, _targetTF) = (start, target);
        Object.SetActive(target.Exists());
    }

    public void ClearTarget() => SetTarget(null, null);

    /// <summary>For what floats over the field: between the arrows.</summary>
    public static void Narrow(in Rect area, ref (float Left, float Right) room)
    {
        foreach (var pointer in s_pointers)
            if (pointer.Exists() && pointer._arrowPivotRTF.Object.ActiveInHierarchy)
                TakenPlaces.Narrow(pointer.Reach(ARROW_REACH), area, ref room);
    }

    /// <summary>For what else points somewhere: up or down, so that it stays at its edge, and first towards the middle. Where the edge is full, beside them.</summary>
    public static Vector2 GetWayAlongEdge(Rect area)
    {
        var towardsMiddle = Interface.Size / 2 - area.Centre;
        var upright = new Vector2(0, towardsMiddle.Y > 0 ? 1 : -1);
        return FindWayPast(area, upright) ?? FindWayPast(area, -upright) ?? GetWayBeside(area, new Vector2(towardsMiddle.X > 0 ? 1 : -1, 0));
    }

    /// <summary>Never on the player's face.</summary>
    private static Vector2 GetWayBeside(in Rect area, Vector2 direction)
    {
        var point = area.Centre + GetWayPast(area, direction);
        if (TakenPlaces.OfPlayer is { } player)
            TakenPlaces.StepPast(player, area.Width / 2, new Vector2(point.X < player.Centre.X ? -1 : 1, 0), ref point);
        return point - area.Centre;
    }

    /// <summary>None: something else stands there.</summary>
    private static Vector2? FindWayPast(in Rect area, Vector2 direction)
    {
        var way = GetWayPast(area, direction);
        var place = new Rect(area.X + way.X, area.Y + way.Y, area.Width, area.Height);
        return TakenPlaces.GetWayAside(place) == Vector2.Zero && !IsAtPlayer(place) ? way : null;
    }

    /// <summary>Over him, or over the distance below his feet.</summary>
    private static bool IsAtPlayer(in Rect place) =>
        TakenPlaces.OfPlayer is { } player && new Rect(player.X, player.Y - player.Height * DISTANCE_BELOW, player.Width, player.Height * (1 + DISTANCE_BELOW)).Overlaps(place);

    private static Vector2 GetWayPast(in Rect area, Vector2 direction)
    {
        var (point, start) = (area.Centre, default(Vector2));
        while (point != start)
        {
            start = point;
            StepPastPointers(area.Width / 2, direction, ref point, before: null);
        }
        return point - area.Centre;
    }

    /// <param name="before">Those that came later step aside for it themselves.</param>
    private static void StepPastPointers(float reach, Vector2 way, ref Vector2 point, EdgePointerView? before)
    {
        foreach (var pointer in s_pointers)
            if (pointer == before)
                break;
            else if (pointer.Exists() && pointer._arrowPivotRTF.Object.ActiveInHierarchy)
                TakenPlaces.StepPast(pointer.Reach(ARROW_REACH / 2), reach, way, ref point);
    }

    private Rect Reach(float far) => Rect.Between(_arrowPivotRTF.Centre - new Vector2(far), _arrowPivotRTF.Centre + new Vector2(far));

    protected override void OnLateUpdate()
    {
        var isNeeded = _startTF.Exists() && _targetTF.Exists() && Camera.Main.Exists() && IsOutOfSight(Camera.Main.ToScreen(_targetTF.Position)) && Point(_way.Find(_startTF, _targetTF));
        _arrowPivotRTF.Object.SetActive(isNeeded);
    }

    private bool IsOutOfSight(Vector3 point)
    {
        var size = new Vector2(_viewportRTF.Width, _viewportRTF.Height);
        var padding = size * new Vector2(_viewportPaddingX, _viewportPaddingY);
        var place = point.AsVector2();
        return point.Z < 0 || Vector2.Clamp(place, padding, size - padding) != place || TakenPlaces.IsHidden(place);
    }

    /// <summary>Where that way leaves a rectangle around the middle of the screen.</summary>
    internal static Vector2 ToBorder(Vector2 way, Vector2 halfSize)
    {
        var share = Vector2.Abs(way / halfSize);
        var longest = MathF.Max(share.X, share.Y);
        return longest < 1e-5f ? new Vector2(0, halfSize.Y) : way / longest;
    }

    private bool Point(Vector2 way)
    {
        var size = new Vector2(_viewportRTF.Width, _viewportRTF.Height);
        var goal = StepAside(size / 2 + ToBorder(way, size * (new Vector2(0.5f) - new Vector2(_viewportPaddingX, _viewportPaddingY))));
        var isNew = !_arrowPivotRTF.Object.ActiveSelf;
        _arrowPivotRTF.AnchoredPosition = Vector2.Lerp(_arrowPivotRTF.AnchoredPosition, goal, isNew ? 1 : MathF.Min(ARROW_MOVE_FACTOR * Time.Delta, 1));
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X) - MathF.PI / 2);
        _arrowPivotRTF.Object.LocalRotation = Quaternion.Slerp(_arrowPivotRTF.Object.LocalRotation, turn, isNew ? 1 : MathF.Min(ARROW_ROTATE_FACTOR * Time.Delta, 1));
        _panelIconRTF.Object.Rotation = _viewportRTF.Object.Rotation;
        return true;
    }

    /// <summary>Along its edge, past all that stands there and past the arrows that came first. Where all of it is taken, away from it, and rather below or above the player than past him: beyond the middle it would send him the wrong way.</summary>
    private Vector2 StepAside(Vector2 point)
    {
        var size = new Vector2(_viewportRTF.Width, _viewportRTF.Height);
        var isAtSide = MathF.Abs(point.X / size.X - 0.5f) > 0.499f - _viewportPaddingX;
        var (across, up) = (new Vector2(point.X < size.X / 2 ? 1 : -1, 0), new Vector2(0, point.Y < size.Y / 2 ? 1 : -1));
        var (way, away) = isAtSide ? (up, across) : (across, up);
        var place = StepAlong(point, way, size) ?? StepPast(point, away);
        for (var next = point + away * ARROW_REACH; IsBeyondMiddle(place) && !IsBeyondMiddle(next); next += away * ARROW_REACH)
            place = StepAlong(next, way, size) ?? place;
        return Vector2.Clamp(place, new Vector2(ARROW_REACH), size - new Vector2(ARROW_REACH));

        bool IsBeyondMiddle(Vector2 place) => Vector2.Dot(place - size / 2, away) > 0;
    }

    /// <summary>The shorter way that ends on the screen.</summary>
    private Vector2? StepAlong(Vector2 point, Vector2 way, Vector2 size)
    {
        var (inwards, outwards) = (StepPast(point, way), StepPast(point, -way));
        var (isInwards, isOutwards) = (IsOnEdge(inwards, size), IsOnEdge(outwards, size));
        return isOutwards && (!isInwards || Vector2.Distance(outwards, point) < Vector2.Distance(inwards, point)) ? outwards : isInwards ? inwards : null;
    }

    private bool IsOnEdge(Vector2 point, Vector2 size)
    {
        var padding = size * new Vector2(_viewportPaddingX, _viewportPaddingY) - Vector2.One;
        return Vector2.Clamp(point, padding, size - padding) == point;
    }

    private Vector2 StepPast(Vector2 point, Vector2 way)
    {
        Vector2 start;
        do
        {
            start = point;
            TakenPlaces.StepPast(ARROW_REACH, way, ref point);
            if (TakenPlaces.OfPlayer is { } player)
                TakenPlaces.StepPast(player, ARROW_REACH, way, ref point);
            StepPastPointers(ARROW_REACH, way, ref point, before: this);
        }
        while (point != start);
        return point;
    }
}

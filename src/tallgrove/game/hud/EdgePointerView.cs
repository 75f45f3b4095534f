using System.Numerics;

namespace Tallgrove.Game;

/// <summary>An arrow at the edge of the screen, for as long as its target is out of sight.</summary>
public abstract class EdgePointerView : UIBase
{
    private const float ARROW_MOVE_FACTOR = 15, ARROW_ROTATE_FACTOR = 15;

    /// <summary>From the middle of a sign to its tip.</summary>
    internal const float ARROW_REACH = 62;

    private static readonly List<EdgePointerView> s_pointers = Restart.Emptied(new List<EdgePointerView>());

    [Set] private float _viewportPaddingX = 0.05f, _viewportPaddingY = 0.025f;
    [Set] private RectTransform _RTF = null!, _viewportRTF = null!, _arrowPivotRTF = null!, _panelIconRTF = null!;

    private readonly WayAhead _way = new();
    private SceneObject? _startTF, _targetTF;
    private float _targetHeight;

    public void Init()
    {
        _RTF.SetFullStretch();
        s_pointers.AddToLiving(this);
    }

    public void SetTarget(SceneObject? start, SceneObject? target)
    {
        (_startTF, _targetTF) = (start, target);
        _targetHeight = target.Exists() ? (target.GetInChildren<Model>()?.Height ?? 0) * target.Scale.Y : 0;
        Object.SetActive(target.Exists());
    }

    public void ClearTarget() => SetTarget(null, null);

    /// <param name="before">Those that came later step aside for it themselves.</param>
    internal static void StepPastPointers(float reach, Vector2 way, ref Vector2 point, EdgePointerView? before)
    {
        foreach (var pointer in s_pointers)
            if (pointer == before)
                break;
            else if (pointer.Exists() && pointer._arrowPivotRTF.Object.ActiveInHierarchy)
                TakenPlaces.StepPast(Rect.Around(pointer._arrowPivotRTF.Centre, new Vector2(ARROW_REACH / 2)), reach, way, ref point);
    }

    protected override void OnLateUpdate()
    {
        var isNeeded = _startTF.Exists() && _targetTF.Exists()
            && !IsAnyPartSeen(_targetTF.Position) && Point(_way.Find(_startTF, _targetTF));
        _arrowPivotRTF.Object.SetActive(isNeeded);
    }

    /// <summary>Of a tall guest the cards may hide only the feet, and the counters only the head.</summary>
    private bool IsAnyPartSeen(Vector3 feet)
    {
        for (var part = 0; part <= 2; part++)
            if (TakenPlaces.IsSeen(feet + new Vector3(0, _targetHeight * part / 2, 0), out _))
                return true;
        return false;
    }

    /// <summary>Where that way leaves a rectangle around the middle of the screen.</summary>
    internal static Vector2 ToBorder(Vector2 way, Vector2 halfSize)
    {
        var share = Vector2.Abs(way / halfSize);
        var longest = MathF.Max(share.X, share.Y);
        return longest < 1e-5f ? new Vector2(0, halfSize.Y) : way / longest;
    }

    /// <summary>Where a sign at the edge points: to the target itself if it is in the picture, beneath the counters, say.</summary>
    /// <param name="target">None: something lies between, and whoever went straight on would stand before it.</param>
    /// <param name="way">How one walks there.</param>
    internal static Vector2 Aim(Vector2 sign, SceneObject? target, Vector2 way) => target.Exists() && CamContainer.IsInPicture(target.Position, out var place) ? place - sign : way;

    private bool Point(Vector2 way)
    {
        var size = new Vector2(_viewportRTF.Width, _viewportRTF.Height);
        var edge = new ScreenEdge(size, new Vector2(_viewportPaddingX, _viewportPaddingY), this);
        var goal = edge.FindRoom(size / 2 + ToBorder(way, size * (new Vector2(0.5f) - edge.Padding)));
        var isNew = !_arrowPivotRTF.Object.ActiveSelf;
        _arrowPivotRTF.AnchoredPosition = Vector2.Lerp(_arrowPivotRTF.AnchoredPosition, goal, isNew ? 1 : MathF.Min(ARROW_MOVE_FACTOR * Time.Delta, 1));
        way = Aim(_arrowPivotRTF.Centre, _way.IsStraight ? _targetTF : null, way);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X) - MathF.PI / 2);
        _arrowPivotRTF.Object.LocalRotation = Quaternion.Slerp(_arrowPivotRTF.Object.LocalRotation, turn, isNew ? 1 : MathF.Min(ARROW_ROTATE_FACTOR * Time.Delta, 1));
        _panelIconRTF.Object.Rotation = _viewportRTF.Object.Rotation;
        return true;
    }
}

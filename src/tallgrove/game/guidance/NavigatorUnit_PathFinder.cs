/*
 * Lays a row of arrows along the walking way to the goal and lets them march towards it. Refresh
 * first has WayAhead bring the corners up to date, then TrackingArrows measures even steps along
 * those corners and gives each slot its place, and PathArrow glides there and fades in or out.
 * _progress moves the slots forward while _arrowIndex says which arrow stands in slot 0; both must
 * change together, or the row would jump.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A row of arrows that walk along the way to the goal.</summary>
public sealed class NavigatorUnit_PathFinder : NavigatorUnit
{
    private const float ARROW_INTERVAL_DIST = 3;
    private const float ARROW_SHOW_CONDITION_DIST_MIN = 3.5f;
    private const float ARROW_SHOW_CONDITION_DIST_MAX = 17.5f;
    private const float ARROW_ARRIVAL_OFFSET = 1;
    private const float ARROW_LERP_FACTOR = 10;

    [Set]
    private List<PathArrow> _arrows = [];

    private readonly WayAhead _way = new();
    private float _progress;
    private float _arrowScaleFactor = 1;
    private int _arrowIndex;

    protected override void OnPlay()
    {
        (_progress, _arrowIndex) = (0, 0);
        RefreshScale();
        // Arrows left from an earlier play are hidden first, so that they do not stay at the old
        // way.
        HideFrom(0);
    }

    protected override void OnEnable() => ZoneManager.RegistOnChangeMaxStage(RefreshScale);

    protected override void OnDisable() => ZoneManager.UnregistOnChangeMaxStage(RefreshScale);

    private void RefreshScale() => _arrowScaleFactor = NavigatorHelper.CalculatePlayerScale();

    protected override void Refresh(SceneObject start, SceneObject? target, float offsetY)
    {
        // The play goes on without a target: progress stands still, and the arrows return once
        // there is one again.
        if (!target.Exists())
        {
            HideFrom(0);
            return;
        }
        _way.Follow(start.Position, target.Position);
        TrackingArrows(start.Position.Y, offsetY, _way.Length);
    }

    /// <summary>Each second every arrow has gone on to the place of the next, and the last comes round to the first.</summary>
    private void TrackingArrows(float ground, float offsetY, float length)
    {
        _progress += Time.Delta;
        // With five arrows and progress 1.02, slot 0 lies 2.02 intervals ahead. Progress becomes
        // 0.02 and the index goes from 0 to 4, so the same arrow is now slot 1, again at 2.02
        // intervals, and does not move back.
        if (_progress > 1)
            (_progress, _arrowIndex) = (_progress - 1, (_arrowIndex + _arrows.Count - 1) % _arrows.Count);
        // The slot count runs on across corners, and behind is the length of the segments already
        // passed. The last slot gets no place and is hidden below, so the arrow that comes round
        // to slot 0 does so from there.
        var (slot, behind, interval) = (0, 0f, ARROW_INTERVAL_DIST * _arrowScaleFactor);
        for (var i = 1; i < _way.Corners.Count && slot < _arrows.Count - 1; i++)
        {
            var (from, way) = (_way.Corners[i - 1], _way.Corners[i] - _way.Corners[i - 1]);
            var step = way.Length();
            for (; slot < _arrows.Count - 1 && interval * (1 + _progress + slot) is var at && at <= behind + step; slot++)
            {
                // At scale 1, offset 0 and a way of 10, arrows show from 3.5 to 9 along it: not at
                // the player's feet, nor on the goal.
                var isShown =
                    at >= ARROW_SHOW_CONDITION_DIST_MIN * _arrowScaleFactor
                    && at <= ARROW_SHOW_CONDITION_DIST_MAX * _arrowScaleFactor
                    && length - at >= offsetY + ARROW_ARRIVAL_OFFSET;
                // A segment of no length takes no arrow, as the next one always lies beyond
                // behind, so step is not 0 here.
                var place = from + way * ((at - behind) / step);
                // WayAhead works with heights of 0, so the height comes from the start object
                // instead.
                ArrowAt(slot).Place(place with { Y = ground + offsetY }, way, _arrowScaleFactor, ARROW_LERP_FACTOR * Time.Delta, isShown);
            }
            behind += step;
        }
        HideFrom(slot);
    }

    private PathArrow ArrowAt(int slot) => _arrows[(slot + _arrowIndex) % _arrows.Count];

    private void HideFrom(int slot)
    {
        for (; slot < _arrows.Count; slot++)
            ArrowAt(slot).SetShow(false);
    }
}

public sealed class PathArrow : BehaviourBase
{
    /// <summary>
    /// Friends who stand less than so far before it do not hide it; the dinosaur that follows it does. All grow with the player.
    /// </summary>
    private const float PROMINENCE = 4;

    private static readonly int ANIM_SHOW = Animator.Hash("show");

    [Set]
    private Animator _anim = null!;

    private bool _isShowing;

    /// <summary>
    /// Asks the animator's state, not _isShowing: an arrow told to hide counts as seen until that
    /// state is reached.
    /// </summary>
    private bool IsSeen => !_anim.Current.HasTag("hide");

    public void SetShow(bool isShown)
    {
        if (_isShowing == isShown)
            return;
        _isShowing = isShown;
        _anim.SetBool(ANIM_SHOW, isShown);
    }

    /// <summary>Glides there, unless nobody sees it.</summary>
    public void Place(Vector3 place, Vector3 way, float scale, float share, bool isShown)
    {
        // A hidden arrow takes its new place at once instead of sliding across the ground as it
        // appears.
        share = IsSeen ? Math.Min(share, 1) : 1;
        Object.Position = Vector3.Lerp(Object.Position, place, share);
        // Where the way has no direction to face, the arrow keeps its turn.
        Object.Rotation = Quaternion.Slerp(Object.Rotation, Angles.Towards(way) ?? Object.Rotation, share);
        Object.LocalScale = new Vector3(scale);
        Object.Get<Model>()!.Prominence = PROMINENCE * scale;
        SetShow(isShown);
    }
}

/*
 * Points the way to a goal with a ring around the start object, an arrow and a distance. While a
 * play lasts, the base class calls Refresh in each update; it moves the ring, checks whether the
 * goal is far enough off to be shown, and only then passes heading and distance to
 * NavigatorCircleView, which smooths the turn and writes the text. The player's scale is kept
 * between frames and read again at each play and whenever ZoneManager reports a change.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A ring around the feet with an arrow and a distance. Gone when the goal is near.</summary>
public sealed class NavigatorUnit_Circle : NavigatorUnit
{
    /// <summary>From the middle of the arrow to its end, on the screen.</summary>
    private const float ARROW = 40;

    private static readonly int ANIM_SHOW = Animator.Hash("show");

    [Set]
    private SceneObject _view = null!;

    [Set]
    private Animator _anim = null!;

    [Set]
    private float _hideConditionDistMin = 15;

    [Set]
    private float _hideConditionDistFactor = 10;

    [Set]
    private float _hideConditionDistMax = 30;

    [Set]
    private float _yOffset = 1;

    private NavigatorCircleView? _circle;
    private float _playerScale = 1;
    private bool _isShown;

    /// <summary>Whether its arrow lies beneath that part of the screen.</summary>
    public bool IsUnder(in Rect area) =>
        _isShown
        && _circle.Exists()
        && Camera.Main.Exists(out var camera)
        && camera.ToScreen(_circle.ArrowPlace).AsVector2() is var tip
        && area.Overlaps(Rect.Around(tip, new Vector2(ARROW)));

    protected override void OnPlay()
    {
        _circle = _view.GetInChildren<NavigatorCircleView>(includeInactive: true);
        RefreshScale();
    }

    /// <summary>
    /// Play activates the object and Stop deactivates it, so the callback is held only while the
    /// ring is in use.
    /// </summary>
    protected override void OnEnable() => ZoneManager.RegistOnChangeMaxStage(RefreshScale);

    protected override void OnDisable() => ZoneManager.UnregistOnChangeMaxStage(RefreshScale);

    private void RefreshScale()
    {
        _playerScale = NavigatorHelper.CalculatePlayerScale();
        _view.LocalScale = new Vector3(_playerScale);
    }

    protected override void Refresh(SceneObject start, SceneObject? target, float offsetY)
    {
        if (!_circle.Exists())
            return;
        _view.Position = start.Position + new Vector3(0, _yOffset, 0);
        if (!target.Exists())
        {
            _anim.SetBool(ANIM_SHOW, _isShown = false);
            return;
        }
        var way = target.Position - start.Position;
        // Height is left out: a goal straight above the start counts as distance 0.
        var distance = new Vector2(way.X, way.Z).Length();
        // With the defaults here the limit is 10 times the scale, held between 15 and 30: scale 1
        // gives 15, scale 2 gives 20, scale 4 gives 30. At the limit itself the arrow is already
        // hidden.
        _isShown = distance > Math.Clamp(_hideConditionDistFactor * _playerScale, _hideConditionDistMin, _hideConditionDistMax);
        _anim.SetBool(ANIM_SHOW, _isShown);
        if (_isShown)
            _circle.SetInfo(NavigatorHelper.GetHeading(start, target), distance);
    }
}

/// <summary>Lies on the ground.</summary>
public sealed partial class NavigatorCircleView : UIBase
{
    private const float ARROW_ROTATE_FACTOR = 15;
    private const float FORMAT_TOLERANCE_DIST = 0.25f;

    [Set]
    private RectTransform _viewportRTF = null!;

    [Set]
    private RectTransform _arrowPivotRTF = null!;

    [Set]
    private Label _distanceTXT = null!;

    [Set]
    private float _arrowDist = 250;

    private float _angle;
    /// <summary>
    /// Below any real distance by more than the tolerance, so that the first SetInfo writes the
    /// text even at 0.
    /// </summary>
    private float _shownDistance = -1;

    internal Vector3 ArrowPlace => _arrowPivotRTF.Object.Position;

    /// <param name="angle">Clockwise from the top of the screen, in degrees.</param>
    public void SetInfo(float angle, float distance)
    {
        if (MathF.Abs(distance - _shownDistance) > FORMAT_TOLERANCE_DIST)
        {
            _shownDistance = distance;
            _distanceTXT.Write($"{distance:0}m");
        }
        // Takes the shorter way round: from 350 to 10 the difference of -340 becomes 20, not
        // nearly a full turn back.
        var way = MathF.IEEERemainder(angle - _angle, 360);
        // The cap of 1 keeps a long frame from turning past the goal; at 60 frames a second a
        // quarter of the rest is covered each frame.
        _angle += way * Math.Min(ARROW_ROTATE_FACTOR * Time.Delta, 1);
        _viewportRTF.Object.LocalTurn = new Vector3(0, 0, -_angle);
        _arrowPivotRTF.AnchoredPosition = new Vector2(0, _arrowDist);
    }
}

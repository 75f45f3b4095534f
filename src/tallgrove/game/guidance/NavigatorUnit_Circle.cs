using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A ring around the feet with an arrow and a distance. Gone when the goal is near.</summary>
public sealed class NavigatorUnit_Circle : NavigatorUnit
{
    /// <summary>From the middle of the arrow to its end, on the screen.</summary>
    private const float ARROW = 40;

    /// <summary>How far a price is from whom it can concern.</summary>
    private const float PRICE = 10;

    /// <summary>From the middle of the distance to where another text has room, or a price on the ground, on the screen.</summary>
    private static readonly Vector2 s_text = new(180, 45), s_price = new(200, 90);

    private static readonly int ANIM_SHOW = Animator.Hash("show");

    [Set] private SceneObject _view = null!;
    [Set] private Animator _anim = null!;
    [Set] private float _hideConditionDistMin = 15, _hideConditionDistFactor = 10, _hideConditionDistMax = 30, _yOffset = 0.3f;

    private readonly WayAhead _way = new();
    private NavigatorCircleView? _circle;
    private float _playerScale = 1;
    private bool _isShown;

    /// <summary>Whether its arrow lies beneath that part of the screen.</summary>
    public bool IsUnder(in Rect area) => _isShown && _circle.Exists() && Camera.Main.Exists(out var camera) && camera.ToScreen(_circle.ArrowPlace).AsVector2() is var tip
        && area.Overlaps(Rect.Around(tip, new Vector2(ARROW)));

    public bool IsWrittenAt(Vector3 place) => IsWrittenAt(place, s_text);

    private bool IsWrittenAt(Vector3 place, Vector2 room) => _isShown && _circle.Exists() && Camera.Main.Exists(out var camera)
        && Vector2.Abs((camera.ToScreen(place) - camera.ToScreen(_circle.DistancePlace)).AsVector2()) is var gap && gap.X < room.X && gap.Y < room.Y;

    protected override void OnPlay()
    {
        _circle = _view.GetInChildren<NavigatorCircleView>(includeInactive: true);
        RefreshScale();
    }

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
        var distance = new Vector2(way.X, way.Z).Length();
        _isShown = distance > Math.Clamp(_hideConditionDistFactor * _playerScale, _hideConditionDistMin, _hideConditionDistMax);
        _anim.SetBool(ANIM_SHOW, _isShown);
        if (!_isShown)
            return;
        var push = _way.Find(start, target);
        _circle.SetInfo(float.RadiansToDegrees(MathF.Atan2(push.X, push.Y)), MathF.Max(distance, _way.Length)); // whoever follows the arrow round a wall sees it shrink
        _circle.ShowDistance(!PurchasePlace.FindNear(start.Position, PRICE * _playerScale).Exists(out var price) || !IsWrittenAt(price.Object.Position, s_price));
    }
}

/// <summary>Lies on the ground.</summary>
public sealed partial class NavigatorCircleView : UIBase
{
    private const float ARROW_ROTATE_FACTOR = 15, FORMAT_TOLERANCE_DIST = 0.25f, PAST_HEAD = 3, ASIDE_FACTOR = 12;

    [Set] private RectTransform _viewportRTF = null!, _arrowPivotRTF = null!;
    [Set] private Label _distanceTXT = null!;
    [Set] private float _arrowDist = 250;

    private float _angle, _aside, _shownDistance = -1;

    internal Vector3 ArrowPlace => _arrowPivotRTF.Object.Position;
    internal Vector3 DistancePlace => _distanceTXT.Object.ToWorld(new Vector3(_distanceTXT.Object.Rect!.Rect.Centre, 0));

    /// <param name="angle">Clockwise from the top of the screen, in degrees.</param>
    public void SetInfo(float angle, float distance)
    {
        if (MathF.Abs(distance - _shownDistance) > FORMAT_TOLERANCE_DIST)
        {
            _shownDistance = distance;
            _distanceTXT.Write($"{distance:0}m");
        }
        var way = MathF.IEEERemainder(angle - _angle, 360);
        _angle += way * Math.Min(ARROW_ROTATE_FACTOR * Time.Delta, 1);
        _viewportRTF.Object.LocalTurn = new Vector3(0, 0, -_angle);
        var away = MathF.Pow(MathF.Max(0, MathF.Cos(float.DegreesToRadians(_angle))), 6); // up the screen it would lie on the dinosaur's face
        _arrowPivotRTF.AnchoredPosition = new Vector2(0, _arrowDist * (1 + PAST_HEAD * away));
        KeepDistanceSeen();
    }

    public void ShowDistance(bool isShown) => _distanceTXT.Object.SetActive(isShown);

    /// <summary>What comes up at the right for who stands still would lie over its end.</summary>
    private void KeepDistanceSeen()
    {
        if (!Camera.Main.Exists(out var camera))
            return;
        var text = _distanceTXT.Object.Rect!;
        var place = camera.ToScreen(text);
        if (place.Width < 1)
            return; // it has only just begun to grow
        var missing = (place.Right - TakenPlaces.GetRoom(place).Right) * text.Width / place.Width;
        var aside = float.Lerp(_aside, MathF.Max(0, _aside + missing), MathF.Min(ASIDE_FACTOR * Time.Delta, 1));
        text.AnchoredPosition -= new Vector2(aside - _aside, 0);
        _aside = aside;
    }
}

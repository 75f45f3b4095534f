/*
 * Sizes, places and fills a flat mark on the ground, either a sector of a circle or a rectangle.
 * SetWidth and SetDistance keep the measures and apply them as the kind needs. The place comes
 * from SetParent, relative to a parent, or from the two methods that place it in the world, which
 * detach the marker and remember anchor and direction for TryGetPlacedWorld. A rectangle is
 * shifted by half its length when it is placed, so its distance has to be set before that.
 */
using System.Numerics;

namespace Tallgrove.Game;

public enum EAreaMarkerType
{
    Unknown = -1,
    Circle = 1,
    Rectangle = 2,
}

/// <summary>Lies on the ground where a blow will land, and fills until it does.</summary>
public sealed class AreaMarker : UIPoolObject
{
    private const float DEFALUT_LOCAL_ROTATION_X = -90;
    private const float SMALLEST_SIDE = 0.01f;

    private static readonly Vector3 DEFALUT_LOCAL_POS = new(0, 0.2f, 0);

    [Set]
    private EAreaMarkerType _areaMakerType = EAreaMarkerType.Unknown;

    [Set]
    private Image? _fillImg = null;

    [Set]
    private Image? _outlineImg = null;

    [Set]
    private float _rectangleWorldScale = 1;
    private float _width;
    private float _distance;
    private bool _hasPlacedWorld;
    private Vector3 _placedAnchorWorld;
    private Vector3 _placedFlatForward = Vector3.UnitZ;

    public EAreaMarkerType AreaKind => _areaMakerType;

    /// <summary>Of a circle: degrees.</summary>
    public float CurrentWidth => _width;

    public override void OnReturn()
    {
        // Pooled markers are used again: the next user must not read the old placement. Width and
        // distance stay until they are set anew.
        _hasPlacedWorld = false;
        base.OnReturn();
    }

    public void SetWidth(float width)
    {
        // Without both images even the width is not stored, and CurrentWidth keeps its former
        // value.
        if (!_fillImg.Exists() || !_outlineImg.Exists())
            return;
        _width = width;
        if (_areaMakerType == EAreaMarkerType.Rectangle)
            ApplyRectangleSize();
        if (_areaMakerType != EAreaMarkerType.Circle)
            return;
        // A width of 90 gives a turn of 45 and a fill of a quarter. This replaces whatever Rotate
        // has set, so Rotate has to come later.
        Object.LocalTurn = new Vector3(DEFALUT_LOCAL_ROTATION_X, 0, width / 2);
        _fillImg.FillAmount = _outlineImg.FillAmount = width / 360;
    }

    public void SetDistance(float distance)
    {
        _distance = distance;
        if (_areaMakerType == EAreaMarkerType.Rectangle)
            ApplyRectangleSize();
        if (_areaMakerType == EAreaMarkerType.Circle)
            Object.LocalScale = new Vector3(distance);
    }

    public void Rotate(float degree)
    {
        // Reads the stored width of a circle, which must be set first: -30 degrees at width 90
        // becomes 330 - 45 = 285.
        var toMiddle = _areaMakerType == EAreaMarkerType.Circle ? _width / 2 : 0;
        Object.LocalTurn = new Vector3(DEFALUT_LOCAL_ROTATION_X, 0, (degree < 0 ? degree + 360 : degree) - toMiddle);
    }

    public void SetParent(SceneObject parent, Vector3 extraLocalOffset)
    {
        // The shift puts the rectangle's middle half its length ahead: at distance 6 it moves 3
        // along the parent's Z. The turn is reset at the end, so call Rotate after this.
        Object.SetParent(parent, keepPlace: false);
        if (_areaMakerType != EAreaMarkerType.Unknown)
            Object.LocalPosition =
                extraLocalOffset
                + DEFALUT_LOCAL_POS
                + (_areaMakerType == EAreaMarkerType.Rectangle ? Vector3.UnitZ * (Length / 2) : default);
        Object.LocalTurn = new Vector3(DEFALUT_LOCAL_ROTATION_X, 0, 0);
    }

    public void PlaceRectangleInWorld(Vector3 laneBackWorld, Vector3 forwardWorld)
    {
        if (_areaMakerType != EAreaMarkerType.Rectangle)
            return;
        // Has to come first: it detaches the marker, so that the local scale is no longer
        // multiplied by a parent's, and sets the flat direction used for the shift.
        Remember(laneBackWorld, forwardWorld);
        ApplyRectangleSize();
        LieDown(laneBackWorld + _placedFlatForward * (Length / 2) + DEFALUT_LOCAL_POS, 0);
    }

    public void PlaceCircleInWorld(Vector3 anchorWorld, Vector3 flatForward, float eulerZ)
    {
        if (_areaMakerType != EAreaMarkerType.Circle)
            return;
        Remember(anchorWorld, flatForward);
        Object.LocalScale = new Vector3(_distance);
        // The anchor is the middle and is used as given; unlike for a rectangle, no lift above the
        // ground is added.
        LieDown(anchorWorld, eulerZ);
    }

    public void SetProgress(float progress)
    {
        // At 0.5 a circle's fill has half its size both ways, while a rectangle's keeps its full
        // width and reaches half its length.
        if (_fillImg.Exists() && _areaMakerType != EAreaMarkerType.Unknown)
            _fillImg.Object.LocalScale = new Vector3(_areaMakerType == EAreaMarkerType.Circle ? progress : 1, progress, 1);
    }

    public bool TryGetPlacedWorld(out Vector3 anchorWorld, out Vector3 flatForward)
    {
        (anchorWorld, flatForward) = _hasPlacedWorld ? (_placedAnchorWorld, _placedFlatForward) : (Vector3.Zero, Vector3.UnitZ);
        return _hasPlacedWorld;
    }

    private float Length => MathF.Max(_distance, SMALLEST_SIDE);

    private void Remember(Vector3 anchor, Vector3 forward)
    {
        forward.Y = 0;
        (_hasPlacedWorld, _placedAnchorWorld) = (true, anchor);
        // A direction that is nearly vertical leaves almost nothing once Y is 0. Normalising that
        // could give NaN, and LieDown needs a real direction, so Z stands in.
        _placedFlatForward = forward.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(forward);
        Object.SetParent(null, keepPlace: false);
    }

    private void LieDown(Vector3 place, float eulerZ)
    {
        Object.Position = place;
        // The right-hand turn works first: the marker is laid flat and spun, and only then faces
        // the direction.
        Object.Rotation = Angles.Towards(_placedFlatForward)!.Value * Angles.ToRotation(new Vector3(DEFALUT_LOCAL_ROTATION_X, 0, eulerZ));
    }

    private void ApplyRectangleSize()
    {
        var scale = MathF.Max(_rectangleWorldScale, 1e-4f);
        Object.LocalScale = new Vector3(scale * MathF.Max(_width, SMALLEST_SIDE), scale * Length, 1);
    }
}

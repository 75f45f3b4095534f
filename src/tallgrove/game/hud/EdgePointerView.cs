/*
 * Keeps an arrow at the border of the screen while a target is outside the picture. SetTarget
 * stores the pair and switches the whole object; each late update then asks Point, which moves and
 * turns the arrow and whose answer switches it on or off. The arrow's active state thus also tells
 * Point whether it was shown the frame before.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>An arrow at the edge of the screen, for as long as its target is out of sight.</summary>
public abstract class EdgePointerView : UIBase
{
    private const float ARROW_MOVE_FACTOR = 15;
    private const float ARROW_ROTATE_FACTOR = 15;

    [Set]
    private float _viewportPaddingX = 0.05f;

    [Set]
    private float _viewportPaddingY = 0.025f;

    [Set]
    private RectTransform _RTF = null!;

    [Set]
    private RectTransform _viewportRTF = null!;

    [Set]
    private RectTransform _arrowPivotRTF = null!;

    [Set]
    private RectTransform _panelIconRTF = null!;

    private SceneObject? _startTF;
    private SceneObject? _targetTF;

    public void Init() => _RTF.SetFullStretch();

    public void SetTarget(SceneObject? start, SceneObject? target)
    {
        (_startTF, _targetTF) = (start, target);
        // Only the target counts here; without a start the object is active but its arrow stays
        // hidden.
        Object.SetActive(target.Exists());
    }

    public void ClearTarget() => SetTarget(null, null);

    protected override void OnLateUpdate() =>
        _arrowPivotRTF.Object.SetActive(_startTF.Exists() && _targetTF.Exists() && Point(_startTF, _targetTF));

    /// <returns>False: the target is in the picture.</returns>
    private bool Point(SceneObject start, SceneObject target)
    {
        if (!Camera.Main.Exists(out var camera))
            return false;
        var place = camera.ToScreen(target.Position).AsVector2() / Interface.Size;
        var padding = new Vector2(_viewportPaddingX, _viewportPaddingY);
        // With the default paddings, a target at 1.2, 0.5 is held at 0.95, 0.5. One at 0.97 is
        // moved too, so the outer strip already counts as out of sight.
        var edge = Vector2.Clamp(place, padding, Vector2.One - padding);
        if (edge == place)
            return false;
        // Read before the caller switches the arrow on: one that has just appeared jumps to its
        // place instead of gliding from where it was last seen.
        var isNew = !_arrowPivotRTF.Object.ActiveSelf;
        // Headings grow clockwise, turns about Z the other way, hence the minus.
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -float.DegreesToRadians(NavigatorHelper.GetHeading(start, target)));
        var goal = TakenPlaces.FindRoomForPin(_arrowPivotRTF, edge * new Vector2(_viewportRTF.Width, _viewportRTF.Height));
        var moveShare = isNew ? 1 : MathF.Min(ARROW_MOVE_FACTOR * Time.Delta, 1);
        var turnShare = isNew ? 1 : MathF.Min(ARROW_ROTATE_FACTOR * Time.Delta, 1);
        _arrowPivotRTF.AnchoredPosition = Vector2.Lerp(_arrowPivotRTF.AnchoredPosition, goal, moveShare);
        _arrowPivotRTF.Object.LocalRotation = Quaternion.Slerp(_arrowPivotRTF.Object.LocalRotation, turn, turnShare);
        // Set after the pivot has turned, so that the icon stays level with the viewport.
        _panelIconRTF.Object.Rotation = _viewportRTF.Object.Rotation;
        return true;
    }
}

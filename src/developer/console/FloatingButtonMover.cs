/*
 * Lets a button be dragged to a new place after a long press. OnUpdate watches the button and
 * starts Co_Wait on a new press; when the time is up, move mode begins and the drag callbacks move
 * the button. Letting go starts Co_Settle, which ends the mode and makes the button clickable
 * again a frame later. Each move is followed by KeepInside, which holds the button within its
 * parent.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>A button that can be put elsewhere once it has been held for a moment.</summary>
public sealed class FloatingButtonMover : BehaviourBase, IDraggable
{
    private const float _longPressSeconds = 0.4f;
    private const float _moveModeScale = 1.12f;
    private const float _edgePadding = 8;
    private const float BRIGHTER = 0.15f;

    private Button _button = null!;
    private Image? _targetImage;
    private Routine? _wait;
    private Vector3 _originalScale;
    private Colour _originalColor;
    private bool _wasHeld;
    private bool _isMoveMode;

    protected override void OnCreate()
    {
        (_button, _targetImage) = (Get<Button>()!, Get<Image>());
        (_originalScale, _originalColor) = (Object.LocalScale, _targetImage.Alive()?.Colour ?? Colour.White);
    }

    protected override void OnUpdate()
    {
        // Only the change from free to held starts a wait, so one press gives one wait.
        if (_button.IsHeld && !_wasHeld)
            _wait = StartRoutine(Co_Wait(Input.Pointer));
        _wasHeld = _button.IsHeld;
        if (_isMoveMode && !Input.Pointer.IsDown)
            StartRoutine(Co_Settle());
    }

    /// <summary>
    /// Undoes what a wait or a move left behind, so the button does not come back enlarged or dead.
    /// </summary>
    protected override void OnDisable()
    {
        _wait?.Stop();
        if (_isMoveMode)
            LeaveMoveMode();
        _button.Interactable = true;
    }

    private IEnumerator Co_Wait(Pointer pointer)
    {
        // Unscaled time, so a paused game does not stop the count. With frames of 0.125 s the mode
        // begins after four of them, at 0.5 s.
        for (var held = 0f; held < _longPressSeconds; held += Time.UnscaledDelta)
        {
            yield return null;
            if (!pointer.IsDown)
                yield break;
        }
        _isMoveMode = true;
        // Otherwise letting go after the move would also click the button.
        _button.Interactable = false;
        Object.LocalScale = _originalScale * _moveModeScale;
        _targetImage
            .Alive()
            ?.Colour = new Colour(
                MathF.Min(1, _originalColor.R + BRIGHTER),
                MathF.Min(1, _originalColor.G + BRIGHTER),
                MathF.Min(1, _originalColor.B + BRIGHTER),
                _originalColor.A
            );
        MoveTo(pointer.Position);
    }

    private IEnumerator Co_Settle()
    {
        LeaveMoveMode();
        KeepInside();
        yield return null; // letting go is no click
        _button.Interactable = true;
    }

    private void LeaveMoveMode()
    {
        (_isMoveMode, Object.LocalScale) = (false, _originalScale);
        _targetImage.Alive()?.Colour = _originalColor;
    }

    /// <summary>A drag that begins too early moves nothing.</summary>
    bool IDraggable.WantsDrag(Pointer pointer)
    {
        // An early drag also ends the wait, so this press can no longer reach move mode; it takes
        // a new one.
        if (!_isMoveMode)
            _wait?.Stop();
        return _isMoveMode;
    }

    void IDraggable.OnBeginDrag(Pointer pointer) { }

    void IDraggable.OnEndDrag(Pointer pointer) { }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (_isMoveMode)
            MoveTo(pointer.Position);
    }

    private void MoveTo(Vector2 point)
    {
        Object.Rect!.Position = point;
        KeepInside();
    }

    private void KeepInside()
    {
        // Without a parent rectangle there is nothing to stay within, and the position is left
        // alone.
        if (!Object.Parent.Exists() || Object.Parent.Rect is not { } parent)
            return;
        var own = Object.Rect!;
        var (low, high) = (parent.ToLocal(own.Bounds.Min), parent.ToLocal(own.Bounds.Min + own.Bounds.Size));
        var room = parent.Rect;
        // Each part is zero unless that side sticks out. In a parent from 0 to 100, a button from
        // 95 to 115 passes the limit of 92 by 23 and moves back to 72 to 92.
        own.AnchoredPosition +=
            Vector2.Max(default, room.Min + new Vector2(_edgePadding) - low)
            - Vector2.Max(default, high - (room.Min + room.Size - new Vector2(_edgePadding)));
    }
}

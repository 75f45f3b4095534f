/*
 * Small input behaviours for the console: drags, a long press, arrow steps, a scrollbar and the
 * border of the search field. The drag handle and the copy gesture report through a callback and
 * leave the meaning to its owner. The arrow button and the scrollbar write the NormalisedPosition
 * of the ScrollView they are bound to, where 1 is the top and 0 the bottom. The scrollbar also
 * reads it back in each late update, so its handle follows whatever moved the list.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>Tells how far it is dragged.</summary>
public sealed class LogDragHandle : BehaviourBase, IDraggable
{
    private Vector2 _lastScreenPosition;

    public Action<Vector2>? OnDragDelta;

    void IDraggable.OnBeginDrag(Pointer pointer) => _lastScreenPosition = pointer.Position;

    void IDraggable.OnDrag(Pointer pointer)
    {
        // Measured from the previous event, not from the start, so the receiver can add the deltas
        // up.
        var delta = pointer.Position - _lastScreenPosition;
        _lastScreenPosition = pointer.Position;
        OnDragDelta?.Invoke(delta);
    }

    void IDraggable.OnEndDrag(Pointer pointer) { }
}

/// <summary>Asks for a copy when a finger rests on it.</summary>
public sealed class LogDetailCopyGesture : BehaviourBase, IPressable
{
    private const float _cancelMoveThreshold = 18;

    private float _longPressSeconds = 1;
    private Routine? _wait;

    public Action? OnCopyRequested;

    public void Bind(float longPressSeconds) => _longPressSeconds = longPressSeconds;

    void IPressable.OnPress(Pointer pointer)
    {
        // A new press ends the old wait; otherwise both could ask for a copy.
        _wait?.Stop();
        _wait = StartRoutine(Co_Wait(pointer));
    }

    /// <summary>Also when the list below begins to move: then the distance decides.</summary>
    void IPressable.OnRelease(Pointer pointer) { }

    /// <summary>
    /// Looks at the pointer once a frame and gives up for good when it is released, is 18 or more
    /// away from where it was pressed, or leaves the rectangle. Coming back does not resume the
    /// wait.
    /// </summary>
    private IEnumerator Co_Wait(Pointer pointer)
    {
        for (var held = 0f; held < _longPressSeconds; held += Time.UnscaledDelta)
        {
            yield return null;
            if (
                !pointer.IsDown
                || Vector2.Distance(pointer.Position, pointer.PressedAt) >= _cancelMoveThreshold
                || !Object.Rect!.Contains(pointer.Position)
            )
                yield break;
        }
        OnCopyRequested?.Invoke();
    }

    protected override void OnDisable() => _wait?.Stop();
}

/// <summary>Steps a list from one end of its bar.</summary>
public sealed class LogScrollArrowButton : BehaviourBase
{
    private ScrollView? _scroll;
    private float _stepDirection = 1;
    private float _stepAmount = 0.12f;

    /// <param name="direction">1 is up.</param>
    public void Bind(ScrollView scroll, float direction, float stepAmount) =>
        (_scroll, _stepDirection, _stepAmount) = (scroll, direction, stepAmount);

    protected override void OnCreate() => Get<Button>()?.Clicked.Add(Step);

    private void Step()
    {
        // The step is a share of the whole scroll range, not a number of rows. From 0.95, a step
        // of 0.12 up would give 1.07 and ends at 1.
        if (_scroll.Exists())
            _scroll.NormalisedPosition = new Vector2(0, Math.Clamp(_scroll.NormalisedPosition.Y + _stepDirection * _stepAmount, 0, 1));
    }
}

/// <summary>Shows which part of a list is seen, and drags it.</summary>
public sealed class LogScrollbar : BehaviourBase, IDraggable
{
    private ScrollView _scroll = null!;
    private RectTransform _handle = null!;
    private float _grabbedAt;
    private float _grabbedPosition;

    public void Bind(ScrollView scroll, RectTransform handle) => (_scroll, _handle) = (scroll, handle);

    /// <summary>
    /// Content without height counts as wholly seen, which avoids a division by zero and lets the
    /// handle fill its track.
    /// </summary>
    private float SeenShare => _scroll.Content is { Height: > 0 } content ? Math.Clamp(_scroll.Viewport!.Height / content.Height, 0, 1) : 1;

    protected override void OnLateUpdate()
    {
        var seen = SeenShare;
        // A viewport of 480 over content of 1920 shows 0.25 of it: position 1 puts the handle from
        // 0.75 to 1, position 0 from 0 to 0.25.
        var from = (1 - seen) * Math.Clamp(_scroll.NormalisedPosition.Y, 0, 1);
        (_handle.AnchorMin, _handle.AnchorMax) = (new Vector2(0, from), new Vector2(1, from + seen));
    }

    /// <summary>
    /// Both are kept for the whole drag, so pulling past an end and back brings the handle under
    /// the pointer again.
    /// </summary>
    void IDraggable.OnBeginDrag(Pointer pointer) => (_grabbedAt, _grabbedPosition) = (pointer.Position.Y, _scroll.NormalisedPosition.Y);

    void IDraggable.OnDrag(Pointer pointer)
    {
        // The handle can only travel the part of the track it does not cover: 300 of 400 at a
        // share of 0.25, so a drag of 150 moves the list by half its range. With everything seen
        // this is 0 and must not divide.
        var way = _handle.Object.Parent!.Rect!.Bounds.Height * (1 - SeenShare);
        if (way > 0)
            _scroll.NormalisedPosition = new Vector2(0, Math.Clamp(_grabbedPosition + (pointer.Position.Y - _grabbedAt) / way, 0, 1));
    }

    void IDraggable.OnEndDrag(Pointer pointer) { }
}

/// <summary>Colours the search field while somebody writes in it.</summary>
public sealed class LogSearchInputFocus : BehaviourBase
{
    private static readonly Colour _normalColor = new(0.15f, 0.15f, 0.15f);
    private static readonly Colour _focusedColor = new(0.3f, 0.55f, 0.85f);

    private Image? _borderImage;

    public void Bind(Image border) => _borderImage = border;

    protected override void OnUpdate() =>
        _borderImage.Alive()?.Colour = InputField.Focused == Get<InputField>() ? _focusedColor : _normalColor;
}

/*
 * Moves the content: jumps, animated scrolls, snapping after a drag, endless looping and scaling
 * by focus. Positions are worked out as offsets that grow along the list in both directions, and
 * Stand turns them back into a content position. The scroll view reports movement to OnScrolled,
 * which raises the start event, extends the loop and refreshes the cells; OnLateUpdate notices the
 * end. Drags stop a running animation and may start a new one when they finish.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

public sealed partial class CustomScrollView
{
    /// <summary>After a drag the item nearest to the middle comes there.</summary>
    [Set]
    internal bool _enableSnap = false;

    [Set]
    private float _snapDuration = 0.3f;

    [Set]
    private Curve _snapCurve = new(new(0, 0), new(1, 1));

    /// <summary>Cells are larger at the focus: the middle, or so many items behind it.</summary>
    [Set]
    private bool _enableFocusScaling = false;

    [Set]
    private float _focusScale = 1.2f;

    [Set]
    private float _unfocusScale = 0.9f;

    [Set]
    private int _focusIndexPosition = 0;

    /// <summary>After the last item the first one comes again, without end.</summary>
    [Set]
    internal bool _enableDynamicContentExpansion = false;

    private Routine? _snapRoutine;
    /// <summary>
    /// How many times the list is repeated in the content while it loops.
    /// </summary>
    private int _loopContentMultiplier = CustomScrollViewUtility.MIN_LOOP_MULTIPLIER;
    private int _frameScrolled;
    private float _lastScrollPosition;
    private bool _isDragged;

    public event Action? OnScrollStarted;
    public event Action? OnScrollEnded;

    public bool IsScrolling { get; private set; }

    private int Copies => _enableDynamicContentExpansion ? _loopContentMultiplier : 1;
    /// <summary>
    /// Vertical content moves up, to greater Y, and horizontal content moves left, to smaller X.
    /// The turned sign lets the rest of the code treat both alike.
    /// </summary>
    private float Offset => IsVertical ? Content.AnchoredPosition.Y : -Content.AnchoredPosition.X;

    /// <summary>Brings the item to the middle of the window, or as near as the list allows.</summary>
    public void ScrollToIndex(int index, bool animated = false)
    {
        if (!_isInitialized || TotalItemCount == 0)
            return;
        // Y goes down from zero, so -place.Y is the depth of the item's middle. At depth 600 in a
        // window of 400, the offset becomes 400.
        var place = CustomScrollViewUtility.CalculateItemPosition(
            Math.Clamp(index, 0, TotalItemCount - 1),
            _rows,
            _itemSizes,
            _layoutConfig
        );
        StopSnapAnimation();
        // An inactive object cannot run the animation, so it jumps instead.
        if (animated && IsActiveAndEnabled)
            ScrollTo(-place.Y);
        else
            Stand(-place.Y - _layoutConfig.ViewportScrollAxisSize / 2);
    }

    public void ScrollToTop(bool animated = false) => ScrollToIndex(0, animated);

    /// <summary>
    /// An empty list gives -1 here, but ScrollToIndex returns before using it.
    /// </summary>
    public void ScrollToBottom(bool animated = false) => ScrollToIndex(TotalItemCount - 1, animated);

    public void ScrollReset()
    {
        ScrollRect.Stop();
        Content.AnchoredPosition = Vector2.Zero;
        RefreshVisibleItems();
    }

    private void Stand(float offset)
    {
        ScrollRect.Stop();
        // Only the scroll axis is set, so a sideways position in a list wider than its window is
        // kept.
        Content.AnchoredPosition = IsVertical
            ? new Vector2(Content.AnchoredPosition.X, offset)
            : new Vector2(-offset, Content.AnchoredPosition.Y);
        RefreshVisibleItems();
    }

    /// <summary>
    /// Takes the depth that should come to the middle and replaces an animation already under way.
    /// </summary>
    private void ScrollTo(float depth) =>
        this.SwapCoroutine(ref _snapRoutine, Co_ScrollTo(depth - _layoutConfig.ViewportScrollAxisSize / 2));

    private IEnumerator Co_ScrollTo(float target)
    {
        // There is no yield in this method, so the start is read when it is called and not at the
        // animation's first step.
        var start = Offset;
        // The clamp keeps the content between start and target, however the curve runs.
        return ViewUtil.Run(_snapDuration, share => Stand(float.Lerp(start, target, Math.Clamp(share, 0, 1))), _snapCurve);
    }

    private void StopSnapAnimation() => this.ReleaseCoroutine(ref _snapRoutine);

    private void OnScrolled(Vector2 position)
    {
        // Noted on each movement, so OnLateUpdate can tell when they stop.
        _frameScrolled = Time.Frame;
        if (!IsScrolling)
        {
            IsScrolling = true;
            Guard.TellAll(OnScrollStarted);
        }
        // Before the refresh, because the number of copies goes into the visible range.
        if (_enableDynamicContentExpansion)
            CheckLoop();
        RefreshVisibleItems();
    }

    /// <summary>The frame after the last movement.</summary>
    protected override void OnLateUpdate()
    {
        // A finger held still does not end the scroll. After a last movement in frame 10, frame 11
        // still waits and frame 12 raises the end.
        if (!IsScrolling || _isDragged || Time.Frame <= _frameScrolled + 1)
            return;
        IsScrolling = false;
        Guard.TellAll(OnScrollEnded);
    }

    private void CheckLoop()
    {
        // The direction must be read before the last position is overwritten.
        var (isForward, window) = (Offset > _lastScrollPosition, _layoutConfig.ViewportScrollAxisSize);
        _lastScrollPosition = Offset;
        var copies = CustomScrollViewUtility.CalculateNewLoopMultiplier(
            _loopContentMultiplier,
            Offset,
            window,
            ToAxes(Content.Size).Y,
            isForward
        );
        if (copies == _loopContentMultiplier)
            return;
        _loopContentMultiplier = copies;
        // The rows of one pass stay the same, so the content's length is all that needs to change.
        FitContent();
    }

    private void OnBeginDrag(Pointer pointer)
    {
        _isDragged = true;
        // Otherwise the animation would go on writing positions against the finger.
        StopSnapAnimation();
    }

    private void OnEndDrag(Pointer pointer)
    {
        _isDragged = false;
        if (!_enableSnap || _visibleItems.Count == 0)
            return;
        ScrollRect.Stop();
        var (nearest, distance) = (0f, float.MaxValue);
        // Compares the middles of the cells with the middle of the window. Of two equally near,
        // the one earlier in _visibleItems wins.
        foreach (var item in _visibleItems)
            if (MathF.Abs(DepthOf(item) - Middle) < distance)
                (nearest, distance) = (DepthOf(item), MathF.Abs(DepthOf(item) - Middle));
        ScrollTo(nearest);
    }

    private float Middle => Offset + _layoutConfig.ViewportScrollAxisSize / 2;

    private float DepthOf(ScrollItemComponent item) => IsVertical ? -item.RTF.AnchoredPosition.Y : item.RTF.AnchoredPosition.X;

    private void ScaleByFocus()
    {
        // Steps by the default item size, not by measured ones. With size 100, spacing 10 and
        // position 2, the focus lies 220 past the middle.
        var focus = Middle + _focusIndexPosition * (_layoutConfig.ScrollAxisItemSize + _layoutConfig.PrimarySpacing);
        foreach (var item in _visibleItems)
            item.Object.LocalScale = new Vector3(CustomScrollViewUtility.CalculateFocusScale(DepthOf(item), focus, _layoutConfig));
    }
}

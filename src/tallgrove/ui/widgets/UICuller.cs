/*
 * Reports changes of visibility for one element in a window. Each OnAnimate reads both rectangles,
 * skips the work while neither has moved or been resized, and otherwise has UICullingHelper answer
 * through ChangeVisible, which passes on changes only. A subclass supplies the two rectangles and
 * reacts in OnChangeVisible.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Tells an element when it comes into its window and when it leaves it.</summary>
public abstract class UICuller : BehaviourBase
{
    private bool _isVisible;
    private (int, Vector2, int, Vector2) _last;

    public abstract RectTransform? RTF { get; }
    protected abstract RectTransform? Viewport { get; }
    protected abstract void OnChangeVisible(bool isVisible);

    protected sealed override void OnAnimate()
    {
        if (!RTF.Exists(out var own) || !Viewport.Exists(out var window))
        {
            ChangeVisible(false);
            return;
        }
        var now = (own.Object.Moves, own.Size, window.Object.Moves, window.Size);
        if (now == _last)
            return;
        _last = now;
        UICullingHelper.CheckVisibility(own, window, ChangeVisible);
    }

    private void ChangeVisible(bool isVisible)
    {
        // _isVisible starts as false, so an element that begins outside its window gets no call
        // until it first comes in.
        if (_isVisible == isVisible)
            return;
        _isVisible = isVisible;
        OnChangeVisible(isVisible);
    }
}

public static class UICullingHelper
{
    /// <summary>What only touches the window's edge is not seen.</summary>
    public static void CheckVisibility(RectTransform? rectTransform, RectTransform? viewport, Action<bool> onChangeVisible) =>
        onChangeVisible(UIHelper.IsVisibleInViewport(rectTransform, viewport));
}

namespace Tallgrove.UI;

/// <summary>Tells an element when it comes into its window and when it leaves it.</summary>
public abstract class UICuller : BehaviourBase
{
    private bool _isVisible;
    private int _moves = -1;

    public abstract RectTransform? RTF { get; }
    protected abstract RectTransform? Viewport { get; }
    protected abstract void OnChangeVisible(bool isVisible);

    protected override void OnLateUpdate()
    {
        var moves = (RTF.Alive()?.Object.Moves ?? 0) + (Viewport.Alive()?.Object.Moves ?? 0);
        if (moves == _moves)
            return;
        UICullingHelper.CheckVisibility(RTF, Viewport, ChangeVisible);
        _moves = moves;
    }

    private void ChangeVisible(bool isVisible)
    {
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

using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Coasts over several items and snaps once it has slowed down.</summary>
public sealed class SnapScrollView : SnapScroll
{
    [Set] private float _snapLimitVelocity = 300;
    [Set] private float _snapLimitDuration = 0.25f;
    [Set] private float _snapThreshold = 10;

    protected override (float Go, float Snap) Durations => (0.25f, _snapLimitDuration);

    public override void Init()
    {
        if (!IsInited)
            Scroll.Changed.Add(OnMoved);
        base.Init();
    }

    protected override void OnLetGo(float velocity)
    {
        if (velocity >= -_snapThreshold && velocity < _snapThreshold)
            Snap();
    }

    private void OnMoved(Vector2 position)
    {
        if (!IsAnimating && !IsDragged && TotalItemCount > 0 && MathF.Abs(Scroll.Velocity.X) <= _snapLimitVelocity && !StandsOnItem)
            Snap();
    }
}

/// <summary>A swipe turns exactly one page, however fast it was.</summary>
public sealed class SnapScrollViewV2 : SnapScroll
{
    private const float SNAP_THRESHOLD = 400, SNAP_LIMIT_DURATION = 0.2f, GO_ITEM_POS_DURATION = 0.2f;

    protected override (float Go, float Snap) Durations => (GO_ITEM_POS_DURATION, SNAP_LIMIT_DURATION);

    protected override void OnLetGo(float velocity)
    {
        if (velocity is >= -SNAP_THRESHOLD and < SNAP_THRESHOLD)
            Snap();
        else
            Move(Math.Clamp(ItemIndex - MathF.Sign(velocity), 0, TotalItemCount - 1), GO_ITEM_POS_DURATION);
    }
}

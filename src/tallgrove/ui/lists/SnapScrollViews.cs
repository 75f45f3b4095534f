/*
 * Two ways of settling a SnapScroll on an item, differing in what a release does. The first snaps
 * at once only below its threshold, and otherwise snaps from OnLoose when the speed has dropped
 * far enough. The second either snaps or moves one item on.
 */
namespace Tallgrove.UI;

/// <summary>Coasts over several items and snaps once it has slowed down.</summary>
public sealed class SnapScrollView : SnapScroll
{
    [Set]
    private float _snapLimitVelocity = 300;

    [Set]
    private float _snapLimitDuration = 0.25f;

    [Set]
    private float _snapThreshold = 10;

    protected override (float Go, float Snap) Durations => (0.25f, _snapLimitDuration);

    protected override void OnLetGo(float velocity)
    {
        if (velocity >= -_snapThreshold && velocity < _snapThreshold)
            Snap();
    }

    protected override void OnLoose(int way)
    {
        if (MathF.Abs(Scroll.Velocity.X) <= _snapLimitVelocity)
            Snap();
    }
}

/// <summary>A swipe turns exactly one page, however fast it was, and so does the wheel.</summary>
public sealed class SnapScrollViewV2 : SnapScroll
{
    private const float SNAP_THRESHOLD = 400;
    private const float SNAP_LIMIT_DURATION = 0.2f;
    private const float GO_ITEM_POS_DURATION = 0.2f;

    protected override (float Go, float Snap) Durations => (GO_ITEM_POS_DURATION, SNAP_LIMIT_DURATION);

    protected override void OnLetGo(float velocity)
    {
        // At exactly 400 this passes -1 to OnLoose, so page 3 goes to page 2; at exactly -400 it
        // still snaps.
        if (velocity is >= -SNAP_THRESHOLD and < SNAP_THRESHOLD)
            Snap();
        else
            OnLoose(-MathF.Sign(velocity));
    }

    protected override void OnLoose(int way) => Move(Math.Clamp(ItemIndex + way, 0, TotalItemCount - 1), GO_ITEM_POS_DURATION);
}

namespace Tallgrove.Game;

/// <summary>
/// What can wait, such as what helpers say and where a chest stands: whoever fights somebody great sees through it whom he fights, and where
/// blows will land.
/// </summary>
public sealed class FaintInFights : BehaviourBase
{
    private const float FAINT = 0.2f;
    private const float FADE_TIME = 0.3f;

    private CanvasGroup _group = null!;

    /// <summary>A film halts the fight, and is often about what somebody says.</summary>
    private static float Goal => StageHelper.GetPlayer() is { IsDestroyed: false, IsNearRival: true } && !MainScreen.IsHidden ? FAINT : 1;

    protected override void OnCreate() => _group = Object.GetOrAdd<CanvasGroup>();

    protected override void OnUpdate() => _group.Alpha = MathUtil.Approach(_group.Alpha, Goal, Time.Delta / FADE_TIME);
}

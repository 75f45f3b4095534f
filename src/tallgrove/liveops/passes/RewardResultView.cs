namespace Tallgrove.LiveOps;

/// <summary>Shows what the player has just got.</summary>
public static class RewardResultView
{
    public static bool IsShowing => false;

    public static void Show(IReadOnlyList<RewardInfo> rewards, Action? onHide) => onHide?.Invoke();
}

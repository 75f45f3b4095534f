namespace Tallgrove.Game;

/// <summary>May the field act now, or does the player look at something else?</summary>
public static class FieldAttention
{
    public static bool IsFree => TakenBy.Length == 0;

    /// <summary>What the player has to look at first; empty when he is free.</summary>
    public static string TakenBy =>
        PopupManager.HasShowing ? "a popup"
        : GlobalScheduler.HasSchedule ? "a presentation"
        : MainScreen.IsHidden ? "a film"
        : ContentUnlockCinematicManager.IsPlaying ? "news"
        : RenewOnboardingManager.IsFocusingOnboardingTarget ? "the camera shows something"
        : RenewOnboardingManager.HasUiGuide ? "a guide"
        : "";
}

namespace Tallgrove.Game;

/// <summary>
/// May the field act now, or does the player look at something else? What the player does there, InteractionHelper knows.
/// </summary>
public static class FieldAttention
{
    public static bool IsFree => TakenBy.Length == 0;

    /// <summary>
    /// What opens by itself for whoever stands beside it may do so now: a chest, an egg, a friend with a wish, a ring that has filled.
    /// </summary>
    public static bool CanServe => IsFree && !HasFilm && InteractionHelper.CanInteract();

    /// <summary>What the player has to look at first; empty when he is free.</summary>
    public static string TakenBy => GlobalScheduler.HasSchedule ? nameof(GlobalScheduler.HasSchedule) : ShownBy;

    /// <summary>What no note lies over; empty when he does nothing that cannot wait.</summary>
    public static string HeldBy =>
        ShownBy is { Length: > 0 } other ? other
        : IsGreatFight ? "a great fight"
        : ZoneManager.IsNameShown ? "the name of a land"
        : !InteractionHelper.CanInteract() ? "a rest"
        : "";

    /// <summary>The player needs both eyes and his stick.</summary>
    public static bool IsGreatFight => StageHelper.GetPlayer() is { IsDestroyed: false, IsInGreatFight: true };

    /// <summary>The player reads: a popup, or a page that is none.</summary>
    public static bool HasPage => PopupManager.IsAnyOpen || FieldCover.HasShowing;

    /// <summary>Somebody shows something in the field, the camera is still on its way back from there, or a land says its name.</summary>
    public static bool HasFilm =>
        MainScreen.IsHidden || ZoneManager.IsNameShown || CamContainer.GetCamController() is { IsChangingTarget: true };

    /// <summary>The player is not to be seen.</summary>
    public static bool IsCovered => CoveredBy.Length > 0;

    private static string ShownBy =>
        CoveredBy is { Length: > 0 } cover ? cover
        : RenewOnboardingManager.HasUiGuide ? nameof(RenewOnboardingManager.HasUiGuide)
        : MainScreen.IsHidden ? nameof(MainScreen.IsHidden)
        : "";

    private static string CoveredBy =>
        Loading.IsShowing ? nameof(Loading)
        : PopupManager.IsAnyOpen ? nameof(PopupManager)
        : FieldCover.HasShowing ? nameof(FieldCover)
        : ContentUnlockCinematicManager.IsPlaying ? nameof(ContentUnlockCinematicManager.IsPlaying)
        : RenewOnboardingManager.IsFocusingOnboardingTarget ? nameof(RenewOnboardingManager.IsFocusingOnboardingTarget)
        : "";
}

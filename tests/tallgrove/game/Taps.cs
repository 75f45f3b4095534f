namespace Tallgrove.Tests.Game;

/// <summary>A player who does not read.</summary>
internal static class Taps
{
    /// <summary>Presses what asks to be pressed before the game goes on.</summary>
    public static void GoOn() => PopupManager.GetShowingAutoPlayables().Concat(SceneObject.FindAll<ContentUnlockCinematicView>()).LastOrDefault(static one => one.IsReady)?.AutoPlay(null);

    /// <summary>Has been shown around: the animals and eggs come at once.</summary>
    public static void SkipGuide()
    {
        foreach (var step in (int[])[1000, 1001, 1002, 1003, 1004])
            RenewOnboardingManager.CompleteForced(step);
    }
}

namespace Tallgrove.Progress;

/// <summary>Leads a new player through the first steps. It has none yet.</summary>
public static class RenewOnboardingManager
{
    /// <summary>The camera shows something.</summary>
    public static bool IsFocusingOnboardingTarget => false;

    /// <summary>Something on the screen waits to be pressed, and nothing else can be.</summary>
    public static bool HasUiGuide => false;

    /// <summary>Nobody waits for steps that are not there.</summary>
    public static bool IsComplete(int stepID) => true;

    /// <summary>The camera goes there, with a notice, and comes back.</summary>
    /// <param name="done">Once, however it ends.</param>
    public static void FocusOnboardingTarget(SceneObject target, int zone, Action? done, string notice, string description, bool forceFocus = false, Action? arrived = null, Action? confirmed = null) =>
        done?.Invoke();
}

namespace Tallgrove.Progress;

/// <summary>Leads a new player through the first steps. It has none yet.</summary>
public static class RenewOnboardingManager
{
    /// <summary>The camera shows something.</summary>
    public static bool IsFocusingOnboardingTarget => false;
}

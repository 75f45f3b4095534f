using Tallgrove.Devtools;

namespace Tallgrove.Tests.Game;

/// <summary>Does what a new player is shown, and else what anybody would do who likes it here.</summary>
internal sealed class GuidedPlayer
{
    private double _toldAt = double.PositiveInfinity;

    /// <summary>The longest time for which nothing told the player what to do.</summary>
    public double LongestDoubt { get; private set; }

    /// <summary>Before the game begins.</summary>
    public GuidedPlayer() => AutoPlayManager.IsAvailable = true;

    /// <summary>Each frame.</summary>
    public void Step()
    {
        var isFree = GameManager.CurrentStateKey == GameManagerStateType.InGame;
        if (isFree && !AutoPlayManager.IsRunning)
        {
            AutoPlayManager.Instance.Init(EDefaultType.Autoplay, null); // a chapter that begins at once has not done so
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.Autoplay);
        }
        if (!isFree || IsTold)
            _toldAt = Time.Now;
        LongestDoubt = Math.Max(LongestDoubt, Time.Now - _toldAt);
    }

    /// <summary>An arrow, a message, a card or a popup says it.</summary>
    private static bool IsTold => PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsArrowPlaying || RenewOnboardingManager.IsFocusingOnboardingTarget
        || MainScreen.IsHidden || SceneObject.FindAll<QuestCard>().Exists(static card => card.IsValid);
}

using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>A player who does not read.</summary>
internal static class Taps
{
    /// <summary>Presses what asks to be pressed before the game goes on.</summary>
    public static void GoOn() =>
        PopupManager
            .GetShowingAutoPlayables()
            .Concat(SceneObject.FindAll<ContentUnlockCinematicView>())
            .Concat(SceneObject.FindAll<OnboardingBlind>())
            .LastOrDefault(static one => one.IsReady)
            ?.AutoPlay(null);

    /// <summary>Other things may open meanwhile.</summary>
    public static bool GoOnUntil(Stage stage, Func<bool> isTrue, double longest)
    {
        bool IsTrue()
        {
            GoOn();
            return isTrue();
        }
        return stage.PlayUntil(IsTrue, longest);
    }

    /// <summary>Presses beside the light until the hand gives up.</summary>
    public static void Refuse(Stage stage)
    {
        for (var end = Time.Now + 60; RenewOnboardingManager.HasUiGuide; stage.Drag(default, default, 1))
            if (Time.Now > end)
                throw new TimeoutException("The hand does not give up.");
    }

    /// <summary>Others may stand on the main screen, too. None: the offer does not stand.</summary>
    public static OfferButtonView? OfferButton<TPopup>()
        where TPopup : OfferPopup =>
        SceneObject.FindAll<OfferButtonView>().Find(static button => button.Object.Name == typeof(TPopup).Name);

    /// <summary>Pushes the stick so that the dinosaur runs that way.</summary>
    public static void Push(IJoypadInputContext stick, Vector3 way) => stick.UpdateMoveFactor(MathF.Atan2(way.X, way.Z) - MathF.PI / 4);

    /// <summary>Has been shown around: the animals and eggs come at once.</summary>
    public static void SkipGuide()
    {
        foreach (var step in (int[])[1000, 1001, 1002, 1003, 1004, 1008])
            RenewOnboardingManager.CompleteForced(step);
    }
}

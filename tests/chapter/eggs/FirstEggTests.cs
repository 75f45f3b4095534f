/*
 * Checks the guided steps around the first egg: fetching it, hatching it, bringing meat home and
 * following the arrow. Enter is handed to the fixture and plays from the start of the game to the
 * stage, leaving the steps under test open. The tests then warp the player or add events, and use
 * Again to see where the guide takes up after a restart.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Eggs;

/// <summary>While the guide still leads to it.</summary>
public sealed class FirstEggTests() : GameFixture(Enter)
{
    private const int SAFE_HOME = 1002;
    private const int TAKE_EGG = 1004;

    /// <summary>
    /// Looked up at each use, as is the nest, so after Again they give the objects of the new game.
    /// </summary>
    private static PlayableCharacter Player => StageHelper.GetPlayer()!;
    private static Nest Nest => NestManager.GetNest(1)!;

    [Fact]
    public void WhoClosesTheGameWithItIsLedToItsNestAgainAndHasNoSecondOne()
    {
        Assert.True(Player.TryWarp(Nest.Object.Position));
        Assert.True(Stage.PlayUntil(static () => Player.IsCarry, 10));
        Stage.Play(1);
        Again();
        // The egg he carried lies in its nest again, so there is still just one.
        Assert.Equal((false, true), (Player.IsCarry, Nest.HasEggObject));
    }

    /// <summary>The cave's lesson breaks its own off for whoever builds while it hatches.</summary>
    [Fact]
    public void WhoHasOpenedItFindsNoSecondOneWhenHeComesBack()
    {
        Assert.True(Player.TryWarp(Nest.Object.Position));
        Assert.True(Stage.PlayUntil(static () => Player.IsCarry, 10));
        // Breaks off the step for taking the egg, so it is left incomplete although the egg is
        // hatched and opened afterwards.
        RenewOnboardingManager.Abort(TAKE_EGG);
        Assert.True(Player.TryWarp(Player.Home!.Position));
        Assert.True(Taps.GoOnUntil(Stage, static () => EventCollector.HasEventCount(EGlobalEventType.OpenFieldEgg), 90));
        Again();
        Assert.False(Nest.HasEggObject);
    }

    /// <summary>The button for upgrades comes as soon as he is there, and its guide would leave this one unfinished.</summary>
    [Fact]
    public void WhoClosesTheGameOnHisWayHomeIsLedThereAgainUntilHeHasBroughtMeat()
    {
        // The event is enough to start the step home, as the next line confirms; no quest has to
        // be played.
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, 11);
        Assert.True(RenewOnboardingManager.IsPlaying(SAFE_HOME));
        Again();
        Assert.True(RenewOnboardingManager.IsPlaying(SAFE_HOME));
        // Ten meat earned in the field finish the step, which merely being at home must not do.
        EventCollector.AddEventCount(EGlobalEventType.Earn_Field, 10, (int)ECurrencyType.Meat);
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.IsComplete(SAFE_HOME), 20));
    }

    /// <summary>Near its goal it hangs over it, and the picture is narrow.</summary>
    [Fact]
    public void TheArrowToItIsSeenFromAnyDistance()
    {
        var arrow = SceneObject.FindAll<OnboardingArrow>().First(static arrow => arrow.IsPlaying);
        // Tries nine distances, from 13 down to 5, with a second each for the arrow to follow.
        for (var distance = 13; distance > 4; distance--)
        {
            Assert.True(Player.TryWarp(Nest.Object.Position - new Vector3(distance, 0, 0)));
            Stage.Play(1);
            Assert.True(CamContainer.IsInPicture(arrow.Object.Position, out _), $"{distance} m");
        }
    }

    private static void Enter(Stage stage)
    {
        GameStart.Begin();
        static bool HasArrived() => Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        Assert.True(Taps.GoOnUntil(stage, HasArrived, 90), string.Join('\n', stage.Errors));
        // 1002 and 1004 are left out, since they are the steps that the tests play or abort
        // themselves.
        foreach (var step in (int[])[1000, 1001, 1003])
            RenewOnboardingManager.CompleteForced(step);
        stage.Play(2);
    }
}

/*
 * Checks when the voyage over the sea is offered: to a player with 8 stones or one who has been in
 * Chapter2, and not while the main screen is hidden. Come sets level and stones and then calls
 * Sail, which changes the scene and waits until play has begun. Stand warps him to the portal, and
 * IsOffered is what the tests measure.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>The way over the sea.</summary>
public sealed class PortalTests : ChapterFixture
{
    /// <summary>
    /// False, without throwing, when there is no view or its button is inactive.
    /// </summary>
    private static bool IsOffered => SceneObject.Find<PortalView>()?.Object.GetInChildren<Button>() is { Object.ActiveInHierarchy: true };

    private void Come(int runes, SceneSelector.EScene scene = SceneSelector.EScene.Chapter1)
    {
        UserManager.DEV_SetLevel(21);
        // The stones are counted before the scene changes, so the chapter starts with them.
        if (runes > 0)
            EventCollector.AddEventCount(EGlobalEventType.GatherStone, runes);
        Sail(scene);
    }

    private void Sail(SceneSelector.EScene scene)
    {
        SceneSelector.ChangeScene(scene);
        Stage.Play(2);
        Settle(() =>
            Chapter.CurrentChapter == (int)scene
            && GameManager.CurrentStateKey == GameManagerStateType.InGame
            && !MainScreen.IsHidden
            && !PopupManager.HasShowing
        );
    }

    [Theory]
    [InlineData(7, false, false)]
    [InlineData(8, false, true)]
    [InlineData(0, true, true)]
    public void TheRockStopsWhoLacksARuneButNobodyWhoHasBeenBeyondTheSea(int runes, bool hasBeenThere, bool isOffered)
    {
        if (hasBeenThere)
            Come(0, SceneSelector.EScene.Chapter2);
        Come(runes);
        var rock = SceneObject.FindAll<Rock>(includeInactive: true)[0].Object;
        var portal = SceneObject.FindAll<Portal>(includeInactive: true)[0].Object;
        // Putting the land to sleep and waking it must leave the rock's animator in the same
        // state.
        foreach (var isAwake in (bool[])[true, false, true]) // its land sleeps while he is away
        {
            ZoneManager.GetZone(8)!.SetActiveZone(isAwake);
            Stage.Play(0.3);
        }
        Assert.Equal(Animator.Hash(isOffered ? "Opened" : "Shut"), rock.Get<Animator>()!.Current.ShortName);
        // Height is dropped before normalising, so the way stays level and the start lies 9 units
        // before the rock, on the side away from the portal.
        var way = Vector3.Normalize((portal.Position - rock.Position) with { Y = 0 });
        Walk(rock.Position - way * 9, 1);
        var stick = Player.CreateJoypadInputContext();
        // Turns are in radians, so 0.5 is about 29 degrees to one side. Each try lasts up to 90
        // frames and ends early once the voyage is offered.
        foreach (var turn in (float[])[0, 0.5f, -0.5f, 0]) // also around it
        {
            stick.BeginControl();
            for (var frame = 0; frame < 90 && !IsOffered; frame++, Stage.Frame())
                Taps.Push(stick, Vector3.Transform(way, Quaternion.CreateFromYawPitchRoll(turn, 0, 0)));
            stick.EndControl();
            stick.FinishMoveFactor();
        }
        Assert.Equal(isOffered, IsOffered);
        // Whoever has been beyond the sea with 0 stones is offered the way too, but this event is
        // not counted for him.
        Assert.Equal(runes == 8, EventCollector.HasEventCount(EGlobalEventType.OpenSeaRoute));
    }

    /// <summary>Also after a voyage there and back.</summary>
    [Fact]
    public void NobodySetsSailInTheMiddleOfAFilm()
    {
        Come(8);
        Stand();
        Sail(SceneSelector.EScene.Chapter2);
        Sail(SceneSelector.EScene.Chapter1);
        Stand();
        var hold = MainScreen.Hide();
        Stage.Play(0.3);
        Assert.False(IsOffered);
        hold.Expire();
        Stage.Play(0.3);
        Assert.True(IsOffered);
    }

    private void Stand()
    {
        ZoneManager.EnableNearZone(8, false);
        Player.TryWarp(SceneObject.FindAll<Portal>(includeInactive: true)[0].Object.Position);
        Settle(static () => IsOffered && !MainScreen.IsHidden && !PopupManager.HasShowing);
    }
}

/*
 * Films the player's dinosaur in motion, as numbered strips of pictures. Each public method is a
 * show of its own, and begins with Enter, which brings the chapter to rest before filming is
 * switched on. Run moves a thumb over the glass, while the others steer through a joypad context,
 * which they begin, feed frame by frame and then end. Film is used where the game moves on by
 * itself, and Follow where the stick needs a push in every frame.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>How the dinosaur feels in the hand: running, biting, gulping and being hurt, in strips of pictures.</summary>
internal static class FeelShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return Enter(studio);
        yield return Run(studio);
        yield return Bite(studio, StageHelper.GetPlayer()!);
    }

    /// <summary>The guns of the last tiers turn to their prey, and corks fly.</summary>
    public static IEnumerator PlayGuns(Studio studio)
    {
        yield return Enter(studio);
        var player = StageHelper.GetPlayer()!;
        var prey = FindPrey(player, EEnemyType.Special_Stegosaurus);
        // Lands about 8.5 away from the prey, on the diagonal, near enough for the guns to be seen
        // turning.
        player.TryWarp(prey.Object.Position + new Vector3(-6, 0, 6));
        yield return CoroutineUtil.WaitForSeconds(0.7);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 5);
        yield return studio.Film("guns", 40);
    }

    /// <summary>Three friends trot behind, join a fight, come back, and catch up when they were left behind.</summary>
    public static IEnumerator PlayFriends(Studio studio)
    {
        yield return Enter(studio);
        var player = StageHelper.GetPlayer()!;
        foreach (var id in (int[])[103, 202, 401])
        {
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
            AllyUnitManager.AddUnit(id);
        }
        yield return CoroutineUtil.WaitForSeconds(1);
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        yield return Follow(studio, "friends-trot", 24, () => stick.UpdateMoveFactor(0));
        var prey = FindPrey(player, EEnemyType.Protoceratops);
        // The warp leaves the friends far behind at one stroke, which is what makes them catch up
        // in the next strip.
        player.TryWarp(prey.Object.Position + new Vector3(-9, 0, 5));
        yield return studio.Film("friends-warp", 8, 3);
        yield return Follow(studio, "friends-fight", 32, () => Steer(stick, player, prey.Object, 3));
        // A quarter turn away from the trot's direction of 0, held for the whole strip, so the
        // dinosaur leaves the fight and the friends have to follow.
        yield return Follow(studio, "friends-back", 32, () => stick.UpdateMoveFactor(MathF.PI / 2));
        stick.EndControl();
        stick.FinishMoveFactor();
    }

    /// <summary>An egg flies out of its nest into the dinosaur's arms, and goes home.</summary>
    public static IEnumerator PlayEgg(Studio studio)
    {
        yield return Enter(studio);
        var player = StageHelper.GetPlayer()!;
        var egg = SceneObject.FindAll<Egg>().MinBy(egg => Vector3.DistanceSquared(egg.Object.Position, player.Object.Position))!;
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        // How long the walk takes depends on where the nearest egg lies, so it ends when the egg
        // is carried and not after a fixed time. The goal distance of 0.5 lets him come right up
        // to it.
        while (!player.IsCarry)
        {
            Steer(stick, player, egg.Object, 0.5f);
            yield return null;
        }
        // The stick is let go in each frame, so the dinosaur stands still while the egg comes up.
        yield return Follow(studio, "egg-up", 24, stick.FinishMoveFactor);
        // Home is looked up anew in every frame. Once it is no longer alive, the egg itself
        // becomes the goal.
        yield return Follow(studio, "egg-run", 12, () => Steer(stick, player, player.Home.Alive() ?? egg.Object, 1));
        stick.EndControl();
        stick.FinishMoveFactor();
    }

    /// <summary>A picture of every second frame, in each of which something is done.</summary>
    private static IEnumerator Follow(Studio studio, string name, int count, Action inFrame)
    {
        // The action runs before each of the two yields, so no frame goes without input. A count
        // of 24 makes 48 calls and pictures from 01 to 24, with two digits to keep them in order.
        for (var i = 1; i <= count; i++)
        {
            inFrame();
            yield return null;
            inFrame();
            yield return studio.Shoot($"{name}-{i:00}", 1);
        }
    }

    /// <summary>
    /// Pushes the stick towards the goal, or lets it go once the goal is within the given distance.
    /// The way is measured at each call, since both sides may move, so it has to be called every
    /// frame.
    /// </summary>
    private static void Steer(IJoypadInputContext stick, PlayableCharacter player, SceneObject goal, float near)
    {
        var way = goal.Position - player.Object.Position;
        if (way.Length() > near)
            Taps.Push(stick, way);
        else
            stick.FinishMoveFactor();
    }

    private static IEnumerator Enter(Studio studio)
    {
        yield return ChapterShow.Enter();
        Taps.SkipGuide();
        yield return ChapterShow.Settle();
        studio.IsFilming = true;
    }

    /// <summary>With a real thumb on the glass.</summary>
    private static IEnumerator Run(Studio studio)
    {
        var thumb = Interface.Size * new Vector2(0.5f, 0.22f);
        studio.Hand.Move(thumb);
        studio.Hand.Press();
        // Gives the press a frame of its own at the starting point, so that the move after it
        // counts as a drag from there.
        yield return null;
        studio.Hand.Move(thumb + new Vector2(-60, 30));
        yield return studio.Film("feel-run", 20, 2);
        // Measured from the first touch and not from the last place: the thumb swings from 60 left
        // of it to 70 right of it, 130 in all.
        studio.Hand.Move(thumb + new Vector2(70, 10));
        yield return studio.Film("feel-turn", 12, 1);
        studio.Hand.Release();
        yield return studio.Film("feel-stop", 12, 1);
    }

    private static IEnumerator Bite(Studio studio, PlayableCharacter player)
    {
        var prey = FindPrey(player, EEnemyType.Protoceratops);
        player.TryWarp(prey.Object.Position + new Vector3(-6, 0, 5));
        yield return CoroutineUtil.WaitForSeconds(0.7);
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        // Steer is given the same distance of 3, so it goes on pushing for as long as this loop
        // runs. The stick is let go before the film starts, and the bites are seen without any
        // steering.
        while (Vector3.Distance(prey.Object.Position, player.Object.Position) > 3)
        {
            Steer(stick, player, prey.Object, 3);
            yield return null;
        }
        stick.EndControl();
        stick.FinishMoveFactor();
        yield return studio.Film("feel-bite", 96, 1);
    }

    /// <summary>
    /// Picks the nearest living enemy of that kind. Squared distances give the same order as real
    /// ones. With none in the scene MinBy gives null, and the caller fails when it asks for the
    /// position.
    /// </summary>
    private static EnemyCharacter FindPrey(PlayableCharacter player, EEnemyType type) =>
        SceneObject
            .FindAll<EnemyCharacter>()
            .Where(enemy => !enemy.IsDead && enemy.EnemyType == type)
            .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, player.Object.Position))!;
}

/*
 * Photographs three kinds of guidance in one chapter: arrows to a distant enemy, the ring that
 * points home, and the hunt that starts when the stick is left alone. Play fetches the player
 * once, moves him to the enemy the arrows led to, and hands him to PlayWaysHome. PlayHunt comes
 * last and acts through the joypad of the interface.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Arrows lead across the first zone, and the ring at the feet points home.</summary>
internal static class GuidanceShow
{
    private const int FindFriend = 1001;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter();
        RenewOnboardingManager.CompleteForced(FindFriend); // the animals wait for it
        yield return CoroutineUtil.WaitForSeconds(2);
        var player = StageHelper.GetPlayer()!;
        // The farthest enemy of zone 1 gives the arrows the longest way to cover. MaxBy yields
        // null when the zone has no enemies, so they must be there by now.
        var goal = SceneObject
            .FindAll<EnemyCharacter>()
            .Where(static enemy => enemy.ZoneID == 1)
            .MaxBy(enemy => Vector3.Distance(enemy.Object.Position, player.Object.Position))!;
        StageHelper.PlayTargetNavigatorFromPlayer(goal.Object);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("guidance-arrows", 1);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.NormalUpgrade);
        player.TryWarp(goal.Object.Position);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return PlayWaysHome(studio, player);

        yield return PlayHunt(studio);
    }

    /// <summary>The ring at the feet, with home on each side.</summary>
    private static IEnumerator PlayWaysHome(Studio studio, PlayableCharacter player)
    {
        var home = new SceneObject("Home");
        // Started once; afterwards only the home object is moved.
        GlobalNavigator.Play(ENavigator.Home, player.Object, home);
        for (var angle = 0; angle < 360; angle += 90)
        {
            // Turns a point 50 units ahead about the upright axis: 0 degrees puts home at +z, 90
            // at +x, 180 at -z and 270 at -x.
            home.Position =
                player.Object.Position
                + Vector3.Transform(new Vector3(0, 0, 50), Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(angle), 0, 0));
            yield return CoroutineUtil.WaitForSeconds(0.6);
            yield return studio.Shoot($"guidance-home-{angle}", 1);
        }
    }

    /// <summary>A touch, and then nothing.</summary>
    private static IEnumerator PlayHunt(Studio studio)
    {
        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt()); // until then it waits for its player
        var joypad = SceneObject.Find<UIManager>()!.Joypad;
        ((IPressable)joypad).OnPress(Input.Pointer);
        yield return CoroutineUtil.WaitForSeconds(0.1);
        ((IPressable)joypad).OnRelease(Input.Pointer);
        // There is no time limit here: the picture is taken only once interaction has been
        // switched off.
        yield return CoroutineUtil.WaitUntil(static () => !InteractionHelper.CanInteract());
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("guidance-hunt", 1);
    }
}

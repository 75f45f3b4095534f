/*
 * Brings about the rare moments of a chapter by force and pictures each of them. Play enters the
 * stage, frees the animals from the guide and passes the same player through the steps: two
 * fights, a growth in power, a guest, a closed edge, a new level and the map. Find and Strike
 * serve the fights, and are open to other shows as well. Where the game may stop its own clock,
 * the steps wait in real time.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>
/// What happens seldom in a chapter: a boss falls, a guest appears, an edge is closed, something new flies to its button.
/// </summary>
internal static class MomentShow
{
    private const int FindFriend = 1001;

    public static IEnumerator Play(Studio studio)
    {
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        RenewOnboardingManager.CompleteForced(FindFriend); // the animals wait for it
        yield return CoroutineUtil.WaitForSeconds(4);
        var player = StageHelper.GetPlayer()!;
        yield return Fight(studio, player);
        yield return ShowPower(studio);
        yield return MeetGuest(studio, player);
        yield return RunIntoEdge(studio, player);
        yield return Grow(studio);
        yield return OpenMap(studio);
    }

    /// <summary>A strong one falls, and leaves a countdown; then the boss, for whom everybody stops.</summary>
    private static IEnumerator Fight(Studio studio, PlayableCharacter player)
    {
        // Find takes living enemies only, so the animal must be fetched before it is struck down.
        // The variable is kept, as its place is needed again for the countdown.
        var strong = Find(EEnemyType.Special_Stegosaurus);
        player.TryWarp(strong.Object.Position + new Vector3(-3, 0, -3));
        yield return CoroutineUtil.WaitForSeconds(1.2);
        yield return studio.Shoot("moment-mark", 1);
        // The first blow is small, to show the critical sign on an animal that still stands; the
        // second, with 100000, ends it.
        Strike(player, strong, 12, isCritical: true);
        yield return CoroutineUtil.WaitForSeconds(0.15);
        yield return studio.Shoot("moment-critical", 1);
        Strike(player, strong, 1e5f, isCritical: false);
        yield return CoroutineUtil.WaitForSeconds(0.3);
        yield return studio.Shoot("moment-exp", 1);
        yield return CoroutineUtil.WaitForSeconds(5);
        player.TryWarp(strong.Object.Position + new Vector3(-5, 0, 0));
        yield return studio.Shoot("moment-countdown", 5);

        var boss = Find(EEnemyType.Special_Triceratops);
        player.TryWarp(boss.Object.Position + new Vector3(-3, 0, -3));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        Strike(player, boss, 1e5f, isCritical: false);
        for (var i = 1; i <= 3; i++)
        {
            // Real seconds are counted here, because the game's own time may slow down or stand
            // still while the boss falls, and a wait in game time would then hang.
            yield return CoroutineUtil.WaitForSecondsRealtime(0.7);
            yield return studio.Shoot($"moment-boss-{i}", 1);
        }
        // The fight is over only when the game is back in its normal state and the main screen is
        // visible again, or after 15 seconds.
        yield return CoroutineUtil.WaitForSecondsOrUntil(
            15,
            static () => GameManager.CurrentStateKey == GameManagerStateType.InGame && !MainScreen.IsHidden
        );
    }

    private static IEnumerator ShowPower(Studio studio)
    {
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade); // before the friend's trick, which makes no sign of its own
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 1, EValueUnit.Percent, 0.4f, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.HP, 1, EValueUnit.Value, 12, 0);
        // The change is announced once, after both buffs are in, so that the sign shows their sum
        // and not two steps.
        PlayerStatManager.NotifyChanged();
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.5);
            yield return studio.Shoot($"moment-power-{i}", 1);
        }
        yield return CoroutineUtil.WaitForSeconds(2);
    }

    private static IEnumerator MeetGuest(Studio studio, PlayableCharacter player)
    {
        SuddenEnemyManager.DEV_ForceSpawn();
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("moment-guest", 1);
        // The guest may open a page within 4 seconds; closing all pages does no harm if none came.
        // The next wait lets go of the camera's interest in the guest, for up to 6 seconds, before
        // the player is moved.
        yield return CoroutineUtil.WaitForSecondsOrUntil(4, static () => PopupManager.HasShowing);
        PopupManager.HideAllPopup();
        yield return CoroutineUtil.WaitForSecondsOrUntil(6, static () => !RenewOnboardingManager.IsFocusingOnboardingTarget);
        player.TryWarp(new Vector3(0, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("moment-arrow", 1);
    }

    private static IEnumerator RunIntoEdge(Studio studio, PlayableCharacter player)
    {
        player.RestoreHPAll();
        // The place of the gate, laid flat on the ground, also serves as the direction from the
        // world's origin to it. A gate at (0, 0, 40) gives the way (0, 0, 1) and a start at (0, 0,
        // 30), ten before the edge.
        var gate = ZoneManager.GetUnlockCamTf(2)!.Position with { Y = 0 };
        var way = Vector3.Normalize(gate);
        player.TryWarp(gate - way * 10);
        yield return CoroutineUtil.WaitForSeconds(1);
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        for (var end = Time.Now + 3; Time.Now < end; )
        {
            // The stick is pushed in each frame for three seconds, and the picture is taken before
            // it is let go, so that the player still presses against the edge.
            Taps.Push(stick, way);
            yield return null;
        }
        yield return studio.Shoot("moment-edge", 1);
        stick.EndControl();
        stick.FinishMoveFactor();
        player.TryWarp(new Vector3(0, 0, -36));
    }

    /// <summary>The second level brings a new zone, and the map flies to its button.</summary>
    private static IEnumerator Grow(Studio studio)
    {
        // Filling the experience up to the maximum of the present level is what sets off the rise
        // to the next one.
        UserManager.SetExperience(UserManager.LevelData.MaxExp);
        for (var i = 1; i <= 6; i++)
        {
            yield return CoroutineUtil.WaitForSecondsRealtime(1.2);
            yield return studio.Shoot($"moment-level-{i}", 1);
        }
        yield return ChapterShow.ShootFlight(studio, "moment");
        yield return studio.Shoot("moment-after", 1);
    }

    private static IEnumerator OpenMap(Studio studio)
    {
        // The stage is set before the map opens, as the map is to show a player who has come this
        // far.
        User.Stage = 12;
        WorldMapManager.ShowWorldMap();
        yield return studio.Shoot("moment-map-1", 5);
        var map = SceneObject.Find<WorldMapView>()!;
        map.BTN_Right.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("moment-map-2", 5);
        map.BTN_ChapterMove.Press();
        yield return studio.Shoot("moment-map-question", 5);
        WorldMapManager.HideWorldMap();
    }

    /// <summary>
    /// First fails when no living enemy of this kind is on the field, so callers need not check for
    /// null.
    /// </summary>
    internal static EnemyCharacter Find(EEnemyType type) =>
        SceneObject.FindAll<EnemyCharacter>().First(enemy => enemy.EnemyType == type && !enemy.IsDead);

    internal static void Strike(PlayableCharacter player, EnemyCharacter enemy, float damage, bool isCritical)
    {
        var blow = new AttackData();
        blow.SetDamage(damage);
        // The wish for a critical blow is passed on as 1.1 or -1, one above and one below the
        // range from 0 to 1, so that it does not hang on chance.
        blow.Cal_Critical(isCritical ? 1.1f : -1, 1);
        enemy.TakeDamage(blow, player);
    }
}

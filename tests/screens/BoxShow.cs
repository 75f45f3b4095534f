/*
 * Shows chests being reached, opened and paid out in Play, and a boss that drops one in PlayBoss.
 * Both enter the chapter themselves, so each can run alone. Open does the common part: it finds a
 * chest by its object name, puts the player next to it and takes a picture before and after it
 * opens. Videos replaces the advert service, so that rewards bought with a video are paid without
 * one being played.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>
/// A chest, from the arrow that leads to it until it is empty; the present of a new level; a hidden one; and a day without any more.
/// </summary>
internal static class BoxShow
{
    /// <summary>Seen as soon as they are asked for.</summary>
    private sealed class Videos : IAdvertService
    {
        /// <summary>
        /// No interstitial is ever ready, so none can come between the pictures, while a rewarded
        /// video can be asked for at any time.
        /// </summary>
        public bool IsInterstitialReady => false;
        public bool IsRewardedReady => true;

        public void Start(Action<bool> done) => done(true);

        /// <summary>
        /// The callback runs inside this call, before it returns, and reports the video as seen.
        /// </summary>
        public void ShowRewarded(string placement, Action<bool> done) => done(true);
    }

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter();
        Phone.Adverts = new Videos();
        // Without damage the player can't fall while standing about for the pictures.
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(3);
        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        yield return CoroutineUtil.WaitForSecondsOrUntil(12, static () => PopupManager.HasShowing);
        yield return studio.Shoot("box-first", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("box-arrow", 30);

        yield return Open(studio, "Box_Field", "box-field");
        yield return studio.Shoot("box-popup", 50);
        Press("BTN_SkipRv");
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("box-paid", 1);
        yield return CoroutineUtil.WaitForSeconds(1);

        TreasureBoxManager.Promise(10);
        // Takes the same 10 as the promise above. The chest that results is looked up as
        // Box_LevelUp.
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 10);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("box-level", 1);
        yield return Open(studio, "Box_LevelUp", "box-level-opening");
        yield return studio.Shoot("box-level-popup", 50);
        // Found through the view of the video's cost instead of by the button's name, as the field
        // chest does it.
        SceneObject.Find<TreasureBoxPopupView>()!.Object.GetInChildren<RVCostView>()!.Object.GetInChildren<Button>()!.Press();
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("box-level-video", 1);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("box-level-paid", 1);

        // Nothing here creates this chest: it has to stand in the chapter already, or Open has no
        // place to go to.
        yield return Open(studio, "Box_Hidden", "box-hidden");
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("box-hidden-thrown", 1);

        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        // Set to zero after the chest has been made, so that there is still one to open when no
        // openings are left.
        SaveDataManager.GetData<TreasureBoxSaveData>()!.SetRemainingOpenCount(0);
        yield return Open(studio, "Box_Field", "box-last");
        yield return studio.Shoot("box-nomore", 50);
    }

    /// <summary>A beaten boss lets go of his chest.</summary>
    public static IEnumerator PlayBoss(Studio studio)
    {
        yield return ChapterShow.Enter();
        RenewOnboardingManager.CompleteForced(1001);
        yield return CoroutineUtil.WaitForSeconds(4);
        var (player, boss) = (StageHelper.GetPlayer()!, MomentShow.Find(EEnemyType.Special_Triceratops));
        player.TryWarp(boss.Object.Position + new Vector3(-3, 0, -3));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        // One blow of 100000 is meant to fell the boss, so that the pictures right after it catch
        // the chest coming loose.
        MomentShow.Strike(player, boss, 1e5f, isCritical: false);
        // Twelve pictures, 0.15 seconds apart, cover at least 1.8 seconds of the fall.
        for (var i = 1; i <= 12; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.15);
            yield return studio.Shoot($"box-boss-{i:00}", 1);
        }
        yield return ChapterShow.Watch(static () => !MainScreen.IsHidden && !GlobalScheduler.HasSchedule);
        yield return studio.Shoot("box-boss-lies", 1);
    }

    /// <summary>
    /// Null if no chest has this name; Open relies on there being one.
    /// </summary>
    private static TreasureBoxObject? Box(string name) => SceneObject.FindAll<TreasureBoxObject>().Find(box => box.Name == name);

    private static void Press(string button) =>
        SceneObject.Find<TreasureBoxPopupView>()!.Object.GetAllInChildren<Button>().First(one => one.Name == button).Press();

    /// <summary>
    /// The chest opens because the player is near, about 2.2 away, and not by a press. If it stays
    /// shut for 5 seconds the second picture is taken all the same. With "box-field" the pictures
    /// are box-field and box-field-open.
    /// </summary>
    private static IEnumerator Open(Studio studio, string name, string picture)
    {
        var (player, box) = (StageHelper.GetPlayer()!, Box(name)!);
        player.TryWarp(box.Object.Position + new Vector3(-2, 0, 1));
        yield return CoroutineUtil.WaitForSeconds(0.9);
        yield return studio.Shoot(picture, 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(5, () => box.IsOpen);
        yield return CoroutineUtil.WaitForSeconds(0.2);
        yield return studio.Shoot($"{picture}-open", 1);
    }
}

/*
 * Plays three scenes of one evening in a row and ends with a new level. Play first counts a kill
 * and a finished quest, then walks up to a friend to see the deed rewarded. ShowWay activates a
 * quest whose goal is far away, and ShowOldFriend opens an egg when all friends are already owned.
 * Between the scenes ChapterShow presses away what is still announced, so that one scene's popups
 * don't cover the next.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>
/// What a picky player sees in his first evening: a favour done before it was asked, a way to a far goal, an egg with an old friend.
/// </summary>
internal static class EveningShow
{
    private const int Granny = 1;
    private const int Level = 6;
    private const int BeforeHorn = 15;
    private const int Threepoke = 301;
    private const int GruffQuest = 3;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(Level);
        // The kill is counted before the quest BeforeHorn is completed, so the deed is already
        // done when somebody asks for it.
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, Threepoke);
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, BeforeHorn);
        yield return ChapterShow.Settle();
        // Without this friend in the field the whole show ends here, with no pictures and no
        // error.
        if (!NPC.TryGetNPC(Granny, out var friend))
            yield break;
        StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(2, 0, 0));
        yield return CoroutineUtil.WaitForSecondsOrUntil(10, static () => PopupManager.HasShowing);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("evening-done", 1);
        // The page may already be gone, in which case the show simply goes on.
        SceneObject.Find<QuestPopupViewV2>()?.OnClickClose();
        yield return Strip(studio, "evening-paid", 2, 0.7);
        SceneObject.Find<ChapterItemPopupView>()?.Hide();
        yield return ChapterShow.Settle();

        IngameToastMessage.Show("TOAST_NEST_FULL".Locale());
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("evening-notice", 1);
        yield return ShowWay(studio);
        yield return ShowOldFriend(studio);
        // A full level's worth on top of what is there, so the bar overflows however much it held
        // before.
        UserManager.Exp += UserManager.LevelData.MaxExp;
        yield return CoroutineUtil.WaitForSecondsOrUntil(15, static () => PopupManager.HasShowing);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("evening-level", 1);
    }

    private static IEnumerator ShowWay(Studio studio)
    {
        QuestManager.ForcedActive(GruffQuest);
        yield return CoroutineUtil.WaitForSecondsOrUntil(10, static () => PopupManager.HasShowing);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("evening-far", 1);
        // Watch taps the page away and returns once nothing is scheduled or showing; only then
        // does the way to the goal lie open.
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule && !PopupManager.HasShowing);
        yield return Strip(studio, "evening-way", 3, 0.7);
    }

    private static IEnumerator ShowOldFriend(Studio studio)
    {
        // Each friend is given once beforehand, so whoever comes out of the egg is one the player
        // already has.
        foreach (var friend in StaticsAlly.GetAll())
            AllyManagementManager.TryAddAllyExp(friend.ID, 1, EEarnLocationType.free, null, -1, autoCollect: true, receipt: null);
        yield return ChapterShow.Settle();
        var egg = StaticsGachaEgg.GetAll().First(static def => def.EggType == EEggType.Bronze).ID;
        GachaEggManager.TryGacha(
            new GachaParams(
                egg,
                [egg],
                CostGem: 0,
                UseReserve: false,
                EGachaDirectFlow.Full,
                OnDone: null,
                UseCheat: false,
                EEarnLocationType.egg,
                "",
                EGachaTrigger.Field
            ),
            out _
        );
        yield return Strip(studio, "evening-egg", 4, 0.4);
    }

    /// <summary>
    /// Waits before each picture, the first included: three at 0.7 s come at about 0.7, 1.4 and 2.1
    /// s, plus the time for saving.
    /// </summary>
    private static IEnumerator Strip(Studio studio, string name, int count, double seconds)
    {
        for (var i = 1; i <= count; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(seconds);
            yield return studio.Shoot($"{name}-{i}", 1);
        }
    }
}

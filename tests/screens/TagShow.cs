/*
 * Shows in two ways how the player turns into an ally. PlayVisit waits for a visiting ally, warps
 * the player beside it, takes the free trial and hunts. Play grants six allies, goes through the
 * lesson, chooses ally 502, changes into it and hunts until the time as that ally is over. Both
 * enter a chapter first and then alternate between a step and a wait, because a lookup of a view
 * fails if the view has not come yet.
 */
using System.Collections;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The player chooses a friend, turns into it, fights as it, and turns back.</summary>
internal static class TagShow
{
    private const int EMBERLY = 502;

    /// <summary>A mythic friend comes to see the player, and may be played.</summary>
    public static IEnumerator PlayVisit(Studio studio)
    {
        yield return ChapterShow.Enter(level: 9);
        yield return ChapterShow.Watch(static () => SceneObject.Find<AllyTrialBehaviour>() is not null);
        var visitor = SceneObject.Find<AllyTrialBehaviour>()!;
        visitor.ShowIntro(); // once more: the first time was while the chapter began
        // The camera has to have turned to the visitor before the four pictures, which follow 0.6
        // seconds apart. While there is no tracker the check is simply false and the wait goes on.
        yield return ChapterShow.Watch(() => CamContainer.GetTracker().Alive()?.Target == visitor.Object);
        for (var i = 1; i <= 4; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.6);
            yield return studio.Shoot($"visit-hello-{i}", 1);
        }
        yield return ChapterShow.Settle();
        yield return CoroutineUtil.WaitForSeconds(2);
        var player = StageHelper.GetPlayer()!;
        // Lands three units beside the visitor, on the right as the camera sees it, instead of on
        // top of it.
        player.TryWarp(visitor.Object.Position + Camera.Main!.Object.Right * 3);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("visit-near", 1);
        SceneObject.Find<AllyTrialGetView>()!.BTN_Get.Press();
        yield return CoroutineUtil.WaitForSeconds(3.4);
        yield return studio.Shoot("visit-popup", 1);
        // Without the popup the show ends here quietly, with no pictures of the change or of the
        // hunt.
        if (SceneObject.Find<AllyTrialPopupContentView>() is not { } content)
            yield break;
        content.BTN_FreeTrial.Press();
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.5);
            yield return studio.Shoot($"visit-change-{i}", 1);
        }
        yield return ChapterShow.Hunt(3);
        yield return studio.Shoot("visit-played", 1);
    }

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 7);
        // EMBERLY has to be among these, because its card is picked further down with First, which
        // throws when no card matches.
        foreach (var id in (int[])[101, 103, 202, 305, 401, EMBERLY])
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
        yield return CoroutineUtil.WaitForSeconds(2);
        AllyTagManager.ShowView();
        // The popup must be open before the loop below, which would otherwise end at once and
        // leave the lesson standing.
        yield return CoroutineUtil.WaitUntil(static () => CommonGuideManager.IsShowingStepTutorialPopup);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("tag-nobody", 1);
        // Taps on until the lesson has no more pages, so their number does not matter here.
        while (CommonGuideManager.IsShowingStepTutorialPopup)
        {
            Taps.GoOn();
            yield return CoroutineUtil.WaitForSeconds(0.5);
        }
        // The pattern is false both while there is no Blind and while it is not ready, so
        // SetAsClick can be called on it below.
        yield return CoroutineUtil.WaitUntil(static () => RenewOnboardingManager.Blind is { IsReady: true });
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("tag-first", 1);
        RenewOnboardingManager.Blind!.SetAsClick();
        yield return CoroutineUtil.WaitForSeconds(1);
        SceneObject.FindAll<AllyTagCollectionCardView>().First(static card => card.Ally?.ID == EMBERLY).BTN_Button.Press();
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("tag-chosen", 1);
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("tag-ready", 1);
        SceneObject.Find<AllyTagButton>()!.Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(0.4);
        yield return studio.Shoot("tag-change", 1);
        for (var i = 1; i <= 6; i++)
        {
            yield return ChapterShow.Hunt(1.5);
            yield return studio.Shoot($"tag-hunt-{i}", 1);
        }
        // Waits for the change to run out, but no longer than 60 seconds; the last picture is
        // taken either way.
        yield return CoroutineUtil.WaitForSecondsOrUntil(60, static () => !AllyTagManager.IsPlayTagTime);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("tag-rest", 1);
    }
}

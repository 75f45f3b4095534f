/*
 * Plays four shows around quests: a friend's favour with the wide cards, the narrow cards, the
 * daily attendance, and the mission center. Each enters a chapter first, brings the game into a
 * certain state, and then alternates short waits with pictures. Progress is not earned by playing:
 * the shows add event counts or call DEV methods, and then photograph how the screen answers.
 * Buttons go through Press, which also leaves the screen a moment to react.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Favours of friends, the cards of the main screen, and what each day brings.</summary>
internal static class QuestShow
{
    private const int Granny = 1;
    /// <summary>
    /// Play raises the player to this level halfway through, while PlayNarrow enters the chapter
    /// with it.
    /// </summary>
    private const int Level = 6;
    private const int BeforeHorn = 15;
    private const int Threepoke = 301;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter();
        // Everything below is placed relative to this friend, so without him the show ends before
        // its first picture.
        if (!NPC.TryGetNPC(Granny, out var friend))
            yield break;
        // The player stands 6 units from the friend for the offer and 2 for the popup; only the
        // distance changes between the two pictures.
        StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(6, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("quests-offer", 1);
        StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(2, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("quests-popup", 1);

        UserManager.DEV_SetLevel(Level);
        // This follows the new level so that the quests are worked out for level 6 before the
        // cards are photographed.
        QuestManager.ExcutePostProcessing();
        yield return ChapterShow.Settle();
        yield return studio.Shoot("quests-many", 1);
        yield return Press(
            SceneObject.Find<QuestCardCanvas>()!.Object.GetAllInChildren<Button>().Find(static button => button.Object.Name == "BTN_Fold")
        );
        yield return studio.Shoot("quests-unfolded", 1);

        // Of the valid cards that cannot be claimed yet, the one with the smallest priority is
        // taken: 1 out of 3, 1 and 2. At least one must exist, since MinBy gives null for none and
        // the next step uses the card. It is kept to the end, where its own completion type and
        // parameter are used to fulfil it.
        var card = SceneObject
            .FindAll<QuestCard>()
            .Where(static card => card is { IsValid: true, IsClaimable: false })
            .MinBy(static card => card.Priority)!;
        yield return Press(
            card.Object.GetAllInChildren<Button>()
                .Find(static button => button.Object.Name.Contains("BTN_Active", StringComparison.Ordinal))
        );
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("quests-page", 1);
        // Hidden buttons of the same name may be in the scene, so only one that is active counts.
        yield return Press(
            SceneObject.FindAll<Button>().Find(static button => button.Object is { Name: "BTN_Guide", ActiveInHierarchy: true })
        );
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("quests-way", 1);
        yield return ChapterShow.Settle();
        // The friend's favour is finished first, so that the pictures after it show only the
        // chosen card being reached and claimed.
        yield return BringBack(studio, friend);
        // Adds 100 to the very event that this card waits for, in place of playing until it is
        // reached.
        EventCollector.AddEventCount(card.CompletionType, 100, card.CompletionParam);
        // The wait comes before each picture, so they show the card about 0.5, 1 and 1.5 seconds
        // after the count was added.
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.5);
            yield return studio.Shoot($"quests-reached-{i}", 1);
        }
        card.AutoPlay(null);
        // Six pictures a quarter of a second apart follow the claim for about a second and a half.
        for (var i = 1; i <= 6; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.25);
            yield return studio.Shoot($"quests-claimed-{i}", 1);
        }
    }

    /// <summary>The same cards as players see them for whom the settings choose the narrow ones.</summary>
    public static IEnumerator PlayNarrow(Studio studio)
    {
        // This has to run beside Enter and not before it: the setting must be written while the
        // game loads, and Enter comes back only afterwards.
        Application.StartRoutine(Co_ChooseNarrow());
        yield return ChapterShow.Enter(Level);
        yield return studio.Shoot("narrow-many", 1);
        var card = SceneObject
            .FindAll<QuestCard>()
            .Where(static card => card is { IsValid: true, IsClaimable: false })
            .MinBy(static card => card.Priority)!;
        yield return Press(
            card.Object.GetAllInChildren<Button>()
                .Find(static button => button.Object.Name.Contains("BTN_Active", StringComparison.Ordinal))
        );
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("narrow-page", 1);
        // The page is closed here, and given a second to go, before the count rises, so that it
        // does not cover the card in the next pictures.
        PopupManager.HideAllPopup();
        yield return CoroutineUtil.WaitForSeconds(1);
        EventCollector.AddEventCount(card.CompletionType, 100, card.CompletionParam);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("narrow-reached", 1);
        card.AutoPlay(null);
        for (var i = 1; i <= 4; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.35);
            yield return studio.Shoot($"narrow-claimed-{i}", 1);
        }
    }

    /// <summary>
    /// Writes the setting again in every frame until loading is over. While the entry does not
    /// exist yet, the assignment is skipped; once it does, repeating it also outlasts a value that
    /// loading might put there.
    /// </summary>
    private static IEnumerator Co_ChooseNarrow()
    {
        while (!ProgramLoader.IsLoaded)
        {
            DataBase.Get<RemoteConfig>(RemoteConfig.QUEST_UI_VER)?.value = "0";
            yield return null;
        }
    }

    /// <summary>Does what a friend asks, and goes back to him.</summary>
    private static IEnumerator BringBack(Studio studio, NPC friend)
    {
        // Both places are worked out from the friend's position: "beside" is 2 units away, as for
        // the popup in Play, and "before" is about 6.7 (the root of 9 + 36).
        var (before, beside) = (friend.Object.Position + new Vector3(-3, 0, -6), friend.Object.Position + new Vector3(2, 0, 0));
        // The favour needs two events, this one and the kill below. The player visits the friend
        // after the first, and steps away after the second, so that coming near again is what
        // hands it in.
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, BeforeHorn);
        StageHelper.GetPlayer()!.TryWarp(beside);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return ChapterShow.Settle();
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, Threepoke);
        StageHelper.GetPlayer()!.TryWarp(before);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("quests-return", 1);
        StageHelper.GetPlayer()!.TryWarp(beside);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("quests-returned", 1);
        yield return ChapterShow.Settle();
    }

    public static IEnumerator PlayAttendance(Studio studio)
    {
        yield return ChapterShow.Enter(level: 2);
        AttendManager.DEV_ActivateForcedAttend();
        // Nothing is pressed here: eight pictures, numbered 0 to 7, follow the forced attendance
        // for about 5.6 seconds.
        for (var i = 0; i < 8; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.7);
            yield return studio.Shoot($"attendance-{i}", 1);
        }
    }

    public static IEnumerator PlayMissions(Studio studio)
    {
        yield return ChapterShow.Enter(level: 2);
        MissionCenterManager.DEV_Activate();
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("missions", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("missions-button", 1);
        // The missions are completed before the center is requested, so that it opens with rows
        // that can be claimed.
        MissionCenterManager.DEV_CompleteAllMissions();
        MissionCenterManager.RequestShowMissionCenter();
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("missions-done", 1);
        // Each round looks for a completable row anew, so the row pressed before must have left
        // that state, and three such rows are needed. With the 0.4 seconds in Press, the pictures
        // come 0.6, 0.8 and 1 second after the press and so catch the points at different moments.
        for (var i = 1; i <= 3; i++)
        {
            yield return Press(
                SceneObject
                    .FindAll<MissionCenterMission>()
                    .Find(static row => row.CurrentState == EMissionState.Completable)!
                    .Object.GetInChildren<Button>()
            );
            yield return CoroutineUtil.WaitForSeconds(0.2 * i);
            yield return studio.Shoot($"missions-points-{i}", 1);
        }
        yield return CoroutineUtil.WaitForSeconds(1.2);
        yield return studio.Shoot("missions-reached", 1);
        yield return Press(SceneObject.Find<MissionCenterReward>()!.Object.GetInChildren<Button>());
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("missions-present", 1);
    }

    /// <summary>
    /// Without a button nothing is pressed, but the wait still runs; the next picture then shows
    /// the screen unchanged and no error is raised.
    /// </summary>
    private static IEnumerator Press(Button? button)
    {
        button?.Press();
        yield return CoroutineUtil.WaitForSeconds(0.4);
    }
}

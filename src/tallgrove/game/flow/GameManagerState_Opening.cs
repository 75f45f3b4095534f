/*
 * Plays the chapter's opening cutscene if it has not been counted as played, and then goes on to
 * ScreenSequence. In the first chapter an intro follows it. Each end of a film comes back through
 * a callback, PlayIntroForFirstEnter or PlayDone, and a film that fails to start calls PlayDone
 * directly, so that the player is not stuck here. The scheduler and the sound effects are held
 * back until _Finish.
 */
namespace Tallgrove.Game;

/// <summary>Shows how the chapter begins, once.</summary>
public sealed class GameManagerState_Opening() : GameManagerState(GameManagerStateType.Opening)
{
    private const int INTRO_CUTSCENE_ID = 1002;

    private int _openingCutsceneId = -1;

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        GlobalScheduler.SetEnable(false);
        if (StaticsChapter.GetByOrder(Chapter.CurrentChapter) is not { } chapterDef)
        {
            Log.Error($"chapterDef is null! / id: {Chapter.CurrentChapter}");
            // An unknown chapter has no film to show, but the game must still go on.
            GoOn();
            return;
        }
        _openingCutsceneId = chapterDef.OpeningCutsceneId;
        if (EventCollector.HasEventCountWithParam(EGlobalEventType.PlayDoneCutscene, _openingCutsceneId))
        {
            GoOn();
            return;
        }
        SetSuppressIngameAudio(true);
        EventCollector.AddEventCount(EGlobalEventType.Start_Show_Opening, eventParam: _openingCutsceneId);
        if (CutsceneManager.TryPlayCutscene(_openingCutsceneId, PlayIntroForFirstEnter) == CutsceneEventType.Fail)
            PlayDone();
    }

    protected override void _Finish(GameManagerStateType nextStateKey)
    {
        // Undone here rather than in PlayDone, so that leaving in the middle of a film brings the
        // sound back too.
        GlobalScheduler.SetEnable(true);
        SetSuppressIngameAudio(false);
    }

    private static void SetSuppressIngameAudio(bool suppress)
    {
        BGMManager.SetSuppressed(suppress);
        AudioHelper.SetSuppressSFX(suppress);
    }

    private void PlayIntroForFirstEnter()
    {
        if (GameManager.CurrentStateKey != StateKey)
            return; // the chapter was left while it played
        AnalyticsHelper.Opening.SendEvent_OpeningEnd(_openingCutsceneId);
        CutsceneManager.SetPlayerAnimatorTrack(Player.Alive()?.Animator);
        // The chapter is checked first, so outside the first chapter the intro is not even tried.
        if (Chapter.CurrentChapter != 1 || CutsceneManager.TryPlayCutscene(INTRO_CUTSCENE_ID, PlayDone) == CutsceneEventType.Fail)
            PlayDone();
    }

    private void PlayDone()
    {
        // Cleared before the check of the state, so that the track goes even when the chapter was
        // left meanwhile.
        CutsceneManager.ClearPlayerAnimatorTrack();
        if (GameManager.CurrentStateKey != StateKey)
            return;
        // Counted at the end only, so an opening that was broken off is shown again next time.
        EventCollector.AddEventCount(EGlobalEventType.PlayDoneCutscene, eventParam: _openingCutsceneId);
        if (!EventCollector.HasEventCount(EGlobalEventType.LevelUp))
            EventCollector.AddEventCount(EGlobalEventType.LevelUp); // everybody begins with the first level
        GoOn();
    }

    private void GoOn()
    {
        ChangeState(GameManagerStateType.ScreenSequence);
        EventCollector.AddEventCount(EGlobalEventType.IngameSceneLoad);
    }
}

/*
 * Plays one cutscene at a time for static callers. A request is resolved to a def, its prefab is
 * copied and checked, the copy gets its context and its player, the main screen is hidden, and the
 * timeline starts with End as its finish. The end of the timeline, a skip after its fade, and the
 * release of the manager all meet in End, which destroys the copy, gives the screen back and tells
 * the caller. _hold marks a running film: Play sets it, End clears it, and Play refuses a new film
 * while it is there.
 */
using System.Numerics;

namespace Tallgrove.Game;

public enum CutsceneEventType
{
    Success = 0,
    Fail = 1,
}

/// <summary>Shows one little film at a time. Main screen and stick are away meanwhile.</summary>
public sealed class CutsceneManager : ManagerBase<CutsceneManager>
{
    private const float FADE_DURATION = 1;

    private readonly CutsceneViewController _viewController = new();
    private Cutscene? _focusedCutscene;
    private Action? _onPlayDoneCutscene;
    private MainScreen.Hold? _hold;
    private Animator? _playerAnimator;
    private SceneObject? _focusedPlayerTF;
    /// <summary>
    /// True from the moment End starts its work until _hold is cleared. Destroying the film can
    /// call End again while _hold is still set, and this flag stops that second pass.
    /// </summary>
    private bool _isEnding;

    /// <summary>
    /// Stays true through the fade after a skip, because the hold goes only in End.
    /// </summary>
    public static bool IsPlaying => IsInited && Instance!._hold is not null;

    /// <summary>
    /// Also when it was skipped or could not go on, <paramref name="doneCallback"/> comes once; after a failure it never does.
    /// </summary>
    public static CutsceneEventType TryPlayCutscene(int cutsceneId, Action? doneCallback, Vector3 rootOffset = default)
    {
        if (CutsceneGroupResolver.Resolve(cutsceneId) is { } def)
            return TryPlayCutscene(def, doneCallback, rootOffset);
        Log.Error($"[{nameof(CutsceneManager)}] - [{nameof(TryPlayCutscene)}] 컷신 데이터가 존재하지 않습니다. cutscene_id: {cutsceneId}");
        return CutsceneEventType.Fail;
    }

    /// <summary>
    /// Without an instance the answer is Fail, and the callback is not kept.
    /// </summary>
    public static CutsceneEventType TryPlayCutscene(CutsceneDef def, Action? doneCallback, Vector3 rootOffset = default) =>
        Instance?.Play(def, doneCallback, rootOffset) ?? CutsceneEventType.Fail;

    /// <summary>
    /// False for an unknown id as well as for a missing resource. The check matters because Resolve
    /// returns a row of the common group without asking whether it can be loaded.
    /// </summary>
    public static bool IsCutsceneLoadable(int cutsceneId) => CutsceneGroupResolver.Resolve(cutsceneId)?.IsLoadable ?? false;

    public static void FadeIn(float duration, Action? doneCallback) => Instance?._viewController.FadeIn(duration, doneCallback);

    public static void FadeOut(float duration, Action? doneCallback) => Instance?._viewController.FadeOut(duration, doneCallback);

    /// <summary>Who has a part in the next film. None: the chapter's player.</summary>
    public static void SetPlayerAnimatorTrack(Animator? playerAnimator) => Instance?._playerAnimator = playerAnimator;

    public static void SetPlayerTransform(SceneObject? player) => Instance?._focusedPlayerTF = player;

    public static void ClearPlayerAnimatorTrack() => SetPlayerAnimatorTrack(null);

    public static void ClearPlayerTransform() => SetPlayerTransform(null);

    protected override bool OnPreInit()
    {
        _viewController.Init(OnCutsceneSkip);
        return true;
    }

    protected override void OnRelease()
    {
        // End still works through the view controller, so it comes before the controller lets go
        // of its canvas. With no film running it returns at once.
        End();
        _viewController.Release();
    }

    private CutsceneEventType Play(CutsceneDef def, Action? doneCallback, Vector3 rootOffset)
    {
        if (_hold is not null)
        {
            Log.Info("[CutsceneManager] - [TryPlayCutscene] 재생 중인 컷신이 이미 존재합니다.");
            return CutsceneEventType.Fail;
        }
        var film = ResourceLoader.Load<SceneObject>(def.CutscenePath).Alive()?.Copy(); // it finds its place in the land by itself
        // One test covers a failed load, a prefab without a Cutscene and one that cannot play. In
        // the last two cases a copy exists already and has to be destroyed.
        if (film.Alive()?.Get<Cutscene>() is not { CanPlay: true } cutscene)
        {
            film.Alive()?.Destroy();
            Log.Error($"[CutsceneManager] - [TryPlayCutscene] 컷신 오브젝트를 로드하지 못했습니다. {def.CutscenePath}");
            return CutsceneEventType.Fail;
        }
        (_focusedCutscene, _onPlayDoneCutscene) = (cutscene, doneCallback);
        // Added to where the copy stands: at x = 10 with an offset of 5 it plays at x = 15. The
        // default offset moves nothing.
        cutscene.Object.Position += rootOffset;
        cutscene.Init(
            new CutsceneContext(def.IsSkippable, _viewController.FadeIn, _viewController.FadeOut, _viewController.SetActiveSkipButton)
        );
        // A part given beforehand wins while it is alive, else the stage's player steps in.
        // Neither Play nor End resets these two fields; the Clear methods do.
        cutscene.SetPlayerAnimatorTrack(_playerAnimator.Alive() ?? StageHelper.GetPlayer().Alive()?.Animator);
        cutscene.SetPlayerTransform(_focusedPlayerTF.Alive() ?? StageHelper.GetPlayerTF());
        // Must be set before PlayTimeline. End returns early without a hold, so a timeline that
        // finished within the call would never be closed.
        _hold = MainScreen.Hide(withTopBar: true);
        AnalyticsHelper.Opening.OnCutscenePlayStarted(def.CutsceneId, def.Group, def.CutscenePath);
        SendFunnelHelper.SendFunnel(SendFunnelHelper.EFunnelStep.narrative_start);
        cutscene.PlayTimeline(End);
        return CutsceneEventType.Success;
    }

    private void OnCutsceneSkip()
    {
        if (!_focusedCutscene.Exists())
            return;
        AnalyticsHelper.Opening.OnCutsceneSkipped();
        _focusedCutscene.Skip();
        // The film stays in place until the screen is dark, then End removes it. If no fade view
        // can be made, End is called right away.
        _viewController.FadeOut(FADE_DURATION, End);
    }

    /// <summary>Taking a film away ends it too, so this may be on its way already.</summary>
    private void End()
    {
        if (_hold is null || _isEnding)
            return;
        _isEnding = true;
        _viewController.RestoreFade(FADE_DURATION);
        if (_focusedCutscene.Exists())
        {
            _focusedCutscene.ClearPlayer();
            _focusedCutscene.Object.Destroy();
        }
        _hold.Expire();
        (_hold, _focusedCutscene, _isEnding) = (null, null, false);
        SendFunnelHelper.SendFunnel(SendFunnelHelper.EFunnelStep.narrative_end);
        // The hold and the film are cleared by now, so the callback may itself start another film
        // without being refused.
        Guard.TellOnce(ref _onPlayDoneCutscene);
        if (_hold is null) // or the next film has begun, in the same frame
            _viewController.SetActiveSkipButton(false);
    }
}

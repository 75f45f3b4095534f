/*
 * Gives one door to the widgets that guide the player. OnboardingView passes on what
 * OnboardingCanvas holds for the screen and what OnboardingWorld holds for the field, and Clear
 * puts the widgets away. OnboardingWorld shows the arrow at once if the player exists; otherwise
 * it keeps one waiting routine, which the next ShowArrow call drops.
 */
using System.Collections;

namespace Tallgrove.Progress;

/// <summary>Everything with which the player is shown the way, on the screen and in the field.</summary>
public sealed class OnboardingView : BehaviourBase
{
    [Set]
    private OnboardingCanvas _canvas = null!;

    [Set]
    private OnboardingWorld _world = null!;

    public OnboardingArrow Arrow => _world.Arrow;
    public OnboardingBlind Blind => _canvas.Blind;
    public OnboardingMessage Message => _canvas.Message;
    public OnboardingGuideHands GuideHands => _canvas.GuideHands;
    public OnboardingRayBlocker RayBlocker => _canvas.RayBlocker;
    public OnboardingMessage_Bubble MessageBubble => _canvas.MessageBubble;
    public OnboardingButton Button => _canvas.Button;

    public void SetActiveWorld(bool isActive) => _world.Object.SetActive(isActive);

    public void ShowArrowInWorld(SceneObject target, float toDistance, float induceHeight) =>
        _world.ShowArrow(target, toDistance, induceHeight);

    /// <summary>Nothing stays of what was shown.</summary>
    public void Clear()
    {
        Arrow.Hide();
        // CancelAppear drops the press handler as well as the picture and, like SetBlock below,
        // lets go of the guard against damage that it held.
        Blind.CancelAppear();
        Message.Hide(isImmediately: true, null);
        // The hand and the bubble fade out if they are active; the blind, the message and the
        // button go within this call.
        GuideHands.HideHand();
        RayBlocker.SetBlock(false);
        MessageBubble.Hide();
        Button.Reset();
    }
}

public sealed partial class OnboardingCanvas : UIBase
{
    [Set]
    private OnboardingBlind _blind = null!;

    [Set]
    private OnboardingMessage _message = null!;

    [Set]
    private OnboardingGuideHands _guideHands = null!;

    [Set]
    private OnboardingRayBlocker _rayBlocker = null!;

    [Set]
    private OnboardingMessage_Bubble _messageBubble = null!;

    [Set]
    private OnboardingButton _button = null!;

    public OnboardingBlind Blind => _blind;
    public OnboardingMessage Message => _message;
    public OnboardingGuideHands GuideHands => _guideHands;
    public OnboardingRayBlocker RayBlocker => _rayBlocker;
    public OnboardingMessage_Bubble MessageBubble => _messageBubble;
    public OnboardingButton Button => _button;
}

/// <summary>The half that stands in the field.</summary>
public sealed class OnboardingWorld : BehaviourBase
{
    private const float ARROW_TRACK_Y_OFFSET_FROM_PLAYER = 3;
    private const double WAIT_PLAYER_TF_TIMEOUT_SECS = 15;

    [Set]
    private OnboardingArrow _arrow = null!;
    private Routine? _coWaitAndShowArrow;

    public OnboardingArrow Arrow => _arrow;

    /// <summary>As soon as there is a player to show it to.</summary>
    public void ShowArrow(SceneObject target, float toDistance, float induceHeight)
    {
        // Comes first in both cases, or an older wait could end later and turn the arrow to its
        // old target.
        this.ReleaseCoroutine(ref _coWaitAndShowArrow);
        if (StageHelper.GetPlayerTF().Exists(out var player))
            ShowArrow(player, target, toDistance, induceHeight);
        else
            this.SwapCoroutine(ref _coWaitAndShowArrow, Co_WaitAndShowArrow(target, toDistance, induceHeight));
    }

    private void ShowArrow(SceneObject player, SceneObject target, float toDistance, float induceHeight)
    {
        // All is set before Show, so that the arrow does not appear with the player or target of
        // an earlier call.
        _arrow.SetFixedTrackYRelativeToFrom(ARROW_TRACK_Y_OFFSET_FROM_PLAYER, true);
        _arrow.SetActiveFixedLookX(true);
        _arrow.SetActiveFixedLookZ(true);
        _arrow.ChangeTrackFrom(player);
        _arrow.ChangeLookTo(target, toDistance, induceHeight);
        _arrow.Show();
    }

    private IEnumerator Co_WaitAndShowArrow(SceneObject target, float toDistance, float induceHeight)
    {
        // Ends when a player exists or after 15 seconds, whichever comes first. Both are looked at
        // again below, as the time may have run out and the target may have gone meanwhile; if
        // either is missing, there is a warning and no arrow.
        yield return CoroutineUtil.WaitForSecondsOrUntil(WAIT_PLAYER_TF_TIMEOUT_SECS, static () => StageHelper.GetPlayerTF().Exists());
        if (StageHelper.GetPlayerTF().Exists(out var player) && target.Exists())
            ShowArrow(player, target, toDistance, induceHeight);
        else
            Log.Warning("플레이어의 Transform이 할당되지 않았습니다.");
    }
}

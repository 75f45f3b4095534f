/*
 * Passes on what a step of the guidance asks for, and holds nothing but references to the shared
 * view and the manager. Hands, blind, messages and bubbles go straight to the view; camera trips
 * and the showing of the arrow go through the manager, which keeps their state. The manager makes
 * one tool and hands it to its steps. After Release both references are null: calls fall through
 * without telling their callbacks, and questions are answered with false.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The one way in which guidance reaches the screen, the camera and the other steps. Once released it does nothing.</summary>
public sealed class OnboardingTool(OnboardingView view, RenewOnboardingManager manager)
{
    /// <summary>
    /// Share of the target's height: at a height of 100 the hand goes 25 below the middle, before
    /// the caller's offset is added.
    /// </summary>
    private const float BELOW_MIDDLE = 0.25f;

    private OnboardingView? _view = view;
    private RenewOnboardingManager? _manager = manager;

    /// <summary>
    /// The manager calls this after its steps and its camera are released, so callbacks told on the
    /// way out can still use the view.
    /// </summary>
    public void Release() => (_view, _manager) = (null, null);

    public void ShowHand(EGuideHandType handType, Vector3 pos, float eulerY) => _view.Alive()?.GuideHands.ShowHand(handType, pos, eulerY);

    public void ShowHand(RectTransform target, float eulerZ) =>
        _view.Alive()?.GuideHands.ShowHand(EGuideHandType.Normal, target, Vector2.Zero, eulerZ);

    /// <summary>So far below its middle that one can still read what it says.</summary>
    public void ShowHandBelow(EGuideHandType handType, RectTransform target, Vector2 offset = default, float eulerZ = 0) =>
        _view.Alive()?.GuideHands.ShowHand(handType, target, offset - new Vector2(0, target.Bounds.Height * BELOW_MIDDLE), eulerZ);

    public void HideHand() => _view.Alive()?.GuideHands.HideHand();

    public void AppearBlind(RectTransform target, Action? onClick) =>
        _view.Alive()?.Blind.Appear(target, onClick, allowFullScreenTouch: false);

    public void DisappearBlind() => _view.Alive()?.Blind.Disappear();

    public void SetRayBlock(bool isActive) => _view.Alive()?.RayBlocker.SetBlock(isActive);

    /// <summary>
    /// Goes through the manager, since the trail of arrows has to be taken away before this one is
    /// shown.
    /// </summary>
    public void ShowArrow(SceneObject target, float toDistance, float induceHeight) =>
        _manager?.ShowArrowInWorld(target, toDistance, induceHeight);

    public void HideArrow() => _view.Alive()?.Arrow.Hide();

    public bool IsNearArrow => _view.Exists(out var view) && view.Arrow.IsPlaying && view.Arrow.CheckNear();

    public void ShowMessage(string text, Action? done = null) => _view.Alive()?.Message.Show(text, done);

    public void HideMessage(bool isImmediately, Action? done = null) => _view.Alive()?.Message.Hide(isImmediately, done);

    public void ShowMessageBubble(
        Vector3 position,
        string descTxt,
        string closeTxt = "",
        bool isShowCloseBtn = false,
        Action? onClickClose = null
    ) => _view.Alive()?.MessageBubble.Show(position, descTxt, closeTxt, isShowCloseBtn, onClickClose);

    public void HideMessageBubble() => _view.Alive()?.MessageBubble.Hide();

    /// <summary>
    /// The manager's method is static; the null test is what makes a released tool answer false.
    /// </summary>
    public bool IsComplete(int stepID) => _manager is not null && RenewOnboardingManager.IsComplete(stepID);

    public bool IsPlaying(int stepID) => _manager is not null && RenewOnboardingManager.IsPlaying(stepID);

    /// <summary>
    /// Also true for a step still under way whose PlayOrder has passed the given one: at 3, order 2
    /// is complete and order 3 is not.
    /// </summary>
    public bool IsCompleteWithOrder(int stepID, int order) => _manager?.OnIsCompleteWithOrder(stepID, order) ?? false;

    /// <summary>As soon as nothing else is being shown.</summary>
    public void ScheduleCameraRoundTrip(SceneObject moveTarget, SceneObject? returnTarget, float holdSeconds, Action? done) =>
        _manager?.OnScheduleCameraRoundTrip(moveTarget, returnTarget, holdSeconds, done);

    /// <summary>Now, unless the camera shows something else.</summary>
    /// <param name="hideUIWhileMoving">The stick goes with the screen: nobody walks where he does not see.</param>
    public void PlayCameraRoundTrip(
        SceneObject moveTarget,
        SceneObject? returnTarget,
        float holdSeconds,
        bool disableJoypad,
        bool hideUIWhileMoving,
        Action? done
    ) => _manager?.OnPlayCameraRoundTrip(moveTarget, returnTarget, holdSeconds, disableJoypad || hideUIWhileMoving, done);

    /// <summary>
    /// Also drops a round trip that is only scheduled, and tells the waiting callbacks.
    /// </summary>
    public void CancelCamera() => _manager?.OnCancelCamera();
}

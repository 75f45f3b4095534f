using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The one way in which guidance reaches the screen, the camera and the other steps. Once released it does nothing.</summary>
public sealed class OnboardingTool(OnboardingView view, RenewOnboardingManager manager)
{
    private OnboardingView? _view = view;
    private RenewOnboardingManager? _manager = manager;

    public void Release() => (_view, _manager) = (null, null);

    public void ShowHand(EGuideHandType handType, Vector3 pos, float eulerY) => _view.Alive()?.GuideHands.ShowHand(handType, pos, eulerY);
    public void HideHand() => _view.Alive()?.GuideHands.HideHand();
    public void AppearBlind(RectTransform target, Action? onClick) => _view.Alive()?.Blind.Appear(target, onClick, allowFullScreenTouch: false);
    public void DisappearBlind() => _view.Alive()?.Blind.Disappear();
    public void SetRayBlock(bool isActive) => _view.Alive()?.RayBlocker.SetBlock(isActive);
    public void ShowArrow(SceneObject target, float toDistance, float induceHeight) => _manager?.ShowArrowInWorld(target, toDistance, induceHeight);
    public void HideArrow() => _view.Alive()?.Arrow.Hide();
    public void ShowMessage(string text, Action? done = null) => _view.Alive()?.Message.Show(text, done);
    public void HideMessage(bool isImmediately, Action? done = null) => _view.Alive()?.Message.Hide(isImmediately, done);

    public void ShowMessageBubble(Vector3 position, string text) => _view.Alive()?.MessageBubble.Show(position, text);
    public void HideMessageBubble() => _view.Alive()?.MessageBubble.Hide();

    public bool IsCompleteWithOrder(int stepID, int order) => _manager?.OnIsCompleteWithOrder(stepID, order) ?? false;

    /// <summary>As soon as nothing else is being shown.</summary>
    public void ScheduleCameraRoundTrip(SceneObject moveTarget, SceneObject? returnTarget, float holdSeconds, Action? done) =>
        _manager?.OnScheduleCameraRoundTrip(moveTarget, returnTarget, holdSeconds, done);

    public void CancelCamera() => _manager?.OnCancelCamera();
}

using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A hand on a button, and if need be nothing else that can be pressed.</summary>
public sealed class OnboardingMonoTask_GuideBtn : OnboardingMonoTask, IAutoPlayable
{
    private const float BELOW_MIDDLE = 0.25f;

    [Set] private EGuideHandType _handType = EGuideHandType.Normal;
    [Set] private RectTransform? _RTF_Button = null;
    [Set] private Button? _BTN_Button = null;
    [Set] private bool _isAppearHand = true, _isAppearBlind = true, _completeByClick = true;

    /// <summary>Only with a blind, which lets the button through.</summary>
    [Set] private bool _isUseRayBlocker = false;
    [Set] private Vector2 _handOffset = default;
    [Set] private float _handEulerZ = 0;

    private bool _isPlaying;

    protected override void OnPlay()
    {
        if (!_RTF_Button.Exists() || !_BTN_Button.Exists())
            return;
        _isPlaying = true;
        _BTN_Button.Clicked.Remove(OnClick);
        _BTN_Button.Clicked.Add(OnClick);
        if (_isAppearHand)
            Tool?.ShowHand(_handType, new Vector3(_RTF_Button.Centre + _handOffset - new Vector2(0, _RTF_Button.Bounds.Height * BELOW_MIDDLE), 0), _handEulerZ);
        if (!_isAppearBlind)
            return;
        Tool?.SetRayBlock(_isUseRayBlocker);
        Tool?.AppearBlind(_RTF_Button, _BTN_Button.Press);
    }

    protected override void OnStop()
    {
        if (!_isPlaying)
            return;
        _isPlaying = false;
        _BTN_Button.Alive()?.Clicked.Remove(OnClick);
        if (_isAppearHand)
            Tool?.HideHand();
        if (!_isAppearBlind)
            return;
        Tool?.SetRayBlock(false);
        Tool?.DisappearBlind();
    }

    /// <summary>Pressed, by hand or through the blind.</summary>
    public void OnClick()
    {
        Stop();
        if (_completeByClick)
            OnComplete();
    }

    /// <summary>A blind offers itself.</summary>
    public bool IsActive => _isPlaying && !_isAppearBlind && !ContentUnlockCinematicManager.IsPlaying;
    public bool IsReady => IsActive && AutoPlayButtonUtil.IsReady(_BTN_Button);
    public int GetOrder() => AutoPlayButtonUtil.GetSortingOrder(_BTN_Button, int.MinValue);
    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(_BTN_Button, onDone);
}

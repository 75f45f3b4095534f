using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A hand on a button, and if need be nothing else that can be pressed.</summary>
public class OnboardingMonoTask_GuideBtn : OnboardingMonoTask, IAutoPlayable
{
    [Set]
    private EGuideHandType _handType = EGuideHandType.Normal;

    [Set]
    private RectTransform? _RTF_Button = null;

    [Set]
    private Button? _BTN_Button = null;

    [Set]
    private bool _isAppearHand = true;

    [Set]
    private bool _isAppearBlind = true;

    [Set]
    private bool _completeByClick = true;

    /// <summary>Only with a blind, which lets the button through.</summary>
    [Set]
    private bool _isUseRayBlocker = false;

    [Set]
    private Vector2 _handOffset = default;

    [Set]
    private float _handEulerZ = 0;

    private bool _isPlaying;

    /// <summary>What lies in the light.</summary>
    protected virtual RectTransform? Highlight => _RTF_Button;

    protected override void OnPlay() => Guide();

    protected void Guide()
    {
        if (!_RTF_Button.Exists() || !_BTN_Button.Exists())
            return;
        _isPlaying = true;
        _BTN_Button.Clicked.Remove(OnClick);
        _BTN_Button.Clicked.Add(OnClick);
        if (_isAppearHand)
            Tool?.ShowHandBelow(_handType, _RTF_Button, _handOffset, _handEulerZ);
        if (!_isAppearBlind || !Highlight.Exists(out var highlight))
            return;
        Tool?.SetRayBlock(_isUseRayBlocker);
        Tool?.AppearBlind(highlight, _BTN_Button.Press);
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

/// <summary>The same, where more than the button lies in the light.</summary>
public sealed class OnboardingMonoTask_GuideBtnSeparateBlind : OnboardingMonoTask_GuideBtn
{
    [Set]
    private RectTransform? _RTF_Blind = null;

    /// <summary>The page that holds the button, if it takes a while to open.</summary>
    [Set]
    private CanvasGroup? _waitUntilInteractable = null;
    private Routine? _coWait;

    protected override RectTransform? Highlight => _RTF_Blind;

    protected override void OnPlay() => App.SwapCoroutine(ref _coWait, Co_Guide());

    protected override void OnStop()
    {
        App.ReleaseCoroutine(ref _coWait);
        base.OnStop();
    }

    private IEnumerator Co_Guide()
    {
        while (_waitUntilInteractable.Exists(out var page) && !(page.Interactable && page.Object.ActiveInHierarchy))
            yield return null;
        Guide();
    }
}

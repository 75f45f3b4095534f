using System.Collections;

namespace Tallgrove.Eggs;

/// <summary>
/// Leaves that close over the picture and open onto the next. They are filmed apart, and laid over what other cameras see.
/// </summary>
public sealed class LeafTransition : BehaviourBase
{
    private const float DEFERRED_CALL_TIME_ON_SHOW = 0.38f;
    private const float DEFERRED_CALL_TIME_ON_HIDE = 0.2f;
    private const float GONE_AFTER = 0.9f;

    private static readonly int ANIM_SHOW = Animator.Hash("show");
    private static readonly int ANIM_SKIP = Animator.Hash("skip");
    private static readonly int ANIM_IS_SPECIAL = Animator.Hash("is_special");

    [Set]
    private Animator _anim = null!;

    [Set]
    private Camera _transitionCam = null!;

    private Routine? _coDeferredCall;

    /// <summary>They close, or are closed.</summary>
    public bool IsShowing { get; private set; }
    public bool IsTransitioning { get; private set; }

    /// <summary>Gone at once. Whoever waits for them is not told any more.</summary>
    public void ClearState()
    {
        _coDeferredCall?.Stop();
        (IsShowing, IsTransitioning) = (false, false);
        _transitionCam.Object.SetActive(false);
    }

    /// <param name="isClear">Over what other cameras have filmed, and not over an empty picture.</param>
    public void SetClearFlags(bool isClear) => _transitionCam.Clear = isClear ? ClearMode.Depth : ClearMode.Colour;

    /// <param name="onDone">When nothing can be seen through them any more.</param>
    public void Show(Action? onDone)
    {
        if (IsShowing)
        {
            Guard.TellAll(onDone);
            return;
        }
        IsShowing = true;
        Move(isClosing: true);
        AudioHelper.PlaySFX(SoundData.CloseLeaf);
        this.SwapCoroutine(ref _coDeferredCall, Co_Show(onDone));
    }

    /// <param name="isSpecial">A gap first, to peep through.</param>
    public void Hide(bool isSpecial)
    {
        if (!IsShowing)
            return;
        IsShowing = false;
        _anim.SetBool(ANIM_IS_SPECIAL, isSpecial);
        Move(isClosing: false);
        this.SwapCoroutine(ref _coDeferredCall, Co_Hide());
    }

    /// <summary>As <see cref="ClearState"/>, where the leaves may still close.</summary>
    public void Skip()
    {
        if (!IsShowing)
            return;
        _anim.SetBool(ANIM_SHOW, false);
        _anim.SetTrigger(ANIM_SKIP);
        ClearState();
    }

    private void Move(bool isClosing)
    {
        IsTransitioning = true;
        _transitionCam.Object.SetActive(true);
        _anim.SetBool(ANIM_SHOW, isClosing);
        _anim.ResetTrigger(ANIM_SKIP);
    }

    private IEnumerator Co_Show(Action? onDone)
    {
        yield return CoroutineUtil.WaitForSeconds(DEFERRED_CALL_TIME_ON_SHOW);
        IsTransitioning = false;
        Guard.TellAll(onDone);
    }

    private IEnumerator Co_Hide()
    {
        yield return CoroutineUtil.WaitForSeconds(DEFERRED_CALL_TIME_ON_HIDE);
        IsTransitioning = false;
        yield return CoroutineUtil.WaitForSeconds(GONE_AFTER - DEFERRED_CALL_TIME_ON_HIDE);
        _transitionCam.Object.SetActive(false);
    }
}

/*
 * Runs one cover's two motions, which subclasses supply as coroutines. Each direction has its own
 * routine and its own pending callbacks; starting one direction stops the other and tells those
 * who waited for it. Asking again for a motion that is still running does not restart it, but adds
 * the callback to those told at its end.
 */
using System.Collections;

namespace Tallgrove.UI;

/// <summary>One cover. Every callback runs once: when the motion is over, or when it is cut short.</summary>
public abstract class ZuviTransitionUnitView : BehaviourBase
{
    [Set]
    private CanvasGroup? _group = null;
    private Routine? _coShow;
    private Routine? _coHide;
    private Action? _onDoneShow;
    private Action? _onDoneHide;

    public abstract EZuviTransition TransitionType { get; }
    protected abstract IEnumerator Co_OnShow();
    protected abstract IEnumerator Co_OnHide();

    public void Show(Action? onDone)
    {
        // Comes before StartRoutine, since a routine needs an active object to run on.
        Object.SetActive(true);
        SetCatching(true);
        var cutShort = Cancel(ref _coHide, ref _onDoneHide);
        _onDoneShow += onDone;
        // True when there is no routine or the last one is over. A second Show during the motion
        // therefore only joins it, while one after its end plays it again.
        if (_coShow is not { IsOver: false })
            _coShow = StartRoutine(Run());
        Guard.TellAll(cutShort); // last: it may ask for something else

        IEnumerator Run()
        {
            yield return Co_OnShow();
            Guard.TellOnce(ref _onDoneShow);
        }
    }

    public void Hide(bool skip, Action? onDone = null)
    {
        // Presses pass through from the start of the hiding, not from its end.
        SetCatching(false);
        var cutShort = Cancel(ref _coShow, ref _onDoneShow);
        if (skip)
        {
            // A skip ends both directions, so those waiting for an earlier Hide are told along
            // with those waiting for a Show.
            cutShort += Cancel(ref _coHide, ref _onDoneHide);
            Object.SetActive(false);
        }
        else
        {
            _onDoneHide += onDone;
            if (_coHide is not { IsOver: false })
                _coHide = StartRoutine(Run());
        }
        Guard.TellAll(cutShort);

        IEnumerator Run()
        {
            yield return Co_OnHide();
            Object.SetActive(false); // before the callbacks, which may show it again
            Guard.TellOnce(ref _onDoneHide);
        }
    }

    private void SetCatching(bool isCatching)
    {
        if (_group.Exists())
            _group.Interactable = _group.BlocksInput = isCatching;
    }

    /// <summary>Returns whoever waits for it.</summary>
    private static Action? Cancel(ref Routine? routine, ref Action? onDone)
    {
        // Stopped before the callbacks are taken, so the routine cannot reach its own telling of
        // them later.
        routine?.Stop();
        routine = null;
        return Guard.Take(ref onDone);
    }
}

/// <summary>A veil with something that turns. What takes only a moment is over before it is seen.</summary>
public sealed class ZuviTransitionUnitView_Simple_Half : ZuviTransitionUnitView
{
    private const float ANIM_SHOW_TIME = 1.4f;
    private const float ANIM_HIDE_TIME = 0.4f;

    private static readonly int ANIM_SHOW = Animator.Hash("show");

    [Set]
    private Animator? _anim = null;

    public override EZuviTransition TransitionType => EZuviTransition.Simple_Half;

    protected override IEnumerator Co_OnShow() => Play(true, ANIM_SHOW_TIME);

    protected override IEnumerator Co_OnHide() => Play(false, ANIM_HIDE_TIME);

    private IEnumerator Play(bool isShown, float seconds)
    {
        // Without an animator the wait still runs, so callbacks come after 1.4 s for showing and
        // 0.4 s for hiding all the same.
        if (_anim.Exists())
            _anim.SetBool(ANIM_SHOW, isShown);
        yield return CoroutineUtil.WaitForSecondsUnscaled(seconds);
    }
}

/*
 * Two ways to bring a view in and out: by a bool and a trigger of an animator, or by a timeline
 * for each direction. In both classes the two coroutines share one private method and the two
 * skips another, which differ only in what they are given. The animator variant waits for a time
 * set in the layout, the timeline variant until its player stops. Without an animator or player, a
 * call ends at once and changes nothing.
 */
using System.Collections;

namespace Tallgrove.UI;

/// <summary>A view that comes and goes by a switch of its animator.</summary>
public sealed class TransitionAnim_Animator : BehaviourBase, ITransitionAnim
{
    [Set]
    private Animator? _anim = null;

    [Set]
    private string _boolParamName = "";

    [Set]
    private string _skipParamName = "";

    [Set]
    private float _appearAnimTime = 0;

    [Set]
    private float _disappearAnimTime = 0;

    public IEnumerator Co_Appear() => Play(true, _appearAnimTime);

    public IEnumerator Co_Disappear() => Play(false, _disappearAnimTime);

    public void AppearWithSkip() => Skip(true);

    public void DisappearWithSkip() => Skip(false);

    private IEnumerator Play(bool isShown, float seconds)
    {
        if (!_anim.Exists())
            yield break;
        // A trigger stays set until it is used, so one left by an earlier skip could cut this
        // motion short.
        _anim.ResetTrigger(_skipParamName);
        _anim.SetBool(_boolParamName, isShown);
        // The animator is not asked when it is done. If a clip changes its length, the matching
        // time has to change with it.
        yield return CoroutineUtil.WaitForSecondsUnscaled(seconds);
    }

    private void Skip(bool isShown)
    {
        if (!_anim.Exists())
            return;
        _anim.SetTrigger(_skipParamName);
        _anim.SetBool(_boolParamName, isShown);
    }
}

/// <summary>A view that comes with one timeline and goes with another.</summary>
public sealed class TransitionAnim_Timeline : BehaviourBase, ITransitionAnim
{
    [Set]
    private TimelinePlayer? _director = null;

    [Set]
    private Timeline? _appearTimeline = null;

    [Set]
    private Timeline? _disappearTimeline = null;

    public IEnumerator Co_Appear() => Play(_appearTimeline);

    public IEnumerator Co_Disappear() => Play(_disappearTimeline);

    public void AppearWithSkip() => ShowEnd(_appearTimeline);

    public void DisappearWithSkip() => ShowEnd(_disappearTimeline);

    private IEnumerator Play(Timeline? timeline)
    {
        if (!_director.Exists())
            yield break;
        _director.Timeline = timeline;
        _director.Now = 0;
        _director.Play();
        // Checked anew each frame, as the player may be destroyed while this waits.
        while (_director.Exists() && _director.IsPlaying)
            yield return null;
    }

    private void ShowEnd(Timeline? timeline)
    {
        if (!_director.Exists())
            return;
        _director.Stop();
        _director.Timeline = timeline;
        // The last moment of the timeline: 2 for one of two seconds, 0 for none.
        _director.Now = timeline?.Length ?? 0;
    }
}

/*
 * Three onboarding tasks work on the scene: one switches an object on, one sends the camera to a
 * target and back, one hangs a mark over a target. OnPlay begins the effect, OnStop takes it back,
 * and OnUpdate follows states that change in between. The step and the arrow are asked through
 * Tool, which may be null. The camera and the mark keep in fields what they have started, so that
 * OnStop undoes only that.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Something that is there from its moment in the step on.</summary>
public sealed class OnboardingMonoTask_ActiveObj : OnboardingMonoTask
{
    [Set]
    private SceneObject? _go = null;

    protected override void OnInit()
    {
        if (_go.Exists())
            _go.SetActive(Tool!.IsComplete(StepID));
        else
            Log.Error("게임오브젝트가 null입니다.");
    }

    protected override void OnPlay() => _go.Alive()?.SetActive(true);

    /// <summary>What came after a pause goes with its order, and comes back with the end of the step.</summary>
    protected override void OnStop()
    {
        // With a WaitTime below 0 the object is left as it is here, and OnUpdate alone may still
        // switch it off.
        if (Tool is not null && WaitTime >= 0)
            _go.Alive()?.SetActive(Tool.IsComplete(StepID));
    }

    protected override void OnComplete()
    {
        Report();
        // Comes after the report, so that the object ends up on, whatever the report has set off.
        _go.Alive()?.SetActive(true);
    }

    /// <summary>
    /// A step that plays but is not complete fits neither branch: then the state set by OnPlay or
    /// OnStop stands.
    /// </summary>
    protected override void OnUpdate()
    {
        if (Tool is null)
            return;
        if (Tool.IsComplete(StepID))
            _go.Alive()?.SetActive(true);
        else if (!Tool.IsPlaying(StepID))
            _go.Alive()?.SetActive(false);
    }
}

/// <summary>The camera goes to see something, and comes back: to the player, unless it says where else.</summary>
public sealed class OnboardingMonoTask_Camera : OnboardingMonoTask
{
    [Set]
    private SceneObject? _targetForMove = null;

    [Set]
    private SceneObject? _targetForReturn = null;

    [Set]
    private float _targetWaitTime = 3;
    private bool _isPlaying;

    protected override void OnPlay()
    {
        if (!_targetForMove.Exists())
            return;
        // Set before the call, so that a callback that came at once would not be overwritten.
        _isPlaying = true;
        Tool?.ScheduleCameraRoundTrip(
            _targetForMove,
            _targetForReturn.Alive() ?? StageHelper.GetPlayerTF(),
            _targetWaitTime,
            () => _isPlaying = false
        );
    }

    protected override void OnStop()
    {
        // The callback clears the flag at the end of the trip, so a finished trip is not
        // cancelled.
        if (_isPlaying)
            Tool?.CancelCamera();
        _isPlaying = false;
    }
}

/// <summary>A mark over something. It makes room for the arrow, and only accompanies others.</summary>
public sealed class OnboardingMonoTask_PlaceExclamationMark : OnboardingMonoTask
{
    private const float FIXED_CORRECTION_Y_POS = 2;
    private const float CHANGE_TIME = 0.2f;

    public enum EShowExclamationMarkType
    {
        None = 0,
        ChangePosYByNearArrow = 1,
        DisableByNearArrow = 2,
    }

    [Set]
    private SceneObject? _target = null;

    [Set]
    private EShowExclamationMarkType _showExclamationMarkType = EShowExclamationMarkType.None;

    private EffectObject? _effectObj;
    private Routine? _coChangePos;
    private bool _isNear;

    protected override void OnPlay()
    {
        // Gives back a mark from an earlier play, which would otherwise be lost when the field is
        // filled anew.
        OnStop();
        if (!_target.Exists() || !EffectPool.Get(EEffectType.Exclamation_Mark).Exists(out _effectObj))
            return;
        _effectObj.Object.SetParent(_target, keepPlace: false);
        (_effectObj.Object.LocalPosition, _effectObj.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        _effectObj.Play();
    }

    protected override void OnStop()
    {
        // The slide must end before the mark is returned, or it would go on moving a pooled
        // object.
        this.ReleaseCoroutine(ref _coChangePos);
        if (_effectObj.Exists(out var mark))
        {
            mark.Stop();
            EffectPool.Return(EEffectType.Exclamation_Mark, mark);
        }
        (_effectObj, _isNear) = (null, false);
    }

    protected override void OnComplete() => Stop();

    protected override void OnUpdate()
    {
        if (
            _showExclamationMarkType == EShowExclamationMarkType.None
            || !_effectObj.Exists(out var mark)
            || Tool is null
            || Tool.IsNearArrow == _isNear
        )
            return;
        // Reached only when the two flags differ, so flipping makes them equal, and each change is
        // handled once.
        _isNear = !_isNear;
        if (_showExclamationMarkType == EShowExclamationMarkType.DisableByNearArrow)
        {
            mark.Object.SetActive(!_isNear);
            return;
        }
        // Starts from where the mark is now: if the arrow leaves while it is at 1.2 on its way to
        // 2, it slides from 1.2 back to 0 without a jump.
        var (start, end) = (mark.Object.LocalPosition, new Vector3(0, _isNear ? FIXED_CORRECTION_Y_POS : 0, 0));
        this.SwapCoroutine(
            ref _coChangePos,
            ViewUtil.Run(CHANGE_TIME, share => mark.Object.LocalPosition = Vector3.Lerp(start, end, share))
        );
    }
}

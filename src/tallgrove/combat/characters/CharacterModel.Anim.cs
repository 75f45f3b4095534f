/*
 * Drives the model's animator: sets its parameters, repeats attack clips and fits a state's length
 * to a wanted time. Values go through SetAnimationParams, which applies them at once or, for Idle
 * and MoveSpeed floats on a model with damping, stores a target that GoToDampTargets nears frame
 * by frame. Attacks repeat while _isLoopAttack stands: the first start raises it, and each call
 * from the clip goes on only if it is still up. GetHandler offers these actions as a set of
 * delegates, which Expire empties when the model is released.
 */
using System.Collections;

namespace Tallgrove.Combat;

public partial class CharacterModel
{
    private const int MAX_ATTACK_ANIM_COUNT = 3;
    private const float ANIM_FLOAT_DAMP_TIME = 0.1f;
    private const float CLOSE_ENOUGH = 0.01f;

    /// <summary>
    /// AnimType is the key by which Damp finds an entry; HashID names the animator's parameter that
    /// is read and written.
    /// </summary>
    private record struct AnimDampTarget(EAnimType AnimType, int HashID, float TargetValue);

    private readonly List<AnimDampTarget> _dampTargets = [];
    private Routine? _coChangeAnimLength;
    private Handler? _handler;
    private bool _isLoopAttack;
    private bool _useAnimationDampTime;

    public void SetAnimationParams(AnimData data)
    {
        if (IsDestroyed)
            return; // with somebody who was just striking
        if (!_anim.Exists())
            Log.Error("[CharacterModel] - [SetAnimationParams] _anim에 Animator이/가 할당되어 있지 않습니다.");
        else if (data.AnimType == EAnimType.Unknown)
            Log.Error("[CharacterModel] - [SetAnimationParams] 옳지 않은 EAnimType이/가 할당되어있습니다.");
        else if (_useAnimationDampTime && data is { AnimParamType: EAnimParamType.Float, AnimType: EAnimType.Idle or EAnimType.MoveSpeed })
            Damp(new AnimDampTarget(data.AnimType, data.Hash, data.Param_Float));
        else if (!data.TryApply(_anim))
            Log.Error("[CharacterModel] - [SetAnimationParams] 옳지 않은 EAnimParamType이/가 할당되어있습니다.");
    }

    /// <summary>
    /// A newer target replaces the one of the same type, so there is at most one entry for each and
    /// a float is not pulled towards two values.
    /// </summary>
    private void Damp(AnimDampTarget target)
    {
        for (var i = 0; i < _dampTargets.Count; i++)
            if (_dampTargets[i].AnimType == target.AnimType)
            {
                _dampTargets[i] = target;
                return;
            }
        _dampTargets.Add(target);
    }

    private void GoToDampTargets()
    {
        if (!_anim.Exists())
            return;
        // The share of the gap to close in this frame. After t seconds exp(-3 * t / 0.1) of the
        // gap is left, whatever the frame rate: about 5% after 0.1 seconds. At 60 frames a second
        // one frame closes 1 - exp(-0.5), about 39%.
        var share = 1 - MathF.Exp(-3 * Time.Delta / ANIM_FLOAT_DAMP_TIME);
        // Backwards, so that RemoveAt does not shift entries that are still to be visited.
        for (var i = _dampTargets.Count - 1; i >= 0; i--)
        {
            var target = _dampTargets[i];
            var current = _anim.GetFloat(target.HashID);
            // Closing a share of the gap each time need not ever reach the target, so within 0.01
            // the value is set to it exactly and the entry is dropped.
            var isThere = MathF.Abs(current - target.TargetValue) <= CLOSE_ENOUGH;
            _anim.SetFloat(target.HashID, isThere ? target.TargetValue : float.Lerp(current, target.TargetValue, share));
            if (isThere)
                _dampTargets.RemoveAt(i);
        }
    }

    /// <summary>Goes on biting until it is told to stop. The clip calls it again at the end of each bite.</summary>
    public void AnimAttackStart(bool isFirstAttack)
    {
        if (isFirstAttack)
            _isLoopAttack = true;
        else if (!_isLoopAttack)
            return;
        // The first bite switches the Attack bool on. It stays on, so each later bite needs a
        // trigger to begin.
        SetAnimationParams(isFirstAttack ? AnimData.CreateBool(EAnimType.Attack, true) : AnimData.CreateTrigger(EAnimType.AttackStart));
        SetAnimationParams(AnimData.CreateFloat(EAnimType.AttackValue, Dice.Range(0, MAX_ATTACK_ANIM_COUNT)));
    }

    public void AnimAttackStop()
    {
        _isLoopAttack = false;
        SetAnimationParams(AnimData.CreateBool(EAnimType.Attack, false));
        // On a model with damping this only stores a target, and the speed glides to 0 over the
        // next frames.
        SetAnimationParams(AnimData.CreateFloat(EAnimType.MoveSpeed, 0));
    }

    public void ResetAnimSpeed()
    {
        // Stopped first, because a coroutine still waiting for its state would change the speed
        // again after this reset.
        this.ReleaseCoroutine(ref _coChangeAnimLength);
        if (_anim.Exists())
            _anim.Speed = 1;
    }

    /// <summary>As soon as the state plays, it takes this many seconds.</summary>
    public void ChangeAnimLength(int animStateHash, float length)
    {
        // A length of 0 or less is ignored, as the coroutine divides by it. A newer call takes the
        // place of one that is still waiting.
        if (length > 0 && _anim.Exists())
            this.SwapCoroutine(ref _coChangeAnimLength, Co_ChangeAnimLength(animStateHash, length));
    }

    private IEnumerator Co_ChangeAnimLength(int animStateHash, float length)
    {
        // Waits a frame at a time, without limit, until the state plays or the animator is gone.
        while (_anim.Exists() && !IsPlaying(animStateHash))
            yield return null;
        // A state of 1.2 seconds that should take 0.6 gets a speed of 2. The speed belongs to the
        // whole animator and stays until ResetAnimSpeed or a later change.
        if (_anim.Exists())
            _anim.Speed = _anim.Current.Length / length;
    }

    public void PlayStateAtNormalizedTime(int stateHash, float normalizedTime) =>
        _anim.Alive()?.Play(stateHash, Math.Clamp(normalizedTime, 0, 1));

    public void TransitionAnimState(int stateHash, float transitionDuration)
    {
        if (!_anim.Exists())
            return;
        // The hash may be either of the state's two names, so Play is given the Name of the state
        // that is running.
        if (IsPlaying(stateHash))
            _anim.Play(_anim.Current.Name);
        else
            _anim.CrossFade(stateHash, transitionDuration);
    }

    /// <summary>By the last part of its name: "Strike" of "AreaAttack.Strike".</summary>
    public int GetCurrAnimHash() => _anim.Exists() ? _anim.Current.ShortName : 0;

    /// <summary>1 when its clip has run once; more after that.</summary>
    public float GetCurrAnimNormalizedTime() => _anim.Exists() ? _anim.Current.Progress : 0;

    public float GetCurrAnimLength() => _anim.Exists() ? _anim.Current.Length : 0;

    /// <summary>Whether the trigger was fired, and no state has begun by it yet.</summary>
    public bool IsWaiting(EAnimType trigger) => _anim.Exists() && _anim.GetBool(AnimData.CreateTrigger(trigger).Hash);

    /// <summary>
    /// Callers must have checked _anim before, as it is used here without a check.
    /// </summary>
    private bool IsPlaying(int stateHash) => _anim!.Current is var state && (state.Name == stateHash || state.ShortName == stateHash);

    /// <summary>The same one until the model is released.</summary>
    public Handler GetHandler() =>
        _handler ??= new Handler(
            SetAnimationParams,
            ResetAnimSpeed,
            ChangeAnimLength,
            GetCurrAnimHash,
            GetCurrAnimNormalizedTime,
            GetCurrAnimLength,
            AnimAttackStop,
            TransitionAnimState,
            PlayStateAtNormalizedTime,
            IsWaiting
        );

    /// <summary>Drives a model without holding it. When the model goes, the handler does nothing any more.</summary>
    public sealed class Handler(
        Action<AnimData>? setAnimationParams,
        Action? resetAnimSpeed,
        Action<int, float>? changeAnimLength,
        Func<int>? currAnimHash,
        Func<float>? currAnimNormalizedTime,
        Func<float>? currAnimLength,
        Action? stopAttackAnim,
        Action<int, float>? transitionAnimState,
        Action<int, float>? playStateNormalized,
        Func<EAnimType, bool>? isWaiting
    )
    {
        public bool IsExpired { get; private set; }
        public int CurrAnimHash => currAnimHash?.Invoke() ?? 0;
        public float CurrAnimNormalizedTime => currAnimNormalizedTime?.Invoke() ?? 0;
        public float CurrAnimLength => currAnimLength?.Invoke() ?? 0;

        public bool IsWaiting(EAnimType trigger) => isWaiting?.Invoke(trigger) ?? false;

        public void SetAnimationParams(AnimData data) => setAnimationParams?.Invoke(data);

        public void ResetAnimSpeed() => resetAnimSpeed?.Invoke();

        public void ChangeAnimLength(int animStateHash, float length) => changeAnimLength?.Invoke(animStateHash, length);

        public void StopAttackAnim() => stopAttackAnim?.Invoke();

        public void TransitionAnimState(int stateHash, float transitionDuration) =>
            transitionAnimState?.Invoke(stateHash, transitionDuration);

        public void PlayStateNormalized(int stateHash, float normalizedTime) => playStateNormalized?.Invoke(stateHash, normalizedTime);

        /// <summary>
        /// Sets a bool, not a trigger, so it stays on until StopCustomAttack is called with the
        /// same hash.
        /// </summary>
        public void PlayCustomAttack(int animHash) => SetAnimationParams(AnimData.CreateCustomBool(animHash, true));

        public void StopCustomAttack(int animHash) => SetAnimationParams(AnimData.CreateCustomBool(animHash, false));

        /// <summary>
        /// The constructor's parameters serve as fields here. Setting them to null lets go of the
        /// model and turns later calls into nothing, with reads giving 0 or false. There is no way
        /// back: a holder has to fetch a new handler.
        /// </summary>
        public void Expire()
        {
            (setAnimationParams, resetAnimSpeed, changeAnimLength, currAnimHash, currAnimNormalizedTime) = (null, null, null, null, null);
            (currAnimLength, stopAttackAnim, transitionAnimState, playStateNormalized, isWaiting) = (null, null, null, null, null);
            IsExpired = true;
        }
    }
}

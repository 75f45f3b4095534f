using System.Collections;

namespace Tallgrove.Combat;

/// <summary>Bites in one of three ways. The damage is dealt in the moment in which the jaw closes.</summary>
public sealed class AttackModule(CoroutineHandler ownerCoroutineHandler, CharacterModel.Handler? modelHandler, Action onDealDamage)
{
    private const int MAX_ATTACK_ANIM_COUNT = 3;
    private const float ANIM_END_THRESHOLD = 0.83f;
    private const double ANIM_WAIT_TIMEOUT = 3;

    /// <summary>Seconds from the end of a bite to the next.</summary>
    private const float PAUSE = 0.03f;

    /// <summary>In lengths of each clip.</summary>
    private static readonly float[] ATTACK_ANIM_DEAL_DAMAGE_TIMINGS = [0.421f, 0.2f, 0.32f];

    private CoroutineHandler? _ownerCoroutineHandler = ownerCoroutineHandler;
    private CharacterModel.Handler? _modelHandler = modelHandler;
    private Action? _onDealDamage = onDealDamage;
    private Routine? _coAttack;
    private bool _isBiting;
    private int _animIdx;

    public bool IsAttacking => _isBiting && _coAttack is { IsOver: false };

    private bool HasModel => _modelHandler is { IsExpired: false };

    public void StartAttack()
    {
        if (!HasModel || _ownerCoroutineHandler is not { IsExpired: false } host || IsAttacking)
            return;
        _isBiting = true;
        _animIdx = Dice.Range(0, MAX_ATTACK_ANIM_COUNT);
        _modelHandler!.SetAnimationParams(AnimData.CreateBool(EAnimType.Attack, true));
        _modelHandler.SetAnimationParams(AnimData.CreateFloat(EAnimType.AttackValue, _animIdx));
        _modelHandler.SetAnimationParams(AnimData.CreateTrigger(EAnimType.AttackStart));
        if (_coAttack is not { IsOver: false })
            _coAttack = host.StartCoroutine(Co_Attack());
    }

    public void StopAttack()
    {
        StopRoutine();
        if (!HasModel)
            return;
        _modelHandler!.SetAnimationParams(AnimData.CreateBool(EAnimType.Attack, false));
        _modelHandler.SetAnimationParams(AnimData.CreateResetTrigger(EAnimType.AttackStart));
    }

    /// <summary>For an owner that has got another model.</summary>
    public void SetModelHandler(CharacterModel.Handler? modelHandler)
    {
        if (modelHandler is not { IsExpired: false })
            return;
        StopRoutine();
        _modelHandler = modelHandler;
    }

    public void Release()
    {
        StopRoutine();
        (_ownerCoroutineHandler, _modelHandler, _onDealDamage) = (null, null, null);
    }

    private void StopRoutine()
    {
        _isBiting = false;
        _ownerCoroutineHandler?.StopCoroutine(_coAttack);
        _coAttack = null;
    }

    /// <summary>One routine for all bites: in a fight there are many.</summary>
    private IEnumerator Co_Attack()
    {
        for (var lead = 0f; ; ) // what the last frame of a bite ran too far, the next bite need not wait for
        {
            for (; !_isBiting; lead = 0)
                yield return null;
            yield return null; // the model shows the bite from the next frame on

            var deadline = Time.Now + ANIM_WAIT_TIMEOUT;
            while (IsPlaying(deadline) && _modelHandler!.IsWaiting(EAnimType.AttackStart))
                yield return null;
            while (IsPlaying(deadline) && _modelHandler!.CurrAnimNormalizedTime + lead < ATTACK_ANIM_DEAL_DAMAGE_TIMINGS[_animIdx])
                yield return null;
            if (HasModel)
                _onDealDamage?.Invoke();
            while (IsPlaying(deadline) && _modelHandler!.CurrAnimNormalizedTime + lead < ANIM_END_THRESHOLD)
                yield return null;

            lead = Math.Clamp((_modelHandler?.CurrAnimNormalizedTime ?? 0) + lead - ANIM_END_THRESHOLD, 0, ANIM_END_THRESHOLD);
            _isBiting = false;
            yield return null;
            if (_modelHandler is { CurrAnimLength: > 0 and var length })
                lead += (Time.Delta - PAUSE) / length;
        }
    }

    private bool IsPlaying(double deadline) => Time.Now < deadline && HasModel;
}

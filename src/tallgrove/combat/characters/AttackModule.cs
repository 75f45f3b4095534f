using System.Collections;

namespace Tallgrove.Combat;

/// <summary>Bites in one of three ways. The damage is dealt in the moment in which the jaw closes.</summary>
public sealed class AttackModule(CoroutineHandler ownerCoroutineHandler, CharacterModel.Handler? modelHandler, Action onDealDamage)
{
    private const int MAX_ATTACK_ANIM_COUNT = 3;
    private const float ANIM_TRANSITION_THRESHOLD = 0.2f, ANIM_END_THRESHOLD = 0.83f;
    private const double ANIM_WAIT_TIMEOUT = 3;

    /// <summary>In lengths of each clip.</summary>
    private static readonly float[] ATTACK_ANIM_DEAL_DAMAGE_TIMINGS = [0.421f, 0.2f, 0.32f];

    private CoroutineHandler? _ownerCoroutineHandler = ownerCoroutineHandler;
    private CharacterModel.Handler? _modelHandler = modelHandler;
    private Action? _onDealDamage = onDealDamage;
    private Routine? _coAttack;

    public bool IsAttacking => _coAttack is { IsOver: false };

    private bool HasModel => _modelHandler is { IsExpired: false };

    public void StartAttack()
    {
        if (HasModel && _ownerCoroutineHandler is { IsExpired: false } host && !IsAttacking)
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
        _ownerCoroutineHandler?.StopCoroutine(_coAttack);
        _coAttack = null;
    }

    private IEnumerator Co_Attack()
    {
        var animIdx = Dice.Range(0, MAX_ATTACK_ANIM_COUNT);
        _modelHandler!.SetAnimationParams(AnimData.CreateBool(EAnimType.Attack, true));
        _modelHandler.SetAnimationParams(AnimData.CreateFloat(EAnimType.AttackValue, animIdx));
        _modelHandler.SetAnimationParams(AnimData.CreateTrigger(EAnimType.AttackStart));
        yield return null;

        var deadline = Time.Now + ANIM_WAIT_TIMEOUT;
        while (IsPlaying(deadline) && _modelHandler.CurrAnimNormalizedTime > ANIM_TRANSITION_THRESHOLD)
            yield return null;
        while (IsPlaying(deadline) && _modelHandler.CurrAnimNormalizedTime < ATTACK_ANIM_DEAL_DAMAGE_TIMINGS[animIdx])
            yield return null;
        if (!HasModel)
            yield break;
        _onDealDamage?.Invoke();
        while (IsPlaying(deadline) && _modelHandler.CurrAnimNormalizedTime < ANIM_END_THRESHOLD)
            yield return null;
    }

    private bool IsPlaying(double deadline) => Time.Now < deadline && HasModel;
}

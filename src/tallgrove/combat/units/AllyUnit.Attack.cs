/*
 * Makes a friend fight: it takes a target, runs until that is in reach, strikes, and goes back to
 * its place when the target dies. OnTryAttack chooses between running and starting the attack
 * module, which has OnDealDamage as its callback. Damage and attack speed also depend on the
 * getter in _onGetStat and on the team's buffs. While a skill runs, ordinary attacks and hits are
 * held back, and the skill controller gets its damage through the same _attackData.
 */
namespace Tallgrove.Combat;

public sealed partial class AllyUnit
{
    private const float BASE_ATTACK_SPEED = 1;
    private const float ATTACK_VOLUME = 0.38f;

    private float ReachTo(CharacterBase target) => GetFinalStat(EStatType.Range) + target.Radius;

    /// <summary>It finishes what it has begun.</summary>
    public void UpdateTarget(CharacterBase target)
    {
        if (_target.Exists())
            return;
        ChangeMoveSpeed();
        _target = target;
    }

    public void StopUpdateTarget()
    {
        _target = null;
        // The attack has to stop before UpdateDestination is called, which returns at once while
        // one is going on.
        _attackModule?.StopAttack();
        ChangeMoveSpeed();
        UpdateDestination(_formation);
    }

    /// <summary>
    /// Heard for the death of any enemy; DisableTarget then looks at whether this unit's own target
    /// is dead.
    /// </summary>
    private void OnEnemyDie(EnemyCharacter enemy, ICharacter? killer) => DisableTarget();

    private void DisableTarget()
    {
        if (_target is { IsDestroyed: false, IsDead: true } && _stat is not null && _model.Exists())
            StopUpdateTarget();
    }

    protected override void OnTryAttack()
    {
        if (_isUsingDefaultModel || !_target.Exists())
            return;
        if (_target.IsDead)
        {
            DisableTarget();
            return;
        }
        if (IsUsingSkill)
            return;
        // Reach goes to the target's edge: range 2 and radius 0.5 give 2.5, so the squared
        // distance is compared with 6.25.
        if (SqrDistanceTo(_target) > MathF.Pow(ReachTo(_target), 2))
        {
            var goal = _target.Object.Position;
            // The goal is the near edge instead of the centre: from 0 towards a target at 10 with
            // radius 2 it is 8.
            _movementModule?.MoveDestination(
                MovementModule.EMovementType.Run,
                goal - (goal - Object.Position).Normalised() * _target.Radius,
                _attackMoveSpeed
            );
        }
        else if (_attackModule is { IsAttacking: false })
        {
            _skillController?.SetActiveSkillState(true);
            _movementModule?.StopMovement();
            _attackModule.StartAttack();
            Object.LookAt_OnlyYAxis(_target.Object);
        }
    }

    protected override void LookAtTarget()
    {
        // An ordinary attack turns the unit once, when OnTryAttack starts it; during a skill it
        // keeps following the target.
        if (IsUsingSkill)
            TurnToTarget();
    }

    protected override void OnDealDamage()
    {
        if (_isUsingDefaultModel || IsUsingSkill)
            return;
        if (_target.Exists())
        {
            if (_target.IsDead)
            {
                DisableTarget();
                return;
            }
            // Worked out at the moment of the hit, so buffs that came or went during the swing
            // count.
            _attackData.SetDamage(CalcFinalDamage(GetFinalStat(EStatType.Damage)));
            _target.TakeDamage(_attackData, this);
        }
        _raptorModel.Alive()?.PlayHitFX(_attackEffectType, changeScale: true);
        AudioHelper.PlaySFX(SoundData.Attack_Normal, ATTACK_VOLUME, AttackData.RandomPitch);
    }

    private float CalcFinalDamage(float baseDamage)
    {
        var (value, percent) = AllyBuffManagementDataModel.GetBuffValuesByUnit(EBuffType.Damage);
        // The getter's bonus raises the base alone, then the flat buff is added, and the percent
        // buff covers both. Base 100, bonus 0.2, flat 10 and percent 0.5 give (120 + 10) * 1.5 =
        // 195.
        return ((1 + (_onGetStat?.Invoke(EStatType.Ally_Damage) ?? 0)) * baseDamage + value) * (1 + percent);
    }

    public void RefreshAttackSpeed()
    {
        if (_isUsingDefaultModel || !_raptorModel.Exists())
            return;
        // A bonus of 0.3 and a percent buff of 0.5 give 1.3 * 1.5 = 1.95; flat buffs do not count.
        // The result goes straight to the animator, so this must run again when either part
        // changes.
        var factor = BASE_ATTACK_SPEED + (_onGetStat?.Invoke(EStatType.Ally_Attack_Speed) ?? 0);
        var (_, percent) = AllyBuffManagementDataModel.GetBuffValuesByUnit(EBuffType.AttackSpeed);
        _raptorModel.SetAnimationParams(AnimData.CreateFloat(EAnimType.AttackSpeed, factor * (1 + percent)));
    }

    // ---- skills

    private void OnAnimSkill(bool isPlay, AnimData data)
    {
        if (_isUsingDefaultModel || !_raptorModel.Exists())
            return;
        if (isPlay)
            _movementModule?.StopMovement();
        _raptorModel.SetAnimationParams(AnimData.CreateBool(EAnimType.Skill, isPlay));
        _raptorModel.SetAnimationParams(data);
    }

    protected override void OnSkill()
    {
        _attackData.SetDamage(CalcFinalDamage(GetFinalStat(EStatType.Damage)));
        _skillController?.OnEnterSkill(_attackData);
    }

    protected override void OnSkillDone()
    {
        _raptorModel.Alive()?.SetAnimationParams(AnimData.CreateBool(EAnimType.Skill, false));
        _skillController?.SetActiveSkillState(false);
    }
}

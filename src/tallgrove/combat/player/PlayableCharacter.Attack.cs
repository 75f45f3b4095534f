/*
 * Decides whom the player bites, when the bite starts or stops, and what each blow does. Range
 * triggers keep the nearest fit character in _target, and OnTryAttack starts or stops
 * _attackModule by it. OnDealDamage then lands the first hit, and a coroutine adds the others when
 * the attack count is above one. All hits go through TryHitTarget, which checks the target again,
 * and TryHit, which deals damage, heals and notes the rival. Since _target is shared, it can
 * change between two hits of one attack.
 */
using System.Collections;

namespace Tallgrove.Combat;

public sealed partial class PlayableCharacter
{
    private const double ATTACK_COUNT_DELAY = 0.1;
    private const float NON_ATTACK_TIME = 2;
    private const double RIVALRY_COOLS_IN = 5; // some run off and come back
    private const float RIVAL_IS_NEAR = 15; // whoever steps aside is still before him

    private float _checkNonAttackTime;
    private EnemyBase? _rival;
    private double _rivalrySeenAt;

    /// <summary>When and whom the last hit met that was not refused.</summary>
    public float LastDealDamageTime { get; private set; }
    public int LastDealDamageTargetId { get; private set; }

    /// <summary>
    /// Blows have been exchanged with somebody grand who is still after him, or was just now: nothing may take his stick.
    /// </summary>
    public bool IsInGreatFight =>
        !IsDead && _rival is { IsDestroyed: false, IsDead: false } && Time.Now < _rivalrySeenAt + RIVALRY_COOLS_IN;

    public bool IsNearRival => IsInGreatFight && _rival.Exists() && SqrDistanceTo(_rival) < RIVAL_IS_NEAR * RIVAL_IS_NEAR;

    /// <summary>
    /// Compares squares, edge included: range 3 and radius 1 reach a squared distance of 16.
    /// </summary>
    public override bool IsInRange =>
        _target.Exists() && _stat is not null && SqrDistanceTo(_target) <= MathF.Pow(GetAttackReach(_target), 2);

    public float GetAttackReach(ICharacter? target) => target.Exists() ? GetFinalStat(EStatType.Range) + target.Radius : 0;

    private void MeetRival(ICharacter other)
    {
        if (other is EnemyBase enemy && enemy.IsRivalOf(this))
            (_rival, _rivalrySeenAt) = (enemy, Time.Now);
    }

    /// <summary>
    /// Renews the time for as long as the enemy still counts him as its rival; after that the five
    /// seconds run out.
    /// </summary>
    private void WatchRival()
    {
        if (_rival.Exists())
            MeetRival(_rival);
    }

    // ---- whom

    private void OnStayInRange(Collider col)
    {
        // A champion is passed over while the player is left alone, and so is an enemy of a zone
        // beyond the highest one allowed.
        if (
            !Identify(col).Exists(out var character)
            || character.IsDead
            || character == _target
            || character is EnemyCharacter enemy
                && (enemy.ZoneID > StageHelper.GetMaxZoneId() || IsLeftAlone && enemy.Rarity == EEnemyRarityType.Champion)
        )
            return;
        if (!_target.Exists() || SqrDistanceTo(character) <= SqrDistanceTo(_target))
            _target = character;
    }

    private void OnLeaveRange(Collider col)
    {
        if (!Identify(col).Exists(out var character) || character != _target)
            return;
        _attackModule?.StopAttack();
        _target = null;
    }

    private void OnEnemyDie(EnemyCharacter enemy, ICharacter? killer)
    {
        // Has to read _target before it is emptied below: given none, the guns let go whoever has
        // fallen.
        _equipment.Alive()?.CheckDisableTarget(_target.Alive()?.Object);
        // Goes by the bitten target and not by the enemy passed in, so another's death leaves the
        // bite alone.
        if (_target is not { IsDestroyed: false, IsDead: true })
            return;
        _target = null;
        _attackModule?.StopAttack();
        Guard.TellAll(OnTargetDisabledEvent);
    }

    // ---- when

    /// <summary>Nobody presses a button: who is near enough is bitten.</summary>
    protected override void OnTryAttack()
    {
        if (_attackModule is null || _isUsingDefaultAllyModel || IsDead)
            return;
        if (_skillController is { IsUsingSkill: true })
        {
            // The target is kept through the skill, so the bite can start again afterwards.
            _attackModule.StopAttack();
            return;
        }
        if (!_target.Exists())
        {
            if (_attackModule.IsAttacking)
                StopFighting();
            return;
        }
        var canBite = !_target.IsDead && IsInRange && !IsCarry;
        if (_attackModule.IsAttacking)
        {
            // A running attack ends with its target dropped when damage is not allowed. One that
            // has not begun just waits and keeps the target.
            if (!canBite || !CanDamage)
                GiveUpTarget();
        }
        else if (!canBite)
            GiveUpTarget();
        else if (CanDamage)
        {
            _attackModule.StartAttack();
            _skillController?.SetActiveSkillState(true);
            Guard.TellAll(OnTargetEnabledEvent, _target);
        }
    }

    private void StopFighting()
    {
        _attackModule?.StopAttack();
        _skillController?.SetActiveSkillState(false);
    }

    private void GiveUpTarget()
    {
        StopFighting();
        // With none held, the next fit character reported in range is taken, whatever its
        // distance.
        _target = null;
    }

    protected override void LookAtTarget()
    {
        if (!IsDead && _isAttacking && !IsRunning)
            TurnToTarget();
    }

    /// <summary>Every two seconds without a bite the friends are called back.</summary>
    private void CheckNonAttack()
    {
        _checkNonAttackTime = _isAttacking ? 0 : _checkNonAttackTime + Time.Delta;
        if (_checkNonAttackTime < NON_ATTACK_TIME)
            return;
        _checkNonAttackTime = 0;
        Guard.TellAll(OnTargetDisabledEvent);
    }

    // ---- how

    protected override void OnDealDamage()
    {
        if (!_target.Exists())
            return;
        Guard.TellAll(OnTargetEnabledEvent, _target);
        if (_stat is null)
            return;
        // The fraction is cut off and at least one hit remains: 2.9 gives 2, 0 gives 1. This also
        // keeps the division below from zero.
        var count = Math.Max((int)GetFinalStat(EStatType.Attack_Count), 1);
        var damage = GetFinalStat(EStatType.Damage);
        // The healing share is split over the hits, so 0.3 with three hits is 0.1 each.
        var drain = GetFinalStat(EStatType.Purple_Instant_Consumption) / count;
        if (TryHitTarget(damage, drain) && count > 1)
            _ownerCoroutineHandler?.StartCoroutine(Co_HitAgain(count - 1, damage, drain));
    }

    /// <summary>
    /// Uses the damage and drain of the first hit, but whoever is the target at that moment. A
    /// refused hit or a lost target ends the series.
    /// </summary>
    private IEnumerator Co_HitAgain(int times, float damage, float drain)
    {
        var due = Time.Now;
        for (var i = 0; i < times && _target.Exists(); i++)
        {
            // Adds to the due time and not to the present, so a late frame doesn't delay the rest:
            // from 10.0 the hits are due at 10.1 and 10.2, even if the first came at 10.13.
            for (due += ATTACK_COUNT_DELAY; Time.Now < due; )
                yield return null;
            if (!TryHitTarget(damage, drain))
                yield break;
        }
    }

    private bool TryHitTarget(float damage, float drain)
    {
        if (!IsDead && _target.Exists() && !_target.IsDead && IsInRange && !IsCarry)
            return TryHit(_target, damage, drain);
        StopFighting();
        return false;
    }

    private bool TryHit(CharacterBase target, float damage, float drain)
    {
        _raptorModel.Alive()?.PlayHitFX(EEffectType.NormalAttack, changeScale: true);
        _attackData.SetDamage(damage);
        _attackData.Cal_Critical(GetFinalStat(EStatType.Critical_Chance), GetFinalStat(EStatType.Critical_Damage));
        // Read before the blow, so it does not depend on what the blow does to the target.
        var id = target.Object.InstanceId;
        if (!target.TakeDamage(_attackData, this))
            return false;
        MeetRival(target);
        // Rounded up: a drain of 0.05 on 30 damage is 1.5 and restores 2.
        if (drain > 0)
            RestoreHPWithFX((int)MathF.Ceiling(drain * damage), isPlayFX: false);
        (LastDealDamageTime, LastDealDamageTargetId) = ((float)Time.Now, id);
        _attackData.PlayEffects(OnCriticalAttackEvent);
        return true;
    }
}

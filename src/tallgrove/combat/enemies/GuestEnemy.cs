/*
 * Runs an enemy that is brought in, fought and taken away, possibly many times over. OnTryInit
 * prepares its legs and senses once; for each appearance Begin sets the figures, fills the health
 * and wakes the mind, which OnUpdate then ticks. OnDie pays out, calls OnDefeat and starts a wait
 * that ends in OnDefeatDone. End puts it to sleep, and OnRelease does the same before it gives up
 * the rest.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

/// <param name="RegenRatio">Of all health, every so many seconds.</param>
public readonly record struct GuestFigures(
    int Hp,
    float Radius,
    float Range,
    int DamageMin,
    int DamageMax,
    float AttackDelay,
    float RegenSec,
    float RegenRatio,
    int Exp
);

/// <summary>
/// An enemy that a feature brings and takes away again. Its figures are its row's own: nothing weakens it, and it is used again and again.
/// </summary>
public abstract class GuestEnemy : EnemyBase
{
    [Set]
    private SceneObject? _dropItemTf = null;

    private GuestFigures _figures;
    private StatusEffectResistDef? _resistDef;
    protected List<DropItemInfo>? _drops;
    private Routine? _coReturn;

    /// <summary>
    /// Without a mind it counts as dead whatever its health, and OnUpdate leaves it alone.
    /// </summary>
    public override bool IsDead => base.IsDead || _fsmController is null;
    public override float Radius => _figures.Radius;
    public override int MaxHP => _figures.Hp;
    protected override StatusEffectResistDef? ResistDef => _resistDef;

    /// <summary>So long it lies there.</summary>
    protected virtual float WaitDyingTime => 3.5f;

    protected virtual MovementModule CreateLegs() => new(Object, _agent, _enemyModel.Alive()?.GetHandler());

    /// <summary>For what is not in its figures.</summary>
    protected abstract float GetOwnStat(EStatType type);

    /// <summary>It has just fallen.</summary>
    protected abstract void OnDefeat();

    /// <summary>A while later: it can be taken away.</summary>
    protected abstract void OnDefeatDone();

    protected override bool OnTryInit()
    {
        _enemyModel = _model.Alive() as EnemyModel;
        _movementModule = CreateLegs();
        OpenSenses();
        return true;
    }

    /// <summary>It stands here now, in full health.</summary>
    protected void Begin(
        EEnemyType mind,
        PathHelper.Path? path,
        in GuestFigures figures,
        List<DropItemInfo>? drops,
        StatusEffectResistDef? resistDef
    )
    {
        (_figures, _drops, _resistDef) = (figures, drops, resistDef);
        // _figures has to be set by now, because Radius and MaxHP below read it.
        _enemyModel.Alive()?.SetActiveModel(true);
        _enemyModel.Alive()?.SetHitFlashRadius(Radius);
        (_hp, _recoveryTime) = (MaxHP, 0);
        // The mind gets the method and not the numbers, so each question is answered from the
        // _figures of that moment.
        WakeMind(mind, path, GetStatValue);
    }

    /// <summary>After a defeat its legs are still off.</summary>
    public void Warp(Vector3 position)
    {
        _agent.Alive()?.Enabled = true;
        _movementModule?.Warp(position);
    }

    private float GetStatValue(EStatType type) =>
        type switch
        {
            EStatType.MaxHP => _figures.Hp,
            EStatType.Range => _figures.Range,
            EStatType.Radius => _figures.Radius,
            EStatType.Damage_Min => _figures.DamageMin,
            EStatType.Damage_Max => _figures.DamageMax,
            EStatType.Attack_Delay => _figures.AttackDelay,
            _ => GetOwnStat(type),
        };

    protected override void OnUpdate()
    {
        if (_fsmController is null)
            return;
        // A target that is gone is dropped before the mind thinks, and the legs move after it, so
        // they follow what it decided in this same update.
        if (IsTargetGone)
            LoseTarget();
        _fsmController.Update();
        _movementModule?.UpdateMove();
        if (!IsDead)
            RegenHP();
    }

    /// <summary>Not in a fight.</summary>
    protected override void RegenHP()
    {
        // A fight sets the time back to 0, so what had gathered before it does not count towards
        // the next recovery.
        if (!HasTarget)
            Recover();
        else
            _recoveryTime = 0;
    }

    protected void Recover() => Recover(Time.Delta, MaxHP, _figures.RegenSec, _figures.RegenRatio);

    protected override bool OnTakeDamage(int damage, ICharacter? attacker)
    {
        _lastDamagedAt = Time.Now;
        return true;
    }

    protected override void Cal_HP(AttackData data, ICharacter? attacker)
    {
        OpenInfo();
        // Health stops at 0: a hit of 50 on 30 leaves 0, not -20.
        _hp = MathF.Max(_hp - data.Damage, 0);
        ShowInfo(backHpAnim: true);
        _enemyModel.Alive()?.PlayHitFlash(!data.SuppressHitFlash);
        _fsmController?.DoEvent(EEnemyEvent.Damaged);
    }

    protected override void ShowInfo(bool backHpAnim) =>
        _infoPanel?.SetInfo((int)_hp, MaxHP, _figures.DamageMin, _figures.DamageMax, _drops, backHpAnim);

    protected override void OnDie(ICharacter? killer)
    {
        // The mind hears of the death while the target is still known; only then is it cleared.
        _fsmController?.DoEvent(EEnemyEvent.Dead);
        _target = null;
        _agent.Alive()?.Enabled = false;
        _infoPanel?.Hide();
        _enemyModel.Alive()?.StopHitFlash();
        foreach (var drop in _drops ?? [])
            DropItemEmitter.EmitItemAsCornShape(drop, (_dropItemTf.Alive() ?? Object).Position, null);
        // Experience needs a killer who is the player or an ally, while the drops above fall
        // whoever killed it.
        if (_figures.Exp > 0 && killer is { CharacterType: ECharacterType.Player or ECharacterType.Ally })
            EnemyManager.PayExperience(_figures.Exp);
        OnDefeat();
        this.SwapCoroutine(ref _coReturn, Co_Return());
    }

    private IEnumerator Co_Return()
    {
        yield return CoroutineUtil.WaitForSeconds(WaitDyingTime);
        // Cleared before the call, because OnDefeatDone may lead to End, which would otherwise
        // release the very routine that is running.
        _coReturn = null;
        OnDefeatDone();
    }

    /// <summary>It is taken away, dead or alive.</summary>
    protected void End()
    {
        SleepMind();
        // If it is taken away during the wait, OnDefeatDone must not come afterwards.
        this.ReleaseCoroutine(ref _coReturn);
        _infoPanel?.Release();
        _target = null;
    }

    protected override void OnRelease()
    {
        // Comes first, so the mind sleeps before its senses and legs are taken away. It may follow
        // an earlier End.
        End();
        CloseSenses();
        _movementModule?.Release();
        (_resistDef, _drops) = (null, null);
    }
}

using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>A lost guest. Its numbers are its row's own: nothing weakens it, and it is used again and again.</summary>
public sealed class SuddenEnemy : EnemyBase
{
    private const float WAIT_DIYING_TIME = 3.5f;

    [Set] private EEnemyType _enemyTypeEnum = EEnemyType.Unknown;
    [Set] private SceneObject? _dropItemTf = null;

    private SuddenEnemyStatDef? _def;
    private DropItemInfoGroup? _dropItemInfoGroup;
    private Action<SuddenEnemy>? _onDie, _onDieDone;
    private Routine? _coReturn;

    public EEnemyType EnemyType => _enemyTypeEnum;
    public override bool IsDead => base.IsDead || _fsmController is null;
    public override float Radius => _def?.Radius ?? 0;
    public override int MaxHP => _def?.Hp ?? 0;
    public Vector3 OriginPos { get; private set; }
    protected override StatusEffectResistDef? ResistDef => _def?.ResistDef;

    protected override bool OnTryInit()
    {
        _enemyModel = _model.Alive() as EnemyModel;
        _enemyModel.Alive()?.IsStrong = true;
        _movementModule = new MovementModule(Object, _agent, _enemyModel.Alive()?.GetHandler());
        OpenSenses();
        return true;
    }

    /// <summary>It appears here, in full health.</summary>
    public void ExcutePostProcessing(SuddenEnemyStatDef? def, DropItemInfoGroup? drops, Action<SuddenEnemy>? onDie, Action<SuddenEnemy>? onDieDone)
    {
        (_def, _dropItemInfoGroup, _onDie, _onDieDone) = (def, drops, onDie, onDieDone);
        _enemyModel.Alive()?.SetActiveModel(true);
        _enemyModel.Alive()?.SetHitFlashRadius(Radius);
        SetSight(def?.DetectRange ?? 0);
        (OriginPos, _hp, _recoveryTime) = (Object.Position, MaxHP, 0);
        WakeMind(_enemyTypeEnum, path: null, GetStatValue);
    }

    /// <summary>After a defeat its legs are still off.</summary>
    public void Warp(Vector3 position)
    {
        _agent.Alive()?.Enabled = true;
        _movementModule?.Warp(position);
    }

    private float GetStatValue(EStatType type) => _def is null ? 0 : type switch
    {
        EStatType.MaxHP => _def.Hp,
        EStatType.Move_Speed => _def.MoveSpeed,
        EStatType.Range => _def.AttackRange,
        EStatType.Radius => _def.Radius,
        EStatType.Damage_Min => _def.MinDamage,
        EStatType.Damage_Max => _def.MaxDamage,
        EStatType.Detect_Range => _def.DetectRange,
        EStatType.Attack_Delay => _def.AttackDelay,
        _ => 0,
    };

    protected override void OnUpdate()
    {
        if (_fsmController is null)
            return;
        if (IsTargetGone)
            LoseTarget();
        _fsmController.Update();
        if (IsDead || _def is null)
            return;
        if (!HasTarget)
            Recover(Time.Delta, MaxHP, _def.HpRegenSec, _def.HpRegenRatio);
        else
            _recoveryTime = 0;
    }

    protected override bool OnTakeDamage(int damage, ICharacter? attacker)
    {
        _lastDamagedAt = Time.Now;
        return true;
    }

    protected override void Cal_HP(AttackData data, ICharacter? attacker)
    {
        OpenInfo();
        _hp = MathF.Max(_hp - data.Damage, 0);
        ShowInfo(backHpAnim: true);
        _enemyModel.Alive()?.PlayHitFlash(!data.SuppressHitFlash);
        _fsmController?.DoEvent(EEnemyEvent.Damaged);
    }

    protected override void ShowInfo(bool backHpAnim) =>
        _infoPanel?.SetInfo((int)_hp, MaxHP, _def?.MinDamage ?? 0, _def?.MaxDamage ?? 0, _dropItemInfoGroup?.Self, backHpAnim);

    protected override void OnDie(ICharacter? killer)
    {
        _fsmController?.DoEvent(EEnemyEvent.Dead);
        _target = null;
        _agent.Alive()?.Enabled = false;
        _infoPanel?.Hide();
        _enemyModel.Alive()?.StopHitFlash();
        if (_def is null)
            Log.Error("적 드랍 아이템 정보가 null입니다.");
        foreach (var drop in _dropItemInfoGroup?.Self ?? [])
            DropItemEmitter.EmitItemAsCornShape(drop, (_dropItemTf.Alive() ?? Object).Position, null);
        if (_def is not null && killer is { CharacterType: ECharacterType.Player or ECharacterType.Ally })
            EnemyManager.PayExperience(_def.Exp);
        _onDie?.Invoke(this);
        this.SwapCoroutine(ref _coReturn, Co_Return());
    }

    private IEnumerator Co_Return()
    {
        yield return CoroutineUtil.WaitForSeconds(WAIT_DIYING_TIME);
        _coReturn = null;
        _onDieDone?.Invoke(this);
    }

    protected override void OnRelease()
    {
        SleepMind();
        this.ReleaseCoroutine(ref _coReturn);
        CloseSenses();
        _infoPanel?.Release();
        _movementModule?.Release();
        (_def, _dropItemInfoGroup, _onDie, _onDieDone, _target) = (null, null, null, null, null);
    }
}

/*
 * Runs a friend that keeps its place near the player, leaves it to fight and returns. LoadAllyData
 * must come before Init, because OnTryInit builds the movement and attack modules from the loaded
 * model. After that the manager hands it places and targets, OnUpdate watches its distance to the
 * player, and OnRelease takes down what was set up. Moving and fighting share _target, _formation
 * and the modules, so a change to one affects the other. Range and damage come from AllyStat,
 * while move speed prefers the getter in _onGetStat.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>A friend's numbers, straight from its table and level.</summary>
public sealed class AllyStat(int id) : CharacterStat
{
    private float _projectileRangeBonus;

    public void SetProjectileRangeBonus(float bonus) => _projectileRangeBonus = bonus;

    protected override void OnInit() { }

    /// <summary>
    /// Looks up the friend and its table at each call and keeps no copy, so a changed AtkDmg counts
    /// at once. Gives 0 if either is missing, and also, with an error in the log, for stats other
    /// than these three. Bonuses such as Ally_Damage therefore have to be asked of the unit's
    /// getter.
    /// </summary>
    public override float GetFinalStat(EStatType type)
    {
        if (AllyManagementManager.GetAlly(id) is not { } ally || StaticsAlly.GetDef(id) is not { } def)
            return 0;
        switch (type)
        {
            case EStatType.Damage:
                return ally.AtkDmg;
            case EStatType.Move_Speed:
                return def.MoveSpeed;
            case EStatType.Range:
                return def.AttackDistance + _projectileRangeBonus;
            default:
                Log.Error($"매핑되지 않은 스탯 타입입니다. StatType: {type} ID: {id}");
                return 0;
        }
    }
}

/// <summary>
/// A friend in the field. It trots in its place around the player, fights what the player fights, and comes back. It has
/// no health: enemies look past it, and nothing can hurt it.
/// </summary>
public sealed partial class AllyUnit : CharacterBase
{
    private const float MAX_DISTANCE_FROM_FORMATION = 5;
    private const float CHARGE_MOVE_SPEED_FACTOR = 1.2f;
    private const float ATTACK_MOVE_SPEED_FACTOR = 2.5f;
    private const float SQR_DISTANCE_FROM_TARGET = 20 * 20;
    private const float SQR_WARP_DISTANCE_FROM_TARGET = 40 * 40;
    private const double WAIT_WARP_FORMATION_TIME = 2;

    private static readonly LogClassPrinter _logger = new("AllyUnit", "D215CF");

    private Func<EStatType, float>? _onGetStat;
    private SceneObject? _formation;
    private CharacterBase? _player;
    private RaptorModel? _raptorModel;
    private SkillController? _skillController;
    private MovementModule? _movementModule;
    private AttackModule? _attackModule;
    private CoroutineHandler? _ownerCoroutineHandler;
    private EEffectType _attackEffectType = EEffectType.Unknown;
    private Routine? _coWarpFormation;
    private float _moveSpeed = 1;
    private float _attackMoveSpeed;
    private int _id = -1;
    /// <summary>
    /// True when the friend's own model could not be loaded. Such a friend still follows the
    /// player, but the methods for attacks, hits and skill animation return early.
    /// </summary>
    private bool _isUsingDefaultModel;

    public int ID => _id;
    public override ECharacterType CharacterType => ECharacterType.Ally;
    public override bool IsMoving => _movementModule?.IsMoving() ?? false;
    public override bool IsInRange => _target.Exists() && SqrDistanceTo(_target) < MathF.Pow(ReachTo(_target), 2);
    private bool IsUsingSkill => _skillController is { IsUsingSkill: true };
    private static ChapterPlayerViewDef? ViewDef => StaticsChapterPlayerView.GetCurrentDef();

    public override float GetModelScaleFactor() => ViewDef?.AllyModelScaleFactor ?? 1;

    protected override IStatusEffectResistProvider? GetResistDef()
    {
        // The same provider is cleared and given the friend's base at each call, so put nothing on
        // it that should last. The result is null without a provider or a resistance entry in the
        // table.
        if (_statusEffectResistProvider is not { } provider || StaticsAlly.GetDef(_id)?.StatusEffectResistDef is not { } def)
            return null;
        provider.ClearAll();
        provider.SetBaseDef(def);
        return provider;
    }

    // ---- life

    internal void LoadAllyData(int allyID)
    {
        // LoadModel reads _id, so the ID goes first. The model in turn has to be there when the
        // skill effect callback is registered on it below.
        _id = allyID;
        _stat = new AllyStat(allyID);
        _stat.Init(ECharacterType.Ally);
        LoadModel();
        _skillController ??= new SkillController(
            AllyManagementManager.GetAlly(allyID),
            Object,
            this,
            _player,
            OnAnimSkill,
            type => _raptorModel.Alive()?.GetEffectTransform(type),
            bonus => (_stat as AllyStat)?.SetProjectileRangeBonus(bonus),
            fixedCooltime: -1,
            isPlayer: false
        );
        _raptorModel.Alive()?.RegistOnPlaySkillEffect(_skillController.PlaySkillEffect);
        if (StaticsAlly.GetDef(allyID) is { } def)
            _attackEffectType = def.AttackParticleType.ConvertEffectType();
    }

    private void LoadModel()
    {
        if (!AllyUnitGenerator.TryLoadModel(_id, _logger, out var template, out _isUsingDefaultModel))
            return;
        _model = _raptorModel = Templates.Copy(template, Object);
        _raptorModel.SetAnimatorController(EAnimUserType.AllyUnit);
        ChangeModelScale(GetModelScaleFactor(), immediate: true);
    }

    protected override bool OnTryInit()
    {
        // The event is static: OnRelease has to take this handler off again, or the event would
        // keep the unit in memory and go on calling it.
        EnemyCharacter.OnDieEvent += OnEnemyDie;
        _ownerCoroutineHandler = new CoroutineHandler(StartRoutine, StopRoutine);
        _movementModule = new MovementModule(Object, _agent, _model.Alive()?.GetHandler());
        _attackModule = new AttackModule(_ownerCoroutineHandler, _model.Alive()?.GetHandler(), OnDealDamage);
        ChangeMoveSpeed();
        return true;
    }

    protected override void OnRelease()
    {
        EnemyCharacter.OnDieEvent -= OnEnemyDie;
        this.ReleaseCoroutine(ref _coWarpFormation);
        ReturnBuffEffect();
        _skillController?.Release();
        _ownerCoroutineHandler?.Expire();
        _movementModule?.Release();
        _attackModule?.Release();
        (_skillController, _ownerCoroutineHandler, _movementModule, _attackModule) = (null, null, null, null);
        (_target, _formation, _onGetStat) = (null, null, null);
    }

    /// <summary>Its model has forgotten how fast it bites.</summary>
    protected override void OnEnable() => RefreshAttackSpeed();

    /// <summary>The player has become this friend, say: what it was doing ends, with its sounds.</summary>
    protected override void OnDisable() => _skillController?.BreakOff();

    protected override void OnUpdate()
    {
        // Taken once for this update. CheckFormationDistance may drop the target afterwards, which
        // is why _target is tested again before MakeRoom.
        _isAttacking = _attackModule is { IsAttacking: true };
        if (_movementModule?.IsArrived() == true)
            _movementModule.StopMovement();
        CheckFormationDistance();
        if (_isAttacking && !IsUsingSkill && _target.Exists())
            MakeRoom(ReachTo(_target));
        LookAtTarget();
        _skillController?.OnUpdate();
    }

    // ---- told by the manager

    public void SetPlayer(CharacterBase player) => _player = player;

    public void RegistOnGetStat(Func<EStatType, float> getter) => _onGetStat = getter;

    public void UnregistOnGetStatData() => _onGetStat = null;

    public void RefreshSkill() => _skillController?.RefreshSkill();

    public void RefreshAlly(IAllyInst ally) => RefreshSkill();

    public void ChangeModelScale(float scaleFactor, bool immediate) =>
        _raptorModel.Alive()?.ChangeScale(scaleFactor * CharacterModel.MODEL_SCALE_FACTOR, immediate);

    public void Warp(Vector3 position) => _movementModule?.Warp(position);

    // ---- in its place

    private void ChangeMoveSpeed()
    {
        // The getter's speed replaces the friend's own instead of adding to it; without a getter
        // the table's MoveSpeed counts. A speed of 4 becomes 4 * 2.5 = 10 when running at a
        // target.
        _moveSpeed = _onGetStat?.Invoke(EStatType.Move_Speed) ?? GetFinalStat(EStatType.Move_Speed);
        _attackMoveSpeed = _moveSpeed * ATTACK_MOVE_SPEED_FACTOR;
    }

    private Vector3 PlaceIn(SceneObject formation) =>
        _player.Exists() ? FormationTransformList.KeepOffClosedLand(formation.Position, _player.Object.Position) : formation.Position;

    /// <summary>The further behind, the faster.</summary>
    public void UpdateDestination(SceneObject? tf)
    {
        if (!Object.ActiveInHierarchy)
            return;
        if (!tf.Exists())
        {
            _logger.Warning(nameof(UpdateDestination), "전달받은 포메이션 트랜스폼이 null입니다");
            return;
        }
        // A place handed over during an attack or a skill is not remembered either. _formation
        // keeps the earlier object, whose position is read when it is needed.
        if (_attackModule is { IsAttacking: true } || IsUsingSkill)
            return;
        _formation = tf;
        var place = PlaceIn(tf);
        // At 2.5 from its place lag is 0.5 and the speed 1 + 0.2 * 0.5 = 1.1 times the normal one;
        // from a distance of 5 on it stays at 1.2 times.
        var lag = Math.Clamp(Vector3.Distance(Object.Position, place) / MAX_DISTANCE_FROM_FORMATION, 0, 1);
        _movementModule?.MoveDestination(MovementModule.EMovementType.Walk, place, _moveSpeed * (1 + (CHARGE_MOVE_SPEED_FACTOR - 1) * lag));
        _attackModule?.StopAttack();
    }

    /// <summary>
    /// Unlike UpdateDestination, this also moves a friend in the middle of an attack, and it leaves
    /// the target as it is.
    /// </summary>
    public void WarpFormation(SceneObject? tf)
    {
        if (!tf.Exists() || _movementModule is null)
            return;
        _formation = tf;
        _movementModule.Warp(PlaceIn(tf));
    }

    /// <summary>
    /// Uses the remembered place, so UpdateDestination or WarpFormation must have set one before.
    /// The target goes too, so that the friend does not run straight back to it.
    /// </summary>
    public void ResetFormation()
    {
        if (!_formation.Exists())
        {
            _logger.Error(nameof(ResetFormation), "포메이션이 null입니다");
            return;
        }
        _target = null;
        _skillController?.SetActiveSkillState(false);
        ChangeMoveSpeed();
        _movementModule?.Warp(PlaceIn(_formation));
        _attackModule?.StopAttack();
    }

    private void CheckFormationDistance()
    {
        if (!_player.Exists())
            return;
        // Squares are compared, so 400 means 20 away and 1600 means 40. A friend attacking at 25
        // (625) has a pending warp called off and gives up the fight. One at 45 (2025) that is not
        // in an ordinary attack gets a warp with a delay of 2 seconds, and the test of the routine
        // keeps later updates from starting a second one.
        var sqrDistance = SqrDistanceTo(_player);
        if (_isAttacking && !IsUsingSkill)
        {
            if (sqrDistance < SQR_WARP_DISTANCE_FROM_TARGET)
                this.ReleaseCoroutine(ref _coWarpFormation);
            if (sqrDistance >= SQR_DISTANCE_FROM_TARGET)
                StopUpdateTarget();
        }
        else if (sqrDistance > SQR_WARP_DISTANCE_FROM_TARGET && _coWarpFormation is null or { IsOver: true })
            _coWarpFormation = StartRoutine(Co_WarpFormation());
    }

    private IEnumerator Co_WarpFormation()
    {
        yield return CoroutineUtil.WaitForSeconds(WAIT_WARP_FORMATION_TIME);
        // The fight ends first, so that the friend does not leave for its old target after the
        // jump. The formation is tested after the wait, because it may have gone in the meantime.
        StopUpdateTarget();
        if (_formation.Exists())
            _movementModule?.Warp(PlaceIn(_formation));
    }
}

/*
 * Runs an enemy's body, senses, health and quest mark, while the state machine started by WakeMind
 * decides what it does. Dress and ConfigureRuntimeOptions belong before initialisation; OnTryInit
 * then builds model, movement, stats and static data, and OnRelease takes them down. OnUpdate
 * first settles how much time the step covers, then drops a lost target, regenerates, runs the
 * state machine and keeps bodies apart. EnableCull and DisableCull switch between a step per frame
 * and one about every 0.12 seconds. OnTakeDamage takes the target from a blow, and Cal_HP passes
 * the outcome to panel, state machine and model.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What an enemy does beside fighting. Fixed before it is initialised.</summary>
public sealed class EnemyCharacterRuntimeOptions(
    bool ignoreZoneRequirement = false,
    bool emitProgressEvents = true,
    bool emitDrops = true,
    bool autoRegen = true
)
{
    /// <summary>
    /// The defaults: zones count, and events, drops and regeneration are on. It has no setters, so
    /// one instance can serve many enemies.
    /// </summary>
    public static readonly EnemyCharacterRuntimeOptions Game = new();

    /// <summary>For developers who try one out.</summary>
    public static readonly EnemyCharacterRuntimeOptions Sandbox = new(
        ignoreZoneRequirement: true,
        emitProgressEvents: false,
        emitDrops: false,
        autoRegen: false
    );

    public bool IgnoreZoneRequirement => ignoreZoneRequirement;
    public bool EmitProgressEvents => emitProgressEvents;
    public bool EmitDrops => emitDrops;
    public bool AutoRegen => autoRegen;
}

/// <summary>
/// Keeps only the kind and asks StatCalculator at each read, so no stored number here can go stale.
/// </summary>
public sealed class EnemyStat(EEnemyType type) : CharacterStat
{
    protected override void OnInit() { }

    public override float GetFinalStat(EStatType stat) => StatCalculator.CalculateEnemyStat(type, stat);
}

/// <summary>Whoever the player hunts. Its mind is elsewhere: here are its body, its senses and its health.</summary>
public sealed partial class EnemyCharacter : EnemyBase, ICullable, IProjectileSource
{
    private const float HP_REGEN_DELAY_AFTER_DAMAGE = 3;
    private const float CULLED_FSM_UPDATE_INTERVAL = 0.12f;
    private const float DEFAULT_FIRE_HEIGHT = 2;
    private const float THICKNESS = 0.4f;

    // the panel stands a little higher than its place, and never before a face that bites
    private const float PLAYER_HEIGHT = 4;
    private const float INFO_LIFT = 1.7f;

    private static readonly LogClassPrinter _logger = new(nameof(EnemyCharacter), "c2cf65");

    [Set]
    private GunController? _gunController = null;

    [Set]
    private string _deadSFX = SoundData.Enemy_Pop;

    [Set]
    private EEnemyType _type = EEnemyType.Unknown;

    [Set]
    private SceneObject? _resourceTf = null;

    [Set]
    private SceneObject? _markPivotTf = null;

    /// <summary>
    /// A negative value means no path; OnTryInit then hands the mind a null path.
    /// </summary>
    [Set]
    private int _pathID = -1;

    /// <summary>
    /// -1 leaves the zone to the static data; see ZoneID.
    /// </summary>
    [Set]
    private int _overridingZoneID = -1;

    private EnemyUnitDef? _def;
    private EffectObject? _fxExclamation;
    private EnemyCharacterRuntimeOptions _runtimeOptions = EnemyCharacterRuntimeOptions.Game;
    private Vector3 _originPos;
    private double _nextCulledFsmUpdateAt;
    /// <summary>
    /// When the last step out of sight ran. The next one covers the time since then, so skipped
    /// frames are not lost.
    /// </summary>
    private double _lastCulledUpdateAt;
    /// <summary>
    /// Seconds the present step covers: one frame in sight, everything since the last step when
    /// culled. RegenHP heals by it.
    /// </summary>
    private float _updateDeltaTime;
    /// <summary>
    /// Null means not measured yet. KeepClear measures once and keeps the result, and Dress clears
    /// it because a new model has another length.
    /// </summary>
    private float? _snout; // of a great one, once it fights
    private bool _isCulling;

    /// <summary>Who fell, and by whom.</summary>
    public static event Action<EnemyCharacter, ICharacter?>? OnDieEvent;
    public static event Action<EnemyCharacter>? OnRegenCompleteEvent;

    /// <summary>
    /// Static events outlive the enemies and their listeners, so Restart gets a callback that drops
    /// the subscribers.
    /// </summary>
    static EnemyCharacter() => Restart.Register(() => (OnDieEvent, OnRegenCompleteEvent) = (null, null));

    public EEnemyType EnemyType => _type;
    public EEnemyRarityType Rarity => _def?.Rarity ?? EEnemyRarityType.Unknown;
    /// <summary>
    /// An explicit zone wins over the static one. Without either, as before initialisation, the
    /// answer is -1.
    /// </summary>
    public int ZoneID => _overridingZoneID != -1 ? _overridingZoneID : _def?.ZoneID ?? -1;
    public override float Defense => MathF.Max(_def?.Defense ?? 0, 0);
    public bool IsCulling => _isCulling;

    /// <summary>Its place in a swarm.</summary>
    public SceneObject? Formation { get; private set; }

    protected override StatusEffectResistDef? ResistDef => _def?.ResistDef;
    /// <summary>
    /// Gates both OnUpdate and OnTakeDamage: in a locked zone an enemy neither acts nor accepts a
    /// blow, unless the options ignore zones.
    /// </summary>
    protected override bool CanNotice => _runtimeOptions.IgnoreZoneRequirement || ZoneManager.GetUnlockSpecificZone(ZoneID);

    /// <summary>
    /// Refused once initialised. OnRelease puts the Game options back, so other options must be set
    /// again before each new initialisation.
    /// </summary>
    public void ConfigureRuntimeOptions(EnemyCharacterRuntimeOptions? options)
    {
        if (IsInited)
            _logger.Error(nameof(ConfigureRuntimeOptions), $"{Name}은 이미 초기화되었습니다.");
        else
            _runtimeOptions = options ?? EnemyCharacterRuntimeOptions.Game;
    }

    /// <summary>Before it is initialised: which kind it is, and what it looks like.</summary>
    internal void Dress(EEnemyType type, int zoneID, EnemyModel model)
    {
        (_type, _overridingZoneID, _model, _snout) = (type, zoneID, model, null);
        // Without a skin there is no height to measure by, so pivots and collider keep their
        // values; kind, zone and model are already set.
        if (!model.SkinRenderer.Exists(out var skin))
            return;
        _markPivotTf.Alive()?.LocalPosition = new Vector3(0, skin.Height, 0);
        // Small ones are treated as 4 high: a height of 2 puts the panel at 4 - 1.7 = 2.3, a
        // height of 6 at 4.3.
        _infoViewRootTf.Alive()?.LocalPosition = new Vector3(0, MathF.Max(skin.Height, PLAYER_HEIGHT) - INFO_LIFT, 0);
        if (_col.Exists())
            (_col.Height, _col.Radius, _col.Centre) = (skin.Height, skin.Height * THICKNESS, new Vector3(0, skin.Height / 2, 0));
    }

    // ---- life

    protected override bool OnTryInit()
    {
        // The model comes first because the movement module needs its handler.
        _enemyModel = _model.Alive() as EnemyModel;
        if (!_enemyModel.Exists())
        {
            _logger.Error(nameof(OnTryInit), $"{Name} _enemyModel가 null입니다. _model 초기화를 확인해주세요.");
            return false;
        }
        _movementModule = new MovementModule(Object, _agent, _enemyModel.GetHandler());
        // The place where it stands at initialisation counts as its origin, so it must be
        // positioned before.
        _originPos = Object.Position;
        _stat = new EnemyStat(_type);
        _def = StaticsEnemyUnit.GetDataByType(_type);
        if (_def is null)
        {
            _logger.Error(nameof(OnTryInit), $"{Name} type={_type} enemy_unit 스태틱이 없습니다.");
            return false;
        }
        _enemyModel.SetHitFlashRadius(_def.Radius);
        if (_def.Rarity == EEnemyRarityType.Champion)
            _deadSFX = SoundData.Explosion; // not the sound of a mouse
        OpenSenses();
        SetSight(_def.DetectRange);
        RestoreHPAll();
        PathHelper.Path? path = null;
        if (_pathID >= 0)
            PathHelper.TryGetPath(_pathID, out path);
        // The last step, when sight, health and path are set. The callback reads _stat at each
        // call and answers 0 if there is none.
        WakeMind(_type, path, type => _stat?.GetFinalStat(type) ?? 0);
        return true;
    }

    /// <summary>
    /// Gives borrowed things back while the references to them still exist, and only then clears
    /// the fields. The exclamation mark and the panel return to their pools here.
    /// </summary>
    protected override void OnRelease()
    {
        StopRegen();
        _footboardTimer.Alive()?.Remove();
        _movementModule?.Release();
        SetEnableExclamation(false);
        CloseSenses();
        SleepMind();
        _infoPanel?.Release();
        (_movementModule, _enemyModel, _def) = (null, null, null);
        (_runtimeOptions, _target, Formation) = (EnemyCharacterRuntimeOptions.Game, null, null);
    }

    protected override void OnUpdate()
    {
        if (!CanNotice)
            return; // its zone still sleeps, and nobody can walk there
        _updateDeltaTime = Time.Delta;
        if (_isCulling)
        {
            if (Time.Now < _nextCulledFsmUpdateAt)
                return;
            // Counts the whole intervals slept through, so the next step lies in the future and on
            // the same beat. With a step due at 10.00 and the clock at 10.30, missed is 2 and the
            // next is due at 10.36; a long pause thus gives one long step, not a burst of short
            // ones.
            var missed = Math.Floor((Time.Now - _nextCulledFsmUpdateAt) / CULLED_FSM_UPDATE_INTERVAL); // it may have slept for long
            _nextCulledFsmUpdateAt += CULLED_FSM_UPDATE_INTERVAL * (missed + 1);
            (_updateDeltaTime, _lastCulledUpdateAt) = ((float)(Time.Now - _lastCulledUpdateAt), Time.Now);
        }
        // Before RegenHP and the state machine, so that both see the loss in this same step;
        // RegenHP heals only without a target.
        if (IsTargetGone)
            _target = null;
        RegenHP();
        _fsmController?.Update();
        if (HasTarget && !_isCulling)
            KeepClear();
    }

    /// <summary>
    /// Of the others on its way, and of the player when a charge has ended in him. A charge itself keeps to its lane: pushed out of it, it
    /// would never end.
    /// </summary>
    private void KeepClear()
    {
        // Standing, it steps out of the target, and a great one also counts the length of its
        // head. Moving outside the Combat state it makes room for others. Moving within Combat, or
        // without a state machine, it does neither.
        if (!IsMoving)
            StepOutOfTarget(IsGreatFight ? _snout ??= _model.Alive()?.SkinRenderer.Alive()?.GetLengthAhead(PLAYER_HEIGHT) ?? 0 : 0);
        else if (_fsmController?.IsInState(EEnemyMainStateType.Combat) == false)
            MakeRoom(float.PositiveInfinity);
    }

    // ---- out of sight

    public void EnableCull()
    {
        // A second call must not restart the clock below, or the time since the last step would be
        // lost.
        if (_isCulling)
            return;
        if (!IsDead)
            _enemyModel.Alive()?.EnableCull();
        SetSensesActive(false);
        _fxExclamation.Alive()?.Object.SetActive(false);
        if (IsDead)
            WaitAtHome();
        _isCulling = true;
        (_lastCulledUpdateAt, _nextCulledFsmUpdateAt) = (Time.Now, Time.Now + ComputeCulledFsmPhaseOffset(Object.InstanceId));
    }

    /// <summary>
    /// Reverses EnableCull. _isCulling falls before the mark is shown and regeneration is tried, so
    /// both run as for an enemy in sight.
    /// </summary>
    public void DisableCull()
    {
        if (!_isCulling)
            return;
        _enemyModel.Alive()?.DisableCull();
        SetSensesActive(true);
        (_isCulling, _nextCulledFsmUpdateAt) = (false, 0);
        ShowExclamation(!IsDead);
        TryStartRegen();
    }

    private void SetSensesActive(bool isActive)
    {
        _triggerReceiver.Alive()?.Object.SetActive(isActive);
        _gunController.Alive()?.Object.SetActive(isActive);
    }

    /// <summary>So that those out of sight don't all think in the same frame.</summary>
    internal static float ComputeCulledFsmPhaseOffset(int id)
    {
        // The mask clears the sign bit, so the hash is never negative, whatever the id.
        var hash = unchecked((id * 486187739) ^ (id >> 15) ^ (id << 7)) & int.MaxValue;
        // Scales the hash to a share of the interval. Id 1 gives about 0.226, so its first step
        // comes after some 0.027 seconds. The largest hash rounds up to 1 as a float, and the cap
        // keeps the offset below a full interval.
        return MathF.Min(hash * (1f / 2147483648f), 0.9999999f) * CULLED_FSM_UPDATE_INTERVAL;
    }

    public override void TryReacquireAfterRevive(PlayableCharacter? player)
    {
        if (_fsmController is not null && StageHelper.IsAtLeastZoneId(ZoneID))
            base.TryReacquireAfterRevive(player);
    }

    // ---- health

    protected override bool OnTakeDamage(int damage, ICharacter? attacker)
    {
        // Damage without a living source object is refused, and so is any in a locked zone;
        // neither touches the target or the regeneration delay.
        if (!CanNotice || !attacker.Exists())
            return false;
        // Only a playable character becomes the target. A blow from one who has died meanwhile
        // clears it, and blows from others leave it alone.
        if (attacker is PlayableCharacter player)
            _target = player.IsDead ? null : player;
        // Restarts the three seconds that RegenHP waits.
        _lastDamagedAt = Time.Now;
        return true;
    }

    protected override void Cal_HP(AttackData data, ICharacter? attacker)
    {
        // The panel opens before the base takes the health away and is filled after it, so it
        // shows the health that is left.
        OpenInfo();
        base.Cal_HP(data, attacker);
        ShowInfo(backHpAnim: true);
        _fsmController?.DoEvent(EEnemyEvent.Damaged);
        if (!_enemyModel.Exists())
            return;
        // A share from health and maximum; the check avoids dividing by a maximum of zero.
        _enemyModel.RefreshHP(MaxHP > 0 ? _hp / MaxHP : 0);
        if (IsDead)
            _enemyModel.StopHitFlash();
        else
            _enemyModel.PlayHitFlash(!data.SuppressHitFlash);
    }

    protected override void RegenHP()
    {
        // All must hold: alive, no target, three seconds without an accepted blow, and static data
        // present. A blow at 20.0 allows healing from 23.0.
        if (!IsDead && !HasTarget && Time.Now - _lastDamagedAt >= HP_REGEN_DELAY_AFTER_DAMAGE && _def is not null)
            Recover(_updateDeltaTime, GetFinalStat(EStatType.MaxHP), _def.HpRegenSec, _def.HpRegenRatio);
    }

    /// <summary>
    /// Sets the number only; no event, flash or panel update follows from here.
    /// </summary>
    public void EmptyHP() => _hp = 0;

    public void RestoreHP() => _hp = GetFinalStat(EStatType.MaxHP);

    protected override bool IsGreatFight => Rarity > EEnemyRarityType.Normal;

    protected override void ShowInfo(bool backHpAnim) =>
        _infoPanel?.SetInfo(
            (int)MathF.Max(_hp, 0),
            (int)GetFinalStat(EStatType.MaxHP),
            GetFinalStat(EStatType.Damage_Min),
            GetFinalStat(EStatType.Damage_Max),
            _def?.DropItemGroup?.Self,
            backHpAnim
        );

    // ---- looks

    /// <summary>A quest wants it beaten.</summary>
    public void SetEnableExclamation(bool enable)
    {
        // The mark's existence is the state, so repeated calls with the same wish do nothing. Past
        // this line, switching off surely has a mark to return.
        if (enable == _fxExclamation.Exists())
            return;
        if (!enable)
        {
            _fxExclamation!.Stop();
            EffectPool.Return(_fxExclamation.Type, _fxExclamation);
            _fxExclamation = null;
            return;
        }
        if (!EffectPool.Get(EEffectType.Exclamation_Mark).Exists(out var mark))
            return;
        if (!_markPivotTf.Exists())
            Log.Warning("[EnemyCharacter - SetEnableExclamation] MarkPivotTF doesn't exist !");
        _fxExclamation = mark;
        mark.SetTraceTarget(_markPivotTf.Alive() ?? Object);
        mark.Play();
        // The mark is held even while the enemy is dead or culled, only hidden; DisableCull shows
        // it again for a living one.
        ShowExclamation(!IsDead && !_isCulling);
    }

    private void ShowExclamation(bool isShown)
    {
        if (!_fxExclamation.Exists())
            return;
        _fxExclamation.UpdateTraceTarget();
        _fxExclamation.Object.SetActive(isShown);
    }

    private void SetActiveModel(bool isActive)
    {
        _enemyModel.Alive()?.SetActiveModel(isActive);
        _gunController.Alive()?.SetOutline(isActive);
        ShowExclamation(isActive && !_isCulling);
    }

    public void MoveModelLocalPos(Vector3 pos) => _model.Alive()?.Object.LocalPosition = pos;

    /// <summary>
    /// Without a gun, shots start 2 units above its position.
    /// </summary>
    public Vector3 GetFirePosition() =>
        _gunController.Exists() ? _gunController.FirePosition : Object.Position + Vector3.UnitY * DEFAULT_FIRE_HEIGHT;

    public ICharacter? GetOwner() => this;

    // ---- in a swarm

    public void SetTarget(SceneObject formation) => Formation = Formation.Alive() ?? formation;

    public void OverridePath(PathHelper.Path path, Vector3 offset)
    {
        // Needs the state machine's context: without one both values are dropped, not kept for
        // later.
        _fsmContext?.SetPath(path);
        _fsmContext?.SetPathOffset(offset);
    }

    public void SetSwarmState(EEnemySwarmStateType state) { }
}

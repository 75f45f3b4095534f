/*
 * Holds the shared life of a fighter: stats, buffs, status effects, health, target and model. Init
 * builds the helpers, enters the collider in a shared dictionary and wires the model's callbacks,
 * and OnTryInit then decides whether the character counts as initialised. From then on the sealed
 * frame hook runs Tick, which updates the status effects, then the subclass's OnUpdate, then
 * OnTryAttack. Release undoes this and clears the flag, after which Tick does nothing until the
 * next successful Init.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Takes the engine's frame for itself, so that characters can write an <c>OnUpdate</c> of their own.</summary>
public abstract class CharacterFrame : BehaviourBase
{
    protected sealed override void OnUpdate() => Tick();

    private protected abstract void Tick();
}

/// <summary>Whoever fights in the field. <see cref="TakeDamage"/> is the only way in which anybody is hurt.</summary>
public abstract partial class CharacterBase : CharacterFrame, ICharacter
{
    private const float ROTATE_SPEED = 5;
    private const float RADIUS_WITHOUT_STAT = 5;

    /// <summary>
    /// Shared by all characters: Identify looks up a single collider here, while GetWayApart walks
    /// all entries each time it looks for neighbours.
    /// </summary>
    private protected static readonly Dictionary<Collider, CharacterBase> _identifierDict = Restart.Emptied(
        new Dictionary<Collider, CharacterBase>()
    );

    [Set]
    protected Collider? _col = null;

    [Set]
    protected CharacterModel? _model = null;

    [Set]
    protected NavAgent? _agent = null;

    protected CharacterStat? _stat;
    protected CharacterBuff? _buff;
    protected StatusEffectResistProvider? _statusEffectResistProvider;
    private StatusEffectContext? _statusEffectContext;
    private StatusEffectController? _statusEffectController;
    protected readonly AttackData _attackData = new();
    protected CharacterBase? _target;
    /// <summary>
    /// The collider that served as key at Init. Release removes the entry by this one, so it goes
    /// even if _col has been swapped or destroyed since.
    /// </summary>
    private Collider? _registeredAs;
    protected float _hp;
    protected bool _isInitialize;
    protected bool _isAttacking;

    public virtual ECharacterType CharacterType => ECharacterType.None;
    /// <summary>
    /// Counts as dead until initialised, which is why TryApplyStatusEffect refuses such a character
    /// too.
    /// </summary>
    public virtual bool IsDead => !_isInitialize || _hp <= 0;
    public SceneObject Transform => Object;
    public Vector3 Center => _col.Exists() ? _col.Object.ToWorld(_col.Centre) : Object.Position;
    public ICharacter? Target => _target.Alive();

    /// <summary>Whether the target is near enough to strike it.</summary>
    public virtual bool IsInRange { get; protected set; }
    public abstract bool IsMoving { get; }
    /// <summary>
    /// 0 without stats, and RemainHPRatio then gives 0 instead of dividing by it.
    /// </summary>
    public virtual int MaxHP => _stat is null ? 0 : (int)MathF.Round(GetFinalStat(EStatType.MaxHP));
    public virtual float Defense => 0;
    public float RemainHPRatio => MaxHP > 0 ? _hp / MaxHP : 0;
    public bool IsInited => _isInitialize;
    internal NavAgent? Agent => _agent.Alive();
    internal CharacterModel? Model => _model.Alive();

    public virtual float Radius
    {
        get
        {
            if (_isInitialize)
                return _stat is null ? RADIUS_WITHOUT_STAT : GetFinalStat(EStatType.Radius);
            Log.Error("Radius: Not Initialized");
            return 0;
        }
    }

    // ---- what each kind of character does in its own way

    protected abstract IStatusEffectResistProvider? GetResistDef();
    protected abstract bool OnTryInit();
    protected abstract void OnRelease();

    /// <summary>Once a frame, while initialised. It need not call the base.</summary>
    protected new virtual void OnUpdate() { }

    protected virtual void LookAtTarget() { }

    protected void TurnToTarget()
    {
        // Null, destroyed and dead targets all fail this pattern, and the character keeps its
        // facing.
        if (_target is not { IsDestroyed: false, IsDead: false })
            return;
        var wanted = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Object.LookAngle_OnlyYAxis(_target.Object)));
        // At 60 frames a second the share is 5 / 60, about 0.08 of the turn that is left. The cap
        // at 1 keeps a very long frame from turning past the target.
        Object.Rotation = Quaternion.Slerp(Object.Rotation, wanted, MathF.Min(Time.Delta * ROTATE_SPEED, 1));
    }

    protected virtual void RegenHP() { }

    protected virtual void OnRecoveryDone() { }

    /// <summary>The model's clip has reached the blow.</summary>
    protected virtual void OnDealDamage() { }

    /// <returns>False refuses the hit.</returns>
    protected virtual bool OnTakeDamage(int damage, ICharacter? target) => true;

    /// <summary>Once, with the one who struck last.</summary>
    protected virtual void OnDie(ICharacter? target) { }

    protected virtual void OnTryAttack() { }

    protected virtual void OnRefreshBuff() { }

    protected virtual void OnSkill() { }

    protected virtual void OnSkillDone() { }

    public abstract float GetModelScaleFactor();

    // ---- life

    public void Init()
    {
        _buff ??= new CharacterBuff();
        _buff.Init(CharacterType);
        // Release sets these three to null, so the next Init builds new ones, while the buff
        // object is kept and only initialised again.
        _statusEffectContext ??= new StatusEffectContext(this);
        _statusEffectController ??= new StatusEffectController(_statusEffectContext, GetResistDef);
        _statusEffectResistProvider ??= new StatusEffectResistProvider();
        if (_col.Exists())
            _identifierDict[_registeredAs = _col] = this;
        if (_model.Exists())
            Init_Model();
        _isInitialize = OnTryInit();
        WatchQuality();
    }

    /// <summary>Also for each model that comes in place of another.</summary>
    protected void Init_Model()
    {
        if (!_model.Exists())
            return;
        _model.Init(useAnimationDampTime: CharacterType is ECharacterType.Enemy or ECharacterType.Bot);
        // The delegates point at virtual methods, so what a clip reaches is the subclass's
        // override.
        _model.SetOnDealDamage(OnDealDamage);
        _model.RegistOnSkill(OnSkill);
        _model.RegistOnSkillDone(OnSkillDone);
        // Registering calls ScaleFakeShadow at once with the present scale, so the blot fits
        // before any change of size.
        if (HasFakeShadow)
            _model.RegistOnScaleChanged(ScaleFakeShadow);
    }

    public void Release()
    {
        OptionManager.OnQualityLevelChanged -= ShowFakeShadow;
        _model.Alive()?.Release();
        _stat = null;
        _buff?.Release();
        _statusEffectController?.Release();
        _statusEffectContext?.Release();
        _statusEffectResistProvider?.Release();
        (_statusEffectController, _statusEffectContext, _statusEffectResistProvider) = (null, null, null);
        if (_registeredAs is { } key)
            _identifierDict.Remove(key);
        _registeredAs = null;
        // OnRelease still sees _isInitialize as true, but the stats are gone by now and
        // GetFinalStat gives -1.
        OnRelease();
        _isInitialize = false;
    }

    private protected sealed override void Tick()
    {
        if (!_isInitialize)
            return;
        _statusEffectController?.Update();
        OnUpdate();
        // Asked a second time because OnUpdate may end in Release, and a released character must
        // not start an attack.
        if (_isInitialize)
            OnTryAttack();
    }

    // ---- asked and told by everybody

    /// <summary>Who stands behind a collider.</summary>
    public static CharacterBase? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var character) ? character.Alive() : null;

    /// <summary>
    /// Gives -1 without stats. MaxHP and Radius check for missing stats themselves, so this value
    /// does not reach their callers.
    /// </summary>
    public float GetFinalStat(EStatType type) => _stat?.GetFinalStat(type) ?? -1;

    public void AddBuff(EBuffType type, EValueUnit unit, int hash, float value) => _buff?.AddBuff(type, unit, hash, value);

    public void RemoveBuff(EBuffType type, int hash) => _buff?.RemoveBuff(type, hash);

    public void RegistChangedBuff(Action<StatInfo> listener) => _buff?.RegistChangedStat(listener);

    /// <summary>
    /// Sets the health to this value, it does not add to it. With a MaxHP of 100, 150 becomes 100
    /// and -5 becomes 0.
    /// </summary>
    public void RestoreHP(int value) => _hp = Math.Clamp(value, 0, MaxHP);

    public void RestoreHPAll()
    {
        if (_stat is not null)
            _hp = MathF.Floor(GetFinalStat(EStatType.MaxHP));
    }

    public bool TryApplyStatusEffect(EStatusEffectType type, float duration, float value, ICharacter? source) =>
        TryApplyStatusEffect(new StatusEffectParams(type, duration, value, source, null));

    /// <summary>
    /// A missing param or controller is logged as an error, while a dead character refuses quietly;
    /// each gives false. Otherwise the controller decides.
    /// </summary>
    public bool TryApplyStatusEffect(StatusEffectParams? param)
    {
        if (param is null)
            Log.Error("StatusEffect Apply failed. param is null.");
        else if (_statusEffectController is null)
            Log.Error("StatusEffect Apply failed. _statusEffectController is null.");
        else
            return !IsDead && _statusEffectController.TryApply(param.Value);
        return false;
    }

    /// <summary>Squared, and as seen from above.</summary>
    protected float SqrDistanceTo(ICharacter other) => Vector3.DistanceSquared(Object.Position, other.Transform.Position);
}

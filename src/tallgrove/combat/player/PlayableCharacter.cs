/*
 * Runs the dinosaur that the player steers, and finds places for the friends around it. OnTryInit
 * builds the modules and hooks up listeners, OnUpdate drives them, and OnRelease takes them down
 * and drops the event subscribers. Health is kept in _hp with its fraction; after damage, healing
 * and regeneration RefreshHP sends it on as whole numbers in HPData. FormationTransformList holds
 * the places of the friends and keeps them from landing behind a closed gate.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public readonly record struct HPData(int CurrHP, int MaxHP)
{
    /// <summary>
    /// A share, not a figure out of a hundred: 50 of 200 gives 0.25. The cast must come before the
    /// division, since dividing the two ints would give 0. A MaxHP of zero does not throw but
    /// yields NaN or infinity.
    /// </summary>
    public float Percent => (float)CurrHP / MaxHP;
}

/// <summary>Where the friends run, each in its place around the player.</summary>
public sealed class FormationTransformList : BehaviourBase
{
    private const float FARTHEST_GROUND = 15;

    [Set]
    private List<SceneObject> _transforms = [];

    public List<SceneObject> GetPositions() => _transforms;

    /// <summary>Whose place is behind a closed gate stands on the player's other side, half as far round from the camera.</summary>
    public static Vector3 KeepOffClosedLand(Vector3 place, Vector3 player)
    {
        if (FindGround(place, player) is { } ground)
            return ground;
        // Without a camera there is no side to turn to, so the player's own position is the
        // answer.
        if (!CamContainer.GetMainCamera().Exists(out var camera))
            return player;
        var (gap, view) = (place - player, camera.Object.Position - player);
        // The signed angle about the Y axis from the camera's direction to the friend's, both seen
        // from the player; height plays no part in it.
        var angle = MathF.Atan2(Vector3.Cross(view, gap).Y, view.X * gap.X + view.Z * gap.Z);
        // Turning back by one and a half angles lands on minus half of it: a friend at 120 degrees
        // turns by -180 and ends at -60, just as far from the player. If that place is locked off
        // too, the player's position is used.
        return FindGround(player + Vector3.Transform(gap, Quaternion.CreateFromAxisAngle(Vector3.UnitY, -angle / 2 - angle)), player)
            ?? player;
    }

    /// <summary>What is nearest to the rocks beside a gate may lie behind it.</summary>
    private static Vector3? FindGround(Vector3 place, Vector3 player)
    {
        // When no near point is found, the place itself is tested. The height asked for is kept
        // either way.
        var ground = (Navigation.Nearest(place, FARTHEST_GROUND) ?? place) with { Y = place.Y };
        return PlayerZoneHelper.IsLockBetween(ground, player) ? null : ground;
    }
}

/// <summary>The dinosaur that the player steers.</summary>
public sealed partial class PlayableCharacter : CharacterBase
{
    private const float RECOVERY_DELAY_TIME = 5;
    private const float CRITICAL_DAMAGE_SHARE = 0.05f;
    private const float LEVEL_UP_SOUND_DELAY = 0.45f;
    private const float LEFT_ALONE_SHARE = 0.5f;
    private const int BASE_RESIST_ID = 1;

    [Set]
    private Absorber? _absorber = null;

    [Set]
    private Consumer? _consumer = null;

    [Set]
    private ParticleController? _particleController = null;

    [Set]
    private TriggerReceiver_AttackRange? _triggerReceiver = null;

    [Set]
    private FormationTransformList? _formationTransformList = null;

    /// <summary>From nose to tail, and as large as he is shown: what lies in the field feels it.</summary>
    [Set]
    private Collider? _touch = null;

    private RaptorModel? _raptorModel;
    private Equipment? _equipment;
    private SkillController? _skillController;
    private AttackModule? _attackModule;
    private MovementModule? _movementModule;
    private CoroutineHandler? _ownerCoroutineHandler;
    private float _recoveryTime;

    /// <summary>After each step under the stick.</summary>
    public event Action? OnMoveChangedEvent;
    public event Action<CharacterBase>? OnTargetEnabledEvent;
    public event Action? OnTargetDisabledEvent;

    /// <summary>With the kind of the enemy who did it; unknown for anything else.</summary>
    public event Action<EEnemyType>? OnDieEvent;
    public event Action? OnCriticalAttackEvent;
    public event Action<HPData>? OnChangedHPEvent;

    /// <summary>One hit cost more than a twentieth of all health.</summary>
    public event Action? OnCriticalDamagedEvent;
    public event Action<ICharacter>? OnDamagedByCharacter;

    /// <summary>Where the way is closed, and the level that opens it.</summary>
    public event Action<Vector3, int>? OnTriggerObstacleEvent;

    /// <summary>He hunts by himself: nobody takes the second half of his health meanwhile, and bosses wait for his player.</summary>
    public bool IsLeftAlone { get; set; }

    public override ECharacterType CharacterType => ECharacterType.Player;
    public override bool IsMoving => _isMoving;
    public List<SceneObject>? Formations => _formationTransformList.Alive()?.GetPositions();
    public Absorber? Absorber => _absorber.Alive();
    public Animator? Animator => _raptorModel.Alive()?.Animator;
    public bool IsPurchasing => _consumer is { IsDestroyed: false, IsPurchasing: true };
    private static ChapterPlayerViewDef? ViewDef => StaticsChapterPlayerView.GetCurrentDef();

    public override float GetModelScaleFactor() => ViewDef?.ModelScaleFactor ?? 1;

    /// <summary>
    /// Rebuilds the provider on each call; ClearAll comes first so that the resistance of a friend
    /// tagged earlier does not pile up. A negative _taggedAllyID leaves the base alone, while a
    /// tagged friend without a definition or tag gives null, not the base.
    /// </summary>
    protected override IStatusEffectResistProvider? GetResistDef()
    {
        if (_statusEffectResistProvider is not { } provider || StaticsStatusEffectResist.Get(BASE_RESIST_ID) is not { } baseDef)
            return null;
        provider.ClearAll();
        provider.SetBaseDef(baseDef);
        if (_taggedAllyID < 0)
            return provider;
        if (
            StaticsAlly.GetDef(_taggedAllyID)?.StatusEffectResistDef is not { } allyDef
            || StaticsAllyTag.GetByAllyID(_taggedAllyID) is not { } tagDef
        )
            return null;
        provider.AddDef(allyDef, tagDef.StatusEffectResistValue);
        return provider;
    }

    // ---- life

    protected override bool OnTryInit()
    {
        if (_stat is null)
        {
            _stat = PlayerStatManager.GetStat();
            PlayerStatManager.RegistOnChanged(RefreshAbility);
        }
        EnemyCharacter.OnDieEvent += OnEnemyDie;
        if (_absorber.Exists())
        {
            // Passed as a function, so that the absorber reads the present _isMoving when it asks,
            // not the value at init.
            _absorber.Init(() => _isMoving);
            AbsorberContainer.RegistAbsorber(_absorber);
        }
        _consumer.Alive()?.Init();
        if (_touch.Exists())
            _identifierDict[_touch] = this;
        _ownerCoroutineHandler = new CoroutineHandler(StartRoutine, StopRoutine);
        _movementModule = new MovementModule(Object, _agent, _model.Alive()?.GetHandler());
        _attackModule = new AttackModule(_ownerCoroutineHandler, _model.Alive()?.GetHandler(), OnDealDamage);
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.Init();
            _triggerReceiver.OnReceiveTriggerStay += OnStayInRange;
            _triggerReceiver.OnReceiveTriggerExit += OnLeaveRange;
        }
        if (_particleController.Exists())
        {
            _particleController.Init();
            ChangeEffectScale(ViewDef?.EffectScaleFactor ?? 1);
        }
        ListenToLooks();
        InitAreaDamage();
        DressUp();
        RefreshAbility();
        RestoreHPAll();
        _currentZoneIdentifier = GetCurrentZoneIdentifier();
        return true;
    }

    /// <summary>Health shows once it is there: <see cref="CharacterBase.Init"/> makes the character live only afterwards.</summary>
    public void Start_InGame() => RefreshAbility();

    protected override void OnRelease()
    {
        EnemyCharacter.OnDieEvent -= OnEnemyDie;
        _triggerReceiver.Alive()?.Release();
        _consumer.Alive()?.Release();
        // A plain null test, without the Alive() used on the fields around it, so the entry leaves
        // the dictionary even if the collider no longer counts as alive.
        if (_touch is { } touch)
            _identifierDict.Remove(touch);
        _absorber.Alive()?.Release();
        AbsorberContainer.UnregistAbsorber();
        PlayerStatManager.UnregistOnChanged(RefreshAbility);
        StopListeningToLooks();
        // Subscribers go before buffs, modules and area damage are released, so that the rest of
        // the teardown cannot reach them through these events.
        ForgetListeners();
        (LastDealDamageTime, LastDealDamageTargetId) = (0, 0);
        ReturnBuffEffect();
        _skillController?.Release();
        _particleController.Alive()?.Release();
        _attackModule?.Release();
        _ownerCoroutineHandler?.Expire();
        _movementModule?.Release();
        (_skillController, _attackModule, _ownerCoroutineHandler, _movementModule) = (null, null, null, null);
        ReleaseAreaDamage();
        ReleaseCarriedEgg();
    }

    private void ForgetListeners()
    {
        OnMoveChangedEvent = null;
        OnTargetEnabledEvent = null;
        OnTargetDisabledEvent = null;
        OnDieEvent = null;
        OnCriticalAttackEvent = null;
        (OnChangedHPEvent, OnCriticalDamagedEvent, OnDamagedByCharacter, OnTriggerObstacleEvent) = (null, null, null, null);
    }

    protected override void OnUpdate()
    {
        // Read before the rest, because RegenHP below holds back on this flag in the same update.
        _isAttacking = _attackModule is { IsAttacking: true };
        EaseMovement();
        LookAtTarget();
        RegenHP();
        CheckNonAttack();
        WatchRival();
        _skillController?.OnUpdate();
        _areaDamageController?.Tick(Time.Delta);
        SwellCheeks();
    }

    /// <summary>Back on its feet.</summary>
    public void SetAlive()
    {
        RestoreHPWithFX(isPlayFX: false);
        RadiationManager.ClearActiveAreas();
        SetAnimation(AnimData.CreateTrigger(EAnimType.Alive));
        _equipment.Alive()?.EnableAttack();
    }

    public void LevelUp()
    {
        AudioHelper.PlaySFX(SoundData.Level_Up, delay: LEVEL_UP_SOUND_DELAY);
        _particleController.Alive()?.Play(EParticleType.LevelUp);
        RefreshAbility();
        RestoreHPAll();
        // RefreshAbility has already told listeners the new maximum with the health from before
        // the refill, so they are told again now that it is done.
        RefreshHP();
    }

    protected override void OnDie(ICharacter? target)
    {
        if (_raptorModel.Exists())
        {
            SetAnimation(AnimData.CreateTrigger(EAnimType.Die));
            _raptorModel.AnimAttackStop();
        }
        _equipment.Alive()?.DisableAttack();
        StopFighting();
        _particleController.Alive()?.Stop(EParticleType.Move);
        // Listeners hear that the target is gone while _target is still set; it is cleared before
        // OnDieEvent, so those who react to the death no longer find one.
        Guard.TellAll(OnTargetDisabledEvent);
        _target = null;
        Guard.TellAll(OnDieEvent, target is EnemyCharacter enemy ? enemy.EnemyType : EEnemyType.Unknown);
    }

    // ---- health

    static PlayableCharacter() => Restart.Register(static () => DEV_Invincible = false);

    /// <summary>Nothing hurts the player, whatever it is.</summary>
    public static bool DEV_Invincible
    {
        // Outside development builds this reads false even after being set to true.
        get => BuildSetting.IS_DEV && field;
        set;
    }

    protected override bool OnTakeDamage(int damage, ICharacter? target)
    {
        // While he is left alone, a hit that would take him below half is turned away whole, not
        // cut down to fit. With 120 of 200 health a hit of 20 passes, as it leaves exactly 100,
        // but one of 21 does not.
        if (DEV_Invincible || IsLeftAlone && _hp - damage < MaxHP * LEFT_ALONE_SHARE)
            return false;
        _raptorModel.Alive()?.ChangeDamagedSkin();
        if (_stat is null)
            return false;
        // Measured against full health, not what is left, and the limit itself does not count:
        // with a maximum of 1000, a hit of 50 stays silent and 51 raises the event.
        if (GetFinalStat(EStatType.MaxHP) * CRITICAL_DAMAGE_SHARE < damage)
            Guard.TellAll(OnCriticalDamagedEvent);
        // Damage without a living source still counts, but there is no rival to meet and nobody to
        // name in the event.
        if (!target.Exists())
            return true;
        MeetRival(target);
        Guard.TellAll(OnDamagedByCharacter, target);
        return true;
    }

    protected override void Cal_HP(AttackData data, ICharacter? target)
    {
        base.Cal_HP(data, target);
        RefreshHP();
    }

    /// <summary>
    /// Health comes back in steps, one each time _recoveryTime reaches RECOVERY_DELAY_TIME.
    /// HP_Regen is a share of the maximum: 0.02 with a maximum of 200 gives 4 a step. Attacking or
    /// full health only halts the count here; it goes on from where it stood.
    /// </summary>
    protected override void RegenHP()
    {
        if (IsDead || _stat is null || _isAttacking)
            return;
        var max = GetFinalStat(EStatType.MaxHP);
        // Equality on purpose: health above the maximum has to get through to the next step, where
        // 250 of 200 is cut to 200.
        if (_hp == max)
            return;
        _recoveryTime += Time.Delta;
        if (_recoveryTime < RECOVERY_DELAY_TIME)
            return;
        _recoveryTime = 0;
        _hp = MathF.Min(_hp + GetFinalStat(EStatType.HP_Regen) * max, max); // a blessing that ended may have left too much
        RefreshHP();
    }

    /// <summary>All of it.</summary>
    public void RestoreHPWithFX(bool isPlayFX)
    {
        RestoreHPAll();
        ShowHealing(isPlayFX);
    }

    public void RestoreHPWithFX(int hp, bool isPlayFX)
    {
        // A negative amount lowers health, though not below zero. Without stats nothing is added,
        // yet the effect can still play.
        if (_stat is not null)
            _hp = Math.Clamp(_hp + hp, 0, GetFinalStat(EStatType.MaxHP));
        ShowHealing(isPlayFX);
    }

    private void ShowHealing(bool isPlayFX)
    {
        RefreshHP();
        if (isPlayFX)
            _particleController.Alive()?.Play(EParticleType.Heal);
    }

    private void RefreshHP()
    {
        // Both figures are rounded down, so 0.6 health is shown as 0 although _hp is still above
        // zero.
        if (_stat is not null)
            Guard.TellAll(OnChangedHPEvent, new HPData((int)MathF.Floor(_hp), (int)MathF.Floor(GetFinalStat(EStatType.MaxHP))));
    }

    protected override void OnRecoveryDone() => RefreshHP();

    protected override void OnRefreshBuff() => RefreshHP();

    /// <summary>Something that stats are made of has changed.</summary>
    public void RefreshAbility()
    {
        // Called outside the check because RefreshHP makes its own; only the animation speed below
        // needs the stats here.
        OnRefreshBuff();
        if (_stat is not null)
            SetAnimation(AnimData.CreateFloat(EAnimType.AttackSpeed, GetFinalStat(EStatType.Attack_Speed)));
    }

    private void SetAnimation(AnimData data) => _raptorModel.Alive()?.SetAnimationParams(data);
}

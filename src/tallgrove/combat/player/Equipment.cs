/*
 * Finds enemies around the player and shoots corks at them, apart from the player's own bite. The
 * trigger receiver reports colliders to Equipment, which keeps the nearest fit enemy and hands it
 * to its guns. Each Equipment_Gun turns to that target and starts the shoot clip on its
 * Equipment_Gun_Model once it is nearly aligned. The clip then calls back through the model:
 * OnShoot sends a pooled bullet, and OnShootDone lets the gun start again. Init has to run first,
 * as it joins these callbacks and stores each gun's resting turn.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>The guns on a tier's model. They look for prey of their own, beside the bite.</summary>
public sealed class Equipment : BehaviourBase
{
    private const float GUN_FIRE_RANGE = 9;
    private const int MOST_RANGE_STEPS = 3;

    [Set]
    private List<Equipment_Gun> _guns = [];

    [Set]
    private TriggerReceiver_AttackRange? _triggerReceiver = null;
    private SceneObject? _target;
    private CharacterBase? _targetCharacter;
    private bool _hasTarget;

    /// <summary>
    /// Widens both the trigger and the reach with the level, up to three steps: level 2 gives 2,
    /// level 7 gives 3.
    /// </summary>
    private static float RangeSteps => Math.Min(UserManager.Level, MOST_RANGE_STEPS);

    /// <summary>
    /// Adds its handlers with +=, so it is meant to be called once for each copy of a body.
    /// </summary>
    public void Init(CharacterBase owner)
    {
        foreach (var gun in _guns)
            gun.Init(owner);
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.Init();
        _triggerReceiver.SetScale(RangeSteps);
        _triggerReceiver.OnReceiveTriggerEnter += CheckTarget;
        // Stay is heard as well as Enter, so an enemy already inside can be taken when the current
        // one is dropped or is farther off.
        _triggerReceiver.OnReceiveTriggerStay += CheckTarget;
    }

    public void EnableAttack() => _triggerReceiver.Alive()?.SetEnable(true);

    public void DisableAttack()
    {
        _triggerReceiver.Alive()?.SetEnable(false);
        SetTarget(null, null);
    }

    /// <summary>Somebody has fallen. None: nobody knows who it was.</summary>
    public void CheckDisableTarget(SceneObject? target)
    {
        if (!target.Exists() || target == _target)
            SetTarget(null, null);
    }

    private void CheckTarget(Collider col)
    {
        if (
            CharacterBase.CanDamage
            && CharacterBase.Identify(col) is EnemyCharacter { IsDead: false } enemy
            && StageHelper.IsAtLeastZoneId(enemy.ZoneID)
        )
            SetTarget(enemy.Object, enemy);
    }

    private void SetTarget(SceneObject? target, CharacterBase? character)
    {
        // Nothing happens for the same target, or for a newcomer that is not nearer: with one held
        // at squared distance 16, another at 25 is ignored and one at 9 takes over. A missing
        // target passes when one is held, which is how it is let go.
        if (target == _target || target.Exists() && _target.Exists() && SqrDistanceTo(target) >= SqrDistanceTo(_target))
            return;
        (_target, _targetCharacter, _hasTarget) = (target, character, target.Exists());
        _triggerReceiver.Alive()?.EnableOutline(target.Exists());
        foreach (var gun in _guns)
            gun.SetTarget(character);
    }

    protected override void OnUpdate()
    {
        // The flag stays true when the target's object is destroyed later, so the check below
        // still runs for it.
        if (!_hasTarget)
            return;
        // At level 2 the reach is 18, and squared distances are compared with 324, which spares a
        // root.
        var reach = GUN_FIRE_RANGE * RangeSteps;
        if (
            !CharacterBase.CanDamage
            || !_target.Exists()
            || _targetCharacter is not { IsDestroyed: false, IsDead: false }
            || SqrDistanceTo(_target) >= reach * reach
        )
            SetTarget(null, null);
    }

    private float SqrDistanceTo(SceneObject other) => Vector3.DistanceSquared(Object.Position, other.Position);
}

/// <summary>Turns to its target, and fires as soon as it looks there.</summary>
public sealed class Equipment_Gun : BehaviourBase
{
    /// <summary>
    /// The values are indexes into s_sounds, so both must keep the same order and length.
    /// </summary>
    public enum ETierType
    {
        Tier3 = 0,
        Tier4 = 1,
        Tier5 = 2,
    }

    private const float ROTATE_SPEED = 20;
    private const float FIRE_MIN_ROTATION_VALUE = 5;

    /// <summary>Other people's shots are slow, as the player should dodge them.</summary>
    private const float CORK_SPEED = 30;

    private static readonly (string Sound, float Volume)[] s_sounds =
    [
        (SoundData.ShotBullet_Tier3, 0.3f),
        (SoundData.ShotBullet_Tier4_0, 0.21f),
        (SoundData.ShotBullet_Tier5_0, 0.21f),
    ];

    [Set]
    private LayerMask _bulletLayerMask = LayerMask.Of("Enemy");

    [Set]
    private Equipment_Gun_Model? _model = null;

    [Set]
    private SceneObject? _fireTf = null;

    [Set]
    private Particles? _fireFX = null;

    [Set]
    private ETierType _tierType = ETierType.Tier3;
    private Quaternion _originRot = Quaternion.Identity;
    private CharacterBase? _target;
    private CharacterBase? _owner;
    private bool _isFire;

    public void Init(CharacterBase owner)
    {
        (_owner, _originRot) = (owner, Object.LocalRotation);
        _model.Alive()?.Init(OnShoot, OnShootDone);
    }

    /// <summary>
    /// A change from one enemy to another leaves a running clip alone, and its cork goes to the new
    /// one. Without a target the gun turns back to rest and the clip is stopped.
    /// </summary>
    public void SetTarget(CharacterBase? target)
    {
        _target = target;
        if (target.Exists())
            return;
        Object.LocalRotation = _originRot;
        PlayAnimShoot(false);
    }

    public void PlayAnimShoot(bool isPlay)
    {
        _isFire = isPlay;
        _model.Alive()?.Animate(AnimData.CreateBool(EAnimType.Shoot, isPlay));
        // The speed is read at each start, so a changed stat counts from the next shot.
        if (isPlay)
            _model.Alive()?.Animate(AnimData.CreateFloat(EAnimType.FireSpeed, Stat(EStatType.Gun_Speed)));
    }

    protected override void OnUpdate()
    {
        if (!_target.Exists() || Angles.Towards(_target.Center - Object.Position) is not { } wanted)
            return;
        // The share of the turn is capped at 1 so that a slow frame can't overshoot: 0.02 s turns
        // 0.4 of the rest, 0.05 s or more all of it.
        Object.Rotation = Quaternion.Slerp(Object.Rotation, wanted, MathF.Min(Time.Delta * ROTATE_SPEED, 1));
        // The angle between two rotations is twice the arc cosine of their dot. Abs is needed
        // because a quaternion and its negative are the same turn, and Clamp because rounding
        // above 1 would give NaN.
        var rest = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(Object.Rotation, wanted)), 0, 1)));
        if (!_isFire && rest <= FIRE_MIN_ROTATION_VALUE)
            PlayAnimShoot(true);
    }

    private void OnShoot()
    {
        // The target may have gone since the clip began. The pool is asked last, so no bullet is
        // taken out for a shot that can't happen.
        if (
            !_target.Exists()
            || !IngameObjectPool.IsReady
            || !IngameObjectPool.Get<Projectile>(EIngameObjectType.Pool_Bullet).Exists(out var bullet)
        )
            return;
        _fireFX.Alive()?.Play();
        bullet.Object.Position = (_fireTf.Alive() ?? Object).Position;
        // The cast cuts off the fraction: 12.9 does 12 damage.
        bullet.SetShootInfo(_target.Center, (int)Stat(EStatType.Gun_Damage), _bulletLayerMask, _owner, CORK_SPEED, suppressHitFlash: true);
        var (sound, volume) = s_sounds[(int)_tierType];
        AudioHelper.PlaySFX(sound, volume);
    }

    /// <summary>The next look at the target fires again.</summary>
    private void OnShootDone() => PlayAnimShoot(false);

    private static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);
}

/// <summary>The gun that one sees. Its clip says when the cork leaves.</summary>
public sealed class Equipment_Gun_Model : BehaviourBase
{
    [Set]
    private Animator? _anim = null;

    [Set]
    private Particles? _shootFX = null;
    private Action? _onShootEvent;
    private Action? _onShootDoneEvent;

    public void Init(Action? onShoot, Action? onShootDone) => (_onShootEvent, _onShootDoneEvent) = (onShoot, onShootDone);

    public void Animate(AnimData data)
    {
        if (!_anim.Exists())
            Log.Error("[CharacterModel] - [Animate] _anim에 Animator이/가 할당되어 있지 않습니다.");
        else if (data.AnimType == EAnimType.Unknown)
            Log.Error("[CharacterModel] - [Animate] 옳지 않은 EAnimType이/가 할당되어있습니다.");
        else if (!data.TryApply(_anim))
            Log.Error("[CharacterModel] - [Animate] 옳지 않은 EAnimParamType이/가 할당되어있습니다.");
    }

    // ---- called by the clip

    public void OnTriggerShoot()
    {
        _shootFX.Alive()?.Play();
        Guard.TellAll(_onShootEvent);
    }

    public void OnTriggerShootDone() => Guard.TellAll(_onShootDoneEvent);
}

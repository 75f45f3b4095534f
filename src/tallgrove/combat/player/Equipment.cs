using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>The guns on a tier's model. They look for prey of their own, beside the bite.</summary>
public sealed class Equipment : BehaviourBase
{
    private const float GUN_FIRE_RANGE = 9;
    private const int MOST_RANGE_STEPS = 3;

    [Set] private List<Equipment_Gun> _guns = [];
    [Set] private TriggerReceiver_AttackRange? _triggerReceiver = null;
    private SceneObject? _target;
    private CharacterBase? _targetCharacter;
    private bool _hasTarget;

    private static float RangeSteps => Math.Min(UserManager.Level, MOST_RANGE_STEPS);

    public void Init(CharacterBase owner)
    {
        foreach (var gun in _guns)
            gun.Init(owner);
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.Init();
        _triggerReceiver.SetScale(RangeSteps);
        _triggerReceiver.OnReceiveTriggerEnter += CheckTarget;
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
        if (CharacterBase.CanDamage && CharacterBase.Identify(col) is EnemyCharacter { IsDead: false } enemy && StageHelper.IsAtLeastZoneId(enemy.ZoneID))
            SetTarget(enemy.Object, enemy);
    }

    private void SetTarget(SceneObject? target, CharacterBase? character)
    {
        if (target == _target || target.Exists() && _target.Exists() && SqrDistanceTo(target) >= SqrDistanceTo(_target))
            return;
        (_target, _targetCharacter, _hasTarget) = (target, character, target.Exists());
        _triggerReceiver.Alive()?.EnableOutline(target.Exists());
        foreach (var gun in _guns)
            gun.SetTarget(target);
    }

    protected override void OnUpdate()
    {
        if (!_hasTarget)
            return;
        var reach = GUN_FIRE_RANGE * RangeSteps;
        if (!CharacterBase.CanDamage || !_target.Exists() || _targetCharacter is not { IsDestroyed: false, IsDead: false } || SqrDistanceTo(_target) >= reach * reach)
            SetTarget(null, null);
    }

    private float SqrDistanceTo(SceneObject other) => Vector3.DistanceSquared(Object.Position, other.Position);
}

/// <summary>Turns to its target, and fires as soon as it looks there.</summary>
public sealed class Equipment_Gun : BehaviourBase
{
    public enum ETierType { Tier3 = 0, Tier4 = 1, Tier5 = 2 }

    private const float ROTATE_SPEED = 20, FIRE_MIN_ROTATION_VALUE = 5;

    private static readonly (string Sound, float Volume)[] s_sounds =
        [(SoundData.ShotBullet_Tier3, 0.3f), (SoundData.ShotBullet_Tier4_0, 0.21f), (SoundData.ShotBullet_Tier5_0, 0.21f)];

    [Set] private LayerMask _bulletLayerMask = LayerMask.Of("Enemy");
    [Set] private Animator? _anim = null;
    [Set] private SceneObject? _fireTf = null;
    [Set] private Particles? _fireFX = null;
    [Set] private ETierType _tierType = ETierType.Tier3;
    private Quaternion _originRot = Quaternion.Identity;
    private SceneObject? _target;
    private CharacterBase? _owner;
    private float _untilShot;
    private bool _isFire;

    public void Init(CharacterBase owner) => (_owner, _originRot) = (owner, Object.LocalRotation);

    public void SetTarget(SceneObject? target)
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
        _anim.Alive()?.SetBool(nameof(EAnimType.Shoot), isPlay);
        _anim.Alive()?.SetFloat(nameof(EAnimType.FireSpeed), Stat(EStatType.Gun_Speed));
    }

    protected override void OnUpdate()
    {
        if (!_target.Exists() || Angles.Towards(_target.Position - Object.Position) is not { } wanted)
            return;
        Object.Rotation = Quaternion.Slerp(Object.Rotation, wanted, MathF.Min(Time.Delta * ROTATE_SPEED, 1));
        var rest = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(Object.Rotation, wanted)), 0, 1)));
        if (!_isFire && rest <= FIRE_MIN_ROTATION_VALUE)
            PlayAnimShoot(true);
        _untilShot -= Time.Delta;
        if (!_isFire || _untilShot > 0)
            return;
        _untilShot = 1 / MathF.Max(Stat(EStatType.Gun_Speed), 0.1f);
        Shoot(_target.Position);
    }

    private void Shoot(Vector3 targetPos)
    {
        if (!IngameObjectPool.IsReady || !IngameObjectPool.Get<Projectile>(EIngameObjectType.Pool_Bullet).Exists(out var bullet))
            return;
        _fireFX.Alive()?.Play();
        bullet.Object.Position = (_fireTf.Alive() ?? Object).Position;
        bullet.SetShootInfo(targetPos, (int)Stat(EStatType.Gun_Damage), _bulletLayerMask, _owner, -1, suppressHitFlash: true);
        var (sound, volume) = s_sounds[(int)_tierType];
        AudioHelper.PlaySFX(sound, volume);
    }

    private static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);
}

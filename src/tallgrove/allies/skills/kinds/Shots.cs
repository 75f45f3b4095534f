/*
 * Sends things flying from an ally's body. SkillShot looks for a target and a muzzle in
 * OnEnterSkill, calls Fire, which subclasses override to aim differently, and switches the skill
 * off; Shoot takes the projectile from the pool and hands it the damage. Skill_SparkBall works
 * without a projectile: a sequence moves its held effect frame by frame and strikes with a box on
 * the way, until End clears up.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Throws something at whom its owner fights, and is over at once.</summary>
/// <param name="effectType">Only says from where on the body it flies.</param>
public abstract class SkillShot(EEffectType effectType, EIngameObjectType projectileType) : SkillInst
{
    private const float ITS_OWN_SPEED = -1;

    public override EEffectType EffectType => effectType;
    /// <summary>
    /// Until the pool is ready its contents prove nothing, so the looks count as present; after
    /// that the projectile must be in it.
    /// </summary>
    protected override bool HasLooks => !IngameObjectPool.IsReady || IngameObjectPool.Contains(projectileType);
    protected virtual float Scale => AllyScale;

    protected override void OnEnterSkill()
    {
        if (_owner.Alive()?.Target is { } target && AnchorOf(EffectType) is { } muzzle)
            Fire(muzzle.Position, target);
        // Also reached without a target or muzzle, so a shot that cannot be fired does not stay
        // active.
        SetActiveSkill(false);
    }

    protected virtual void Fire(Vector3 from, ICharacter target) => Shoot(from, target.Center);

    protected void Shoot(Vector3 from, Vector3 at)
    {
        if (!IngameObjectPool.Get<Projectile>(projectileType).Exists(out var projectile))
            return;
        projectile.Object.SetParent(null);
        projectile.Object.Position = from;
        projectile.SetScale(Scale);
        // Damage is rounded up to a whole number, so 12.1 is handed over as 13.
        projectile.SetShootInfo(at, (int)MathF.Ceiling(SkillDamage), LAYER_ENEMY, _owner, ITS_OWN_SPEED, suppressHitFlash: false);
    }
}

public sealed class Skill_IceBlast() : SkillShot(EEffectType.Skill_IceBlast, EIngameObjectType.Pool_IceBlast);

public sealed class Skill_RockBlast() : SkillShot(EEffectType.Skill_RockBlast, EIngameObjectType.Pool_RockBlast);

public sealed class Skill_ToxicSpit() : SkillShot(EEffectType.Skill_ToxicSpit, EIngameObjectType.Pool_ToxicSpit);

public sealed class Skill_JumpSlash() : SkillShot(EEffectType.Skill_JumpSlash, EIngameObjectType.Pool_JumpSlash)
{
    protected override float Scale => 1;

    protected override void Fire(Vector3 from, ICharacter target)
    {
        // Aims at the target's position, where the base would take its Center.
        Shoot(from, target.Transform.Position);
        AudioHelper.PlaySFX(SoundData.Skill_Swing, 0.7f);
        AudioHelper.PlaySFX(SoundData.Skill_Radioactivity, 0.7f);
    }
}

/// <summary>Three at once, wherever the target stands.</summary>
public sealed class Skill_GroundCrash() : SkillShot(EEffectType.Skill_GroundCrash, EIngameObjectType.Pool_GroundCrash)
{
    private const float ROTATE_ANGLE = 15;

    protected override void Fire(Vector3 from, ICharacter target)
    {
        // Turns the owner's forward by -15, 0 and 15 degrees about the vertical axis and aims one
        // unit along each, so the target does not steer them. OnEnterSkill has just found _owner
        // alive, hence no check here.
        for (var side = -1; side <= 1; side++)
        {
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(ROTATE_ANGLE * side));
            Shoot(from, from + Vector3.Transform(_owner!.Transform.Forward, turn));
        }
        AudioHelper.PlaySFX(SoundData.Skill_GroundCrash);
    }
}

/// <summary>A ball of lightning grows on its owner's head and floats away, through everybody.</summary>
public sealed class Skill_SparkBall : SkillInst
{
    private const float CHARGE_DURATION = 0.5f;
    private const float BALL_SPEED = 10;
    private const float BALL_LIVE_TIME = 3.7f;
    private const float DAMAGE_INTERVAL = 0.2f;
    private const float SFX_LOOP_VOLUME = 0.25f;

    private static readonly Vector3 DAMAGE_BOX_HALF = new(3, 7, 3);

    private SkillSequence? _flight;
    private HeldEffect _ball;
    private AudioPlayInfo _loopSFX;
    private Vector3 _direction;
    private float _elapsed;
    private float _untilDamage;

    public override EEffectType EffectType => EEffectType.Skill_SparkBall;

    /// <summary>
    /// Step 0 leaves the ball on its owner for the charge, step 1 lets it go, and the later steps
    /// run once a frame.
    /// </summary>
    protected override void OnInit() =>
        _flight = AddSequence(step =>
            step switch
            {
                0 => CHARGE_DURATION,
                1 => Launch(),
                _ => Fly(),
            }
        );

    protected override void OnRelease() => End();

    public override void PlaySkillEffect()
    {
        End();
        _ball = PlayAttached(EffectType);
        AudioHelper.PlaySFX(SoundData.Skill_Electric2, 0.5f);
        AudioHelper.PlaySFX(SoundData.OpenLeaf, 0.5f);
        AudioHelper.PlaySFX(SoundData.Skill_GroundCrash, 0.7f, 0.8909f, delay: 0.15f);
        AudioHelper.PlaySFX(SoundData.Skill_Swing, 0.7f, delay: 0.25f);
        _flight?.Start();
    }

    private float Launch()
    {
        if (!_owner.Exists(out var owner) || !_ball.Exists(out var ball))
            return SkillSequence.OVER;
        (_direction, _elapsed, _untilDamage) = (owner.Transform.Forward, 0, DAMAGE_INTERVAL);
        // Until here the ball hangs on its owner. Without a parent it follows only _direction,
        // wherever the owner turns afterwards.
        ball.Object.SetParent(null);
        (ball.Object.LocalScale, ball.Object.Rotation) = (Vector3.One, owner.Transform.Rotation);
        _loopSFX = AudioHelper.PlaySFX(SoundData.electric_current_006, SFX_LOOP_VOLUME, loop: true);
        return SkillSequence.NEXT_FRAME;
    }

    private float Fly()
    {
        if (_elapsed >= BALL_LIVE_TIME || !_ball.Exists(out var ball))
        {
            End();
            return SkillSequence.OVER;
        }
        _elapsed += Time.Delta;
        ball.Object.Position += _direction * (BALL_SPEED * Time.Delta);
        // Fades evenly with age: at 1.85 seconds, half the life, the volume is 0.125.
        _loopSFX.Volume = SFX_LOOP_VOLUME * (1 - MathF.Min(_elapsed / BALL_LIVE_TIME, 1));
        _untilDamage -= Time.Delta;
        if (_untilDamage <= 0)
        {
            // Adding the interval, not setting it, keeps the time that was overshot: from -0.03
            // the next wait is 0.17. However long a frame is, it strikes once at most.
            _untilDamage += DAMAGE_INTERVAL;
            HitBoxAt(ball.Object.Position, DAMAGE_BOX_HALF, SkillDamage);
        }
        return SkillSequence.NEXT_FRAME;
    }

    /// <summary>
    /// Stops the flight before the ball is given back, so that no later step moves it. It also runs
    /// before the first ball, when there is nothing to stop yet.
    /// </summary>
    private void End()
    {
        _flight?.Stop();
        _loopSFX.Stop();
        Forget(ref _ball);
    }
}

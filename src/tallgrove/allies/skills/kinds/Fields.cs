/*
 * Runs skills that hurt an area over a time or after a delay. OnInit builds a SkillSequence;
 * OnEnterSkill or PlaySkillEffect then stores a place or the victims in fields and starts it. In
 * most of them the sequence calls back with a step counted from zero, and the callback answers
 * with the seconds until the next step, or SkillSequence.OVER. The callbacks read those fields
 * later, so they must be set before the step that needs them.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Needles fall on whoever stands near the target when it begins, also if they run.</summary>
public sealed class Skill_NeedleRain : SkillInst
{
    private const float DAMAGE_RADIUS = 3;
    private const float SKILL_INTERVAL = 0.3f;
    private const float SFX_DELAY = 0.12f;
    private const float SFX_VOLUME = 0.53f;
    /// <summary>
    /// ID modulo this chooses the number of blows: an ID ending in 02 gives 3, one ending in 03
    /// gives 4.
    /// </summary>
    private const int STAGES = 100;

    /// <summary>
    /// One entry for each sound, so the length sets how many are played. They run apart from the
    /// blows: five sounds span 0.48 seconds, three blows 0.6.
    /// </summary>
    private static readonly int[] s_halfTones = [-2, -3, 1, -1, 1];

    private SkillSequence? _rain;
    private SkillSequence? _sounds;
    private List<CharacterBase> _victims = [];
    private float _damage;

    /// <summary>How often each is struck.</summary>
    private int TargetAmount => ID % STAGES < 3 ? 3 : 4;

    public override EEffectType EffectType => EEffectType.Skill_NeedleRain;

    protected override void OnInit()
    {
        _rain = AddSequence(tick =>
        {
            HitAll(_victims, _damage);
            return tick + 1 < TargetAmount ? SKILL_INTERVAL : SkillSequence.OVER;
        });
        _sounds = AddSequence(static tick =>
        {
            AudioHelper.PlaySFX(SoundData.Skill_Spike_Hit, SFX_VOLUME, SkillSounds.HalfTones(s_halfTones[tick]));
            return tick + 1 < s_halfTones.Length ? SFX_DELAY : SkillSequence.OVER;
        });
    }

    protected override void OnEnterSkill()
    {
        // A rain that still falls is left alone, because its ticks read _victims and _damage, and
        // new values would turn the remaining blows on others.
        if (_rain is not { IsRunning: false } rain || _owner.Alive()?.Target is not { } target)
            return;
        PlayAt(EffectType, target.Transform.Position, Quaternion.Identity);
        _sounds?.Start();
        (_damage, _victims) = (SkillDamage, FindEnemies(target.Transform.Position, DAMAGE_RADIUS));
        rain.Start();
    }
}

/// <summary>Light falls on a place ahead, and hurts all who stand in it.</summary>
public sealed class Skill_LightsVerdict : SkillInst
{
    private const float DAMAGE_RADIUS = 15;
    private const float DAMAGE_INTERVAL = 0.2f;
    private const float RAIN_SHOOT_ANGLE = 40;

    private SkillSequence? _light;
    private HeldEffect _rainEffect;
    private HeldEffect _flooringEffect;
    private Vector3 _place;
    private int _ticks;

    public override EEffectType EffectType => EEffectType.Skill_LightsVerdict;

    protected override void OnInit()
    {
        _ticks = TicksEach(DAMAGE_INTERVAL);
        _light = AddSequence(Shine);
    }

    protected override void OnEnterSkill()
    {
        AudioHelper.PlaySFX(SoundData.monster_growl_009, 0.8f);
        AudioHelper.PlaySFX(SoundData.creature_wings_flap, 0.8f, delay: 0.3f);
    }

    public override void PlaySkillEffect()
    {
        if (FindGroundAhead(EffectType, RAIN_SHOOT_ANGLE, out var direction) is not { } place)
            return;
        // Must come before the handles are overwritten below, or the old effects could no longer
        // be given back through them. Without ground ahead this is not reached, and an earlier
        // light shines on.
        End();
        _place = place;
        _rainEffect = PlayAt(EffectType, place, Angles.Towards(direction) ?? Quaternion.Identity);
        _flooringEffect = PlayAt(EEffectType.Skill_LightsVerdict_Flooring, place, Quaternion.Identity);
        AudioHelper.PlaySFX(SoundData.Helios_Skill_001, 0.4f);
        _light?.Start();
    }

    /// <summary>
    /// Hurts at ticks 0 to _ticks - 1 and clears up one interval after the last blow. With _ticks
    /// at 5, blows fall from 0 to 0.8 seconds and the light goes at 1.0. An owner that is gone ends
    /// it at the next tick.
    /// </summary>
    private float Shine(int tick)
    {
        if (tick < _ticks && _owner.Exists())
        {
            HitSphere(_place, DAMAGE_RADIUS, SkillDamage);
            return DAMAGE_INTERVAL;
        }
        End();
        return SkillSequence.OVER;
    }

    protected override void OnRelease() => End();

    private void End()
    {
        _light?.Stop();
        Forget(ref _rainEffect);
        Forget(ref _flooringEffect);
    }
}

/// <summary>Grows a flower ahead. It hurts when it comes, and each second while it is open.</summary>
public sealed class Skill_DeadlyBloom : SkillInst
{
    private const float SKILL_RANGE = 10;
    private const float DAMAGE_RADIUS = 12;
    private const float BLOOM_DURATION = 2;
    private const float SUSTAIN_INTERVAL = 1;
    private const float FINISH_DURATION = 1;

    private SkillSequence? _life;
    private HeldEffect _flower;
    private Vector3 _place;
    private int _ticks;

    public override EEffectType EffectType => EEffectType.Skill_DeadlyBloom;

    protected override void OnInit()
    {
        _ticks = TicksEach(SUSTAIN_INTERVAL);
        _life = AddSequence(Live);
    }

    /// <summary>A flower that nobody tends closes by itself.</summary>
    public override void PlaySkillEffect()
    {
        if (_owner.Alive()?.Transform is not { } tf)
            return;
        _place = tf.Position + tf.Forward * SKILL_RANGE;
        _flower = PlayAt(EffectType, _place, Quaternion.Identity);
        AudioHelper.PlaySFX(SoundData.Skill_DeadlyBloom);
        HitSphere(_place, DAMAGE_RADIUS, SkillDamage);
        _life?.Start();
    }

    /// <summary>
    /// Step 0 only waits, since PlaySkillEffect has already dealt the first blow. With _ticks at 3,
    /// steps 1 to 3 hurt at 2, 3 and 4 seconds, step 4 starts the closing at 5, and step 5 gives
    /// the flower back at 6. The blows do not depend on the flower still being there.
    /// </summary>
    private float Live(int step)
    {
        if (step == 0)
            return BLOOM_DURATION;
        if (step <= _ticks)
        {
            HitSphere(_place, DAMAGE_RADIUS, DamageOf(ESkillEffectType.Additional_Damage));
            if (_flower.Exists(out var open))
                ((EffectObject_DeadlyBloom)open).PlaySustainParticle();
            return SUSTAIN_INTERVAL;
        }
        if (step == _ticks + 1)
        {
            if (_flower.Exists(out var last))
                ((EffectObject_DeadlyBloom)last).TriggerAniFinish();
            return FINISH_DURATION;
        }
        if (_flower.Exists(out var closed))
            EffectPool.Return(EffectType, closed);
        return SkillSequence.OVER;
    }
}

/// <summary>Spits two balls of burning honey. Where the second one lands it stays hot for a while.</summary>
public sealed class Skill_AzakBreath : SkillInst
{
    private const float DAMAGE_RADIUS = 22;
    private const float PROJECTILE_TIME = 0.2f;
    private const float BREATH_SHOOT_ANGLE = 55;
    private const float BREATH_DELAY = 1.25f;
    private const float AMBER_DELAY = 0.5f;
    private const float SUSTAIN_INTERVAL = 1;
    private const float VOLUME = 0.4f;

    /// <summary>
    /// The values are the step numbers of the sequence, so their order is the order of events.
    /// Amber must stay last, because steps from 4 on go to Glow with Amber subtracted: step 6 is
    /// its tick 2.
    /// </summary>
    private enum Step
    {
        ShootFirst,
        LandFirst,
        ShootSecond,
        LandSecond,
        Amber,
    }

    private SkillSequence? _breath;
    private HeldEffect _amberEffect;
    private Vector3 _place;
    private int _ticks;

    public override EEffectType EffectType => EEffectType.Skill_AzakBreath;

    protected override void OnInit()
    {
        _ticks = TicksEach(SUSTAIN_INTERVAL);
        _breath = AddSequence(Breathe);
    }

    protected override void OnEnterSkill() => AudioHelper.PlaySFX(SoundData.vivedodo_roar_019, VOLUME);

    protected override void OnRelease() => Forget(ref _amberEffect);

    public override void PlaySkillEffect()
    {
        // Glow overwrites this handle, so an amber left from an earlier breath has to go first.
        Forget(ref _amberEffect);
        AudioHelper.PlaySFX(SoundData.creature_wings_flap, VOLUME, delay: 0.5f);
        AudioHelper.PlaySFX(SoundData.monster_growl_009, VOLUME, delay: 0.8f);
        _breath?.Start();
    }

    /// <summary>
    /// Counted from the first shot, it lands at 0.2 seconds, the second flies at 1.25 and lands at
    /// 1.45, and the amber hurts from 1.95 on. A Shoot that fails ends the run, and the amber never
    /// comes.
    /// </summary>
    private float Breathe(int step)
    {
        switch ((Step)step)
        {
            case Step.ShootFirst or Step.ShootSecond:
                return Shoot() ? PROJECTILE_TIME : SkillSequence.OVER;
            case Step.LandFirst:
                Land();
                // The flight has already used 0.2 of the delay, so only 1.05 seconds are left to
                // wait.
                return BREATH_DELAY - PROJECTILE_TIME;
            case Step.LandSecond:
                Land();
                return AMBER_DELAY;
            default:
                return Glow(step - (int)Step.Amber);
        }
    }

    /// <summary>
    /// Tells whether the breath may go on, not whether a ball flew. With none in the pool it is
    /// still true, as _place is set and Land hurts there without a ball.
    /// </summary>
    private bool Shoot()
    {
        if (
            FindGroundAhead(EffectType, BREATH_SHOOT_ANGLE, out _) is not { } place
            || AnchorOf(EffectType).Alive()?.Position is not { } mouth
        )
            return false;
        _place = place;
        if (!IngameObjectPool.Get<Projectile>(EIngameObjectType.Pool_AzakFire).Exists(out var ball))
            return true;
        ball.Object.SetParent(null);
        ball.Object.Position = mouth;
        // The ball carries no damage, since Land strikes the area. Its speed makes any distance
        // take 0.2 seconds: 10 units give 50 a second.
        ball.SetShootInfo(place, 0, LAYER_ENEMY, _owner, Vector3.Distance(mouth, place) / PROJECTILE_TIME, suppressHitFlash: false);
        AudioHelper.PlaySFX(SoundData.whoosh_generic_043, VOLUME);
        return true;
    }

    private void Land()
    {
        if (!_owner.Exists(out var owner))
            return;
        PlayAt(EffectType, _place, owner.Transform.Rotation);
        AudioHelper.PlaySFX(SoundData.impact_generic_031, VOLUME);
        AudioHelper.PlaySFX(SoundData.darkness_spell_006, VOLUME);
        HitSphere(_place, DAMAGE_RADIUS, SkillDamage);
    }

    /// <summary>
    /// Works at the _place the second shot left. With _ticks at zero no amber appears and the run
    /// ends at once; otherwise the amber goes one interval after the last blow, or sooner if the
    /// owner is gone.
    /// </summary>
    private float Glow(int tick)
    {
        if (tick == 0 && _ticks > 0)
            _amberEffect = PlayAt(EEffectType.Skill_AzakBreath_Amber, _place, Quaternion.Identity);
        if (tick < _ticks && _owner.Exists())
        {
            HitSphere(_place, DAMAGE_RADIUS, DamageOf(ESkillEffectType.Additional_Damage));
            return SUSTAIN_INTERVAL;
        }
        Forget(ref _amberEffect);
        return SkillSequence.OVER;
    }
}

/// <summary>Throws ornaments, and where they come down a present goes off.</summary>
public sealed class Skill_TrickyGift : SkillInst
{
    private const float SKILL_RANGE = 15;
    private const float DAMAGE_RADIUS = 7;
    private const float ORNAMENT_RADIUS = 5;
    private const int DEFAULT_ORNAMENT_COUNT = 3;

    private SkillSequence? _gift;
    private EffectObject_TrickyGift? _effect;
    private Vector3 _place;

    public override EEffectType EffectType => EEffectType.Skill_TrickyGift;

    protected override void OnInit() => _gift = AddSequence(EffectObject_TrickyGift.ORNAMENT_THROWING_TIME, GoOff);

    public override void PlaySkillEffect()
    {
        // The order of the tests matters. The last one writes _effect, so a gift under way must be
        // ruled out before it, or GoOff would play another present than the one thrown.
        if (
            _gift is not { IsRunning: false } gift
            || !_owner.Exists(out var owner)
            || !(EffectPool.Get(EffectType) as EffectObject_TrickyGift).Exists(out _effect)
        )
            return;
        var tf = owner.Transform;
        _place = PlaceAhead(owner, SKILL_RANGE);
        _effect.Object.SetParent(null);
        (_effect.Object.Position, _effect.Object.Rotation) = (_place, tf.Rotation);
        // The cast drops a fraction, so 3.9 throws 3. GoOff strikes once whatever the count.
        var count = (int)GetTotalValue(ESkillEffectType.Attack_Count, DEFAULT_ORNAMENT_COUNT);
        for (var i = 0; i < count; i++)
            _effect.ThrowOrnament(tf.Position, _place + DrawOffset() * ORNAMENT_RADIUS);
        AudioHelper.PlaySFX(SoundData.Skill_TrickyGift);
        gift.Start();
    }

    /// <summary>Somewhere in a circle of one around the middle.</summary>
    private static Vector3 DrawOffset()
    {
        var (sin, cos) = MathF.SinCos(Dice.Range(0, MathF.Tau));
        // The square root spreads the points evenly over the area; without it they would crowd
        // around the middle. A share of 0.25 gives a distance of 0.5, as the inner half of the
        // radius holds a quarter of the circle.
        return new Vector3(sin, 0, cos) * MathF.Sqrt(Dice.Share);
    }

    private void GoOff()
    {
        _effect.Alive()?.Play();
        AudioHelper.PlaySFX(SoundData.Bomb);
        HitSphere(_place, DAMAGE_RADIUS, SkillDamage);
    }
}

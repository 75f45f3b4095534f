/*
 * Strikes what lies ahead of the owner, through a cone or, for Skill_SirensRoar, a box. Each skill
 * registers a sequence in OnInit and starts it later: Skill_FeatherBarrage in OnEnterSkill, the
 * others in PlaySkillEffect. A repeating step returns the wait until its next turn, or OVER to
 * end; a single blow has a fixed delay before Land. The owner is looked up again at each blow, so
 * the strike starts from where it stands by then, and falls away if it is gone.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Burns all who stand before its owner's mouth, again and again, until its breath is out.</summary>
public sealed class Skill_FireBreath : SkillInst
{
    private const float CONE_ANGLE = 40;
    private const float CONE_RADIUS = 20;
    private const float MAX_ELAPSED_DMG_TIME = 0.5f;
    private const float VOLUME = 0.53f;

    private SkillSequence? _breath;
    private HeldEffect _effect;
    private AudioPlayInfo _audioPlayInfo;

    public override EEffectType EffectType => EEffectType.Skill_FireBreath;

    protected override void OnInit() => _breath = AddSequence(Burn);

    public override void PlaySkillEffect()
    {
        // Playing again must first end the breath that runs: the looping sound would otherwise go
        // on after its handle is overwritten. On the first play this meets fields that still hold
        // their defaults.
        End();
        _audioPlayInfo = AudioHelper.PlaySFX(SoundData.Skill_FireBreath, VOLUME, loop: true);
        _effect = PlayAttached(EffectType);
        CountDuration();
        _breath?.Start();
    }

    private float Burn(int time)
    {
        // Ends only the burning; the looping sound and the effect go on until End is called.
        if (!_owner.Exists(out var owner))
            return SkillSequence.OVER;
        HitCone(owner.Transform.Position, CONE_RADIUS, CONE_ANGLE, SkillDamage);
        // With a duration of 2, turns 0 to 3 burn, and the last ends it because (3 + 1) * 0.5
        // reaches 2. A duration of 0 never meets the test, so the burning goes on until End stops
        // it. Effects must hold at least one row.
        return Effects[0].Duration is > 0 and var longest && (time + 1) * MAX_ELAPSED_DMG_TIME >= longest
            ? SkillSequence.OVER
            : MAX_ELAPSED_DMG_TIME;
    }

    protected override void OnDoneDuration() => End();

    protected override void OnRelease() => End();

    /// <summary>
    /// Shared by replay, end of duration and release, so it has to bear being called several times
    /// in a row.
    /// </summary>
    private void End()
    {
        _breath?.Stop();
        _audioPlayInfo.Stop();
        Forget(ref _effect);
    }
}

/// <summary>Loses all feathers at once.</summary>
public sealed class Skill_FeatherBarrage : SkillInst
{
    private const float CONE_ANGLE = 40;
    private const float CONE_RADIUS = 20;
    private const float DAMAGE_DELAY = 0.25f;
    private const float CONFETTI_DELAY = 0.5f;

    private SkillSequence? _hit;
    private HeldEffect _effect;

    public override EEffectType EffectType => EEffectType.Skill_FeatherBarrage;

    protected override void OnInit() => _hit = AddSequence(DAMAGE_DELAY, Land);

    /// <summary>
    /// The delay before the hit runs from entering the skill, whether or not the feathers are shown
    /// by then.
    /// </summary>
    protected override void OnEnterSkill() => _hit?.Start();

    public override void PlaySkillEffect()
    {
        if (!_owner.Exists(out var owner))
            return;
        AudioHelper.PlaySFX(SoundData.Skill_Swing);
        AudioHelper.PlaySFX(SoundData.Confetti, 0.53f, delay: CONFETTI_DELAY);
        Forget(ref _effect);
        _effect = PlayAttached(EffectType);
        // PlayAttached takes no rotation, so the effect is turned afterwards, and only if there is
        // one.
        if (_effect.Exists(out var effect))
            effect.Object.Rotation = owner.Transform.Rotation * s_back;
        CountDuration();
    }

    private void Land()
    {
        if (_owner.Exists(out var owner))
            HitCone(owner.Transform.Position, CONE_RADIUS, CONE_ANGLE, SkillDamage);
    }

    protected override void OnDoneDuration()
    {
        // Cancels the hit if the duration ends before its quarter of a second has passed.
        _hit?.Stop();
        Forget(ref _effect);
    }

    protected override void OnRelease() => Forget(ref _effect);
}

/// <summary>A cold breath that arrives a moment later.</summary>
public sealed class Skill_IceWave : SkillInst
{
    private const float CONE_ANGLE = 25;
    private const float CONE_RADIUS = 15;
    private const float CONE_ORIGIN_OFFSET = 3;
    private const float DAMAGE_DELAY = 0.3f;

    private SkillSequence? _hit;

    public override EEffectType EffectType => EEffectType.Skill_IceWave;

    protected override void OnInit() => _hit = AddSequence(DAMAGE_DELAY, Land);

    public override void PlaySkillEffect()
    {
        PlayLeftBehind(EffectType);
        AudioHelper.PlaySFX(SoundData.Skill_IceWave);
        _hit?.Start();
    }

    /// <summary>From behind its owner, so that whoever stands close is met as well.</summary>
    private void Land()
    {
        // Offset and radius grow with AllyScale, the angle does not need to. At scale 2 the cone
        // starts 6 behind the owner with a radius of 30, so it reaches 24 ahead.
        if (_owner.Alive()?.Transform is { } tf)
            HitCone(tf.Position - tf.Forward * (CONE_ORIGIN_OFFSET * AllyScale), CONE_RADIUS * AllyScale, CONE_ANGLE, SkillDamage);
    }
}

/// <summary>Sings one wave after the other.</summary>
public sealed class Skill_SirensRoar : SkillInst
{
    private const float RECT_WIDTH = 17;
    private const float RECT_HEIGHT = 10;
    private const float RECT_LENGTH = 40;
    private const float RECT_FORWARD_OFFSET = 18;
    private const float ATTACK_INTERVAL = 0.4f;

    private SkillSequence? _waves;

    public override EEffectType EffectType => EEffectType.Skill_SirensRoar;

    protected override void OnInit() => _waves = AddSequence(Sing);

    /// <summary>
    /// These sounds open the song once; each wave brings its own in Sing.
    /// </summary>
    protected override void OnEnterSkill()
    {
        AudioHelper.PlaySFX(SoundData.vivedodo_roar_033, 0.8f);
        AudioHelper.PlaySFX(SoundData.water_magic_spell_001, 0.8f, delay: 0.05f);
    }

    public override void PlaySkillEffect()
    {
        _waves?.Start();
        CountDuration();
    }

    private float Sing(int wave)
    {
        if (_owner.Alive()?.Transform is not { } tf)
            return SkillSequence.OVER;
        PlayAt(EffectType, tf.Position, tf.Rotation * s_back);
        AudioHelper.PlaySFX(SoundData.water_magic_spell_002, 0.3f);
        HitBox(new Vector3(RECT_WIDTH, RECT_HEIGHT, RECT_LENGTH), RECT_FORWARD_OFFSET, SkillDamage);
        // Tested after the strike, so one wave comes even when the count is 0. With a count of 3,
        // waves 0 and 1 ask for another and wave 2 ends it.
        return wave + 1 < (int)GetTotalValue(ESkillEffectType.Attack_Count, 0) ? ATTACK_INTERVAL : SkillSequence.OVER;
    }
}

/*
 * Strikes enemies in a sphere or a box around or ahead of the owner, with the effects and sounds
 * that belong to it. SkillBurst and Skill_Radioactivity deal their damage in OnEnterSkill, so it
 * does not wait for a separate call of PlaySkillEffect. The others deal it from PlaySkillEffect,
 * at once or through a sequence started there, and without that call they hurt nobody. An effect
 * kept in a HeldEffect field is given up with Forget before another takes its place.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Hits everybody around its owner with the blow itself.</summary>
public abstract class SkillBurst(EEffectType effectType, float damageRadius) : SkillInst
{
    public override EEffectType EffectType => effectType;

    protected override void OnEnterSkill()
    {
        if (_owner.Exists(out var owner))
            HitSphere(owner.Transform.Position, damageRadius, SkillDamage);
    }

    public override void PlaySkillEffect() => PlayLeftBehind(EffectType);
}

/// <summary>
/// Only the effect differs from the base: it is attached to the owner instead of being left behind.
/// The hit stays the inherited one.
/// </summary>
public sealed class Skill_Scream() : SkillBurst(EEffectType.Skill_Scream, 10)
{
    public override void PlaySkillEffect() => PlayAttached(EffectType);
}

public sealed class Skill_TailSweep() : SkillBurst(EEffectType.Skill_TailSweep, 9.5f);

public sealed class Skill_SpineEruption() : SkillBurst(EEffectType.Skill_SpineEruption, 10)
{
    public override void PlaySkillEffect()
    {
        base.PlaySkillEffect();
        AudioHelper.PlaySFX(SoundData.Skill_Rotate);
        AudioHelper.PlaySFX(SoundData.Skill_Spike);
    }
}

/// <summary>Also makes the whole team stronger or faster for a while.</summary>
public sealed class Skill_RaptorsSpirit() : SkillBurst(EEffectType.Skill_RaptorsSpirit, 15)
{
    /// <summary>
    /// The base call deals the blow; without it this override would give only the buff.
    /// </summary>
    protected override void OnEnterSkill()
    {
        base.OnEnterSkill();
        // The first row whose kind maps to a buff is the one used, and the return ends the search.
        // Further buff rows have no effect here.
        foreach (var effect in Effects)
            if (SkillBuffs.TypeOf(effect.EffectType) is var type && type != EBuffType.Unknown)
            {
                // The strength comes from the row just found, but the time from the first row,
                // whichever that is. Moving rows about can therefore change how long the buff
                // lasts. Effects[0] exists here, since the loop has already yielded a row.
                AllyBuffManagementDataModel.AddBuff(type, OwnerId, EValueUnit.Percent, effect.Value, Effects[0].Duration);
                return;
            }
    }

    public override void PlaySkillEffect()
    {
        PlayAttached(EffectType);
        AudioHelper.PlaySFX(SoundData.Skill_RaptorsSpirit);
    }
}

/// <summary>Breaks out of its owner on all sides, and hits everybody in the moment in which one sees it.</summary>
public abstract class SkillOutbreak(EEffectType effectType) : SkillInst
{
    private const float DAMAGE_RADIUS = 10;

    public override EEffectType EffectType => effectType;

    /// <summary>
    /// Called between the effect and the hit, and only while the owner exists.
    /// </summary>
    protected abstract void PlaySounds();

    public override void PlaySkillEffect()
    {
        if (!_owner.Exists(out var owner))
            return;
        PlayAtOwner(EffectType);
        PlaySounds();
        HitSphere(owner.Transform.Position, DAMAGE_RADIUS, SkillDamage);
    }
}

public sealed class Skill_FlameDischarge() : SkillOutbreak(EEffectType.Skill_FlameDischarge)
{
    /// <summary>
    /// Sounds on entering the skill, apart from the whoosh, which PlaySounds adds when the flames
    /// are shown and the hit lands.
    /// </summary>
    protected override void OnEnterSkill() => AudioHelper.PlaySFX(SoundData.GQ_SpinoHit1, 0.5f, 0.7491f);

    protected override void PlaySounds() => AudioHelper.PlaySFX(SoundData.fire_whoosh_010, 0.5f);
}

public sealed class Skill_FreezeSpike() : SkillOutbreak(EEffectType.Skill_FreezeSpike)
{
    protected override void PlaySounds()
    {
        AudioHelper.PlaySFX(SoundData.knife_slash_002, 0.3f);
        AudioHelper.PlaySFX(SoundData.ice_impact_009, 0.7f, 0.74915f);
    }
}

/// <summary>Stones break out of the ground in a row.</summary>
public sealed class Skill_StoneEdge : SkillInst
{
    private const float EFFECT_ROT_Y = 270;
    private const float DAMAGE_FORWARD_OFFSET = 11;
    private const float DAMAGE_RADIUS = 10;

    public override EEffectType EffectType => EEffectType.Skill_StoneEdge;

    public override void PlaySkillEffect()
    {
        if (_owner.Alive()?.Transform is not { } tf)
            return;
        // Only the owner's turn about Y is taken over, so a tilted owner still gets a level row. A
        // Turn.Y of 30 gives 300.
        PlayAt(EffectType, tf.Position, Angles.ToRotation(new Vector3(0, tf.Turn.Y + EFFECT_ROT_Y, 0)));
        AudioHelper.PlaySFX(SoundData.ice_impact_009, 0.5f);
        AudioHelper.PlaySFX(SoundData.earth_impact_004, 0.5f);
        AudioHelper.PlaySFX(SoundData.Attack_Critical, 0.5f, 0.8909f, delay: 0.2f);
        // The centre lies 11 ahead and the radius is 10, so along the owner's line the sphere
        // covers 1 to 21 ahead and leaves out the spot where the owner stands.
        HitSphere(tf.Position + tf.Forward * DAMAGE_FORWARD_OFFSET, DAMAGE_RADIUS, SkillDamage);
    }
}

/// <summary>Glows where its owner's target stands.</summary>
public sealed class Skill_Radioactivity : SkillInst
{
    private const float DAMAGE_RADIUS = 8;

    private HeldEffect _effect;

    public override EEffectType EffectType => EEffectType.Skill_Radioactivity;

    /// <summary>
    /// Shows the effect itself, so that glow and hit come together. A later call of PlaySkillEffect
    /// alone renews the glow without hitting again.
    /// </summary>
    protected override void OnEnterSkill()
    {
        if (_owner.Alive()?.Target is not { } target)
            return;
        PlaySkillEffect();
        HitSphere(target.Transform.Position, DAMAGE_RADIUS, SkillDamage);
    }

    public override void PlaySkillEffect()
    {
        if (_owner.Alive()?.Target is not { } target)
            return;
        // The field is the only hold on the running effect, so the old one must be given up before
        // it is overwritten.
        Forget(ref _effect);
        _effect = PlayAt(EffectType, target.Transform.Position, Quaternion.Identity);
        CountDuration();
        AudioHelper.PlaySFX(SoundData.Skill_Radioactivity);
    }
}

/// <summary>A long cut ahead, and a second one.</summary>
public sealed class Skill_CrescentSlash : SkillInst
{
    private const float BOX_FORWARD_OFFSET = 20;
    private const float SECOND_SLASH_DELAY = 0.3f;

    private static readonly Vector3 BOX = new(4, 20, 40);

    private SkillSequence? _slashes;

    public override EEffectType EffectType => EEffectType.Skill_CrescentSlash;

    protected override void OnInit() => _slashes = AddSequence(Slash);

    public override void PlaySkillEffect() => _slashes?.Start();

    /// <summary>
    /// Slash 0 strikes and asks for 0.3 seconds until the next; slash 1 strikes and ends the
    /// sequence. Each deals the full SkillDamage, so an enemy in the box both times is hit twice.
    /// </summary>
    private float Slash(int slash)
    {
        AudioHelper.PlaySFX(SoundData.knife_slash_002, 0.3f);
        if (slash == 0)
        {
            AudioHelper.PlaySFX(SoundData.HE_PteroMixedProduct, 0.7f, 0.8409f);
            AudioHelper.PlaySFX(SoundData.ChainOffer_02, 0.8f, delay: 0.25f);
        }
        PlayAtOwner(EffectType);
        HitBox(BOX, BOX_FORWARD_OFFSET, SkillDamage);
        return slash == 0 ? SECOND_SLASH_DELAY : SkillSequence.OVER;
    }
}

/// <summary>
/// Something rolls through the ground and comes out further ahead. Whoever is stopped before that has rolled for nothing.
/// </summary>
public sealed class Skill_Earthquake : SkillInst
{
    private const EEffectType EFFECT_TYPE_HIT = EEffectType.Skill_Earthquake_Hit;
    private const float DAMAGE_RADIUS = 12;
    private const float HIT_EFFECT_Y_OFFSET = 0.5f;
    private const float HIT_EFFECT_DELAY = 0.8f;
    private const float EFFECT_SCALE = 2;

    private static readonly Vector3 ROLL_EFFECT_POSITION = new(0, 0, 12);

    private SkillSequence? _impact;
    private HeldEffect _rollEffect;

    public override EEffectType EffectType => EEffectType.Skill_Earthquake_Roll;

    /// <summary>
    /// Only registers the impact; it is PlaySkillEffect that starts the 0.8 seconds.
    /// </summary>
    protected override void OnInit() => _impact = AddSequence(HIT_EFFECT_DELAY, Land);

    protected override void OnEnterSkill() => AudioHelper.PlaySFX(SoundData.Skill_Earthquake);

    /// <summary>
    /// This is what cancels a blow still on its way. The rolling effect is not touched here; it
    /// goes in OnRelease or at the next play.
    /// </summary>
    protected override void OnDoneDuration() => _impact?.Stop();

    protected override void OnRelease() => Forget(ref _rollEffect);

    public override void PlaySkillEffect()
    {
        Forget(ref _rollEffect);
        // The pool is asked only once the owner is known to exist, so no effect is taken out that
        // nobody would hold. Without a roll there is no impact either.
        if (!_owner.Exists(out var owner) || !EffectPool.Get(EffectType).Exists(out var roll))
            return;
        _rollEffect = roll;
        var tf = roll.Object;
        // The parent comes first, because the local values that follow are meant relative to the
        // owner.
        tf.SetParent(owner.Transform);
        (tf.LocalPosition, tf.LocalRotation, tf.LocalScale) = (ROLL_EFFECT_POSITION, s_back, new Vector3(EFFECT_SCALE));
        roll.Play();
        _impact?.Start();
    }

    /// <summary>
    /// The anchor is read when the impact comes, not when the roll starts, so the blow falls where
    /// the anchor is by then.
    /// </summary>
    private void Land()
    {
        if (AnchorOf(EFFECT_TYPE_HIT).Alive()?.Position is not { } place)
            return;
        // Replaces the anchor's height instead of adding to it. The changed place serves both the
        // effect and the centre of the hit.
        place.Y = HIT_EFFECT_Y_OFFSET;
        PlayAt(EFFECT_TYPE_HIT, place, Quaternion.Identity).Alive()?.Object.LocalScale = new Vector3(EFFECT_SCALE);
        HitSphere(place, DAMAGE_RADIUS, SkillDamage);
    }
}

/*
 * Deals one blow to the owner's target on entering the skill, and shows it separately through
 * PlaySkillEffect. Subclasses of SkillStrike change only looks and sounds, so the damage stays in
 * HitTarget. Skill_Dig stands apart: it prepares a drop in OnInit and throws it out at its anchor
 * on entering.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>One blow at whom its owner fights.</summary>
public abstract class SkillStrike(EEffectType effectType) : SkillInst
{
    public override EEffectType EffectType => effectType;

    protected override void OnEnterSkill() => HitTarget();

    public override void PlaySkillEffect() => PlayLeftBehind(EffectType);
}

public sealed class Skill_CriticalScratch() : SkillStrike(EEffectType.Skill_CriticalScratch);

public sealed class Skill_TailSlap() : SkillStrike(EEffectType.Skill_TailSlap);

public sealed class Skill_Bite() : SkillStrike(EEffectType.Skill_Bite)
{
    /// <summary>Teeth are seen from the same side wherever one bites.</summary>
    private static readonly Quaternion EFFECT_WORLD_ROT = Angles.ToRotation(new Vector3(40, 30, -10));

    /// <summary>
    /// Replaces the rotation the effect was placed with. If no effect is alive, the assignment is
    /// skipped.
    /// </summary>
    public override void PlaySkillEffect() => PlayLeftBehind(EffectType).Alive()?.Object.Rotation = EFFECT_WORLD_ROT;
}

public sealed class Skill_Headbutt() : SkillStrike(EEffectType.Skill_Headbutt)
{
    public override void PlaySkillEffect() => PlayLeftBehind(EffectType, growsWithLevel: true);
}

public sealed class Skill_ChargeBash() : SkillStrike(EEffectType.Skill_ChargeBash)
{
    private const float SWING_DELAY = 0.53f;

    protected override void OnStartSkill() => AudioHelper.PlaySFX(SoundData.Skill_Swing, delay: SWING_DELAY);

    public override void PlaySkillEffect()
    {
        base.PlaySkillEffect();
        AudioHelper.PlaySFX(SoundData.Attack_Normal);
    }
}

public sealed class Skill_RageAttack() : SkillStrike(EEffectType.Skill_RageAttack)
{
    private const int BLOWS = 3;
    private const float BLOW_INTERVAL = 0.15f;

    private SkillSequence? _sounds;

    /// <summary>
    /// Only the sound comes three times: blows 0 and 1 ask for another after 0.15 seconds, blow 2
    /// ends it. The damage is the single hit of the base class.
    /// </summary>
    protected override void OnInit() =>
        _sounds = AddSequence(static blow =>
        {
            AudioHelper.PlaySFX(SoundData.Skill_Spike, 0.8f, SkillSounds.HalfTones(-3));
            return blow + 1 < BLOWS ? BLOW_INTERVAL : SkillSequence.OVER;
        });

    public override void PlaySkillEffect()
    {
        base.PlaySkillEffect();
        _sounds?.Start();
    }
}

/// <summary>Digs up what somebody buried and forgot.</summary>
public sealed class Skill_Dig : SkillInst
{
    private const int RESORUCE_COUNT = 10;

    private DropItemInfo? _meat;

    public override EEffectType EffectType => EEffectType.Skill_Dig;

    /// <summary>
    /// The amount is worked out once, so later changes of the skill's value do not reach it. It is
    /// rounded up, 12.3 becoming 13, and is given apart from the number of pieces.
    /// </summary>
    protected override void OnInit() =>
        _meat = new DropItemInfo(
            EDropItemType.Meat,
            (int)MathF.Ceiling(GetTotalValue(ESkillEffectType.IngameCurrency, 0)),
            [new DropItemObjInfo(EDropItemType.Meat, EDropItemSize.Small, RESORUCE_COUNT)]
        );

    protected override void OnEnterSkill()
    {
        // Without an anchor nothing drops, though PlaySkillEffect may still show the digging.
        if (AnchorOf(EffectType) is { } hole)
            DropItemEmitter.EmitItemAsCornShape(_meat, hole.Position, null);
    }

    public override void PlaySkillEffect() => PlayLeftBehind(EffectType);
}

/*
 * Strengthens or heals the player's side. A SkillRoar hands out buffs with a duration on entering
 * and leaves the looks to PlaySkillEffect, while the healing skills call HealAround.
 * Skill_PlayerBuff instead gives its buff in ActivateSkill and takes it back in OnRelease, which
 * must use the same type and hash. Both kinds of buff get their type from SkillBuffs.TypeOf.
 */
namespace Tallgrove.Allies;

/// <summary>
/// A kind without a row becomes Unknown, which Skill_PlayerBuff reads as nothing given, so a new
/// kind needs its row before it is used there.
/// </summary>
internal static class SkillBuffs
{
    /// <summary>What an effect makes stronger. Those of the first kind last for a while, the others as long as a friend has them.</summary>
    public static EBuffType TypeOf(ESkillEffectType type) =>
        type switch
        {
            ESkillEffectType.Buff_Damage_ByDuration or ESkillEffectType.Buff_AttackDamage => EBuffType.Damage,
            ESkillEffectType.Buff_AttackSpeed_ByDuration or ESkillEffectType.Buff_AttackSpeed => EBuffType.AttackSpeed,
            ESkillEffectType.Buff_HP => EBuffType.HP,
            ESkillEffectType.Buff_MoveSpeed => EBuffType.MoveSpeed,
            ESkillEffectType.Buff_Capacity => EBuffType.Capacity,
            _ => EBuffType.Unknown,
        };
}

/// <summary>Gives the whole team heart.</summary>
public abstract class SkillRoar(EEffectType effectType) : SkillInst
{
    public override EEffectType EffectType => effectType;

    /// <summary>One that still lasts stays as it is.</summary>
    protected override void OnEnterSkill()
    {
        foreach (var effect in Effects)
            if (effect.EffectType is ESkillEffectType.Buff_Damage_ByDuration or ESkillEffectType.Buff_AttackSpeed_ByDuration)
                AllyBuffManagementDataModel.AddBuff(
                    SkillBuffs.TypeOf(effect.EffectType),
                    OwnerId,
                    EValueUnit.Percent,
                    effect.Value,
                    effect.Duration
                );
        AudioHelper.PlaySFX(SoundData.creature_wings_flap, 0.7f);
    }

    public override void PlaySkillEffect()
    {
        PlayAttached(EffectType);
        AllyUnitManager.PlayBuffEffectOnAllUnits();
        AudioHelper.PlaySFX(SoundData.monster_growl_009, 0.7f, 0.84f);
        AudioHelper.PlaySFX(SoundData.light_impact_002, 0.7f);
    }
}

public sealed class Skill_AzakRoar() : SkillRoar(EEffectType.Skill_AzakRoar);

public sealed class Skill_AquaticBless() : SkillRoar(EEffectType.Skill_AquaticBless);

/// <summary>Also heals whoever is near.</summary>
public sealed class Skill_HeliosEmbrace() : SkillRoar(EEffectType.Skill_HeliosEmbrace)
{
    public override void PlaySkillEffect()
    {
        // Here the healing comes with the effect, not on entering as in Skill_HealingRoar.
        base.PlaySkillEffect();
        HealAround();
    }
}

public sealed class Skill_HealingRoar : SkillInst
{
    public override EEffectType EffectType => EEffectType.Skill_HealingRoar;

    protected override void OnEnterSkill() => HealAround();

    public override void PlaySkillEffect() => PlayAttached(EffectType, growsWithLevel: true);
}

/// <summary>Strengthens for as long as its friend has it.</summary>
public sealed class Skill_PlayerBuff : SkillInst
{
    private const int IDS = 1000;

    private EBuffType _type = EBuffType.Unknown;

    /// <summary>
    /// The key for adding and removing, so ID and OwnerId must not change in between. ID 12 with
    /// owner 34 gives 12034; keys stay distinct while owner ids lie between 0 and 999.
    /// </summary>
    private int Hash => ID * IDS + OwnerId;

    public override void ActivateSkill()
    {
        // _type is also the mark that the buff is given, so a second call adds nothing. Only the
        // first effect counts, and the range test relies on the order of the values in
        // ESkillEffectType.
        if (
            _type != EBuffType.Unknown
            || Effects.Count == 0
            || Effects[0].EffectType is < ESkillEffectType.Buff_AttackDamage or > ESkillEffectType.Buff_Capacity
        )
            return;
        _type = SkillBuffs.TypeOf(Effects[0].EffectType);
        BuffManagementDataModel.AddBuff(EStatCategory.AllyBuff, _type, Effects[0].StatUnit, Hash, Effects[0].Value, isShow: true);
    }

    protected override void OnRelease()
    {
        if (_type != EBuffType.Unknown)
            BuffManagementDataModel.RemoveBuff(EStatCategory.AllyBuff, _type, Hash);
        // Makes a second release do nothing and lets ActivateSkill give the buff again.
        _type = EBuffType.Unknown;
    }
}

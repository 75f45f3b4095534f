/*
 * Names the kinds of things the field pools hold, and turns a hit's particle type into the effect
 * to show. The first three enums are the keys of the pools' dictionaries, and their member names
 * end the asset paths that FieldPool builds. Renaming a member therefore needs its template
 * renamed too, and two names must not share a value, since they would be one key. Each enum has
 * Unknown at -1, so a default value of 0 is not Unknown.
 */
namespace Tallgrove.Core;

/// <summary>What lies and flies in the field. The names are part of paths.</summary>
public enum EIngameObjectType
{
    /// <summary>
    /// With an empty prefix the name is the whole last part of the path: Pool_Gem becomes
    /// Pool/IngameObject/Pool_Gem. Zero has no name here.
    /// </summary>
    Unknown = -1, Pool_Amber = 1, Pool_Gem = 2, Pool_Bullet = 3, Pool_Big_Bullet = 4, Pool_EvolutionStone = 5, Pool_PurpleAmber = 6, Pool_Mutant_Meat = 7,
    Pool_Lapis = 8, Pool_Meat_Small = 100, Pool_Meat_Medium = 101, Pool_Meat_Large = 102, Pool_Meat_XL = 103, Pool_Meat_XXL = 104, Pool_Meat_XXXL = 105,
    Pool_ToxicSpit = 200, Pool_IceBlast = 201, Pool_RockBlast = 202, Pool_JumpSlash = 203, Pool_GroundCrash = 204, Pool_AzakFire = 205, Pool_Skill_LunaClone = 500,
    Pool_Skill_DragoHead = 501, Pool_EventItem_GoatBell = 1000, Pool_EventItem_PteroWing = 1001, Pool_Dragonfly_Liquid_01 = 2000, Pool_Dragonfly_Liquid_02 = 2001,
    Pool_Dragonfly_Liquid_03 = 2002, Pool_Fin_01 = 2100, Pool_Fin_02 = 2101, Pool_Fin_03 = 2102,
}

/// <summary>Texts and signs in the field.</summary>
public enum EUIPoolType
{
    /// <summary>
    /// Zero is Pool_Damage, so a field of this type that was never set means that.
    /// </summary>
    Unknown = -1, Pool_Damage = 0, Pool_Exp = 1, Pool_EnemyInfoPanel = 10, Pool_AreaMarker_Circle = 11, Pool_AreaMarker_Rectangle = 13,
}

/// <summary>Bites, spells and buffs.</summary>
public enum EEffectType
{
    /// <summary>
    /// These names lack Pool_, which EffectPool adds: Bite is looked for at Pool/Effect/Pool_Bite.
    /// Zero is NormalAttack.
    /// </summary>
    Unknown = -1, NormalAttack = 0, UncommonPowerAttack = 1, ChargeAttack = 2, Scratch = 3, Bite = 4, Buff = 5, IceWave = 6, FireBreath = 7, IceAttack = 8,
    FireAttack = 9, GoldAttack = 10, FireDamage = 11, AllyTag = 12, GoldAttack_Dragon = 13, AllyEquip = 14, Skill_CriticalScratch = 100, Skill_Bite = 101,
    Skill_Scream = 102, Skill_Dig = 103, Skill_TailSlap = 104, Skill_HealingRoar = 105, Skill_TailSweep = 106, Skill_ToxicSpit = 107, Skill_Headbutt = 108,
    Skill_RockBlast = 109, Skill_IceBlast = 110, Skill_ChargeBash = 111, Skill_RageAttack = 112, Skill_GroundCrash = 113, Skill_JumpSlash = 114,
    Skill_RaptorsSpirit = 115, Skill_FireBreath = 116, Skill_IceWave = 117, Skill_SpineEruption = 118, Skill_Radioactivity = 119, Skill_ElectricShock = 120,
    Skill_NeedleRain = 121, Skill_FeatherBarrage = 122, Skill_MoonlightFlash = 123, Skill_Earthquake_Roll = 124, Skill_Earthquake_Hit = 125,
    Skill_SpookyThorn = 126, Skill_TrickyGift = 127, Skill_DeadlyBloom = 128, Skill_AzakBreath = 129, Skill_AzakBreath_Amber = 130, Skill_AzakRoar = 131,
    Skill_LightsVerdict = 132, Skill_LightsVerdict_Flooring = 133, Skill_HeliosEmbrace = 134, Skill_SirensRoar = 135, Skill_AquaticBless = 136,
    Skill_DragoCrusher = 137, Skill_DragoCrusher_Back = 138, Skill_FlameDischarge = 139, Skill_StoneEdge = 140, Skill_FreezeSpike = 141, Skill_SparkBall = 142,
    Skill_CrescentSlash = 143, Hit_IceBlast = 1000, Hit_RockBlast = 1001, Hit_ToxicSpit = 1002, Special_T_Rex_AreaAttack = 10000,
    Special_T_Rex_ChargeAttack = 10001, Special_Plesiosaurus_AreaAttack = 10010, Special_Mosasaurus_AreaAttack = 10020, MechaDragon_Drill = 10030,
    MechaDragon_Poison = 10031, MechaDragon_Saw = 10032, MechaDragon_BasicAttack = 10033, MechaDragon_Poison_Ground = 10034, Exclamation_Mark = 100000,
}

/// <summary>What flies off when somebody is hit.</summary>
public enum EAttackParticleType
{
    Unknown = -1, Blood = 1, Gold = 2, Ice = 3, Fire = 4, Gold_Dragon = 11,
}

public static class EffectPoolTypeExtension
{
    /// <summary>
    /// The numbers of the two enums do not match, so a cast would not do: Gold_Dragon is 11 and
    /// becomes 13, while effect 11 is FireDamage. Whatever has no case, 0 included, becomes
    /// Unknown, for which a pool has an element only if its list names it.
    /// </summary>
    public static EEffectType ConvertEffectType(this EAttackParticleType type) => type switch
    {
        EAttackParticleType.Blood => EEffectType.NormalAttack,
        EAttackParticleType.Gold => EEffectType.GoldAttack,
        EAttackParticleType.Ice => EEffectType.IceAttack,
        EAttackParticleType.Fire => EEffectType.FireAttack,
        EAttackParticleType.Gold_Dragon => EEffectType.GoldAttack_Dragon,
        _ => EEffectType.Unknown,
    };
}

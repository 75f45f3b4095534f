/*
 * Fixes the numbers of abilities, value units and ally rarities, with abilities in blocks of a
 * hundred: 305 / 100 is 3, the block whose names start with Purple_.
 */
namespace Corvane.Statics;

public enum EAbilityType
{
    Unknown = -1,
    /// <summary>
    /// 100 is also HunterBot_Count in EBotAbilityType, so a bare ability number must be read with
    /// the right enum.
    /// </summary>
    Power = 100,
    Capacity = 101,
    Speed = 102,
    HP = 103,
    Critical_Chance = 104,
    Attack_Speed = 105,
    Attack_Count = 106,
    Nimble_Step = 200,
    Sharp_Teeth = 201,
    Strong_Body = 202,
    Extra_Capacity = 203,
    Deboning_Ability = 204,
    Critical_Damage = 205,
    Heavy_Leather = 206,
    Gun_Damage = 207,
    Exp_Bonus = 208,
    Gun_Speed = 209,
    HP_Regen = 210,
    Purple_Intelligence_Enhancement = 300,
    Purple_Steel_Skin = 301,
    Purple_Lava_Resistance = 302,
    Purple_Instant_Consumption = 303,
    Purple_Fast_Digestion = 304,
    Purple_Red_Dragon_Damage = 305,
    Purple_Red_Dragon_Health = 306,
    Mutant_Radiation_Adaptation = 400,
    Mutant_Radiation_Immunity = 401,
    Mutant_Enhanced_Digestion = 402,
    Mutant_Evolve_Power = 403,
    Mutant_Evolve_Capacity = 404,
    Mutant_Evolve_Health = 405,
    Mutant_Evolve_Skin = 406,
    Mutant_Growth_Accelerator = 407,
    Ancient_Might_Legacy = 500,
    Ancient_Vitality_Legacy = 501,
    Ancient_Sharpness_Legacy = 502,
    Ancient_Ancient_Unity = 503,
    Ancient_Ancient_Instinct = 504,
    Ancient_Ancient_Flame = 505,
    Ancient_Spreading_Flames = 506,
}

public enum EValueUnit
{
    Unknown = -1,
    /// <summary>
    /// The units start at 10, so an unset 0 does not mean Value; it matches no member.
    /// </summary>
    Value = 10,
    Percent = 20,
    Buff = 30,
}

public enum EAllyRarityType
{
    Unknown = -1,
    /// <summary>
    /// Numbers rise from Common at 1 to Mythic at 6, so rarities can be compared with &lt; and
    /// &gt;.
    /// </summary>
    Common = 1,
    Uncommon = 2,
    Rare = 3,
    Epic = 4,
    Legendary = 5,
    Mythic = 6,
}

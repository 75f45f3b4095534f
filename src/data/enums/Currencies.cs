/*
 * Fixes the numbers by which currencies, rewards and spending reasons are told apart, with
 * explicit values and gaps, so a new member needs an unused number and an existing one must keep
 * its own, or stored numbers would change meaning.
 */
namespace Corvane.Statics;

/// <summary>Kept in documents and tables by number.</summary>
public enum ECurrencyType
{
    /// <summary>
    /// Unknown is -1, not 0, so default(ECurrencyType) is 0 and matches no named member.
    /// </summary>
    Unknown = -1,
    Meat = 1,
    Amber = 2,
    Gem = 3,
    Claw = 4,
    MutantMeat = 5,
    Ads = 10,
    Free = 11,
    Key_Diamond = 21,
    Key_Platinum = 22,
    Key_Legendary = 23,
    Key_Cosmic = 24,
    USD = 99,
    EvolutionStone = 100,
    PurpleAmber = 101,
    Lapis = 102,
    RVSkipTicket = 200,
    GoatBell = 1000,
    PteroWing = 1001,
    EasterCandy = 1002,
    EasterPoint = 1003,
    ZuviRushPoint = 1004,
    Obsidian = 1005,
    MeteorPoint = 1006,
    Ornament = 1007,
    ChristmasPoint = 1008,
    DragonStone = 1010,
    InfernoStone = 1011,
    AwakeningPassPoint = 1012,
    AwakeningTicket = 1013,
    Dragonfly_Liquid_01 = 2000,
    Dragonfly_Liquid_02 = 2001,
    Dragonfly_Liquid_03 = 2002,
    Fin_01 = 2100,
    Fin_02 = 2101,
    Fin_03 = 2102,
}

public enum ERewardType
{
    None = -1,
    Currency = 1,
    Exp = 2,
    Egg = 3,
    Ally = 4,
    Building = 5,
    Stone = 6,
    Key = 7,
    DropItem = 8,
    ChapterItem = 9,
    Currency_Dynamic = 10,
    Ability = 11,
    NoAds_IS = 1001,
    NoAds_All = 1002,
    EggCollector = 2001,
    BotTrial = 2002,
}

/// <summary>What a currency was spent on, as quests count it.</summary>
public enum ECurrencySpendType
{
    Unknown = 0,
    Upgrade = 1,
    SpecialAbilityUpgrade = 2,
    UpgradeAlly = 3,
    Tanlent = 4,
    Farm = 5,
    /// <summary>
    /// 6 has no name in this enum, so a loop over the numbers must not assume an unbroken run.
    /// </summary>
    PurpleAmberUpgrade = 7,
    MutantUpgrade = 8,
    AncientUpgrade = 9,
}

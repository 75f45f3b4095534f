/*
 * Numbers field items, resources and enemy drops in three separate enums. Equal names need not
 * have equal values, so convert by name and not by a cast.
 */
namespace Tallgrove.Eggs;

/// <summary>What lies in the field and can be picked up.</summary>
public enum EItemType
{
    Unknown = -1,
    Meat = 1,
    Amber = 2,
    Gem = 3,
    Mutant_Meat = 5,
    EvolutionStone = 100,
    PurpleAmber = 101,
    Lapis = 102,
    EventItem_GoatBell = 1000,
    EventItem_PteroWing = 1001,
    Dragonfly_Liquid_01 = 2000,
    Dragonfly_Liquid_02 = 2001,
    Dragonfly_Liquid_03 = 2002,
    Fin_01 = 2100,
    Fin_02 = 2101,
    Fin_03 = 2102,
}

/// <summary>
/// Meat to Mutant_Meat have the same numbers as in EItemType; Exp has no counterpart there.
/// </summary>
public enum EResourceType
{
    Unknown = -1,
    Meat = 1,
    Amber = 2,
    Gem = 3,
    Mutant_Meat = 5,
    Exp = 6,
}

/// <summary>What enemies drop.</summary>
public enum EDropItemType
{
    None = -1,
    /// <summary>
    /// Cast to EItemType, 101 would become PurpleAmber.
    /// </summary>
    Meat = 101,
    Amber = 102,
    Gem = 103,
    EvolutionStone = 104,
    PurpleAmber = 105,
    MutantMeat = 106,
    Lapis = 107,
    EventItem_GoatBell = 1000,
    EventItem_PteroWing = 1001,
    Dragonfly_Liquid_01 = 2000,
    Dragonfly_Liquid_02 = 2001,
    Dragonfly_Liquid_03 = 2002,
    Fin_01 = 2100,
    Fin_02 = 2101,
    Fin_03 = 2102,
}

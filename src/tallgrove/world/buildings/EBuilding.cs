/*
 * Numbers the kinds of buildings; a building's table row names its kind through building_type,
 * which BuildingDef parses into one of these members, so renaming one breaks that match.
 */
namespace Tallgrove.World;

/// <summary>The kinds of buildings, as their table numbers them.</summary>
public enum EBuilding
{
    None = 0, Hatcher = 1, Cave = 2, Talent = 3, AllyTag = 4, Statue = 5, PurpleAmberRefinery = 6, MutantMarket = 7, AncientTemple = 8,
    MeatFarm = 10, AmberFarm = 11, EvoStoneFarm = 12, MutantMeatFarm = 13, CombinedFarm = 14, Generator = 20, PowerPlant = 21,
    AcientStone = 30, EvolutionChamber = 31, EssencePlace = 32, BotShop = 60, BotHangar = 61, Sanctuary = 70, TempleOfMyth = 80,
}

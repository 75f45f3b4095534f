namespace Tallgrove.World;

/// <summary>The kinds of buildings, as their table numbers them.</summary>
public enum EBuilding
{
    None = 0, Hatcher = 1, Cave = 2, Talent = 3, AllyTag = 4, Statue = 5, PurpleAmberRefinery = 6, MutantMarket = 7, AncientTemple = 8,
    MeatFarm = 10, AmberFarm = 11, EvoStoneFarm = 12, MutantMeatFarm = 13, CombinedFarm = 14, Generator = 20, PowerPlant = 21,
    AcientStone = 30, EvolutionChamber = 31, EssencePlace = 32, BotShop = 60, BotHangar = 61, Sanctuary = 70, TempleOfMyth = 80,
}

public enum EBuildingCostType
{
    Unknown = -1,

    /// <summary>It takes a while to stand there.</summary>
    Free,

    /// <summary>It stands as soon as it may.</summary>
    AutoOpen,

    /// <summary>The currency <see cref="ECurrencyType.Ads"/> is one video.</summary>
    Currency,
}

/// <summary>The buildings that code and scenes ask for, as their table numbers them.</summary>
public static class BuildingIds
{
    public const int NEST_01 = 1, NEST_02 = 2, NEST_03 = 3, NEST_04 = 4, NEST_05 = 5, NEST_06 = 6;
    public const int TALENT = 10, STATUE = 11, ALLY_TAG = 12, CAVE = 13, PURPLE_AMBER_REFINERY = 14, MUTANT_MARKET = 15, ANCIENT_TEMPLE = 16;
    public const int FARM_MEAT = 20, FARM_AMBER = 21, FARM_EVOSTONE = 22, COMBINED_FARM = 24;
    public const int STATION_1_1 = 30, STATION_1_2 = 31, STATION_1_3 = 32, GENERATOR_SHIP = 33;
    public const int ANCIENT_STONE = 40, EVOLUTION_CHAMBER = 41, ESSENCE_PLACE = 42;
    public const int BOT_SHOP_1 = 60, BOT_HANGER = 61, BOT_SHOP_2 = 62;
    public const int SANCTUARY_1 = 70, SANCTUARY_2 = 71, SANCTUARY_3 = 72, SANCTUARY_4 = 73, SANCTUARY_5 = 74, SANCTUARY_6 = 75, SANCTUARY_7 = 76, SANCTUARY_8 = 77;
    public const int EASTER_HATCHER_1 = 1001, EASTER_HATCHER_2 = 1002, EVENT_HATCHER_1011 = 1011, EVENT_HATCHER_1012 = 1012, EVENT_HATCHER_1021 = 1021, EVENT_HATCHER_1022 = 1022;
    public const int MYTH_TEMPLE = 2000;
}

namespace Tallgrove.World;

/// <summary>The kinds of buildings, as their table numbers them.</summary>
public enum EBuilding
{
    None = 0,
    Hatcher = 1,
    Cave = 2,
    Talent = 3,
    AllyTag = 4,
    Statue = 5,
    PurpleAmberRefinery = 6,
    MutantMarket = 7,
    AncientTemple = 8,
    MeatFarm = 10,
    AmberFarm = 11,
    EvoStoneFarm = 12,
    MutantMeatFarm = 13,
    CombinedFarm = 14,
    Generator = 20,
    PowerPlant = 21,
    AcientStone = 30,
    EvolutionChamber = 31,
    EssencePlace = 32,
    BotShop = 60,
    BotHangar = 61,
    Sanctuary = 70,
    TempleOfMyth = 80,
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
    public const int NEST_01 = 1;
    public const int NEST_02 = 2;
    public const int NEST_03 = 3;
    public const int NEST_04 = 4;
    public const int NEST_05 = 5;
    public const int NEST_06 = 6;
    public const int TALENT = 10;
    public const int STATUE = 11;
    public const int ALLY_TAG = 12;
    public const int CAVE = 13;
    public const int PURPLE_AMBER_REFINERY = 14;
    public const int MUTANT_MARKET = 15;
    public const int ANCIENT_TEMPLE = 16;
    public const int FARM_MEAT = 20;
    public const int FARM_AMBER = 21;
    public const int FARM_EVOSTONE = 22;
    public const int COMBINED_FARM = 24;
    public const int STATION_1_1 = 30;
    public const int STATION_1_2 = 31;
    public const int STATION_1_3 = 32;
    public const int GENERATOR_SHIP = 33;
    public const int ANCIENT_STONE = 40;
    public const int EVOLUTION_CHAMBER = 41;
    public const int ESSENCE_PLACE = 42;
    public const int BOT_SHOP_1 = 60;
    public const int BOT_HANGER = 61;
    public const int BOT_SHOP_2 = 62;
    public const int SANCTUARY_1 = 70;
    public const int SANCTUARY_2 = 71;
    public const int SANCTUARY_3 = 72;
    public const int SANCTUARY_4 = 73;
    public const int SANCTUARY_5 = 74;
    public const int SANCTUARY_6 = 75;
    public const int SANCTUARY_7 = 76;
    public const int SANCTUARY_8 = 77;
    public const int EASTER_HATCHER_1 = 1001;
    public const int EASTER_HATCHER_2 = 1002;
    public const int EVENT_HATCHER_1011 = 1011;
    public const int EVENT_HATCHER_1012 = 1012;
    public const int EVENT_HATCHER_1021 = 1021;
    public const int EVENT_HATCHER_1022 = 1022;
    public const int MYTH_TEMPLE = 2000;
}

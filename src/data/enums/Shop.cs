/*
 * Gives fixed numbers to shop sections, payment limits, waiting times and purchase origins. The
 * enums do not refer to each other, and a number has meaning only together with its enum: 999999
 * is NoAdsDesc in EShopCategory but Dev in EShopPurchaseLocation. Members can be moved freely, but
 * renumbering one breaks whatever holds the old number.
 */
namespace Corvane.Statics;

public enum EShopCategory
{
    Unknown = 0,
    IAP_Noads = 10,
    IAP_Gems = 11,
    IAP_ChapterPack = 12,
    IAP_Legendary_Vivedodo_Pack = 13,
    IAP_Legendary_Vivedodo_Pack_Electro = 14,
    IAP_EvoStone = 15,
    IAP_Ally_Growth_Pack = 16,
    Egg_1 = 20,
    Egg_2 = 21,
    Egg_3 = 22,
    Game_Currency = 30,
    Game_Currency_EvoStone = 31,
    IAP_One_Time_Offer = 40,
    IAP_RV_NoAds = 41,
    IAP_Egg_Collector = 42,
    IAP_CosmicKey = 43,
    IAP_Ads_Skip_Lite = 44,
    IAP_Weekly_Offer = 51,
    IAP_Monthly_Offer = 52,
    IAP_Legendary_Bundle_Pack_BF = 62,
    IAP_Legendary_Bundle_Pack_Common = 63,
    DAILY_GEM_RV = 70,
    /// <summary>
    /// The six HE_GOAT_ values and the six HE_PTERO_ values keep the same order, 10 apart:
    /// HE_GOAT_PIGGY_BANK is 100003 and HE_PTERO_PIGGY_BANK is 100013.
    /// </summary>
    HE_GOAT_GAME_CURRENCY = 100000,
    HE_GOAT_SPECIAL_OFFER_SINGLE = 100001,
    HE_GOAT_SPECIAL_OFFER_MIXED = 100002,
    HE_GOAT_PIGGY_BANK = 100003,
    HE_GOAT_SPECIAL_OFFER_MIXED_2 = 100004,
    HE_GOAT_SPECIAL_OFFER_MIXED_3 = 100005,
    HE_PTERO_GAME_CURRENCY = 100010,
    HE_PTERO_SPECIAL_OFFER_SINGLE = 100011,
    HE_PTERO_SPECIAL_OFFER_MIXED = 100012,
    HE_PTERO_PIGGY_BANK = 100013,
    HE_PTERO_SPECIAL_OFFER_MIXED_2 = 100014,
    HE_PTERO_SPECIAL_OFFER_MIXED_3 = 100015,
    AWAKENNING_EVENT_OFFER = 110000,
    AWAKENNING_EVENT_EXCHANGE = 110001,
    BATTLE_PASS = 200000,
    GENERATOR_QUEST_OFFER = 300000,
    EE_DEFAULT = 400000,
    EE_METEOR = 400001,
    EE_CHRISTMAS = 400002,
    BOT_OFFER = 500000,
    VIP_OFFER_STARTER = 500100,
    VIP_OFFER_SPECIAL = 500101,
    VIP_OFFER_PREMIUM = 500102,
    IAP_Legendary_Vivedodo_Pack_Vampi = 600000,
    IAP_Legendary_Vivedodo_Pack_Christmas = 600001,
    IAP_Mythic_Vivedodo_Pack_Azak = 600002,
    CHAIN_OFFER = 700000,
    CHAPTER2_WELCOME_OFFER = 800000,
    BOSS_ZONE_OFFER = 900000,
    Ally_Slot = 1000000,
    /// <summary>
    /// Smaller than Ally_Slot although declared after it. Enum.GetValues sorts by number, so it
    /// returns this member first.
    /// </summary>
    GemSubscription = 999998,
    NoAdsDesc = 999999,
}

/// <summary>When a way to pay is shown.</summary>
public enum EShopCostExposeStyle
{
    Unknown = 0,
    ExposureWhenMoneyIsMet = 1,
    ExposureWithoutConditions = 2,
    ExposureWithInterval = 3,
    ExposureInPeriodOnly = 4,
}

public enum EShopCostPurchaseType
{
    /// <summary>
    /// 0 is the default of the enum, so an unset value reads as NonLimit.
    /// </summary>
    NonLimit = 0,
    DailyLimit = 1,
    WeeklyLimit = 2,
    MonthlyLimit = 3,
}

public enum EShopCostCooltimeType
{
    NonUse = 0,
    UseInterval = 1,
    NextMidnight = 2,
    Weekly = 3,
    Monthly = 4,
}

/// <summary>What is better, or cheaper, the first time.</summary>
public enum EShopFirstPurchaseCategory
{
    Unknown = -1,
    NonCategory = 0,
    NoAds = 1,
    Gem = 2,
}

public enum EEventSpecialOfferType
{
    None = -1,
    Single = 1,
    Mixed = 2,
    /// <summary>
    /// The number is one above the suffix, here 3 for Mixed_2, so the suffix cannot be used as the
    /// value.
    /// </summary>
    Mixed_2 = 3,
    Mixed_3 = 4,
}

/// <summary>From where the player went to buy something.</summary>
public enum EShopPurchaseLocation
{
    None = -1,
    /// <summary>
    /// Shop is 0, so default(EShopPurchaseLocation) is Shop and not None; code with no origin to
    /// report has to set None itself.
    /// </summary>
    Shop = 0,
    RV = 1,
    Upgrade = 2,
    Death = 3,
    AllyUpgrade = 4,
    Talent = 5,
    GachaBonus = 6,
    EggHatchSkip = 7,
    TierUp = 8,
    Generator_Refine = 9,
    Generator_Refine_Skip = 10,
    OfferPopup = 11,
    EasterEvent = 12,
    Chamber = 13,
    PurpleAmber = 14,
    MutantMeat = 15,
    Ancient = 16,
    AwakeningEvent = 17,
    BotUpgrade = 18,
    CosmicKeyOffer = 19,
    ChainOffer = 20,
    Sanctuary = 21,
    EggCollector_AllOffer = 22,
    VIPOffer = 23,
    Pass = 24,
    Farm = 25,
    Dev = 999999,
}

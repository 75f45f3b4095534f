/*
 * Fixes the identities under which adverts are counted and reported. AdsHelper.RewardedVideo takes
 * a rewarded placement, raises its count in RewardedVideoSaveData and passes its name to the
 * advert call. An interstitial placement goes through AdsHelper.Interstitial by name alone.
 */
namespace Tallgrove.Ads;

/// <summary>From where a video is asked for. The numbers are kept in documents, the names go into reports.</summary>
public enum ERewardedPlacement
{
    /// <summary>
    /// Renaming a member also loses counts from the older lists, which hold names that are parsed
    /// back into these members. A stored number is cast back unchecked, so a number given to
    /// another place would bring the old count with it.
    /// </summary>
    Unknown = 0, Shop = 1, IngameRV = 2, GachaBonus = 3, PlatinumRV = 4, DiamondRV = 5, MeatRV = 6, AmberRV = 7, PurpleAmberRV = 8, MutantMeatRV = 9, GemRV = 10,
    LapisRV = 11, EvolutionStoneRV = 12, BellRV = 13, WingRV = 14, MeatBoostRV = 15, AttackBoostRV = 16, ExpBoostRV = 17, UnknownBuffRV = 18, EggHatchingRV = 19,
    BuildingRV = 20, ExpeditionRV = 21, ReviveRV = 22, TalentRV = 23, TreasureBoxRV = 24, LevelUpRewardRV = 25, AllyTagRV = 26, Reserved_71 = 27, UpgradeRV = 28,
    EasterEventMissionRV = 29, EasterEventShopRV = 30, AwakeningEventHatchingRV = 31, AwakeningEventDailyMissionRV = 32, AwakeningEventWeeklyMissionRV = 33,
    AwakeningEventShopRV = 34, ObtainEggRV = 35, CargoRV = 36, WeeklyStoreRV = 37, MonthlyStoreRV = 38, ChainOfferRV = 39, ShopCloseRV = 40, StoreGemRV = 41,
    MythicDragonTrialRV = 42, HuntingFieldRushRV = 43, HuntingBonusTimeRV = 44, HuntingGoatBoostRV = 45, HuntingPteroBoostRV = 46, HuntingGoatSpawnRV = 47,
    HuntingPteroSpawnRV = 48, CurrencyRefillRV = 49, EggCollectorRV = 50, AdSupplyEggRV = 51, AdSupplyBotRV = 52,
}

/// <summary>Moments after which a short advert may follow.</summary>
public enum EInterstitialPlacement
{
    Unknown = 0, NestInterval = 1, NestExitInterval = 2, LevelUpInterval = 3, TreasureBoxInterval = 4, EliteEnemyInterval = 5, FarmInterval = 6, QuestInterval = 7,
    UpgradeInterval = 8, EggInterval = 9,
}

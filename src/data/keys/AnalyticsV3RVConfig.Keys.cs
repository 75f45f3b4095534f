/*
 * Adds string constants to AnalyticsV3RVConfig, each equal to its own name through nameof.
 * Renaming a constant therefore changes its text too, and data that still has the old text no
 * longer matches. The values are compile-time constants, so they can stand in case labels and
 * attributes, and another assembly that uses them must be rebuilt to pick up a change.
 */
namespace Corvane.Statics;

public partial class AnalyticsV3RVConfig
{
    /// <summary>
    /// nameof takes only the name of the constant and does not read its value, so the definition is
    /// not circular and gives "Shop".
    /// </summary>
    public const string Shop = nameof(Shop);
    /// <summary>
    /// String comparison with == is case-sensitive, so a hand-typed "InGameRV" does not equal this
    /// key; use the constant and let the compiler check the spelling.
    /// </summary>
    public const string IngameRV = nameof(IngameRV);
    public const string GachaBonus = nameof(GachaBonus);
    public const string PlatinumRV = nameof(PlatinumRV);
    public const string DiamondRV = nameof(DiamondRV);
    public const string MeatRV = nameof(MeatRV);
    public const string AmberRV = nameof(AmberRV);
    public const string PurpleAmberRV = nameof(PurpleAmberRV);
    public const string MutantMeatRV = nameof(MutantMeatRV);
    public const string GemRV = nameof(GemRV);
    public const string EvolutionStoneRV = nameof(EvolutionStoneRV);
    public const string LapisRV = nameof(LapisRV);
    public const string MeatBoostRV = nameof(MeatBoostRV);
    public const string AttackBoostRV = nameof(AttackBoostRV);
    public const string ExpBoostRV = nameof(ExpBoostRV);
    public const string UnknownBuffRV = nameof(UnknownBuffRV);
    public const string EggHatchingRV = nameof(EggHatchingRV);
    public const string BuildingRV = nameof(BuildingRV);
    public const string ReviveRV = nameof(ReviveRV);
    public const string TalentRV = nameof(TalentRV);
    public const string TreasureBoxRV = nameof(TreasureBoxRV);
    public const string LevelUpRewardRV = nameof(LevelUpRewardRV);
    public const string AllyTagRV = nameof(AllyTagRV);
    public const string UpgradeRV = nameof(UpgradeRV);
    public const string EasterEventMissionRV = nameof(EasterEventMissionRV);
    public const string EasterEventShopRV = nameof(EasterEventShopRV);
    public const string ObtainEggRV = nameof(ObtainEggRV);
    public const string CargoRV = nameof(CargoRV);
    public const string WeeklyStoreRV = nameof(WeeklyStoreRV);
    public const string MonthlyStoreRV = nameof(MonthlyStoreRV);
    public const string ChainOfferRV = nameof(ChainOfferRV);
    public const string ShopCloseRV = nameof(ShopCloseRV);
    public const string StoreGemRV = nameof(StoreGemRV);
    public const string MythicDailyMissionRV = nameof(MythicDailyMissionRV);
    public const string MythicWeeklyMissionRV = nameof(MythicWeeklyMissionRV);
    public const string MythicDragonTrialRV = nameof(MythicDragonTrialRV);
    public const string DragonStoneTryRV = nameof(DragonStoneTryRV);
    public const string HuntingGoatBoostRV = nameof(HuntingGoatBoostRV);
    public const string HuntingPteroBoostRV = nameof(HuntingPteroBoostRV);
    public const string HuntingGoatSpawnRV = nameof(HuntingGoatSpawnRV);
    public const string HuntingPteroSpawnRV = nameof(HuntingPteroSpawnRV);
    public const string BellRV = nameof(BellRV);
    public const string WingRV = nameof(WingRV);
    public const string DispatchSkipRV = nameof(DispatchSkipRV);
}

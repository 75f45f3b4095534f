namespace Corvane.Statics;

public partial class AnalyticsV3RVConfig
{
    public const string
        Shop = nameof(Shop), IngameRV = nameof(IngameRV), GachaBonus = nameof(GachaBonus), PlatinumRV = nameof(PlatinumRV), DiamondRV = nameof(DiamondRV),
        MeatRV = nameof(MeatRV), AmberRV = nameof(AmberRV), PurpleAmberRV = nameof(PurpleAmberRV), MutantMeatRV = nameof(MutantMeatRV), GemRV = nameof(GemRV),
        EvolutionStoneRV = nameof(EvolutionStoneRV), LapisRV = nameof(LapisRV), MeatBoostRV = nameof(MeatBoostRV), AttackBoostRV = nameof(AttackBoostRV),
        ExpBoostRV = nameof(ExpBoostRV), UnknownBuffRV = nameof(UnknownBuffRV), EggHatchingRV = nameof(EggHatchingRV), BuildingRV = nameof(BuildingRV),
        ReviveRV = nameof(ReviveRV), TalentRV = nameof(TalentRV), TreasureBoxRV = nameof(TreasureBoxRV), LevelUpRewardRV = nameof(LevelUpRewardRV),
        AllyTagRV = nameof(AllyTagRV), UpgradeRV = nameof(UpgradeRV), EasterEventMissionRV = nameof(EasterEventMissionRV), EasterEventShopRV = nameof(EasterEventShopRV),
        ObtainEggRV = nameof(ObtainEggRV), CargoRV = nameof(CargoRV), WeeklyStoreRV = nameof(WeeklyStoreRV), MonthlyStoreRV = nameof(MonthlyStoreRV),
        ChainOfferRV = nameof(ChainOfferRV), ShopCloseRV = nameof(ShopCloseRV), StoreGemRV = nameof(StoreGemRV), MythicDailyMissionRV = nameof(MythicDailyMissionRV),
        MythicWeeklyMissionRV = nameof(MythicWeeklyMissionRV), MythicDragonTrialRV = nameof(MythicDragonTrialRV), DragonStoneTryRV = nameof(DragonStoneTryRV),
        HuntingGoatBoostRV = nameof(HuntingGoatBoostRV), HuntingPteroBoostRV = nameof(HuntingPteroBoostRV), HuntingGoatSpawnRV = nameof(HuntingGoatSpawnRV),
        HuntingPteroSpawnRV = nameof(HuntingPteroSpawnRV), BellRV = nameof(BellRV), WingRV = nameof(WingRV), DispatchSkipRV = nameof(DispatchSkipRV);
}

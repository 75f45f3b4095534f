/*
 * Takes a station's brew from its price to its reward. TryRefine charges the cost and stamps the
 * start, TrySkipRefine charges for the remaining time and moves the start back, and
 * TryClaimRefineReward marks the station as rewarded, hands out the ability and leads on to the
 * show. Both payments go through TryPay, and the state is kept in the building's saved segment. A
 * brew that ends by itself is noticed by UpdateRefineStatus, which the manager's status loop
 * calls.
 */
namespace Tallgrove.World;

/// <summary>A station that has all it wants brews for a while, and pays with strength.</summary>
public sealed partial class GeneratorQuestManager
{
    /// <summary>The shop remembers by them where it was asked for.</summary>
    private const int FIRST_BUTTON_ID = 9999;

    /// <summary>
    /// A configured number that is not a defined currency, or is zero or less, falls back to Gem.
    /// </summary>
    private static ECurrencyType SkipCurrency =>
        (ECurrencyType)RemoteConfigCacher.GetInt(RemoteConfig.GENERATOR_REFINE_TIMESKIP_COST_TYPE, 0) is var type
        && Enum.IsDefined(type)
        && type > 0
            ? type
            : ECurrencyType.Gem;

    /// <summary>Only one that has everything, and whose brew can be paid.</summary>
    public static bool TryRefine(GeneratorBuildingInfo? building) => Instance?.OnTryRefine(building) ?? false;

    /// <summary>False when it cannot be skipped now, or nobody has set a price.</summary>
    public static bool TryGetSkipRefineCost(GeneratorBuildingInfo? building, out CostInfo cost)
    {
        // Set first, so that a caller who gets false holds an empty cost.
        cost = default;
        var unit = RemoteConfigCacher.GetFloat(RemoteConfig.GENERATOR_REFINE_TIMESKIP_TIME, 0);
        if (building is not { IsActivated: true, IsRefining: true } || unit <= 0)
            return false;
        // The time is rounded to whole units, halves to the even number: with a unit of 60
        // seconds, 3600 seconds are 60 units, 90 seconds are 2, and 20 seconds are 0, which makes
        // the skip free. The count is still a double here, so the product below is capped before
        // it is cast and cannot overflow.
        var units = Math.Min(Math.Round(building.RemainRefineTime.TotalSeconds / unit), int.MaxValue);
        cost = new CostInfo(
            SkipCurrency,
            (int)Math.Min(units * RemoteConfigCacher.GetInt(RemoteConfig.GENERATOR_REFINE_TIMESKIP_TIMEPERCOST, 0), int.MaxValue)
        );
        return true;
    }

    public static bool TrySkipRefine(GeneratorBuildingInfo? building) => Instance?.OnTrySkipRefine(building) ?? false;

    public static bool TryClaimRefineReward(GeneratorBuildingInfo? building) => Instance?.OnTryClaimRefineReward(building) ?? false;

    private bool OnTryRefine(GeneratorBuildingInfo? building)
    {
        // The state is checked before the price, so a station that is not ready is not charged.
        if (
            building is not { IsRefinable: true }
            || !TryPay(building.Def.RefineCostInfos, building, EShopPurchaseLocation.Generator_Refine)
        )
            return false;
        (building.Segment.IsStartedRefine, building.Segment.StartRefineAtUTC) = (true, GameClock.Now);
        ReserveSave();
        EventCollector.AddEventCount(EGlobalEventType.Refine_Start, 1, building.ID); // a quest that this completes writes the price
        RefreshField(building);
        return true;
    }

    private bool OnTrySkipRefine(GeneratorBuildingInfo? building)
    {
        // The building is known not to be null once a cost was found, which is why it is used
        // without a check below.
        if (!TryGetSkipRefineCost(building, out var cost) || !TryPay([cost], building!, EShopPurchaseLocation.Generator_Refine_Skip))
            return false;
        // The earliest possible start makes the brew count as long over, so the station goes on to
        // its reward through the same state as one that has waited.
        building!.Segment.StartRefineAtUTC = default;
        ReserveSave();
        RefreshField(building);
        return true;
    }

    /// <summary>The price is written with what it buys.</summary>
    private bool TryPay(IReadOnlyList<CostInfo> costs, GeneratorBuildingInfo building, EShopPurchaseLocation location)
    {
        if (!CurrencyManager.CanAffordCost(costs, out var missing))
        {
            // The popup's refresh goes along as a callback, so the page can redraw its prices when
            // the player has got what was missing.
            ShopManager.TellMissing(FIRST_BUTTON_ID + (int)location, location, missing ?? [], RefreshPopupView);
            return false;
        }
        // An empty list passes here too. Nothing is spent and no analytics are sent for a free
        // step.
        if (costs.All(static cost => cost.Amount < 1))
            return true;
        // Not saved at once: the callers reserve a save after they have changed the segment, so
        // price and progress go together. The source name comes from the ID, so 100 gives gn11,
        // while the analytics detail uses the station's Order.
        var isPaid = CurrencyManager
            .Use(costs, new UseSource(ESpendLocationType.generator, $"gn{building.ID / 10 + 1}"), isSaveImmediately: false)
            .Success;
        if (isPaid)
            AnalyticsHelper.ResourcesMeaningful.SendSpendAnalytics(ESpendLocationType.generator, DetailOf(building), costs);
        return isPaid;
    }

    private static string DetailOf(GeneratorBuildingInfo building) => $"gn{building.Order}";

    /// <summary>Told once for each station.</summary>
    private void UpdateRefineStatus(GeneratorBuildingInfo building)
    {
        // The stored event count serves as the mark that this was told, so the status loop can
        // call in every round.
        if (!building.IsRewardable || EventCollector.HasEventCountWithParam(EGlobalEventType.Refine_Rewardable, building.ID))
            return;
        EventCollector.AddEventCount(EGlobalEventType.Refine_Rewardable, 1, building.ID);
        RefreshField(building); // it has brewed in silence until now
    }

    private bool OnTryClaimRefineReward(GeneratorBuildingInfo? building)
    {
        if (building is not { IsActivated: true, IsRewardable: true })
            return false;
        // Must come before NotifyChanged, because GetStat counts a station's ability once
        // IsRewarded is set.
        building.Segment.IsRewarded = true;
        ReserveSave();
        EventCollector.AddEventCount(EGlobalEventType.Refine_Rewarded, 1, building.ID);
        CompleteEnemyQuest();
        PlayerStatManager.NotifyChanged();
        var reward = RefineRewardOf(building);
        RewardManager.Receive(reward, EEarnLocationType.generator, DetailOf(building), showAllyPopup: true);
        // The steps hang on each other: the result closes, then the page hides, then the show
        // plays, then the field and the toast follow. TryPlayDirect calls back even when it has
        // nothing to play, so the last step is not lost.
        RewardResultView.Show(
            [reward],
            () =>
                HideQuestPopupView(() =>
                    TryPlayDirect(
                        building.Quest.Chapter,
                        () =>
                        {
                            RefreshField(building);
                            CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade);
                        }
                    )
                )
        );
        return true;
    }

    /// <summary>As the player reads it. The lasting effect is <see cref="GetStat"/>.</summary>
    internal static RewardInfo RefineRewardOf(GeneratorBuildingInfo building) =>
        new(
            ERewardType.Ability,
            (int)building.Def.AbilityTypeEnum,
            (int)(building.Def.RewardAbilityValue * (building.Def.ValueUnitEnum == EValueUnit.Percent ? 100 : 1))
        );
}

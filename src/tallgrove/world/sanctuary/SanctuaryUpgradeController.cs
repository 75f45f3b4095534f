namespace Tallgrove.World;

/// <summary>Raises a blessing by one level, for good.</summary>
/// <param name="increaseBuffLevel">Keeps the new level at once.</param>
public sealed class SanctuaryUpgradeController(Func<int, SanctuaryBuffInfo?> getBuffInfo, Action<int> increaseBuffLevel)
{
    /// <summary>False: it was not paid. Then what is missing is offered, or a notice says so.</summary>
    public bool TryUpgrade(int buildingID)
    {
        if (getBuffInfo(buildingID) is not { IsMaxLevel: false } info || info.GetCurrentBuffUpgradeInfo() is not { } row)
            return false;
        if (!CurrencyManager.CanAffordCost(row.CostInfos, out var missing))
        {
            ShopManager.TellMissing(info.ID, EShopPurchaseLocation.Sanctuary, missing!);
            return false;
        }
        var (opId, previousLevel) = (AnalyticsHelper.Ids.New(), info.Level);
        var paid = CurrencyManager.Use(
            row.CostInfos,
            new UseSource(ESpendLocationType.sanctuary, $"{buildingID}", opId),
            isSaveImmediately: false
        );
        if (!paid.Success)
            return false;
        increaseBuffLevel(buildingID); // kept before the price: whoever is stopped in between has lost nothing
        CurrencyManager.SaveImmdiately();
        SendSpendAnalytics(ESpendLocationType.sanctuary, $"sanctuary_{info.ID}", row.CostInfos);
        AnalyticsHelper.Facility.SendEvent_SanctuaryUpgrade(
            opId,
            buildingID,
            info.ID,
            previousLevel,
            info.Level,
            info.Level - previousLevel,
            paid.CostTypeCount
        );
        return true;
    }
}

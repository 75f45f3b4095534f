/*
 * Sells bot upgrades in a popup and brings the result into the field when it closes.
 * ShowUpgradePopup turns off damage and listens for currency; TryUpgrade pays, raises the level
 * and saves; LeaveShop ends the listening, has missing bots made, refreshes the others, finishes
 * the spend records and may start an offer. Two flags carry over what happened in between: whether
 * a bot count has changed, and whether anything was upgraded.
 */
namespace Tallgrove.World;

public sealed partial class BotManager
{
    private readonly BotViewController_UpgradePopup _upgradeViewController = new();
    /// <summary>
    /// One per category, made at its first spend and kept for later visits; LeaveShop finishes
    /// them.
    /// </summary>
    private readonly Dictionary<EBotAbilityCategory, SpendAnalyticsSender> _spendAnalyticsSenders = [];

    /// <summary>Nobody is hurt in the field while the player is busy here.</summary>
    private SimpleRefCounter.Unit? _disableDamageRef;
    private bool _isBotCountChanged;
    /// <summary>
    /// Set back at each opening. TryStartOffer reads it after closing: an upgrade made here is one
    /// ground for an offer, having none within reach the other.
    /// </summary>
    private bool _hasUpgradeOccurredInPopup;

    /// <summary>Something there can be paid for.</summary>
    public static bool IsAvailableUpgradeAny() =>
        Instance is { } manager
        && manager._abilityInstsByType.Values.Any(static ability =>
            ability is { IsMaxLevel: false, CanUpgrade: true } && ability.GetIsActivated()
        );

    public static void ShowUpgradePopup()
    {
        if (Instance is not { _abilityInstsByType.Count: > 0 } manager)
            return;
        // Clears up after an earlier opening that was not closed; without it the handler would be
        // subscribed twice and the earlier damage reference lost before it expired.
        manager.EndUpgrades();
        manager._disableDamageRef = CharacterBase.DisableDamage();
        CurrencyManager.OnAddCurrencyAmount += manager.OnAddCurrencyAmount;
        manager._hasUpgradeOccurredInPopup = false;
        manager._upgradeViewController.ShowUpgradePopup(OnClickUpgrade, manager._abilityInstsByType, OnCloseUpgradePopup);
    }

    /// <returns>Whether it is a level better now.</returns>
    public static bool OnClickUpgrade(EBotAbilityType type) => Instance?.TryUpgrade(type) ?? false;

    public static void OnCloseUpgradePopup() => Instance?.LeaveShop();

    private bool TryUpgrade(EBotAbilityType type)
    {
        if (!_abilityInstsByType.TryGetValue(type, out var ability) || ability.IsMaxLevel)
            return false;
        var costs = ability.UpgradeCostInfos;
        if (!CurrencyManager.CanAffordCost(costs, out var missing))
        {
            ShopManager.TellMissing(
                ability.ID,
                EShopPurchaseLocation.BotUpgrade,
                missing ?? [],
                _upgradeViewController.RefreshUpgradePopup
            );
            return false;
        }
        // Taken before Upgrade, because the events report old and new side by side: from level 3
        // to 4 they tell 3, 4 and a gain of 1.
        var (opId, previous) = (AnalyticsHelper.Ids.New(), (Level: ability.CurLevel, Value: ability.CurValue));
        // Not saved yet: the new level is set first and one Save below follows for both, so a run
        // killed in between does not keep the price without the level.
        var paid = CurrencyManager.Use(costs, new UseSource(ESpendLocationType.botshop, $"{type}", opId), isSaveImmediately: false);
        if (!paid.Success)
            return false;
        AddSpendInfo(ability.CategoryType, costs);
        _upgradeViewController.ShowUpgradeResult(ability);
        ability.Upgrade();
        _saveData.SetBotAbilityLevel(type, ability.CurLevel);
        _saveData.Save(); // with the price
        _hasUpgradeOccurredInPopup = true;
        var botType = ability.CategoryType == EBotAbilityCategory.CargoBot ? "Cargo" : "Hunter";
        if (type == BotWorldInst.CountAbilityOf(ability.CategoryType))
        {
            // Only noted here; the new bots are made when the popup closes, in LeaveShop.
            _isBotCountChanged = true;
            AnalyticsHelper.Facility.SendEvent_BotGet(
                opId,
                botType,
                (long)previous.Value,
                (long)ability.CurValue,
                "nest",
                "botshop",
                paid.CostTypeCount
            );
        }
        else
            AnalyticsHelper.Facility.SendEvent_BotUpgrade(
                opId,
                botType,
                $"{type}",
                previous.Level,
                ability.CurLevel,
                ability.CurLevel - previous.Level,
                paid.CostTypeCount
            );
        if (type == EBotAbilityType.CargoBot_Count)
            EventCollector.AddEventCount(EGlobalEventType.CargoBot_UpgradeCount);
        PlayerStatManager.NotifyChanged();
        _upgradeViewController.RefreshUpgradePopup();
        return true;
    }

    private void LeaveShop()
    {
        EndUpgrades();
        if (_isBotCountChanged)
        {
            (BuildingManager.GetBuilding(EBuilding.BotShop) as Building_BotShop).Alive()?.PlayMakeBotAnim();
            _chapterResource.Alive()?.SyncBotCount();
        }
        _isBotCountChanged = false;
        // Needed even when no count has changed: the bots already there take on their new
        // abilities through this.
        _chapterResource.Alive()?.Refresh();
        foreach (var sender in _spendAnalyticsSenders.Values)
            sender.Finish();
        TryStartOffer();
    }

    /// <summary>
    /// May be called when nothing is open: a null reference is skipped, and taking off a handler
    /// that was not added does nothing.
    /// </summary>
    private void EndUpgrades()
    {
        _disableDamageRef?.Expire();
        _disableDamageRef = null;
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
    }

    private void OnAddCurrencyAmount(ECurrencyType currency, int amount)
    {
        if (_upgradeViewController.IsShowing)
            _upgradeViewController.RefreshUpgradePopup();
    }

    private void AddSpendInfo(EBotAbilityCategory category, List<CostInfo> costs)
    {
        if (!_spendAnalyticsSenders.TryGetValue(category, out var sender))
            _spendAnalyticsSenders[category] = sender = CreateSpendAnalyticsSender(
                ESpendLocationType.botshop,
                category == EBotAbilityCategory.HunterBot ? "hunter" : "cargo"
            );
        foreach (var cost in costs)
            sender.AddSpendInfo(cost.Type, cost.Amount);
    }
}

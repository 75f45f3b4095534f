/*
 * Raises the level of an ability for currency or for a rewarded video, and keeps track of one
 * visit to the page. BuyUpgrade and WatchAds each raise the level in the save and then meet in
 * AfterLevelUp, which reserves a save, counts events and refreshes the page. The fields about the
 * visit are cleared by ForgetVisit when ShowView runs, filled by purchases and videos, and read by
 * OnPopupHide, which closes the spending report and may start an advert. A video is offered only
 * once in a visit, and only for the ability in _curFocusAdsAbility.
 */
namespace Tallgrove.Progress;

/// <summary>How a level is bought: with currencies, or now and then with a video.</summary>
public abstract partial class AbilityUpgraderBase
{
    /// <summary>
    /// Compared with the level of the player, not of the ability; from 2 on, videos can be offered.
    /// </summary>
    private const int WatchAdsAvailableUserLevel = 2;
    private const int PURCHASES_BEFORE_ADVERT = 3;
    private const float SAVE_DELAY = 0.3f;

    /// <summary>
    /// Made at the first purchase and filled by later ones, so that the spending of a visit is
    /// reported together when the page closes.
    /// </summary>
    private SpendAnalyticsSender? _spendSender;
    private bool _isUpgradeDone;
    private bool _failedUpgrade;
    private bool _isWatchAds;
    private int _purchaseCount;

    /// <summary>What the player has just bought and cannot afford again: only that may a video pay for.</summary>
    private EAbilityType _curFocusAdsAbility = EAbilityType.Unknown;

    /// <summary>The page opens: what was bought before counts no longer.</summary>
    private void ForgetVisit() =>
        (_isUpgradeDone, _failedUpgrade, _isWatchAds, _purchaseCount, _curFocusAdsAbility) = (false, false, false, 0, EAbilityType.Unknown);

    /// <summary>All is paid at once, and only then does the level rise.</summary>
    public void BuyUpgrade(EAbilityType type)
    {
        // An unknown ability or a missing save is logged and does not count as a failed purchase.
        if (!TryFind(type, nameof(BuyUpgrade), out var def))
            return;
        var opId = AnalyticsHelper.Ids.New();
        var source = new UseSource(Kind.SpendLocation, $"{type}", opId) { SpendType = Kind.SpendType };
        // Read before LevelUp, since the analytics need the level from which the player came. The
        // checks below run from left to right: the player is told of missing currency only for an
        // ability that is open and has a next level, and Use, the only step that takes currency,
        // comes last.
        var previous = _abilitySave!.GetLevel(type);
        if (
            GetCosts(type) is not { } costs
            || !IsOpenedByGrade(type)
            || !IsUpgradable(type)
            || !TrySpendCurrency(def, costs)
            || CurrencyManager.Use(ToCostInfos(costs), source, isSaveImmediately: false) is not { Success: true } paid
        )
        {
            // A later success clears this, so at closing it tells that the last attempt failed.
            _failedUpgrade = true;
            return;
        }
        // From here on GetCosts gives the price of the following level, while costs still holds
        // what was paid.
        _abilitySave.LevelUp(type, def);
        foreach (var cost in costs)
            AddSpendInfoAnalytics(cost.CurrencyType, cost.Cost);
        // The first ability that becomes too dear keeps this place until the next ShowView. One
        // that has reached its last level has no price and is passed over.
        if (_curFocusAdsAbility == EAbilityType.Unknown && GetCosts(type) is not null && !CanPurchase(type))
            _curFocusAdsAbility = type;
        (_failedUpgrade, _purchaseCount) = (false, _purchaseCount + 1);
        AfterLevelUp(type, previous, opId, paid.CostTypeCount);
        RefreshIngameRVStatus();
    }

    /// <param name="doneCallback">Whether the level has risen.</param>
    public void WatchAds(EAbilityType type, Action<bool>? doneCallback)
    {
        if (!TryFind(type, nameof(WatchAds), out var def) || !IsUpgradable(type))
        {
            doneCallback?.Invoke(false);
            return;
        }
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.UpgradeRV,
            result =>
            {
                // The video ends later, and Release may have cleared the save by then.
                if (_abilitySave is null)
                {
                    doneCallback?.Invoke(false);
                    return;
                }
                // Read in the callback and not at the offer, since the level may have changed
                // while the video ran.
                var previous = _abilitySave.GetLevel(type);
                _abilitySave.LevelUp(type, def);
                // This flag and the count below are set before AfterLevelUp refreshes the page, so
                // that the row does not offer a second video.
                _isWatchAds = true;
                _abilitySave.UpdateAdsCount(Category);
                AfterLevelUp(type, previous, result.OperationId, result.CostTypeCount);
                _abilitySave.Save(); // nobody watches a video twice for it
                doneCallback?.Invoke(true);
            },
            () => doneCallback?.Invoke(false),
            waits: true
        );
    }

    /// <summary>
    /// Needs the level already raised: it reads the new level from the save and reports the
    /// difference, for example from 4 to 5 as 1.
    /// </summary>
    private void AfterLevelUp(EAbilityType type, int previous, string opId, int costTypeCount)
    {
        _isUpgradeDone = true;
        _abilitySave!.ReserveSave(SAVE_DELAY);
        EventCollector.AddEventCount(EGlobalEventType.Upgrade);
        EventCollector.AddEventCount(EGlobalEventType.Upgrade_SpecificAbility, 1, (int)type);
        PlayerStatManager.NotifyChanged();
        ShowStronger();
        var level = _abilitySave.GetLevel(type);
        AnalyticsHelper.Growth.SendEvent_AbUpgrade(opId, (int)type, (int)Category, previous, level, level - previous, costTypeCount);
    }

    private bool TryFind(EAbilityType type, string what, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AbilityDef? def)
    {
        def = GetDef(type);
        if (_abilitySave is null)
            Log.Error($"[AbilityUpgraderBase] {what} : {nameof(_abilitySave)}가 null입니다. Category({Category})");
        else if (def is null)
            Log.Error($"[AbilityUpgraderBase] {what} : 시트에 Category({Category}), Type({type})가 없습니다.");
        // True promises the caller both a definition and a save; that is why callers use
        // _abilitySave without a further check.
        return _abilitySave is not null && def is not null;
    }

    // ---- what is missing

    private bool TrySpendCurrency(AbilityDef def, IReadOnlyList<AbilityCostDef> costs) =>
        CheckCurrencyAndShowPopup(ToCostInfos(costs), def.ID, Kind.PurchaseLocation);

    /// <summary>False: the player is told what is missing.</summary>
    protected bool TrySpendCurrency(IReadOnlyList<GradeCostDef>? costDatas, int buttonId, EShopPurchaseLocation purchaseLocation) =>
        costDatas is null
        || CheckCurrencyAndShowPopup(
            costDatas.Select(static cost => new CostInfo(cost.CostType, cost.CostValue)),
            buttonId,
            purchaseLocation
        );

    private static IEnumerable<CostInfo> ToCostInfos(IReadOnlyList<AbilityCostDef> costs) =>
        costs.Select(static cost => new CostInfo(cost.CurrencyType, cost.Cost));

    /// <summary>
    /// Only compares and tells; taking the currency is left to the caller. False without a list of
    /// what is missing shows nothing.
    /// </summary>
    private bool CheckCurrencyAndShowPopup(IEnumerable<CostInfo> costs, int buttonId, EShopPurchaseLocation purchaseLocation)
    {
        if (CurrencyManager.CanAffordCost(costs, out var missing))
            return true;
        if (missing is null)
            return false;
        // If the main currency is among what is missing, the shop hears of that alone; otherwise
        // it gets the whole list.
        var main = missing.FindIndex(cost => cost.Type == Kind.Main);
        ShopManager.TellMissing(buttonId, purchaseLocation, main < 0 ? missing : [missing[main]]);
        return false;
    }

    // ---- videos

    private bool CheckAvailableAds(EAbilityType type) =>
        _abilitySave is not null
        && UserManager.Level >= WatchAdsAvailableUserLevel
        && !_isWatchAds
        && type == _curFocusAdsAbility
        && _abilitySave.IsAvailableAds(Category)
        && GetDef(type) is { } def
        && _abilitySave.GetLevel(type) < def.UseAdsMaxLevel;

    private static void OnShowRewardVideoButton() => AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.UpgradeRV);

    /// <summary>Nobody is offered a currency that has nothing to buy here.</summary>
    private void RefreshIngameRVStatus()
    {
        if (!Kind.IsOfferedOnlyInUse)
            return;
        // Without a save each ability counts as -1, so the total is not above 0 and the currency
        // is excluded too.
        if (GetTotalLevel() <= 0 || IsMaxAll())
            IngameRVManager.ExcludeCurrencyType(Kind.Main);
        else
            IngameRVManager.IncludeCurrencyType(Kind.Main);
    }

    // ---- the page closes

    protected void OnPopupHide()
    {
        // Cleared at once, so that a second closing without a new upgrade counts no event.
        if (_isUpgradeDone)
        {
            _isUpgradeDone = false;
            EventCollector.AddEventCount(EGlobalEventType.ClosePopupAfterUpgrade);
            _spendSender?.Finish();
        }
        TryTriggerIntervalAd();
    }

    /// <summary>After a spree that ended for want of currency.</summary>
    private void TryTriggerIntervalAd()
    {
        // Purchases need not follow one another: buy, buy, fail, buy, fail makes three with a
        // failure last, and the advert is tried. A video watched during the visit rules it out.
        if (!_isWatchAds && _failedUpgrade && _purchaseCount >= PURCHASES_BEFORE_ADVERT)
            IntervalAdManager.TryTriggerAd(EInterstitialPlacement.UpgradeInterval, null);
    }

    private void AddSpendInfoAnalytics(ECurrencyType currency, int amount) =>
        (_spendSender ??= NewSpendSender()).AddSpendInfo(currency, amount);

    /// <summary>A grade is told at once.</summary>
    protected void SendGradeSpendAnalytics(IReadOnlyList<GradeCostDef> costDatas)
    {
        // A sender of its own keeps the grade's costs out of the report that gathers the visit's
        // ability purchases.
        var sender = NewSpendSender();
        foreach (var cost in costDatas)
            if (cost.CostValue > 0)
                sender.AddSpendInfo(cost.CostType, cost.CostValue);
        sender.Finish();
    }

    /// <summary>
    /// Lets a grade count as an upgrade when the page closes, though it does not add to
    /// _purchaseCount.
    /// </summary>
    protected void TellGradeBought() => _isUpgradeDone = true;

    private SpendAnalyticsSender NewSpendSender() => CreateSpendAnalyticsSender(Kind.SpendLocation, "upgrade");
}

/*
 * Adds cards to friends, lets new ones join, and sells levels for cards and currency. A gain
 * enters through TryAddAllyExp or TryCollectAlly; both send a newcomer through Collect and end in
 * AfterCardsChanged, which reserves the save. TryLevelUpAlly runs its checks first, then pays,
 * raises the level and leaves effects, notices, quest counts and save to AfterLevelUp. Refuse is
 * the shared way out for a request that fails. The last members answer what automatic play may do,
 * without changing anything.
 */
namespace Tallgrove.Allies;

/// <summary>Cards make friends, and friends stronger.</summary>
public sealed partial class AllyManagementManager
{
    private readonly SpendAnalyticsSender _spendUpgradeSender = CreateSpendAnalyticsSender(ESpendLocationType.ally_upgrade, "upgrade");

    /// <param name="addedExp">How many cards. The one with which a friend joins counts too.</param>
    /// <param name="autoCollect">Whether it joins; otherwise nothing happens for one who has not.</param>
    public static bool TryAddAllyExp(
        int allyID,
        int addedExp,
        EEarnLocationType earnLocation,
        string? earnDetail,
        int fromEggID,
        bool autoCollect,
        AnalyticsHelper.RewardReceipt? receipt
    )
    {
        if (GetAlly(allyID) is not AllyInst ally)
            return false;
        return s_loaded!.AddCards(ally, addedExp, (earnLocation, earnDetail, fromEggID), autoCollect, receipt);
    }

    /// <summary>Without a card.</summary>
    public static bool TryCollectAlly(int allyID)
    {
        if (GetAlly(allyID) is not AllyInst ally)
            return false;
        if (ally.IsCollected)
            return true;
        var manager = s_loaded!;
        // Unlike AddCards, this path adds no experience, raises no Ally_GetGrade count and skips
        // the first-of-its-rarity event.
        manager.Collect(ally);
        manager.AfterCardsChanged();
        if (ProgramLoader.IsLoaded)
            AnalyticsHelper.Ally.SendEvent_AllyGet(
                AnalyticsHelper.Ids.New(),
                allyID,
                ally.RarityType,
                ally.Level,
                source: "unknown",
                detail: "collect",
                hatchId: null
            );
        return true;
    }

    private bool AddCards(
        AllyInst ally,
        int count,
        (EEarnLocationType Location, string? Detail, int EggID) source,
        bool autoCollect,
        AnalyticsHelper.RewardReceipt? receipt
    )
    {
        // Read before Collect changes it; the event at the end still needs to know whether the
        // friend has just joined.
        var isNew = !ally.IsCollected;
        if (isNew && !autoCollect)
            return false;
        if (isNew)
        {
            // Has to come before Collect: the check looks for a collected friend of the same
            // rarity and would otherwise find the newcomer itself.
            SendAllyUnlockedEvent(ally, source);
            Collect(ally);
        }
        // The whole count becomes experience, also for a newcomer: one who joins with 5 cards gets
        // AddExp(5), and the quest count for its rarity rises by 5.
        ally.AddExp(count);
        EventCollector.AddEventCount(EGlobalEventType.Ally_GetGrade, count, (int)ally.RarityType);
        AfterCardsChanged();
        if (!isNew || !ProgramLoader.IsLoaded)
            return true;
        var (location, detail) = (source.Location.ToString(), string.IsNullOrEmpty(source.Detail) ? "unknown" : source.Detail);
        if (receipt is not null)
            receipt.AddEvent_AllyGet(ally.ID, ally.RarityType, ally.Level, location, detail);
        else
            AnalyticsHelper.Ally.SendEvent_AllyGet(AnalyticsHelper.Ids.New(), ally.ID, ally.RarityType, ally.Level, location, detail, null);
        return true;
    }

    /// <summary>
    /// Marks the friend as joined, counts it for quests and works out the ownership effects over
    /// the whole dictionary again. It neither saves nor raises EvtAllyAdd, so a caller has to
    /// follow it with AfterCardsChanged.
    /// </summary>
    private void Collect(AllyInst ally)
    {
        ally.Collect();
        EventCollector.AddEventCount(EGlobalEventType.Ally_GetSpecific, 1, ally.ID);
        AllyOwnershipEffect.RecalculateAll(_allyDict, notifyChanged: true);
        CombatStatToastViewManager.FollowQuietly();
    }

    /// <summary>
    /// Runs once experience and joining are settled, since the statue grade is worked out from
    /// AllyLevelSum and listeners may look at the new state.
    /// </summary>
    private void AfterCardsChanged()
    {
        AllyStatueGradeManager.CalStatueGrade(AllyLevelSum);
        RefreshAutoSetNotice();
        Guard.TellAll(EvtAllyAdd);
        _saveData.ReserveSave(SAVE_DELAY);
    }

    /// <summary>The first of each rarity. The friend whom the guide brings does not count.</summary>
    private void SendAllyUnlockedEvent(AllyInst newcomer, (EEarnLocationType Location, string? Detail, int EggID) source)
    {
        // One collected friend of the rarity is enough to stay silent, except the guided one among
        // the Common. If that one alone has joined, the next Common still sends the event.
        var guided = DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID);
        foreach (var ally in _allyDict.Values)
            if (
                ally.IsCollected
                && ally.RarityType == newcomer.RarityType
                && (ally.RarityType != EAllyRarityType.Common || ally.ID != guided)
            )
                return;
        AnalyticsHelper.AllyMeaningful.SendAllyUnlockedSpecificGradeEvent(
            source.EggID,
            newcomer.RarityType,
            source.Location,
            source.Detail
        );
    }

    // ---- levels

    /// <summary>One level for its cards and price.</summary>
    internal bool TryLevelUpAlly(IAllyInst? iAlly)
    {
        if (iAlly is not AllyInst ally)
            return Refuse("ally가 null입니다.");
        if (!ally.IsCollected)
            return Refuse("보유하고 있지 않은 동료입니다.", LocaleKey.TOAST_NEED_COLLECT);
        if (ally.IsMaxLevel)
            return Refuse("최대 레벨입니다.", LocaleKey.TOAST_MAX_LEVEL_ALLY);
        if (!ally.IsFillExp)
            return Refuse("경험치가 부족합니다.", LocaleKey.TOAST_NOT_ENOUGH_CARD);
        // Kept from before the purchase: the event below needs the old level, so a rise from 4 to
        // 5 is sent as 4, 5 and 1.
        var (type, price, level) = (ally.UpgradePriceType, ally.UpgradePrice, ally.Level);
        if (type is ECurrencyType.Ads or ECurrencyType.Unknown)
        {
            Logger.Error(nameof(TryLevelUpAlly), $"동료 레벨업에서 지원하지 않는 재화입니다. ({type})");
            return false;
        }
        if (!CurrencyManager.CanAffordCost(type, price))
        {
            Logger.Log(nameof(TryLevelUpAlly), $"재화가 부족합니다. ({type})/({price})");
            OfferCurrency(ally.ID, type, price, isDetail: true);
            return false;
        }
        // One ID goes to the payment and to the level-up event, so the two can be matched.
        var opID = AnalyticsHelper.Ids.New();
        var payment = CurrencyHelper.UseCurrency(
            type,
            price,
            new UseSource(ESpendLocationType.ally_upgrade, $"{ally.ID}", opID) { SpendType = ECurrencySpendType.UpgradeAlly }
        );
        if (!payment.Success)
            return Refuse("재화 소모에 실패했습니다.", LocaleKey.TOAST_PURCHASE_FAIL);
        if (!ally.TryLevelUp())
            return Refuse("레벨업에 실패했습니다.");
        _spendUpgradeSender.AddSpendInfo(type, price);
        AfterLevelUp(ally);
        AnalyticsHelper.Ally.SendEvent_AllyLvUp(
            opID,
            ally.ID,
            ally.RarityType,
            level,
            ally.Level,
            ally.Level - level,
            payment.CostTypeCount,
            ally.CombatPower
        );
        if (IsOnboardingPlaying)
            SendFunnelHelper.SendTutorialBySpecificCase(9);
        return true;
    }

    /// <summary>
    /// Effects are worked out before the stat toast, which comes last. The auto-set notice is
    /// dropped because a level can change who is strongest.
    /// </summary>
    private void AfterLevelUp(AllyInst ally)
    {
        AllyOwnershipEffect.RecalculateAll(_allyDict, notifyChanged: true);
        RefreshAutoSetNotice();
        _viewController?.Refresh(isDetail: false);
        AllyStatueGradeManager.CalStatueGrade(AllyLevelSum);
        EventCollector.AddEventCount(EGlobalEventType.Ally_UpgradeSpecific, 1, ally.ID);
        EventCollector.AddEventCount(EGlobalEventType.Ally_UpgradeAny);
        EventCollector.AddEventCount(EGlobalEventType.Ally_FirstAchieveLevel, 1, ally.Level);
        Guard.TellAll(EvtLevelUpDone, ally);
        _saveData.ReserveSave(SAVE_DELAY);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.AllyGradeUp);
    }

    /// <summary>The shop may help; otherwise one is told.</summary>
    private void OfferCurrency(int buttonID, ECurrencyType type, int price, bool isDetail)
    {
        var isHelped = ShopManager.TryShowCurrencyPopup(
            buttonID,
            EShopPurchaseLocation.AllyUpgrade,
            [new InsufficientCurrencyTypeSelector.CurrencyInfo(type, price)],
            () => _viewController?.Refresh(isDetail)
        );
        if (!isHelped)
            ShowToast(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY);
    }

    /// <summary>
    /// Returns false in every case, so that a check can refuse in one statement. The compiler fills
    /// in caller with the name of the refusing method for the log; leave it out when calling.
    /// </summary>
    private bool Refuse(string log, string? toastKey = null, [System.Runtime.CompilerServices.CallerMemberName] string caller = "")
    {
        Logger.Log(caller, log);
        if (toastKey is not null)
            ShowToast(toastKey);
        return false;
    }

    // ---- for those that play by themselves

    /// <summary>Somebody in the cave is waiting for a visit.</summary>
    public static bool CanAutoPlayVisit => AllyAutoPlayHelper.FindGrowthAlly(AllySet) is not null;

    public static bool CanAutoPlayUpgrade(IAllyInst? ally) =>
        ally is { IsCollected: true, IsMaxLevel: false, IsUpgradable: true } && IsAutoPlayUpgradeCurrency(ally.UpgradePriceType);

    /// <summary>
    /// Prices in other currencies are left to the player: EvolutionStone, for one, gives false even
    /// if the friend is upgradable.
    /// </summary>
    public static bool IsAutoPlayUpgradeCurrency(ECurrencyType type) =>
        type is ECurrencyType.Meat or ECurrencyType.Amber or ECurrencyType.MutantMeat;
}

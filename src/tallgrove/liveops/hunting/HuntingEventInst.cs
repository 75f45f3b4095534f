/*
 * Holds the state of one hunt on top of its saved segment, which is changed in place. Currency
 * comes in through SetCurrencyAmount, which also moves the ranking. That amount decides how many
 * steps can be claimed, and UpdateClaimIndex pays them and adds their abilities. The methods for
 * the field keep counts and snapshots for later. ReserveSave or Save follows each change to the
 * segment made here, so new setters must do the same.
 */
namespace Tallgrove.LiveOps;

/// <summary>The hunt that is on: what the player has brought home, which place that is, and which steps he has taken.</summary>
public sealed class HuntingEventInst
{
    private const int ABILITY_REWARD_INFO_FACTOR = 100;

    private static readonly Dictionary<ECurrencyType, string> CURRENCY_DETAIL_DICT = new()
    {
        [ECurrencyType.GoatBell] = "hunting_goat",
        [ECurrencyType.PteroWing] = "hunting_pterosaur",
    };

    private readonly HuntingEventSaveData _saveData;
    private readonly Ranking _rankingInst;

    public HuntingEventInst(HuntingEventDef def, HuntingEventSaveData saveData, StartedSaveSegment saved)
    {
        (Def, _saveData, Saved) = (def, saveData, saved);
        _rankingInst = new Ranking(def.RankingGroup, saved.RankingSaveSegment);
        // Steps claimed in an earlier session are added again, since the abilities are not saved.
        Abilities.Add(def.ProgressGroup, ClaimIndex);
    }

    public HuntingEventDef Def { get; }
    public StartedSaveSegment Saved { get; }
    public HuntingAbilities Abilities { get; } = new();

    public int EventID => Def.ID;
    public long UniqueID => Saved.UniqueID;
    public DateTime StartDateUTC => Saved.StartedDateUTC;
    public DateTime EndDateUTC => Saved.EndDateUTC;
    public TimeSpan RemainTime => EndDateUTC - DateTimeHelper.UtcNow;
    /// <summary>
    /// True from the exact moment of the end. It is worked out at each call, so it can change
    /// between two of them.
    /// </summary>
    public bool IsEndReady => RemainTime <= TimeSpan.Zero;
    public DateTime LastPurchaseUTC => LiveOpsEvent.GetLastPurchase(StartDateUTC, EndDateUTC);

    public int ClaimIndex => Saved.ClaimIndex;
    public int CurrenyAmount => Saved.CurrenyAmount;

    /// <summary>The last step that so much is enough for; -1 for none.</summary>
    public int ClaimableIndex => (Def.ProgressGroup?.CountReached(CurrenyAmount) ?? 0) - 1;
    /// <summary>
    /// 1 where there are no steps or none has been reached.
    /// </summary>
    public int BuildingLevel => Def.ProgressGroup?.GetCurrent(CurrenyAmount)?.BuildingLevel ?? 1;

    public int CurrRank => _rankingInst.CurrRank;
    public int NeedCurrencyToNextTier => _rankingInst.NeedCurrencyToNextTier;
    public RankingTierData? CurrTier => _rankingInst.CurrTier;
    public IReadOnlyList<IRankingViewData> Tiers => _rankingInst.Tiers;

    /// <summary>Empty when its resources lack it.</summary>
    public string GetPath(ELiveOpsResourceKey key) => Def.ResourceGroup?.Get(key, 0)?.PrefabPath ?? "";

    public string GetCurrencyDetail() => CURRENCY_DETAIL_DICT.GetValueOrDefault(Def.CurrencyType, "hunting");

    /// <summary>As events name this run.</summary>
    public AnalyticsHelper.LiveEventRun Run => AnalyticsHelper.LiveEvent.Run(AnalyticsHelper.LiveEvent.HUNT, EventID, UniqueID, EndedCount);
    public int EndedCount => _saveData.GetEndedEventCount(EventID);

    public void CalcRanking() => _rankingInst.Calculate(CurrenyAmount, EndDateUTC);

    public void SetCurrencyAmount(int currencyAmount)
    {
        // The ranking reads the saved amount, so it is calculated after the change and before the
        // save.
        Saved.CurrenyAmount = currencyAmount;
        CalcRanking();
        _saveData.Save();
    }

    /// <summary>Between the last step that was taken and the next one. Beyond 1: the next one waits.</summary>
    public float CalProgress()
    {
        // An index below -1 lies before the first step and would make the lookup of the next one
        // fail.
        if (Def.ProgressGroup is not { Count: > 0 } steps || ClaimIndex < -1)
            return 0;
        if (ClaimIndex >= steps.Count - 1)
            return 1;
        // With -1 claimed it starts from 0. If steps need 100 and 250 and the first is taken, 160
        // gives 60 / 150 = 0.4. An amount of 310 gives 1.4.
        var (from, to) = (steps[ClaimIndex]?.NeedCurrencyAmount ?? 0, steps[ClaimIndex + 1]!.NeedCurrencyAmount);
        // Two steps that need the same amount would divide by zero; they count as full.
        return to > from ? (float)(CurrenyAmount - from) / (to - from) : 1;
    }

    // ---- steps

    /// <summary>Takes all steps up to this one. What they pay and that they are taken is written together.</summary>
    /// <returns>What to show.</returns>
    public List<RewardInfo> UpdateClaimIndex(int claimIndex)
    {
        // The first index is kept now, because the loop below moves ClaimIndex and the list to
        // show is cut out afterwards.
        var (steps, first) = (Def.ProgressGroup, ClaimIndex + 1);
        // Limited to the last step there is. If nothing new is left, the method returns before it
        // saves or announces anything.
        var last = Math.Min(claimIndex, (steps?.Count ?? 0) - 1);
        if (last < first)
            return [];
        var receipts = new List<AnalyticsHelper.RewardReceipt>();
        SaveDataManager.SaveTogether(() =>
        {
            while (ClaimIndex < last)
            {
                var step = steps![ClaimIndex + 1]!;
                // Made before the index goes up, so it reports the last step taken before this
                // one.
                receipts.Add(CreateReceipt("Progress", step.ID, ClaimIndex, null));
                Pay(step.RewardInfo, receipts[^1]);
                Abilities.Add(step);
                // Moves the loop on; a step must be paid and its ability added before it counts as
                // taken.
                Saved.ClaimIndex++;
                AnalyticsHelper.LiveEventMeaningful.SendHuntingEventRewardClaim(this, EndedCount);
            }
            _saveData.ReserveSave();
        });
        // Sent after the common save, when the payments have gone through.
        receipts.ForEach(static receipt => receipt.SendEvent_RewardClaim());
        PlayerStatManager.NotifyChanged();
        // Claimed up to 2 and now up to 4: first is 3, so the first five are taken and three
        // skipped, which leaves steps 3 and 4.
        return GetShown([.. steps!.Take(last + 1).Skip(first)]);
    }

    /// <param name="claimType">"Progress" for a step, "Rank" for the place at the end.</param>
    /// <param name="claimIndex">The last step that had been taken before.</param>
    public AnalyticsHelper.RewardReceipt CreateReceipt(string claimType, int rewardID, int claimIndex, long? rank)
    {
        // Kept at creation. The receipt is sent later, when the count of ended runs may already
        // include this one.
        var run = Run;
        return new(Send, operationId: null, claimId: null, parent: null, isGeneric: false, isEggHatch: false);

        void Send(AnalyticsHelper.RewardReceipt receipt, int index, int count, ERewardType type, int id, long amount) =>
            AnalyticsHelper.LiveEvent.SendEvent_EventClaim(
                run,
                receipt,
                claimType,
                rewardID,
                index,
                count,
                type,
                id,
                amount,
                eventRank: rank,
                eventProgress: claimIndex
            );
    }

    /// <summary>Belongs together with what the player did for it.</summary>
    public void Pay(RewardInfo reward, AnalyticsHelper.RewardReceipt receipt)
    {
        // A step may carry no reward besides its ability, so an invalid one is passed over without
        // an error.
        if (!reward.IsValid)
            return;
        RewardManager.Apply(reward, EEarnLocationType.events, GetCurrencyDetail(), receipt, showAllyPopup: true);
        if (reward.Type == ERewardType.Currency)
            EventCollector.AddEventCount(EGlobalEventType.Earn_HuntingEvent, reward.Value, reward.Param);
    }

    /// <summary>Friends, what the player has become better at, and currencies. Eggs open unseen.</summary>
    private static List<RewardInfo> GetShown(List<HuntingProgressDef> steps)
    {
        // Only percent abilities are shown. The reward takes a whole number, so the value is
        // scaled by 100 and two decimals survive: 2.5 becomes 250.
        var abilities = steps
            .Where(static step => step is { ValueUnitEnum: EValueUnit.Percent, AbilityTypeEnum: not EAbilityType.Unknown })
            .Select(static step => new RewardInfo(
                ERewardType.Ability,
                (int)step.AbilityTypeEnum,
                (int)MathF.Round(step.RewardAbilityValue * ABILITY_REWARD_INFO_FACTOR)
            ));
        // Friends stay single and come first. Abilities and currencies are grouped, so several
        // steps of one kind need not fill several places.
        return [.. Paid(ERewardType.Ally), .. RewardResultView.GetGroupedRewards([.. abilities, .. Paid(ERewardType.Currency)])];

        IEnumerable<RewardInfo> Paid(ERewardType type) =>
            steps.Select(static step => step.RewardInfo).Where(reward => reward.IsValid && reward.Type == type);
    }

    // ---- in the field

    public void OnHuntingEnemyKilled(EHuntingEnemyType type)
    {
        Saved.AddKill(type);
        _saveData.ReserveSave();
    }

    /// <param name="mul">With what the carried ones were multiplied.</param>
    public void OnNestSplit(ECurrencyType currencyType, int baseCargo, int mul)
    {
        // Cargo of another currency, or brought home after the end, is not part of this hunt's
        // figures.
        if (currencyType != Def.CurrencyType || IsEndReady)
            return;
        Saved.CurrencyEarnedNest = MathUtil.Sum(Saved.CurrencyEarnedNest, baseCargo);
        // The share that the multiplier added: 10 carried with 3 gives 10 to the nest and 20 to
        // the boost. The sum is done in long and capped, so it can't overflow into a negative
        // number.
        Saved.CurrencyEarnedBoost = (int)Math.Min(Saved.CurrencyEarnedBoost + (long)baseCargo * (mul - 1), int.MaxValue);
        _saveData.ReserveSave();
    }

    public void OnAdSupply(int amount)
    {
        Saved.CurrencyEarnedAdSupply = MathUtil.Sum(Saved.CurrencyEarnedAdSupply, amount);
        _saveData.ReserveSave();
    }

    public void OnIap(int amount, EShopCategory shopCategory)
    {
        Saved.CurrencyEarnedIap = MathUtil.Sum(Saved.CurrencyEarnedIap, amount);
        _saveData.ReserveSave();
    }

    /// <summary>The first rush of a hunt costs nothing.</summary>
    public bool IsFreeFieldRush => !Saved.HasUsedFreeFieldRush;

    public void OnFreeFieldRushUsed()
    {
        // Saved at once and not just reserved, so that closing the game doesn't bring the free
        // rush back.
        Saved.HasUsedFreeFieldRush = true;
        _saveData.Save();
    }

    /// <param name="snapshot">None: no rush is on.</param>
    public void OnFieldRushPersistSnapshot(FieldRushPersistSnapshot? snapshot)
    {
        // An unchanged snapshot, or none before and none now, causes no save.
        if (Saved.FieldRush?.Snapshot == snapshot)
            return;
        Saved.FieldRush = snapshot is { } rush ? new FieldRushSaveSegment(rush) : null;
        _saveData.ReserveSave();
    }

    public void OnBonusTimePersistSnapshot(BonusTimePersistSnapshot snapshot)
    {
        // The same guard as for the rush, but here there is always a snapshot to keep.
        if (Saved.BonusTime?.Snapshot == snapshot)
            return;
        Saved.BonusTime = new BonusTimeSaveSegment(snapshot);
        _saveData.ReserveSave();
    }
}

/// <summary>Bells or wings for money, in the shop for as long as the hunt lasts.</summary>
public sealed class HuntingEventShopProductInfo(HuntingEventInst inst, HuntingEventSaveData saveData) : IEventShopProductInfo
{
    public EShopCategory ShopCategoryEnum => inst.Def.EventShopProductCategoryEnum;
    public bool IsExpired => DateTimeHelper.UtcNow >= inst.LastPurchaseUTC;
    /// <summary>
    /// Looked up once when the product is made; the dates and the shown flag are read from the hunt
    /// at each call.
    /// </summary>
    public string PrefabPath { get; } = inst.GetPath(ELiveOpsResourceKey.Hunting_ShopProduct_EventCurrency);
    public bool IsFirstShown => inst.Saved.IsFirstProdcutShown;
    public DateTime EndDateUtc => inst.LastPurchaseUTC;

    public void SetFirstShown()
    {
        inst.Saved.IsFirstProdcutShown = true;
        saveData.ReserveSave();
    }
}

/*
 * Pays registered refills when their day comes and keeps their state in one
 * RefillCurrencySaveData. OnPreInit loads that data, registers the automatic refills and starts a
 * coroutine that sleeps until the soonest date is near and then pays what is due; Register does
 * the same for a single refill at once. Both ways end in TryClaim, which changes balance and step
 * together, saves them and only then reports the reward. The static methods check for
 * initialization first, so before it the queries give empty answers and the changes do nothing.
 */
using System.Collections;

namespace Tallgrove.Player;

/// <summary>
/// Brings currencies that come back by themselves after so many days, also those that fell due while the game was closed.
/// </summary>
public sealed class RefillCurrencyManager : ManagerBase<RefillCurrencyManager>
{
    /// <summary>
    /// The longest sleep, 15 minutes. It also bounds how long a newly registered refill or a
    /// changed clock can go unnoticed without ForceCheck.
    /// </summary>
    private const double REFILL_CHECK_INTERVAL_SEC_WHEN_LONG = 900;
    private const double REFILL_CHECK_ONE_MINUTE_SEC = 60;
    private const double NEAR_CHECK_SEC = 1;
    private const int RESULT_PRIORITY = 9;

    /// <summary>
    /// Filled by OnPreInit. The static methods look at IsInited, directly or through Segment,
    /// before they touch it.
    /// </summary>
    private RefillCurrencySaveData _saveData = null!;
    private Routine? _checkLoop;
    /// <summary>
    /// Set by the loop before each sleep, so it is null until the loop has made its first round.
    /// </summary>
    private DateTime? _nextCheckTimeUtc;

    /// <param name="detail">None: the number of the refill.</param>
    public static void Register(int definitionId, AnalyticsHelper.RewardReceipt? receipt, EEarnLocationType source, string? detail)
    {
        if (IsInited)
            Instance!.OnRegister(definitionId, receipt, source, detail);
        else
            Log.Error($"[{nameof(RefillCurrencyManager)} - {nameof(Register)}] Not initialized yet.");
    }

    /// <summary>
    /// A paused refill counts as not registered, because Segment does not return it. The same holds
    /// for the other queries here.
    /// </summary>
    public static bool IsRegistered(int definitionId) => Segment(definitionId) is not null;

    public static bool CanClaim(int definitionId) =>
        StaticsRefillCurrency.Get(definitionId) is { } def && (Segment(definitionId)?.CanClaim(def.Interval) ?? false);

    public static int GetCurrentStep(int definitionId) => Segment(definitionId)?.CurrentStep ?? 0;

    /// <summary>A midnight in UTC; the earliest date for what is not registered.</summary>
    public static DateTime GetNextRewardTime(int definitionId) =>
        StaticsRefillCurrency.Get(definitionId) is { } def && Segment(definitionId) is { } segment
            ? segment.GetNextRewardTime(def.Interval)
            : default;

    /// <summary>
    /// Removes the whole entry, with step, last payment and unspent amount. Registering again
    /// afterwards starts from nothing and is due at once.
    /// </summary>
    public static void Unregister(int definitionId)
    {
        if (!IsInited)
            return;
        Instance!._saveData.RemoveSegment(definitionId);
        Instance._saveData.Save();
    }

    /// <summary>It pays no more, until it is registered anew or goes on. Going on pays no day twice.</summary>
    public static void SetPaused(int definitionId, bool isPaused)
    {
        if (!IsInited)
            return;
        Instance!._saveData.SetPaused(definitionId, isPaused);
        Instance._saveData.Save();
    }

    /// <summary>What is left of all that it has paid, without what the player has earned elsewhere.</summary>
    public static int GetUnspent(int definitionId) => Segment(definitionId)?.Unspent ?? 0;

    /// <summary>
    /// Lowers only the record of what this refill has paid; the player's currency is not touched
    /// here. Without an active entry nothing happens.
    /// </summary>
    public static void Spend(int definitionId, int amount)
    {
        if (Segment(definitionId) is not { } segment)
            return;
        segment.Spend(amount);
        Instance!._saveData.ReserveSave();
    }

    /// <summary>
    /// The result may lie in the past, which means that a payment is due now. It is null when no
    /// active refill can pay.
    /// </summary>
    public static DateTime? GetSoonestNextRewardTimeUtc()
    {
        DateTime? soonest = null;
        foreach (var def in StaticsRefillCurrency.GetAll())
        {
            if (!IsRegistered(def.ID))
                continue;
            // A refill that cannot pay is left out, because TryClaim never moves its date on. Once
            // due, it would stay the soonest and keep the loop looking every second.
            if (!def.CanPay)
                Log.Error(
                    $"Invalid refill def skipped. defId: {def.ID}, CurrencyType: {def.CurrencyTypeEnum}, RefillAmount: {def.RefillAmount}"
                );
            else if (GetNextRewardTime(def.ID) is var next && (soonest is null || next < soonest))
                soonest = next;
        }
        return soonest;
    }

    public static DateTime? GetNextRefillCheckTimeUtc() => IsInited ? Instance!._nextCheckTimeUtc : null;

    /// <summary>Pays what is due now, and counts anew from here.</summary>
    public static void ForceCheck()
    {
        if (!IsInited)
            return;
        Instance!.ProcessPendingClaims();
        Instance.StartCheckLoop();
    }

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "Failed to load save data.");
            return false;
        }
        // Only refills without an active entry get a new one, so the others keep their dates and
        // steps from the last run.
        foreach (var def in StaticsRefillCurrency.GetAll())
            if (def.RegistModeEnum == ERefillCurrencyRegistMode.Auto)
                _saveData.CreateSegmentIfNotExists(def.ID, def.Interval);
        _saveData.Save();
        StartCheckLoop();
        return true;
    }

    protected override void OnRelease() => App.ReleaseCoroutine(ref _checkLoop);

    private static RefillCurrencySaveSegment? Segment(int definitionId) => IsInited ? Instance!._saveData.GetSegment(definitionId) : null;

    /// <summary>
    /// Registering what is already active creates nothing and pays only if a payment is due, so
    /// repeated calls on one day do not pay again.
    /// </summary>
    private void OnRegister(int definitionId, AnalyticsHelper.RewardReceipt? receipt, EEarnLocationType source, string? detail)
    {
        if (StaticsRefillCurrency.Get(definitionId) is not { } def)
        {
            Log.Error($"[RefillCurrencyManager - Register] Def not found. defId: {definitionId}");
            return;
        }
        _saveData.CreateSegmentIfNotExists(definitionId, def.Interval);
        var claimed = TryClaim(def, receipt, source, detail);
        // TryClaim saves only when it claims. This call also keeps a new entry for which nothing
        // was claimed.
        _saveData.Save();
        if (claimed is { } reward)
            RewardHelper.ReserveShowResultView(reward, RESULT_PRIORITY, null);
    }

    /// <summary>Step and balance are on the disk before anybody hears of it.</summary>
    private RewardInfo? TryClaim(RefillCurrencyDef def, AnalyticsHelper.RewardReceipt? receipt, EEarnLocationType location, string? detail)
    {
        // Covers both a refill that is missing or paused and one whose day has not come.
        if (_saveData.GetSegment(def.ID) is not { } segment || !segment.CanClaim(def.Interval))
            return null;
        // Leaves before Claim, so date and step stay and the refill can still pay once its
        // definition is valid.
        if (!def.CanPay)
        {
            Log.Error(
                def.CurrencyTypeEnum == ECurrencyType.Unknown
                    ? $"Invalid currency type. defId: {def.ID}"
                    : $"Invalid amount. defId: {def.ID}, amount: {def.RefillAmount}"
            );
            return null;
        }
        var (currency, cap) = (def.CurrencyTypeEnum, def.MaxAmount);
        // Without a cap the refill amount is added. With one, the balance is filled up to it
        // whatever the refill amount says: a cap of 5 with 3 in hand gives 2, and with 8 in hand
        // gives 0 and takes nothing away.
        var amount = cap < 0 ? def.RefillAmount : Math.Max(cap - CurrencyManager.GetCurrencyAmount(currency), 0);
        CurrencyChange change = default;
        // The new balance and the claimed step are saved as one. Apart, a stop in between could
        // leave a payment that is still due, or a step without its payment.
        SaveDataManager.SaveTogether(() =>
        {
            change = CurrencyManager.GetSilently(currency, amount);
            // Claimed even when the amount is 0. A player at the cap uses up this turn and waits a
            // full interval for the next.
            segment.Claim(amount);
            _saveData.Save();
            CurrencyManager.SaveImmdiately();
        });
        // The turn is used and saved, but nothing was gained, so there is nothing to report or
        // show.
        if (amount == 0)
            return null;
        detail ??= def.ID.ToString(System.Globalization.CultureInfo.InvariantCulture);
        CurrencyManager.Tell(
            change,
            amount,
            receipt?.ToGetSource(location, detail) ?? new GetSource(location, detail),
            isSaveImmediately: true
        );
        receipt?.AddReward(ERewardType.Currency, (int)currency, amount);
        // This value is for the result view. With a cap it is the level now reached, not the
        // amount added: filling 3 up to 5 records 2 in the receipt and returns 5.
        return new RewardInfo(ERewardType.Currency, (int)currency, cap < 0 ? amount : cap);
    }

    /// <summary>
    /// Pays each due refill once, however many intervals have passed, since a claim moves the date
    /// to now: after ten days away, a daily refill pays one time. The rewards are gathered so that
    /// they appear in a single view.
    /// </summary>
    private void ProcessPendingClaims()
    {
        var claimed = new List<RewardInfo>();
        foreach (var def in StaticsRefillCurrency.GetAll())
            if (TryClaim(def, null, EEarnLocationType.free, null) is { } reward)
                claimed.Add(reward);
        if (claimed.Count > 0)
            RewardHelper.ReserveShowResultView(claimed, RESULT_PRIORITY, null, LocaleKey.CURRENCY_REFILLED);
    }

    private void StartCheckLoop() => App.SwapCoroutine(ref _checkLoop, Co_RefillCheckLoop());

    /// <summary>Sleeps long while nothing is near, and looks each second in the last minute.</summary>
    private IEnumerator Co_RefillCheckLoop()
    {
        // Gives control back before the first check, so that the loop pays nothing while its
        // starter, such as OnPreInit, is still running.
        yield return null;
        while (true)
        {
            var remaining = GetSoonestNextRewardTimeUtc() is { } soonest ? (soonest - GameClock.Now).TotalSeconds : double.PositiveInfinity;
            if (remaining <= 0)
                ProcessPendingClaims();
            // With 1000 seconds left it sleeps 900, then with 100 left 40, and from 60 on one
            // second at a time. No date at all counts as infinitely far and gives 900. After a
            // payment the old remainder still applies, so the next look comes a second later and
            // finds the new date.
            var wait = remaining switch
            {
                > REFILL_CHECK_INTERVAL_SEC_WHEN_LONG => REFILL_CHECK_INTERVAL_SEC_WHEN_LONG,
                > REFILL_CHECK_ONE_MINUTE_SEC => remaining - REFILL_CHECK_ONE_MINUTE_SEC,
                _ => NEAR_CHECK_SEC,
            };
            _nextCheckTimeUtc = GameClock.Now.AddSeconds(wait);
            yield return CoroutineUtil.WaitForSeconds(wait);
        }
    }
}

/*
 * Static calls reach the one manager instance, which changes balances in CurrencySaveData and then
 * tells the rest of the game. A single earning or spending passes IsAccepted, then ApplyBalance,
 * which changes the document and reports the balance before and after, then AfterBalanceChanged,
 * which calls listeners, feeds the event counters and saves. Without an instance or its document,
 * balances read as 0 and nothing is changed. GetSilently stops once the balance is changed, so its
 * caller must hand the change to Tell for the remaining steps.
 */
namespace Tallgrove.Player;

/// <summary>Owns every balance. All features earn, spend and listen here.</summary>
public sealed class CurrencyManager : ManagerBase<CurrencyManager>
{
    private const float RESERVE_SAVE_SEC = 0.3f;

    /// <summary>Also of those who listen before the documents are there.</summary>
    private static readonly Dictionary<ECurrencyType, Action<ECurrencyType, int>> s_listeners = Restart.Emptied(
        new Dictionary<ECurrencyType, Action<ECurrencyType, int>>()
    );

    private CurrencySaveData? _saveData;

    /// <summary>The amount is that of the change, with its sign.</summary>
    public static event Action<ECurrencyType, int>? OnAddCurrencyAmount;

    /// <summary>
    /// Hands Restart a callback that drops every subscriber of the static event, because OnRelease
    /// clears only s_listeners and the document.
    /// </summary>
    static CurrencyManager() => Restart.Register(() => OnAddCurrencyAmount = null);

    public static int GetCurrencyAmount(ECurrencyType type) => Instance?.Balance(type) ?? 0;

    public static CurrencyChange Get(ECurrencyType type, int amount, GetSource source, bool isSaveImmediately) =>
        Instance?.OnGet(type, amount, source, isSaveImmediately) ?? default;

    /// <summary>Pays without a word, for who must write other documents along with it. <see cref="Tell"/> then says so.</summary>
    public static CurrencyChange GetSilently(ECurrencyType type, int amount) =>
        Instance is { } manager && manager.IsAccepted(type) ? manager.ApplyBalance(type, amount) : default;

    /// <summary>
    /// The second half of GetSilently. The change goes to analytics, while the amount feeds the
    /// counters and OnAddCurrencyAmount, so calling it twice for one change counts the earning
    /// twice.
    /// </summary>
    public static void Tell(CurrencyChange change, int amount, GetSource source, bool isSaveImmediately) =>
        Instance?.OnTell(change, amount, source, isSaveImmediately);

    /// <summary>Takes what is there, however little: ask <see cref="CanAffordCost(ECurrencyType, int)"/> first.</summary>
    public static CurrencyChange Use(ECurrencyType type, int amount, UseSource source, bool isSaveImmediately) =>
        Instance?.OnUse(type, amount, source, isSaveImmediately) ?? default;

    /// <summary>
    /// Leaves out only the SendEvent_CurUse analytics event: listeners, counters,
    /// OnAddCurrencyAmount and saving still run as for any spending.
    /// </summary>
    public static CurrencyChange UseWithoutEvent(ECurrencyType type, int amount, bool isSaveImmediately) =>
        Instance?.OnUseWithoutEvent(type, amount, isSaveImmediately) ?? default;

    /// <summary>All of it or nothing.</summary>
    public static UseResult Use(IEnumerable<CostInfo>? costInfos, UseSource source, bool isSaveImmediately = true) =>
        Instance?.OnUse(costInfos, source, isSaveImmediately) ?? default;

    /// <summary>
    /// An Unknown currency or an amount below 1 costs nothing and passes without a look at the
    /// balance. Otherwise a balance of 5 pays 5 but not 6.
    /// </summary>
    public static bool CanAffordCost(ECurrencyType type, int amount) =>
        type == ECurrencyType.Unknown || amount < 1 || GetCurrencyAmount(type) >= amount;

    /// <summary>Each cost by itself: equal currencies are not added up.</summary>
    public static bool CanAffordCost(IEnumerable<CostInfo>? costInfos, out List<CostInfo>? insufficientCosts)
    {
        // A missing list cannot be afforded, but an empty one can. The out list stays null unless
        // a cost falls short, so a null there does not by itself mean success.
        insufficientCosts = null;
        if (costInfos is null)
            return false;
        foreach (var cost in costInfos)
            if (!CanAffordCost(cost.Type, cost.Amount))
                (insufficientCosts ??= []).Add(cost);
        return insufficientCosts is null;
    }

    /// <summary>Tells the balance again and saves it.</summary>
    public static void Refresh(ECurrencyType type)
    {
        // The amount of 0 keeps both counters still, yet listeners get the current balance and
        // OnAddCurrencyAmount subscribers get a 0.
        if (type != ECurrencyType.Unknown)
            Instance?.AfterBalanceChanged(type, 0, isSaveImmediately: true);
    }

    public static void SaveImmdiately() => Instance?._saveData?.Save();

    public static void AddOnChangeListener(ECurrencyType type, Action<ECurrencyType, int> listener) =>
        s_listeners.AddListener(type, listener);

    public static void RemoveOnChangeListener(ECurrencyType type, Action<ECurrencyType, int> listener) =>
        s_listeners.RemoveListener(type, listener);

    public static void FillAllCurrencyData(string currencyTypePrefix, AnalyticsLongParamList list)
    {
        foreach (var type in GetAllCurrencyTypes() ?? [])
            list.Add($"{currencyTypePrefix}{type}", GetCurrencyAmount(type));
    }

    /// <summary>
    /// These are the live keys of the document's dictionary, so earning a currency for the first
    /// time while looping over them breaks the loop. Copy them first if the loop changes balances.
    /// </summary>
    public static IEnumerable<ECurrencyType>? GetAllCurrencyTypes() => Instance?._saveData?.SegmentKeys;

    public static void DEV_ResetAllCurrency()
    {
        // Spends each balance whole, so 250 becomes 0 by the usual route and listeners hear of it.
        // A currency that had no segment gets one holding 0.
        foreach (var type in Enum.GetValues<ECurrencyType>().Where(static type => type != ECurrencyType.Unknown).Order())
            UseWithoutEvent(type, GetCurrencyAmount(type), isSaveImmediately: true);
        SaveImmdiately();
    }

    /// <summary>Not ready without the document: one early question must not cost the balances for the whole run.</summary>
    protected override bool OnPreInit()
    {
        _saveData = SaveDataManager.GetData<CurrencySaveData>();
        if (_saveData is null)
            Log.Error("저장 데이터를 로드할 수 없습니다.");
        return _saveData is not null;
    }

    protected override void OnRelease()
    {
        s_listeners.Clear();
        _saveData = null;
    }

    private int Balance(ECurrencyType type) => _saveData?.GetCurrencyAmount(type) ?? 0;

    private CurrencyChange OnGet(ECurrencyType type, int amount, GetSource source, bool isSaveImmediately)
    {
        if (!IsAccepted(type))
            return default;
        var change = ApplyBalance(type, amount);
        OnTell(change, amount, source, isSaveImmediately);
        return change;
    }

    private void OnTell(CurrencyChange change, int amount, GetSource source, bool isSaveImmediately)
    {
        // Tell passes in changes that were made elsewhere, so type and document are checked again
        // here, although OnGet has just done so.
        if (!IsAccepted(change.Type))
            return;
        AnalyticsHelper.Resource.SendEvent_CurGet(change, source);
        AfterBalanceChanged(change.Type, amount, isSaveImmediately);
    }

    private CurrencyChange OnUse(ECurrencyType type, int amount, UseSource source, bool isSaveImmediately)
    {
        if (!IsAccepted(type))
            return default;
        // The balance stops at 0 when less is held than asked, and the returned change shows what
        // was really taken. The counters and OnAddCurrencyAmount work with the asked amount
        // instead.
        var change = ApplyBalance(type, MathUtil.Negate(amount));
        AnalyticsHelper.Resource.SendEvent_CurUse(change, source);
        AfterBalanceChanged(type, MathUtil.Negate(amount), isSaveImmediately, source.SpendType);
        return change;
    }

    private CurrencyChange OnUseWithoutEvent(ECurrencyType type, int amount, bool isSaveImmediately)
    {
        if (!IsAccepted(type))
            return default;
        var change = ApplyBalance(type, MathUtil.Negate(amount));
        AfterBalanceChanged(type, MathUtil.Negate(amount), isSaveImmediately);
        return change;
    }

    /// <summary>Everything is taken before anybody hears of it: a listener that spends in between must not leave it half paid.</summary>
    private UseResult OnUse(IEnumerable<CostInfo>? costInfos, UseSource source, bool isSaveImmediately)
    {
        if (costInfos is null)
            return default;
        // Merging has to come before the check, which looks at each cost alone: with 100 gems
        // held, two costs of 60 would both pass, but the merged 120 fails.
        var costs = MergeSameTypeCosts(costInfos);
        if (!CanAffordCost(costs, out _))
            return default;
        // Gives the whole payment one operation id, so that the analytics events of its currencies
        // can be matched. An id the caller already set is kept.
        source = source.WithOpId(source.OpId ?? AnalyticsHelper.Ids.New());
        // ConvertAll runs through the whole list at once, so every balance is down before the loop
        // below tells anybody. The plain minus cannot overflow, as merging keeps only amounts
        // above 0.
        var changes = costs.ConvertAll(cost => ApplyBalance(cost.Type, -cost.Amount));
        foreach (var change in changes)
        {
            AnalyticsHelper.Resource.SendEvent_CurUse(change, source);
            // Only reserves a save for each currency; the single save after the loop then writes
            // them together when the caller wants it at once.
            AfterBalanceChanged(change.Type, change.Delta, isSaveImmediately: false, source.SpendType);
        }
        if (isSaveImmediately)
            _saveData?.Save();
        // A list with nothing left to pay also succeeds, with a count of 0. IsCost leaves Ads,
        // Free and USD out of the count.
        return new UseResult(true, changes.Count(static change => change.IsCost));
    }

    /// <summary>In the order in which each currency first stands.</summary>
    private static List<CostInfo> MergeSameTypeCosts(IEnumerable<CostInfo> costs)
    {
        var merged = new List<CostInfo>();
        foreach (var cost in costs)
        {
            // Skipping amounts of 0 and below keeps a negative cost from paying the player, since
            // the merged amounts are negated later.
            if (cost.Amount <= 0 || cost.Type == ECurrencyType.Unknown)
                continue;
            // Gem 10, Meat 5, Gem 20 becomes Gem 30, Meat 5: the second gem cost finds place 0 and
            // replaces the entry there with the sum.
            var place = merged.FindIndex(other => other.Type == cost.Type);
            if (place < 0)
                merged.Add(cost);
            else
                merged[place] = new CostInfo(cost.Type, MathUtil.Sum(merged[place].Amount, cost.Amount));
        }
        return merged;
    }

    private bool IsAccepted(ECurrencyType type) => type != ECurrencyType.Unknown && _saveData is not null;

    /// <summary>
    /// Call it only after IsAccepted, as it relies on the document being there. The balance is read
    /// again after the change because the segment stops at 0: with 30 held, -50 gives Previous 30,
    /// Balance 0 and Delta -30.
    /// </summary>
    private CurrencyChange ApplyBalance(ECurrencyType type, int signedAmount)
    {
        var previous = Balance(type);
        _saveData!.AddCurrencyAmount(type, signedAmount);
        return new CurrencyChange(type, previous, Balance(type));
    }

    /// <summary>
    /// Expects the balance to be changed already. Saving comes after listeners and subscribers, so
    /// an immediate save also holds what they changed in the meantime.
    /// </summary>
    private void AfterBalanceChanged(
        ECurrencyType type,
        int signedAmount,
        bool isSaveImmediately,
        ECurrencySpendType spendType = ECurrencySpendType.Unknown
    )
    {
        SendChangeEvent(type);
        if (signedAmount < 0)
            EventCollector.AddEventCount(EGlobalEventType.Spend_SpecificCurrency, MathUtil.Negate(signedAmount), (int)type);
        else if (signedAmount > 0)
            EventCollector.AddEventCount(EGlobalEventType.Collect_SpecificCurrency, signedAmount, (int)type);
        Guard.TellAll(OnAddCurrencyAmount, type, signedAmount);
        if (isSaveImmediately)
            _saveData?.Save();
        else
            _saveData?.ReserveSave(RESERVE_SAVE_SEC);
        SendCurrencySpendAnalyticsEvent(type, signedAmount, spendType);
    }

    private void SendChangeEvent(ECurrencyType type)
    {
        // These listeners are given the new balance, unlike the subscribers of
        // OnAddCurrencyAmount, who are given the signed amount.
        if (s_listeners.TryGetValue(type, out var listeners))
            Guard.TellAll(listeners, type, Balance(type));
    }

    private static void SendCurrencySpendAnalyticsEvent(ECurrencyType type, int signedAmount, ECurrencySpendType spendType)
    {
        // The sign is tested first, so ConvertToEventType and its error log are reached only for
        // spending. This count is filed under the spend type, the one in AfterBalanceChanged under
        // the currency.
        if (signedAmount < 0 && type.ConvertToEventType(isSpendingEvent: true) is var eventType and not EGlobalEventType.Unknown)
            EventCollector.AddEventCount(eventType, MathUtil.Negate(signedAmount), (int)spendType);
    }
}

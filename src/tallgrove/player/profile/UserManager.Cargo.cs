/*
 * Keeps what the player carries and turns it into currency at the nest. An added amount is
 * limited, written to the live cargo and to the saved document, and then counted and reserved for
 * saving. Cargo gets OnChangeCargoAmount as its change callback, which updates the cheekful count
 * before the two events go out. Bringing home runs in a fixed order: empty the cargo and raise the
 * balances silently, save both, and only then tell listeners, event counters and analytics.
 */
namespace Tallgrove.Player;

public sealed partial class UserManager
{
    /// <summary>Something on its way home: what was carried, and what it pays there.</summary>
    private readonly record struct Deposit(ECurrencyType Currency, int Carried, int Banked, int Mul, CurrencyChange Change = default);

    /// <summary>
    /// Null until OnPreInit has the saved document, so nothing here may be called earlier.
    /// </summary>
    private Cargo _cargo = null!;
    private readonly OrderedDictionary<ECurrencyType, int> _cachedCargoDict = [];
    /// <summary>
    /// The cheek total at the last look; UpdateCargoFullState measures each gain against it.
    /// </summary>
    private long _lastCargoAmount;
    /// <summary>
    /// False until OnPostInit, so that amounts restored from the document are not counted as newly
    /// gathered.
    /// </summary>
    private bool _cargoFullStateInitialized;

    /// <summary>What is carried, or how much can be, has changed.</summary>
    public static event Action? OnChangedCargos;
    public static event Action<ISubCargo>? OnChangedCargo;

    /// <summary>Meat of both kinds shares the player's cheeks.</summary>
    public static int GetCargoCapacity(ECurrencyType currency) => Instance?.OnGetCargoCapacity(currency) ?? 0;

    /// <summary>
    /// Without a manager this is -1, which a caller can tell from carrying nothing.
    /// </summary>
    public static int GetCargoAmount(ECurrencyType currency) => Instance?._cargo.GetAmount(currency) ?? -1;

    public static IReadOnlyList<ISubCargo>? GetSubCargos() => Instance?._cargo.SubCargos;

    /// <summary>The same collection each time, filled anew.</summary>
    public static IEnumerable<KeyValuePair<ECurrencyType, int>>? GetCargoAmountAll() => Instance?.OnGetCargoAmountAll();

    /// <param name="amount">Negative takes out.</param>
    public static void AddCargoAmount(ECurrencyType currency, int amount, bool useLimit) =>
        Instance?.OnAddCargoAmount(currency, amount, useLimit);

    /// <summary>Whether one more may be picked up.</summary>
    public static bool CheckAbsorbable(ECurrencyType currency) => Instance?.OnCheckAbsorbable(currency) ?? false;

    /// <summary>From 0 to 1.</summary>
    public static float CheekFullness =>
        Instance is { } user && user.OnGetCargoCapacity(ECurrencyType.Meat) is > 0 and var capacity
            ? Math.Clamp((float)user.OccupiedCargo() / capacity, 0, 1)
            : 0;

    /// <summary>Brings everything home.</summary>
    public static void ConvertResource(bool saveIfChanged) => Instance?.OnConvertResource(saveIfChanged);

    public static void ClearCargo(ECurrencyType currency) => Instance?.OnClearCargo(currency);

    /// <summary>The document keeps it for the next start.</summary>
    public static void ClearCargoAll()
    {
        // Walks over a copy, so a clear that leads to a change of the list cannot break the loop.
        foreach (var subCargo in Instance?._cargo.SubCargos.ToArray() ?? [])
            subCargo.Clear();
    }

    public static void RefreshCargoAll() => Guard.TellAll(OnChangedCargos);

    /// <summary>
    /// The stat is rounded down, so 12.9 holds 12. A currency with no rule is logged and gets 0,
    /// and with that limit an add leaves the carried amount as it was.
    /// </summary>
    private int OnGetCargoCapacity(ECurrencyType currency)
    {
        var kind = CurrencyKind.Of(currency);
        if (kind.IsInCheeks)
            return (int)MathF.Floor(StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)EStatType.Capacity));
        if (kind.IsUnlimited)
            return int.MaxValue;
        Logger.Error(nameof(GetCargoCapacity), $"{currency}에 대응되는 최대 보관 개수가 정해지지 않았습니다.");
        return 0;
    }

    private OrderedDictionary<ECurrencyType, int> OnGetCargoAmountAll()
    {
        // A result kept from an earlier call changes here as well, so copy it to compare. Add
        // throws on a repeated key, so SubCargos must hold each currency once.
        _cachedCargoDict.Clear();
        foreach (var subCargo in _cargo.SubCargos)
            _cachedCargoDict.Add(subCargo.CurrencyType, subCargo.Amount);
        return _cachedCargoDict;
    }

    private void OnAddCargoAmount(ECurrencyType currency, int amount, bool useLimit)
    {
        var current = _cargo.GetAmount(currency);
        // Taking out more than is carried stops at nothing: 5 with -8 gives 0.
        var next = Math.Max(MathUtil.Sum(current, amount), 0);
        // With capacity 10, 3 of this meat and 4 of the other, adding 5 asks for 8 but gets 6. If
        // capacity has dropped to 5 the limit is 1, and the clamp keeps the 3. Clamp throws when
        // its bounds are reversed, which next > current rules out.
        if (useLimit && next > current)
            next = (int)Math.Clamp(Limit(currency), current, next); // a buff that has ended takes away nothing that is carried
        _cargo.SetAmount(currency, next);
        _saveData.Cargo.ChangeCargoAmount(currency, next);
        // Counts what really went in after the limit; taking out counts nothing.
        if (next > current)
            EventCollector.AddEventCount(EGlobalEventType.Collect, next - current, (int)currency);
        _saveData.ReserveSave(currency == ECurrencyType.Meat ? LOOSY_SAVE_WAITING_TIME : 0);
    }

    /// <summary>
    /// The most of this one currency that fits: the free room in the cheeks plus what it already
    /// takes up itself. It can be negative when more is carried than the capacity allows.
    /// </summary>
    private long Limit(ECurrencyType currency) =>
        CurrencyHelper.IsCargoOccupied(currency)
            ? OnGetCargoCapacity(ECurrencyType.Meat) - OccupiedCargo() + _cargo.GetAmount(currency)
            : OnGetCargoCapacity(currency);

    private long OccupiedCargo()
    {
        // A long, since several int amounts together may pass the int range.
        var sum = 0L;
        foreach (var currency in CurrencyHelper.CARGO_OCCUPYING_CURRENCIES)
            sum += _cargo.GetAmount(currency);
        return sum;
    }

    private bool OnCheckAbsorbable(ECurrencyType currency) =>
        CurrencyHelper.IsCargoOccupied(currency)
            ? OccupiedCargo() < OnGetCargoCapacity(ECurrencyType.Meat)
            : !_cargo.GetSubCargo(currency).IsFull;

    private void OnClearCargo(ECurrencyType currency)
    {
        // Both the live amount and the document go to 0; with the live one alone, OnPreInit would
        // bring the old amount back at the next start.
        _cargo.SetAmount(currency, 0);
        _saveData.Cargo.ChangeCargoAmount(currency, 0);
        _saveData.ReserveSave();
    }

    private void OnChangeCargoAmount(ISubCargo subCargo)
    {
        // Comes first, so listeners of either event find the gathered count already up to date.
        UpdateCargoFullState();
        Guard.TellAll(OnChangedCargo, subCargo);
        Guard.TellAll(OnChangedCargos);
    }

    private void ArmCargoFullState() => (_lastCargoAmount, _cargoFullStateInitialized) = (OccupiedCargo(), true);

    /// <summary>
    /// Counts each time the cheeks get full, and each cheekful that went home bit by bit: with a good carrier behind them they never do.
    /// </summary>
    private void UpdateCargoFullState()
    {
        if (!_cargoFullStateInitialized)
            return;
        // The baseline follows losses too, while Gathered only grows: going 8, 3, 6 lowers the
        // baseline by 5 and then gathers 3.
        var gain = OccupiedCargo() - _lastCargoAmount;
        _lastCargoAmount += gain;
        if (gain <= 0)
            return;
        _saveData.Gathered += gain;
        // Below capacity a whole capacity must have been gathered, at capacity half of it. With
        // capacity 10, filling from 0 to 10 counts once; losing 2 and refilling gathers only 2,
        // less than 5, and counts nothing.
        var capacity = OnGetCargoCapacity(ECurrencyType.Meat);
        // full ones that a carrier has only sipped at are no new cheekful
        if (capacity <= 0 || _saveData.Gathered < (_lastCargoAmount < capacity ? capacity : capacity / 2))
            return;
        // Starts from nothing again: 12 gathered at capacity 10 carries no 2 over.
        _saveData.Gathered = 0;
        EventCollector.AddEventCount(EGlobalEventType.PlayerCargo_BecameFull);
    }

    private static void OnChangeActivateBuff(IRewardBuff buff)
    {
        // The capacity changes here while the amounts do not, so only the general event is raised.
        if (buff.BuffType == ERewardBuffType.CargoCapacity)
            RefreshCargoAll();
    }

    /// <summary>
    /// Cargo and balances are on the disk before anybody hears of it: no kill and no listener can pay it twice or lose it.
    /// </summary>
    private void OnConvertResource(bool saveIfChanged)
    {
        var deposits = TakeDeposits();
        if (deposits.Count == 0)
        {
            // The flag matters only when nothing came home: false still reserves a save. With
            // deposits the save below always runs.
            if (!saveIfChanged)
                _saveData.ReserveSave();
            return;
        }
        // The emptied cargo and the raised balances lie in different documents, so they have to be
        // written as a pair.
        SaveDataManager.SaveTogether(() =>
        {
            _saveData.Save();
            CurrencyManager.SaveImmdiately();
        });

        CurrencyHUD.SetDefaultSpreadPoint();
        CurrencyHUD.EnableUseAbsorbFx(!PopupManager.HasShowing); // they would fly across the page
        var earned = CreateEarnAnalyticsSender(EEarnLocationType.nest, "player");
        // One source with one new id is shared by all deposits of this homecoming.
        var source = new GetSource(EEarnLocationType.nest, "player", AnalyticsHelper.Ids.New());
        // Gives the news that ClearSilently held back, for every cargo before the first balance is
        // told.
        foreach (var deposit in deposits)
            _cargo.GetSubCargo(deposit.Currency).Tell();
        foreach (var deposit in deposits)
        {
            TellDeposit(deposit, source);
            earned.AddEarnInfo(new RewardInfo(ERewardType.Currency, (int)deposit.Currency, deposit.Banked));
        }
        earned.Finish();
        // The setting outlives this method, so it is turned on again whatever it was set to above.
        CurrencyHUD.EnableUseAbsorbFx(true);
    }

    private List<Deposit> TakeDeposits()
    {
        var deposits = new List<Deposit>();
        foreach (var subCargo in _cargo.SubCargos)
        {
            // What is empty or stays with the player is skipped and keeps its amount.
            if (subCargo.Amount < 1 || ToDeposit(subCargo) is not { } deposit)
                continue;
            // Only after ToDeposit has copied the amount, which is gone from here on.
            subCargo.ClearSilently();
            _saveData.Cargo.ChangeCargoAmount(deposit.Currency, 0);
            // The silent change is kept in the deposit, because TellDeposit needs it after the
            // save.
            deposits.Add(deposit with { Change = CurrencyManager.GetSilently(deposit.Currency, deposit.Banked) });
        }
        return deposits;
    }

    /// <summary>None for what stays with the player, such as parts for a station.</summary>
    private static Deposit? ToDeposit(SubCargo subCargo)
    {
        var (currency, carried) = (subCargo.CurrencyType, subCargo.Amount);
        switch (CurrencyKind.Of(currency).Homecoming)
        {
            case EHomecoming.Grown:
                // Rounded up: 10 carried at a stat of 1.25 bank 13. The check comes before the
                // cast, since a float beyond the int range has no dependable int value.
                var grown = MathF.Ceiling(CurrencyHelper.GetCurrencyAcquisitionStat(currency) * carried);
                return new Deposit(currency, carried, grown >= int.MaxValue ? int.MaxValue : (int)grown, 1);
            case EHomecoming.Paid:
                return new Deposit(currency, carried, carried, 1);
            case EHomecoming.OfEvent:
                // Multiplied as long and then clamped: 1,500,000,000 times 2 banks 2,147,483,647
                // instead of wrapping around. The factor is kept for RecordNestSplit.
                var mul = HuntingNestDepositGate.Mul(currency);
                return new Deposit(currency, carried, (int)Math.Clamp((long)carried * mul, 0, int.MaxValue), mul);
            default:
                return null;
        }
    }

    private static void TellDeposit(Deposit deposit, GetSource source)
    {
        var isOfEvent = CurrencyKind.Of(deposit.Currency).Homecoming == EHomecoming.OfEvent;
        if (!isOfEvent)
        {
            // Both counts take what was carried, not what was banked: 10 that grew to 13 count as
            // 10.
            EventCollector.AddEventCount(
                deposit.Currency.ConvertToEventType(isSpendingEvent: false),
                deposit.Carried,
                (int)EGettingCurrencyMethod.KillingEnemy
            );
            EventCollector.AddEventCount(EGlobalEventType.Earn_Field, deposit.Carried, (int)deposit.Currency);
        }
        // Asks for no immediate save, since OnConvertResource has already written the balances.
        CurrencyManager.Tell(deposit.Change, deposit.Banked, source, isSaveImmediately: false);
        if (!isOfEvent)
            return;
        Guard.TellAll(HuntingNestDepositGate.NotifyNestDepositPersist);
        Guard.Try(() => HuntingEventCurrencyEarnBridge.RecordNestSplit(deposit.Currency, deposit.Carried, deposit.Mul));
    }
}

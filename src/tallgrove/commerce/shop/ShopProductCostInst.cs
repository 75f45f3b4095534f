/*
 * Answers whether a product can be paid for in one particular way, and records each use. The
 * limits come from the table definition, the history from a ShopCostUsage in the save data, found
 * by cost ID and absent until something is first recorded. ShopPeriod decides whether the day,
 * week or month of the last use still runs; the purchase count and the cooldowns bound to a period
 * follow from that. Use, the resets and the expose updates change the record and reserve a save.
 */
namespace Tallgrove.Commerce;

/// <summary>How a way to pay has been used.</summary>
public sealed class ShopCostUsage
{
    /// <summary>On the game's own clock, and the day that counted then.</summary>
    public DateTime LastUsed { get; set; }
    /// <summary>
    /// Periods are measured from this day, while a cooldown of type UseInterval counts from
    /// LastUsed.
    /// </summary>
    public DateTime Day { get; set; }
    public DateTime LastStartExpose { get; set; }

    /// <summary>Since the beginning of the day, week or month in which it was used last.</summary>
    public int PurchaseCount { get; set; }
    public int ExposeCount { get; set; }
}

/// <summary>A way to pay, and how the player has used it.</summary>
public sealed class ShopProductCostInst(ShopCostDef def, ShopSaveData saveData) : IShopCostData
{
    private const int UNLIMITED = -1;
    private const long TICKS_PER_STAMP = 1000;

    public int Id => def.ID;
    public int GroupId => def.GroupId;
    public int Order => def.Order;
    public ECurrencyType CurrencyTypeEnum => def.CurrencyType;
    public int CurrencyValue => def.CurrencyValue;
    public EShopCostExposeStyle CostExposeStyleEnum => def.ExposeStyle;
    public IAPProductDef? IapProduct => def.IapProduct;
    public int FakeOffPercent => def.FakeOffPercent;
    public int PromotionValue => def.PromotionValue;

    public int CooldownSeconds => def.CooldownInterval;
    /// <summary>
    /// With an interval of 60 seconds, 20 seconds after use 40 are left and this is true; after 75
    /// the rest is -15 and it is false.
    /// </summary>
    public bool IsInCooldown => CooldownLeft > TimeSpan.Zero;
    public DateTime LastUsed => Usage?.LastUsed ?? default;

    public int ExposeValue => def.ExposeValue;
    public int ExposeCount => Usage?.ExposeCount ?? 0;
    /// <summary>
    /// No period applies here: unlike PurchaseCount, the expose count does not fall back to 0 when
    /// a day or week ends.
    /// </summary>
    public bool CanExpose => def.NumberOfExpose == UNLIMITED || ExposeCount < def.NumberOfExpose;
    public DateTime LastStartExpose => Usage?.LastStartExpose ?? default;
    public DateTime EndOfExpose => LastStartExpose.AddSeconds(ExposeValue);
    public bool IsInExposeTime => GameClock.TimeLeft(LastStartExpose, TimeSpan.FromSeconds(ExposeValue)) > TimeSpan.Zero;

    public int MaxPurchaseCount => def.PurchaseValue;
    /// <summary>
    /// The stored number counts only while its period runs. Once that is over this gives 0, though
    /// the record keeps the old number until the next Use.
    /// </summary>
    public int PurchaseCount =>
        Usage is { } usage && ShopPeriod.GetTimeLeft(def.PurchaseType, usage) > TimeSpan.Zero ? usage.PurchaseCount : 0;
    public bool IsPurchasable => def.PurchaseType == EShopCostPurchaseType.NonLimit || PurchaseCount < MaxPurchaseCount;

    private ShopCostUsage? Usage => saveData.GetUsage(Id);

    /// <summary>One that ends with the period begins only when the period's purchases are used up.</summary>
    private TimeSpan CooldownLeft =>
        Usage is not { } usage || IsCooldownOfPeriod && IsPurchasable
            ? TimeSpan.Zero
            : def.CooltimeType switch
            {
                EShopCostCooltimeType.UseInterval => TimeSpan.FromSeconds(CooldownSeconds - GameClock.SecondsSince(usage.LastUsed)),
                EShopCostCooltimeType.NextMidnight => ShopPeriod.GetTimeLeft(EShopCostPurchaseType.DailyLimit, usage),
                EShopCostCooltimeType.Weekly => ShopPeriod.GetTimeLeft(EShopCostPurchaseType.WeeklyLimit, usage),
                EShopCostCooltimeType.Monthly => ShopPeriod.GetTimeLeft(EShopCostPurchaseType.MonthlyLimit, usage),
                _ => TimeSpan.Zero,
            };

    /// <summary>
    /// True when cooldown and purchase limit share one period. Weekly cooldown with a weekly limit
    /// of 3: two purchases leave no cooldown, the third starts it. With a daily limit instead, the
    /// first purchase already starts the weekly cooldown.
    /// </summary>
    private bool IsCooldownOfPeriod =>
        def.CooltimeType switch
        {
            EShopCostCooltimeType.NextMidnight => def.PurchaseType == EShopCostPurchaseType.DailyLimit,
            EShopCostCooltimeType.Weekly => def.PurchaseType == EShopCostPurchaseType.WeeklyLimit,
            EShopCostCooltimeType.Monthly => def.PurchaseType == EShopCostPurchaseType.MonthlyLimit,
            _ => false,
        };

    public DateTime GetEndOfCooltime()
    {
        // Both waits must pass, so the longer one counts: 2 hours of cooldown and 5 hours of
        // period give now plus 5 hours. With neither, the result is now.
        var (cooldown, period) = (CooldownLeft, IsPurchasable ? TimeSpan.Zero : ShopPeriod.GetTimeLeft(def.PurchaseType, Usage!));
        return DateTimeHelper.UtcNow + (cooldown > period ? cooldown : period);
    }

    /// <summary>
    /// ShopProductInst puts this into its preference key. A daily limit gives a new value each day;
    /// a type without a period gives 0.
    /// </summary>
    public long GetStartTime() => ShopPeriod.GetStart(def.PurchaseType).Ticks / TICKS_PER_STAMP;

    /// <summary>The player has paid this way.</summary>
    public void Use()
    {
        // Read before the record changes. With 3 bought yesterday under a daily limit this is 0
        // and 1 is stored; read after Day is set to today, the old 3 would count again and give 4.
        var count = PurchaseCount;
        var usage = saveData.GetOrAddUsage(Id);
        (usage.LastUsed, usage.Day, usage.PurchaseCount) = (GameClock.Now, GameClock.Today, count + 1);
        saveData.ReserveSave();
    }

    public void ResetPurchaseCount()
    {
        if (Usage is not { } usage)
            return;
        // LastUsed and Day stay, so a cooldown by interval runs on.
        usage.PurchaseCount = 0;
        saveData.ReserveSave();
    }

    /// <summary>It is offered from now on.</summary>
    public void UpdateLastExpose()
    {
        saveData.GetOrAddUsage(Id).LastStartExpose = DateTimeHelper.UtcNow;
        saveData.ReserveSave();
    }

    /// <summary>One offer is over.</summary>
    public void UpdateExposeCount()
    {
        saveData.GetOrAddUsage(Id).ExposeCount++;
        saveData.ReserveSave();
    }
}

namespace Tallgrove.Commerce;

/// <summary>How a way to pay has been used.</summary>
public sealed class ShopCostUsage
{
    public DateTime LastUsed { get; set; }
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
    public bool IsInCooldown => DateTimeHelper.UtcNow < GetEndOfCooltime();
    public DateTime LastUsed => Usage?.LastUsed ?? default;

    public int ExposeValue => def.ExposeValue;
    public int ExposeCount => Usage?.ExposeCount ?? 0;
    public bool CanExpose => def.NumberOfExpose == UNLIMITED || ExposeCount < def.NumberOfExpose;
    public DateTime LastStartExpose => Usage?.LastStartExpose ?? default;
    public DateTime EndOfExpose => LastStartExpose.AddSeconds(ExposeValue);
    public bool IsInExposeTime => DateTimeHelper.UtcNow < EndOfExpose;

    public int MaxPurchaseCount => def.PurchaseValue;
    public int PurchaseCount => Usage is { } usage && DateTimeHelper.UtcNow < GetEndOfPeriod(usage.LastUsed) ? usage.PurchaseCount : 0;
    public bool IsPurchasable => def.PurchaseType == EShopCostPurchaseType.NonLimit || PurchaseCount < MaxPurchaseCount;

    private ShopCostUsage? Usage => saveData.GetUsage(Id);

    public DateTime GetEndOfCooltime() => def.CooltimeType switch
    {
        EShopCostCooltimeType.UseInterval => LastUsed.AddSeconds(CooldownSeconds),
        EShopCostCooltimeType.NextMidnight => ShopPeriod.GetNextDay(LastUsed),
        EShopCostCooltimeType.Weekly => ShopPeriod.GetNextWeek(LastUsed),
        EShopCostCooltimeType.Monthly => ShopPeriod.GetNextMonth(LastUsed),
        _ => LastUsed,
    };

    public long GetStartTime() => def.PurchaseType switch
    {
        EShopCostPurchaseType.DailyLimit => DateTimeHelper.UtcNow.Date.Ticks,
        EShopCostPurchaseType.WeeklyLimit => ShopPeriod.GetStartOfWeek(DateTimeHelper.UtcNow).Ticks,
        EShopCostPurchaseType.MonthlyLimit => ShopPeriod.GetStartOfMonth(DateTimeHelper.UtcNow).Ticks,
        _ => 0,
    } / TICKS_PER_STAMP;

    /// <summary>The player has paid this way.</summary>
    public void Use()
    {
        var count = PurchaseCount;
        var usage = saveData.GetOrAddUsage(Id);
        (usage.LastUsed, usage.PurchaseCount) = (DateTimeHelper.UtcNow, IsPurchasable ? count + 1 : count);
        saveData.ReserveSave();
    }

    public void ResetPurchaseCount()
    {
        if (Usage is not { } usage)
            return;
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

    private DateTime GetEndOfPeriod(DateTime time) => def.PurchaseType switch
    {
        EShopCostPurchaseType.DailyLimit => ShopPeriod.GetNextDay(time),
        EShopCostPurchaseType.WeeklyLimit => ShopPeriod.GetNextWeek(time),
        EShopCostPurchaseType.MonthlyLimit => ShopPeriod.GetNextMonth(time),
        _ => DateTime.MaxValue,
    };
}

namespace Tallgrove.Commerce;

/// <summary>Days of the shop begin at midnight in UTC; on which day weeks and months begin is configured.</summary>
public static class ShopPeriod
{
    private const int DAYS_OF_WEEK = 7;
    private const int MONDAY = 1;

    private static int WeeklyBaseDay => RemoteConfigCacher.GetInt(RemoteConfig.SHOP_WEEKLY_BASE_DAY, MONDAY);
    private static int MonthlyBaseDay => RemoteConfigCacher.GetInt(RemoteConfig.SHOP_MONTHLY_BASE_DAY, 1);

    public static DateTime GetNextDay(DateTime time) => time.Date.AddDays(1);

    /// <summary>A whole week later when this is the day itself.</summary>
    public static DateTime GetNextWeek(DateTime time) => GetStartOfWeek(time).AddDays(DAYS_OF_WEEK);

    /// <summary>Always in the next month, also when the day of this month is still to come.</summary>
    public static DateTime GetNextMonth(DateTime time) => GetBaseDay(time.Date.AddDays(1 - time.Day).AddMonths(1));

    /// <summary>When the running period has begun; the earliest date for what is not limited.</summary>
    public static DateTime GetStart(EShopCostPurchaseType type) =>
        type switch
        {
            EShopCostPurchaseType.DailyLimit => GameClock.Today,
            EShopCostPurchaseType.WeeklyLimit => GetStartOfWeek(GameClock.Today),
            EShopCostPurchaseType.MonthlyLimit => GetBaseDay(GameClock.Today),
            _ => default,
        };

    /// <summary>Until the period is over in which it was used last. Zero: it is; what has no period never ends.</summary>
    public static TimeSpan GetTimeLeft(EShopCostPurchaseType type, ShopCostUsage usage) =>
        type switch
        {
            EShopCostPurchaseType.DailyLimit => GameClock.IsNewDay(usage.Day)
                ? TimeSpan.Zero
                : GameClock.DayEndsAtUtc - DateTimeHelper.UtcNow,
            EShopCostPurchaseType.WeeklyLimit => GetTimeLeft(GetNextWeek, usage),
            EShopCostPurchaseType.MonthlyLimit => GetTimeLeft(GetNextMonth, usage),
            _ => TimeSpan.MaxValue,
        };

    private static TimeSpan GetTimeLeft(Func<DateTime, DateTime> getNext, ShopCostUsage usage)
    {
        var (today, end) = (GameClock.Today, getNext(usage.Day));
        var isOver = end <= today || usage.Day > getNext(getNext(today)); // a clock that was once far ahead must not keep it for years
        return isOver ? TimeSpan.Zero : end - today - DateTimeHelper.UtcNow.TimeOfDay;
    }

    private static DateTime GetStartOfWeek(DateTime time) =>
        time < DateTime.MinValue.AddDays(DAYS_OF_WEEK)
            ? DateTime.MinValue
            : time.Date.AddDays(-(((int)time.DayOfWeek - WeeklyBaseDay) % DAYS_OF_WEEK + DAYS_OF_WEEK) % DAYS_OF_WEEK);

    /// <summary>A short month ends before the 31st.</summary>
    private static DateTime GetBaseDay(DateTime month)
    {
        var day = Math.Clamp(MonthlyBaseDay, 1, DateTime.DaysInMonth(month.Year, month.Month));
        return new DateTime(month.Year, month.Month, day, 0, 0, 0, DateTimeKind.Utc);
    }
}

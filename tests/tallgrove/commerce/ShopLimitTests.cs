/*
 * Tests how often a shop product can be had and when it is available again: by day, week and
 * month, and between videos. Buy pays at the cost with the given currency and returns what was
 * answered at once; Watch plays a video through to its reward. Again and Stage.Skip move the time,
 * the first with a restart and the second without. Configure sets the remote base days that
 * ShopPeriod reads.
 */
namespace Tallgrove.Tests.Commerce;

/// <summary>How often, and when again.</summary>
public sealed class ShopLimitTests() : GameFixture(Load)
{
    private const int PlatinumEgg = 201;
    private const int DiamondEgg = 211;

    /// <summary>
    /// Throws if the product has no cost in that currency, so a test can't go on with the wrong
    /// one.
    /// </summary>
    private static IShopCostData CostOf(int product, ECurrencyType currency) =>
        ShopManager.GetProduct(product)!.Costs.First(cost => cost.CurrencyTypeEnum == currency);

    /// <summary>
    /// A video is answered later, so the result is false for it at this point. Watch therefore
    /// ignores it.
    /// </summary>
    private static bool Buy(int product, ECurrencyType currency)
    {
        var isBought = false;
        ShopManager.TryBuyByProduct(
            ShopManager.GetProduct(product),
            CostOf(product, currency),
            EShopPurchaseLocation.Shop,
            answer => isBought = answer
        );
        return isBought;
    }

    /// <summary>
    /// Base day 0 is Sunday and 1 is Monday. Use on the base day itself lasts a full week: Monday
    /// the 21st leads to the 28th, not to the same day.
    /// </summary>
    [Theory]
    [InlineData("2026-12-21 10:00", 1, "2026-12-28")] // a Monday
    [InlineData("2026-12-27 23:00", 1, "2026-12-28")]
    [InlineData("2026-12-24 10:00", 0, "2026-12-27")]
    public void AWeekEndsOnTheNextBaseDay(string used, int baseDay, string end)
    {
        Configure(RemoteConfig.SHOP_WEEKLY_BASE_DAY, baseDay);
        Assert.Equal(Date(end), ShopPeriod.GetNextWeek(Date(used)));
    }

    /// <summary>
    /// The end lies in the next month even if the base day is still to come in this one: 10 January
    /// with 15 gives 15 February. A day the month lacks becomes its last, so 31 gives 28 February,
    /// and 0 counts as the first.
    /// </summary>
    [Theory]
    [InlineData("2026-01-31", 1, "2026-02-01")]
    [InlineData("2026-01-10", 15, "2026-02-15")]
    [InlineData("2026-01-31", 31, "2026-02-28")]
    [InlineData("2026-12-24", 0, "2027-01-01")]
    public void AMonthEndsInTheNext(string used, int baseDay, string end)
    {
        Configure(RemoteConfig.SHOP_MONTHLY_BASE_DAY, baseDay);
        Assert.Equal(Date(end), ShopPeriod.GetNextMonth(Date(used)));
    }

    [Fact]
    public void WhatIsFreeOnceADayIsFreeAgainTomorrow()
    {
        Assert.True(Buy(PlatinumEgg, ECurrencyType.Free));
        // The restart shows that the use was saved. A second attempt is refused and logs an error,
        // and a day later it works again.
        Again();
        Assert.False(CostOf(PlatinumEgg, ECurrencyType.Free).IsPurchasable);
        Assert.False(Buy(PlatinumEgg, ECurrencyType.Free));
        Assert.Contains(Stage.Errors, static line => line.Contains("구매 가능 회수", StringComparison.Ordinal));
        Again(TimeSpan.FromDays(1));
        Assert.True(Buy(PlatinumEgg, ECurrencyType.Free));
    }

    /// <summary>
    /// Replaces the video service, starts the purchase and then ends the video as watched. End
    /// stays null if no video began, and then nothing is paid.
    /// </summary>
    private void Watch(int product)
    {
        var videos = new LongVideo();
        Phone.Adverts = videos;
        Buy(product, ECurrencyType.Ads);
        videos.End?.Invoke(true);
        Stage.Play(1);
    }

    /// <summary>Of the week and of the month.</summary>
    [Theory]
    [InlineData(5101)]
    [InlineData(5201)]
    public void APresentForVideosCanBeHadAsOftenAsItSays(int product)
    {
        var cost = CostOf(product, ECurrencyType.Ads);
        for (var i = 1; i <= cost.MaxPurchaseCount; i++)
        {
            Watch(product);
            // The same cost object is asked each time and must follow the count. It is ready at
            // once after the first and second video, and no longer after the third.
            Assert.Equal((i, i < 3), (cost.PurchaseCount, cost.IsReady()));
        }
        // Without this check a limit of 0 would skip the loop and pass.
        Assert.Equal(3, cost.MaxPurchaseCount);
    }

    /// <summary>Three videos a day, four hours apart.</summary>
    [Fact]
    public void TheCountdownEndsWhenThereIsAnEgg()
    {
        // Starting this early keeps three videos, at about 0:30, 4:30 and 8:30, within one day.
        Again(TimeSpan.FromHours(-11.5)); // half past midnight in UTC
        var video = CostOf(PlatinumEgg, ECurrencyType.Ads);
        for (var i = 0; i < 3; i++)
        {
            Stage.Skip(video.GetEndOfCooltime() - DateTimeHelper.UtcNow + TimeSpan.FromSeconds(1));
            Watch(PlatinumEgg);
        }
        Assert.Equal(3, video.PurchaseCount);
        // The day's three are used up, so the end of the wait must be a moment when the count has
        // started again, not merely four hours after the last video.
        Stage.Skip(video.GetEndOfCooltime() - DateTimeHelper.UtcNow + TimeSpan.FromSeconds(1));
        Assert.True(video.IsReady(), $"it is {DateTimeHelper.UtcNow}");
    }

    /// <summary>Also to whoever does not open the shop: each start plans all messages anew.</summary>
    [Fact]
    public void ThePhoneTellsOfTheNextFreeEgg()
    {
        Buy(PlatinumEgg, ECurrencyType.Free);
        Watch(PlatinumEgg);
        // Four hours is the wait after a video. The message may be two minutes off, because the
        // game runs on between the video and the check.
        var moment = DateTimeHelper.Now.AddHours(4);
        Again();
        ShopManager.Prepare();
        Stage.Play(1);
        Assert.Contains(
            MobileNotificationRegister.notificationMessageList,
            message => (message.tm - moment).Duration() < TimeSpan.FromMinutes(2)
        );
    }

    [Fact]
    public void AClockThatWasFarAheadLocksNothingForYears()
    {
        // The video is watched with the clock 4000 days ahead, so the saved time lies far in the
        // future once the clock is right again. The cooldown must hold under the wrong clock and
        // be dropped under the right one.
        Again(TimeSpan.FromDays(4000));
        Watch(DiamondEgg);
        Again();
        Assert.True(CostOf(DiamondEgg, ECurrencyType.Ads).IsInCooldown);
        Again(TimeSpan.FromDays(-4000));
        Assert.False(CostOf(DiamondEgg, ECurrencyType.Ads).IsInCooldown);
    }

    private static DateTime Date(string text) => DateTime.Parse(text, System.Globalization.CultureInfo.InvariantCulture);

    private static void Configure(string key, int value)
    {
        DataBase.Get<RemoteConfig>(key)!.value = $"{value}";
        // Values are cached once read, so a changed row has no effect until the cache is cleared.
        RemoteConfigCacher.Clear();
    }
}

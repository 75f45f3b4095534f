/*
 * Tests a farm that fills with the clock, across restarts, and the rules for raising it. Build
 * parses one farm with two levels and one upgrade for each, then loads the save document. Farm
 * makes a new FarmInstance over the saved segment, so after Again and Build it shows what the file
 * and the clock together yield. Saving before each restart carries the stored amount and its time
 * forward.
 */
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.World;

public sealed class FarmTests : PlayerFixture
{
    private const int Meat = 20;

    public FarmTests() => Build();

    private static void Build()
    {
        Parse("FarmData", """[{"id":"int"},{"id":20,"building_id":20,"currency_type":1}]""");
        Parse(
            "FarmLevelData",
            """
            [{"id":"int"},
            {"id":1,"farm_id":20,"level":1,"increase_value_per_sec":0.5,"max_value":100,"multiplier":1},
            {"id":2,"farm_id":20,"level":2,"increase_value_per_sec":2,"max_value":300,"cost":50,"buy_currency_type":1,"sub_cost":5,"buy_sub_currency_type":2}]
            """
        );
        Parse(
            "FarmUpgradeData",
            """
            [{"id":"int"},
            {"id":1,"farm_id":20,"type":1,"grade":1,"availble_level":1,"value":1,"cost":10,"buy_currency_type":1},
            {"id":2,"farm_id":20,"type":2,"grade":1,"availble_level":2,"value":500,"cost":10,"buy_currency_type":1}]
            """
        );
        var document = new FarmSaveData();
        SaveDataManager.TryRegistData(document);
        document.Load();
    }

    private static FarmInstance Farm() => new(SaveDataManager.GetData<FarmSaveData>()!.GetOrGenerateSegment(Meat), StaticsFarm.Get(Meat)!);

    [Fact]
    public void ABarnFillsWhileTheGameIsClosedAndNeverPaysMoreThanItHolds()
    {
        var farm = Farm();
        Assert.Equal(100, farm.LastUpdateValue); // a new one is full
        Assert.True(farm.TryCollect());
        // The barn has just been emptied, so there is nothing left to collect and no second
        // payment.
        Assert.False(farm.TryCollect());
        Assert.Equal(100, ECurrencyType.Meat.GetCurrency());
        SaveDataManager.GetData<FarmSaveData>()!.Save();

        // Level 1 adds 0.5 a second, and each step counts from the clock of the one before. 61
        // seconds give 30.5. Two days back change nothing, but the save there takes over the
        // earlier time, so 21 seconds more add 10.5 and give 41. A year stops at the maximum of
        // 100.
        var cases = new[]
        {
            (TimeSpan.FromSeconds(61), 30.5),
            (TimeSpan.FromDays(-2), 30.5),
            (TimeSpan.FromSeconds(21), 41),
            (TimeSpan.FromDays(365), 100),
        };
        foreach (var (later, stored) in cases)
        {
            Again(later: later);
            Build();
            farm = Farm();
            // The 0.6 either way allows for about one second of filling.
            Assert.InRange(farm.LastUpdateValue, stored - 0.6, stored + 0.6);
            SaveDataManager.GetData<FarmSaveData>()!.Save();
        }
    }

    [Fact]
    public void AStarNeedsItsUpgradesAndBothPrices()
    {
        var farm = Farm();
        CurrencyManager.GetSilently(ECurrencyType.Meat, 60);
        Assert.False(farm.TryLevelUp(out var missing));
        // A null list says that the price is not what stops the level-up: the upgrade of level 1
        // has not been bought yet.
        Assert.Null(missing);
        Assert.True(farm.TryUpgrade(EFarmUpgradeType.IncreaseValuePerSec, out _));
        Assert.False(farm.TryUpgrade(EFarmUpgradeType.MaxValue, out _)); // wants another star
        Assert.Equal(60, farm.GetUpgradeStat(EFarmUpgradeType.IncreaseValuePerSec));

        Assert.False(farm.TryLevelUp(out missing));
        // Meat is down to 50 after the upgrade, which covers the 50 asked, so Amber alone is
        // listed. The refused attempt takes no Meat.
        Assert.Equal([new CostInfo(ECurrencyType.Amber, 5)], missing!);
        Assert.Equal(50, ECurrencyType.Meat.GetCurrency());
        CurrencyManager.GetSilently(ECurrencyType.Amber, 5);
        Assert.True(farm.TryLevelUp(out _));
        AnalyticsConfig.AddDefaultEnabledKey(EAnalyticsType.meaningful, "resource");
        // Listening starts before the report is sent. The two calls give one line, with the
        // upgrade's 10 and the level's 50 Meat added up, so a second call has nothing left to
        // tell.
        var told = Analytics.Recorder.Hear();
        farm.SendSpendAnalytics();
        farm.SendSpendAnalytics();
        Assert.Equal(
            ["resource action=spend location=farm detail=meat_farm meat=60 amber=5"],
            told.LinesOf("resource", "action", "location", "detail", "meat", "amber")
        );
        // The rate is exactly the 2 of level 2, so the 1 bought on level 1 does not carry over.
        Assert.Equal(
            (2, 300, 2f, 0, 0),
            (farm.Level, farm.MaxValue, farm.IncreaseValuePerSec, ECurrencyType.Meat.GetCurrency(), ECurrencyType.Amber.GetCurrency())
        );
        Assert.False(farm.TryLevelUp(out _));
    }
}

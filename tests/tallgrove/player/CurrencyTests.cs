/*
 * Checks the currency balances: their limits, listeners, bills of several costs, saving and
 * loading, and the cost in memory. Get and Use change one balance without saving at once and
 * return what it was before and after. A bill goes through the Use that takes a list of costs and
 * is paid whole or leaves the balances as they were. Again restarts from the disk and so shows
 * what was really saved.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Player;

public sealed class CurrencyTests : PlayerFixture
{
    private const ECurrencyType Meat = ECurrencyType.Meat;
    private const ECurrencyType Amber = ECurrencyType.Amber;
    private const ECurrencyType Gem = ECurrencyType.Gem;

    private static CurrencyChange Get(ECurrencyType type, int amount) =>
        CurrencyManager.Get(type, amount, default, isSaveImmediately: false);

    private static CurrencyChange Use(ECurrencyType type, int amount) =>
        CurrencyManager.Use(type, amount, default, isSaveImmediately: false);

    /// <summary>
    /// A change stops at both ends: 30 - 100 gives 0, and two billion twice would be 4,000,000,000,
    /// past the range of an int, so it gives int.MaxValue.
    /// </summary>
    [Theory]
    [InlineData(30, -100, 0)]
    [InlineData(3, -5, 0)]
    [InlineData(0, 0, 0)]
    [InlineData(2_000_000_000, 2_000_000_000, int.MaxValue)]
    [InlineData(7, int.MinValue, 0)]
    public void ABalanceStaysBetweenZeroAndTheLargestNumber(int before, int change, int after)
    {
        Get(Meat, before);
        Assert.Equal(new CurrencyChange(Meat, before, after), Get(Meat, change));
        Get(Gem, before);
        // Use with the opposite sign must do the same as Get. int.MinValue has no positive
        // counterpart in an int, so int.MaxValue takes its place.
        Assert.Equal(new CurrencyChange(Gem, before, after), Use(Gem, change == int.MinValue ? int.MaxValue : -change));
    }

    /// <summary>
    /// Digits are cut and not rounded: 999,999 reads 999.99k, where rounding would give 1000.00k.
    /// </summary>
    [Theory]
    [InlineData(2850, 2854, "2.85k")]
    [InlineData(999_995, 999_999, "999.99k")]
    [InlineData(7, 8, "8")]
    public void APriceReadsTheSameForWhoeverLacksAFew(int balance, int price, string expected)
    {
        Get(Meat, balance);
        Assert.Equal(expected, CurrencyHelper.ToPriceText(Meat, price));
    }

    [Fact]
    public void ChangesAreToldAndCounted()
    {
        var story = "";
        // Registered first on purpose: the exception of one listener must not keep the next from
        // being told.
        CurrencyManager.AddOnChangeListener(Meat, (_, _) => throw new InvalidOperationException("deaf"));
        CurrencyManager.AddOnChangeListener(Meat, (type, balance) => story += $"{type} {balance}, ");
        CurrencyManager.OnAddCurrencyAmount += (type, amount) => story += $"{amount:+0;-0}, ";
        Get(Meat, 30);
        // Spending 100 of 30 leaves 0, yet the event and the counters report the 100 asked for,
        // not the 30 taken.
        Use(Meat, 100);
        // Must leave no trace in the story or in the counts below.
        CurrencyManager.UseWithoutEvent(ECurrencyType.Unknown, 5, true);
        Assert.Equal("Meat 30, +30, Meat 0, -100, ", story);
        Assert.Equal(
            (30, 100, 100),
            (
                Count(EGlobalEventType.Collect_SpecificCurrency),
                Count(EGlobalEventType.Spend_SpecificCurrency),
                Count(EGlobalEventType.SpendMeat)
            )
        );
    }

    /// <summary>
    /// Each row holds a bill, whether it is paid, how many kinds were charged, and the meat and
    /// gems left of 100 and 50. Costs of one currency are added up first, so 60 + 60 fails against
    /// 100 and 40 + 60 passes. Zero, negative and Unknown costs are passed over, while Ads cannot
    /// be paid from a balance. Twice int.MaxValue must not wrap round into a small sum.
    /// </summary>
    public static TheoryData<CostInfo[], bool, int, int, int> Bills =>
        new()
        {
            { [new(Meat, 60), new(Gem, 10), new(Meat, 60)], false, 0, 100, 50 },
            { [new(Meat, 40), new(Gem, 10), new(Meat, 60)], true, 2, 0, 40 },
            { [new(ECurrencyType.Ads, 1), new(Meat, 10)], false, 0, 100, 50 },
            { [new(Meat, 0), new(Gem, -3), new(ECurrencyType.Unknown, 9)], true, 0, 100, 50 },
            { [new(Meat, int.MaxValue), new(Meat, int.MaxValue)], false, 0, 100, 50 },
            { [], true, 0, 100, 50 },
        };

    [Theory, MemberData(nameof(Bills))]
    public void ABillIsPaidWholeOrNotAtAll(CostInfo[] bill, bool isPaid, int kinds, int meat, int gems)
    {
        Get(Meat, 100);
        Get(Gem, 50);
        Assert.Equal(new UseResult(isPaid, kinds), CurrencyManager.Use(bill, default(UseSource)));
        Assert.Equal((meat, gems), (Meat.GetCurrency(), Gem.GetCurrency()));
    }

    [Fact]
    public void AListenerThatSpendsInBetweenLeavesNoBillHalfPaid()
    {
        Get(Meat, 10);
        Get(Gem, 10);
        // Runs in the middle of the payment and takes 5 of the 10 gems. The bill must still
        // succeed, with no balance below zero.
        CurrencyManager.AddOnChangeListener(Meat, (_, _) => Use(Gem, 5));
        Assert.True(CurrencyManager.Use([new(Meat, 10), new(Gem, 10)], default(UseSource)).Success);
        Assert.Equal((0, 0), (Meat.GetCurrency(), Gem.GetCurrency()));
    }

    [Fact]
    public void BalancesComeBack()
    {
        Get(Meat, 5);
        // A short while of play is enough for the meat to be saved without asking.
        Stage.Play(0.4);
        CurrencyManager.Get(Gem, 7, default, isSaveImmediately: true);
        Get(Amber, 9); // killed before it was saved
        Again();
        Assert.Equal((5, 7, 0), (Meat.GetCurrency(), Gem.GetCurrency(), Amber.GetCurrency()));
    }

    [Fact]
    public void BalancesOfEarlierVersionsAndOtherDevicesAreTakenOver()
    {
        // Amounts and types come as two lists that belong together by index and are merged into
        // one document. Type 3 occurs twice and its first amount, 7, counts; type 0 is reported as
        // an error and dropped; the -4 of type 2 becomes 0.
        CloudValues.Fetch("cm_a", new List<int> { 100, 7, 5, 9, -4 });
        CloudValues.Fetch("cm_t", new List<int> { 1, 3, 0, 3, 2 });
        Assert.Equal(
            """[{"ca":100,"ct":1},{"ca":7,"ct":3},{"ca":5,"ct":0},{"ca":9,"ct":3},{"ca":-4,"ct":2}]""",
            FileSaveUtil.Load("tgv_c_cm")
        );
        Again();
        Assert.Equal([Meat, Gem, Amber], CurrencyManager.GetAllCurrencyTypes()!);
        Assert.Equal((100, 7, 0), (Meat.GetCurrency(), Gem.GetCurrency(), Amber.GetCurrency()));
        Assert.Contains(Stage.Errors, line => line.Contains("typeInt: 0"));
    }

    [Fact]
    public void AnEarlyQuestionCostsNothing()
    {
        CurrencyManager.Get(Meat, 5, default, isSaveImmediately: true);
        // The callback runs before the balances are loaded. Reading then gives 0, and a gain is
        // refused with a default result, so 5 and not 6 is there afterwards.
        Again(early: static () =>
        {
            Assert.Equal(0, Meat.GetCurrency());
            Assert.Equal(default, Get(Meat, 1));
        });
        Assert.Equal(5, Meat.GetCurrency());
    }

    [Fact]
    public void EarningAndSpendingAllocateNothing()
    {
        // Telling 50 listeners is part of what is measured. The static lambdas capture nothing, so
        // the test itself adds no allocations.
        for (var i = 0; i < 50; i++)
            CurrencyManager.AddOnChangeListener(Meat, static (_, _) => { });
        Assert.Equal(0, Allocations.Of(static () => Trade(100_000)));

        static void Trade(int times)
        {
            for (var i = 0; i < times; i++)
            {
                Get(Meat, 3);
                Use(Meat, 3);
            }
        }
    }
}

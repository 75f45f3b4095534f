/*
 * Checks what rewards pay, count and show. Most tests hand a list to RewardManager and then read
 * balances, event counts or logged errors. The dynamic amounts come from groups 7 and 8 of the
 * fixture's table and depend on the player's level and experience, so the order in which a list is
 * worked out matters.
 */
namespace Tallgrove.Tests.Player;

public sealed class RewardTests : PlayerFixture
{
    private static void Receive(params RewardInfo[] rewards) =>
        RewardManager.Receive(rewards, EEarnLocationType.quest, null, showAllyPopup: false);

    [Fact]
    public void AmountsThatGrowWithThePlayerIgnoreTheLevelOfTheirOwnList()
    {
        // The 60 experience lifts the player to level 2, yet the dynamic reward pays the 10 Meat
        // of level 1, so its amount is settled before the experience counts. The next call sees
        // level 2 and takes the level 3 row, 30 Amber.
        Receive(new(ERewardType.Exp, 0, 60), new(ERewardType.Currency_Dynamic, 7, 0));
        Assert.Equal((2, 10), (UserManager.Level, ECurrencyType.Meat.GetCurrency()));
        Receive(new RewardInfo(ERewardType.Currency_Dynamic, 7, 0));
        Assert.Equal(30, ECurrencyType.Amber.GetCurrency());
    }

    /// <summary>
    /// A row has to lie strictly above the player: at level 1 with 50 percent the first row no
    /// longer fits and level 2 pays 20. Beyond the last row, as at level 9, the last one is used.
    /// </summary>
    [Theory]
    [InlineData(1, 20, 10)]
    [InlineData(1, 50, 20)]
    [InlineData(2, 0, 30)]
    [InlineData(9, 0, 30)]
    public void TheFirstRowAboveThePlayerCounts(int level, int percent, int amount) =>
        Assert.Equal(amount, StaticsCurrencyDynamicAmount.GetNearDef(7, level, percent)!.Amount);

    [Fact]
    public void RowsWithMistakesAreNamed()
    {
        // Group 7 has five rows in the table; the two with mistakes are dropped and each is
        // logged.
        Assert.Equal(3, StaticsCurrencyDynamicAmount.GetGroup(7)!.Count);
        Assert.Equal(2, Stage.Errors.Count(line => line.Contains("시트를 확인해주세요")));
    }

    [Fact]
    public void WhatNobodyPaysCostsNothing()
    {
        // Two entries of this list pay: Key 2 gives Key_Diamond, and Currency 3 gives Gem. The
        // second int.MaxValue must stop at the maximum instead of overflowing to a negative
        // balance. The others must not even leave an entry in the list of owned currencies.
        Receive(
            new(ERewardType.Key, 2, 5),
            new(ERewardType.Key, 1, 5),
            new(ERewardType.Building, 1, 1),
            new((ERewardType)777, 1, 1),
            new(ERewardType.Currency_Dynamic, 99, 5),
            new(ERewardType.Currency, 3, int.MaxValue),
            new(ERewardType.Currency, 3, int.MaxValue),
            new(ERewardType.Currency, -1, 5)
        );
        Assert.Equal((5, int.MaxValue), (ECurrencyType.Key_Diamond.GetCurrency(), ECurrencyType.Gem.GetCurrency()));
        Assert.Equal([ECurrencyType.Key_Diamond, ECurrencyType.Gem], CurrencyManager.GetAllCurrencyTypes()!);
        Assert.Single(Stage.Errors, line => line.Contains("Type: 777"));
    }

    [Fact]
    public void TenEggsAreCountedAsTen()
    {
        var egg = new GachaEggDef(new GachaEggData { id = 3 });
        // Each egg holds 5 Meat, an empty reward and one of an unknown type, so ten eggs pay 10 *
        // 5 = 50 and the other two must not disturb the rest.
        var eggs = Enumerable
            .Repeat(new GachaEggResultInfo(egg, [new(ERewardType.Currency, 1, 5), default, new((ERewardType)77, 0, 1)]), 10)
            .ToList();
        RewardManager.Receive(
            new GachaEggGroupResultInfo(egg, eggs, null, null, new GachaParams { EggIDs = new int[10], Trigger = EGachaTrigger.Key })
        );
        Assert.Equal(50, ECurrencyType.Meat.GetCurrency());
        // A batch of ten counts as ten opened eggs and also as one tenfold opening.
        Assert.Equal(
            (10, 1, 10, 50),
            (
                Count(EGlobalEventType.OpenEgg),
                Count(EGlobalEventType.Open10Egg),
                EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificEgg, 3),
                Count(EGlobalEventType.GetMeat)
            )
        );
    }

    [Fact]
    public void ADrawnAmountLiesBetweenTwoGroups()
    {
        for (var i = 0; i < 50; i++)
        {
            // The larger group is named first on purpose: the bounds are 12 from group 8 and 10
            // from group 7, both included. Repeating the draw gives a stray value a chance to
            // show.
            Assert.True(RewardManager.TryGenerateRandomDynamicCurrency(8, 7, out var reward));
            Assert.InRange(reward.Value, 10, 12);
        }
        Assert.False(RewardManager.TryGenerateRandomDynamicCurrency(7, 99, out _));
    }

    /// <summary>
    /// A null text stands for a view that hides itself, as it does for an amount of 0 or for no
    /// type. Ability values are hundredths of a percent, so 250 reads 2.5%.
    /// </summary>
    [Theory]
    [InlineData(ERewardType.Currency_Dynamic, 7, 0, "10")]
    [InlineData(ERewardType.Currency, 1, 12345, "12.34k")]
    [InlineData(ERewardType.Ability, 100, 250, "2.5%")]
    [InlineData(ERewardType.Currency, 1, 0, null)]
    [InlineData(ERewardType.None, 1, 5, null)]
    public void ARewardShowsWhatItComesDownTo(ERewardType type, int param, int value, string? text)
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var view = Assets.Load<SceneObject>("Player/RewardView")!.Copy(canvas).Get<RewardView>()!;
        view.Set(new RewardInfo(type, param, value));
        Assert.Equal(text, view.Object.ActiveSelf ? view.TMP_Amount.Text : null);
        Assert.Equal("100-2.50k", RewardView.GetAmountRangeText(ERewardType.Exp, 100, 2500));
    }
}

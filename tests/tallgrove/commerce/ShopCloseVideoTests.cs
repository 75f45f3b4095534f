/*
 * Tests the reward for a video offered when the shop closes: how large it is, that it is kept, and
 * how its daily count starts again. Again restarts the game, with the clock moved if a time is
 * given, so the checks after it read saved data.
 */
namespace Tallgrove.Tests.Commerce;

public sealed class ShopCloseVideoTests() : GameFixture(Load)
{
    /// <summary>Up to a row's place, and beyond the last that one.</summary>
    [Theory]
    [InlineData(1, 0, 110)]
    [InlineData(1, 99, 110)]
    [InlineData(2, 0, 370)]
    [InlineData(12, 50, 3000)]
    [InlineData(13, 0, 5100)]
    public void ItGrowsWithThePlayer(int level, int percent, int amount) =>
        Assert.Equal(amount, StaticsShopCloseRV.GetNearDef(1, level, percent)!.Amount);

    [Fact]
    public void WhatAVideoHasPaidForOutlivesAKill()
    {
        var gems = ECurrencyType.Gem.GetCurrency();
        // Nothing here asks for a save, so PayForVideo has to store the gems itself before the
        // restart.
        ShopManager.PayForVideo(
            new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Gem, 5),
            ERewardedPlacement.ShopCloseRV,
            new("watched") { Success = true }
        );
        Again();
        Assert.Equal(gems + 5, ECurrencyType.Gem.GetCurrency());
    }

    /// <summary>The player's own midnight counts.</summary>
    [Fact]
    public void ItIsCountedAnewEachDay()
    {
        var saved = SaveDataManager.GetData<ShopSaveData>()!;
        saved.IncreaseCloseRVCount();
        saved.IncreaseCloseRVCount();
        saved.Save();
        // A clock set back by a day must not clear the count of 2. Going two days forward from
        // there lands on tomorrow, and the count is 0.
        Again(TimeSpan.FromDays(-1)); // set back
        Assert.Equal(2, SaveDataManager.GetData<ShopSaveData>()!.CloseRVCount);
        Again(TimeSpan.FromDays(2));
        Assert.Equal(0, SaveDataManager.GetData<ShopSaveData>()!.CloseRVCount);
    }
}

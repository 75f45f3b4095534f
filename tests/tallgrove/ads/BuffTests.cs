/*
 * Checks how long paid buffs last and how often the cargo buff can be had by video. Tests activate
 * buffs through the managers, play time on the stage and call Again to kill and restart the game,
 * so that what is asserted afterwards comes from the save. Time played and time away are kept
 * apart: the former uses up a buff, while a new day refills the videos.
 */
namespace Tallgrove.Tests.Ads;

public sealed class BuffTests() : GameFixture(Load)
{
    private const int Power = 1;
    private const int Cheeks = 12;
    private const int Card = 101;

    private static bool Runs(int buff) => RewardBuffManager.GetRewardBuff(buff)!.IsActivated;

    /// <summary>Seconds of play count, also across a kill; the game may be closed for a year.</summary>
    [Fact]
    public void ABuffLastsAsLongAsItWasPaidFor()
    {
        var changes = 0;
        RewardBuffManager.RegisterOnChangeBuffCallBack(_ => changes++);
        RewardBuffManager.ActivateBuff(Power, null);
        RewardBuffManager.ActivateBuff(Card, null);
        Assert.Equal((0.5f, true), (RVBuffManager.GetStat(EStatType.Damage), RVBuffManager.HasActivatedRVBuff));
        Stage.Play(400);
        Again(TimeSpan.FromDays(365));
        Assert.True(Runs(Power));
        // 400 seconds before the kill and 190 after it make 590 of about 600, so the buff is still
        // on; the year between does not count.
        Stage.Play(190);
        Assert.True(Runs(Power));
        RewardBuffManager.ActivateBuff(Power, null); // anew, not on top
        Stage.Play(599);
        Assert.True(Runs(Power));
        Stage.Play(2);
        // Damage is back at 0 while Card still runs, so the bonus came from Power alone.
        Assert.Equal((false, true, 2, 0f), (Runs(Power), Runs(Card), changes, RVBuffManager.GetStat(EStatType.Damage)));
        Again();
        Assert.Equal((false, true), (Runs(Power), Runs(Card)));
    }

    [Fact]
    public void LargerCheeksAreOfferedForAMomentAndSoManyTimesADay()
    {
        UserManager.DEV_SetLevel(4);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Capacity, 8);
        // Read after both levels are set, since it is the amount that fills the cargo and the
        // measure for the larger capacity below.
        var capacity = UserManager.GetCargoCapacity(ECurrencyType.Meat);
        Assert.False(CargoRVManager.IsAbleWatchAds);
        // Full cargo brings the offer. It is gone after 13 seconds, still away after 183 and back
        // after 194, with the cargo full throughout.
        UserManager.AddCargoAmount(ECurrencyType.Meat, capacity, useLimit: true);
        Assert.True(CargoRVManager.IsAbleWatchAds);
        Stage.Play(13);
        Assert.False(CargoRVManager.IsAbleWatchAds);
        Stage.Play(170);
        Assert.False(CargoRVManager.IsAbleWatchAds);
        Stage.Play(11);
        Assert.True(CargoRVManager.IsAbleWatchAds);

        var video = new LongVideo();
        Phone.Adverts = video;
        for (var left = CargoRVManager.DailyLimit; left > 0; left--)
        {
            Assert.Equal(left, CargoRVManager.VideosLeft);
            CargoRVManager.PlayAds();
            video.End!(true);
            // Gives the game time to hear of the ended video before the next round checks the
            // number left.
            Stage.Play(1);
        }
        Assert.True(Runs(Cheeks) && UserManager.GetCargoCapacity(ECurrencyType.Meat) > capacity);
        // A plain restart must not refill the videos; only the next day does.
        Again();
        Assert.Equal((0, true), (CargoRVManager.VideosLeft, Runs(Cheeks)));
        Again(TimeSpan.FromDays(1));
        Assert.Equal(CargoRVManager.DailyLimit, CargoRVManager.VideosLeft);
    }

    /// <summary>The button has room for three, the first use is free for the first kind, and the cheeks have one of their own.</summary>
    [Fact]
    public void TheTableHoldsWhatTheScreensNeed()
    {
        Assert.Equal(3, RVBuffManager.RvBuffList.Count);
        Assert.Single(RVBuffManager.RvBuffList, static offered => offered.RewardBuff.BuffType == ERewardBuffType.AttackDamage);
        Assert.Equal(ERewardBuffType.CargoCapacity, RewardBuffManager.GetRewardBuff(Cheeks)!.BuffType);
    }
}

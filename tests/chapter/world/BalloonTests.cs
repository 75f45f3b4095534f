using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class BalloonTests : ChapterFixture
{
    /// <summary>What was watched for is there after a kill, once, though its page was never closed.</summary>
    [Fact]
    public void ABalloonPaysOnceAndOnlySoOftenADay()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(5);
        Settle();
        Assert.True(Stage.PlayUntil(() =>
        {
            Taps.GoOn();
            return IngameRVManager.Reward!.IsActive;
        }, 600));
        var (currency, amount) = (IngameRVManager.Reward!.RewardCurrencyType, IngameRVManager.Reward.RewardCurrenctAmount);
        var before = CurrencyManager.GetCurrencyAmount(currency);
        SceneObject.Find<AdsupplyButtonView>()!.Button!.Press();
        video.End!(false);
        Stage.Play(1);
        Assert.Equal(before, CurrencyManager.GetCurrencyAmount(currency));
        SceneObject.Find<AdsupplyButtonView>()!.Button!.Press();
        video.End!(true);
        Stage.Play(1);
        Assert.True(SceneObject.Find<IngameRVPopupView>().Exists());
        Assert.Equal(before + amount, CurrencyManager.GetCurrencyAmount(currency));
        Again();
        Assert.Equal((true, 1), (CurrencyManager.GetCurrencyAmount(currency) >= before + amount, SaveDataManager.GetData<IngameRVSaveData>()!.GetWatchCount(currency)));
    }
}

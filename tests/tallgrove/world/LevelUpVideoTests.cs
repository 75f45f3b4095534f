/*
 * Kills the game while the presents of level 2 are being doubled for a watched video, and checks
 * after the restart that all of the currency was saved.
 */
namespace Tallgrove.Tests.World;

public sealed class LevelUpVideoTests() : GameFixture(Load)
{
    [Fact]
    public void AKillLeavesNoPartOfWhatAVideoMakesOfThePresents()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        LevelUpRewardManager.DEV_ClaimReward(2);
        Stage.Play(1);
        // Saving stops as the Amber arrives, so the doubled amounts can only come from what was
        // written by then.
        CurrencyManager.OnAddCurrencyAmount += static (currency, _) =>
        {
            if (currency == ECurrencyType.Amber) // the second of them
                SaveDataManager.DisableSaveAll();
        };
        SceneObject.Find<LevelUpRewardView>()!.DoEvent(LevelUpRewardView.EEvent.Click_PlayVideo);
        video.End!(true);
        Stage.Play(1);
        Again();
        var presents = StaticsLevelUpReward.GetRewards(2).Where(static present => present.RewardType == ELevelUpReward.GameCurrency);
        Assert.All(presents, static present => Assert.Equal(2 * present.Amount, ((ECurrencyType)present.RewardID).GetCurrency()));
    }
}

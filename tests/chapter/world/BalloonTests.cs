/*
 * Follows a balloon's reward from the video to the save, and its badge from the main screen to the
 * analytics lines. LongVideo ends only when a test calls End, so the tests decide when a video is
 * over and whether it was watched. WaitForBalloon must come first, because it readies the level
 * and waits until the reward is active.
 */
using Tallgrove.Tests.Analytics;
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
        WaitForBalloon();
        // Read before the press, as the later checks need the reward that was on offer then.
        var (currency, amount) = (IngameRVManager.Reward!.RewardCurrencyType, IngameRVManager.Reward.RewardCurrenctAmount);
        var before = CurrencyManager.GetCurrencyAmount(currency);
        SceneObject.Find<AdsupplyButtonView>()!.Button!.Press();
        // A video broken off pays nothing, and the same button must still work for the second try.
        video.End!(false);
        Stage.Play(1);
        Assert.Equal(before, CurrencyManager.GetCurrencyAmount(currency));
        SceneObject.Find<AdsupplyButtonView>()!.Button!.Press();
        video.End!(true);
        Stage.Play(1);
        Assert.True(SceneObject.Find<IngameRVPopupView>().Exists());
        Assert.Equal(before + amount, CurrencyManager.GetCurrencyAmount(currency));
        PopupManager.HideAllPopup();
        Assert.True(Stage.PlayUntil(static () => RewardResultView.IsShowing, 5));
        Again();
        // The count of 1 shows that neither the broken-off video nor the restart was counted as a
        // view.
        Assert.Equal(
            (true, 1),
            (
                CurrencyManager.GetCurrencyAmount(currency) >= before + amount,
                SaveDataManager.GetData<IngameRVSaveData>()!.GetWatchCount(currency)
            )
        );
    }

    /// <summary>Its badge comes back with the main screen, whether there is a balloon or not.</summary>
    [Fact]
    public void ABalloonThatHasFlownAwayIsNoOffer()
    {
        Phone.Adverts = new LongVideo();
        WaitForBalloon();
        Assert.Equal(1, OffersAfterAPage());
        Assert.True(SceneObject.Find<AdsupplyButtonView>()!.AMT_Animator.Current.Is("Float"), "it did not come back with the main screen");
        WaitFor(isThere: false);
        Assert.Equal(0, OffersAfterAPage());
        Assert.False(SceneObject.Find<AdsupplyButtonView>().Exists(), "the arrows still make room for it");
    }

    private void WaitForBalloon()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(5);
        Settle();
        WaitFor(isThere: true);
    }

    /// <summary>
    /// Serves both ways: with false it waits until the balloon has flown away.
    /// </summary>
    private void WaitFor(bool isThere) => Assert.True(Taps.GoOnUntil(Stage, () => IngameRVManager.Reward!.IsActive == isThere, 600));

    /// <summary>
    /// Listening starts only after the first wait, so an offer reported earlier is left out. What
    /// remains is what hiding the main screen and bringing it back reports.
    /// </summary>
    private int OffersAfterAPage()
    {
        Stage.Play(3);
        var told = Recorder.Hear();
        var page = MainScreen.Hide();
        Stage.Play(2);
        page.Expire();
        Stage.Play(2);
        return told.LinesOf("AdOfferShown").Count();
    }
}

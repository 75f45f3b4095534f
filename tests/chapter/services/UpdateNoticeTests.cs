/*
 * Runs a purchase or a rewarded video into the notice of a new version, declines it, and expects
 * the notice gone and the waiting caller told no. The reason picks both the config row that
 * announces the version and the action that meets it.
 */
using Tallgrove.Tests.Commerce;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Services;

public sealed class UpdateNoticeTests : ChapterFixture
{
    /// <summary>Whoever waits for the store or a video finds the screen covered until he has answered.</summary>
    [Theory]
    [InlineData(RemoteConfig.IAP_CIS)]
    [InlineData(RemoteConfig.ADS_NR)]
    public void WhoeverHearsOfANewVersionWhileHeWaitsCanAnswer(string reason)
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.USPATH_A)!.value = "https://store.example/";
        DataBase.Get<RemoteConfig>(reason)!.value = "99.0.0";
        (Phone.Purchases, Phone.Adverts) = (new TrialStore(), new LongVideo { IsRewardedReady = false });
        Settle();
        // Stays null until a callback comes. The last check wants false, so a caller who is never
        // answered fails the test too.
        bool? isBought = null;
        if (reason == RemoteConfig.IAP_CIS)
            ShopManager.TryBuyById(113, done => isBought = done);
        else
            AdsHelper.RewardedVideo.Offer(ERewardedPlacement.UpgradeRV, _ => isBought = true, () => isBought = false, waits: true);
        Assert.True(Stage.PlayUntil(static () => AppUpdateNotifyManager.IsVisiblePopup, 10));
        Stage.Play(1);
        Stage.Tap(SceneObject.Find<AppUpdateNotifyPopupView>()!.BTN_NotNow.Object);
        Stage.Play(1);
        Assert.Equal((false, false), (AppUpdateNotifyManager.IsVisiblePopup, isBought));
    }
}

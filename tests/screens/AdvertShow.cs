/*
 * Drives the game through its adverts in a single coroutine and takes a picture at each stage. It
 * deletes the stored consent, begins the game, answers the question with a press, and waits until
 * the stage is in play. Then come a rewarded video that is stopped, one that is left to run, the
 * notice popup and a forced interstitial. Each press looks up the view that the step before it has
 * opened, so the steps depend on their order.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>
/// The question at the first start, a video that is stopped and one that is seen, the notice, and an advert that comes by itself.
/// </summary>
internal static class AdvertShow
{
    public static IEnumerator Play(Studio studio)
    {
        LocalPhone.Install(new Moods());
        // Deleted before the game begins, so that an answer from an earlier run can't keep the
        // question away and leave the wait below without its view.
        Preferences.Delete("desktop.consent");
        GameStart.Begin();
        yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<ConsentView>().Exists());
        yield return studio.Shoot("advert-consent", 20);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        yield return ChapterShow.Watch(
            static () => Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame,
            longest: 90
        );

        UserManager.DEV_SetLevel(6);
        UserManager.AddPlayDay(2);
        User.Stage = 4;
        yield return ChapterShow.Settle();
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, static isSeen => Log.Info($"Stopped: {isSeen}"));
        yield return studio.Shoot("advert-video", 3);
        yield return Press(studio, SceneObject.Find<AdvertView>()!.BTN_Stop);
        yield return CoroutineUtil.WaitForSeconds(1);
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, static isSeen => Log.Info($"Seen: {isSeen}"));
        // Nine real seconds let the second video run on where the first was stopped; after that
        // the press goes to BTN_Close instead of BTN_Stop.
        yield return CoroutineUtil.WaitForSecondsRealtime(9);
        yield return studio.Shoot("advert-video-over", 1);
        yield return Press(studio, SceneObject.Find<AdvertView>()!.BTN_Close);
        yield return CoroutineUtil.WaitForSeconds(1);

        var popup = PopupManager.Take<IntervalAdNoticePopup, IntervalAdNoticePopup.PopupContext>()!;
        popup.Show();
        yield return studio.Shoot("advert-notice", 60);
        popup.Hide();
        yield return CoroutineUtil.WaitForSeconds(1);
        AdsHelper.Interstitial.Show(forced: true, EInterstitialPlacement.NestInterval, static () => Log.Info("Over"));
        yield return studio.Shoot("advert-between", 60);
        yield return CoroutineUtil.WaitForSecondsRealtime(6);
        yield return Press(studio, SceneObject.Find<AdvertView>()!.BTN_Close);
        yield return studio.Shoot("advert-after", 30);
    }

    private static IEnumerator Press(Studio studio, Button button) => studio.Press(button.Object.Rect!);
}

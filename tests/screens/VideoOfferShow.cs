/*
 * Goes through three things that videos buy, in one chapter and in a fixed order: a combat buff,
 * larger cheeks and the gift of a balloon. The first buff is taken with its free button, and two
 * more are switched on directly, so only the balloon plays an advert to its end. Popups are hidden
 * between the stages, because presses go to places on the screen and pictures show whatever lies
 * on top.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>What videos buy while one plays: blessings, larger cheeks, and what a balloon brings.</summary>
internal static class VideoOfferShow
{
    public static IEnumerator Play(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(level: 12);
        Phone.Adverts.Start(static _ => { });
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Capacity, 8);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.CombatBuff);
        // Goes on after 20 seconds even if the lesson is not ready; the picture is then taken
        // without it.
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => RenewOnboardingManager.Blind is { IsReady: true });
        yield return studio.Shoot("video-buff-lesson", 1);
        yield return studio.Press(SceneObject.Find<IngameRVBuffView>()!.RectTransformSelf!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("video-buffs", 1);
        // Several of these views can be open, one for a type of buff. First throws if none is for
        // attack damage.
        yield return studio.Press(
            SceneObject
                .FindAll<RVBuffDetailView>()
                .First(static view => view.BuffType == ERewardBuffType.AttackDamage)
                .BTN_GetFree.Object.Rect!
        );
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("video-buff-runs", 1);
        PopupManager.HideAllPopup();
        // Switches the buff on directly, so this picture needs neither a press nor an advert.
        RewardBuffManager.ActivateBuff(2, null);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("video-buff-glow", 1);

        UserManager.AddCargoAmount(ECurrencyType.Meat, 100000, useLimit: true);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("video-cheeks", 1);
        CargoRVManager.ShowPopupView();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("video-cheeks-popup", 1);
        PopupManager.HideAllPopup();
        RewardBuffManager.ActivateBuff(12, null);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("video-cheeks-large", 1);

        // The balloon comes in its own time, so this waits up to 200 seconds. The lookup of its
        // button below relies on it having come.
        yield return CoroutineUtil.WaitForSecondsOrUntil(200, static () => IngameRVManager.Reward!.IsActive);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("video-balloon", 1);
        yield return studio.Press(SceneObject.Find<AdsupplyButtonView>()!.Button!.Object.Rect!);
        // Waits in real time from here until the advert is closed, so it does not matter whether
        // the game's clock runs meanwhile. This wait ends as soon as the view exists, after 3
        // seconds at the latest.
        yield return CoroutineUtil.WaitForSecondsRealtimeOrUntil(3, static () => SceneObject.Find<AdvertView>().Exists());
        // Lets the advert play for nine seconds before its close button is pressed; the popup with
        // the gift is looked up only after that.
        yield return CoroutineUtil.WaitForSecondsRealtime(9);
        yield return studio.Press(SceneObject.Find<AdvertView>()!.BTN_Close.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("video-result", 1);
        yield return studio.Press(SceneObject.Find<IngameRVPopupView>()!.BTN_Claim.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(0.7);
        yield return studio.Shoot("video-result-flies", 1);
    }
}

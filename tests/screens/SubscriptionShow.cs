/*
 * Buys a monthly card the way a player would and takes a picture at each stage, all in one
 * coroutine. Play installs the local phone before it enters the chapter, forces the button to
 * appear, and then moves from view to view by pressing a button in each. A view is looked up only
 * when its turn comes, so it must be there once the press before it has finished.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>The monthly cards: from the button on the main screen to the first day's present.</summary>
internal static class SubscriptionShow
{
    public static IEnumerator Play(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(level: 12);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.MonthlyCard);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("cards-button", 60);
        yield return Press(studio, SceneObject.Find<GemSubscriptionEnterBtnView>()!.Button!);
        yield return studio.Shoot("cards-page", 60);
        yield return Press(studio, SceneObject.Find<GemSubscriptionPurchaseCardView>()!.BTN_Buy);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        yield return studio.Shoot("cards-bought", 60);
        yield return Press(studio, SceneObject.Find<GemSubscriptionPurchasePopupView>()!.BTN_Close);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("cards-present", 30);
        yield return Press(studio, SceneObject.Find<GemSubscriptionClaimView>()!.BTN_Claim);
        yield return studio.Shoot("cards-taken", 30);
    }

    /// <summary>
    /// Presses at the button's place through the studio rather than calling the button, then waits
    /// 0.6 seconds, because callers look up the next view straight after it.
    /// </summary>
    private static IEnumerator Press(Studio studio, Button button)
    {
        yield return studio.Press(button.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(0.6);
    }
}

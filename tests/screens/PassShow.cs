/*
 * Shows the reward page and the passes, either directly after loading or from inside a chapter.
 * PlayPresents and Play call the managers to open their pages, while PlayInChapter starts at the
 * button on the main screen and goes through the purchase by pressing. Each of them sets IsFilming
 * before Film and clears it afterwards, and hides its popups at the end so that the next show
 * starts with a free screen.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>The passes, and the page of presents.</summary>
internal static class PassShow
{
    private static readonly RewardInfo[] s_rewards =
    [
        new(ERewardType.Currency, 1, 74),
        new(ERewardType.Currency, 3, 120),
        new(ERewardType.Ally, 101, 3),
        new(ERewardType.Currency, 2, 1500),
        new(ERewardType.Egg, 1, 1),
        new(ERewardType.Currency, 4, 12),
        new(ERewardType.Currency, 5, 1),
    ];

    public static IEnumerator PlayPresents(Studio studio)
    {
        yield return Studio.Load();
        RewardResultView.Show(s_rewards, null);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        studio.IsFilming = true;
        yield return studio.Film("presents", 5, 6);
        // One number fills both coordinates, so the tap lands in the middle of the screen.
        yield return studio.Tap(new(0.5f));
        yield return studio.Shoot("presents-all", 30);
        studio.IsFilming = false;
        yield return studio.Press(SceneObject.FindAll<ItemController>()[0].Object.Rect!);
        yield return studio.Shoot("presents-tip");
        PopupManager.HideAllPopup();
    }

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        // The level is set before the pass opens. It is raised from 7 to 10 later, while the page
        // is open, so that the film catches the rows unlocking.
        UserManager.DEV_SetLevel(7);
        PassManager.ShowPass(EPassType.Battle);
        yield return studio.Shoot("pass-battle", 60);
        // This reference is used again after the popup has been hidden and shown a second time, so
        // it relies on the pass page keeping the same view object.
        var page = SceneObject.Find<PassView>()!;
        page.BTN_OnboardingLeft.Press();
        yield return studio.Shoot("pass-taken", 60);
        PopupManager.HideAllPopup();

        PassManager.ShowPass(EPassType.Battle);
        yield return CoroutineUtil.WaitForSeconds(1);
        studio.IsFilming = true;
        UserManager.DEV_SetLevel(10);
        yield return studio.Film("pass-unlock", 14, 6);
        studio.IsFilming = false;
        page.BTN_PurChase.Press();
        yield return studio.Shoot("pass-purchase", 120);
        PopupManager.HideAllPopup();

        // Nothing here calls ShowPass, so the shots depend on DEV_UnlockPass to bring up the page.
        // The 200 frames leave time for that.
        foreach (var pass in (EPassType[])[EPassType.Evolution, EPassType.Amber])
        {
            PassManager.DEV_UnlockPass(pass);
            // The Amber pass also gets 700 counted as spent, so that its page has progress to
            // show.
            if (pass == EPassType.Amber)
                EventCollector.AddEventCount(EGlobalEventType.Spend_SpecificCurrency, 700, (int)ECurrencyType.Amber);
            yield return studio.Shoot($"pass-{pass}", 200);
            PopupManager.HideAllPopup();
        }
    }

    /// <summary>From the button on the main screen to a second row that has been paid for.</summary>
    public static IEnumerator PlayInChapter(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(level: 9);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.PermanentPass);
        CurrencyManager.Get(ECurrencyType.Gem, 200, default, true);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("pass-button", 1);
        yield return studio.Press(SceneObject.Find<PermanentPassBtnView>()!.RectTransformSelf!);
        // Waits two seconds for the page to open and measures the longest gap between frames
        // meanwhile. The loop's last part also runs after continue, so each gap starts at the
        // previous frame: frames at 0.02, 0.15 and 0.17 s give gaps of 0.02, 0.13 and 0.02, and
        // 0.13 is printed.
        for (var (longest, last, end) = (0.0, Time.Real, Time.Real + 2); ; last = Time.Real)
        {
            yield return null;
            longest = Math.Max(longest, Time.Real - last);
            if (Time.Real < end)
                continue;
            Console.WriteLine($"opened; the longest frame took {longest:0.000} s");
            break;
        }
        var page = SceneObject.Find<PassView>()!;
        // The reward taken here opens a result view, which must be closed before the page below it
        // can be pressed again.
        yield return studio.Press(page.BTN_OnboardingLeft.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Press(SceneObject.Find<RewardResultView>()!.BTN_Close.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("pass-explained", 1);
        yield return studio.Press(page.BTN_OnboardingComplete.Object.Rect!);
        yield return studio.Press(page.BTN_PurChase.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("pass-price", 1);
        yield return studio.Press(SceneObject.Find<BuyCashItemResult>()!.BTN_Buy.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("pass-store", 1);
        yield return studio.Press(SceneObject.Find<ConsentView>()!.BTN_Yes.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("pass-bought", 1);
        // Picks the row by its Index and not by its place in the list, since FindAll need not
        // return rows in the order shown. First throws if no row has index 8.
        yield return studio.Press(
            SceneObject.FindAll<RowController>().First(static row => row.Index == 8).GetInChildren<ItemController>()!.Object.Rect!
        );
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("pass-tip", 1);

        PassManager.DEV_UnlockPass(EPassType.Amber);
        yield return CoroutineUtil.WaitForSeconds(2);
        studio.IsFilming = true;
        // Matches a part of the name, with upper and lower case kept apart, and takes the first
        // button that has it.
        SceneObject.FindAll<Button>().Find(static button => button.Name.Contains("_passSkipButton"))!.Press();
        yield return studio.Film("pass-way", 10, 6);
        studio.IsFilming = false;
        PopupManager.HideAllPopup();
    }
}

using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The passes, and the page of presents.</summary>
internal static class PassShow
{
    private static readonly RewardInfo[] s_rewards =
    [
        new(ERewardType.Currency, 1, 74), new(ERewardType.Currency, 3, 120), new(ERewardType.Ally, 101, 3), new(ERewardType.Currency, 2, 1500),
        new(ERewardType.Egg, 1, 1), new(ERewardType.Currency, 4, 12), new(ERewardType.Currency, 5, 1),
    ];

    public static IEnumerator PlayPresents(Studio studio)
    {
        yield return Studio.Load();
        RewardResultView.Show(s_rewards, null);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        studio.IsFilming = true;
        yield return studio.Film("presents", 5, 6);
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
        UserManager.DEV_SetLevel(7);
        PassManager.ShowPass(EPassType.Battle);
        yield return studio.Shoot("pass-battle", 60);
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

        foreach (var pass in (EPassType[])[EPassType.Evolution, EPassType.Amber])
        {
            PassManager.DEV_UnlockPass(pass);
            if (pass == EPassType.Amber)
                EventCollector.AddEventCount(EGlobalEventType.Spend_SpecificCurrency, 700, (int)ECurrencyType.Amber);
            yield return studio.Shoot($"pass-{pass}", 200);
            PopupManager.HideAllPopup();
        }
    }
}

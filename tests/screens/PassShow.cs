using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The page of presents.</summary>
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
}

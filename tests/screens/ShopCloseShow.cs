/*
 * Photographs the offer shown on leaving the shop, for two chapters, and then the view of a failed
 * revival. One popup is created and used for both chapters, so its data is set anew before each
 * Show.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Leaving the shop with empty paws, and falling where nobody has good advice.</summary>
internal static class ShopCloseShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        PopupManager.TryCreatePopup(
            new ShopCloseRVPopup.PopupContext { OnSelectShopCloseRVData = static _ => { } },
            out ShopCloseRVPopup? popup
        );
        foreach (var chapter in (int[])[1, 2])
        {
            popup!.Data.Rewards =
            [
                new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Meat, 3000),
                new RewardInfo(ERewardType.Currency, (int)ECurrencyType.Amber, 120),
            ];
            popup.Data.Chapter = chapter;
            popup.Show();
            yield return studio.Shoot($"shop-close-{chapter}", 120);
            // Without its closing animation, and with a frame to spare, before the same popup is
            // shown again.
            popup.Hide(skipAnim: true);
            yield return null;
        }

        studio.Show("Defeat/RevivePopupView").Get<RevivePopupView>()!.ShowFailView(null);
        yield return studio.Shoot("shop-fall", 120);
    }
}

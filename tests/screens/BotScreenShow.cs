/*
 * Opens the helper shop with little money, buys, then comes back to it rich, and afterwards shows
 * the trial popup and the offer popup. Purchases go through the click handlers of the shop's own
 * cells, so the shop has to be open while Buy is called. Popups are put away after each part, so
 * that none lies over the next pictures.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The helper shop, its offer, and helpers on trial.</summary>
internal static class BotScreenShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        // Reset before the gift, so that earlier balances don't decide what can be bought in the
        // first pictures.
        CurrencyManager.DEV_ResetAllCurrency();
        Give(ECurrencyType.Meat, 1000);
        BotManager.ShowUpgradePopup();
        yield return studio.Shoot("bot-shop-first", 90);
        Buy(EBotAbilityType.CargoBot_Count);
        yield return studio.Shoot("bot-shop-carrier", 20);
        yield return studio.Shoot("bot-shop-carrier-later", 60);
        Give(ECurrencyType.Meat, 200000);
        Give(ECurrencyType.Amber, 20000);
        Buy(EBotAbilityType.HunterBot_Count);
        for (var i = 0; i < 30; i++)
            Buy(EBotAbilityType.CargoBot_Speed);
        yield return studio.Shoot("bot-shop-better", 40);
        // Picked by name and by being active, as the scene may hold other scroll views. The
        // default position is zero on its axes, which brings the end of the list into view.
        SceneObject
            .FindAll<ScrollView>()
            .First(static list => list.Name == "SR_ScrollRect" && list.Object.ActiveInHierarchy)
            .NormalisedPosition = default;
        yield return studio.Shoot("bot-shop-end", 100);
        PopupManager.HideAllPopup();

        yield return PlayTrial(studio);
        yield return PlayOffer(studio);
    }

    /// <summary>
    /// First throws if no cell has this type, so a missing cell ends the run instead of passing
    /// unnoticed.
    /// </summary>
    private static void Buy(EBotAbilityType type) =>
        SceneObject.FindAll<BotAbilityCellView>().First(cell => cell.Type == type).GetOnboardingInfo().OnClick();

    private static IEnumerator PlayTrial(Studio studio)
    {
        // The context is empty; ShowOffer supplies what is offered, so it has to run before the
        // picture.
        PopupManager.TryCreatePopup(new BotTrialPopup.PopupContext(), out BotTrialPopup? popup);
        popup!.ShowOffer(StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial), 1, ERewardedPlacement.AdSupplyBotRV);
        yield return studio.Shoot("bot-trial", 60);
        PopupManager.DestroyPopup(ref popup);
    }

    private static IEnumerator PlayOffer(Studio studio)
    {
        BotManager.Cheat_ForceOfferPopup(); // it may have come by itself
        yield return studio.Shoot("bot-offer", 110);
        PopupManager.HideAllPopup();
    }

    private static void Give(ECurrencyType currency, int amount) =>
        CurrencyManager.Get(currency, amount, default, isSaveImmediately: false);
}

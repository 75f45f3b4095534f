/*
 * Opens offers inside a running chapter and photographs each stage through the studio. PlayChain
 * works through four cards of a single popup, while PlayPacks shows four offers in turn and buys
 * the last. Views are looked up in the scene only after the step that brings them up, so the
 * presses and pauses must keep their order. Press adds a pause of 0.6 seconds after each touch for
 * that reason.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>What opens by itself: the chain of gifts, a travel pack, a friend's pack, both egg collectors.</summary>
internal static class GiftShow
{
    private const int Friend = 401;

    public static IEnumerator PlayChain(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(level: 15);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.ChainOffer);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("chain-button", 60);
        yield return Press(studio, SceneObject.FindAll<OfferButtonView>().FirstOrDefault(static button => button.RowIndex == 6)!.Button!);
        yield return studio.Shoot("chain-page", 60);
        for (var gift = 1; gift <= 4; gift++)
        {
            // Searched anew each round, with inactive children left out, so the round works on the
            // first card that is active now and not on one taken before.
            var card = SceneObject.Find<ChainOfferPopupView>()!.Object.GetAllInChildren<ChainOfferCardView>(includeInactive: false).First();
            yield return Press(studio, card.Object.GetAllInChildren<Button>(includeInactive: false).First());
            // Gifts 1 to 3 need one press. The fourth asks for consent first, and without the yes
            // no reward would follow.
            if (gift > 3)
                yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
            // Goes on as soon as the reward shows, or after 40 seconds without one.
            yield return CoroutineUtil.WaitForSecondsOrUntil(40, static () => RewardResultView.IsShowing);
            yield return studio.Shoot($"chain-taken-{gift}", 60);
            // The reward has to go before the chain can be seen again: one picture 0.8 seconds
            // later, another after two more.
            PopupManager.Take<RewardResultPopup, RewardResultPopup.PopupContext>()!.Hide();
            yield return CoroutineUtil.WaitForSeconds(0.8);
            yield return studio.Shoot($"chain-moves-{gift}", 1);
            yield return CoroutineUtil.WaitForSeconds(2);
            yield return studio.Shoot($"chain-next-{gift}", 30);
        }
    }

    public static IEnumerator PlayPacks(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(level: 12);
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding(); // he is not sold before
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Shop);
        // The friend is received without his own popup, which would otherwise stand in front of
        // the first pack.
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, Friend, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        yield return ChapterShow.Settle();
        yield return Offer<ChapterPackOfferPopup>(studio, "pack-travel", 1204);
        var popup = SceneObject.Find<ChapterPackOfferPopupView>()!;
        // Declined with its own button instead of HideAllPopup, because the film below shows what
        // follows the refusal.
        yield return Press(studio, popup.BTN_NoThanks);
        studio.IsFilming = true;
        yield return studio.Film("pack-flies", 16, 5);
        studio.IsFilming = false;
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return Offer<AllyPackOfferPopup>(studio, "pack-friend", 16401);
        PopupManager.HideAllPopup();
        yield return Offer<EggCollectorAllOfferPopup>(studio, "pack-collectors", 501);
        PopupManager.HideAllPopup();
        yield return Offer<ChapterPackOfferPopup>(studio, "pack-again", 1204);
        // Takes the last active button of the first active product; pressing it leads to the
        // consent asked for below.
        var buy = SceneObject
            .Find<ChapterPackOfferPopupView>()!
            .Object.GetAllInChildren<ShopProductView>(includeInactive: false)
            .First()
            .Object.GetAllInChildren<Button>(includeInactive: false)
            .Last();
        yield return Press(studio, buy);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        yield return studio.Shoot("pack-bought", 90);
    }

    /// <summary>
    /// Shows one product in a popup of type T and photographs it after 1.5 seconds. The popup stays
    /// open, so the caller must close it or press on in it.
    /// </summary>
    private static IEnumerator Offer<T>(Studio studio, string name, int product)
        where T : StripOfferPopup, new()
    {
        PopupManager.Take<T, StripOfferPopup.PopupContext>()!.Show(product, null, null);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot(name, 30);
    }

    private static IEnumerator Press(Studio studio, Button button)
    {
        yield return studio.Press(button.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(0.6);
    }
}

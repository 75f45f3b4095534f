/*
 * Plays a lost fight, the offer that follows it, two other offers and the purchase of an ally,
 * with shots on the way. Play runs Lose and Buy for the first offer, PlayOther for the next two,
 * and BuyFriend last. These steps share the live game state, so each one needs the views and
 * popups that the step before has left.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>A dragonfly gets away, and its juice is for sale: from the fight to what lies in the bag.</summary>
internal static class OfferShow
{
    private const int Station = 100;
    private const int Zone = 4;
    private const int Level = 24;
    private const int Mythic = 601;

    public static IEnumerator Play(Studio studio)
    {
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(Level, chapter: 1);
        yield return Lose(studio);
        yield return CoroutineUtil.WaitForSeconds(2);
        // The offer may have opened by itself after the fight. If it has not, the screen is
        // cleared and the offer is opened from its button, so both ways lead to the same popup.
        if (!PopupManager.GetShowingAutoPlayables().OfType<GeneratorOfferPopup_Air>().Any())
        {
            PopupManager.HideAllPopup(); // another offer may have opened by itself
            yield return CoroutineUtil.WaitForSeconds(1);
            Taps.OfferButton<GeneratorOfferPopup_Air>()!.Button!.Press();
        }
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("offer-popup", 1);
        yield return Buy(studio);

        PlayOther<GeneratorOfferPopup_Ground>(300003);
        yield return studio.Shoot("offer-popup-ground", 110);
        PlayOther<BotOfferPopup>(500001);
        yield return studio.Shoot("offer-popup-bots", 110);
        PopupManager.HideAllPopup();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return BuyFriend(studio);
    }

    private static IEnumerator Lose(Studio studio)
    {
        BuildingManager.DEV_Active(BuildingIds.STATION_1_1);
        // The flag is set before the quest behaviour is unloaded and loaded again, so that loading
        // finds the station already entered.
        SaveDataManager.GetData<GeneratorQuestSaveData>()!.AddGetSegment_Building(Station).HasFirstEnter = true;
        GeneratorQuestManager.UnloadBehaviour();
        GeneratorQuestManager.LoadBehaviour();
        ZoneManager.EnableNearZone(Zone, isHideNotNearZone: false);
        var (player, enemy) = (StageHelper.GetPlayer()!, SceneObject.Find<GeneratorQuestEnemy>()!);
        player.TryWarp(enemy.Object.Position + new Vector3(-2, 0, -2));
        yield return CoroutineUtil.WaitForSeconds(0.5);
        var blow = new AttackData();
        // Asks for enough damage to leave about 15% of full health: with MaxHP 1000 and a ratio of
        // 1, that is (1 - 0.15) * 1000, about 850. The cast drops the fraction.
        blow.SetDamage((int)((enemy.RemainHPRatio - 0.15f) * enemy.MaxHP));
        enemy.TakeDamage(blow, null);
        yield return studio.Shoot("offer-fight", 1);
        // The player goes 14 units away from the station on both axes, nearly 20 in a straight
        // line, with the enemy still alive.
        player.TryWarp(BuildingManager.GetBuildingTF(BuildingIds.STATION_1_1)!.Position + new Vector3(14, 0, 14));
    }

    /// <summary>
    /// Goes through the purchase twice: first it is refused and the popup closed, then the offer is
    /// opened again from its button and accepted. The button must therefore still exist after the
    /// refusal.
    /// </summary>
    private static IEnumerator Buy(Studio studio)
    {
        yield return Press(studio, SceneObject.Find<OfferPopupView>()!.BTN_Buy);
        yield return studio.Shoot("offer-store", 1);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_No);
        yield return studio.Shoot("offer-cancelled", 1);
        yield return Press(studio, SceneObject.Find<OfferPopupView>()!.BTN_Close);
        yield return ChapterShow.Settle(); // the guide may have waited for this
        yield return studio.Shoot("offer-button", 1);
        yield return Press(studio, Taps.OfferButton<GeneratorOfferPopup_Air>()!.Button!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return Press(studio, SceneObject.Find<OfferPopupView>()!.BTN_Buy);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("offer-reward", 1);
        // Tap takes fractions of the screen, so this is the middle of the width and a fifth along
        // the height.
        yield return studio.Tap(new Vector2(0.5f, 0.2f));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("offer-over", 1);
    }

    /// <summary>
    /// Shows an offer without the fight that would lead to it, built from a product number and an
    /// end 23.4 hours after the game clock. GetProduct must know the number. The method does not
    /// wait, so the caller's shot gives the popup 110 frames to appear.
    /// </summary>
    private static void PlayOther<T>(int product)
        where T : OfferPopup, new()
    {
        PopupManager.HideAllPopup();
        var offer = OfferViewController.Of<T>(
            "Bot/Prefabs/BotOfferButtonView",
            () => new OfferTerms(ShopManager.GetProduct(product)!, GameClock.Now.AddHours(23.4)),
            static _ => { }
        );
        offer.TryShowPopup(false, EOffersShowMethod.offer);
    }

    private static IEnumerator BuyFriend(Studio studio)
    {
        yield return ChapterShow.Download();
        // Each answer of the handler is fixed here, so the trial does not depend on the player's
        // progress. It has to be reserved before TryActiveTrial is called.
        AllyTrialManager.ReserveTrial(
            new AllyTrialHandler(Mythic, static () => true, static () => TimeSpan.FromDays(2), static () => 6003, static () => false)
        );
        AllyTrialManager.TryActiveTrial();
        AllyTrialManager.ShowAllyProductPopup(Mythic, null, null, suppressControlPanel: true);
        yield return CoroutineUtil.WaitForSeconds(6);
        yield return studio.Shoot("offer-friend", 1);
        yield return Press(studio, SceneObject.Find<AllyTrialPopupContentView>()!.BTN_Buy);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        // Three shots two seconds apart follow what happens during about six seconds after the
        // purchase.
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(2);
            yield return studio.Shoot($"offer-friend-{i}", 1);
        }
    }

    /// <summary>
    /// Presses at the button's place on the screen through the studio, then waits 0.6 seconds so
    /// that the next lookup meets the changed view.
    /// </summary>
    private static IEnumerator Press(Studio studio, Button button)
    {
        yield return studio.Press(button.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(0.6);
    }
}

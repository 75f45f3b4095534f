/*
 * Buys five limited offers on the second shore, one after another, and takes pictures from the
 * button or page to the presents. Play installs the phone, enters chapter 2 at level 46 and then
 * runs the five steps, each of which brings about the condition its offer waits for: a new house,
 * a lost boss fight, a later play day, an open shop or a direct call. They meet in BuyAndLook,
 * which confirms the purchase and clears the presents away. The order matters, as FindKeys leaves
 * the shop open and OfferOnce closes it.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>What is sold for some hours or days on the second shore: each from its button or its page to the presents.</summary>
internal static class LimitedOfferShow
{
    private const int FirstHouse = BuildingIds.NEST_04;
    private const int BossZone = 18;
    private const int Level = 46;
    private const int OneTimeOffer = 401;

    public static IEnumerator Play(Studio studio)
    {
        // The phone has to be in place before the chapter is entered, so that the game meets this
        // one from its first purchase question on.
        LocalPhone.Install(new Moods());
        yield return ChapterShow.Enter(Level, chapter: 2, hasDownloads: true);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400); // whoever lives there bites
        yield return Welcome(studio);
        yield return LoseToBoss(studio);
        yield return ChoosePersonalPack(studio);
        yield return FindKeys(studio);
        yield return OfferOnce(studio);
    }

    private static IEnumerator Welcome(Studio studio)
    {
        yield return ChapterShow.Download();
        // The house is put up directly, without paying for it, so that a hatcher of chapter 2 can
        // be found below.
        BuildingManager.DEV_Active(FirstHouse);
        yield return ChapterShow.Settle();
        StageHelper
            .GetPlayer()!
            .TryWarp(EggHatcherManager.GetEggHatchers().First(static hatcher => hatcher.Chapter == 2).CareTransform.Position);
        yield return ChapterShow.Settle(); // the page has opened by itself: presents would wait for its end
        yield return studio.Shoot("welcome-button", 1);
        yield return Open(studio, row: 5, priority: 1);
        yield return studio.Shoot("welcome-page", 1);
        yield return BuyAndLook(studio, "welcome", SceneObject.Find<WelcomePackView>()!.BTN_Buy);
        // The welcome page is closed by hand here, so that it does not cover the boss fight that
        // follows.
        yield return Press(studio, SceneObject.Find<WelcomeOfferPopupView>()!.BTN_Close);
    }

    private static IEnumerator LoseToBoss(Studio studio)
    {
        // The zones near the boss are switched on first, and the others are left visible; the boss
        // zone and its enemy are searched only after that.
        ZoneManager.EnableNearZone(BossZone, isHideNotNearZone: false);
        var (player, zone, blow) = (StageHelper.GetPlayer()!, ZoneManager.GetBossZone(BossZone)!, new AttackData());
        player.TryWarp(zone.Object.Position + new Vector3(17, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("boss-zone", 1);
        // The largest whole number ends the player in one blow, in spite of the health level
        // raised in Play.
        blow.SetDamage(int.MaxValue);
        // The blow is given in the name of the boss itself, so the player counts as beaten by it;
        // the offer waited for below answers that defeat. First fails if this boss is not on the
        // field.
        player.TakeDamage(blow, SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy.EnemyType == EEnemyType.Chimera_Dragon));
        yield return ChapterShow.Watch(static () => SceneObject.Find<BossZoneOfferPopupView>().Exists());
        yield return studio.Shoot("boss-lost", 1);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("boss-page", 1);
        yield return BuyAndLook(studio, "boss", SceneObject.Find<OfferPopupView>()!.BTN_Buy);
    }

    private static IEnumerator ChoosePersonalPack(Studio studio)
    {
        // none begins so soon after other pages
        SaveDataManager.GetData<VIPOfferSaveData>()!.SetActiveOfferForPlayDay(UserManager.GetPlayDay() + 2, GameClock.Now);
        // The offer was set for the present play day plus 2, read before this line, and now the
        // play day moves on by the same 2 and meets it: on day 1 the offer is set for day 3, and
        // day 3 begins.
        UserManager.AddPlayDay(2);
        yield return ChapterShow.Settle();
        // A move to the house is reported without anybody walking there, as a sign for the offer
        // to appear.
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, FirstHouse);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("personal-button", 1);
        yield return Open(studio, row: 3, priority: 1);
        yield return studio.Shoot("personal-page", 1);
        yield return BuyAndLook(studio, "personal", SceneObject.Find<OfferPopupView>()!.BTN_Buy);
    }

    private static IEnumerator FindKeys(Studio studio)
    {
        // The two settings are the start and the end of the sale. The end is written as a day,
        // three days after the present time, so the sale is open whenever the clock stands after
        // the fixed start.
        Set(RemoteConfig.AB_CMK_SD, "2026-01-01");
        Set(RemoteConfig.AB_CMK_ED, $"{DateTimeHelper.UtcNow.AddDays(3):yyyy-MM-dd}");
        ShopManager.ShowShop(null, EShopCategory.Egg_3, "Show");
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("keys-card", 1);
        yield return Press(studio, SceneObject.Find<CosmicKeyOfferButton>()!.BTN_Offer);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("keys-page", 1);
        yield return BuyAndLook(studio, "keys", SceneObject.Find<CosmicKeyOfferPopupView>()!.BTN_Buy);
    }

    private static IEnumerator OfferOnce(Studio studio)
    {
        // FindKeys has left the shop open, and it has to go before a page of another kind is
        // shown.
        ShopManager.HideShop();
        yield return ChapterShow.Settle();
        PopupManager.TryCreatePopup(new OneTimeOfferPopup.PopupContext(), out OneTimeOfferPopup? popup);
        popup!.Show(OneTimeOffer, null, null);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("once-page", 1);
        yield return BuyAndLook(studio, "once", SceneObject.Find<OneTimeOfferPopupView>()!.BTN_Buy);
    }

    /// <summary>
    /// Row and priority together pick out one button; First fails if no view has exactly this pair.
    /// The button is pressed directly and not through the screen, so it need not be in sight.
    /// </summary>
    private static IEnumerator Open(Studio studio, int row, int priority)
    {
        // it may be another one's turn
        SceneObject.FindAll<OfferButtonView>().First(view => (view.RowIndex, view.PriorityOnStacked) == (row, priority)).Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(2);
    }

    /// <summary>
    /// The button leads to a question that has to be answered with yes, and only then do the
    /// presents come. The tap between the two pictures sends them away, so the second one shows
    /// what is left after the purchase.
    /// </summary>
    private static IEnumerator BuyAndLook(Studio studio, string name, Button button)
    {
        yield return Press(studio, button);
        yield return Press(studio, SceneObject.Find<ConsentView>()!.BTN_Yes);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-presents", 1);
        yield return studio.Tap(new Vector2(0.5f, 0.1f));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-bought", 1);
    }

    private static void Set(string key, string value)
    {
        DataBase.Get<RemoteConfig>(key)!.value = value;
        // The cache is emptied after the value was changed, so that the next reader fetches the
        // new one.
        RemoteConfigCacher.Clear();
    }

    private static IEnumerator Press(Studio studio, Button button)
    {
        // Here the hand presses the place of the button on the screen, so the button has to be
        // visible and uncovered. The pause gives the page time to answer.
        yield return studio.Press(button.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(0.6);
    }
}

/*
 * Follows eggs from the nest to the hatcher and on to their opening, and pictures the seller, the
 * collector and the golden egg beside them. Play and PlayChapter2 share BringHome and Hatch, which
 * must run in this order, since Hatch opens the egg that BringHome has laid down. Play then goes
 * on to Hire, which leads through the collector's work to his farewell. PlayGoldenEgg and
 * PlayPurchase stand alone. Hatcher is the common goal of these ways, and where the steps change
 * the speed or the clock they set it back themselves.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>An egg on its way from a nest to whoever is in it, the one who carries eggs for a living, and a golden egg.</summary>
internal static class NestShow
{
    private const float Slowly = 0.2f;
    private const int FirstHouseOfChapter2 = 4;
    private const int TakeEgg = 1004;

    /// <summary>
    /// The hatcher with the lowest number, looked up again at each use, so it also fits after a
    /// change of chapter.
    /// </summary>
    private static EggHatcher Hatcher => EggHatcherManager.GetEggHatchers().MinBy(static hatcher => hatcher.ID)!;

    /// <summary>
    /// It is not enough that the seller exists: the camera must be following him too, so that the
    /// pictures begin when he is in view.
    /// </summary>
    private static bool IsSellerSeen() =>
        SceneObject.Find<EggCollectorSeller>().Exists(out var seller) && CamContainer.GetTracker()!.Target == seller.Object;

    /// <summary>
    /// A running count of field eggs opened; SayGoodbye compares it with an earlier value of
    /// itself.
    /// </summary>
    private static int Opened => EventCollector.GetEventCount(EGlobalEventType.OpenFieldEgg);

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter();
        RenewOnboardingManager.CompleteForced(TakeEgg); // the eggs wait for it
        var player = StageHelper.GetPlayer()!;
        yield return BringHome(studio, player, nestID: 2);
        yield return Hatch(studio, player);
        yield return Hire(studio, player);
    }

    /// <summary>The same in the second chapter, where the first house has to be built.</summary>
    public static IEnumerator PlayChapter2(Studio studio)
    {
        yield return ChapterShow.Enter(level: 21, chapter: 2);
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        var player = StageHelper.GetPlayer()!;
        // The player is set on the place where the house is paid for, with enough meat given
        // before, and stays there until the house stands or 15 seconds are over. The place is
        // searched among inactive objects too.
        player.TryWarp(
            BuildingManager.GetBuildingTF(FirstHouseOfChapter2)!.GetInChildren<PurchasePlace>(includeInactive: true)!.Object.Position
        );
        yield return ChapterShow.Watch(static () => BuildingManager.IsBuildingActive(FirstHouseOfChapter2), 15);
        yield return ChapterShow.Settle();
        yield return BringHome(studio, player, nestID: 11);
        yield return Hatch(studio, player);
    }

    /// <summary>In the nest that is nearest. It rises, waits, and sinks when its time is over.</summary>
    public static IEnumerator PlayGoldenEgg(Studio studio)
    {
        yield return ChapterShow.Enter(level: 6);
        SuddenEnemyManager.SetVisibleUI(false);
        // The condition never holds, so this always waits out its full ten seconds.
        yield return ChapterShow.Watch(static () => false, longest: 10); // the first chest comes, and wants to be looked at
        yield return ChapterShow.Settle();
        var nest = ZoneManager.GetZone(1)!.Object.GetInChildren<RVEggNest>(includeInactive: true)!;
        var player = StageHelper.GetPlayer()!;
        // The starting place is kept, because the arrow is pictured later from there, away from
        // the nest.
        var start = player.Object.Position;
        var egg = RVEggManager.AddGetInfo(Chapter.CurrentChapter)!;
        player.TryWarp(nest.Object.Position + new Vector3(-5.5f, 0, 0));
        egg.End(); // one may have come already
        yield return CoroutineUtil.WaitForSeconds(1.5);
        studio.IsFilming = true;
        // Ten minutes are far more than the film needs, so the egg does not leave by itself; End
        // below sends it away when the film wants it.
        egg.Segment.Spawn(0, seconds: 600);
        yield return studio.Film("golden-comes", 12, frames: 3);
        egg.End();
        yield return studio.Film("golden-goes", 8, frames: 2);
        studio.IsFilming = false;

        player.TryWarp(start);
        // The egg that was filmed is gone, so a second one is set in the same place for the arrow
        // and the popup.
        egg.Segment.Spawn(0, seconds: 600);
        yield return studio.Shoot("golden-arrow", 30);
        // The player now stands close to the egg: one picture is taken while it is still alone,
        // and the other after the popup has had time to open.
        player.TryWarp(nest.Object.Position + new Vector3(2.5f, 0, 2));
        yield return CoroutineUtil.WaitForSeconds(0.8);
        yield return studio.Shoot("golden-egg", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("golden-popup", 20);
    }

    /// <summary>He is for sale, and stays for good.</summary>
    public static IEnumerator PlayPurchase(Studio studio)
    {
        yield return ChapterShow.Enter(level: 6);
        // The store is replaced before the offer opens, so that the press on its button is
        // answered by this one.
        Phone.Purchases = new TicketShow.Store();
        // With the introduction marked as finished, the collector's page can be shown as a plain
        // offer.
        SaveDataManager.GetData<EggCollectSaveData>()!.Onboarding.FinishOnboarding();
        EggCollectorPopup.ShowForced(skipAnim: false);
        yield return studio.Shoot("collector-offer", 40);
        SceneObject.Find<EggCollectorPopupView>()!.BTN_Buy.Press();
        for (var i = 1; i <= 6; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.7);
            yield return studio.Shoot($"collector-bought-{i}", 1);
        }
    }

    private static IEnumerator BringHome(Studio studio, PlayableCharacter player, int nestID)
    {
        var nest = NestManager.GetNest(nestID)!;
        // From five to the side the nest is seen with its egg still in it; the egg is taken only
        // when the player is set on the nest below.
        player.TryWarp(nest.Object.Position + new Vector3(-5, 0, 2));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("nest-egg", 1);
        // Game time runs at a fifth, so each wait of 0.25 lasts 1.25 real seconds and the short
        // flight yields three pictures. The speed has to go back to 1 before the later waits.
        Time.Scale = Slowly;
        player.TryWarp(nest.Object.Position);
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.25);
            yield return studio.Shoot($"nest-flight-{i}", 1);
        }
        Time.Scale = 1;
        yield return CoroutineUtil.WaitForSeconds(1);
        player.TryWarp(nest.Object.Position + new Vector3(-5, 0, 2));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("nest-empty", 1);

        // Standing on the hatcher lays the carried egg into it, and the panel is pictured after
        // that.
        player.TryWarp(Hatcher.CareTransform.Position);
        yield return CoroutineUtil.WaitForSeconds(2.2);
        yield return studio.Shoot("hatcher-panel", 1);
    }

    /// <summary>From the shell to the field again, with a tap where the player is asked for one.</summary>
    private static IEnumerator Hatch(Studio studio, PlayableCharacter player)
    {
        // The clock is moved forward so that the egg is ready at once. The last line of the method
        // puts it back to zeros, or later timers would reckon with the shifted time.
        DateTimeHelper.Adjust(0, 2, 0);
        player.TryWarp(Hatcher.CareTransform.Position + new Vector3(4, 0, 4));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("hatcher-ready", 1);
        player.TryWarp(Hatcher.CareTransform.Position);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("hatcher-crack", 1);
        // The first four rounds run in any case, because the opening may not have begun yet; after
        // that the film goes on only while it shows, up to 14 rounds. Taps start in the ninth
        // round, when i is 8, so there are six at most.
        for (var i = 0; i < 14 && (i < 4 || GachaEggManager.IsGachaPopupShowing); i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.6);
            yield return studio.Shoot($"hatcher-film-{i:00}", 1);
            if (i > 7)
                yield return studio.Tap(new Vector2(0.5f, 0.3f));
        }
        yield return ChapterShow.Watch(static () => !GachaEggManager.IsGachaPopupShowing);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("hatcher-after", 1);
        DateTimeHelper.Adjust(0, 0, 0);
    }

    private static IEnumerator Hire(Studio studio, PlayableCharacter player)
    {
        UserManager.DEV_SetLevel(6);
        // The new level brings the seller, and the pictures wait until the camera has found him.
        yield return ChapterShow.Watch(IsSellerSeen);
        for (var i = 1; i <= 4; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.7);
            yield return studio.Shoot($"seller-comes-{i}", 1);
        }
        // Whatever is still scheduled has to end first; it could otherwise move the camera or the
        // player during the next step.
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule);
        player.TryWarp(SceneObject.Find<EggCollectorSeller>()!.Object.Position + new Vector3(2, 0, -2));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("seller-offers", 1);
        EggCollectorPopup.ShowForced(skipAnim: false);
        yield return studio.Shoot("seller-popup", 40);
        // The popup is closed without its animation before the introduction starts, as that would
        // otherwise run behind the page.
        EggCollectorPopup.HideForced(skipAnim: true);
        EggCollectManager.StartOnboardingFromPopup();
        yield return ChapterShow.Watch(static () => !GlobalScheduler.HasSchedule);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return FollowCollector(studio);
        yield return FindNoPlace(studio, player);
        yield return SayGoodbye(studio, player);
    }

    private static IEnumerator FollowCollector(Studio studio)
    {
        var collector = SceneObject.Find<EggCollector>()!;
        var camera = CamContainer.GetCamController()!;
        // The camera leaves the player for the collector, and the end of the method gives it back,
        // so that the next steps see the player again.
        yield return camera.Co_ChangeTarget(collector.Object, immediately: false);
        yield return studio.Shoot("collector-walks", 1);
        // An egg hanging below the collector's own object means that he carries one; after 20
        // seconds the show goes on without it.
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, () => collector.Object.GetInChildren<Egg>().Exists());
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("collector-carries", 10);
        yield return camera.Co_ChangeTargetToDefault(immediately: true);
    }

    private static IEnumerator FindNoPlace(Studio studio, PlayableCharacter player)
    {
        // Each hatcher must be full while a nest still has an egg: only then does stepping on that
        // nest bring the message that there is no place.
        yield return ChapterShow.Watch(static () => EggHatcherManager.GetEggHatchers().All(static hatcher => hatcher.HasEgg));
        player.TryWarp(SceneObject.FindAll<Nest>().First(static nest => nest.HasEggObject).Object.Position);
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("nest-no-place", 1);
    }

    /// <summary>He has brought three eggs, and they have been opened.</summary>
    private static IEnumerator SayGoodbye(Studio studio, PlayableCharacter player)
    {
        // The target is fixed once at the start, at three more than now: with 2 opened it is 5.
        // The loop also ends after 240 seconds if the eggs do not come.
        for (var (target, end) = (Opened + 3, Time.Now + 240); Opened < target && Time.Now < end; )
        {
            // The player stands aside while the collector fills the hatcher. Then the timer is
            // skipped, and only stepping on the hatcher opens the egg and empties it.
            player.TryWarp(Hatcher.CareTransform.Position + new Vector3(4, 0, 4));
            yield return ChapterShow.Watch(static () => Hatcher.HasEgg);
            yield return CoroutineUtil.WaitForSeconds(1);
            Hatcher.SkipTimerAndHatch();
            player.TryWarp(Hatcher.CareTransform.Position);
            yield return ChapterShow.Watch(static () => !Hatcher.HasEgg);
            // After the last egg the wait ends as soon as the count reaches the target, even if
            // the opening still shows, because the seller's farewell follows right away.
            yield return ChapterShow.Watch(() => !GachaEggManager.IsGachaPopupShowing || Opened == target);
        }
        yield return ChapterShow.Watch(IsSellerSeen);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("goodbye", 1);
        // Nobody opens this page here; the farewell brings it by itself, so the show waits for it.
        yield return ChapterShow.Watch(static () => EggCollectorPopup.Instance is { IsShowing: true });
        yield return studio.Shoot("goodbye-offer", 40);
        yield return ChapterShow.Watch(static () => !PopupManager.HasShowing);
    }
}

/*
 * Plays one hunting event from the start of the program to its closing page and takes pictures on
 * the way. Play and PlayFlyers differ in the name that starts the picture names and in one record
 * written by Enter. The private Play runs the steps in a fixed order, since each goes on from the
 * state the last one left: Enter brings the stage, the zones and the animals, Chase and VisitHouse
 * use the field, and Offer and End move the clock forward. The steps share the running event
 * through Event and Hunt.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>Some days of chasing: a goat, the house, a herd, the track of presents, and the end.</summary>
internal static class HuntingShow
{
    private const int Level = 7;
    private const int Zone = 4;
    /// <summary>
    /// Enter passes it as both of the first two arguments when it records an ended event, which
    /// happens only in the run with flyers.
    /// </summary>
    private const int GoatHunt = 100;

    /// <summary>
    /// Event and Hunt are looked up anew at each use, so they follow the manager's present state.
    /// Neither checks for null: a step that reads Hunt.Def before the event has an instance fails
    /// there.
    /// </summary>
    private static HuntingEvent Event => LiveOpsEventManager.GetEvent<HuntingEvent>()!;
    private static HuntingEventInst Hunt => Event.Inst!;

    public static IEnumerator Play(Studio studio) => Play(studio, "hunt");

    /// <summary>The same with flyers.</summary>
    public static IEnumerator PlayFlyers(Studio studio) => Play(studio, "flyers");

    /// <summary>
    /// The name does two things: it starts the picture names, so the two runs do not mix, and the
    /// exact text "flyers" turns on the extra record in Enter.
    /// </summary>
    private static IEnumerator Play(Studio studio, string name)
    {
        yield return Enter(name == "flyers");
        yield return studio.Shoot($"{name}-begin", 1);
        yield return Chase(studio, name);
        yield return VisitHouse(studio, name);
        yield return Rush(studio, name);
        yield return OpenPage(studio, name);
        yield return Offer(studio, name);
        yield return End(studio, name);
    }

    /// <summary>From the start of the program on: events wait for the remote configuration.</summary>
    private static IEnumerator Enter(bool withFlyers)
    {
        Phone.Purchases = new LocalStore(Mood.Working);
        GameStart.Begin();
        yield return ChapterShow.Watch(
            static () => Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame,
            120
        );
        Taps.SkipGuide();
        UserManager.DEV_SetLevel(Level);
        // Zones 2, 3 and 4 are opened one after the other, and only then is the highest zone set
        // to 4.
        for (var zone = 2; zone <= Zone; zone++)
            ZoneManager.UnlockZone(zone, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Zone);
        if (withFlyers)
            SaveDataManager.GetData<HuntingEventSaveData>()!.AddEndedEvent(GoatHunt, GoatHunt, -1);
        // The health level goes up before RestoreHPAll below, so that the player is filled up to
        // the raised maximum and outlives the hunt.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400);
        yield return ChapterShow.Settle();
        StageHelper.GetPlayer()!.RestoreHPAll();
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, BuildingIds.NEST_01);
        // More than two means that at least three animals have to be on the field; the wait is
        // limited to 30 seconds, and the log line below tells what was there when it ended.
        yield return ChapterShow.Watch(static () => SceneObject.FindAll<HuntingEventEnemy>().Count > 2, 30);
        Log.Info(
            $"[HuntingShow] on: {Event.IsRunning}, field: {SceneObject.Find<HuntingEventChapterResource>().Exists()}, animals: "
                + $"{SceneObject.FindAll<HuntingEventEnemy>().Count}"
        );
    }

    private static IEnumerator Chase(Studio studio, string name)
    {
        var player = StageHelper.GetPlayer()!;
        // The nearest living animal is taken. Squared distances give the same order as real ones
        // and need no root. With no living animal MinBy gives null, and the next line fails.
        var prey = SceneObject
            .FindAll<HuntingEventEnemy>()
            .Where(static animal => !animal.IsDead)
            .MinBy(animal => Vector3.DistanceSquared(animal.Object.Position, player.Object.Position))!;
        // Six back on both axes is about 8.5 away from the animal, so it is in the picture before
        // the chase begins.
        player.TryWarp(prey.Object.Position + new Vector3(-6, 0, -6));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot($"{name}-animal", 1);
        var (stick, begin) = (player.CreateJoypadInputContext(), Time.Now);
        stick.BeginControl();
        // The chase ends when the animal is dead or after 40 seconds. Pictures fall due at 3, 6
        // and 9 seconds; then next becomes 12 and the second condition stops them, so there are
        // three at most. Next grows from the planned time and not from the present one, so a late
        // picture does not delay those after it.
        for (var next = begin + 3; !prey.IsDead && Time.Now < begin + 40; )
        {
            if (PopupManager.HasShowing)
                yield return ChapterShow.Settle(); // Granny Fern has something to say on the way
            // The way is worked out again in each frame, because both the animal and the player
            // move.
            var way = prey.Object.Position - player.Object.Position;
            Taps.Push(stick, way);
            if (Time.Now >= next && next < begin + 12)
            {
                next += 3;
                yield return studio.Shoot($"{name}-chase-{Time.Now - begin:0}", 1);
            }
            yield return null;
        }
        Log.Info($"[HuntingShow] {name}: {Time.Now - begin:0.0} s for one animal, dead: {prey.IsDead}");
        // The stick is let go whether the animal died or the time ran out; otherwise the player
        // would keep the last push during the next steps.
        stick.EndControl();
        stick.FinishMoveFactor();
        yield return studio.Shoot($"{name}-loot", 20);
        yield return CoroutineUtil.WaitForSeconds(2);
    }

    private static IEnumerator VisitHouse(Studio studio, string name)
    {
        var player = StageHelper.GetPlayer()!;
        player.TryWarp(SceneObject.Find<HuntingEventBuilding>()!.Object.Position + new Vector3(-7, 0, -7));
        yield return ChapterShow.Settle();
        yield return studio.Shoot($"{name}-house", 1);
        SceneObject.Find<BonusTimeButtonView>()!.Object.GetInChildren<Button>()!.Press();
        yield return studio.Shoot($"{name}-bonus", 50);
        PopupManager.HideAllPopup();
        // The amounts come on top of each other: 400 first, then 2000 more, 2400 in all, with a
        // picture after each.
        foreach (var amount in (int[])[400, 2000])
        {
            CurrencyManager.Get(Hunt.Def.CurrencyType, amount, default, isSaveImmediately: true);
            yield return studio.Shoot($"{name}-house-{amount}", 60);
        }
    }

    private static IEnumerator Rush(Studio studio, string name)
    {
        // The place is searched among inactive objects too, because it may not have opened yet.
        // The line below then waits for it to become active, up to 160 seconds.
        var place = SceneObject.FindAll<HuntingFieldRushWorldPlace>(includeInactive: true)[0];
        yield return CoroutineUtil.WaitForSecondsOrUntil(160, () => place.Object.ActiveSelf);
        var player = StageHelper.GetPlayer()!;
        player.TryWarp(place.Object.Position + new Vector3(-7, 0, -7)); // what opens on the ring itself would be pressed away
        yield return ChapterShow.Settle();
        // Only now does the player step on the ring itself, after Settle has cleared the screen,
        // so that the offer that opens here stays.
        player.TryWarp(place.Object.Position);
        yield return studio.Shoot($"{name}-rush-ring", 15);
        yield return CoroutineUtil.WaitForSecondsOrUntil(10, static () => PopupManager.HasShowing);
        yield return studio.Shoot($"{name}-rush-offer", 40);
        SceneObject.Find<HuntingFieldRushPopupView>()!.DoEvent(HuntingOfferPopupView.EEvent.Click_Spawn);
        // The pauses add up: the pictures come about 3, 13 and 27 seconds after the press.
        foreach (var seconds in (int[])[3, 10, 14])
        {
            yield return CoroutineUtil.WaitForSeconds(seconds);
            yield return studio.Shoot($"{name}-rush-{seconds}", 1);
        }
        yield return CoroutineUtil.WaitForSeconds(5);
    }

    private static IEnumerator OpenPage(Studio studio, string name)
    {
        // These 70 are paid out before the page opens, so it is drawn with the new sum.
        CurrencyManager.Get(Hunt.Def.CurrencyType, 70, default, isSaveImmediately: true);
        Event.ShowPopup();
        yield return studio.Shoot($"{name}-page", 110);
        SceneObject.Find<HuntingProgressView>()!.BTN_ClaimAll.Press();
        // Four pictures close together follow the presents as they are claimed.
        for (var i = 1; i <= 4; i++)
            yield return studio.Shoot($"{name}-claim-{i}", 12);
        yield return CoroutineUtil.WaitForSeconds(4);
        yield return studio.Shoot($"{name}-claimed", 1);
        yield return ChapterShow.Settle();
        // The page is opened a second time to show its rows after the claim. The view is therefore
        // searched again below instead of being kept from before.
        Event.ShowPopup();
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-taken", 1);
        SceneObject.Find<HuntingProgressView>()!.BTN_Tab.Press();
        yield return studio.Shoot($"{name}-places", 60);
        PopupManager.HideAllPopup();
        ShopManager.ShowShop(null, Hunt.Def.EventShopProductCategoryEnum, "show");
        yield return studio.Shoot($"{name}-shop", 110);
        ShopManager.HideShop();
        yield return CoroutineUtil.WaitForSeconds(1);
        PopupManager.HideAllPopup(); // nothing was bought: there is something for a video
    }

    private static IEnumerator Offer(Studio studio, string name)
    {
        // Two offers at most are shown, in the order of the group; a shorter group just gives
        // fewer rounds.
        foreach (var def in Hunt.Def.SpecialOfferGroup!.Take(2))
        {
            // The clock is moved to the day on which this offer begins, and ShowViewsIfNeeded then
            // makes the event look again at what it has to show. The button pressed below depends
            // on both.
            DateTimeHelper.Adjust(def.StartDay, 0, 0);
            Event.ShowViewsIfNeeded(static () => { });
            yield return studio.Shoot($"{name}-offer-button-{def.OfferTypeEnum}", 30);
            SceneObject.Find<SpecialOfferPopupButtonView>()!.Button!.Press();
            yield return studio.Shoot($"{name}-offer-{def.OfferTypeEnum}", 80);
            // The neighbour is pictured only if the panel exists and is active in the scene; an
            // offer that stands alone skips this.
            if (SceneObject.Find<OverlayButtonControlPanelview>() is { Object.ActiveInHierarchy: true } neighbours)
            {
                neighbours.Object.GetAllInChildren<Button>().Find(static button => button.Name == "BTN_Right")!.Press();
                yield return studio.Shoot($"{name}-offer-neighbour", 80);
            }
            PopupManager.HideAllPopup();
            yield return CoroutineUtil.WaitForSeconds(1);
        }
    }

    private static IEnumerator End(Studio studio, string name)
    {
        // Moving the clock on brings the closing page by itself. The wait ends as soon as the page
        // exists, or after 30 seconds; the claim below needs it to be there.
        DateTimeHelper.Adjust(8, 0, 0);
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, static () => SceneObject.Find<HuntingEndPopupView>().Exists());
        yield return studio.Shoot($"{name}-end", 60);
        SceneObject.Find<HuntingEndPopupView>()!.OnClickClaimButton();
        yield return studio.Shoot($"{name}-over", 60);
    }
}

/*
 * Walks the player through the buildings of the chapters and takes pictures of them being paid
 * for, standing, and with their pages open. Play, PlayOther and PlayStations each enter a chapter
 * first, which also brings the money that Build needs. Build pays for a building on its pad, Visit
 * switches one on by a development call, and Serve and Brew take a station through its quests and
 * its refining. Most of them rest on GoAway, GoTo and PressButton: a building answers to somebody
 * arriving, so the player is sent off before being brought back. Times are fixed waits, or waits
 * with a limit where a state can be polled.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Pads, buildings that rise, farms, stations and the ship, in the real chapters.</summary>
internal static class BuildingShow
{
    private const int Level = 24;

    /// <summary>
    /// In the units of the interface, as Hand.Move takes them, unlike the fractions of the screen
    /// that go to studio.Tap.
    /// </summary>
    private static readonly Vector2 BackButton = new(46, 58);

    public static IEnumerator Play(Studio studio)
    {
        yield return Enter(chapter: 1);
        yield return Build(studio, "farm", BuildingIds.FARM_MEAT, zone: 3);
        yield return ChapterShow.Settle();
        // Build leaves the player standing on the pad, so he has to go away and come back for this
        // to count as a visit.
        yield return GoAway(BuildingIds.FARM_MEAT);
        yield return GoTo(BuildingIds.FARM_MEAT, zone: 3);
        yield return studio.Shoot("farm-first-visit", 1);
        // Needs the blind of the onboarding to be up, which the first visit to the farm brings.
        RenewOnboardingManager.Blind!.SetAsClick();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("farm-page", 1);
        yield return Press(studio, BackButton);
        // The page is left in two ways: by its back button above, and here, opened by a call, by
        // hiding all popups. The picture shows what remains after the second.
        FarmManager.ShowPopUpView(BuildingIds.FARM_MEAT);
        yield return CoroutineUtil.WaitForSeconds(1);
        PopupManager.HideAllPopup();
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("farm-page-left", 1);

        var buildings = new[]
        {
            ("statue", BuildingIds.STATUE, 3),
            ("bot-shop", BuildingIds.BOT_SHOP_1, 4),
            ("hangar", BuildingIds.BOT_HANGER, 4),
            ("runestones", BuildingIds.ANCIENT_STONE, 8),
        };
        foreach (var (name, id, zone) in buildings)
            yield return Visit(studio, name, id, zone);
    }

    /// <summary>What stands in the other chapter.</summary>
    public static IEnumerator PlayOther(Studio studio)
    {
        yield return Enter(chapter: 2);
        var buildings = new[]
        {
            ("farms", BuildingIds.COMBINED_FARM, 11),
            ("essence", BuildingIds.ESSENCE_PLACE, 11),
            ("bot-shop-2", BuildingIds.BOT_SHOP_2, 12),
        };
        foreach (var (name, id, zone) in buildings)
            yield return Visit(studio, name, id, zone);
    }

    /// <summary>From the first drop of juice to the ship that hums.</summary>
    public static IEnumerator PlayStations(Studio studio)
    {
        yield return Enter(chapter: 1);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400); // whoever falls would be at home when it brews
        // Comes after the raise, so that health is filled up to the new maximum.
        StageHelper.GetPlayer()!.RestoreHPAll();
        yield return Build(studio, "station", BuildingIds.STATION_1_1, zone: 4);
        BuildingManager.DEV_Active(BuildingIds.GENERATOR_SHIP);
        // A station goes by two numbers: the id of its building, and the one by which its quests
        // are looked up, here 100. Being first only adds pictures; the steps are the same for all
        // three.
        yield return Serve(studio, "station-1", BuildingIds.STATION_1_1, 100, zone: 4, isFirst: true);
        yield return Serve(studio, "station-2", BuildingIds.STATION_1_2, 110, zone: 5, isFirst: false);
        yield return Serve(studio, "station-3", BuildingIds.STATION_1_3, 120, zone: 7, isFirst: false);
        yield return Visit(studio, "ship", BuildingIds.GENERATOR_SHIP, zone: 4);
    }

    /// <summary>The creature is seen once, then the juice is given: what a player does in an hour.</summary>
    private static IEnumerator Serve(Studio studio, string name, int id, int station, int zone, bool isFirst)
    {
        BuildingManager.DEV_Active(id);
        yield return GoTo(id, zone);
        yield return PressButton();
        yield return studio.Shoot($"{name}-page", 1);
        PopupManager.HideAllPopup();
        // Six pictures of the creature for the first station, 0.9 seconds apart, and one for each
        // of the others.
        for (var i = 0; i < (isFirst ? 6 : 1); i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.9);
            yield return studio.Shoot($"{name}-creature-{i + 1}", 1);
        }
        yield return Close();
        var info = GeneratorQuestManager.GetBuildingInfo(station)!;
        foreach (var quest in info.CollectionInfos)
        {
            // The cargo is filled at a distance; beside the station it could be taken before the
            // picture of it being carried.
            yield return GoAway(id);
            // Gives just what this quest asks for, past the cargo limit, so that one trip is
            // enough however large the amount is.
            UserManager.AddCargoAmount(quest.ConditionCollectionType, quest.ConditionCollectionAmount, useLimit: false);
            yield return CoroutineUtil.WaitForSeconds(0.8);
            if (quest == info.CollectionInfos[0])
                yield return studio.Shoot($"{name}-carried", 1);
            // Coming back with the cargo hands it over, so the reward can be claimed only after
            // this.
            yield return GoTo(id, zone);
            yield return studio.Shoot($"{name}-given-{quest.Order}", 1);
            yield return PressButton();
            yield return studio.Shoot($"{name}-given-page-{quest.Order}", 1);
            GeneratorQuestManager.TryClaimCollectionReward(quest);
            yield return CoroutineUtil.WaitForSeconds(0.8);
            yield return studio.Shoot($"{name}-reward-{quest.Order}", 1);
            // A tap on an empty place, to move on from the reward.
            yield return studio.Tap(new Vector2(0.5f, 0.2f));
            // Four pictures of the filling for the first quest of the first station, one in all
            // other cases.
            for (var i = 0; i < (isFirst && quest.Order == 1 ? 4 : 1); i++)
            {
                yield return CoroutineUtil.WaitForSeconds(0.8);
                yield return studio.Shoot($"{name}-fills-{quest.Order}-{i + 1}", 1);
            }
            // The next creature may come up as a popup. After the last quest there may be none,
            // and then the run goes on after 8 seconds.
            yield return CoroutineUtil.WaitForSecondsOrUntil(8, static () => PopupManager.HasShowing);
            yield return CoroutineUtil.WaitForSeconds(0.8);
            yield return Close();
        }
        // GoTo is an iterator, so calling it here moves nobody yet. The player is moved when Brew
        // yields it, and it can be used just once.
        yield return Brew(studio, name, info, GoTo(id, zone));
    }

    /// <summary>
    /// Starts the refining, skips its time and claims the reward, in that order, since each call
    /// needs the state that the one before it leaves. The player must already stand at the station,
    /// because the first step presses its button.
    /// </summary>
    private static IEnumerator Brew(Studio studio, string name, GeneratorBuildingInfo info, IEnumerator wayThere)
    {
        yield return PressButton();
        yield return studio.Shoot($"{name}-full", 1);
        GeneratorQuestManager.TryRefine(info);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot($"{name}-refining", 1);
        PopupManager.HideAllPopup();
        // The walk handed in by Serve runs here, after the page has been closed, so that the timer
        // is seen from the station.
        yield return wayThere;
        yield return studio.Shoot($"{name}-timer", 1);
        yield return PressButton();
        // Skips the remaining time, which would otherwise have to be waited for.
        GeneratorQuestManager.TrySkipRefine(info);
        yield return CoroutineUtil.WaitForSeconds(0.8);
        yield return studio.Shoot($"{name}-refined", 1);
        GeneratorQuestManager.TryClaimRefineReward(info);
        yield return CoroutineUtil.WaitForSeconds(0.8);
        yield return studio.Shoot($"{name}-strength", 1);
        yield return studio.Tap(new Vector2(0.5f, 0.2f));
        // Seventeen pictures, 0.9 seconds apart, follow the show for a little over 15 seconds. The
        // wait below then allows up to 15 more for the main screen to return.
        for (var i = 1; i <= 17; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.9);
            yield return studio.Shoot($"{name}-show-{i:00}", 1);
        }
        yield return CoroutineUtil.WaitForSecondsOrUntil(15, static () => !MainScreen.IsHidden);
        yield return studio.Shoot($"{name}-over", 1);
    }

    internal static IEnumerator Enter(int chapter, int level = Level)
    {
        yield return ChapterShow.Enter(level, chapter);
        yield return ChapterShow.Settle(); // zones may still be opening
        // Enough of each currency that no price gets in the way of the pictures, given without the
        // usual display.
        CurrencyManager.GetSilently(ECurrencyType.Meat, 9940000);
        CurrencyManager.GetSilently(ECurrencyType.Amber, 100000);
        CurrencyManager.GetSilently(ECurrencyType.Gem, 100000);
    }

    internal static IEnumerator Visit(Studio studio, string name, int id, int zone)
    {
        // Switched on before the player moves. The way off and back then makes him arrive at a
        // building that already serves.
        BuildingManager.DEV_Active(id);
        yield return GoAway(id);
        yield return GoTo(id, zone);
        yield return studio.Shoot($"{name}-stands", 1);
        yield return PressButton();
        yield return studio.Shoot($"{name}-page", 1);
        PopupManager.HideAllPopup();
        // A chapter item page that is still active after the popups are hidden is closed with its
        // own button. If there is none, nothing is pressed.
        SceneObject.FindAll<ChapterItemPopupView>().Find(static page => page.Object.ActiveInHierarchy)?.BTN_Close.Press();
        yield return CoroutineUtil.WaitForSeconds(0.5);
    }

    /// <summary>The next creature may be shown then.</summary>
    private static IEnumerator Close()
    {
        // One call isn't enough, since hiding a page can let the next one come up. Four rounds
        // give latecomers about 3.2 seconds, and then the main screen has to be back.
        for (var i = 0; i < 4; i++)
        {
            PopupManager.HideAllPopup();
            yield return CoroutineUtil.WaitForSeconds(0.8);
        }
        yield return ChapterShow.Watch(static () => !MainScreen.IsHidden);
    }

    private static IEnumerator GoAway(int id)
    {
        // About 20 away from the building on the diagonal, to be out of the area where it serves.
        StageHelper.GetPlayer()!.TryWarp(BuildingManager.GetBuildingTF(id)!.Position + new Vector3(14, 0, 14));
        yield return CoroutineUtil.WaitForSeconds(0.5);
    }

    /// <summary>Into the area where it serves.</summary>
    private static IEnumerator GoTo(int id, int zone)
    {
        // The zone is entered before the warp, so that the player lands in a zone that is already
        // the current one.
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Show");
        var building = BuildingManager.GetBuildingTF(id)!;
        // Aims at the trigger of the building's model, which may lie apart from the building's own
        // position. Without a model or a live trigger the building itself is the goal.
        var door = building.GetInChildren<BuildingModel>(includeInactive: true)?.TriggerReceiver.Alive()?.Object ?? building;
        StageHelper.GetPlayer()!.TryWarp(door.Position + new Vector3(0, 0, -1));
        yield return CoroutineUtil.WaitForSeconds(1.6);
    }

    private static IEnumerator PressButton()
    {
        // Presses each active button near at hand. With none active it just waits, so a missing
        // button shows in the next picture and not as an error. The handler is given null and has
        // to do without its argument.
        foreach (var button in SceneObject.FindAll<BuildingInteractionButtonView>())
            if (button.Object.ActiveInHierarchy)
                button.OnButtonEvent(null!);
        yield return CoroutineUtil.WaitForSeconds(1.2);
    }

    /// <summary>
    /// Moving, pressing and releasing fall into separate frames, because input that begins and ends
    /// within one frame could be missed.
    /// </summary>
    private static IEnumerator Press(Studio studio, Vector2 place)
    {
        studio.Hand.Move(place);
        yield return null;
        studio.Hand.Press();
        yield return null;
        studio.Hand.Release();
        yield return CoroutineUtil.WaitForSeconds(0.8);
    }

    internal static IEnumerator Build(Studio studio, string name, int id, int zone)
    {
        ZoneManager.EnableNearZone(zone, isHideNotNearZone: false);
        // Inactive objects are included, as the pad may not have been switched on yet.
        var pad = BuildingManager.GetBuildingTF(id)!.GetInChildren<PurchasePlace>(includeInactive: true)!;
        // First beside the pad, about 5.7 away, for a picture before anything is paid. Stepping
        // onto it below starts the payment.
        StageHelper.GetPlayer()!.TryWarp(pad.Object.Position + new Vector3(4, 0, 4));
        yield return ChapterShow.Settle(); // the land may have news of its own
        yield return studio.Shoot($"{name}-pad", 1);
        StageHelper.GetPlayer()!.TryWarp(pad.Object.Position);
        yield return CoroutineUtil.WaitForSeconds(1.4);
        yield return studio.Shoot($"{name}-paying", 1);
        // Goes on as soon as the building is active, or after 6 seconds. The quarter of a second
        // that follows catches it while it rises.
        yield return CoroutineUtil.WaitForSecondsOrUntil(6, () => BuildingManager.IsBuildingActive(id));
        yield return CoroutineUtil.WaitForSeconds(0.25);
        yield return studio.Shoot($"{name}-rises", 1);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot($"{name}-stands", 1);
    }
}

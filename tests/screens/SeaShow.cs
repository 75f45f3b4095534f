/*
 * Plays two shows at the sea. In Play the player pushes against the closed rock, gets the last
 * rune, and pushes again once the rock is open. PlayPortal takes the sea route as already open and
 * travels through the portal, with the download on the way out, and then home. Both skip the long
 * way there by setting the level, the save and the event counts directly, and enable the zone
 * before they warp into it.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The runes of the first chapter: the last one finds its slot, the rock at the sea opens, and the portal behind it.</summary>
internal static class SeaShow
{
    private const int Level = 21;
    private const int Zone = 8;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(Level);
        BuildingManager.DEV_Active(BuildingIds.ANCIENT_STONE);
        ZoneManager.EnableNearZone(Zone, isHideNotNearZone: false);
        // Objects of a zone that is not shown can be inactive, so the search includes those.
        var rock = SceneObject.FindAll<Rock>(includeInactive: true).First().Object;
        var runes = StaticsChapterItem.GetAll().Where(static item => item.ItemType == EChapterItemType.Runestone).ToList();
        // All but the last rune are written to the save as found. With five runes, four are
        // activated here, the event count below rises by the same four, and runes[^1] is left for
        // ReceiveItem.
        foreach (var rune in runes.SkipLast(1))
            SaveDataManager.GetData<ChapterItemSaveData>()!.Activate(rune.ID);
        EventCollector.AddEventCount(EGlobalEventType.GatherStone, runes.Count - 1);
        // The place is set up again so that it shows the runes that were just written to the save.
        SceneObject.Find<RunestonePlace>()!.Init();
        yield return Push(rock);
        yield return studio.Shoot("sea-closed", 1);
        ChapterItemManager.ReceiveItem(runes[^1].ID);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("sea-board", 1);
        SceneObject.Find<ChapterItemPopupView>()!.Hide();
        // Filming is switched on only around this one film, after the popup has been hidden.
        studio.IsFilming = true;
        yield return studio.Film("sea-rune", 48, 8);
        studio.IsFilming = false;
        yield return ChapterShow.Settle();
        // The same push as before, from the same spot: now the rock should let the player past,
        // which the two pictures show side by side.
        yield return Push(rock);
        yield return studio.Shoot("sea-open", 1);
    }

    /// <summary>Against the rock, or past it.</summary>
    private static IEnumerator Push(SceneObject rock)
    {
        var player = StageHelper.GetPlayer()!;
        // The direction from the rock to the portal along the ground; height is removed before
        // normalizing, so the length stays 1. With the rock at (0, 0, 0) and the portal at (0, 3,
        // 20) it is (0, 0, 1), and the player starts at (0, 0, -10), on the side away from the
        // portal.
        var way = Vector3.Normalize(
            (SceneObject.FindAll<Portal>(includeInactive: true).First().Object.Position - rock.Position) with
            {
                Y = 0,
            }
        );
        player.TryWarp(rock.Position - way * 10);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        // The push sits in the loop's last part, so it is renewed after every frame for 2.5
        // seconds.
        for (var end = Time.Now + 2.5; Time.Now < end; Taps.Push(stick, way))
            yield return null;
        stick.EndControl();
        stick.FinishMoveFactor();
        yield return CoroutineUtil.WaitForSeconds(1);
    }

    /// <summary>The runes have been found long ago: across the sea, and back again.</summary>
    public static IEnumerator PlayPortal(Studio studio)
    {
        yield return ChapterShow.Enter(Level, hasDownloads: true);
        // Stands in for the runes that Play puts in place one by one.
        EventCollector.AddEventCount(EGlobalEventType.OpenSeaRoute);
        ZoneManager.UnlockZone(Level, immdiate: true, null);
        ZoneManager.EnableNearZone(Zone, isHideNotNearZone: false);
        var portal = SceneObject.FindAll<Portal>(includeInactive: true).First().Object;
        StageHelper.GetPlayer()!.TryWarp(portal.Position);
        yield return CoroutineUtil.WaitForSeconds(8); // the camera is on its way
        yield return ChapterShow.Settle();
        yield return studio.Shoot("sea-portal", 1);
        yield return SetSail(studio);
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("sea-question", 1);
        // The question exists only after SetSail has been pressed, hence the wait before it.
        yield return studio.Press(SceneObject.Find<AssetDownloadPopup>()!.BTN_Ok.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(4);
        yield return studio.Shoot("sea-download", 1);
        yield return ZoneShow.ShootCrossing(studio);
        yield return ChapterShow.Settle();
        // The portal is searched again after the crossing, as the one found earlier belongs to the
        // shore that was left.
        portal = SceneObject.FindAll<Portal>(includeInactive: true).First().Object;
        ZoneManager.RefreshPlayerIn(hideNotNearZones: false);
        StageHelper.GetPlayer()!.TryWarp(portal.Position);
        yield return CoroutineUtil.WaitForSeconds(8);
        yield return studio.Shoot("sea-back", 1);
        yield return SetSail(studio);
        yield return CoroutineUtil.WaitForSecondsUnscaled(1.6f);
        yield return studio.Shoot("sea-sailing", 1);
        // The state may still be InGame just after the press, and Watch would then end at once;
        // these two seconds let the journey begin first.
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return ChapterShow.Watch(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("sea-home", 1);
    }

    /// <summary>
    /// The button is looked up at the moment of the call, so the portal's view must already be
    /// there; callers warp to the portal and wait first.
    /// </summary>
    private static IEnumerator SetSail(Studio studio) => studio.Press(SceneObject.Find<PortalView>()!.BTN_IntoPortal.Object.Rect!);
}

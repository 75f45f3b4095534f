/*
 * Moves the player around zones and shoots what each place does to him or what he meets there.
 * PlaySanctuary, PlayRadiation and PlayLastAir begin with Enter, which unlocks the zones and
 * starts two endless coroutines that keep popups and enemies away. PlayField enters a chapter by
 * itself and starts just the one for popups, because it needs the animals.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>What a place does to the player: a sanctuary blesses him, green air makes him weak.</summary>
internal static class PlaceShow
{
    private const int Sanctuary = 70;
    private const int SanctuaryZone = 12;
    private const int RaiseQuest = 9001;
    private const int AirZone = 15;
    private const int LastAirZone = 18;

    public static IEnumerator PlaySanctuary(Studio studio)
    {
        yield return Enter(SanctuaryZone, level: 24);
        // The amounts decide the pictures: the first BTN_Buy below is meant to succeed and the
        // second to find too little left. Giving more here would spoil the second shot.
        CurrencyManager.GetSilently(ECurrencyType.Amber, 5000);
        CurrencyManager.GetSilently(ECurrencyType.PurpleAmber, 150);
        CurrencyManager.Refresh(ECurrencyType.Amber);
        yield return BuildingShow.Build(studio, "sanctuary", Sanctuary, SanctuaryZone);
        var building = BuildingManager.GetBuildingTF(Sanctuary)!;
        QuestManager.ForcedActive(RaiseQuest);
        StageHelper.GetPlayer()!.TryWarp(building.Position + new Vector3(5, 0, 5));
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("sanctuary-offer", 1);
        yield return Press(studio, "BTN_Buy");
        yield return studio.Shoot("sanctuary-raised", 1);
        yield return Press(studio, "BTN_Buy");
        yield return studio.Shoot("sanctuary-too-dear", 1);
        yield return Press(studio, "BTN_Activate");
        yield return studio.Shoot("sanctuary-awake", 1);
        // Moves 14 units off on both axes, so that the last shot shows the player away from the
        // building after it was activated.
        StageHelper.GetPlayer()!.TryWarp(building.Position + new Vector3(14, 0, 14));
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("sanctuary-blessed", 1);
    }

    public static IEnumerator PlayRadiation(Studio studio)
    {
        yield return Enter(AirZone, level: 36);
        // Waits at most ten seconds for the guide. Co_HidePopups spares this popup, which is why
        // it can be shot and then has to be hidden by hand.
        yield return CoroutineUtil.WaitForSecondsOrUntil(10, static () => CommonGuideManager.IsShowingGuideTextPopup);
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("radiation-guide", 1);
        PopupManager.HideAllPopup();
        var player = StageHelper.GetPlayer()!;
        var air = SceneObject.FindAll<RadiationArea>().First().Object.Position;
        // Remembered before the first warp, as the way back out of the air for the last shot.
        var home = player.Object.Position;
        player.TryWarp(air + new Vector3(20, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("radiation-edge", 1);
        player.TryWarp(air);
        foreach (var level in (int[])[1, 2, 3])
        {
            // Waits up to 40 seconds for exactly this level. When the time runs out the shot is
            // taken all the same, so a picture may show another level than its name says.
            yield return CoroutineUtil.WaitForSecondsOrUntil(40, () => RadiationManager.DEV_GetExposureLevel() == level);
            yield return CoroutineUtil.WaitForSeconds(0.8);
            yield return studio.Shoot($"radiation-{level}", 1);
        }
        player.TryWarp(home);
        yield return CoroutineUtil.WaitForSeconds(4);
        yield return studio.Shoot("radiation-falling", 1);
    }

    public static IEnumerator PlayLastAir(Studio studio)
    {
        yield return Enter(LastAirZone, level: 48);
        var player = StageHelper.GetPlayer()!;
        var air = SceneObject.FindAll<RadiationArea>()[^1].Object.Position;
        // Comes nearer in three steps, from 24 units to the centre of the last area found. The 18
        // in the shot's name is written out, so it has to be changed together with LastAirZone.
        foreach (var distance in (int[])[24, 12, 0])
        {
            player.TryWarp(air + new Vector3(distance, 0, 0));
            yield return CoroutineUtil.WaitForSeconds(3);
            yield return studio.Shoot($"radiation-18-{distance}", 1);
        }
    }

    /// <summary>Animals on their way together, somebody who chats, and thin lava.</summary>
    public static IEnumerator PlayField(Studio studio)
    {
        yield return ChapterShow.Enter(level: 20);
        Application.StartRoutine(Co_HidePopups());
        var player = StageHelper.GetPlayer()!;
        for (var id = 2; id <= 8; id++)
            ZoneManager.UnlockZone(id, immdiate: true, null);
        ZoneManager.EnableNearZone(2, isHideNotNearZone: false);
        // Inactive swarms are searched too, since the zone may not have woken them yet. The
        // position is read again in each round below, so the player keeps up with a swarm that
        // moves.
        var swarm = SceneObject.FindAll<EnemySwarm>(includeInactive: true).First().Object;
        for (var i = 1; i <= 4; i++)
        {
            player.TryWarp(swarm.Position + new Vector3(9, 0, 9));
            yield return CoroutineUtil.WaitForSeconds(3);
            yield return studio.Shoot($"swarm-{i}", 1);
        }
        ZoneManager.EnableNearZone(8, isHideNotNearZone: false);
        player.TryWarp(
            SceneObject.FindAll<AmbientNpcBehaviour>(includeInactive: true).First(static one => one.Name == "Uncle Crisp").Object.Position
                + new Vector3(4, 0, 0)
        );
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("bystander", 1);
        player.TryWarp(SceneObject.FindAll<LavaGround>(includeInactive: true).First().Object.Position);
        yield return CoroutineUtil.WaitForSeconds(1.3);
        yield return studio.Shoot("lava", 1);
    }

    /// <summary>
    /// The two coroutines start before the chapter does, so they already work while it opens. Zones
    /// are unlocked from 12 up to the wanted one: for 15 these are 12, 13, 14 and 15. A zone below
    /// 12 would unlock nothing.
    /// </summary>
    private static IEnumerator Enter(int zone, int level)
    {
        Application.StartRoutine(Co_HidePopups());
        Application.StartRoutine(Co_HideAnimals());
        yield return ChapterShow.Enter(level, chapter: 2);
        // Goes on after 20 seconds even if something is still scheduled or showing.
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => !GlobalScheduler.HasSchedule && !PopupManager.HasShowing);
        for (var id = 12; id <= zone; id++)
            ZoneManager.UnlockZone(id, immdiate: true, null);
        ZoneManager.EnableNearZone(zone, isHideNotNearZone: false);
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Walk");
    }

    /// <summary>
    /// Has no end of its own and checks once per frame. Guide texts are left alone because
    /// PlayRadiation waits for one.
    /// </summary>
    private static IEnumerator Co_HidePopups()
    {
        while (true)
        {
            yield return null;
            if (PopupManager.HasShowing && !CommonGuideManager.IsShowingGuideTextPopup)
                PopupManager.HideAllPopup();
        }
    }

    /// <summary>
    /// Repeats each frame because new enemies can appear after a pass. It holds back until the game
    /// is in its InGame state.
    /// </summary>
    private static IEnumerator Co_HideAnimals()
    {
        while (true)
        {
            yield return null;
            if (GameManager.CurrentStateKey == GameManagerStateType.InGame)
                foreach (var enemy in SceneObject.FindAll<EnemyCharacter>())
                    enemy.Object.SetActive(false);
        }
    }

    /// <summary>
    /// Tap wants fractions, so the middle of the button is divided by the size of the interface: at
    /// X 300 and width 120 on an interface 720 wide, (300 + 60) / 720 gives 0.5.
    /// </summary>
    private static IEnumerator Press(Studio studio, string name)
    {
        var button = UIHelper.GetWorldRect(SceneObject.Find<SanctuaryUpgradeView>()!.Object.Child($"Bubble/{name}")!.Rect);
        yield return studio.Tap(new Vector2(button.X + button.Width / 2, button.Y + button.Height / 2) / Interface.Size);
        yield return CoroutineUtil.WaitForSeconds(0.8);
    }
}

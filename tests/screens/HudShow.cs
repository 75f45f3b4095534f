/*
 * Photographs the main screen on a bare field and in running chapters. Play sets up the interface
 * by hand over creatures that are mere models, and feeds it health, cargo and buffs directly.
 * PlayInChapter, PlayFight and PlayFlight enter through ChapterShow and let the game supply the
 * values. In all of them input follows only after earlier popups and movements have had time to
 * end, and a pressed hand or a running film is ended before the next step.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The main screen over a piece of land: at the start, in a fight, and when the player has grown.</summary>
internal static class HudShow
{
    /// <summary>
    /// Shared by all bites. Bite sets both damage and critical before each use, so nothing is left
    /// over from the bite before.
    /// </summary>
    private static readonly AttackData s_bite = new();

    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        // Must come before the enemy panel is fetched from UIPool below.
        Studio.OpenPools();
        var field = new SceneObject("Field");
        new SceneObject("Land", field, Layers.Find("Ground")).Add<Land>().Zones = "World/Zone_1";
        var start = new Vector3(12, 0, -12);
        var hero = Place(field, "Creatures/Hero", "#5FCF45", start);
        var enemy = Place(field, "Creatures/Biter", "#F0556E", start + new Vector3(3, 0, 2));
        // The eye stands 20 up and 16 back along both x and z, and looks at a point one unit above
        // the start.
        var eye = new SceneObject("Eye", field) { LocalPosition = start + new Vector3(-16, 20, -16) };
        eye.LookAt(start + new Vector3(0, 1, 0));
        Camera.Main = eye.Add<Camera>();
        Camera.Main.Subject = hero;

        var hud = Templates.Copy(Assets.Load<UIManager>("GameManager/UIManager")!);
        // No game stands behind this interface: it gets null and an empty callback, and each value
        // it shows is pushed in below.
        hud.Init(null, static () => { });
        hud.EnableJoypad(true);
        hud.OnChangedHP(new HPData(20, 20));
        yield return studio.Shoot("hud-start");

        // Falls from the full 20 set above to 14, which gives the film a loss to show.
        hud.OnChangedHP(new HPData(14, 20));
        studio.IsFilming = true; // it is over in two seconds
        yield return studio.Film("hud-health", 14, 4);
        studio.IsFilming = false;

        // The panel hangs on the enemy and is kept in a variable, because the second bite changes
        // the same one.
        var panel = (EnemyInfoPanelPoolObj)UIPool.Get(EUIPoolType.Pool_EnemyInfoPanel)!;
        panel.SetParentAndScale(enemy, 0.14f);
        panel
            .GetEnemyInfoView()!
            .SetInfo(
                30,
                40,
                3,
                5,
                [DropItemInfo.Of(EDropItemType.Meat, 3, 1), DropItemInfo.Of(EDropItemType.Amber, 1, 1)],
                backHpAnim: false
            );
        Bite(hud, enemy, 4, isCritical: false);
        hud.TextView.Show_Exp(hero, 12);
        hud.TextView.Show_RequireLevel(start + new Vector3(-4, 2, 3), 9);
        yield return studio.Shoot("hud-bite-1", frames: 8);
        // Goes from 30 of 40 to 12 of 40, now with the animation, so the next picture shows the
        // change under way.
        panel.GetEnemyInfoView()!.SetInfo(12, 40, 3, 5, null, backHpAnim: true);
        panel.GetEnemyInfoView()!.SetDifficulty(EEnemyDifficultyType.Hard);
        Bite(hud, enemy, 1240, isCritical: true);
        yield return studio.Shoot("hud-bite-2", frames: 12);

        SpeechBubbleManager.CreateSimpleHandler(hero)!.Play("Hello! I am a rather long sentence that somebody says.", 9);
        // Meat is filled to whatever the capacity is now, amber gets only 3, and one picture shows
        // both cases.
        UserManager.AddCargoAmount(ECurrencyType.Meat, UserManager.GetCargoCapacity(ECurrencyType.Meat), useLimit: true);
        UserManager.AddCargoAmount(ECurrencyType.Amber, 3, useLimit: true);
        // Long numbers try the width of the text, while the bar is below 5 percent: 12840 of
        // 284000.
        hud.OnChangedHP(new HPData(12840, 284000));
        UserManager.Exp += 20;
        SideMenuManager.RegisterSideMenu(ESideMenuContentType.PatchNote, null, "Icons/Hud/Codex", "CODEX_TITLE");
        SideMenuManager.RegisterSideMenu(ESideMenuContentType.GameOption, null, "Icons/Settings/Setting", "BUTTON_SETTING");
        // Opened after both entries are registered, so the menu has something to show.
        hud.SideMenuView.Toggle();
        // The finger goes down first and a frame passes before it moves, so the stick sees a drag
        // of 90 by 40. It stays down until the picture is taken.
        studio.Hand.Move(new Vector2(200, 400));
        studio.Hand.Press();
        yield return null;
        studio.Hand.Move(new Vector2(290, 440));
        yield return studio.Shoot("hud-full", frames: 10);
        studio.Hand.Release();

        CombatStatToastViewManager.SetEnabled(true);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade); // before the friend's trick, which makes no sign of its own
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 1, EValueUnit.Percent, 0.4f, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.HP, 1, EValueUnit.Value, 12, 0);
        // Sent after both buffs are in, so one notice covers the percentage and the flat value.
        PlayerStatManager.NotifyChanged();
        yield return studio.Shoot("hud-power", frames: 50);

        // The interface is released before its object is destroyed. The field takes land,
        // creatures and camera with it, as they are its children.
        hud.Release();
        hud.Object.Destroy();
        field.Destroy();
    }

    /// <summary>The same where it lives: buttons that take turns, the side menu, the power, the stick.</summary>
    public static IEnumerator PlayInChapter(Studio studio)
    {
        yield return ChapterShow.Enter(level: 2);
        AttendManager.DEV_ActivateForcedAttend();
        yield return ChapterShow.ShootFlight(studio, "chapter-hud");
        MissionCenterManager.DEV_Activate();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return ChapterShow.Settle();
        foreach (var type in Enum.GetValues<EIngameButtonType>())
            IngameButtonManager.DEV_UnlockForced(type);
        yield return ChapterShow.Settle(); // some explain themselves
        // A second button from the same template with another icon, so that there are two to take
        // turns. Its click does nothing.
        var neighbour = Templates.Copy(Assets.Load<MissionCenterBtnView>("MissionCenter/MissionCenterBtnView")!);
        neighbour.GetInChildren<Button>()!.GetInChildren<Image>()!.Sprite = Assets.Load<Sprite>("Icons/Hud/MonthlyCard");
        neighbour.Init(new MissionCenterBtnView.IngameButtonContext(static () => { }, static () => true));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("chapter-hud", 1);
        // Four pictures, each three seconds after the last, catch the turns. The extra button is
        // released only afterwards.
        for (var i = 1; i <= 4; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(3);
            yield return studio.Shoot($"chapter-hud-turn-{i}", 1);
        }
        neighbour.Release();

        var hud = SceneObject.Find<UIManager>()!;
        yield return studio.Press(hud.GetHamburgerButtonRTF());
        yield return studio.Shoot("chapter-hud-menu", 10);
        // The first button found in the open menu is pressed, so the menu must have been opened by
        // the press above.
        yield return studio.Press(hud.SideMenuView.GetInChildren<SideMenuButtonView>()!.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("chapter-hud-menu-2", 1);
        yield return ChapterShow.Settle();
        yield return studio.Press(SceneObject.Find<CombatInfoView>()!.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("chapter-hud-power", 1);
        // What the last press opened is cleared away before the finger goes to the stick.
        PopupManager.HideAllPopup();
        yield return ChapterShow.Settle();

        // The starting point is a share of the screen and fits any size; the drag of 70 by 60 is
        // fixed. Holding it for 1.5 seconds lets the player walk before the picture.
        studio.Hand.Move(Interface.Size * new Vector2(0.4f, 0.3f));
        studio.Hand.Press();
        yield return null;
        studio.Hand.Move(Interface.Size * new Vector2(0.4f, 0.3f) + new Vector2(70, 60));
        yield return CoroutineUtil.WaitForSeconds(1.5);
        yield return studio.Shoot("chapter-hud-stick", 1);
        studio.Hand.Release();
    }

    /// <summary>
    /// A boss all around the player: his health stays in sight, what friends say beside it, and the red ground over everybody's feet.
    /// </summary>
    public static IEnumerator PlayFight(Studio studio)
    {
        yield return ChapterShow.Enter(level: 6);
        foreach (var type in Enum.GetValues<EIngameButtonType>())
            IngameButtonManager.DEV_UnlockForced(type);
        yield return ChapterShow.Settle();
        foreach (var id in (int[])[103, 202, 401, 502])
        {
            // Each friend is added to the collection first, and only then placed in the field as a
            // unit.
            AllyManagementManager.TryAddAllyExp(id, 30, EEarnLocationType.free, null, -1, autoCollect: true, null);
            AllyUnitManager.AddUnit(id);
        }
        // Comes before the player is put beside the boss, so that damage does not end the fight
        // before eight pictures are taken.
        CharacterBase.EnableZeroDamage();
        var (player, boss) = (StageHelper.GetPlayer()!, MomentShow.Find(EEnemyType.Special_Triceratops));
        var speech = SpeechBubbleManager.CreateSimpleHandler(boss.Object)!;
        for (var i = 0; i < 8; i++)
        {
            // One eighth of a turn per round. At 0 the player stands 7 units from the boss towards
            // -z, at 2 towards -x. The boss's position is read again each time, as he may have
            // moved.
            var way = new Vector3(MathF.Sin(i * MathF.Tau / 8), 0, MathF.Cos(i * MathF.Tau / 8));
            player.TryWarp(boss.Object.Position - way * 7);
            yield return CoroutineUtil.WaitForSeconds(1);
            // Blow and speech start together, and 0.8 seconds later one picture holds both.
            MomentShow.Strike(player, boss, 1, isCritical: false);
            speech.Play("Meat detected. Lifting with knees.", 3);
            yield return CoroutineUtil.WaitForSeconds(0.8);
            yield return studio.Shoot($"fight-{i}", 1);
        }
        speech.Expire();
    }

    /// <summary>The camera visits somebody far away, and everything on its way stands as it is.</summary>
    public static IEnumerator PlayFlight(Studio studio)
    {
        const int Dunes = 12;
        yield return ChapterShow.Enter(level: 27, chapter: 2);
        // Wakes the far zone without hiding the others, then waits, because the search below needs
        // its enemies: all[0] fails on an empty list.
        ZoneManager.EnableNearZone(Dunes, isHideNotNearZone: false);
        yield return CoroutineUtil.WaitForSeconds(3);
        var player = StageHelper.GetPlayer()!;
        var all = SceneObject.FindAll<EnemyCharacter>().Where(static enemy => enemy.ZoneID == Dunes).ToList();
        player.TryWarp(all[0].Object.Position + new Vector3(2, 0, 0));
        yield return CoroutineUtil.WaitForSeconds(2);
        // Measured after the warp, so the goal is the enemy farthest from where the player stands
        // now, which makes the flight long.
        var goal = all.MaxBy(enemy => Vector3.Distance(enemy.Object.Position, player.Object.Position))!;
        // Set before the camera gets its new target, since the flight begins with that call.
        studio.IsFilming = true;
        CamContainer.GetTracker()!.ChangeTarget(goal.Object, immediate: false, null);
        yield return studio.Film("flight", 14, 4);
        studio.IsFilming = false;
    }

    private static void Bite(UIManager hud, SceneObject target, int damage, bool isCritical)
    {
        s_bite.SetDamage(damage);
        // 1.1 lies above and -1 below any chance between 0 and 1, so luck has no say in whether
        // the bite is critical.
        s_bite.Cal_Critical(isCritical ? 1.1f : -1, 1);
        hud.TextView.Show_Damage(target, s_bite, 1);
    }

    private static SceneObject Place(SceneObject field, string model, string skin, Vector3 at)
    {
        // A turn of 225 degrees sets the creature along the diagonal on which Play's camera looks.
        var creature = new SceneObject(model, field) { LocalPosition = at, LocalTurn = new Vector3(0, 225, 0) };
        creature.Add(
            new Model
            {
                Path = model,
                Skin = Colour.Parse(skin),
                Accent = Colour.Parse("#FFC42E"),
                Mark = Colour.Parse("#FFF3DC"),
                IsScenery = false,
            }
        );
        return creature;
    }
}

/*
 * Gathers frequent debug actions as single buttons: level-up, clock shift, previews, download
 * popups, chapter changes and a warp. Most of them forward to a manager, and several hide the menu
 * so that the result can be seen. The warp is the one with steps of its own: RegistWarp builds the
 * list of zones, and Cheat_WarpToZoneCenter raises the level, opens the zone and moves the player,
 * in that order.
 */
namespace Tallgrove.Developer;

/// <summary>What is needed most, with one press each.</summary>
public sealed partial class CheatInitializer
{
    private void RegistCheat_OneButtonCheat(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.OneButtonCheat);
        menu.Button(
            "레벨업",
            "현재 레벨의 최대 경험치까지 필요한 경험치를 가산하여 레벨업합니다.",
            static () =>
            {
                // Experience is only ever raised here: 40 of 100 becomes 100, while a value
                // already at or above the maximum stays as it is.
                if (UserManager.LevelData.MaxExp > UserManager.Exp)
                    UserManager.Exp = UserManager.LevelData.MaxExp;
                Hide();
            }
        );
        menu.Button(
            "날짜 1일 추가",
            "LiveOpsEvent Adjust Days를 1 증가시킵니다. LiveOps 탭 날짜 조정과 동일합니다.",
            static () => Cheat_AddLiveOpsAdjustDays(1)
        );
        RegistSuddenEnemy(menu, "AB_SE_ON·레벨·경험치·일일 처치 한도·리스폰 대기를 전부 무시하고 돌발 몬스터를 즉시 스폰합니다.");
        menu.Button(
            "레벨업 연출 미리보기",
            "LevelUpView → LevelUpRewardView 순으로 표시합니다. (레벨업·존 언락 없음)",
            static () =>
            {
                LevelUpRewardManager.DEV_ShowLevelUpSequence(UserManager.Level);
                Hide();
            }
        );
        menu.Button("파견 온보딩 리셋", RESET_EXPEDITION_ONBOARDING, ExpeditionManager.DEV_ResetOnboarding);
        menu.Button(
            "추가 다운로드 팝업 (챕터2)",
            "조건 무시하고 Default AssetDownloadPopup 강제 오픈. Content Info 테스트용. useScheduler=false.",
            static () =>
                ChapterDownloadManager.ShowPopUpView(
                    onAccept: null,
                    onReject: null,
                    onFailed: null,
                    EDownloadPopupMode.Optional,
                    EDownloadContentType.Default,
                    useScheduler: false,
                    moveToChapter2OnFinish: true
                )
        );
        menu.Button(
            "추가 다운로드 팝업 (각성)",
            "조건 무시하고 AwakeningEvent AssetDownloadPopup 강제 오픈. Extra 번들이 이미 다 받으면 스킵될 수 있음.",
            static () =>
                ChapterDownloadManager.ShowExtraPopUpView(
                    onAccept: null,
                    onReject: null,
                    onFailed: null,
                    EDownloadPopupMode.Optional,
                    EDownloadContentType.AwakeningEvent,
                    useScheduler: false
                )
        );
        menu.Button(
            "챕터1 가기",
            "현재 세이브를 저장한 뒤 챕터1 씬으로 이동합니다.",
            static () =>
            {
                // The menu is closed before the scene change begins.
                Hide();
                GameManager.DEV_LoadChapter1();
            }
        );
        menu.Button("챕터2 가기", "챕터2 번들이 없으면 다운로드 팝업을 표시합니다. 있으면 챕터2 씬으로 이동합니다.", MoveToChapter2);
        RegistWarp(menu);
    }

    private static void MoveToChapter2()
    {
        Hide();
        GameManager.DEV_LoadNextChapter();
    }

    private static void RegistWarp(CheatGroup menu)
    {
        // Built once, at registration, so the list holds the zones of the chapter that was current
        // then. The zone ID is part of the text because ToDictionary throws on a duplicate key,
        // and two zones may share a chapter and stage.
        var zones = StageHelper
            .GetAllZoneDefs()
            .Where(static zone => zone.Chapter == Chapter.CurrentChapter)
            .ToDictionary(static zone => $"{zone.Chapter}-{zone.Stage} / Zone {zone.ID}", static zone => zone.ID);
        // A chapter without zones gets no dropdown at all.
        if (zones.Count > 0)
            menu.Dropdown(
                "존 중심 워프",
                "현재 챕터의 존을 선택하고 GO를 누르면 필요 시 레벨을 올린 뒤, 인접 존을 활성화하고 해당 존 중심으로 워프합니다.",
                [.. zones.Keys],
                option =>
                {
                    // The menu closes only after a successful warp. After a failure it stays open
                    // for another choice.
                    if (Cheat_WarpToZoneCenter(zones[option]))
                        Hide();
                },
                isRestored: false
            );
    }

    /// <summary>Into the middle of a zone, which opens if it is closed.</summary>
    private static bool Cheat_WarpToZoneCenter(int zoneId)
    {
        // Both the zone and the player are needed, and they are checked before anything changes,
        // so a failure here leaves the game as it was.
        if (ZoneManager.GetZone(zoneId) is not { } zone || StageHelper.GetPlayer() is not { } player)
        {
            Log.Warning($"[Cheat] 존 중심 워프 실패: zone={zoneId}, zone/player가 준비되지 않았습니다.");
            return false;
        }
        // A zone with unlock level 0 skips this step. For others the player's level is dealt with
        // first, then the zone is opened; UnlockZone is given the level, not the zone's ID.
        if (zone.UnlockLevel > 0)
        {
            TrySetLevel(zone.UnlockLevel, out _);
            ZoneManager.UnlockZone(zone.UnlockLevel, immdiate: true, null);
        }
        // The surroundings are switched on and joypad input is cancelled before the player is
        // moved. If the warp then fails, the level and the opened zone remain changed.
        ZoneManager.EnableNearZone(zoneId, isHideNotNearZone: true);
        StageHelper.CancelJoypadInput();
        if (!player.TryWarp(zone.Object.Position))
        {
            Log.Warning($"[Cheat] 존 중심 워프 실패: zone={zoneId}, 중심 근처 NavMesh를 찾지 못했습니다.");
            return false;
        }
        // Entering is reported only once the player really stands there.
        ZoneManager.EnterZone(new ZoneIdentifier(zoneId, EZoneType.Normal), withShowEnteringView: false, "Teleport");
        return true;
    }
}

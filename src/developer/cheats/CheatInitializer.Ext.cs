/*
 * Fills the Ext group with general commands: restart, speed, hiding the interface, damage, buffs,
 * offers and the reset of all data. Most rows pass straight on to a manager or set a flag. Zero
 * damage and the time scale are different: each is in force through a handle kept in a field, and
 * its setter expires the old handle before it takes another.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>What belongs to no single feature.</summary>
public sealed partial class CheatInitializer
{
    private const int ONE_TIME_OFFER = 101;
    private const float MOST_TIME_SCALE = 3;
    private const float POISON_SECONDS = 10;
    private const float POISON_DAMAGE = 10;

    /// <summary>
    /// Null while the cheat is off; the same holds for the handler below. Losing a live handle
    /// would leave no way to expire it from here.
    /// </summary>
    private SimpleRefCounter.Unit? _zeroDamageRef;
    private TimeScaleManager.Handler? _timeScaleHandler;

    private void RegistCheat_Ext(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Ext);
        menu.Button("Restart", "게임을 재시작합니다.", HideAndRestart);
        menu.Slider("Time Scale\n(x1 ~ x3)", "시간 배율을 조절합니다.", SetTimeScale);
        menu.Button(
            "촬영용 UI 숨김 적용",
            "인게임 HUD·메인 UI, 존(스테이지) 입장 알림, ScreenLogPrinter(DISDebugScreenPrinter) 화면 디버그 텍스트, 플로팅 경험치/데미지 숫자, 피격 화면 연출, 적/아군 "
                + "체력·공격력 표시(머리 위 바)를 끕니다. 조이패드 입력은 유지됩니다. 적용 후에는 다른 기능이 UI를 다시 켜려 해도 표시되지 않습니다.",
            static () => StageHelper.DEV_SetFilmUiHide(true)
        );
        menu.Button(
            "촬영용 UI 표시 복구",
            "숨김을 해제하고 인게임 UI·화면 디버그 로그 표시를 숨김 전 상태로 되돌립니다.",
            static () => StageHelper.DEV_SetFilmUiHide(false)
        );
        menu.CheckBox(
            "Absolute Damage (40%)",
            "한 번의 타격으로 상대 체력을 반드시 40% 깎습니다.",
            static isOn => CharacterBase.DEV_AbsoluteDamage = isOn
        );
        menu.CheckBox("No Ads", "광고를 제거합니다.", SkipAdverts);
        menu.CheckBox(
            "Player Invincible",
            "플레이어가 받는 모든 TakeDamage 경로를 차단합니다(적·상태이상·구역 등).",
            static isOn => PlayableCharacter.DEV_Invincible = isOn
        );
        // Kept in the preferences as 1 or 0, so switching it off overwrites the entry instead of
        // removing it.
        menu.CheckBox(
            "Skip IngameButton Cinematic",
            "인게임버튼 컨텐츠 해금 연출을 스킵합니다.",
            static isOn => Preferences.Set(KeySkipIngameButtonCinematicPreset, isOn ? 1 : 0)
        );
        // Unlike the boxes above, this one is not restored, so it is not set again when the next
        // chapter begins.
        menu.CheckBox("Enable Zero Damage", "모든 캐릭터 무적 기능을 활성화합니다.", SetZeroDamage, isRestored: false);
        menu.Button(
            "Apply Poison To Player",
            "플레이어에게 독(지속 피해)을 강제로 적용합니다.",
            static () =>
            {
                // The result has three states: null skips the log, while true and false are both
                // logged as ok, since the pattern only asks for a value.
                if (ApplyToPlayer("[Cheat]", EStatusEffectType.Poison, POISON_SECONDS, POISON_DAMAGE) is { } isApplied)
                    Log.Info($"[Cheat] Apply Poison To Player. duration={POISON_SECONDS}, damagePerTick={POISON_DAMAGE}, ok={isApplied}");
            }
        );
        menu.Number(
            "Activate Buff",
            "해당 ID의 보상 버프를 활성화합니다.",
            static id => RewardBuffManager.ActivateBuff(id, result: null),
            static () => "Buff ID"
        );
        menu.Number("Deactivate Buff", "해당 ID의 보상 버프를 종료합니다.", RewardBuffManager.DeactivateBuff, static () => "Buff ID");
        menu.Number(
            "Claim Level Reward",
            "해당 레벨의 보상을 다시 수령합니다.",
            LevelUpRewardManager.DEV_ClaimReward,
            static () => "Level"
        );
        menu.Button("Move To Chapter 2", "챕터 2로 강제 이동합니다.", MoveToChapter2);
        menu.Button(
            "Show One Time Offer Popup",
            "원타임오퍼 팝업을 강제로 출력합니다.",
            static () => PromotionalOfferManager.ShowPopupForced(ONE_TIME_OFFER, null)
        );
        menu.Button("Print Quest", "퀘스트 정보를 출력합니다.", QuestManager.Print);
        menu.Button("Clear And Start Chain Offer", "체인 오퍼를 초기화하고 시작합니다.", ChainOfferManager.DEV_ClearAndStartChainOffer);
        // Only writes to the log; the end of the sale is discarded, whereas PrintSales reports it.
        menu.Button(
            "Check Azak Event Active",
            "EShopCategory.Azak 이벤트 상품이 활성화되어 있는지 확인합니다.",
            static () =>
                Log.Info(
                    $"[Cheat] EShopCategory.Azak (value: {(int)EShopCategory.IAP_Mythic_Vivedodo_Pack_Azak}) Active: {ShopManager.IsActiveEventProduct(EShopCategory.IAP_Mythic_Vivedodo_Pack_Azak, out _)}"
                )
        );
        menu.Button("현재 활성화중인 세일이벤트", "현재 활성화되어 있는 모든 세일 이벤트 상품을 출력합니다.", PrintSales);
        menu.Button(
            "Reset Data",
            "모든 세이브 데이터와 PlayerPrefs를 초기화하고 게임을 재시작합니다.",
            () =>
            {
                // The data must be gone before the restart, which would otherwise begin with the
                // old save. In contrast to the cutscene presets, quitOnDevice is false here.
                CheatResetData();
                InvokeCheatResetRestart(quitOnDevice: false);
            }
        );
        menu.Button(
            "[TEST] Set Future SaveData Version",
            "ClientVersionSaveData에 버전을 999.0.0으로 강제 저장합니다. 다음 앱 실행 시 미래 세이브데이터 경고 팝업을 테스트할 수 있습니다.",
            static () =>
            {
                // the game saves this one when it closes
                SaveDataManager.GetData<ClientVersionSaveData>()!.DEV_SaveWithForcedVersion("999.0.0");
                Log.Info("[Cheat] ClientVersionSaveData saved with version = 999.0.0");
            }
        );
    }

    /// <summary>
    /// One assignment sets both kinds of advert, so interstitials and rewarded videos cannot differ
    /// through this box.
    /// </summary>
    private static void SkipAdverts(bool isOn) => AdsHelper.Interstitial.IsOnSkippedCheat = AdsHelper.RewardedVideo.IsOnSkippedCheat = isOn;

    private void SetZeroDamage(bool isOn)
    {
        // Expiring first keeps at most one reference held here: if the box were set to on twice,
        // the earlier reference would otherwise stay counted after it is switched off.
        _zeroDamageRef?.Expire();
        _zeroDamageRef = isOn ? CharacterBase.EnableZeroDamage() : null;
    }

    /// <param name="value">From 0, as fast as always, to 1.</param>
    private void SetTimeScale(float value)
    {
        // The old handler goes first, so that dragging the slider does not pile up handlers. A
        // value of 0 takes no new one, 0.5 gives a scale of 2 and 1 gives 3; the small threshold
        // lets a value just above 0 count as 0.
        _timeScaleHandler?.Expire();
        _timeScaleHandler = value < 0.00001f ? null : TimeScaleManager.Acquire(float.Lerp(1, MOST_TIME_SCALE, value));
    }

    private static void PrintSales()
    {
        Log.Info("========== [Cheat] 현재 활성화중인 세일 이벤트 ==========");
        var count = 0;
        foreach (var category in Enum.GetValues<EShopCategory>())
        {
            // The end time is used only after this test, as it belongs to an active sale.
            if (!ShopManager.IsActiveEventProduct(category, out var end))
                continue;
            // Days, Hours and Minutes are the parts of the span and not totals: 27 hours and 20
            // minutes left read as 1 day, 3 hours and 20 minutes.
            var left = end - DateTimeHelper.UtcNow;
            Log.Info(
                $"[활성화] {category} (ID: {(int)category})\n  └ 종료일시: {end.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture)} UTC\n  └ 남은시간: {left.Days}일 {left.Hours}시간 {left.Minutes}분"
            );
            count++;
        }
        Log.Info(count > 0 ? $"[결과] 총 {count}개의 세일 이벤트가 활성화중입니다." : "[결과] 현재 활성화중인 세일 이벤트가 없습니다.");
        Log.Info(new string('=', 52));
    }
}

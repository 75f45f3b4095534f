/*
 * Fills the Expedition group with shortcuts past locks, daily limits, waiting and the finished
 * onboarding. The buttons are tied directly to DEV_ methods of ExpeditionManager, while the
 * checkbox only sets a flag there.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const string RESET_EXPEDITION_ONBOARDING =
        "파견 메인 최초 진입 플래그(hep)를 리셋합니다. 메인 재진입 시 온보딩 풀 플로우가 다시 실행됩니다.";

    private void RegistCheat_Expedition(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Expedition);
        menu.Button(
            "Contents Unlock",
            "원정 컨텐츠를 퀘스트 완료 여부와 무관하게 강제 해금합니다.",
            ExpeditionManager.DEV_ForceUnlockContent
        );
        menu.Button(
            "All Regions Unlock",
            "원정 지역 그룹의 모든 지역을 강제 해금합니다. (미도달 챕터 지역은 탭에서 보이지 않을 수 있음)",
            ExpeditionManager.DEV_UnlockAllRegions
        );
        menu.Button("Reset All Daily Counts", "모든 지역의 일일 파견 가능 횟수를 초기화합니다.", ExpeditionManager.DEV_ResetAllDailyCounts);
        // The flag is restored, so a ticked box applies in the next chapter too; the five seconds
        // are not set here but left to ExpeditionManager.
        menu.CheckBox(
            "Instant Expedition (5sec)",
            "체크 시 파견 출발 시 종료 시각이 출발로부터 5초로 고정됩니다.",
            static isOn => ExpeditionManager.DEV_InstantExpedition = isOn
        );
        menu.Button("Reset Onboarding", RESET_EXPEDITION_ONBOARDING, ExpeditionManager.DEV_ResetOnboarding);
    }
}

/*
 * Fills the mission center's debug menu. The buttons hand methods of MissionCenterManager straight
 * to the menu as their actions, and only the point field wraps its call, in order to log the
 * amount. No state is kept here, so each effect lies in that manager.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_MissionCenter(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.MissionCenter);
        menu.Button("Activate", "미션센터를 강제 활성화합니다.", MissionCenterManager.DEV_Activate);
        menu.Button("Deactivate", "미션센터를 강제 비활성화합니다.", MissionCenterManager.DEV_Deactivate);
        menu.Button("Reset Daily", "일간 미션/프로그레션을 초기화합니다.", MissionCenterManager.DEV_ResetDaily);
        menu.Button("Reset Weekly", "주간 프로그레션을 초기화합니다.", MissionCenterManager.DEV_ResetWeekly);
        menu.Button("Reset All", "미션센터 데이터를 전부 초기화합니다.", MissionCenterManager.DEV_ResetAll);
        menu.Number(
            "Add Progress Point",
            "입력한 수치만큼 프로그레션 포인트를 획득합니다. (일간+주간 동시 적용)",
            static amount =>
            {
                // The log line follows the call, so it appears only if adding the points did not
                // throw.
                MissionCenterManager.DEV_AddProgressPoint(amount);
                Log.Info($"[Cheat] MissionCenter Progress Point +{amount}");
            }
        );
        menu.Button(
            "Complete All Missions",
            "모든 일간 미션을 강제 클리어합니다. (보상 수령 가능 상태)",
            MissionCenterManager.DEV_CompleteAllMissions
        );
    }
}

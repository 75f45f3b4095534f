/*
 * Ties four buttons directly to the DEV_ methods of AttendManager; nothing is checked or kept
 * here, so what a click does is decided wholly there.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_Attend(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Attend);
        menu.Button("Activate Attend", "출석부를 강제 활성화합니다.", AttendManager.DEV_ActivateForcedAttend);
        menu.Button("Deactivate Attend", "출석부를 강제 비활성화합니다.", AttendManager.DEV_DeactivateAttend);
        menu.Button("Force Next Day", "다음 날로 강제 진행하여 보상을 수령합니다.", AttendManager.DEV_ForcedNextDay);
        menu.Button("Clear Attend Data", "출석부 데이터를 전부 초기화합니다.", AttendManager.DEV_ClearAttendData);
    }
}

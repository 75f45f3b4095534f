/*
 * Unlocks or activates buildings, either one by its typed id or all of the scene. The typed
 * entries pass through Do, which looks for the building first; the buttons for all call
 * BuildingManager directly.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const string BUILDING_ID = "Building ID(int)";

    private void RegistCheat_Building(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Building);
        menu.Number(
            "Unlock Building",
            "해당 ID를 사용하는 건물을 해제합니다.",
            static id => Do(id, BuildingManager.DEV_Unlock),
            static () => BUILDING_ID
        );
        menu.Number(
            "Active Building",
            "해당 ID를 사용하는 건물을 활성화합니다.",
            static id => Do(id, BuildingManager.DEV_Active),
            static () => BUILDING_ID
        );
        menu.Button("Unlock All", "씬 내의 모든 건물을 해제합니다.", BuildingManager.DEV_UnlockAll);
        menu.Button("Active All", "씬 내의 모든 건물을 활성화합니다.", BuildingManager.DEV_ActiveAll);

        // Text that is no number is looked up as id 0; an id without a building ends in a warning
        // and changes nothing.
        static void Do(int id, Action<int> change)
        {
            if (BuildingManager.GetBuildingTF(id).Exists())
                change(id);
            else
                Log.Warning($"[Cheat] No building {id} stands in this chapter.");
        }
    }
}

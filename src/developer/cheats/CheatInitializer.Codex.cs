/*
 * Opens the codex, or counts ten kills for its monsters by raising events, without a fight.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const int CodexKills = 10;

    private void RegistCheat_Codex(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Codex);
        menu.Button("도감 메인 뷰 Show", "도감 메인 뷰를 엽니다.", CodexManager.ShowCodexView);
        menu.Button("도감 몬스터 10마리씩 처치", "도감의 몬스터를 10마리씩 처치합니다.", CheatGetAllEnemy);
    }

    private static void CheatGetAllEnemy()
    {
        // An entry is passed over if its UnitID has no name in EEnemyType or no unit data, so
        // events are raised only for known enemies.
        foreach (var entry in StaticsCodex.GetGroups())
            if ((EEnemyType)entry.UnitID is var type && Enum.IsDefined(type) && StaticsEnemyUnit.GetDataByType(type) is not null)
                EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, CodexKills, (int)type);
    }
}

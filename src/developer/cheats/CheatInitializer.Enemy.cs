/*
 * Adds a button that spawns a sudden enemy at once and then hides the menu; group and description
 * are parameters of RegistSuddenEnemy, so another group can offer the same button.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_Enemy(CheatManager<ECheatGroup> cheats) =>
        RegistSuddenEnemy(
            new CheatGroup(cheats, ECheatGroup.Enemy),
            "AB_SE_ON·레벨·경험치·일일 처치 한도·리스폰 대기를 전부 무시하고 돌발 몬스터를 즉시 스폰합니다. (Locale 다국어 QA용)"
        );

    private static void RegistSuddenEnemy(CheatGroup menu, string description) =>
        menu.Button(
            "돌발 몬스터 강제 스폰",
            description,
            static () =>
            {
                SuddenEnemyManager.DEV_ForceSpawn();
                Hide();
            }
        );
}

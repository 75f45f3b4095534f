/*
 * Adds one button that opens the bot's upgrade popup and also counts a move to building 3, since
 * the menu needs no walk there.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const int BotBuildingId = 3;

    private void RegistCheat_Bot(CheatManager<ECheatGroup> cheats) =>
        new CheatGroup(cheats, ECheatGroup.Bot).Button(
            "업그레이드 팝업 Show",
            "업그레이드 팝업을 엽니다.",
            static () =>
            {
                BotManager.ShowUpgradePopup();
                EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, BotBuildingId);
            }
        );
}

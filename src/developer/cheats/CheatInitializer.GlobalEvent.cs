/*
 * Lets a developer raise any global event by hand. The dropdown only stores the chosen type in a
 * field, and the label reads that field back. The text field passes its input to ExecuteEvent,
 * which combines it with the stored type and reports to EventCollector.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private EGlobalEventType _selectedGlobalEventType = EGlobalEventType.Kill;

    private void RegistCheat_GlobalEvent(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.GlobalEvent);
        menu.Label("Current Selected Event", "현재 선택된 글로벌 이벤트 타입을 표시합니다.", () => _selectedGlobalEventType.ToString());
        menu.Dropdown(
            "Select Event",
            "글로벌 이벤트 타입을 선택합니다. GO 버튼을 눌러야 적용됩니다.",
            [.. Enum.GetValues<EGlobalEventType>().Order().Select(static type => type.ToString())],
            option => _selectedGlobalEventType = Enum.Parse<EGlobalEventType>(option)
        );
        menu.Field(
            "Execute Event",
            "선택된 이벤트 타입에 대해 지정한 횟수만큼 이벤트를 발생시킵니다. 형식: Count,Param (예: 100,5)",
            ExecuteEvent,
            static () => "Count,Param"
        );
    }

    private void ExecuteEvent(string text)
    {
        var parts = text.Split(',');
        // "100,5" gives count 100 and parameter 5, and "100" alone gives parameter 0. A count of
        // zero or less, or the type Unknown, raises nothing.
        var count = parts[0].Trim().IntValue();
        if (_selectedGlobalEventType != EGlobalEventType.Unknown && count > 0)
            EventCollector.AddEventCount(_selectedGlobalEventType, count, parts.Length > 1 ? parts[1].Trim().IntValue() : 0);
    }
}

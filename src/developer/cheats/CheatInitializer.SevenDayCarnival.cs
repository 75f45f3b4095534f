/*
 * Lists ten buttons for a seven-day event, one for each day and three for the event as a whole,
 * which share a handler that only calls SayAbsent.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_SevenDayCarnival(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.SevenDayCarnival);
        IEnumerable<string> names =
        [
            "Progress Event Day",
            .. Enumerable.Range(1, 7).Select(static day => $"Clear All Day {day} Mission"),
            "Add 100 Cumulative Point",
            "Reset Event",
        ];
        foreach (var name in names)
            menu.Button(name, name, static () => SayAbsent("seven-day rush"));
    }
}

/*
 * Adds one button for each of the Battle, Amber and Evolution passes. Each captures its own type
 * from the loop and passes it to PassManager when pressed.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_Pass(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Pass);
        foreach (var type in (ReadOnlySpan<EPassType>)[EPassType.Battle, EPassType.Amber, EPassType.Evolution])
            menu.Button(
                $"Unlock {type} Pass",
                $"Force-unlocks the {type} pass and opens the {type} pass popup.",
                () => PassManager.DEV_UnlockPass(type)
            );
    }
}

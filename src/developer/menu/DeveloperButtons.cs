namespace Tallgrove.Developer;

/// <summary>Over the main screen: the menu, and automatic play while it is allowed.</summary>
public sealed partial class DeveloperButtons : UIBase
{
    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Cheats)
            Game.UIManager.ShowCheatView();
    }
}

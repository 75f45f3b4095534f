namespace Tallgrove.UI;

/// <summary>All popups of the game.</summary>
public sealed class PopupManager : ManagerBase<PopupManager>
{
    public static bool HasShowingPopup => false;
}

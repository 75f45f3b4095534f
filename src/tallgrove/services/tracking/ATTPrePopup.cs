namespace Tallgrove.Services;

/// <summary>Explains why the phone is about to ask for consent. Nothing asks on a desktop.</summary>
public static class ATTPrePopupManager
{
    public static bool IsVisiblePopup { get; internal set; }

    static ATTPrePopupManager() => Restart.Register(static () => IsVisiblePopup = false);
}

public sealed class ATTPrePopupView : UIBase;

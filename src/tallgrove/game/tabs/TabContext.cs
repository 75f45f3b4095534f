namespace Tallgrove.Game;

/// <summary>How a feature opens and closes the screen of its tab, and what it says about it.</summary>
public sealed class TabContext(
    TabContext.ShowDelegate? show,
    Action? hide,
    Func<bool>? checkActiveTab,
    Func<bool>? checkActiveRedDot,
    Func<bool>? checkActiveGuideHand
)
{
    /// <param name="onDone">Wants to be called when the screen is there.</param>
    public delegate void ShowDelegate(Action onDone);

    public ShowDelegate? Show => show;
    public Action? Hide => hide;

    public bool CheckActiveTab() => checkActiveTab?.Invoke() ?? true;

    public bool CheckActiveRedDot() => checkActiveRedDot?.Invoke() ?? false;

    public bool CheckActiveGuideHand() => checkActiveGuideHand?.Invoke() ?? false;
}

/// <summary>The button on the main screen behind which new tabs are found.</summary>
public sealed record TabViewCinematicContext(RectTransform? RectTransform, Func<bool>? IsUnlock, Action? OnComplete);

namespace Tallgrove.Game;

/// <summary>What the player may do from now on, and where it is found.</summary>
public sealed class ContentUnlockCinematicRequest
{
    public Sprite? IconSprite { get; init; }
    public string LocalizedTitle { get; init; } = "";
    public RectTransform? Destination { get; init; }
    public Action? OnArrive { get; init; }
    public Action? OnComplete { get; init; }
}

/// <summary>Announces what has opened. For now it is over at once.</summary>
public static class ContentUnlockCinematicManager
{
    public static bool IsPlaying => false;

    public static void Play(ContentUnlockCinematicRequest request)
    {
        Guard.TellAll(request.OnArrive);
        Guard.TellAll(request.OnComplete);
    }
}

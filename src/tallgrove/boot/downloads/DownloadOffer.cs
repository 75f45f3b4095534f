namespace Tallgrove.Boot;

/// <summary>How the popups look.</summary>
public enum EDownloadContentType
{
    Default = 0,
    AwakeningEvent = 1,
}

/// <summary>Offered during play, or while the game starts.</summary>
public enum EDownloadPopupMode
{
    Optional = 0,
    AppStart = 1,
}

/// <summary>One question to the player. The chapter's download brings the extra content too.</summary>
internal sealed record DownloadOffer(bool IsChapter, EDownloadContentType ContentType)
{
    public static readonly string[] EXTRA_BUNDLE_NAMES = ["ally_mythic_01", "awakening_event"];
    public static readonly string[] ALL_BUNDLE_NAMES = ["chapter2_1", .. EXTRA_BUNDLE_NAMES];

    public EDownloadPopupMode Mode { get; init; }
    public bool MovesToChapter2 { get; init; }
    public Action? OnAccept { get; init; }
    public Action? OnReject { get; init; }
    public Action? OnFailed { get; init; }

    public List<string> FindMissing() =>
        [
            .. (IsChapter ? ALL_BUNDLE_NAMES : EXTRA_BUNDLE_NAMES).Where(static name =>
                !AssetBundleManager.Instance.IsDownloadedAssetBundle(name)
            ),
        ];
}

namespace Tallgrove.Ads;

public enum EAdFormat
{
    Banner,
    Interstitial,
    Rewarded,
    Rectangle,
}

/// <summary>What a network says of one advert.</summary>
public sealed record AdInfo(EAdFormat Format, string UnitId)
{
    public string NetworkName { get; init; } = "";
    public string NetworkPlacement { get; init; } = "";
    public string Placement { get; init; } = "";
    public string WaterfallName { get; init; } = "";

    /// <summary>What it brings when it is shown. -1: nobody knows.</summary>
    public double Revenue { get; init; }
}

public enum EAdNews
{
    Loaded,
    LoadFailed,
    Displayed,
    DisplayFailed,
    Clicked,
    Rewarded,
    Hidden,
    RevenuePaid,
}

/// <summary>Sells the places of many networks, and shows what the highest bidder sends. Everything is told on the main thread.</summary>
public interface IAdNetwork
{
    /// <summary>It is up. Until then nothing is ready.</summary>
    event Action? Initialized;

    /// <summary>The text says what went wrong, if anything did.</summary>
    event Action<EAdNews, AdInfo, string>? Told;
    string CountryCode { get; }

    void Initialize(bool isVerbose);
    void SetConsent(bool hasConsent, bool doNotSell);

    bool IsReady(EAdFormat format, string unitId);
    void Load(EAdFormat format, string unitId);
    void Show(EAdFormat format, string unitId, string placement);

    /// <summary>For banners and rectangles, which have a place of their own.</summary>
    void Create(EAdFormat format, string unitId, AdManager.BannerPosiiton position, float? width);
    void Hide(EAdFormat format, string unitId);
    void SetExtra(string unitId, string name, string value);

    /// <summary>Goes along with the next advert that is loaded.</summary>
    void SetLocalExtra(string unitId, string name, object value);
    void ShowDebugger();
}

/// <summary>A second network, which is asked for an offer before the first one loads.</summary>
public interface IBidNetwork
{
    void Initialize(string appId, bool isDeveloper);

    /// <param name="done">Its offer.</param>
    /// <param name="failed">What it sends instead, and what that means.</param>
    void Request(EAdFormat format, string slotId, int width, int height, Action<object> done, Action<object, string> failed);
}

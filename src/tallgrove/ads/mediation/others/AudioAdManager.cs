/*
 * Passes requests for audio adverts on to an adapter, and since the field holds null, both states
 * read false and the requests do nothing.
 */
namespace Tallgrove.Ads;

/// <summary>Adverts that are only heard. Nobody brings any, and then nobody is told.</summary>
public sealed class AudioAdManager
{
    private static AudioAdManager? _instance;

    private readonly IAudioAdapter? _adapter = null;

    public static AudioAdManager Instance => _instance ??= new AudioAdManager();

    public bool IsShowingAd => _adapter?.IsShowingAd ?? false;
    public bool IsAdAvailable => _adapter?.IsAdAvailable ?? false;

    static AudioAdManager() => Restart.Register(() => _instance = null);

    public void LoadAd() => _adapter?.LoadAd();

    /// <summary>
    /// Without an adapter the callback is dropped and not called with false, so a caller must not
    /// make its next step depend on it.
    /// </summary>
    public void ShowAdIfAvailable(Action<bool>? callback) => _adapter?.ShowAdIfAvailable(callback);
}

public interface IAudioAdapter
{
    bool IsInitialized { get; }
    bool IsAdAvailable { get; }
    bool IsShowingAd { get; }
    void LoadAd();
    void ShowAdIfAvailable(Action<bool>? callback);
}

/*
 * Gives the game one entry point for adverts at its start and passes the calls on to an adapter.
 * The adapter in use reports no advert and writes a log line for each request. The player's switch
 * is read from Preferences when the manager is first made and written back on a change. The
 * manager itself does not check the switch before it loads or shows; callers read it.
 */
namespace Tallgrove.Ads;

/// <summary>Adverts at the start of the game. There are none yet, but the player's wish is kept.</summary>
public sealed class AppOpenAdManager
{
    private const string PREF_KEY_ENABLE_OPEN_APP_ADS = "AppOpenAdManager_IsEnableOpenAppAds";

    private static AppOpenAdManager? _instance;

    private readonly IAppOpenAdapter _adapter = new AppOpenAdapter.EditorAdapter();

    public static AppOpenAdManager Instance => _instance ??= new AppOpenAdManager();

    public bool IsShowingAd => _adapter.IsShowingAd;
    public bool IsAdAvailable => _adapter.IsAdAvailable;

    public bool IsEnableOpenAppAds
    {
        get;
        // An unchanged value returns early, so setting it again costs no write to Preferences.
        set
        {
            if (field == value)
                return;
            field = value;
            Preferences.Set(PREF_KEY_ENABLE_OPEN_APP_ADS, value ? 1 : 0);
            Preferences.Save();
        }
    }

    static AppOpenAdManager() => Restart.Register(() => _instance = null);

    /// <summary>
    /// Goes through the setter: a stored 1 differs from the initial false and is written once more,
    /// while other numbers stay false and write nothing.
    /// </summary>
    private AppOpenAdManager() => IsEnableOpenAppAds = Preferences.GetInt(PREF_KEY_ENABLE_OPEN_APP_ADS) == 1;

    public void LoadAd() => _adapter.LoadAd();

    public void ShowAdIfAvailable()
    {
        if (!TestLabManager.IsDisableAds)
            _adapter.ShowAdIfAvailable();
    }
}

public interface IAppOpenAdapter
{
    bool IsAdAvailable { get; }
    bool IsShowingAd { get; }
    void LoadAd();
    void ShowAdIfAvailable();
}

public static class AppOpenAdapter
{
    public sealed class EditorAdapter : IAppOpenAdapter
    {
        public bool IsAdAvailable => false;
        public bool IsShowingAd => false;

        public void LoadAd() => Log.Info("[Corvane.Ads.AppOpenAdapter.EditorAdapter.LoadAd]");

        public void ShowAdIfAvailable() => Log.Info("[Corvane.Ads.AppOpenAdapter.EditorAdapter.ShowAdIfAvailable]");
    }
}

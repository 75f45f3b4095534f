/*
 * Keeps the state of one banner and one rectangle and turns calls to show or hide them into calls
 * to the network. A banner is created on demand, after an offer from the second network if that is
 * set up, and a wish to show it is remembered until it exists. The rectangle is created once when
 * the network is up, and can be shown as soon as its first advert has loaded. OnBanner and OnMREC
 * keep the flags in step with what the network reports.
 */
using System.Globalization;

namespace Tallgrove.Ads;

/// <summary>The strip at the edge of the screen and the rectangle: one of each. An empty id switches it off.</summary>
public abstract partial class MediationAdapterBase
{
    /// <summary>
    /// True from the moment a load is accepted until the banner is created. It keeps a second
    /// LoadBanner out while the second network has yet to answer.
    /// </summary>
    private bool _bannerProcLoading;
    private bool _bannerLoaded;
    /// <summary>
    /// The banner is wanted on screen. OnBanner shows it again after each load while this is set.
    /// </summary>
    private bool _bannerShow;
    /// <summary>
    /// ShowBanner came before there was a banner, so CreateMediationBanner has to show it.
    /// </summary>
    private bool _bannerReservedShow;
    private AdManager.BannerPosiiton _bannerPosition;
    private float? _bannerWidth;
    private bool _isInitedMREC;
    private bool _isLoadedMREC;
    private bool _isShowingMREC;

    public bool IsMRECReady => _isInitedMREC && _isLoadedMREC;

    public void LoadBanner(AdManager.BannerPosiiton position, float? bannerWidth)
    {
        var unitId = BuildSetting.BANNER_AD_ID;
        if (unitId.Length == 0 || _bannerLoaded || _bannerProcLoading)
        {
            Logger.Log(nameof(LoadBanner), unitId.Length == 0 ? "There is no banner." : "Already loaded.");
            return;
        }
        (_bannerPosition, _bannerWidth, _bannerProcLoading) = (position, bannerWidth, true);
        // The banner is created whatever the second network answers; a refusal only means that no
        // offer goes along.
        if (
            bidder is not null
            && BidderNetworkSetting.AppId.Length > 0
            && BidderNetworkSetting.SlotOf(EAdFormat.Banner) is { Length: > 0 } slotId
        )
            Bid(EAdFormat.Banner, slotId, unitId, _ => CreateMediationBanner(unitId));
        else
            CreateMediationBanner(unitId);
    }

    private void CreateMediationBanner(string unitId)
    {
        if (_bannerLoaded)
            return;
        // Set before Create, so that the banner starts out with it. The default of -1 leaves the
        // pace to the network.
        if (DeviceTierConfig.BannerInterval > 0)
            Network.SetExtra(unitId, "ad_refresh_seconds", DeviceTierConfig.BannerInterval.ToString(CultureInfo.InvariantCulture));
        // A position outside the enum becomes BOTTOM.
        Network.Create(
            EAdFormat.Banner,
            unitId,
            Enum.IsDefined(_bannerPosition) ? _bannerPosition : AdManager.BannerPosiiton.BOTTOM,
            _bannerWidth
        );
        (_bannerProcLoading, _bannerLoaded) = (false, true);
        if (!_bannerReservedShow)
            return;
        // The banner is marked as loaded by now, so ShowBanner goes to the network and not back to
        // LoadBanner.
        _bannerReservedShow = false;
        ShowBanner();
    }

    public void ShowBanner()
    {
        _bannerShow = true;
        if (_bannerLoaded)
        {
            Network.Show(EAdFormat.Banner, BuildSetting.BANNER_AD_ID, "");
            return;
        }
        // Noted before the load, because without a second network the banner is created inside
        // that call and looks for this mark there.
        _bannerReservedShow = true;
        LoadBanner(_bannerPosition, _bannerWidth);
    }

    /// <summary>
    /// The loaded mark goes too, so the next ShowBanner passes through LoadBanner and creates the
    /// banner again, with the last position and width.
    /// </summary>
    public void HideBanner()
    {
        (_bannerReservedShow, _bannerLoaded, _bannerShow) = (false, false, false);
        if (BuildSetting.BANNER_AD_ID is { Length: > 0 } unitId)
            Network.Hide(EAdFormat.Banner, unitId);
    }

    private void OnBanner(EAdNews news)
    {
        if (news is not (EAdNews.Loaded or EAdNews.LoadFailed))
            return;
        // After a failed load the next ShowBanner asks for a new banner.
        _bannerLoaded = news == EAdNews.Loaded;
        if (_bannerLoaded && _bannerShow)
            Network.Show(EAdFormat.Banner, BuildSetting.BANNER_AD_ID, "");
    }

    private void InitializeMREC()
    {
        var unitId = BuildSetting.MREC_AD_ID;
        if (_isInitedMREC || unitId.Length == 0)
        {
            Logger.GetFuncPrinter(nameof(InitializeMREC)).End(_isInitedMREC ? "Already initialized" : "MREC Uint id is null or empty.");
            return;
        }
        (_isInitedMREC, _isLoadedMREC) = (true, false);
        Network.Create(EAdFormat.Rectangle, unitId, AdManager.BannerPosiiton.BOTTOM, null);
    }

    /// <summary>
    /// A failed load is repeated at once. The loaded mark stays set after the first success.
    /// </summary>
    private void OnMREC(EAdNews news, AdInfo ad)
    {
        if (news == EAdNews.Loaded)
            _isLoadedMREC = true;
        else if (news == EAdNews.LoadFailed)
            Network.Load(EAdFormat.Rectangle, ad.UnitId);
    }

    public void ShowMREC()
    {
        if (TrySwitchMREC(nameof(ShowMREC), isShown: true, "Already showing."))
            Network.Show(EAdFormat.Rectangle, BuildSetting.MREC_AD_ID, "");
    }

    public void HideMREC()
    {
        if (TrySwitchMREC(nameof(HideMREC), isShown: false, "is not showing"))
            Network.Hide(EAdFormat.Rectangle, BuildSetting.MREC_AD_ID);
    }

    /// <summary>
    /// Changes the mark and returns true if the rectangle is ready and not yet in the wanted state.
    /// Otherwise it logs why, and the caller leaves the network alone.
    /// </summary>
    private bool TrySwitchMREC(string operation, bool isShown, string already)
    {
        if (!IsMRECReady || _isShowingMREC == isShown)
        {
            Logger.GetFuncPrinter(operation).Stop(IsMRECReady ? already : "is not ready.");
            return false;
        }
        _isShowingMREC = isShown;
        return true;
    }
}

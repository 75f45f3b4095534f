/*
 * Turns a moment of play into an advert, or into nothing, after a chain of checks. OnPreInit reads
 * the remote values and the trigger row, OnPostInit tries to start the clock in DISManager, and
 * TryTriggerAd tries again for a player who was too new then. Once the clock runs, a moment must
 * pass the dice, the one-time notice and the clock itself. The notice and a finished rewarded
 * video reset the interval, and a purchase may change the player's group. s_lastTriggeredPlacement
 * carries the placement to the callback that shows the advert.
 */
namespace Tallgrove.Ads;

/// <summary>Decides whether a short advert follows a moment of play. Its time must have come.</summary>
public sealed class IntervalAdManager : ManagerBase<IntervalAdManager>
{
    private bool _isOn;
    private int _requiredLevel;
    private float _requiredExp;
    /// <summary>
    /// Null when adverts are off or the group has no row; OnTryTriggerAd then refuses each moment.
    /// </summary>
    private InterstitialAdTriggerDef? _trigger;
    /// <summary>
    /// Made on first need, by RegisterOnHideView or TryShowAd, so a handler set early is still
    /// there when the notice shows.
    /// </summary>
    private IntervalAdNotice? _notice;

    /// <summary>Static, as is the system that asks for it: it outlives a restart of the game.</summary>
    private static EInterstitialPlacement s_lastTriggeredPlacement;

    /// <summary>The time until the next one runs.</summary>
    public static bool IsEnabled { get; private set; }

    static IntervalAdManager() => Restart.Register(() => (IsEnabled, s_lastTriggeredPlacement) = (false, default));

    /// <param name="onResult">Whether an advert follows.</param>
    public static void TryTriggerAd(EInterstitialPlacement placement, Action<bool>? onResult) =>
        Guard.TellAll(onResult, Instance?.OnTryTriggerAd(placement) ?? false);

    /// <summary>Called when the player has read that there will be adverts.</summary>
    public static void RegisterOnHideView(Action onHideView)
    {
        if (Instance is { } manager)
            (manager._notice ??= new IntervalAdNotice()).OnHideView = onHideView;
    }

    protected override bool OnPreInit()
    {
        _isOn = AdsHelper.Interstitial.IsOnByRemoteConfig;
        if (!_isOn)
            return true;
        _requiredLevel = RemoteConfigCacher.GetInt(RemoteConfig.AB_DIS_LV, 0);
        _requiredExp = RemoteConfigCacher.GetFloat(RemoteConfig.AB_DIS_EXP, 0);
        _trigger = StaticsInterstitialAdTrigger.Get(RemoteConfigCacher.GetInt(RemoteConfig.INTERVAL_AD_GROUP, 0));
        if (_trigger is null)
            Logger.Warning(
                nameof(OnPreInit),
                $"InterstitialAdTriggerData has no row for {RemoteConfig.INTERVAL_AD_GROUP}: no adverts come between."
            );
        return true;
    }

    protected override bool OnPostInit()
    {
        TryInitIntervalAdSystem();
        return true;
    }

    protected override void OnRelease()
    {
        _notice?.Release();
        IsEnabled = false;
        // With IsEnabled false again a later start subscribes anew, so both handlers must go here
        // or they would run twice.
        AdsHelper.RewardedVideo.OnDonePlaying -= OnDonePlayRV;
        ShopManager.UnregistPurchaseDone(OnPurchaseDone);
    }

    private bool OnTryTriggerAd(EInterstitialPlacement placement) =>
        _trigger is not null
        && !AdsHelper.Interstitial.HasNoAds
        && !AdsHelper.Interstitial.IsOnSkippedCheat
        && !RVNoAdsManager.IsSkipAllAds
        && RVSkipTicketManager.IsInterstitialEnabled
        && TryShowAd(_trigger.GetTriggerInfo(placement));

    private bool TryShowAd(InterstitialAdTriggerInfo? info)
    {
        // A missing entry and a chance of 0 both end here. With Prob 0.25 a throw of 0.2 goes on
        // and 0.3 stops.
        if (info is not { Prob: > 0 } || Dice.Share > info.Prob)
            return false;
        AnalyticsHelper.Ad.ReachedDisplayPlacement(info.Placement);
        if (!TryInitIntervalAdSystem())
            return false;
        // The notice takes the place of this advert, and the interval is reset so that none
        // follows on its heels.
        if ((_notice ??= new IntervalAdNotice()).TryShow())
        {
            ResetInterval();
            return false;
        }
        if (!DISManager<DISWPSampleView>.IsWaitingForCommandToShow)
            return false;
        // Must be set first: the context made in TryInitIntervalAdSystem reads it when the advert
        // is shown.
        s_lastTriggeredPlacement = info.Placement;
        DISManager<DISWPSampleView>.TryShowInterstitial(null);
        return true;
    }

    /// <summary>Not on the first days, nor on the first levels.</summary>
    private bool CheckEnabled()
    {
        if (UserManager.GetPlayDay() < RemoteConfigCacher.GetInt(RemoteConfig.IS_START_DAY, 0) || UserManager.Level < _requiredLevel)
            return false;
        // _requiredExp is a share of the level's MaxExp and counts only on the required level
        // itself: with 0.5 and a MaxExp of 200, 100 Exp is enough there, and a higher level needs
        // none.
        return UserManager.Level > _requiredLevel || _requiredExp * UserManager.LevelData.MaxExp <= UserManager.Exp;
    }

    /// <summary>False as long as the player is too new; and the moment at which the time begins to run brings no advert yet.</summary>
    private bool TryInitIntervalAdSystem()
    {
        // True only when the clock already runs; switched off or too new gives false.
        if (IsEnabled || !_isOn || !CheckEnabled())
            return IsEnabled;
        var context = new DISContext(
            IsEnableInterstitial: static () => AdsHelper.Interstitial.IsOnByRemoteConfig,
            TryShowInterstitial: static done => AdsHelper.Interstitial.Show(forced: false, s_lastTriggeredPlacement, done),
            IsInterstitialReady: static () => AdsHelper.Interstitial.IsAdReady,
            RequestRewardDistribution: static _ => { },
            GetPopupViewPrefabPath: static () => "",
            AutoInterstitialExposure: false
        );
        DISManager<DISWPSampleView>.Init(context, BuildSetting.IS_DEV);
        ShopManager.RegistPurchaseDone(OnPurchaseDone);
        AdsHelper.RewardedVideo.OnDonePlaying += OnDonePlayRV;
        // Comes between Init and Start, so that a paid player's group is in place when the clock
        // starts.
        OverrideGroupByPaidUser();
        DISManager<DISWPSampleView>.Start();
        IsEnabled = true;
        return false;
    }

    private static void OnPurchaseDone(IShopProduct product) => OverrideGroupByPaidUser();

    /// <summary>Who has paid for something sees fewer.</summary>
    private static void OverrideGroupByPaidUser()
    {
        if (IsPaidUser)
            DISManager<DISWPSampleView>.OverrideGroupID(RemoteConfigCacher.GetInt(RemoteConfig.AB_DIS_PU_G_ID, 0));
    }

    private static void OnDonePlayRV(bool isSuccess)
    {
        // A video without success leaves the interval as it was.
        if (isSuccess)
            ResetInterval();
    }

    private static void ResetInterval() => DISManager<DISWPSampleView>.ResetInterval();
}

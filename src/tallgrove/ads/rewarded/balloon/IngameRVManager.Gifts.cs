namespace Tallgrove.Ads;

/// <summary>
/// A second balloon, when something has happened that makes it welcome: it lends the egg collector. Helpers on trial invite by themselves.
/// </summary>
public sealed partial class IngameRVManager
{
    private const ERewardType GIFT = ERewardType.EggCollector;

    private IReadOnlyList<EGlobalEventType> _awaitedEvents = [];
    private readonly RVRewardInst _gift = new();
    private AdsupplyButtonView? _giftButton;

    private static bool CanLend => EggCollectorPopup.Instance is not null && !EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter)
        && EggCollectManager.GetRVController()?.CanUse(Chapter.CurrentChapter) == true;

    private void WatchForGifts(AdsupplyButtonView template)
    {
        if (!StaticsAdSupplyEtc.IsOn)
            return;
        _giftButton = Templates.Copy(template);
        _giftButton.Init(new AdsupplyButtonView.IngameButtonContext(OpenGift, 2));
        _giftButton.Object.SetActive(false);
        _awaitedEvents = StaticsAdSupplyEtc.GetAwaitedEvents(GIFT);
        foreach (var type in _awaitedEvents)
            EventCollector.RegistListener(type, OnHappened);
    }

    private void StopWatching()
    {
        foreach (var type in _awaitedEvents)
            EventCollector.UnregistListener(type, OnHappened);
        _giftButton.Alive()?.Release();
    }

    private void OnHappened(IEventInfo info)
    {
        if (_gift.State != RVRewardInst.EState.Stopped || StaticsAdSupplyEtc.FindWelcome(GIFT, info) is not { } def || !CanLend || !AdsHelper.RewardedVideo.IsAdReady
            || RewardManager.GetRewardInfoData(GIFT, def.Param) is not { } look || !_giftButton.Exists(out var button)
            || !_gift.BeginEtcDisplay(RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_ETC_DURATION, 0), RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_ETC_WAIT_DURATION, 0)))
            return;
        button.Object.SetActive(true);
        button.SetGift(ResourceLoader.Load<Sprite>(look.ThumbnailPath), look.NameLocaleKey.Locale(), ERewardedPlacement.AdSupplyEggRV);
        button.SetActive(true);
    }

    private void UpdateGift()
    {
        var wasActive = _gift.IsActive;
        _gift.Update(Time.Delta);
        if (!wasActive || !_giftButton.Exists(out var button))
            return;
        if (!CanLend)
            _gift.CompleteDisplay();
        if (_gift.IsActive)
            button.SetProgress(_gift.ActiveElapsedPercent, (int)_gift.SecondsLeft);
        else
            button.SetActive(false);
    }

    private void OpenGift()
    {
        if (_gift.IsActive && CanLend)
            EggCollectorPopup.Instance!.Show(ERewardedPlacement.AdSupplyEggRV);
    }
}

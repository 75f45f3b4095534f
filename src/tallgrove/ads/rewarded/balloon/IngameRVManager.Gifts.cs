/*
 * Brings a gift balloon in answer to game events and ends it when its time is over or the gift can
 * no longer be lent. WatchForGifts registers OnHappened for the events that the tables name;
 * OnHappened picks a row and starts _gift, UpdateGift moves its time on, and OpenGift answers the
 * tap. _giftDef changes only while _gift is stopped, so it is set and stays the same as long as a
 * balloon is there.
 */
namespace Tallgrove.Ads;

/// <summary>A second balloon, when something has happened that makes it welcome: it lends the egg collector, or helpers.</summary>
public sealed partial class IngameRVManager
{
    /// <summary>The first of them that is welcome comes.</summary>
    private static readonly ERewardType[] s_gifts = [ERewardType.EggCollector, ERewardType.BotTrial];

    /// <summary>
    /// It has no chooser, so after its wait it goes back to Stopped, where the next event can start
    /// it again.
    /// </summary>
    private readonly RVRewardInst _gift = new();
    private IReadOnlyList<EGlobalEventType> _awaitedEvents = [];
    private AdsupplyButtonView? _giftButton;
    private AdSupplyEtcDef? _giftDef;

    private static bool CanLend(ERewardType type) =>
        type == ERewardType.BotTrial
            ? BotManager.CanUseTrial(Chapter.CurrentChapter)
            : EggCollectorPopup.Instance is not null
                && !EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter)
                && EggCollectManager.GetRVController()?.CanUse(Chapter.CurrentChapter) == true;

    private void WatchForGifts(AdsupplyButtonView template)
    {
        if (!StaticsAdSupplyEtc.IsOn)
            return;
        _giftButton = Templates.Copy(template);
        _giftButton.Init(new AdsupplyButtonView.IngameButtonContext(OpenGift, 2));
        _giftButton.Object.SetActive(false);
        // An event that both gifts await is registered once. The list is kept so that StopWatching
        // removes exactly what was registered, and it is empty when gifts are off.
        _awaitedEvents = [.. s_gifts.SelectMany(StaticsAdSupplyEtc.GetAwaitedEvents).Distinct()];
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
        // An event that comes during a balloon, during the wait after it or without a ready video
        // is dropped, not remembered.
        if (_gift.State != RVRewardInst.EState.Stopped || !AdsHelper.RewardedVideo.IsAdReady || !_giftButton.Exists(out var button))
            return;
        // The sequence is lazy: helpers are looked at only if the egg collector cannot be lent or
        // is not welcome.
        _giftDef = s_gifts
            .Where(CanLend)
            .Select(type => StaticsAdSupplyEtc.FindWelcome(type, info))
            .FirstOrDefault(static def => def is not null);
        if (_giftDef is not { } gift || RewardManager.GetRewardInfoData(gift.RewardType, gift.Param) is not { } look)
            return;
        var duration = RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_ETC_DURATION, 0);
        var wait = RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_ETC_WAIT_DURATION, 0);
        if (!_gift.BeginEtcDisplay(duration, wait))
            return;
        button.Object.SetActive(true);
        button.SetGift(
            ResourceLoader.Load<Sprite>(look.ThumbnailPath),
            look.NameLocaleKey.Locale(),
            gift.RewardType == ERewardType.BotTrial ? ERewardedPlacement.AdSupplyBotRV : ERewardedPlacement.AdSupplyEggRV
        );
        button.SetProgress(_gift.ActiveElapsedPercent, (int)_gift.SecondsLeft); // its time may stand still at first
        button.SetActive(true);
    }

    private void UpdateGift()
    {
        // Update may end the balloon in this very frame. The earlier state is needed to notice
        // that and still hide the button.
        var wasActive = _gift.IsActive;
        _gift.Update(Time.Delta);
        if (!wasActive || !_giftButton.Exists(out var button))
            return;
        // The gift may have become impossible since it was offered. If the time has just run out
        // as well, CompleteDisplay does nothing.
        if (!CanLend(_giftDef!.RewardType))
            _gift.CompleteDisplay();
        if (_gift.IsActive)
            button.SetProgress(_gift.ActiveElapsedPercent, (int)_gift.SecondsLeft);
        else
            button.SetActive(false);
    }

    /// <summary>
    /// Opening does not end the balloon. If the offer is not shown, the player can tap again while
    /// time is left.
    /// </summary>
    private void OpenGift()
    {
        if (!_gift.IsActive || _giftDef is not { } gift || !CanLend(gift.RewardType))
            return;
        if (gift.RewardType == ERewardType.BotTrial)
            ShowBotTrialOffer(gift, Chapter.CurrentChapter);
        else
            EggCollectorPopup.Instance!.Show(ERewardedPlacement.AdSupplyEggRV, EOffersShowMethod.icon);
    }
}

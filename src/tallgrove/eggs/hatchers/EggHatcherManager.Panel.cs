/*
 * Follows the player's visit to one hatcher at a time and runs the popup that shortens the
 * hatching. A visit starts in CountVisit and ends in LeaveHatcher, and in between calls for any
 * hatcher other than _currStayingEggHatcher are turned away. While the popup is open, the skip
 * entries listen to the countdown of the hatcher and its ground timer is off. A chosen skip goes
 * from TrySkip to gems or a video, and both end in Apply, which moves the start time and saves.
 */
namespace Tallgrove.Eggs;

/// <summary>While the player stands beside an egg that hatches: how to wait less, and what may be in it.</summary>
public sealed partial class EggHatcherManager
{
    private const string EGG_HATCHING_POPUP_VIEW_PATH = "EggHatcher/EggHatchingPopupView";
    private const string BENEFIT = "TimeSkip";
    /// <summary>
    /// Stays come at each step of the physics, so this limits how often the popup is refreshed.
    /// </summary>
    private const double REFRESH_INTERVAL = 0.25;

    private EggHatcher? _currStayingEggHatcher;
    private EggHatchingPopupView? _eggHatchingPopupView;
    /// <summary>
    /// Made once and kept even if the popup is made again, so that the listeners taken off a
    /// hatcher are the same ones that were added.
    /// </summary>
    private List<EggHatchingSkipInst>? _eggHatchingSkipInsts;
    private double _nextRefreshAt;

    /// <summary>Once until he leaves.</summary>
    private void CountVisit(EggHatcher hatcher)
    {
        if (_currStayingEggHatcher.Exists())
            return; // one at a time
        _currStayingEggHatcher = hatcher;
        EventCollector.AddEventCount(EGlobalEventType.EggHatcher_Enter);
    }

    private void OnEnterHatcher(EggHatcher hatcher)
    {
        // Often counted already, because OnStay comes even while the player cannot interact. The
        // comparison below then tells whether this hatcher got the visit.
        CountVisit(hatcher);
        if (hatcher != _currStayingEggHatcher)
            return;
        hatcher.OnFinishTime += HideEggHatchingPopupView;
        // For an egg put down during the visit, which is not there yet on entering.
        hatcher.OnFinishReceivingEgg += ShowEggHatchingPopupView;
        Guard.TellAll(OnEnterNest, hatcher.Chapter);
        if (hatcher is { HasEgg: true, IsReadyHatch: false, IsOpeningEgg: false })
            ShowEggHatchingPopupView(hatcher);
    }

    private void OnStayHatcher(EggHatcher hatcher)
    {
        if (
            hatcher != _currStayingEggHatcher
            || _eggHatchingPopupView is not { IsDestroyed: false, IsShowing: true }
            || Time.Now < _nextRefreshAt
        )
            return;
        // After a refresh at 10.0 the next comes at 10.25 or later.
        _nextRefreshAt = Time.Now + REFRESH_INTERVAL;
        RefreshEggHatchingPopupView();
    }

    private void OnExitHatcher(EggHatcher hatcher)
    {
        if (hatcher != _currStayingEggHatcher)
            return;
        LeaveHatcher(hatcher);
        EventCollector.AddEventCount(EGlobalEventType.EggHatcher_Exit);
    }

    /// <summary>
    /// Also used by Unregister when the hatcher itself goes away, and then no exit is counted.
    /// </summary>
    private void LeaveHatcher(EggHatcher hatcher)
    {
        HideEggHatchingPopupView(hatcher);
        hatcher.OnFinishTime -= HideEggHatchingPopupView;
        hatcher.OnFinishReceivingEgg -= ShowEggHatchingPopupView;
        _currStayingEggHatcher = null;
    }

    private void ShowEggHatchingPopupView(EggHatcher hatcher)
    {
        // The type is 0 as well when the hatcher has no living egg object.
        if (hatcher != _currStayingEggHatcher || hatcher.EggType is <= 0 or EEggType.Tutorial || !TryMakeEggHatchingPopupView())
            return;
        foreach (var skip in _eggHatchingSkipInsts!)
            hatcher.OnUpdateSkipInfo += skip.UpdateSkipInfo;
        hatcher.UpdateTime(); // so that the prices are right before they are seen
        // UpdateTime may just have found the time over. Then nothing is left to shorten, and the
        // listeners added above come off again.
        if (hatcher.IsReadyHatch)
        {
            HideEggHatchingPopupView(hatcher);
            return;
        }
        // Lasts until HideEggHatchingPopupView turns it on again. Without that the ground timer
        // would stay hidden.
        hatcher.TellsTime = false;
        _eggHatchingPopupView!.Show(hatcher.EggType, hatcher.Object);
        RefreshEggHatchingPopupView();
        AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.EggHatchingRV);
    }

    /// <summary>
    /// May be called with no popup made or shown: the missing list counts as empty, and taking off
    /// an absent listener does nothing.
    /// </summary>
    private void HideEggHatchingPopupView(EggHatcher hatcher)
    {
        foreach (var skip in _eggHatchingSkipInsts ?? [])
            hatcher.OnUpdateSkipInfo -= skip.UpdateSkipInfo;
        hatcher.TellsTime = true;
        _eggHatchingPopupView.Alive()?.Hide();
    }

    /// <summary>The day may end while the player stands there.</summary>
    private void RefreshEggHatchingPopupView()
    {
        _saveData.RefillAdWatches();
        if (!_eggHatchingPopupView.Exists(out var view))
            return;
        var timeToReset = _saveData.GetRemainTimeToRVReset();
        view.Refresh(RVNoAdsManager.IsSkipAllAds, _saveData.RemainAdWatchCount, _saveData.RemoteConfigRVCount, timeToReset);
    }

    /// <summary>
    /// After true the skip list is filled too, which ShowEggHatchingPopupView relies on.
    /// </summary>
    private bool TryMakeEggHatchingPopupView()
    {
        if (_eggHatchingPopupView.Exists())
            return true;
        if (!Overlay.Make<EggHatchingPopupView>(EGG_HATCHING_POPUP_VIEW_PATH).Exists(out _eggHatchingPopupView))
            return false;
        _eggHatchingSkipInsts ??= [.. StaticsEggHatchingSkip.GetAllInSheetOrder().Select(static def => new EggHatchingSkipInst(def))];
        _eggHatchingPopupView.Init(_eggHatchingSkipInsts, TrySkip, ShowEggProbPopupView);
        return true;
    }

    /// <summary>
    /// Hands over GetRemainTime itself and not its result, so the time can be asked for again
    /// later.
    /// </summary>
    private void ShowEggProbPopupView()
    {
        if (_currStayingEggHatcher.Exists() && _dataInstSet.GetValueOrDefault(_currStayingEggHatcher.ID) is { HasEgg: true } inst)
            GachaEggManager.TryShowProbPopup(inst.EggID, inst.GetRemainTime, null);
    }

    // ---- waiting less

    private void TrySkip(EggHatchingSkipInst skip)
    {
        if (!_currStayingEggHatcher.Exists(out var hatcher) || _dataInstSet.GetValueOrDefault(hatcher.ID) is not { HasEgg: true } inst)
            return;
        if (skip.CurrencyType == ECurrencyType.Gem)
            PayWithGems(skip, hatcher, inst);
        else if (skip.CurrencyType == ECurrencyType.Ads)
            PayWithVideo(skip, hatcher, inst);
    }

    private void PayWithGems(EggHatchingSkipInst skip, EggHatcher hatcher, EggHatcherDataInst inst)
    {
        var cost = new CostInfo(ECurrencyType.Gem, skip.Cost);
        if (!CurrencyManager.CanAffordCost(cost.Type, cost.Amount))
        {
            ShopManager.TellMissing(hatcher.ID, EShopPurchaseLocation.EggHatchSkip, [cost]);
            return;
        }
        // Spending and shortening run in one SaveTogether, so that the gems and the new start time
        // are kept together.
        SaveDataManager.SaveTogether(() =>
        {
            CurrencyManager.Use(
                cost.Type,
                cost.Amount,
                new UseSource(ESpendLocationType.field_egg, hatcher.EggType.ToString()),
                isSaveImmediately: true
            );
            Apply(skip.IsOpenNow, skip.SkipSecsOnAds, hatcher, inst);
        });
        AnalyticsHelper.ResourcesMeaningful.SendSpendAnalytics(ESpendLocationType.field_egg, $"{hatcher.EggType}", [cost]);
    }

    private void PayWithVideo(EggHatchingSkipInst skip, EggHatcher hatcher, EggHatcherDataInst inst)
    {
        // Taken now because the callback runs later. If another egg lies there by then, the id
        // differs and nothing is shortened.
        var (isOpenNow, seconds, eggID) = (skip.IsOpenNow, skip.SkipSecsOnAds, inst.EggID);
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.EggHatchingRV,
            result =>
            {
                if (!IsInited || inst.EggID != eggID)
                    return;
                // Reckoned before Apply changes the time. With 100 seconds left and a skip of
                // 1800, 100 are recorded, and an egg already overdue gives 0.
                var saved = isOpenNow ? inst.GetRemainSeconds() : Math.Min(inst.GetRemainSeconds(), seconds);
                result.RecordBenefit(BENEFIT, claimId: null, (long)Math.Max(saved, 0));
                _saveData.CountAdWatch();
                Apply(isOpenNow, seconds, hatcher, inst);
            }
        );
    }

    /// <summary>For the egg that was paid for, wherever the player is by now. What has been paid is written at once.</summary>
    private void Apply(bool isOpenNow, float seconds, EggHatcher hatcher, EggHatcherDataInst inst)
    {
        // Whole seconds are needed below, and halves go to the even side: 90.5 becomes 90 and 91.5
        // becomes 92.
        if (isOpenNow)
            inst.SkipTimer();
        else
            inst.ShortenHatchingTime((int)MathF.Round(seconds, MidpointRounding.ToEven));
        // The hatcher may be gone after a video. The data still takes the new time and is saved.
        hatcher.Alive()?.UpdateTime();
        _saveData.SetStartDateTime(inst.ID, inst.Chapter, inst.StartDateTime);
        _saveData.Save();
        RegistPushMsg(hatcher);
        RefreshEggHatchingPopupView();
    }
}

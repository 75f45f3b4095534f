/*
 * Runs the currency balloon from its first wait to the payment. OnPostInit builds the button, the
 * clock in _reward and a frame callback; OnUpdate then moves the clock, which asks Choose for a
 * currency when a wait is over, and Show puts the result on the button. A tap leads to PlayRV,
 * which holds the time of both balloons through _isPlaying until the video is done, and then to
 * Pay, which saves the reward before showing it. Excluded currencies and the event are static, so
 * they can be set without an instance.
 */
using System.Globalization;

namespace Tallgrove.Ads;

/// <summary>Now and then a balloon floats in with a currency, for a video.</summary>
public sealed partial class IngameRVManager : ManagerBase<IngameRVManager>
{
    private const string BUTTON_PATH_V2 = "AdsupplyButtonView_V2";
    private const int RESULT_PRIORITY = 9;

    /// <summary>They are told while the makers want to hear of balloons.</summary>
    private static readonly ERewardedPlacement[] ADSUPPLY_PLACEMENTS =
    [
        ERewardedPlacement.MeatRV,
        ERewardedPlacement.AmberRV,
        ERewardedPlacement.PurpleAmberRV,
        ERewardedPlacement.GemRV,
        ERewardedPlacement.MutantMeatRV,
        ERewardedPlacement.LapisRV,
        ERewardedPlacement.EvolutionStoneRV,
        ERewardedPlacement.BellRV,
        ERewardedPlacement.WingRV,
        ERewardedPlacement.IngameRV,
        ERewardedPlacement.EggCollectorRV,
        ERewardedPlacement.AdSupplyEggRV,
        ERewardedPlacement.AdSupplyBotRV,
    ];

    private static readonly HashSet<ECurrencyType> s_excluded = Restart.Emptied(new HashSet<ECurrencyType>());

    /// <summary>
    /// It is not cleared when its end passes; GetCurrentEventCurrencyType compares the time on each
    /// call.
    /// </summary>
    private static (ECurrencyType Currency, DateTime EndsAtUTC)? s_event;

    /// <summary>
    /// Loaded in OnPreInit, on which the later uses without a null check rely.
    /// </summary>
    private IngameRVSaveData? _saveData;
    private AdsupplyButtonView? _currencyButton;
    /// <summary>
    /// Stays null when the button could not be loaded.
    /// </summary>
    private RVRewardInst? _reward;
    private IngameRVPopup? _popup;
    private FrameCaller? _frames;
    /// <summary>
    /// True from the tap until the video reports back. Meanwhile OnUpdate does nothing and a second
    /// tap is ignored.
    /// </summary>
    private bool _isPlaying;
    private bool _isAdSupplyEvent;

    /// <summary>No balloon comes, or the one that is there.</summary>
    internal static RVRewardInst? Reward => Instance?._reward;

    public static void ExcludeCurrencyType(ECurrencyType currency)
    {
        if (currency != ECurrencyType.Unknown)
            s_excluded.Add(currency);
    }

    public static void IncludeCurrencyType(ECurrencyType currency) => s_excluded.Remove(currency);

    /// <summary>Balloons may also bring what an event counts.</summary>
    /// <param name="endsAtUTC">From then on it would be worth nothing.</param>
    public static void EnableEventMode(ECurrencyType currency, DateTime endsAtUTC) => s_event = (currency, endsAtUTC);

    public static void DisableEventMode() => s_event = null;

    /// <summary>
    /// Null without an event, since a comparison with null is false, and null from the very moment
    /// of the end.
    /// </summary>
    public static ECurrencyType? GetCurrentEventCurrencyType() => DateTimeHelper.UtcNow < s_event?.EndsAtUTC ? s_event?.Currency : null;

    /// <summary>Helpers may come on trial. False: it was not shown, and may be asked again.</summary>
    public static bool ShowBotTrialOffer(AdSupplyEtcDef? def, int chapterId, string showSource = AnalyticsHelper.BotTrial.SHOW_SRC_QUICK) =>
        !MainScreen.IsHidden
        && PopupManager
            .Take<BotTrialPopup, BotTrialPopup.PopupContext>()
            ?.ShowOffer(def, chapterId, ERewardedPlacement.AdSupplyBotRV, showSource: showSource) == true;

    static IngameRVManager() => Restart.Register(DisableEventMode);

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData!);

    protected override bool OnPostInit()
    {
        // Without the button the manager still starts, but with no clock, no frame callback and no
        // gifts. PlayRV and OnRelease allow for that.
        if (!Assets.Load<AdsupplyButtonView>(BUTTON_PATH_V2).Exists(out var template))
        {
            Logger.Error(nameof(OnPostInit), "BUTTON_PATH(AdsupplyButtonView)가 유효하지 않습니다.");
            return true;
        }
        _isAdSupplyEvent = RemoteConfigCacher.GetInt(RemoteConfig.ADSP_EVENT, 0) == 1;
        foreach (var placement in ADSUPPLY_PLACEMENTS)
            AnalyticsManager.Instance.SetRVPlacementOverride($"{placement}", _isAdSupplyEvent);
        _currencyButton = Templates.Copy(template);
        _currencyButton.Init(new AdsupplyButtonView.IngameButtonContext(PlayRV, 1));
        _currencyButton.Object.SetActive(false);
        // Outside the experiment both ranges are null. The clock then takes a random amount from
        // the row and the wait as it is given.
        var isExperiment = RemoteConfigCacher.GetInt(RemoteConfig.ADSP_EXPERIMENT, 0) == 1;
        _reward = new RVRewardInst(
            RemoteConfigCacher.GetFloat(RemoteConfig.IG_RV_START_WAIT_DURATION, 0),
            RemoteConfigCacher.GetFloat(RemoteConfig.ADSP_CURRENCY_DURATION, 0),
            Choose,
            isExperiment ? ReadJitter(RemoteConfig.ADSP_REWARD_JITTER, AdSupplyJitter.DEFAULT_REWARD_RANGE) : null,
            isExperiment ? ReadJitter(RemoteConfig.ADSP_INTERVAL_JITTER, AdSupplyJitter.DEFAULT_INTERVAL_RANGE) : null
        );
        WatchForGifts(template);
        // This comes last, because OnUpdate uses _reward without a null check.
        _frames = FrameCaller.Create(nameof(IngameRVManager), OnUpdate);
        return true;
    }

    /// <summary>
    /// The event listeners go first, so that no event can start a gift on a button that is being
    /// released.
    /// </summary>
    protected override void OnRelease()
    {
        StopWatching();
        _frames.Alive()?.Release();
        _currencyButton.Alive()?.Release();
        PopupManager.DestroyPopup(ref _popup);
    }

    /// <summary>
    /// An empty setting falls back silently; a text that is there but cannot be used is logged as
    /// well.
    /// </summary>
    private AdSupplyJitter.Range ReadJitter(string key, AdSupplyJitter.Range otherwise)
    {
        var text = key.GetRemoteConfigValue();
        if (AdSupplyJitter.TryParseRange(text, out var range))
            return range;
        if (text.Length > 0)
            Logger.Warning(nameof(ReadJitter), $"{key}({text})가 유효하지 않아 기본값({otherwise})을 사용합니다.");
        return otherwise;
    }

    /// <summary>Its time runs only while the player can see it.</summary>
    private void OnUpdate()
    {
        if (
            _isPlaying
            || !FieldAttention.IsFree
            || GameManager.CurrentStateKey != GameManagerStateType.InGame
            || !_currencyButton.Exists(out var button)
        )
            return;
        // The gift shares the conditions above, so its time also stands still while the field is
        // busy or a video plays.
        UpdateGift();
        // Update is true only in a frame where the state changes, so Show sets up the button and
        // reports the display once for each balloon, not in each frame.
        if (_reward!.Update(Time.Delta))
            Show(button);
        if (_reward.IsActive)
            button.SetProgress(_reward.ActiveElapsedPercent, (int)_reward.SecondsLeft);
    }

    private void Show(AdsupplyButtonView button)
    {
        // Either the balloon's time is over or a wait ended without a currency to offer. Hiding
        // suits both.
        if (!_reward!.IsActive)
        {
            button.SetActive(false);
            return;
        }
        var currency = _reward.RewardCurrencyType;
        // The text shows what is left: a limit of 5 with 2 watched gives 3/5. An unlimited
        // currency has -1 and shows no text.
        var limit = StaticsIngameRVLimit.GetCurrencyWatchLimit(currency);
        button.Object.SetActive(true);
        button.SetViewData(
            currency,
            _reward.RewardCurrenctAmount,
            limit < 1 ? "" : $"{LocaleKey.RV_DAILY.Locale()} {limit - _saveData!.GetWatchCount(currency)}/{limit}",
            GetRewardedPlacement(currency)
        );
        button.SetActive(true);
        AnalyticsHelper.Ad.ReachedDisplayPlacement(GetRewardedPlacement(currency), _isAdSupplyEvent ? Describe(_reward) : null);
    }

    /// <summary>What an experiment has made of it.</summary>
    private static Dictionary<string, string> Describe(RVRewardInst reward) =>
        new()
        {
            ["value"] = $"{reward.RewardCurrenctAmount}",
            ["base_value"] = $"{reward.BaseRewardAmount}",
            ["base_interval_sec"] = reward.BaseIntervalSec.ToString("0.#", CultureInfo.InvariantCulture),
            ["interval_sec"] = reward.IntervalSec.ToString("0.#", CultureInfo.InvariantCulture),
        };

    private AdSupplyCurrencyDef? Choose()
    {
        // Null makes the clock wait for another interval, so no balloon promises a video that is
        // not ready.
        if (!AdsHelper.RewardedVideo.IsAdReady)
            return null;
        var group = RemoteConfigCacher.GetInt(RemoteConfig.ADSP_CURRENCY_GROUP, StaticsAdSupplyCurrency.DEFAULT_GROUP_ID);
        var (level, percent) = (UserManager.Level, (int)MathF.Ceiling(UserManager.LevelData.Percent * 100));
        return StaticsAdSupplyCurrency.GetRandomDataByWeight(group, level, percent, GetCurrentEventCurrencyType(), IsExcluded);
    }

    /// <summary>
    /// A limit of 3 excludes the currency once 3 are watched, and a limit of 0 excludes it from the
    /// start. A negative limit skips the count.
    /// </summary>
    private bool IsExcluded(ECurrencyType currency) =>
        s_excluded.Contains(currency)
        || StaticsIngameRVLimit.GetCurrencyWatchLimit(currency) is >= 0 and var limit && _saveData!.GetWatchCount(currency) >= limit;

    /// <summary>
    /// Show and PlayRV both ask here, so a balloon is reported, offered and paid under the same
    /// placement. A currency without its own goes under IngameRV.
    /// </summary>
    private static ERewardedPlacement GetRewardedPlacement(ECurrencyType currency) =>
        currency switch
        {
            ECurrencyType.Meat => ERewardedPlacement.MeatRV,
            ECurrencyType.Amber => ERewardedPlacement.AmberRV,
            ECurrencyType.Gem => ERewardedPlacement.GemRV,
            ECurrencyType.MutantMeat => ERewardedPlacement.MutantMeatRV,
            ECurrencyType.EvolutionStone => ERewardedPlacement.EvolutionStoneRV,
            ECurrencyType.PurpleAmber => ERewardedPlacement.PurpleAmberRV,
            ECurrencyType.Lapis => ERewardedPlacement.LapisRV,
            ECurrencyType.GoatBell => ERewardedPlacement.BellRV,
            ECurrencyType.PteroWing => ERewardedPlacement.WingRV,
            _ => ERewardedPlacement.IngameRV,
        };

    internal void PlayRV()
    {
        if (_isPlaying || _reward is not { IsActive: true } reward)
            return;
        // Currency and amount are copied before the video, so that exactly what the balloon
        // promised is paid.
        var currency = reward.RewardCurrencyType;
        var amount = reward.RewardCurrenctAmount;
        var placement = GetRewardedPlacement(reward.RewardCurrencyType);
        // Set before Offer, because a callback that ran at once would otherwise be overwritten and
        // leave the balloons halted.
        _isPlaying = true;
        AdsHelper.RewardedVideo.Offer(
            placement,
            result =>
            {
                // With a result the balloon ends and its interval begins. The other callback only
                // lifts the halt, so the balloon stays with the time it had left.
                _isPlaying = false;
                reward.CompleteDisplay();
                _currencyButton.Alive()?.SetActive(false);
                Pay(currency, amount, placement, result);
            },
            () => _isPlaying = false
        );
    }

    /// <summary>It is on the disk before the page opens. When that closes, it is shown as what was paid.</summary>
    private void Pay(ECurrencyType currency, int amount, ERewardedPlacement placement, AnalyticsHelper.Ad.Result result)
    {
        var receipt = AnalyticsHelper.RewardReceipt.ForSource("ads", placement.ToString(), result.OperationId, null);
        receipt.AddReward(ERewardType.Currency, (int)currency, amount);
        result.RecordRewards(receipt);
        // Filled inside the save and needed later by Tell, which announces this change.
        CurrencyChange change = default;
        // The currency and the watch count are changed and saved in one step, so that neither is
        // stored without the other: a reward without its count would allow one video too many.
        SaveDataManager.SaveTogether(() =>
        {
            change = CurrencyManager.GetSilently(currency, amount);
            _saveData!.AddWatchCount(currency);
            _saveData.Save();
            CurrencyManager.SaveImmdiately();
        });
        receipt.SendEvent_RewardClaim();
        AnalyticsHelper.ResourcesMeaningful.SendEarnAnalytics(
            EEarnLocationType.ads,
            placement.ToString(),
            [new RewardInfo(ERewardType.Currency, (int)currency, amount)]
        );
        if (CurrencyKind.Of(currency).Homecoming == EHomecoming.OfEvent)
            HuntingEventCurrencyEarnBridge.RecordAdSupply(amount);
        // Currencies that have an earning event of their own count there too. Earn_IngameRV below
        // is counted for each payment, by amount and not by number of videos.
        if (currency.ConvertToEventType(isSpendingEvent: false) is var earned and not EGlobalEventType.Unknown)
            EventCollector.AddEventCount(earned, amount, (int)EGettingCurrencyMethod.RV);
        EventCollector.AddEventCount(EGlobalEventType.Earn_IngameRV, amount, (int)currency);

        // The popup is created at the first payment and used again. If it cannot be created or is
        // still showing, the player is told at once, without the page.
        if (_popup is null && !PopupManager.TryCreatePopup(new IngameRVPopup.PopupContext(), out _popup) || _popup.IsShowing)
        {
            Tell();
            return;
        }
        (_popup.Data.CurrencyType, _popup.Data.Amount) = (currency, amount);
        // Tell waits until the page is closed.
        _popup.Show(onHide: Tell);

        void Tell()
        {
            var source = receipt.ToGetSource(EEarnLocationType.ads, placement.ToString());
            // Pay has already saved the currency, so this only announces it and asks for no
            // further save.
            CurrencyHUD.Quietly(() => CurrencyManager.Tell(change, amount, source, isSaveImmediately: false));
            RewardHelper.ReserveShowResultView(new RewardInfo(ERewardType.Currency, (int)currency, amount), RESULT_PRIORITY, null);
        }
    }
}

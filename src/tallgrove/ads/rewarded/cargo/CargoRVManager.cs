/*
 * Offers the cargo buff for a rewarded video and keeps the resources bar in step with it.
 * FindState derives the state from the buff, the player's progress and two points in time, and
 * UpdateState stores it, so merely reading IsBuffActive or IsAbleWatchAds can move the state on.
 * ShowOn compares the state before and after such a read and touches the bar only where something
 * differs. Without the remote switch or the save data _buff stays null, and the feature reports
 * itself as inactive.
 */
namespace Tallgrove.Ads;

public enum ECargoRVState
{
    None = 0,
    AbleWatchAds = 1,
    BuffActive = 2,
}

/// <summary>Whose cheeks are nearly full may make them larger for a while, for a video. The bar offers it for a moment only.</summary>
public sealed class CargoRVManager : ManagerBase<CargoRVManager>
{
    private const int MIN_LEVEL = 4;
    private const int MIN_CAPACITY_UPGRADE_LEVEL = 8;
    private const int RV_BUFF_ID = 12;
    private const float MIN_CAPACITY_RATE = 0.8f;
    private const float NEXT_AVAILABLE_WATCH_ADS_INTERVAL = 180;
    private const float RV_HIDE_DELAY = 12;

    private CargoRVSaveData? _saveData;
    private IRewardBuff? _buff;
    private ECargoRVState _state;
    /// <summary>
    /// Before this time no new offer opens. It starts at 0, so the first one need not wait.
    /// </summary>
    private double _nextAvailableWatchAdsAt;
    /// <summary>
    /// When the open offer ends; it has a meaning only while _state is AbleWatchAds.
    /// </summary>
    private double _expiredAvailableAdsAt;
    private CargoRVPopup? _popup;
    private int _shownSeconds;

    public static bool IsActive => Instance is { _buff: not null };
    public static bool IsBuffActive => UpdateState() == ECargoRVState.BuffActive;
    public static bool IsAbleWatchAds => UpdateState() == ECargoRVState.AbleWatchAds;
    public static int DailyLimit => StaticsIngameRVLimit.GetCargoRVLimit();
    /// <summary>
    /// Held at 0 when the limit is below the count: a limit of 3 after 5 videos would otherwise
    /// give -2, and the test for 0 in FindState would miss it.
    /// </summary>
    public static int VideosLeft => Instance?._saveData is { } document ? Math.Max(0, DailyLimit - document.WatchAdsCountToday) : 0;
    /// <summary>
    /// Rounded down to whole minutes, so 90 seconds give 1; without a buff it is 0.
    /// </summary>
    public static float Minutes => MathF.Floor((Instance?._buff?.DurationSec ?? 0) / 60);

    public static float CalculateRemainTime() => (float)(Instance?._buff?.SecondsLeft() ?? 0);

    public static float GetStat(EStatType statType) => IsInited ? Instance!._buff.GetStat(statType) : 0;

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.REWARD_BUFF_NAME_CARGO, EValueUnit.Buff, GetStat(statType));

    /// <summary>Each frame of play.</summary>
    public static void ShowOn(ResourcesInfoView bar) => Instance?.Show(bar);

    public static void ShowPopupView()
    {
        // The popup is made on the first call and kept in _popup for the next ones. If it cannot
        // be made, the method leaves before the placement is reported as reached.
        if (!IsActive || Instance!._popup is null && !PopupManager.TryCreatePopup(new CargoRVPopup.PopupContext(), out Instance._popup))
            return;
        Instance._popup.Show();
        AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.CargoRV);
    }

    internal static void PlayAds() =>
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.CargoRV,
            static result =>
            {
                // CountVideo saves at once, so the video is counted against the daily limit before
                // the buff starts.
                Instance!._saveData!.CountVideo();
                RewardBuffManager.ActivateBuff(RV_BUFF_ID, result);
                AudioHelper.PlaySFX(SoundData.Heal_3);
            }
        );

    protected override bool OnPreInit()
    {
        if (RemoteConfigCacher.GetInt(RemoteConfig.CARGO_RV_ACTIVE, 0) == 1 && SaveDataManager.TryGetData(ref _saveData!))
            _buff = RewardBuffManager.GetRewardBuff(RV_BUFF_ID);
        return true;
    }

    protected override void OnRelease() => PopupManager.DestroyPopup(ref _popup);

    private static ECargoRVState UpdateState() =>
        Instance is { _buff: not null } manager ? manager._state = manager.FindState() : ECargoRVState.None;

    private ECargoRVState FindState()
    {
        if (_buff!.IsActivated)
        {
            // Moved forward at each check while the buff runs, so the pause of 180 seconds counts
            // from the last check before its end, not from its start.
            _nextAvailableWatchAdsAt = Time.Now + NEXT_AVAILABLE_WATCH_ADS_INTERVAL;
            return ECargoRVState.BuffActive;
        }
        // Tested before the clock of the offer, so an open offer also ends when a condition fails,
        // for example when fullness drops from 0.82 to 0.79.
        if (
            VideosLeft == 0
            || UserManager.Level < MIN_LEVEL
            || UserManager.CheekFullness < MIN_CAPACITY_RATE
            || AbilityManager.GetLevel(EAbilityType.Capacity) < MIN_CAPACITY_UPGRADE_LEVEL
        )
            return ECargoRVState.None;
        if (_state == ECargoRVState.AbleWatchAds)
        {
            if (Time.Now < _expiredAvailableAdsAt)
                return _state;
            // The offer has run out. The new time lies ahead, so the next test returns None: an
            // offer opened at 100 lasts until 112, and a check at 112 puts the next one at 292 or
            // later.
            _nextAvailableWatchAdsAt = Time.Now + NEXT_AVAILABLE_WATCH_ADS_INTERVAL;
        }
        if (Time.Now < _nextAvailableWatchAdsAt)
            return ECargoRVState.None;
        _expiredAvailableAdsAt = Time.Now + RV_HIDE_DELAY;
        return ECargoRVState.AbleWatchAds;
    }

    private void Show(ResourcesInfoView bar)
    {
        if (_buff is null)
            return;
        // Must be read first, because IsBuffActive runs UpdateState and overwrites _state.
        var before = _state;
        var isBuffActive = IsBuffActive;
        // Writes once per whole second, and also right after a change of state, since the second
        // left over from an earlier buff could equal the first one of the new.
        if (isBuffActive && (int)CalculateRemainTime() is var seconds && (seconds != _shownSeconds || before != _state))
            bar.SetBuffRemainTime(_shownSeconds = seconds);
        // The bar's own mode is compared as well, so a bar that is out of step, such as a newly
        // created one, is brought in line even when the state has not changed.
        if (_state == before && bar.IsInBuffMode == isBuffActive)
            return;
        if (isBuffActive)
            bar.ShowBuffMode();
        else
            bar.HideBuffMode();
        if (_state == ECargoRVState.AbleWatchAds)
            bar.ShowCargoRVButtonAnimation();
        else
            bar.HideCargoRVButtonAnimation();
    }
}

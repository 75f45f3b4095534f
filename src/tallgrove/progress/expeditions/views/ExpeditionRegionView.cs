/*
 * Draws one expedition region as a row: picture, name, length of the trip, travellers, rewards,
 * lock and trips left today. Init hands over the click handlers, and Refresh then fills the row
 * from a region and the team that is there, if any. Refresh also keeps the region in RegionInfo,
 * which the dispatch click sends on and by which the parent view searches its rows.
 */
using System.Globalization;

namespace Tallgrove.Progress;

/// <summary>A place to visit: how far it is, and what friends bring from there.</summary>
public sealed partial class ExpeditionRegionView : UIBase
{
    private const float TOAST_SECONDS = 2;

    [Set]
    private List<RewardSlot> _rewardSlots = [];

    [Set]
    private RectTransform _unlockQuestDescSizeFitter = null!;

    [Set]
    private ExpeditionTravellersView _travellers = null!;

    private Action<ExpeditionRegionInfo>? _onClickDispatch;

    /// <summary>
    /// Null until the first Refresh, so a row must be filled before it is searched or clicked.
    /// </summary>
    public ExpeditionRegionInfo RegionInfo { get; private set; } = null!;

    public RectTransform DispatchButtonRect => BTN_Dispatch.Object.Rect!;

    /// <summary>
    /// ZoneId 3 gives "Pictures/island-03"; from 100 on the number just grows longer. The team view
    /// loads its picture here too.
    /// </summary>
    public static Sprite? LoadIsland(ExpeditionRegionInfo region) =>
        Assets.Load<Sprite>(string.Create(CultureInfo.InvariantCulture, $"Pictures/island-{region.ZoneId:00}"));

    public void Init(Action<ExpeditionRegionInfo> onClickDispatch, Action<RewardSlot> onRewardSlotClick)
    {
        _onClickDispatch = onClickDispatch;
        foreach (var slot in _rewardSlots)
            slot.Init(onRewardSlotClick);
    }

    /// <param name="team">Who is there, or back with presents; nobody: it is free.</param>
    public void Refresh(ExpeditionRegionInfo region, ExpeditionSlotInfo? team)
    {
        RegionInfo = region;
        IMG_Place.Sprite = IMG_LockedPlace.Sprite = LoadIsland(region);
        // Must come before RefreshLock, which puts this text into the label of the lock.
        TMP_Zone.Text = string.Create(CultureInfo.InvariantCulture, $"{region.Chapter}-{region.Stage}");
        TMP_RegionName.Text = region.LocaleKey.Locale();
        TMP_RegionDispatchTime.Text = TimeSpan.FromSeconds(region.BaseDurationSec).GetFormattedTime_HHMMSS();
        _travellers.Show(team?.AllyIds ?? []);
        LocaleHelper.Localize(
            TMP_InDispatched,
            team?.GetState() == EExpeditionSlotState.RewardConfirmed ? LocaleKey.EXPEDITION_BACK : LocaleKey.EXPEDITION_IN_PROGRESS
        );
        RefreshLock(region);
        RefreshTripsLeft(region, isDispatched: team is not null);
        // An unknown group gives an empty list, and invalid ranges go out before counting, so the
        // rewards fill the slots from the first one without gaps.
        var rewards = (StaticsExpeditionReward.GetGroup(region.RewardGroupId) ?? Enumerable.Empty<ExpeditionRewardDef>())
            .Select(static row => row.Range)
            .Where(static range => range.IsValid)
            .ToList();
        for (var i = 0; i < _rewardSlots.Count; i++)
        {
            _rewardSlots[i].Object.SetActive(i < rewards.Count);
            if (i < rewards.Count)
                _rewardSlots[i].Set(rewards[i]);
        }
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Dispatch)
            _onClickDispatch?.Invoke(RegionInfo);
        else if (button == BTN_InDispatched)
            IngameToastMessage.Show(LocaleKey.EXPEDITION_FAILED_TOAST_IN_PROGRESS.Locale(), TOAST_SECONDS);
        else
            IngameToastMessage.Show(LocaleKey.EXPEDITION_FAILED_TOAST_DAILY_LIMIT.Locale(), TOAST_SECONDS);
    }

    private void RefreshLock(ExpeditionRegionInfo region)
    {
        GO_RegionLocked.SetActive(!region.IsRegionUnlocked);
        if (region.IsRegionUnlocked)
            return;
        TMP_LockChapterZone.Text = LocaleKey.N_ZONE.Locale(TMP_Zone.Text);
        TMP_UnlockQuestDesc.Text = region.GetUnlockQuestDescription();
        // The new text can change the size, so the layout is rebuilt at once and not left to a
        // later pass.
        Interface.RebuildNow(_unlockQuestDescSizeFitter.Object.Parent!.Rect!);
    }

    private void RefreshTripsLeft(ExpeditionRegionInfo region, bool isDispatched)
    {
        var (left, limit) = (region.GetRemainDailyCount(), ExpeditionRegionInfo.GetDailyLimit());
        TMP_DailyLimit.Object.SetActive(limit != ExpeditionRegionInfo.DAILY_UNLIMITED_COUNT);
        TMP_DailyLimit.Text = LocaleKey.EXPEDITION_DAILY_LIMIT.Locale($"{left}/{limit}");
        // Just one of the three buttons is on: with a team BTN_InDispatched, whatever is left;
        // without one, BTN_WaitReset at 0 and BTN_Dispatch at 2.
        BTN_InDispatched.Object.SetActive(isDispatched);
        BTN_WaitReset.Object.SetActive(left == 0 && !isDispatched);
        BTN_Dispatch.Object.SetActive(left != 0 && !isDispatched);
        // Taken from the clock at this moment; it moves on only when the row is refreshed again.
        if (left == 0)
            TMP_RemainResetTime.Text = LocaleKey.EXPEDITION_RESET_REMAIN_TIME.Locale(
                (GameClock.DayEndsAtUtc - DateTimeHelper.UtcNow).GetFormattedTime_HHMM()
            );
    }
}

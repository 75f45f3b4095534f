/*
 * Pays the daily presents that a running card still owes, one day for each press on the claim
 * view. ShowDailyRewards schedules ShowNextDay, which picks the first card with a due day and
 * gives the view a callback. That callback claims the day and calls ShowNextDay again, until
 * nothing is due. Progress lies in the last rewarded date of the save data, which a claim moves on
 * by one day.
 */
namespace Tallgrove.Commerce;

/// <summary>The present of each day. Days on which the player did not come are paid, too, one after another.</summary>
public sealed partial class GemSubscriptionManager
{
    /// <summary>Nobody wants to press longer, and no card runs longer without being renewed.</summary>
    private const int MOST_DAYS_OWED = 30;

    private readonly HashSet<SubscriptionProduct> _failedToday = [];
    private GemSubscriptionClaimView? _claimView;
    private ScheduleTicket? _dailyTicket;

    /// <summary>It begins at the player's own midnight.</summary>
    private static DateTime Today => DateTimeHelper.Now.Date;
    private static DateTime Yesterday => Today.AddDays(-1);

    private void ShowDailyRewards()
    {
        if (_dailyTicket is { IsValid: true } || !_products.Any(HasDailyReward))
            return;
        _failedToday.Clear();
        _dailyTicket = GlobalScheduler.Schedule(ShowNextDay, () => _claimView.Alive() is not { IsShowing: true }, ESchedulePriority.Medium);
    }

    private void ShowNextDay()
    {
        if (_products.FirstOrDefault(product => HasDailyReward(product) && !_failedToday.Contains(product)) is not { } due)
            return;
        if (
            !_claimView.Exists()
            && Assets.Load<GemSubscriptionClaimView>($"{RESOURCE_FOLDER_NAME}/{nameof(GemSubscriptionClaimView)}").Exists(out var template)
        )
            _claimView = Templates.Copy(template);
        _claimView.Alive()?.Show(due.DailyReward!, Claim);

        void Claim()
        {
            // Without this mark the same unpaid day would be offered again at the next press.
            // ShowDailyRewards empties the set before it schedules anew.
            if (!ClaimDailyReward(due))
                _failedToday.Add(due);
            ShowNextDay();
        }
    }

    private bool HasDailyReward(SubscriptionProduct product) =>
        product.DailyReward is { Currency: not null } or { Buff: not null }
        && CanKeepGoods
        && IsSubscribedInTier(product)
        && GetPaidUntil(product) < Today;

    /// <summary>A record without a date owes today's present alone.</summary>
    private DateTime GetPaidUntil(SubscriptionProduct product)
    {
        // Dates before the limit are raised to it. If today is 31 March, a last date of 28 March
        // leaves three presents, while 1 January becomes 1 March and leaves thirty.
        var (last, earliest) = (_saveData.GetLastRewardedDate(product), Today.AddDays(-MOST_DAYS_OWED));
        return last == default ? Yesterday
            : last > earliest ? last
            : earliest;
    }

    /// <summary>One day's.</summary>
    private bool ClaimDailyReward(SubscriptionProduct product)
    {
        // Asked again, because the card may have run out or a save may have closed between showing
        // and pressing.
        if (!HasDailyReward(product) || product.DailyReward is not { } reward)
        {
            Logger.Error(nameof(ClaimDailyReward), $"not has reward: {product.ProductName}");
            return false;
        }
        var day = GetPaidUntil(product).AddDays(1);
        var receipt = AnalyticsHelper.RewardReceipt.ForSource($"{EEarnLocationType.subscription}", product.Detail, null, null);
        // The date and the goods go into one save, so that a day is not marked without its goods
        // or paid without its mark.
        SaveDataManager.SaveTogether(() =>
        {
            _saveData.SetLastRewardedDate(product, day);
            _saveData.ReserveSave();
            Pay(reward, product.Detail, EEarnLocationType.subscription, receipt);
        });
        if (reward.Buff is { } buff)
            RewardBuffManager.ActivateBuff(buff.ID, null);
        receipt.SendEvent_RewardClaim();
        return true;
    }
}

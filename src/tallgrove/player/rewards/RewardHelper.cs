/*
 * Passes reward questions on to RewardManager and queues the view that shows what was paid. It
 * only shows: the reward must already have been given.
 */
namespace Tallgrove.Player;

public static class RewardHelper
{
    private const int LAST_MEDIUM_PRIORITY = 50;

    public static void GetFinal(RewardInfo reward, out ERewardType finalType, out int finalParam, out int finalValue) =>
        RewardManager.GetFinal(reward, out finalType, out finalParam, out finalValue);

    public static bool TryGenerateRandomDynamicCurrency(int dynamicCurrencyID_Min, int dynamicCurrencyID_Max, out RewardInfo reward) =>
        RewardManager.TryGenerateRandomDynamicCurrency(dynamicCurrencyID_Min, dynamicCurrencyID_Max, out reward);

    public static void ReserveShowResultView(RewardInfo reward, int priority, Action? onDone) =>
        ReserveShowResultView([reward], priority, onDone);

    /// <summary>Shows what was paid as soon as nothing else is being shown, nor other rewards that somebody shows at once.</summary>
    public static void ReserveShowResultView(List<RewardInfo> rewards, int priority, Action? onDone, string title = LocaleKey.REWARD)
    {
        // Shared by both callbacks below, so that the view opens once, whichever of them finds the
        // way free.
        var isShown = false;
        GlobalScheduler.Schedule(
            TryShow,
            () =>
            {
                // Taken before the attempt, so the call that opens the view never reports the end
                // itself. Only a later call that finds it closed does.
                var wasShown = isShown;
                TryShow();
                return wasShown && !RewardResultView.IsShowing;
            },
            ConvertPriority(priority)
        );

        void TryShow()
        {
            if (isShown || RewardResultView.IsShowing)
                return;
            isShown = true;
            RewardResultView.Show(rewards, onDone, title);
        }
    }

    /// <summary>
    /// Up to 50 is Medium, from 51 on Low.
    /// </summary>
    private static ESchedulePriority ConvertPriority(int priority) =>
        priority <= LAST_MEDIUM_PRIORITY ? ESchedulePriority.Medium : ESchedulePriority.Low;
}

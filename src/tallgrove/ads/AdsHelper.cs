namespace Tallgrove.Ads;

/// <summary>The one place through which the game's features show adverts.</summary>
public static class AdsHelper
{
    public static class Interstitial
    {
        /// <summary>The player has bought that none come between. The pass that stands for every video is another thing.</summary>
        public static bool HasNoAds { get => User.NoAds; set => User.NoAds = value; }
        public static bool IsAdReady => Phone.Adverts.IsInterstitialReady;

        /// <param name="forced">Not held back by the player's progress, nor by how long ago the last one was.</param>
        /// <param name="doneCallback">Once, whether one was shown or not.</param>
        public static void Show(bool forced, EInterstitialPlacement placement, Action? doneCallback)
        {
            if (RVNoAdsManager.IsSkipAllAds || HasNoAds)
                Guard.TellAll(doneCallback);
            else
                Phone.Adverts.ShowInterstitial(placement.ToString(), _ => Guard.TellAll(doneCallback));
        }
    }

    public static class RewardedVideo
    {
        /// <summary>A real video is over: whether it was seen to its end. Tickets and passes tell nothing.</summary>
        public static event Action<bool>? OnDonePlaying;

        /// <summary>It can be shown, or something stands for it.</summary>
        public static bool IsAdReady => RVNoAdsManager.IsSkipAllAds || RVSkipTicketManager.HasTicket || Phone.Adverts.IsRewardedReady;

        static RewardedVideo() => Restart.Register(static () => OnDonePlaying = null);

        public static void Show(ERewardedPlacement placement, Action<bool>? doneCallback) =>
            ShowWithResult(placement, result => doneCallback?.Invoke(result.Success));

        /// <summary>Owners of the pass get what it brings at once, and so does whoever has a ticket.</summary>
        /// <param name="doneCallback">Once, on the main thread, however it ends. It may record in the result what the video bought.</param>
        /// <param name="paymentSelected">Hears "Rv" or "Ticket" before it begins.</param>
        public static void ShowWithResult(ERewardedPlacement placement, Action<AnalyticsHelper.Ad.Result>? doneCallback, string? operationId = null,
            Action<string>? paymentSelected = null, ESpendLocationType costSource = ESpendLocationType.unknown, string? costDetail = "unknown")
        {
            if (placement == ERewardedPlacement.Unknown)
                Log.Error("[AdsHelper.RewardedVideo] placement is unknown.");
            if (RVNoAdsManager.IsSkipAllAds)
            {
                Finish(doneCallback, new(operationId) { Success = true });
                return;
            }
            var result = new AnalyticsHelper.Ad.Result(operationId);
            if (RVSkipTicketManager.TryConsumeTicket(new UseSource(costSource, costDetail, result.OperationId), out var payment))
            {
                Guard.TellAll(paymentSelected, "Ticket");
                Finish(doneCallback, new(result.OperationId) { Success = true, Method = "Ticket", CostTypeCount = payment.IsCost ? 1 : 0 });
                return;
            }
            Guard.TellAll(paymentSelected, "Rv");
            var isOver = false;
            Phone.Adverts.ShowRewarded(placement.ToString(), isSeen =>
            {
                if (isOver)
                    return;
                isOver = true;
                Finish(doneCallback, new(operationId) { Success = isSeen, Method = "Rv" });
                Guard.TellAll(OnDonePlaying, isSeen);
            });
        }

        private static void Finish(Action<AnalyticsHelper.Ad.Result>? doneCallback, AnalyticsHelper.Ad.Result result)
        {
            if (result.Success)
                EventCollector.AddEventCount(EGlobalEventType.RewardVideo);
            Guard.TellAll(doneCallback, result);
        }
    }
}

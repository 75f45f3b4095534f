namespace Tallgrove.Ads;

public static partial class AdsHelper
{
    /// <summary>A video that the player watches for a reward.</summary>
    public static class RewardedVideo
    {
        private const string KEY_IS_SKIPPED_CHEAT = "ah_rv_sk";
        private const string BY_VIDEO = "Rv";
        private const string BY_TICKET = "Ticket";
        private const string NOTHING_BOUGHT = "Other";
        private const float LONGEST_WAIT = 5;
        private const float TOAST_SECONDS = 2;

        private static readonly LogClassPrinter _logPrinter = new("AdsHelper.RewardedVideo", "ff8c00");

        /// <summary>A real video is over: whether it was seen to its end. Tickets and passes tell nothing.</summary>
        public static event Action<bool>? OnDonePlaying;

        /// <summary>It can be shown, or something stands for it.</summary>
        public static bool IsAdReady =>
            RVNoAdsManager.IsSkipAllAds || RVSkipTicketManager.HasTicket || IsOnSkippedCheat || AdManager.IsRewardedAdReady;
        public static bool IsOnSkippedCheat
        {
            get => IsSkipped(KEY_IS_SKIPPED_CHEAT);
            set => Preferences.Set(KEY_IS_SKIPPED_CHEAT, value ? 1 : 0);
        }

        static RewardedVideo() => Restart.Register(static () => OnDonePlaying = null);

        public static int GetPlacementWatchCount(ERewardedPlacement placement) =>
            SaveDataManager.GetData<RewardedVideoSaveData>()?.GetPlacementWatchCount(placement) ?? 0;

        public static void Show(ERewardedPlacement placement, Action<bool>? doneCallback) =>
            ShowWithResult(placement, result => doneCallback?.Invoke(result.Success));

        /// <summary>The way of all buttons that offer something for a video: the player hears why nothing comes.</summary>
        /// <param name="seen">Only then. Change and write first, then tell.</param>
        /// <param name="notSeen">There was none, or it was stopped.</param>
        /// <param name="paymentSelected">This and the cost as in <see cref="ShowWithResult"/>.</param>
        /// <param name="waits">For a video that is still loading. Nothing can be pressed meanwhile.</param>
        public static void Offer(
            ERewardedPlacement placement,
            Action<AnalyticsHelper.Ad.Result> seen,
            Action? notSeen = null,
            string? operationId = null,
            Action<string>? paymentSelected = null,
            ESpendLocationType costSource = ESpendLocationType.unknown,
            string? costDetail = "unknown",
            bool waits = false
        )
        {
            if (!waits && !IsAdReady)
            {
                IngameToastMessage.Show(LocaleKey.TOAST_ADS_NOT_AVAILABLE.Locale(), TOAST_SECONDS);
                notSeen?.Invoke();
                return;
            }
            if (waits)
                SimpleLoading.ShowPartsOfScreen();
            ShowWithResult(
                placement,
                result =>
                {
                    if (waits)
                        SimpleLoading.HidePartsOfScreen();
                    if (result.Success)
                    {
                        seen(result);
                        return;
                    }
                    IngameToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale(), TOAST_SECONDS);
                    notSeen?.Invoke();
                },
                operationId,
                paymentSelected,
                costSource,
                costDetail
            );
        }

        /// <summary>Owners of the pass get what it brings at once, and so does whoever has a ticket.</summary>
        /// <param name="doneCallback">Once, on the main thread, however it ends. It may record in the result what the video bought.</param>
        /// <param name="paymentSelected">Hears "Rv" or "Ticket" before it begins.</param>
        public static void ShowWithResult(
            ERewardedPlacement placement,
            Action<AnalyticsHelper.Ad.Result>? doneCallback,
            string? operationId = null,
            Action<string>? paymentSelected = null,
            ESpendLocationType costSource = ESpendLocationType.unknown,
            string? costDetail = "unknown"
        )
        {
            if (placement == ERewardedPlacement.Unknown)
                _logPrinter.Error(nameof(ShowWithResult), "placement is unknown.");
            Count(placement);
            operationId ??= AnalyticsHelper.Ids.New();
            if (IsOnSkippedCheat || RVNoAdsManager.IsSkipAllAds)
                Finish(placement, doneCallback, new(operationId) { Success = true });
            else if (RVSkipTicketManager.HasTicket)
                SaveDataManager.SaveTogether(PayWithTicket);
            else
            {
                Guard.TellAll(paymentSelected, BY_VIDEO);
                Play(placement, doneCallback, operationId);
            }

            // no kill parts the ticket from what it buys
            void PayWithTicket()
            {
                RVSkipTicketManager.TryConsumeTicket(new UseSource(costSource, costDetail, operationId), out var payment);
                Guard.TellAll(paymentSelected, BY_TICKET);
                Finish(
                    placement,
                    doneCallback,
                    new(operationId)
                    {
                        Success = true,
                        Method = BY_TICKET,
                        CostTypeCount = payment.IsCost ? 1 : 0,
                    }
                );
            }
        }

        private static void Count(ERewardedPlacement placement)
        {
            if (SaveDataManager.GetData<RewardedVideoSaveData>() is not { } document)
                return;
            document.SetPlacementWatchCount(placement, document.GetPlacementWatchCount(placement) + 1);
            document.ReserveSave();
        }

        private static void Play(ERewardedPlacement placement, Action<AnalyticsHelper.Ad.Result>? doneCallback, string operationId)
        {
            var attempt = new AnalyticsHelper.AdAttempt(BY_VIDEO, placement.ToString());
            var isVideoOnly = RemoteConfigCacher.GetInt(RemoteConfig.MULTIFORMAT_ADS_NOADS_ONLY, 0) == 1 && !Interstitial.HasNoAds;
            Action<Action<AdManager.Code>?, string, bool, float> show = isVideoOnly
                ? AdManager.ShowRewardedVideo
                : AdManager.ShowHighestRevenueAd;
            show(
                code =>
                {
                    var isSeen = code == AdManager.Code.REWARED;
                    _logPrinter.GetFuncPrinter(nameof(Play)).End($"placement: {placement}, result: {code}");
                    if (isSeen)
                        User.IsRewardShown = true;
                    Finish(placement, doneCallback, new(operationId) { Success = isSeen, Method = BY_VIDEO }, attempt);
                    Guard.TellAll(OnDonePlaying, isSeen);
                },
                placement.ToString(),
                true,
                LONGEST_WAIT
            );
        }

        private static void Finish(
            ERewardedPlacement placement,
            Action<AnalyticsHelper.Ad.Result>? doneCallback,
            AnalyticsHelper.Ad.Result result,
            AnalyticsHelper.AdAttempt? attempt = null
        )
        {
            if (result.Success)
            {
                attempt?.RewardEligible();
                EventCollector.AddEventCount(EGlobalEventType.RewardVideo);
            }
            Guard.TellAll(doneCallback, result);
            if (!result.Success)
                attempt?.FailedBeforeDisplay();
            else if (result.Method is not null && !(IsTellingOnlyBenefits(placement) && result.BenefitType == NOTHING_BOUGHT))
                AnalyticsHelper.Ad.SendEvent_AdRewarded(placement, AnalyticsHelper.Ids.New(), result, attempt?.Id);
        }

        /// <summary>What these buy may be gone when the video is over.</summary>
        private static bool IsTellingOnlyBenefits(ERewardedPlacement placement) =>
            placement is ERewardedPlacement.ExpeditionRV or ERewardedPlacement.ReviveRV or ERewardedPlacement.MythicDragonTrialRV;
    }
}

/*
 * Reports how adverts are offered, shown and rewarded. The static methods of Ad pass calls on to
 * AnalyticsManager or build one event and send it, while AdAttempt follows a single advert through
 * its life. Creating an attempt makes it the active one; Hear then passes network news to it, the
 * first Displayed sends AdStart, and a hide or failure leads to End, which sends AdEnd. A newer
 * attempt silences the older one, so at most one listens at a time. Result carries what a video
 * bought, and has to be filled before SendEvent_AdRewarded reads it.
 */
using System.Collections;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Adverts, from the offer to what they bring the player.</summary>
    public static class Ad
    {
        public static void CallAd(EAdType type, string placement) => AnalyticsManager.Instance.AdEvent.CallAd(type, placement);

        /// <summary>A moment has come after which an advert may follow.</summary>
        public static void ReachedDisplayPlacement(EInterstitialPlacement placement) =>
            AnalyticsManager.Instance.AdEvent.ReachedDisplayPlacement(EAdType.Interstitial, $"{placement}");

        /// <summary>Such a video could be had here.</summary>
        public static void ReachedDisplayPlacement(ERewardedPlacement placement, IReadOnlyDictionary<string, string>? extraParams = null) =>
            AnalyticsManager.Instance.AdEvent.ReachedDisplayPlacement(EAdType.RewardedVideo, $"{placement}", extraParams);

        public static void RevenuePaid(AdRevenuePaidInfo info) => AnalyticsManager.Instance.AdEvent.RevenuePaid(info);

        public static void SendEvent_AdPreloadFirst(
            string adType,
            string network,
            string adUnitId,
            double revenue,
            double ecpm,
            double elapsedSeconds
        ) =>
            Meaningful("ad_preload_first")
                .Add("ad_type", adType)
                .Add("network", network)
                .Add("ad_unit_id", adUnitId)
                .Add("revenue", revenue)
                .Add("ecpm", ecpm)
                .Add("elapsed_sec", elapsedSeconds)
                .Send();

        /// <summary>
        /// A new AdOfferId is drawn on each call and is not handed back, so calling twice for one
        /// showing would count as two offers.
        /// </summary>
        public static void SendEvent_AdOfferShown(string placement, bool isInteractable) =>
            Verbose("AdOfferShown").Add("AdOfferId", Ids.New()).Add("AdPlacement", placement).Add("isInteractable", isInteractable).Send();

        /// <summary>
        /// AdTryId is the same in AdStart and AdEnd, which lets the two be joined. Sent from OnTold
        /// on the first display only, so an attempt that never appeared has an AdEnd without an
        /// AdStart.
        /// </summary>
        internal static void SendEvent_AdStart(AdAttempt attempt, string network) =>
            Verbose("AdStart")
                .Add("AdTryId", attempt.Id)
                .Add("AdType", attempt.Type)
                .Add("AdPlacement", attempt.Placement)
                .Add("AdNetwork", network)
                .Send();

        /// <param name="isRewardEligible">None: there was nothing to earn.</param>
        internal static void SendEvent_AdEnd(
            AdAttempt attempt,
            string result,
            bool isShown,
            long seconds,
            bool? isRewardEligible,
            string? error
        ) =>
            Verbose("AdEnd")
                .Add("AdTryId", attempt.Id)
                .Add("AdType", attempt.Type)
                .Add("AdPlacement", attempt.Placement)
                .Add("AdResult", result)
                .Add("AdErrCode", error)
                .Add("isAdShown", isShown)
                .Add("AdTime", seconds)
                .Add("isRewardEligible", isRewardEligible is { } isEligible ? CommonVerbose.ToFlag(isEligible) : null)
                .Send();

        /// <param name="attemptId">None when a ticket has paid.</param>
        public static void SendEvent_AdRewarded(ERewardedPlacement placement, string benefitId, Result result, string? attemptId) =>
            Verbose("AdRewarded")
                .Add("OpId", result.OperationId)
                .Add("BenefitId", benefitId)
                .Add("AdPlacement", $"{placement}")
                .Add("BenefitMethod", result.Method)
                .Add("BenefitType", result.BenefitType)
                .Add("AdTryId", attemptId)
                .Add("ClaimId", result.ClaimId)
                .Add("BenefitSec", result.Seconds)
                .Send();

        /// <summary>How a video ended. Whoever asked for it records what it bought.</summary>
        public sealed class Result(string? operationId)
        {
            /// <summary>
            /// Fixed at construction: the caller's id is kept so that the reward joins its
            /// operation, and a new one is drawn only when null was passed.
            /// </summary>
            public string OperationId { get; } = operationId ?? Ids.New();
            public bool Success { get; init; }

            /// <summary>"Rv" or "Ticket"; none when it cost nothing.</summary>
            public string? Method { get; init; }
            public int CostTypeCount { get; init; }
            /// <summary>
            /// Stays "Other" until RecordBenefit runs, so the benefit must be recorded before the
            /// result is sent.
            /// </summary>
            public string BenefitType { get; private set; } = "Other";
            public string? ClaimId { get; private set; }
            public long? Seconds { get; private set; }

            /// <summary>
            /// Replaces all three values together. A second call overwrites the first, and leaving
            /// out seconds sets Seconds back to null.
            /// </summary>
            public void RecordBenefit(string type, string? claimId, long? seconds = null) =>
                (BenefitType, ClaimId, Seconds) = (type, claimId, seconds);

            public void RecordRewards(RewardReceipt? receipt)
            {
                // A null receipt, or one without a claim id, changes nothing: the benefit stays
                // "Other" or whatever was recorded before.
                if (receipt?.BenefitClaimId is { } claimId)
                    RecordBenefit("Reward", claimId);
            }
        }
    }

    /// <summary>
    /// One try to show an advert, from the request until it has closed. It hears what the network says, and tells its end once.
    /// </summary>
    public sealed class AdAttempt
    {
        /// <summary>
        /// Compared with Type to pick the behaviour of rewarded videos: their end waits a frame,
        /// and only they report reward eligibility.
        /// </summary>
        private const string VIDEO = "Rv";

        /// <summary>
        /// The one attempt that Hear passes news to. Null before the first attempt and again once
        /// the active one has stopped observing.
        /// </summary>
        private static AdAttempt? s_active;

        /// <summary>
        /// Null until the first Displayed news, and so also the test for "never shown" in
        /// WatchSeconds, End and the delayed steps.
        /// </summary>
        private double? _shownAt;
        /// <summary>
        /// Only the first loss of focus is kept. WatchSeconds counts from the earlier of this and
        /// _shownAt: shown at 100, focus lost at 98 and closed at 130.9 gives 32 seconds; with
        /// focus lost at 105 it counts from 100 and gives 30.
        /// </summary>
        private double? _focusLostAt;
        /// <summary>
        /// Set by StopObserving, so it is also true for an attempt that was silenced without an
        /// AdEnd.
        /// </summary>
        private bool _isOver;
        private bool _isEligible;

        /// <summary>
        /// A static constructor runs before the first instance is made, so the reset is registered
        /// before s_active can hold anything.
        /// </summary>
        static AdAttempt() => Restart.Register(static () => s_active = null);

        /// <summary>The one before tells nothing any more.</summary>
        /// <param name="type">"Rv" or "Is".</param>
        public AdAttempt(string type, string placement)
        {
            (Type, Placement) = (type, placement);
            // Must come before s_active is replaced, or the new attempt would stop itself. The old
            // one ends silently, without an AdEnd.
            s_active?.StopObserving();
            s_active = this;
            Application.FocusChanged += OnFocusChanged;
        }

        public string Id { get; } = Ids.New();
        public string Type { get; }
        public string Placement { get; }

        /// <summary>Whole seconds for which it covered the game. Some take the focus before they say that they are there.</summary>
        private long WatchSeconds => _shownAt is { } shown ? (long)(Time.Real - Math.Min(_focusLostAt ?? shown, shown)) : 0;

        internal static void Hear(EAdNews news, AdInfo ad, string error)
        {
            // News counts only when its placement is that of the active attempt. A display failure
            // may arrive with an empty placement, and is then taken to belong to whichever attempt
            // is active.
            if (s_active is { } attempt && (ad.Placement == attempt.Placement || news == EAdNews.DisplayFailed && ad.Placement.Length == 0))
                attempt.OnTold(news, ad, error);
        }

        /// <summary>
        /// Sets the same flag as the Rewarded news. It counts only if it comes before End runs,
        /// which for a video is one frame after Hidden.
        /// </summary>
        public void RewardEligible() => _isEligible = true;

        /// <summary>
        /// Sends AdEnd with "LoadFail" and zero seconds, unless the advert appears or the attempt
        /// ends within the frame of waiting.
        /// </summary>
        public void FailedBeforeDisplay() => InNextFrameUnlessShown(() => End("LoadFail", null));

        /// <summary>
        /// Waits like FailedBeforeDisplay but then falls silent: no AdEnd is sent for this attempt.
        /// </summary>
        public void StopObservingIfNotDisplayed() => InNextFrameUnlessShown(StopObserving);

        private void OnTold(EAdNews news, AdInfo ad, string error)
        {
            switch (news)
            {
                // The guard lets a repeated Displayed match no case, so AdStart goes out once and
                // the time of the first display stands.
                case EAdNews.Displayed when _shownAt is null:
                    _shownAt = Time.Real;
                    Ad.SendEvent_AdStart(this, ad.NetworkName);
                    break;
                case EAdNews.Rewarded:
                    _isEligible = true;
                    break;
                // Videos are caught here; other types fall to the plain Hidden case below and end
                // at once. End reads the eligibility flag when it runs, so a Rewarded arriving
                // within that frame still counts.
                case EAdNews.Hidden when Type == VIDEO:
                    App.Coroutine(Co_InNextFrame(() => End("Closed", null))); // that it has earned the reward may be told right after
                    break;
                case EAdNews.Hidden:
                    End("Closed", null);
                    break;
                // The one ending that carries an error, which goes out as AdErrCode; the others
                // pass null.
                case EAdNews.DisplayFailed:
                    End("ShowFail", error);
                    break;
            }
        }

        private void OnFocusChanged(bool hasFocus)
        {
            if (!hasFocus)
                _focusLostAt ??= Time.Real;
        }

        private void End(string result, string? error)
        {
            // Several endings can reach one attempt, such as a failure followed by Hidden. The
            // first one sends and the rest stop here.
            if (_isOver)
                return;
            StopObserving();
            // StopObserving leaves the times and the flag as they were, so they can still be read
            // here. For anything but a video the eligibility is null, which differs from a video
            // that earned nothing.
            Ad.SendEvent_AdEnd(this, result, _shownAt is not null, WatchSeconds, Type == VIDEO ? _isEligible : null, error);
        }

        private void StopObserving()
        {
            // Can be run more than once. Unsubscribing matters because the static event would
            // otherwise keep the attempt alive and calling back.
            _isOver = true;
            Application.FocusChanged -= OnFocusChanged;
            // Clears the slot only if it is still this attempt's, so that stopping an older one
            // cannot silence a newer one.
            if (s_active == this)
                s_active = null;
        }

        private void InNextFrameUnlessShown(Action step) =>
            App.Coroutine(
                Co_InNextFrame(() =>
                {
                    // Tested after the wait and not at the time of the call, so a Displayed that
                    // arrives in between wins over the failure.
                    if (_shownAt is null && !_isOver)
                        step();
                })
            );

        private static IEnumerator Co_InNextFrame(Action step)
        {
            yield return null;
            step();
        }
    }
}

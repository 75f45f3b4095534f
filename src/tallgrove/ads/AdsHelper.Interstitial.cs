using System.Collections;

namespace Tallgrove.Ads;

public static partial class AdsHelper
{
    /// <summary>A short advert between two things, for which the player has not asked.</summary>
    public static class Interstitial
    {
        private const string KEY_IS_SKIPPED_CHEAT = "ah_is_sk";
        private const string KEY_IS_SHOW_COUNT = "ah_is_shctk";
        private const float LONGEST_WAIT = 30;

        private static readonly LogClassPrinter _logPrinter = new("AdsHelper.Interstitial", "ff6347");

        private static Request? s_pending;
        private static int _isOn = -1;

        /// <summary>As it stood when the game began.</summary>
        public static bool IsOnByRemoteConfig
        {
            get
            {
                if (_isOn == -1)
                    _isOn = RemoteConfig.IS_ON.GetRemoteConfigValue().IntValue();
                return _isOn == 1;
            }
        }

        /// <summary>The player has bought that none come between. The pass that stands for every video is another thing.</summary>
        public static bool HasNoAds
        {
            get => User.NoAds;
            set => User.NoAds = value;
        }
        public static bool IsAdReady => AdManager.IsInterstitialReady;
        public static int ShowCount
        {
            get => Preferences.GetInt(KEY_IS_SHOW_COUNT);
            set => Preferences.Set(KEY_IS_SHOW_COUNT, value);
        }
        public static bool IsOnSkippedCheat
        {
            get => IsSkipped(KEY_IS_SKIPPED_CHEAT);
            set => Preferences.Set(KEY_IS_SKIPPED_CHEAT, value ? 1 : 0);
        }

        static Interstitial() => Restart.Register(() => (s_pending, _isOn) = (null, -1));

        /// <param name="forced">Not held back by the player's progress, nor by how long ago the last one was.</param>
        /// <param name="doneCallback">Once, whether one was shown or not.</param>
        public static void Show(bool forced, EInterstitialPlacement placement, Action? doneCallback)
        {
            if (WhyNot() is { } reason)
            {
                _logPrinter.GetFuncPrinter(nameof(Show)).Stop($"{reason}. placement: {placement}, forced: {forced}");
                Guard.TellAll(doneCallback);
                return;
            }
            Assets.FreeUnused(); // a moment at which nobody plays
            s_pending = new Request(placement.ToString(), doneCallback);
            s_pending.Begin(forced);
        }

        /// <param name="probKey">The remote value that says in how many of a hundred cases one comes.</param>
        public static void ShowWithProb(bool forced, EInterstitialPlacement placement, string probKey, Action? doneCallback)
        {
            var (prob, rand) = (probKey.GetRemoteConfigValue().IntValue(), Dice.Range(1, 100));
            _logPrinter.GetFuncPrinter(nameof(ShowWithProb)).Proc($"prob: {prob},  rand: {rand}");
            if (prob < rand)
                Guard.TellAll(doneCallback);
            else
                Show(forced, placement, doneCallback);
        }

        private static string? WhyNot() =>
            !IsOnByRemoteConfig ? "Interstitial disabled by remote config"
            : RVNoAdsManager.IsSkipAllAds || HasNoAds ? "Has No ads"
            : !RVSkipTicketManager.IsInterstitialEnabled ? "Interstitial disabled by RVSkipTicket"
            : IsOnSkippedCheat ? "Is on skipped cheat"
            : s_pending is not null ? "Another one is awaited"
            : null;

        /// <summary>From the question until the answer. Nobody waits for ever: whoever asked may go on earlier.</summary>
        private sealed class Request(string placement, Action? doneCallback)
        {
            private readonly AnalyticsHelper.AdAttempt _attempt = new("Is", placement);
            private Action? _doneCallback = doneCallback;
            private Routine? _timeOut;

            public void Begin(bool forced)
            {
                var isInsideCall = true;
                _timeOut = App.Coroutine(Co_TimeOut());
                AdManager.ShowInterstitialByCondition(
                    isShown =>
                    {
                        if (!isShown && isInsideCall)
                            _attempt.StopObservingIfNotDisplayed();
                        else if (!isShown)
                            _attempt.FailedBeforeDisplay();
                        Finish();
                        ShowCount++;
                    },
                    placement,
                    checkInterstitial: !forced
                );
                isInsideCall = false;
            }

            private void Finish()
            {
                if (s_pending == this)
                    s_pending = null;
                _timeOut?.Stop();
                Guard.TellOnce(ref _doneCallback);
                EventCollector.AddEventCount(EGlobalEventType.Show_Interstitial);
            }

            private IEnumerator Co_TimeOut()
            {
                yield return CoroutineUtil.WaitForSeconds(LONGEST_WAIT);
                _logPrinter.Warning(nameof(Co_TimeOut), $"No answer within {LONGEST_WAIT} s. placement: {placement}");
                _timeOut = null;
                Finish();
            }
        }
    }
}

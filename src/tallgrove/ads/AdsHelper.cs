namespace Tallgrove.Ads;

/// <summary>The one place through which the game's features show adverts.</summary>
public static partial class AdsHelper
{
    public enum EBannerPosition
    {
        Top = 0,
        Bottom = 1,
    }

    /// <summary>A strip at the edge of the screen. Load it first.</summary>
    public static class Banner
    {
        public static bool IsLoaded { get; private set; }
        public static bool IsVisibled { get; private set; }
        public static EBannerPosition BannerPositionEnum { get; private set; }

        static Banner()
        {
            Reset();
            Restart.Register(Reset);
        }

        private static void Reset() => (IsLoaded, IsVisibled, BannerPositionEnum) = (false, false, EBannerPosition.Bottom);

        public static void Load(EBannerPosition bannerPosition)
        {
            if (IsLoaded)
                return;
            (IsLoaded, BannerPositionEnum) = (true, bannerPosition);
            AdManager.LoadBanner(bannerPosition == EBannerPosition.Bottom ? AdManager.BannerPosiiton.BOTTOM : AdManager.BannerPosiiton.TOP);
        }

        public static void Show()
        {
            if (!IsLoaded)
            {
                Log.Error("[AdsHelper_Banner.Show] 초기화 되지 않았습니다. 초기화를 먼저 진행하세요.");
                return;
            }
            IsVisibled = true;
            AdManager.ShowBanner();
        }

        public static void Hide()
        {
            if (!IsVisibled)
                return;
            IsVisibled = false;
            AdManager.HideBanner();
        }
    }

    /// <summary>
    /// A service that would decide when an advert pays. There is none: it hears how the player gets on, and says nothing.
    /// </summary>
    public static class Airflux
    {
        public enum EAirfluxInferenceResult
        {
            ShowAd = 0,
            SkipAd = 1,
            Failure = 2,
        }

        public static bool IsEnabled => false;

        public static bool TryInit() => false;

        public static void TrackAchieveStageLevel(int stageLevel) { }

        public static void TrackSpendCredits(ECurrencyType currencyType, int amount, int stageLevel) { }

        public static void SetLevel(int level) { }

        public static void SetCurrency(ECurrencyType currencyType, int amount) { }

        public static void InferenceShowAdInterstitial(string adPlacement, Action<EAirfluxInferenceResult> resultCallback) { }
    }

    /// <summary>Developers need not watch.</summary>
    private static bool IsSkipped(string key) => BuildSetting.IS_DEV && Preferences.GetInt(key) == 1;
}

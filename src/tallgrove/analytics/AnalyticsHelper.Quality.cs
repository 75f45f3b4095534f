/*
 * Reports changes between high and low picture quality, with the device and frame rate they
 * happened on. A manual or frame-rate change calls SendEvent_QualityChange directly. A choice made
 * at start is kept by ReserveTierBoot and goes out when FlushReserved is called later.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>How good the pictures are, and who has changed it.</summary>
    public static class Quality
    {
        private const string SRC_TIER_BOOT = "tier_boot";

        /// <summary>
        /// Holds one tier at most: a second reservation before the flush replaces the first. Null
        /// means that nothing waits, so tier 0 can be reserved too.
        /// </summary>
        private static long? _reservedLsTier;

        static Quality() => Restart.Register(static () => _reservedLsTier = null);

        /// <param name="changeSrc">"manual" or "legacy_fps".</param>
        /// <param name="avgFps">None: as measured now.</param>
        public static void SendEvent_QualityChange(
            string changeSrc,
            bool prevHighQuality,
            bool isHighQuality,
            float? avgFps = null,
            long? lsTier = null
        )
        {
            // Null until there is a valid average. A value given by the caller wins over it, and
            // the fraction is cut off when it is sent: 59.8 becomes 59.
            float? measuredFps = FrameHelper.ValidAvgFPS ? FrameHelper.AvgFPS : null;
            // LsMode is "tier" only for a remote value of exactly 1; the default of 0 and all
            // other values give "legacy".
            Verbose("QualityChange")
                .Add("ChangeSrc", changeSrc)
                .Add("PrevHighQuality", prevHighQuality)
                .Add("isHighQuality", isHighQuality)
                .Add("QualityLevel", $"{QualityHelper.CurrentQualityLevel}")
                .Add("LsMode", RemoteConfigCacher.GetInt(RemoteConfig.LS_ON, 0) == 1 ? "tier" : "legacy")
                .Add("LsTier", lsTier)
                .Add("DeviceTier", (int)DeviceTierConfig.CurrentDeviceTier)
                .Add("DeviceMemGb", OptionManager.GetNominalMemoryString().IntValue())
                .Add("AvgFps", (long?)(avgFps ?? measuredFps))
                .Send();
        }

        /// <summary>Chosen before anybody can be told.</summary>
        public static void ReserveTierBoot(long lsTier) => _reservedLsTier = lsTier;

        public static void FlushReserved()
        {
            if (_reservedLsTier is not { } tier)
                return;
            // Emptied before sending, so another flush does not tell the same choice again. The
            // event always says from high to low.
            _reservedLsTier = null;
            SendEvent_QualityChange(SRC_TIER_BOOT, prevHighQuality: true, isHighQuality: false, lsTier: tier);
        }
    }
}

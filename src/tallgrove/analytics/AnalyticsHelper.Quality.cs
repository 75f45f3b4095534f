namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>How fine the picture is, and who has chosen it.</summary>
    public static class Quality
    {
        /// <param name="changeSrc">"manual" or "legacy_fps".</param>
        public static void SendEvent_QualityChange(string changeSrc, bool prevHighQuality, bool isHighQuality, float? avgFps, long? lsTier) { }

        /// <summary>Told once the game is up.</summary>
        public static void ReserveTierBoot(long lsTier) { }
    }
}

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static class ShopMeaningful
    {
        /// <summary>The names are part of the events.</summary>
        public enum EOffersShowMethod
        {
            Unknown = -1,

            /// <summary>From its button.</summary>
            icon = 0,

            /// <summary>By itself.</summary>
            offer = 1,
            death = 2,
        }

        public static void SendEvent_Offer(int productId, EOffersShowMethod showMethod, bool isBought) { }
    }
}

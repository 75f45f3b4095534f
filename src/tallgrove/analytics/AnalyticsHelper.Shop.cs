namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <param name="TokenId">By which the advertisers know the sale.</param>
    /// <param name="Receipt">The store's proof. It never enters the log.</param>
    public sealed record PaymentPurchaseInfo(string ProductCategory, string ProductId, string TokenId, string CurrencyCode, string DollarPrice, string Receipt);

    public static class Payment
    {
        /// <summary>Something has been paid for.</summary>
        public static void SendEvent_Purchase(PaymentPurchaseInfo info) { }
    }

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

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    public static class Payment
    {
        /// <summary>Something has been paid for.</summary>
        public static void SendEvent_Purchase(PaymentPurchaseInfo info)
        {
            AnalyticsManager.Instance.PaymentEvent.VerbosePurchase(info);
            AnalyticsManager.Instance.PaymentEvent.Purchase(info);
        }
    }

    public static class Shop
    {
        /// <summary>One attempt to buy something, from the first press to the goods.</summary>
        public sealed class Purchase
        {
            public string OpId { get; } = Ids.New();
            public string PayType { get; private set; }
            public bool IsTrySent { get; private set; }

            private Purchase(string payType) => PayType = payType;

            /// <param name="offerShowId">None: it was not on offer.</param>
            public static Purchase Begin(long productId, string buySrc, ECurrencyType currencyType, int currencyValue, string? offerShowId) => new(currencyType switch
            {
                ECurrencyType.Ads => "Rv",
                ECurrencyType.Free => "Free",
                ECurrencyType.USD => "Iap",
                _ => "Cur",
            });

            /// <summary>How it is paid in the end. Only the first time counts.</summary>
            public void SendTry(string payType)
            {
                if (!IsTrySent)
                    (IsTrySent, PayType) = (true, payType);
            }

            public void Complete(long costTypeCnt) { }
        }

        /// <param name="focusProductId">None: several products on one page.</param>
        public static void SendEvent_OfferShow(string offerShowId, string offerKey, string offerSrc, long offerProductCnt, long? focusProductId) { }

        public static void SendEvent_ShopEnter(string shopVisitId, string shopTab, string entrySrc) { }
    }

    public static class ShopMeaningful
    {
        /// <summary>The player has bought something for money.</summary>
        public static bool IsPaidUser => User.PurchaseCount > 0;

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

        /// <param name="conversionTime">Seconds between seeing and buying it.</param>
        public static void SendOffers(EOffersShowMethod showMethod, bool isConversion, string productName, int conversionTime) { }
        public static void AddIAPPurchasedEventCount() { }
    }
}

/*
 * Reports the way from an offer or shop visit to a finished purchase, and keeps count of purchases
 * for money. A Purchase is made by its static Begin, tells its try through SendTry and its end
 * through Complete; both events carry the same ids, so they can be joined. TransactionId has to be
 * set before Complete, which uses it to recognise a payment already told and to decide whether a
 * price belongs in the event. ShopMeaningful keeps its count in a file and in memory, and
 * IsPaidUser rests on it.
 */
using System.Globalization;
using Corvane.Core;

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
            /// <summary>
            /// Taken when the attempt begins and used only by SendTry; PurchaseComplete is filled
            /// without it.
            /// </summary>
            private readonly CommonVerbose.Snapshot _requestSnapshot = new();
            /// <summary>
            /// None when the play time cannot be read at the start; PurchaseTime is then left out
            /// of the event.
            /// </summary>
            private readonly int? _startedAt = PlayTime.TryGetSeconds(out var now) ? now : null;
            private readonly string _tryId = Ids.New();
            private readonly string _buySrc;
            private readonly string? _offerShowId;
            private readonly long _productId;
            /// <summary>
            /// None unless the payment is in USD and the store's product was found. Without it
            /// neither StoreProductId nor a price is told.
            /// </summary>
            private readonly StoreProduct? _storeProduct;
            /// <summary>
            /// Guards this one object. Repeats after a restart are caught by the saved mark in
            /// Complete.
            /// </summary>
            private bool _isCompleted;

            public string OpId { get; } = Ids.New();
            /// <summary>
            /// Begin guesses it from the currency, and SendTry replaces it with how the player
            /// really pays. Complete tells whichever stands last.
            /// </summary>
            public string PayType { get; private set; }
            public bool IsTrySent { get; private set; }

            /// <summary>By which the store knows the payment. None: it has not told.</summary>
            public string? TransactionId { get; set; }

            /// <summary>
            /// Reached through the static Begin, which turns the currency into payType: USD gives
            /// "Iap", Ads "Rv", Free "Free" and any other "Cur". Only for USD does it read
            /// currencyValue, to look up the store's product.
            /// </summary>
            private Purchase(long productId, string buySrc, string payType, string? offerShowId, StoreProduct? storeProduct) =>
                (_productId, _buySrc, PayType, _offerShowId, _storeProduct) = (productId, buySrc, payType, offerShowId, storeProduct);

            /// <param name="currencyValue">For real money: the row of the store's product.</param>
            /// <param name="offerShowId">None: it was not on offer.</param>
            public static Purchase Begin(
                long productId,
                string buySrc,
                ECurrencyType currencyType,
                int currencyValue,
                string? offerShowId
            ) =>
                new(
                    productId,
                    buySrc,
                    currencyType switch
                    {
                        ECurrencyType.Ads => "Rv",
                        ECurrencyType.Free => "Free",
                        ECurrencyType.USD => "Iap",
                        _ => "Cur",
                    },
                    offerShowId,
                    currencyType == ECurrencyType.USD && StaticsIAPProduct.Get(currencyValue)?.Item is { } item
                        ? Phone.Purchases.GetProduct(item.ProductId)
                        : null
                );

            /// <summary>How it is paid in the end. Only the first time counts.</summary>
            public void SendTry(string payType)
            {
                // A second press changes nothing: PayType stays as the first try set it.
                if (IsTrySent)
                    return;
                (IsTrySent, PayType) = (true, payType);
                // The event has to be begun inside the callback, since Verbose fills in the common
                // values at that moment and they should come from the snapshot.
                CommonVerbose.RunWithSnapshot(_requestSnapshot, () => Begin("PurchaseTry", isPriced: true).Send());
            }

            /// <summary>Each payment of the store once, also over restarts.</summary>
            public void Complete(long costTypeCnt)
            {
                if (_isCompleted)
                    return;
                // Set before the check of the saved mark, so a payment found to be told already
                // also closes this attempt.
                _isCompleted = true;
                // MarkSent both asks and marks, and false means this payment was told before.
                // Without a transaction, or while no save data is loaded, the comparison with
                // false fails and the event is sent.
                if (TransactionId is { } id && AnalyticsHelperSaveData.Loaded?.MarkSent($"purchase:{id}") == false)
                    return;
                // Needs both times, otherwise none is told. From 100 to 160 gives 60; a clock that
                // stands before the start gives 0 and not a negative time.
                long? seconds = PlayTime.TryGetSeconds(out var now) && _startedAt is { } start ? Math.Max(now - start, 0) : null;
                // Without a store transaction the price is left out, even when the store's product
                // is known.
                Begin("PurchaseComplete", isPriced: TransactionId is not null)
                    .Add("TransactionId", TransactionId)
                    .Add("ProductCnt", 1)
                    .Add("CostTypeCnt", costTypeCnt)
                    .Add("PurchaseTime", seconds)
                    .Send();
            }

            /// <summary>
            /// Writes what the try and the completion have in common. Values that are none are
            /// skipped by Add, so their keys are missing and not empty.
            /// </summary>
            private Event Begin(string name, bool isPriced)
            {
                var report = Verbose(name)
                    .Add("OpId", OpId)
                    .Add("PurchaseTryId", _tryId)
                    .Add("ProductId", _productId)
                    .Add("PayType", PayType)
                    .Add("BuySrc", _buySrc)
                    .Add("StoreProductId", _storeProduct?.Id)
                    .Add("OfferShowId", _offerShowId);
                // Price and PriceCode come together or not at all. The code is put in capitals
                // independently of the device's language.
                return _storeProduct is null || !isPriced
                    ? report
                    : report.Add("Price", (double)_storeProduct.Price).Add("PriceCode", _storeProduct.CurrencyCode.ToUpperInvariant());
            }
        }

        /// <param name="focusProductId">None: several products on one page.</param>
        public static void SendEvent_OfferShow(
            string offerShowId,
            string offerKey,
            string offerSrc,
            long offerProductCnt,
            long? focusProductId
        ) =>
            Verbose("OfferShow")
                .Add("OfferShowId", offerShowId)
                .Add("OfferKey", offerKey)
                .Add("OfferSrc", offerSrc)
                .Add("OfferProductCnt", offerProductCnt)
                .Add("FocusProductId", focusProductId)
                .Send();

        /// <summary>
        /// Does not ask IsTold first; Verbose does so itself and then leaves out only the common
        /// values.
        /// </summary>
        public static void SendEvent_ShopEnter(string shopVisitId, string shopTab, string entrySrc) =>
            Verbose("ShopEnter").Add("ShopVisitId", shopVisitId).Add("ShopTab", shopTab).Add("EntrySrc", entrySrc).Send();
    }

    public static class ShopMeaningful
    {
        /// <summary>
        /// The saved count is found by this name alone; under another one, earlier purchases would
        /// no longer be seen.
        /// </summary>
        private const string FILE_NAME_COSPIE = "tgv_ah_cospie";

        /// <summary>
        /// None means not read yet, which differs from a count of zero. The first reader loads the
        /// file.
        /// </summary>
        private static int? s_count;

        /// <summary>
        /// Dropping the count on a restart makes the next reader load the file again instead of
        /// trusting memory.
        /// </summary>
        static ShopMeaningful() => Restart.Register(static () => s_count = null);

        /// <summary>All that the player has bought for money, also what came back after a new installation.</summary>
        public static int CountOfSendedPurchasedIAPEvent => s_count ??= FileSaveUtil.Load(FILE_NAME_COSPIE).IntValue();

        /// <summary>The player has bought something for money.</summary>
        public static bool IsPaidUser => CountOfSendedPurchasedIAPEvent > 0;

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
        public static void SendOffers(EOffersShowMethod showMethod, bool isConversion, string productName, int conversionTime) =>
            Meaningful("offers")
                .Add("show_method", $"{showMethod}")
                .Add("action", isConversion ? "conversion" : "show")
                .Add("product_name", productName)
                .Add("conversion_time", isConversion && conversionTime > 0 ? conversionTime : (long?)null)
                .Send();

        public static void AddIAPPurchasedEventCount()
        {
            // Read through the property, so a count not yet loaded comes from the file first: with
            // 2 saved, this gives 3. Adding to the field directly would lose the earlier ones.
            s_count = CountOfSendedPurchasedIAPEvent + 1;
            FileSaveUtil.Save(FILE_NAME_COSPIE, s_count.Value.ToString(CultureInfo.InvariantCulture));
        }
    }
}

using System.Globalization;

namespace Tallgrove.Analytics;

/// <summary>
/// What comes of an offer: from the moment it shows until it is closed, and how long the player thought before he bought.
/// </summary>
public static class OfferAnalyticsHelper
{
    private sealed class OfferSession(EOffersShowMethod showMethod, string analyticsId)
    {
        private readonly double _showTime = Time.Real;
        private double? _purchaseTime;

        public EOffersShowMethod ShowMethod => showMethod;
        public string AnalyticsId => analyticsId;
        public bool IsBought => _purchaseTime is not null;

        /// <summary>In whole seconds.</summary>
        public int ConversionTime => (int)Math.Max(Math.Round((_purchaseTime ?? _showTime) - _showTime), 0);

        public void Buy() => _purchaseTime = Time.Real;
    }

    private static readonly Dictionary<IShopProduct, OfferSession> _sessionDict = Restart.Emptied(
        new Dictionary<IShopProduct, OfferSession>()
    );

    /// <summary>It shows. One that was open for the same product is forgotten.</summary>
    /// <param name="emitVerbose">False: it belongs to a group that is told as one.</param>
    public static void BeginOfferSession(IShopProduct? product, EOffersShowMethod showMethod, bool emitVerbose)
    {
        if (product is null)
            return;
        var id = AnalyticsHelper.Ids.New();
        Begin(product, showMethod, id);
        if (emitVerbose)
            AnalyticsHelper.Shop.SendEvent_OfferShow(
                id,
                product.ProductId.ToString(CultureInfo.InvariantCulture),
                $"{showMethod}",
                offerProductCnt: 1,
                product.ProductId
            );
    }

    /// <summary>Several products on one page.</summary>
    public static void BeginOfferGroup(IEnumerable<IShopProduct?>? products, EOffersShowMethod showMethod, string offerKey)
    {
        var (id, count) = (AnalyticsHelper.Ids.New(), 0);
        foreach (var product in products ?? [])
            if (product is not null)
            {
                Begin(product, showMethod, id);
                count++;
            }
        if (count > 0)
            AnalyticsHelper.Shop.SendEvent_OfferShow(id, offerKey, $"{showMethod}", count, focusProductId: null);
    }

    /// <summary>By which a purchase is known to come from this offer. None: it is not on offer now.</summary>
    public static string? GetAnalyticsOfferId(IShopProduct? product) =>
        product is null ? null : _sessionDict.GetValueOrDefault(product)?.AnalyticsId;

    public static void NotifyOfferPurchase(IShopProduct? product)
    {
        if (product is null)
            return;
        if (!_sessionDict.TryGetValue(product, out var session))
            _sessionDict[product] = session = new OfferSession(EOffersShowMethod.offer, AnalyticsHelper.Ids.New());
        session.Buy();
    }

    /// <summary>It is closed. Only what is sold for money is told.</summary>
    public static void SendOfferAnalytics(IShopProduct? product)
    {
        if (product is null)
            return;
        var price = product.Costs.FirstOrDefault(static cost => cost.CurrencyTypeEnum == ECurrencyType.USD) ?? product.GetCostGroupData(0);
        if (price?.IapProduct is not { } store)
            return;
        _sessionDict.Remove(product, out var session);
        AnalyticsHelper.ShopMeaningful.SendOffers(
            session?.ShowMethod ?? EOffersShowMethod.offer,
            session?.IsBought ?? false,
            $"{store.ProductNameEnum}",
            session?.ConversionTime ?? 0
        );
    }

    /// <summary>The player has left the page on which he fell.</summary>
    public static void EndDeathOffer() =>
        SendOfferAnalytics(_sessionDict.FirstOrDefault(static open => open.Value.ShowMethod == EOffersShowMethod.death).Key);

    private static void Begin(IShopProduct product, EOffersShowMethod showMethod, string id)
    {
        _sessionDict[product] = new OfferSession(showMethod, id);
        EventCollector.AddEventCount(EGlobalEventType.Open_PromotionOffer, 1, product.ProductId);
    }
}

using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Tallgrove.Commerce;

/// <summary>How a price is written: "1.99", "USD 1.99" or "$1.99".</summary>
public enum EPriceDisplayType
{
    PriceOnly = 0,
    WithCode = 1,
    WithSign = 2,
}

/// <summary>Speaks with the player's store: what it sells, what the player owns, and the buying itself.</summary>
public static class IapManager
{
    private const int PURCHASE_STATE_PENDING = 4;

    private static readonly LogClassPrinter _logPrinter = new("IAP.IapManager", "#3399cc");

    /// <summary>Currencies without small change, and how prices usually end in the others.</summary>
    private static readonly string[] s_wholeCurrencies =
    [
        "NGN",
        "NOK",
        "TWD",
        "KRW",
        "DKK",
        "RUB",
        "MXN",
        "VND",
        "SEK",
        "CHF",
        "INR",
        "IDR",
        "JPY",
        "CNY",
        "CZK",
        "CLP",
        "KZT",
        "COP",
        "TZS",
        "THB",
        "PKR",
        "PHP",
        "HUF",
        "HKD",
    ];

    private static readonly (decimal Ending, string[] Currencies)[] s_endings =
    [
        (0.99m, ["USD", "EUR", "ZAR", "NZD", "RON", "BGN", "SAR", "AED", "GBP", "AUD", "EGP", "QAR", "CAD", "TRY", "PLN"]),
        (0.98m, ["SGD"]),
        (0.90m, ["MYR", "BRL", "ILS", "PEN"]),
    ];

    private static IPurchaseService? s_store;
    private static Action<bool>? s_initCallbacks;

    public static bool IsInitialized => s_store == Phone.Purchases;

    static IapManager() => Restart.Register(static () => (s_store, s_initCallbacks) = (null, null));

    /// <summary>A store that has not answered is asked again. Its one answer is for all who wait.</summary>
    public static void Init(IEnumerable<PurchaseItem> items, Action<bool> initCallback)
    {
        s_initCallbacks += initCallback;
        var store = Phone.Purchases;
        Ask(
            nameof(Init),
            () =>
            {
                store.Register(items.Select(static item => (item.ProductId, item.StoreType)));
                store.Start(Answer);
            },
            () => Answer(false)
        );

        void Answer(bool isInitialized)
        {
            if (isInitialized)
                s_store = store;
            var waiting = s_initCallbacks;
            s_initCallbacks = null;
            Guard.TellAll(waiting, isInitialized);
        }
    }

    /// <param name="onPurchaseCallback">Whether it has been paid for. A purchase that was given up and still comes is told, too.</param>
    public static void BuyProductID(string productId, Action<bool> onPurchaseCallback)
    {
        bool? told = null;
        if (!IsInitialized || Phone.Purchases.GetProduct(productId) is null)
        {
            _logPrinter.Warning(
                nameof(BuyProductID),
                IsInitialized ? $"either is not found or is not available for purchase. productId: {productId}" : "not initialized."
            );
            Answer(false);
            return;
        }
        Ask(nameof(BuyProductID), () => Phone.Purchases.Buy(productId, Answer), () => Answer(false));

        void Answer(bool isPurchased)
        {
            if (told == true || told == isPurchased)
                return; // a store may say it twice
            told = isPurchased;
            onPurchaseCallback(isPurchased);
        }
    }

    /// <param name="restoreCallback">False: the store knows without being asked.</param>
    public static void RestorePurchases(Action<bool> restoreCallback) =>
        Ask(nameof(RestorePurchases), () => Phone.Purchases.Restore(restoreCallback), () => restoreCallback(false));

    /// <summary>The player owns it, and it has been paid for.</summary>
    public static bool HasProductID(string productId) =>
        IsInitialized && Phone.Purchases.GetProduct(productId)?.Receipt is { Length: > 0 } receipt && !IsPending(productId, receipt);

    public static bool TryGetSubscriptionInfo(string productId, [NotNullWhen(true)] out StoreSubscriptionRecord? subscriptionInfo) =>
        (subscriptionInfo = HasProductID(productId) ? Phone.Purchases.GetSubscription(productId) : null) is not null;

    // ---- prices

    /// <returns>None: the store does not sell it.</returns>
    public static string? GetProductPrice(string productId, EPriceDisplayType displayType) =>
        GetProductPriceWithFakeDiscount(productId, 0, displayType);

    /// <summary>What it costs without the discount, to be shown crossed out.</summary>
    /// <inheritdoc cref="GetProductPrice"/>
    public static string? GetProductPriceWithFakeDiscount(string productId, float discountPercent, EPriceDisplayType displayType)
    {
        if (Phone.Purchases.GetProduct(productId) is not { } product)
            return null;
        var price = discountPercent is > 0 and < 100 ? CalcFakePrice(product.CurrencyCode, product.Price, discountPercent) : product.Price;
        return displayType switch
        {
            EPriceDisplayType.PriceOnly => $"{price}",
            EPriceDisplayType.WithSign
                when IapCurrencyInfoManager.GetSign(product.CurrencyCode, product.PriceText) is { Length: > 0 } sign && price > 0 =>
                WithSign(product.CurrencyCode, sign, price),
            _ => $"{product.CurrencyCode} {price}",
        };
    }

    /// <summary>Round, with the ending that prices have in that currency.</summary>
    internal static decimal CalcFakePrice(string currencyCode, decimal localPrice, float discountPercent)
    {
        var whole = (long)(localPrice / (decimal)(1 + discountPercent * -0.01));
        var round = whole switch
        {
            < 100 => 1,
            < 1000 => 10,
            _ => 100,
        };
        return whole / round * round + Array.Find(s_endings, ending => ending.Currencies?.Contains(currencyCode) == true).Ending;
    }

    private static string WithSign(string currencyCode, string sign, decimal price)
    {
        var culture = (CultureInfo)CultureInfo.CurrentCulture.Clone();
        culture.NumberFormat.CurrencySymbol = sign;
        return price.ToString(s_wholeCurrencies.Contains(currencyCode) ? "C0" : "C", culture);
    }

    // ----

    /// <summary>Some pay later, in a shop around the corner. Until then the receipt says so.</summary>
    private static bool IsPending(string productId, string receipt)
    {
        var part = SaveDataJsonReader.Parse(receipt, out _);
        foreach (var inner in (string[])["Payload", "json"])
            if (part.Has(inner))
                part = SaveDataJsonReader.Parse(part.Text(inner), out _);
        if (part is null)
            _logPrinter.Error(nameof(IsPending), $"Failed to parse receipt. productId: {productId},  {receipt.Length} characters");
        return part.Int("purchaseState") == PURCHASE_STATE_PENDING;
    }

    private static void Ask(string what, Action ask, Action fail)
    {
        try
        {
            ask();
        }
        catch (Exception error)
        {
            _logPrinter.Error(what, $"{error}");
            fail();
        }
    }
}

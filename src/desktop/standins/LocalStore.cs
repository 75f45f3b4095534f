using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// Sells for nothing, and says so. As a real store does, it writes down what was bought before it tells the game, and
/// keeps it until the game has handed it over. What lasts is owned from then on, a subscription for thirty days.
/// </summary>
internal sealed class LocalStore(Mood mood) : IPurchaseService
{
    /// <summary>In its file.</summary>
    /// <param name="Owned">Since when, by the machine's date.</param>
    /// <param name="Clocks">The same in ticks of the game's clock, in case the date was wrong. Earlier versions have not written
    /// it.</param>
    private sealed record Books(
        Dictionary<string, string> Orders,
        Dictionary<string, DateTime> Owned,
        Dictionary<string, long>? Clocks = null
    );

    private static readonly TimeSpan s_subscription = TimeSpan.FromDays(30);

    private readonly Dictionary<string, EStoreProductType> _products = [];
    private Books? _books;

    private static string FilePath => Path.Combine(Files.DataFolder, "store.json");

    public IReadOnlyList<PaidOrder> PaidOrders =>
        [.. Kept.Orders.Select(static order => new PaidOrder(order.Key, order.Value, Receipt(order.Value)))];
    private Books Kept => _books ??= Read();
    private bool IsOpen => mood is not (Mood.Failing or Mood.Silent);

    public void Register(IEnumerable<(string ProductId, EStoreProductType Type)> products)
    {
        foreach (var (productId, type) in products)
            _products[productId] = type;
    }

    /// <summary>It is at hand when it sells late.</summary>
    public void Start(Action<bool> done) => LocalService.Answer(mood is Mood.Late or Mood.Twice ? Mood.Working : mood, done, true, false);

    /// <summary>The last part of a product's name is its price.</summary>
    public StoreProduct? GetProduct(string productId)
    {
        if (
            !IsOpen
            || !_products.TryGetValue(productId, out var type)
            || !decimal.TryParse(productId[(productId.LastIndexOf('_') + 1)..], CultureInfo.InvariantCulture, out var price)
        )
            return null;
        var isOwned =
            type == EStoreProductType.Subscription ? GetSubscription(productId) is { IsExpired: false } : Kept.Owned.ContainsKey(productId);
        return new StoreProduct(
            productId,
            price,
            "USD",
            string.Create(CultureInfo.InvariantCulture, $"${price}"),
            isOwned || Kept.Orders.ContainsValue(productId) ? Receipt(productId) : null
        );
    }

    public StoreSubscriptionRecord? GetSubscription(string productId)
    {
        if (_products.GetValueOrDefault(productId) != EStoreProductType.Subscription || !Kept.Owned.TryGetValue(productId, out var bought))
            return null;
        var left = GetSince(productId, bought).TimeLeft(s_subscription);
        if (left > default(TimeSpan))
            bought = DateTimeHelper.UtcNow + left - s_subscription;
        return new StoreSubscriptionRecord(productId, bought, bought + s_subscription, left == default);
    }

    private PaidSince GetSince(string productId, DateTime bought)
    {
        var node = new JsonObject { [nameof(Books.Owned)] = bought.Ticks };
        if (Kept.Clocks?.TryGetValue(productId, out var clock) == true)
            node[nameof(Books.Clocks)] = clock;
        return PaidSince.Load(node, nameof(Books.Owned), nameof(Books.Clocks));
    }

    public void Buy(string productId, Action<bool> done)
    {
        void Answer(bool isWanted) => LocalService.Answer(mood, done, isWanted && TryPay(productId), false);
        if (!IsOpen || !LocalPanel.TryAsk("store", $"USD\u00A0{GetProduct(productId)?.Price}", Answer, "UI/StoreView"))
            LocalService.Answer(mood, done, false, false);
    }

    public void Finish(string orderId)
    {
        if (Kept.Orders.Remove(orderId, out var productId) && !TryWrite())
            Kept.Orders[orderId] = productId; // the game asks again, and must not forget meanwhile that it has handed it over
    }

    /// <summary>Nobody reads more of it than that it is there.</summary>
    private static string Receipt(string productId) => $$"""{"Store":"trial","ProductID":"{{productId}}"}""";

    private bool TryPay(string productId)
    {
        var before = Kept;
        _books = new Books(new(before.Orders) { [Guid.NewGuid().ToString("N")] = productId }, new(before.Owned), new(before.Clocks ?? []));
        if (_products[productId] != EStoreProductType.Consumable)
            (_books.Owned[productId], _books.Clocks![productId]) = (DateTimeHelper.UtcNow, GameClock.Now.Ticks);
        if (TryWrite())
            return true;
        _books = before;
        return false;
    }

    private bool TryWrite()
    {
        try
        {
            Files.WriteWhole(FilePath, JsonSerializer.SerializeToUtf8Bytes(Kept));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Purchases are not kept: {error.Message}");
            return false;
        }
    }

    private static Books Read()
    {
        try
        {
            if (
                File.Exists(FilePath)
                && JsonSerializer.Deserialize<Books>(File.ReadAllBytes(FilePath)) is { Orders: not null, Owned: not null } books
            )
                return books;
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{FilePath} cannot be read: {error.Message}");
        }
        return new Books([], []);
    }
}

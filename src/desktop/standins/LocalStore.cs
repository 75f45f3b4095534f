using System.Globalization;
using System.Text.Json;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// Sells for nothing, and says so. As a real store does, it writes down what was bought before it tells the game, and
/// keeps it until the game has handed it over.
/// </summary>
internal sealed class LocalStore(Mood mood) : IPurchaseService
{
    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["Trial purchase", "On a phone this costs {0}. Here you pay nothing, and you get it all the same.", "Get it", "Cancel"],
        ["ko"] = ["체험 구매", "휴대전화에서는 {0}입니다. 여기서는 돈을 내지 않고 그대로 받아요.", "받기", "취소"],
    };

    private static string FilePath => Path.Combine(Files.DataFolder, "orders.json");

    private Dictionary<string, string>? _orders;

    public IReadOnlyList<PaidOrder> PaidOrders => [.. Orders.Select(static order => new PaidOrder(order.Key, order.Value))];
    private Dictionary<string, string> Orders => _orders ??= Read();

    public void Start(Action<bool> done) => LocalService.Answer(mood, done, true, false);

    /// <summary>The last part of a product's name is its price.</summary>
    public StoreProduct? GetProduct(string productId) => mood is Mood.Working or Mood.Slow && decimal.TryParse(productId[(productId.LastIndexOf('_') + 1)..], CultureInfo.InvariantCulture, out var price)
        ? new StoreProduct(productId, price, "USD", string.Create(CultureInfo.InvariantCulture, $"${price}")) : null;

    public void Buy(string productId, Action<bool> done)
    {
        if (mood != Mood.Working || !LocalPanel.TryAsk(s_texts, $"USD {GetProduct(productId)?.Price}", isWanted => done(isWanted && TryPay(productId))))
            LocalService.Answer(mood, isSold => done(isSold && TryPay(productId)), true, false);
    }

    public void Finish(string orderId)
    {
        if (Orders.Remove(orderId))
            TryWrite();
    }

    private bool TryPay(string productId)
    {
        var id = Guid.NewGuid().ToString("N");
        Orders[id] = productId;
        if (TryWrite())
            return true;
        Orders.Remove(id);
        return false;
    }

    private bool TryWrite()
    {
        try
        {
            Files.WriteWhole(FilePath, JsonSerializer.SerializeToUtf8Bytes(Orders));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Orders are not kept: {error.Message}");
            return false;
        }
    }

    private static Dictionary<string, string> Read()
    {
        try
        {
            return File.Exists(FilePath) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(FilePath)) ?? [] : [];
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{FilePath} cannot be read: {error.Message}");
            return [];
        }
    }
}

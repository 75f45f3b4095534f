using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>What the player has bought.</summary>
public sealed class ShopSaveData : SaveDataBase
{
    private const string KEY_PURCHASES = "nop", KEY_ID = "i", KEY_COUNT = "c", KEY_ORDERS = "hoo", KEY_OWED = "owe", KEY_ORDER = "o", KEY_PRODUCT = "p",
        KEY_COST_STATES = "cst", KEY_COST_STATE_ID = "i", KEY_COST_STATE_LAST_USED = "lu", KEY_COST_STATE_PURCHASE_COUNT = "pc", KEY_COST_STATE_LAST_EXPOSE = "le",
        KEY_COST_STATE_EXPOSE_COUNT = "ec";

    private readonly Dictionary<int, int> _purchases = [];
    private readonly Dictionary<int, ShopCostUsage> _usages = [];
    private readonly Dictionary<string, Order> _orders = [];

    /// <param name="Owed">The places of what the player still waits for.</param>
    private sealed record Order(int ProductID, List<int> Owed);

    public override string Filename => "shop_save";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int GetNumberOfPurchased(int productID) => _purchases.GetValueOrDefault(productID);
    public void SetNumberOfPurchased(int productID, int count) => _purchases[productID] = count;

    /// <summary>None: nobody has paid this way yet.</summary>
    public ShopCostUsage? GetUsage(int costID) => _usages.GetValueOrDefault(costID);
    public ShopCostUsage GetOrAddUsage(int costID) => GetUsage(costID) ?? (_usages[costID] = new ShopCostUsage());

    /// <summary>All that it holds is owed at first. The store may not know yet that it has been handed over.</summary>
    /// <returns>False: it is known.</returns>
    public bool AddOrder(string orderID, int productID, int itemCount) => _orders.TryAdd(orderID, new Order(productID, [.. Enumerable.Range(0, itemCount)]));

    public int[] GetOwed(string orderID) => [.. _orders.GetValueOrDefault(orderID)?.Owed ?? []];
    public void Settle(string orderID, int item) => _orders[orderID].Owed.Remove(item);

    /// <summary>Of these the player still waits for something, though the store may have forgotten them.</summary>
    public IReadOnlyList<(string OrderID, int ProductID)> GetUnsettledOrders() =>
        [.. _orders.Where(static order => order.Value.Owed.Count > 0).Select(static order => (order.Key, order.Value.ProductID))];

    /// <summary>All others are settled, and the store has forgotten them.</summary>
    public void KeepOrders(IEnumerable<string> orderIDs)
    {
        foreach (var order in _orders.Keys.Except(orderIDs).Where(order => GetOwed(order).Length == 0).ToArray())
            _orders.Remove(order);
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_PURCHASES] = new JsonArray([.. _purchases.Select(static one => new JsonObject { [KEY_ID] = one.Key, [KEY_COUNT] = one.Value })]);
        node[KEY_ORDERS] = new JsonArray([.. _orders.Keys.Select(static order => JsonValue.Create(order))]);
        node[KEY_OWED] = new JsonArray([.. _orders.SelectMany(static order => order.Value.Owed, static (order, item) => new JsonObject
            { [KEY_ORDER] = order.Key, [KEY_PRODUCT] = order.Value.ProductID, [KEY_ID] = item })]);
        node[KEY_COST_STATES] = new JsonArray([.. _usages.Select(static one => new JsonObject
        {
            [KEY_COST_STATE_ID] = one.Key, [KEY_COST_STATE_LAST_USED] = one.Value.LastUsed.Ticks, [KEY_COST_STATE_PURCHASE_COUNT] = one.Value.PurchaseCount,
            [KEY_COST_STATE_LAST_EXPOSE] = one.Value.LastStartExpose.Ticks, [KEY_COST_STATE_EXPOSE_COUNT] = one.Value.ExposeCount,
        })]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _purchases.Clear();
        _orders.Clear();
        _usages.Clear();
        foreach (var one in node.Array(KEY_PURCHASES))
            _purchases[one.Int(KEY_ID)] = one.Int(KEY_COUNT);
        foreach (var order in node.Array(KEY_ORDERS))
            _orders[order.AsText()] = new Order(0, []);
        foreach (var owed in node.Array(KEY_OWED).GroupBy(static one => one.Text(KEY_ORDER)))
            _orders[owed.Key] = new Order(owed.First().Int(KEY_PRODUCT), [.. owed.Select(static one => one.Int(KEY_ID))]);
        foreach (var one in node.Array(KEY_COST_STATES))
            if (one.Int(KEY_COST_STATE_ID) is var id and not 0)
                _usages[id] = new ShopCostUsage
                {
                    LastUsed = one.PastTicks(KEY_COST_STATE_LAST_USED), PurchaseCount = one.Int(KEY_COST_STATE_PURCHASE_COUNT),
                    LastStartExpose = one.PastTicks(KEY_COST_STATE_LAST_EXPOSE), ExposeCount = one.Int(KEY_COST_STATE_EXPOSE_COUNT),
                };
    }
}

using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>What the player has bought.</summary>
public sealed class ShopSaveData : SaveDataBase
{
    private const string KEY_PURCHASES = "nop", KEY_ID = "i", KEY_COUNT = "c", KEY_ORDERS = "hoo", KEY_OWED = "owe", KEY_ORDER = "o";

    private readonly Dictionary<int, int> _purchases = [];

    /// <summary>Each with the places of what the player still waits for.</summary>
    private readonly Dictionary<string, List<int>> _orders = [];

    public override string Filename => "shop_save";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int GetNumberOfPurchased(int productID) => _purchases.GetValueOrDefault(productID);
    public void AddPurchase(int productID) => _purchases[productID] = GetNumberOfPurchased(productID) + 1;

    /// <summary>All that it holds is owed at first. The store may not know yet that it has been handed over.</summary>
    /// <returns>False: it is known.</returns>
    public bool AddOrder(string orderID, int itemCount) => _orders.TryAdd(orderID, [.. Enumerable.Range(0, itemCount)]);

    public int[] GetOwed(string orderID) => [.. _orders.GetValueOrDefault(orderID) ?? []];
    public void Settle(string orderID, int item) => _orders[orderID].Remove(item);

    /// <summary>All others the store has forgotten.</summary>
    public void KeepOrders(IEnumerable<string> orderIDs)
    {
        foreach (var order in _orders.Keys.Except(orderIDs).ToArray())
            _orders.Remove(order);
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_PURCHASES] = new JsonArray([.. _purchases.Select(static one => new JsonObject { [KEY_ID] = one.Key, [KEY_COUNT] = one.Value })]);
        node[KEY_ORDERS] = new JsonArray([.. _orders.Keys.Select(static order => JsonValue.Create(order))]);
        node[KEY_OWED] = new JsonArray([.. _orders.SelectMany(static order => order.Value, static (order, item) => new JsonObject { [KEY_ORDER] = order.Key, [KEY_ID] = item })]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _purchases.Clear();
        _orders.Clear();
        foreach (var one in node.Array(KEY_PURCHASES))
            _purchases[one.Int(KEY_ID)] = one.Int(KEY_COUNT);
        foreach (var order in node.Array(KEY_ORDERS))
            _orders[order.AsText()] = [];
        foreach (var one in node.Array(KEY_OWED))
            _orders.GetValueOrDefault(one.Text(KEY_ORDER))?.Add(one.Int(KEY_ID));
    }
}

using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>What the player has bought.</summary>
public sealed class ShopSaveData : SaveDataBase
{
    private const string KEY_PURCHASES = "nop", KEY_PRODUCT = "i", KEY_COUNT = "c", KEY_ORDERS = "hoo";

    private readonly Dictionary<int, int> _purchases = [];
    private readonly HashSet<string> _orders = [];

    public override string Filename => "shop_save";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int GetNumberOfPurchased(int productID) => _purchases.GetValueOrDefault(productID);
    public void AddPurchase(int productID) => _purchases[productID] = GetNumberOfPurchased(productID) + 1;

    /// <summary>It is handed over, which the store may not know yet.</summary>
    /// <returns>False: it has been before.</returns>
    public bool AddOrder(string orderID) => _orders.Add(orderID);

    /// <summary>All others the store has forgotten.</summary>
    public void KeepOrders(IEnumerable<string> orderIDs) => _orders.IntersectWith(orderIDs);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_PURCHASES] = new JsonArray([.. _purchases.Select(static one => new JsonObject { [KEY_PRODUCT] = one.Key, [KEY_COUNT] = one.Value })]);
        node[KEY_ORDERS] = new JsonArray([.. _orders.Select(static order => JsonValue.Create(order))]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _purchases.Clear();
        _orders.Clear();
        foreach (var one in node.Array(KEY_PURCHASES))
            _purchases[one.Int(KEY_PRODUCT)] = one.Int(KEY_COUNT);
        foreach (var order in node.Array(KEY_ORDERS))
            _orders.Add(order.AsText());
    }
}

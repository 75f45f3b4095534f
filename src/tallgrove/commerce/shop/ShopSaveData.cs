/*
 * Holds in memory what the save keeps about the shop: counts per product, use of each cost, orders
 * with what they still owe, offers, and marks for first purchases and seen guides. OnSave turns
 * these collections and fields into JSON; OnLoad empties them and fills them again. An order
 * enters through AddOrder, shrinks with each Settle, and can be dropped by ForgetOrder or
 * KeepOrders once nothing in it is owed. A save without a node, or of a version below 1, goes to
 * LoadBackwardCompatible instead of the JSON readers.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>What the player has bought, how and when, and what is still owed.</summary>
public sealed partial class ShopSaveData : SaveDataBase
{
    private const int MOST_ORDERS = 100;
    /// <summary>
    /// These strings are the field names in stored saves, so a changed one no longer finds what was
    /// written under the old one. Equal strings such as the two "i" don't clash, because they stand
    /// in different JSON objects.
    /// </summary>
    private const string KEY_PURCHASES = "nop";
    private const string KEY_ID = "i";
    private const string KEY_COUNT = "c";
    private const string KEY_ORDERS = "hoo";
    private const string KEY_OWED = "owe";
    private const string KEY_ORDER = "o";
    private const string KEY_PRODUCT = "p";
    private const string KEY_COST_STATES = "cst";
    private const string KEY_COST_STATE_ID = "i";
    private const string KEY_COST_STATE_LAST_USED = "lu";
    private const string KEY_COST_STATE_PURCHASE_COUNT = "pc";
    private const string KEY_COST_STATE_LAST_EXPOSE = "le";
    private const string KEY_COST_STATE_EXPOSE_COUNT = "ec";
    private const string KEY_COST_STATE_DAY = "d";
    private const string KEY_BUY_FREE_PLATINUM_EGG = "bfpe";
    private const string KEY_OFFER_SAVE_SEGMENTS = "oss";
    private const string KEY_VERSIONED_PRODUCT_SEGMENT = "vps";
    private const string KEY_LAST_PURCHASED_VERSION = "lpv";
    private const string KEY_PURCHASED_PRODUCT_IDS = "ppi";
    private const string KEY_RESTORED_PRODUCT_NAME = "rpn";
    private const string KEY_CLOSE_RV_COUNT = "crvc";
    private const string KEY_CLOSE_RV_DATE_TICKS = "crvd";
    private const string KEY_FIRST_PURCHASE_PRICE = "fpp";
    private const string KEY_SEEN_TAB_GUIDES = "stg";

    private readonly Dictionary<int, int> _purchases = [];
    private readonly Dictionary<int, ShopCostUsage> _usages = [];
    /// <summary>
    /// Ordered, because KeepOrders takes the order of entry for age. OnSave writes the keys in that
    /// order and LoadPurchases adds them in it, so age survives a reload.
    /// </summary>
    private readonly OrderedDictionary<string, Order> _orders = [];
    private readonly Dictionary<EShopCategory, OfferSaveSegment> _offerSaveSegments = [];
    private readonly HashSet<int> _purchasedProductIds = [];
    private readonly HashSet<EProductName> _earnProductName = [];
    private readonly HashSet<ETabContentType> _seenTabGuides = [];
    /// <summary>
    /// The raw count as of _closeRVDate. Read it through CloseRVCount, which drops it once that day
    /// is over.
    /// </summary>
    private int _closeRVCount;
    private DateTime _closeRVDate;

    /// <param name="Owed">The places of what the player still waits for.</param>
    private sealed record Order(int ProductID, List<int> Owed);

    public override string Filename => "shop_save";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    // ---- what has been bought, and how

    public int GetNumberOfPurchased(int productID) => _purchases.GetValueOrDefault(productID);

    /// <summary>
    /// Replaces the count rather than adding to it: for one more, pass GetNumberOfPurchased + 1.
    /// </summary>
    public void SetNumberOfPurchased(int productID, int count) => _purchases[productID] = count;

    /// <summary>None: nobody has paid this way yet.</summary>
    public ShopCostUsage? GetUsage(int costID) => _usages.GetValueOrDefault(costID);

    /// <summary>
    /// The new record goes into _usages before it is returned, so what the caller changes in it is
    /// what OnSave writes.
    /// </summary>
    public ShopCostUsage GetOrAddUsage(int costID) => GetUsage(costID) ?? (_usages[costID] = new ShopCostUsage());

    /// <summary>The free egg of the first day.</summary>
    public bool IsBuyFreePlatinumEgg { get; set; }

    /// <summary>What the player has paid for the first thing bought with money; 0 until then.</summary>
    public float FirstPurchasePrice { get; private set; }

    /// <summary>
    /// The first price above 0 stays: after 4.99, a later 9.99 changes nothing. A price of 0 or
    /// less is ignored and leaves the place open for the next purchase.
    /// </summary>
    public void SetFirstPurchasePrice(float price)
    {
        if (price > 0 && FirstPurchasePrice <= 0)
            FirstPurchasePrice = price;
    }

    // ---- orders

    /// <summary>All that it holds is owed at first. The store may not know yet that it has been handed over.</summary>
    /// <returns>False: it is known.</returns>
    public bool AddOrder(string orderID, int productID, int itemCount) =>
        _orders.TryAdd(orderID, new Order(productID, [.. Enumerable.Range(0, itemCount)]));

    /// <summary>
    /// Gives a copy, so a caller can go through it and call Settle on the way. An unknown order
    /// gives an empty array, just like a settled one.
    /// </summary>
    public int[] GetOwed(string orderID) => [.. _orders.GetValueOrDefault(orderID)?.Owed ?? []];

    /// <summary>
    /// Removes the item by its value, not by its index: an order of three starts as 0, 1, 2, and
    /// after settling 1 it owes 0 and 2. An item that is not owed is passed over, but an unknown
    /// order throws, so AddOrder must have come first.
    /// </summary>
    public void Settle(string orderID, int item) => _orders[orderID].Owed.Remove(item);

    /// <summary>Of these the player still waits for something, though the store may have forgotten them.</summary>
    public IReadOnlyList<(string OrderID, int ProductID)> GetUnsettledOrders() =>
        [.. _orders.Where(static order => order.Value.Owed.Count > 0).Select(static order => (order.Key, order.Value.ProductID))];

    /// <summary>Of the others only the last ones: the store of another device may still name them.</summary>
    public void KeepOrders(IEnumerable<string> orderIDs)
    {
        // Orders that are named by the caller or still owe something don't count towards the
        // limit. Of the rest the newest 100 stay: with 103 of them, the 3 oldest go. The array is
        // needed because the loop removes from the dictionary that the query reads.
        foreach (var order in _orders.Keys.Except(orderIDs).Where(order => GetOwed(order).Length == 0).SkipLast(MOST_ORDERS).ToArray())
            _orders.Remove(order);
    }

    /// <summary>Unless something is still owed.</summary>
    public void ForgetOrder(string orderID)
    {
        if (GetOwed(orderID).Length == 0)
            _orders.Remove(orderID);
    }

    /// <summary>What lasts, such as the egg collector: once the player has it, a restored purchase brings nothing more.</summary>
    public void AddEarnProductName(EProductName name) => _earnProductName.Add(name);

    public bool IsContainsRestoredProductName(EProductName name) => _earnProductName.Contains(name);

    /// <summary>
    /// This is the live set, not a copy: adding a name while a caller enumerates it breaks that
    /// enumeration.
    /// </summary>
    public IEnumerable<EProductName> GetEarnProductNames() => _earnProductName;

    // ---- what is better the first time: a new version lets everybody buy it once more

    public int LastPurchasedVersion { get; private set; }

    public bool IsPurchased(int productId) => _purchasedProductIds.Contains(productId);

    /// <summary>
    /// The version moves only when the product is new to the set; buying the same one again leaves
    /// it alone.
    /// </summary>
    public void Purchase(int productId, int version)
    {
        if (_purchasedProductIds.Add(productId))
            LastPurchasedVersion = version;
    }

    /// <summary>
    /// Empties the set, so IsPurchased is false for each product until it is bought again. OnLoad
    /// uses it with version 0 to start afresh.
    /// </summary>
    public void ResetVersionedProductSegment(int version)
    {
        LastPurchasedVersion = version;
        _purchasedProductIds.Clear();
    }

    // ---- offers

    public OfferSaveSegment? GetOffer(EShopCategory category) => _offerSaveSegments.GetValueOrDefault(category);

    /// <summary>
    /// Fails in two cases: the dates and count make no valid offer, or the category already has
    /// one. A running offer is thus not overwritten; RemoveOffer must come first.
    /// </summary>
    public bool TryCreateOffer(EShopCategory category, DateTime startUTC, DateTime endUTC, int maxPurchaseCount) =>
        new OfferSaveSegment(category, startUTC, endUTC, maxPurchaseCount) is { IsValid: true } offer
        && _offerSaveSegments.TryAdd(category, offer);

    public void RemoveOffer(EShopCategory category) => _offerSaveSegments.Remove(category);

    // ---- videos when the shop closes; the player's own midnight counts

    public int CloseRVCount => _closeRVDate == default || GameClock.LocalNow.Date <= _closeRVDate.Date ? _closeRVCount : 0;

    /// <summary>
    /// Reads the property and not the field, so a new day starts over: 3 from yesterday counts as 0
    /// today and becomes 1. The right side is worked out before either field is set, so the old
    /// date still decides.
    /// </summary>
    public void IncreaseCloseRVCount() => (_closeRVCount, _closeRVDate) = (CloseRVCount + 1, GameClock.LocalNow);

    // ---- guides

    public bool IsSeenTabGuide(ETabContentType tab) => _seenTabGuides.Contains(tab);

    /// <summary>
    /// True the first time, false once the tab is already marked.
    /// </summary>
    public bool SetSeenTabGuide(ETabContentType tab) => _seenTabGuides.Add(tab);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_BUY_FREE_PLATINUM_EGG] = IsBuyFreePlatinumEgg;
        node[KEY_OFFER_SAVE_SEGMENTS] = SaveSegment.SaveAll(_offerSaveSegments.Values);
        node[KEY_VERSIONED_PRODUCT_SEGMENT] = new JsonObject
        {
            [KEY_LAST_PURCHASED_VERSION] = LastPurchasedVersion,
            [KEY_PURCHASED_PRODUCT_IDS] = new JsonArray([.. _purchasedProductIds.Select(static id => JsonValue.Create(id))]),
        };
        node[KEY_RESTORED_PRODUCT_NAME] = NamesOf(_earnProductName);
        node[KEY_FIRST_PURCHASE_PRICE] = FirstPurchasePrice;
        node[KEY_CLOSE_RV_COUNT] = _closeRVCount;
        node[KEY_CLOSE_RV_DATE_TICKS] = _closeRVDate.Ticks;
        node[KEY_COST_STATES] = new JsonArray([
            .. _usages.Select(static one => new JsonObject
            {
                [KEY_COST_STATE_ID] = one.Key,
                [KEY_COST_STATE_LAST_USED] = one.Value.LastUsed.Ticks,
                [KEY_COST_STATE_PURCHASE_COUNT] = one.Value.PurchaseCount,
                [KEY_COST_STATE_LAST_EXPOSE] = one.Value.LastStartExpose.Ticks,
                [KEY_COST_STATE_EXPOSE_COUNT] = one.Value.ExposeCount,
                [KEY_COST_STATE_DAY] = one.Value.Day.Ticks,
            }),
        ]);
        node[KEY_SEEN_TAB_GUIDES] = NamesOf(_seenTabGuides);
        node[KEY_PURCHASES] = new JsonArray([
            .. _purchases.Select(static one => new JsonObject { [KEY_ID] = one.Key, [KEY_COUNT] = one.Value }),
        ]);
        // All orders are listed here, settled ones too, so that AddOrder still recognises them
        // after a reload. What they owe follows in a flat list of its own, one entry per item: an
        // order owing 0 and 2 gives two entries with the same order and product.
        node[KEY_ORDERS] = new JsonArray([.. _orders.Keys.Select(static order => JsonValue.Create(order))]);
        node[KEY_OWED] = new JsonArray([
            .. _orders.SelectMany(
                static order => order.Value.Owed,
                static (order, item) =>
                    new JsonObject
                    {
                        [KEY_ORDER] = order.Key,
                        [KEY_PRODUCT] = order.Value.ProductID,
                        [KEY_ID] = item,
                    }
            ),
        ]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Everything goes back to its start first, so nothing of an earlier load mixes with this
        // one, whichever branch follows. The set of purchased products is emptied by
        // ResetVersionedProductSegment.
        _purchases.Clear();
        _usages.Clear();
        _orders.Clear();
        _offerSaveSegments.Clear();
        _earnProductName.Clear();
        _seenTabGuides.Clear();
        ResetVersionedProductSegment(0);
        (IsBuyFreePlatinumEgg, FirstPurchasePrice, _closeRVCount, _closeRVDate) = (false, 0, 0, default);
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
        {
            LoadOnce(node);
            LoadPurchases(node);
        }
    }

    private void LoadOnce(JsonObject node)
    {
        (IsBuyFreePlatinumEgg, FirstPurchasePrice) = (node.Bool(KEY_BUY_FREE_PLATINUM_EGG), node.Float(KEY_FIRST_PURCHASE_PRICE));
        (_closeRVCount, _closeRVDate) = (node.Int(KEY_CLOSE_RV_COUNT), node.Ticks(KEY_CLOSE_RV_DATE_TICKS));
        // Offers that are not valid are dropped here and will be missing from the next save.
        var offers = node.Array(KEY_OFFER_SAVE_SEGMENTS)
            .Select(static one => new OfferSaveSegment(one))
            .Where(static offer => offer.IsValid);
        // If a category was saved twice, the later entry wins, unlike in TryCreateOffer, where the
        // first one stays.
        foreach (var offer in offers)
            _offerSaveSegments[offer.Category] = offer;
        var versioned = node[KEY_VERSIONED_PRODUCT_SEGMENT];
        LastPurchasedVersion = versioned.Int(KEY_LAST_PURCHASED_VERSION);
        // Goes straight to the set instead of through Purchase, which would overwrite the version
        // just read. Negative ids are left out.
        _purchasedProductIds.UnionWith(
            versioned.Array(KEY_PURCHASED_PRODUCT_IDS).Select(static id => id.AsInt()).Where(static id => id >= 0)
        );
        LoadNames(node.Array(KEY_RESTORED_PRODUCT_NAME), _earnProductName);
        LoadNames(node.Array(KEY_SEEN_TAB_GUIDES), _seenTabGuides);
    }

    private void LoadPurchases(JsonObject node)
    {
        foreach (var one in node.Array(KEY_PURCHASES))
            _purchases[one.Int(KEY_ID)] = one.Int(KEY_COUNT);
        // Must run before the owed items are read: each order starts with product 0 and nothing
        // owed, and the next loop replaces those that owe something. Settled orders therefore keep
        // product 0 after a load, which does no harm as GetUnsettledOrders, the reader of that id,
        // skips them.
        foreach (var order in node.Array(KEY_ORDERS))
            _orders[order.AsText()] = new Order(0, []);
        // Replacing the value of a known key keeps its place, so the age of the order is not lost.
        foreach (var owed in node.Array(KEY_OWED).GroupBy(static one => one.Text(KEY_ORDER)))
            _orders[owed.Key] = new Order(owed.First().Int(KEY_PRODUCT), [.. owed.Select(static one => one.Int(KEY_ID))]);
        // Entries with cost id 0 are skipped.
        foreach (var one in node.Array(KEY_COST_STATES))
            if (one.Int(KEY_COST_STATE_ID) is var id and not 0)
                _usages[id] = new ShopCostUsage
                {
                    LastUsed = one.Ticks(KEY_COST_STATE_LAST_USED),
                    Day = one.Ticks(KEY_COST_STATE_DAY),
                    PurchaseCount = one.Int(KEY_COST_STATE_PURCHASE_COUNT),
                    LastStartExpose = one.PastTicks(KEY_COST_STATE_LAST_EXPOSE),
                    ExposeCount = one.Int(KEY_COST_STATE_EXPOSE_COUNT),
                };
    }

    /// <summary>
    /// Members are saved by name, so their numbers may change between versions, but a renamed
    /// member is no longer found by LoadNames.
    /// </summary>
    private static JsonArray NamesOf<T>(IEnumerable<T> members)
        where T : struct, Enum => new([.. members.Select(static member => JsonValue.Create(member.ToString()))]);

    private static void LoadNames<T>(IEnumerable<JsonNode?> names, HashSet<T> members)
        where T : struct, Enum
    {
        // A name that the enum doesn't know is skipped without a word. Enum.TryParse also takes
        // digits, so a saved "7" comes back as the value 7 even if no member has it.
        foreach (var name in names)
            if (Enum.TryParse<T>(name.AsText(), out var member))
                members.Add(member);
    }
}

/*
 * Keeps what the cards have already given: the last paid day, the ids of handled orders, and the
 * cards that have run out. Dates lie under each store name that the player has had, but an ended
 * mark only under a card's first name. SetLastRewardedDate keeps the names of one card equal, and
 * GetLastRewardedDate takes the latest of them. OnLoad refills all three from the save, or the
 * dates alone from older files. Changes reach the disk only when the manager asks for a save.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>Up to which day each card has paid its presents.</summary>
public sealed class GemSubscriptionSaveData : SaveDataBase
{
    private const int MOST_ORDERS = 100;
    private const string KEY_SEGMENT_SET = "ss";
    private const string KEY_PRODUCT_NAME = "pn";
    private const string KEY_LAST_REWARDED_TICKS = "lrt";
    private const string KEY_ORDERS = "od";
    private const string KEY_ENDED = "en";
    private const string BACKWARD_COMPATIBLE_FILE_NAME_PREFIX = "SubscriptionUserData";
    private const string BACKWARD_COMPATIBLE_KEY_LAST_REWARDED_DATE = "key_last_rewarded_date";

    /// <summary>
    /// Each name becomes part of the name of an old file, so renaming one of these members would
    /// lose that file.
    /// </summary>
    private static readonly EProductName[] PRODUCT_NAME_SET =
    [
        EProductName.monthnormal,
        EProductName.monthsuper,
        EProductName.fnamnormal,
        EProductName.fnamsuper,
        EProductName.fnamnm_t3a,
        EProductName.fnamsp_t3a,
    ];

    private readonly OrderedDictionary<EProductName, DateTime> _lastRewardedDates = [];
    private readonly List<string> _orders = [];
    private readonly HashSet<EProductName> _ended = [];

    public override string Filename => "gem_subscription";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>The player has had this card before, under any of its names.</summary>
    public bool Contains(SubscriptionProduct product) => product.TierNames.Any(_lastRewardedDates.ContainsKey);

    /// <returns>The earliest date of all: nobody knows.</returns>
    public DateTime GetLastRewardedDate(SubscriptionProduct product) =>
        product.TierNames.Max(name => _lastRewardedDates.GetValueOrDefault(name));

    public void SetLastRewardedDate(SubscriptionProduct product, DateTime date)
    {
        // The current name gets its entry here, while other names are only updated if they have
        // one. A later date left under one of them would win in GetLastRewardedDate.
        _lastRewardedDates[product.ProductName] = date;
        foreach (var name in product.TierNames)
            if (_lastRewardedDates.ContainsKey(name))
                _lastRewardedDates[name] = date;
    }

    /// <summary>It has run out: whoever pays again begins anew. All other payments only keep it running.</summary>
    public bool HasEnded(SubscriptionProduct product) => !Contains(product) || _ended.Contains(product.ProductName);

    /// <returns>False: that is known.</returns>
    public bool SetEnded(SubscriptionProduct product, bool hasEnded) =>
        hasEnded ? _ended.Add(product.ProductName) : _ended.Remove(product.ProductName);

    /// <returns>False: the player has had what came with it.</returns>
    public bool AddOrder(string orderID)
    {
        if (_orders.Contains(orderID))
            return false;
        _orders.Add(orderID);
        if (_orders.Count > MOST_ORDERS) // the store of another device may still name the last ones
            _orders.RemoveAt(0);
        return true;
    }

    protected override void OnSave(JsonObject node)
    {
        // Names are stored as the numbers of the enum, so those numbers must not change.
        node[KEY_SEGMENT_SET] = new JsonArray([
            .. _lastRewardedDates.Select(static card => new JsonObject
            {
                [KEY_PRODUCT_NAME] = (int)card.Key,
                [KEY_LAST_REWARDED_TICKS] = card.Value.Ticks,
            }),
        ]);
        node[KEY_ORDERS] = new JsonArray([.. _orders.Select(static order => (JsonNode)order)]);
        node[KEY_ENDED] = new JsonArray([.. _ended.Select(static name => (JsonNode)(int)name)]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _lastRewardedDates.Clear();
        _orders.Clear();
        _ended.Clear();
        // Raising Version would send saves of version 1 down this path too, and their orders and
        // ended marks would not be read.
        if (node is null || loadedVersion < Version)
        {
            LoadBackwardCompatible();
            return;
        }
        // A name of zero is skipped, and of two entries for one name the first stays.
        foreach (var card in node.Array(KEY_SEGMENT_SET))
            if (card.Int(KEY_PRODUCT_NAME) is not 0 and var name)
                _lastRewardedDates.TryAdd((EProductName)name, card.Ticks(KEY_LAST_REWARDED_TICKS));
        foreach (var order in node.Array(KEY_ORDERS))
            _orders.Add(order.AsText());
        foreach (var name in node.Array(KEY_ENDED))
            _ended.Add((EProductName)name.AsInt());
    }

    private void LoadBackwardCompatible()
    {
        foreach (var name in PRODUCT_NAME_SET)
        {
            var file = $"{BACKWARD_COMPATIBLE_FILE_NAME_PREFIX}_{name}";
            // Cut to the day, because the manager compares with midnights. These cards get no
            // ended mark, so they count as begun until NoteEnded says otherwise.
            if (SaveDataJsonReader.ReadOldFile(file, nameof(GemSubscriptionSaveData)) is { } card)
                _lastRewardedDates[name] = card.Date(BACKWARD_COMPATIBLE_KEY_LAST_REWARDED_DATE).Date;
        }
    }
}

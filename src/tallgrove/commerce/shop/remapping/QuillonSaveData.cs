/*
 * Remembers which product was replaced with which while an offer runs, so that a change of
 * configuration does not alter the pair midway. QuillonManager finds, sets and removes holds by
 * key; these calls change memory only, and the manager follows them with ReserveSave. OnSave and
 * OnLoad carry the dictionary to and from one JSON object, in which each segment writes and reads
 * its own pair.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>What a product of the store has been replaced with, for as long as an offer lasts.</summary>
public sealed class QuillonHoldSegment : SaveSegment
{
    private const string KEY_OLD_SKU = "qln_os";
    private const string KEY_NEW_SKU = "qln_ns";

    public string OldSku { get; private set; } = "";

    /// <summary>Empty: the product is withdrawn.</summary>
    public string NewSku { get; private set; } = "";

    public QuillonHoldSegment(string? oldSku, string? newSku) => (OldSku, NewSku) = (oldSku ?? "", newSku ?? "");

    public QuillonHoldSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() => new JsonObject { [KEY_OLD_SKU] = OldSku, [KEY_NEW_SKU] = NewSku };

    public override void Load(JsonNode? node) => (OldSku, NewSku) = (node.Text(KEY_OLD_SKU), node.Text(KEY_NEW_SKU));
}

public sealed class QuillonSaveData : SaveDataBase
{
    private const string KEY_HOLDS = "qln_h";

    private readonly Dictionary<string, QuillonHoldSegment> _holdsByProcessedSku = [];

    public override string Filename => "quillon";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool TryGetHoldSkuPair(string sku, out string oldSku, out string newSku)
    {
        // Without a hold both names come out empty, so a caller that ignores the result has to ask
        // HasHold first.
        var hold = _holdsByProcessedSku.GetValueOrDefault(sku);
        (oldSku, newSku) = (hold?.OldSku ?? "", hold?.NewSku ?? "");
        return hold is not null;
    }

    public bool HasHold(string sku) => _holdsByProcessedSku.ContainsKey(sku);

    public void SetHold(string sku, string? oldSku, string? newSku)
    {
        // A pair with both names empty says nothing and is not kept. An old name with an empty new
        // one is kept, because that records a withdrawal.
        if (sku.Length > 0 && !(string.IsNullOrEmpty(oldSku) && string.IsNullOrEmpty(newSku)))
            _holdsByProcessedSku[sku] = new QuillonHoldSegment(oldSku, newSku);
    }

    public bool RemoveHold(string sku) => _holdsByProcessedSku.Remove(sku);

    protected override void OnSave(JsonObject node)
    {
        if (_holdsByProcessedSku.Count > 0)
            node[KEY_HOLDS] = new JsonObject(
                _holdsByProcessedSku.Select(static hold => KeyValuePair.Create(hold.Key, (JsonNode?)hold.Value.Save()))
            );
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what is in memory instead of adding to it. A missing entry, which
        // OnSave leaves behind when there are no holds, gives an empty dictionary.
        _holdsByProcessedSku.Clear();
        foreach (var (sku, held) in node?[KEY_HOLDS] as JsonObject ?? [])
        {
            var hold = new QuillonHoldSegment(held);
            // Going through SetHold applies its rule to stored entries as well, so empty ones are
            // dropped.
            SetHold(sku, hold.OldSku, hold.NewSku);
        }
    }
}

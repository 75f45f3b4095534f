using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

public static class QuillonKeys
{
    public const string PREFIX = "QUILLON_";

    public static bool IsQuillonRemoteConfigKey(string? key) =>
        key?.StartsWith(PREFIX, StringComparison.Ordinal) == true && key.AsSpan(PREFIX.Length).IndexOfAnyExcept(s_allowed) < 0;

    /// <summary>Without its last part: variants of a product share it.</summary>
    public static string ProcessKey(string? sku) => sku?.LastIndexOf('_') is > 0 and var end ? sku[..end] : sku ?? "";

    private static readonly System.Buffers.SearchValues<char> s_allowed = System.Buffers.SearchValues.Create(
        "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_"
    );
}

/// <summary>
/// Remote configuration may put one product of the player's store in the place of another, or withdraw it. An offer that
/// has begun keeps what it began with.
/// </summary>
public sealed class QuillonManager : ManagerBase<QuillonManager>
{
    private const string NEW_SKU_DEACTIVATED_SENTINEL = "deactivated";
    private const string KEY_VALUE = "value";
    private const string KEY_OLD_SKU = "oldSku";
    private const string KEY_NEW_SKU = "newSku";

    private readonly Dictionary<string, RemoteConfigMapping> _mappingByProcessedOld = [];
    private QuillonSaveData _saveData = null!;

    /// <param name="NewSku">None: the product is withdrawn.</param>
    public readonly record struct RemoteConfigMapping(string OldSku, string? NewSku, string ProcessedKey);

    /// <param name="lookupSku">The name of a product in the store.</param>
    /// <param name="useHold">It is on offer for a while: what it is replaced with now stays until the offer is over.</param>
    /// <param name="newSku">Empty: it is withdrawn.</param>
    /// <returns>False: nothing has taken its place.</returns>
    public static bool TryGetNewSku(string? lookupSku, bool useHold, out string newSku, out string oldSku)
    {
        (newSku, oldSku) = ("", "");
        return !string.IsNullOrEmpty(lookupSku)
            && Instance is { } manager
            && manager.OnTryGetNewSku(lookupSku, useHold, out newSku, out oldSku);
    }

    /// <summary>The offer is over, or bought.</summary>
    public static bool TryRemoveHoldByLookupSku(string? lookupSku)
    {
        if (string.IsNullOrEmpty(lookupSku) || !IsInited || KeysOf(lookupSku).FirstOrDefault(Instance!._saveData.RemoveHold) is null)
            return false;
        Instance._saveData.ReserveSave();
        return true;
    }

    /// <summary>All that replace something now.</summary>
    internal static IReadOnlyCollection<RemoteConfigMapping> Mappings =>
        Existing?._mappingByProcessedOld.Values ?? (IReadOnlyCollection<RemoteConfigMapping>)[];

    /// <summary>Again after each change of the remote configuration.</summary>
    public static void BuildCache() => Instance?.OnBuildCache();

    public static bool TryReadRemoteConfigJson(string remoteConfigKey, out string json) =>
        (json = DataBase.GetRemoteConfigValue(remoteConfigKey) ?? remoteConfigKey.GetRemoteConfigValue()).Length > 0;

    public static string ToWrappedJson(IReadOnlyList<(string? Old, string? New)>? pairs) =>
        new JsonObject
        {
            [KEY_VALUE] = new JsonArray([
                .. (pairs ?? []).Select(static pair => new JsonObject { [KEY_OLD_SKU] = pair.Old ?? "", [KEY_NEW_SKU] = pair.New ?? "" }),
            ]),
        }.ToJsonString();

    public static string MergeWrappedJson(string? existingJson, string oldSku, string newSku)
    {
        var pairs = CollectPairsFromRaw(existingJson).Select(static pair => ((string?)pair.OldSku, pair.NewSku)).ToList();
        var place = pairs.FindIndex(pair => pair.Item1 == oldSku);
        if (place >= 0)
            pairs[place] = (oldSku, newSku);
        else
            pairs.Add((oldSku, newSku));
        return ToWrappedJson(pairs);
    }

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        OnBuildCache();
        return true;
    }

    private void OnBuildCache()
    {
        _mappingByProcessedOld.Clear();
        foreach (var (key, value) in DataBase.GetRemoteConfigs())
        {
            foreach (var pair in QuillonKeys.IsQuillonRemoteConfigKey(key) ? CollectPairsFromRaw(value) : [])
                _mappingByProcessedOld.TryAdd(pair.ProcessedKey, pair);
        }
    }

    private static IReadOnlyList<RemoteConfigMapping> CollectPairsFromRaw(string? raw)
    {
        if (string.IsNullOrEmpty(raw))
            return [];
        try
        {
            var root = JsonNode.Parse(raw);
            return
            [
                .. from pair in (root as JsonArray ?? root.Array(KEY_VALUE)).OfType<JsonObject>()
                let old = pair.Text(KEY_OLD_SKU)
                where old.Length > 0
                select new RemoteConfigMapping(old, NormalizeNewSku(pair.Text(KEY_NEW_SKU)), QuillonKeys.ProcessKey(old)),
            ];
        }
        catch (Exception error) when (error is JsonException or ArgumentException) // the latter for a member that stands twice
        {
            Log.Error($"[{nameof(QuillonManager)}] This replaces no products: {error.Message}");
            return [];
        }
    }

    private static string? NormalizeNewSku(string sku) =>
        sku.Length == 0 || sku.AsSpan().Trim().Equals(NEW_SKU_DEACTIVATED_SENTINEL, StringComparison.OrdinalIgnoreCase) ? null : sku;

    /// <summary>A name counts as a whole first, then without its last part.</summary>
    private static IEnumerable<string> KeysOf(string lookupSku) => new[] { lookupSku, QuillonKeys.ProcessKey(lookupSku) }.Distinct();

    private bool OnTryGetNewSku(string lookupSku, bool useHold, out string newSku, out string oldSku)
    {
        (newSku, oldSku) = ("", "");
        var key = KeysOf(lookupSku).FirstOrDefault(_mappingByProcessedOld.ContainsKey);
        if (useHold && KeysOf(lookupSku).FirstOrDefault(_saveData.HasHold) is { } held)
        {
            if (key is null)
            {
                _saveData.RemoveHold(held);
                _saveData.ReserveSave();
                return false;
            }
            _saveData.TryGetHoldSkuPair(held, out oldSku, out newSku);
            newSku = QuillonKeys.ProcessKey(newSku);
            return true;
        }
        if (key is null)
            return false;
        var mapping = _mappingByProcessedOld[key];
        (newSku, oldSku) = (QuillonKeys.ProcessKey(mapping.NewSku), mapping.OldSku);
        if (useHold)
        {
            _saveData.SetHold(key, mapping.OldSku, mapping.NewSku);
            _saveData.ReserveSave();
        }
        return true;
    }
}

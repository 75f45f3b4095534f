/*
 * Remembers the UIDs of ended key offers as a JSON array, so that CosmicOfferKeyController does
 * not begin the same offer twice.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>Which offers of cosmic keys are over.</summary>
public sealed class CosmicKeyOfferSaveData : SaveDataBase
{
    private const string KEY_ENDED_UIDS = "uid";

    private readonly List<long> _endedUIDs = [];

    public override string Filename => "CosmicKeyOfferSaveData";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool ContainsEndedUID(long uid) => _endedUIDs.Contains(uid);

    /// <summary>
    /// Changes only the list in memory, so the caller has to call ReserveSave afterwards.
    /// Duplicates are not filtered out, and Contains does not mind them.
    /// </summary>
    public void AddEndedUID(long uid) => _endedUIDs.Add(uid);

    protected override void OnSave(JsonObject node) =>
        node[KEY_ENDED_UIDS] = new JsonArray([.. _endedUIDs.Select(static uid => (JsonNode)uid)]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Cleared first, so that loading again replaces the list and does not add to it.
        _endedUIDs.Clear();
        foreach (var uid in node.Array(KEY_ENDED_UIDS))
            _endedUIDs.Add(uid.AsLong());
    }
}

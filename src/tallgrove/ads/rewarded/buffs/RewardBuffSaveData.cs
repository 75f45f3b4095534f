/*
 * Holds the seconds left by buff id and reads them from the current format or from an older file.
 * RewardBuffManager changes the values through the setters, which touch only memory until a save
 * is made. Both formats go through the same Read, with different names for list, id and time.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>How many seconds are left of each buff that runs.</summary>
public sealed class RewardBuffSaveData : SaveDataBase
{
    private const string JNN_BUFF_SEGMENTS = "bs";
    private const string KEY_BUFF_ID = "bf_id";
    private const string KEY_REMINING_TIME = "rm_tm";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "KEY_RV_BUFF`";
    private const string BACKWARD_COMPATIBLE_ACTIVATED_BUFF_LIST = "KEY_ACTIVATED_BUFF_LIST";
    private const string BACKWARD_COMPATIBLE_KEY_BUFF_ID = "KEY_BUFF_ID";
    private const string BACKWARD_COMPATIBLE_KEY_REMINING_TIME = "KEY_REMINING_TIME";

    private readonly Dictionary<int, float> _remainingTimes = [];

    public override string Filename => "RewardBuff";
    public override int Version => 1;

    /// <summary>
    /// A negative time counts as no entry, while 0 is accepted.
    /// </summary>
    public bool TryGetRemainingTime(int buffId, out float seconds) => _remainingTimes.TryGetValue(buffId, out seconds) && seconds >= 0;

    public void SetRemainingTime(int buffId, float seconds) => _remainingTimes[buffId] = seconds;

    public void Remove(int buffId) => _remainingTimes.Remove(buffId);

    protected override void OnSave(JsonObject node) =>
        node[JNN_BUFF_SEGMENTS] = new JsonArray([
            .. _remainingTimes.Select(static buff => new JsonObject { [KEY_BUFF_ID] = buff.Key, [KEY_REMINING_TIME] = buff.Value }),
        ]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Read only adds, so entries from before would survive a second load without this.
        _remainingTimes.Clear();
        // With no node or a version below 1, the old file is the source.
        if (node is null || loadedVersion < 1)
            Read(
                SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, nameof(RewardBuffSaveData)),
                BACKWARD_COMPATIBLE_ACTIVATED_BUFF_LIST,
                BACKWARD_COMPATIBLE_KEY_BUFF_ID,
                BACKWARD_COMPATIBLE_KEY_REMINING_TIME
            );
        else
            Read(node, JNN_BUFF_SEGMENTS, KEY_BUFF_ID, KEY_REMINING_TIME);
    }

    private void Read(JsonNode? node, string list, string id, string seconds)
    {
        // TryAdd keeps the first of two entries with the same id. One without an id goes under -1.
        foreach (var buff in node.Array(list))
            _remainingTimes.TryAdd(buff.Int(id, -1), buff.Float(seconds));
    }
}

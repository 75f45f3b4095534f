/*
 * Keeps the treasure box progress between sessions: which boxes are known and opened, how many may
 * still be opened, whether boxes can spawn, and when the count was last reset. OpendBoxSaveSegment
 * holds the boxes as a map from ID to opened and turns it into a JSON array and back.
 * TreasureBoxSaveData puts that array beside its own values in OnSave. OnLoad first empties
 * everything, then reads the current format or falls back to the old file.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>Which boxes the player was promised, and which of them were opened.</summary>
public sealed class OpendBoxSaveSegment : SaveSegment
{
    private const string KEY_BOX_ID = "bi";
    private const string KEY_IS_OPEN = "op";

    /// <summary>
    /// A box that is in here with false is known but not opened. Saving follows the order in which
    /// the boxes were added.
    /// </summary>
    private readonly OrderedDictionary<int, bool> _opendBoxSet = [];

    public bool this[int boxID]
    {
        // An unknown box reads as false, just like an unopened one; only Contains tells them
        // apart.
        get => _opendBoxSet.GetValueOrDefault(boxID);
        set => _opendBoxSet[boxID] = value;
    }

    public bool Contains(int boxID) => _opendBoxSet.ContainsKey(boxID);

    public override JsonNode Save() =>
        new JsonArray([.. _opendBoxSet.Select(static box => new JsonObject { [KEY_BOX_ID] = box.Key, [KEY_IS_OPEN] = box.Value })]);

    public override void Load(JsonNode? node)
    {
        // Loading replaces and does not merge. A node that is null or no array leaves the set
        // empty, and of two entries with the same ID the first counts.
        _opendBoxSet.Clear();
        foreach (var box in node as JsonArray ?? [])
            if (box is not null)
                _opendBoxSet.TryAdd(box.Int(KEY_BOX_ID), box.Bool(KEY_IS_OPEN));
    }
}

public sealed class TreasureBoxSaveData : SaveDataBase
{
    /// <summary>
    /// These names stand in stored saves: under a changed name the old value is no longer found.
    /// </summary>
    private const string KEY_OPENED = "ob";
    private const string KEY_REMAIN_OPEN_COUNT = "roc";
    private const string KEY_CAN_SPAWN = "cstb";
    private const string KEY_LAST_RESET = "lrt";
    private const string OLD_FILE = "treasurebox saveData";
    private const string OLD_KEY_COUNT = "KEY_REMAINING_OPEN_COUNT";
    private const string OLD_KEY_CAN_SPAWN = "KEY_CAN_SPAWN_TREASURE_BOX";
    private const string OLD_KEY_LAST_RESET = "KEY_LAST_RESET_TIME";
    private const string OLD_KEY_OPENED = "KEY_OPENED_BOX";
    private const string OLD_TIME_FORMAT = "yyyy/MM/dd HH:mm:ss";

    private readonly OpendBoxSaveSegment _opendBoxes = new();

    public override string Filename => "treasure";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>How many more may be opened today.</summary>
    public int RemainOpenCount { get; private set; }

    /// <summary>False once the player has seen that there are no more today.</summary>
    public bool CanSpawnTreasureBox { get; private set; }

    /// <summary>In UTC.</summary>
    public DateTime LastResetTime { get; private set; }

    public void SetRemainingOpenCount(int count) => RemainOpenCount = count;

    public void SetCanSpawnTreasureBox(bool canSpawn) => CanSpawnTreasureBox = canSpawn;

    public void SetLastResetTime(DateTime time) => LastResetTime = time;

    public bool IsKnown(int boxID) => _opendBoxes.Contains(boxID);

    public bool IsOpendBox(int boxID) => _opendBoxes[boxID];

    public void AddOpendBox(int boxID, bool isOpen) => _opendBoxes[boxID] = isOpen;

    protected override void OnSave(JsonObject node)
    {
        node[KEY_OPENED] = _opendBoxes.Save();
        node[KEY_REMAIN_OPEN_COUNT] = RemainOpenCount;
        node[KEY_CAN_SPAWN] = CanSpawnTreasureBox;
        // Ticks carry no time zone, so the time has to be in UTC already when it is set.
        node[KEY_LAST_RESET] = LastResetTime.Ticks;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _opendBoxes.Load(node.Member(KEY_OPENED));
        (RemainOpenCount, CanSpawnTreasureBox, LastResetTime) = (0, false, default);
        // Without an old file to read, the values just reset stay as they are: 0, false and the
        // default time.
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
        {
            RemainOpenCount = node.Int(KEY_REMAIN_OPEN_COUNT, DailyOpenCount);
            CanSpawnTreasureBox = node.Bool(KEY_CAN_SPAWN, true);
            LastResetTime = node.Ticks(KEY_LAST_RESET);
        }
    }

    private static int DailyOpenCount => RemoteConfig.TREASURE_OPEN_COUNT.RemoteConfigAsInt();

    private void LoadBackwardCompatible()
    {
        if (SaveDataJsonReader.ReadOldFile(OLD_FILE, "TreasureBoxSaveData - LoadBackwardCompatible", isEncoded: false) is not { } old)
            return;
        (RemainOpenCount, CanSpawnTreasureBox) = (old.Int(OLD_KEY_COUNT, DailyOpenCount), old.Bool(OLD_KEY_CAN_SPAWN, true));
        var reset = old.Text(OLD_KEY_LAST_RESET);
        // In the format, / and : stand for the culture's own separators, so the invariant culture
        // is needed to match them literally. A text that does not parse gives the present time.
        var isKnown = DateTime.TryParseExact(reset, OLD_TIME_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time);
        LastResetTime = isKnown ? time : DateTimeHelper.UtcNow;
        // The old list holds objects that map IDs to flags. From {"12": true} and {"12": false,
        // "x": true} only 12 is taken, as opened: the first entry wins, boxes already loaded are
        // kept, and a key that is no number is skipped.
        foreach (var (id, isOpen) in old.Array(OLD_KEY_OPENED).OfType<JsonObject>().SelectMany(static boxes => boxes))
            if (isOpen is not null && int.TryParse(id, CultureInfo.InvariantCulture, out var boxID) && !_opendBoxes.Contains(boxID))
                _opendBoxes[boxID] = isOpen.AsBool();
    }
}

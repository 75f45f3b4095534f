/*
 * Saves for each zone whether it is still closed, one segment per zone id. ZoneManager reads and
 * changes the entries and asks for the saving itself; nothing here reserves a save. Loading takes
 * the segment list from the save, or gathers it from the old files, one per zone, when there is no
 * usable save. An entry also comes into being when an unknown zone is merely asked about.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Game;

public sealed class ZoneSaveSegment : SaveSegment
{
    private const string KEY_ID = "zid";
    private const string KEY_IS_LOCK = "zil";

    public int ZoneID { get; private set; }
    public bool IsLock { get; set; }
    /// <summary>
    /// False only after loading from a null node; OnLoad drops such a segment.
    /// </summary>
    public bool IsValid { get; private set; }

    public ZoneSaveSegment(int zoneID, bool isLock) => (ZoneID, IsLock, IsValid) = (zoneID, isLock, true);

    public ZoneSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() => new JsonObject { [KEY_ID] = ZoneID, [KEY_IS_LOCK] = IsLock };

    public override void Load(JsonNode? node)
    {
        IsValid = node is not null;
        // An id that is missing becomes -1. With a null node the values stay as they were.
        if (IsValid)
            (ZoneID, IsLock) = (node.Int(KEY_ID, -1), node.Bool(KEY_IS_LOCK));
    }
}

/// <summary>Which zones are still closed.</summary>
public sealed class ZoneSaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "zss";

    /// <summary>
    /// Keeps the order in which zones were added, and so the order in which they are written.
    /// </summary>
    private readonly OrderedDictionary<int, ZoneSaveSegment> _zoneSaveSegments = [];

    public override string Filename => "zone";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>An unknown zone is closed, unless its chapter begins there.</summary>
    public bool GetIsLockZone(int id) => GetOrAdd(id, isLock: true).IsLock;

    /// <summary>
    /// A known zone takes the value as given. An unknown one goes through GetOrAdd, where a first
    /// zone stays open even if isLock is true.
    /// </summary>
    public void SetUnlockZone(int id, bool isLock)
    {
        if (_zoneSaveSegments.TryGetValue(id, out var segment))
            segment.IsLock = isLock;
        else
            GetOrAdd(id, isLock);
    }

    /// <summary>
    /// Zones without a definition do not count. With 1 and 2 open and 3 closed the result is 2;
    /// with none open it is 0, as DefaultIfEmpty keeps Max from throwing on an empty sequence.
    /// </summary>
    public int GetMaxUnlockedZoneId() =>
        _zoneSaveSegments
            .Values.Where(static segment => !segment.IsLock && StaticsZone.Get(segment.ZoneID) is not null)
            .Select(static segment => segment.ZoneID)
            .DefaultIfEmpty(0)
            .Max();

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENTS] = SaveSegment.SaveAll(_zoneSaveSegments.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _zoneSaveSegments.Clear();
        // No content, or a version below 1, means the save was never written in this form.
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatible();
            return;
        }
        // Null elements are passed over, and of two with one id the first counts.
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (new ZoneSaveSegment(element) is { IsValid: true } segment)
                _zoneSaveSegments.TryAdd(segment.ZoneID, segment);
    }

    /// <summary>Once each zone had a file of its own.</summary>
    private void LoadBackwardCompatible()
    {
        foreach (var id in (ReadOnlySpan<int>)[1, 2, 3, 4, 5, 6, 7, 8, 11, 12, 13, 14, 15, 16, 17, 18])
        {
            var name = $"Zone_{id}";
            // A zone without a file, or with an empty one, is skipped and gets no entry; it is
            // treated as unknown when first asked about.
            if (!FileSaveUtil.Exists(name) || FileSaveUtil.Load(name) is not { Length: > 0 } text)
                continue;
            if (SaveDataJsonReader.Parse(text, out var fault) is not { } node)
            {
                Log.Error($"[ZoneSaveData - LoadBackwardCompatible] {fault}\n{text}");
                return;
            }
            // The id inside the text counts, not the one in the file name, and only if it is above
            // 0.
            if (node.Int("zone_id") is > 0 and var zoneId)
                _zoneSaveSegments.TryAdd(zoneId, new ZoneSaveSegment(zoneId, node.Bool("zone_islock")));
        }
    }

    /// <summary>
    /// Asking for an unknown zone writes it down, so the next save contains it. Asked with isLock
    /// true, zone 12 is added as closed, but as open if its chapter begins there. An entry that
    /// exists is returned unchanged and isLock is ignored.
    /// </summary>
    private ZoneSaveSegment GetOrAdd(int id, bool isLock)
    {
        if (!_zoneSaveSegments.TryGetValue(id, out var segment))
            _zoneSaveSegments[id] = segment = new ZoneSaveSegment(id, isLock && !ZoneManager.IsFirstZone(id));
        return segment;
    }
}

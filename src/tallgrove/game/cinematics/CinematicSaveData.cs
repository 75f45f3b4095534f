/*
 * Keeps two flags for each numbered button or tab, unlocked and cinematic played, and writes them
 * as a list of segments. Reading an unknown number gives false, while setting a flag creates its
 * segment. A save that is missing or older than Version is handed to the subclass, which fills the
 * set through Add.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Game;

/// <summary>Whether the player has earned something on the screen, and has been told so.</summary>
/// <param name="keyName">Under which it says what it is.</param>
public abstract class CinematicSaveSegment(string keyName) : SaveSegment
{
    private const string KEY_IS_PLAYED_CINEMATIC = "ipc";
    private const string KEY_IS_UNLOCK = "iuk";

    /// <summary>
    /// Stays -1 until Segment or Load gives it a number; Load also falls back to -1 when the key is
    /// missing.
    /// </summary>
    internal int Number { get; set; } = -1;
    public bool IsPlayedCinematic { get; set; }
    public bool IsUnlock { get; set; }

    public override JsonNode Save() =>
        new JsonObject
        {
            [keyName] = Number,
            [KEY_IS_PLAYED_CINEMATIC] = IsPlayedCinematic,
            [KEY_IS_UNLOCK] = IsUnlock,
        };

    public override void Load(JsonNode? node) =>
        (Number, IsPlayedCinematic, IsUnlock) = (node.Int(keyName, -1), node.Bool(KEY_IS_PLAYED_CINEMATIC), node.Bool(KEY_IS_UNLOCK));
}

/// <summary>All buttons, or all tabs, by their numbers.</summary>
public abstract class CinematicSaveData<TSegment> : SaveDataBase
    where TSegment : CinematicSaveSegment, new()
{
    private const string KEY_SEGMENT_SET = "ss";

    private readonly OrderedDictionary<int, TSegment> _segmentSet = [];

    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Asks without creating, so a mere question adds nothing to the save.
    /// </summary>
    public bool IsPlayedCinematic(int number) => _segmentSet.TryGetValue(number, out var segment) && segment.IsPlayedCinematic;

    public bool IsUnlock(int number) => _segmentSet.TryGetValue(number, out var segment) && segment.IsUnlock;

    public void SetPlayedCinematic(int number, bool value) => Segment(number).IsPlayedCinematic = value;

    public void SetUnlock(int number, bool value) => Segment(number).IsUnlock = value;

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENT_SET] = SaveSegment.SaveAll(_segmentSet.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what was there; leftovers would make Add refuse the loaded segments of
        // the same number.
        _segmentSet.Clear();
        if (node is null || loadedVersion < Version)
        {
            LoadBackwardCompatible();
            return;
        }
        foreach (var element in node.Array(KEY_SEGMENT_SET))
        {
            var segment = new TSegment();
            segment.Load(element);
            Add(segment);
        }
    }

    /// <summary>From the file of older versions.</summary>
    protected abstract void LoadBackwardCompatible();

    protected void Add(TSegment segment)
    {
        // Of two segments with one number the first stays and the second is dropped with a
        // warning.
        if (!_segmentSet.TryAdd(segment.Number, segment))
            Log.Warning($"[{GetType().Name}] 중복 키({segment.Number})를 건너뜁니다.");
    }

    /// <summary>
    /// The number goes into the segment as well as the key, because Save writes the segment's own
    /// Number and Load rebuilds the key from it.
    /// </summary>
    private TSegment Segment(int number) => _segmentSet.GetOrAdd(number, static key => new TSegment { Number = key });
}

/*
 * Keeps the book's saved state: the step and "new" mark of each enemy, the chest step and whether
 * the book was opened. CodexManager reads it once to build its entries and afterwards writes each
 * change back through the setters. OnSave and OnLoad turn the two dictionaries into JSON arrays
 * and back, so both must use the same keys.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>How far the player has read in the book.</summary>
public sealed class CodexSaveData : SaveDataBase
{
    private const string KEY_ENTRY_ARR = "ea";
    private const string KEY_ENTRY_NODE_KEY = "k";
    private const string KEY_ENTRY_NODE_RECEIVED = "r";
    private const string KEY_ENTRY_NODE_STEP = "s";
    private const string KEY_PROGRESS_STEP = "ps";
    private const string KEY_ONBOARDING_DONE = "od";
    private const string KEY_ENTRY_ARR_NEW = "ena";
    private const string KEY_ENTRY_NODE_NEW = "n";

    /// <summary>
    /// Added to the unit ID in both dictionaries: enemy 103 is stored under 100103. With another
    /// value, the entries of existing saves would no longer be found.
    /// </summary>
    private const int KEY_OF_ENEMIES = 100_000;
    private const int ONBOARDING_MIGRATION_VERSION = 1;

    private readonly OrderedDictionary<int, int> _steps = [];
    private readonly OrderedDictionary<int, bool> _news = [];

    public override string Filename => "codex";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public int CurProgressStep { get; set; }

    /// <summary>The player has opened the book.</summary>
    public bool IsOnboardingDone { get; set; }

    /// <summary>It was written before anybody was shown around.</summary>
    public bool NeedsOnboardingMigration { get; private set; }

    /// <summary>
    /// An enemy without a saved step stands at 0.
    /// </summary>
    public int GetEntryStep(int unitID) => _steps.GetValueOrDefault(KEY_OF_ENEMIES + unitID);

    public void SetEntryStep(int unitID, int step) => _steps[KEY_OF_ENEMIES + unitID] = step;

    /// <summary>
    /// An enemy the save does not know counts as new, which also covers enemies added to the tables
    /// later.
    /// </summary>
    public bool GetEntryNew(int unitID) => _news.GetValueOrDefault(KEY_OF_ENEMIES + unitID, true);

    public void SetEntryNew(int unitID, bool isNew) => _news[KEY_OF_ENEMIES + unitID] = isNew;

    protected override void OnSave(JsonObject node)
    {
        node[KEY_ENTRY_ARR] = new JsonArray([
            .. _steps.Select(static entry => new JsonObject
            {
                [KEY_ENTRY_NODE_KEY] = entry.Key,
                [KEY_ENTRY_NODE_RECEIVED] = true,
                [KEY_ENTRY_NODE_STEP] = entry.Value,
            }),
        ]);
        node[KEY_PROGRESS_STEP] = CurProgressStep;
        node[KEY_ONBOARDING_DONE] = IsOnboardingDone;
        node[KEY_ENTRY_ARR_NEW] = new JsonArray([
            .. _news.Select(static entry => new JsonObject { [KEY_ENTRY_NODE_KEY] = entry.Key, [KEY_ENTRY_NODE_NEW] = entry.Value }),
        ]);
    }

    /// <summary>
    /// A negative chest step is raised to 0 here; entry steps are taken as they are, and CodexEntry
    /// clamps them to its rows.
    /// </summary>
    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Emptied first, so that nothing from an earlier load survives.
        _steps.Clear();
        _news.Clear();
        (CurProgressStep, IsOnboardingDone) = (Math.Max(node.Int(KEY_PROGRESS_STEP), 0), node.Bool(KEY_ONBOARDING_DONE));
        // True for a loaded save of version 0, since 0 < 1; false for version 1, and false without
        // a save, so a new player is still shown around.
        NeedsOnboardingMigration = node is not null && loadedVersion < ONBOARDING_MIGRATION_VERSION;
        // Of two nodes with the same key the first wins here, whereas the "new" marks below keep
        // the last.
        foreach (var entry in node.Array(KEY_ENTRY_ARR))
            _steps.TryAdd(entry.Int(KEY_ENTRY_NODE_KEY), entry.Int(KEY_ENTRY_NODE_STEP));
        foreach (var entry in node.Array(KEY_ENTRY_ARR_NEW))
            _news[entry.Int(KEY_ENTRY_NODE_KEY)] = entry.Bool(KEY_ENTRY_NODE_NEW);
    }
}

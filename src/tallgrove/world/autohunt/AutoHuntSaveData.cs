/*
 * Keeps one running total of hunting time, which AddTime raises and marks for saving, and which
 * OnSave and OnLoad store under a single key.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>How long the dinosaur has hunted by itself.</summary>
public sealed class AutoHuntSaveData : SaveDataBase
{
    private const string KEY_TOTAL_TIME = "tt";

    private float _totalTime;

    public override string Filename => "auto_hunt";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>In whole seconds.</summary>
    public int GetTotalTime() => (int)_totalTime;

    public void AddTime(float elapsed)
    {
        // A negative span counts as zero, so the total cannot go down here.
        _totalTime += Math.Max(elapsed, 0);
        ReserveSave();
    }

    protected override void OnSave(JsonObject node) => node[KEY_TOTAL_TIME] = _totalTime;

    protected override void OnLoad(JsonObject? node, int loadedVersion) => _totalTime = node.Float(KEY_TOTAL_TIME);
}

/*
 * Keeps the lasting state of the daily presents: whether they are active, the group and step, the
 * steps cleared, the days claimed on the present board and the last date. AttendManager changes it
 * and asks for saving, AttendBoard reads it, and OnSave and OnLoad carry it to and from JSON under
 * short keys.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>Which daily presents the player has taken.</summary>
public sealed class AttendSaveData : SaveDataBase
{
    /// <summary>
    /// These keys are the stored format. Under a changed key, values saved before are no longer
    /// found.
    /// </summary>
    private const string KEY_IS_ACTIVE = "ia";
    private const string KEY_GROUP = "agi";
    private const string KEY_STEP = "cst";
    private const string KEY_CLEARED = "cs";
    private const string KEY_CLAIMED = "cd";
    private const string KEY_LAST_DATE = "lcd";

    private readonly HashSet<int> _clearedSteps = [];
    private readonly HashSet<int> _claimedDays = [];

    public override string Filename => "attend";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public bool IsActive { get; set; }
    public int ABGroupID { get; set; }
    public int CurrentStep { get; set; }

    /// <summary>A day in UTC.</summary>
    public DateTime LastClaimedDate { get; set; }
    /// <summary>
    /// The board takes this plus one as its next day, so days must be added in order from 1: with
    /// 1, 2 and 3 claimed, the next is 4. Adding the same day twice counts once.
    /// </summary>
    public int ClaimedDayCount => _claimedDays.Count;

    public bool IsStepCleared(int step) => _clearedSteps.Contains(step);

    public bool IsDayClaimed(int day) => _claimedDays.Contains(day);

    public void AddClaimedDay(int day) => _claimedDays.Add(day);

    /// <summary>The next board begins with its first day.</summary>
    public void ClearStep()
    {
        // CurrentStep must still be the finished one here. LastClaimedDate is left alone, so
        // clearing a board does not open another present on the same day.
        _clearedSteps.Add(CurrentStep);
        _claimedDays.Clear();
    }

    public void ResetAll()
    {
        (IsActive, ABGroupID, CurrentStep, LastClaimedDate) = (false, 0, 0, default);
        _clearedSteps.Clear();
        _claimedDays.Clear();
    }

    protected override void OnSave(JsonObject node)
    {
        (node[KEY_IS_ACTIVE], node[KEY_GROUP], node[KEY_STEP]) = (IsActive, ABGroupID, CurrentStep);
        node[KEY_CLEARED] = new JsonArray([.. _clearedSteps.Select(static step => (JsonNode)step)]);
        node[KEY_CLAIMED] = new JsonArray([.. _claimedDays.Select(static day => (JsonNode)day)]);
        // A date that was never set is left out of the document.
        if (LastClaimedDate != default)
            node[KEY_LAST_DATE] = LastClaimedDate.ToDocumentText();
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Both sets are emptied first, or the loaded steps and days would be added to those
        // already in memory.
        ResetAll();
        IsActive = node.Bool(KEY_IS_ACTIVE);
        ABGroupID = node.Int(KEY_GROUP);
        CurrentStep = node.Int(KEY_STEP);
        LastClaimedDate = node.Date(KEY_LAST_DATE);
        foreach (var step in node.Array(KEY_CLEARED))
            _clearedSteps.Add(step.AsInt());
        foreach (var day in node.Array(KEY_CLAIMED))
            _claimedDays.Add(day.AsInt());
    }
}

/*
 * Stores the statue's grade as one number inside a segment object, so that loading and saving both
 * pass through AllyStatueGradeSegment.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Allies;

public sealed class AllyStatueGradeSegment : SaveSegment
{
    private const string KEY_GRADE = "g";

    /// <summary>-1: there is none yet.</summary>
    public int Grade { get; set; } = -1;

    public override JsonNode Save() => new JsonObject { [KEY_GRADE] = Grade };

    /// <summary>
    /// A missing grade loads as -1, and anything lower is raised to it, so -5 also reads as no
    /// grade.
    /// </summary>
    public override void Load(JsonNode? node) => Grade = Math.Max(node.Int(KEY_GRADE, -1), -1);
}

public sealed class AllyStatueSaveData : SaveDataBase
{
    private const string KEY_SEGMENT = "gs";
    private const string OLD_FILE_NAME = "stateGrade";

    private readonly AllyStatueGradeSegment _segment = new();

    public override string Filename => "allystatuegrade";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public int Grade => _segment.Grade;

    public void SetGrade(int grade) => _segment.Grade = grade;

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENT] = _segment.Save();

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Data below version 1 is first sought in the old file, whose root is read with the same
        // key as the segment. If that gives null, the segment in node is used.
        var old =
            loadedVersion >= 1
                ? null
                : SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, $"{nameof(AllyStatueSaveData)} - LoadBackwardCompatible");
        _segment.Load(old ?? node.Member(KEY_SEGMENT));
    }
}

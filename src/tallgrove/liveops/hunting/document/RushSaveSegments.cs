/*
 * Carries the timers of a field rush and of bonus time into and out of the save. Each is a
 * read-only snapshot wrapped in a segment that writes its fields to JSON and builds a whole new
 * snapshot on Load. Load accepts whatever values it finds, so whoever restores has to ask
 * IsValidForRestore first.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <param name="FieldElapsedSec">Tells where the place stands between open and closed.</param>
public readonly record struct FieldRushPersistSnapshot(
    bool RushActive,
    float RushRemainSec,
    float FieldElapsedSec,
    float RushElapsedSec,
    float CooldownRemainSec,
    int PhaseIndex
);

public readonly record struct BonusTimePersistSnapshot(float FieldElapsedSec, bool BonusActive, float BonusRemainSec);

/// <summary>A rush that the game was left in.</summary>
public sealed class FieldRushSaveSegment : SaveSegment
{
    private const string KEY_ACTIVE = "fr_k_ra";
    private const string KEY_REMAIN = "fr_k_rr";
    private const string KEY_FIELD = "fr_k_fe";
    private const string KEY_ELAPSED = "fr_k_re";
    private const string KEY_COOLDOWN = "fr_k_cr";
    private const string KEY_PHASE = "fr_k_pi";

    public FieldRushPersistSnapshot Snapshot { get; private set; }
    /// <summary>
    /// Only a rush still running is worth restoring: active with 12.5 seconds left passes, active
    /// with 0 does not, and neither does an inactive one with cooldown left.
    /// </summary>
    public bool IsValidForRestore => Snapshot is { RushActive: true, RushRemainSec: > 0 };

    public FieldRushSaveSegment(FieldRushPersistSnapshot snapshot) => Snapshot = snapshot;

    public FieldRushSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ACTIVE] = Snapshot.RushActive,
            [KEY_REMAIN] = Snapshot.RushRemainSec,
            [KEY_FIELD] = Snapshot.FieldElapsedSec,
            [KEY_ELAPSED] = Snapshot.RushElapsedSec,
            [KEY_COOLDOWN] = Snapshot.CooldownRemainSec,
            [KEY_PHASE] = Snapshot.PhaseIndex,
        };

    /// <summary>
    /// The arguments go by position, and four floats stand side by side: swapping two would still
    /// compile and mix up the timers.
    /// </summary>
    public override void Load(JsonNode? node) =>
        Snapshot = new(
            node.Bool(KEY_ACTIVE),
            node.Float(KEY_REMAIN),
            node.Float(KEY_FIELD),
            node.Float(KEY_ELAPSED),
            node.Float(KEY_COOLDOWN),
            node.Int(KEY_PHASE)
        );
}

public sealed class BonusTimeSaveSegment : SaveSegment
{
    private const string KEY_FIELD = "bt_k_fe";
    private const string KEY_ACTIVE = "bt_k_ba";
    private const string KEY_REMAIN = "bt_k_br";

    public BonusTimePersistSnapshot Snapshot { get; private set; }
    /// <summary>
    /// Unlike a rush, this is valid with no bonus running, because the elapsed field time counts by
    /// itself: 40 elapsed and inactive passes, while active with 0 left fails.
    /// </summary>
    public bool IsValidForRestore => Snapshot.FieldElapsedSec >= 0 && (!Snapshot.BonusActive || Snapshot.BonusRemainSec > 0);

    public BonusTimeSaveSegment(BonusTimePersistSnapshot snapshot) => Snapshot = snapshot;

    public BonusTimeSaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_FIELD] = Snapshot.FieldElapsedSec,
            [KEY_ACTIVE] = Snapshot.BonusActive,
            [KEY_REMAIN] = Snapshot.BonusRemainSec,
        };

    /// <summary>
    /// The order is that of the record's parameters, with the flag between the two floats.
    /// </summary>
    public override void Load(JsonNode? node) => Snapshot = new(node.Float(KEY_FIELD), node.Bool(KEY_ACTIVE), node.Float(KEY_REMAIN));
}

/*
 * Stores the current round of the chain, the day of the last automatic page and whether the player
 * has ever taken a gift. The manager builds a ChainOfferSegment, hands it to StartRound and shares
 * the same object with the running chain, so AdvanceStep is seen there at once. The changing
 * methods of ChainOfferSaveData reserve a save themselves; calling AdvanceStep on the segment
 * alone doesn't.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>
/// A chain that stands for some days, and how far the player has come in it. Its times are those of <see cref="GameClock"/>.
/// </summary>
public sealed class ChainOfferSegment : SaveSegment
{
    private const string KEY_STEP = "step";
    private const string KEY_ROUND = "round";
    private const string KEY_ROUND_START_MAX_ZONE_ID = "rsz";
    private const string KEY_ROUND_START_UTC = "sd";
    private const string KEY_ROUND_END_UTC = "ed";
    private const string KEY_NEXT_OPEN_AT = "noa";

    /// <summary>The order of the gift that can be taken next.</summary>
    public int CurrentStep { get; private set; } = 1;

    /// <summary>Counted from 0.</summary>
    public int Round { get; private set; }

    /// <summary>The chain stays the same while the player goes on.</summary>
    public int RoundStartMaxZoneId { get; private set; }
    public DateTime RoundStartUtc { get; private set; }
    public DateTime RoundEndUtc { get; private set; }
    public DateTime NextOpenAt { get; private set; }

    /// <summary>
    /// The end may equal the next opening, which is a round without a gap. A segment that fails is
    /// cleared by the manager, not repaired.
    /// </summary>
    public bool IsValid =>
        this is { CurrentStep: > 0, Round: >= 0, RoundStartMaxZoneId: > 0 }
        && RoundStartUtc > DateTime.MinValue
        && RoundStartUtc < RoundEndUtc
        && RoundEndUtc <= NextOpenAt;

    public ChainOfferSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Begun on day 10 with 3 active days and a gap of 2, it ends on day 13 and the next may open
    /// on day 15. The step keeps its initial 1.
    /// </summary>
    public ChainOfferSegment(int round, int maxReachedZoneId, DateTime startUtc, TimeSpan active, TimeSpan gap)
    {
        Round = round;
        RoundStartMaxZoneId = maxReachedZoneId;
        RoundStartUtc = startUtc;
        RoundEndUtc = startUtc + active;
        NextOpenAt = startUtc + active + gap;
    }

    public void AdvanceStep() => CurrentStep++;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_STEP] = CurrentStep,
            [KEY_ROUND] = Round,
            [KEY_ROUND_START_MAX_ZONE_ID] = RoundStartMaxZoneId,
            [KEY_ROUND_START_UTC] = RoundStartUtc.ToDocumentText(),
            [KEY_ROUND_END_UTC] = RoundEndUtc.ToDocumentText(),
            [KEY_NEXT_OPEN_AT] = NextOpenAt.ToDocumentText(),
        };

    /// <summary>
    /// Doesn't reject anything itself: a missing round or zone becomes -1, which IsValid then
    /// refuses.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        CurrentStep = node.Int(KEY_STEP);
        Round = node.Int(KEY_ROUND, -1);
        RoundStartMaxZoneId = node.Int(KEY_ROUND_START_MAX_ZONE_ID, -1);
        RoundStartUtc = node.Date(KEY_ROUND_START_UTC);
        RoundEndUtc = node.Date(KEY_ROUND_END_UTC);
        NextOpenAt = node.Date(KEY_NEXT_OPEN_AT);
    }
}

public sealed class ChainOfferSaveData : SaveDataBase
{
    private const string KEY_SEGMENT = "seg";
    private const string KEY_LAST_ACCESS_DATE = "lad";
    private const string KEY_ONBOARDING_COMPLETED = "obc";

    public override string Filename => "chain_offer_v2";
    public override int Version => 2;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>None: there has been no chain yet.</summary>
    public ChainOfferSegment? Segment { get; private set; }

    /// <summary>The day on which the page opened by itself.</summary>
    public DateTime LastAccessDate { get; private set; }

    /// <summary>The player has taken a gift, and needs no hand that points at it.</summary>
    public bool OnboardingCompleted { get; private set; }

    public void StartRound(ChainOfferSegment segment)
    {
        Segment = segment;
        ReserveSave();
    }

    public void ClearSegment()
    {
        Segment = null;
        ReserveSave();
    }

    /// <summary>
    /// The flag outlives the segment, so ClearSegment or a new round doesn't bring the pointing
    /// hand back.
    /// </summary>
    public void AdvanceStep()
    {
        Segment?.AdvanceStep();
        OnboardingCompleted = true;
        ReserveSave();
    }

    public void SetLastAccessDate(DateTime day)
    {
        LastAccessDate = day;
        ReserveSave();
    }

    protected override void OnSave(JsonObject node)
    {
        // The key is left out when there is no chain, and OnLoad takes its absence as null.
        // Writing an empty segment would load as an invalid one.
        if (Segment is not null)
            node[KEY_SEGMENT] = Segment.Save();
        if (LastAccessDate != default)
            node[KEY_LAST_ACCESS_DATE] = LastAccessDate.ToDocumentText();
        node[KEY_ONBOARDING_COMPLETED] = OnboardingCompleted;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        Segment = node.Has(KEY_SEGMENT) ? new ChainOfferSegment(node.Member(KEY_SEGMENT)) : null;
        LastAccessDate = node.Date(KEY_LAST_ACCESS_DATE);
        // For a file older than version 2 the flag is derived from the saved chain: step 3 means
        // that gifts were taken and gives true, step 1 or no valid chain gives false.
        OnboardingCompleted =
            loadedVersion < Version ? Segment is { IsValid: true, CurrentStep: > 1 } : node.Bool(KEY_ONBOARDING_COMPLETED);
    }
}

/*
 * Stores the state of the player's refills, one segment for each definition id, and works out from
 * the last payment when the next is due. RefillCurrencySaveData owns the segments and hides paused
 * ones from GetSegment, so that callers treat them as not registered. A segment changes only in
 * memory; whoever claims, spends or pauses has to save the data afterwards.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Player;

/// <summary>One refill of the player: when it last paid, and how often.</summary>
public sealed class RefillCurrencySaveSegment : SaveSegment
{
    private const string KEY_DEFINITION_ID = "did";
    private const string KEY_LAST_REWARDED = "lrt";
    private const string KEY_CURRENT_STEP = "cs";
    private const string KEY_IS_PAUSED = "ip";
    private const string KEY_UNSPENT = "us";

    public int DefinitionId { get; private set; }
    /// <summary>
    /// Kept with its time of day, though only the date counts for the next payment.
    /// </summary>
    public DateTime LastRewardedDate { get; private set; }
    public int CurrentStep { get; private set; }
    public bool IsPaused { get; set; }

    /// <summary>What is left of all that it has paid. The player may have more from elsewhere; this is spent first.</summary>
    public int Unspent { get; private set; }
    /// <summary>
    /// Ids start at 1. A stored element without an id reads as 0 and is dropped in OnLoad.
    /// </summary>
    public bool IsValid => DefinitionId > 0;

    public RefillCurrencySaveSegment(int definitionId, DateTime lastRewardedDate) =>
        (DefinitionId, LastRewardedDate) = (definitionId, lastRewardedDate);

    public RefillCurrencySaveSegment(JsonNode? node) => Load(node);

    /// <summary>Whole days in UTC count: what was paid a minute before midnight is due again at midnight.</summary>
    public DateTime GetNextRewardTime(int interval) =>
        (DateTime.MaxValue - LastRewardedDate.Date).TotalDays <= interval ? DateTime.MaxValue : LastRewardedDate.Date.AddDays(interval);

    /// <summary>
    /// Open from the midnight on, with no end. The next interval runs from the actual claim: with 7
    /// days, a payment on the 3rd is due again on the 10th, and if it is claimed on the 12th, the
    /// next comes on the 19th.
    /// </summary>
    public bool CanClaim(int interval) => GameClock.Now.Date >= GetNextRewardTime(interval);

    public void Claim(int amount) =>
        (LastRewardedDate, CurrentStep, Unspent) = (GameClock.Now, CurrentStep + 1, MathUtil.Sum(Unspent, amount));

    /// <summary>
    /// Stops at 0, since the player may spend more than this refill has paid: 3 left and 5 spent
    /// gives 0, and the other 2 came from elsewhere.
    /// </summary>
    public void Spend(int amount) => Unspent = Math.Max(Unspent - amount, 0);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_DEFINITION_ID] = DefinitionId,
            [KEY_LAST_REWARDED] = LastRewardedDate.Ticks,
            [KEY_CURRENT_STEP] = CurrentStep,
            [KEY_IS_PAUSED] = IsPaused,
            [KEY_UNSPENT] = Unspent,
        };

    public override void Load(JsonNode? node)
    {
        DefinitionId = node.Int(KEY_DEFINITION_ID);
        LastRewardedDate = node.PastTicks(KEY_LAST_REWARDED);
        CurrentStep = node.Int(KEY_CURRENT_STEP);
        (IsPaused, Unspent) = (node.Bool(KEY_IS_PAUSED), node.Int(KEY_UNSPENT));
    }
}

public sealed class RefillCurrencySaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "ss";

    private readonly OrderedDictionary<int, RefillCurrencySaveSegment> _segments = [];

    public override string Filename => "refill_currency";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Returns null both for an unknown id and for a paused segment.
    /// </summary>
    public RefillCurrencySaveSegment? GetSegment(int definitionId) =>
        _segments.GetValueOrDefault(definitionId) is { IsPaused: false } segment ? segment : null;

    public void RemoveSegment(int definitionId) => _segments.Remove(definitionId);

    public void SetPaused(int definitionId, bool isPaused)
    {
        // Looks in the dictionary itself, because GetSegment would not find a paused segment and
        // it could never go on.
        if (_segments.TryGetValue(definitionId, out var segment))
            segment.IsPaused = isPaused;
    }

    /// <summary>A new one is due at once.</summary>
    public void CreateSegmentIfNotExists(int definitionId, int interval)
    {
        // A paused segment counts as missing and is replaced by a fresh one, with step and unspent
        // amount at 0. The last payment is set one interval back: on the 10th with 7 days it
        // becomes the 3rd, so the next is due on the 10th at midnight, which has already passed.
        if (GetSegment(definitionId) is null)
            _segments[definitionId] = new RefillCurrencySaveSegment(definitionId, GameClock.Now.AddDays(-interval));
    }

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENTS] = SaveSegment.SaveAll(_segments.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Emptied first, so that loading again leaves nothing of the earlier state, even when the
        // new data has no usable version.
        _segments.Clear();
        if (loadedVersion < 1)
            return;
        // Elements without a valid id are left out, and of two with the same id the first is kept.
        foreach (var element in node.Array(KEY_SEGMENTS))
            if (new RefillCurrencySaveSegment(element) is { IsValid: true } segment)
                _segments.TryAdd(segment.DefinitionId, segment);
    }
}

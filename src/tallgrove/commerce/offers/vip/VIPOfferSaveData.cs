/*
 * Stores how far the player is in the chain of personal packs: days with a purchase, packs bought,
 * the locked group, the running offer and whether all is over. VIPOfferController changes it
 * through the setters and then calls ReserveSave itself, since the setters touch memory only. The
 * running offer sits in a small segment of its own, which is checked on loading before it is
 * accepted.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>An offer that has been opened.</summary>
public sealed class VIPOfferActiveSegment(int playDay, long startUtcTicks) : SaveSegment
{
    private const string KEY_PLAY_DAY = "vus_pd";
    private const string KEY_START_UTC_TICKS = "vus_st";

    public int PlayDay { get; private set; } = playDay;
    public long StartUtcTicks { get; private set; } = startUtcTicks;
    /// <summary>
    /// Play day 0 passes, but a start of 0 ticks does not.
    /// </summary>
    public bool IsValidForActiveOffer => PlayDay >= 0 && StartUtcTicks > 0;

    public override JsonNode Save() => new JsonObject { [KEY_PLAY_DAY] = PlayDay, [KEY_START_UTC_TICKS] = StartUtcTicks };

    /// <summary>
    /// A missing play day becomes -1, which IsValidForActiveOffer rejects.
    /// </summary>
    public override void Load(JsonNode? node) =>
        (PlayDay, StartUtcTicks) = (node.Int(KEY_PLAY_DAY, -1), node.Ticks(KEY_START_UTC_TICKS).Ticks);
}

/// <summary>How far the player's chain of personal packs is.</summary>
public sealed class VIPOfferSaveData : SaveDataBase
{
    private const string KEY_PURCHASED_PLAYDAYS = "vos_ppd";
    private const string KEY_ACTIVE_SEGMENTS = "vos_aseg";
    private const string KEY_IS_ENDED = "vos_edd";
    private const string KEY_OFFER_PURCHASES_COMPLETED = "vos_spc";
    private const string KEY_LOCKED_SEGMENT_GROUP = "vos_lsg";

    private readonly HashSet<int> _purchasedPlayDays = [];
    /// <summary>
    /// At most one offer runs at a time, although it is saved as an array.
    /// </summary>
    private VIPOfferActiveSegment? _activeOffer;

    public override string Filename => "vip_offer";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>For good.</summary>
    public bool IsEnded { get; private set; }
    public int OfferPurchasesCompleted { get; private set; }

    /// <summary>0: nobody knows yet which packs the player gets.</summary>
    public int LockedSegmentGroupId { get; private set; }
    public bool HasLockedSegmentGroup => LockedSegmentGroupId > 0;

    /// <summary>By <see cref="GameClock"/>. None: nothing is on offer.</summary>
    public DateTime? StartTime => _activeOffer is { } offer ? new DateTime(offer.StartUtcTicks, DateTimeKind.Utc) : null;

    public bool IsPurchasedToday(int playDay) => _purchasedPlayDays.Contains(playDay);

    /// <summary>
    /// Replaces any running offer. Only the ticks are kept and StartTime reads them back as UTC, so
    /// the start must be given in UTC.
    /// </summary>
    public void SetActiveOfferForPlayDay(int playDay, DateTime start) => _activeOffer = new VIPOfferActiveSegment(playDay, start.Ticks);

    /// <summary>What was on offer is bought. The next one comes on another day.</summary>
    public void SetPurchasedToday(int playDay)
    {
        _purchasedPlayDays.Add(playDay);
        // FindTier skips this many tiers, so after one purchase the search starts at the second.
        // The count rises with each call, while the set above holds a day once: two purchases on
        // day 5 leave one day and a count of 2.
        OfferPurchasesCompleted++;
        _activeOffer = null;
    }

    /// <summary>
    /// The running offer goes and the count returns to 0, so neither is written any more. The days
    /// with purchases stay.
    /// </summary>
    public void SetEnded() => (_activeOffer, IsEnded, OfferPurchasesCompleted) = (null, true, 0);

    /// <summary>For good, whatever the player spends from now on.</summary>
    public void LockSegmentGroup(int groupId)
    {
        // Group 0 leaves the lock open, so a player in the gap is tried again at the next call.
        // Once it is 2, a later 3 changes nothing.
        if (!HasLockedSegmentGroup)
            LockedSegmentGroupId = groupId;
    }

    /// <summary>
    /// Goes past the lock. With 0 it opens again, and the next FindTier locks the group of that
    /// moment.
    /// </summary>
    public void Cheat_SetLockedSegmentGroup(int groupId) => LockedSegmentGroupId = groupId;

    /// <summary>Only what is not as at first.</summary>
    protected override void OnSave(JsonObject node)
    {
        if (_purchasedPlayDays.Count > 0)
            node[KEY_PURCHASED_PLAYDAYS] = new JsonArray([.. _purchasedPlayDays.Select(static day => (JsonNode)day)]);
        if (_activeOffer is { } offer)
            node[KEY_ACTIVE_SEGMENTS] = SaveSegment.SaveAll([offer]);
        if (IsEnded)
            node[KEY_IS_ENDED] = true;
        if (OfferPurchasesCompleted > 0)
            node[KEY_OFFER_PURCHASES_COMPLETED] = OfferPurchasesCompleted;
        if (HasLockedSegmentGroup)
            node[KEY_LOCKED_SEGMENT_GROUP] = LockedSegmentGroupId;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading may meet an object already in use, so the old days and offer must go before the
        // saved ones are added.
        _purchasedPlayDays.Clear();
        _activeOffer = null;
        IsEnded = node.Bool(KEY_IS_ENDED);
        OfferPurchasesCompleted = node.Int(KEY_OFFER_PURCHASES_COMPLETED);
        LockedSegmentGroupId = node.Int(KEY_LOCKED_SEGMENT_GROUP);
        foreach (var day in node.Array(KEY_PURCHASED_PLAYDAYS))
            _purchasedPlayDays.Add(day.AsInt());
        foreach (var element in node.Array(KEY_ACTIVE_SEGMENTS))
        {
            var offer = new VIPOfferActiveSegment(-1, 0);
            offer.Load(element);
            // An invalid element is passed over; of several valid ones the last wins.
            if (offer.IsValidForActiveOffer)
                _activeOffer = offer;
        }
    }
}

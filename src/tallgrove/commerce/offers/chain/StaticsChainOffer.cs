/*
 * Turns the chain tables into checked definitions. GetByZone picks the ChainOfferDef for a remote
 * group and the furthest zone, GetOfferGroupId turns the round into a gift group, and
 * ChainOfferGroup holds that group's gifts in order. Validity is settled when definitions are
 * built or post-processed; Covers and the manager then rely on IsValid.
 */
namespace Tallgrove.Commerce;

/// <summary>Which chain a round brings to players who have come so far.</summary>
public sealed class ChainOfferDef(ChainOfferData rawData) : DefBase<ChainOfferData>(rawData)
{
    /// <summary>
    /// Indexed by round. With 11 and 12 here and a repeat group of 20, rounds 0 and 1 give 11 and
    /// 12, and from round 2 on it is 20.
    /// </summary>
    private readonly List<int> _seqOfferGroupIds = [];
    private bool _isPostProcessingValid;

    public int GroupId => _rawData.group_id;
    public override bool IsValid => _isPostProcessingValid;

    /// <summary>
    /// Until this has run, IsValid is false and Covers matches no zone. The list is cleared first,
    /// so a second run doesn't append the ids twice.
    /// </summary>
    public override void ExcutePostProcessing()
    {
        _seqOfferGroupIds.Clear();
        _isPostProcessingValid =
            _rawData is { group_id: > 0, start_zone_id: > 0, repeat_offer_group_id: > 0 } && _rawData.end_zone_id >= _rawData.start_zone_id;
        if (!_isPostProcessingValid)
        {
            Log.Error($"[{nameof(ChainOfferDef)}] Invalid data. id:{ID}");
            return;
        }
        // An empty list is allowed: the row stays valid and the repeat group serves from round 0.
        if (string.IsNullOrWhiteSpace(_rawData.seq_offer_group_ids))
            return;
        // Text that isn't a number becomes 0, and the check below then refuses the whole row:
        // "5,x,7" gives 5, 0, 7. Dropping the bad entry instead would shift the later rounds.
        _seqOfferGroupIds.AddRange(
            _rawData.seq_offer_group_ids.Split(',').Select(static id => int.TryParse(id, out var number) ? number : 0)
        );
        _isPostProcessingValid = _seqOfferGroupIds.TrueForAll(static id => id > 0);
        if (!_isPostProcessingValid)
            Log.Error($"[{nameof(ChainOfferDef)}] Invalid seq_offer_group_ids. id:{ID}, value:{_rawData.seq_offer_group_ids}");
    }

    /// <summary>
    /// Both ends belong to the range: 10 to 20 covers 20 but not 21.
    /// </summary>
    public bool Covers(int zoneId) => IsValid && _rawData.start_zone_id <= zoneId && zoneId <= _rawData.end_zone_id;

    /// <summary>First one after another, then the same again and again.</summary>
    public int GetOfferGroupId(int round) => round < _seqOfferGroupIds.Count ? _seqOfferGroupIds[round] : _rawData.repeat_offer_group_id;
}

public sealed class StaticsChainOffer : StaticsBase<StaticsChainOffer, ChainOfferDef, ChainOfferData>
{
    public const int DEFAULT_GROUP_ID = 101;

    /// <summary>The first of those that cover the zone; there should be one.</summary>
    public static ChainOfferDef? GetByZone(int remoteGroupId, int maxReachedZoneId)
    {
        // Sorted by ID so that overlapping rows give the same chain each time. A restored round
        // depends on that, as it looks its chain up again.
        var found = GetAll()
            .Where(def => def.GroupId == remoteGroupId && def.Covers(maxReachedZoneId))
            .OrderBy(static def => def.ID)
            .ToList();
        if (found.Count > 1)
            Log.Error(
                $"[{nameof(StaticsChainOffer)}] Overlapping zone range. remoteGroupId:{remoteGroupId}, maxReachedZoneId:{maxReachedZoneId}, rows:{string.Join(',', found.Select(static def => def.ID))}"
            );
        return found.FirstOrDefault();
    }

    protected override ChainOfferDef GenerateDef(ChainOfferData rawData) => new(rawData);
}

/// <summary>How a card looks.</summary>
public enum EChainOfferColorType
{
    Unknown = -1,
    Green = 0,
    Purple = 1,
}

/// <summary>One gift of a chain.</summary>
public sealed class ChainOfferGroupDef(ChainOfferGroupData rawData) : DefBase<ChainOfferGroupData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int Order => _rawData.order;
    public int ProductId => _rawData.product_id;
    public EChainOfferColorType ColorType { get; } = EnumExtension.Parse(rawData.card_color, EChainOfferColorType.Unknown);
}

public sealed class ChainOfferGroup : DefGroup<ChainOfferGroupDef>
{
    /// <summary>Its gifts are numbered from 1 on without a gap.</summary>
    public bool IsValid { get; }

    /// <summary>
    /// Sorted before the base receives them, so that the place in the group can be compared with
    /// the order.
    /// </summary>
    public ChainOfferGroup(int groupID, IEnumerable<ChainOfferGroupDef> steps)
        : base(steps.OrderBy(static step => step.Order))
    {
        // Orders 1, 2, 4 fail at the third place, which wants 3; so do 1, 2, 2. ChainOfferSegment
        // needs this, as its step starts at 1 and rises by 1, and a gap would leave no gift to
        // claim.
        for (var i = 0; i < Count; i++)
            if (this[i] is not { ProductId: > 0 } step || step.Order != i + 1)
            {
                Log.Error(
                    $"[{nameof(StaticsChainOfferGroup)}] Invalid offer group. groupId:{groupID}, row:{this[i]!.ID}, which should have order {i + 1} and a product"
                );
                // Leaves IsValid false, and TryActivateOffer then refuses the group.
                return;
            }
        IsValid = true;
    }
}

public sealed class StaticsChainOfferGroup
    : StaticsBaseWithGroups<StaticsChainOfferGroup, ChainOfferGroupDef, ChainOfferGroupData, ChainOfferGroup>
{
    protected override ChainOfferGroupDef GenerateDef(ChainOfferGroupData rawData) => new(rawData);

    protected override int GroupOf(ChainOfferGroupDef def) => def.GroupId;

    protected override ChainOfferGroup GenerateGroup(int groupID, IEnumerable<ChainOfferGroupDef> defs) => new(groupID, defs);
}

/*
 * Holds the whole saved state of the running hunt: progress, kills, currency sources, flags,
 * dates, ranking, offers and the field timers. It is made either from the event's dates or from
 * JSON, and the game then changes it in place through its properties, AddKill and
 * CreateSpecialOfferSegment. Save nests the child segments in one JSON object and Load rebuilds
 * them as new objects. The start date must be known before the ranking is rebuilt, since the
 * ranking uses it to tell this hunt's amounts from older ones.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.LiveOps;

/// <summary>All that must outlive a restart of the hunt that is on.</summary>
public sealed class StartedSaveSegment : SaveSegment
{
    /// <summary>
    /// Keys share one JSON object and must differ from each other, whatever their prefix. A renamed
    /// key makes the value in existing saves read as missing.
    /// </summary>
    private const string KEY_EVENT_ID = "sssg_k_ei";
    private const string KEY_UNIQUE_ID = "sssg_k_ui";
    private const string KEY_CLAIM_INDEX = "sssg_k_ci";
    private const string KEY_CURRENCY_AMOUNT = "sssg_k_ca";
    private const string KEY_KILLS = "sssg_k_ekct";
    private const string KEY_KILLS_NORMAL = "sssg_k_kn";
    private const string KEY_KILLS_GOLD = "sssg_k_kgn";
    private const string KEY_KILLS_BOSS = "sssg_k_kgb";
    private const string KEY_EARNED_NEST = "sssg_k_cnest";
    private const string KEY_EARNED_BOOST = "sssg_k_cboost";
    private const string KEY_EARNED_ADS = "sssg_k_cads";
    private const string KEY_EARNED_IAP = "sssg_k_ciap";
    private const string KEY_POPUP_SHOWN = "hesd_ifpus";
    private const string KEY_PRODUCT_SHOWN = "hesd_ifpts";
    private const string KEY_FREE_RUSH_USED = "hesd_huffr";
    private const string KEY_PAID = "hesd_iep";
    private const string KEY_RANKING = "sssg_k_rk";
    private const string KEY_START = "sssg_k_sd";
    private const string KEY_END = "sssg_k_ed";
    private const string KEY_OFFERS = "sssg_k_spof";
    private const string KEY_FIELD_RUSH = "hesd_fr";
    private const string KEY_BONUS_TIME = "hesd_bt";

    /// <summary>
    /// Filled on demand, so an offer type nobody has asked for has no entry and is not saved.
    /// </summary>
    private readonly List<SpecialOfferSaveSegment> _specialOffers = [];

    public int EventID { get; private set; }
    public long UniqueID { get; private set; }
    public DateTime StartedDateUTC { get; private set; }
    /// <summary>
    /// Can be moved while the hunt is on. The start cannot, as the ranking segment has its own copy
    /// of it.
    /// </summary>
    public DateTime EndDateUTC { get; set; }
    /// <summary>
    /// Load puts a new object here, so a Ranking built on the earlier one must be built again.
    /// </summary>
    public RankingSaveSegment RankingSaveSegment { get; private set; }

    /// <summary>The last step that was taken; -1 for none.</summary>
    public int ClaimIndex { get; set; } = -1;
    public int CurrenyAmount { get; set; }

    /// <summary>
    /// Counts every call of AddKill, including types that have no counter of their own.
    /// </summary>
    public int EnemyKillCount { get; private set; }
    public int KillNormal { get; private set; }
    public int KillGoldNormal { get; private set; }
    public int KillGoldBoss { get; private set; }

    /// <summary>Where the event's currency came from. What doubled it counts by itself.</summary>
    public int CurrencyEarnedNest { get; set; }
    public int CurrencyEarnedBoost { get; set; }
    public int CurrencyEarnedAdSupply { get; set; }
    public int CurrencyEarnedIap { get; set; }

    public bool IsEventPaid { get; private set; }
    public bool IsFirstPopupShown { get; set; }
    public bool IsFirstProdcutShown { get; set; }
    public bool HasUsedFreeFieldRush { get; set; }

    /// <summary>None: no rush is on.</summary>
    public FieldRushSaveSegment? FieldRush { get; set; }
    public BonusTimeSaveSegment? BonusTime { get; set; }

    public StartedSaveSegment(int eventID, long uniqueID, DateTime startedDateUtc, DateTime endDateUtc)
    {
        EventID = eventID;
        UniqueID = uniqueID;
        StartedDateUTC = startedDateUtc;
        EndDateUTC = endDateUtc;
        RankingSaveSegment = new RankingSaveSegment(startedDateUtc);
    }

    public StartedSaveSegment(JsonNode? node)
    {
        // The property may not be null when the constructor ends, and what Load assigns is not
        // counted for that. Load replaces this object.
        RankingSaveSegment = new RankingSaveSegment(Date(node, KEY_START));
        Load(node);
    }

    public void AddKill(EHuntingEnemyType type)
    {
        // A negative count from a save is lifted to 0 first, so -1 becomes 1 and not 0.
        EnemyKillCount = Math.Max(EnemyKillCount, 0) + 1;
        if (type == EHuntingEnemyType.Normal)
            KillNormal++;
        else if (type == EHuntingEnemyType.GoldNormal)
            KillGoldNormal++;
        else if (type == EHuntingEnemyType.GoldBoss)
            KillGoldBoss++;
    }

    /// <summary>None until somebody has asked for it with <see cref="CreateSpecialOfferSegment"/>.</summary>
    public SpecialOfferSaveSegment? GetSpecialOfferSegment(EEventSpecialOfferType offerType) =>
        _specialOffers.Find(offer => offer.OfferTypeEnum == offerType);

    /// <summary>
    /// Returns the existing entry if there is one, so calling it repeatedly neither adds a second
    /// nor resets the counts.
    /// </summary>
    public SpecialOfferSaveSegment CreateSpecialOfferSegment(EEventSpecialOfferType offerType)
    {
        if (GetSpecialOfferSegment(offerType) is { } known)
            return known;
        var offer = new SpecialOfferSaveSegment { OfferTypeEnum = offerType };
        _specialOffers.Add(offer);
        return offer;
    }

    public override JsonNode Save()
    {
        var node = new JsonObject
        {
            [KEY_EVENT_ID] = EventID,
            [KEY_UNIQUE_ID] = UniqueID,
            [KEY_CLAIM_INDEX] = ClaimIndex,
            [KEY_CURRENCY_AMOUNT] = CurrenyAmount,
            [KEY_KILLS] = EnemyKillCount,
            [KEY_KILLS_NORMAL] = KillNormal,
            [KEY_KILLS_GOLD] = KillGoldNormal,
            [KEY_KILLS_BOSS] = KillGoldBoss,
            [KEY_EARNED_NEST] = CurrencyEarnedNest,
            [KEY_EARNED_BOOST] = CurrencyEarnedBoost,
            [KEY_EARNED_ADS] = CurrencyEarnedAdSupply,
            [KEY_EARNED_IAP] = CurrencyEarnedIap,
            [KEY_PAID] = IsEventPaid,
            [KEY_POPUP_SHOWN] = IsFirstPopupShown,
            [KEY_PRODUCT_SHOWN] = IsFirstProdcutShown,
            [KEY_FREE_RUSH_USED] = HasUsedFreeFieldRush,
            [KEY_RANKING] = RankingSaveSegment.Save(),
            [KEY_START] = StartedDateUTC.Ticks,
            [KEY_END] = EndDateUTC.Ticks,
            [KEY_OFFERS] = SaveAll(_specialOffers),
        };
        // Left out when there is none; Load reads a missing key as none again.
        if (FieldRush is not null)
            node[KEY_FIELD_RUSH] = FieldRush.Save();
        if (BonusTime is not null)
            node[KEY_BONUS_TIME] = BonusTime.Save();
        return node;
    }

    public override void Load(JsonNode? node)
    {
        // A missing ID becomes -1, and so does the claim index, because 0 would mean that the
        // first step was already taken.
        EventID = node.Int(KEY_EVENT_ID, -1);
        UniqueID = node.Long(KEY_UNIQUE_ID, -1);
        ClaimIndex = node.Int(KEY_CLAIM_INDEX, -1);
        CurrenyAmount = node.Int(KEY_CURRENCY_AMOUNT);
        EnemyKillCount = node.Int(KEY_KILLS);
        KillNormal = node.Int(KEY_KILLS_NORMAL);
        KillGoldNormal = node.Int(KEY_KILLS_GOLD);
        KillGoldBoss = node.Int(KEY_KILLS_BOSS);
        (CurrencyEarnedNest, CurrencyEarnedBoost) = (node.Int(KEY_EARNED_NEST), node.Int(KEY_EARNED_BOOST));
        (CurrencyEarnedAdSupply, CurrencyEarnedIap) = (node.Int(KEY_EARNED_ADS), node.Int(KEY_EARNED_IAP));
        IsEventPaid = node.Bool(KEY_PAID);
        IsFirstPopupShown = node.Bool(KEY_POPUP_SHOWN);
        IsFirstProdcutShown = node.Bool(KEY_PRODUCT_SHOWN);
        HasUsedFreeFieldRush = node.Bool(KEY_FREE_RUSH_USED);
        (StartedDateUTC, EndDateUTC) = (Date(node, KEY_START), Date(node, KEY_END));
        // Has to follow the line that reads the dates. If the start was lost it reads as now, and
        // tier times before that then count as an earlier hunt's and are reset.
        RankingSaveSegment = new RankingSaveSegment(StartedDateUTC);
        RankingSaveSegment.Load(node.Member(KEY_RANKING));
        // The list object is kept, so without this a second load would append the offers again.
        _specialOffers.Clear();
        _specialOffers.AddRange(node.Array(KEY_OFFERS).Select(static element => new SpecialOfferSaveSegment(element)));
        // An empty object counts as none too, so no segment is built out of defaults alone.
        FieldRush = node.Member(KEY_FIELD_RUSH) is JsonObject { Count: > 0 } rush ? new FieldRushSaveSegment(rush) : null;
        BonusTime = node.Member(KEY_BONUS_TIME) is JsonObject { Count: > 0 } bonus ? new BonusTimeSaveSegment(bonus) : null;
    }

    /// <summary>
    /// Zero ticks mean that no date was stored, and the present is used instead of the year 1. For
    /// the end date this means that the hunt ends now.
    /// </summary>
    private static DateTime Date(JsonNode? node, string key) => node.Ticks(key) is { Ticks: > 0 } date ? date : DateTimeHelper.UtcNow;
}

/// <summary>How often an offer has opened by itself, and was bought.</summary>
public sealed class SpecialOfferSaveSegment : SaveSegment
{
    private const string KEY_TYPE = "soss_k_ot";
    private const string KEY_POPUPS = "soss_k_puct";
    private const string KEY_PURCHASES = "soss_k_phct";
    private const string KEY_LAST_POPUP = "soss_k_lpt";

    /// <summary>
    /// Can be set only during construction, which is why the JSON constructor reads it and Load
    /// does not.
    /// </summary>
    public EEventSpecialOfferType OfferTypeEnum { get; init; }
    public int PopupCount { get; set; }
    public int PurchaseCount { get; set; }
    public DateTime LastPopupTime { get; set; }

    public SpecialOfferSaveSegment() { }

    public SpecialOfferSaveSegment(JsonNode? node)
    {
        // A missing type reads as -1. If the number is not a member of the enum, the error is
        // logged, the type keeps its default value and the counts are still loaded.
        var type = node.Int(KEY_TYPE, -1);
        if (Enum.IsDefined((EEventSpecialOfferType)type))
            OfferTypeEnum = (EEventSpecialOfferType)type;
        else
            Log.Error($"offerType({type}) 값이 올바르지 않습니다.");
        Load(node);
    }

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_TYPE] = (int)OfferTypeEnum,
            [KEY_POPUPS] = PopupCount,
            [KEY_PURCHASES] = PurchaseCount,
            [KEY_LAST_POPUP] = LastPopupTime.Ticks,
        };

    /// <summary>
    /// Calling this on an existing offer replaces the counts and the time but keeps the type. The
    /// time is read without a fallback to now, so an offer that has not yet opened does not look as
    /// if it just had.
    /// </summary>
    public override void Load(JsonNode? node) =>
        (PopupCount, PurchaseCount, LastPopupTime) = (node.Int(KEY_POPUPS), node.Int(KEY_PURCHASES), node.Ticks(KEY_LAST_POPUP));
}

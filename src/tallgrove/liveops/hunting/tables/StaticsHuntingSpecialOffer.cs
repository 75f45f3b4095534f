/*
 * Reads the special offers of a hunt and makes them findable in two ways. The table class builds a
 * def from each raw row and gathers the defs by group_id. When a HuntingSpecialOfferGroup is
 * built, it files its offers by type, one for each, and by showing group, as lists. Both indexes
 * are filled only then, so later lookups cost no search.
 */
namespace Tallgrove.LiveOps;

/// <summary>Something that is sold on some days of a hunt only.</summary>
public sealed class HuntingSpecialOfferDef(HuntingSpecialOfferProduct rawData) : DefBase<HuntingSpecialOfferProduct>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int ShowingGroup => _rawData.showing_group;
    public EEventSpecialOfferType OfferTypeEnum { get; } = EnumExtension.Find(rawData.offer_type, EEventSpecialOfferType.None);
    public EShopCategory ProductCategoryEnum { get; } = EnumExtension.Find(rawData.product_category, EShopCategory.Unknown);

    /// <summary>Only for who has bought this one.</summary>
    public EEventSpecialOfferType ShowingCondOfferTypeEnum { get; } =
        EnumExtension.Find(rawData.showing_condition_offer_type, EEventSpecialOfferType.None);
    public int StartDay => _rawData.start_day;
    public int PurchaseDays => _rawData.purchase_days;
    public int PurchaseLimit => _rawData.purchase_limit;

    /// <summary>It may open by itself, so many times and so many seconds apart.</summary>
    public bool ForcedPopup => _rawData.forced_popup;
    public int ForcedPopupCount => _rawData.forced_popup_count;
    public int ForcedPopupInteval => _rawData.forced_popup_inteval;
    public string PopupPath => _rawData.popup_path;
    public string ButtonPath => _rawData.button_path;
    public string ShowPopupSoundKey => _rawData.show_popup_sound_key;
    public string ShowProductSoundKey => _rawData.show_product_sound_key;
    /// <summary>
    /// A further mixed type has to be added here by hand, or it counts as not mixed.
    /// </summary>
    public bool IsMixed =>
        OfferTypeEnum is EEventSpecialOfferType.Mixed or EEventSpecialOfferType.Mixed_2 or EEventSpecialOfferType.Mixed_3;
}

public sealed class HuntingSpecialOfferGroup : DefGroup<HuntingSpecialOfferDef>
{
    /// <summary>
    /// Holds the first offer of each type only; the showing groups hold them all.
    /// </summary>
    private readonly Dictionary<EEventSpecialOfferType, HuntingSpecialOfferDef> _offerTypeDict = [];

    /// <summary>
    /// Both indexes are built from the group itself and not from defs, so a lazy sequence is not
    /// run again for them.
    /// </summary>
    public HuntingSpecialOfferGroup(IEnumerable<HuntingSpecialOfferDef> defs)
        : base(defs)
    {
        // A second offer of the same type is logged and cannot be reached by type, yet it stays in
        // the group and in its showing group.
        foreach (var def in this)
            if (!_offerTypeDict.TryAdd(def.OfferTypeEnum, def))
                Log.Error($"오퍼 타입({def.OfferTypeEnum})이 이미 그룹에 포함되어 있습니다.");
        // Offers with showing groups 1, 1 and 2 give a list of two under 1 and a list of one under
        // 2, each in the group's order.
        ShowingGroupDict = this.GroupBy(static def => def.ShowingGroup)
            .ToDictionary(static group => group.Key, static IReadOnlyList<HuntingSpecialOfferDef> (group) => [.. group]);
    }

    /// <summary>
    /// Indexing with a showing group that no offer has throws, so use TryGetValue when unsure.
    /// </summary>
    public IReadOnlyDictionary<int, IReadOnlyList<HuntingSpecialOfferDef>> ShowingGroupDict { get; }
    /// <summary>
    /// Gives null without a log line when the type is not on offer.
    /// </summary>
    public HuntingSpecialOfferDef? this[EEventSpecialOfferType type] => _offerTypeDict.GetValueOrDefault(type);
}

public sealed class StaticsHuntingSpecialOffer
    : StaticsBaseWithGroups<StaticsHuntingSpecialOffer, HuntingSpecialOfferDef, HuntingSpecialOfferProduct, HuntingSpecialOfferGroup>
{
    protected override HuntingSpecialOfferDef GenerateDef(HuntingSpecialOfferProduct rawData) => new(rawData);

    protected override int GroupOf(HuntingSpecialOfferDef def) => def.GroupID;

    protected override HuntingSpecialOfferGroup GenerateGroup(int groupID, IEnumerable<HuntingSpecialOfferDef> defs) => new(defs);
}

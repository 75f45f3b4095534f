/*
 * Turns the raw offer and popup tables into the offers that can be used in this session. An offer
 * joins a group of conditions, which says what has to happen, to a popup definition, which says
 * for which levels and quests it opens and how often. The links are made in ExcutePostProcessing,
 * so the condition and popup tables have to be ready before it runs. StaticsPromotionalOffer then
 * keeps the offers of one remotely chosen group, drops those whose links failed, and serves the
 * rest by UniqueID or in table order.
 */
namespace Tallgrove.Commerce;

public enum EPromotionalOfferCategory
{
    /// <summary>
    /// Stands in for a category that cannot be parsed. It does not make the offer invalid, as
    /// IsValid does not look at the category.
    /// </summary>
    Unknown = -1,
    OneTimeOffer = 1,
    ChapterPackOffer_Repeat = 101,
    ChapterPackOffer_OneTime = 102,
    AllyPackOffer_Repeat = 201,
    AllyPackOffer_OneTime = 202,
    EggCollector = 301,
    EggCollector_AllOffer = 302,
}

/// <summary>For whom an offer is, and how often it opens.</summary>
public sealed class PromotionalOfferPopupDef(PromotionalOfferPopupData rawData) : DefBase<PromotionalOfferPopupData>(rawData)
{
    private const int NO_CONDITION = 0;
    private const int QUEST_IN_PROGRESS = 8;

    public int ActiveLevel => _rawData.active_level;
    public float ActiveExp => _rawData.active_exp;

    /// <summary>In seconds of play.</summary>
    public int CoolTime => _rawData.cool_time;
    public int NumberOfShowDaily => _rawData.number_of_show_daily;
    public int NumberOfShowAccum => _rawData.number_of_show_accum;

    /// <summary>After so many days of play it may begin anew; never, if it is negative.</summary>
    public int PlaydayForReset => _rawData.playday_for_reset;
    public bool HasStateCondition => _rawData.condition_type != NO_CONDITION;

    /// <summary>
    /// Only condition_param is read here, not the type. That holds because IsValidStateCondition
    /// has already turned away types other than the quest one while the offers were being linked.
    /// </summary>
    public bool IsActive =>
        IsForLevel(UserManager.LevelData.CurrLevel, UserManager.LevelData.Percent)
        && (!HasStateCondition || QuestManager.IsQuestActivated(_rawData.condition_param));

    /// <summary>
    /// Level and experience are compared as a pair, level first, and both ends are included. From
    /// (10, 50), level 10 with 40 is too early, but level 11 with 0 is in. The top is open only if
    /// both maximums are 0 or less; a maximum of (20, 0) already shuts out level 20 with any
    /// experience.
    /// </summary>
    public bool IsForLevel(int level, float exp) =>
        (level, exp).CompareTo((ActiveLevel, ActiveExp)) >= 0
        && (
            _rawData is { max_active_level: <= 0, max_active_exp: <= 0 }
            || (level, exp).CompareTo((_rawData.max_active_level, _rawData.max_active_exp)) <= 0
        );

    /// <param name="offerID">Who asks.</param>
    internal bool IsValidStateCondition(int offerID)
    {
        // Without a condition the parameter is not examined, so whatever the table holds there
        // does no harm.
        if (!HasStateCondition)
            return true;
        if (_rawData.condition_type != QUEST_IN_PROGRESS)
            Log.Error($"[PromotionalOffer] UniqueID({offerID}) 지원하지 않는 상태 조건입니다. type:{_rawData.condition_type}");
        else if (
            _rawData.condition_param < 1
            || !DataBase.GetValuesToList<RenewalQuestData>(DataBase.TYPE_BY.ID).Exists(quest => quest.unique_id == _rawData.condition_param)
        )
            Log.Error($"[PromotionalOffer] UniqueID({offerID}) 퀘스트 ID가 잘못되었습니다. param:{_rawData.condition_param}");
        else
            return true;
        return false;
    }
}

public sealed class StaticsPromotionalOfferPopup
    : StaticsBase<StaticsPromotionalOfferPopup, PromotionalOfferPopupDef, PromotionalOfferPopupData>
{
    protected override PromotionalOfferPopupDef GenerateDef(PromotionalOfferPopupData rawData) => new(rawData);
}

/// <summary>A product that opens by itself when something has happened.</summary>
public sealed class PromotionalOfferDef(PromotionalOfferData rawData) : DefBase<PromotionalOfferData>(rawData)
{
    public int UniqueID => _rawData.unique_id;
    public int GroupID => _rawData.group_id;

    /// <summary>The first of those that may take its place.</summary>
    public int ProductID => _rawData.product_id;
    public EPromotionalOfferCategory CategoryType { get; } = EnumExtension.Parse(rawData.category, EPromotionalOfferCategory.Unknown);

    /// <summary>What has to happen.</summary>
    public EventConditionGroup? ConditionGroup { get; private set; }
    public PromotionalOfferPopupDef? PopupDef { get; private set; }
    /// <summary>
    /// Stays false until ExcutePostProcessing has filled in both links, so it must not be asked
    /// before then.
    /// </summary>
    public override bool IsValid => UniqueID > 0 && ConditionGroup is not null && PopupDef is not null;

    public override void ExcutePostProcessing()
    {
        ConditionGroup = StaticsEventCondition.GetGroup(_rawData.condition_group_id);
        if (ConditionGroup is null)
            Log.Error(
                $"[PromotionalOffer] UniqueID({UniqueID}) condition_group_id({_rawData.condition_group_id})에 해당하는 ConditionData 그룹이 없습니다."
            );
        PopupDef = FindPopup();
        // A popup with a bad condition is treated as no popup, which makes the whole offer
        // invalid. When none was found, the comparison of null with false does not hold, and
        // nothing is checked.
        if (PopupDef?.IsValidStateCondition(UniqueID) == false)
            PopupDef = null;
    }

    private PromotionalOfferPopupDef? FindPopup()
    {
        // The table may hold a plain number or the name of a remote value, so the popup of an
        // offer can be changed without a new table.
        if (!RemoteConfigExtensions.TryResolveConfigInt(_rawData.offer_popup_id, out var popupID))
        {
            Log.Error(
                $"[PromotionalOffer] UniqueID({UniqueID}) offer_popup_id({_rawData.offer_popup_id})를 숫자 또는 유효한 RemoteConfig 정수 값으로 해석할 수 없습니다."
            );
            return null;
        }
        var popup = StaticsPromotionalOfferPopup.Get(popupID);
        // An ID of -1 is the quiet way to switch an offer off: no popup is found, no error is
        // logged, and the offer is later dropped as invalid.
        if (popup is null && popupID != -1)
            Log.Error($"[PromotionalOffer] UniqueID({UniqueID}) offer_popup_id({popupID})에 해당하는 PopupData가 없습니다.");
        return popup;
    }
}

/// <summary>Remote configuration chooses one group of offers.</summary>
public sealed class StaticsPromotionalOffer : StaticsBase<StaticsPromotionalOffer, PromotionalOfferDef, PromotionalOfferData>
{
    private const int DEFAULT_GROUP_ID = 101;

    private readonly OrderedDictionary<int, PromotionalOfferDef> _activeDefByUniqueID = [];

    /// <summary>In the order of the table.</summary>
    public static IReadOnlyList<PromotionalOfferDef> GetActiveDefs() => Instance._activeDefByUniqueID.Values;

    /// <summary>None: it is not in the chosen group.</summary>
    public static PromotionalOfferDef? GetByUniqueID(int uniqueID) => Instance._activeDefByUniqueID.GetValueOrDefault(uniqueID);

    /// <summary>
    /// Emptied before a rebuild, since TryAdd would otherwise keep the old definitions and report
    /// the new ones as duplicates.
    /// </summary>
    protected override void OnGenerateFields() => _activeDefByUniqueID.Clear();

    protected override PromotionalOfferDef GenerateDef(PromotionalOfferData rawData) => new(rawData);

    protected override bool OnExcutePostProcessing()
    {
        // The group is read once, here. A later change of the remote value has no effect until the
        // table is processed again.
        var group = RemoteConfigCacher.GetInt(RemoteConfig.PO_GROUP, DEFAULT_GROUP_ID);
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID).Where(def => def.GroupID == group))
            if (def.UniqueID < 1)
                Log.Error($"[PromotionalOffer] 유효하지 않은 unique_id입니다. group:{group}, id:{def.ID}, unique_id:{def.UniqueID}");
            else if (!_activeDefByUniqueID.TryAdd(def.UniqueID, def))
                Log.Error(
                    $"[PromotionalOffer] 중복된 unique_id입니다. 첫 번째 항목만 사용합니다. group:{group}, id:{def.ID}, unique_id:{def.UniqueID}"
                );
        // Runs after duplicates are settled, so if the first of two equal IDs is broken, the
        // second does not take its place and the ID is gone. The copy made by ToList is needed
        // because the dictionary changes inside the loop.
        foreach (var broken in _activeDefByUniqueID.Values.Where(static def => !def.IsValid).ToList())
            _activeDefByUniqueID.Remove(broken.UniqueID);
        if (_activeDefByUniqueID.Count == 0)
            Log.Error($"[PromotionalOffer] 선택한 그룹에 유효한 오퍼가 없습니다. group:{group}");
        // False tells the base that the table ended up with nothing to offer.
        return _activeDefByUniqueID.Count > 0;
    }
}

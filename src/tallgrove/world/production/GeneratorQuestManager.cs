/*
 * Builds the quest of a chapter with its stations and their collections, and keeps it moving.
 * OnPreInit loads the save, wraps its segments in info objects made from the static tables,
 * creates popup and offers, and starts a loop that looks at the current station twice a second.
 * Progress is written into the segments and saved with a short delay. Stations and the ship
 * register handlers, through which RefreshField redraws them. The current station is the first
 * whose completion show was not watched, so the shows are what leads from one station to the next.
 */
namespace Tallgrove.World;

/// <summary>Leads the player from station to station: what each wants, how it brews, and what becomes of the ship.</summary>
public sealed partial class GeneratorQuestManager : ManagerBase<GeneratorQuestManager>
{
    private const float UPDATE_STATUS_INTERVAL = 0.5f;
    private const float RESERVE_SAVE_SEC = 0.3f;
    /// <summary>
    /// The tables hold percent and the stats want a share: 15 becomes 0.15.
    /// </summary>
    private const float STAT_VALUE_RATIO = 0.01f;

    /// <summary>Where each station stands.</summary>
    private static readonly Dictionary<int, int> s_zones = new()
    {
        [100] = 4,
        [110] = 5,
        [120] = 7,
    };

    private readonly Dictionary<int, GeneratorQuestInfo> _questInfosByChapter = [];
    private readonly Dictionary<int, GeneratorBuildingInfo> _buildingInfos = [];
    private readonly Dictionary<int, IGeneratorQuestStationHandler> _handlersByBuildingID = [];
    private IGeneratorQuestShipHandler? _shipHandler;
    private GeneratorQuestSaveData _saveData = null!;
    private Routine? _coUpdateStatus;

    /// <summary>Something was handed in, or paid for.</summary>
    public static event Action? OnChangedCollectionStatus;

    /// <summary>
    /// Static state outlives the manager, so a restart has to clear it separately.
    /// </summary>
    static GeneratorQuestManager() => Restart.Register(static () => (OnChangedCollectionStatus, DEV_EnableCollectCheat) = (null, false));

    public static GeneratorQuestInfo? GetQuestInfoFromChapter(int chapter) => Instance?._questInfosByChapter.GetValueOrDefault(chapter);

    public static GeneratorBuildingInfo? GetBuildingInfo(int buildingID) => Instance?._buildingInfos.GetValueOrDefault(buildingID);

    /// <summary>
    /// A second handler for the same station replaces the first.
    /// </summary>
    public static void RegistStationHandler(int buildingID, IGeneratorQuestStationHandler handler) =>
        Instance?._handlersByBuildingID[buildingID] = handler;

    public static void UnregistBuildingHandler(int buildingID) => Existing?._handlersByBuildingID.Remove(buildingID);

    public static void RegistShipHandler(IGeneratorQuestShipHandler handler) => Instance?._shipHandler = handler;

    public static void UnregistShipHandler() => Existing?._shipHandler = null;

    /// <summary>What finished stations have given the player for ever: a share. One for each ability.</summary>
    public static float GetStat(EStatType statType)
    {
        if (
            Instance is not { } manager
            || AbilityManager.ConvertStatTypeToAbilityType(statType) is var ability && ability == EAbilityType.Unknown
        )
            return 0;
        // The first rewarded station with this ability decides and values are not added up, so the
        // tables must not give two stations the same ability.
        foreach (var building in manager._buildingInfos.Values)
            if (building.IsRewarded && building.Def.AbilityTypeEnum == ability)
                return building.Def.RewardAbilityValue * STAT_VALUE_RATIO;
        return 0;
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_GENERATOR, EValueUnit.Percent, GetStat(statType));

    protected override bool OnPreInit()
    {
        // Comes first, because the infos and the offer views work on segments of the save. On
        // failure nothing has been created or subscribed yet.
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        GenerateInfos();
        CreateScreens();
        CreateOfferViews();
        QuestManager.FocusGeneratorQuestTarget += FocusQuestTarget;
        App.SwapCoroutine(ref _coUpdateStatus, CoroutineUtil.Every(UPDATE_STATUS_INTERVAL, UpdateStatus));
        return true;
    }

    protected override void OnRelease()
    {
        QuestManager.FocusGeneratorQuestTarget -= FocusQuestTarget;
        App.ReleaseCoroutine(ref _coUpdateStatus);
        // Goes before the rest, since the callback it tells may still use the popup, the handlers
        // and the infos.
        EndShow();
        ReleaseScreens();
        ReleaseOfferViews();
        ReleaseEnemies();
        _questInfosByChapter.Clear();
        _buildingInfos.Clear();
        _handlersByBuildingID.Clear();
        (_shipHandler, OnChangedCollectionStatus) = (null, null);
    }

    private void GenerateInfos()
    {
        var id = DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_ID);
        // Without a valid ID the dictionaries stay empty. CurrentQuest is then null, and the
        // methods that start from it find nothing to do.
        if (id < 1)
        {
            Log.Error($"[GeneratorQuestManager - GenerateQuestInfos] Invalid StaticDefine {StaticDefine.GENERATOR_QUEST_ID} : {id}");
            return;
        }
        var quest = new GeneratorQuestInfo(
            id,
            DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_CHAPTER),
            _saveData.AddGetSegment_Quest(id)
        );
        _questInfosByChapter[quest.Chapter] = quest;
        GeneratorBuildingInfo? previous = null;
        foreach (var def in StaticsGeneratorBuilding.GetGroup(DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_BUILDING_GROUP)))
        {
            // Each station is given the one before it, and the first gets null, so the order of
            // the table is the order of the stations. The segment is fetched by ID from the save,
            // or added when there is none.
            previous = _buildingInfos[def.ID] = new GeneratorBuildingInfo(quest, def, _saveData.AddGetSegment_Building(def.ID), previous);
            quest.Add(previous);
            GenerateCollections(previous);
        }
    }

    private void GenerateCollections(GeneratorBuildingInfo building)
    {
        // Starts anew for each station: its first collection has no predecessor, not even the last
        // one of the station before.
        GeneratorCollectionQuestInfo? previous = null;
        foreach (var def in building.Def.CollectionQuestGroup)
        {
            previous = new GeneratorCollectionQuestInfo(building, def, _saveData.AddGetSegment_CollectionQuest(def.ID), previous);
            building.Add(previous);
        }
    }

    private GeneratorQuestInfo? CurrentQuest => _questInfosByChapter.GetValueOrDefault(Chapter.CurrentChapter);

    /// <summary>The station that wants something now.</summary>
    private GeneratorBuildingInfo? CurrentBuilding
    {
        get
        {
            // A rewarded station stays current until its show was watched: with 100 watched and
            // 110 rewarded but unseen, this gives 110. Null means that the chapter has no quest,
            // or that all its stations were watched. With no list the comparison is false and the
            // loop is skipped.
            var buildings = CurrentQuest?.BuildingInfos;
            for (var i = 0; i < buildings?.Count; i++)
                if (!buildings[i].IsWatchedDirect)
                    return buildings[i];
            return null;
        }
    }

    /// <summary>
    /// A station missing from the table gets -1.
    /// </summary>
    private static int GetZoneID(GeneratorBuildingInfo building) => s_zones.GetValueOrDefault(building.ID, -1);

    private void ReserveSave() => _saveData.ReserveSave(RESERVE_SAVE_SEC);

    private void RefreshField(GeneratorBuildingInfo building)
    {
        // A handler may be missing or its object already gone, and then there is nothing to
        // redraw.
        _handlersByBuildingID.GetValueOrDefault(building.ID).Alive()?.Refresh();
        _shipHandler.Alive()?.Refresh();
    }

    private void UpdateStatus()
    {
        // Stands before the early return, so that offers are still refreshed when no station is
        // active.
        UpdateOffers();
        if (CurrentBuilding is not { IsActivated: true } building)
            return;
        UpdateRefineStatus(building);
        UpdateCollectionGuideStatus(building);
    }
}

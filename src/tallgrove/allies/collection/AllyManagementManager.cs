/*
 * Holds the ally instances and answers the rest of the game about them through static queries,
 * which give null, false or 0 while nothing is loaded. OnPreInit reads the save data, builds slots
 * and allies, counts the ownership bonuses, publishes the manager in s_loaded, and then makes the
 * screen and registers its tab. OnPostInit recovers an interrupted onboarding and listens to
 * currency changes. OnRelease takes the listeners and the tab away again and clears s_loaded.
 */
namespace Tallgrove.Allies;

/// <summary>The player's friends: who has joined, how far they have grown, and who comes along.</summary>
public sealed partial class AllyManagementManager : ManagerBase<AllyManagementManager>
{
    /// <summary>
    /// Recorded with the interaction event when the screen opens, and looked up again by the tab's
    /// condition in OnPreInit; both must use the same number.
    /// </summary>
    private const int ALLY_CAVE_BUILDING_ID = 13;
    private const float SAVE_DELAY = 0.3f;
    private const float TOAST_SECONDS = 2;

    /// <summary>From the moment on when friends and beds stand, also while the rest is still being made.</summary>
    private static AllyManagementManager? s_loaded;

    /// <summary>
    /// Filled by AddInst: first the allies with a saved record, in saved order, then the others in
    /// the order of StaticsAlly. An instance that is not valid is left out, so a known definition
    /// may still be missing here.
    /// </summary>
    private readonly OrderedDictionary<int, IAllyInst> _allyDict = [];
    private AllyManagementSaveData _saveData = null!;
    private AllyManagementViewController? _viewController;
    private bool _isViewOpened;

    public static event Action? EvtEquipBegin;
    public static event Action? EvtEquipEnd;
    public static event Action? EvtUnequipBegin;
    public static event Action? EvtUnequipEnd;
    public static event Action? EvtShowView;
    public static event Action? EvtHideView;
    public static event Action<IAllyInst>? EvtLevelUpDone;
    public static event Action? EvtNotificationStateChanged;
    public static event Action? EvtAllyAdd;

    /// <summary>The place of the bed among all, from 0.</summary>
    public static event Action<int>? EvtSlotUnlocked;

    /// <summary>The player looks at them.</summary>
    public static bool IsVisibleView { get; private set; }

    /// <summary>
    /// Falls back to Instance while s_loaded is null, that is before CreateDataInstances ends and
    /// after OnRelease.
    /// </summary>
    internal static AllyManagementManager? Loaded => s_loaded ?? Instance;

    /// <summary>
    /// Static fields and event listeners outlive a manager, so a restart has to empty them by hand.
    /// A new static event must be added to this list, or listeners from before the restart would
    /// stay attached.
    /// </summary>
    static AllyManagementManager() =>
        Restart.Register(() =>
        {
            (s_loaded, IsVisibleView) = (null, false);
            (EvtEquipBegin, EvtEquipEnd, EvtUnequipBegin, EvtUnequipEnd, EvtShowView, EvtHideView) = (null, null, null, null, null, null);
            (EvtLevelUpDone, EvtNotificationStateChanged, EvtAllyAdd, EvtSlotUnlocked) = (null, null, null, null);
        });

    // ---- asked by everybody

    public static IReadOnlyDictionary<int, IAllyInst>? AllySet => Loaded?._allyDict;

    /// <summary>
    /// Logs an error both for a missing manager and for an unknown ID. To ask about an ID that may
    /// not exist, IsCollected and IsNewAlly answer false without logging.
    /// </summary>
    public static IAllyInst? GetAlly(int allyID)
    {
        if (Loaded is not { } manager)
            Log.Error("동료 데이터가 존재하지 않습니다.");
        else if (manager._allyDict.TryGetValue(allyID, out var ally))
            return ally;
        else
            manager.Logger.Error(nameof(GetAlly), $"AllyID({allyID})에 해당하는 동료는 존재하지 않습니다.");
        return null;
    }

    /// <summary>Also those who have not joined yet.</summary>
    public static List<IAllyInst>? GetAllies()
    {
        // The list is a copy that the caller may sort or filter, but the allies in it are the
        // manager's own instances.
        if (Loaded is { } manager)
            return [.. manager._allyDict.Values];
        Log.Error("동료 데이터가 존재하지 않습니다.");
        return null;
    }

    public static bool IsCollected(int allyID) => Loaded?._allyDict.GetValueOrDefault(allyID)?.IsCollected ?? false;

    public static bool IsNewAlly(int allyID) => Loaded?._allyDict.GetValueOrDefault(allyID)?.IsNew ?? false;

    /// <summary>It is away on an expedition.</summary>
    public static bool IsAllyDispatching(int allyID) => ExpeditionManager.IsAllyOnExpedition(allyID);

    public static int CountOfCollectedAlly => Sum(static ally => 1);
    public static int AllyLevelSum => Sum(static ally => ally.Level);

    public static int GetTotalAllyLevel() => AllyLevelSum;

    public static int GetTotalAllyExp() => Sum(static ally => ally.GetTotalExp);

    public static int GetAmountOfAllyByRarity(EAllyRarityType rarity) => Sum(ally => ally.RarityType == rarity ? 1 : 0);

    public static bool HasAllyOfRarity(EAllyRarityType rarity) => GetAmountOfAllyByRarity(rarity) > 0;

    /// <summary>
    /// A sum and not a single level: two collected allies of this rarity at levels 4 and 7 give 11.
    /// </summary>
    public static int GetLevelByRarity(EAllyRarityType rarity) => Sum(ally => ally.RarityType == rarity ? ally.Level : 0);

    /// <summary>
    /// Skips allies that are not collected, so the functions passed in need no such check. With
    /// collected allies at levels 3 and 5 and an uncollected one at level 1, AllyLevelSum is 8 and
    /// CountOfCollectedAlly is 2.
    /// </summary>
    private static int Sum(Func<IAllyInst, int> count)
    {
        var sum = 0;
        if (Loaded is { } manager)
            foreach (var ally in manager._allyDict.Values)
                if (ally.IsCollected)
                    sum += count(ally);
        return sum;
    }

    /// <summary>Somebody is new, or can grow.</summary>
    public static bool ShouldShowNotification()
    {
        // An ally on an expedition does not count, even if it is new or could be upgraded. The
        // first match ends the search.
        if (Loaded is { } manager)
            foreach (var ally in manager._allyDict.Values)
                if ((ally.IsNew || ally is { IsCollected: true, IsMaxLevel: false, IsUpgradable: true }) && !IsAllyDispatching(ally.ID))
                    return true;
        return false;
    }

    public static void NotifyNotificationStateChanged() => Guard.TellAll(EvtNotificationStateChanged);

    // ---- life

    protected override bool OnPreInit()
    {
        // Without save data it stops before anything is built or hooked up, which is why OnRelease
        // must cope with a missing view controller.
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "SaveData가 존재하지 않습니다.");
            return false;
        }
        // The data comes first, because CreateViewController hands over the slots and the ally
        // dictionary.
        CreateDataInstances();
        CreateViewController();
        QuestManager.OnShowAllyManagementView += OnShowAllyManagementView;
        // The tab's condition asks whether the cave interaction was ever recorded, which
        // OnShowView does itself. The last function decides about the tab's dot.
        TabViewManager.RegisterTabContext(
            ETabContentType.Ally_Cave,
            onDone => ShowView(isSkipAnimation: true, onDone),
            () => OnTryClose(isSkipAnimation: true),
            static () => EventCollector.HasEventCountWithParam(EGlobalEventType.Building_Interaction, ALLY_CAVE_BUILDING_ID),
            ShouldShowNotification
        );
        return true;
    }

    protected override bool OnPostInit()
    {
        TryRecoverInterruptedAllyOnboarding();
        // Removing before adding keeps a single subscription even if this runs twice; removing a
        // handler that is not there does nothing.
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
        CurrencyManager.OnAddCurrencyAmount += OnAddCurrencyAmount;
        return true;
    }

    protected override void OnRelease()
    {
        QuestManager.OnShowAllyManagementView -= OnShowAllyManagementView;
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
        TabViewManager.UnregisterTabContext(ETabContentType.Ally_Cave);
        _viewController?.Release();
        AllyOnboardingManager.Release();
        AllyOwnershipEffect.Release();
        (s_loaded, IsVisibleView) = (null, false);
    }

    private void CreateDataInstances()
    {
        InitSlots();
        InitAllies();
        PutTeamRight();
        SyncSlotEvent();
        // Init must come before RecalculateAll, which returns without counting while its cache is
        // null, and both need the allies from InitAllies.
        AllyOwnershipEffect.Init();
        AllyOwnershipEffect.RecalculateAll(_allyDict, notifyChanged: false);
        // Set before NotifyChanged, so that whoever recalculates stats in answer can already reach
        // the allies through Loaded. For the same reason RecalculateAll above is told not to
        // notify.
        s_loaded = this;
        PlayerStatManager.NotifyChanged();
    }

    /// <summary>
    /// Those whom the player has, and then all others. Records of nobody stay in the document, for a version that knows them.
    /// </summary>
    private void InitAllies()
    {
        foreach (var segment in _saveData.Allies)
            if (StaticsAlly.GetDef(segment.AllyID) is { } def)
                AddInst(segment, def);
            else
                Logger.Warning(nameof(InitAllies), $"Ally ID({segment.AllyID})에 해당하는 스태틱 데이터가 존재하지 않습니다.");
        // Gives each definition without an instance a record with default values, at level 1 and
        // not collected. This adds to the collection that the loop above enumerates, so the two
        // loops cannot be merged.
        foreach (var def in StaticsAlly.GetAll())
            if (!_allyDict.ContainsKey(def.ID))
                AddInst(_saveData.GetOrGenerateAllySegment(def.ID), def);
        Logger.Log(nameof(InitAllies), "동료 데이터 로드 완료");
    }

    private void AddInst(AllySaveSegment segment, AllyDef def)
    {
        var ally = new AllyInst(segment, def, IsEquippedAlly, IsEquippableAlly, IsSatisfyCurrency);
        if (!ally.IsValid)
        {
            Logger.Warning(nameof(AddInst), $"Ally ID({def.ID})에 해당하는 AllyInst가 유효하지 않습니다.");
            return;
        }
        // Only reports the difference; the record itself is not rewritten here.
        if (segment.Level != ally.Level || segment.Exp != ally.Exp)
            Logger.Warning(
                nameof(AddInst),
                $"The record of {def.Name} says level {segment.Level} with {segment.Exp} cards: level {ally.Level} with {ally.Exp} counts"
            );
        // Reports each level up to the present one, so that none is missing for allies who grew
        // earlier: level 3 reports 1, 2 and 3. An ally at level 1 reports nothing.
        for (var level = 1; ally.Level > 1 && level <= ally.Level; level++)
            EventCollector.CountOnce(EGlobalEventType.Ally_FirstAchieveLevel, level);
        // Add throws on a key that is already there. Saved segments are unique by ID, and the
        // second loop of InitAllies checks ContainsKey first.
        _allyDict.Add(def.ID, ally);
    }

    /// <summary>
    /// Unknown and Ads never count as affordable, and CurrencyManager is not even asked about them.
    /// </summary>
    private static bool IsSatisfyCurrency(ECurrencyType type, int price) =>
        type is not (ECurrencyType.Unknown or ECurrencyType.Ads) && CurrencyManager.CanAffordCost(type, price);

    /// <summary>
    /// More currency can make an ally upgradable, so the dot is announced anew each time, while the
    /// costs are redrawn only if the screen is showing.
    /// </summary>
    private void OnAddCurrencyAmount(ECurrencyType type, int amount)
    {
        NotifyNotificationStateChanged();
        if (_viewController is { IsShow: true })
            _viewController.RefreshUpgradeCostInfo();
    }

    private static void ShowToast(string localeKey) => IngameToastMessage.Show(localeKey.Locale(), TOAST_SECONDS);
}

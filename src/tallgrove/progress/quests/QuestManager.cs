/*
 * Builds one QuestInst for each valid row of the chosen quest group, files them by number, by kind
 * of goal and by kind of reward, and then gives each the state that QuestSaveData remembers. The
 * static questions read these indexes through the running instance and answer false, null or empty
 * before it is initialised. Events reach the quests through the hooks handed to QuestInst.Init,
 * which must be in place before the quests are built. Cards for running quests come with
 * SetupQuestView, once the field is there. OnRelease undoes this: tickets, quests, cards, popup,
 * then the static listeners.
 */
namespace Tallgrove.Progress;

/// <summary>Runs the player's quests: puts them on the screen, keeps them, pays them, and tells others what became of them.</summary>
public sealed partial class QuestManager : ManagerBase<QuestManager>
{
    private const int SUB_QUEST_START_ID = 10;
    private const int V2_UI = 1;
    private const float NEXT_SAVE_RESERVATION_TIME = 1;
    private const float NEXT_SAVE_RESERVATION_LOSSY_TIME = 3;
    private const double INTERVAL_AD_TRIGGER_DELAY_TIME = 1;

    /// <summary>Those of the stations, which can be skipped as a whole.</summary>
    private static readonly int[] GENERATOR_SKIP_QUEST_IDS = [5000, 5001, 5002, 5003, 5010, 5011, 5012, 5013, 5020, 5021, 5022, 5023];

    private static SceneObject? _playerTF;
    private static bool DEV_enableQuestCheat;

    private readonly Dictionary<int, QuestInst> _questInstDictByUniqueID = [];
    private readonly Dictionary<EGlobalEventType, List<QuestInst>> _questInstsDictByCompletionType = [];
    private readonly Dictionary<ERewardType, HashSet<int>> _rewardParamSetByType = [];
    /// <summary>
    /// One buffer, refilled by Collect. Whoever wants to keep an answer must copy it.
    /// </summary>
    private readonly List<IQuestViewInst> _activeQuestInsts = [];
    private readonly List<ScheduleTicket> _questPopupTickets = [];
    private readonly List<ScheduleTicket> _questDirectingTickets = [];
    private readonly QuestCardViewController _questCardViewController = new();
    private QuestSaveData _saveData = null!;
    private QuestGroupData _questGroupData = null!;
    private IQuestPopup? _questPopup;
    private bool _isUIV2;
    /// <summary>
    /// Turns true at the end of SetupQuestView, when the running quests have their cards and these
    /// are sorted.
    /// </summary>
    private bool _isQuestViewReady;

    /// <summary>What a quest asks for, and which quest: it begins, is fulfilled or is over.</summary>
    public static event Action<EGlobalEventType, int>? OnChangeQuestStatus;

    /// <summary>A quest wants the player to buy something there.</summary>
    public static event Action<EGlobalEventType>? OnShowUpgradeView;
    public static event Action? OnShowAllyManagementView;

    /// <summary>The station with that building is to be shown.</summary>
    public static event Action<int>? FocusGeneratorQuestTarget;

    /// <summary>
    /// Static members outlive an instance, so a restart has to empty them here. OnRelease also
    /// drops the player and the listeners but leaves the cheat flag as it is.
    /// </summary>
    static QuestManager() =>
        Restart.Register(static () =>
        {
            (_playerTF, DEV_enableQuestCheat) = (null, false);
            ForgetListeners();
        });

    public static bool DEV_EnableQuestCheat
    {
        // The flag can be set in any build but reads as true in a development build alone.
        get => BuildSetting.IS_DEV && DEV_enableQuestCheat;
        set => DEV_enableQuestCheat = value;
    }

    // ---- questions

    public static bool IsCompleted(int questID) => Find(questID) is { IsCompleted: true };

    public static bool HasQuest(int questID) => Find(questID) is not null;

    public static bool IsQuestActivated(int questID) => Find(questID) is { State: EQuestState.Activated };

    /// <summary>Some quest of this player pays such a thing.</summary>
    public static bool HasRewardParam(ERewardType type, Func<int, bool>? predicate) =>
        IsInited && predicate is not null && Instance!._rewardParamSetByType.TryGetValue(type, out var found) && found.Any(predicate);

    public static IEnumerable<RenewalQuestData> GetSelectedQuestData() => IsInited ? Instance!._questGroupData.DataByUniqueID.Values : [];

    public static bool HasActiveQuestByCompletionType(EGlobalEventType type) => HasOpen(type, static _ => true);

    public static bool HasActiveAbilityUpgradeQuest() =>
        HasActiveQuestByCompletionType(EGlobalEventType.Upgrade)
        || HasActiveQuestByCompletionType(EGlobalEventType.Upgrade_SpecificAbility);

    /// <summary>Those that are still to be done. The list is used again for the next question.</summary>
    public static List<IQuestViewInst>? GetActiveQuestInsts(EGlobalEventType type) =>
        IsInited ? Instance!.Collect(type, static quest => !quest.CompletionFulfilled) : null;

    /// <summary>
    /// Null means either that the manager is not initialised or that no valid quest has this
    /// number. The questions above turn both into false.
    /// </summary>
    private static QuestInst? Find(int questID) => IsInited ? Instance!._questInstDictByUniqueID.GetValueOrDefault(questID) : null;

    private static bool HasOpen(EGlobalEventType type, Func<QuestInst, bool> filter)
    {
        if (!IsInited || !Instance!._questInstsDictByCompletionType.TryGetValue(type, out var quests))
            return false;
        // A fulfilled quest stays Activated while it waits to be claimed, so the state alone would
        // also find quests with nothing left to do.
        foreach (var quest in quests)
            if (quest is { State: EQuestState.Activated, CompletionFulfilled: false } && filter(quest))
                return true;
        return false;
    }

    private List<IQuestViewInst>? Collect(EGlobalEventType type, Func<QuestInst, bool> filter)
    {
        // A kind of goal that no quest has gives null, while a known kind without a match gives an
        // empty list. Callers must be ready for both.
        if (!_questInstsDictByCompletionType.TryGetValue(type, out var quests))
            return null;
        _activeQuestInsts.Clear();
        foreach (var quest in quests)
            if (quest.State == EQuestState.Activated && filter(quest))
                _activeQuestInsts.Add(quest);
        return _activeQuestInsts;
    }

    // ---- the chapter

    public static void BindPlayerTF(SceneObject? playerTF) => _playerTF = playerTF;

    public static void SetVisibilityPanelView(bool isVisible)
    {
        if (!IsInited)
            return;
        if (isVisible)
            Instance!._questCardViewController.ShowQuestCardCanvas();
        else
            Instance!._questCardViewController.HideQuestCardCanvas();
    }

    /// <summary>Lets something else be read in the cards' place for a moment.</summary>
    public static void FadeCards(float alpha) => Existing?._questCardViewController.FadeCards(alpha);

    /// <summary>The field is there: friends get their quests, and the cards come.</summary>
    public static void SetupQuestView()
    {
        if (Instance is not { } manager)
            return;
        manager._questCardViewController.ShowQuestCardCanvas();
        // Every quest looks for its owner, also those that have not begun, but a card goes to the
        // activated ones alone.
        foreach (var quest in manager._questInstDictByUniqueID.Values)
        {
            quest.TryBindOwnerNpc();
            if (quest.State == EQuestState.Activated)
                manager.ShowCard(quest);
        }
        // Sorting once after the loop is enough, as the dictionary's order says nothing about
        // priority.
        manager._questCardViewController.SortCardsByPriority();
        manager._isQuestViewReady = true;
    }

    public static void SaveImmdiately() => Existing?._saveData.Save();

    public static void Print() => Existing?._saveData.Print();

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        var saveData = SaveDataManager.GetData<QuestSaveData>();
        // Errors may be reported even when quests were found, so they are logged before the result
        // is looked at. Without quests the method leaves before it has subscribed to anything.
        var hasQuests = QuestConditionOverrideInitializer.TryInitialize(saveData, out var group, out var errors);
        foreach (var error in errors)
            Log.Error($"[{nameof(QuestManager)}] {error}");
        if (!hasQuests)
            return false;
        (_saveData, _questGroupData) = (saveData!, group!);
        // The event is static and would keep this manager alive, so OnRelease has to take the
        // handler off again.
        QuestInst.EvtOnEnterOwnerNpc += OnEnterOwnerNpc;
        // The quests share these hooks for listening, for their conditions, for the saved count
        // and for reporting back. This has to come before GenerateQuestInstDict, which builds the
        // quests and sets their states.
        QuestInst.Init(
            EventCollector.RegistListener,
            EventCollector.UnregistListener,
            CreateActivationConditions,
            _saveData.GetQuestProgression,
            EventCollector.GetEventCountWithParam,
            OnProceed,
            OnQuestActivate
        );
        // Without a remote value the default 0 is used, which selects the older cards and popup.
        // Exactly 1 selects the second version.
        _isUIV2 = RemoteConfigCacher.GetInt(RemoteConfig.QUEST_UI_VER, 0) == V2_UI;
        if (_isUIV2)
            _questCardViewController.InitV2(OnClickPanelDetail, OnClickPanelPopupV2, OnCompleteQuest, DEV_CompleteQuest);
        else
            _questCardViewController.Init(OnClickPanelDetail, OnCompleteQuest, DEV_CompleteQuest);
        // Setting the states can already pay a quest and begin another, so the hooks and the card
        // controller are made ready first.
        GenerateQuestInstDict();
        _questPopup = CreatePopup();
        return true;
    }

    /// <summary>
    /// Gives null when the popup cannot be created, and initialisation goes on regardless, so users
    /// of _questPopup must allow for null. The older popup can complete a quest and remove its card
    /// itself; the second version gets the detail callback alone.
    /// </summary>
    private IQuestPopup? CreatePopup()
    {
        if (_isUIV2)
            return PopupManager.TryCreatePopup<QuestPopupV2>(new QuestPopupV2.PopupContext(OnClickPopupDetail), out var page) ? page : null;
        return PopupManager.TryCreatePopup<QuestPopup>(
            new QuestPopup.PopupContext(OnClickPopupDetail, OnCompleteQuest, _questCardViewController.RemoveCardImmediate),
            out var popup
        )
            ? popup
            : null;
    }

    /// <summary>
    /// Waiting tickets are cancelled first, so that none comes up for a quest that is being
    /// removed. The quests are removed while the hooks from QuestInst.Init are still there, and
    /// QuestInst.Release follows after them.
    /// </summary>
    protected override void OnRelease()
    {
        foreach (var ticket in _questDirectingTickets.Concat(_questPopupTickets))
            ticket.Cancel();
        foreach (var quest in _questInstDictByUniqueID.Values)
            quest.Remove();
        _questInstDictByUniqueID.Clear();
        QuestInst.EvtOnEnterOwnerNpc -= OnEnterOwnerNpc;
        _questCardViewController.Release();
        PopupManager.DestroyPopup(ref _questPopup);
        QuestInst.Release();
        ForgetListeners();
        _playerTF = null;
    }

    /// <summary>
    /// Setting an event to null drops all its subscribers at once, so they need not unsubscribe one
    /// by one.
    /// </summary>
    private static void ForgetListeners() =>
        (OnChangeQuestStatus, OnShowUpgradeView, OnShowAllyManagementView, FocusGeneratorQuestTarget) = (null, null, null, null);

    /// <summary>
    /// Works in two passes. All quests are built and indexed first and get their states afterwards,
    /// so that a quest paid in the second pass finds the one it begins, even if that stands later
    /// in the group.
    /// </summary>
    private void GenerateQuestInstDict()
    {
        foreach (var row in _questGroupData.DataByUniqueID.Values)
        {
            // The definition is fetched by the row's id, but the quest is kept under its UniqueID.
            // The two numbers must not be mixed up.
            var quest = new QuestInst(StaticsQuest.Get(row.id));
            // An invalid quest enters no index, so HasQuest answers false for it.
            if (!quest.IsValid)
                continue;
            _questInstDictByUniqueID[quest.UniqueID] = quest;
            _questInstsDictByCompletionType.AddTo(quest.CompletionType, quest);
            // The parameters form a set, so several quests with the same reward leave one entry
            // for HasRewardParam to test.
            var parameters = _rewardParamSetByType.GetOrAdd(quest.Reward.Type, static _ => []);
            parameters.Add(quest.Reward.Param);
        }
        // Concerns a save with neither a begun nor a completed quest. It has to happen before the
        // loop below reads the states.
        if (!_saveData.HasQuestProgress)
            RememberCompleted();
        foreach (var quest in _questInstDictByUniqueID.Values) // one that is paid at once may begin another
        {
            var state = _saveData.GetQuestState(quest.UniqueID);
            quest.SetState(ref state);
        }
    }

    /// <summary>
    /// A group that does not exist gives an empty list, not null. Conditions marked as faulty are
    /// left out, so a quest with three conditions of which one is faulty waits for the other two.
    /// </summary>
    private List<Condition> CreateActivationConditions(int questID, int groupID)
    {
        var conditions = new List<Condition>();
        foreach (var def in StaticsQuestCondition.GetGroup(groupID) ?? Enumerable.Empty<QuestConditionDef>())
            if (!_questGroupData.IsFaultyCondition(def.ID))
                conditions.Add(new Condition(def.ConditionType, def.Param, def.Count));
        return conditions;
    }
}

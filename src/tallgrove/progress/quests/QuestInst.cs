/*
 * Leads one quest from waiting for its conditions to completion. SetState takes up the saved
 * state: a deactivated quest listens until its activation conditions are met, then
 * GetReadyToActivate either starts it or offers it at its NPC, whose OnEnter runs Activate and
 * Receive. Proceed counts events and, once the goal is met, waits at the NPC, completes the quest
 * if AutoComplete is set, or does both. The static delegates from Init serve all quests and must
 * be there before SetState: without a condition source the list is empty and the quest counts as
 * ready.
 */
namespace Tallgrove.Progress;

/// <summary>A quest of this player: waits for its conditions, counts, and knows whose it is. Others save, show and pay it.</summary>
public sealed class QuestInst : IQuestViewInst
{
    private static Func<int, int, List<Condition>>? GetCondListByQuest;
    private static Action<EGlobalEventType, Action<IEventInfo>>? _registEvtListenerAction;
    private static Action<EGlobalEventType, Action<IEventInfo>>? _unregistEvtListenerAction;
    private static Action<int>? _onActivate;
    private static Action<int>? _onProceed;
    private static Func<int, int>? GetCountFromUserData;

    /// <summary>Those that wait at a friend, for testers.</summary>
    private static readonly List<QuestInst> DEV_MainQuests = Restart.Emptied(new List<QuestInst>());

    private readonly QuestDef? _def;
    private readonly QuestCompletionCondition _completionCond;
    private readonly RewardInfo _reward;
    /// <summary>
    /// Null when the quest is not waiting. CheckActivatonCond then finds nothing to start, and
    /// StopWaiting nothing to take off.
    /// </summary>
    private List<Condition>? _activationConds;
    private NPC? _ownerNpc;
    private EQuestState _state;
    /// <summary>
    /// Set when the conditions are met and not taken back. It stops CheckActivatonCond from
    /// starting the quest twice, and tells TryBindOwnerNpc that an offer is due once the NPC is
    /// there.
    /// </summary>
    private bool _isReady;

    /// <summary>The player comes back to the friend for whom he did it.</summary>
    public static event Action<QuestInst>? EvtOnEnterOwnerNpc;

    static QuestInst() => Restart.Register(Release);

    public QuestInst(QuestDef? def)
    {
        _def = def;
        if (def is null)
            Log.Error($"[{nameof(QuestInst)}] QuestDef is null.");
        // Without a definition type and param become 0, so a completion condition exists in any
        // case and the properties can read it.
        var (type, param) = ((EGlobalEventType)(def?.CompletionCondTypeValue ?? 0), def?.CompletionCondParam ?? 0);
        var isTargetGone = QuestHelper.IsTargetGone(type, param);
        if (isTargetGone)
            Log.Warning($"[{nameof(QuestInst)}] {type} {param} does not exist: the quest {UniqueID} asks for nothing");
        // A goal whose target is gone gets a count of 0, so that the player is not asked for
        // something he cannot find.
        _completionCond = new QuestCompletionCondition(
            type,
            param,
            isTargetGone ? 0 : def?.CompletionCondCount ?? 0,
            def?.CountSinceActivation ?? false
        );
        // With an undefined reward type IsValid stays false and the reward stays at its default,
        // so Reward has a meaning only when IsValid is true.
        IsValid = def is not null && Enum.IsDefined((ERewardType)def.RewardTypeValue);
        if (IsValid)
            _reward = new RewardInfo((ERewardType)def!.RewardTypeValue, def.RewardParam, def.RewardValue);
    }

    public static void Init(
        Action<EGlobalEventType, Action<IEventInfo>> registEvtListener,
        Action<EGlobalEventType, Action<IEventInfo>> unregistEvtListener,
        Func<int, int, List<Condition>> getCondListByQuest,
        Func<int, int> getCountFromUserData,
        Func<EGlobalEventType, int, int> getCountFromEventCollector,
        Action<int> onProceed,
        Action<int> onActivate
    )
    {
        _registEvtListenerAction = registEvtListener;
        _unregistEvtListenerAction = unregistEvtListener;
        GetCondListByQuest = getCondListByQuest;
        GetCountFromUserData = getCountFromUserData;
        (Condition.GetCountFromEventCollector, _onProceed, _onActivate) = (getCountFromEventCollector, onProceed, onActivate);
    }

    /// <summary>
    /// Afterwards the calls through these delegates do nothing. Quests that still wait have to be
    /// removed before, since StopWaiting could no longer take off their listeners.
    /// </summary>
    public static void Release()
    {
        (_registEvtListenerAction, _unregistEvtListenerAction, GetCondListByQuest, GetCountFromUserData) = (null, null, null, null);
        (Condition.GetCountFromEventCollector, _onProceed, _onActivate, EvtOnEnterOwnerNpc) = (null, null, null, null);
        DEV_MainQuests.Clear();
    }

    // ---- what it is

    public int UniqueID => _def?.UniqueID ?? 0;
    public bool IsValid { get; }
    public bool AutoComplete => _def?.AutoComplete ?? false;
    public EQuestState State => _state;
    public bool IsCompleted => _state == EQuestState.Completed;

    /// <summary>Nothing holds it back but that the field is not there yet.</summary>
    public bool IsPendingActivation { get; private set; }

    /// <summary>What it comes to now: some grow with the player.</summary>
    public RewardInfo Reward
    {
        get
        {
            RewardHelper.GetFinal(_reward, out var type, out var param, out var value);
            return new RewardInfo(type, param, value);
        }
    }

    public NPC? OwnerNpc => _ownerNpc.Alive();
    public int OwnerNpcID => _def?.OwnerNpcID ?? -1;
    /// <summary>
    /// Both 0 and the -1 of a quest without a definition mean that no NPC hands it out.
    /// </summary>
    public bool HasValidNpcID => OwnerNpcID > 0;
    public bool HasOwnerNpcMono => _ownerNpc.Exists();
    public int Priority => _def?.Priority ?? 0;
    public bool FocusTargetOnActivate => _def?.FocusTargetOnActivate ?? false;
    public bool ShowPathOnActivate => _def?.ShowPathOnActivate ?? false;
    public bool ShowPopupOnActivate => _def?.ShowPopupOnActivate ?? false;
    public bool UseGuide => _def?.UseGuide ?? false;
    public bool Use_Hand_Onboarding => _def?.UseHandOnboarding ?? false;
    public EGlobalEventType CompletionType => _completionCond.Type;
    public int CompletionParam => _completionCond.Param;
    public int CompletionFulfillmentCount => _completionCond.FulfillmentCount;
    public int CompletionProgressionCount => _completionCond.ProgressionCount;
    public bool CompletionFulfilled => _completionCond.IsFulfilled;

    // ---- what it says

    public string MainLocaleKey => _def?.MainLocaleKey ?? "";
    public string SubLocaleKey => _def?.SubLocaleKey ?? "";
    public string DetailLocaleKey => _def?.DetailLocaleKey ?? "";
    public string ThumbnailPath => _def?.ThumbnailPath ?? "";

    public string Title
    {
        get
        {
            if (SubLocaleKey != "")
                return SubLocaleKey.Locale();
            var isHunt = CompletionType is EGlobalEventType.Kill or EGlobalEventType.Kill_SpecificEnemy or EGlobalEventType.UnlockZone_Kill;
            return (isHunt ? LocaleKey.QUEST_POPUP_TITLE_HUNT : LocaleKey.QUEST_POPUP_TITLE_QUEST).Locale();
        }
    }

    public string Description => DetailLocaleKey == "" ? CommonDescription : DetailLocaleKey.Locale();

    public string CommonDescription
    {
        get
        {
            if (StaticsQuestView.Get((int)CompletionType) is { } view)
                return QuestHelper.Describe(view, CompletionType, CompletionParam, CompletionFulfillmentCount);
            Log.Warning($"[{nameof(QuestInst)} - {nameof(CommonDescription)}] QuestViewData is null. (UniqueID: {UniqueID})");
            return "";
        }
    }

    // ---- what becomes of it

    /// <summary>Takes up what the player's document says, and tells what became of it.</summary>
    public void SetState(ref EQuestState state)
    {
        // Only a fresh quest, or one already in this very state, takes it up. Otherwise the
        // caller's value is left as it was.
        if (_state != EQuestState.Undefined && _state != state)
        {
            Log.Error($"[{nameof(QuestInst)} -  Init] QuestInst already have another state. (UniqueID: {UniqueID})");
            return;
        }
        _state = state;
        if (state == EQuestState.Activated)
        {
            BindOwner();
            Activate();
        }
        else if (state == EQuestState.Deactivated)
            WaitForConditions();
        // The state may have moved on meanwhile. A quest saved as Activated whose goal is already
        // met and which has AutoComplete runs through Proceed to Complete, and the caller gets
        // Completed back.
        state = _state;
    }

    private void WaitForConditions()
    {
        _activationConds = GetCondListByQuest?.Invoke(UniqueID, _def?.ActivationCondGroupID ?? 0) ?? [];
        foreach (var condition in _activationConds)
        {
            // Progress is brought up to date first, so that only conditions still open get a
            // listener.
            condition.SetProgression();
            if (condition.IsFulfilled)
                continue;
            condition.OnFulfilled += CheckActivatonCond;
            _registEvtListenerAction?.Invoke(condition.Type, condition.UpdateProgression);
        }
        // An empty list passes too, so a quest without conditions is ready at once.
        if (_activationConds.TrueForAll(static condition => condition.IsFulfilled))
            RestoreReadyToActivate();
    }

    public void RestoreReadyToActivate()
    {
        // With an NPC it can get ready at once, because the offer waits for the NPC anyway.
        // Without one it would start immediately, so it is held until ActivatePending is called.
        if (HasValidNpcID)
            GetReadyToActivate();
        else
            IsPendingActivation = true;
    }

    public void CheckActivatonCond()
    {
        // Runs whenever one condition is fulfilled. With two conditions the first call finds the
        // other still open, and the second call goes through.
        if (
            _state == EQuestState.Deactivated
            && !_isReady
            && (_activationConds?.TrueForAll(static condition => condition.IsFulfilled) ?? false)
        )
            GetReadyToActivate();
    }

    /// <summary>Begins, or waits at the friend who hands it out.</summary>
    public void GetReadyToActivate()
    {
        if (IsCompleted)
            return;
        // If the NPC is not there yet, nothing more happens below, and TryBindOwnerNpc uses this
        // flag to make the offer later.
        _isReady = true;
        StopWaiting();
        BindOwner();
        if (!HasValidNpcID)
        {
            // Activate comes first, so that the quest is already active when the ReceiveQuest
            // event is counted. OfferAtOwner adds its handlers in the same order.
            Activate();
            Receive();
        }
        else if (_ownerNpc.Exists())
            OfferAtOwner();
    }

    public void ActivatePending()
    {
        if (!IsPendingActivation)
            return;
        IsPendingActivation = false;
        GetReadyToActivate();
    }

    public void Activate()
    {
        if (IsCompleted)
            return;
        IsPendingActivation = false;
        StopWaiting();
        // The saved count has to be set before the NPC is dealt with, since CompletionFulfilled
        // below depends on it. Without a source it begins at 0.
        _completionCond.SetCompletionProgression(GetCountFromUserData?.Invoke(UniqueID) ?? 0);
        if (_ownerNpc.Exists())
        {
            if (!CompletionFulfilled)
                _ownerNpc.OnQuestActivate(UniqueID); // else he waits on: woken anew, he would greet the player again
            StopOffering(_ownerNpc);
        }
        // Proceed returns at once in any other state, so this must come before it. The call with
        // null then handles a goal that the restored count already meets, without waiting for an
        // event.
        _state = EQuestState.Activated;
        _onActivate?.Invoke(UniqueID);
        Proceed(null);
    }

    public void Receive() => EventCollector.AddEventCount(EGlobalEventType.ReceiveQuest, eventParam: UniqueID);

    /// <param name="info">None: looks at what is there already.</param>
    public void Proceed(IEventInfo? info)
    {
        // A null info skips the question whether the event concerns this goal; the state is tested
        // in either case.
        if (_state != EQuestState.Activated || info is not null && !_completionCond.IsAbout(info))
            return;
        if (info is not null)
            _completionCond.UpdateProgression(info);
        // The callback may complete the quest itself, so the state is asked again afterwards and
        // the NPC is not told of progress on a finished quest.
        _onProceed?.Invoke(UniqueID);
        if (IsCompleted)
            return; // paid on the way
        _ownerNpc.Alive()?.OnQuestProceed();
        if (!CompletionFulfilled)
            return;
        if (_ownerNpc.Exists())
            WaitAtOwner(_ownerNpc);
        // Comes after WaitAtOwner, because Complete takes the handler set there off again.
        if (AutoComplete)
            Complete();
    }

    /// <summary>It asks nothing and pays nothing.</summary>
    public void Complete()
    {
        // All handlers on the conditions and the NPC are taken off, so that a later visit does not
        // start the quest again or report its owner.
        StopWaiting();
        if (_ownerNpc.Exists())
        {
            _ownerNpc.OnQuestComplete(UniqueID);
            _ownerNpc.OnEnter -= OnEnterOwnerNpc;
            StopOffering(_ownerNpc);
        }
        (_state, IsPendingActivation) = (EQuestState.Completed, false);
        Log.Info($"[{nameof(QuestInst)} - {nameof(Complete)}] Quest is completed. (UniqueID: {UniqueID})");
    }

    /// <summary>It is not used afterwards.</summary>
    public void Remove()
    {
        StopWaiting();
        // The class does not add this listener itself, but takes it off here under the completion
        // type.
        EventCollector.UnregistListener(CompletionType, Proceed);
        if (_ownerNpc.Exists())
        {
            StopOffering(_ownerNpc);
            _ownerNpc.OnEnter -= OnEnterOwnerNpc;
        }
    }

    // ---- at its friend

    /// <summary>The friends of a chapter have come.</summary>
    public void TryBindOwnerNpc()
    {
        if (IsCompleted || !HasValidNpcID || _ownerNpc.Exists())
            return;
        BindOwner();
        if (!_ownerNpc.Exists())
            return;
        // Catches up on what the NPC missed while he was absent: a fulfilled goal waits for the
        // player's return, an active one is announced, and a ready one is offered. A quest still
        // waiting for its conditions is only bound.
        if (_state == EQuestState.Activated && CompletionFulfilled)
            WaitAtOwner(_ownerNpc);
        else if (_state == EQuestState.Activated)
            _ownerNpc.OnQuestActivate(UniqueID);
        else if (_isReady)
            OfferAtOwner();
    }

    /// <summary>
    /// If no NPC is found the field becomes null, so an earlier one is not kept.
    /// </summary>
    private void BindOwner() => _ownerNpc = NPC.TryGetNPC(OwnerNpcID, out var npc) ? npc : null;

    private void OfferAtOwner()
    {
        // Both callers have made sure that the NPC exists.
        _ownerNpc!.OnQuestReady(UniqueID);
        _ownerNpc.OnEnter += Activate;
        _ownerNpc.OnEnter += Receive;
        DEV_MainQuests.Add(this);
    }

    private void StopOffering(NPC owner)
    {
        // Taking off a handler that was not added does nothing, so this may also be called for a
        // quest that was not on offer, as when a saved active quest is restored.
        owner.OnEnter -= Activate;
        owner.OnEnter -= Receive;
        DEV_MainQuests.Remove(this);
    }

    private void WaitAtOwner(NPC owner)
    {
        owner.OnQuestCondFulfilled(UniqueID);
        owner.OnEnter += OnEnterOwnerNpc;
    }

    private void OnEnterOwnerNpc() => Guard.TellAll(EvtOnEnterOwnerNpc, this);

    private void StopWaiting()
    {
        foreach (var condition in _activationConds ?? [])
        {
            condition.OnFulfilled -= CheckActivatonCond;
            _unregistEvtListenerAction?.Invoke(condition.Type, condition.UpdateProgression);
        }
        // Makes a second call harmless, which is needed because GetReadyToActivate and then
        // Activate or Complete each call this.
        _activationConds = null;
    }

    /// <summary>Does the work of the quests that wait at a friend, up to the first that takes a level.</summary>
    public static void DEV_ActivateAllMainQuests()
    {
        // Works on a copy, because Activate takes the quest out of the list through StopOffering
        // while the loop is running.
        foreach (var quest in DEV_MainQuests.ToArray())
        {
            if (quest.State == EQuestState.Deactivated)
            {
                quest.Activate();
                quest.Receive();
            }
            // What is left goes out as one event: a goal of 10 with 3 done sends 7. A quest with
            // nothing left ends the whole run too, not just its own turn.
            var missing = quest.CompletionFulfillmentCount - quest.CompletionProgressionCount;
            if (quest.CompletionType == EGlobalEventType.LevelUp || missing < 1)
                return;
            EventCollector.AddEventCount(quest.CompletionType, missing, quest.CompletionParam);
        }
    }
}

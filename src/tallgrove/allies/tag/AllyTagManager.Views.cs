/*
 * Builds and releases what the player sees of the tag, and handles the choice of a friend.
 * CreateViews makes the popup and the button and registers the tab; the world stage follows at the
 * first OnShowView and is hidden, not destroyed, when the popup closes. The views get functions
 * instead of the manager, so they read its state live. Choices come in through OnChangeTagAlly and
 * end in ChangeReadyAlly, which stores them and updates stage and popup.
 */
namespace Tallgrove.Allies;

public sealed partial class AllyTagManager
{
    private const string BUTTON_ORIGIN_PATH = "AllyTag/AllyTagButton";
    private const string WORLD_ORIGIN_PATH = "AllyTag/AllyTagWorld";
    private const int ALLY_TAG_ONB_ID = 2003;

    private AllyTagPopup? _popup;
    private AllyTagButton? _button;
    private AllyTagWorld? _world;
    private OnboardingRunTimeTask_Walk? _walk;

    public static bool IsOnboardingPlaying => RenewOnboardingManager.IsPlaying(ALLY_TAG_ONB_ID);
    public static bool IsShowingView => Loaded is { _popup.IsShowing: true };

    /// <param name="onShow">Also when there is nothing to show.</param>
    public static void ShowView(bool isSkipAnimation = false, Action? onShow = null)
    {
        if (Instance is { _popup: not null } manager)
            manager.OnShowView(isSkipAnimation, onShow);
        else
            onShow?.Invoke();
    }

    private void CreateViews()
    {
        // An existing popup means that the views are built already. Without an ally set, or if the
        // popup fails below, there is neither button nor tab.
        if (_popup is not null || AllyManagementManager.AllySet is not { } allySet)
            return;
        var context = new AllyTagPopup.PopupContext
        {
            AllySet = allySet,
            EvtChangeTagAlly = OnChangeTagAlly,
            EvtGetTagAlly = GetReadyAlly,
            IsAllyDispatching = ExpeditionManager.IsAllyOnExpedition,
        };
        if (!PopupManager.TryCreatePopup(context, out _popup))
            return;
        // The lambdas are asked again at each read, so the button follows the timers, the video
        // count and the limit without being told.
        if (ObjectUtil.LoadAndInstantiate<AllyTagButton>(BUTTON_ORIGIN_PATH, null).Exists(out _button))
            _button.Init(
                new AllyTagButton.IngameButtonContext(
                    OnTryTag,
                    () => IsPlayTagTime,
                    () => IsPlayCoolTime,
                    () => _currTaggingTime,
                    () => _currCoolTime,
                    () => TagLength,
                    () => CanPlayRV,
                    () => _saveData.DailyRVCount,
                    () => _dailyRVLimit
                )
            );
        else
            Logger.Error(nameof(CreateViews), $"btnView를 생성하지 못했습니다. (경로 : {BUTTON_ORIGIN_PATH})");
        // Registered even if the button could not be made. The tab passes its onDone as onShow, so
        // it is called when no popup exists, too.
        TabViewManager.RegisterTabContext(
            ETabContentType.Ally_Tag,
            onDone => ShowView(isSkipAnimation: true, onDone),
            () => _popup?.Hide(),
            static () => EventCollector.HasEventCountWithParam(EGlobalEventType.Building_Interaction, BuildingIds.ALLY_TAG)
        );
    }

    private void ReleaseViews()
    {
        // The tab goes first, because its actions lead to the popup that is destroyed next.
        TabViewManager.UnregisterTabContext(ETabContentType.Ally_Tag);
        PopupManager.DestroyPopup(ref _popup);
        _button.Alive()?.Release();
        _world.Alive()?.Object.Destroy();
        (_button, _world) = (null, null);
    }

    private void OnShowView(bool isSkipAnimation, Action? onShow)
    {
        // As long as the onboarding is incomplete, each showing tries to collect the guide's
        // friend, before the model and the cards are drawn.
        if (!RenewOnboardingManager.IsComplete(ALLY_TAG_ONB_ID))
            // nobody stands before an empty stage
            AllyManagementManager.TryCollectAlly(DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID));
        // Made once and then reused: closing the popup only switches the stage off.
        if (!_world.Exists())
            _world = Templates.Copy(Assets.Load<AllyTagWorld>(WORLD_ORIGIN_PATH)!);
        _world.Object.SetActive(true);
        _world.ChangeModel(_saveData.TagReadyAllyID);
        _world.Roar();
        // The combined delegate runs the onboarding step first and the caller's onShow after it; a
        // null onShow just leaves the first.
        _popup!.Show(isSkipAnimation, RegistOnboardingTask + onShow, () => _world.Alive()?.Object.SetActive(false));
        EventCollector.AddEventCount(EGlobalEventType.AllyTag_Popup, 1, 0);
    }

    /// <summary>What it is good for, and then a first choice.</summary>
    private void RegistOnboardingTask()
    {
        var friend = DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID);
        if (_saveData.TagReadyAllyID == friend) // he has found out without us
            RenewOnboardingManager.CompleteForced(ALLY_TAG_ONB_ID);
        // The popup may be opened again before the guide is through, so a walk that is still
        // registered is not registered twice.
        if (RenewOnboardingManager.IsComplete(ALLY_TAG_ONB_ID) || _walk is { IsRegistered: true })
            return;
        // The first function looks the card up when asked, as the popup may be gone by then. The
        // second holds once the friend is chosen, or when choosing is impossible because a tag
        // runs or the friend is on an expedition.
        var choice = new GuidedPress(
            () => _popup?.Onboarding_CollectionCardView(friend),
            () => _saveData.TagReadyAllyID == friend || IsPlayTagTime || ExpeditionManager.IsAllyOnExpedition(friend)
        );
        _walk = new OnboardingRunTimeTask_Walk(choice) { IsOnlyOnce = true };
        RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(ALLY_TAG_ONB_ID, 2));
        // Declared before it is assigned, because its own lambda refers to it; by the time that
        // runs, the variable is set.
        OnboardingRunTimeTask_CustomAction explain = null!;
        explain = new OnboardingRunTimeTask_CustomAction(
            () => CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.AllyTag, explain.CompleteForced),
            onEndOnboard: null
        );
        RenewOnboardingManager.RegistTask(explain, new OnboardingTaskData(ALLY_TAG_ONB_ID, 1));
    }

    /// <summary>
    /// Null when nobody is chosen, as -1 is never looked up.
    /// </summary>
    private IAllyInst? GetReadyAlly() => _saveData.TagReadyAllyID is >= 0 and var id ? AllyManagementManager.GetAlly(id) : null;

    /// <summary>Whoever is chosen already is sent away.</summary>
    internal void OnChangeTagAlly(int allyID)
    {
        // The choice must stay put during a tag: ResumeTag takes the stored choice for the tagged
        // friend, and EndTag judges by it whether a rest follows.
        if (_currTaggingTime >= 0)
        {
            ShowToast(LocaleKey.ALLY_TAG_ACTIVE);
            return;
        }
        // With 7 chosen, pressing 7 gives -1 and pressing 9 gives 9.
        ChangeReadyAlly(_saveData.TagReadyAllyID == allyID ? NOBODY : allyID);
        _button.Alive()?.Refresh(_saveData.TagReadyAllyID);
        Guard.TellAll(EvtTagAllyStateChanged);
    }

    private void ChangeReadyAlly(int allyID)
    {
        // Stored before the popup refreshes, since that reads the choice back through
        // GetReadyAlly. TagPlayer and EndTag call this directly, past the refusal above. It raises
        // no event; OnChangeTagAlly and TellStats do that.
        _saveData.SetTagReadyAllyID(allyID);
        _saveData.ReserveSave();
        _world.Alive()?.ChangeModel(allyID);
        _world.Alive()?.Roar();
        if (_popup is { IsShowing: true })
            _popup.TryRefresh();
    }
}

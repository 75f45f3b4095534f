/*
 * Stands between the cave screen and the owner's callbacks: it builds the view's context, turns
 * presses into calls and guides an ally into a slot. When no slot is free, TryHandleEquipFailure
 * has the owner remember the ally and shows its card. OnPressSlot then sends that ally to the
 * pressed slot, and EndSelection clears everything again. The selection is only read here; it is
 * changed through EvtSelectAlly. The last members let the popup play by itself, with
 * AllyAutoPlayHelper choosing the ally.
 */
namespace Tallgrove.Allies;

/// <summary>The friends' cave. It changes nothing itself, but calls those who do.</summary>
public sealed class AllyManagementPopup
    : PopupBase<
        AllyManagementPopup.PopupContext,
        AllyManagementPopupView,
        AllyManagementPopupView.PopupContext,
        AllyManagementPopupView.EEvent
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required IReadOnlyList<IAllySlotInst> AllySlots { get; init; }
        public required IReadOnlyDictionary<int, IAllyInst> AllySet { get; init; }
        public required IAllyManagementSelectionInst Selection { get; init; }
        public Func<IAllyInst?, bool>? EvtSelectAlly { get; set; }
        public Func<IAllySlotInst, bool>? EvtUnlockSlot { get; set; }
        public Func<IAllySlotInst, IAllyInst, bool>? EvtEquipAlly { get; set; }
        public Func<bool>? EvtAutoEquipTeam { get; set; }

        /// <summary>Hears whether it goes at once.</summary>
        public Func<bool, bool>? EvtClose { get; set; }
        public Action<IAllyInst, int, bool>? EvtShowAllyDetailPopup { get; set; }
        public Func<EStatType, OwnershipEffectValue>? GetOwnershipStat { get; set; }
        public Func<int, bool>? IsAllyDispatching { get; set; }

        /// <summary>
        /// Only the callbacks are cleared. The lists and the selection are init-only and stay as
        /// they were given.
        /// </summary>
        protected override void OnRelease()
        {
            EvtSelectAlly = null;
            EvtUnlockSlot = null;
            EvtEquipAlly = null;
            EvtAutoEquipTeam = null;
            EvtClose = null;
            EvtShowAllyDetailPopup = null;
            GetOwnershipStat = null;
            IsAllyDispatching = null;
        }
    }

    private TabViewHandler? _tabViewHandler;

    protected override string ViewPrefabPath => "AllyManagement/AllyManagementPopupView";

    public OnboardingInfo? Onboarding_CloseButton => _tabViewHandler?.Onboarding_CloseButton;

    /// <summary>
    /// View is touched only when the hierarchy exists; before that the guide gets null.
    /// </summary>
    public OnboardingInfo? Onboarding_SlotView(IAllySlotInst slot) => HasHierarchy ? View.TeamView.Onboarding_SlotView(slot) : null;

    public OnboardingInfo? Onboarding_CollectionCardView(IAllyInst ally) =>
        HasHierarchy ? View.CollectionView.Onboarding_CollectionCardView(ally) : null;

    /// <summary>
    /// The two functions are copied at this moment, so setting them on Context later does not reach
    /// the view. The presses go to methods here, which read Context when they happen.
    /// </summary>
    protected override AllyManagementPopupView.PopupContext GenerateViewContext() =>
        new()
        {
            AllySlots = Context.AllySlots,
            AllySet = Context.AllySet,
            EvtPressSlot = OnPressSlot,
            EvtPressCollectionCard = ShowDetail,
            EvtPressSelectionCard = EndSelection,
            GetOwnershipStat = Context.GetOwnershipStat,
            IsAllyDispatching = Context.IsAllyDispatching,
        };

    // ---- coming and going

    public override bool TryRefresh()
    {
        View.Refresh();
        _tabViewHandler?.RefreshRedDot(ETabContentType.Ally_Cave);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim)
    {
        _tabViewHandler = TabViewManager.Show(ETabContentType.Ally_Cave, View.SortingOrder, this);
        // Searches only cards already shown, so the rows must be filled by now or nobody is found.
        View.CollectionView.ScrollToFirstUpgradable();
    }

    protected override void OnSetupCanvas(int sortingOrder)
    {
        _tabViewHandler?.ResetTabCanvasOrder(ETabContentType.Ally_Cave, sortingOrder);
        View.TeamView.SetCanvasSortingOrder(sortingOrder);
    }

    protected override void OnHide(bool skipAnim)
    {
        // Closing also ends a selection. If the waiting ally were kept, the first slot pressed
        // after reopening would take it in.
        View.TeamView.SetAllShaking(false);
        View.CollectionView.HideView();
        Context.EvtSelectAlly?.Invoke(null);
        _tabViewHandler = null;
    }

    // ---- told by the owner

    public void RefreshView()
    {
        // The owner may call at any time, so a popup that is hidden or has no hierarchy ignores
        // it.
        if (IsShowing && HasHierarchy)
            TryRefresh();
    }

    public void RefreshAfterLevelUp()
    {
        if (IsShowing && HasHierarchy)
            View.CollectionView.RefreshAfterLevelUp();
    }

    /// <summary>No bed is free: the friend waits until one is chosen. False: nobody can choose.</summary>
    public bool TryHandleEquipFailure(IAllyInst ally, bool isDispatching)
    {
        // A dispatched ally is not made to wait, yet the case counts as handled.
        if (isDispatching)
            return true;
        // A missing callback and a refusal both end here. The view changes only after the owner
        // has accepted the ally, so the two do not drift apart.
        if (!HasHierarchy || Context.EvtSelectAlly?.Invoke(ally) != true)
            return false;
        View.CollectionView.ShowSelectionView(ally);
        View.TeamView.SetAllShaking(true);
        return true;
    }

    /// <summary>Where the beds are seen, as shares of the picture.</summary>
    public void AlignCaveSlotTouchViews(IReadOnlyList<System.Numerics.Vector2> positions)
    {
        if (HasHierarchy)
            View.AlignCaveSlotTouchViews(positions);
    }

    // ---- presses

    protected override void OnEvent(AllyManagementPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case AllyManagementPopupView.EEvent.Click_Close:
                Context.EvtClose?.Invoke(false);
                break;
            case AllyManagementPopupView.EEvent.Click_OwnershipBonusInfo:
                CommonGuideManager.ShowGuideTextPopup(
                    EGuidePopupMode.OneGuide,
                    LocaleKey.POPUP_ALLY_TAP_INFO_TITLE,
                    LocaleKey.POPUP_ALLY_TAP_INFO_SUBTITLE,
                    LocaleKey.POPUP_ALLY_TAP_INFO_DESC
                );
                break;
            case AllyManagementPopupView.EEvent.Click_AutoEquipTeam:
                IngameToastMessage.HideImmediately();
                // A waiting ally is let go before the team is rearranged, so the slots stop
                // shaking and the collection returns whether or not anything changes.
                EndSelection();
                if (Context.EvtAutoEquipTeam?.Invoke() == true)
                    AllyManagementViewController.PlayEquipSound();
                break;
        }
    }

    private void ShowDetail(IAllyInst ally)
    {
        IngameToastMessage.HideImmediately();
        Context.EvtShowAllyDetailPopup?.Invoke(ally, ally.Level, false);
    }

    private void OnPressSlot(IAllySlotInst slot, IAllyInst? ally)
    {
        // While an ally waits, a slot is only a destination: a locked one does nothing, and
        // neither details nor unlocking can be reached. Otherwise a filled slot opens its ally and
        // an empty one asks to be unlocked.
        if (Context.Selection.SelectedAlly is { } waiting)
        {
            if (!slot.IsLocked)
                EquipSelected(slot, waiting);
        }
        else if (ally is not null)
            ShowDetail(ally);
        else
            Context.EvtUnlockSlot?.Invoke(slot);
    }

    private void EquipSelected(IAllySlotInst slot, IAllyInst ally)
    {
        // Input stays off during the animation, so a second slot cannot be pressed. Raycasts are
        // still blocked, so presses do not fall through to what lies behind.
        View.SetCanvasGroupState(interactable: false, blocksRaycasts: true);
        View.CollectionView.PlaySlotEquipAnimation();
        View.TeamView.SetAllShaking(false);
        View.TeamView.PlaySlotEquipAnimation(
            slot,
            () =>
            {
                // The ally was captured at the press, so this does not depend on the selection
                // still holding it. The sound comes only when the owner reports success.
                if (Context.EvtEquipAlly?.Invoke(slot, ally) == true)
                    AllyManagementViewController.PlayEquipSound();
            },
            () =>
            {
                // Until this callback runs the view takes no input. The selection ends even if
                // equipping was refused.
                View.SetCanvasGroupState(interactable: true, blocksRaycasts: true);
                EndSelection();
            }
        );
    }

    private void EndSelection()
    {
        // May be called with nobody waiting: the view then keeps still, and the owner is just told
        // null again.
        View.CollectionView.HideSelectionView();
        View.TeamView.SetAllShaking(false);
        Context.EvtSelectAlly?.Invoke(null);
    }

    // ---- for those that play by themselves

    private IAllyInst? GrowthAlly => AllyAutoPlayHelper.FindGrowthAlly(Context.AllySet);
    private Button? CloseButton => AutoPlayButtonUtil.FindReady(View, "BTN_Close", "CloseButton");

    /// <summary>
    /// Not active beneath the detail popup or during onboarding, so that automatic play does not
    /// press here while something else has its turn.
    /// </summary>
    public override bool IsActive =>
        IsShowing
        && !AllyManagementManager.IsOnboardingPlaying
        && !PopupManager.GetShowingAutoPlayables().Any(static popup => popup is AllyDetailPopup { IsShowing: true });
    /// <summary>
    /// Besides having appeared, it needs something to do: an ally to open or a way to close.
    /// </summary>
    public override bool IsReady =>
        IsActive && HasAppeared && (GrowthAlly is not null || _tabViewHandler is not null || CloseButton.Exists());

    public override void AutoPlay(Action? onDone)
    {
        // One step for each call. Growth goes before closing, so the popup is left only when no
        // ally is found.
        if (GrowthAlly is { } ally)
            ShowDetail(ally);
        else
            (Onboarding_CloseButton?.OnClick ?? (() => AutoPlayButtonUtil.Click(CloseButton, null))).Invoke();
        // Comes straight after the press, without waiting for whatever the press opens or closes.
        onDone?.Invoke();
    }
}

/// <summary>
/// Searches the set twice, so a new ally late in it still goes before an upgradable one at its
/// front. A null set, or one without a match, gives null.
/// </summary>
public static class AllyAutoPlayHelper
{
    /// <summary>Whoever is new, and then whoever can grow.</summary>
    public static IAllyInst? FindGrowthAlly(IReadOnlyDictionary<int, IAllyInst>? allySet) =>
        allySet?.Values.FirstOrDefault(static ally => ally is { IsCollected: true, IsNew: true })
        ?? allySet?.Values.FirstOrDefault(AllyManagementManager.CanAutoPlayUpgrade);
}

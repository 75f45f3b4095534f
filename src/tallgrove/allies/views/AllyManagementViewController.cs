/*
 * Runs the ally management screens: the cave with its slots, the management popup above it and the
 * detail popup for a single ally. Init must come first, as it hands over the slots, the allies and
 * the delegates through which every change is requested; EnsurePopupViews passes them to the
 * popups on first use. Show and Hide move cave and management popup together, while the detail
 * popup can also be opened alone. Release ends the event subscription that Init began.
 */
using System.Collections;

namespace Tallgrove.Allies;

/// <summary>Shows what the manager tells, and asks it for whatever the player wants. Screens come with their first use.</summary>
public sealed partial class AllyManagementViewController
{
    private const float TOAST_SECONDS = 2;

    private IReadOnlyList<IAllySlotInst> _slots = [];
    private IReadOnlyDictionary<int, IAllyInst> _allySet = new Dictionary<int, IAllyInst>();
    private Func<IAllySlotInst, bool> _evtConfirmUnlockSlot = null!;
    private Func<IAllySlotInst, bool> _evtTryUnlockSlot = null!;
    private Func<IAllyInst, bool> _evtTryEquipAlly = null!;
    private Func<IAllyInst, bool> _evtLevelUpAlly = null!;
    private Func<IAllyInst, bool> _evtUnequipAlly = null!;
    private Func<IAllySlotInst, IAllyInst, bool> _evtEquipAllyToSlot = null!;
    private Func<bool> _evtAutoEquipTeam = null!;
    private Func<bool, bool> _evtClose = null!;
    private Func<int, bool> _isAllyDispatching = null!;
    private Func<EStatType, OwnershipEffectValue> _getOwnershipStat = null!;

    private AllyManagementPopup? _allyManagementPopup;
    private AllyDetailPopup? _allyDetailPopup;
    private AllyCaveViewController? _caveViewController;
    private AllyManagementSelectionInst? _selection;
    private Action? _hideCallback;
    private Routine? _coReopenDetailPopup;

    /// <summary>From the opening on, until somebody closes it.</summary>
    public bool IsShow { get; private set; }

    /// <summary>A guide may point into the friend's page.</summary>
    public bool IsDetailShowAnimationComplete => _allyDetailPopup is { IsShowAnimationComplete: true };
    public AllyManagementPopup? MainPopup => _allyManagementPopup;
    public AllyDetailPopup? DetailPopup => _allyDetailPopup;

    public void Init(
        IReadOnlyList<IAllySlotInst> slots,
        IReadOnlyDictionary<int, IAllyInst> allySet,
        Func<IAllySlotInst, bool> confirmUnlockSlot,
        Func<IAllySlotInst, bool> tryUnlockSlot,
        Func<IAllyInst, bool> tryEquipAlly,
        Func<IAllySlotInst, IAllyInst, bool> equipAllyToSlot,
        Func<IAllyInst, bool> levelUpAlly,
        Func<IAllyInst, bool> unequipAlly,
        Func<bool> autoEquipTeam,
        Func<bool, bool> close,
        Func<int, bool> isAllyDispatching,
        Func<EStatType, OwnershipEffectValue> getOwnershipStat
    )
    {
        (_slots, _allySet, _evtConfirmUnlockSlot, _evtTryUnlockSlot) = (slots, allySet, confirmUnlockSlot, tryUnlockSlot);
        _evtTryEquipAlly = tryEquipAlly;
        _evtEquipAllyToSlot = equipAllyToSlot;
        _evtLevelUpAlly = levelUpAlly;
        _evtUnequipAlly = unequipAlly;
        (_evtAutoEquipTeam, _evtClose, _isAllyDispatching, _getOwnershipStat) = (autoEquipTeam, close, isAllyDispatching, getOwnershipStat);
        // Paired with the removal in Release; a second Init without it would make OnAllyAdd run
        // twice for one ally.
        AllyManagementManager.EvtAllyAdd += OnAllyAdd;
    }

    public void Release()
    {
        AllyManagementManager.EvtAllyAdd -= OnAllyAdd;
        // The waiting routine is stopped before the popups are destroyed, so it cannot reopen one
        // that is being taken down.
        App.ReleaseCoroutine(ref _coReopenDetailPopup);
        _caveViewController?.Release();
        PopupManager.DestroyPopup(ref _allyManagementPopup);
        PopupManager.DestroyPopup(ref _allyDetailPopup);
        IsShow = false;
    }

    private void EnsurePopupViews()
    {
        // The popup contexts take the slots and delegates as they are now, so a later Init would
        // not reach popups that already exist.
        if (_allyManagementPopup is not null)
            return;
        _caveViewController = new AllyCaveViewController();
        _caveViewController.Init();
        // Looks the ally up at each request, so an ID not in the set, such as the -1 of an empty
        // selection, gives null.
        _selection = new AllyManagementSelectionInst(id => _allySet.GetValueOrDefault(id));
        PopupManager.TryCreatePopup(
            new AllyManagementPopup.PopupContext
            {
                AllySlots = _slots,
                AllySet = _allySet,
                Selection = _selection,
                EvtSelectAlly = SelectAlly,
                EvtUnlockSlot = _evtTryUnlockSlot,
                EvtEquipAlly = _evtEquipAllyToSlot,
                EvtAutoEquipTeam = TryAutoEquipTeam,
                EvtClose = _evtClose,
                EvtShowAllyDetailPopup = ShowAllyDetailPopup,
                GetOwnershipStat = _getOwnershipStat,
                IsAllyDispatching = _isAllyDispatching,
            },
            out _allyManagementPopup
        );
        PopupManager.TryCreatePopup(
            new AllyDetailPopup.PopupContext
            {
                EvtPressEquip = OnPressEquip,
                EvtPressUpgrade = OnPressUpgrade,
                EvtPressObtainAlly = OnPressObtainAlly,
                CanGuideToObtainAlly = CanGuideToObtainAlly,
            },
            out _allyDetailPopup
        );
    }

    // ---- the cave

    public void Show(bool isSkipAnimation, Action? onShow, Action? onHide)
    {
        EnsurePopupViews();
        if (_allyManagementPopup is null)
            return;
        _caveViewController!.Show();
        _allyManagementPopup.Show(
            isSkipAnimation,
            () =>
            {
                // The touch areas lie in the popup but belong to slots in the cave, so they are
                // aligned from the show callback, with the cave already shown.
                _allyManagementPopup.AlignCaveSlotTouchViews(_caveViewController.GetSlotViewportPositions());
                onShow?.Invoke();
            }
        );
        (_hideCallback, IsShow) = (onHide, true);
    }

    public void Hide(bool isSkipAnimation)
    {
        if (_allyManagementPopup is null)
            return;
        _allyManagementPopup.Hide(isSkipAnimation);
        _caveViewController!.Hide();
        // Cleared before the callback is told, so whoever is told already sees the screen as
        // closed.
        IsShow = false;
        Guard.TellOnce(ref _hideCallback);
    }

    public void Refresh(bool isDetail)
    {
        // Shop products may have changed since the last look, so the egg categories are searched
        // again when next asked for.
        _allyEggShopCategoryCache.Clear();
        _allyManagementPopup?.RefreshView();
        if (isDetail)
            _allyDetailPopup?.RefreshAllyInfo();
    }

    /// <summary>The shop can be opened above the cave, and an egg hatched there.</summary>
    private void OnAllyAdd()
    {
        if (IsShow)
            Refresh(isDetail: false);
    }

    public void RefreshUpgradeCostInfo() => _allyDetailPopup?.RefreshUpgradeCostInfo();

    private bool TryAutoEquipTeam()
    {
        var hasChanged = _evtAutoEquipTeam();
        // Refreshes even if nothing was equipped, and the detail page too, since it may be showing
        // an ally whose place has changed.
        Refresh(isDetail: true);
        return hasChanged;
    }

    /// <summary>
    /// Tells whether any slot is unlocked, not whether one is free; OnPressEquip uses it to tell
    /// having no slot from having only full ones.
    /// </summary>
    private bool HasBed => _slots.Any(static slot => !slot.IsLocked);

    private bool SelectAlly(IAllyInst? ally)
    {
        _selection!.SelectedAllyID = ally?.ID ?? -1;
        return true;
    }

    public void ShowAllySlotUnlockPopup(IAllySlotInst slot) =>
        CommonGuideManager.ShowSimpleChoicePopup(
            () => _evtConfirmUnlockSlot(slot),
            onRightButton: null,
            LocaleKey.ALLY_SLOT_UNLOCK_TITLE,
            LocaleKey.ALLY_SLOT_UNLOCK_DESC,
            currencyType: slot.UnlockPriceType,
            currencyAmount: slot.UnlockPrice
        );

    // ---- one friend

    /// <summary>Whoever is shown already makes room first.</summary>
    public void ShowAllyDetailPopup(IAllyInst ally, int targetLevel, bool isInfoOnly)
    {
        EnsurePopupViews();
        if (_allyDetailPopup is null)
            return;
        // An ally whose model cannot be loaded gets only a toast, and a page already open stays.
        // If a page is showing, the new one waits for it to close, and a further request meanwhile
        // takes the place of the waiting one.
        if (!ally.IsModelLoadable)
            ShowToast(LocaleKey.COMING_SOON);
        else if (_allyDetailPopup.IsShowing)
            App.SwapCoroutine(ref _coReopenDetailPopup, Co_ReopenDetailPopup(ally, targetLevel, isInfoOnly));
        else
            OpenDetailPopup(ally, targetLevel, isInfoOnly);
    }

    private IEnumerator Co_ReopenDetailPopup(IAllyInst ally, int targetLevel, bool isInfoOnly)
    {
        _allyDetailPopup!.Hide();
        yield return CoroutineUtil.WaitWhile(() => _allyDetailPopup is { IsShowing: true });
        // Checked again after the wait, because the popup can be gone by then.
        if (_allyDetailPopup is not null)
            OpenDetailPopup(ally, targetLevel, isInfoOnly);
    }

    /// <summary>A friend, and what it grows with.</summary>
    public void ExplainStones(IAllyInst ally, Action onHide)
    {
        EnsurePopupViews();
        // Passes -1 because no particular level is asked for, and opens directly, without the
        // model check or the waiting of ShowAllyDetailPopup.
        OpenDetailPopup(ally, -1, isInfoOnly: false, () => _allyDetailPopup!.ExplainStones(), onHide);
    }

    private void OpenDetailPopup(IAllyInst ally, int targetLevel, bool isInfoOnly, Action? onShow = null, Action? onHide = null)
    {
        // The data is filled before Show, which draws from it. Opening the page also counts as
        // having seen a new ally, though only an AllyInst can record that.
        var data = _allyDetailPopup!.Data;
        (data.Ally, data.TargetLevel, data.IsInfoOnly) = (ally, targetLevel, isInfoOnly);
        (ally as AllyInst)?.ConfirmNew();
        _allyDetailPopup.Show(onShow: onShow, onHide: onHide);
    }

    private void OnPressEquip(IAllyInst ally)
    {
        if (!ally.IsCollected)
            return;
        // An equipped ally is taken off, any other is tried. If that fails with no slot unlocked
        // and the ally not dispatching, a toast says so and the page stays open. In the other
        // cases the page closes.
        if (ally.IsEquipped)
            _evtUnequipAlly(ally);
        else if (_evtTryEquipAlly(ally))
            PlayEquipSound();
        else if (!_isAllyDispatching(ally.ID) && !HasBed)
        {
            ShowToast(LocaleKey.ALLY_NEED_SLOT);
            return;
        }
        else if (!IsShow || _allyManagementPopup?.TryHandleEquipFailure(ally, _isAllyDispatching(ally.ID)) != true)
            ShowToast(LocaleKey.ALLY_SLOTS_ARE_FULL);
        _allyDetailPopup!.Hide();
    }

    private void OnPressUpgrade(IAllyInst ally)
    {
        // A refused upgrade ends here, so sound and animation only follow a level that was really
        // gained.
        if (!_evtLevelUpAlly(ally))
            return;
        AudioHelper.PlaySFX("HE_PteroRankPiggyPopup", 0.8f);
        _allyDetailPopup!.LevelUpAlly();
        _allyManagementPopup?.RefreshAfterLevelUp();
    }

    internal static void PlayEquipSound()
    {
        // Three sounds make one effect, starting at 0, 0.17 and 0.38 seconds.
        AudioHelper.PlaySFX("EvolutionStone_UI", 0.8f);
        AudioHelper.PlaySFX("CardGather2", 0.7f, delay: 0.17f);
        AudioHelper.PlaySFX("BuyButtonShine", 0.25f, 0.8409f, delay: 0.38f);
    }

    private static void ShowToast(string localeKey) => IngameToastMessage.Show(localeKey.Locale(), TOAST_SECONDS);
}

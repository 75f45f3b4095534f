/*
 * Opens and closes the ally screen and its detail popup. The static entry points go through Loaded
 * and open nothing while there is no manager. CreateViewController hands the screen this manager's
 * methods as callbacks, so the screen asks for a change and the manager carries it out. OnShowView
 * and OnTryClose form a pair around _isViewOpened and IsVisibleView.
 */
namespace Tallgrove.Allies;

/// <summary>The cave's screens, and who opens them.</summary>
public sealed partial class AllyManagementManager
{
    /// <param name="onShow">Also when there is nothing to show.</param>
    public static void ShowView(bool isSkipAnimation = false, Action? onShow = null, Action? onHide = null)
    {
        if (Loaded is { } manager)
            manager.OnShowView(isSkipAnimation, onShow, onHide);
        else
            onShow?.Invoke();
    }

    /// <summary>One friend at a level, without buttons.</summary>
    public static void ShowAllyDetailPopupInfoOnly(IAllyInst ally, int targetLevel) =>
        Loaded?._viewController?.ShowAllyDetailPopup(ally, targetLevel, isInfoOnly: true);

    /// <summary>Somebody wants to know who that is. Rare ones make an entrance first.</summary>
    public static void ShowAllyCardInfoById(int allyID)
    {
        if (Loaded?._allyDict.GetValueOrDefault(allyID) is not { } ally)
            return;
        // Goes by the order of the enum: from Legendary up, the popup is passed on as the callback
        // of the entrance. Below that it opens at once, and an Unknown rarity there opens nothing.
        if (ally.RarityType >= EAllyRarityType.Legendary)
            GachaEggManager.TryShowGachaView(allyID, 0, () => ShowAllyDetailPopupInfoOnly(ally, ally.MaxLevel), isFirstObtain: false);
        else if (ally.RarityType != EAllyRarityType.Unknown)
            ShowAllyDetailPopupInfoOnly(ally, ally.MaxLevel);
    }

    /// <summary>
    /// Use it only after CreateViewController has run; Loaded already answers a little earlier,
    /// from the end of CreateDataInstances.
    /// </summary>
    internal AllyManagementViewController ViewController => _viewController!;

    private void CreateViewController()
    {
        _viewController = new AllyManagementViewController();
        // TryEquipAlly stands here twice because the delegate type of each parameter picks the
        // overload, so the order of the arguments matters.
        _viewController.Init(
            _slots,
            _allyDict,
            UnlockSlot,
            TryUnlockSlot,
            TryEquipAlly,
            TryEquipAlly,
            TryLevelUpAlly,
            TryUnequipAlly,
            TryAutoEquipTeam,
            OnTryClose,
            IsAllyDispatching,
            AllyOwnershipEffect.GetOwnershipStat
        );
    }

    private static void OnShowAllyManagementView() => ShowView(isSkipAnimation: true);

    private void OnShowView(bool isSkipAnimation, Action? onShow, Action? onHide)
    {
        _isViewOpened = true;
        RefreshAutoSetNotice();
        EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, ALLY_CAVE_BUILDING_ID);
        Guard.TellAll(EvtShowView);
        // Adding delegates accepts a null onShow, and runs the caller's callback before
        // PlayOnboarding.
        _viewController!.Show(isSkipAnimation, onShow + PlayOnboarding, onHide);
        IsVisibleView = true;
        // Comes after Show, so the screen is first shown while IsNew still holds, and is then
        // refreshed without it.
        ConfirmNewAllies();
    }

    /// <summary>They have been seen, and the dot on the tab has done its work.</summary>
    private void ConfirmNewAllies()
    {
        if (!_allyDict.Values.Any(static ally => ally.IsNew))
            return;
        foreach (var ally in _allyDict.Values)
            ((AllyInst)ally).ConfirmNew();
        _viewController!.Refresh(isDetail: false);
    }

    private bool OnTryClose(bool isSkipAnimation)
    {
        // A second close ends here, so EvtHideView goes out once for each opening.
        if (!_isViewOpened)
            return false;
        _isViewOpened = false;
        _viewController!.Hide(isSkipAnimation);
        IsVisibleView = false;
        Guard.TellAll(EvtHideView);
        // What was seen or upgraded while the screen was open may have changed the answer of
        // ShouldShowNotification.
        NotifyNotificationStateChanged();
        _spendUpgradeSender.Finish();
        return true;
    }
}

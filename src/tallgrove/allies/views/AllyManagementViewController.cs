namespace Tallgrove.Allies;

/// <summary>Shows what the manager tells, and asks it for whatever the player wants.</summary>
public sealed class AllyManagementViewController
{
    public bool IsShow { get; private set; }

    public void Init(IReadOnlyList<IAllySlotInst> slots, IReadOnlyDictionary<int, IAllyInst> allySet, Func<IAllySlotInst, bool> confirmUnlockSlot,
        Func<IAllySlotInst, bool> tryUnlockSlot, Func<IAllyInst, bool> tryEquipAlly, Func<IAllySlotInst, IAllyInst, bool> equipAllyToSlot, Func<IAllyInst, bool> levelUpAlly,
        Func<IAllyInst, bool> unequipAlly, Func<IAllySlotInst, bool> requestUnequipSlot, Func<bool> autoEquipTeam, Func<bool, bool> close, Func<int, bool> isAllyDispatching,
        Func<EStatType, OwnershipEffectValue> getOwnershipStat) { }

    public void Release() { }
    public void Show(bool isSkipAnimation, Action? onShow, Action? onHide) => onShow?.Invoke();
    public void Hide(bool isSkipAnimation) { }
    public void Refresh(bool isDetail) { }
    public void RefreshUpgradeCostInfo() { }
    public void PlaySlotUnlockAnimation(IAllySlotInst slot) { }
    public void ShowAllySlotUnlockPopup(IAllySlotInst slot) { }
    public void ShowAllyDetailPopup(IAllyInst ally, int targetLevel, bool isInfoOnly) { }
}

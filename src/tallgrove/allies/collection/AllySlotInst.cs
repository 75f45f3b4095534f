/*
 * Joins a slot's saved record with its fixed definition; reads and changes go straight to the
 * record, so there is no second copy to keep in step.
 */
namespace Tallgrove.Allies;

public sealed class AllySlotInst(AllySlotSaveSegment saveSegment, AllySlotDef def) : IAllySlotInst
{
    public int Order => saveSegment.SlotOrder;
    public int AllyID => saveSegment.AllyID;
    public int LocationIndex => def.LocationIndex;
    public int UnlockCondition => def.UnlockCondition;
    /// <summary>
    /// The lock flag decides first, then the player's level: with a condition of 10, a locked slot
    /// is Locked at level 9 and Unlocked at 10.
    /// </summary>
    public ESlotState SlotState =>
        !IsLocked ? ESlotState.Activated
        : UserManager.Level >= UnlockCondition ? ESlotState.Unlocked
        : ESlotState.Locked;
    public bool IsLocked => saveSegment.IsLocked;
    public bool IsEquipped => AllyID != -1;
    public bool IsUnlockable => SlotState == ESlotState.Unlocked;
    public ECurrencyType UnlockPriceType => def.PriceType;
    public int UnlockPrice => def.Price;
    public bool IsPopupActive => def.IsPopupActive;

    public void EquipAlly(int allyID) => saveSegment.SetAllyID(allyID);

    public void UnequipAlly() => saveSegment.SetAllyID(-1);

    /// <summary>
    /// Checks neither level nor price and takes no payment; that is up to the caller.
    /// </summary>
    public void Unlock() => saveSegment.SetIsLocked(false);
}

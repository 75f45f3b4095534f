/*
 * Builds the list of beds from table and save, and sells the locked ones. InitSlots fills _slots
 * in ascending order, and the lookups for a free or open bed take the first match in it. A
 * purchase starts in TryUnlockSlot, which checks state, currency and funds and then either shows a
 * popup or calls UnlockSlot, where payment, opening, quest counts, refresh and save happen.
 * SyncSlotEvent brings the quest count up to the beds that are open already.
 */
namespace Tallgrove.Allies;

/// <summary>The beds in the cave: which there are, and how the player gets them.</summary>
public sealed partial class AllyManagementManager
{
    private readonly List<IAllySlotInst> _slots = [];

    /// <summary>In their order.</summary>
    public static IReadOnlyList<IAllySlotInst> GetSlotList() => Loaded?._slots ?? [];

    /// <summary>Numbers run on from 1, also where the table leaves one out. The first ones are free from the start.</summary>
    private void InitSlots()
    {
        var defs = StaticsAllySlot.GetAllByOrder();
        // The running number, not the table's, is the key to the saved segment: table orders 1, 2
        // and 4 become beds 1, 2 and 3.
        for (var order = 1; order <= defs.Count; order++)
            _slots.Add(new AllySlotInst(_saveData.GetOrGenerateSlotSegment(order), defs[order - 1]));
        foreach (var slot in _slots.Take(DefineHelper.GetDefineInt(StaticDefine.DFT_ALLY_SLOT_CNT)))
            ((AllySlotInst)slot).Unlock();
    }

    /// <summary>Quests count the open ones.</summary>
    private void SyncSlotEvent()
    {
        // Raises the count and never lowers it: with 3 beds open and 1 counted it adds 2.
        var missing = _slots.Count(static slot => !slot.IsLocked) - EventCollector.GetEventCount(EGlobalEventType.Ally_UnlockSlotAny);
        if (missing > 0)
            EventCollector.AddEventCount(EGlobalEventType.Ally_UnlockSlotAny, missing);
    }

    private IAllySlotInst? GetNearEquippableEmptySlot() => _slots.Find(static slot => slot is { IsLocked: false, IsEquipped: false });

    private IAllySlotInst? GetNearUnlockedSlot() => _slots.Find(static slot => !slot.IsLocked);

    /// <summary>Most ask before they are bought.</summary>
    internal bool TryUnlockSlot(IAllySlotInst slot)
    {
        // Unlocked means here that the bed may be bought; one the player owns already is
        // Activated.
        if (slot.SlotState != ESlotState.Unlocked)
        {
            var reason =
                slot.SlotState == ESlotState.Activated
                    ? LocaleKey.TOAST_ALREADY_UNLOCKED.Locale()
                    : LocaleKey.TOAST_CANNOT_UNLOCK.Locale(slot.UnlockCondition);
            IngameToastMessage.Show(reason, TOAST_SECONDS);
            return false;
        }
        if (!IsPriceSupported(slot))
            return false;
        if (!CurrencyManager.CanAffordCost(slot.UnlockPriceType, slot.UnlockPrice))
        {
            OfferCurrency(slot.AllyID, slot.UnlockPriceType, slot.UnlockPrice, isDetail: false);
            return false;
        }
        // From here the result says that the purchase has been set going, not that the bed is
        // open.
        if (slot.IsPopupActive)
            _viewController!.ShowAllySlotUnlockPopup(slot);
        else
            UnlockSlot(slot);
        return true;
    }

    internal bool UnlockSlot(IAllySlotInst slot)
    {
        // Checked here too because this method can be called without TryUnlockSlot; an open bed
        // must not be paid for again.
        if (!IsPriceSupported(slot) || !slot.IsLocked)
            return false;
        var opID = AnalyticsHelper.Ids.New();
        var payment = CurrencyHelper.UseCurrency(
            slot.UnlockPriceType,
            slot.UnlockPrice,
            new UseSource(ESpendLocationType.ally_slot, $"{slot.Order}", opID)
        );
        if (!payment.Success)
        {
            ShowToast(LocaleKey.TOAST_PURCHASE_FAIL);
            return false;
        }
        ((AllySlotInst)slot).Unlock();
        SendSpendAnalytics(ESpendLocationType.ally_slot, $"ally_slot_{slot.Order}", [new CostInfo(slot.UnlockPriceType, slot.UnlockPrice)]);
        AudioHelper.PlaySFX("LP_Unlock_Cell");
        // Listeners get the position counted from 0, so bed 3 is told as 2.
        Guard.TellAll(EvtSlotUnlocked, _slots.IndexOf(slot));
        RefreshAutoSetNotice();
        _viewController?.Refresh(isDetail: false);
        _saveData.ReserveSave(SAVE_DELAY);
        EventCollector.AddEventCount(EGlobalEventType.Ally_UnlockSlotSpecific, 1, slot.Order);
        EventCollector.AddEventCount(EGlobalEventType.Ally_UnlockSlotAny);
        AnalyticsHelper.Ally.SendEvent_AllySlotUnlock(opID, slot.Order, slot.UnlockPrice > 0 ? "Cur" : "Free", payment.CostTypeCount);
        if (IsOnboardingPlaying)
            AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.UnlockFriend1);
        return true;
    }

    private bool IsPriceSupported(IAllySlotInst slot)
    {
        if (slot.UnlockPriceType is not (ECurrencyType.Ads or ECurrencyType.Unknown))
            return true;
        Logger.Error(nameof(TryUnlockSlot), $"슬롯 해금에서 지원하지 않는 재화입니다. ({slot.UnlockPriceType})");
        return false;
    }
}

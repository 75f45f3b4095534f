/*
 * Keeps track of which friend is in which bed and changes that by hand or automatically. Equipping
 * and unequipping make a TeamChange first, move friends between Begin and End events, and call
 * Finish for stats, notice, screens, save and analytics. PutTeamRight goes without all that and
 * just removes entries that break the rules. TryAutoEquipTeam and CanImproveTeam share
 * GetSlotsToFill and AtHome, so the notice and the automatic choice judge the same beds and
 * friends.
 */
namespace Tallgrove.Allies;

/// <summary>Who sleeps in which bed, and therefore comes along.</summary>
public sealed partial class AllyManagementManager
{
    /// <summary>
    /// Null means not worked out since the last change; the next reader of HasAutoSetNotice fills
    /// it.
    /// </summary>
    private bool? _hasAutoSetNotice;

    /// <summary>The team could be stronger. Worked out when somebody wants to know.</summary>
    public static bool HasAutoSetNotice => Loaded is { } manager && (manager._hasAutoSetNotice ??= manager.CanImproveTeam());

    /// <summary>
    /// Drops the stored answer rather than setting it to false, so the notice comes back if the
    /// team can still be improved.
    /// </summary>
    public static void ClearAutoSetNotice() => Loaded?.RefreshAutoSetNotice();

    public static void GetEquippedAllies(List<IAllyInst> allies)
    {
        allies.Clear();
        if (Loaded is { } manager)
            foreach (var slot in manager._slots)
                if (manager._allyDict.TryGetValue(slot.AllyID, out var ally))
                    allies.Add(ally);
    }

    /// <summary>
    /// The dictionary check keeps out IDs that are no friend's, such as the -1 that IsEquippedAlly
    /// rules out, for which SlotOf could return an empty bed.
    /// </summary>
    public static IAllySlotInst? GetSlotByEquippedAlly(int allyID) =>
        Loaded is { } manager && manager._allyDict.ContainsKey(allyID) ? manager.SlotOf(allyID) : null;

    /// <summary>Also from those who are away on an expedition.</summary>
    public static float GetEquippedAllyStat(EStatType statType)
    {
        if (s_loaded is not { } manager)
            return 0;
        var sum = 0f;
        foreach (var slot in manager._slots)
            if (manager._allyDict.GetValueOrDefault(slot.AllyID) is AllyInst ally)
                sum += ally.GetSkillStat(statType);
        return sum;
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_ALLY_EQUIPPED, EValueUnit.Value, GetEquippedAllyStat(statType));

    private IAllySlotInst? SlotOf(int allyID)
    {
        foreach (var slot in _slots)
            if (slot.AllyID == allyID)
                return slot;
        return null;
    }

    private bool IsEquippedAlly(int allyID) => allyID != -1 && SlotOf(allyID) is not null;

    /// <summary>
    /// An occupied bed is enough, because a friend can be put in another's place.
    /// </summary>
    private bool IsEquippableAlly(int allyID) =>
        _allyDict.GetValueOrDefault(allyID) is { IsCollected: true } && GetNearUnlockedSlot() is not null;

    /// <summary>Nobody sleeps in two beds, in a bed that is not the player's, or there without having joined.</summary>
    private void PutTeamRight()
    {
        // The first bed keeps a friend found twice: with friend 7 in beds 1 and 3, bed 3 is
        // cleared. If bed 1 is locked, it is cleared first and bed 3 is then the first match, so 7
        // stays there.
        foreach (var slot in _slots.Cast<AllySlotInst>())
            if (
                slot.IsEquipped
                && (slot.IsLocked || SlotOf(slot.AllyID) != slot || _allyDict.GetValueOrDefault(slot.AllyID) is not { IsCollected: true })
            )
            {
                Logger.Warning(nameof(PutTeamRight), $"Friend {slot.AllyID} cannot be in bed {slot.Order} and leaves it");
                slot.UnequipAlly();
            }
    }

    // ---- one by one

    /// <summary>Into the first free bed.</summary>
    internal bool TryEquipAlly(IAllyInst? ally)
    {
        if (ally is null)
        {
            Logger.Error(nameof(TryEquipAlly), "iAlly가 null입니다.");
            return false;
        }
        if (!ally.IsCollected)
            return Refuse($"수집되지 않은 동료입니다. ID({ally.ID})");
        if (ally.IsEquipped)
            return Refuse($"이미 장착하고 있는 동료입니다. ID({ally.ID})");
        if (IsAllyDispatching(ally.ID))
            return Refuse($"Friend {ally.ID} is away", LocaleKey.THIS_ALLY_IS_DISPATCHING);
        if (GetNearEquippableEmptySlot() is not AllySlotInst slot)
            return Refuse("현재 빈 슬롯이 존재하지 않습니다.");
        var change = new TeamChange(this);
        Equip(slot, ally);
        change.Finish(EPlayerScreenState.AllyEquip);
        return true;
    }

    /// <summary>Whoever was there leaves the team.</summary>
    internal bool TryEquipAlly(IAllySlotInst? iSlot, IAllyInst? ally)
    {
        if (iSlot is not AllySlotInst slot || ally is null)
        {
            Logger.Error(nameof(TryEquipAlly), "슬롯 또는 동료 데이터가 null입니다.");
            return false;
        }
        if (slot.IsLocked)
            return Refuse($"슬롯이 잠겨있습니다. Order({slot.Order})");
        if (!ally.IsCollected)
            return Refuse($"수집하지 않은 동료입니다. ID({ally.ID})");
        // Neither the one who comes nor the one who would have to leave may be on an expedition.
        if (IsAllyDispatching(ally.ID) || IsAllyDispatching(slot.AllyID))
            return Refuse($"Friend {ally.ID} or {slot.AllyID} is away", LocaleKey.THIS_ALLY_IS_DISPATCHING);
        if (slot.AllyID == ally.ID)
            return false;
        var change = new TeamChange(this);
        // A friend who already has a bed moves rather than swaps: going from bed 1 to bed 3
        // empties both, and bed 1 stays empty.
        var old = (AllySlotInst?)SlotOf(ally.ID);
        if (old is not null || slot.IsEquipped)
        {
            Guard.TellAll(EvtUnequipBegin);
            old?.UnequipAlly();
            slot.UnequipAlly();
            Guard.TellAll(EvtUnequipEnd);
        }
        Equip(slot, ally);
        change.Finish(EPlayerScreenState.AllyEquip, isDetail: true);
        return true;
    }

    private static void Equip(AllySlotInst slot, IAllyInst ally)
    {
        Guard.TellAll(EvtEquipBegin);
        slot.EquipAlly(ally.ID);
        Guard.TellAll(EvtEquipEnd);
        EventCollector.AddEventCount(EGlobalEventType.Ally_Equip, 1, ally.ID);
    }

    internal bool TryUnequipAlly(IAllyInst? ally)
    {
        if ((ally is null ? null : SlotOf(ally.ID)) is not AllySlotInst slot)
            return Refuse($"장착하던 슬롯이 없습니다. AllyID({ally?.ID ?? -999})");
        var change = new TeamChange(this);
        Guard.TellAll(EvtUnequipBegin);
        slot.UnequipAlly();
        Guard.TellAll(EvtUnequipEnd);
        change.Finish(EPlayerScreenState.AllyUnEquip);
        return true;
    }

    internal bool TryUnequipSlot(IAllySlotInst? slot) =>
        slot is { IsEquipped: true } && TryUnequipAlly(_allyDict.GetValueOrDefault(slot.AllyID));

    /// <summary>What follows every change of the team, and what it was before.</summary>
    private readonly struct TeamChange(AllyManagementManager manager)
    {
        /// <summary>
        /// Captured on construction, so a TeamChange has to be made before the first bed changes;
        /// made later, it would hold the new formation as the old one.
        /// </summary>
        private readonly AnalyticsHelper.Formation.SlotSnapshot[]? _before = AnalyticsHelper.Formation.Capture();

        public void Finish(EPlayerScreenState state, bool isDetail = false)
        {
            PlayerStatManager.NotifyChanged();
            manager.RefreshAutoSetNotice();
            manager._viewController?.Refresh(isDetail);
            manager._saveData.ReserveSave(SAVE_DELAY);
            CombatStatToastViewManager.TryShow(state);
            AnalyticsHelper.Formation.SendChanges(_before, AnalyticsHelper.Ids.New());
        }
    }

    // ---- the strongest

    /// <summary>Beds of those who are away are left alone.</summary>
    private List<AllySlotInst> GetSlotsToFill() =>
        [.. _slots.Where(slot => !slot.IsLocked && !IsAllyDispatching(slot.AllyID)).Cast<AllySlotInst>()];

    private IEnumerable<IAllyInst> AtHome => _allyDict.Values.Where(ally => ally.IsCollected && !IsAllyDispatching(ally.ID));

    /// <summary>Whoever may stay keeps its bed.</summary>
    internal bool TryAutoEquipTeam()
    {
        var slots = GetSlotsToFill();
        if (slots.Count == 0)
            return Refuse("장착 가능한 슬롯이 없습니다.");
        // Equal power is decided by the lower ID, so the same friends are chosen each time. Fewer
        // friends than beds gives a shorter team.
        var team = AtHome.OrderByDescending(static ally => ally.CombatPower).ThenBy(static ally => ally.ID).Take(slots.Count).ToList();
        if (team.Count == 0)
            return Refuse("장착 가능한 동료가 없습니다.");
        var change = new TeamChange(this);
        // With two beds holding A (10) and B (20), and C (30) without one, the team is C and B: A
        // leaves, C comes, and B is not touched.
        var leaving = slots.FindAll(slot => slot.IsEquipped && !team.Exists(ally => ally.ID == slot.AllyID));
        var coming = team.FindAll(static ally => !ally.IsEquipped);
        if (leaving.Count + coming.Count == 0)
        {
            RefreshAutoSetNotice();
            _viewController?.Refresh(isDetail: false);
            return Refuse("이미 최적의 동료가 편성되어 있습니다.");
        }
        Guard.TellAll(EvtEquipBegin);
        leaving.ForEach(static slot => slot.UnequipAlly());
        // ToList fixes the pairs before the first bed is filled, because the filter reads
        // IsEquipped, which EquipAlly changes. Those who leave have to be out by now, or their
        // beds would not count as free.
        foreach (var (slot, ally) in slots.Where(static slot => !slot.IsEquipped).Zip(coming).ToList())
        {
            slot.EquipAlly(ally.ID);
            EventCollector.AddEventCount(EGlobalEventType.Ally_Equip, 1, ally.ID);
        }
        Guard.TellAll(EvtEquipEnd);
        change.Finish(EPlayerScreenState.AllyEquip);
        return true;
    }

    private void RefreshAutoSetNotice()
    {
        // Dropped before the notification, since a listener that reads HasAutoSetNotice at once
        // would otherwise get the old answer.
        _hasAutoSetNotice = null;
        NotifyNotificationStateChanged();
    }

    /// <summary>Somebody without a bed finds an empty one, or is stronger than somebody in his.</summary>
    private bool CanImproveTeam()
    {
        // An empty bed counts as negative infinity, so any real power beats it; no beds at all
        // gives positive infinity, which nobody beats. Indexing the dictionary throws for an
        // unknown ID, so an occupied bed must hold a known friend, which PutTeamRight sees to.
        var weakest = GetSlotsToFill()
            .Select(slot => slot.IsEquipped ? _allyDict[slot.AllyID].CombatPower : float.NegativeInfinity)
            .DefaultIfEmpty(float.PositiveInfinity)
            .Min();
        // With beds at 50 and 80, a friend of 60 gives true and one of 50 false: an equal one is
        // no improvement.
        return AtHome.Any(ally => !ally.IsEquipped && ally.CombatPower > weakest);
    }
}

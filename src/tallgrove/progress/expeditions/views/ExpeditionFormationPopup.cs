/*
 * Lets the player put together a team for one region and asks for its start. The chosen ids stand
 * in _slotAllyIds, from which seats, card states, total power and the start button are all
 * derived, so a change to it is followed by RefreshFormationView. Knowledge about allies and the
 * rules for starting come through the delegates of PopupContext; presses come from the view
 * through OnEvent. Data.RegionInfo must be set before TryRefresh, which empties the team and
 * fetches the allies afresh.
 */
namespace Tallgrove.Progress;

/// <summary>Who wants to go? Five friends at most, for one place.</summary>
public sealed class ExpeditionFormationPopup
    : PopupBase<
        ExpeditionFormationPopup.PopupContext,
        ExpeditionFormationPopupView,
        PopupViewEmptyContext,
        ExpeditionFormationPopupView.EEventType,
        ExpeditionFormationPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Func<IReadOnlyList<IAllyInst>>? GetAvailableAllies { get; set; }
        public Func<int, bool>? IsAllyOnExpedition { get; set; }
        public Func<int, bool>? IsAllyEquippedForExpedition { get; set; }
        public Func<int, bool>? IsAllyTaggingForExpedition { get; set; }
        public Func<IEnumerable<int>, float>? CalculateTotalAllyCombatPower { get; set; }
        public Func<ExpeditionRegionInfo, IReadOnlyList<int>, bool>? CanStartExpedition { get; set; }

        /// <summary>Closes this page when they leave.</summary>
        public Func<ExpeditionRegionInfo, IReadOnlyList<int>, bool>? RequestStartExpedition { get; set; }

        /// <summary>
        /// Lets go of the delegates and of what they hold. The popup calls them through "?.", so
        /// without them there are no allies, the power is 0 and nothing can start.
        /// </summary>
        protected override void OnRelease()
        {
            GetAvailableAllies = null;
            IsAllyOnExpedition = null;
            IsAllyEquippedForExpedition = null;
            IsAllyTaggingForExpedition = null;
            CalculateTotalAllyCombatPower = null;
            CanStartExpedition = null;
            RequestStartExpedition = null;
        }
    }

    public sealed class PopupData : IPopupData
    {
        public ExpeditionRegionInfo? RegionInfo { get; set; }

        /// <summary>The guide has enough to say.</summary>
        public bool SuppressCancelToast { get; set; }

        public void Clear() => (RegionInfo, SuppressCancelToast) = (null, false);
    }

    private const float TOAST_SECONDS = 2;
    private const float CANCEL_TOAST_SECONDS = 0.8f;

    /// <summary>0: the seat is free.</summary>
    private readonly int[] _slotAllyIds = new int[ExpeditionManager.MAX_TEAM_MEMBER_COUNT];
    /// <summary>
    /// In the order of the cards. TryRefresh and SortAllies put a new list in its place instead of
    /// changing the old one.
    /// </summary>
    private List<IAllyInst> _visibleAllies = [];
    private bool _isCombatPowerAscending;

    protected override string ViewPrefabPath => "Expedition/ExpeditionFormationPopupView";
    protected override string[] AutoPlayButtons => ["Close"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// The view is there only together with the hierarchy, so the guide gets null before that.
    /// </summary>
    public RectTransform? OnboardingAllysAreaRect => HasHierarchy ? View.OnboardingAllysAreaRect : null;

    /// <summary>
    /// Asked anew at each read. The whole array goes over, with a 0 for each free seat, so the
    /// delegate has to cope with zeros.
    /// </summary>
    private float TotalPower => Context.CalculateTotalAllyCombatPower?.Invoke(_slotAllyIds) ?? 0;
    private bool CanStart => Data.RegionInfo is { } region && Context.CanStartExpedition?.Invoke(region, _slotAllyIds) == true;

    public override bool TryRefresh()
    {
        // Without a region nothing is touched, and the caller learns of it by false.
        if (Data.RegionInfo is not { } region)
            return false;
        Array.Clear(_slotAllyIds);
        _isCombatPowerAscending = false;
        // Allies whose picture cannot be loaded are left out here, so automatic forming does not
        // pick them either.
        _visibleAllies = [.. (Context.GetAvailableAllies?.Invoke() ?? []).Where(static ally => ally.IsThumbnailLoadable)];
        SortAllies();
        View.SetSortArrowAscending(_isCombatPowerAscending);
        // Must come before RefreshFormationView, because the view reads the region's required
        // power and duration there.
        View.SetRegion(region);
        RefreshFormationView(animate: false);
        return true;
    }

    protected override void OnEvent(ExpeditionFormationPopupView.EEventType eventType, object? param)
    {
        switch (eventType)
        {
            case ExpeditionFormationPopupView.EEventType.Click_Close:
                OnClickClose();
                break;
            // The "when" makes sure of the parameter's type; an event with a missing or different
            // one matches no case and is ignored.
            case ExpeditionFormationPopupView.EEventType.Click_AllyCard when param is int allyID:
                OnClickAllyCard(allyID);
                break;
            case ExpeditionFormationPopupView.EEventType.Click_AllySlot when param is int slot:
                OnClickAllySlot(slot);
                break;
            case ExpeditionFormationPopupView.EEventType.Click_Dispatch:
                OnClickDispatch();
                break;
            case ExpeditionFormationPopupView.EEventType.Click_AutoForm:
                OnClickAutoForm();
                break;
            case ExpeditionFormationPopupView.EEventType.Click_Sort:
                OnClickSort();
                break;
            case ExpeditionFormationPopupView.EEventType.Click_Guide:
                CommonGuideManager.ShowGuideTextPopup(
                    EGuidePopupMode.TwoGuide,
                    LocaleKey.EXPEDITION_GUIDE_TITLE,
                    LocaleKey.EXPEDITION_GUIDE_SUB_TITLE_1,
                    LocaleKey.EXPEDITION_GUIDE_TEXT_1,
                    LocaleKey.EXPEDITION_GUIDE_SUB_TITLE_2,
                    LocaleKey.EXPEDITION_GUIDE_TEXT_2
                );
                break;
        }
    }

    private void OnClickClose()
    {
        if (!Data.SuppressCancelToast)
            IngameToastMessage.Show(LocaleKey.EXPEDITION_CANCELLED_TOAST.Locale(), CANCEL_TOAST_SECONDS);
        Hide();
    }

    private void OnClickSort()
    {
        // Turned round first, since SortAllies and the arrow both read it. The team does not
        // depend on the order of the cards, so only these are redrawn.
        _isCombatPowerAscending = !_isCombatPowerAscending;
        SortAllies();
        View.SetSortArrowAscending(_isCombatPowerAscending);
        View.RefreshAllyCards(_visibleAllies, GetAllyDimmedState);
    }

    /// <summary>
    /// Equal power is settled by the lower ID in both directions, which keeps the order steady.
    /// Powers 50 (ID 7), 50 (ID 3) and 80 (ID 5) give IDs 5, 3, 7 descending and 3, 7, 5 ascending.
    /// </summary>
    private void SortAllies() =>
        _visibleAllies = [
            .. (
                _isCombatPowerAscending
                    ? _visibleAllies.OrderBy(static ally => ally.CombatPower)
                    : _visibleAllies.OrderByDescending(static ally => ally.CombatPower)
            ).ThenBy(static ally => ally.ID),
        ];

    // ---- the team

    private void OnClickAllyCard(int allyID)
    {
        // A member of this team counts as Selected and not as busy, so it gets past here and can
        // be sent back below.
        if (GetBusyToast(GetAllyDimmedState(allyID)) is { } busy)
        {
            IngameToastMessage.Show(busy.Locale(), TOAST_SECONDS);
            return;
        }
        // IndexOf gives -1 when nothing is found. With seats 4, 0, 9 a press on ally 9 frees the
        // third seat, and a press on ally 6 takes the second. With no seat free, a new ally
        // changes nothing.
        var (seat, free) = (Array.IndexOf(_slotAllyIds, allyID), Array.IndexOf(_slotAllyIds, 0));
        if (seat >= 0)
            _slotAllyIds[seat] = 0;
        else if (free >= 0)
            _slotAllyIds[free] = allyID;
        else
            return;
        RefreshFormationView(animate: true);
    }

    private void OnClickAllySlot(int slot)
    {
        // The others do not move up; the gap is the first free seat for the next card. The index
        // is the one the view gave the seat in OnInit, counted from 0.
        _slotAllyIds[slot] = 0;
        RefreshFormationView(animate: true);
    }

    /// <summary>The strongest who have time, and no more than it takes.</summary>
    private void OnClickAutoForm()
    {
        // Emptied first, because GetAllyDimmedState would otherwise report the present members as
        // Selected and the filter below would pass them over.
        Array.Clear(_slotAllyIds);
        // Sorted here again, since the visible list may be in ascending order at the moment.
        var free = _visibleAllies
            .Where(ally => GetAllyDimmedState(ally.ID) == ExpeditionAllyCardView.EAllyCardDimmedState.None)
            .OrderByDescending(static ally => ally.CombatPower)
            .ThenBy(static ally => ally.ID)
            .Take(_slotAllyIds.Length)
            .ToList();
        // TotalPower is asked again in each round and includes those already seated. If powers
        // simply add up and the region asks for 100, allies of 70, 40 and 30 give 70, then 110,
        // and the third stays at home. Without a region the comparison is false and nobody is
        // seated.
        for (var i = 0; i < free.Count && TotalPower < Data.RegionInfo?.RequiredPower; i++)
            _slotAllyIds[i] = free[i].ID;
        RefreshFormationView(animate: true);
    }

    /// <summary>
    /// The first match wins. The own team comes before the outside reasons, so a chosen ally can be
    /// taken out whatever else is true of it.
    /// </summary>
    private ExpeditionAllyCardView.EAllyCardDimmedState GetAllyDimmedState(int allyID) =>
        _slotAllyIds.Contains(allyID) ? ExpeditionAllyCardView.EAllyCardDimmedState.Selected
        : Context.IsAllyOnExpedition?.Invoke(allyID) == true ? ExpeditionAllyCardView.EAllyCardDimmedState.Dispatch
        : Context.IsAllyEquippedForExpedition?.Invoke(allyID) == true ? ExpeditionAllyCardView.EAllyCardDimmedState.Equiped
        : Context.IsAllyTaggingForExpedition?.Invoke(allyID) == true ? ExpeditionAllyCardView.EAllyCardDimmedState.Tagging
        : ExpeditionAllyCardView.EAllyCardDimmedState.None;

    /// <summary>
    /// Null, for None and Selected, lets the press through in OnClickAllyCard.
    /// </summary>
    private static string? GetBusyToast(ExpeditionAllyCardView.EAllyCardDimmedState state) =>
        state switch
        {
            ExpeditionAllyCardView.EAllyCardDimmedState.Dispatch => LocaleKey.EXPEDITION_ALLY_ALREADY_DISPATCHED,
            ExpeditionAllyCardView.EAllyCardDimmedState.Equiped => LocaleKey.EXPEDITION_ALLY_ALREADY_IN_TEAM,
            ExpeditionAllyCardView.EAllyCardDimmedState.Tagging => LocaleKey.EXPEDITION_ALLY_ALREADY_TAGGING,
            _ => null,
        };

    /// <summary>
    /// Cards and seats are redrawn together, because a change in the team alters the state of a
    /// card as well as the sum.
    /// </summary>
    private void RefreshFormationView(bool animate)
    {
        View.RefreshAllyCards(_visibleAllies, GetAllyDimmedState);
        View.RefreshFormation(_slotAllyIds, TotalPower, CanStart, animate);
    }

    // ---- off they go

    private void OnClickDispatch()
    {
        if (Data.RegionInfo is not { } region)
            return;
        // The delegate has already hidden the popup when it returns true, so nothing but a static
        // sound call follows. It receives the team array itself, which is cleared at the next
        // TryRefresh; whoever wants to keep the team needs a copy.
        if (Context.RequestStartExpedition?.Invoke(region, _slotAllyIds) == true)
        {
            ExpeditionFormationPopupView.PlayDispatchSuccessSfx();
            return;
        }
        ExpeditionFormationPopupView.PlayDispatchFailSfx();
        // A start can also fail for other reasons, such as the daily limit. The warning text moves
        // only when power is really short.
        if (TotalPower < region.RequiredPower)
            View.PlayUnderPowerAttention();
    }
}

/*
 * Draws one expedition team in one of three states: empty, under way or back; a second small view
 * draws the faces of the travellers. Refresh takes the team and switches everything over, while
 * RefreshRemainTime changes just the time left and the gem price and can run at each tick. Buttons
 * call the handlers from Init with the team kept in _slotInfo. The ad offer is reported anew after
 * each Refresh and when the object is switched on, and withdrawn when it is switched off.
 */
using System.Globalization;

namespace Tallgrove.Progress;

/// <summary>A team: not gone yet, on its way, or back with full bags.</summary>
public sealed partial class ExpeditionSlotView : UIBase
{
    private sealed record Look(Colour Sign, Colour Text, Colour Box);

    private static readonly Look s_dispatching = new(new(0.2f, 0.31f, 0.54f), new(0.87f, 0.95f, 1), new(0.53f, 0.71f, 1, 0.9f));
    private static readonly Look s_completed = new(new(0.75f, 0.41f, 0.02f), new(1, 0.95f, 0.76f), new(0.81f, 0.55f, 0.16f, 0.6f));

    [Set]
    private List<RewardSlot> _rewardSlots = [];

    [Set]
    private CurrencyView _currencyView = null!;

    [Set]
    private ExpeditionTravellersView _travellers = null!;

    private readonly AdOfferExposure _adOfferExposure = new();
    private ExpeditionSlotInfo? _slotInfo;
    private Action<ExpeditionSlotInfo>? _onClickAd;
    private Action<ExpeditionSlotInfo>? _onClickGem;
    private Action<ExpeditionSlotInfo>? _onClickGetRewards;

    /// <summary>
    /// Asked from the team at each read and not stored; no team counts as Empty.
    /// </summary>
    private EExpeditionSlotState State => _slotInfo?.GetState() ?? EExpeditionSlotState.Empty;

    public void Init(
        Action<ExpeditionSlotInfo> onClickAd,
        Action<ExpeditionSlotInfo> onClickGem,
        Action<ExpeditionSlotInfo> onClickGetRewards,
        Action<RewardSlot> onRewardSlotClick
    )
    {
        (_onClickAd, _onClickGem, _onClickGetRewards) = (onClickAd, onClickGem, onClickGetRewards);
        foreach (var slot in _rewardSlots)
            slot.Init(onRewardSlotClick);
    }

    public void Refresh(ExpeditionSlotInfo? slot, ExpeditionRegionInfo? region)
    {
        _slotInfo = slot;
        // Read once, so that the groups below are all switched by the same answer.
        var state = State;
        GO_EmptySlot.SetActive(state == EExpeditionSlotState.Empty);
        GO_SlotContents.SetActive(state != EExpeditionSlotState.Empty);
        GO_DispatchingSlot.SetActive(state == EExpeditionSlotState.InProgress);
        GO_DispatchingGroup.SetActive(state == EExpeditionSlotState.InProgress);
        GO_CompletedSlot.SetActive(state == EExpeditionSlotState.RewardConfirmed);
        GO_CompletedGroup.SetActive(state == EExpeditionSlotState.RewardConfirmed);
        _travellers.Show(slot?.AllyIds ?? []);
        if (region is not null)
            RefreshRegion(region);
        if (state != EExpeditionSlotState.Empty)
            SetColours(state == EExpeditionSlotState.InProgress ? s_dispatching : s_completed);
        for (var i = 0; i < _rewardSlots.Count; i++)
        {
            // Without a team the comparison with null is false, so all reward slots go off and
            // "slot!" below is reached only with a team.
            var isFilled = i < slot?.Rewards.Count;
            _rewardSlots[i].Object.SetActive(isFilled);
            if (isFilled)
                _rewardSlots[i].Set(slot!.Rewards[i]);
        }
        RefreshRemainTime();
        ShowAdOffer();
    }

    public void RefreshRemainTime()
    {
        // A team that is not under way keeps its last text; the groups around it are switched only
        // by Refresh.
        if (_slotInfo is not { } slot || State != EExpeditionSlotState.InProgress)
            return;
        TMP_RemainTime.Text = slot.GetRemainingTime().GetFormattedTime_HHMMSS();
        _currencyView.SetPrice(ECurrencyType.Gem, slot.GetGemCostForInstantReturn());
    }

    public override void OnButtonEvent(Button button)
    {
        // Any button but BTN_AD and BTN_Gem counts as taking the rewards; an empty slot answers to
        // none of them.
        var answer =
            button == BTN_AD ? _onClickAd
            : button == BTN_Gem ? _onClickGem
            : _onClickGetRewards;
        if (_slotInfo is { } slot)
            answer?.Invoke(slot);
    }

    /// <summary>
    /// This may run before the first Refresh; State is then Empty and no placement is reported.
    /// </summary>
    protected override void OnEnable() => ShowAdOffer();

    protected override void OnDisable() => _adOfferExposure.Hide();

    private void ShowAdOffer() =>
        _adOfferExposure.Show(
            IsActiveAndEnabled && State == EExpeditionSlotState.InProgress ? nameof(ERewardedPlacement.ExpeditionRV) : null,
            BTN_AD.IsInteractable
        );

    private void RefreshRegion(ExpeditionRegionInfo region)
    {
        TMP_RegionName.Text = region.LocaleKey.Locale();
        TMP_Zone.Text = string.Create(CultureInfo.InvariantCulture, $"{region.Chapter}-{region.Stage}");
        IMG_Place.Sprite = ExpeditionRegionView.LoadIsland(region);
    }

    private void SetColours(Look look) => (IMG_ZoneHUD.Colour, TMP_Zone.Colour, IMG_InnerBox.Colour) = (look.Sign, look.Text, look.Box);
}

/// <summary>Those who go together.</summary>
public sealed partial class ExpeditionTravellersView : UIBase
{
    [Set]
    private List<Image> _friends = [];

    /// <param name="allyIDs">Nobody: there is nothing to see.</param>
    public void Show(IReadOnlyList<int> allyIDs)
    {
        // OfType drops ids whose def is null, so the faces close up: with ids 7, 8 and 9 and no
        // def for 8, images 0 and 1 are used and the rest go off.
        var defs = allyIDs.Select(StaticsAlly.GetDef).OfType<AllyDef>().ToList();
        Object.SetActive(defs.Count > 0);
        for (var i = 0; i < _friends.Count; i++)
        {
            _friends[i].Object.SetActive(i < defs.Count);
            if (i < defs.Count)
                _friends[i].Sprite = AllyHelper.LoadBtnThumbnail(defs[i]);
        }
    }
}

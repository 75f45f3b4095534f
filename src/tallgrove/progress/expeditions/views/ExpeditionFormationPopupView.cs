/*
 * Draws the formation popup, with region, ally cards, seats, power gauge and time away, and turns
 * presses into events for the popup. OnInit prepares seats and cards; SetRegion must come before
 * RefreshFormation, which reads _region throughout. RefreshFormation changes seats, times and
 * button at once, but can let the power number and the gauge glide. _displayedCombatPower and
 * _displayedFill hold what is on display at the moment, so a change during a glide sets out from
 * there.
 */
using System.Numerics;

namespace Tallgrove.Progress;

public sealed partial class ExpeditionFormationPopupView : PopupViewBase<PopupViewEmptyContext, ExpeditionFormationPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
        Click_Close = 1,
        /// <summary>
        /// Carries the ally id as an int, and Click_AllySlot the seat index; the other events are
        /// sent without a parameter.
        /// </summary>
        Click_AllyCard = 2,
        Click_AllySlot = 3,
        Click_Dispatch = 4,
        Click_Guide = 5,
        Click_AutoForm = 6,
        Click_Sort = 7,
    }

    private const string ALLY_CARD_VIEW_PATH = "Expedition/ExpeditionAllyCardView";
    private const string UNDER_POWER_ATTENTION_CLIP = "UnderPowerText_Attention";
    private const float DISPATCH_SUCCESS_SFX_VOLUME = 0.6f;
    private const float COMBAT_POWER_GAUGE_ANIM_DURATION = 0.3f;
    /// <summary>
    /// Part of the eased way after which the warning may come. The sine gets there after about 80 %
    /// of the time, or 0.24 of the 0.3 seconds.
    /// </summary>
    private const float NEARLY_THERE = 0.95f;

    private static readonly Colour UNDER_POWER_COLOR = new(1, 0.47f, 0.55f);
    private static readonly Colour OVER_POWER_COLOR = new(0.43f, 1, 0.12f);
    private static readonly Colour TIME_REDUCTION_COLOR = new(1, 231f / 255, 0);
    private static readonly Colour TIME_REDUCTION_MAX_COLOR = new(128f / 255, 1, 0);

    [Set]
    private Label _regionNameText = null!;

    [Set]
    private Label _currentCombatText = null!;

    [Set]
    private Label _needCombatText = null!;

    [Set]
    private Label _combatDescText = null!;

    [Set]
    private Label _underPowerText = null!;

    [Set]
    private Label _equalPowerText = null!;

    [Set]
    private Label _overPowerBeforeText = null!;

    [Set]
    private Label _overPowerAfterText = null!;

    [Set]
    private Image _combatPowerGauge = null!;

    [Set]
    private Image _dispatchButtonImage = null!;

    [Set]
    private Sprite _underGaugeFill = null!;

    [Set]
    private Sprite _overGaugeFill = null!;

    [Set]
    private Sprite _maxOverGaugeFill = null!;

    [Set]
    private Sprite _disabledDispatchButtonSprite = null!;

    [Set]
    private Sprite _enabledDispatchButtonSprite = null!;

    [Set]
    private SceneObject _clockIcon = null!;

    [Set]
    private SceneObject _underPowerTextParent = null!;

    [Set]
    private SceneObject _overPowerArrow = null!;

    [Set]
    private SceneObject _NoAllyText = null!;

    [Set]
    private SceneObject _sortArrow = null!;

    [Set]
    private ClipPlayer _underPowerAttentionAnim = null!;

    [Set]
    private List<ExpeditionAllySlotView> _allySlotViews = [];

    [Set]
    private RectTransform _allyCardContents = null!;

    [Set]
    private RectTransform _onboardingAllysArea = null!;

    private ExpeditionRegionInfo _region = null!;
    private Rows<ExpeditionAllyCardView>? _allyCards;
    private Routine? _coCombatPowerGaugeAnim;
    private float _displayedCombatPower;
    private float _displayedFill;
    private bool _isMaxTimeReduction;

    public RectTransform OnboardingAllysAreaRect => _onboardingAllysArea;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        // The handler uses the slot it is given and not i. The lambdas would share one i, which
        // equals Count after the loop, while Init stores the number for each seat.
        for (var i = 0; i < _allySlotViews.Count; i++)
            _allySlotViews[i].Init(i, slot => DoEvent(EEventType.Click_AllySlot, slot));
        // If the prefab does not load, _allyCards stays null and RefreshAllyCards shows no cards.
        if (Assets.Load<ExpeditionAllyCardView>(ALLY_CARD_VIEW_PATH).Exists(out var card))
            _allyCards = new Rows<ExpeditionAllyCardView>(card, _allyCardContents.Object);
    }

    public void SetRegion(ExpeditionRegionInfo region)
    {
        _region = region;
        _regionNameText.Text = region.LocaleKey.Locale();
        _needCombatText.Text = region.RequiredPower.ToStringWithUnit();
        IMG_Place.Sprite = ExpeditionRegionView.LoadIsland(region);
    }

    // ---- friends

    public void RefreshAllyCards(IReadOnlyList<IAllyInst> allies, Func<int, ExpeditionAllyCardView.EAllyCardDimmedState> getDimmedState)
    {
        _allyCards?.Show(
            allies,
            (card, ally) =>
            {
                card.Init(id => DoEvent(EEventType.Click_AllyCard, id));
                // The cast cuts the fraction off, so 99.9 goes to the card as 99, while the popup
                // sorts by the full value.
                card.SetCard(ally.ID, ally.RarityType, ally.Thumbnail, (int)ally.CombatPower);
                card.SetDimmedState(getDimmedState(ally.ID));
            }
        );
        // Judged by the list and not by the cards, so it is also right when no card could be made.
        _NoAllyText.SetActive(allies.Count == 0);
    }

    public void SetSortArrowAscending(bool isAscending) => _sortArrow.LocalTurn = new Vector3(0, 0, isAscending ? 90 : -90);

    // ---- the team

    public void RefreshFormation(IReadOnlyList<int> team, float power, bool canStart, bool animate)
    {
        // Set first, because RefreshDuration and SetCombatPowerDisplay choose colour and gauge
        // picture by it.
        _isMaxTimeReduction = _region.IsMaxExpeditionTimeReductionReached(power);
        // The team needs at least as many entries as there are seats here; a 0 empties its seat.
        for (var i = 0; i < _allySlotViews.Count; i++)
            _allySlotViews[i].SetAlly(team[i]);
        RefreshDuration(power);
        var desc = _isMaxTimeReduction ? LocaleKey.EXPEDITION_TEAM_COMBAT_MAX_DESC : LocaleKey.EXPEDITION_TEAM_COMBAT_DESC;
        _combatDescText.Text = desc.Locale();
        _dispatchButtonImage.Sprite = canStart ? _enabledDispatchButtonSprite : _disabledDispatchButtonSprite;
        // A requirement below 1 counts as met, which also keeps 0 out of the division. Otherwise
        // power 50 of 200 gives 0.25, and 300 of 200 is held at 1.
        var fill = _region.RequiredPower < 1 ? 1 : Math.Clamp(power / _region.RequiredPower, 0, 1);
        // Stopped in either case; an old glide would go on writing its own values over the new
        // ones.
        _coCombatPowerGaugeAnim?.Stop();
        if (animate && (power != _displayedCombatPower || fill != _displayedFill))
            PlayCombatPowerGaugeAnim(power, fill);
        else
            SetCombatPowerDisplay(power, fill);
    }

    /// <summary>How long such a team is away. One that is too weak has no time yet.</summary>
    private void RefreshDuration(float power)
    {
        var isUnder = power < _region.RequiredPower;
        // Rounded before the comparison, so that less than half a second does not count as sooner.
        // With a base of 3600, a result of 3599.7 becomes 3600 and one time is shown; 3000.4
        // becomes 3000 and both times appear with the arrow.
        var seconds = (int)MathF.Round(_region.CalculateExpeditionDurationSec(power));
        var isSooner = !isUnder && seconds != _region.BaseDurationSec;
        // A warning that is still moving must not run on into the new state.
        StopAttention();
        // One of three states is on view: the warning when too weak, a single time when nothing is
        // gained, or the old and the new time.
        _underPowerTextParent.SetActive(isUnder);
        _clockIcon.SetActive(!isUnder);
        _equalPowerText.Object.SetActive(!isUnder && !isSooner);
        _overPowerArrow.SetActive(isSooner);
        _overPowerBeforeText.Object.SetActive(isSooner);
        _overPowerAfterText.Object.SetActive(isSooner);
        _equalPowerText.Text = _overPowerBeforeText.Text = FormatDurationSec(_region.BaseDurationSec);
        _overPowerAfterText.Text = FormatDurationSec(seconds);
        _overPowerAfterText.Colour = _isMaxTimeReduction ? TIME_REDUCTION_MAX_COLOR : TIME_REDUCTION_COLOR;
    }

    private static string FormatDurationSec(int seconds) => TimeSpan.FromSeconds(seconds).GetFormattedTime_HHMMSS();

    /// <summary>Who has grown stronger and is still too weak is told so.</summary>
    private void PlayCombatPowerGaugeAnim(float power, float fill)
    {
        // The starting values are copied now, since SetCombatPowerDisplay overwrites the fields at
        // each step. With 100 required, going from 50 to 80 asks for the warning; going from 80 to
        // 50 does not, nor does reaching 100.
        var (fromPower, fromFill, wantsAttention) = (_displayedCombatPower, _displayedFill, fill < 1 && power > _displayedCombatPower);
        _coCombatPowerGaugeAnim = StartRoutine(
            ViewUtil.Run(
                COMBAT_POWER_GAUGE_ANIM_DURATION,
                share =>
                {
                    // Quick at first and slow at the end: after half the time about 0.71 of the
                    // way is done.
                    var eased = MathF.Sin(share * MathF.PI / 2);
                    // The last step takes fill itself, because colour and picture depend on
                    // whether it is below 1. A rounding error in the Lerp could leave a full gauge
                    // looking too weak.
                    SetCombatPowerDisplay(float.Lerp(fromPower, power, eased), share < 1 ? float.Lerp(fromFill, fill, eased) : fill);
                    if (!wantsAttention || eased < NEARLY_THERE)
                        return;
                    // Cleared so that the steps still to come do not start the warning again.
                    wantsAttention = false;
                    PlayUnderPowerAttention();
                }
            )
        );
    }

    private void SetCombatPowerDisplay(float power, float fill)
    {
        (_displayedCombatPower, _displayedFill) = (power, fill);
        _currentCombatText.Write($"{power.RoundWithUnit()}");
        // Goes by the fill on display and not by the target, so a climbing gauge keeps the weak
        // colour until it is full.
        _currentCombatText.Colour = fill < 1 ? UNDER_POWER_COLOR : OVER_POWER_COLOR;
        _combatPowerGauge.FillAmount = fill;
        _combatPowerGauge.Sprite =
            fill < 1 ? _underGaugeFill
            : _isMaxTimeReduction ? _maxOverGaugeFill
            : _overGaugeFill;
    }

    /// <summary>
    /// Called near the end of a glide and by the popup after a failed start. Stopping first lets a
    /// warning that is already running begin anew.
    /// </summary>
    public void PlayUnderPowerAttention()
    {
        StopAttention();
        _underPowerAttentionAnim.Play(UNDER_POWER_ATTENTION_CLIP);
    }

    private void StopAttention()
    {
        _underPowerAttentionAnim.Stop();
        // Stopping alone may leave the text where the clip had moved it, so it is put back by
        // hand.
        _underPowerText.Object.Rect!.AnchoredPosition = Vector2.Zero;
    }

    // ---- presses

    public void OnClickDispatchButton() => DoEvent(EEventType.Click_Dispatch);

    public void OnClickAutoFormButton() => DoEvent(EEventType.Click_AutoForm);

    public void OnClickSortButton() => DoEvent(EEventType.Click_Sort);

    public void OnClickGuideButton() => DoEvent(EEventType.Click_Guide);

    /// <summary>
    /// Reports the press and hides nothing; the popup decides about the toast and then hides
    /// itself.
    /// </summary>
    public void OnClickCloseButton() => DoEvent(EEventType.Click_Close);

    /// <summary>
    /// Static, because the popup calls it when it has already been hidden and needs nothing from
    /// the view's objects.
    /// </summary>
    public static void PlayDispatchSuccessSfx()
    {
        AudioHelper.PlaySFX(SoundData.impact_generic_028, DISPATCH_SUCCESS_SFX_VOLUME);
        AudioHelper.PlaySFX(SoundData.brass_horn_001, DISPATCH_SUCCESS_SFX_VOLUME);
    }

    public static void PlayDispatchFailSfx()
    {
        AudioHelper.PlaySFX(SoundData.Button_Click);
        AudioHelper.PlaySFX(SoundData.ChainOffer_03, 0.7f, 0.667f);
    }
}

/*
 * Draws a row of ally slots and animates the exchange of the ally in one of them. The team view's
 * Init comes first, because it makes the rows and takes the slot list, the ally lookup and the
 * press handler; Refresh then hands each slot to a view together with the ally found under its
 * AllyID. A slot view turns the pair into one state and fills either the ally card or the slot
 * card. Shaking, sorting order and the equip animation go only to the views shown at that moment,
 * so they must follow Refresh.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A bed without a friend.</summary>
public sealed partial class AllyManagementSlotCard : UIBase
{
    /// <summary>
    /// Refresh hands these numbers to the animator as iState, so they must agree with what the
    /// animator expects.
    /// </summary>
    public enum EState
    {
        Locked = 1,
        Unlockable = 2,
        Unlock = 3,
    }

    [Set]
    private PriceView _priceView = null!;

    public void Refresh(IAllySlotInst slot)
    {
        var state =
            !slot.IsLocked ? EState.Unlock
            : slot.IsUnlockable ? EState.Unlockable
            : EState.Locked;
        AMT_Animator.SetInt("iState", (int)state);
        TMP_Lock.Text = state == EState.Locked ? LocaleKey.ZONE_LEVEL.Locale(slot.UnlockCondition) : "";
        _priceView.Set(slot.UnlockPriceType, slot.UnlockPrice);
    }
}

/// <summary>A bed: somebody in it, free, for sale, or not yet to be had.</summary>
public sealed partial class AllyManagementSlotView : UIBase
{
    public enum EState
    {
        Locked = 1,
        Unequipped = 2,
        Equipped = 3,
    }

    public const int SORTING_ORDER_OFFSET = 1;
    private const float HALF_TIME = 0.2f;

    [Set]
    private Canvas _canvas = null!;

    [Set]
    private CanvasGroup _canvasGroup = null!;

    [Set]
    private AllyManagementCard _card = null!;

    [Set]
    private AllyManagementSlotCard _slotCard = null!;

    [Set]
    private UISimpleShaker _shaker = null!;

    [Set]
    private RectTransform _rectTransformSelf = null!;

    [Set]
    private Curve _expandCurve = new(new(0, 1), new(1, 1.4f));

    /// <summary>
    /// By default the card comes back at 0.6, overshoots to 1.08 at 70% of the half, which is 0.14
    /// s, and settles at 1.
    /// </summary>
    [Set]
    private Curve _normalizeCurve = new(new(0, 0.6f), new(0.7f, 1.08f), new(1, 1));

    private Action<IAllySlotInst, IAllyInst?>? _evtPressSlot;
    private IAllyInst? _ally;
    private Routine? _coEquipAnim;
    /// <summary>
    /// The order at rest, to which the equip animation returns; SetCanvasSortingOrder must set it
    /// beforehand, or it is 0.
    /// </summary>
    private int _originalSortingOrder;

    public IAllySlotInst? Slot { get; private set; }

    public void Init(Action<IAllySlotInst, IAllyInst?> evtPressSlot) => _evtPressSlot = evtPressSlot;

    public void Refresh(IAllyInst? ally, IAllySlotInst slot)
    {
        (_ally, Slot) = (ally, slot);
        // The lock is tested first, so a locked slot shows as Locked even with an ally, and
        // Equipped implies that the ally is not null.
        var state =
            slot.IsLocked ? EState.Locked
            : ally is null ? EState.Unequipped
            : EState.Equipped;
        AMT_Animator.SetInt("iState", (int)state);
        if (state == EState.Equipped)
            _card.Refresh(ally!, showsBed: false, isDispatching: false);
        else
            _slotCard.Refresh(slot);
    }

    public void SetCanvasSortingOrder(int baseOrder) => _canvas.Order = _originalSortingOrder = baseOrder + SORTING_ORDER_OFFSET;

    /// <summary>It may be chosen.</summary>
    public void SetShakingCard(bool isActive)
    {
        if (Slot is null or { IsLocked: true })
            return;
        if (isActive)
            _shaker.StartShake();
        else
            _shaker.StopShake();
        _card.SetArrowEnabled(!isActive);
    }

    /// <param name="onChangeCard">While it cannot be seen.</param>
    public void PlayEquipAnimation(Action onChangeCard, Action onComplete) =>
        this.SwapCoroutine(ref _coEquipAnim, Co_PlayEquipAnimation(onChangeCard, onComplete));

    public OnboardingInfo Onboarding_GetInfo() => new(RTF_Onboarding_Button, BTN_Button.Press);

    /// <summary>Whatever moved has come to its end.</summary>
    protected override void OnDisable()
    {
        _shaker.StopShake();
        // Scale and alpha go back to full, or a card disabled halfway through the exchange would
        // come back out of size or faded.
        Set(1, 1);
    }

    public override void OnButtonEvent(Button button)
    {
        if (Slot is not null)
            _evtPressSlot?.Invoke(Slot, _ally);
    }

    private IEnumerator Co_PlayEquipAnimation(Action onChangeCard, Action onComplete)
    {
        // Views given the same base order share one order; one more lifts this card above them
        // while it grows. Base 10 rests at 11 and moves at 12.
        _canvas.Order = _originalSortingOrder + 1;
        yield return ViewUtil.Run(HALF_TIME, share => Set(_expandCurve.At(share), 1 - share));
        onChangeCard();
        // The new content gets one frame at alpha 0 before it starts to fade in.
        yield return null;
        yield return ViewUtil.Run(HALF_TIME, share => Set(_normalizeCurve.At(share), share));
        _canvas.Order = _originalSortingOrder;
        onComplete();
    }

    private void Set(float scale, float alpha) => (_rectTransformSelf.Object.LocalScale, _canvasGroup.Alpha) = (new Vector3(scale), alpha);
}

/// <summary>The beds, first one first.</summary>
public sealed partial class AllyManagementTeamView : UIBase
{
    [Set]
    private SceneObject _root = null!;

    [Set]
    private AllyManagementSlotView _origin = null!;

    private IReadOnlyList<IAllySlotInst> _slots = [];
    private IReadOnlyDictionary<int, IAllyInst> _allySet = null!;
    private Action<IAllySlotInst, IAllyInst?> _evtPressSlot = null!;
    private Rows<AllyManagementSlotView> _views = null!;

    public void Init(
        IReadOnlyList<IAllySlotInst> slots,
        IReadOnlyDictionary<int, IAllyInst> allySet,
        Action<IAllySlotInst, IAllyInst?> evtPressSlot
    ) => (_slots, _allySet, _evtPressSlot, _views) = (slots, allySet, evtPressSlot, new(_origin, _root));

    public void Refresh() =>
        _views.Show(
            _slots,
            (view, slot) =>
            {
                view.Init(_evtPressSlot);
                // An AllyID missing from the set gives null, which an unlocked slot shows as
                // Unequipped.
                view.Refresh(_allySet.GetValueOrDefault(slot.AllyID), slot);
            }
        );

    public void SetAllShaking(bool isActive)
    {
        foreach (var view in _views.Shown)
            view.SetShakingCard(isActive);
    }

    public void SetCanvasSortingOrder(int baseOrder)
    {
        foreach (var view in _views.Shown)
            view.SetCanvasSortingOrder(baseOrder);
    }

    /// <summary>
    /// The slot must belong to a shown view; Onboarding_SlotView, by contrast, answers null when
    /// there is none.
    /// </summary>
    public void PlaySlotEquipAnimation(IAllySlotInst slot, Action onChangeCard, Action onComplete) =>
        Find(slot)!.PlayEquipAnimation(onChangeCard, onComplete);

    public OnboardingInfo? Onboarding_SlotView(IAllySlotInst slot) => Find(slot).Alive()?.Onboarding_GetInfo();

    /// <summary>
    /// Compares references, so callers must pass the same instance that Refresh handed to the view.
    /// </summary>
    private AllyManagementSlotView? Find(IAllySlotInst slot) => _views.Shown.FirstOrDefault(view => view.Slot == slot);
}

/*
 * Draws the bubble and reports its clicks, with no knowledge of levels or sessions. Init hands out
 * a context wrapping the private Show, Apply, Hide and ApplyTimer; from then on the presenter
 * drives the view through it, and button presses return the same way. While shown, the bubble is
 * placed anew over _followingTf in each OnLateUpdate.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Hangs over a sanctuary while the player stands there: what its blessing gives, and buttons to raise and to wake it.</summary>
public sealed partial class SanctuaryUpgradeView : UIBase
{
    private const float DEFAULT_OFFSET_Y = 26;
    private const float CLOSE_CAM_OFFSET_Y = -80;
    private const float COMPENSATE_RADIUS_MAX = 60;
    private const float SIDE_MARGIN = 8;

    private static readonly int ANIM_SHOW = Animator.Hash("show");
    private static readonly Vector2 ACTIVATE_BUTTON_WITH_UPGRADTE = new(132, 66);
    private static readonly Vector2 ACTIVATE_BUTTON_MAX_LEVEL = new(172, 70);

    [Set]
    private Animator upgrade_animator = null!;

    [Set]
    private CurrencyViewGroup currencyViewsGroup = null!;

    [Set]
    private GuideHand guideHand = null!;

    /// <summary>
    /// Null while hidden, which also stops Follow.
    /// </summary>
    private SceneObject? _followingTf;

    private SanctuaryUpgradeViewContext? _viewContext;

    public SanctuaryUpgradeViewContext Init()
    {
        Hide();
        return _viewContext = new SanctuaryUpgradeViewContext(Show, Apply, Hide, ApplyTimer);
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Activate)
            _viewContext?.NotifyActivateClicked();
        else if (button == BTN_Buy)
            _viewContext?.NotifyUpgradeClicked();
    }

    protected override void OnLateUpdate() => Follow();

    /// <summary>
    /// The presenter may still hold the context; expired, it no longer calls into this destroyed
    /// view.
    /// </summary>
    protected override void OnDestroy() => _viewContext?.Expire();

    private void Show(SceneObject followingTf, SanctuaryUpgradeBubbleState state)
    {
        _followingTf = followingTf;
        Object.SetActive(true);
        // Placed at once, or the bubble could show for a moment over the last sanctuary.
        Follow();
        Apply(state);
        if (state.PlayShowAnimation)
            upgrade_animator.SetBool(ANIM_SHOW, true);
    }

    private void Hide()
    {
        _followingTf = null;
        // Set back, so that the next Show's true is a change again.
        upgrade_animator.SetBool(ANIM_SHOW, false);
        guideHand.HideImmediately();
        Object.SetActive(false);
    }

    private void Apply(SanctuaryUpgradeBubbleState state)
    {
        (TMP_Title.Text, TMP_Description.Text, TMP_Level.Text) = (state.Title, state.Description, state.LevelText);
        (TMP_CurrValue.Text, TMP_NextValue.Text) = (state.CurrentValueText, state.NextValueText);
        IMG_Icon.Sprite = state.Thumbnail;
        if (state.ShowGuideHand)
            guideHand.ShowImmediately();
        else
            guideHand.HideImmediately();
        ApplyPrice(state);
        ApplyActivation(state);
    }

    /// <summary>Whoever lacks something may press as well, and learns what.</summary>
    private void ApplyPrice(SanctuaryUpgradeBubbleState state)
    {
        TMP_NextValue.Object.SetActive(!state.IsMaxLevel);
        IMG_Arrow.Object.SetActive(!state.IsMaxLevel);
        BTN_Buy.Object.SetActive(!state.IsMaxLevel);
        IMG_btn_able.Object.SetActive(state.IsBuyable);
        IMG_btn_disable.Object.SetActive(!state.IsBuyable);
        GO_RedDot.SetActive(state.IsBuyable);
        // Costs is empty at the highest level, and Costs[0] below would throw.
        if (state.Costs.Count == 0)
            return;
        IMG_Resource_Main.Sprite = CurrencyHelper.LoadThumbnail(state.Costs[0].Type);
        TMP_Price_Button_Main.Text = CurrencyHelper.ToPriceText(state.Costs[0].Type, state.Costs[0].Amount);
        // The first cost stands on the button and the rest go to the group: of three costs, two
        // land here.
        currencyViewsGroup.SetValues([.. state.Costs.Skip(1).Select(static cost => new CurrencyValue(cost.Type, cost.Amount))]);
    }

    private void ApplyActivation(SanctuaryUpgradeBubbleState state)
    {
        // The text alone decides which of the two buttons is seen. BTN_Timer only displays, so it
        // takes no press.
        var isBlessing = state.TimerText.Length > 0;
        BTN_Activate.Object.SetActive(!isBlessing);
        BTN_Timer.Object.SetActive(isBlessing);
        BTN_Timer.Interactable = false;
        ApplyTimer(state.TimerText);
        // Both get one size, so swapping them changes no measure; the larger is for the highest
        // level, where the buy button is hidden.
        BTN_Activate.Object.Rect!.SizeDelta = BTN_Timer.Object.Rect!.SizeDelta = state.IsMaxLevel
            ? ACTIVATE_BUTTON_MAX_LEVEL
            : ACTIVATE_BUTTON_WITH_UPGRADTE;
    }

    private void ApplyTimer(string text) => TMP_Timer.Text = text;

    private void Follow()
    {
        if (!_followingTf.Exists(out var target))
            return;
        // whoever stands beside the building could not press it beyond the screen
        UIHelper.PlaceOver(RTF_Self, target.Position, SIDE_MARGIN, DEFAULT_OFFSET_Y);
        // Radius 60 counts as close and shifts the bubble by -80; 61, or no living tracker, shifts
        // it by 26. The shift builds on the position PlaceOver has just set; without that call it
        // would add up each frame.
        var isClose = CamContainer.GetTracker() is { IsDestroyed: false, Radius: <= COMPENSATE_RADIUS_MAX };
        RTF_Self.Position += new Vector2(0, isClose ? CLOSE_CAM_OFFSET_Y : DEFAULT_OFFSET_Y);
    }
}

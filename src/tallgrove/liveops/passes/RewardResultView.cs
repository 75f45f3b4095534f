/*
 * Shows rewards in a popup whose slots pop up one after another. Show puts a copy of the list into
 * the popup's data and opens it; TryRefresh hands the data to SetRewards, which fills the slots
 * and sizes the frame. Co_Appear then brings the slots in one by one, or AppearWithSkip shows them
 * at once. Both go over the slots that SetRewards filled, so it has to run first.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>Shows what the player has just got. It has been paid already.</summary>
public sealed partial class RewardResultView : ScalingPopupView<PopupViewEmptyContext, RewardResultView.EEvent>
{
    public enum EEvent { Click_Close = 0 }

    private const float POP_TIME = 0.2f, LONGEST_PAUSE = 0.1f, ALL_PAUSES = 0.8f, TOOLTIP_ABOVE = 84;
    private const float SLOT_SCALE = 1.3f, ROW_HEIGHT = 150, ROWS_SEEN = 3.5f, FRAME_HEIGHT = 250;
    private const int COLUMNS = 4;

    [Set] private RewardTooltip _tooltip = null!;
    [Set] private RewardSlot _slot = null!;

    private Rows<RewardSlot> _slots = null!;

    /// <summary>
    /// IsInited is asked first, so the popup is never taken from a manager that is not ready.
    /// </summary>
    public static bool IsShowing => PopupManager.IsInited && Popup is { IsShowing: true };
    private static RewardResultPopup? Popup => PopupManager.Take<RewardResultPopup, RewardResultPopup.PopupContext>();

    /// <param name="onHide">At once when something else is shown just now: that stays.</param>
    public static void Show(IReadOnlyList<RewardInfo> rewards, Action? onHide)
    {
        // True for an empty list, for no popup and for one that is already showing. The callback
        // still runs, so the caller can go on.
        if (rewards.Count == 0 || Popup is not { IsShowing: false } popup)
        {
            onHide?.Invoke();
            return;
        }
        // A copy, so the caller may change its own list while the popup is open.
        popup.Data.Rewards = [.. rewards];
        popup.Show(onHide: onHide);
    }

    /// <summary>Equal rewards as one.</summary>
    public static void ShowAsGrouped(IReadOnlyList<RewardInfo> rewards, Action? onHide) => Show(GetGroupedRewards(rewards), onHide);

    /// <summary>
    /// Two rewards with the same Type and Param and the values 100 and 50 become one of 150. Groups
    /// keep the order in which they first appear.
    /// </summary>
    public static List<RewardInfo> GetGroupedRewards(IReadOnlyList<RewardInfo> rewards) =>
        [.. rewards.GroupBy(static reward => (reward.Type, reward.Param)).Select(static same => new RewardInfo(same.Key.Type, same.Key.Param, same.Sum(static reward => reward.Value)))];

    protected override void OnCreate() => _slots = new Rows<RewardSlot>(_slot, RTF_Items.Object);

    /// <summary>The most precious first.</summary>
    public void SetRewards(List<RewardInfo> rewards)
    {
        _tooltip.Hide();
        // A reward without a definition counts as colour 0. Rewards of equal colour keep their
        // order, as the sort is stable.
        _slots.Show(rewards.OrderByDescending(static reward => reward.RewardInfoDef?.SlotColor ?? 0), (slot, reward) =>
        {
            slot.Init(pressed => _tooltip.Show(pressed, Object.Rect!, TOOLTIP_ABOVE));
            slot.Set(reward);
        });
        // 5 rewards fill 2 rows, so the height is 250 + 2 * 150 = 550. 20 rewards would need 5
        // rows but are held at 3.5, which gives 775. Without the cast to float, 5 / 4 would lose
        // the second row.
        _rtfPopup!.Height = FRAME_HEIGHT + ROW_HEIGHT * Math.Min(MathF.Ceiling((float)rewards.Count / COLUMNS), ROWS_SEEN);
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEvent.Click_Close);

    public override IEnumerator Co_Appear()
    {
        // Done before the base animation, or the slots would be seen at full size while the popup
        // opens.
        foreach (var slot in _slots.Shown)
            Scale(slot, 0);
        yield return base.Co_Appear();
        // Up to 8 slots wait 0.1 s each; beyond that they share 0.8 s, so 16 slots wait 0.05 s
        // each.
        var pause = Math.Min(LONGEST_PAUSE, ALL_PAUSES / _slots.Shown.Count);
        foreach (var slot in _slots.Shown)
        {
            // Runs beside the loop, so a slot is still growing when the next one starts. At the
            // end the scale is set to exactly 1, whatever the curve gives there.
            StartRoutine(ViewUtil.Run(POP_TIME, share => Scale(slot, share < 1 ? _showPopupAnimCurve.At(share) : 1)));
            AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear, 0.5f);
            yield return CoroutineUtil.WaitForSecondsUnscaled(pause);
        }
    }

    public override void AppearWithSkip()
    {
        base.AppearWithSkip();
        // Co_Appear may have left slots at 0 or half grown.
        foreach (var slot in _slots.Shown)
            Scale(slot, 1);
    }

    /// <summary>
    /// A scale of 1 here means 1.3 on the object.
    /// </summary>
    private static void Scale(RewardSlot slot, float scale) => slot.Object.LocalScale = new Vector3(scale * SLOT_SCALE, scale * SLOT_SCALE, 1);
}

public sealed class RewardResultPopup
    : PopupBase<RewardResultPopup.PopupContext, RewardResultView, PopupViewEmptyContext, RewardResultView.EEvent, RewardResultPopup.PopupData>, IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public List<RewardInfo> Rewards { get; set; } = [];
        public void Clear() => Rewards = [];
    }

    protected override string ViewPrefabPath => "MetaFeature/BattlePass/RewardResultView";
    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetRewards(Data.Rewards);
        return Data.Rewards.Count > 0;
    }

    /// <summary>
    /// Does not look at the event type, since closing is the only event.
    /// </summary>
    protected override void OnEvent(RewardResultView.EEvent eventType, object? param) => Hide();
}

/*
 * Shows granted rewards in a popup, as a grid of cells that appear one after another. The static
 * Show copies rewards and title into the popup's data and opens it; TryRefresh hands them to
 * SetRewards, which builds the cells unseen, and OnShow then starts the routine that brings them
 * in. SetRewards has to come before ShowItems, because the routine works on the cells that are
 * shown by then. Until the routine ends, the skip button is active instead of the close button, so
 * a tap first completes the opening and only a later one closes the popup.
 */
using System.Collections;

namespace Tallgrove.Player;

/// <summary>Shows what the player has just got. It has been paid already.</summary>
public sealed partial class RewardResultView : ScalingPopupView<PopupViewEmptyContext, RewardResultView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
    }

    private const float CELL_DELAY = 0.1f;
    private const float LAST_CELL = 0.4f;
    private const float TOOLTIP_ABOVE = 84;
    private const float CELL_SCALE = 1.3f;
    private const float ROW_HEIGHT = 150;
    private const float ROWS_SEEN = 3.5f;
    private const float FRAME_HEIGHT = 250;
    private const int COLUMNS = 4;

    [Set]
    private RewardTooltip _tooltip = null!;

    [Set]
    private ItemController _item = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    private Rows<ItemController> _items = null!;
    private Routine? _coShow;

    /// <summary>
    /// IsInited is tested first, so that the popup is not taken from the manager before that is set
    /// up.
    /// </summary>
    public static bool IsShowing => PopupManager.IsInited && Popup is { IsShowing: true };
    private static RewardResultPopup? Popup => PopupManager.Take<RewardResultPopup, RewardResultPopup.PopupContext>();

    /// <param name="onHide">At once when something else is shown just now: that stays.</param>
    /// <param name="title">For rewards that come by themselves: what they are for.</param>
    public static void Show(IReadOnlyList<RewardInfo> rewards, Action? onHide, string title = LocaleKey.REWARD)
    {
        // The pattern fails both for a missing popup and for one already showing. In these cases,
        // and for an empty list, onHide runs at once, so a caller that waits for it still goes on.
        if (rewards.Count == 0 || Popup is not { IsShowing: false } popup)
        {
            onHide?.Invoke();
            return;
        }
        (popup.Data.Rewards, popup.Data.Title) = ([.. rewards], title);
        popup.Show(onHide: onHide);
    }

    /// <summary>Equal rewards as one.</summary>
    public static void ShowAsGrouped(IReadOnlyList<RewardInfo> rewards, Action? onHide, string title = LocaleKey.REWARD) =>
        Show(GetGroupedRewards(rewards), onHide, title);

    /// <summary>
    /// Groups by type and param together: two entries alike in both, worth 5 and 7, become one
    /// worth 12. Groups keep the order in which their first entries came.
    /// </summary>
    public static List<RewardInfo> GetGroupedRewards(IEnumerable<RewardInfo> rewards) =>
        [
            .. rewards
                .GroupBy(static reward => (reward.Type, reward.Param))
                .Select(static same => new RewardInfo(same.Key.Type, same.Key.Param, same.Sum(static reward => reward.Value))),
        ];

    /// <summary>The most precious first, then as the tables have them, then the most.</summary>
    public static List<RewardInfo> SortRewardList(IEnumerable<RewardInfo> rewards) =>
        [
            .. rewards
                .OrderByDescending(ColourOf)
                .ThenBy(static reward => reward.RewardInfoDef?.Order ?? int.MaxValue)
                .ThenByDescending(static reward => reward.Value),
        ];

    protected override void OnCreate() => _items = new Rows<ItemController>(_item, RTF_Items.Object);

    /// <summary>The most precious first.</summary>
    public void SetRewards(List<RewardInfo> rewards, string title)
    {
        LocaleHelper.Localize(TMP_Title, title);
        _tooltip.Hide();
        // The sort is stable: rewards of equal colour stay in the order of the given list, so an
        // order made by SortRewardList survives.
        _items.Show(
            rewards.OrderByDescending(ColourOf),
            (item, reward) =>
            {
                item.Init(pressed => _tooltip.Show(pressed.RewardSlot, Object.Rect!, TOOLTIP_ABOVE));
                item.Show(reward);
                item.Object.LocalScale = new System.Numerics.Vector3(CELL_SCALE, CELL_SCALE, 1);
                // The cell takes its place in the grid but stays unseen until Co_ShowItems or
                // SkipShowAnimation brings it in.
                item.CanvasGroupAlpha = 0;
            }
        );
        // Five rewards fill two rows of four: 250 + 150 * 2 = 550. From 13 rewards on, the row
        // count is capped at 3.5, so the frame stays at 250 + 525 = 775.
        _rtfPopup!.Height = FRAME_HEIGHT + ROW_HEIGHT * Math.Min(MathF.Ceiling((float)rewards.Count / COLUMNS), ROWS_SEEN);
        SetOpening(true);
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Skip)
            SkipShowAnimation();
        else
            DoEvent(EEvent.Click_Close);
    }

    public override IEnumerator Co_Appear()
    {
        // There is no yield in this method, so the leaves start as soon as it is called, not when
        // the returned routine takes its first step.
        LeafDecoAni.ShowAll(_leafDecoAnis, SHOW_PLAY_TIME / 2);
        return base.Co_Appear();
    }

    /// <summary>The window stands: one reward after another, and a tap shows them all.</summary>
    public void ShowItems() => this.SwapCoroutine(ref _coShow, Co_ShowItems());

    public void SkipShowAnimation()
    {
        // The routine has to go first: left running, its wait would end later and switch the
        // buttons again, even if new rewards were opening by then.
        this.ReleaseCoroutine(ref _coShow);
        foreach (var item in _items.Shown)
            item.SkipShowAppearAnimation();
        SetOpening(false);
    }

    private IEnumerator Co_ShowItems()
    {
        // All appearances are started in the same frame; the growing delay makes the sequence, not
        // a wait between them.
        for (var i = 0; i < _items.Shown.Count; i++)
            _items.Shown[i].ShowAppearAnimation(i, i * CELL_DELAY);
        // Waits until the last cell has started, plus its own time: five cells give 4 * 0.1 + 0.4
        // = 0.8 seconds. Unscaled time keeps this going when game time is slowed or stopped.
        yield return CoroutineUtil.WaitForSecondsUnscaled((_items.Shown.Count - 1) * CELL_DELAY + LAST_CELL);
        SetOpening(false);
    }

    /// <summary>
    /// Keeps exactly one of the two buttons active, which decides whether a tap skips or closes.
    /// </summary>
    private void SetOpening(bool isOpening)
    {
        BTN_Skip.Object.SetActive(isOpening);
        BTN_Close.Object.SetActive(!isOpening);
    }

    /// <summary>Rarities count from 1, colours from 0.</summary>
    private static int ColourOf(RewardInfo reward) =>
        reward.Type == ERewardType.Ally && StaticsAlly.GetDef(reward.Param) is { } friend
            ? (int)friend.Rarity - 1
            : reward.RewardInfoDef?.SlotColor ?? 0;
}

public sealed class RewardResultPopup
    : PopupBase<
        RewardResultPopup.PopupContext,
        RewardResultView,
        PopupViewEmptyContext,
        RewardResultView.EEvent,
        RewardResultPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public List<RewardInfo> Rewards { get; set; } = [];
        public string Title { get; set; } = LocaleKey.REWARD;

        /// <summary>
        /// Puts a new list in place instead of emptying the old one, so whoever still holds the old
        /// list keeps its contents.
        /// </summary>
        public void Clear() => (Rewards, Title) = ([], LocaleKey.REWARD);
    }

    protected override string ViewPrefabPath => "MetaFeature/BattlePass/RewardResultView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// The bubble's button comes first. Of the other two, SetOpening leaves just one active at a
    /// time.
    /// </summary>
    protected override string[] AutoPlayButtons => ["BTN_CloseDescBubble", "BTN_Close", "BTN_Skip"];

    public override bool TryRefresh()
    {
        View.SetRewards(Data.Rewards, Data.Title);
        return Data.Rewards.Count > 0;
    }

    protected override void OnShow(bool skipAnim)
    {
        // Skipping comes after the start, so that it can end the routine just begun and leave the
        // cells complete with the close button active.
        View.ShowItems();
        if (skipAnim)
            View.SkipShowAnimation();
    }

    protected override void OnEvent(RewardResultView.EEvent eventType, object? param) => Hide();
}

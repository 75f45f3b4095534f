/*
 * Runs the popup that lists the rewards of a step's second row and passes a press of the buy
 * button on to the caller. Show keeps the callback, fills the cells, sizes the list and starts
 * Co_Open, which holds back all input until its animation is over. The price comes separately
 * through SetPrice.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>All that the second row of a step holds, and its price.</summary>
public sealed partial class BuyCashItemResult : UIBase
{
    private const float CELL_HEIGHT = 120;
    private const float CELL_LIST_BUFFER = 60;
    private const float DESC_BUBBLE_Y_OFFSET = 15;
    private const float SHINE_WAY = 160;
    private const float SHINE_DURATION = 0.5f;
    private const float PULSE = 0.15f;
    private const double WAIT = 0.5;
    private const int COLUMNS = 4;
    private const int MOST_UNSCROLLED = 8;

    [Set]
    private ItemController _item = null!;

    [Set]
    private RewardTooltip _tooltip = null!;

    private Rows<ItemController> _items = null!;
    private Action? _actionBuy;

    protected override void OnCreate() => _items = new Rows<ItemController>(_item, RTF_Items.Object);

    public void Show(List<RewardInfo> rewards, Action onBuy)
    {
        _actionBuy = onBuy;
        Object.SetActive(true);
        _tooltip.Hide();
        _items.Show(
            rewards,
            (item, reward) =>
            {
                item.Init(cell => _tooltip.Show(cell.RewardSlot, _tooltip.Object.Parent!.Rect!, DESC_BUBBLE_Y_OFFSET));
                item.Show(reward);
                item.SetImgBackForPurchaseEnable(true);
            }
        );
        // 9 rewards make 3 rows: 3 * 120 + 60 = 420. The list scrolls from the ninth reward on.
        RTF_ItemListContent.Height = MathF.Ceiling((float)rewards.Count / COLUMNS) * CELL_HEIGHT + CELL_LIST_BUFFER;
        SR_ItemList.Vertical = rewards.Count > MOST_UNSCROLLED;
        // A Co_Open left from an earlier Show would otherwise give the buttons back too early.
        StopAllRoutines();
        StartRoutine(Co_Open());
    }

    public void SetPrice(string price) => TMP_BuyAmount.Text = price;

    public void Hide() => Object.SetActive(false);

    public override void OnButtonEvent(Button button)
    {
        // Buying does not close the popup; the caller has to call Hide.
        if (button == BTN_Buy)
            _actionBuy?.Invoke();
        else if (button == BTN_Exit)
            Hide();
    }

    /// <summary>Nobody buys by a tap that was meant for the page below.</summary>
    private IEnumerator Co_Open()
    {
        CVG_Popup.Interactable = false;
        BTN_Exit.Object.SetActive(false);
        yield return CoroutineUtil.WaitForSecondsUnscaled(WAIT);
        foreach (var item in _items.Shown)
            item.ShowShineAnimation(SHINE_DURATION);
        yield return CoroutineUtil.WaitForSecondsUnscaled(SHINE_DURATION);
        // PULSE is both the added size and half the time in seconds. The scale goes from 1 at
        // share 0 to 1.15 at 0.5 and back to 1 at share 1.
        yield return ViewUtil.Run(
            PULSE * 2,
            share => RTF_BuyButtonParent.Object.LocalScale = new Vector3(1 + PULSE * (1 - MathF.Abs(2 * share - 1)))
        );
        yield return ItemController.Co_Shine(IMG_ShineParent, IMG_Shine, SHINE_WAY, SHINE_DURATION);
        BTN_Exit.Object.SetActive(true);
        // Only here does the popup take input again, so the routine has to run to its end.
        CVG_Popup.Interactable = true;
    }
}

namespace Tallgrove.LiveOps;

/// <summary>A row of a pass: free on the left, the second row's on the right, and the way between them.</summary>
public sealed partial class RowController : UIBase
{
    [Set] private ItemController _itemControllerLeft = null!, _itemControllerRight = null!;

    public ItemsByStageData Data { get; private set; } = null!;

    /// <param name="onItemClick">Hears the cell, and what it holds.</param>
    public void Init(Action<ItemController, ItemData> onItemClick)
    {
        _itemControllerLeft.Init(cell => onItemClick(cell, Data.Item1));
        _itemControllerRight.Init(cell => onItemClick(cell, Data.Item2));
    }

    public void Show(ItemsByStageData data, bool isDimmed, bool purchased)
    {
        Data = data;
        Show(_itemControllerLeft, data.Item1, ArrowDirection.Left, isDimmed, isLock: false);
        Show(_itemControllerRight, data.Item2, ArrowDirection.Right, isDimmed, isLock: !purchased);
        TMP_StageNum.Write($"{data.Stage}");
        SetBGStageNumAlpha(isDimmed ? 0 : 1);
    }

    /// <summary>How far the way has grown through this row, from above.</summary>
    public void SetVerticalLineFillAmount(float amount) => IMG_VerticalLine.FillAmount = amount;

    /// <summary>The badge of a row that is reached lies over the dull one.</summary>
    public void SetBGStageNumAlpha(float alpha) => IMG_BG_StageNum.Colour = IMG_BG_StageNum.Colour.WithAlpha(alpha);

    public void ShowItemUnlockAnimation(bool purchased)
    {
        _itemControllerLeft.ShowItemUnlockAnimation();
        if (purchased)
            _itemControllerRight.ShowItemUnlockAnimation();
    }

    private static void Show(ItemController cell, ItemData item, ArrowDirection arrow, bool isDimmed, bool isLock) =>
        cell.Show(item.Reward, item.Def.SlotColor, item.Def.RewardIconSubinfo, arrow, item.ItemState, isDimmed, isLock);
}

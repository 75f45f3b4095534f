using System.Numerics;

namespace Tallgrove.LiveOps;

/// <param name="Index">From above.</param>
public readonly record struct PassRow(int Index, ItemsByStageData Data);

/// <summary>A row of a pass: free on the left, the second row's on the right, and the way between them.</summary>
public sealed partial class RowController : UIBase, IRecyclingScrollElementView<PassRow>
{
    [Set]
    private ItemController _itemControllerLeft = null!;

    [Set]
    private ItemController _itemControllerRight = null!;

    private PassRow _row;
    private Action<RowController>? _onShow;

    public int Index => _row.Index;
    public float Height => Object.Rect!.Height;

    /// <param name="onShow">Shows it as things stand.</param>
    public void Init(Action<RowController> onShow, Action<ItemController, ItemData> onItemClick)
    {
        _onShow = onShow;
        _itemControllerLeft.Init(cell => onItemClick(cell, _row.Data.Item1));
        _itemControllerRight.Init(cell => onItemClick(cell, _row.Data.Item2));
    }

    public void Init() { }

    public void Set(float yPos, PassRow data)
    {
        _row = data;
        Object.Rect!.AnchoredPosition = new Vector2(0, yPos);
        Refresh();
    }

    public void Refresh() => _onShow?.Invoke(this);

    public void Show(bool isDimmed, bool purchased)
    {
        Show(_itemControllerLeft, _row.Data.Item1, ArrowDirection.Left, isDimmed, isLock: false);
        Show(_itemControllerRight, _row.Data.Item2, ArrowDirection.Right, isDimmed, isLock: !purchased);
        TMP_StageNum.Write($"{_row.Data.Stage}");
    }

    /// <summary>The way grows from above, and lights the badge on it.</summary>
    /// <param name="front">In rows, counted from the top of the first.</param>
    public void SetProgress(float front)
    {
        var share = Math.Clamp(front - Index, 0, 1);
        IMG_VerticalLine.FillAmount = share;
        IMG_BG_StageNum.Colour = IMG_BG_StageNum.Colour.WithAlpha(Math.Min(share * 2, 1));
    }

    public void ShowItemUnlockAnimation(bool purchased)
    {
        _itemControllerLeft.ShowItemUnlockAnimation();
        if (purchased)
            _itemControllerRight.ShowItemUnlockAnimation();
    }

    private static void Show(ItemController cell, ItemData item, ArrowDirection arrow, bool isDimmed, bool isLock) =>
        cell.Show(item.Reward, item.Def.SlotColor, item.Def.RewardIconSubinfo, arrow, item.ItemState, isDimmed, isLock);
}

/*
 * Lays out one row of buttons, column by column. Add puts a handler into the stacked set of its
 * ColIndex, which is made on first use and kept until Release, even when empty. A set that changes
 * calls MarkAxisDirty, which measures the row anew and raises IsAxisDirty until ResetAxisDirty is
 * called. Nothing moves by that alone: ChangePos has to be called with the row's height on the
 * screen.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>One row of buttons in one corner.</summary>
public sealed class IngameButtonAlignContainer(EButtonAlignType alignTypeEnum, int rowIndex)
{
    private const float START_X_POS = 70;

    /// <summary>
    /// Sorted by ColIndex, which makes the smallest column the one nearest the edge.
    /// </summary>
    private readonly SortedList<int, IngameButtonHandlerStackedSet> _handlerStackedSet = [];

    public int RowIndex => rowIndex;

    /// <summary>0: nobody in it can be seen.</summary>
    public float Height { get; private set; } = -1;
    public float PaddingY { get; private set; } = -1;
    public bool IsAxisDirty { get; private set; }

    public event Action<IngameButtonHandlerStackedSet>? OnShowPopupViewOnNormal;
    public event Action<IngameButtonHandlerStackedSet>? OnHidePopupViewOnNormal;

    public void Add(IIngameButtonHandler handler)
    {
        if (!_handlerStackedSet.TryGetValue(handler.ColIndex, out var set))
        {
            _handlerStackedSet[handler.ColIndex] = set = new IngameButtonHandlerStackedSet(rowIndex, handler.ColIndex, MarkAxisDirty);
            set.OnShowPopupViewOnNormal += shown => Guard.TellAll(OnShowPopupViewOnNormal, shown);
            set.OnHidePopupViewOnNormal += hidden => Guard.TellAll(OnHidePopupViewOnNormal, hidden);
        }
        set.Add(handler);
    }

    public void Remove(IIngameButtonHandler handler) => _handlerStackedSet.GetValueOrDefault(handler.ColIndex)?.Remove(handler);

    public void MarkAxisDirty()
    {
        (Height, PaddingY, IsAxisDirty) = (0, 0, true);
        // Both values come from the same set, the one with the largest sum. Of 100 + 10 and 90 +
        // 30 the row takes 90 and 30.
        for (var i = 0; i < _handlerStackedSet.Count; i++)
            if (_handlerStackedSet.Values[i] is var set && set.HasAnyActiveButtons() && set.Height + set.PaddingY > Height + PaddingY)
                (Height, PaddingY) = (set.Height, set.PaddingY);
    }

    public void ResetAxisDirty() => IsAxisDirty = false;

    public void RefreshAllStackedSets() => ForAll(static set => set.Refresh());

    public void PlayPulseView() => ForAll(static set => set.PlayPulseView());

    public void ChangeView() => ForAll(static set => set.ChangeView());

    /// <summary>Side by side, from the edge inwards.</summary>
    public void ChangePos(float yPos)
    {
        // Specific_IngameRV is 100 and so lies beyond Right: its buttons stay where they are.
        if (alignTypeEnum > EButtonAlignType.Right)
            return;
        var direction = alignTypeEnum is EButtonAlignType.LeftTop or EButtonAlignType.LeftBottom ? 1 : -1;
        var x = alignTypeEnum == EButtonAlignType.Right ? 0 : START_X_POS * direction;
        var isFirst = true;
        for (var i = 0; i < _handlerStackedSet.Count; i++)
        {
            var set = _handlerStackedSet.Values[i];
            if (!set.HasAnyActiveButtons())
                continue;
            // The first set stands on the starting point itself; each later one is moved by half
            // its own width. In LeftTop, widths of 100 and 80 with a PaddingX of 10 give 70 and 70
            // + 50 + 10 + 40 = 170.
            if (!isFirst)
                x += set.Width / 2 * direction;
            isFirst = false;
            set.ChangePos(new Vector2(x, yPos));
            x += (set.Width / 2 + set.PaddingX) * direction;
        }
    }

    public void Release()
    {
        (OnShowPopupViewOnNormal, OnHidePopupViewOnNormal) = (null, null);
        ForAll(static set => set.Release());
        _handlerStackedSet.Clear();
    }

    private void ForAll(Action<IngameButtonHandlerStackedSet> act)
    {
        for (var i = 0; i < _handlerStackedSet.Count; i++)
            act(_handlerStackedSet.Values[i]);
    }
}

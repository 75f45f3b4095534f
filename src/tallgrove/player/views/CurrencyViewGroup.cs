/*
 * Fills a fixed set of CurrencyView slots with amounts and places them in one row or in several.
 * SetValues fills and hides the slots before UpdateLayout runs, because placing reads the width
 * that a view gave itself when its amount was set. UpdateLayout empties the row layouts, resets
 * the contents and goes on to Wrap, or to Line for both other modes. A change of the object's own
 * size leads there too, except in mode None.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>Several amounts side by side.</summary>
public sealed partial class CurrencyViewGroup : UIBase
{
    public enum EWrapMode
    {
        /// <summary>As wide as they are.</summary>
        None = 0,

        /// <summary>In as many rows as it takes.</summary>
        Wrap = 1,

        /// <summary>In one row, made smaller until it fits.</summary>
        Scale = 2,
    }

    [Set]
    private List<CurrencyView> _currencyViews = [];

    [Set]
    private float _viewSpaceX = 12;

    [Set]
    private float _viewSpaceY = 4;

    [Set]
    private float _anchorX = 0.5f;

    [Set]
    private float _anchorY = 0.5f;

    [Set]
    private EWrapMode _wrapMode;

    private readonly List<ManualHorizontalLayout> _manualHorizontalLayoutList = [];

    /// <summary>More than it has places for are left out.</summary>
    public void SetValues(IReadOnlyList<CurrencyValue>? values)
    {
        // Null leaves the shown amounts as they are; an empty list hides every view.
        if (values is null)
            return;
        for (var i = 0; i < _currencyViews.Count; i++)
        {
            _currencyViews[i].SetVisibleUnit(i < values.Count);
            if (i < values.Count)
                _currencyViews[i].SetPrice(values[i].CurrencyType, values[i].Amount);
        }
        UpdateLayout();
    }

    public void Clear()
    {
        foreach (var view in _currencyViews)
        {
            view.Release();
            view.SetVisibleUnit(false);
        }
    }

    protected override void OnRectChanged()
    {
        if (_wrapMode != EWrapMode.None)
            UpdateLayout();
    }

    private void UpdateLayout()
    {
        foreach (var row in _manualHorizontalLayoutList)
            row.Clear();
        if (_currencyViews.Count == 0)
            return;
        var anchor = new Vector2(_anchorX, _anchorY);
        // The scale goes back to one along with the anchor, since a row that was shrunk before may
        // fit now.
        Anchor(RTF_Contents, anchor);
        (RTF_Contents.AnchoredPosition, RTF_Contents.Object.LocalScale) = (Vector2.Zero, Vector3.One);
        if (_wrapMode == EWrapMode.Wrap)
            Wrap(anchor);
        else
            Line(anchor);
    }

    private void Line(Vector2 anchor)
    {
        foreach (var view in _currencyViews)
            if (view.Object.ActiveSelf)
                Add(view, 0, anchor);
        var width = Row(0).TotalWidth;
        RTF_Contents.SizeDelta = new Vector2(width, 0);
        Row(0).UpdateLayout(-_anchorX * width, 0, _anchorX);
        var room = Object.Rect!.Width;
        // A row of 300 in a room of 240 is shrunk to 0.8; one that fits keeps scale one.
        if (_wrapMode == EWrapMode.Scale && room < width)
            RTF_Contents.Object.LocalScale = new Vector3(room / width, room / width, 1);
    }

    private void Wrap(Vector2 anchor)
    {
        // The height of the first view stands for all rows, so views of unequal height are not
        // allowed for.
        var (room, height) = (Object.Rect!.Width, _currencyViews[0].SelfRTF.Height);
        var last = 0;
        foreach (var view in _currencyViews)
        {
            if (!view.Object.ActiveSelf)
                continue;
            if (room < Row(last).TotalWidth + _viewSpaceX + view.SelfRTF.Width)
                last++;
            Add(view, last, anchor);
        }
        // Three rows of height 30 with a gap of 4 come to 30 + 2 * 34 = 98.
        var total = height + last * (height + _viewSpaceY);
        RTF_Contents.SizeDelta = new Vector2(room, total);
        for (var i = 0; i <= last; i++)
        {
            // With anchor 0.5, a room of 200 and a row of 120, x is 40 - 100 = -60: half the row
            // to the left of the anchor.
            var x = _anchorX * (room - Row(i).TotalWidth) - room * _anchorX;
            // For the same three rows at anchor 0.5, y runs 34, 0, -34, from the top row down.
            var y = (total - height) * (1 - _anchorY) - i * (height + _viewSpaceY);
            Row(i).UpdateLayout(x, y, _anchorX);
        }
    }

    private void Add(CurrencyView view, int row, Vector2 anchor)
    {
        Anchor(view.SelfRTF, anchor);
        Row(row).Add(view.SelfRTF);
    }

    private ManualHorizontalLayout Row(int index)
    {
        // Rows are made on first use and kept for later layouts; each gets _viewSpaceX when it is
        // made.
        while (_manualHorizontalLayoutList.Count <= index)
            _manualHorizontalLayoutList.Add(new ManualHorizontalLayout(_viewSpaceX));
        return _manualHorizontalLayoutList[index];
    }

    private static void Anchor(RectTransform rect, Vector2 anchor) => rect.AnchorMin = rect.AnchorMax = rect.Pivot = anchor;
}

/*
 * Lays one invisible-to-the-logic touch view over each cave slot and reports a press with the slot
 * it belongs to. Init makes the views in slot order, and SetViewportPositions pairs them by index
 * with the positions the cave gives. Refresh follows changes of the slots, ApplyPositions changes
 * of the picture's size.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Lies over a friend in the cave.</summary>
public sealed partial class AllyCaveSlotTouchView : UIBase
{
    [Set]
    private RectTransform _rectTransform = null!;

    private IAllySlotInst? _slot;
    private Action<IAllySlotInst>? _evtPress;

    public void Init(IAllySlotInst slot, Action<IAllySlotInst> evtPress)
    {
        (_slot, _evtPress) = (slot, evtPress);
        Refresh();
    }

    /// <summary>
    /// Turns a share of the picture into an offset from its pivot. At size 400 by 200 and pivot
    /// (0.5, 0.5), position (0.75, 0.5) gives (100, 0).
    /// </summary>
    public void SetViewportPosition(RectTransform preview, Vector2 position) =>
        _rectTransform.AnchoredPosition = preview.Size * (position - preview.Pivot);

    /// <summary>
    /// Without a slot the pattern fails and the view is hidden.
    /// </summary>
    public void Refresh() => Object.SetActive(_slot is { SlotState: ESlotState.Activated, IsEquipped: true });

    public override void OnButtonEvent(Button button)
    {
        if (_slot is not null)
            _evtPress?.Invoke(_slot);
    }
}

/// <summary>Makes the friends in the cave's picture answer to a finger.</summary>
public sealed class AllyCaveSlotTouchOverlay(RectTransform previewRT, AllyCaveSlotTouchView origin)
{
    private readonly List<AllyCaveSlotTouchView> _touchViews = [];
    private IReadOnlyList<Vector2> _slotViewportPositions = [];

    /// <summary>
    /// Meant to be called once: a second call adds more views behind the first ones.
    /// </summary>
    public void Init(IReadOnlyList<IAllySlotInst> slots, Action<IAllySlotInst> evtPress)
    {
        foreach (var slot in slots)
        {
            var view = Templates.Copy(origin, previewRT.Object);
            view.Init(slot, evtPress);
            _touchViews.Add(view);
        }
    }

    /// <summary>Where the beds are seen, as shares of the picture.</summary>
    public void SetViewportPositions(IReadOnlyList<Vector2> positions)
    {
        _slotViewportPositions = positions;
        ApplyPositions();
    }

    public void ApplyPositions()
    {
        // Stops at the shorter list, so it does nothing until both views and positions are there.
        for (var i = 0; i < Math.Min(_touchViews.Count, _slotViewportPositions.Count); i++)
            _touchViews[i].SetViewportPosition(previewRT, _slotViewportPositions[i]);
    }

    public void Refresh() => _touchViews.ForEach(static view => view.Refresh());
}

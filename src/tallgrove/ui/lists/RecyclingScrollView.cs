/*
 * Shows a long list through a few row views that are moved and filled again as the content
 * scrolls. Init takes the data, makes the views and hooks the scroll events; Release undoes this.
 * Each scroll or jump ends in FollowContent, which turns the offset into the slot of the top view,
 * and MoveElementViews then carries views from one end to the other. A slot is a place counted
 * from the top, and SlotOf turns it into a data index and back. The linked list stays in slot
 * order, beginning at _viewStartIdx.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>A row of the list. It hangs from its upper edge.</summary>
public interface IRecyclingScrollElementView<in U>
{
    float Height { get; }

    /// <summary>Once, when it was made.</summary>
    void Init();

    /// <summary>Goes to (0, <paramref name="yPos"/>) and shows the data.</summary>
    void Set(float yPos, U data);
    void Refresh();
}

/// <summary>
/// A list of any length with as many rows as fit the window: those that leave it at one end come back at the other. All
/// rows are equally high. Places count from the top of the content, downwards below zero.
/// </summary>
public sealed class RecyclingScrollView<T, U>(
    ScrollView scrollRect,
    T elementViewTemplate,
    float spacing = 5,
    float topPadding = 15,
    float bottomPadding = 10,
    Curve? curve = null
)
    where T : SceneComponent, IRecyclingScrollElementView<U>
{
    private readonly Curve _curve = curve ?? new Curve(new(0, 0), new(1, 1));
    private readonly LinkedList<T> _elementViews = [];
    private readonly List<U> _dataList = [];
    /// <summary>
    /// Read once from the template; a later change of its height has no effect on the layout.
    /// </summary>
    private readonly float _elementViewHeight = elementViewTemplate.Height;

    private bool _isTopDown;
    /// <summary>
    /// Slot of the first view; the others follow without gaps. It must stay between 0 and the data
    /// count less the view count, or Show would read outside the data.
    /// </summary>
    private int _viewStartIdx;
    private float _contentHeight;
    private Routine? _coSetFocusGradually;
    private Action<T>? _onInitElementView;
    private Action<Vector2>? _onScrollValueChanged;

    public float Spacing => spacing;
    public IReadOnlyCollection<T> ElementViews => _elementViews;
    public float MinVisibleYPos => bottomPadding - (Offset + ViewportHeight);
    public float MaxVisibleYPos => -(Offset + topPadding);
    public float CenterYPos => -(Offset + ViewportHeight / 2);

    private float Step => _elementViewHeight + spacing;
    private float ViewportHeight => scrollRect.Viewport!.Height;
    private float Offset => scrollRect.Content!.AnchoredPosition.Y;
    /// <summary>
    /// One more than fill the window, because it can cut a row at both ends: a window of 450 with
    /// rows of 100 needs 5 + 1. Short lists get one view per entry.
    /// </summary>
    private int VisibleViewCount => Math.Min(_dataList.Count, (int)MathF.Ceiling(ViewportHeight / _elementViewHeight) + 1);

    /// <param name="isTopDown">False: the last one stands at the top.</param>
    public void Init(
        IEnumerable<U> dataList,
        Action<T>? onInitElementView = null,
        Action<Vector2>? onScrollValueChanged = null,
        bool isTopDown = true
    )
    {
        // Lets Init be called again without hooking the handlers twice or leaving old views
        // behind.
        Release();
        (_isTopDown, _onInitElementView, _onScrollValueChanged) = (isTopDown, onInitElementView, onScrollValueChanged);
        Take(dataList);
        scrollRect.Changed.Add(OnScroll);
        scrollRect.DragBegan.Add(OnDragBegan);
        Interface.Resized += FitWindow;
    }

    /// <summary>Another list in the same rows.</summary>
    public void SetData(IEnumerable<U> dataList)
    {
        _dataList.Clear();
        Take(dataList);
        // Take fills only views that are new or have moved, so all are shown again with the new
        // data.
        var slot = _viewStartIdx;
        foreach (var view in _elementViews)
            Show(view, slot++);
    }

    /// <summary>Takes the rows along.</summary>
    public void Release()
    {
        _coSetFocusGradually?.Stop();
        scrollRect.Changed.Remove(OnScroll);
        scrollRect.DragBegan.Remove(OnDragBegan);
        Interface.Resized -= FitWindow;
        foreach (var view in _elementViews)
            view.Object.Destroy();
        _elementViews.Clear();
        // The scroll offset is not reset; after a new Init, Take finds the rows that belong to it.
        _dataList.Clear();
        (_onInitElementView, _onScrollValueChanged, _viewStartIdx) = (null, null, 0);
    }

    public void RefreshAll()
    {
        foreach (var view in _elementViews)
            view.Refresh();
    }

    /// <summary>
    /// When the last entry is on top, entry 9 of 10 has slot 0 and so the highest place.
    /// </summary>
    public float GetYPos(int dataIdx) => -(topPadding + Step * SlotOf(dataIdx));

    public float GetYCenterPos(int dataIdx) => GetYPos(dataIdx) - _elementViewHeight / 2;

    /// <summary>None while it is out of the window.</summary>
    public T? GetVisibleElement(int dataIdx)
    {
        // The list is in slot order, so the distance from the first slot is the place in it. Spare
        // views just beyond the edge are found as well.
        var place = SlotOf(dataIdx) - _viewStartIdx;
        return place >= 0 ? _elementViews.ElementAtOrDefault(place) : null;
    }

    public void SetFocusAtFirst() => SetFocus(0);

    public void SetFocusAtLast() => SetFocus(_dataList.Count - 1);

    public void SetFocus(int dataIdx) => JumpTo(FocusOn(dataIdx));

    public void SetYCenter(float yCenter) => JumpTo(Bounded(-ViewportHeight / 2 - yCenter));

    /// <summary>Ends when the player takes over.</summary>
    public void SetFocusGradually(int dataIdx, float duration)
    {
        // Two routines would pull the content to different targets. The new target is worked out
        // once, now, and does not follow later changes of the data.
        _coSetFocusGradually?.Stop();
        _coSetFocusGradually = Application.StartRoutine(Co_SetFocusGradually(FocusOn(dataIdx), duration));
    }

    private IEnumerator Co_SetFocusGradually(float target, float duration)
    {
        // There is no yield here, so the start is read at the call and not on the routine's first
        // step.
        var start = Offset;
        return ViewUtil.Run(
            duration,
            share =>
            {
                // Uses MoveTo, since JumpTo would stop this very routine.
                if (scrollRect.Exists())
                    MoveTo(start + (target - start) * share);
            },
            _curve
        );
    }

    private void JumpTo(float target)
    {
        _coSetFocusGradually?.Stop();
        MoveTo(target);
    }

    private void MoveTo(float offset)
    {
        scrollRect.Stop();
        scrollRect.Content!.AnchoredPosition = new Vector2(0, offset);
        // Places the rows at once, so they are right when the call returns.
        OnScroll(new Vector2(0, offset / _contentHeight));
    }

    /// <summary>Near the middle of the window.</summary>
    private float FocusOn(int dataIdx) => Bounded(topPadding + Step * (SlotOf(dataIdx) - (VisibleViewCount - 2) / 2) - spacing);

    /// <summary>
    /// The inner maximum keeps content shorter than the window at 0.
    /// </summary>
    private float Bounded(float offset) => Math.Min(Math.Max(0, offset), Math.Max(0, _contentHeight - ViewportHeight));

    private void Take(IEnumerable<U> dataList)
    {
        _dataList.AddRange(dataList);
        // Step counts a gap after the last row too, which is taken off again: 3 rows of 100 with
        // the default paddings and spacing give 15 + 10 + 315 - 5 = 335.
        _contentHeight = topPadding + bottomPadding + Step * _dataList.Count - spacing;
        while (_elementViews.Count > _dataList.Count)
        {
            _elementViews.Last!.Value.Object.Destroy();
            _elementViews.RemoveLast();
        }
        // After a shorter list the old start could leave the last views without data. It cannot
        // fall below 0, as surplus views are gone by now.
        _viewStartIdx = Math.Min(_viewStartIdx, _dataList.Count - _elementViews.Count);
        FitWindow();
        FollowContent(); // it stands where the last list has left it
    }

    private void OnDragBegan(Pointer pointer) => _coSetFocusGradually?.Stop();

    private void OnScroll(Vector2 position)
    {
        FollowContent();
        _onScrollValueChanged?.Invoke(position);
    }

    private void FollowContent()
    {
        // With rows of 100 and the default spacing, offset 240 gives 225 / 105, so slot 2 is on
        // top.
        var slot = (int)MathF.Floor((Offset - topPadding) / Step);
        MoveElementViews(Math.Clamp(slot, 0, Math.Max(0, _dataList.Count - _elementViews.Count)));
    }

    /// <summary>However far it is, each row is set once at most.</summary>
    private void MoveElementViews(int start)
    {
        // With 6 views going from slot 2 to 4, the first loop begins at 4 + 6 - 2 = 8 and the top
        // two views take slots 8 and 9. From 2 to 20 all six are set, without passing through the
        // slots between.
        var (count, way) = (_elementViews.Count, start - _viewStartIdx);
        _viewStartIdx = start;
        for (var slot = start + Math.Max(0, count - way); way > 0 && slot < start + count; slot++)
        {
            var view = _elementViews.First!;
            _elementViews.RemoveFirst();
            _elementViews.AddLast(view);
            Show(view.Value, slot);
        }
        // Runs only on the way up, from the lower slot to the upper, so that putting each view in
        // front keeps the order: from 4 to 2 it fills 3, then 2.
        for (var slot = start + Math.Min(count, -way) - 1; slot >= start; slot--)
        {
            var view = _elementViews.Last!;
            _elementViews.RemoveLast();
            _elementViews.AddFirst(view);
            Show(view.Value, slot);
        }
    }

    /// <summary>More of them when the window has grown.</summary>
    private void FitWindow()
    {
        scrollRect.Content!.Height = _contentHeight;
        while (_elementViews.Count < VisibleViewCount)
        {
            var view = Templates.Copy(elementViewTemplate, scrollRect.Content.Object);
            view.Init();
            _onInitElementView?.Invoke(view);
            // A new view goes below the others while data is left there, otherwise above: with 10
            // entries and 4 views from slot 6, the fifth takes slot 5. The start stays at 0 or
            // more, because there are never more views wanted than entries.
            if (_viewStartIdx + _elementViews.Count < _dataList.Count)
            {
                Show(view, _viewStartIdx + _elementViews.Count);
                _elementViews.AddLast(view);
            }
            else
            {
                Show(view, --_viewStartIdx);
                _elementViews.AddFirst(view);
            }
        }
    }

    private void Show(T view, int slot) => view.Set(-(topPadding + Step * slot), _dataList[SlotOf(slot)]);

    /// <summary>Also the other way round.</summary>
    private int SlotOf(int dataIdx) => _isTopDown ? dataIdx : _dataList.Count - 1 - dataIdx;
}

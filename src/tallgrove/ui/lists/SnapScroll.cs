using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Lets a horizontal scroll view come to rest with one item in its middle. Stands on the scroll view's object; the
/// content must leave half a free window on both sides. Goes on while the game stands still.
/// </summary>
public abstract class SnapScroll : BehaviourBase
{
    /// <summary>One of the items, for their width.</summary>
    [Set]
    public RectTransform? RTF_Item { get; set; }

    [Set]
    private Curve _curve = new(new(0, 0, 0, 2), new(1, 1));

    private readonly List<float> _itemNormals = [];
    private Routine? _coSnap;

    public event Action? OnBeginScrollEvent;
    public event Action? OnEndedScrollEvent;
    public event Action<int>? OnChangeItemIndexEvent;

    public bool IsInited { get; private set; }
    public bool IsAnimating { get; private set; }
    public int ItemIndex { get; private set; }
    public int TotalItemCount => _itemNormals.Count;
    public float ItemWidth => RTF_Item.Alive()?.Width ?? 0;
    public float Spacing => Scroll.Content!.Get<HorizontalLayout>()?.Spacing ?? 0;
    public RectTransform Viewport => Scroll.Viewport!;

    /// <summary>The player cannot move it; drags pass to what is around.</summary>
    public bool DragLock
    {
        get;
        set => Scroll.Interactable = !(field = value);
    }

    protected ScrollView Scroll => Object.Get<ScrollView>()!;
    protected bool IsDragged { get; private set; }

    /// <summary>Seconds that it takes to go to an item when asked, and to settle on the closest one.</summary>
    protected abstract (float Go, float Snap) Durations { get; }

    /// <summary>The player has let go.</summary>
    /// <param name="velocity">Of the content; to the right is positive.</param>
    protected abstract void OnLetGo(float velocity);

    /// <summary>It moves between two items and nobody holds it: it coasts, or the player has turned the wheel.</summary>
    /// <param name="way">1: beyond the current item.</param>
    protected abstract void OnLoose(int way);

    public void Init()
    {
        if (IsInited)
            return;
        IsInited = true;
        if (!RTF_Item.Exists())
            Log.Error($"[{GetType().Name}] RTF_Item is null!");
        Scroll.DragBegan.Add(OnDragBegan);
        Scroll.DragEnded.Add(OnDragEnded);
        Scroll.Changed.Add(OnMoved);
    }

    /// <summary>Call it when items came or went. A page that turns goes on to where it then lies.</summary>
    public void ResetItemNormals()
    {
        Interface.RebuildNow(Scroll.Content!);
        OnRectChanged();
    }

    private void FindItems()
    {
        _itemNormals.Clear();
        var (hidden, step) = (Scroll.Content!.Width - Viewport.Width, ItemWidth + Spacing);
        foreach (var item in Scroll.Content.Object.Children)
            if (item.ActiveSelf)
                _itemNormals.Add(hidden > 0 ? Math.Min(1, _itemNormals.Count * step / hidden) : 0);
    }

    public void GoItemPos(int index, bool immediate)
    {
        if (index < 0 || index >= TotalItemCount)
            return;
        StopAnimation();
        if (immediate || !IsActiveAndEnabled)
            Stand(index);
        else
            Move(index, Durations.Go);
    }

    /// <summary>It stays where it is; the closest item is the current one.</summary>
    public void StopAnimation()
    {
        if (!IsAnimating)
            return;
        this.ReleaseCoroutine(ref _coSnap);
        IsAnimating = false;
        SetItemIndex(FindClosest());
    }

    protected void Snap()
    {
        IsAnimating = true; // whoever hears of the new item may measure
        SetItemIndex(FindClosest());
        Move(ItemIndex, Durations.Snap);
    }

    protected void Move(int index, float duration)
    {
        Scroll.Stop();
        IsAnimating = true;
        this.SwapCoroutine(ref _coSnap, Co_Move(index, duration));
    }

    private IEnumerator Co_Move(int index, float duration)
    {
        var from = Position;
        yield return ViewUtil.Run(duration, share => Position = from + (_itemNormals[Last(index)] - from) * share, _curve);
        IsAnimating = false;
        Stand(Last(index));
        Guard.TellAll(OnEndedScrollEvent);
    }

    /// <summary>Items may have gone while it moved.</summary>
    private int Last(int index) => Math.Min(index, TotalItemCount - 1);

    /// <summary>Closed on its way, it stands on an item when it opens again.</summary>
    protected override void OnEnable()
    {
        IsAnimating = IsDragged = false;
        if (TotalItemCount > 0)
            Stand(FindClosest());
    }

    protected override void OnRectChanged()
    {
        if (!IsInited)
            return;
        FindItems();
        if (TotalItemCount > 0 && !IsAnimating && !IsDragged)
            Stand(Math.Min(ItemIndex, TotalItemCount - 1));
    }

    private void OnDragBegan(Pointer pointer)
    {
        IsDragged = true;
        StopAnimation();
        Guard.TellAll(OnBeginScrollEvent);
    }

    private void OnDragEnded(Pointer pointer)
    {
        IsDragged = false;
        if (TotalItemCount > 0)
            OnLetGo(Scroll.Velocity.X);
    }

    private void OnMoved(Vector2 position)
    {
        if (!IsAnimating && !IsDragged && TotalItemCount > 0 && MathF.Abs(_itemNormals[FindClosest()] - Position) > 0.0001f)
            OnLoose(Position > _itemNormals[ItemIndex] ? 1 : -1);
    }

    private float Position
    {
        get => Scroll.NormalisedPosition.X;
        set => Scroll.NormalisedPosition = new(value, Scroll.NormalisedPosition.Y);
    }

    private void Stand(int index)
    {
        Scroll.Stop();
        Position = _itemNormals[index];
        SetItemIndex(index);
    }

    private int FindClosest()
    {
        var (closest, position) = (0, Position);
        for (var i = 1; i < TotalItemCount; i++)
            if (MathF.Abs(_itemNormals[i] - position) < MathF.Abs(_itemNormals[closest] - position))
                closest = i;
        return closest;
    }

    private void SetItemIndex(int index)
    {
        if (ItemIndex == index)
            return;
        ItemIndex = index;
        Guard.TellAll(OnChangeItemIndexEvent, index);
    }
}

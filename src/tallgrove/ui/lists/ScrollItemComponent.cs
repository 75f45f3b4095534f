/*
 * Links a reusable cell to its list and to the view that draws its data. The list sets the index
 * and then calls UpdateData, which passes both to the view, while clicks and size changes go back
 * to the list as long as it is alive. ScrollRectDragProxy separately passes on the drags of a
 * scroll view as events.
 */
namespace Tallgrove.UI;

/// <summary>What a cell of a <see cref="CustomScrollView"/> shows. Stands on the cell's outermost object.</summary>
public interface IScrollItemView
{
    void UpdateData(int dataIndex, object? data);
}

/// <summary>Makes a template a cell.</summary>
public class ScrollItemComponent : BehaviourBase, IClickable
{
    private object? _currentData;

    internal CustomScrollView? List { get; set; }

    public RectTransform RTF => Object.Rect!;
    public int DataIndex { get; internal set; } = -1;
    public int CachedItemType { get; internal set; } = -1;

    public T? GetData<T>() => _currentData is T data ? data : default;

    public virtual void OnSpawn() => Object.SetActive(true);

    public virtual void OnDespawn()
    {
        // An index of -1 means that the cell holds no item.
        Object.SetActive(false);
        (_currentData, DataIndex, CachedItemType) = (null, -1, -1);
    }

    public void UpdateData(object? data)
    {
        // Kept first, so that GetData already gives the new data while the view updates.
        _currentData = data;
        Get<IScrollItemView>()?.UpdateData(DataIndex, data);
    }

    protected override void OnRectChanged() => List.Alive()?.OnItemResized(this);

    void IClickable.OnClick(Pointer pointer) => List.Alive()?.OnItemPressed(this);
}

/// <summary>Tells when the player begins and ends to drag a list.</summary>
public sealed class ScrollRectDragProxy : BehaviourBase
{
    public event Action<Pointer>? OnBeginDragEvent;
    public event Action<Pointer>? OnEndDragEvent;

    protected override void OnCreate()
    {
        var scrollRect = Get<ScrollView>()!;
        scrollRect.DragBegan.Add(pointer => Guard.TellAll(OnBeginDragEvent, pointer));
        scrollRect.DragEnded.Add(pointer => Guard.TellAll(OnEndDragEvent, pointer));
    }
}

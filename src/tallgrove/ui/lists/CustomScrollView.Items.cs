/*
 * Changes which items the list holds and keeps their sizes in step with them. A change first puts
 * the cells away, then alters _itemTypes and _itemSizes together, and ends in RefreshAll, which
 * lays out the rows and spawns cells anew. Adding is inserting at the end, so both go through
 * Insert.
 */
using System.Numerics;

namespace Tallgrove.UI;

public sealed partial class CustomScrollView
{
    /// <summary>Shows another list.</summary>
    public void SetDataSource(List<int>? itemTypes)
    {
        if (!IsReady())
            return;
        DespawnAll();
        // The caller's own list is kept, not a copy, so later insertions and removals show up in
        // it.
        _itemTypes = itemTypes ?? [];
        _itemSizes = new ScrollSizes(_itemTypes);
        // Kinds already known are passed over, so a long list of three kinds takes three
        // measurements.
        for (var i = 0; i < _itemTypes.Count; i++)
            MeasureItemSizeForType(_itemTypes[i], i);
        RefreshAll();
    }

    public void ClearAll()
    {
        if (!_isInitialized)
            return;
        DespawnAll();
        // This empties the list that was handed in. SetDataSource then builds new sizes for it.
        _itemTypes.Clear();
        SetDataSource(_itemTypes);
    }

    public void AddItem(int itemType, Vector2? customSize = null) =>
        Insert(TotalItemCount, [itemType], customSize is { } size ? [size] : null, "추가");

    public void AddItems(int[]? itemTypes, Vector2[]? customSizes = null)
    {
        if (itemTypes is { Length: > 0 })
            Insert(TotalItemCount, itemTypes, customSizes, "추가");
        else
            Log.Warning("[InfiniteScrollView] AddItems: itemTypes가 null 또는 비어있습니다.");
    }

    /// <summary>The list begins at its top again. It stays where it is for <see cref="InsertItems"/>.</summary>
    public void InsertItem(int index, int itemType, Vector2? customSize = null)
    {
        // Insert may refuse the index or the kind. Then the count is unchanged and the list keeps
        // its position.
        var count = TotalItemCount;
        Insert(index, [itemType], customSize is { } size ? [size] : null, "삽입");
        if (TotalItemCount > count)
            ScrollReset();
    }

    public void InsertItems(int startIndex, int[]? itemTypes, Vector2[]? customSizes = null)
    {
        if (itemTypes is { Length: > 0 })
            Insert(startIndex, itemTypes, customSizes, "삽입");
        else
            Log.Warning("[InfiniteScrollView] InsertItems: itemTypes가 null 또는 비어있습니다.");
    }

    public void RemoveItem(int index)
    {
        // The last index allowed is one less than for inserting. An empty list gives -1 and so
        // refuses any index.
        if (!IsReady() || !IsWithin(index, TotalItemCount - 1))
            return;
        StopSnapAnimation();
        // Must come before the removal: Despawn reports the index modulo the count, which would be
        // 0 after the only item has gone.
        DespawnAll();
        _itemTypes.RemoveAt(index);
        _itemSizes.Shift(index, -1);
        RefreshAll();
    }

    /// <summary>Kinds without a template are left out.</summary>
    private void Insert(int at, int[] itemTypes, Vector2[]? customSizes, string what)
    {
        if (!IsReady() || !IsWithin(at, TotalItemCount))
            return;
        // Only a warning; the insertion goes on. The Korean particle depends on the word before
        // it.
        if (IsScrolling)
            Log.Warning($"[InfiniteScrollView] 스크롤 중 아이템 {what}{(what == "추가" ? "는" : "은")} 부정확할 수 있습니다.");
        StopSnapAnimation();
        DespawnAll();
        // i walks the input, while at moves on for accepted items alone. Kinds 1, 9, 2 put in at
        // 5, with 9 unknown, land as 1 at 5 and 2 at 6, and 2 still gets customSizes[2].
        for (var i = 0; i < itemTypes.Length; i++)
        {
            if (!FindTemplate(itemTypes[i]).Exists())
            {
                Log.Error($"[InfiniteScrollView] ItemType {itemTypes[i]}의 프리팹이 등록되지 않았습니다.");
                continue;
            }
            // Asks GetDataItem for this index before the kind is in the list, so the caller's data
            // must already hold the new item there.
            MeasureItemSizeForType(itemTypes[i], at);
            _itemTypes.Insert(at, itemTypes[i]);
            _itemSizes.Shift(at, 1);
            // Comes after Shift, which makes room at this index. Fewer sizes than items is
            // allowed; the rest go by their kind.
            if (i < customSizes?.Length)
                _itemSizes[at] = ToAxes(customSizes[i]);
            at++;
        }
        RefreshAll();
    }

    /// <summary>How large the first of its kind is. Others may turn out larger once they are seen.</summary>
    private void MeasureItemSizeForType(int itemType, int dataIndex)
    {
        if (_itemSizes.Knows(itemType))
            return;
        var size = new Vector2(_defaultItemWidth, _defaultItemHeight);
        if (TakeCell(itemType, dataIndex, dataIndex).Exists(out var item))
        {
            // Without this the size could still be the one from before the data was filled in.
            Interface.RebuildNow(item.RTF);
            size = Checked(item);
            // The cell was taken for measuring and never joined _visibleItems, so no visibility
            // event is raised for it.
            PutAway(item);
        }
        _itemSizes.SetType(itemType, ToAxes(size));
    }

    private bool IsReady()
    {
        if (!_isInitialized)
            Log.Error("[InfiniteScrollView] Init() 호출이 필요합니다.");
        return _isInitialized;
    }

    private static bool IsWithin(int index, int last)
    {
        if (index >= 0 && index <= last)
            return true;
        Log.Warning($"[InfiniteScrollView] 범위를 벗어난 인덱스: {index} (0~{last})");
        return false;
    }
}

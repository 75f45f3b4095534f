/*
 * Fills a scrolling list with test rows and offers methods that scroll, add, insert, remove, clear
 * and align. The data is in _testDataList, while the scroll view keeps its rows' kinds and fetches
 * the data by index through the function given in OnStart. Each change must therefore be made to
 * both, and the data is changed first, so that the view finds it when it asks. OnStart must run
 * before any of the buttons is used.
 */
namespace Tallgrove.Developer;

/// <summary>A long list of three kinds of rows, and a button for everything that a list can do. The scene "ListSample".</summary>
public sealed class TestScrollManager : BehaviourBase
{
    private const int KINDS = 3;

    [Set]
    private CustomScrollView _scrollView = null!;

    [Set]
    private int _testItemCount = 1000;

    [Set(IsPath = true)]
    private string _type0Prefab = "";

    [Set(IsPath = true)]
    private string _type1Prefab = "";

    [Set(IsPath = true)]
    private string _type2Prefab = "";

    private List<TestDataItem> _testDataList = [];
    /// <summary>
    /// Only ever rises, so inserted rows take the three kinds in turn wherever they are put.
    /// </summary>
    private int insertCount;

    public int Count => _testDataList.Count;

    protected override void OnStart()
    {
        _testDataList = TestDataItem.Make(_testItemCount);
        Log.Info($"[TestScrollManager] 테스트 데이터 생성 완료: 총 {_testItemCount}개");
        var cells = new Dictionary<int, ScrollItemComponent>();
        string[] paths = [_type0Prefab, _type1Prefab, _type2Prefab];
        // A prefab that can't be loaded leaves its kind without a cell, while the others keep
        // their numbers.
        foreach (var (kind, path) in paths.Index())
            if (Assets.Load<ScrollItemComponent>(path).Exists(out var cell))
                cells[kind] = cell;
        // Kinds run 0, 1, 2, 0 and so on. For an index outside the data the function gives null
        // instead of throwing.
        _scrollView.Init(
            [.. Enumerable.Range(0, _testItemCount / KINDS * KINDS).Select(static i => i % KINDS)],
            index => _testDataList.ElementAtOrDefault(index),
            cells
        );
        Log.Info("[TestScrollManager] InfiniteScrollView 초기화 완료");
        _scrollView.OnItemClicked += OnItemClicked;
    }

    protected override void OnDestroy()
    {
        _scrollView.OnItemClicked -= OnItemClicked;
        _scrollView.Release();
    }

    private void OnItemClicked(int index)
    {
        if (_testDataList.ElementAtOrDefault(index) is { } item)
            Log.Info($"[TestScrollManager] 아이템 클릭: {index} - {item.Title}");
    }

    public void ScrollToTop() => _scrollView.ScrollToTop(animated: true);

    public void ScrollToBottom() => _scrollView.ScrollToBottom(animated: true);

    public void ScrollToMiddle() => _scrollView.ScrollToIndex(Count / 2, animated: true);

    public void AddNewItem()
    {
        // Count is read before the item is added, so the number equals its index. Numbers can
        // repeat: remove row 500 of 1000, and the next item is again 999.
        var item = new TestDataItem
        {
            Id = Count,
            Title = $"{Count}",
            Description = $"{Count}",
        };
        _testDataList.Add(item);
        _scrollView.AddItem(0);
        Log.Info($"[TestScrollManager] 아이템 추가: {item.Title}");
    }

    /// <summary>
    /// Does nothing on an empty list, without the warning that RemoveItemAtIndex would log.
    /// </summary>
    public void RemoveLastItem()
    {
        if (Count > 0)
            RemoveItemAtIndex(Count - 1);
    }

    public void RefreshAllItems()
    {
        _scrollView.RefreshAll();
        Log.Info("[TestScrollManager] 전체 갱신");
    }

    public void ClearAllItems()
    {
        _testDataList.Clear();
        _scrollView.ClearAll();
        Log.Info("[TestScrollManager] 전체 삭제");
    }

    public void InsertItemAtIndex(int index)
    {
        // Count itself is allowed and appends at the end, while removal stops at Count - 1.
        if (!IsWithin(index, Count))
            return;
        var item = new TestDataItem
        {
            Id = Count,
            Title = $"{Count}",
            Description = $"{index}_{insertCount}",
        };
        _testDataList.Insert(index, item);
        // The old value picks the kind and is also in the description: with insertCount 4 at index
        // 5 the row is "5_4", of kind 1, and the counter goes on to 5.
        _scrollView.InsertItem(index, insertCount++ % KINDS);
        Log.Info($"[TestScrollManager] 아이템 삽입: 인덱스 {index}, 제목: {item.Title}");
    }

    public void InsertItemInMiddle() => InsertItemAtIndex(Count / 2);

    public void InsertItemAtRandom()
    {
        // An empty list has no range to draw from. In a filled one, any index from 0 up to and
        // including Count would pass the check in InsertItemAtIndex.
        if (Count == 0)
            AddNewItem();
        else
            InsertItemAtIndex(Dice.Range(0, Count));
    }

    public void RemoveItemAtIndex(int index)
    {
        // In an empty list the last index is -1, so every index is refused.
        if (!IsWithin(index, Count - 1))
            return;
        _testDataList.RemoveAt(index);
        _scrollView.RemoveItem(index);
        Log.Info($"[TestScrollManager] 아이템 제거: {index}");
    }

    public void RemoveItemInMiddle()
    {
        if (Count == 0)
            Log.Warning("[TestScrollManager] 제거할 아이템이 없습니다");
        else
            RemoveItemAtIndex(Count / 2);
    }

    /// <summary>
    /// Inserts at a third of the list, 333 of 1000, or at 0 when no row is visible. Max lifts the
    /// -1 that an empty list would give back to 0, where inserting is allowed.
    /// </summary>
    public void InsertItemNearVisible() =>
        InsertItemAtIndex(_scrollView.VisibleItemCount == 0 ? 0 : Math.Max(Math.Min(Count - 1, Count / 3), 0));

    public void SetAlignmentStart() => Align(ECrossAxisAlignment.Start);

    public void SetAlignmentCenter() => Align(ECrossAxisAlignment.Center);

    public void SetAlignmentEnd() => Align(ECrossAxisAlignment.End);

    private void Align(ECrossAxisAlignment alignment)
    {
        _scrollView.CrossAxisAlignment = alignment;
        Log.Info($"[TestScrollManager] 교차축 정렬: {alignment}");
    }

    /// <summary>
    /// Both ends are included. It logs the warning itself, so callers just return.
    /// </summary>
    private static bool IsWithin(int index, int last)
    {
        var isWithin = index >= 0 && index <= last;
        if (!isWithin)
            Log.Warning($"[TestScrollManager] 잘못된 인덱스: {index} (0~{last} 범위)");
        return isWithin;
    }
}

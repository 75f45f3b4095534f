/*
 * Provides made-up row data and the views that show it in a scrolling list. TestDataItem.Make
 * builds the rows, and UpdateData writes one of them into a cell's labels. TestScrollCellView adds
 * an inner list, filled from its own items and not from the outer row.
 */
namespace Tallgrove.Developer;

/// <summary>A row of the list sample.</summary>
public sealed class TestDataItem
{
    public int Id;
    public string Title = "";
    public string Description = "";
    public Sprite? Icon;
    public int ItemTypeValue;

    /// <summary>
    /// Make(3) gives ids and titles 0, 1 and 2, without icons. A count of 0 gives an empty list,
    /// and a negative one throws.
    /// </summary>
    public static List<TestDataItem> Make(int count) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(static i => new TestDataItem
                {
                    Id = i,
                    Title = $"{i}",
                    Description = $"{i}",
                }),
        ];
}

/// <summary>Shows one row.</summary>
public class TestCellView : BehaviourBase, IScrollItemView
{
    [Set]
    private Label? _txtTitle = null;

    [Set]
    private Label? _txtDescription = null;

    [Set]
    private Image? _imgIcon = null;

    [Set]
    private Button? _btnClick = null;

    protected override void OnCreate() => _btnClick.Alive()?.Clicked.Add(static () => Log.Info("[TestCellView] Button clicked"));

    public virtual void UpdateData(int dataIndex, object? data)
    {
        // Null or data of another type still gives the cell a title, such as "Item 5".
        if (data is not TestDataItem item)
        {
            _txtTitle.Alive()?.Text = $"Item {dataIndex}";
            return;
        }
        _txtTitle.Alive()?.Text = item.Title;
        _txtDescription.Alive()?.Text = item.Description;
        // An item without an icon leaves the image as it is.
        if (item.Icon is not null)
            _imgIcon.Alive()?.Sprite = item.Icon;
    }
}

/// <summary>A row with a list of its own.</summary>
public sealed class TestScrollCellView : TestCellView
{
    [Set]
    private CustomScrollView? _scrollView = null;

    [Set(IsPath = true)]
    private string _type0Prefab = "";

    [Set]
    private int _testItemCount = 3;

    private List<TestDataItem> _testDataList = [];

    protected override void OnStart()
    {
        _testDataList = TestDataItem.Make(_testItemCount);
        // The new array is all zeros, one per row, so each row is of kind 0, the only key in the
        // dictionary of cells.
        if (_scrollView.Exists() && Assets.Load<ScrollItemComponent>(_type0Prefab).Exists(out var cell))
            _scrollView.Init([.. new int[_testItemCount]], index => _testDataList.ElementAtOrDefault(index), new() { [0] = cell });
    }

    public override void UpdateData(int dataIndex, object? data)
    {
        base.UpdateData(dataIndex, data);
        // The items are made in OnStart. If UpdateData comes earlier, the list is still empty and
        // the inner view is left alone.
        if (_testDataList.Count > 0)
            _scrollView.Alive()?.ScrollReset();
    }
}

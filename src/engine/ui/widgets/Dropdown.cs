namespace Corvane.Engine;

/// <summary>Shows what is chosen, and when pressed a list of all that can be.</summary>
public sealed class Dropdown : Widget, IClickable
{
    private Rows<Button>? _rows;

    [Set]
    public List<string> Options { get; set; } = [];

    /// <summary>The label of what is chosen, the list, and the button in it that each option gets a copy of.</summary>
    [Set]
    public Label? Label { get; set; }

    [Set]
    public SceneObject? List { get; set; }

    [Set]
    public Button? Row { get; set; }

    [Set]
    public int Chosen
    {
        get;
        set
        {
            if (Change(ref field, value) && Object?.Scene is not null)
                Changed.Invoke(value);
        }
    }

    public ChangeEvent<int> Changed { get; } = new();

    public void Open()
    {
        if (List is null || Row is null)
            return;
        _rows ??= new Rows<Button>(Row);
        _rows.Show(
            Options.Index(),
            (row, option) =>
            {
                row.GetInChildren<Label>(includeInactive: true)?.Text = option.Item;
                row.Clicked.Clear();
                row.Clicked.Add(() => Choose(option.Index));
            }
        );
        List.SetActive(true);
    }

    public void Close() => List?.SetActive(false);

    private void Choose(int choice)
    {
        Close();
        Chosen = choice;
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (List is { ActiveSelf: true })
            Close();
        else
            Open();
    }

    private protected override void Show() => Label?.Text = Chosen >= 0 && Chosen < Options.Count ? Options[Chosen] : "";
}

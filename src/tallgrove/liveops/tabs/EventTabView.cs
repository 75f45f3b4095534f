namespace Tallgrove.LiveOps;

public enum EEventTabType
{
    None = 0,
    Nest = 1,
    Mission = 2,
    Shop = 3,
    Exchange = 4,
}

/// <summary>A tab on an event's page.</summary>
public interface ITabView
{
    EEventTabType TabType { get; }
    void Show();
    void Hide();
    void ResetScrollPos();

    /// <summary>Brings into view what waits to be taken.</summary>
    void ScrollToCanExchangeCell();
}

/// <summary>Hears which tab was pressed, on which of its things, and where: rewards fly from there.</summary>
public delegate void EventTabPress(EEventTabType tab, int id, SceneObject pressed);

/// <summary>What the tabs of events share: one list that scrolls, in sections.</summary>
public abstract class EventTabView : UIBase, ITabView
{
    public abstract EEventTabType TabType { get; }
    protected abstract ScrollView Scroll { get; }

    public virtual void Show() => Object.SetActive(true);

    public virtual void Hide() => Object.SetActive(false);

    public void ResetScrollPos()
    {
        Scroll.Stop();
        Scroll.NormalisedPosition = System.Numerics.Vector2.One;
    }

    public virtual void ScrollToCanExchangeCell() { }

    protected static void Arrange<TCell>(IEnumerable<TCell> cells)
        where TCell : SceneComponent
    {
        var place = 0;
        foreach (var cell in cells)
            cell.Object.SiblingIndex = place++;
    }
}

namespace Corvane.Engine;

/// <summary>Takes the named elements of a layout, and says who takes those below. None: it knows no such name.</summary>
public interface IBindable
{
    IBindable? Bind(string name, SceneObject element);
}

/// <summary>Marks what a layout fills.</summary>
public interface IAssignable;

public interface IClickEventable
{
    void OnButtonEvent(Button button);
    void OnToggleEvent(Toggle toggle);
}

/// <summary>The view of a layout. The build adds a member for each named element.</summary>
public class UIBase : SceneComponent, IBindable, IAssignable, IClickEventable
{
    public virtual IBindable? Bind(string name, SceneObject element) => null;

    /// <summary>A press on a button goes to the nearest view above it.</summary>
    public virtual void OnButtonEvent(Button button) { }

    public virtual void OnToggleEvent(Toggle toggle) { }
}

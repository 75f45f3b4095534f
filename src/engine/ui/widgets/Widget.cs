namespace Corvane.Engine;

/// <summary>Something that answers to the pointer within its rectangle.</summary>
public abstract class Widget : SceneComponent
{
    /// <summary>Its own switch; groups above may switch it off too.</summary>
    [Set]
    public bool Interactable
    {
        get;
        set => Change(ref field, value);
    } = true;

    public bool IsInteractable => Interactable && IsActiveAndEnabled && CanvasGroup.LetsAnswer(Object);

    /// <summary>Makes it look like its state.</summary>
    private protected virtual void Show() { }

    /// <summary>Its state is another one. Before it is on an object there is nothing to show.</summary>
    private protected void Refit()
    {
        if (Object is not null)
            Show();
    }

    /// <summary>Shows the new value. False when it is the old one.</summary>
    private protected bool Change<T>(ref T member, T value)
    {
        if (!Replace(ref member, value))
            return false;
        Refit();
        return true;
    }

    private protected static Sprite? Common(string name) => Assets.Load<Sprite>($"Common/{name}");

    protected override void OnEnable()
    {
        Refit();
        Interface.LookChanged(Object);
    }

    protected override void OnDisable() => Interface.LookChanged(Object);
}

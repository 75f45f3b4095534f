namespace Corvane.Engine;

/// <summary>Something that answers to the pointer within its rectangle.</summary>
public abstract class Widget : SceneComponent
{
    /// <summary>Its own switch; groups above may switch it off too.</summary>
    [Set]
    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Show();
        }
    } = true;

    public bool IsInteractable
    {
        get
        {
            if (!Interactable || !IsActiveAndEnabled)
                return false;
            for (var at = Object; at is not null; at = at.Parent)
                if (at.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                    return false;
            return true;
        }
    }

    /// <summary>Looks like its state.</summary>
    private protected virtual void Show() { }

    private protected static Sprite? Common(string name) => Assets.Load<Sprite>($"Common/{name}");

    protected override void OnEnable()
    {
        Show();
        Interface.LookChanged(Object);
    }

    protected override void OnDisable() => Interface.LookChanged(Object);
}

namespace Corvane.Engine;

/// <summary>All below fades and answers as one.</summary>
public sealed class CanvasGroup : SceneComponent
{
    [Set]
    public float Alpha { get; set; } = 1;

    [Set]
    public bool Interactable { get; set; } = true;

    [Set]
    public bool BlocksInput { get; set; } = true;

    /// <summary>No group here or above is switched off.</summary>
    internal static bool LetsAnswer(SceneObject element)
    {
        for (var at = element; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                return false;
        return true;
    }

    protected override void OnEnable() => Interface.LookChanged(Object);

    protected override void OnDisable() => Interface.LookChanged(Object);
}

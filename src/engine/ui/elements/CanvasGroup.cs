namespace Corvane.Engine;

/// <summary>All below fades and answers as one.</summary>
public sealed class CanvasGroup : SceneComponent
{
    [Set] public float Alpha { get; set; } = 1;
    [Set] public bool Interactable { get; set; } = true;
    [Set] public bool BlocksInput { get; set; } = true;

    protected override void OnEnable() => Interface.LookChanged(Object);
    protected override void OnDisable() => Interface.LookChanged(Object);
}

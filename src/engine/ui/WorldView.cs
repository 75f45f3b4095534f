namespace Corvane.Engine;

/// <summary>Interface in the field: a hundred units of a layout are one of the field.</summary>
public sealed class WorldView : SceneComponent
{
    [Set] public string Layout { get; set; } = "";

    /// <summary>"camera" turns towards it, "up" lies on the ground, "" keeps the object's own turn.</summary>
    [Set] public string Faces { get; set; } = "camera";
    public UIBase? View { get; private set; }
}

namespace Corvane.Engine;

/// <summary>A layer of the interface. A nested one keeps its place in the order unless it has its own.</summary>
public sealed class Canvas : SceneComponent
{
    [Set]
    public int Order
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool OverridesOrder
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Stands in the field, not on the screen.</summary>
    internal WorldView? Field { get; init; }

    /// <summary>What to draw, if it is not drawn with the canvas around it.</summary>
    internal DrawList? List;

    internal bool IsApart => OverridesOrder || Object.Parent?.GetInParents<Canvas>() is null;

    private void Change<T>(ref T member, T value)
    {
        if (!Replace(ref member, value))
            return;
        Canvases.IsOrderOld = true;
        if (Object is not null)
            Interface.LookChanged(Object);
    }

    protected override void OnCreate()
    {
        var rect = Object.GetOrAdd<RectTransform>();
        if (Field is null && rect.Above is null)
            rect.Stretch(); // over the window
    }

    protected override void OnEnable()
    {
        Canvases.Add(this);
        Object.Rect!.Renew(); // the window may have another size than when it went off
        Interface.LookChanged(Object);
    }

    protected override void OnDisable()
    {
        Canvases.Remove(this);
        Interface.LookChanged(Object);
    }
}

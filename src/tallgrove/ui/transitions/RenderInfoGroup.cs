namespace Tallgrove.UI;

/// <summary>Keeps the layers within a view above it, wherever the view itself lies.</summary>
public sealed class RenderInfoGroup
{
    private readonly List<RenderInfo_Canvas> _renderInfos = [];

    public RenderInfoGroup(SceneObject view)
    {
        foreach (var canvas in view.GetAllInChildren<Canvas>(includeInactive: true))
            if (canvas.OverridesOrder && canvas.Object != view)
                _renderInfos.Add(new RenderInfo_Canvas(canvas));
    }

    public void SetupOrder(int standardOrder)
    {
        foreach (var info in _renderInfos)
            info.SetupOrder(standardOrder);
    }
}

/// <summary>A canvas and how far above the view it lies.</summary>
public readonly struct RenderInfo_Canvas(Canvas canvas)
{
    private readonly int _order = canvas.Order;

    public void SetupOrder(int standardOrder)
    {
        if (canvas.Exists())
            canvas.Order = standardOrder + _order;
    }
}

using System.Numerics;

namespace Tallgrove.World;

/// <summary>At the edge of the screen: there is a box over there.</summary>
public sealed partial class TreasureBoxIndicatorView : UIBase
{
    private const float PADDING_WIDTH = 105, PADDING_HEIGHT = 320;

    [Set] private CanvasGroup _CVG_Self = null!;

    private string _thumbnailPath = "";

    /// <summary>It goes round the middle of this.</summary>
    public RectTransform Canvas => Object.Rect!;

    public void SetVisibility(bool isVisible) => _CVG_Self.Alpha = isVisible ? 1 : 0;

    public void SetIndicatorThumbnail(string thumbnailPath)
    {
        if (_thumbnailPath != thumbnailPath)
            IMG_icon.Sprite = Assets.Load<Sprite>(_thumbnailPath = thumbnailPath);
    }

    /// <param name="box">None: something lies between.</param>
    public void Point(SceneObject? box, Vector2 way)
    {
        var half = Canvas.Size / 2 - new Vector2(PADDING_WIDTH, PADDING_HEIGHT);
        var start = EdgePointerView.ToBorder(way, half);
        RTF_Indicator_pos.AnchoredPosition = start;
        var (place, unit) = (RTF_Indicator_pos.Centre, Canvas.ToLocal(Vector2.One) - Canvas.ToLocal(default));
        var edge = new ScreenEdge(Interface.Size, new Vector2(0.5f) - half / unit / Interface.Size, pointer: null);
        RTF_Indicator_pos.AnchoredPosition += (edge.FindRoom(place) - place) * unit;
        way = EdgePointerView.Aim(RTF_Indicator_pos.Centre, box, way);
        RTF_Arrow_rot.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
    }
}

using System.Numerics;

namespace Tallgrove.World;

/// <summary>At the edge of the screen: there is a box over there.</summary>
public sealed partial class TreasureBoxIndicatorView : UIBase
{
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

    /// <param name="place">From the middle of the screen.</param>
    public void Point(Vector2 place)
    {
        RTF_Indicator_pos.AnchoredPosition = place;
        StepAside(TakenPlaces.GetWayAside(Reach));
        StepAside(EdgePointerView.GetWayAlongEdge(Reach));
        StepAside(TakenPlaces.GetWayAside(Reach)); // the arrows may have sent it back
        RTF_Arrow_rot.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(place.Y, place.X));
    }

    private Rect Reach => Rect.Between(RTF_Indicator_pos.Centre - new Vector2(EdgePointerView.ARROW_REACH), RTF_Indicator_pos.Centre + new Vector2(EdgePointerView.ARROW_REACH));

    private void StepAside(Vector2 way) => RTF_Indicator_pos.AnchoredPosition += Canvas.ToLocal(way) - Canvas.ToLocal(default);
}

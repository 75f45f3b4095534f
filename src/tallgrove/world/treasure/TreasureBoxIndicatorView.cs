using System.Numerics;

namespace Tallgrove.World;

/// <summary>At the edge of the screen: there is a box over there.</summary>
public sealed partial class TreasureBoxIndicatorView : UIBase
{
    private const float PADDING_WIDTH = 105;
    private const float PADDING_HEIGHT = 320;

    [Set]
    private CanvasGroup _CVG_Self = null!;

    private string _thumbnailPath = "";

    public void SetVisibility(bool isVisible) => _CVG_Self.Alpha = isVisible ? 1 : 0;

    public void SetIndicatorThumbnail(string thumbnailPath)
    {
        if (_thumbnailPath != thumbnailPath)
            IMG_icon.Sprite = Assets.Load<Sprite>(_thumbnailPath = thumbnailPath);
    }

    /// <summary>From the middle of the screen towards that point of it, as far as a border that leaves room for the counters.</summary>
    public void Point(Vector2 point)
    {
        var canvas = Object.Rect!.Size;
        var border = canvas / 2 - new Vector2(PADDING_WIDTH, PADDING_HEIGHT);
        var way = (point / Interface.Size - new Vector2(0.5f)) * canvas / border;
        RTF_Arrow_rot.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        var place = canvas / 2 + border * way / MathF.Max(MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Y)), 1e-5f);
        RTF_Indicator_pos.AnchoredPosition = TakenPlaces.FindRoomForPin(RTF_Indicator_pos, place) - canvas / 2;
    }
}

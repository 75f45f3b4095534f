using System.Numerics;

namespace Tallgrove.UI;

/// <summary>A pattern that drifts behind everything. The element is the window; below it lie four copies of the tile.</summary>
public sealed class FlowingRawImage : BehaviourBase
{
    /// <summary>Widths and heights of the tile a second.</summary>
    [Set]
    private float _flowingSpeed_X = -0.1f;

    [Set]
    private float _flowingSpeed_Y = 0.1f;
    private Vector2 _shift;

    protected override void OnUpdate()
    {
        _shift += new Vector2(_flowingSpeed_X, _flowingSpeed_Y) * Time.Delta;
        _shift -= new Vector2(MathF.Floor(_shift.X), MathF.Floor(_shift.Y));
        var tiles = Object.Children;
        for (var i = 0; i < tiles.Count; i++)
            if (tiles[i].Rect is { } tile)
                tile.AnchoredPosition = tile.Size * (new Vector2(i & 1, i >> 1) - _shift);
    }
}

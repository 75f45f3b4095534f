using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>How a page comes: its middle slides down, all of it fades in, and the leaves at its edges swing.</summary>
public static class PageEntrance
{
    private const float TOP_SHIFT = 200;
    private const float LEAF_DELAY = 0.75f;

    public static IEnumerator Co_Appear(RectTransform top, List<CanvasGroup> groups, List<LeafDecoAni> leaves, Curve slide, float seconds)
    {
        Set(top, groups, 0, 0);
        LeafDecoAni.ShowAll(leaves, seconds * LEAF_DELAY);
        yield return ViewUtil.Run(seconds, share => Set(top, groups, share < 1 ? slide.At(share) : 1, share));
    }

    /// <param name="way">1: it stands in its place.</param>
    public static void Set(RectTransform top, List<CanvasGroup> groups, float way, float alpha)
    {
        top.AnchoredPosition = new Vector2(0, TOP_SHIFT * (1 - way));
        foreach (var group in groups)
            group.Alpha = alpha;
    }
}

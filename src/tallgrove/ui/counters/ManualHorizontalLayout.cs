/*
 * Lines elements up along x, but only when UpdateLayout is called: adding, clearing or a new
 * Spacing moves nothing by itself.
 */
using System.Numerics;

namespace Tallgrove.UI;

public readonly record struct CurrencyValue(ECurrencyType CurrencyType, int Amount);

/// <summary>Puts elements side by side when asked to.</summary>
public sealed class ManualHorizontalLayout(float spacing)
{
    private readonly List<RectTransform> _list = [];

    public float Spacing { get; set; } = spacing;

    public float TotalWidth
    {
        get
        {
            var (width, count) = (0f, 0);
            foreach (var rect in _list)
                if (rect.Exists())
                    (width, count) = (width + WidthOf(rect), count + 1);
            // Gaps lie only between elements, and an empty row has width 0.
            return width + Spacing * Math.Max(count - 1, 0);
        }
    }

    public void Add(RectTransform rect) => _list.Add(rect);

    public void Clear() => _list.Clear();

    public void UpdateLayout(float x, float y, float anchorX)
    {
        foreach (var rect in _list)
        {
            if (!rect.Exists())
                continue;
            var width = WidthOf(rect);
            // Here x is the element's left edge: at 0, a width of 100 with anchorX 0.5 gives 50,
            // and a spacing of 10 starts the next at 110.
            rect.AnchoredPosition = new Vector2(x + width * anchorX, y);
            x += width + Spacing;
        }
    }

    private static float WidthOf(RectTransform rect) => rect.Width * rect.Object.LocalScale.X;
}

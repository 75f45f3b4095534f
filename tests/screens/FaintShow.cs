using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tallgrove.Screens;

/// <summary>
/// What fades as one is first drawn into a picture, and has to look as if each part had faded by itself. Nothing else may be in the window.
/// </summary>
internal static class FaintShow
{
    private const int RoundedTwice = 2;

    /// <summary>Upright, turned, and half out of the window. They don't touch.</summary>
    private static readonly (Vector2 Place, float Turn)[] s_parts =
    [
        (new(-200, 300), 0),
        (new(120, 40), 30),
        (new(Interface.Reference.X / 2, -400), 0),
    ];

    public static IEnumerator Play(Studio studio)
    {
        var whole = studio.Canvas.Add<CanvasGroup>();
        var parts = s_parts.Select(part => Add(studio.Canvas, part.Place, part.Turn)).ToList();
        whole.Alpha = 0.5f;
        yield return studio.Shoot("faint-whole");
        whole.Alpha = 1;
        parts.ForEach(static part => part.Colour = Colour.White.WithAlpha(0.5f));
        yield return studio.Shoot("faint-parts");

        using var one = SKBitmap.Decode(studio.PathOf("faint-whole"));
        using var other = SKBitmap.Decode(studio.PathOf("faint-parts"));
        var wrong = one.Bytes.Zip(other.Bytes).Count(static pair => Math.Abs(pair.First - pair.Second) > RoundedTwice);
        if (wrong > 0)
            Log.Error($"faint-whole.png and faint-parts.png should be alike, but {wrong} bytes differ");
    }

    private static Image Add(SceneObject parent, Vector2 place, float turn)
    {
        var element = new SceneObject("Faint", parent) { LocalTurn = new Vector3(0, 0, turn) };
        var area = element.Add<RectTransform>();
        (area.SizeDelta, area.AnchoredPosition) = (new Vector2(160), place);
        return element.Add<Image>();
    }
}

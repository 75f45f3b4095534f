/*
 * Run times an empty canvas first, then fills it with a grid of images and labels and times frames
 * in which ten labels change. The figure is the difference of the two, so the cost of the window
 * itself drops out. Both measurements must use the same window and the same number of frames.
 */
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>A full screen of sprites and texts, some of which change in every frame.</summary>
internal static class Elements
{
    private const int Frames = 60;
    private const int Count = 400;
    private const int Texts = 150;
    private const int Changing = 10;

    private static readonly string[] s_sprites = ["button-go", "panel", "pill", "slot", "dot", "card-epic", "fill-info", "tag"];
    /// <summary>
    /// Made beforehand, so that formatting numbers is no part of the measured frame.
    /// </summary>
    private static readonly string[] s_numbers = [.. Enumerable.Range(0, 1000).Select(number => $"{number * 37} HP")];

    public static IEnumerable<Figure> Run()
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Application.TargetFrameRate = 0;
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var empty = Measure.Thread(Frames, window.Frame);

        var texts = new List<Label>();
        for (var i = 0; i < Count; i++)
        {
            var element = new SceneObject("Element", canvas);
            element.Add<RectTransform>().SizeDelta = new Vector2(60, 50);
            // Twenty columns and twenty rows about the middle: element 0 lies at (-325, -570),
            // element 399 at (321, 570).
            element.Rect!.AnchoredPosition = new Vector2(i % 20 * 34 - 325, i / 20 * 60 - 570);
            // Spreads the labels evenly among the images. Elements 0 and 1 give 0 and become
            // images, element 2 gives 3 * 150 / 400 = 1 and becomes the first label; the last
            // element brings the count to 150.
            if (texts.Count < (i + 1) * Texts / Count)
            {
                var text = element.Add<Label>();
                (text.Text, text.Style, text.IsAutoSized) = ($"Level {i}", i % 2 == 0 ? "small-light" : "body", false);
                texts.Add(text);
            }
            else
                element.Add<Image>().Sprite = Assets.Load<Sprite>($"Common/{s_sprites[i % s_sprites.Length]}");
        }

        var frame = 0;
        var full = Measure.Thread(
            Frames,
            () =>
            {
                frame++;
                // Picks labels 3, 18, 33 and so on to 138, ten different ones. As the frame moves
                // the index on by 7, each gets another text than in the frame before.
                for (var i = 0; i < Changing; i++)
                    texts[(i * 15 + 3) % texts.Count].Text = s_numbers[(frame * 7 + i) % s_numbers.Length];
                window.Frame();
            }
        );
        yield return new Figure($"{Count} elements, {Texts} texts, {Changing} changing: above an empty screen", full - empty, "ms", 1.5);
    }
}

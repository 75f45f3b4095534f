/*
 * Scroll builds a list with the given number of rows in a stage of its own and returns the time of
 * a scrolling frame and the memory that the rows took. Run calls it for 20 and for 10,000 rows and
 * reports the differences, so that what both lists share drops out.
 */
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>What the length of a list costs.</summary>
internal static class Lists
{
    public static IEnumerable<Figure> Run()
    {
        Scroll(100); // code is compiled, sprites are loaded
        var (few, many) = (Scroll(20), Scroll(10_000));
        yield return new Figure("10,000 rows beyond 20: a frame of scrolling without drawing", many.Time - few.Time, "ms", 0.01);
        yield return new Figure("10,000 rows beyond 20: memory", (many.Memory - few.Memory) / 1024.0, "KB", 64);
    }

    private static (double Time, long Memory) Scroll(int rows)
    {
        using var stage = new Stage();
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var window = new SceneObject("List", canvas);
        window.Add<RectTransform>().SizeDelta = new Vector2(640, 900);
        new SceneObject("Rows", window).Add<RectTransform>();
        var scroll = window.Add<ScrollView>();
        var list = window.Add<CustomScrollView>();
        var row = SceneObject.NewTemplate("Row");
        row.Add<RectTransform>().SizeDelta = new Vector2(624, 94);
        row.Add<ScrollItemComponent>();
        Assets.Load<SceneObject>("Common/Row")!.Copy(row);
        stage.Frame();

        // Collects garbage here and again after Init, so that the difference counts what is still
        // held and not what was only passing.
        var before = GC.GetTotalMemory(true);
        // The array holds nothing but zeros, and the only template is filed under 0.
        list.Init([.. new int[rows]], null, new() { [0] = row.Get<ScrollItemComponent>()! });
        stage.Play(1);
        var memory = GC.GetTotalMemory(true) - before;
        var step = 40f;
        var time = Measure.Thread(
            10_000,
            () =>
            {
                // Turns round before the place leaves 0 to 1900: from 1880 the next would be 1920,
                // so it goes back to 1840. Both lengths are scrolled over the same stretch.
                if (scroll.Content!.AnchoredPosition.Y + step is < 0 or > 1900)
                    step = -step;
                scroll.Content.AnchoredPosition += new Vector2(0, step);
                stage.Frame();
            }
        );
        return (time, memory);
    }
}

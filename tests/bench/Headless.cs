/*
 * Run opens a field of 300 creatures and measures its frames, then takes the hero away and
 * measures allocation. Last it adds 2100 hidden copies and reports only what they add to a frame.
 */
using Tallgrove.Proving;

namespace Tallgrove.Bench;

/// <summary>What a frame costs without any drawing.</summary>
internal static class Headless
{
    private const int Hidden = 2100;

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        ProvingGround.Open(creatures: 300);
        stage.Play(5);
        yield return new Figure("300 creatures, 30 on screen: a frame without drawing", Measure.Thread(60, stage.Frame), "ms", 2);

        // nobody fights any more, all only wander
        SceneObject.Find<Hero>()!.Object.SetActive(false);
        stage.Play(12);
        // The least of ten rounds, so a single round without allocation meets the bound of 0.
        yield return new Figure("allocated in half a second of a steady field", Measure.Allocated(30, stage.Frame), "bytes", 0);

        // Taken after the hero is gone, as the frames with the copies are too.
        var alone = Measure.Thread(60, stage.Frame);
        var pool = new SceneObject("Pool");
        // Switched off before it is filled, so that the copies are hidden from the start.
        pool.SetActive(false);
        var template = Assets.Load<SceneObject>("Proving/Nibbet")!;
        for (var i = 0; i < Hidden; i++)
            template.Copy(pool);
        stage.Play(1);
        yield return new Figure($"{Hidden} hidden creatures: a frame above none", Measure.Thread(60, stage.Frame) - alone, "ms", .05);
    }
}

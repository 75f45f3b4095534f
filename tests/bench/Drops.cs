/*
 * Run lets 300 drops burst out over a ground, measures frames while they fly, plays on for three
 * seconds, and measures time and allocation once they lie. The later figures depend on what the
 * last Burst left in the stage, so the order must stay.
 */
using System.Numerics;

namespace Tallgrove.Bench;

/// <summary>Meat that bursts out of many at once, and then lies there.</summary>
internal static class Drops
{
    private const int Heaps = 10;
    private const int Second = 60;

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        IngameObjectPool.Init();
        // The least of ten bursts, each started anew.
        yield return new Figure("300 drops that fly: a frame without drawing", Enumerable.Range(0, 10).Min(_ => Burst(stage)), "ms", 0.5);
        stage.Play(3);
        yield return new Figure("300 drops that lie: a frame without drawing", Measure.Thread(Second, stage.Frame), "ms", 0.5);
        yield return new Figure("allocated in a second with 300 drops", Measure.Allocated(Second, stage.Frame), "bytes", 0);
    }

    private static double Burst(Stage stage)
    {
        // Items of the burst before are switched off, so that the heaps don't pile up from run to
        // run.
        foreach (var old in SceneObject.FindAll<Item>())
            old.Object.SetActive(false);
        for (var i = 0; i < Heaps; i++)
            DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(EDropItemType.Meat, 60, 30), new Vector3(i * 4, 0, 0), null);
        // One round only: further rounds would time drops that are later in their flight.
        return Measure.Thread(Second, stage.Frame, rounds: 1);
    }
}

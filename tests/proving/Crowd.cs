/*
 * Lays copies of the listed templates on a widening spiral around the middle when the scene
 * starts, taking the kinds in turn. Each copy's Beast goes into a static list, which Nearest
 * searches for living ones, so that Hero finds its prey without a reference to this component.
 */
using System.Numerics;

namespace Tallgrove.Proving;

/// <summary>Puts creatures of several kinds around the start, the first of them in sight.</summary>
public sealed class Crowd : SceneComponent
{
    private const int InSight = 30;

    private static readonly List<Beast> s_beasts = Restart.Emptied(new List<Beast>());

    [Set(IsPath = true)]
    private string _kinds = "";

    [Set]
    private SceneObject? _middle;

    protected override void OnStart()
    {
        var kinds = _kinds.Split(' ').Select(path => Assets.Load<SceneObject>(path)!).ToArray();
        var middle = _middle!.Position;
        for (var i = 0; i < ProvingGround.Creatures; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The first 30 lie from 4 to 14.15 out (4 + 29 * .35); number 30 jumps to 20, and
            // number 99 lies at 40.7.
            var far = i < InSight ? 4 + i * .35f : 20 + (i - InSight) * .3f;
            var place = middle + new Vector3(sin, 0, cos) * far;
            // A point without walkable ground within reach is left out, so fewer than Creatures
            // may appear.
            if (Navigation.Nearest(place, 60) is not { } free)
                continue;
            var beast = kinds[i % kinds.Length].Copy(Object);
            beast.Position = free;
            beast.LocalTurn = new Vector3(0, i * 77, 0);
            s_beasts.Add(beast.Get<Beast>()!);
        }
    }

    public static Beast? Nearest(Vector3 point, float reach)
    {
        Beast? nearest = null;
        // The reach shrinks to the best distance so far, so only a closer beast can replace the
        // one found.
        foreach (var beast in s_beasts)
            if (beast.IsAlive && Vector3.Distance(beast.Object.Position, point) is var distance && distance < reach)
                (nearest, reach) = (beast, distance);
        return nearest;
    }
}

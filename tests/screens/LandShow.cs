/*
 * Takes pictures of the bare land of both chapters, with neither the game nor a player running.
 * The three public methods each hand PlayZones a routine for one zone: from above, along the
 * border, or with its drifting particles. PlayZones sets up the land and a camera for a chapter,
 * runs that routine for each listed zone and clears both away again.
 */
using System.Collections;
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Tallgrove.Screens;

/// <summary>The zones without anybody in them.</summary>
internal static class LandShow
{
    private const int Stops = 10;

    /// <summary>Each from above, with its neighbours.</summary>
    public static IEnumerator Play(Studio studio) => PlayZones((zone, eye) => PlayAbove(studio, zone, eye));

    /// <summary>Along the edge of each, as the player sees it there: no seam, no hole, no flood.</summary>
    public static IEnumerator PlayEdges(Studio studio) => PlayZones((zone, eye) => PlayAround(studio, zone, eye));

    /// <summary>What drifts through them, as the player sees it.</summary>
    public static IEnumerator PlayAir(Studio studio)
    {
        // This method is no iterator itself, so the tables are loaded as soon as it is called,
        // before any zone asks StaticsZone for its particles.
        Tables.Load();
        return PlayZones((zone, eye) => PlayAir(studio, zone, eye));
    }

    private static IEnumerator PlayAir(Studio studio, ZoneFile zone, SceneObject eye)
    {
        // A zone without an entry, or with an empty particle path, gives no picture.
        if (StaticsZone.Get(zone.Id) is not { BackgroundParticlePath: { Length: > 0 } path })
            yield break;
        LookFrom(eye, Plan.ToWorld(zone.Centre), new Vector3(-1, 2.45f, -1), distance: 34);
        var air = new Particles { Effect = path };
        // The particles hang on the eye, 30 along its own z axis, while the point looked at is 34
        // away. Skip then runs them ahead, so that the picture shows them already spread.
        new SceneObject("Air", eye) { LocalPosition = new Vector3(0, 0, 30) }.Add(air);
        air.Skip(6);
        yield return studio.Shoot($"Air_{zone.Id}", 2);
        air.Object.Destroy();
    }

    private static IEnumerator PlayAbove(Studio studio, ZoneFile zone, SceneObject eye)
    {
        Camera.Main!.FieldOfView = 70;
        LookFrom(eye, Plan.ToWorld(zone.Centre), new Vector3(-1, 1.55f, -1), distance: 80);
        yield return studio.Shoot($"Zone_{zone.Id}", 2);
    }

    private static IEnumerator PlayAround(Studio studio, ZoneFile zone, SceneObject eye)
    {
        for (var i = 0; i < Stops; i++)
        {
            // Multiplying before dividing spreads the stops over the whole border: 25 points give
            // 0, 2, 5, 7 and so on up to 22. With fewer than ten points some are used twice.
            LookFrom(eye, Plan.ToWorld(zone.Border[i * zone.Border.Length / Stops]), new Vector3(-1, 2.45f, -1), distance: 34);
            yield return studio.Shoot($"Edge_{zone.Id}_{i}", 2);
        }
    }

    /// <summary>
    /// Only the direction of side counts, since it is normalised before distance is applied.
    /// </summary>
    private static void LookFrom(SceneObject eye, Vector3 point, Vector3 side, float distance)
    {
        eye.Position = point + Vector3.Normalize(side) * distance;
        eye.LookAt(point);
    }

    private static IEnumerator PlayZones(Func<ZoneFile, SceneObject, IEnumerator> play)
    {
        foreach (var chapter in new[] { "Chapter1", "Chapter2" })
        {
            var land = Assets.Load<SceneObject>($"Chapters/{chapter}")!.GetInChildren<Land>()!.Object.Copy();
            var eye = new SceneObject("Eye");
            Camera.Main = eye.Add<Camera>();
            Camera.Main.Far = 400;
            foreach (var path in land.Get<Land>()!.Zones.Split(' '))
                yield return play(Assets.Load<ZoneFile>(path)!, eye);
            land.Destroy();
            eye.Destroy();
            // One frame passes between the chapters, after the old land and eye were told to go.
            yield return null;
        }
    }
}

using System.Collections;
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Tallgrove.Screens;

/// <summary>Each zone from above, with its neighbours.</summary>
internal static class LandShow
{
    private const float Far = 80;

    public static IEnumerator Play(Studio studio)
    {
        foreach (var chapter in new[] { "Chapter1", "Chapter2" })
        {
            var field = Assets.Load<SceneObject>($"Chapters/{chapter}")!.Copy();
            var eye = new SceneObject("Eye");
            Camera.Main = eye.Add<Camera>();
            (Camera.Main.FieldOfView, Camera.Main.Far) = (70, 400);
            foreach (var path in field.GetInChildren<Land>()!.Zones.Split(' '))
            {
                var middle = Plan.ToWorld(Assets.Load<ZoneFile>(path)!.Centre);
                eye.Position = middle + Vector3.Normalize(new Vector3(-1, 1.55f, -1)) * Far;
                eye.LookAt(middle);
                yield return studio.Shoot(Path.GetFileName(path), 2);
            }
            field.Destroy();
            eye.Destroy();
            yield return null;
        }
    }
}

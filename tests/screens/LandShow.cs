using System.Collections;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Tallgrove.Screens;

/// <summary>Each zone from above, with its neighbours, and as the player sees it where it begins.</summary>
internal static class LandShow
{
    public static IEnumerator Play(Studio studio)
    {
        foreach (var chapter in new[] { "Chapter1", "Chapter2" })
        {
            var field = Assets.Load<SceneObject>($"Chapters/{chapter}")!.Copy();
            var eye = new SceneObject("Eye");
            Camera.Main = eye.Add<Camera>();
            var zones = Directory.GetFiles(Path.Combine(Assets.Folder, "World"), "Zone_*.zone.xml").Select(File.ReadAllText);
            foreach (var (id, middle, places) in zones.Select(Read).OrderBy(static zone => zone.Id))
            {
                if (!Regex.IsMatch(File.ReadAllText(Path.Combine(Assets.Folder, "Chapters", chapter + ".object.xml")), $"Zone_{id}[ \"]"))
                    continue;
                yield return Look(middle, 75, $"zone-{id:00}-above");
                foreach (var (place, i) in places.Select(static (place, i) => (place, i)))
                    yield return Look(middle + place, 34, $"zone-{id:00}-{i + 1}");
            }
            field.Destroy();
            eye.Destroy();
            yield return null;

            IEnumerator Look(Vector2 plan, float far, string name)
            {
                var point = new Vector3(plan.X + plan.Y, 0, plan.Y - plan.X) * .70710678f;
                eye.Position = point + Vector3.Normalize(new Vector3(-1, 1.55f, -1)) * far;
                eye.LookAt(point);
                Camera.Main!.Far = far + 260;
                return studio.Shoot(name, 8);
            }
        }
    }

    private static (int Id, Vector2 Middle, Vector2[] Places) Read(string zone)
    {
        Vector2 At(string text, string before) => Regex.Match(text, before + " at=\"(\\S+) (\\S+)\"") is { Success: true } match
            ? new Vector2(float.Parse(match.Groups[1].Value), float.Parse(match.Groups[2].Value)) : default;
        var id = int.Parse(Regex.Match(zone, "<Zone id=\"(\\d+)\"").Groups[1].Value);
        var places = Regex.Matches(zone, "<Place kind=\"(?:Gate|Nest|Boss|Landmark)\"[^>]*>").Select(match => At(match.Value, "\\S*")).Take(3);
        return (id, At(zone, "name=\"[^\"]*\""), [.. places]);
    }
}

using System.Numerics;
using Corvane.Engine.Landscape;

namespace Corvane.Engine.Rendering;

/// <summary>Sun, shade and haze over one picture.</summary>
internal readonly record struct Atmosphere(Vector3 ToSun, Mood Mood, Vector3 Top, Vector3 Bottom)
{
    // from the upper left as the player sees it, and a little towards him
    private static readonly Vector3 s_toSun = Vector3.Normalize(
        -.62f * Plan.ToWorld(Vector2.UnitX) + Vector3.UnitY - .36f * Plan.ToWorld(Vector2.UnitY)
    );

    /// <summary>Zones bring their own light, as it is where the player stands.</summary>
    public static Atmosphere Over(Land land, Vector3 point)
    {
        var mood = land.Country!.Terrain.MoodAt(land.OnPlan(point));
        return new Atmosphere(s_toSun, mood with { Sun = mood.Sun * 1.07f }, mood.Haze, mood.Haze);
    }

    /// <summary>Of what was switched on last, on the camera's own stage if there is anything.</summary>
    public static Atmosphere OfScene(Camera camera) => Of(camera, Last(Field.Lights, camera), Last(Field.Skies, camera));

    /// <summary>Where there is no scene.</summary>
    public static Atmosphere Plain(Camera camera) => Of(camera, null, null);

    private static Atmosphere Of(Camera camera, Light? light, Sky? sky)
    {
        var sun = light is null ? new Vector3(1.05f) : light.Colour.Rgb * light.Strength;
        var shade = (sky?.Ambient ?? Colour.Parse("#8C8EC2")).Rgb;
        var haze = sky?.Haze ?? Colour.White;
        var toSun = light is null
            ? Vector3.Normalize(-.5f * camera.Object.Right + Vector3.UnitY - .5f * camera.Object.Forward)
            : -light.Object.Forward;
        return new Atmosphere(
            toSun,
            new Mood(sun, shade, haze.Rgb, sky?.Reach ?? new Vector2(1000, 2000), Vector3.One),
            (sky?.Top ?? Colour.Black).Rgb,
            (sky?.Bottom ?? Colour.Black).Rgb
        );
    }

    private static T? Last<T>(List<T> all, Camera camera)
        where T : SceneComponent
    {
        T? last = null;
        for (var i = all.Count - 1; i >= 0; i--)
            if (camera.Layers.Has(all[i].Object.Layer))
            {
                if (StageOf(all[i].Object) == StageOf(camera.Object))
                    return all[i];
                last ??= all[i];
            }
        return last;
    }

    private static SceneObject StageOf(SceneObject place)
    {
        while (place.Parent is { } parent)
            place = parent;
        return place;
    }
}

/*
 * Sets up a small field by hand, with land, a hero, three enemies and two cameras, lays an
 * interface page over it and takes a single picture. All that stands in the field hangs below one
 * object, so destroying that object at the end clears it away. The page comes last because its
 * damage label follows the hero, who must exist by then.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Interface that stands in the field, lies on its ground or follows it, and a camera's picture on the screen.</summary>
internal static class FieldShow
{
    public static IEnumerator Play(Studio studio)
    {
        var field = new SceneObject("Field");
        new SceneObject("Land", field, Layers.Find("Ground")).Add<Land>().Zones = "World/Zone_1";
        var start = new Vector3(12, 0, -12);
        var hero = Place("Creatures/Hero", "#5FCF45", start);
        // Spreads the enemies in a slanting row behind the hero: from (12, 0, -12) they come to
        // (9, 0, -9), (13, 0, -8) and (17, 0, -7).
        for (var i = 0; i < 3; i++)
        {
            var enemy = Place("Creatures/Biter", "#F0556E", start + new Vector3(-3 + i * 4, 0, 3 + i));
            // As a child of the enemy the sign keeps its 3.3 above him wherever he is put.
            var sign = new SceneObject("Sign", enemy) { LocalPosition = new Vector3(0, 3.3f, 0) };
            sign.Add(new WorldView { Layout = "Samples/Health" });
        }
        var pad = new SceneObject("Pad", field) { LocalPosition = start + new Vector3(-3, 0.1f, -5) };
        pad.Add(new WorldView { Layout = "Samples/Pad", Faces = "up" });

        var eye = new SceneObject("Eye", field) { LocalPosition = start + new Vector3(-16, 20, -16) };
        eye.LookAt(start + new Vector3(0, 1, 0));
        Camera.Main = eye.Add<Camera>();
        Camera.Main.Subject = hero;
        var portrait = new SceneObject("Portrait", field) { LocalPosition = start + new Vector3(-5, 4, -5) };
        portrait.LookAt(start + new Vector3(0, 1.5f, 0));
        // Draws into the picture named "portrait", while the main camera draws the field itself.
        portrait.Add(
            new Camera
            {
                Picture = "portrait",
                Clear = ClearMode.Colour,
                Background = Colour.Clear,
            }
        );

        var page = studio.Show("Samples/Field");
        page.GetInChildren<Label>()!.Text = "128k";
        page.Child("Damage")!.Add(new AtPoint { Target = hero, Offset = new Vector3(0, 3.6f, 0) });
        yield return studio.Shoot("field");
        field.Destroy();

        // Puts a creature below the field object. The turn of 225 degrees lies along the same
        // diagonal as the eye, which stands 16 back on both x and z.
        SceneObject Place(string model, string skin, Vector3 at)
        {
            var creature = new SceneObject(model, field) { LocalPosition = at, LocalTurn = new Vector3(0, 225, 0) };
            creature.Add(
                new Model
                {
                    Path = model,
                    Skin = Colour.Parse(skin),
                    Accent = Colour.Parse("#FFC42E"),
                    Mark = Colour.Parse("#FFF3DC"),
                    IsScenery = false,
                }
            );
            return creature;
        }
    }
}

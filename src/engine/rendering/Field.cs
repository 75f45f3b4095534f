using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>Everything that can be seen, and who sees it in this frame. Known without a window too.</summary>
internal static class Field
{
    private const float Margin = 3; // shadows reach into the picture, and animation starts before its edge

    public static readonly List<Camera> Cameras = Restart.Emptied(new List<Camera>());
    public static readonly List<Light> Lights = Restart.Emptied(new List<Light>());
    public static readonly List<Sky> Skies = Restart.Emptied(new List<Sky>());
    public static readonly List<Land> Lands = Restart.Emptied(new List<Land>());
    public static readonly List<Particles> Effects = Restart.Emptied(new List<Particles>());
    public static readonly List<Model> Models = Restart.Emptied(new List<Model>());

    /// <summary>Marks the models that are on any picture. Without any camera all count as seen.</summary>
    public static void Look()
    {
        if (Cameras.Count == 0)
            return;
        foreach (var camera in Cameras)
            if (IsFilming(camera))
                Look(camera, ShapeOf(camera));
        foreach (var model in Models)
            if (model.Pose is { } pose)
                pose.IsSeen = model.IsSeen;
    }

    /// <param name="shape">Width of the picture for each height.</param>
    public static void Look(Camera camera, float shape)
    {
        var view = camera.Look(shape);
        foreach (var model in Models)
            if (model.SeenIn != Time.Frame && Sees(view, camera, model))
                model.SeenIn = Time.Frame;
    }

    public static bool Sees(in View view, Camera camera, Model model) =>
        camera.Layers.Has(model.Object.Layer) && model.Sphere is var sphere && view.Sees(sphere.Centre, sphere.Radius + Margin);

    public static float ShapeOf(Camera camera) =>
        camera.Picture == "" ? Interface.Size.X / Interface.Size.Y : CameraPictures.ShapeOf(camera.Picture);

    /// <summary>Not when nobody shows its picture, nor when a later camera begins that picture anew.</summary>
    public static bool IsFilming(Camera camera)
    {
        if (camera.Picture != "" && !CameraPictures.IsShown(camera.Picture))
            return false;
        for (var i = Cameras.Count - 1; i >= 0 && Cameras[i] != camera; i--)
            if (Cameras[i].BeginsAnew && Cameras[i].Picture == camera.Picture)
                return false;
        return true;
    }

    /// <summary>The land around a camera, if its layer is filmed.</summary>
    public static Land? LandAround(Camera camera, Vector3 eye)
    {
        foreach (var land in Lands)
            if (camera.Layers.Has(land.Object.Layer) && land.IsNear(eye))
                return land;
        return null;
    }
}

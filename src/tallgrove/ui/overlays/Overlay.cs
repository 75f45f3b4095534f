namespace Tallgrove.UI;

/// <summary>What belongs to no scene and stays once it is made.</summary>
public static class Overlay
{
    public static T? Make<T>(string path)
        where T : SceneComponent
    {
        if (!Assets.Load<T>(path).Exists(out var template))
            return null;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        return view;
    }

    /// <summary>Has its pictures drawn before it shows.</summary>
    public static void Prepare<T>(string path)
        where T : SceneComponent
    {
        foreach (var image in Assets.Load<T>(path).Alive()?.Object.GetAllInChildren<Image>(includeInactive: true) ?? [])
            image.Sprite?.Prepare(image.Object.Rect!.Size);
    }
}

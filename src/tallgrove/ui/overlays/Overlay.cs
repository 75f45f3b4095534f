namespace Tallgrove.UI;

/// <summary>What belongs to no scene and stays once it is made.</summary>
public static class Overlay
{
    public static T? Make<T>(string path) where T : SceneComponent
    {
        if (!Assets.Load<T>(path).Exists(out var template))
            return null;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        return view;
    }
}

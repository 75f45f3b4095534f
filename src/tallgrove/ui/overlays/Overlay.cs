namespace Tallgrove.UI;

/// <summary>Views that lie over all scenes and stay once they are made.</summary>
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

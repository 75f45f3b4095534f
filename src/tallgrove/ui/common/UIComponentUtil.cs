/*
 * Resolves a path to an element or one of its components, answering null and logging rather than
 * throwing when the start is gone.
 */
namespace Tallgrove.UI;

/// <summary>Finds elements by their path, such as "Frame/Title".</summary>
public static class UIComponentUtil
{
    public static SceneObject? FindChild(SceneObject? self, string path)
    {
        // Only a missing start is logged here; a path that leads nowhere is not.
        if (self.Exists())
            return self.Child(path);
        Log.Error("[UIv2.UIComponentUtil.FindChild] self 파라메터가 null 입니다.");
        return null;
    }

    public static T? FindComponent<T>(SceneObject? self, string path)
        where T : class
    {
        // A missing start and a wrong path share one message.
        if (self.Alive()?.Child(path) is { } found)
            return found.Get<T>();
        Log.Error($"[UIv2.UIComponentUtil.FindComponent<{typeof(T).Name}>] 오브젝트를 찾지 못했습니다. path: {path}");
        return null;
    }

    public static T? FindComponent<T>(SceneComponent? self, string path)
        where T : class => FindComponent<T>(self.Alive()?.Object, path);
}

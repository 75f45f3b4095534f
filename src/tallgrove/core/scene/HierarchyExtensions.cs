/*
 * Walks the tree of scene objects through Children, to set a layer on a whole branch or to look
 * for an object by name. The second class builds on that search: it splits a path at its slashes
 * and starts each search at the object the last one found. Searches that fail give null, so
 * callers must check what they get.
 */
namespace Tallgrove.Core;

/// <summary>Finds objects below others, and sets their layers.</summary>
public static class HierarchyExtensions
{
    public static bool HasLayer(this LayerMask mask, int layer) => mask.Has(layer);

    public static void SetLayerWithChildren(this SceneObject? target, int layer)
    {
        if (!target.Exists())
        {
            Log.Error("[SetLayerWithChildren] This object is null !");
            return;
        }
        target.Layer = layer;
        foreach (var child in target.Children)
            child.SetLayerWithChildren(layer);
    }

    /// <summary>
    /// A missing component ends the chain before the other overload is reached, so nothing is
    /// logged, unlike for a missing object.
    /// </summary>
    public static void SetLayerWithChildren(this SceneComponent? target, int layer) => target.Alive()?.Object.SetLayerWithChildren(layer);

    /// <summary>The first of that name, depth first.</summary>
    public static SceneObject? FindRecursive(this SceneObject? target, string name)
    {
        if (!target.Exists())
            return null;
        foreach (var child in target.Children)
        {
            // The target's own name is not compared. A child's whole branch is searched before its
            // next sibling: with children A and X, where A also holds an X, the one inside A is
            // found.
            if (child.Name == name)
                return child;
            if (child.FindRecursive(name).Exists(out var found))
                return found;
        }
        return null;
    }

    /// <summary>Of the child at exactly this path.</summary>
    public static T? FindComponent<T>(this SceneComponent? target, string path)
        where T : class => target.Alive()?.Object.Child(path)?.Get<T>();
}

/// <summary>Finds by a path whose names may each lie at any depth below the one before.</summary>
public static class ComponentExtension
{
    public static SceneObject? FindTransform(this SceneObject? target, string name) => target.FindRecursive(name);

    /// <summary>
    /// The warning is for a path that is not found; an object that is found but lacks the component
    /// is not reported here.
    /// </summary>
    public static T? FindComponentRecursive<T>(this SceneObject? target, string targetName)
        where T : class => target.Find(targetName, typeof(T)).Alive()?.Get<T>();

    public static T? FindComponentRecursive<T>(this SceneComponent? target, string targetName)
        where T : class => target.Alive()?.Object.FindComponentRecursive<T>(targetName);

    private static SceneObject? Find(this SceneObject? target, string path, Type wanted)
    {
        // An empty path means the target itself, and a missing target is handed back without a
        // warning.
        if (!target.Exists() || path.Length == 0)
            return target;
        var found = target;
        // There is no way back to an earlier name: for "A/B" the first A is taken, and if no B
        // lies below it the search fails, even if a second A has one.
        foreach (var name in path.Split('/'))
            if (!found.FindTransform(name).Exists(out found))
            {
                Log.Warning($"[ComponentExtension - FindComponentRecursive] Failed to find {target.Name}'s {path}({wanted.FullName})!");
                return null;
            }
        return found;
    }
}

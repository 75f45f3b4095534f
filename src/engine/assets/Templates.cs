namespace Corvane.Engine;

public static class Templates
{
    /// <summary>Members that templates can set are copied, references inside the tree point into the copy, all else starts fresh.</summary>
    public static SceneObject Copy(SceneObject original, SceneObject? parent = null)
    {
        var copy = CopyAsleep(original, isTemplate: parent?.IsTemplate ?? false);
        copy.SetParent(parent, keepPlace: false);
        if (original.IsDestroyed)
        {
            Log.Error($"{original.Path} is gone and cannot be copied");
            copy.Destroy();
        }
        return copy;
    }

    public static T Copy<T>(T original, SceneObject? parent = null)
        where T : SceneComponent => Copy(original.Object, parent).Get<T>()!;

    /// <summary>In no scene yet: no hook has run.</summary>
    internal static SceneObject CopyAsleep(SceneObject original, bool isTemplate)
    {
        var map = new CopyMap();
        var copy = original.CopyTree(map, isTemplate);
        CopyMembers(original, copy, map);
        return copy;
    }

    private static void CopyMembers(SceneObject from, SceneObject to, CopyMap map)
    {
        to.Names = from.Names?.Copy(map);
        for (var i = 0; i < from.Components.Count; i++)
            MemberTable.Of(from.Components[i].GetType()).Copy(from.Components[i], to.Components[i], map);
        for (var i = 0; i < from.Children.Count; i++)
            CopyMembers(from.Children[i], to.Children[i], map);
    }
}

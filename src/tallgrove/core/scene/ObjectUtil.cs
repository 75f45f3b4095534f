/*
 * Copies of a template are made and placed by the first Instantiate; the other overloads and both
 * LoadAndInstantiate methods lead to it, whether they start from an object, a component, a key or
 * a path. The typed ones then fetch the wanted component from the copy. Failures give null instead
 * of throwing here, so callers must check the result.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>Copies of templates, placed where they are wanted.</summary>
public static class ObjectUtil
{
    public static SceneObject? Instantiate(
        SceneObject? prefab,
        SceneObject? parent,
        Vector3 localPosition = default,
        Vector3? localScale = null,
        Quaternion? localRotation = null
    )
    {
        if (!prefab.Exists())
        {
            Log.Error("[ObjectUtil.Instantiate] 프리팹을 찾을 수 없습니다.");
            return null;
        }
        var copy = prefab.Copy(parent);
        // The template's own position, scale and rotation are overwritten, not kept: arguments
        // left out mean the parent's origin, scale one and no rotation.
        copy.LocalPosition = localPosition;
        copy.LocalScale = localScale ?? Vector3.One;
        copy.LocalRotation = localRotation ?? Quaternion.Identity;
        return copy;
    }

    public static T? Instantiate<T>(
        SceneObject? prefab,
        SceneObject? parent,
        Vector3 localPosition = default,
        Vector3? localScale = null,
        Quaternion? localRotation = null
    )
        where T : class
    {
        // A missing template is logged twice, once by the inner call and once here with the type
        // that was wanted.
        if (!Instantiate(prefab, parent, localPosition, localScale, localRotation).Exists(out var copy))
        {
            Log.Error($"[ObjectUtil.Instantiate] 오브젝트 생성에 실패했습니다. type: {typeof(T)}");
            return null;
        }
        var component = copy.Get<T>();
        // The copy already exists at this point and stays under its parent, even if the component
        // is not found.
        if (!component.Exists())
            Log.Error($"[ObjectUtil.Instantiate] 해당 컴포넌트를 찾을 수 없습니다. type: {typeof(T)}");
        return component;
    }

    /// <summary>
    /// Copies the whole object that carries the component, not the component alone. A missing one
    /// is passed on as null and is logged by the calls below.
    /// </summary>
    public static T? Instantiate<T>(
        T? prefab,
        SceneObject? parent,
        Vector3 localPosition = default,
        Vector3? localScale = null,
        Quaternion? localRotation = null
    )
        where T : SceneComponent => Instantiate<T>(prefab.Alive()?.Object, parent, localPosition, localScale, localRotation);

    /// <summary>
    /// A key without a prefab gives null before Instantiate is reached, so its errors are not
    /// logged.
    /// </summary>
    public static T? LoadAndInstantiate<T>(
        int key,
        SceneObject? parent,
        Vector3 localPosition = default,
        Vector3? localScale = null,
        Quaternion? localRotation = null
    )
        where T : SceneComponent =>
        PrefabLoader.Instance.GetPrefab<T>(key).Exists(out var prefab)
            ? Instantiate(prefab, parent, localPosition, localScale, localRotation)
            : null;

    /// <summary>
    /// The path is loaded as a plain object, so whether it has the component shows after copying;
    /// with a key, the prefab is already asked for by its component type.
    /// </summary>
    public static T? LoadAndInstantiate<T>(
        string path,
        SceneObject? parent,
        Vector3 localPosition = default,
        Vector3? localScale = null,
        Quaternion? localRotation = null
    )
        where T : SceneComponent =>
        Assets.Load<SceneObject>(path).Exists(out var prefab)
            ? Instantiate<T>(prefab, parent, localPosition, localScale, localRotation)
            : null;

    /// <summary>
    /// Destroys the object that carries the component, and so its other components too. A missing
    /// component is ignored.
    /// </summary>
    public static void SafeDestroy<T>(T? component)
        where T : SceneComponent => component.Alive()?.Object.Destroy();

    public static void ChangeLayerWithAllChilds(SceneObject? target, int layer)
    {
        // Checked here because SetLayerWithChildren would log an error for a missing object; this
        // way it is passed over silently.
        if (target.Exists())
            target.SetLayerWithChildren(layer);
    }
}

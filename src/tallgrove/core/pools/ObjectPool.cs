namespace Tallgrove.Core;

/// <summary>Copies of a template. Those put away are hidden; <c>Get</c> does not show them by itself.</summary>
public sealed class ObjectPool<T> : PoolBase<T>
    where T : SceneComponent
{
    public bool InactiveObject { get; set; } = true;

    public ObjectPool(T origin, Func<T, T?> generator, int capacity)
        : base(origin, generator, End, capacity) { }

    public ObjectPool(T origin, SceneObject? parent, int capacity)
        : this(origin, parent, null, capacity) { }

    /// <param name="initializer">Runs on each new copy.</param>
    public ObjectPool(T origin, SceneObject? parent, Action<T>? initializer, int capacity)
        : base(origin, template => Make(template, parent, initializer), End, capacity) { }

    protected override void OnReturn(T item)
    {
        base.OnReturn(item);
        if (InactiveObject && item.Exists())
            item.Object.SetActive(false);
    }

    private static T Make(T origin, SceneObject? parent, Action<T>? initializer)
    {
        var copy = Templates.Copy(origin, parent);
        initializer?.Invoke(copy);
        return copy;
    }

    private static void End(T item) => item.Alive()?.Object.Destroy();
}

/// <summary>Assets of one type by path. <see cref="Assets"/> remembers them.</summary>
public sealed class SimpleResourcePool<T>
    where T : class
{
    public static T? GetResource(string path)
    {
        var resource = Assets.Load<T>(path);
        if (resource is null)
            Log.Error($"[SimpleResourcePool<{typeof(T).Name}>.GetResource] 해당 경로의 리소스를 로드하지 못했습니다. path: {path}");
        return resource;
    }
}

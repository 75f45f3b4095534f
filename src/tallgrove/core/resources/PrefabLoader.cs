/*
 * Hands out prefabs by number and assets by path, loading each through Assets on first request and
 * answering later requests from memory. PrefabLoader needs a path format for a component type
 * before GetPrefab can load that type; CachedAsset joins its base path and the given path instead.
 * Both keep successful loads only, so a failed one is tried again on the next request.
 */
namespace Tallgrove.Core;

/// <summary>Templates by number, through a path for each type of component.</summary>
public sealed class PrefabLoader
{
    private readonly Dictionary<Type, Dictionary<int, SceneComponent>> _resourceSetSet = [];
    private readonly Dictionary<Type, string> _resourcePathSet = [];

    public static PrefabLoader Instance
    {
        // Built on first use. After the restart hook sets it to null, the next reader gets a new
        // loader without paths, so AddResourcePathes has to run again.
        get => field ??= new PrefabLoader();
        private set;
    }

    static PrefabLoader() => Restart.Register(() => Instance = null!);

    /// <summary>In each path {0} stands for the number.</summary>
    public void AddResourcePathes(Type[]? types, string[]? pathFormats)
    {
        // Nothing is registered unless both arrays have the same length above zero, since they are
        // paired by index.
        if (types is not { Length: > 0 } || pathFormats?.Length != types.Length)
        {
            Log.Error("[PrefabLoader.AddResourcePathes] 매개변수가 정상적이지 않습니다.");
            return;
        }
        for (var i = 0; i < types.Length; i++)
            _resourcePathSet[types[i]] = pathFormats[i];
    }

    public T? GetPrefab<T>(int id)
        where T : SceneComponent
    {
        var known = _resourceSetSet.GetOrAdd(typeof(T), static _ => []);
        if (known.TryGetValue(id, out var prefab))
            return (T)prefab;
        if (!_resourcePathSet.TryGetValue(typeof(T), out var pathFormat))
        {
            Log.Error($"[PrefabLoader.GetPrefab] pathFormat 이 지정되지 않은 리소스를 로드하려 합니다. type: {typeof(T).Name}");
            return null;
        }
        // With the format "Units/{0}" the number 7 gives "Units/7".
        var path = string.Format(System.Globalization.CultureInfo.InvariantCulture, pathFormat, id);
        var loaded = Assets.Load<T>(path);
        if (loaded.Exists())
            known[id] = loaded;
        else
            Log.Error($"[PrefabLoader.GetPrefab] 프리팹 로드에 실패했습니다. type: {typeof(T).Name},  path: {path}");
        return loaded;
    }

    public void ClearAllPrefabs<T>()
        where T : SceneComponent
    {
        // Drops the entries of T alone. Its path format stays, so GetPrefab can load them anew.
        if (_resourceSetSet.TryGetValue(typeof(T), out var known))
            known.Clear();
    }
}

/// <summary>Keeps assets of one folder by path.</summary>
public sealed class CachedAsset<T>(string pathBase = "")
    where T : class
{
    private readonly Dictionary<string, T> assets = [];

    public string PathBase { get; set; } = pathBase;

    public bool IsCached(string path) => assets.ContainsKey(path);

    public T? Get(string? path)
    {
        if (string.IsNullOrEmpty(path))
        {
            Log.Error($"Get : {path}가 Empty 입니다.");
            return null;
        }
        if (assets.TryGetValue(path, out var known))
            return known;
        // The entry is stored under the short path: with the base "Icons", "sword" loads
        // "Icons/sword" but is kept, found and removed as "sword".
        var fullPath = PathBase.Length == 0 ? path : $"{PathBase}/{path}";
        var asset = Assets.Load<T>(fullPath);
        if (asset is null)
            Log.Error($"Get : {fullPath}는 존재하지 않는 Asset 입니다.");
        else
            assets[path] = asset;
        return asset;
    }

    public void Caching(params string[]? paths)
    {
        if (paths is null)
        {
            Log.Error("Caching : paths가 null 입니다.");
            return;
        }
        foreach (var path in paths)
            Get(path);
    }

    /// <summary>
    /// False also when nothing was cached under the path.
    /// </summary>
    public bool Remove(string? path)
    {
        if (!string.IsNullOrEmpty(path))
            return assets.Remove(path);
        Log.Warning("Remove : path가 Empty 입니다.");
        return false;
    }

    public void Clear() => assets.Clear();
}

public static class SettingAssetHelper
{
    public static string GetDefaultResourcePath<T>() => "Corvane/" + typeof(T).Name;
}

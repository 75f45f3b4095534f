/*
 * Loads assets either straight through Assets or from a downloaded bundle, and the prefix of the
 * path decides which. A bundle path goes through TryGetPathInfo, which splits it and remembers the
 * result, then through IsOpen, which checks the download and opens the bundle, and only then is
 * the asset asked for. Load returns the result, while LoadAsync hands it to a callback.
 */
namespace Tallgrove.Core;

/// <summary>Loads by path. What begins with "AssetBundle/Assets/" lies in a bundle that the player has downloaded.</summary>
public static class ResourceLoader
{
    /// <param name="bundleName">In lower case.</param>
    /// <param name="resourcePath">Its name within the bundle.</param>
    public readonly record struct PathInfo(string bundleName, string resourcePath);

    public const string ASSETBUNDLE_PREFIX = "AssetBundle/Assets/";

    /// <summary>
    /// Keyed by the whole path, prefix included, so a valid path is split only once.
    /// </summary>
    private static readonly Dictionary<string, PathInfo> _pathCache = Restart.Emptied(new Dictionary<string, PathInfo>());

    public static T? Load<T>(string? path)
        where T : class
    {
        if (string.IsNullOrEmpty(path))
        {
            Log.Error("path is null or empty");
            return null;
        }
        if (path.StartsWith(ASSETBUNDLE_PREFIX, StringComparison.Ordinal))
            return LoadFromAssetBundle<T>(path);
        var asset = Assets.Load<T>(path);
        if (asset is null)
            Log.Warning($"Failed to load resource from Resources. path: {path}");
        return asset;
    }

    /// <summary>The callback gets none after a failure. An empty path is only logged.</summary>
    public static void LoadAsync<T>(string? path, Action<T?> callback)
        where T : class
    {
        if (string.IsNullOrEmpty(path))
        {
            Log.Error("path is null or empty");
            return;
        }
        if (path.StartsWith(ASSETBUNDLE_PREFIX, StringComparison.Ordinal))
        {
            LoadFromAssetBundleAsync(path, callback);
            return;
        }
        Assets.LoadInBackground<T>(
            path,
            asset =>
            {
                if (asset is null)
                    Log.Warning($"Failed to load resource. path: {path}");
                callback(asset);
            }
        );
    }

    public static bool IsResourceLoadable(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return false;
        // A path without the prefix counts as loadable without a look at whether the asset exists.
        // For a bundle path the download is checked, but the bundle is not opened.
        return !path.StartsWith(ASSETBUNDLE_PREFIX, StringComparison.Ordinal)
            || TryGetPathInfo(path, out var info) && AssetBundleManager.Instance.IsDownloadedAssetBundle(info.bundleName);
    }

    public static void ClearPathCache() => _pathCache.Clear();

    internal static bool TryGetPathInfo(string path, out PathInfo info)
    {
        if (_pathCache.TryGetValue(path, out info))
            return true;
        // Cuts by length without testing the prefix, so callers must have checked it first.
        var rest = path[ASSETBUNDLE_PREFIX.Length..];
        var slash = rest.IndexOf('/');
        // A path without a slash after the prefix is not remembered, so it is logged again each
        // time.
        if (slash < 0)
        {
            Log.Error($"Invalid AssetBundle path format. Expected: AssetBundle/Assets/(BundleName)/path, Got: {path}");
            return false;
        }
        // Only the first slash divides: "AssetBundle/Assets/Forest/trees/Oak" becomes bundle
        // "forest" and resource "trees/Oak". The resource keeps its case.
        _pathCache[path] = info = new PathInfo(rest[..slash].ToLowerInvariant(), rest[(slash + 1)..]);
        return true;
    }

    private static T? LoadFromAssetBundle<T>(string path)
        where T : class
    {
        // The order matters: info is filled only when the split succeeds, and the bundle must be
        // open before GetResource is called.
        if (!TryGetPathInfo(path, out var info) || !IsOpen(info, isWarning: true))
            return null;
        var asset = AssetBundleManager.Instance.GetResource<T>(info.bundleName, info.resourcePath);
        if (asset is null)
            Log.Error($"Failed to load resource from bundle. bundleName: {info.bundleName}, resourcePath: {info.resourcePath}");
        return asset;
    }

    private static void LoadFromAssetBundleAsync<T>(string path, Action<T?> callback)
        where T : class
    {
        if (!TryGetPathInfo(path, out var info) || !IsOpen(info, isWarning: false))
        {
            // Runs before LoadAsync returns, so the caller's state must be ready for the callback
            // by the time of the call.
            callback(null);
            return;
        }
        AssetBundleManager.Instance.GetResourceAsync<T>(
            info.bundleName,
            info.resourcePath,
            asset =>
            {
                if (asset is null)
                    Log.Error($"Asset is null after loading. bundleName: {info.bundleName}, resourcePath: {info.resourcePath}");
                callback(asset);
            }
        );
    }

    /// <summary>
    /// The flag only picks the log level for a bundle that is not downloaded; one that fails to
    /// open is logged as an error either way.
    /// </summary>
    private static bool IsOpen(PathInfo info, bool isWarning)
    {
        if (!AssetBundleManager.Instance.IsDownloadedAssetBundle(info.bundleName))
        {
            Log.Write(isWarning ? LogLevel.Warning : LogLevel.Error, $"AssetBundle is not downloaded. bundleName: {info.bundleName}");
            return false;
        }
        if (AssetBundleManager.Instance.TryLoadAssetBundle(info.bundleName))
            return true;
        Log.Error($"Failed to load bundle. bundleName: {info.bundleName}");
        return false;
    }
}

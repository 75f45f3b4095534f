/*
 * Reports each bundle as absent: the checks give false, the lookup gives null, and the
 * asynchronous one calls back with null before it returns.
 */
namespace Tallgrove.Boot;

/// <summary>Content that the player downloads later.</summary>
public sealed class AssetBundleManager
{
    public static bool IsDownloadedAssetBundle(string bundleName) => false;
    public static bool TryLoadAssetBundle(string bundleName) => false;
    public static T? GetResource<T>(string bundleName, string assetName) where T : class => null;
    public static void GetResourceAsync<T>(string bundleName, string assetName, Action<T?> done) where T : class => done(null);
}

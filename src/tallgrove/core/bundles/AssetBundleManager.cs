/*
 * Keeps a list of downloadable bundles, read from a text asset, and a second set of those that are
 * open. A caller downloads by name, which hands the missing entries to AssetBundleDownloader, then
 * opens the bundle through Assets, and only then asks for resources; until it is open, the getters
 * answer null. Whether a bundle is downloaded is asked of its info entry, while whether it is open
 * is known from the set kept here. Both sets belong to the single instance, so dropping that
 * instance on a restart drops them too.
 */
namespace Tallgrove.Core;

/// <summary>Content that the player downloads later: which there is, which is here, and what is in it.</summary>
public sealed class AssetBundleManager
{
    private const string LIST_PATH = "bundle_info";

    private static readonly LogClassPrinter _log = new(nameof(AssetBundleManager), "8888ff");

    private readonly Dictionary<string, AssetBundleInfo> _infoSet = [];
    private readonly Dictionary<string, AssetBundleInfo> _loadedBundleSet = [];

    public static AssetBundleManager Instance
    {
        // Once the restart callback has set null, the next access builds a new manager, with the
        // list read again and nothing marked as loaded.
        get => field ??= new AssetBundleManager();
        private set;
    }

    static AssetBundleManager() => Restart.Register(() => Instance = null!);

    /// <summary>One bundle a line. Of two lines with one name the later counts.</summary>
    private AssetBundleManager()
    {
        // Without the list the manager still exists but knows no bundle: each name asked for is
        // reported as unknown.
        if (Assets.Load<RawFile>(LIST_PATH) is not { } list)
        {
            _log.Warning(nameof(Instance), $"Not found asset. \"{LIST_PATH}\"");
            return;
        }
        // Trimming also takes the carriage return off Windows line ends, and blank lines drop out
        // here instead of being logged as unreadable.
        foreach (var line in list.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            if (AssetBundleInfo.Parse(line) is { } info)
                _infoSet[info.BundleName] = info;
            else
                _log.Warning(nameof(Instance), $"CONTINUE | info is null. info: {line}");
    }

    public IReadOnlyCollection<string> BundleNames => _infoSet.Keys;
    public IReadOnlyCollection<string> LoadedBundleNames => _loadedBundleSet.Keys;

    public bool IsLoadedBundle(string bundleName) => _loadedBundleSet.ContainsKey(bundleName);

    /// <summary>
    /// A name outside the list gives null, which fails the pattern, so the answer is false.
    /// </summary>
    public bool IsDownloadedAssetBundle(string bundleName) => _infoSet.GetValueOrDefault(bundleName) is { IsDownloaded: true };

    // ---- downloads

    public long GetDownloadSize(string bundleName) => GetDownloadTotalSize([bundleName]);

    /// <summary>What is still missing, in bytes. 0 also while a download runs, or when nobody has the bundles.</summary>
    public long GetDownloadTotalSize(IEnumerable<string> bundleNames) =>
        !AssetBundleDownloader.IsDownloading && AssetBundleDownloader.CollectURL()
            ? FindMissing(bundleNames).Sum(static info => info.Size)
            : 0;

    public void TryDownloadAssetBundle(string bundleName, OnDownloadProgressCallback? onProgress, DownloadDoneCallback? doneCallback) =>
        TryDownloadAssetBundles([bundleName], onProgress, doneCallback);

    /// <summary>Loads what is missing and reports once, at once when nothing is.</summary>
    public void TryDownloadAssetBundles(
        IReadOnlyCollection<string> bundleNames,
        OnDownloadProgressCallback? onProgress,
        DownloadDoneCallback? doneCallback
    )
    {
        // One unknown name refuses the whole request. For [a, b] with only a in the list, nothing
        // is downloaded, and the callback gets false, an empty list and [b].
        var unknown = bundleNames.Where(name => !_infoSet.ContainsKey(name)).ToList();
        if (unknown.Count == 0)
        {
            AssetBundleDownloader.TryDownload(FindMissing(bundleNames), onProgress, doneCallback);
            return;
        }
        _log.Warning(nameof(TryDownloadAssetBundles), $"Not found bundle-info. {string.Join(", ", unknown)}");
        doneCallback?.Invoke(false, [], unknown);
    }

    public void StopDownload() => AssetBundleDownloader.StopDownload();

    /// <summary>
    /// A name given twice counts once, so its size isn't added twice. Names without an entry become
    /// null and are dropped by OfType. The size and the download both use this selection, so they
    /// agree.
    /// </summary>
    private List<AssetBundleInfo> FindMissing(IEnumerable<string> bundleNames) =>
        [
            .. bundleNames
                .Distinct()
                .Select(name => _infoSet.GetValueOrDefault(name))
                .OfType<AssetBundleInfo>()
                .Where(static info => !info.IsDownloaded),
        ];

    // ---- what is in them

    public bool TryLoadAssetBundle(string bundleName)
    {
        if (IsLoadedBundle(bundleName))
            return true;
        if (!_infoSet.TryGetValue(bundleName, out var info))
        {
            _log.Warning(nameof(TryLoadAssetBundle), $"Not found bundle-path. {bundleName}");
            return false;
        }
        if (!Assets.OpenBundle(info.FullFilePath))
        {
            _log.Warning(nameof(TryLoadAssetBundle), $"Failed to load bundle. path: {info.FullFilePath}");
            ForgetIfDamaged(info);
            return false;
        }
        // Recorded only after the bundle has opened, since the getters trust this set. After a
        // failure the name stays out, and a later call tries again.
        _loadedBundleSet[bundleName] = info;
        return true;
    }

    /// <summary>A power cut can leave a file of the right length that holds nothing. The next download brings it anew.</summary>
    private static void ForgetIfDamaged(AssetBundleInfo info)
    {
        // Discards only a file that counts as downloaded and isn't whole; one that is whole but
        // wouldn't open stays. Disk errors end here as a warning, so the load still returns false
        // instead of throwing.
        try
        {
            if (info.IsDownloaded && !info.IsWhole(info.FullFilePath))
                AssetBundleDownloader.Discard(info.FullFilePath, "damaged");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _log.Warning(nameof(ForgetIfDamaged), error.Message);
        }
    }

    public void LoadAllAssetBundles()
    {
        // Tries each listed bundle, downloaded or not, and goes on after a failure. Loading
        // changes only the other set, so the walk over these keys stays valid.
        foreach (var bundleName in BundleNames)
            TryLoadAssetBundle(bundleName);
    }

    public void UnloadAssetBundle(string bundleName)
    {
        // The path to close comes from the removed entry, so a second unload, or a name that was
        // never loaded, does nothing.
        if (_loadedBundleSet.Remove(bundleName, out var info))
            Assets.CloseBundle(info.FullFilePath);
    }

    public void UnloadAllAssetBundle()
    {
        // Works on a copy, because LoadedBundleNames is a live view and each unload takes a name
        // out of it.
        foreach (var bundleName in LoadedBundleNames.ToList())
            UnloadAssetBundle(bundleName);
    }

    public T? GetResource<T>(string bundleName, string resourceName)
        where T : class
    {
        // The bundle name only decides whether to look at all; the resource itself is found by its
        // own name.
        if (IsLoadedBundle(bundleName))
            return Assets.Load<T>(resourceName);
        _log.Warning(nameof(GetResource), $"Not found loaded bundle. {bundleName}");
        return null;
    }

    public void GetResourceAsync<T>(string bundleName, string resourceName, Action<T?> done)
        where T : class
    {
        if (IsLoadedBundle(bundleName))
        {
            Assets.LoadInBackground(resourceName, done);
            return;
        }
        _log.Warning(nameof(GetResourceAsync), $"Not found loaded bundle. {bundleName}");
        // Called before this method returns, so the caller must be ready for the answer when it
        // asks.
        done(null);
    }
}

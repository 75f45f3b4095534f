/*
 * Fetches a list of bundles into the data folder, each under a temporary name until its size and
 * hash are proven. TryDownload checks that no download runs, that the host is known and that there
 * is room, then starts a routine in which a Delivery takes the bundles in turn, tries each up to
 * three times and reports progress. Callbacks from the web and from background work are turned
 * into waiting routines, so the steps of one bundle run in order. IsDownloading and _stopRequested
 * belong to the running download and are reset when it ends.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <param name="progress">From 0 to 1, never backwards.</param>
public delegate void OnDownloadProgressCallback(float progress, long downloadedSize, long totalSize);

/// <summary>
/// After a download has run, each bundle is in one of the two lists; those not tried because of a
/// stop count as failed, and a stop makes the result false in any case. A refused download names
/// all as failed.
/// </summary>
public delegate void DownloadDoneCallback(
    bool result,
    IReadOnlyList<string> downloadedBundleNames,
    IReadOnlyList<string> failedBundleNames
);

/// <summary>Brings bundles from their host, one after another. One download at a time.</summary>
public static class AssetBundleDownloader
{
    private const string REMOTE_CONFIG_KEY_DOWNLOAD_URL = "ABD_HOST";
    private const int MAX_TRY_NUMBER = 3;

    private static readonly LogClassPrinter _log = new(nameof(AssetBundleDownloader), "5555ff");

    private static string _url = "";
    private static bool _stopRequested;

    public static bool IsDownloading { get; private set; }

    static AssetBundleDownloader() => Restart.Register(() => (_url, _stopRequested, IsDownloading) = ("", false, false));

    /// <summary>Finds out who has the bundles. Known once, it holds until the game ends.</summary>
    public static bool CollectURL()
    {
        if (_url.Length > 0)
            return true;
        var host =
            DataBase.Get<RemoteConfig>(REMOTE_CONFIG_KEY_DOWNLOAD_URL)?.value
            ?? DataBase.GetRemoteConfigValue(REMOTE_CONFIG_KEY_DOWNLOAD_URL);
        // Only a missing setting falls back to the default of the settings asset; an empty one is
        // an error. Without a host nothing is stored, so the next call asks again.
        if (host is null)
            _url = Assets.Load<AssetBundleSettings>(AssetBundleSettings.SETTING_PATH)?.DefaultURL ?? "";
        else if (host.Length == 0)
            _log.Error(nameof(CollectURL), "RemoteConfig value is null or empty");
        else
            _url = host;
        return _url.Length > 0;
    }

    public static void TryDownload(
        IReadOnlyList<AssetBundleInfo> infos,
        OnDownloadProgressCallback? onProgress,
        DownloadDoneCallback? doneCallback
    )
    {
        if (infos.Count == 0)
        {
            doneCallback?.Invoke(true, [], []);
            return;
        }
        // The order matters: MakeRoom deletes folders, so it is asked only when no download runs
        // and the host is known.
        var reason =
            IsDownloading ? "Already downloading"
            : !CollectURL() ? "Failed to collect host URL"
            : !MakeRoom(infos) ? "Not enough disk"
            : null;
        if (reason is null)
        {
            Application.StartRoutine(Co_Download(infos, onProgress, doneCallback));
            return;
        }
        _log.Warning(nameof(TryDownload), reason);
        doneCallback?.Invoke(false, [], [.. infos.Select(static info => info.BundleName)]);
    }

    /// <summary>
    /// Without a running download the flag stays false, so it cannot stop the next one. A running
    /// one notices it step by step and still calls back.
    /// </summary>
    public static void StopDownload() => _stopRequested = IsDownloading;

    private static IEnumerator Co_Download(
        IReadOnlyList<AssetBundleInfo> infos,
        OnDownloadProgressCallback? onProgress,
        DownloadDoneCallback? doneCallback
    )
    {
        var delivery = new Delivery(infos, onProgress);
        IsDownloading = true;
        try
        {
            yield return delivery.Co_Bring();
            // IsDownloading is still true here, so a TryDownload with bundles from within the
            // callback is refused.
            doneCallback?.Invoke(!_stopRequested && delivery.Failed.Count == 0, delivery.Downloaded, delivery.Failed);
        }
        finally
        {
            (IsDownloading, _stopRequested) = (false, false);
        }
    }

    /// <summary>The bundles of one download, and how far it has come.</summary>
    private sealed class Delivery(IReadOnlyList<AssetBundleInfo> infos, OnDownloadProgressCallback? onProgress)
    {
        /// <summary>
        /// Tell divides by it; TryDownload lets no empty list through, and Parse no size below 1.
        /// </summary>
        private readonly long _total = infos.Sum(static info => info.Size);
        private long _before;
        private float _progress;
        /// <summary>
        /// Set when the last try of a bundle ends in silence; the remaining bundles then fail
        /// without being tried.
        /// </summary>
        private bool _isHostSilent;

        public List<string> Downloaded { get; } = [];
        public List<string> Failed { get; } = [];

        public IEnumerator Co_Bring()
        {
            foreach (var info in infos)
            {
                yield return Co_Bring(info);
                // Counts failed bundles too, so the next one starts at its own place on the bar.
                _before += info.Size;
            }
            if (!_stopRequested)
                Tell(_total);
        }

        private IEnumerator Co_Bring(AssetBundleInfo info)
        {
            for (var tryNumber = 1; tryNumber <= MAX_TRY_NUMBER && !_isHostSilent && !_stopRequested; tryNumber++)
            {
                var (answer, problem) = ((WebAnswer?)null, (string?)null);
                var temporary = info.FullFilePath + "_temp";
                yield return Co_Fetch(info, temporary, got => answer = got);
                // A null problem means success. The answer is there, since Co_Fetch does not run
                // to its end without it. Proving the hash reads the whole file and is therefore
                // left to the background.
                yield return Co_InBackground(
                    () => answer!.IsSuccess ? Install(info, temporary) : Discard(temporary, answer.Error),
                    found => problem = found
                );
                if (problem is null)
                {
                    Downloaded.Add(info.BundleName);
                    yield break;
                }
                // nobody shall look at a bar that stands still for a minute
                _isHostSilent = tryNumber == MAX_TRY_NUMBER && answer!.Error == Web.Silence;
                _log.Warning(
                    nameof(Co_Download),
                    $"  -  [{info.BundleName}] download fail.  {problem},  tryNumber: {tryNumber}/{MAX_TRY_NUMBER}"
                );
            }
            Failed.Add(info.BundleName);
        }

        private IEnumerator Co_Fetch(AssetBundleInfo info, string temporary, Action<WebAnswer> onAnswer)
        {
            var isOver = false;
            var download = Web.Download(
                $"{_url}/{info.DownloadPath}",
                temporary,
                answer =>
                {
                    isOver = true;
                    onAnswer(answer);
                }
            );
            try
            {
                while (!isOver)
                {
                    if (_stopRequested)
                        download.Cancel();
                    else
                        Tell(_before + Math.Min(download.Received, info.Size));
                    yield return null;
                }
            }
            finally
            {
                download.Cancel(); // the game starts anew: the next download wants the same file
            }
        }

        private static IEnumerator Co_InBackground(Func<string?> work, Action<string?> onDone)
        {
            var isDone = false;
            Assets.LoadInBackground(
                work,
                found =>
                {
                    isDone = true;
                    onDone(found);
                }
            );
            while (!isDone)
                yield return null;
        }

        private void Tell(long bytes)
        {
            // A new try starts at 0 received, and the maximum holds the bar: with 400 in total,
            // 250 gave 0.625, and a fall back to 100 still reports 0.625 and 250 bytes.
            _progress = Math.Max(_progress, (float)bytes / _total);
            onProgress?.Invoke(_progress, (long)((double)_progress * _total), _total);
        }
    }

    /// <summary>What is not exactly what was promised never gets its place. Returns what is wrong.</summary>
    private static string? Install(AssetBundleInfo info, string temporary)
    {
        try
        {
            if (!info.IsWhole(temporary))
                return Discard(temporary, "this is another file");
            // IsDownloaded looks only at name and length, so nothing unchecked may get the final
            // name.
            File.Move(temporary, info.FullFilePath, overwrite: true);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return Discard(temporary, error.Message);
        }
    }

    internal static string Discard(string temporary, string reason)
    {
        try
        {
            File.Delete(temporary);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) // the next try writes over it
        { }
        return reason;
    }

    /// <summary>
    /// Deletes what older versions of the game have left. If the system does not say how much room there is, the download will find out.
    /// </summary>
    private static bool MakeRoom(IReadOnlyList<AssetBundleInfo> infos)
    {
        try
        {
            foreach (var info in infos)
            {
                // CreateDirectory also returns a folder that already exists, and a new one simply
                // has nothing to delete. The folder of the wanted version stays.
                foreach (var folder in Directory.CreateDirectory(info.NameFolderPath).GetDirectories())
                    if (folder.Name != info.BundleHash)
                        folder.Delete(recursive: true);
            }
            // Measured after the deletions. Sizes of 100 and 300 need more than 400 free; exactly
            // 400 is refused.
            return new DriveInfo(Files.DataFolder).AvailableFreeSpace > infos.Sum(static info => info.Size);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            _log.Warning(nameof(MakeRoom), error.Message);
            return true;
        }
    }
}

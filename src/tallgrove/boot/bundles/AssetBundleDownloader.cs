/*
 * Downloads bundles to temporary files, checks size and hash, and only then moves them into place.
 * TryDownload clears old versions, checks the disk and starts Co_Download, which tries each bundle
 * up to three times and reports progress by bytes. IsDownloading keeps a second run out, and
 * _stopRequested is how StopDownload reaches the running one. Install and Discard work on a worker
 * thread and return what went wrong, with null for success.
 */
using System.Collections;
using System.Security.Cryptography;

namespace Tallgrove.Boot;

/// <param name="progress">From 0 to 1, never backwards.</param>
public delegate void OnDownloadProgressCallback(float progress, long downloadedSize, long totalSize);

/// <summary>
/// Bundles that were never tried, because of a stop or a silent host, are among the failed ones.
/// </summary>
public delegate void DownloadDoneCallback(bool result, IReadOnlyList<string> downloadedBundleNames, IReadOnlyList<string> failedBundleNames);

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
        // Without a row the address from the settings asset is used. A row with an empty value
        // does not fall back to it: that is an error, and the address stays unknown.
        if (DataBase.Get<RemoteConfig>(REMOTE_CONFIG_KEY_DOWNLOAD_URL) is not { } config)
            _url = Assets.Load<AssetBundleSettings>(AssetBundleSettings.SETTING_PATH)?.DefaultURL ?? "";
        else if (string.IsNullOrEmpty(config.value))
            _log.Error(nameof(CollectURL), "RemoteConfig value is null or empty");
        else
            _url = config.value;
        return _url.Length > 0;
    }

    public static void TryDownload(IReadOnlyList<AssetBundleInfo> infos, OnDownloadProgressCallback? onProgress, DownloadDoneCallback? doneCallback)
    {
        // Null means go on, a text is the refusal, and an empty text means that there is nothing
        // to fetch: no warning is written and the caller hears of success.
        var reason = IsDownloading ? "Already downloading" : infos.Count == 0 ? "" : !CollectURL() ? "Failed to collect host URL" : null;
        if (reason is null)
        {
            // Old versions go before the space is measured, so the room they took counts as free.
            foreach (var info in infos)
                DeleteOtherVersions(info);
            reason = HasSpaceFor(infos.Sum(static info => info.Size)) ? null : "Not enough disk";
        }
        if (reason is null && App.Coroutine(Co_Download(infos, onProgress, doneCallback)) is not null)
            return;
        if (!string.IsNullOrEmpty(reason))
            _log.Warning(nameof(TryDownload), reason);
        doneCallback?.Invoke(infos.Count == 0, [], [.. infos.Select(static info => info.BundleName)]);
    }

    /// <summary>
    /// Without a running download the flag stays false. A running one sees it at its next step.
    /// </summary>
    public static void StopDownload() => _stopRequested = IsDownloading;

    private static IEnumerator Co_Download(IReadOnlyList<AssetBundleInfo> infos, OnDownloadProgressCallback? onProgress, DownloadDoneCallback? doneCallback)
    {
        (IsDownloading, _stopRequested) = (true, false);
        List<string> downloaded = [], failed = [];
        var total = infos.Sum(static info => info.Size);
        var (before, progress, isHostSilent) = (0L, 0f, false);
        foreach (var info in infos)
        {
            var isHere = false;
            // Once a stop is requested or the host is silent, the remaining bundles skip this loop
            // and land in the failed list.
            for (var tryNumber = 1; tryNumber <= MAX_TRY_NUMBER && !isHere && !isHostSilent && !_stopRequested; tryNumber++)
            {
                WebAnswer? answer = null;
                var temporary = info.FullFilePath + "_temp";
                var download = Web.Download($"{_url}/{info.DownloadPath}", temporary, got => answer = got);
                while (answer is null)
                {
                    // Cancelling does not leave the loop; it still waits for the answer, so that
                    // the temporary file can be discarded afterwards. The count is capped at the
                    // promised size, so a longer file cannot eat into the share of the next one.
                    if (_stopRequested)
                        download.Cancel();
                    else
                        Tell(before + Math.Min(download.Received, info.Size));
                    yield return null;
                }
                // Hashing a large file would hold up the frame, so it runs as a task that is
                // polled.
                var check = Task.Run(() => answer.IsSuccess && !_stopRequested ? Install(info, temporary) : Discard(temporary, answer.Error));
                while (!check.IsCompleted)
                    yield return null;
                isHere = check.Result is null;
                isHostSilent = tryNumber == MAX_TRY_NUMBER && answer.Error == Web.Silence; // nobody shall look at a bar that stands still for a minute
                if (!isHere)
                    _log.Warning(nameof(Co_Download), $"  -  [{info.BundleName}] download fail.  {check.Result},  tryNumber: {tryNumber}/{MAX_TRY_NUMBER}");
            }
            (isHere ? downloaded : failed).Add(info.BundleName);
            // A failed bundle's bytes count too, so the next one starts at its own share. With
            // sizes 100 and 300, half of the second gives 250 of 400, or 0.625.
            before += info.Size;
            if (isHere)
                Tell(before);
        }
        // The bar is filled at the end even if bundles failed; only a stop leaves it where it was.
        if (!_stopRequested)
            Tell(total);
        // IsDownloading is still true during the callback, so a TryDownload from inside it is
        // refused. The flags are cleared even if the callback throws.
        try
        {
            doneCallback?.Invoke(!_stopRequested && failed.Count == 0, downloaded, failed);
        }
        finally
        {
            (IsDownloading, _stopRequested) = (false, false);
        }

        void Tell(long bytes)
        {
            // A new try starts again from zero bytes; the maximum keeps the bar in place until it
            // has caught up.
            progress = Math.Max(progress, (float)bytes / total);
            onProgress?.Invoke(progress, (long)((double)progress * total), total);
        }
    }

    /// <summary>What is not exactly what was promised never gets its place. Returns what is wrong.</summary>
    private static string? Install(AssetBundleInfo info, string temporary)
    {
        try
        {
            // The length is compared first, which spares hashing a file of the wrong size. The
            // hash is compared as lower-case hex, so BundleHash must be written that way.
            using (var file = File.OpenRead(temporary))
                if (file.Length != info.Size || Convert.ToHexStringLower(SHA256.HashData(file)) != info.BundleHash)
                    return Discard(temporary, $"this is another file, {file.Length} bytes long");
            // The file is closed by now, and overwriting lets a bundle be installed again over an
            // older copy.
            File.Move(temporary, info.FullFilePath, overwrite: true);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return Discard(temporary, error.Message);
        }
    }

    /// <summary>
    /// Hands the reason back, so a caller can clean up and report in one expression.
    /// </summary>
    private static string Discard(string temporary, string reason)
    {
        try
        {
            File.Delete(temporary);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) // the next try writes over it
        {
        }
        return reason;
    }

    private static void DeleteOtherVersions(AssetBundleInfo info)
    {
        try
        {
            // Versions lie in folders named after their hash, and the one that is wanted stays.
            // CreateDirectory makes the parent if it is missing, so a first download has something
            // to list.
            foreach (var folder in Directory.CreateDirectory(info.NameFolderPath).GetDirectories())
                if (folder.Name != info.BundleHash)
                    folder.Delete(recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _log.Warning(nameof(DeleteOtherVersions), error.Message);
        }
    }

    /// <summary>If the system does not say, the download will find out.</summary>
    private static bool HasSpaceFor(long size)
    {
        try
        {
            return new DriveInfo(Files.DataFolder).AvailableFreeSpace > size;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return true;
        }
    }
}

/*
 * Packs the bundles into a folder under the data folder, then serves them to the game's own web
 * requests without a network. Open calls Pack, lets Assets read the resulting list and registers
 * this handler with Web. From then on SendAsync answers a request with a file, while Pour feeds
 * its bytes through a pipe at a chosen speed. The mood given to Open decides whether that is fast,
 * slow, cut short or silent.
 */
using System.IO.Pipelines;
using System.Net;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// The host of downloads: a folder of this machine, asked like any other host and about as fast as a telephone.
/// <c>content/bundles.json</c> names the bundles and which common files travel with each; <c>content/bundles/NAME</c> holds the rest.
/// </summary>
internal sealed class LocalBundles : HttpMessageHandler
{
    private const string Name = "bundles.localhost";
    private const int BytesPerSecond = 1_200_000;
    private const int SlowBytesPerSecond = 200_000;
    private const int FailsAfter = 600_000;
    private const int StepsPerSecond = 25;

    private static string Folder => Path.Combine(Files.DataFolder, "BundleHost");

    private readonly Mood _mood;

    private LocalBundles(Mood mood) => _mood = mood;

    public static void Open(Mood mood)
    {
        try
        {
            // A failure here doesn't stop the game: the host is still added below, and a request
            // for a file that isn't there gets NotFound.
            Pack();
        }
        catch (Exception error)
            when (error is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException or ArgumentException)
        {
            Log.Error($"There is nothing to download: {error.Message}");
            Clear(); // half a bundle would take the room that saves need
        }
        Assets.OpenBundle(Folder); // the list that a build would bring along
        Web.AddHost(Name, new LocalBundles(mood));
        Web.Reachability = static () => true; // all that the game asks is in this program
    }

    private static void Clear()
    {
        try
        {
            if (Directory.Exists(Folder))
                Directory.Delete(Folder, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>Only when something has changed.</summary>
    private static void Pack()
    {
        // Expects an object of arrays, such as {"a": ["x.png"]}. Another shape raises
        // InvalidOperationException and a name given twice ArgumentException, both of which Open
        // catches.
        using var rows = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Assets.Folder, "bundles.json")));
        var bundles = rows
            .RootElement.EnumerateObject()
            .ToDictionary(
                static row => row.Name,
                static row => row.Value.EnumerateArray().Select(static file => file.GetString()!).ToArray()
            );
        // One line for each source with its path, length and time of writing, so touching a file
        // is enough to pack again. A common file that doesn't exist throws when its length is
        // read, and Open catches that too.
        var stamp = string.Join(
            '\n',
            bundles
                .SelectMany(static bundle => Sources(bundle.Key, bundle.Value))
                .Select(static file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc:O}")
        );
        var (stampFile, list) = (Path.Combine(Folder, "sources.txt"), new List<string>());
        if (File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp)
            return;
        // Clears everything, not just what changed, so no bundle under an old hash stays behind.
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, recursive: true);
        foreach (var (name, common) in bundles)
        {
            // Packed under a passing name first, because the folder it ends up in is named after
            // the hash of its bytes. It comes to lie at NAME/HASH/android.
            var packed = Path.Combine(Folder, name, "packed");
            Assets.PackBundle(name, packed, common);
            var bytes = File.ReadAllBytes(packed);
            var hash = Convert.ToHexStringLower(SHA256.HashData(bytes));
            Directory.CreateDirectory(Path.Combine(Folder, name, hash));
            File.Move(packed, Path.Combine(Folder, name, hash, "android"));
            list.Add(
                $$"""{"bundleName":"{{name}}","bundleHash":"{{hash}}","androidSize":"{{bytes.Length}}","iosSize":"{{bytes.Length}}"}"""
            );
        }
        File.WriteAllLines(Path.Combine(Folder, "bundle_info.json"), list);
        // Written last: if packing breaks off earlier there is no stamp, and the next start does
        // it all again.
        File.WriteAllText(stampFile, stamp);
    }

    /// <summary>
    /// A bundle without a folder of its own consists of its common files alone.
    /// </summary>
    private static IEnumerable<FileInfo> Sources(string name, string[] common)
    {
        var own = new DirectoryInfo(Path.Combine(Assets.Folder, "bundles", name));
        return common
            .Select(static file => new FileInfo(Path.Combine(Assets.Folder, file)))
            .Concat(own.Exists ? own.EnumerateFiles("*", SearchOption.AllDirectories) : []);
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // Never ends by itself. When the caller cancels, the delay throws, so nothing below is
        // reached.
        if (_mood == Mood.Silent)
            await Task.Delay(Timeout.Infinite, stop);
        // Joined with + because AbsolutePath begins with a slash; Path.Combine would take it as a
        // rooted path and drop Folder.
        var file = new FileInfo(Folder + request.RequestUri!.AbsolutePath);
        if (!file.Exists)
            return new HttpResponseMessage(HttpStatusCode.NotFound);
        var pipe = new Pipe();
        // Not awaited on purpose of order: the pipe holds back the writer when too much lies
        // unread, and nobody can read before the response is returned.
        _ = Pour(file, pipe.Writer);
        return new HttpResponseMessage { Content = new StreamContent(pipe.Reader.AsStream()) };
    }

    private async Task Pour(FileInfo file, PipeWriter writer)
    {
        var bytes = await File.ReadAllBytesAsync(file.FullName);
        // A failing download stops after 600,000 bytes; a smaller file still arrives whole.
        var end = _mood == Mood.Failing ? Math.Min(FailsAfter, bytes.Length) : bytes.Length;
        // 1,200,000 / 25 gives 48,000 bytes every 40 ms, and 8,000 when slow. A file of 100,000
        // bytes goes out as 48,000, 48,000 and 4,000.
        var step = (_mood == Mood.Slow ? SlowBytesPerSecond : BytesPerSecond) / StepsPerSecond;
        for (var at = 0; at < end; at += step)
        {
            if ((await writer.WriteAsync(bytes.AsMemory(at, Math.Min(step, end - at)))).IsCompleted) // nobody listens any more
                break;
            await Task.Delay(1000 / StepsPerSecond);
        }
        // The exception reaches whoever reads the stream, so a download cut short shows up as an
        // error and not as a normal end.
        await writer.CompleteAsync(end < bytes.Length ? new IOException("the connection broke") : null);
    }
}

/*
 * Plays the offer to download more content against a host that lives inside the process. Play
 * writes a bundle list into a temporary folder, registers Host for the bundle address and then,
 * for each kind of offer, shows the refusal in two languages, a failed download and one that runs.
 * Host answers each request with the same bytes, and Trickle slows their reading so that progress
 * can be photographed.
 */
using System.Collections;
using System.Security.Cryptography;

namespace Tallgrove.Screens;

/// <summary>A player wants to go on to chapter 2, whose content is not here yet.</summary>
internal static class DownloadShow
{
    /// <summary>Hands out what it is asked for in small bites, and can be unplugged.</summary>
    private sealed class Host(byte[] bundle) : HttpMessageHandler
    {
        /// <summary>
        /// Read anew at each request, so switching it affects the next request, not one already
        /// answered.
        /// </summary>
        public bool IsUnplugged { get; set; }

        /// <summary>
        /// Each answer gets its own Trickle, so downloads share the bytes but not the reading
        /// position.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            IsUnplugged
                ? Task.FromException<HttpResponseMessage>(new HttpRequestException("unplugged"))
                : Task.FromResult(new HttpResponseMessage { Content = new StreamContent(new Trickle(bundle)) });
    }

    private sealed class Trickle(byte[] bytes) : MemoryStream(bytes)
    {
        /// <summary>
        /// At most 25,000 bytes per 20 ms: a bundle of 1,300,000 needs at least 52 reads, a little
        /// over a second.
        /// </summary>
        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken stop = default)
        {
            await Task.Delay(20, stop);
            return await base.ReadAsync(buffer[..Math.Min(buffer.Length, 25_000)], stop);
        }
    }

    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        new SceneObject("App").Add<App>();
        var bundle = new byte[1_300_000];
        // One hash serves all names in the list, since Host sends the same bundle for each of
        // them.
        var hash = Convert.ToHexStringLower(SHA256.HashData(bundle));
        var folder = Directory.CreateTempSubdirectory("tallgrove-bundles-").FullName;
        File.WriteAllLines(
            Path.Combine(folder, "bundle_info.json"),
            DownloadOffer.ALL_BUNDLE_NAMES.Select(name =>
                $$"""{"bundleName":"{{name}}","bundleHash":"{{hash}}","androidSize":"{{bundle.Length}}"}"""
            )
        );
        Assets.OpenBundle(folder);
        var host = new Host(bundle);
        Web.AddHost("bundles.localhost", host);
        // The network is reported as present throughout, so being unplugged shows as a request
        // that fails.
        Web.Reachability = static () => true;

        (EDownloadContentType, string)[] offers =
        [
            (EDownloadContentType.AwakeningEvent, "awakening"),
            (EDownloadContentType.Default, "chapter"),
        ];
        foreach (var (type, name) in offers)
        {
            foreach (var language in (SystemLanguage[])[SystemLanguage.Korean, SystemLanguage.English])
            {
                FontManager.ChangeLanguage(language);
                Offer(type);
                yield return studio.Shoot($"download-{name}-{language}");
                // Refusing takes two presses: the first is followed by the picture named "again",
                // the second by the one named "button".
                Press("BTN_NotNow");
                yield return studio.Shoot($"download-{name}-again-{language}", 60);
                Press("BTN_NotNow");
                yield return studio.Shoot($"download-{name}-button-{language}", 40);
            }
            host.IsUnplugged = true;
            Offer(type);
            yield return studio.Shoot($"download-{name}", 30);
            Press("BTN_Ok");
            yield return studio.Shoot($"download-{name}-unplugged", 200);
            host.IsUnplugged = false;
            Offer(type);
            yield return studio.Shoot($"download-{name}-replugged", 30);
            Press("BTN_Ok");
            for (var i = 1; i <= 8; i++)
                yield return studio.Shoot($"download-{name}-progress-{i}", 40);
        }
    }

    private static void Offer(EDownloadContentType type)
    {
        if (type == EDownloadContentType.Default)
            ChapterDownloadManager.ShowPopUpView(
                onAccept: null,
                onReject: null,
                onFailed: null,
                EDownloadPopupMode.Optional,
                type,
                useScheduler: false,
                moveToChapter2OnFinish: true
            );
        else
            ChapterDownloadManager.ShowExtraPopUpView(null, null, null, EDownloadPopupMode.Optional, type, useScheduler: false);
    }

    /// <summary>
    /// First throws if no button has this name, so a page that didn't open stops the show here.
    /// </summary>
    private static void Press(string name) => SceneObject.FindAll<Button>().First(button => button.Name == name).Press();
}

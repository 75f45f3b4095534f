/*
 * Tests the downloading, storing and opening of bundles through AssetBundleManager, against a
 * BundleHost that fails on command. The constructor brings up an App, and each test then creates
 * its host before it asks for a bundle. Download runs one request to its end and leaves the
 * outcome in _result, which the assertions compare with the host's list of requests and with the
 * files on the disk.
 */
namespace Tallgrove.Tests.Boot;

public sealed class BundleTests : IDisposable
{
    private const string First = "chapter2_1";
    private const string Second = "ally_mythic_01";
    private const string Third = "awakening_event";

    private readonly Stage _stage = new();
    private (bool IsSuccess, IReadOnlyList<string> Downloaded, IReadOnlyList<string> Failed)? _result;

    public BundleTests()
    {
        new SceneObject("App").Add<App>();
        Assert.True(_stage.PlayUntil(static () => App.IsInitialized));
    }

    public void Dispose() => _stage.Dispose();

    private static AssetBundleManager Bundles => AssetBundleManager.Instance;

    private void Download(params string[] names)
    {
        // Cleared first, or the wait below would end at once on the result of an earlier download.
        _result = null;
        Bundles.TryDownloadAssetBundles(names, null, (isSuccess, downloaded, failed) => _result = (isSuccess, downloaded, failed));
        // There is no time limit here, so the callback has to come after a failure just as after a
        // success.
        Assert.True(_stage.PlayUntil(() => _result is not null, double.MaxValue));
    }

    /// <summary>
    /// Gives bare file names without their folders, and throws if the AssetBundle folder does not
    /// exist yet.
    /// </summary>
    private static string[] Stored =>
        [
            .. Directory
                .EnumerateFiles(Path.Combine(Files.DataFolder, "AssetBundle"), "*", SearchOption.AllDirectories)
                .Select(Path.GetFileName)
                .OfType<string>(),
        ];

    [Theory]
    [InlineData("cut")]
    [InlineData("empty")]
    [InlineData("long")]
    [InlineData("wrong")]
    [InlineData("missing")]
    [InlineData("unplugged")]
    public void OnlyWholeBundlesArrive(string fault)
    {
        // Each bundle gets three tries. The first uses up three faults and fails, the second comes
        // at once, and the third comes on its last try. One lost bundle does not stop those after
        // it.
        var host = new BundleHost().WillAnswer($"{fault} {fault} {fault} ok {fault} {fault} ok");
        Download(First, Second, Third);
        Assert.False(_result!.Value.IsSuccess);
        Assert.Equal([Second, Third], _result.Value.Downloaded);
        Assert.Equal([First], _result.Value.Failed);
        // One file for each of the two bundles that arrived, and nothing left over from the failed
        // tries.
        Assert.Equal(["android", "android"], Stored);

        host.Asked.Clear();
        // Only the first bundle is still due, so the total is the size of one and the second run
        // asks for that one alone.
        Assert.Equal(BundleHost.Size, Bundles.GetDownloadTotalSize([First, Second, Third]));
        Download(First, Second, Third);
        Assert.True(_result.Value.IsSuccess);
        Assert.Equal([First], host.Asked);
    }

    [Fact]
    public void ASilentHostIsGivenUp()
    {
        Web.LongestSilence = TimeSpan.FromSeconds(0.1);
        // The first bundle comes on its second try, the second meets silence three times. After
        // that the third is not even asked for, whereas a faulty answer lets the rest go on.
        var host = new BundleHost().WillAnswer("silent ok silent silent silent");
        Download(First, Second, Third);
        Assert.Equal([First], _result!.Value.Downloaded);
        Assert.Equal([First, First, Second, Second, Second], host.Asked);
    }

    [Fact]
    public void WhereNothingCanBeWrittenNothingArrives()
    {
        _ = new BundleHost();
        // A file with the folder's name keeps the folder from being created, so the write fails
        // and not the request.
        File.WriteAllText(Path.Combine(Files.DataFolder, "AssetBundle"), "in the way");
        Download(First);
        Assert.Equal([First], _result!.Value.Failed);
    }

    [Fact]
    public void TheBarNeverRunsBack()
    {
        // The second bundle needs three tries: cut, wrong, and then ok because the queue is empty.
        // What the failed tries had loaded must not make the bar fall when they start over.
        _ = new BundleHost().WillAnswer("ok cut wrong");
        List<float> shown = [];
        var isOver = false;
        Bundles.TryDownloadAssetBundles(
            [First, Second],
            (progress, size, total) =>
            {
                shown.Add(progress);
                Assert.Equal((long)((double)progress * total), size);
            },
            (_, _, _) =>
            {
                isOver = true;
                // this one still counts as running
                Bundles.TryDownloadAssetBundle(Third, null, (isSuccess, _, _) => Assert.False(isSuccess));
            }
        );
        Assert.True(_stage.PlayUntil(() => isOver, double.MaxValue));
        // A list that equals its own sorted copy never went down.
        Assert.Equal(shown.Order(), shown);
        Assert.Equal(1, shown[^1]);
        Download(Third);
        Assert.True(_result!.Value.IsSuccess);
    }

    [Fact]
    public void ADownloadCanBeStopped()
    {
        // The first bundle arrives and the second hangs. Stopping has to report the hanging one as
        // failed, and also the third, whose turn had not come.
        _ = new BundleHost().WillAnswer("ok silent");
        Bundles.TryDownloadAssetBundles(
            [First, Second, Third],
            null,
            (isSuccess, downloaded, failed) => _result = (isSuccess, downloaded, failed)
        );
        Assert.True(_stage.PlayUntil(static () => Bundles.IsDownloadedAssetBundle(First), double.MaxValue));
        Bundles.StopDownload();
        Assert.True(_stage.PlayUntil(() => _result is not null, double.MaxValue));
        Assert.Equal([Second, Third], _result!.Value.Failed);
        Assert.False(AssetBundleDownloader.IsDownloading);
    }

    [Fact]
    public void NothingGoesOnLoadingForAGameThatIsOver()
    {
        var host = new BundleHost().WillAnswer("silent");
        Bundles.TryDownloadAssetBundle(First, null, null);
        // The request has to be under way before the restart, or there would be nothing to break
        // off.
        Assert.True(_stage.PlayUntil(() => host.Asked.Count > 0, double.MaxValue));
        Restart.Run();
        _stage.Frame();
        // The flag alone would not do: IsLeft shows that the open request was cancelled as well.
        Assert.Equal((false, true), (AssetBundleDownloader.IsDownloading, host.IsLeft));
    }

    [Fact]
    public void LinesThatCannotBeTrustedAreLeftOut()
    {
        // Names and hashes become folder names on the disk, so lines with path steps in them are
        // dropped, as are unreadable lines and sizes that are zero or no number. The first bundle
        // is listed twice, and its full size stands, not the 5.
        _ = new BundleHost(
            "",
            "no line",
            BundleHost.Line("../../saves"),
            BundleHost.Line("a", hash: "../.."),
            BundleHost.Line("b", size: "0"),
            BundleHost.Line("c", size: "many"),
            BundleHost.Line(First, size: "5")
        );
        Assert.Equal([First, Second, Third], Bundles.BundleNames);
        Assert.Equal(BundleHost.Size, Bundles.GetDownloadSize(First));
        Download("b");
        Assert.False(_result!.Value.IsSuccess);
    }

    [Fact]
    public void TheRemoteConfigurationNamesTheHost()
    {
        _ = new BundleHost();
        var moved = new BundleHost();
        Web.AddHost("elsewhere.localhost", moved);
        DataBase.AddRemoteConfig("ABD_HOST", "http://elsewhere.localhost");
        Download(First);
        Assert.Equal([First], moved.Asked);
    }

    [Fact]
    public void ABundleThatDoesNotOpenIsLoadedAgain()
    {
        _ = new BundleHost();
        Download(First);
        var file = Directory
            .GetFiles(Path.Combine(Files.DataFolder, "AssetBundle", First), "android", SearchOption.AllDirectories)
            .Single();
        // The length is right and only the content is not, so a look at the size would not notice.
        // Opening fails, and the bundle must then count as not loaded, with its full size due
        // again.
        File.WriteAllBytes(file, new byte[BundleHost.Size]); // as after a power cut
        Assert.False(Bundles.TryLoadAssetBundle(First));
        Assert.Equal(BundleHost.Size, Bundles.GetDownloadSize(First));
    }

    [Fact]
    public void ANewVersionReplacesTheOldOne()
    {
        // Bundles are stored by name, then hash, then platform. This file lies under a hash that
        // the list does not have, so it does not count as downloaded, and the new download removes
        // it.
        var old = Path.Combine(Files.DataFolder, "AssetBundle", First, new string('0', 64), "android");
        Files.WriteWhole(old, "old");
        _ = new BundleHost();
        Assert.False(Bundles.IsDownloadedAssetBundle(First));
        Download(First);
        Assert.True(Bundles.IsDownloadedAssetBundle(First));
        Assert.False(File.Exists(old));
    }
}

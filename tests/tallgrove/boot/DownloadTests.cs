/*
 * Follows the offers to download further content from the popup through the download to the
 * reward, as a player meets them. Start brings up a host and the game, then writes each finished
 * download into _story. Offer shows a popup, Accept and Decline press its buttons, and Finish
 * waits until the story has the given length. Some tests set reachability or the host's answers in
 * between, to disturb a download or an offer on its way.
 */
namespace Tallgrove.Tests.Boot;

public sealed class DownloadTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    private BundleHost Start()
    {
        // The host has to exist before the game begins, since it supplies the bundle list. The
        // events are followed only from the chapter on, so _story starts out empty.
        var host = new BundleHost();
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => Scenes.Active.Name == "stage", 60), string.Join('\n', _stage.Errors));
        _stage.Play(2);
        ChapterDownloadManager.OnFinishDownload += scene => _story.Add($"to {scene}");
        ChapterDownloadManager.OnFinishExtraDownload += () => _story.Add("extra");
        return host;
    }

    private static void Offer(bool isChapter)
    {
        if (isChapter)
            ChapterDownloadManager.ShowPopUpView(null, null, null, EDownloadPopupMode.Optional, EDownloadContentType.Default, false, true);
        else
            ChapterDownloadManager.ShowExtraPopUpView(
                onAccept: null,
                onReject: null,
                onFailed: null,
                EDownloadPopupMode.Optional,
                EDownloadContentType.AwakeningEvent,
                useScheduler: false
            );
    }

    /// <summary>
    /// Several popups may exist at once, one of them still closing, so the one that is showing is
    /// picked.
    /// </summary>
    private static AssetDownloadPopup? Popup => SceneObject.FindAll<AssetDownloadPopup>().Find(static popup => popup.IsShowing);
    private static AssetDownloadView? HudButton => SceneObject.Find<AssetDownloadView>();

    private void Press(Func<AssetDownloadPopup, Button> button)
    {
        Assert.True(_stage.PlayUntil(static () => Popup.Exists()));
        // Gives the popup time to come in. It is looked up again afterwards, and the second pause
        // lets the press take effect.
        _stage.Play(0.5);
        button(Popup!).Press(); // whatever else may lie over it
        _stage.Play(0.5);
    }

    private void Accept() => Press(static popup => popup.BTN_Ok);

    private void Decline() => Press(static popup => popup.BTN_NotNow);

    /// <summary>
    /// Counts all entries since Start and not just new ones, so a second download in the same test
    /// waits for 2.
    /// </summary>
    private void Finish(int count) => Assert.True(_stage.PlayUntil(() => _story.Count == count, 600), string.Join('\n', _stage.Errors));

    [Fact]
    public void ThePlayerSeesHowMuchHasCome()
    {
        Start();
        Offer(isChapter: true);
        Accept();
        // Three bundles of 200,000 bytes are 600,000, or 0.57 megabytes, which is shown rounded
        // down as 0.5.
        Assert.Equal("(0.0MB / 0.5MB)", SceneObject.Find<AssetDownloadProgressPopup>()!.TMP_SizeProgress.Text);
    }

    [Fact]
    public void ACoverHiddenOnItsWayInStopsNoDownload()
    {
        Start();
        Offer(isChapter: true);
        Accept();
        ChapterDownloadManager.HideDownloadingView(true);
        Finish(1);
    }

    [Fact]
    public void EachPresentIsPaidOnce()
    {
        Start();
        var gems = CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);
        Offer(isChapter: false);
        Accept();
        Finish(1);
        AssertPaid(100);

        Offer(isChapter: true);
        Accept();
        Finish(2);
        // The extra content brought 100 and the chapter adds 200, so the sum since the beginning
        // is 300.
        AssertPaid(300);
        Assert.Equal(["extra", "to Chapter2"], _story);
        Assert.True(ChapterDownloadManager.IsDownloaded);

        // With the files gone all bundles are due again and the download really runs, but the sum
        // has to stay at 300.
        foreach (var folder in Directory.GetDirectories(Path.Combine(Files.DataFolder, "AssetBundle")))
            Directory.Delete(folder, recursive: true);
        Offer(isChapter: true);
        Accept();
        Finish(3);
        AssertPaid(300);
        Complaints.None(_stage.Errors);

        // the game goes on meanwhile, and a few gems are found
        void AssertPaid(int present) => Assert.InRange(CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem) - gems, present, present + 99);
    }

    [Fact]
    public void WhoDeclinesTwiceKeepsAButton()
    {
        Start();
        Assert.False(ChapterDownloadManager.TryShowDownloadPopUpView(useScheduler: false)); // too early
        Offer(isChapter: true);
        Decline();
        // The first refusal does not close the popup but changes it to its short form. Only the
        // second one closes it, and both are counted.
        Assert.True(Popup!.RTF_ContentInfo_Short.Object.ActiveSelf);
        Decline();
        Assert.False(Popup.Exists());
        Assert.Equal(
            (2, 0),
            (
                EventCollector.GetEventCount(EGlobalEventType.Click_Download_No),
                EventCollector.GetEventCount(EGlobalEventType.Click_Download_Yes)
            )
        );

        // Returns true although no popup comes up: after two refusals the button in the play view
        // takes its place.
        Assert.True(ChapterDownloadManager.TryShowDownloadPopUpView(useScheduler: false));
        Assert.False(Popup.Exists());
        GlobalScheduler.SetEnable(true);
        static bool IsOffered() => HudButton.Alive()?.GetInChildren<Button>() is not null && !PopupManager.HasShowing;
        Assert.True(Game.Taps.GoOnUntil(_stage, IsOffered, 60)); // after the opening
        HudButton!.GetInChildren<Button>()!.Press(); // an offer may lie over it already
        Accept();
        Finish(1);
        Assert.False(HudButton.Exists());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnOfferComesBackWhileTheLastOneStillGoes(bool wasAccepted)
    {
        Start();
        Offer(isChapter: true);
        _stage.Play(0.5);
        // The press falls into a moment without network, and the next offer comes while the last
        // popup is still on its way out.
        Web.Reachability = static () => false;
        (wasAccepted ? Popup!.BTN_Ok : Popup!.BTN_NotNow).Press();
        _stage.Play(0.1);
        Web.Reachability = static () => true;
        Offer(isChapter: true);
        _stage.Play(0.5);
        // The new offer has to begin with the long form, whatever the popup before it had come to.
        Assert.True(Popup!.RTF_ContentInfo_Long.Object.ActiveSelf);
        Accept();
        Finish(1);
    }

    [Fact]
    public void TheSecondOfTwoAcceptedOffersDoesNotDisturbTheFirst()
    {
        Start();
        Offer(isChapter: true);
        _stage.Play(0.5);
        Popup!.BTN_Ok.Press();
        _stage.Play(0.5);
        // The chapter is already loading when the extra content is offered and accepted.
        Offer(isChapter: false);
        _stage.Play(0.5);
        Popup!.BTN_Ok.Press();
        Finish(1);
        _stage.Play(1);
        Assert.Equal("to Chapter2", _story[0]);
        // A cover left active would stay over the game after both offers are done.
        Assert.DoesNotContain(SceneObject.FindAll<AssetDownloadProgressPopup>(), static cover => cover.CVG_Root.Object.ActiveSelf);
    }

    [Fact]
    public void AfterAFailureTheButtonComesBackForTheRest()
    {
        var host = Start();
        _stage.Play(6); // play begins meanwhile, and shows the button by itself
        // The first bundle comes, the second fails all its three tries and the third comes, which
        // makes five requests. Two of three are not enough for a finish, so the story stays empty.
        host.WillAnswer("ok cut cut cut ok");
        Offer(isChapter: true);
        Accept();
        Assert.True(_stage.PlayUntil(() => host.Asked.Count == 5 && !AssetBundleDownloader.IsDownloading && HudButton.Exists(), 600));
        Assert.Empty(_story);
        Assert.False(ChapterDownloadManager.IsDownloaded);

        host.Asked.Clear();
        Offer(isChapter: true);
        Accept();
        Finish(1);
        // Only the bundle that failed is asked for again.
        Assert.Equal(["ally_mythic_01"], host.Asked);
    }

    [Fact]
    public void AVisitorsPageOpensOnceItsContentIsHere()
    {
        Start();
        GlobalScheduler.SetEnable(true);
        var visitor = StaticsAllyTrial.GetAll()[0].ID;
        void Visit() => AllyTrialManager.ShowAllyTrialPopup(visitor, null, suppressControlPanel: true);
        AllyTrialManager.ReserveTrial(
            new AllyTrialHandler(visitor, static () => true, static () => TimeSpan.FromDays(2), static () => 0, static () => false)
        );
        AllyTrialManager.TryActiveTrial();
        // The content is missing, so the first visit brings up the offer and not the page. The
        // finished download does not open the page by itself either; that takes a second visit.
        Visit();
        Accept();
        Finish(1);
        Assert.Null(SceneObject.Find<AllyTrialPopupView>());
        Visit();
        Assert.True(
            _stage.PlayUntil(static () => SceneObject.Find<AllyTrialPopupView>() is { IsActiveAndEnabled: true }, 5),
            string.Join('\n', _stage.Errors)
        );
    }

    [Fact]
    public void TheStartWaitsForContentThatThePlayerHadBefore()
    {
        // Nine faults are three tries for each of three bundles, so the whole download fails.
        var host = new BundleHost().WillAnswer("cut cut cut cut cut cut cut cut cut");
        var document = new EventCollectorSaveData();
        document.Load();
        // A reward counted in an earlier run is the sign that the player once had the content. It
        // has to be saved before the game begins.
        document.AddCount(EGlobalEventType.ReceiveDownloadReward, 0, 1);
        document.Save();

        GameStart.Begin();
        Accept();
        Assert.True(_stage.PlayUntil(static () => SceneObject.Find<NetworkErrorPopup>() is { IsShowing: true }, 600));
        Assert.Equal(9, host.Asked.Count);
        _stage.Play(0.5);
        // Confirming the error leads back to the offer, and only after two refusals does the start
        // go on without the content.
        _stage.Tap(SceneObject.Find<NetworkErrorPopup>()!.BTN_Confirm.Object);
        Decline();
        Decline();
        Assert.True(_stage.PlayUntil(static () => Scenes.Active.Name == "stage"));
    }

    /// <summary>
    /// Divides by 1,048,576 and cuts after one decimal: 123,456,789 bytes are 117.73, shown as
    /// 117.7. One byte short of a megabyte gives 0.9 and not 1, so nothing looks complete too
    /// early.
    /// </summary>
    [Theory]
    [InlineData(123_456_789, 117.7)]
    [InlineData(1_048_575, 0.9)]
    [InlineData(2_000, 0)]
    public void SizesAreRoundedDown(long size, double expected) => Assert.Equal(expected, AssetDownloadPopup.ToMegabytes(size, 1));
}

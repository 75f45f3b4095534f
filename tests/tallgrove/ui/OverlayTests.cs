/*
 * Checks the loading overlay, the transition cover and the two kinds of toast messages, above all
 * when their callbacks run. Tell makes a callback that appends its letter or word to _story, so
 * the story shows who was told, how often and in what order. Between calls the stage is played for
 * less or more time than a change needs.
 */
namespace Tallgrove.Tests.UI;

public sealed class OverlayTests : IDisposable
{
    private readonly Stage _stage = new();
    private string _story = "";

    public void Dispose() => _stage.Dispose();

    private Action Tell(string text) => () => _story += text;

    [Fact]
    public void TheLoadingOverlayTellsEveryoneOnce()
    {
        Time.Scale = 0; // popups stop the game
        SimpleLoading.ShowPartsOfScreen();
        SimpleLoading.ShowPartsOfScreen();
        // One hide undoes both shows, so they are not counted.
        SimpleLoading.HidePartsOfScreen();
        Assert.False(SimpleLoading.IsVisiblePartsOfScreen);

        SimpleLoading.ShowPartsOfScreen();
        // The full overlay replaces the partial one instead of lying over it.
        SimpleLoading.ShowFullOfScreen(Tell("a"));
        Assert.True(SimpleLoading.IsVisibleFullOfScreen && !SimpleLoading.IsVisiblePartsOfScreen);
        _stage.Play(0.1);
        SimpleLoading.HideFullOfScreen(Tell("b"));
        Assert.Equal("a", _story);
        _stage.Play(0.4);
        Assert.Equal("ab", _story);
        // Nothing is visible any more, so the callback runs within the call.
        SimpleLoading.HideFullOfScreen(Tell("c"));
        Assert.Equal("abc", _story);
        SimpleLoading.ShowFullOfScreen(Tell("d"));
        _stage.Play(0.4);
        Assert.Equal("abcd", _story);
    }

    [Fact]
    public void TheCoverTellsEveryoneOnceAndLetsPressesThroughAfterwards()
    {
        ZuviTransition.Show(EZuviTransition.None, Tell("a"));
        ZuviTransition.Show(EZuviTransition.Simple_Half, Tell("b"));
        // Asked while the same cover is still on its way: both callbacks have to wait, and neither
        // may be lost.
        ZuviTransition.Show(EZuviTransition.Simple_Half, Tell("c"));
        Assert.Equal("a", _story);
        _stage.Frame();
        Assert.NotNull(Interface.ElementAt(Interface.Reference / 2));
        // Hiding early tells b and c at once and lets presses through at once, while d has to wait
        // until the cover has gone.
        ZuviTransition.Hide(Tell("d"));
        Assert.Equal("abc", _story);
        Assert.Null(Interface.ElementAt(Interface.Reference / 2));
        _stage.Play(0.5);
        Assert.Equal("abcd", _story);
        ZuviTransition.Hide(Tell("e"));
        Assert.Equal("abcde", _story);
    }

    [Fact]
    public void WhoeverWaitedForTheCoverMayTakeItAway()
    {
        ZuviTransition.Show(EZuviTransition.Simple_Half);
        // The callback of this hide asks for another hide, and a second show is requested before
        // the stage moves. In the end a must be told before b, and the cover must not stay.
        ZuviTransition.Hide(() => ZuviTransition.Hide(Tell("b")));
        ZuviTransition.Show(EZuviTransition.Simple_Half, Tell("a"));
        _stage.Play(2);
        Assert.Equal("ab", _story);
        Assert.Null(Interface.ElementAt(Interface.Reference / 2));
    }

    [Fact]
    public void ANoticeMakesRoomForTheNext()
    {
        SimpleToastMessage.Show("", Tell("empty"));
        SimpleToastMessage.Show("one", Tell("one"));
        _stage.Play(1);
        SimpleToastMessage.Show("two", Tell("two"), 30002);
        var view = SceneObject.Find<SimpleToastMessageView>()!;
        Assert.Equal(30002, view.Get<Canvas>()!.Order);
        _stage.Play(2.7);
        // Neither the empty text nor the notice that was replaced reports back, only the one that
        // ran its full time.
        Assert.Equal("two", _story);
        // Without an order of its own the notice goes back to 30000; the 30002 of the one before
        // must not stick.
        SimpleToastMessage.Show("three");
        Assert.Equal(30000, view.Get<Canvas>()!.Order);
    }

    [Fact]
    public void TheFieldRepeatsItselfAtMostEveryThreeSeconds()
    {
        // At 1 nothing appears yet, so the story gets only a blank. The message at 3 is shown, the
        // one at 5.9 comes 2.9 seconds later and is refused, and the one at 6.1 is 3.1 seconds
        // later and replaces it.
        foreach (var at in (ReadOnlySpan<double>)[1, 3, 5.9, 6.1])
        {
            _stage.Play(at - Time.Now);
            IntervalToastMessage.Show($"{at}");
            _story += SceneObject.Find<IngameToastMessageView>()?.GetInChildren<Label>()?.Text + " ";
        }
        Assert.Equal(" 3 3 6.1 ", _story);
    }
}

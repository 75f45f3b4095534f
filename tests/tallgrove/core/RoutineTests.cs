/*
 * Checks whatever runs over several frames: jobs, waits, signals, calls from other threads,
 * reservations and shows. The tests drive time by hand through the stage, so a wait is measured by
 * the frames it needs. Jobs and routines run up to their first yield when they are started, and
 * each frame then resumes them once. The expected counts rest on that first step.
 */
using System.Collections;

namespace Tallgrove.Tests.Core;

public sealed class RoutineTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>How many frames of a quarter of a second a wait takes, at half speed.</summary>
    private int Frames(IEnumerator wait)
    {
        // A wait that is over at once counts 0 frames, and so does a null routine. The limit of 99
        // keeps a wait that never ends from hanging the test.
        var routine = Application.StartRoutine(wait);
        var frames = 0;
        for (; routine is { IsOver: false } && frames < 99; frames++)
            _stage.Frame(0.25f);
        return frames;
    }

    [Fact]
    public void AJobThatIsAddedTwiceRunsOnce()
    {
        var steps = 0;
        var job = Count();
        Assert.Equal(UpdateService.AddJob(job), UpdateService.AddJob(job));
        _stage.Frame();
        // Adding runs the job to its first yield, before the increment, and the frame resumes it
        // once. A job held twice would have counted 2.
        Assert.Equal(1, steps);

        IEnumerator Count()
        {
            for (; ; steps++)
                yield return null;
        }
    }

    [Fact]
    public void WaitsKeepToTheirClock()
    {
        // A frame of 0.25 s is worth 0.125 s of scaled time, so a scaled second takes 8 frames,
        // while the unscaled and realtime ones take 4.
        Time.Scale = 0.5f;
        Assert.Equal(0, Frames(CoroutineUtil.WaitForSeconds(0)));
        Assert.Equal(8, Frames(CoroutineUtil.WaitForSeconds(1)));
        Assert.Equal(4, Frames(CoroutineUtil.WaitForSecondsUnscaled(1)));
        Assert.Equal(4, Frames(CoroutineUtil.WaitForSecondsRealtime(1)));
    }

    [Fact]
    public void WaitsCombineWithConditions()
    {
        var asked = 0;
        bool IsThird() => ++asked >= 3;

        // The condition is asked at the start and after each frame, so the third question falls on
        // frame 2, before the second is over.
        Assert.Equal(2, Frames(CoroutineUtil.WaitForSecondsOrUntil(1, IsThird)));
        asked = 0;
        Assert.Equal(6, Frames(CoroutineUtil.WaitForSecondsAndUntil(1, IsThird))); // first asked when the time is over
        Assert.Equal(4, Frames(CoroutineUtil.WaitForSecondsOrWhile(1, () => true)));
        Assert.Equal(0, Frames(CoroutineUtil.WaitForSecondsOrWhile(1, () => false)));
        // Without a condition only the time counts, and a wait for a null condition alone is over
        // at once.
        Assert.Equal(4, Frames(CoroutineUtil.WaitForSecondsOrWhile(1, null)));
        Assert.Equal(0, Frames(CoroutineUtil.WaitUntil(null)));
    }

    [Fact]
    public void OneSignalLetsOnePass()
    {
        var waiter = new CoroutineWaiter();
        // A signal given before anybody waits is kept. The first wait uses it up, so the next runs
        // into its limit of one second.
        waiter.Signal();
        Assert.Equal(0, Frames(waiter.Wait()));
        Assert.Equal(4, Frames(waiter.Wait(1)));

        var flag = new PassFlag();
        Assert.Equal(4, Frames(flag.Wait(1)));
        Assert.Equal(PassFlag.EResult.Timeout, flag.Result);
        flag.SetPassed(true);
        // Unlike the signal, the flag stays set after a wait has passed.
        Assert.Equal(0, Frames(flag.Wait(1)));
        Assert.True(flag.IsPassed);
    }

    [Fact]
    public void JobsAreSteppedOnceAFrame()
    {
        var story = "";
        IEnumerator Job(string name, int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                story += name;
                yield return null;
            }
        }

        // A job without steps ends inside AddJob: its callback has run and it is no longer
        // contained.
        Assert.False(UpdateService.ContainsJob(UpdateService.AddJob(Job("x", 0), _ => story += "!")));
        var stopped = UpdateService.AddJob(Job("a", 9), _ => story += "never");
        var done = UpdateService.AddJob(Job("b", 2), _ => UpdateService.RemoveJob(stopped));
        _stage.Frame();
        _stage.Frame();
        _stage.Frame();
        // Adding gives "ab", the first frame "ab" again. In the second, "a" steps once more before
        // "b" ends and removes it, and a removed job's callback isn't called.
        Assert.Equal("!ababa", story);
        Assert.False(UpdateService.RemoveJob(stopped) || UpdateService.ContainsJob(done));
    }

    [Fact]
    public void OtherThreadsHandOverToTheMainOne()
    {
        var (story, main) = ("", Environment.CurrentManagedThreadId);
        var other = new Thread(() =>
        {
            // The exception comes first in the queue to show that it doesn't keep the later
            // actions from running.
            MainThreadDispatcher.Enqueue(() => throw new InvalidOperationException("lost"));
            MainThreadDispatcher.Enqueue(() => story += "a");
            MainThreadDispatcher.Enqueue(() => story += Environment.CurrentManagedThreadId == main ? "b" : "?");
        });
        other.Start();
        // After the join all three actions are queued, so an empty story proves that they wait for
        // the frame.
        other.Join();
        Assert.Equal("", story);
        _stage.Frame();
        Assert.Equal("ab", story);
    }

    [Fact]
    public void TheEarliestReservationCounts()
    {
        new SceneObject("App").Add<App>();
        var calls = 0;
        var reservation = new ReservationUnit(() => calls++);
        reservation.Reserve(2);
        reservation.Reserve(1);
        _stage.Play(0.9);
        Assert.Equal(0, calls);
        _stage.Play(5);
        // The reservation for 2 s adds no second call. IsReserved is still true 5.9 s after the
        // start, long after the call, and false at 6.1 s, so it doesn't mean that the call is
        // outstanding.
        Assert.Equal((1, true), (calls, reservation.IsReserved));
        _stage.Play(0.2);
        Assert.Equal((1, false), (calls, reservation.IsReserved));
    }

    /// <summary>Whoever gave away the stick until a show is over gets it back once, however the show ends.</summary>
    [Theory]
    [InlineData("plays to its end")]
    [InlineData("is replaced")]
    [InlineData("vanishes")]
    [InlineData("is not there")]
    public void AShowTellsOnceThatItIsOver(string how)
    {
        var owner = new SceneObject("Ship").Add<Animator>();
        var (show, told) = (new OneShow(owner), 0);
        owner.Object.SetActive(how != "is not there");
        // With an inactive owner the show can't run, and the callback is called within Play.
        show.Play(Steps(), () => told++);
        Assert.Equal(how == "is not there" ? 1 : 0, told);
        if (how == "is replaced")
            show.Play(Steps(), null);
        else if (how == "vanishes")
        {
            owner.Object.SetActive(false);
            show.End(); // as each model does when it is switched off
        }
        // Four frames are more than the two yields need, so a show that plays on ends here.
        for (var i = 0; i < 4; i++)
            _stage.Frame();
        show.End();
        Assert.Equal(1, told);

        static IEnumerator Steps()
        {
            yield return null;
            yield return null;
        }
    }
}

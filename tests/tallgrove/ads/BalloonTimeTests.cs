/*
 * Checks the sums and the timing behind the reward balloon: its amount, the range text that varies
 * it, and the cycle of waiting, display and interval. RVRewardInst is driven directly with Update
 * and a number of seconds, so those tests need no played time. Only the session test moves the
 * stage's clock, since the interval there depends on how often the player has come.
 */
using static Tallgrove.Ads.RVRewardInst.EState;

namespace Tallgrove.Tests.Ads;

public sealed class BalloonTimeTests() : GameFixture(Load)
{
    /// <summary>
    /// The middle of the range times the multiplier, rounded up at a half: 10 to 20 gives 15, times
    /// 1.5 is 22.5, so 23. An empty range still yields 1. A default jitter must leave the amount as
    /// it is.
    /// </summary>
    [Theory]
    [InlineData(10, 20, 1.5f, 23)]
    [InlineData(0, 0, 1, 1)]
    [InlineData(1, 2, 1, 2)]
    public void AnExperimentBeginsInTheMiddleOfWhatARowAllows(int least, int most, float multiplier, int amount)
    {
        Assert.Equal(amount, AdSupplyJitter.GetBaseRewardAmount(least, most, multiplier));
        Assert.Equal(amount, AdSupplyJitter.GetRewardAmount(amount, default));
    }

    /// <summary>
    /// Spaces around the numbers are accepted, but a semicolon at the end is not, as it adds a
    /// fourth, empty part. A middle number of 0 or 1.1 is refused where 0.8 passes.
    /// </summary>
    [Theory]
    [InlineData("0.1;0.8;1.2", true)]
    [InlineData("0.1 ; 0.8 ; 1.2", true)]
    [InlineData("0.1;0;1.2", false)]
    [InlineData("-1;0.5;2", false)]
    [InlineData("0.1;1.1;1.2", false)]
    [InlineData("0.1;0.8", false)]
    [InlineData("0.1;0.8;1.2;", false)]
    [InlineData("", false)]
    public void ARangeIsThreeNumbersThatMakeSense(string text, bool isRange) =>
        Assert.Equal(isRange, AdSupplyJitter.TryParseRange(text, out _));

    /// <summary>Only the time in which somebody could see it counts.</summary>
    [Fact]
    public void ABalloonThatWasBroughtStaysItsTimeAndKeepsOthersAway()
    {
        var time = new RVRewardInst();
        Assert.False(time.Update(100));
        Assert.True(time.BeginEtcDisplay(30, 900));
        Assert.False(time.Update(20) || time.BeginEtcDisplay(30, 900));
        Assert.Equal((Displaying, 10f), (time.State, time.SecondsLeft));
        // True marks the moment the 30 seconds run out; the 900 seconds that keep others away
        // begin only then.
        Assert.True(time.Update(10));
        time.Update(899);
        Assert.Equal(Interval, time.State);
        time.Update(1);
        Assert.Equal(Stopped, time.State);
    }

    /// <summary>No video, no balloon; but its time passes, and then the next one takes its own.</summary>
    [Fact]
    public void ABalloonThatCannotComeTakesItsTimeAllTheSame()
    {
        var (asked, session) = (0, StaticsAdSupplyCurrencySession.GetSessionDefByCount(SessionTimeTracker.GetSessionCount())!);
        var time = new RVRewardInst(
            120,
            40,
            () =>
            {
                asked++;
                return null;
            },
            rewardJitter: null,
            intervalJitter: null
        );
        time.Update(120);
        // One step crosses the 40 seconds of the missing balloon and all but the last second of
        // the session's interval, so the next request must come with the following second and not
        // earlier.
        time.Update(40 + session.RVNextShowTime - 1);
        Assert.Equal((1, Interval), (asked, time.State));
        time.Update(1);
        Assert.Equal((2, (float)session.RVNextShowTime), (asked, time.BaseIntervalSec));
    }

    [Fact]
    public void WhoComesOftenWaitsLongerForMoreUntilTomorrow()
    {
        SessionTimeTracker.Initialize();
        var first = Wait();
        for (var session = 0; session < 9; session++)
        {
            Stage.Skip(TimeSpan.FromMinutes(6));
            Stage.Frame(1);
            SessionTimeTracker.Tick();
        }
        Assert.True(Wait() > first);
        Again(TimeSpan.FromDays(1));
        SessionTimeTracker.Initialize();
        Assert.Equal(first, Wait());

        // Lets the first second and then a very long interval pass without a balloon, and returns
        // the interval that the current session count led to.
        static float Wait()
        {
            var time = new RVRewardInst(1, 1, static () => null, null, null);
            time.Update(1);
            time.Update(10000);
            return time.BaseIntervalSec;
        }
    }
}

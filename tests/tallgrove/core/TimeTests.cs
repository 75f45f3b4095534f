/*
 * Checks everything that depends on time: day changes, the game's own clock, countdowns, delayed
 * calls, time scale, and how times are written and read. Stage supplies a clock that starts at a
 * fixed moment and moves only when a test plays or skips, so the expected values are exact. The
 * constructor adds an App to the scene, which needs the stage from the field initialiser to exist
 * first. GameClock, GlobalTimer, TimeScaleManager and their like are static, and the tests work on
 * that shared state.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Core;

public sealed class TimeTests : IDisposable
{
    /// <summary>
    /// Two seconds before midnight, so a test reaches the next day after a short play.
    /// </summary>
    private readonly Stage _stage = new(utc: new DateTime(2026, 3, 10, 23, 59, 58, DateTimeKind.Utc));

    public TimeTests() => new SceneObject("App").Add<App>();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void ADayChangeIsToldOnceThoughAListenerFails()
    {
        var days = 0;
        // The failing listener comes first, so the second is told only if the exception does not
        // end the round.
        DayChangeNotifier.Subscribe(() => throw new InvalidOperationException("tired"));
        DayChangeNotifier.Subscribe(() => days++);
        _stage.Play(1);
        Assert.Equal(0, days);
        _stage.Play(5);
        Assert.Equal(1, days);
        // Three days pass in one leap, and that counts as one change.
        _stage.Skip(TimeSpan.FromDays(3)); // the machine slept
        _stage.Play(2);
        Assert.Equal(2, days);
    }

    /// <summary>
    /// A negative time, seconds only, hours and days: writing into a label and making a string have
    /// to agree on each.
    /// </summary>
    [Theory]
    [InlineData(-5)]
    [InlineData(59)]
    [InlineData(3 * 3600 + 61)]
    [InlineData(12 * 86400 + 3600)]
    public void ACountdownSaysTheSameHoweverItIsWritten(int seconds)
    {
        var label = new SceneObject("Time").Add<Label>();
        label.WriteTime(TimeSpan.FromSeconds(seconds));
        Assert.Equal(TimeSpan.FromSeconds(seconds).GetFormattedTime(), label.Text);
    }

    /// <summary>A damaged or foreign document keeps nobody out of the game.</summary>
    [Fact]
    public void TodayIsKnownWithoutItsRow()
    {
        // One hour before 23:59:58 is still the same date, so Today must be that date whatever the
        // rows in ds hold.
        GameClock.Load(
            new JsonObject { ["ls"] = Time.UtcNow.AddHours(-1).Ticks, ["ds"] = new JsonArray(new JsonObject { ["d"] = 0, ["c"] = 0 }) }
        );
        Assert.Equal(Time.UtcNow.Date, GameClock.Today);
    }

    /// <summary>
    /// Days that the system's clock is ahead, one after the other; on which of them the player has a new day; hours that have gone when it
    /// is right again.
    /// </summary>
    [Theory]
    [InlineData("0 -1 0 -1 0 1", "1", 24)]
    [InlineData("0 1 0 1 2", "1 2", 48)]
    [InlineData("0 365 0 1 2", "365 1 2", 365 * 24 + 48)]
    [InlineData("365 0 1 0 2", "1 2", 48)]
    [InlineData("0 -365 0 1", "1", 24)]
    public void EachDayIsNewOnceAndTimeGoesOnce(string clock, string newDays, double hours)
    {
        var (begin, had, began, story) = (Time.UtcNow, GameClock.Today, GameClock.Now, new List<string>());
        var isFirst = true;
        foreach (var days in clock.Split(' '))
        {
            // Each entry is counted from begin, so the skip is negative whenever the clock is set
            // back.
            _stage.Skip(begin.AddDays(int.Parse(days, CultureInfo.InvariantCulture)) - Time.UtcNow);
            // The first entry is the starting point. In "365 0 1 0 2" the clock is already wrong
            // at the start, and only what comes after is measured.
            if (isFirst)
                (isFirst, had, began) = (false, GameClock.Today, GameClock.Now);
            if (GameClock.IsNewDay(had))
                story.Add(days);
            // Moves on only with a new day, so each comparison is with the last day that was told.
            had = GameClock.IsNewDay(had) ? GameClock.Today : had;
        }
        Assert.Equal(newDays, string.Join(' ', story));
        // For "0 1 0 1 2" the clock reaches day 1 twice, but the day is new once and 48 hours have
        // gone, not 72. A leap that was believed stays counted: "0 365 0 1 2" gives 365 days and
        // then 48 hours.
        Assert.Equal(hours, (GameClock.Now - began).TotalHours, 3);
    }

    [Fact]
    public void CountdownsFollowTheClockNotTheGame()
    {
        // The game stands still, yet the countdown has to go on.
        Time.Scale = 0;
        var story = new List<string>();
        var token = GlobalTimer.Subscribe(
            DateTimeHelper.UtcNow.AddSeconds(2.5),
            left => story.Add($"{left.TotalSeconds:0.0}"),
            () => story.Add("over")
        );
        _stage.Play(4.5);
        // The time left is told at once and then every second; the end comes after 2.5 seconds.
        Assert.Equal(["2.5", "1.5", "0.5", "over"], story);
        // The countdown is over, so its token can no longer be given a new end.
        Assert.False(GlobalTimer.UpdateEndTime(token, DateTimeHelper.UtcNow));

        GlobalTimer.Release();
        GlobalTimer.Subscribe(DateTimeHelper.UtcNow.AddSeconds(1.5), _ => { }, () => story.Add("next"));
        GlobalTimer.Unsubscribe(token); // an old one, of another timer
        _stage.Play(3);
        Assert.Equal("next", story[^1]);
    }

    [Theory]
    [InlineData(0.2f, 0.5f)]
    [InlineData(0.5f, 0.2f)]
    public void TheSlowestWishCountsWhoeverCameFirst(float first, float second)
    {
        TimeScaleManager.Acquire(first);
        TimeScaleManager.Acquire(second);
        Assert.Equal(0.2f, Time.Scale);
    }

    [Fact]
    public void WhoeverAsksAgainAndAgainIsNotPutOff()
    {
        // Reserve is called every 0.2 seconds for a wait of 0.3. If each call began the wait anew,
        // the ten rounds would hardly ever get through. Over 2 seconds about five calls are due,
        // and the range leaves room for the length of a frame.
        var calls = 0;
        var unit = new ReservationUnit(() => calls++);
        for (var i = 0; i < 10; i++, _stage.Play(0.2))
            unit.Reserve(0.3f);
        Assert.InRange(calls, 4, 7);
    }

    [Fact]
    public void WhileTheWindowIsMinimisedOnlySavesGoOn()
    {
        var saves = 0;
        Application.SetPaused(true);
        var start = Time.UnscaledNow;
        new ReservationUnit(() => saves++, isRealtime: true).Reserve(0.3f);
        _stage.Play(1);
        // Unscaled time has stopped with the pause, but the realtime reservation was still carried
        // out.
        Assert.Equal((start, 1), (Time.UnscaledNow, saves));
    }

    [Fact]
    public void TheSlowestWishCounts()
    {
        var half = TimeScaleManager.Acquire(0.5f);
        TimeScaleManager.AcquireTimed(0.2f, 3);
        // The fixed step shrinks with the scale: 0.02 times 0.2 is 0.004.
        Assert.Equal((0.2f, 0.004f), (Time.Scale, Time.FixedDelta));
        _stage.Play(2.9);
        Assert.Equal(0.2f, Time.Scale);
        // 3.1 seconds have been played, so the timed wish is gone and 0.5 counts again. Measured
        // in slowed time it would be only 0.62 seconds.
        _stage.Play(0.2);
        Assert.Equal(0.5f, Time.Scale);
        half!.Expire();
        // Expiring a second time has to change nothing.
        half.Expire();
        Assert.Equal((1, 0.02f), (Time.Scale, Time.FixedDelta));
        Assert.Null(TimeScaleManager.Acquire(float.NaN));
    }

    [Fact]
    public void OneWhoObjectsIsEnoughUnlessLeftOut()
    {
        // Kept in a variable because leaving out and unregistering both need the same delegate.
        Func<bool> objects = static () => false;
        Assert.True(InteractionHelper.CanInteract());
        InteractionHelper.Register(objects);
        InteractionHelper.Register(objects);
        Assert.Equal((false, true), (InteractionHelper.CanInteract(), InteractionHelper.CanInteract(objects)));
        // It was registered twice, and one call has to be enough to remove it.
        InteractionHelper.Unregister(objects);
        Assert.True(InteractionHelper.CanInteract());
    }

    /// <summary>
    /// Only the two largest units are shown: 27 hours 20 minutes is 1 day 3 hours, and the minutes
    /// are dropped. Negative time reads as zero.
    /// </summary>
    [Theory]
    [InlineData(27, 20, "01D 03H")]
    [InlineData(2, 5, "02H 05M")]
    [InlineData(0, 59, "59M 00S")]
    [InlineData(-1, 0, "00M 00S")]
    public void Countdowns(int hours, int minutes, string expected) =>
        Assert.Equal(expected, new TimeSpan(hours, minutes, 0).GetFormattedTime());

    [Theory]
    [InlineData(SystemLanguage.English, "^[0-9]+:[0-9]{2} [AP]M$")]
    [InlineData(SystemLanguage.Korean, "^[0-9]+:[0-9]{2} 오[전후]$")]
    [InlineData(SystemLanguage.German, "^[0-9]+:[0-9]{2} [AP]M$")]
    public void TimesOfDaySpeakThePlayersLanguage(SystemLanguage language, string expected)
    {
        // The pattern leaves hour and minute open and fixes only the form. German gets AM and PM
        // like English.
        GameLanguage.Current = language;
        Assert.Matches(expected, DateTimeHelper.GetLocalTimeText(0, 30));
    }

    [Theory]
    [InlineData("en-US", "5/1/2024 10:30:00 AM")]
    [InlineData("de-DE", "01.05.2024 10:30:00")]
    [InlineData("de-DE", "2024/05/01 10:30:00")]
    public void DatesInDocumentsHaveOneFormAndOldOnesAreRead(string region, string old)
    {
        // The culture belongs to the running thread, so the finally block has to put it back even
        // when an assertion fails.
        var own = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(region);
        try
        {
            var now = DateTimeHelper.UtcNow;
            var node = new System.Text.Json.Nodes.JsonObject { ["t"] = now.ToDocumentText(), ["old"] = old };
            // The written form is the same in either region, and reading it gives back the same
            // moment as UTC. The older texts follow their region, month first or day first, and
            // all mean 1 May.
            Assert.Equal("2026-03-10T23:59:58.0000000Z", node.Text("t"));
            Assert.Equal((now, DateTimeKind.Utc), (node.Date("t"), node.Date("t").Kind));
            Assert.Equal(new DateTime(2024, 5, 1, 10, 30, 0), node.Date("old"));
        }
        finally
        {
            CultureInfo.CurrentCulture = own;
        }
    }
}

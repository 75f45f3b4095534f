/*
 * Checks how play is counted in seconds, sessions and days, also over pauses, restarts and damaged
 * files. Play advances the stage frame by frame and ticks SessionTimeTracker, and Leave wraps a
 * pause around skipped time. Again then starts the next run, which has to find what the last one
 * saved.
 */
namespace Tallgrove.Tests.Analytics;

public sealed class SessionTests : GameFixture
{
    public SessionTests()
        : base(static _ => SessionTimeTracker.Initialize()) { }

    private void Play(double seconds)
    {
        for (var end = Time.Real + seconds; Time.Real < end; SessionTimeTracker.Tick())
            Stage.Frame();
    }

    /// <summary>
    /// Ends with 2.5 seconds of play, so each return adds 2 whole seconds to the expected times.
    /// </summary>
    private void Leave(double minutes)
    {
        SessionTimeTracker.Pause();
        Play(3); // counts for nobody
        Stage.Skip(TimeSpan.FromMinutes(minutes));
        SessionTimeTracker.Resume();
        Play(2.5);
    }

    [Fact]
    public void ASessionEndsWithFiveMinutesAwayAndTheLogsWithThirty()
    {
        var told = 0;
        // The handler is added after Initialize, so the first session is not heard and told stays
        // one behind the session count.
        SessionTimeTracker.OnSessionStarted += () => told++;
        Play(10.5);
        var (id, log) = (SessionTimeTracker.GetSessionId(), SessionTimeTracker.GetGaSessionId());
        Leave(4);
        // Each stretch loses its fraction: 10.5 and 2.5 seconds give 10 + 2 = 12, not 13.
        Assert.Equal((1, 0, 12d), (SessionTimeTracker.GetSessionCount(), told, SessionTimeTracker.GetElapsedTimeSeconds()));
        Leave(6);
        Assert.Equal(
            (2, 1, 2d, 12d),
            (
                SessionTimeTracker.GetSessionCount(),
                told,
                SessionTimeTracker.GetElapsedTimeSeconds(),
                SessionTimeTracker.GetLastSessionPlayTimeSeconds()
            )
        );
        Assert.Equal(log, SessionTimeTracker.GetGaSessionId());
        Leave(31);
        Assert.NotEqual(log, SessionTimeTracker.GetGaSessionId());
        Assert.Equal(2, SessionTimeTracker.GetGaSessionNumber());
        SessionTimeTracker.Quit();

        Again(TimeSpan.FromDays(1));
        // A day later the session count starts again at 1 and today's time at 0. The total keeps
        // 12 + 2 + 2 = 16 seconds, and the id is still that of the first run.
        Assert.Equal(
            (1, 0d, 16d, id),
            (
                SessionTimeTracker.GetSessionCount(),
                SessionTimeTracker.GetTodayPlayTimeSeconds(),
                SessionTimeTracker.GetTotalPlayTimeSeconds(),
                SessionTimeTracker.GetSessionId()
            )
        );
    }

    /// <summary>The clock of some systems counts on meanwhile.</summary>
    private sealed class SleepingClock(IClock clock) : IClock
    {
        public TimeSpan Slept { get; set; }
        public double Real => clock.Real + Slept.TotalSeconds;
        public DateTime UtcNow => clock.UtcNow + Slept;
    }

    [Fact]
    public void ANightInWhichTheMachineSleepsIsNoPlay()
    {
        var clock = new SleepingClock(Time.Clock);
        Time.Clock = clock;
        Play(5);
        // Both clocks jump by eight hours without Pause or Resume. Only the two stretches of 5
        // seconds may count, and the range leaves room for lost fractions.
        clock.Slept = TimeSpan.FromHours(8);
        Play(5);
        Assert.InRange(SessionTimeTracker.GetUserTotalPlayTimeSeconds(), 8, 11);
    }

    [Fact]
    public void WhatCannotBeReadCostsOnlyItself()
    {
        var path = Path.Combine(Files.DataFolder, "session_data.json");
        Play(20);
        SessionTimeTracker.Quit();
        // Spoils one value and leaves the rest readable: today's time falls to 0, but the count
        // and the total survive. A file that is broken as a whole, below, starts again at 1.
        File.WriteAllText(
            path,
            File.ReadAllText(path).Replace("\"todayPlayTime\": \"", "\"todayPlayTime\": \"x", StringComparison.Ordinal)
        );
        Again();
        Assert.Equal(
            (2, 0d, true),
            (
                SessionTimeTracker.GetSessionCount(),
                SessionTimeTracker.GetTodayPlayTimeSeconds(),
                SessionTimeTracker.GetTotalPlayTimeSeconds() > 10
            )
        );
        Again(early: () => File.WriteAllText(path, "{"));
        Assert.Equal(1, SessionTimeTracker.GetSessionCount());
    }

    [Fact]
    public void TheInstallationRemembersItsFirstDay()
    {
        for (var day = 0; day < 3; day++)
        {
            DeviceInstallationInfo.RecordAccessDate();
            DeviceInstallationInfo.RecordAccessDate();
            Again(TimeSpan.FromDays(2));
        }
        // Access is recorded twice on each of days 0, 2 and 4, and 2 active days are expected. The
        // last restart makes it day 6.
        Assert.Equal(
            (6, 2, Application.Version),
            (
                DeviceInstallationInfo.GetDaysSinceInstallation(),
                DeviceInstallationInfo.GetActiveDaysCount(),
                DeviceInstallationInfo.FirstInstallVersion
            )
        );
        // "Unknown" does not settle the channel, the first real name does, and later ones are
        // ignored. The second part of the campaign is characters 37 to 72 of 76, so four of the 40
        // letters b are cut off.
        DeviceInstallationInfo.SetUserAcquisitionChannel("Unknown", "");
        DeviceInstallationInfo.SetUserAcquisitionChannel("net", new string('a', 36) + new string('b', 40));
        DeviceInstallationInfo.SetUserAcquisitionChannel("other", "other");
        Assert.Equal(
            ("net", new string('b', 36)),
            (DeviceInstallationInfo.UserAcquisitionChannel, DeviceInstallationInfo.UserAcquisitionCampaign2)
        );
    }
}

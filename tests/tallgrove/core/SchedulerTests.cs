/*
 * Checks that the global scheduler plays one thing at a time, by priority and then by order. Play
 * schedules an entry that adds its name to the story when it starts, and End marks that name as
 * over and runs a frame, in which the scheduler asks and moves on. While an entry plays,
 * characters can't be damaged.
 */
namespace Tallgrove.Tests.Core;

public sealed class SchedulerTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly HashSet<string> _over = [];
    private string _story = "";

    public SchedulerTests()
    {
        // The collector's data has to be registered and loaded before the collector starts, and
        // the scheduler is enabled last.
        SaveDataManager.TryRegistData(new EventCollectorSaveData());
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
        GlobalScheduler.SetEnable(true);
    }

    public void Dispose() => _stage.Dispose();

    private ScheduleTicket Play(string name, ESchedulePriority priority = ESchedulePriority.Low, EGlobalEventType? trigger = null) =>
        GlobalScheduler.Schedule(() => _story += name, () => _over.Contains(name), priority, trigger)!;

    private void End(string name)
    {
        _over.Add(name);
        _stage.Frame();
    }

    [Fact]
    public void OneAtATimeByPriorityAndOrder()
    {
        var a = Play("a");
        Play("b");
        Play("c");
        Play("m", ESchedulePriority.Medium);
        // An idle scheduler starts an entry within Schedule, without waiting for a frame. The
        // later "m" doesn't interrupt "a" but passes "b" and "c".
        Assert.Equal("a", _story);
        Assert.True(a.IsValid && !CharacterBase.CanDamage);
        End("a");
        Assert.False(a.IsValid);
        End("m");
        End("b");
        Assert.Equal("ambc", _story);
        End("c");
        Assert.True(CharacterBase.CanDamage && !GlobalScheduler.HasSchedule);
    }

    [Fact]
    public void WhatWaitsForItsEventIsOverWhenItHasPlayed()
    {
        var ticket = Play("x", trigger: EGlobalEventType.LevelUp);
        // An entry that waits for its event has a valid ticket but doesn't count as a schedule, so
        // it holds up nobody.
        Assert.True(ticket.IsValid && !GlobalScheduler.HasSchedule);
        EventCollector.AddEventCount(EGlobalEventType.LevelUp);
        Assert.Equal("x", _story);
        End("x");
        Assert.False(ticket.IsValid);
    }

    [Fact]
    public void NothingPlaysBelowTheLoadingScreen()
    {
        var bar = Loading.Show();
        var ticket = Play("x");
        _stage.Play(2);
        // Below the loading screen the entry is held back the same way: valid, not started and not
        // counted.
        Assert.Equal(("", true, false), (_story, ticket.IsValid, GlobalScheduler.HasSchedule));
        bar.SetFillAmount(1);
        Assert.True(_stage.PlayUntil(() => _story == "x", 5));
        Assert.False(Loading.IsShowing);
    }

    [Fact]
    public void CancellingStartsTheNext()
    {
        var a = Play("a");
        Play("b").Cancel();
        Play("c");
        GlobalScheduler.SetEnable(false);
        a.Cancel();
        // "b" was cancelled while waiting, and "c" stays back because the scheduler is disabled
        // when "a" makes room.
        Assert.Equal("a", _story);
        GlobalScheduler.SetEnable(true);
        _stage.Frame();
        Assert.Equal("ac", _story);
    }

    [Fact]
    public void AReleasedOneStaysAwayAndLetsGoOfEverybody()
    {
        Play("a");
        // Releases from within a frame while "a" still plays, so the ban on damage has to be
        // lifted although "a" never ended.
        FrameCaller.Create("End", GlobalScheduler.Release);
        _stage.Frame();
        Assert.False(GlobalScheduler.IsInited);
        Assert.True(CharacterBase.CanDamage);
    }

    [Fact]
    public void WhatNeverEndsIsNamedOnce()
    {
        Play("a");
        _stage.Play(130);
        // The line names the class that scheduled the entry, and it must not be repeated in the
        // remaining time.
        Assert.Single(_stage.Lines, line => line.Text.Contains("SchedulerTests") && line.Text.Contains("without a page"));
    }
}

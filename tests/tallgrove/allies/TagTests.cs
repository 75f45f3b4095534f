/*
 * Follows a tag from the button press through its 30 seconds into the friend's rest of 300. Enter
 * sets the manager up and records each change of body in _bodies, with -1 for the player's own.
 * Return saves, restarts after a given absence and enters again, so a test can compare what the
 * documents kept with the time that passed.
 */
namespace Tallgrove.Tests.Allies;

/// <summary>Becoming one of the friends, on the clock of the wall and over restarts.</summary>
public sealed class TagTests : FriendsFixture
{
    private const int TAG_SECONDS = 30;
    private const int REST_SECONDS = 300;

    private readonly List<int> _bodies = [];
    /// <summary>
    /// Looked up at each use, because a restart can put another document in place of the one held
    /// before.
    /// </summary>
    private AllyTagSaveData Document => SaveDataManager.GetData<AllyTagSaveData>()!;

    public TagTests()
    {
        Join(NIBS);
        Enter();
    }

    private void Enter()
    {
        // Loaded one by one, since the fixture's LoadAll ran before these two were registered. A
        // second Enter in the same run finds them and keeps their values.
        if (SaveDataManager.GetData<AllyTagSaveData>() is null)
            foreach (var document in (SaveDataBase[])[new GameClockSaveData(), new AllyTagSaveData()])
            {
                SaveDataManager.TryRegistData(document);
                document.Load();
            }
        AllyTagManager.SetupAllyTag(_bodies.Add, () => _bodies.Add(-1), static (_, _) => { });
    }

    /// <summary>The game is closed for so long.</summary>
    private void Return(TimeSpan away)
    {
        AllyTagManager.ResetChapterResources();
        SaveDataManager.SaveAll();
        Again(away);
        _bodies.Clear();
        Enter();
    }

    private static void Choose(int ally) => AllyTagManager.Loaded!.OnChangeTagAlly(ally);

    private static void Press() => SceneObject.Find<AllyTagButton>()!.Context!.OnClickCallback!();

    [Fact]
    public void ItIsAFriendForAWhileStrongerAndThenTheFriendRests()
    {
        Choose(NIBS);
        Press();
        Assert.True(AllyTagManager.IsPlayTagTime && AllyTagManager.GetStat(EStatType.Damage) > 0 && AllyTagManager.TagCount == 1);
        // A press during the tag must change nothing: the list below still shows one change and
        // one return.
        Press();
        Stage.Play(TAG_SECONDS + 0.5);
        Assert.Equal([NIBS, -1], _bodies);
        Assert.Equal(
            (false, true, 0f),
            (AllyTagManager.IsPlayTagTime, AllyTagManager.IsPlayCoolTime, AllyTagManager.GetStat(EStatType.Damage))
        );
        Stage.Play(REST_SECONDS + 0.5);
        Assert.False(AllyTagManager.IsPlayCoolTime);
    }

    [Fact]
    public void TheTimeStandsStillWhileNobodyCanPlay()
    {
        Choose(NIBS);
        Press();
        AllyTagManager.HoldTagTime();
        // Twice the length of a tag, so it would be long over if holding did not stop its clock.
        Stage.Play(TAG_SECONDS * 2);
        Assert.True(AllyTagManager.IsPlayTagTime);
        AllyTagManager.ResumeTagTime();
        Stage.Play(TAG_SECONDS + 0.5);
        Assert.False(AllyTagManager.IsPlayTagTime);
    }

    [Fact]
    public void AClosedGameKeepsTheTagAndLetsTheFriendRestOn()
    {
        Choose(NIBS);
        Press();
        Stage.Play(10);
        Return(TimeSpan.FromHours(1));
        Assert.Equal([NIBS], _bodies);
        // 30 less the 10 played leaves about 20; the hour away costs nothing.
        Assert.InRange(AllyTagManager.GetRemainTaggingTime(), 19, 20.1f);
        Stage.Play(21);
        // The tag ended about 1 second ago, so 280 seconds away leave roughly 19 of the rest. The
        // 21 played next are enough to finish it.
        Return(TimeSpan.FromSeconds(REST_SECONDS - 20));
        Assert.True(AllyTagManager.IsPlayCoolTime);
        Stage.Play(21);
        Assert.False(AllyTagManager.IsPlayCoolTime);
    }

    [Fact]
    public void AClockThatWasAYearAheadHoldsUpNoFriend()
    {
        Choose(NIBS);
        Press();
        Stage.Play(TAG_SECONDS + 0.5);
        Document.SetDailyRVCount(1);
        Document.SetLastDailyRVDate(DateTimeHelper.Now);
        // The saved times now lie a year in the future, yet the rest may last no longer than its
        // usual 300 seconds.
        Return(TimeSpan.FromDays(-365));
        Stage.Play(REST_SECONDS + 0.5);
        Assert.False(AllyTagManager.IsPlayCoolTime);
        Stage.Skip(TimeSpan.FromDays(1));
        Assert.Equal(0, Document.DailyRVCount);
    }

    [Fact]
    public void HisVideosOfADayCountUntilHisOwnMidnight()
    {
        using var zone = new OtherZone("Asia/Seoul");
        Document.SetDailyRVCount(3);
        Document.SetLastDailyRVDate(GameClock.LocalNow);
        // Stops one minute before midnight. After the clock is set back a day the count has to
        // survive, and the 2 minutes that follow cross midnight and clear it.
        Stage.Skip(DateTimeHelper.Now.Date.AddDays(1) - DateTimeHelper.Now - TimeSpan.FromMinutes(1));
        Return(TimeSpan.FromDays(-1)); // set back
        Assert.Equal(3, Document.DailyRVCount);
        Stage.Skip(TimeSpan.FromMinutes(2));
        Assert.Equal(0, Document.DailyRVCount);
    }

    [Fact]
    public void AVisitorLeavesNobodyBehindAndAVanishedOneIsForgotten()
    {
        Assert.True(AllyTagManager.TryTagExternalPlayer(601, 5));
        Stage.Play(5.5);
        Assert.Equal((-1, false), (Document.TagReadyAllyID, AllyTagManager.IsPlayCoolTime));
        Choose(NIBS);
        Assert.True(AllyTagManager.TryTagExternalPlayer(601, 5));
        // Setting up again in the middle of a visit must not bring NIBS back as the friend who is
        // ready.
        Enter();
        Stage.Play(5.5);
        Assert.Equal(-1, Document.TagReadyAllyID);
        // Plants a saved trial of a friend the player does not have; entering has to clear it
        // without changing anybody's body.
        Document.SetTagReadyAllyID(77);
        Document.SetIsAllyTrial(true);
        Document.SetTaggingTime(3);
        _bodies.Clear();
        Enter();
        Assert.Equal((false, -1f, 0), (Document.IsAllyTrial, Document.TaggingTime, _bodies.Count));
    }
}

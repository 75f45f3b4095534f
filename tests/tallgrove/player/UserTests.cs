/*
 * Checks the player's level, experience, counters and days of play, and how they survive a
 * restart. Setting Exp is what triggers a level-up, and the expected numbers follow from the
 * fixture's level table. Again restarts the game from what has been saved, so whatever a test
 * changes shortly before it may be lost, and some tests rely on that. Time is moved with
 * Stage.Play while the game runs and with Stage.Skip or Again's later argument otherwise.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Player;

public sealed class UserTests : PlayerFixture
{
    /// <summary>
    /// Level 3 needs 100 and level 4 needs 150. What remains is the experience less the need of the
    /// level just reached, but not below 0: 290 - 150 = 140, while 120 gives 0. With 490 the
    /// remaining 340 would be enough for another level, yet one assignment gives one level.
    /// </summary>
    [Theory]
    [InlineData(99, 3, 99)]
    [InlineData(120, 4, 0)]
    [InlineData(290, 4, 140)]
    [InlineData(490, 4, 340)]
    public void OneLevelAtATime(int experience, int level, int left)
    {
        UserManager.DEV_SetLevel(3);
        UserManager.Exp = experience;
        Assert.Equal((level, left), (UserManager.Level, UserManager.Exp));
    }

    [Fact]
    public void ALevelIsToldInItsOrder()
    {
        // Set before the handlers are attached, so that it leaves no trace in the story.
        UserManager.Exp = 0;
        var story = "";
        UserManager.OnChangedExp += exp => story += $"exp {exp}, ";
        UserManager.OnChangedLevelData += data => story += $"{data.CurrExp}/{data.MaxExp}, ";
        UserManager.OnChangedLevelEvent += level => story += $"level {level}, ";
        UserManager.OnLevelUpSequenceEvent += level => story += $"hooray {level}, ";
        // Reaching level 2 with 110 leaves 110 - 60 = 50. The level events come first and the
        // experience events after them, already with the new level's values.
        Assert.Equal(1, UserManager.SetExperience(50 + 60)!.LevelCount);
        Assert.Equal("level 2, hooray 2, exp 50, 50/60, ", story);
    }

    /// <summary>Its presents are written while it is still being told.</summary>
    [Theory]
    [InlineData(50, 0)]
    [InlineData(110, 50)]
    public void AKillDuringACelebrationLeavesTheExperienceThatTheNewLevelHas(int experience, int left)
    {
        UserManager.Exp = 49;
        // The handler runs in the middle of the level-up. Taking the levels writes the document,
        // and then saving is switched off as if the game had been killed. The experience must
        // therefore be right before the event is raised: 110 has to be stored as 50, or the
        // restart would count it again.
        UserManager.OnLevelUpSequenceEvent += static _ =>
        {
            UserManager.TakeLevelsToCelebrate();
            SaveDataManager.DisableSaveAll();
        };
        UserManager.Exp = experience;
        Again();
        Assert.Equal((2, left), (UserManager.Level, UserManager.Exp));
    }

    [Fact]
    public void TheLastLevelKeepsNoExperience()
    {
        UserManager.DEV_SetLevel(5);
        UserManager.Exp = int.MaxValue;
        // The last level has nothing to reach, so MaxExp is 0 and Percent is a full 1 instead of a
        // division by zero.
        Assert.Equal((6, 0, 0, 1f), (UserManager.Level, UserManager.Exp, UserManager.LevelData.MaxExp, UserManager.LevelData.Percent));
        UserManager.Exp = 500;
        Assert.Equal((6, 0), (UserManager.Level, UserManager.Exp));
    }

    [Fact]
    public void ACelebrationThatIsHeldBackComesOnce()
    {
        var story = "";
        UserManager.OnLevelUpSequenceEvent += level => story += level;
        // A refresh may raise events of its own, so the story is emptied again after it.
        UserManager.RefreshExp();
        story = "";
        UserManager.SetLevelUpSequenceDeferred(true);
        // 50 leads to level 2 and 60 to level 3. Both happen while held back, and the release
        // tells one celebration, for the latest level. The second release has nothing left to
        // tell.
        UserManager.Exp = 50;
        UserManager.Exp = 60;
        Assert.Equal("", story);
        UserManager.SetLevelUpSequenceDeferred(false);
        UserManager.SetLevelUpSequenceDeferred(false);
        Assert.Equal("3", story);
        Assert.False(UserManager.IsCheat);
        UserManager.Cheat_LevelUp();
        // Reading IsCheat clears it: the first read is true and the second false, so the order of
        // the two operands matters.
        Assert.True(UserManager.IsCheat && !UserManager.IsCheat);
    }

    [Fact]
    public void EverythingIsTheSameAfterARestart()
    {
        UserManager.Exp = 50;
        UserManager.Exp = 33;
        UserManager.AddNoticeCount(ENoticeType.IntervalAd);
        UserManager.AddFailCount();
        UserManager.AddTotalFailCount();
        UserManager.UpdateFailReviveDate(new DateTime(2026, 3, 10));
        UserManager.UpdateSessionCount();
        UserManager.AddCargoAmount(ECurrencyType.Amber, 4, useLimit: true);
        UserManager.IsRewarded_Tiktok = true;
        // Long enough for the changes above to be saved. The two that follow are made too late for
        // that, so the restart brings back 33 experience and one fail.
        Stage.Play(0.4);
        UserManager.Exp = 44; // saved within 5 s
        UserManager.ClearFailData(); // 0.3 s
        Again();
        Assert.Equal((2, 33, 4), (UserManager.Level, UserManager.Exp, UserManager.GetCargoAmount(ECurrencyType.Amber)));
        Assert.Equal(
            (1, 1, 1, new DateTime(2026, 3, 10)),
            (
                UserManager.GetNoticeCount(ENoticeType.IntervalAd),
                UserManager.GetFailCount(),
                UserManager.GetTotalFailCount(),
                UserManager.GetFailDate()
            )
        );
        Assert.Equal((1, true, false), (UserManager.GetSessionCount(), UserManager.IsRewarded_Tiktok, UserManager.IsRewarded_Youtube));
        Assert.Equal(2, Count(EGlobalEventType.LevelUp));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void DaysOfPlay()
    {
        var (newDays, day) = (0, TimeSpan.FromDays(1));
        // The four values are days played, days in a row, calendar days since the install and the
        // date of the previous login, which is "0" while there is none.
        Assert.Equal((0, 1, 0, "0"), Days());
        UserManager.UpdateSessionCount();
        UserManager.OnChangeDay += () => newDays++;
        Stage.Skip(day);
        Stage.Play(61); // while the game runs
        Assert.Equal((1, 2, 1, "0"), Days());
        // The new day sets the session count back to 0, while the total keeps its 1.
        Assert.Equal((1, 0, 1), (newDays, UserManager.GetSessionCount(), UserManager.GetTotalSessionCount()));
        Again(later: day);
        Assert.Equal((2, 3, 2), (UserManager.GetPlayDay(), UserManager.GetConsecutivePlayDay(), UserManager.GetCalendarDayFromInstall()));
        Stage.Play(1);
        Again(later: 2 * day);
        // Two days pass, so one is missed: days played grows by one to 3, the row starts again at
        // 1, and the calendar goes from 2 to 4.
        Assert.Equal((3, 1, 4, "03/12"), Days());

        static (int, int, int, string) Days() =>
            (
                UserManager.GetPlayDay(),
                UserManager.GetConsecutivePlayDay(),
                UserManager.GetCalendarDayFromInstall(),
                UserManager.GetPreviousLoginUtcDateForProperty()
            );
    }

    [Fact]
    public void EveryMinuteOfPlayCounts()
    {
        // A total this large shows whether small steps are still added. A single-precision float
        // has gaps of 0.25 seconds at 2,160,000, and shorter frames would be lost in it.
        const int longTime = 600 * 3600;
        UserManager.SetPlaytime(longTime);
        Stage.Play(70);
        SaveDataManager.FlushAllDatas(); // as when the game is closed
        Again();
        Assert.InRange(UserManager.GetPlaytime(), longTime + 69, longTime + 71);
    }

    [Fact]
    public void ProfilesOfEarlierVersionsAreTakenOver()
    {
        // Documents in the older format are written straight to the disk, and Again makes the game
        // read them. The car list decides the cargo, 35 rather than the 20 beside it, and its
        // entry of type 0 is reported and left out. A 2 in the flag counts as true.
        FileSaveUtil.Save(
            "PlayerData",
            """
            {"meat_absorbed_key":20,"amber_absorbed_key":-1,"car":[{"ctp":1,"cat":35},{"ctp":0,"cat":1}],"curr_level_key":4,"curr_exp_key":7,"is_rewared_youtube":2}
            """
        );
        FileSaveUtil.Save("fail_save_data", """{"rc":1,"tfc":5,"fc":2,"rvsc":3,"y":2025,"m":2,"d":9}""");
        FileSaveUtil.Save("interval_ad_notice", """{"sc":3}""");
        FileSaveUtil.Save("KEY_PLAYTIME_DATA", """{"KEY_PLAYTIME":90.5,"pd":12}""");
        Again();
        Assert.Equal(
            (4, 7, 35, true),
            (UserManager.Level, UserManager.Exp, UserManager.GetCargoAmount(ECurrencyType.Meat), UserManager.IsRewarded_Youtube)
        );
        Assert.Equal(
            (5, new DateTime(2025, 2, 9), 3, 12),
            (
                UserManager.GetTotalFailCount(),
                UserManager.GetFailDate(),
                UserManager.GetNoticeCount(ENoticeType.IntervalAd),
                UserManager.GetPlayDay()
            )
        );
        // A level that was taken over is not a level gained, so there is nothing to celebrate.
        Assert.Empty(UserManager.TakeLevelsToCelebrate());
        Assert.Contains(Stage.Errors, line => line.Contains("typeInt: 0"));
    }
}

/*
 * Plays the game through whole days to check the attendance presents and the mission center. Come
 * and the DEV_ calls switch these features on, Sleep moves the clock and then lets the managers
 * react, and Again starts the game anew from what it had saved. The results are read mainly from
 * the two save documents and from the currency count. The properties fetch their document at each
 * use, so they still show the current one after a restart.
 */
namespace Tallgrove.Tests.Progress;

/// <summary>What each day brings: presents and missions. Days change at midnight in UTC.</summary>
public sealed class DailyTests : GrowthFixture
{
    private static AttendSaveData Attendance => SaveDataManager.GetData<AttendSaveData>()!;
    private static MissionCenterSaveData Missions => SaveDataManager.GetData<MissionCenterSaveData>()!;
    private static int Daily => Missions.SegmentProgress.Daily.Point;
    private static int Weekly => Missions.SegmentProgress.Weekly.Point;

    /// <summary>
    /// Popups are closed first so that nothing left on screen stands in the way of the next day's.
    /// The time played afterwards lets the managers notice the new date. A negative number sets the
    /// clock back.
    /// </summary>
    private void Sleep(double days)
    {
        PopupManager.HideAllPopup();
        Stage.Skip(TimeSpan.FromDays(days));
        Stage.Play(5);
    }

    private void Come()
    {
        GlobalScheduler.SetEnable(true);
        AttendManager.DEV_ActivateForcedAttend();
        Stage.Play(3);
    }

    [Fact]
    public void EachDayBringsOnePresentWhateverWasMissed()
    {
        // Taken before Come, so that the difference is exactly the first entry of step 1, day 1.
        var gems = Has(ECurrencyType.Gem);
        Come();
        var first = Has(ECurrencyType.Gem);
        Assert.Equal((gems + StaticsAttendReward.GetStep(1)!.GetDay(1)[0].Value, 1), (first, Attendance.ClaimedDayCount));

        Again(); // killed while the present was shown
        Come();
        Assert.Equal((first, 1), (Has(ECurrencyType.Gem), Attendance.ClaimedDayCount));

        // Three sleeps, one rule: half a day crosses midnight and brings the second present, 0.4
        // more stays within that day and brings none, and ten days bring just one, so the count
        // ends at 3 and not at 12.
        Sleep(0.5); // midnight
        Assert.Equal(2, Attendance.ClaimedDayCount);
        Sleep(0.4);
        Assert.Equal(2, Attendance.ClaimedDayCount);
        Sleep(10);
        Assert.Equal(3, Attendance.ClaimedDayCount);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void TheLastDayOfABoardLeadsToTheNext()
    {
        Come();
        // Come has claimed day 1, so the loop starts at 2 and sleeps six times. The full board
        // then still counts as step 1 with 7 days claimed; the step changes only with the next
        // present.
        for (var day = 2; day <= StaticsAttendReward.GetStep(1)!.DayCount; day++)
            Sleep(1);
        Assert.Equal((1, 7), (Attendance.CurrentStep, Attendance.ClaimedDayCount));
        PopupManager.HideAllPopup();
        Stage.Play(1);
        AttendManager.RequestShowAttend(); // says when the next one comes, and makes room for it
        Stage.Play(1);
        // The clock is moved directly here, because Sleep would first hide the page that was just
        // asked for.
        Stage.Skip(TimeSpan.FromDays(1));
        Stage.Play(5);
        Assert.Equal((2, 1), (Attendance.CurrentStep, Attendance.ClaimedDayCount));
    }

    /// <summary>
    /// One entry that is no number empties the list; 1 and 2 are not kept.
    /// </summary>
    [Fact]
    public void AListOfBoardsWithAFaultIsRefusedAsAWhole() =>
        Assert.Empty(new AttendStepABDef(new AttendStepABData { step_list = "1, x, 2" }).StepList);

    [Fact]
    public void ASetBackClockBringsNothingTwice()
    {
        Come();
        // Three days back brings nothing. One day forward is still two days before the first
        // claim, yet it counts as a new day and brings the second present, so a player whose clock
        // was wrong need not wait until the old date is reached again.
        Sleep(-3);
        Assert.Equal(1, Attendance.ClaimedDayCount);
        Sleep(1);
        Assert.Equal(2, Attendance.ClaimedDayCount);
    }

    [Fact]
    public void WhoAsksForPresentsTooEarlyHearsThatTheyWillCome()
    {
        var screen = new SceneObject("Screen");
        screen.Add<Canvas>();
        // This fixture has no field, so the test supplies the canvas and a copy of the side menu
        // itself before a button can be pressed.
        SideMenuManager.SetInitialSettings(static _ => { }, Templates.Copy(Assets.Load<SideMenuView>("Hud/SideMenuView")!, screen));
        Press();
        Assert.Equal(LocaleKey.TOAST_ATTEND_DENIED.Locale(5), SceneObject.Find<IngameToastMessageView>()?.GetInChildren<Label>()?.Text);

        Come();
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Press();
        Assert.True(SceneObject.Find<AttendPopupView>() is { Object.ActiveInHierarchy: true });

        // Finds the button by its localized text, also while the menu is hidden. Single makes the
        // test fail if no row or more than one carries that text.
        void Press()
        {
            SceneObject
                .FindAll<SideMenuButtonView>(includeInactive: true)
                .Single(static row => row.TMP_ButtonText.Text == LocaleKey.BUTTON_ATTEND.Locale())
                .GetInChildren<Button>(includeInactive: true)!
                .Press();
            Stage.Play(1);
        }
    }

    [Fact]
    public void MissionsBeginAnewEachDayAndPointsOfTheWeekStay()
    {
        GlobalScheduler.SetEnable(true);
        MissionCenterManager.DEV_Activate();
        Stage.Play(3);
        var mission = StaticsMissionCenterMission.GetGroup(1)!.GetAllDefs()[0];
        // Reports the whole required count at once, which makes the mission ready to be claimed.
        EventCollector.AddEventCount(mission.CompletionCondTypeEnum, mission.CompletionCondCount);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        MissionCenterManager.RequestShowMissionCenter();
        Stage.Play(1);
        var take = SceneObject.FindAll<MissionCenterMission>().Find(row => row.Def.ID == mission.ID)!.GetInChildren<Button>()!;
        take.Press();
        // The second press must add nothing: both totals equal the points of one claim.
        take.Press();
        Assert.Equal((mission.RewardPointAmount, mission.RewardPointAmount), (Daily, Weekly));

        // After one day the daily points and the mission's completed mark are gone while the
        // weekly points stay. Six more days make seven since the start, and the week is cleared
        // too.
        Sleep(1);
        Assert.Equal((0, mission.RewardPointAmount, false), (Daily, Weekly, Missions.SegmentMission.IsCompleted(mission.ID)));
        Sleep(6);
        Assert.Equal((0, 0), (Daily, Weekly));
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// Runs the change of day both ways, in a running game and across a restart. The 35 points
    /// leave the daily total and stay in the weekly one, and the unchanged gems show that nothing
    /// unclaimed is paid out at midnight.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatIsDoneAndNotTakenByMidnightIsGone(bool isClosedAtNight)
    {
        GlobalScheduler.SetEnable(true);
        MissionCenterManager.DEV_Activate();
        var gems = Has(ECurrencyType.Gem);
        MissionCenterManager.DEV_CompleteAllMissions();
        MissionCenterManager.DEV_AddProgressPoint(35);
        if (isClosedAtNight)
            Again(TimeSpan.FromDays(1));
        else
            Sleep(1);
        Assert.Equal((0, 35, gems), (Daily, Weekly, Has(ECurrencyType.Gem)));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void AMissionCountsOnlyWhatItAsksFor()
    {
        MissionCenterManager.DEV_Activate();
        var mission = StaticsMissionCenterMission.GetGroup(1)!.GetAllDefs().First(static def => def.CompletionCondParam > 0);
        // The cases share one mission and build on each other: no parameter and a wrong one leave
        // the progress at 0, then the right one raises it to 1. The parameter stands on both sides
        // of the comparison only to show in the message which case failed.
        foreach (var (param, count) in new[] { (0, 0), (mission.CompletionCondParam + 100, 0), (mission.CompletionCondParam, 1) })
        {
            EventCollector.AddEventCount(mission.CompletionCondTypeEnum, 1, param);
            Assert.Equal((param, count), (param, Missions.SegmentMission.GetProgress(mission.ID)));
        }
    }

    [Fact]
    public void AWeekThatBeganInTheFutureBeginsToday()
    {
        GlobalScheduler.SetEnable(true);
        MissionCenterManager.DEV_Activate();
        // Thirty days ahead a new week begins, and setting the clock back leaves that beginning in
        // the future. If it were kept, the week would last until day 37; the test expects the 10
        // points to be gone after 7 days.
        Sleep(30);
        Sleep(-30);
        MissionCenterManager.DEV_AddProgressPoint(10);
        Sleep(7);
        Assert.Equal(0, Weekly);
    }

    [Fact]
    public void OneTapTakesAllThatIsReachedAndPaysItOnce()
    {
        GlobalScheduler.SetEnable(true);
        MissionCenterManager.DEV_Activate();
        MissionCenterManager.DEV_AddProgressPoint(35);
        Stage.Play(3);
        var gems = Has(ECurrencyType.Gem);
        var reached = StaticsMissionCenterProgress
            .GetTypeGroup(1, EMissionCenterProgressionType.Daily)
            .Where(static reward => reward.ProgressionPoint <= 35)
            .ToList();
        // Guards the test data: with fewer than two rewards within 35 points, the test could not
        // show that one press takes several.
        Assert.Equal(2, reached.Count);
        var told = Analytics.Recorder.Hear();
        SceneObject.FindAll<MissionCenterReward>().Find(reward => reward.Def.ID == reached[0].ID)!.GetInChildren<Button>()!.Press();
        Assert.Equal(gems + reached.Sum(static reward => reward.Reward.Value), Has(ECurrencyType.Gem));
        // Both rewards are reported as one line with their sum, not as a line each.
        Assert.Equal(
            [$"resource location=free detail=mission_center gem={reached.Sum(static reward => reward.Reward.Value)}"],
            told.LinesOf("resource", "location", "detail", "gem")
        );
        // However many claim lines are written, they share one pair of OpId and ClaimId, so they
        // can be recognised as one tap.
        Assert.Single(told.LinesOf("MissionClaim", "OpId", "ClaimId").Distinct());

        Again();
        Assert.Equal(gems + reached.Sum(static reward => reward.Reward.Value), Has(ECurrencyType.Gem));
        Assert.All(reached, static reward => Assert.True(Missions.SegmentProgress.Daily.IsClaimed(reward.ID)));
    }

    [Theory]
    [InlineData("0", false)]
    [InlineData("-3", true)]
    public void GroupZeroOfTheRemoteSettingsMeansNoMissions(string group, bool hasMissions)
    {
        // The order matters: the manager is released and the cached settings are cleared before
        // PreInit, so that it starts with the new group. The quest event then activates the
        // missions, unless the group is 0; a negative group does not prevent it.
        MissionCenterManager.Release();
        DataBase.Get<RemoteConfig>(RemoteConfig.AB_MSC_PROGRESS_GROUP)!.value = group;
        RemoteConfigCacher.Clear();
        MissionCenterManager.PreInit();
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, 1, 25);
        Assert.Equal(hasMissions, Missions.IsActive);
    }
}

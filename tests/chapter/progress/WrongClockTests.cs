/*
 * Puts the clock wrong and then right again in a running game, and compares what is saved before
 * and after. The tests bring the game into a known state, call Jump, and read the save documents
 * through Document. Since Jump takes back its own shift, a difference can only come from what the
 * game did while the clock was wrong.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Progress;

/// <summary>A clock that is wrong for a moment, in the middle of a game, costs nothing and brings nothing.</summary>
public sealed class WrongClockTests : ChapterFixture
{
    private static T Document<T>()
        where T : SaveDataBase => SaveDataManager.GetData<T>()!;

    /// <summary>
    /// The first Settle lets the game act on the wrong time, the second on the corrected one.
    /// Without the first, the two shifts would cancel out unnoticed.
    /// </summary>
    private void Jump(TimeSpan shift)
    {
        Stage.Skip(shift);
        Settle();
        Stage.Skip(-shift);
        Settle();
    }

    [Fact]
    public void APassThatWasBoughtOutlivesAClockThatWasAYearAhead()
    {
        Document<RVSkipTicketSaveData>().RecordPurchase();
        Document<RVSkipTicketSaveData>().Save();
        Again();
        Settle();
        var tickets = ECurrencyType.RVSkipTicket.GetCurrency();
        // With no tickets at the start, the comparison after the jump would prove nothing.
        Assert.True(RVSkipTicketManager.IsActive && tickets > 0);
        Jump(TimeSpan.FromDays(365));
        Assert.Equal((true, tickets), (RVSkipTicketManager.IsActive, ECurrencyType.RVSkipTicket.GetCurrency()));
    }

    [Fact]
    public void ADayBringsOnePresentHoweverOftenTheClockIsSetBack()
    {
        AttendManager.DEV_ActivateForcedAttend();
        Settle();
        Assert.Equal(1, Document<AttendSaveData>().ClaimedDayCount);
        Jump(TimeSpan.FromDays(-1));
        Assert.Equal(1, Document<AttendSaveData>().ClaimedDayCount);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    [InlineData(365)]
    public void MissionsOutliveAWrongDay(int days)
    {
        MissionCenterManager.DEV_Activate();
        Settle();
        MissionCenterManager.DEV_AddProgressPoint(60);
        Jump(TimeSpan.FromDays(days));
        var points = Document<MissionCenterSaveData>().SegmentProgress;
        Assert.Equal((60, 60), (points.Daily.Point, points.Weekly.Point));
    }

    [Fact]
    public void ABarnDoesNotFillWhileTheClockIsSetBackAndRightAgain()
    {
        var farm = DataBase.GetValues<FarmData>().First().id;
        FarmManager.AddNewFarm(farm);
        Settle();
        var segment = Document<FarmSaveData>().SegmentSet[farm];
        // Starting from zero, whatever is found later was added around the jump. The range up to
        // 20 leaves room for the time that the settling itself takes.
        segment.LastUpdateValue = 0;
        Jump(TimeSpan.FromHours(-1));
        Assert.InRange(segment.LastUpdateValue, 0, 20);
    }
}

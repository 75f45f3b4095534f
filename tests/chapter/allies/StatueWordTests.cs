using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class StatueWordTests : ChapterFixture
{
    /// <summary>The next tier waits on a page that he may not open for days.</summary>
    [Fact]
    public void WhoeverMakesTheStatueReadyIsTold()
    {
        BuildingManager.ForcedActiveBuilding(BuildingIds.STATUE);
        Settle();
        AllyStatueGradeManager.CalStatueGrade(StaticsAllyStatueGrade.GetByGrade(6)!.AllyLvSum);
        Assert.True(AllyStatueGradeManager.CanUpgradeStatueTier());
        Assert.False(TabViewManager.HasRedDot(ETabContentType.Ally_Statue)); // its tab comes with the first visit
        EventCollector.CountOnce(EGlobalEventType.Building_Interaction, BuildingIds.STATUE);
        Assert.True(TabViewManager.HasRedDot(ETabContentType.Ally_Statue));
    }
}

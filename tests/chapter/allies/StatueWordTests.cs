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
        Assert.True(Stage.PlayUntil(static () => SceneObject.FindAll<SimpleToastMessageView>().Any(static view => view.Object.GetInChildren<Label>(includeInactive: true)!.Text == LocaleKey.STATUE_ALERT.Locale()), 10));
    }
}

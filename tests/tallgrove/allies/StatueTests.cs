/*
 * Walks the statue through one tier and into the next by feeding CalStatueGrade rising totals.
 * Grades climb at once within a tier, but at its end they wait until UpgradeStatueTier is called.
 * The steps build on each other, so their order matters.
 */
namespace Tallgrove.Tests.Allies;

public sealed class StatueTests : FriendsFixture
{
    /// <summary>Five grades make the first tier. Its end waits for the player, however far the friends have gone.</summary>
    [Fact]
    public void TheStatueFollowsTheFriendsToTheEndOfItsTier()
    {
        Assert.True(StaticsAllyStatueGrade.TryInit() && StaticsAllyStatueGrade.TryPostProcessing());
        AllyStatueGradeManager.PreInit();
        AllyStatueGradeManager.PostInit();
        AllyStatueGradeManager.RefreshData();
        Assert.Equal(
            (1, 1, 12),
            (AllyStatueGradeManager.StatueGrade, AllyStatueGradeManager.StatueTier, AllyStatueGradeManager.NextGradeCeiling)
        );
        // Read at grade 1, to be compared once the grade has risen.
        var (power, ready) = (AllyStatueGradeManager.GetStat(EStatType.Damage), false);
        AllyStatueGradeManager.EvtReadyForNewTier += isReady => ready = isReady;
        AllyStatueGradeManager.CalStatueGrade(40);
        Assert.Equal(
            (4, 4, false),
            (AllyStatueGradeManager.StatueGrade, EventCollector.GetEventCount(EGlobalEventType.StatueGradeUp), ready)
        );
        Assert.True(AllyStatueGradeManager.GetStat(EStatType.Damage) > power);
        // The grade stays at 4 despite the higher total; what changes is that the new tier is
        // announced as ready.
        AllyStatueGradeManager.CalStatueGrade(100);
        Assert.Equal((4, true, true), (AllyStatueGradeManager.StatueGrade, ready, AllyStatueGradeManager.CanUpgradeStatueTier()));
        AllyStatueGradeManager.UpgradeStatueTier();
        Assert.Equal(
            (7, 2, false),
            (AllyStatueGradeManager.StatueGrade, AllyStatueGradeManager.StatueTier, AllyStatueGradeManager.CanUpgradeStatueTier())
        );
        // A total far below the earlier 100 takes no grade back.
        AllyStatueGradeManager.CalStatueGrade(3);
        Assert.Equal(7, AllyStatueGradeManager.StatueGrade);
    }
}

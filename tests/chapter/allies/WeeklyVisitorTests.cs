/*
 * Plays over the end of a week and expects one visitor to go and another to come, each after
 * ComeHome has reported a walk to the nest.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class WeeklyVisitorTests : ChapterFixture
{
    private static bool HasVisitor => SceneObject.Find<AllyTrialButtonView>().Exists();

    [Fact]
    public void WhoeverLeavesTheGameOpenOverTheEndOfAWeekMeetsTheNextFriend()
    {
        UserManager.DEV_SetLevel(8);
        ComeHome();
        Stage.Skip(TimeSpan.FromDays(6)); // from a Tuesday on
        // The old visitor must be gone first, or ComeHome would be content with him.
        Assert.True(Stage.PlayUntil(static () => !HasVisitor, 2));
        ComeHome();
    }

    private void ComeHome()
    {
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, BuildingIds.NEST_01);
        Settle(static () => HasVisitor);
    }
}

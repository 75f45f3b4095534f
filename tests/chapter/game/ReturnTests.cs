/*
 * Tags the player as an ally for 600 seconds, saves, restarts and compares the power shown with
 * the power calculated. The save must come before Again for the tag to survive.
 */
namespace Tallgrove.Tests.Game;

/// <summary>What somebody finds who comes back.</summary>
public sealed class ReturnTests : ChapterFixture
{
    [Fact]
    public void ThePowerOnTheScreenKnowsOfTheFriendWhomThePlayerStillIs()
    {
        Assert.True(AllyTagManager.TryTagExternalPlayer(StaticsAllyTag.GetAll().First().AllyID, 600));
        SaveDataManager.SaveAll();
        Again();
        Settle();
        // Without a running tag the comparison below would prove nothing about it.
        Assert.True(AllyTagManager.IsPlayTagTime);
        Assert.Equal(
            StatCalculator.CalculateCombatPower().ToStringWithUnit(forceShowDecimal: true),
            SceneObject.Find<CombatInfoView>()!.GetInChildren<Label>()!.Text
        );
    }
}

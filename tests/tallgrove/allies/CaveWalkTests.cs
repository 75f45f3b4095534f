using Tallgrove.Tests.Progress;

namespace Tallgrove.Tests.Allies;

/// <summary>The first visit to the friends' cave.</summary>
public sealed class CaveWalkTests : GrowthFixture
{
    private const int STEP = 1006;

    /// <summary>A player who presses only where the hand points has a friend in a bed, grown by a level, and is back in the field.</summary>
    [Fact]
    public void TheFirstFriendIsShownToItsBed()
    {
        GlobalScheduler.SetEnable(true);
        AllyManagementManager.ShowView();
        Assert.True(Stage.PlayUntil(static () =>
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            return RenewOnboardingManager.IsComplete(STEP);
        }, 60), string.Join('\n', Stage.Warnings));
        Stage.Play(1);
        var friend = AllyManagementManager.GetAlly(DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID))!;
        Assert.Equal((true, 2, false, false), (friend.IsEquipped, friend.Level, AllyManagementManager.IsVisibleView, RenewOnboardingManager.HasUiGuide));
        Assert.Empty(Stage.Errors);
    }
}

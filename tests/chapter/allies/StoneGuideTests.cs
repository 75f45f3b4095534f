using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class StoneGuideTests : ChapterFixture
{
    private const int EMBERLY = 502, STEP = 6002;

    /// <summary>Nothing can be pressed but what he is shown, so it must lead out again.</summary>
    [Fact]
    public void WhoHasGotARareFriendIsShownAfterTheNextStartWhatItGrowsWith()
    {
        RenewOnboardingManager.CompleteForced(1006);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Cave);
        Assert.True(AllyManagementManager.TryAddAllyExp(EMBERLY, 1, AnalyticsHelper.ResourcesMeaningful.EEarnLocationType.free, null, -1, autoCollect: true, null));
        Settle();
        Assert.False(RenewOnboardingManager.IsComplete(STEP));
        Again();
        var seen = IsExplained(); // by now, on a fast start
        Settle(() =>
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            seen |= IsExplained();
            return RenewOnboardingManager.IsComplete(STEP);
        });
        Assert.Equal((true, false), (seen, RenewOnboardingManager.HasUiGuide));
        Complaints.None(Stage.Errors);

        static bool IsExplained() => AllyManagementManager.Loaded!.ViewController.DetailPopup is { IsShowing: true, Data.Ally.ID: EMBERLY };
    }
}

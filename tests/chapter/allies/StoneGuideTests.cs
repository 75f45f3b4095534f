using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class StoneGuideTests : ChapterFixture
{
    private const int EMBERLY = 502;
    private const int STEP = 6002;

    /// <summary>Nothing can be pressed but what he is shown, so it must lead out again, and nothing else may open meanwhile.</summary>
    [Fact]
    public void WhoHasGotARareFriendIsShownAfterTheNextStartWhatItGrowsWith()
    {
        RenewOnboardingManager.CompleteForced(1006);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Cave);
        Assert.True(AllyManagementManager.TryAddAllyExp(EMBERLY, 1, EEarnLocationType.free, null, -1, autoCollect: true, receipt: null));
        Settle();
        Assert.False(RenewOnboardingManager.IsComplete(STEP));
        Again();
        var (seen, isLed, end) = (IsExplained(), false, Time.Now + 60); // by now, on a fast start
        for (; !RenewOnboardingManager.IsComplete(STEP); Stage.Frame(0.25f)) // here on a slow one
        {
            Assert.True(Time.Now < end, "the lesson does not end");
            isLed |= seen || RenewOnboardingManager.HasUiGuide;
            Assert.False(isLed && FieldAttention.IsFree, "something else may open between the hand and the page");
            Taps.GoOn();
            seen |= IsExplained();
        }
        Settle();
        Assert.Equal((true, false), (seen, RenewOnboardingManager.HasUiGuide));
        Complaints.None(Stage.Errors);

        static bool IsExplained() => AllyManagementManager.Loaded!.ViewController.DetailPopup is { IsShowing: true, Data.Ally.ID: EMBERLY };
    }
}

/*
 * Separates the consent to a review from the question itself: TryShow answers at once, while the
 * counting Store shows when the question really comes.
 */
namespace Tallgrove.Tests.Services;

public sealed class ReviewTests : Game.ChapterFixture
{
    private sealed class Store : IReviewService
    {
        public int Questions { get; private set; }
        public void Ask() => Questions++;
    }

    [Fact]
    public void TheStoreAsksOnceAndWaitsForItsMoment()
    {
        var store = new Store();
        Phone.Reviews = store;
        EventCollector.AddEventCount(EGlobalEventType.GatherStone, 3);
        Assert.False(InappReviewHelper.TryShow()); // too small
        UserManager.DEV_SetLevel(10);
        UnaskedGate.CountShown();
        Assert.True(InappReviewHelper.TryShow());
        Stage.Play(2);
        // TryShow has already returned true, yet after two seconds the store must not have been
        // asked.
        Assert.Equal(0, store.Questions);

        Stage.Frame(16 * 60);
        Settle(() => store.Questions == 1);
        Assert.False(InappReviewHelper.TryShow());
    }
}

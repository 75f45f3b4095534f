/*
 * Tests the page on which RewardResultView shows what the player got: grouping, turns, callbacks
 * and the gradual reveal. A callback runs when its page closes, or at once if no page opens for
 * it. Stage.Play gives a page time to build, and PopupManager.HideAllPopup closes it.
 */
using System.Numerics;
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.LiveOps;

public sealed class RewardResultTests : PlayerFixture
{
    [Fact]
    public void OneShowsAtATimeAndNobodyWaitsForEver()
    {
        var told = "";
        RewardInfo meat = new(ERewardType.Currency, 1, 100);
        RewardInfo amber = new(ERewardType.Currency, 2, 5);
        // The two lots of 100 meat are merged into one slot of 200.
        RewardResultView.ShowAsGrouped([meat, amber, meat], () => told += "first ");
        Stage.Play(3);
        Assert.Equal(
            [200, 5],
            SceneObject
                .FindAll<RewardSlot>()
                .Where(static slot => slot.Object.ActiveInHierarchy)
                .Select(static slot => slot.RewardInfo.Value)
                .OrderDescending()
        );

        RewardResultView.Show([amber], () => told += "second ");
        // A page is already up, so the second request is answered at once instead of queueing.
        Assert.Equal("second ", told);
        PopupManager.HideAllPopup();
        Assert.Equal(("second first ", false), (told, RewardResultView.IsShowing));
        RewardResultView.Show([], () => told += "nothing");
        Assert.Equal("second first nothing", told);
    }

    [Fact]
    public void ReservedRewardsWaitForThoseThatShowAtOnce()
    {
        GlobalScheduler.SetEnable(true);
        RewardResultView.Show([new(ERewardType.Currency, 1, 100)], null);
        var isTold = false;
        // Unlike a direct Show, a reserved one waits in GlobalScheduler until the open page is
        // gone, and calls back after its own page closes.
        RewardHelper.ReserveShowResultView(new RewardInfo(ERewardType.Currency, 2, 5), 9, () => isTold = true);
        Stage.Play(1);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Assert.Equal((true, false), (RewardResultView.IsShowing, isTold));
        PopupManager.HideAllPopup();
        Stage.Play(0.1);
        Assert.Equal((false, true, false), (RewardResultView.IsShowing, isTold, GlobalScheduler.HasSchedule));
    }

    [Fact]
    public void PresentsComeOneByOneAndATapShowsAll()
    {
        RewardResultView.Show([.. Enumerable.Range(1, 8).Select(static amount => new RewardInfo(ERewardType.Currency, 1, amount))], null);
        Assert.True(Stage.PlayUntil(static () => Seen() > 0, 3));
        // With at most 4 of 8 revealed, the tap below still has hidden presents to bring out.
        Assert.InRange(Seen(), 1, 4);
        var page = SceneObject.Find<RewardResultView>()!;
        Assert.False(page.BTN_Close.Object.ActiveSelf);

        Stage.Tap(new Vector2(360, 640));
        Assert.Equal((8, true), (Seen(), page.BTN_Close.Object.ActiveSelf));
        // Once everything is revealed, a tap on an item must not close the page.
        Stage.Tap(SceneObject.FindAll<ItemController>()[5].Object);
        Assert.True(RewardResultView.IsShowing);

        static int Seen() => SceneObject.FindAll<ItemController>().Count(static item => item.CanvasGroupAlpha > 0);
    }
}

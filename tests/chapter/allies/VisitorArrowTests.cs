using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class VisitorArrowTests : ChapterFixture
{
    /// <summary>
    /// The visiting friend and the egg collector share a place on the main screen: from one's page the arrows lead to the other's, and
    /// back. It is there at once, as every page to which the arrows lead.
    /// </summary>
    [Fact]
    public void TheArrowsLeadFromTheVisitingFriendToItsNeighbourAndBack()
    {
        Settle(); // whoever is grown when the events come has a second visitor
        UserManager.DEV_SetLevel(21);
        Settle();
        var isHere = true;
        AllyTrialManager.ReserveTrial(
            new AllyTrialHandler(
                StaticsAllyTrial.GetAll()[0].ID,
                () => isHere,
                static () => TimeSpan.FromDays(2),
                static () => 0,
                static () => false
            )
        );
        AllyTrialManager.TryActiveTrial();
        Stage.Play(1);
        Settle();
        var collector = Templates.Copy(Assets.Load<EggCollectorButtonView>("UI/EggCollectorButtonView_1")!); // as his seller does it
        collector.Init(
            new EggCollectorButtonView.IngameButtonContext(
                null,
                static () => EggCollectorPopup.ShowForced(skipAnim: true),
                static () => EggCollectorPopup.HideForced(skipAnim: true)
            )
        );
        Stage.Play(0.5);
        SceneObject.FindAll<AllyTrialButtonView>().First().Button!.Press();
        Stage.Play(1);
        for (var turn = 0; turn < 4; turn++)
        {
            var isFriend = IsFriendShown();
            Assert.Equal((turn % 2 == 0, true), (isFriend, PopupManager.HasShowing));
            SceneObject.Find<OverlayButtonControlPanelview>()!.BTN_Right.Press();
            if (!isFriend)
            {
                Assert.True(Stage.PlayUntil(IsFriendShown, 2));
                Stage.Play(0.05);
                Assert.Equal(1, SceneObject.Find<AllyTrialPopupContentView>()!.Object.GetInChildren<CanvasGroup>()!.Alpha);
            }
            Stage.Play(2);
        }
        isHere = false;
        Assert.True(Stage.PlayUntil(static () => !PopupManager.HasShowing, 10));
        Assert.False(SceneObject.Find<OverlayButtonControlPanelview>() is { IsActiveAndEnabled: true });

        static bool IsFriendShown() => SceneObject.Find<AllyTrialPopupView>() is { IsActiveAndEnabled: true };
    }
}

/*
 * Checks when the camera turns to a visiting friend and when it returns. Invite reserves a visit
 * that lasts as long as the test's own isHere says so, and IsSeen asks whether the camera's target
 * is such a visitor.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class VisitorFilmTests : ChapterFixture
{
    /// <summary>Not below a page, where he would miss it.</summary>
    [Fact]
    public void TheCameraGoesToMeetEachVisitorOnce()
    {
        // The same friend comes twice, and only the first visit is filmed.
        foreach (var isFilmed in (bool[])[true, false])
        {
            Settle();
            var isHere = true;
            Invite(() => isHere);
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
            AllyTrialManager.TryActiveTrial();
            // The page is still open, so the camera must stay away until it is hidden.
            Assert.False(Stage.PlayUntil(IsSeen, 3));
            PopupManager.HideAllPopup();
            Assert.Equal(isFilmed, Stage.PlayUntil(IsSeen, 10));
            Settle();
            // Ends this visit, so that the next round can begin one of its own.
            isHere = false;
            Stage.Play(1);
        }
    }

    [Fact]
    public void TheCameraComesBackFromAVisitorWhoLeavesMeanwhile()
    {
        Settle();
        var isHere = true;
        Invite(() => isHere);
        AllyTrialManager.TryActiveTrial();
        Assert.True(Stage.PlayUntil(IsSeen, 10));
        // He leaves while the camera is on him.
        isHere = false;
        Stage.Play(2);
        Assert.Equal((Player.Object, false), (CamContainer.GetTracker()!.Target, MainScreen.IsHidden));
    }

    private static bool IsSeen() => CamContainer.GetTracker()!.Target is { } shown && shown.Get<AllyTrialBehaviour>() is not null;

    private static void Invite(Func<bool> isHere) =>
        AllyTrialManager.ReserveTrial(
            new AllyTrialHandler(
                StaticsAllyTrial.GetAll()[0].ID,
                isHere,
                static () => TimeSpan.FromDays(2),
                static () => 0,
                static () => true
            )
        );
}

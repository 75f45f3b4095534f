using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class VisitorFilmTests : ChapterFixture
{
    /// <summary>Not below a page, where he would miss it.</summary>
    [Fact]
    public void TheCameraGoesToMeetEachVisitorOnce()
    {
        foreach (var isFilmed in (bool[])[true, false])
        {
            Settle();
            var isHere = true;
            AllyTrialManager.ReserveTrial(
                new AllyTrialHandler(
                    StaticsAllyTrial.GetAll()[0].ID,
                    () => isHere,
                    static () => TimeSpan.FromDays(2),
                    static () => 0,
                    static () => true
                )
            );
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
            AllyTrialManager.TryActiveTrial();
            var visitor = SceneObject.Find<AllyTrialBehaviour>()!.Object;
            bool IsSeen() => CamContainer.GetTracker().Alive()?.Target == visitor;
            Assert.False(Stage.PlayUntil(IsSeen, 3));
            PopupManager.HideAllPopup();
            Assert.Equal(isFilmed, Stage.PlayUntil(IsSeen, 10));
            Settle();
            isHere = false;
            Stage.Play(1);
        }
    }
}

using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class VisitorFilmTests : ChapterFixture
{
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
            AllyTrialManager.TryActiveTrial();
            var visitor = SceneObject.Find<AllyTrialBehaviour>()!.Object;
            Assert.Equal(isFilmed, Stage.PlayUntil(() => CamContainer.GetTracker().Alive()?.Target == visitor, 10));
            Settle();
            isHere = false;
            Stage.Play(1);
        }
    }
}

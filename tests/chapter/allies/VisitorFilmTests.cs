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
            AllyTrialManager.ReserveTrial(new AllyTrialHandler(StaticsAllyTrial.GetAll()[0].ID, () => isHere, static () => TimeSpan.FromDays(2), static () => 0, static () => true));
            AllyTrialManager.TryActiveTrial();
            var visitor = SceneObject.Find<AllyTrialBehaviour>()!.Object;
            Assert.Equal(isFilmed, Stage.PlayUntil(() => CamContainer.GetTracker().Alive()?.Target == visitor, 10));
            Settle();
            isHere = false;
            Stage.Play(1);
        }
    }

    [Fact]
    public void NobodyStandsBesideHimself()
    {
        Settle();
        var def = StaticsAllyTrial.GetAll()[0];
        AllyTrialManager.ReserveTrial(new AllyTrialHandler(def.ID, static () => true, static () => TimeSpan.FromDays(2), static () => 0, static () => true));
        AllyTrialManager.TryActiveTrial();
        Stage.Play(1);
        var visitor = SceneObject.Find<AllyTrialBehaviour>()!.Object;
        Assert.True(AllyTagManager.TryTagExternalPlayer(def.AllyId, 5));
        Stage.Play(1);
        Assert.False(visitor.ActiveSelf);
        Assert.True(Stage.PlayUntil(() => visitor.ActiveSelf, 30));
        Assert.False(AllyTagManager.IsPlayTagTime);
    }
}

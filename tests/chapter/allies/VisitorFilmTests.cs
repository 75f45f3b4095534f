using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class VisitorFilmTests : ChapterFixture
{
    /// <summary>Only to whom the player has not met, and can see from where he is.</summary>
    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(true, 0, false)]
    [InlineData(false, 50, false)]
    public void TheCameraGoesToMeetAVisitor(bool isMet, float metresAway, bool isFilmed)
    {
        CharacterBase.DisableDamage();
        Settle();
        var start = Player.Object.Position;
        AllyTrialManager.ReserveTrial(new AllyTrialHandler(StaticsAllyTrial.GetAll()[0].ID, static () => true, static () => TimeSpan.FromDays(2), static () => 0, static () => true));
        AllyTrialManager.TryActiveTrial();
        var visitor = SceneObject.Find<AllyTrialBehaviour>()!;
        if (isMet)
            Walk(visitor.Object.Position + new Vector3(2, 0, 0));
        Walk(start + new Vector3(0, 0, metresAway));
        var hasGone = Stage.PlayUntil(() => CamContainer.GetTracker().Alive()?.Target == visitor.Object, 40);
        Assert.True(isFilmed == hasGone, FieldAttention.TakenBy);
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

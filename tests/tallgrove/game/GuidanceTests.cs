namespace Tallgrove.Tests.Game;

public sealed class GuidanceTests : Progress.GrowthFixture
{
    private static int CountSeen() => SceneObject.FindAll<Animator>().Count(static arrow => arrow.Get<PathArrow>() is not null && !arrow.Current.HasTag("hide"));

    [Fact]
    public void ArrowsLeadToTheNewestGoalUntilItsOwnerStopsThem()
    {
        Navigation.SetArea(new Combat.OpenField());
        Chapter.CurrentChapter = 1;
        var (player, near, far) = (new SceneObject("Player"), new SceneObject("Near") { Position = new(3, 0, 0) }, new SceneObject("Far") { Position = new(0, 0, 40) });

        var first = GlobalNavigator.Play(ENavigator.Target, player, near);
        Stage.Play(0.5);
        Assert.Equal(0, CountSeen());
        var second = GlobalNavigator.Play(ENavigator.Target, player, [near, far, far]);
        near.Destroy();
        Stage.Play(0.5);
        Assert.InRange(CountSeen(), 3, 6);

        first.Stop();
        Assert.True(GlobalNavigator.IsPlaying(ENavigator.Target));
        second.Stop();
        second.Stop();
        Assert.False(GlobalNavigator.IsPlaying(ENavigator.Target));
        Assert.Equal(0, CountSeen());

        GlobalNavigator.Play(ENavigator.Target, player, far);
        player.Destroy();
        Stage.Frame();
        Assert.False(GlobalNavigator.IsPlaying(ENavigator.Target));
    }
}

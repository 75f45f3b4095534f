using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class GuidanceTests : Progress.GrowthFixture
{
    private sealed class Plain : IWalkArea
    {
        public Vector2 Min => new(-50);
        public Vector2 Max => new(50);
        public float Room(float x, float z) => 50 - MathF.Max(MathF.Abs(x), MathF.Abs(z));
    }

    private static int CountSeen() => SceneObject.FindAll<Animator>().Count(static arrow => arrow.Get<PathArrow>() is not null && !arrow.Current.HasTag("hide"));

    [Fact]
    public void ArrowsLeadToTheNewestGoalUntilItsOwnerStopsThem()
    {
        Navigation.SetArea(new Plain());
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

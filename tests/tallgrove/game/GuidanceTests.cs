using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class GuidanceTests : Progress.GrowthFixture
{
    private static int CountSeen() =>
        SceneObject.FindAll<Animator>().Count(static arrow => arrow.Get<PathArrow>() is not null && !arrow.Current.HasTag("hide"));

    [Fact]
    public void ArrowsLeadToTheNewestGoalUntilItsOwnerStopsThem()
    {
        Navigation.SetArea(new Combat.OpenField());
        Chapter.CurrentChapter = 1;
        var player = new SceneObject("Player");
        var near = new SceneObject("Near") { Position = new(3, 0, 0) };
        var far = new SceneObject("Far") { Position = new(0, 0, 40) };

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

    /// <summary>He has gone round the end of the wall, and a post still hides the goal.</summary>
    [Fact]
    public void NobodyIsSentBackToACornerThatHeHasPassed()
    {
        Navigation.SetArea(new Wall(-10, 100, new Pillar(new Vector2(5, -8.4f), 0.8f)));
        var (way, goal, place) = (new WayAhead(), new Vector3(15, 0, 10), new Vector3(3, 0, -12));
        Assert.True(Stage.PlayUntil(() => way.FindNext(new Vector3(-2, 0, -13), goal) != goal, 5));
        for (var i = 0; i < 60; i++, Stage.Frame())
            way.FindNext(place, goal);
        Assert.InRange(way.FindNext(place, goal).X, place.X, goal.X);
    }

    /// <summary>One way is about as long as the other, and he steps to and fro before the wall.</summary>
    /// <param name="nest">What lies in it can be reached, but not stood on.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    public void TheWayRoundOneEndOfAWallStaysUntilTheOtherIsMuchShorter(float nest)
    {
        Navigation.SetArea(new Wall(-25, 25, nest > 0 ? [new Pillar(new Vector2(15, 0), nest)] : []));
        var (way, goal) = (new WayAhead(), new Vector3(14.5f, 0, 0));
        Assert.True(Stage.PlayUntil(() => Follow(3.5f) > 0, 5));
        Assert.True(Follow(-3.5f) > 0);
        Assert.True(Follow(-15) < 0);
        Assert.True(Follow(3.5f) < 0);

        float Follow(float z) => LookFrom(z, way, goal);
    }

    /// <summary>He has hardly gone, but now the other way is much shorter.</summary>
    [Fact]
    public void WhoeverStopsIsShownTheShorterWay()
    {
        Navigation.SetArea(new Wall(-25, 25));
        var (way, goal) = (new WayAhead(), new Vector3(14.5f, 0, 0));
        Assert.True(Stage.PlayUntil(() => LookFrom(1, way, goal) > 0, 5));
        Assert.True(LookFrom(-4.8f, way, goal) < 0);
    }

    /// <summary>Nobody can stand where she stands, and one side of her is as good as another.</summary>
    [Fact]
    public void SignsPointAtAFriendFromAllSides()
    {
        var friend = new Vector3(20, 0, 0);
        Navigation.SetArea(new Wall(-2, 2, new Pillar(new Vector2(friend.X, friend.Z), 2)));
        for (var turn = 0; turn < 360; turn += 15)
        {
            var way = new WayAhead();
            var player =
                friend + Vector3.Transform(new Vector3(9, 0, 0), Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(turn), 0, 0));
            Stage.PlayUntil(() => way.FindNext(player, friend) == friend && way.Corners.Count > 0, 1);
            Assert.True(way.FindNext(player, friend) == friend, $"From {player} the way leads to {way.FindNext(player, friend)}.");
        }
    }

    /// <returns>Above nought: up round the wall.</returns>
    private float LookFrom(float z, WayAhead way, Vector3 goal)
    {
        for (var i = 0; i < 90; i++, Stage.Frame())
            way.FindNext(new Vector3(-5, 0, z), goal);
        return way.FindNext(new Vector3(-5, 0, z), goal).Z - z;
    }

    /// <summary>Through the middle of a field, from south to north.</summary>
    private sealed class Wall(float from, float to, params Pillar[] posts) : IWalkArea
    {
        public Vector2 Min => new(-30);
        public Vector2 Max => new(30);

        public float Room(float x, float z) =>
            MathF.Min(
                30 - MathF.Max(MathF.Abs(x), MathF.Abs(z)),
                new Vector2(MathF.Max(MathF.Abs(x) - 0.5f, 0), MathF.Max(MathF.Max(from - z, z - to), 0)).Length()
            );

        public IEnumerable<Pillar> Pillars => posts;
    }
}
